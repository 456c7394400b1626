#include "game/modes/train/train_assault.h"

#include "game/frame/by_difficulty.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"

namespace Korvane {
namespace {
const GameDifficultyPhase Phases[] = {
    {.phaseName = "Entry Phase 1",
     .weapons = {Equipment::Weapon_Glock17, Equipment::Weapon_Beretta92, Equipment::Weapon_M45A1},
     .enemyHP = 100,
     .enemyAP = 0,
     .enemySpeed = 0.2f},
    {.phaseName = "Entry Phase 2",
     .weapons = {Equipment::Weapon_Glock17, Equipment::Weapon_Beretta92, Equipment::Weapon_M45A1, Equipment::Weapon_USP,
                 Equipment::Weapon_Jericho941, Equipment::Weapon_VZ61},
     .enemyHP = 100,
     .enemyAP = 10,
     .enemySpeed = 0.225f},
    {.phaseName = "Chase Phase 1",
     .weapons = {Equipment::Weapon_M45A1, Equipment::Weapon_USP, Equipment::Weapon_MPX, Equipment::Weapon_MP5, Equipment::Weapon_PM12},
     .enemyHP = 100,
     .enemyAP = 25,
     .enemySpeed = 0.25f},
    {.phaseName = "Chase Phase 2",
     .weapons = {Equipment::Weapon_M45A1, Equipment::Weapon_USP, Equipment::Weapon_MPX, Equipment::Weapon_MP5, Equipment::Weapon_Beretta93R,
                 Equipment::Weapon_ColtPython, Equipment::Weapon_MP412, Equipment::Weapon_Mini14, Equipment::Weapon_AUG,
                 Equipment::Weapon_AKS74U, Equipment::Weapon_Spas12},
     .enemyHP = 100,
     .enemyAP = 50,
     .enemySpeed = 0.275f},
    {.phaseName = "Assault Phase 1",
     .weapons = {Equipment::Weapon_DesertEagle, Equipment::Weapon_RagingBull, Equipment::Weapon_P90, Equipment::Weapon_MP7,
                 Equipment::Weapon_UMP9, Equipment::Weapon_MK18, Equipment::Weapon_G36, Equipment::Weapon_AK47, Equipment::Weapon_Ultimax,
                 Equipment::Weapon_HK21, Equipment::Weapon_SuperShorty, Equipment::Weapon_Spas12, Equipment::Weapon_RFB},
     .enemyHP = 100,
     .enemyAP = 75,
     .enemySpeed = 0.3f},
    {.phaseName = "Assault Phase 2",
     .weapons = {Equipment::Weapon_DesertEagle, Equipment::Weapon_M500, Equipment::Weapon_RagingBull, Equipment::Weapon_P90,
                 Equipment::Weapon_MP7, Equipment::Weapon_UMP45, Equipment::Weapon_PX4, Equipment::Weapon_AK74, Equipment::Weapon_AK47,
                 Equipment::Weapon_AN94, Equipment::Weapon_G3, Equipment::Weapon_RPK, Equipment::Weapon_MK14, Equipment::Weapon_HK21,
                 Equipment::Weapon_Spas12, Equipment::Weapon_BeneliM4, Equipment::Weapon_ArmselStriker, Equipment::Weapon_Judge},
     .enemyHP = 100,
     .enemyAP = 100,
     .enemySpeed = 0.3f},
};

const TrainDesign Design{.Phases = Phases, .MostAhead = 4, .MostBehind = 6, .EscapeStep = 5, .Boss = {.Cash = 2, .EXP = 2}};

constexpr int BossStumbleResistances[] = {0, 20, 40, 60, 80, 100, 100};    // percent, from `Easy` to `HellsHighway`

std::vector<Equipment> GetMiniBossWeapons()
{
    switch (GlobalData::Difficulty) {
    case Difficulty::Nightmare: return {Equipment::Weapon_Minigun, Equipment::Weapon_Saiga12};
    case Difficulty::UltraNightmare: return {Equipment::Weapon_Vulcan, Equipment::Weapon_AA12};
    case Difficulty::HellsHighway: return {Equipment::Weapon_Aden30mm};
    default: return {Equipment::Weapon_M249, Equipment::Weapon_USAS12};
    }
}

std::vector<Equipment> GetMicroBossWeapons()
{
    switch (GlobalData::Difficulty) {
    case Difficulty::UltraNightmare: return {Equipment::Weapon_M32, Equipment::Weapon_USAS12, Equipment::Weapon_XM3Flamethrower};
    case Difficulty::HellsHighway:
        return {Equipment::Weapon_M202, Equipment::Weapon_AA12, Equipment::Weapon_XM1FlameUnit, Equipment::Weapon_Flammenwerfer};
    default: return {Equipment::Weapon_M79, Equipment::Weapon_Spas15, Equipment::Weapon_FA1Flamer};
    }
}

TrainBoss CreateBoss(const char* name, float toughness, std::vector<Equipment> weapons, uint32_t color, Equipment hat, Equipment back)
{
    TrainBoss boss;
    boss.Name = name;
    boss.HP = boss.AP = toughness;
    boss.MoveSpeed = 0.3f;
    boss.Weapons = std::move(weapons);
    boss.UnitColor = Color::Hex(color);
    boss.HeadGear = hat;
    boss.BackGear = back;
    boss.StumbleResistance = ByDifficulty(BossStumbleResistances);
    return boss;
}
}

TrainAssault::TrainAssault() : TrainMission(Korvane::GameMode::TrainAssault, Design) {}

TrainBoss TrainAssault::CreateMiniBossDesign() const
{
    return CreateBoss("Mini Boss", 600, GetMiniBossWeapons(), 0x0071ff, Equipment::Hat_RiotHelmet, Equipment::Back_BallisticShield);
}

TrainBoss TrainAssault::CreateMicroBossDesign() const
{
    return CreateBoss("Micro Boss", 300, GetMicroBossWeapons(), 0x375d72, Equipment::Hat_SunGlasses, Equipment::Back_GrenadeBelt);
}
}
