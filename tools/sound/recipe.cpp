#include "tools/sound/recipe.h"

#include "tools/sound/loop.h"
#include "tools/sound/meter.h"
#include "tools/sound/room.h"

namespace {
constexpr float Highest = 0.89f;        // no sample goes above, so that the speakers have something left
constexpr float Inaudible = 0.0012f;    // share of the peak at which an ending is cut
constexpr float FadeOut = 0.01f;        // seconds

/// Moves a layer by chance, as no two shots of a gun are the same.
Layer Vary(Layer layer, Chance& chance)
{
    const float tuning = 1 + 0.05f * chance.Either();
    for (Glide* glide : {&layer.Pitch, &layer.Low, &layer.High, &layer.Band}) {
        glide->From *= tuning;
        glide->To *= tuning;
    }
    for (float& pitch : layer.Pitches)
        pitch *= tuning;
    layer.Level *= 1 + 0.2f * chance.Either();
    layer.Decay *= 1 + 0.15f * chance.Either();
    layer.At *= 1 + 0.1f * chance.Either();
    return layer;
}

void Press(Stereo& sound, float drive)
{
    const float peak = std::max(PeakOf(sound), 1e-6f);
    for (auto* side : {&sound.Left, &sound.Right})
        for (float& sample : *side)
            sample = std::tanh(sample / peak * drive);
}

void CutEnding(Stereo& sound)
{
    const float quiet = PeakOf(sound) * Inaudible;
    size_t length = sound.Length();
    while (length > 1 && std::abs(sound.Left[length - 1]) < quiet && std::abs(sound.Right[length - 1]) < quiet)
        --length;
    sound.Resize(length);
    const size_t fade = std::min(ToSamples(FadeOut), length);
    for (size_t i = 0; i < fade; ++i) {
        const float level = static_cast<float>(i) / static_cast<float>(fade);
        sound.Left[length - 1 - i] *= level;
        sound.Right[length - 1 - i] *= level;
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
    for (const auto& layer : recipe.Layers)
        (recipe.Varies ? Vary(layer, chance) : layer).AddTo(sound, chance);
    if (recipe.Press > 0)
        Press(sound, recipe.Press);
    AddRoom(sound, recipe.RoomSeconds, recipe.RoomLevel, recipe.RoomDark);
    if (recipe.Loop > 0)
        sound = CloseLoop(sound, ToSamples(recipe.Loop));
    else
        CutEnding(sound);
    SetLoudness(sound, recipe.Loud);
    return sound;
}
