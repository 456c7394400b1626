#include "engine/sound/audio_source.h"

#include "engine/sound/sound_device.h"

AudioSource::Voice AudioSource::Start(const Sound& sound, float level, bool loops) const
{
    return {SoundDevice::Start(sound, m_Group, m_Volume * level, loops, m_Side), level};
}

template <class Action>
void AudioSource::EachVoice(Action action) const
{
    action(m_Voice);
    for (const auto& voice : m_OneShots)
        action(voice);
}

void AudioSource::Play(float level)
{
    SoundDevice::Stop(m_Voice.Number);
    m_Voice = m_Clip.IsNone() || !Object().IsActive() ? Voice{} : Start(m_Clip, level, m_Loops);
}

void AudioSource::Stop()
{
    EachVoice([](const Voice& voice) { SoundDevice::Stop(voice.Number); });
    m_OneShots.clear();
}

bool AudioSource::IsPlaying() const { return SoundDevice::IsPlaying(m_Voice.Number); }

void AudioSource::PlayOneShot(const Sound& sound, float level)
{
    if (sound.IsNone() || !Object().IsActive())
        return;
    std::erase_if(m_OneShots, [](const Voice& voice) { return !SoundDevice::IsPlaying(voice.Number); });
    m_OneShots.push_back(Start(sound, level, false));
}

void AudioSource::SetVolume(float volume)
{
    if (m_Volume == volume)
        return;
    m_Volume = volume;
    EachVoice([&](const Voice& voice) { SoundDevice::SetVolume(voice.Number, volume * voice.Level); });
}

void AudioSource::SetSide(float side)
{
    if (m_Side == side)
        return;
    m_Side = side;
    EachVoice([&](const Voice& voice) { SoundDevice::SetSide(voice.Number, side); });
}

void AudioSource::OnEnable()
{
    if (m_PlaysOnEnable)
        Play();
}

void AudioSource::OnDisable() { Stop(); }
