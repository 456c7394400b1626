#include "tools/sound/recipe.h"

#include "tools/sound/ending.h"
#include "tools/sound/filter.h"
#include "tools/sound/meter.h"
#include "tools/sound/room.h"

namespace {
constexpr float Highest = 0.7f;           // no sample goes above, so that others have room beside it
constexpr float DeepestPlayed = 38;       // hertz
constexpr float LoudnessWander = 0.7f;    // decibels

/// Moves a layer by chance, as no two shots of a gun are the same. `pace` is the whole sound's, so that what falls
/// together stays together.
Layer Vary(Layer layer, float pace, Chance& chance)
{
    const float tuning = 1 + 0.03f * chance.Either();
    for (Glide* glide : {&layer.Pitch, &layer.Low, &layer.High, &layer.Band}) {
        glide->From *= tuning;
        glide->To *= tuning;
    }
    for (float& pitch : layer.Pitches)
        pitch *= tuning;
    layer.Level *= 1 + 0.1f * chance.Either();
    layer.Decay *= 1 + 0.08f * chance.Either();
    layer.At *= pace;
    return layer;
}

void Press(Stereo& sound, float drive)
{
    const float peak = std::max(PeakOf(sound), 1e-6f);
    for (auto* side : {&sound.Left, &sound.Right})
        for (float& sample : *side)
            sample = std::tanh(sample / peak * drive);
}

/// No speaker gives it back, but it takes the room that the rest could use.
void RemoveTooDeep(Stereo& sound, bool repeats)
{
    for (auto* side : {&sound.Left, &sound.Right}) {
        Filter filter(Filter::Kind::High);
        filter.SetFrequency(DeepestPlayed);
        if (repeats)
            for (const float sample : *side)
                filter.Next(sample);    // so that it starts as it ends
        for (float& sample : *side)
            sample = filter.Next(sample);
    }
}

void SetLoudness(Stereo& sound, float decibels)
{
    sound.Amplify(FromDecibels(decibels - LoudestMoment(sound)));
    for (auto* side : {&sound.Left, &sound.Right})
        for (float& sample : *side)
            sample = SoftLimit(sample, Highest);
}
}

Stereo Render(const Recipe& recipe)
{
    Chance chance(recipe.Name);
    Stereo sound;
    const float pace = 1 + 0.1f * chance.Either();
    for (const auto& layer : recipe.Layers)
        (recipe.Varies ? Vary(layer, pace, chance) : layer).AddTo(sound, chance);
    const size_t round = ToSamples(recipe.Loop);
    if (round > 0)
        sound = CloseLoop(sound, round);
    if (recipe.Press > 0)
        Press(sound, recipe.Press);
    AddRoom(sound, recipe.RoomSeconds, recipe.RoomLevel, recipe.RoomDark);
    if (round > 0)
        sound = CloseLoop(sound, round);    // the room's answer wraps around as well
    RemoveTooDeep(sound, round > 0);
    if (round == 0)
        CutEnding(sound);
    SetLoudness(sound, recipe.Loud + (recipe.Varies ? LoudnessWander * chance.Either() : 0));
    return sound;
}
