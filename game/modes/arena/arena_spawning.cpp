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
constexpr float UsualMaxArmor = 100;
}

/// Spawns one unit at each door. Calls `tryReserve` before each unit, and stops as soon as it returns false.
Routine ArenaMode::CoSpawnAtEachDoor(int phase, std::function<bool()> tryReserve)
{
    const int doorCount = static_cast<int>(InGameUnitManager::Instance().m_SpawnPoints.size());
    for (int door = 0; door < doorCount; ++door) {
        const bool maySpawn = tryReserve();
        if (!maySpawn)
            co_return;
        Start(CoSpawnUnit(door, m_Phases[static_cast<size_t>(phase)], ChooseSpecialUnit(phase)));
        co_await NextFrame();    // so that the units aren't all created in the same frame
    }
}

/// Spawns `count` units: one at each door, then again after each `respawnTime`. Spawns none while `maxAlive` or more are alive.
Routine ArenaMode::CoSpawnUnits(int phase, int count, int maxAlive, float respawnTime)
{
    // A reference, because the list changes during the match: it gains each spawned unit and loses each dead one.
    const auto& livingUnits = InGameUnitManager::Instance().GetSpawnedUnits(SpawnedTeam());
    int spawned = 0;
    const auto tryReserve = [&] {
        const bool maySpawn = spawned < count && std::ssize(livingUnits) < maxAlive;
        if (maySpawn) {
            ++spawned;
            ++m_Spawned;    // in the whole match
        }
        return maySpawn;
    };
    while (spawned < count) {
        co_await CoSpawnAtEachDoor(phase, tryReserve);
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
    const float respawnTimeFactor = m_Rules.HasFixedRespawnTime ? 1 : pace.RespawnTimeFactor;
    co_await CoSpawnUnits(phase, count, maxAlive, Scaled::RespawnTime(design.respawnTime) * respawnTimeFactor);
}

/// Spawns one unit at the door with the index `spawnIndex`, after a warning. `special` is null for an ordinary unit.
Routine ArenaMode::CoSpawnUnit(int spawnIndex, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special)
{
    Send("ShowSpawnDoorGlow", To::All, spawnIndex);    // the warning, and then the door opens
    co_await Seconds(SpawnPace::Current().WarningSeconds);

    const Vec2 position = InGameUnitManager::Instance().GetSpawnPointByIndex(spawnIndex).Position();
    auto& unit = Units::SpawnSoldier(DescribeUnit(position, phase, special));
    WhenDead(unit, *this, [this, special] { HandleUnitDead(special != nullptr); });
    OnUnitSpawned(unit);
}

/// Returns the spawn data of a unit. `special` is null for an ordinary unit. Special units without weapons of their own get the weapons,
/// the speed and the armor of the ordinary units in their phase.
UnitSpawnData ArenaMode::DescribeUnit(Vec2 position, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special) const
{
    const bool isEnemy = SpawnedTeam() == UnitTeam::Enemy;
    const bool isZombie = m_Rules.EnemyPool == ArenaRules::Zombie;
    auto unit = isZombie ? Units::Zombie(position) : Units::Soldier(SpawnedTeam(), position);
    if (!isZombie) {
        unit.UnitColor = UnitColor::EnemyUnitColor;    // also as allies, in the modes in which the players have changed sides
        unit.DropsPresents = isEnemy;
        unit.WearsSantaHat = isEnemy || !special;                // special allies keep their own hats
        unit.UnitName = isEnemy ? m_Rules.EnemyPool : "Ally";    // the pool that the unit comes from
    }

    const bool hasOwnWeapons = special && special->HasOwnWeapons();
    const bool isLikeSoldier = !special || m_Rules.SpecialUnitsAreSoldiers;
    const float armor = hasOwnWeapons ? special->AP : phase.enemyAP;
    unit.MoveSpeed = Scaled::Speed(hasOwnWeapons ? special->MoveSpeed : phase.enemySpeed);
    if (special) {
        unit.Health = Scaled::BossToughness(special->HP);
        unit.Armor = Scaled::BossToughness(armor);
        unit.UnitColor = special->UnitColor;
        unit.SetGear(special->HeadGear, special->BackGear);
    } else {
        const bool wearsArmor = Random::Int(0, 101) <= phase.armorChance;    // even at 0 %, one unit in 101 wears armor
        unit.Health = GetToughness(phase.enemyHP);
        unit.Armor = wearsArmor ? GetToughness(armor) : 0;
        unit.MaxArmor = UsualMaxArmor;
    }
    if (isZombie) {
        unit.UnitScale = special ? special->UnitScale : 1;
    } else {
        const bool isSinglePlay = !Multiplayer::MultiplayerManager::IsMultiplayer();
        unit.Weapon = Random::Pick(hasOwnWeapons ? special->Weapons : phase.weapons);
        unit.DropsWeapon = isLikeSoldier && m_Rules.EnemiesDropWeapons && isSinglePlay;
    }
    // At Halloween, some enemies are possessed. All of these get faster, but only some kinds get tougher, too.
    const bool growsTougher = isLikeSoldier || m_Rules.OnlySpecialUnits;
    Units::MaybePossess(unit, growsTougher);
    return unit;
}

void ArenaMode::ShowSpawnDoorGlow(int spawnIndex)
{
    const auto& spawnPoint = InGameUnitManager::Instance().GetSpawnPointByIndex(spawnIndex);
    if (const auto door = spawnPoint.GetInChildren<EnemySpawnDoor>())
        door->OpenAfterWarning(SpawnPace::Current().WarningSeconds);
}
}
