// The soldiers of both sides, under the names of their pools. The player has a file of his own.

#include "content/templates/lanes.h"
#include "content/templates/soldier.h"
#include "engine/scene/template.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/ai/humanoid_fugitive_character_controller.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/kinds/unit_color.h"

namespace {
template <class Brain = HumanoidCharacterController>
void BuildFighter(SceneObject& soldier, Korvane::UnitTeam team, std::string_view layer, Color tint)
{
    const auto brain = soldier.Add<Brain>();
    auto& drops = soldier.AddChild("ItemSpawnPosition");
    drops.SetLocalPosition({0, 1});
    brain->m_ItemSpawnPosition = drops;
    BuildSoldier(soldier, *brain, team, layer, tint);
    ChooseLane(soldier, 0.07f);
}

void BuildGunner(SceneObject& soldier, Korvane::UnitTeam team, std::string_view layer, Color tint)
{
    const auto brain = soldier.Add<HumanoidStationaryCharacterController>();
    brain->m_AllowAIAttackPenetration = true;
    BuildSoldier(soldier, *brain, team, layer, tint);
}

constexpr Color EnemyTint = Color::Hex(0xc4cbd0), AllyTint = Color::Hex(0x3f83ff);

/// What he had with him, now and then: a long fight feeds whoever wins it.
const std::vector<ItemDropInfo> EnemyDrops = {{"AmmoBox", 4}, {"Grenade", 2}, {"FullArmor", 1}, {"FullMedikit", 1}};    // percent

void BuildEnemy(SceneObject& soldier)
{
    BuildFighter(soldier, Korvane::UnitTeam::Enemy, "Enemy", EnemyTint);
    soldier.Get<HumanoidCharacterController>()->m_ItemDropInfoList = EnemyDrops;
}

void BuildFollower(SceneObject& soldier)
{
    BuildFighter<HumanoidFollowingCharacterController>(soldier, Korvane::UnitTeam::Ally, "Ally", AllyTint);
}

/// The one whom they all hunt: a head taller than anybody else.
void BuildTerminator(SceneObject& soldier)
{
    BuildFighter(soldier, Korvane::UnitTeam::Enemy, "Enemy", EnemyTint);
    soldier.SetLocalScale({1.3f, 1.3f, 1});
}

/// He has nothing but his hands, and nothing to fear.
void BuildZombie(SceneObject& zombie)
{
    BuildFighter(zombie, Korvane::UnitTeam::Enemy, "Enemy", Korvane::UnitColor::EnemyZombieColor);
    zombie.FindBelow("Vest")->SetActive(false);
    const auto brain = zombie.Get<HumanoidCharacterController>();
    brain->m_CrouchChance = 0;
    brain->m_CanEvade = brain->m_KeepDistanceFromTargetInEngaging = false;
    brain->m_MinRandomAttackDistanceOffset = -0.35f;    // a crowd presses in; it does not stand in one spot
    brain->m_MaxRandomAttackDistanceOffset = 0.35f;
}

const Template Templates[] = {
    {"Enemy", BuildEnemy},
    {"Ally", [](SceneObject& o) { BuildFighter(o, Korvane::UnitTeam::Ally, "Ally", AllyTint); }},
    {"EnemyTerminator", BuildTerminator},
    {"EnemyZombie", BuildZombie},
    {"EnemyFugitive",
     [](SceneObject& o) { BuildFighter<HumanoidFugitiveCharacterController>(o, Korvane::UnitTeam::Enemy, "Enemy", EnemyTint); }},
    {"AllyFollowing", BuildFollower},
    {"AllyEscorting", BuildFollower},
    {"AllyVIPFollowing", BuildFollower},
    {"EnemyStationary", [](SceneObject& o) { BuildGunner(o, Korvane::UnitTeam::Enemy, "Enemy", EnemyTint); }},
    {"AllyStationary", [](SceneObject& o) { BuildGunner(o, Korvane::UnitTeam::Ally, "Ally", AllyTint); }},
};
}
