// The soldiers of both sides, under the names of their pools. The player has a file of his own.

#include "content/templates/figure.h"
#include "content/templates/lanes.h"
#include "content/templates/soldier.h"
#include "engine/drawing/sprite.h"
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
    soldier.SetLocalScale(1.3f);
}

/// What is left of a shirt and a pair of trousers, and a face that wants something.
void AddRags(SceneObject& zombie)
{
    static int last = 0;
    last = (last + 1) % 4;
    const auto wear = [&](const char* joint, const std::string& drawing, int level) {
        auto& rag = zombie.FindBelow(joint)->AddChild("Rag");
        rag.Add<Sprite>(Drawing("gear/" + drawing), DrawOrder::Bodies, level);
    };
    // Clips add to how a joint rests, so each of the four drags itself along in a way of his own.
    struct Crook {
        const char* Joint;
        float Turns[4];    // degrees
    };
    constexpr Crook crooks[] = {{"Torso", {0, -9, 5, -4}}, {"Head", {0, 16, -12, 20}}, {"UpperArmR", {0, 30, -34, 8}}, {"UpperArmL", {0, -40, 22, -16}},
                                {"LowerArmR", {0, 24, 10, 40}}, {"LowerArmL", {0, 30, -8, 12}}};
    for (const auto& crook : crooks)
        zombie.FindBelow(crook.Joint)->SetLocalRotation(Turn{crook.Turns[last]});
    wear("Head", "zombie_face", Figure::Head + 1);
    wear("Torso", "zombie_shirt_" + std::to_string(last + 1), Figure::Chest);
    for (const auto& [side, level] : {std::pair{"R", Figure::NearLeg + 2}, std::pair{"L", Figure::FarLeg + 2}}) {
        const std::string shade = level > 0 ? "" : "_far";
        wear((std::string("LowerLeg") + side).c_str(), "zombie_shin" + shade, level);
        wear((std::string("UpperLeg") + side).c_str(), "zombie_thigh" + shade, level + 1);
    }
}

/// He has nothing but his hands, and nothing to fear.
void BuildZombie(SceneObject& zombie)
{
    BuildFighter(zombie, Korvane::UnitTeam::Enemy, "Enemy", Korvane::UnitColor::EnemyZombieColor);
    zombie.FindBelow("Vest")->SetActive(false);
    AddRags(zombie);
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
