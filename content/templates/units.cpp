// Templates of the soldiers and zombies of both sides. Each has a pool with the name of the template. The player's soldier is in
// player.cpp.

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
/// Builds a soldier or zombie and puts it into one of three lanes. `Brain` is its AI, `layer` its physics layer.
template <class Brain = HumanoidCharacterController>
void BuildFighter(SceneObject& soldier, UnitTeam team, std::string_view layer, Color tint)
{
    const auto brain = soldier.Add<Brain>();
    auto& drops = soldier.AddChild("ItemSpawnPosition");
    drops.SetLocalPosition({0, 1});    // items that the soldier drops appear here
    brain->m_ItemSpawnPosition = drops;
    BuildSoldier(soldier, *brain, team, layer, tint);
    constexpr float laneDistance = 0.07f, barDistance = 0.17f;    // units
    const int lane = AssignLane(soldier, laneDistance);
    const int lanesInFront = NearestLane - lane;
    auto& healthBar = soldier.Child("Canvas");    // higher in lanes farther back, so that the bars don't cover each other
    healthBar.SetLocalPosition(healthBar.LocalPosition() + Vec2{0, barDistance * static_cast<float>(lanesInFront)});
}

/// Builds a soldier who stays at one place with a heavy weapon.
void BuildGunner(SceneObject& soldier, UnitTeam team, std::string_view layer, Color tint)
{
    const auto brain = soldier.Add<HumanoidStationaryCharacterController>();
    brain->m_AllowAIAttackPenetration = true;    // his bullets can hit several targets
    BuildSoldier(soldier, *brain, team, layer, tint);
}

constexpr Color EnemyTint = Color::Hex(0xc4cbd0), AllyTint = Color::Hex(0x3f83ff);

/// The items that an enemy may drop when he dies, with their chances in percent.
const std::vector<ItemDropInfo> EnemyDrops = {{"AmmoBox", 4}, {"Grenade", 2}, {"FullArmor", 1}, {"FullMedikit", 1}};

void BuildEnemy(SceneObject& soldier)
{
    BuildFighter(soldier, UnitTeam::Enemy, "Enemy", EnemyTint);
    soldier.Get<HumanoidCharacterController>()->m_ItemDropInfoList = EnemyDrops;
}

void BuildFollower(SceneObject& soldier) { BuildFighter<HumanoidFollowingCharacterController>(soldier, UnitTeam::Ally, "Ally", AllyTint); }

/// Builds an ally whom the players must keep alive. An icon above him distinguishes him from other allies.
void BuildProtectedAlly(SceneObject& soldier)
{
    BuildFollower(soldier);
    auto& sign = soldier.Child("Canvas").AddChild("ProtectedSign");
    sign.SetLocalPosition({0, 0.5f});
    sign.SetLocalScale(0.6f);
    sign.Add<Sprite>(Drawing("icons/protected"), DrawOrder::Labels);
}

void BuildTerminator(SceneObject& soldier)
{
    BuildFighter(soldier, UnitTeam::Enemy, "Enemy", EnemyTint);
    soldier.SetLocalScale(1.3f);
}

/// One appearance of a zombie: its shirt, and the rotations of its joints in degrees. Motion clips add to these rotations.
struct ZombieLook {
    const char* Shirt;    // name of its drawing in the folder `gear`
    float Torso, Head, UpperArmR, LowerArmR, UpperArmL, LowerArmL;
};
constexpr ZombieLook ZombieLooks[] = {{"zombie_shirt_1", 0, 0, 0, 0, 0, 0},
                                      {"zombie_shirt_2", -9, 16, 30, 24, -40, 30},
                                      {"zombie_shirt_3", 5, -12, -34, 10, 22, -8},
                                      {"zombie_shirt_4", -4, 20, 8, 40, -16, 12}};

void SetPosture(SceneObject& zombie, const ZombieLook& look)
{
    const std::pair<const char*, float> rotations[] = {{"Torso", look.Torso},         {"Head", look.Head},
                                                       {"UpperArmR", look.UpperArmR}, {"LowerArmR", look.LowerArmR},
                                                       {"UpperArmL", look.UpperArmL}, {"LowerArmL", look.LowerArmL}};
    for (const auto& [joint, degrees] : rotations)
        zombie.FindBelow(joint)->SetLocalRotation(Turn{degrees});
}

/// Adds the zombie's face and the rags of its clothes. `shirt` is the drawing of the rag on its chest.
void AddFaceAndRags(SceneObject& zombie, const char* shirt)
{
    struct Rag {
        const char* Joint;
        const char* Picture;    // name of its drawing in the folder `gear`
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

/// Builds a zombie. Unlike a soldier it never crouches, evades or keeps its distance.
void BuildZombie(SceneObject& zombie)
{
    BuildFighter(zombie, UnitTeam::Enemy, "Enemy", UnitColor::EnemyZombieColor);
    zombie.FindBelow("Vest")->SetActive(false);
    const auto& look = Random::Pick(ZombieLooks);
    SetPosture(zombie, look);
    AddFaceAndRags(zombie, look.Shirt);
    const auto brain = zombie.Get<HumanoidCharacterController>();
    brain->m_CrouchChance = 0;
    brain->m_CanEvade = false;
    brain->m_KeepDistanceFromTargetInEngaging = false;
    brain->m_MinRandomAttackDistanceOffset = -0.35f;    // units; spreads a crowd, because each zombie attacks from another distance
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
    {"AllyVIPFollowing", BuildProtectedAlly},
    {"EnemyStationary", [](SceneObject& o) { BuildGunner(o, UnitTeam::Enemy, "Enemy", EnemyTint); }},
    {"AllyStationary", [](SceneObject& o) { BuildGunner(o, UnitTeam::Ally, "Ally", AllyTint); }},
};
}
}
