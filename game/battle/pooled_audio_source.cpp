#include "game/battle/pooled_audio_source.h"

namespace Korvane {
void PooledAudioSource::OnStart()
{
    constexpr int atOnce = 3;
    for (int i = 0; i < atOnce; ++i)
        m_AudioSources.emplace_back(Object().Add<AudioSource>())->SetPlaced(true);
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
}
