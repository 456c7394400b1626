#include "tools/sound/song.h"

#include "tools/sound/ending.h"
#include "tools/sound/meter.h"
#include "tools/sound/midi_file.h"
#include "tools/sound/synthesizer.h"

namespace {
constexpr double RingOutSeconds = 5;    // time for the last notes and their reverb
constexpr float MaxLevel = 0.7f;        // highest sample; lower than 1, because shots and other sounds play at the same time
}

/// Renders a song. If it repeats, the result can be played in a loop without an audible seam.
Stereo Render(const Song& song)
{
    const double ringOutBeats = RingOutSeconds * static_cast<double>(song.Tempo) / 60;
    Stereo sound = Synthesize(ToMidi(song, Compose(song), ringOutBeats));
    if (song.PlaysOnce)
        TrimEnd(sound);
    else
        sound = MakeLoop(sound, ToSamples(static_cast<float>(song.BarCount()) * song.BarSeconds()));
    const float loudness = song.PlaysOnce ? LoudestMoment(sound) : Loudness(sound);    // songs that play once are too short for an average
    sound.Amplify(FromDecibels(song.TargetLoudness - loudness));
    for (auto* side : {&sound.Left, &sound.Right})
        for (float& sample : *side)
            sample = SoftLimit(sample, MaxLevel);
    return sound;
}
