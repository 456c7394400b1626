// How one soldier comes in, and what he is made of.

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
    co_await CoSpawnCount(phase, Scaled::SpawnCount(design.spawnCount), pace.GetMaxSpawn(Scaled::MaxSpawnCount(design.maxSpawn)),
                          Scaled::RespawnTime(design.respawnTime) * (m_Rules.KeepsItsPace ? 1 : pace.RespawnTimeFactor));
}

Routine ArenaMode::CoSpawn(int spawnIndex, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special)
{
    Send("ShowSpawnDoorGlow", To::All, spawnIndex);
    co_await Seconds(SpawnPace::Current().WarningSeconds);

    const Vec2 place = InGameUnitManager::Instance().GetSpawnPointByIndex(spawnIndex).Position();
    auto& unit = Units::SpawnSoldier(Describe(place, phase, special));
    WhenDead(unit, *this, [this, special] { HandleNewcomerDead(special != nullptr); });
    OnNewcomer(unit);
}

/// A special unit without weapons of its own is as fast and as well protected as the others of its phase.
UnitSpawnData ArenaMode::Describe(Vec2 place, const ArenaPhase& phase, const PhaseSpecialUnitDesign* special) const
{
    const bool isEnemy = Newcomers() == UnitTeam::Enemy;
    const bool isZombie = m_Rules.Enemy == ArenaRules::Zombie;
    auto unit = isZombie ? Units::Zombie(place) : Units::Usual(Newcomers(), place);
    if (!isZombie) {
        unit.UnitColor = UnitColor::EnemyUnitColor;    // also where the players fight for them
        unit.BringsGifts = isEnemy;
        unit.WearsSantaHat = isEnemy || !special;
        unit.UnitName = isEnemy ? m_Rules.Enemy : "Ally";
    }

    const bool isOwnDesign = special && special->HasOwnWeapons();
    const bool isSoldier = !special || m_Rules.SpecialUnitsAreSoldiers;
    const float armor = isOwnDesign ? special->AP : phase.enemyAP;
    unit.MoveSpeed = Scaled::Speed(isOwnDesign ? special->MoveSpeed : phase.enemySpeed);
    if (special) {
        unit.Health = Scaled::BossToughness(special->HP);
        unit.Armor = Scaled::BossToughness(armor);
        unit.UnitColor = special->UnitColor;
        unit.Wear(special->HeadGear, special->BackGear);
    } else {
        unit.Health = GetToughness(phase.enemyHP);
        unit.Armor = Random::Int(0, 101) <= phase.armorChance ? GetToughness(armor) : 0;
        unit.MaxArmor = UsualMaxArmor;
    }
    if (isZombie) {
        unit.UnitScale = special ? special->UnitScale : 1;
    } else {
        unit.Weapon = Random::Pick(isOwnDesign ? special->Weapons : phase.weapons);
        unit.LeavesWeapon = isSoldier && m_Rules.EnemiesLeaveWeapons && !Multiplayer::MultiplayerManager::IsMultiplayer();
    }
    Units::MaybePossess(unit, isSoldier || m_Rules.OnlySpecialUnits);
    return unit;
}

/// On every machine.
void ArenaMode::ShowSpawnDoorGlow(int spawnIndex)
{
    if (const auto door = InGameUnitManager::Instance().GetSpawnPointByIndex(spawnIndex).GetInChildren<EnemySpawnDoor>())
        door->Warn(SpawnPace::Current().WarningSeconds);
}
}
