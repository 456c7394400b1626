#include "game/modes/arena/termination.h"

#include "game/ai/humanoid_character_controller.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/target_display.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
struct TerminatorDesign {
    float HP;
    int StumbleResistance;    // percent
    Equipment Weapon;
};
// One for each difficulty, from `Easy` to `HellsHighway`.
constexpr TerminatorDesign Designs[] = {
    {5000, 0, Equipment::Weapon_MG3},         {10000, 30, Equipment::Weapon_MG3},     {20000, 60, Equipment::Weapon_MG3},
    {40000, 80, Equipment::Weapon_MG3},       {80000, 90, Equipment::Weapon_Minigun}, {160000, 95, Equipment::Weapon_Vulcan},
    {320000, 99, Equipment::Weapon_Aden30mm},
};
constexpr float TerminatorArmor = 100;
constexpr Color TerminatorTint = Color::Hex(0x959595);
constexpr int OnlyPhase = 0;
constexpr int PassesPerAmmoDrop = 3;        // a pass spawns one enemy at each door
constexpr Vec2 AmmoDropOffset{7.5f, 20};    // units from the player, on the side away from the terminator
}

float Termination::GetTerminatorHP() { return ByDifficulty(Designs).HP * static_cast<float>(PlayerCount()); }

void Termination::OnAwake()
{
    ArenaMode::OnAwake();
    Receive("SyncTarget", &Termination::SyncTarget, From::Master);
}

void Termination::OnGameStart()
{
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::KillTheTarget);
    ArenaMode::OnGameStart();
}

std::optional<Vec2> Termination::GetObjective(Vec2 from) const
{
    return m_Target ? m_Target->Object().Position() : ArenaMode::GetObjective(from);
}

void Termination::SyncTarget(int targetViewID)
{
    const auto identity = NetworkIdentity::Find(targetViewID);
    if (!identity)
        return;
    if (const auto target = identity->Get<HumanoidCharacterController>())
        m_TargetDisplay->SetTarget(*target, LanguageManager::Data().game.TargetHealth);
}

/// Spawns the terminator. Then spawns other enemies and drops ammo until the terminator is dead.
Routine Termination::CoRunMatch()
{
    const auto& phase = m_Phases[OnlyPhase];
    SpawnTerminator(phase);
    const int maxAliveOrComing = Scaled::SpawnCount(phase.spawnCount);    // "coming": about to come out of a door
    const int maxAlive = Scaled::MaxSpawnCount(phase.maxSpawn);           // includes the terminator
    const float respawnTime = Scaled::RespawnTime(phase.respawnTime);
    const auto& livingEnemies = InGameUnitManager::Instance().SpawnedEnemies();    // a reference, because the list changes
    const auto tryReservePlace = [&] {
        const bool maySpawn = !m_TargetDead && m_EnemiesAliveOrComing < maxAliveOrComing && std::ssize(livingEnemies) < maxAlive;
        if (maySpawn)
            ++m_EnemiesAliveOrComing;
        return maySpawn;
    };
    for (int pass = 1; !m_TargetDead; ++pass) {
        if (pass % PassesPerAmmoDrop == 0)
            DropAmmo(phase);
        co_await CoSpawnAtEachDoor(OnlyPhase, tryReservePlace);
        co_await Seconds(respawnTime);
    }
}

void Termination::SpawnTerminator(const ArenaPhase& phase)
{
    const auto& design = ByDifficulty(Designs);
    auto unit = Units::Soldier(UnitTeam::Enemy, m_TerminatorSpawnPoint->Position());
    unit.UnitName = "EnemyTerminator";
    unit.Health = GetTerminatorHP();
    unit.Armor = TerminatorArmor;
    unit.MoveSpeed = Scaled::Speed(phase.enemySpeed);
    unit.StumbleResistance = design.StumbleResistance;
    unit.UnitColor = TerminatorTint;
    unit.Weapon = design.Weapon;
    unit.RandomAttachments = AttachmentChoice::None;
    unit.DropsWeapon = true;
    unit.DropsPresentsAtChristmas = false;
    unit.WearsHatAtChristmas = false;
    unit.SetGear(Equipment::None, Equipment::None);
    m_Target = Units::SpawnHumanoid(unit);
    WhenDead(*m_Target, *this, [this] { HandleTerminatorDead(); });
    Send("SyncTarget", To::All, m_Target->ViewId());    // all machines show the terminator's health
}

/// Drops ammo boxes for all players near the master's player, on the side away from the terminator.
void Termination::DropAmmo(const ArenaPhase& phase)
{
    AudioManager::PlaySoundOneShot(Sound("HelicopterFlyBySound"));
    const Vec2 playerPosition = PlayerController::Instance()->Object().Position();
    const bool isRightOfTarget = playerPosition.x > m_Target->Object().Position().x;
    const Vec2 offset{isRightOfTarget ? AmmoDropOffset.x : -AmmoDropOffset.x, AmmoDropOffset.y};
    const int boxesInStandardMatch = phase.AmmoDrops.front();    // the table contains only one number for this mode
    const int boxesForEachPlayer = GetSupplyCountBasedOnGameLength(boxesInStandardMatch);
    CreateAmmoSupplyBox(boxesForEachPlayer, playerPosition + offset);
}

void Termination::HandleUnitDead(bool isSpecial)
{
    ArenaMode::HandleUnitDead(isSpecial);
    --m_EnemiesAliveOrComing;
}

void Termination::HandleTerminatorDead()
{
    m_TargetDead = true;
    Reward(PlainKill);
    KillAllEnemies();
    GameClear();
}

void Termination::KillAllEnemies()
{
    const auto enemies = InGameUnitManager::Instance().SpawnedEnemies();    // a copy, because each death changes the list
    for (const auto& enemy : enemies)
        enemy->Health().Kill();
}
}
