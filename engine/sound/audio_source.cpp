#include "engine/sound/audio_source.h"

#include "engine/sound/sound_device.h"

AudioSource::Playing AudioSource::Start(const Sound& sound, float level, bool loops) const
{
    return {SoundDevice::Start(sound, m_Group, m_Volume * level, loops, m_Side), level};
}

template <class Action>
void AudioSource::EachPlaying(Action action) const
{
    action(m_PlayingClip);
    for (const auto& playing : m_OneShots)
        action(playing);
}

void AudioSource::Play(float level)
{
    SoundDevice::Stop(m_PlayingClip.Voice);
    m_PlayingClip = m_Clip.IsNone() || !Object().IsActive() ? Playing{} : Start(m_Clip, level, m_Loops);
}

void AudioSource::Stop()
{
    EachPlaying([](const Playing& playing) { SoundDevice::Stop(playing.Voice); });
    m_OneShots.clear();
}

bool AudioSource::IsPlaying() const { return SoundDevice::IsPlaying(m_PlayingClip.Voice); }

void AudioSource::PlayOneShot(const Sound& sound, float level)
{
    if (sound.IsNone() || !Object().IsActive())
        return;
    std::erase_if(m_OneShots, [](const Playing& playing) { return !SoundDevice::IsPlaying(playing.Voice); });
    m_OneShots.push_back(Start(sound, level, false));
}

void AudioSource::SetVolume(float volume)
{
    if (m_Volume == volume)
        return;
    m_Volume = volume;
    EachPlaying([&](const Playing& playing) { SoundDevice::SetVolume(playing.Voice, volume * playing.Level); });
}

void AudioSource::SetSide(float side)
{
    if (m_Side == side)
        return;
    m_Side = side;
    EachPlaying([&](const Playing& playing) { SoundDevice::SetSide(playing.Voice, side); });
}

void AudioSource::OnEnable()
{
    if (m_PlaysOnEnable)
        Play();
}

void AudioSource::OnDisable() { Stop(); }
