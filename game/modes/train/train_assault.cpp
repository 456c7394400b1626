// The train mission against soldiers: its phases and bosses.

#include "game/frame/by_difficulty.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/modes/train/train_mission.h"

namespace Korvane {
namespace {
using enum Equipment;

const GameDifficultyPhase EnemyPhases[] = {
    {.weapons = {Weapon_Glock17, Weapon_Beretta92, Weapon_M45A1}, .enemyHP = 100, .enemyAP = 0, .enemySpeed = 0.2f},
    {.weapons = {Weapon_Glock17, Weapon_Beretta92, Weapon_M45A1, Weapon_USP, Weapon_Jericho941, Weapon_VZ61},
     .enemyHP = 100,
     .enemyAP = 10,
     .enemySpeed = 0.225f},
    {.weapons = {Weapon_M45A1, Weapon_USP, Weapon_MPX, Weapon_MP5, Weapon_PM12}, .enemyHP = 100, .enemyAP = 25, .enemySpeed = 0.25f},
    {.weapons = {Weapon_M45A1, Weapon_USP, Weapon_MPX, Weapon_MP5, Weapon_Beretta93R, Weapon_ColtPython, Weapon_MP412, Weapon_Mini14,
                 Weapon_AUG, Weapon_AKS74U, Weapon_Spas12},
     .enemyHP = 100,
     .enemyAP = 50,
     .enemySpeed = 0.275f},
    {.weapons = {Weapon_DesertEagle, Weapon_RagingBull, Weapon_P90, Weapon_MP7, Weapon_UMP9, Weapon_MK18, Weapon_G36, Weapon_AK47,
                 Weapon_Ultimax, Weapon_HK21, Weapon_SuperShorty, Weapon_Spas12, Weapon_RFB},
     .enemyHP = 100,
     .enemyAP = 75,
     .enemySpeed = 0.3f},
    {.weapons = {Weapon_DesertEagle, Weapon_M500, Weapon_RagingBull, Weapon_P90, Weapon_MP7, Weapon_UMP45, Weapon_PX4, Weapon_AK74,
                 Weapon_AK47, Weapon_AN94, Weapon_G3, Weapon_RPK, Weapon_MK14, Weapon_HK21, Weapon_Spas12, Weapon_BenelliM4,
                 Weapon_ArmselStriker, Weapon_Judge},
     .enemyHP = 100,
     .enemyAP = 100,
     .enemySpeed = 0.3f},
};

constexpr int BossStumbleResistances[] = {0, 20, 40, 60, 80, 100, 100};    // percent; one value for each difficulty

/// Returns the weapons for this difficulty. Each mini boss gets one of them at random.
std::vector<Equipment> GetMiniBossWeapons()
{
    switch (GlobalData::Difficulty) {
    case Difficulty::Nightmare: return {Weapon_Minigun, Weapon_Saiga12};
    case Difficulty::UltraNightmare: return {Weapon_Vulcan, Weapon_AA12};
    case Difficulty::HellsHighway: return {Weapon_Aden30mm};
    default: return {Weapon_M249, Weapon_USAS12};
    }
}

/// Returns the weapons for this difficulty. Each micro boss gets one of them at random.
std::vector<Equipment> GetMicroBossWeapons()
{
    switch (GlobalData::Difficulty) {
    case Difficulty::UltraNightmare: return {Weapon_M32, Weapon_USAS12, Weapon_XM3Flamethrower};
    case Difficulty::HellsHighway: return {Weapon_M202, Weapon_AA12, Weapon_XM1FlameUnit, Weapon_Flammenwerfer};
    default: return {Weapon_M79, Weapon_Spas15, Weapon_FA1Flamer};
    }
}

/// Describes a boss. `toughness` is the health and also the armor.
TrainBoss CreateBoss(const char* name, float toughness, std::vector<Equipment> weapons, uint32_t color, Equipment hat, Equipment back)
{
    TrainBoss boss;
    boss.Name = name;
    boss.HP = boss.AP = toughness;
    boss.MoveSpeed = 0.3f;    // 1 is 10 units a second
    boss.Weapons = std::move(weapons);
    boss.UnitColor = Color::Hex(color);
    boss.HeadGear = hat;
    boss.BackGear = back;
    boss.StumbleResistance = ByDifficulty(BossStumbleResistances);
    return boss;
}
}

const TrainDesign TrainDesign::Soldiers{
    .Mode = GameMode::TrainAssault,
    .Phases = EnemyPhases,
    .MaxGroupAhead = 4,
    .MaxGroupBehind = 6,
    .EscapeToughnessStep = 5,
    .BossBounty = {.Cash = 2, .EXP = 2},
    .CreateMiniBoss = [] { return CreateBoss("Mini Boss", 600, GetMiniBossWeapons(), 0x0071ff, Hat_RiotHelmet, Back_BallisticShield); },
    .CreateMicroBoss = [] { return CreateBoss("Micro Boss", 300, GetMicroBossWeapons(), 0x375d72, Hat_SunGlasses, Back_GrenadeBelt); },
};
}
