// The soldiers of both sides, under the names of their pools. The player has a file of his own.

#include "content/templates/figure.h"
#include "content/templates/lanes.h"
#include "content/templates/soldier.h"
#include "engine/core/random.h"
#include "engine/drawing/sprite.h"
#include "engine/scene/template.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/ai/humanoid_fugitive_character_controller.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/kinds/unit_color.h"

namespace Korvane {
namespace {
template <class Brain = HumanoidCharacterController>
void BuildFighter(SceneObject& soldier, UnitTeam team, std::string_view layer, Color tint)
{
    const auto brain = soldier.Add<Brain>();
    auto& drops = soldier.AddChild("ItemSpawnPosition");
    drops.SetLocalPosition({0, 1});
    brain->m_ItemSpawnPosition = drops;
    BuildSoldier(soldier, *brain, team, layer, tint);
    constexpr float barsApart = 0.17f;    // units: in a crowd, each lane has its own row of bars
    const int behind = 2 - ChooseLane(soldier, 0.07f);
    auto& canvas = soldier.Child("Canvas");
    canvas.SetLocalPosition(canvas.LocalPosition() + Vec2{0, barsApart * static_cast<float>(behind)});
}

void BuildGunner(SceneObject& soldier, UnitTeam team, std::string_view layer, Color tint)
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
    BuildFighter(soldier, UnitTeam::Enemy, "Enemy", EnemyTint);
    soldier.Get<HumanoidCharacterController>()->m_ItemDropInfoList = EnemyDrops;
}

void BuildFollower(SceneObject& soldier) { BuildFighter<HumanoidFollowingCharacterController>(soldier, UnitTeam::Ally, "Ally", AllyTint); }

/// With his death the match is lost, so a sign tells him from his comrades.
void BuildProtected(SceneObject& soldier)
{
    BuildFollower(soldier);
    auto& sign = soldier.Child("Canvas").AddChild("ProtectedSign");
    sign.SetLocalPosition({0, 0.5f});
    sign.SetLocalScale(0.6f);
    sign.Add<Sprite>(Drawing("icons/protected"), DrawOrder::Labels);
}

/// The one whom they all hunt: a head taller than anybody else.
void BuildTerminator(SceneObject& soldier)
{
    BuildFighter(soldier, UnitTeam::Enemy, "Enemy", EnemyTint);
    soldier.SetLocalScale(1.3f);
}

/// One of the dead: his shirt, and by how many degrees his joints rest askew. Clips add to it.
struct DeadLook {
    const char* Shirt;
    float Torso, Head, UpperArmR, LowerArmR, UpperArmL, LowerArmL;
};
constexpr DeadLook DeadLooks[] = {{"zombie_shirt_1", 0, 0, 0, 0, 0, 0},
                                  {"zombie_shirt_2", -9, 16, 30, 24, -40, 30},
                                  {"zombie_shirt_3", 5, -12, -34, 10, 22, -8},
                                  {"zombie_shirt_4", -4, 20, 8, 40, -16, 12}};

void Bend(SceneObject& zombie, const DeadLook& look)
{
    const std::pair<const char*, float> turns[] = {{"Torso", look.Torso},         {"Head", look.Head},
                                                   {"UpperArmR", look.UpperArmR}, {"LowerArmR", look.LowerArmR},
                                                   {"UpperArmL", look.UpperArmL}, {"LowerArmL", look.LowerArmL}};
    for (const auto& [joint, degrees] : turns)
        zombie.FindBelow(joint)->SetLocalRotation(Turn{degrees});
}

/// What is left of a shirt and a pair of trousers, and a face that wants something.
void AddRags(SceneObject& zombie, const char* shirt)
{
    struct Rag {
        const char* Joint;
        const char* Picture;
        int Level;
    };
    const Rag rags[] = {{"Head", "zombie_face", Figure::Head + 1},
                        {"Torso", shirt, Figure::Chest},
                        {"LowerLegR", "zombie_shin", Figure::NearLeg + 2},
                        {"UpperLegR", "zombie_thigh", Figure::NearLeg + 3},
                        {"LowerLegL", "zombie_shin_far", Figure::FarLeg + 2},
                        {"UpperLegL", "zombie_thigh_far", Figure::FarLeg + 3}};
    for (const auto& rag : rags)
        zombie.FindBelow(rag.Joint)->AddChild("Rag").Add<Sprite>(Drawing(std::string("gear/") + rag.Picture), DrawOrder::Bodies, rag.Level);
}

/// He has nothing but his hands, and nothing to fear.
void BuildZombie(SceneObject& zombie)
{
    BuildFighter(zombie, UnitTeam::Enemy, "Enemy", UnitColor::EnemyZombieColor);
    zombie.FindBelow("Vest")->SetActive(false);
    const auto& look = Random::Pick(DeadLooks);    // of the match's own chance: shots find him where he bends
    Bend(zombie, look);
    AddRags(zombie, look.Shirt);
    const auto brain = zombie.Get<HumanoidCharacterController>();
    brain->m_CrouchChance = 0;
    brain->m_CanEvade = brain->m_KeepDistanceFromTargetInEngaging = false;
    brain->m_MinRandomAttackDistanceOffset = -0.35f;    // a crowd presses in; it does not stand in one spot
    brain->m_MaxRandomAttackDistanceOffset = 0.35f;
}

const Template Templates[] = {
    {"Enemy", BuildEnemy},
    {"Ally", [](SceneObject& o) { BuildFighter(o, UnitTeam::Ally, "Ally", AllyTint); }},
    {"EnemyTerminator", BuildTerminator},
    {"EnemyZombie", BuildZombie},
    {"EnemyFugitive", [](SceneObject& o) { BuildFighter<HumanoidFugitiveCharacterController>(o, UnitTeam::Enemy, "Enemy", EnemyTint); }},
    {"AllyFollowing", BuildFollower},
    {"AllyEscorting", BuildFollower},
    {"AllyVIPFollowing", BuildProtected},
    {"EnemyStationary", [](SceneObject& o) { BuildGunner(o, UnitTeam::Enemy, "Enemy", EnemyTint); }},
    {"AllyStationary", [](SceneObject& o) { BuildGunner(o, UnitTeam::Ally, "Ally", AllyTint); }},
};
}
}
