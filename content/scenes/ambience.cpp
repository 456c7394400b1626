#include "content/scenes/ambience.h"

#include "engine/sound/audio_source.h"

namespace {
/// By how the place's name begins. All others lie in the open. Where a mode goes in and out of a house, it has its own.
constexpr std::pair<std::string_view, const char*> Sounds[] = {
    {"estate", nullptr},
    {"factory_snow", nullptr},
    {"rails", "TrainAmbientSound"},
    {"factory", "FactoryAmbientSound"},
    {"yard", "FactoryAmbientSound"},
    {"sawmill", "FactoryAmbientSound"},
    {"city", "CityAmbientSound"},
    {"night", "CityAmbientSound"},
    {"rooftop", "CityAmbientSound"},
    {"avenue", "CityAmbientSound"},
    {"crossing", "CityAmbientSound"},
    {"harbour", "CityAmbientSound"},
    {"quay", "CityAmbientSound"},
};
}

Ref<SceneObject> AddAmbience(SceneBuilder& scene, const char* sound)
{
    auto& ambience = scene.Add(sound);
    const auto source = ambience.Add<AudioSource>();
    source->SetClip(Sound(sound));
    source->SetLoops(true);
    source->SetPlayOnEnable(true);
    return ambience;
}

void AddAmbienceOf(SceneBuilder& scene, std::string_view place)
{
    const auto known = std::ranges::find_if(Sounds, [&](const auto& row) { return place.starts_with(row.first); });
    if (known == std::end(Sounds))
        AddAmbience(scene, "OutsideAmbientSound");
    else if (known->second)
        AddAmbience(scene, known->second);
}
