#include "content/scenes/ambience.h"

#include "engine/sound/audio_source.h"

namespace Korvane {
Ref<SceneObject> AddAmbience(SceneBuilder& scene, const char* sound)
{
    auto& ambience = scene.Add(sound);
    const auto source = ambience.Add<AudioSource>();
    source->SetClip(Sound(sound));
    source->SetLoops(true);
    source->SetPlayOnEnable(true);
    return ambience;
}
}
