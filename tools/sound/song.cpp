#include "tools/sound/song.h"

#include "tools/sound/ending.h"
#include "tools/sound/meter.h"
#include "tools/sound/midi_file.h"
#include "tools/sound/synthesizer.h"

namespace {
constexpr double RingOut = 5;      // seconds that the last notes and the room may take
constexpr float Highest = 0.7f;    // leaves room for shots over it
}

Stereo Render(const Song& song)
{
    const auto midi = ToMidi(song, Compose(song), RingOut * static_cast<double>(song.Tempo) / 60);
    Stereo sound = Synthesize(midi);
    if (song.Once)
        CutEnding(sound);
    else
        sound = CloseLoop(sound, ToSamples(static_cast<float>(song.BarCount()) * song.BarSeconds()));
    sound.Amplify(FromDecibels(song.Loud - (song.Once ? LoudestMoment(sound) : Loudness(sound))));
    for (auto* side : {&sound.Left, &sound.Right})
        for (float& sample : *side)
            sample = SoftLimit(sample, Highest);
    return sound;
}
