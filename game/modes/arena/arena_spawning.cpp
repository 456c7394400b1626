#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/kinds/unit_color.h"
#include "game/modes/arena/arena_mode.h"
#include "game/modes/arena/spawn_pace.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/online/multiplayer_manager.h"
#include "game/scenery/enemy_spawn_door.h"

namespace Korvane {
namespace {
/// Gives the unit the strength and the look of a special unit. A special unit without weapons of its own has the weapons, the speed and the
/// armor of the phase's ordinary soldiers.
void MakeSpecial(UnitSpawnData& unit, const UnitDesign& design, const ArenaPhase& phase)
{
    const bool hasOwnWeapons = design.HasOwnWeapons();
    unit.MoveSpeed = Scaled::Speed(hasOwnWeapons ? design.MoveSpeed : phase.enemySpeed);
    unit.Health = Scaled::ToughnessTimesPlayers(design.HP);
    unit.Armor = Scaled::ToughnessTimesPlayers(hasOwnWeapons ? design.AP : phase.enemyAP);
    unit.UnitColor = design.UnitColor;
    unit.SetGear(design.HeadGear, design.BackGear);
}
}

/// Spawns one unit at each door. Calls `tryReservePlace` before each unit, and stops as soon as it returns false.
Routine ArenaMode::CoSpawnAtEachDoor(int phase, std::function<bool()> tryReservePlace)
{
    const int doorCount = static_cast<int>(InGameUnitManager::Instance().m_SpawnPoints.size());
    for (int door = 0; door < doorCount; ++door) {
        const bool maySpawn = tryReservePlace();
        if (!maySpawn)
            co_return;
        Start(CoSpawnUnit(door, m_Phases[static_cast<size_t>(phase)], ChooseSpecialUnit(phase)));
        co_await NextFrame();    // so that the units aren't all created in the same frame
    }
}

/// Spawns `count` units: one at each door, then again after each `respawnTime`. Spawns none while `maxAlive` or more are alive.
Routine ArenaMode::CoSpawnUnits(int phase, int count, int maxAlive, float respawnTime)
{
    const auto& livingUnits = InGameUnitManager::Instance().GetSpawnedUnits(SpawnedTeam());    // a reference, because the list changes
    int unitsLeft = count;
    const auto tryReservePlace = [&] {
        const bool maySpawn = unitsLeft > 0 && std::ssize(livingUnits) < maxAlive;
        if (maySpawn) {
            --unitsLeft;
            ++m_Spawned;
        }
        return maySpawn;
    };
    while (unitsLeft > 0) {
        co_await CoSpawnAtEachDoor(phase, tryReservePlace);
        co_await Seconds(respawnTime);
    }
}

/// Spawns all units of a phase. Adapts the numbers of the table to the difficulty, the length of the match and the chosen spawn speed.
Routine ArenaMode::CoSpawnPhase(int phase)
{
    const auto& design = m_Phases[static_cast<size_t>(phase)];
    const auto& pace = SpawnPace::Current();
    const int count = Scaled::SpawnCount(design.spawnCount);    // in the whole phase
    const int maxAlive = pace.GetMaxSpawn(Scaled::MaxSpawnCount(design.maxSpawn));
    const float respawnTimeFactor = m_Rules.RespawnTimeIgnoresSpawnSpeed ? 1 : pace.RespawnTimeFactor;
    co_await CoSpawnUnits(phase, count, maxAlive, Scaled::RespawnTime(design.respawnTime) * respawnTimeFactor);
}

/// Spawns one unit at the door with the index `spawnIndex`, after a warning. `special` is null for an ordinary unit.
Routine ArenaMode::CoSpawnUnit(int spawnIndex, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special)
{
    Send("ShowSpawnDoorGlow", To::All, spawnIndex);    // makes the door glow as a warning, and then open
    co_await Seconds(SpawnPace::Current().WarningSeconds);

    const Vec2 position = InGameUnitManager::Instance().GetSpawnPointByIndex(spawnIndex).Position();
    auto& unit = Units::SpawnHumanoid(DescribeUnit(position, phase, special));
    WhenDead(unit, *this, [this, special] { HandleUnitDead(special != nullptr); });
    OnUnitSpawned(unit);
}

/// Returns the spawn data of a unit. `special` is null for an ordinary unit.
UnitSpawnData ArenaMode::DescribeUnit(Vec2 position, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special) const
{
    const bool isZombie = m_Rules.EnemyPool == ArenaRules::ZombiePool;
    const bool isSpecial = special != nullptr;
    auto unit = isZombie ? Units::Zombie(position) : DescribeSoldier(position, isSpecial);
    if (isSpecial)
        MakeSpecial(unit, *special, phase);
    else
        SetOrdinaryStrength(unit, phase);
    const bool hasOwnWeapons = isSpecial && special->HasOwnWeapons();
    if (!isZombie)
        unit.Weapon = Random::Pick(hasOwnWeapons ? special->Weapons : phase.weapons);
    else if (isSpecial)
        unit.UnitScale = special->UnitScale;    // only zombies differ in size
    // Possessed special units only get faster, unless they take the place of ordinary ones, which also get tougher.
    const bool countsAsOrdinary = !isSpecial || m_Rules.SpecialUnitsCountAsOrdinary || m_Rules.OnlySpecialUnits;
    Units::MaybePossessAtHalloween(unit, countsAsOrdinary);
    return unit;
}

/// Returns the spawn data of a soldier; the caller adds the weapon. Soldiers wear the enemy's color even when they fight for the players.
UnitSpawnData ArenaMode::DescribeSoldier(Vec2 position, bool isSpecial) const
{
    const bool isEnemy = SpawnedTeam() == UnitTeam::Enemy;
    auto unit = Units::Soldier(SpawnedTeam(), position);
    unit.UnitName = isEnemy ? m_Rules.EnemyPool : "Ally";    // the object pool that the unit comes from
    unit.UnitColor = UnitColor::EnemyUnitColor;
    unit.DropsPresentsAtChristmas = isEnemy;
    unit.WearsHatAtChristmas = isEnemy || !isSpecial;    // special allies keep their own hats
    const bool countsAsOrdinary = !isSpecial || m_Rules.SpecialUnitsCountAsOrdinary;
    const bool isSinglePlay = !Multiplayer::MultiplayerManager::IsMultiplayer();
    unit.DropsWeapon = isSinglePlay && countsAsOrdinary && m_Rules.EnemiesDropWeapons;    // when he dies
    return unit;
}

void ArenaMode::SetOrdinaryStrength(UnitSpawnData& unit, const ArenaPhase& phase) const
{
    const bool wearsArmor = Random::Int(0, 101) <= phase.armorChance;    // 0 to 100: at 0 %, one unit in 101 still wears armor
    unit.MoveSpeed = Scaled::Speed(phase.enemySpeed);
    unit.Health = GetToughness(phase.enemyHP);
    unit.Armor = wearsArmor ? GetToughness(phase.enemyAP) : 0;
    unit.MaxArmor = Units::UsualMaxArmor;
}

void ArenaMode::ShowSpawnDoorGlow(int spawnIndex)
{
    const auto& spawnPoint = InGameUnitManager::Instance().GetSpawnPointByIndex(spawnIndex);
    if (const auto door = spawnPoint.GetInChildren<EnemySpawnDoor>())
        door->OpenAfterWarning(SpawnPace::Current().WarningSeconds);
}
}
