// The soldiers of both sides, under the names of their pools.

#include "content/templates/soldier.h"
#include "engine/scene/template.h"
#include "game/ai/humanoid_character_controller.h"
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

const Template Templates[] = {
    {"Player",
     [](SceneObject& o) {
         const auto brain = o.Add<Korvane::PlayerController>();
         brain->m_ControlByMaster = false;
         BuildSoldier(o, *brain, Korvane::UnitTeam::Ally, "Player", Color::Hex(0x2bc4ff));
         o.Get<Health>()->m_ControlByMaster = false;
         o.Get<Armor>()->m_ControlByMaster = false;
         o.Get<HitVFX>()->m_ControlByMaster = false;
     }},
    {"Enemy", [](SceneObject& o) { BuildFighter(o, Korvane::UnitTeam::Enemy, "Enemy", Color::Hex(0xc4cbd0)); }},
    {"Ally", [](SceneObject& o) { BuildFighter(o, Korvane::UnitTeam::Ally, "Ally", Color::Hex(0xff8a1f)); }},
};
}
