#include "game/battle/distance_audio_fade.h"

#include <algorithm>

void DistanceAudioFade::OnCreate()
{
    Object().Each<AudioSource>([this](AudioSource& source) { Add(source); });
}

void DistanceAudioFade::Add(AudioSource& source)
{
    m_AudioSources.emplace_back(source);
    OnFrame();    // it may play at once
}

void DistanceAudioFade::OnFrame()
{
    const auto listener = AudioListener::Main();
    if (!listener || m_AudioSources.empty())
        return;
    const Vec2 place = Object().Position() - listener->Object().Position();
    const float volume = std::clamp(1 - (place.Length() - m_MinDistance) / (m_MaxDistance - m_MinDistance), 0.0f, 1.0f);
    for (const auto& source : m_AudioSources) {
        if (!source)
            continue;
        source->SetVolume(volume);
        source->SetSide(place.x);
    }
}

void PooledAudioSource::OnStart()
{
    const auto fade = Object().GetOrAdd<DistanceAudioFade>();
    for (int i = 0; i < m_Length; ++i)
        fade->Add(*m_AudioSources.emplace_back(Object().Add<AudioSource>()));
}

void PooledAudioSource::Play(const Sound& sound, float level)
{
    if (m_AudioSources.empty())
        return;
    const auto& source = m_AudioSources[m_PlayIndex];
    m_PlayIndex = (m_PlayIndex + 1) % m_AudioSources.size();
    if (!source)
        return;
    source->SetClip(sound);
    source->Play(level);
}
