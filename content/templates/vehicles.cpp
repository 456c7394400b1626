// What fights by itself and is no soldier, under the names of their pools.

#include "content/templates/vehicle.h"
#include "engine/scene/template.h"
#include "game/ai/stationary_vehicle_character_controller.h"

using Korvane::Equipment;

namespace {
void BuildSentryGun(SceneObject& gun, const std::string& picture, Equipment weapon, float scale)
{
    BuildVehicle(gun, *gun.Add<StationaryVehicleCharacterController>(),
                 {.Picture = picture, .Weapon = weapon, .Scale = scale, .GunRotatingSpeed = 6});
}

const Template Templates[] = {
    {"AllySentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/sentry_gun", Equipment::Weapon_SentryGun, 0.85f); }},
    {"AllyHeavySentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/sentry_gun", Equipment::Weapon_HeavySentryGun, 1.1f); }},
    {"AllyHMGSentryGun", [](SceneObject& o) { BuildSentryGun(o, "vehicles/hmg_sentry_gun", Equipment::Weapon_HMGSentryGun, 0.9f); }},
};
}
