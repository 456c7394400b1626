#include "tools/sound/meter.h"

#include "engine/core/error.h"
#include "tools/sound/filter.h"

#include <sndfile.h>

#include <memory>

namespace {
constexpr float Moment = 0.1f;        // seconds
constexpr float DeepestHeard = 60;    // hertz
constexpr float Bright = 1500, BrightGain = 0.58f;
constexpr float NearSilence = -30;           // decibels below the loudest moment, not counted in the average
constexpr float Audible = 0.003f;            // share of the peak
constexpr size_t SeamSurroundings = 4410;    // samples

/// Mean power of each moment.
std::vector<float> Moments(const Stereo& sound)
{
    const size_t moment = ToSamples(Moment);
    std::vector<float> powers(sound.Length() / moment + 1);
    for (const auto* side : {&sound.Left, &sound.Right}) {
        Filter deep(Filter::Kind::High), bright(Filter::Kind::High);
        deep.SetFrequency(DeepestHeard);
        bright.SetFrequency(Bright);
        for (size_t i = 0; i < side->size(); ++i) {
            const float sample = deep.Next((*side)[i]);
            const float heard = sample + BrightGain * bright.Next(sample);
            powers[i / moment] += heard * heard / static_cast<float>(2 * moment);
        }
    }
    return powers;
}

float PowerToDecibels(float power) { return 10 * std::log10(std::max(power, 1e-12f)); }

float SeamOf(const Samples& samples)
{
    const size_t around = std::min(SeamSurroundings, samples.size() / 2);
    if (around < 2)
        return 0;
    float largest = 1e-5f;
    for (size_t i = 1; i < around; ++i) {
        largest = std::max(largest, std::abs(samples[i] - samples[i - 1]));
        largest = std::max(largest, std::abs(samples[samples.size() - i] - samples[samples.size() - i - 1]));
    }
    return std::abs(samples.front() - samples.back()) / largest;
}
}

float LoudestMoment(const Stereo& sound)
{
    const auto powers = Moments(sound);
    return PowerToDecibels(*std::max_element(powers.begin(), powers.end()));
}

float Loudness(const Stereo& sound)
{
    const auto powers = Moments(sound);
    const float quiet = *std::max_element(powers.begin(), powers.end()) * std::pow(10.0f, NearSilence / 10);
    float sum = 0, count = 0;
    for (const float power : powers) {
        if (power < quiet)
            continue;
        sum += power;
        ++count;
    }
    return PowerToDecibels(sum / std::max(count, 1.0f));
}

Measure MeasureSound(const Stereo& sound)
{
    const float peak = PeakOf(sound);
    const auto isHeard = [&](size_t i) { return std::max(std::abs(sound.Left[i]), std::abs(sound.Right[i])) > peak * Audible; };
    size_t first = 0, last = sound.Length();
    while (first < last && !isHeard(first))
        ++first;
    while (last > first && !isHeard(last - 1))
        --last;

    Measure measure;
    measure.Length = static_cast<float>(sound.Length()) / SampleRate;
    measure.Peak = ToDecibels(peak);
    measure.Loudest = LoudestMoment(sound);
    measure.Loudness = Loudness(sound);
    measure.SilenceBefore = static_cast<float>(first) / SampleRate;
    measure.SilenceAfter = static_cast<float>(sound.Length() - last) / SampleRate;
    if (sound.Length() > 0 && peak > 0)
        measure.Ending = std::max(std::abs(sound.Left.back()), std::abs(sound.Right.back())) / peak;
    measure.Seam = std::max(SeamOf(sound.Left), SeamOf(sound.Right));
    return measure;
}

Stereo ReadSound(const std::string& path)
{
    SF_INFO info{};
    const std::unique_ptr<SNDFILE, decltype(&sf_close)> file(sf_open(path.c_str(), SFM_READ, &info), sf_close);
    if (!file)
        throw Error("Can't read the sound " + path + ": " + sf_strerror(nullptr));
    const auto channels = static_cast<size_t>(info.channels);
    std::vector<float> samples(static_cast<size_t>(info.frames) * channels);
    const auto frames = static_cast<size_t>(std::max<sf_count_t>(sf_readf_float(file.get(), samples.data(), info.frames), 0));
    Stereo sound(frames);
    for (size_t i = 0; i < frames; ++i) {
        sound.Left[i] = samples[i * channels];
        sound.Right[i] = samples[i * channels + (channels > 1)];
    }
    return sound;
}
