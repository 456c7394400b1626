#include "tools/sound/layer.h"

#include "tools/sound/filter.h"

namespace {
constexpr float FullCircle = 2 * std::numbers::pi_v<float>;    // radians
constexpr float DecayRate = 6.9078f;                           // ln(1000): exp(-DecayRate) is -60 decibels
constexpr size_t FilterInterval = 16;                          // samples between two changes of the filter frequencies
constexpr float VibratoFrequency = 6;                          // hertz

/// Generates the wave of a layer, without envelope and filters.
class Wave {
public:
    /// `tuning` multiplies all frequencies.
    Wave(const Layer& layer, float tuning, SeededRandom& random) : m_Layer(layer), m_Tuning(tuning), m_Random(random)
    {
        for (const float pitch : layer.Pitches) {
            Mode mode;
            mode.Pitch = pitch * tuning * (1 + 0.01f * random.PlusMinusOne());
            mode.Decay = layer.Decay * std::sqrt(layer.Pitches[0] / pitch);    // high tones of a struck body fade sooner
            mode.Level = 0.6f + 0.4f * random.ZeroToOne();
            mode.Phase = random.ZeroToOne() * FullCircle;
            m_Modes.push_back(mode);
        }
    }

    /// Returns the next sample. `time` is in seconds; `share` is the progress of the layer's glides, 0 to 1.
    float Next(float time, float share)
    {
        const float vibrato = 1 + m_Layer.Vibrato * std::sin(FullCircle * VibratoFrequency * time);
        const float pitch = m_Layer.Pitch.At(share) * m_Tuning * vibrato;
        m_Phase += pitch / SampleRate;
        m_Phase -= std::floor(m_Phase);
        switch (m_Layer.Kind) {
        case LayerKind::Noise: return m_Random.PlusMinusOne();
        case LayerKind::Rumble: m_Rumble = m_Rumble * 0.985f + m_Random.PlusMinusOne() * 0.12f; return m_Rumble;
        case LayerKind::Sine: return std::sin(FullCircle * m_Phase);
        case LayerKind::Triangle: return 4 * std::abs(m_Phase - 0.5f) - 1;
        case LayerKind::Saw: return 2 * m_Phase - 1;
        case LayerKind::Square: return m_Phase < 0.5f ? 0.7f : -0.7f;
        case LayerKind::Blast: return (1 - time * pitch) * std::exp(-time * pitch);
        case LayerKind::Struck: return Ring(time);
        case LayerKind::Crackle: {
            const bool clicks = m_Random.ZeroToOne() < pitch / SampleRate;
            return clicks ? std::pow(m_Random.PlusMinusOne(), 3.0f) * 8 : 0;    // the third power makes only few clicks loud
        }
        }
        return 0;
    }

private:
    /// One of the tones of a struck body.
    struct Mode {
        float Pitch;    // hertz
        float Decay;    // seconds
        float Level;
        float Phase;    // radians
    };

    float Ring(float time) const
    {
        float sum = 0;
        for (const auto& mode : m_Modes)
            sum += mode.Level * std::sin(FullCircle * mode.Pitch * time + mode.Phase) * std::exp(-DecayRate * time / mode.Decay);
        return sum / std::sqrt(static_cast<float>(std::max<size_t>(m_Modes.size(), 1)));
    }

    const Layer& m_Layer;
    float m_Tuning;
    SeededRandom& m_Random;
    std::vector<Mode> m_Modes;    // only for `LayerKind::Struck`
    float m_Phase = 0;            // how much of the wave's present cycle is over, 0 to 1
    float m_Rumble = 0;           // the previous sample of the rumble, from which the next one is made
};

/// Returns the level of a layer at a time in seconds. For a struck body it stays 1 after the attack, because `Wave` already lets each of
/// its tones fade.
float Envelope(const Layer& layer, float time)
{
    if (time < layer.Attack)
        return time / layer.Attack;
    const float decayTime = time - layer.Attack - layer.Hold;
    if (decayTime <= 0 || layer.Kind == LayerKind::Struck)
        return 1;
    return std::exp(-DecayRate * decayTime / layer.Decay);
}

/// Renders a layer without its repetitions. `tuning` multiplies all frequencies.
Samples RenderOnce(const Layer& layer, float tuning, SeededRandom& random)
{
    const float length = layer.Attack + layer.Hold + layer.Decay;
    const float glideSeconds = layer.GlideSeconds > 0 ? layer.GlideSeconds : length;
    Wave wave(layer, tuning, random);
    Filter low(Filter::Kind::LowPass), high(Filter::Kind::HighPass), band(Filter::Kind::BandPass, layer.BandSharpness);
    Samples samples(ToSamples(length));
    for (size_t i = 0; i < samples.size(); ++i) {
        const float time = static_cast<float>(i) / SampleRate;
        const float share = std::min(time / glideSeconds, 1.0f);    // how much of the duration of the glides is over, 0 to 1
        // Changing a filter takes long, so it isn't done for each sample.
        if (i % FilterInterval == 0) {
            low.SetFrequency(layer.Low.At(share) * tuning);
            high.SetFrequency(layer.High.At(share) * tuning);
            band.SetFrequency(layer.Band.At(share) * tuning);
        }
        float sample = wave.Next(time, share);
        if (layer.Band.From > 0)
            sample = band.Next(sample);
        if (layer.High.From > 0)
            sample = high.Next(sample);
        if (layer.Low.From > 0)
            sample = low.Next(sample);
        if (layer.Drive > 0)
            sample = std::tanh(sample * layer.Drive);
        if (layer.Beat > 0)
            sample *= 1 - layer.Depth * (0.5f + 0.5f * std::cos(FullCircle * layer.Beat * time));    // the level rises and falls
        samples[i] = sample * layer.Level * Envelope(layer, time);
    }
    return samples;
}
}

/// Mixes the layer and its repetitions into a sound, and makes the sound longer if necessary.
void Layer::AddTo(Stereo& sound, SeededRandom& random) const
{
    const int times = static_cast<int>(Times);    // a float, like all numbers in a recipe
    float level = 1;
    for (int i = 0; i < times; ++i) {
        const float tuning = 1 + Scatter * 0.5f * random.PlusMinusOne();
        const float delay = i == 0 ? 0 : Scatter * Every * random.PlusMinusOne();    // the first time, the layer starts exactly at `At`
        const size_t start = ToSamples(At + static_cast<float>(i) * Every + delay);
        const Samples samples = RenderOnce(*this, tuning, random);
        sound.Resize(std::max(sound.Length(), start + samples.size()));
        // `Pan` only makes the other side quieter: at -1, the right one is silent.
        const float left = level * std::min(1 - Pan, 1.0f), right = level * std::min(1 + Pan, 1.0f);
        for (size_t t = 0; t < samples.size(); ++t) {
            sound.Left[start + t] += samples[t] * left;
            sound.Right[start + t] += samples[t] * right;
        }
        level *= Fade;
    }
}
