#pragma once

#include "engine/sound/audio_source.h"

namespace Korvane {
/// Plays short sounds in turn on a few sources, so that quick shots overlap. They come from where its object is.
class PooledAudioSource : public Component {
public:
    void Play(const Sound& sound, float level = 1);

private:
    void OnStart() override;

    std::vector<Ref<AudioSource>> m_AudioSources;
    size_t m_PlayIndex = 0;
};
}
