#include "tools/sound/meter.h"

#include "engine/core/error.h"
#include "tools/sound/filter.h"

#include <sndfile.h>

#include <memory>

namespace {
constexpr float MomentSeconds = 0.1f;
constexpr float MinAudibleFrequency = 60;     // hertz
constexpr float HighFrequency = 1500;         // hertz; sounds above it seem louder to the ear
constexpr float HighFrequencyGain = 0.58f;    // the high frequencies are added to the sound once more, multiplied by this
constexpr float QuietLevel = -30;             // decibels, relative to the loudest moment; quieter moments don't count for the average
constexpr float AudibleShare = 0.003f;        // samples below this share of the peak count as silence
constexpr size_t SeamLength = 4410;           // samples at each end that are compared with the seam

/// Returns the average power of each tenth of a second, weighted roughly as the ear does. The last part is filled up with silence.
std::vector<float> PowersOfParts(const Stereo& sound)
{
    const size_t partLength = ToSamples(MomentSeconds);
    constexpr size_t channelCount = 2;
    std::vector<float> powers(sound.Length() / partLength + 1);
    for (const auto* channel : {&sound.Left, &sound.Right}) {
        // The ear hardly hears the lowest frequencies, and hears high ones better than others.
        Filter lowCut(Filter::Kind::HighPass), treble(Filter::Kind::HighPass);
        lowCut.SetFrequency(MinAudibleFrequency);
        treble.SetFrequency(HighFrequency);
        for (size_t i = 0; i < channel->size(); ++i) {
            const float sample = lowCut.Next((*channel)[i]);
            const float weighted = sample + HighFrequencyGain * treble.Next(sample);
            powers[i / partLength] += weighted * weighted / static_cast<float>(channelCount * partLength);
        }
    }
    return powers;
}

float PowerToDecibels(float power) { return 10 * std::log10(std::max(power, 1e-12f)); }
float PowerFromDecibels(float decibels) { return std::pow(10.0f, decibels / 10); }

/// Returns the jump from the last sample to the first when the sound loops, divided by the largest jump between two neighboring samples
/// near the ends.
float SeamOf(const Samples& samples)
{
    const size_t length = std::min(SeamLength, samples.size() / 2);
    if (length < 2)
        return 0;
    float largestJump = 1e-5f;    // above 0, because the result is divided by it
    for (size_t i = 1; i < length; ++i) {
        largestJump = std::max(largestJump, std::abs(samples[i] - samples[i - 1]));
        largestJump = std::max(largestJump, std::abs(samples[samples.size() - i] - samples[samples.size() - i - 1]));
    }
    return std::abs(samples.front() - samples.back()) / largestJump;
}
}

float LoudestMoment(const Stereo& sound)
{
    const auto powers = PowersOfParts(sound);    // one for each tenth of a second
    return PowerToDecibels(*std::max_element(powers.begin(), powers.end()));
}

/// Returns the average loudness in decibels, without the quiet parts of the sound.
float Loudness(const Stereo& sound)
{
    const auto powers = PowersOfParts(sound);    // one for each tenth of a second
    const float maxPower = *std::max_element(powers.begin(), powers.end());
    const float minPower = maxPower * PowerFromDecibels(QuietLevel);
    float sum = 0, count = 0;
    for (const float power : powers) {
        if (power < minPower)
            continue;
        sum += power;
        ++count;
    }
    return PowerToDecibels(sum / count);
}

Measure MeasureSound(const Stereo& sound)
{
    const float peak = PeakOf(sound);
    const auto isAudible = [&](size_t i) { return std::max(std::abs(sound.Left[i]), std::abs(sound.Right[i])) > peak * AudibleShare; };
    size_t start = 0, end = sound.Length();    // the first audible sample, and the one after the last audible sample
    while (start < end && !isAudible(start))
        ++start;
    while (end > start && !isAudible(end - 1))
        --end;

    Measure measure;
    measure.Length = static_cast<float>(sound.Length()) / SampleRate;
    measure.Peak = ToDecibels(peak);
    measure.Loudest = LoudestMoment(sound);
    measure.Loudness = Loudness(sound);
    measure.SilenceBefore = static_cast<float>(start) / SampleRate;
    measure.SilenceAfter = static_cast<float>(sound.Length() - end) / SampleRate;
    // A sound that ends at a high level clicks. One with a large jump from its end to its start clicks when it loops.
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
    // The samples of all channels lie side by side: left, right, left, right.
    const size_t rightChannel = channels > 1 ? 1 : 0;    // a mono sound is the same on both sides
    Stereo sound(frames);
    for (size_t i = 0; i < frames; ++i) {
        sound.Left[i] = samples[i * channels];
        sound.Right[i] = samples[i * channels + rightChannel];
    }
    return sound;
}
