// How one enemy comes in, and what he is made of.

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/characters/hit_vfx.h"
#include "game/frame/game_settings.h"
#include "game/modes/framework/unit_color.h"
#include "game/modes/arena/arena_mode.h"
#include "game/modes/arena/spawn_pace.h"
#include "game/online/multiplayer_manager.h"
#include "game/scenery/enemy_spawn_door.h"

namespace Korvane {
namespace {
constexpr int PossessedChance = 10;    // percent, at Halloween
constexpr float PossessedFactor = 1.2f;
constexpr float UsualMaxArmor = 100;

Equipment GetHat(const PhaseSpecialUnitDesign* special, bool isPossessed)
{
    if (GlobalData::IsChristmas())
        return Equipment::Hat_SantaHat;
    if (isPossessed)
        return Equipment::Hat_JackOLanternPossessed;
    if (special)
        return special->HeadGear;
    switch (GlobalData::Difficulty) {
    case Difficulty::UltraNightmare: return Equipment::Hat_TacticalHelmet;
    case Difficulty::HellsHighway: return Equipment::Hat_HeavyFireTeamHelmet;
    default: return Equipment::None;
    }
}

Equipment GetPack(const PhaseSpecialUnitDesign* special, bool isPossessed)
{
    if (special)
        return special->BackGear;
    const bool isPlain = !GlobalData::IsChristmas() && !isPossessed;
    return isPlain && GlobalData::Difficulty == Difficulty::HellsHighway ? Equipment::Back_HeavyFireTeamBackpack : Equipment::None;
}
}

Routine ArenaMode::CoSpawnEnemy(int spawnIndex, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special)
{
    Send("ShowSpawnDoorGlow", To::All, spawnIndex);
    co_await Seconds(SpawnPace::Current().WarningSeconds);

    auto& units = InGameUnitManager::Instance();
    auto& unit = units.SpawnEnemy("Enemy", units.GetSpawnPointByIndex(spawnIndex).Position());
    auto& enemy = *unit.Get<HumanoidCharacterController>();
    enemy.Health().OnDead().Add(this, [this, special](Health&, int, Weapon::DamageType, float) { HandleEnemyDead(special != nullptr); });
    const bool isPossessed = GlobalData::IsHalloween() && Random::Percent(PossessedChance);
    MakeTough(enemy, phase, special, isPossessed);
    const bool leavesWeapon = !special && m_Rules.EnemiesLeaveWeapons && !Multiplayer::MultiplayerManager::IsMultiplayer();
    Arm(enemy, special && special->HasOwnWeapons() ? special->Weapons : phase.weapons, leavesWeapon);
    Dress(enemy, special, isPossessed);
}

/// A special unit without weapons of its own is as fast and as well protected as the others of its phase.
void ArenaMode::MakeTough(HumanoidCharacterController& enemy, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special,
                              bool isPossessed) const
{
    const bool isOwnDesign = special && special->HasOwnWeapons();
    const float armor = isOwnDesign ? special->AP : phase.enemyAP, speed = isOwnDesign ? special->MoveSpeed : phase.enemySpeed;
    const float faster = isPossessed ? PossessedFactor : 1;
    const float tougher = special && !m_Rules.OnlySpecialUnits ? 1 : faster;
    if (special) {
        enemy.Health().Initialize(&enemy, GetSpecialHPWithDifficultyFactor(special->HP) * tougher);
        enemy.Armor()->Initialize(GetSpecialAPWithDifficultyFactor(armor) * tougher);
    } else {
        const bool hasArmor = Random::Int(0, 101) <= phase.armorChance;
        enemy.Health().Initialize(&enemy, GetHPWithDifficultyFactor(phase.enemyHP) * tougher);
        enemy.Armor()->Initialize(hasArmor ? GetAPWithDifficultyFactor(armor) * tougher : 0, UsualMaxArmor);
    }
    enemy.SetMoveSpeed(GetSpeedWithDifficultyFactor(speed) * faster);
    enemy.SetAttackDistance(GetAttackDistanceWithDifficultyFactor(GameSettings::AIAttackDistance));
    enemy.SetPredelayTimeToAttack(GetPredelayTimeToAttackWithDifficultyFactor(GameSettings::AIPredelayTimeToAttack));
}

void ArenaMode::Arm(HumanoidCharacterController& enemy, const std::vector<Equipment>& weapons, bool leavesWeapon)
{
    if (!leavesWeapon)
        enemy.OnWeaponDropped().Add(this, [](Weapon::WeaponBase& weapon) { weapon.DestroyImmediate(); });
    auto& weapon = enemy.GenerateWeapon(Random::Pick(weapons));
    weapon.SetRandomAttachments();
    weapon.SyncAttachments();
}

void ArenaMode::Dress(HumanoidCharacterController& enemy, const PhaseSpecialUnitDesign* special, bool isPossessed)
{
    const Color color = special ? special->UnitColor : GetUnitColor(UnitTeam::Enemy);
    enemy.HitVFX().SetOriginalSpriteColor(isPossessed ? UnitColor::PossessedEnemyUnitColor : color);
    enemy.CosmeticController()->SetGears(GetHat(special, isPossessed), GetPack(special, isPossessed), Equipment::None);
    if (GlobalData::IsChristmas())
        ApplyChristmasEventPresentDrop(enemy);
    else if (isPossessed)
        ApplyHalloweenEventSoulDrop(enemy);
}

/// On every machine: the light, and with the enemy the open door.
Routine ArenaMode::CoShowSpawnDoorGlow(int spawnIndex)
{
    const auto door = InGameUnitManager::Instance().GetSpawnPointByIndex(spawnIndex).GetInChildren<EnemySpawnDoor>();
    if (!door)
        co_return;
    door->ShowRedGlow();
    co_await Seconds(SpawnPace::Current().WarningSeconds);
    door->PlayOpenAnimation();
    door->HideRedGlow();
}
}
