// The soldiers of both sides, under the names of their pools.

#include "content/templates/soldier.h"
#include "engine/drawing/world_label.h"
#include "engine/scene/template.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/characters/armor.h"
#include "game/characters/hit_vfx.h"
#include "game/player/player_controller.h"

namespace {
void BuildFighter(SceneObject& soldier, Korvane::UnitTeam team, std::string_view layer, Color tint)
{
    const auto brain = soldier.Add<HumanoidCharacterController>();
    auto& drops = soldier.AddChild("ItemSpawnPosition");
    drops.SetLocalPosition({0, 1});
    brain->m_ItemSpawnPosition = drops;
    BuildSoldier(soldier, *brain, team, layer, tint);
}

void BuildGunner(SceneObject& soldier, Korvane::UnitTeam team, std::string_view layer, Color tint)
{
    BuildSoldier(soldier, *soldier.Add<HumanoidStationaryCharacterController>(), team, layer, tint);
}

constexpr Color EnemyTint = Color::Hex(0xc4cbd0), AllyTint = Color::Hex(0xff8a1f);

const Template Templates[] = {
    {"Player",
     [](SceneObject& o) {
         const auto brain = o.Add<Korvane::PlayerController>();
         brain->m_ControlByMaster = false;
         BuildSoldier(o, *brain, Korvane::UnitTeam::Ally, "Player", Color::Hex(0x2bc4ff));
         o.Get<Health>()->m_ControlByMaster = false;
         o.Get<Armor>()->m_ControlByMaster = false;
         o.Get<HitVFX>()->m_ControlByMaster = false;
         const auto holsters = AddHolsters(*brain->m_MeshRoot);
         brain->m_RifleHolder = holsters.Rifle;
         brain->m_PistolHolder = holsters.Pistol;
         o.AddChild("CameraFollowTarget");
         auto& stamina = o.Child("Canvas").AddChild("Stamina");
         stamina.SetLocalPosition({0, -0.07f});
         o.Get<HitVFX>()->m_StaminaSlider = stamina.Add<WorldBar>(Vec2{0.88f, 0.035f}, Color::Hex(0xffcf4a));
         auto& name = o.Child("Canvas").AddChild("WeaponName");
         name.SetLocalPosition({0, 0.42f});
         brain->m_WeaponName = name.Add<WorldLabel>("", 0.24f);
     }},
    {"Enemy", [](SceneObject& o) { BuildFighter(o, Korvane::UnitTeam::Enemy, "Enemy", EnemyTint); }},
    {"Ally", [](SceneObject& o) { BuildFighter(o, Korvane::UnitTeam::Ally, "Ally", AllyTint); }},
    {"EnemyStationary", [](SceneObject& o) { BuildGunner(o, Korvane::UnitTeam::Enemy, "Enemy", EnemyTint); }},
    {"AllyStationary", [](SceneObject& o) { BuildGunner(o, Korvane::UnitTeam::Ally, "Ally", AllyTint); }},
};
}
