// How one soldier comes in, and what he is made of.

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/characters/hit_vfx.h"
#include "game/frame/game_settings.h"
#include "game/kinds/unit_color.h"
#include "game/modes/arena/arena_mode.h"
#include "game/modes/arena/spawn_pace.h"
#include "game/online/multiplayer_manager.h"
#include "game/scenery/enemy_spawn_door.h"

namespace Korvane {
namespace {
constexpr int PossessedChance = 10;    // percent, at Halloween
constexpr float PossessedFactor = 1.2f;
constexpr float UsualMaxArmor = 100;
constexpr float ZombieReach = 1.25f;    // units

bool IsInCostume(bool isPossessed) { return GlobalData::IsChristmas() || isPossessed; }
}

Equipment ArenaMode::GetSoldierHat(bool isPossessed)
{
    if (IsInCostume(isPossessed))
        return GlobalData::IsChristmas() ? Equipment::Hat_SantaHat : Equipment::Hat_JackOLanternPossessed;
    switch (GlobalData::Difficulty) {
    case Difficulty::UltraNightmare: return Equipment::Hat_TacticalHelmet;
    case Difficulty::HellsHighway: return Equipment::Hat_HeavyFireTeamHelmet;
    default: return Equipment::None;
    }
}

Equipment ArenaMode::GetSoldierPack(bool isPossessed)
{
    return GlobalData::Difficulty == Difficulty::HellsHighway && !IsInCostume(isPossessed) ? Equipment::Back_HeavyFireTeamBackpack : Equipment::None;
}

void ArenaMode::FitOut(Weapon::WeaponBase& weapon)
{
    weapon.Initialize();
    weapon.SetRandomAttachments();
    weapon.SyncAttachments();
}

Routine ArenaMode::CoSpawnPass(int phase, std::function<bool()> takePlace)
{
    const int doors = static_cast<int>(InGameUnitManager::Instance().m_SpawnPoints.size());
    for (int door = 0; door < doors && takePlace(); ++door) {
        Start(CoSpawn(door, m_Phases[static_cast<size_t>(phase)], ChooseSpecialUnit(phase)));
        co_await NextFrame();
    }
}

Routine ArenaMode::CoSpawnCount(int phase, int count, int maxSpawn, float respawnTime)
{
    auto& units = InGameUnitManager::Instance();
    const auto& side = Newcomers() == UnitTeam::Enemy ? units.SpawnedEnemies() : units.SpawnedAllies();
    for (int spawned = 0; spawned < count;) {
        co_await CoSpawnPass(phase, [&] {
            const bool mayCome = spawned < count && std::ssize(side) < maxSpawn;
            spawned += mayCome;
            m_Spawned += mayCome;
            return mayCome;
        });
        co_await Seconds(respawnTime);
    }
}

Routine ArenaMode::CoSpawnPhase(int phase)
{
    const auto& design = m_Phases[static_cast<size_t>(phase)];
    const auto& pace = SpawnPace::Current();
    co_await CoSpawnCount(phase, GetSpawnCountWithDifficultyFactor(design.spawnCount),
                          pace.GetMaxSpawn(GetMaxSpawnCountWithDifficultyFactor(design.maxSpawn)),
                          GetRespawnTimeWithDifficultyFactor(design.respawnTime) * pace.RespawnTimeFactor);
}

Routine ArenaMode::CoSpawn(int spawnIndex, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special)
{
    Send("ShowSpawnDoorGlow", To::All, spawnIndex);
    co_await Seconds(SpawnPace::Current().WarningSeconds);

    auto& units = InGameUnitManager::Instance();
    const Vec3 place = units.GetSpawnPointByIndex(spawnIndex).Position();
    const bool isEnemy = Newcomers() == UnitTeam::Enemy;
    auto& unit = *(isEnemy ? units.SpawnEnemy(GetEnemyUnit(), place) : units.SpawnAlly("Ally", place)).Get<HumanoidCharacterController>();
    unit.Health().OnDead().Add(this, [this, special](Health&, int, Weapon::DamageType, float) { HandleNewcomerDead(special != nullptr); });
    const bool isPossessed = isEnemy && GlobalData::IsHalloween() && Random::Percent(PossessedChance);
    MakeTough(unit, phase, special, isPossessed);
    const bool leavesWeapon = !special && m_Rules.EnemiesLeaveWeapons && !Multiplayer::MultiplayerManager::IsMultiplayer();
    if (AreZombies())
        Arm(unit, {Equipment::Weapon_Zombie}, false);
    else
        Arm(unit, special && special->HasOwnWeapons() ? special->Weapons : phase.weapons, leavesWeapon);
    Dress(unit, special, isPossessed);
    OnNewcomer(unit);
}

/// A special unit without weapons of its own is as fast and as well protected as the others of its phase.
void ArenaMode::MakeTough(HumanoidCharacterController& unit, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special,
                          bool isPossessed) const
{
    const bool isOwnDesign = special && special->HasOwnWeapons();
    const float armor = isOwnDesign ? special->AP : phase.enemyAP, speed = isOwnDesign ? special->MoveSpeed : phase.enemySpeed;
    const float faster = isPossessed ? PossessedFactor : 1;
    const float tougher = special && !m_Rules.OnlySpecialUnits ? 1 : faster;
    if (special) {
        unit.Health().Initialize(&unit, GetSpecialHPWithDifficultyFactor(special->HP) * tougher);
        unit.Armor()->Initialize(GetSpecialAPWithDifficultyFactor(armor) * tougher);
    } else {
        const bool hasArmor = Random::Int(0, 101) <= phase.armorChance;
        unit.Health().Initialize(&unit, GetHPWithDifficultyFactor(phase.enemyHP) * tougher);
        unit.Armor()->Initialize(hasArmor ? GetAPWithDifficultyFactor(armor) * tougher : 0, UsualMaxArmor);
    }
    unit.SetMoveSpeed(GetSpeedWithDifficultyFactor(speed) * faster);
    constexpr float predelay = GameSettings::AIPredelayTimeToAttack;
    if (AreZombies()) {
        unit.SetAttackDistance(ZombieReach);
        unit.SetPredelayTimeToAttack(GetZombiePredelayTimeToAttackWithDifficultyFactor(predelay));
        unit.Scale(special ? special->UnitScale : 1);
    } else {
        unit.SetAttackDistance(GetAttackDistanceWithDifficultyFactor(GameSettings::AIAttackDistance));
        unit.SetPredelayTimeToAttack(GetPredelayTimeToAttackWithDifficultyFactor(predelay));
    }
}

void ArenaMode::Arm(HumanoidCharacterController& unit, const std::vector<Equipment>& weapons, bool leavesWeapon)
{
    if (!leavesWeapon)
        unit.OnWeaponDropped().Add(this, [](Weapon::WeaponBase& weapon) { weapon.DestroyImmediate(); });
    FitOut(unit.GenerateWeapon(Random::Pick(weapons)));
}

void ArenaMode::Dress(HumanoidCharacterController& unit, const PhaseSpecialUnitDesign* special, bool isPossessed)
{
    const Color color = special ? special->UnitColor : AreZombies() ? UnitColor::EnemyZombieColor : GetUnitColor(UnitTeam::Enemy);
    unit.HitVFX().SetOriginalSpriteColor(isPossessed ? UnitColor::PossessedEnemyUnitColor : color);
    const bool isBare = AreZombies() && !IsInCostume(isPossessed);
    const Equipment hat = special && !IsInCostume(isPossessed) ? special->HeadGear : isBare ? Equipment::None : GetSoldierHat(isPossessed);
    const Equipment pack = special ? special->BackGear : isBare ? Equipment::None : GetSoldierPack(isPossessed);
    unit.CosmeticController()->SetGears(hat, pack, Equipment::None);
    if (Newcomers() != UnitTeam::Enemy)
        return;
    if (GlobalData::IsChristmas())
        ApplyChristmasEventPresentDrop(unit);
    else if (isPossessed)
        ApplyHalloweenEventSoulDrop(unit);
}

/// On every machine.
void ArenaMode::ShowSpawnDoorGlow(int spawnIndex)
{
    if (const auto door = InGameUnitManager::Instance().GetSpawnPointByIndex(spawnIndex).GetInChildren<EnemySpawnDoor>())
        door->Warn(SpawnPace::Current().WarningSeconds);
}
}
