#pragma once

#include "engine/sound/audio_source.h"

namespace Korvane {
/// Plays sounds at the position of its object. It uses several audio sources in turn, so that quick shots don't cut each other off.
class PooledAudioSource : public Component {
public:
    void Play(const Sound& sound, float volume = 1);

private:
    void OnStart() override;

    std::vector<Ref<AudioSource>> m_AudioSources;
    size_t m_NextIndex = 0;
};
}
