#include "engine/sound/mix.h"

#include "engine/core/time.h"

namespace {
// Power is the mean square of samples from -1 to 1.
constexpr float Noisy = 0.0022f;         // power of all effects from which on each is turned down
constexpr float NoiseSeconds = 1;        // until an ear has got used to it
constexpr float Air = 0.0004f;           // power of a place without a fight; at twice as much the music has stepped back
constexpr float MusicBehind = 0.8f;      // its volume then
constexpr float HeavyEnergy = 0.003f;    // power times seconds from which on a sound is heavy
constexpr float AttackSeconds = 0.02f;
constexpr float Loudest = 0.75f;    // of 1: what all attacks may add up to, as one ear gets a little more, and there is music
constexpr float GoldenSection = 0.618f;

/// Long and loud, as an explosion is. Warnings aren't meant: they have no place.
bool IsHeavy(const Voice& voice) { return voice.Side && !voice.Loops && voice.File->Power() * voice.File->Length() > HeavyEnergy; }

/// Many heavy sounds at once are only a roar: each pushes those back that have less to say.
void ThinOut(std::span<Voice* const> byWeight)
{
    float share = 1;
    for (Voice* voice : byWeight)
        if (IsHeavy(*voice))
            voice->Share = std::exchange(share, share / 2);
}

/// What has a place and isn't near is softer than its volume says, as air makes it.
float OwnGain(const Voice& voice) { return voice.Share * (voice.Side ? voice.Volume * voice.Volume : voice.Volume); }
}

void Mix::SetGroupVolume(SoundGroup group, float decibels)
{
    m_GroupGain[static_cast<int>(group)] = decibels <= -80 ? 0 : std::pow(10.0f, decibels / 20);
}

/// The same sound twice in step would only be one, twice as loud. So of two shots the louder stays, and loops run apart.
void Mix::Admit(Voice& newest, std::map<int, Voice>& voices)
{
    int twins = 0;
    for (auto known = voices.rbegin(); known != voices.rend() && known->second.StartedAt == newest.StartedAt; ++known) {
        auto& voice = known->second;
        if (&voice == &newest || voice.File != newest.File || voice.Share == 0)
            continue;
        ++twins;
        if (!newest.Loops)
            (voice.Volume < newest.Volume ? voice : newest).Share = 0;
    }
    if (newest.Loops)
        newest.Ahead = newest.File->Length() * std::fmod(static_cast<float>(twins) * GoldenSection, 1.0f);
}

void Mix::Balance(std::span<Voice* const> heard)
{
    ThinOut(heard);
    float noise = 0, attacks = 0;
    for (const Voice* voice : heard) {
        if (voice->Group != SoundGroup::Effects)
            continue;
        const float gain = OwnGain(*voice);
        noise += gain * gain * voice->File->Power();
        if (Time::RealNow() - voice->StartedAt < AttackSeconds)
            attacks += gain * voice->File->Peak();
    }
    m_Noise += (noise - m_Noise) * std::min(Time::RealDelta() / NoiseSeconds, 1.0f);
    // Of many shots that begin together after a silence, `m_Noise` would know too late: it is raised at once.
    const float volley = attacks / Loudest;
    m_Noise = std::max(m_Noise, Noisy * volley * volley);
}

float Mix::GainOf(const Voice& voice) const
{
    const float gain = OwnGain(voice) * m_GroupGain[static_cast<int>(voice.Group)];
    if (voice.Group == SoundGroup::Music)
        return gain * std::lerp(1.0f, MusicBehind, std::clamp(m_Noise / Air - 1, 0.0f, 1.0f));
    return m_Noise > Noisy ? gain * std::sqrt(Noisy / m_Noise) : gain;
}
