#include "game/modes/stealth/stealth_mission.h"

#include "engine/core/random.h"
#include "engine/scene/scenes.h"
#include "game/ai/humanoid_stealth_character.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/objective.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/player/player_controller.h"
#include "game/scenery/guard_post.h"
#include "game/scenery/loot.h"
#include "game/scenery/mission_interactions.h"

namespace Korvane {
namespace {
constexpr float MaxWeaponRange = 15;       // units; the players' weapons don't reach farther
constexpr float ArrivalDistance = 1.5f;    // units; a player who is this near has reached a place
constexpr float NoticeSeconds = 2;
constexpr Color NoticeBackground = Color::Hex(0x000000);

constexpr float GuardHealth = 100, SpecialGuardHealth = 150;
constexpr float RespawnDeadPatrolGuardDistance = 50;    // units; no player may be nearer when a patrol guard respawns
constexpr float GuardRespawnInterval = 5;               // seconds between two attempts to respawn patrol guards

// The enemy reinforcements, which come after the alarm.
constexpr float FirstWaveDelay = 15, WaveInterval = 3;    // seconds
constexpr int WavesPerIncrease = 10;                      // after so many waves, the next ones are larger and tougher
constexpr int MaxIncreases = 2;
constexpr float HealthStep = 25;                  // added to the health of new reinforcements with each increase
constexpr float MinReinforcementDistance = 20;    // units from the foremost player
constexpr float ReinforcementSpeed = 0.3f;        // 1 is 10 units a second
}

PlayerKit StealthMission::DescribePlayer() const
{
    auto kit = StealthModeBase::DescribePlayer();
    kit.MaxWeaponRange = MaxWeaponRange;
    return kit;
}

void StealthMission::OnGameStart()
{
    StealthModeBase::OnGameStart();
    if (!IsMaster())
        return;
    for (const auto& spawnPoint : Scenes::FindAll<StealthEnemySpawnPoint>())
        SpawnGuard(*spawnPoint);
    Start(CoRespawnDeadPatrolGuards());
}

/// Creates loot at these spots. When a player takes it, all machines receive "SyncTakeLoot". Must only be called on the master.
void StealthMission::GenerateLoots(const std::vector<Ref<SceneObject>>& spots)
{
    for (const auto& spot : spots) {
        auto& loot = spot->Get<Interaction::LootSpot>()->GenerateLoot();
        loot.OnLooted().Add(this, [this](Interaction::Loot&) {
            AudioManager::PlaySoundOneShot(Sound("PickupMedikitSound"));    // only the master's player hears it
            Send("SyncTakeLoot", To::All);
        });
    }
}

/// Tells `Autopilot` where to go: to the nearest loot, task or target that is left. If there is none, or if the players can already escape,
/// to the escape point.
std::optional<Vec2> StealthMission::GetObjective(Vec2 from) const
{
    if (m_EscapeAvailable)
        return m_EscapeTrigger->Position();
    std::vector<Ref<SceneObject>> objectives;
    for (const auto& loot : Scenes::FindAll<Interaction::Loot>())
        objectives.emplace_back(loot->Object());
    for (const auto& task : Scenes::FindAll<Interaction::MissionInteraction>())
        objectives.emplace_back(task->Object());
    for (const auto& enemy : InGameUnitManager::FindLiving(UnitTeam::Enemy)) {
        if (IsTarget(*enemy))
            objectives.emplace_back(enemy->Object());
    }
    return FindNearestPosition(from, objectives).value_or(m_EscapeTrigger->Position());
}

/// Whether the players have to kill this enemy. Only such enemies wear the target hat.
bool StealthMission::IsTarget(BaseCharacterController& enemy) const
{
    const auto* guard = enemy.As<HumanoidStealthCharacter>();
    const Equipment targetHat = m_EnemyDesign.TargetHat;
    return guard && targetHat != Equipment::None && guard->CosmeticController()->CosmeticHat() == targetHat;
}

void StealthMission::ShowFirstObjective(ObjectiveTextType objective, int count) const
{
    if (m_IsFirstObjective)
        DisplayNotices::Instance().SetObjectiveTextLocal(objective, count);
}

void StealthMission::AnnounceObjective(const Announcement& next)
{
    m_IsFirstObjective = false;
    Start(CoAnnounceObjective(next));
}

Routine StealthMission::CoAnnounceObjective(Announcement next)
{
    const std::string& text = LanguageManager::Data().game.*(next.Notice);
    DisplayNotices::Instance().ShowNotifier(NoticeBackground, text, NoticeSeconds, DisplayNotices::InGameTime);
    co_await Seconds(NoticeSeconds);
    DisplayNotices::Instance().SetObjectiveTextLocal(next.Objective);
}

void StealthMission::EnableEscapeTrigger(const Announcement& next)
{
    m_EscapeAvailable = true;
    m_EscapeTrigger->SetActive(true);
    AnnounceObjective(next);
}

bool StealthMission::IsReached(const SceneObject& destination)
{
    if (!destination.IsActive())
        return false;
    return std::ranges::any_of(InGameManager::Instance().GetAlivePlayers(), [&destination](const auto& player) {
        return player->GetDistance(destination.Position()) <= ArrivalDistance;
    });
}

void StealthMission::OnUpdate()
{
    StealthModeBase::OnUpdate();
    if (IsMaster() && !IsGameOver() && IsReached(*m_EscapeTrigger))
        OnEscape();
}

/// Spawns a guard whom the players have to kill, and who never leaves his position. Calls `onDead` when he dies.
HumanoidStealthCharacter& StealthMission::SpawnTarget(Vec2 position, Equipment weapon, std::function<void()> onDead)
{
    auto unit = DescribeGuard(position, weapon, m_EnemyDesign.TargetHat, GuardHealth);
    unit.UnitColor = Color::Hex(0x808080);
    auto& target = SpawnStealthEnemy(unit);
    target.m_IdleFacingLeft = true;
    target.m_DontMoveOnLoud = true;    // stays there after the alarm, too
    target.StealthDetector().SetAIState(AI::AIState::Idle);
    WhenDead(target, *this, [this, onDead = std::move(onDead)] {
        RewardGuardKill();
        onDead();
    });
    return target;
}

/// Spawns the guard of this spawn point. Some guards are special ones, with more health and armor.
void StealthMission::SpawnGuard(StealthEnemySpawnPoint& spawnPoint)
{
    const bool isSpecial = Random::Percent(GetSpecialGuardChance());
    const auto& gear = isSpecial ? m_EnemyDesign.SpecialGuard : m_EnemyDesign.Guard;
    const float health = isSpecial ? SpecialGuardHealth : GuardHealth;
    const float armor = isSpecial ? m_EnemyDesign.SpecialGuardArmor : 0;
    auto unit = DescribeGuard(spawnPoint.Object().Position(), spawnPoint.m_Weapon, gear.Hat, health, armor);
    unit.CosmeticBack = gear.Back;
    auto& guard = SpawnStealthEnemy(unit);
    guard.TakePost(spawnPoint);    // stands or patrols as the spawn point says
    const bool isPatrolGuard = !spawnPoint.m_PatrolPoints.empty();
    WhenDead(guard, *this, [this, isPatrolGuard, spawnPoint = Ref(spawnPoint)] {
        RewardGuardKill();
        if (isPatrolGuard)    // another one replaces him later
            m_DeadPatrolGuardSpawnPoints.push_back(spawnPoint);
    });
}

void StealthMission::RewardGuardKill()
{
    Reward(PlainKill);
    if (m_StealthStatus == StealthStatus::Stealth)
        Reward(m_EnemyDesign.StealthKill);
}

/// Replaces dead patrol guards until the alarm, but only where no player is near.
Routine StealthMission::CoRespawnDeadPatrolGuards()
{
    while (m_StealthStatus == StealthStatus::Stealth) {
        const auto spawnPoints = m_DeadPatrolGuardSpawnPoints;
        m_DeadPatrolGuardSpawnPoints.clear();
        for (const auto& spawnPoint : spawnPoints) {
            if (IsPlayerNear(spawnPoint->Object().Position()))
                m_DeadPatrolGuardSpawnPoints.push_back(spawnPoint);    // tries it again later
            else
                SpawnGuard(*spawnPoint);
        }
        co_await Seconds(GuardRespawnInterval);
    }
}

/// Whether a player could see a guard respawn at this position.
bool StealthMission::IsPlayerNear(Vec2 position) const
{
    return std::ranges::any_of(InGameManager::Instance().Players(), [&](const auto& player) {
        return Distance(GetPositionOrHidingPlace(*player.Character), position) < RespawnDeadPatrolGuardDistance;
    });
}

void StealthMission::OnLoud()
{
    if (!IsMaster())
        return;
    Reward(m_EnemyDesign.StealthKill, -StealthKilled());    // takes back all players' bounties for guards killed before the alarm
    Start(CoSpawnEnemies());
}

/// Spawns waves of enemy reinforcements after the alarm. The waves get stronger `MaxIncreases` times.
Routine StealthMission::CoSpawnEnemies()
{
    m_LoudEnemyArmor = m_EnemyDesign.ReinforcementArmor;
    co_await Seconds(FirstWaveDelay);
    if (InGameManager::Instance().HasAbility(AbilityType::DelayedResponse))
        co_await Seconds(GameSettings::AbilityDelayedResponseBonusValue);
    for (int wave = 1; !IsCleared(); ++wave) {
        SpawnEnemies();
        co_await Seconds(WaveInterval);
        const bool getsStronger = wave % WavesPerIncrease == 0 && wave / WavesPerIncrease <= MaxIncreases;
        if (getsStronger) {
            ++m_ActiveSpawnerCount;    // from now on, each wave has one more enemy
            m_LoudEnemyHealth += HealthStep;
            m_LoudEnemyArmor += m_EnemyDesign.ReinforcementArmorStep;
        }
    }
}

/// Spawns one wave of enemy reinforcements, all at different spawn points. The wave is smaller if many of the earlier ones are still alive.
void StealthMission::SpawnEnemies()
{
    const int enemiesPerWave = m_ActiveSpawnerCount;
    int spawned = 0;
    const auto reinforcementPositions = GetClosestLoudSpawns();
    for (const Vec2 position : reinforcementPositions) {
        const bool isWaveComplete = spawned >= enemiesPerWave;
        const bool areTooManyAlive = m_Alive >= m_EnemyDesign.MaxReinforcements;
        if (isWaveComplete || areTooManyAlive)
            return;
        SpawnReinforcement(position);
        ++spawned;
    }
}

/// Returns where enemy reinforcements can appear, the nearest place first: at the spawn points ahead of all players, but not within
/// `MinReinforcementDistance`.
std::vector<Vec2> StealthMission::GetClosestLoudSpawns() const
{
    Vec2 foremostPlayer = GetPositionOrHidingPlace(*PlayerController::Instance());    // for a player who hides: the hiding place
    for (const auto& player : InGameManager::Instance().Players()) {
        const Vec2 position = GetPositionOrHidingPlace(*player.Character);
        if (IsAhead(position, foremostPlayer))
            foremostPlayer = position;
    }
    const auto distanceToPlayer = [foremostPlayer](Vec2 position) { return Distance(position, foremostPlayer); };
    std::vector<Vec2> positions;
    for (const auto& spawnPoint : InGameUnitManager::Instance().m_SpawnPoints) {
        const Vec2 position = spawnPoint->Position();
        const bool isBehindPlayer = IsAhead(foremostPlayer, position);
        if (!isBehindPlayer && distanceToPlayer(position) > MinReinforcementDistance)
            positions.push_back(position);
    }
    std::ranges::sort(positions, {}, distanceToPlayer);
    return positions;
}

/// Whether `position` is ahead of `other`. The players go to the right, and back to the left when they can escape.
bool StealthMission::IsAhead(Vec2 position, Vec2 other) const { return m_EscapeAvailable ? position.x < other.x : position.x > other.x; }

/// Spawns one enemy soldier of the waves that come after the alarm.
void StealthMission::SpawnReinforcement(Vec2 position)
{
    auto unit = Units::Soldier(UnitTeam::Enemy, position);
    unit.Health = Scaled::TeamToughness(m_LoudEnemyHealth);
    unit.Armor = Scaled::TeamToughness(m_LoudEnemyArmor);
    unit.MoveSpeed = Scaled::Speed(ReinforcementSpeed);
    unit.Weapon = Random::Pick(m_EnemyDesign.ReinforcementWeapons);
    unit.SetGear(m_EnemyDesign.Reinforcement.Hat, m_EnemyDesign.Reinforcement.Back);
    Units::MaybePossessAtHalloween(unit);
    auto& enemy = Units::SpawnHumanoid(unit);
    CountWhileAlive(m_Alive, enemy, *this);
    RewardWhenDead(enemy, PlainKill);
}
}
