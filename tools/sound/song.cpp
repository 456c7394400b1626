#include "tools/sound/song.h"

#include "tools/sound/loop.h"
#include "tools/sound/meter.h"
#include "tools/sound/midi_file.h"
#include "tools/sound/synthesizer.h"

namespace {
constexpr double RingOut = 5;       // seconds that the last notes and the room may take
constexpr float Highest = 0.7f;     // leaves room for shots over it
}

Stereo Render(const Song& song)
{
    const auto midi = ToMidi(song, Compose(song), RingOut * static_cast<double>(song.Tempo) / 60);
    const auto length = static_cast<size_t>(std::lround(song.BarCount() * static_cast<double>(song.BarSeconds()) * SampleRate));
    Stereo round = CloseLoop(Synthesize(midi), length);
    round.Amplify(FromDecibels(song.Loud - Loudness(round)));
    for (auto* side : {&round.Left, &round.Right})
        for (float& sample : *side)
            sample = SoftLimit(sample, Highest);
    return round;
}
