#include "tools/sound/recipe.h"

#include "tools/sound/ending.h"
#include "tools/sound/filter.h"
#include "tools/sound/meter.h"
#include "tools/sound/reverb.h"

namespace {
constexpr float MaxLevel = 0.7f;             // highest sample; lower than 1, because several sounds play at the same time
constexpr float MinFrequency = 38;           // hertz; speakers can't play lower frequencies
constexpr float LoudnessVariation = 0.7f;    // variants of a sound are up to this many decibels louder or quieter

/// Changes a layer a little at random. `timeFactor` multiplies its start; it is the same for all layers of a sound, so that layers that
/// start together still do so.
Layer Vary(Layer layer, float timeFactor, SeededRandom& random)
{
    const float tuning = 1 + 0.03f * random.PlusMinusOne();    // all frequencies up to 3% higher or lower
    for (Glide* glide : {&layer.Pitch, &layer.Low, &layer.High, &layer.Band}) {
        glide->From *= tuning;
        glide->To *= tuning;
    }
    for (float& pitch : layer.Pitches)
        pitch *= tuning;
    layer.Level *= 1 + 0.1f * random.PlusMinusOne();
    layer.Decay *= 1 + 0.08f * random.PlusMinusOne();
    layer.At *= timeFactor;
    return layer;
}

/// Makes a sound denser and louder by saturation. `drive` is the factor before the saturation.
void Saturate(Stereo& sound, float drive)
{
    const float peak = std::max(PeakOf(sound), 1e-6f);
    for (auto* side : {&sound.Left, &sound.Right})
        for (float& sample : *side)
            sample = std::tanh(sample / peak * drive);
}

/// Removes frequencies that speakers can't play. They are inaudible, but would make the rest of the sound quieter.
void RemoveLowFrequencies(Stereo& sound, bool isLoop)
{
    for (auto* channel : {&sound.Left, &sound.Right}) {
        Filter filter(Filter::Kind::HighPass);
        filter.SetFrequency(MinFrequency);
        if (isLoop) {
            for (const float sample : *channel)
                filter.Next(sample);    // brings the filter into the state that it has at the end of the loop
        }
        for (float& sample : *channel)
            sample = filter.Next(sample);
    }
}

/// Amplifies a sound until its loudest moment has this loudness.
void SetLoudness(Stereo& sound, float decibels)
{
    sound.Amplify(FromDecibels(decibels - LoudestMoment(sound)));
    for (auto* side : {&sound.Left, &sound.Right})
        for (float& sample : *side)
            sample = SoftLimit(sample, MaxLevel);
}
}

Stereo Render(const Recipe& recipe)
{
    SeededRandom random(recipe.Name);    // so the same recipe always gives the same sound
    Stereo sound;
    // Without `Varies`, it isn't used, but must be drawn: otherwise the layers would get other random numbers, and sound different.
    const float timeFactor = 1 + 0.1f * random.PlusMinusOne();
    for (const auto& layer : recipe.Layers) {
        const Layer varied = recipe.Varies ? Vary(layer, timeFactor, random) : layer;
        varied.AddTo(sound, random);
    }
    const size_t loopLength = ToSamples(recipe.LoopSeconds);
    const bool isLoop = loopLength > 0;
    if (isLoop)
        sound = MakeLoop(sound, loopLength);    // adds what comes after `loopLength` to the beginning; `Saturate` then limits the sum
    if (recipe.Saturation > 0)
        Saturate(sound, recipe.Saturation);
    AddReverb(sound, recipe.ReverbSeconds, recipe.ReverbLevel, recipe.ReverbCutoff);
    if (isLoop)
        sound = MakeLoop(sound, loopLength);    // again, because the reverb has made the sound longer
    RemoveLowFrequencies(sound, isLoop);
    if (!isLoop)
        TrimEnd(sound);
    const float variation = recipe.Varies ? LoudnessVariation * random.PlusMinusOne() : 0;
    SetLoudness(sound, recipe.TargetLoudness + variation);
    return sound;
}
