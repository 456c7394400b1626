#include "game/battle/pooled_audio_source.h"

namespace Korvane {
void PooledAudioSource::OnStart()
{
    constexpr int sourceCount = 3;
    for (int i = 0; i < sourceCount; ++i) {
        const auto& source = m_AudioSources.emplace_back(Object().Add<AudioSource>());
        source->SetPositional(true);
    }
}

/// Plays the sound with the next audio source, so that it doesn't cut off the previous sound.
void PooledAudioSource::Play(const Sound& sound, float volume)
{
    if (m_AudioSources.empty())
        return;
    const auto& source = m_AudioSources[m_NextIndex];
    m_NextIndex = (m_NextIndex + 1) % m_AudioSources.size();
    if (!source)
        return;
    source->SetClip(sound);
    source->Play(volume);
}
}
