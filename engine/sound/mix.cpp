#include "engine/sound/mix.h"

#include "engine/core/time.h"

namespace {
// Power is the mean square of samples from -1 to 1.
constexpr float MaxEffectsPower = 0.0022f;    // if all effects together have more, each of them gets softer
constexpr float PowerSmoothingSeconds = 1;
constexpr float AmbientPower = 0.0004f;    // of all effects together while nobody fights; twice as much counts as a fight
constexpr float MusicGainInFight = 0.8f;
constexpr float HeavyEnergy = 0.003f;     // power times seconds: sounds with more are heavy
constexpr float AttackSeconds = 0.02f;    // the attack of a sound is its beginning
constexpr float MaxAttackPeak = 0.75f;    // of all attacks together; leaves room for the music and for sounds from one side
constexpr float GoldenRatio = 0.618f;     // loops of one file begin at multiples of this share of its length, which are spread evenly

/// Whether a sound is as long and loud as an explosion. Sounds without a side, such as warnings, never count as heavy.
bool IsHeavy(const Voice& voice) { return voice.Side && !voice.Loops && voice.File->Power() * voice.File->Length() > HeavyEnergy; }

/// Sets `VolumeFactor` of the heavy sounds, such as explosions: 1 for the most important one, then 1/2, 1/4 and so on. So the first stands
/// out.
void QuietenHeavySounds(std::span<Voice* const> byImportance)
{
    float share = 1;
    for (Voice* voice : byImportance) {
        if (!IsHeavy(*voice))
            continue;
        voice->VolumeFactor = share;
        share /= 2;
    }
}

/// Returns the gain of a voice, before `GainOf` adapts it to the loudness of all effects together. The volume of sounds with a side is
/// squared, so that they fade faster with distance.
float OwnGain(const Voice& voice)
{
    const float gain = voice.Side ? voice.Volume * voice.Volume : voice.Volume;
    return voice.VolumeFactor * gain;
}

/// Returns how high `m_EffectsPower` must be, so that `Mix::GainOf` lowers a peak of this height to `MaxAttackPeak`.
float MinPowerFor(float peak)
{
    const float ratio = peak / MaxAttackPeak;
    return MaxEffectsPower * ratio * ratio;    // twice the gain is four times the power
}
}

void Mix::SetGroupVolume(SoundGroup group, float decibels)
{
    constexpr float Silence = -80;    // decibels
    m_GroupGain[static_cast<int>(group)] = decibels <= Silence ? 0 : std::pow(10.0f, decibels / 20);
}

/// Compares a voice that has just started with those that play the same file since the same frame. Of one-shot sounds, only the loudest is
/// heard. A loop begins at another place in the file than the others.
void Mix::SeparateDuplicates(Voice& newest, std::map<int, Voice>& voices)
{
    constexpr float unheard = 0;
    int duplicates = 0;
    // Voices are sorted by the time when they started, so those of this frame are the last ones.
    for (auto known = voices.rbegin(); known != voices.rend() && known->second.StartedAt == newest.StartedAt; ++known) {
        auto& voice = known->second;
        const bool isDuplicate = &voice != &newest && voice.File == newest.File && voice.VolumeFactor != unheard;
        if (!isDuplicate)
            continue;
        ++duplicates;
        if (!newest.Loops) {
            Voice& softer = voice.Volume < newest.Volume ? voice : newest;
            softer.VolumeFactor = unheard;
        }
    }
    // The multiples of the golden ratio spread the starting places evenly, however many loops there are.
    if (newest.Loops)
        newest.LoopOffset = newest.File->Length() * std::fmod(static_cast<float>(duplicates) * GoldenRatio, 1.0f);
}

/// Makes all heavy sounds but the most important one softer. Then measures how loud all effects are together: the louder they are, the more
/// `GainOf` lowers their volumes.
void Mix::Update(std::span<Voice* const> audible)
{
    QuietenHeavySounds(audible);
    float power = 0, attackPeak = 0;
    for (const Voice* voice : audible) {
        if (voice->Group != SoundGroup::Effects)
            continue;
        const float gain = OwnGain(*voice);
        power += gain * gain * voice->File->Power();
        const bool hasJustStarted = Time::RealNow() - voice->StartedAt < AttackSeconds;
        if (hasJustStarted)
            attackPeak += gain * voice->File->Peak();
    }
    const float smoothing = std::min(Time::RealDelta() / PowerSmoothingSeconds, 1.0f);
    m_EffectsPower += (power - m_EffectsPower) * smoothing;
    // When many shots begin together, the smoothed power would rise too late to lower their volumes.
    m_EffectsPower = std::max(m_EffectsPower, MinPowerFor(attackPeak));
}

/// Returns the factor for the samples of a voice. Music is softer during a fight, and effects are softer while many of them play.
float Mix::GainOf(const Voice& voice) const
{
    const float gain = OwnGain(voice) * m_GroupGain[static_cast<int>(voice.Group)];
    if (voice.Group == SoundGroup::Music) {
        // Ambient sounds are effects, too. 0: there are no others; 1: all effects together have at least twice the power of ambient sounds.
        const float fightIntensity = std::clamp(m_EffectsPower / AmbientPower - 1, 0.0f, 1.0f);
        return gain * std::lerp(1.0f, MusicGainInFight, fightIntensity);
    }
    if (m_EffectsPower <= MaxEffectsPower)
        return gain;
    return gain * std::sqrt(MaxEffectsPower / m_EffectsPower);    // half the gain is a quarter of the power
}
