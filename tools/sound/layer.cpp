#include "tools/sound/layer.h"

#include "tools/sound/filter.h"

namespace {
constexpr float Turn = 2 * std::numbers::pi_v<float>;
constexpr float ToSilence = 6.9078f;    // the natural logarithm of 60 decibels
constexpr size_t FilterStep = 16;       // samples between two settings of a gliding filter
constexpr float VibratoRate = 6;        // a second

/// The raw wave of a layer, before envelope and filters.
class Wave {
public:
    Wave(const Layer& layer, float tuning, Chance& chance) : m_Layer(layer), m_Tuning(tuning), m_Chance(chance)
    {
        for (const float pitch : layer.Pitches) {
            const float detuned = pitch * tuning * (1 + 0.01f * chance.Either());
            // High modes of a real body die sooner.
            const float ring = layer.Decay * std::sqrt(layer.Pitches[0] / pitch);
            m_Modes.push_back({detuned, ring, 0.6f + 0.4f * chance.Share(), chance.Share() * Turn});
        }
    }

    float At(float time, float share)
    {
        const float vibrato = 1 + m_Layer.Vibrato * std::sin(Turn * VibratoRate * time);
        const float pitch = m_Layer.Pitch.At(share) * m_Tuning * vibrato;
        m_Phase += pitch / SampleRate;
        m_Phase -= std::floor(m_Phase);
        switch (m_Layer.Kind) {
        case LayerKind::Noise: return m_Chance.Either();
        case LayerKind::Rumble: return m_Held = m_Held * 0.985f + m_Chance.Either() * 0.12f;
        case LayerKind::Sine: return std::sin(Turn * m_Phase);
        case LayerKind::Triangle: return 4 * std::abs(m_Phase - 0.5f) - 1;
        case LayerKind::Saw: return 2 * m_Phase - 1;
        case LayerKind::Square: return m_Phase < 0.5f ? 0.7f : -0.7f;
        case LayerKind::Blast: return (1 - time * pitch) * std::exp(-time * pitch);
        case LayerKind::Struck: return Ring(time);
        case LayerKind::Crackle: return m_Chance.Share() < pitch / SampleRate ? std::pow(m_Chance.Either(), 3.0f) * 8 : 0;
        }
        return 0;
    }

private:
    struct Mode {
        float Pitch, Ring, Level, Phase;
    };

    float Ring(float time) const
    {
        float sum = 0;
        for (const auto& mode : m_Modes)
            sum += mode.Level * std::sin(Turn * mode.Pitch * time + mode.Phase) * std::exp(-ToSilence * time / mode.Ring);
        return sum / std::sqrt(static_cast<float>(std::max<size_t>(m_Modes.size(), 1)));
    }

    const Layer& m_Layer;
    float m_Tuning;
    Chance& m_Chance;
    std::vector<Mode> m_Modes;
    float m_Phase = 0, m_Held = 0;
};

float Envelope(const Layer& layer, float time)
{
    if (time < layer.Attack)
        return time / layer.Attack;
    const float fallen = time - layer.Attack - layer.Hold;
    return fallen <= 0 || layer.Kind == LayerKind::Struck ? 1 : std::exp(-ToSilence * fallen / layer.Decay);
}

Samples RenderOnce(const Layer& layer, float tuning, Chance& chance)
{
    const float length = layer.Attack + layer.Hold + layer.Decay;
    const float glideTime = layer.Glides > 0 ? layer.Glides : length;
    Wave wave(layer, tuning, chance);
    Filter low(Filter::Kind::Low), high(Filter::Kind::High), band(Filter::Kind::Band, layer.Sharp);
    Samples samples(ToSamples(length));
    for (size_t i = 0; i < samples.size(); ++i) {
        const float time = static_cast<float>(i) / SampleRate;
        const float share = std::min(time / glideTime, 1.0f);
        if (i % FilterStep == 0) {
            low.SetFrequency(layer.Low.At(share) * tuning);
            high.SetFrequency(layer.High.At(share) * tuning);
            band.SetFrequency(layer.Band.At(share) * tuning);
        }
        float sample = wave.At(time, share);
        if (layer.Band.From > 0)
            sample = band.Next(sample);
        if (layer.High.From > 0)
            sample = high.Next(sample);
        if (layer.Low.From > 0)
            sample = low.Next(sample);
        if (layer.Drive > 0)
            sample = std::tanh(sample * layer.Drive);
        if (layer.Beat > 0)
            sample *= 1 - layer.Depth * (0.5f + 0.5f * std::cos(Turn * layer.Beat * time));
        samples[i] = sample * layer.Level * Envelope(layer, time);
    }
    return samples;
}
}

void Layer::AddTo(Stereo& sound, Chance& chance) const
{
    float level = 1;
    for (int i = 0; i < static_cast<int>(Times); ++i) {
        const float tuning = 1 + Scatter * 0.5f * chance.Either();
        const float late = i == 0 ? 0 : Scatter * Every * chance.Either();
        const size_t start = ToSamples(At + static_cast<float>(i) * Every + late);
        const Samples samples = RenderOnce(*this, tuning, chance);
        sound.Resize(std::max(sound.Length(), start + samples.size()));
        const float left = level * std::min(1 - Pan, 1.0f), right = level * std::min(1 + Pan, 1.0f);
        for (size_t t = 0; t < samples.size(); ++t) {
            sound.Left[start + t] += samples[t] * left;
            sound.Right[start + t] += samples[t] * right;
        }
        level *= Fade;
    }
}
