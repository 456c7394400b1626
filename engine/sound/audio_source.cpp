#include "engine/sound/audio_source.h"

#include "engine/sound/sound_device.h"

void AudioSource::Play()
{
    SoundDevice::Stop(m_Voice);
    m_Voice = m_Clip.IsNone() || !Object().IsActive() ? 0 : SoundDevice::Start(m_Clip, m_Group, m_Volume, m_Loops);
}

void AudioSource::Stop()
{
    SoundDevice::Stop(m_Voice);
    for (const int voice : std::exchange(m_OneShots, {}))
        SoundDevice::Stop(voice);
}

bool AudioSource::IsPlaying() const { return SoundDevice::IsPlaying(m_Voice); }

void AudioSource::PlayOneShot(const Sound& sound, float volume)
{
    if (sound.IsNone() || !Object().IsActive())
        return;
    std::erase_if(m_OneShots, [](int voice) { return !SoundDevice::IsPlaying(voice); });
    m_OneShots.push_back(SoundDevice::Start(sound, m_Group, m_Volume * volume, false));
}

void AudioSource::SetVolume(float volume)
{
    if (m_Volume == volume)
        return;
    m_Volume = volume;
    SoundDevice::SetVolume(m_Voice, volume);
    for (const int voice : m_OneShots)
        SoundDevice::SetVolume(voice, volume);
}

void AudioSource::OnEnable()
{
    if (m_PlaysOnEnable)
        Play();
}

void AudioSource::OnDisable() { Stop(); }
