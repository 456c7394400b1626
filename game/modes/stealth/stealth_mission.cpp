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
constexpr float Speed = 0.3f;
constexpr float LongestRange = 15, PlaceReach = 1.5f;    // units
constexpr float NoticeSeconds = 2;
constexpr float GuardHealth = 100, SpecialGuardHealth = 150;
constexpr float RespawnDeadPatrolGuardDistance = 50, RefillSeconds = 5;
constexpr float FirstWaveSeconds = 15, WaveSeconds = 3;
constexpr int WavesOfOneStrength = 10, LastStrength = 2;    // it grows twice
constexpr float HealthStep = 25;
constexpr float NearestReinforcement = 20;    // units from the players
}

PlayerKit StealthMission::DescribePlayer() const
{
    auto kit = StealthModeBase::DescribePlayer();
    kit.LongestRange = LongestRange;
    return kit;
}

void StealthMission::OnGameStart()
{
    StealthModeBase::OnGameStart();
    if (!IsMaster())
        return;
    for (const auto& post : Scenes::FindAll<StealthEnemySpawnPoint>())
        SpawnGuard(*post);
    Start(CoRespawnDeadPatrolGuards());
}

// What they have come for.

void StealthMission::GenerateLoots(const std::vector<Ref<SceneObject>>& spots)
{
    for (const auto& spot : spots) {
        spot->Get<Interaction::LootSpot>()->GenerateLoot().OnLooted().Add(this, [this](Interaction::Loot&) {
            AudioManager::PlaySoundOneShot(Sound("PickupMedikitSound"));
            Send("SyncTakeLoot", To::All);
        });
    }
}

std::optional<Vec2> StealthMission::GetObjective(Vec2 from) const
{
    if (m_EscapeAvailable)
        return m_EscapeTrigger->Position();
    std::vector<Ref<SceneObject>> tasks;
    for (const auto& loot : Scenes::FindAll<Interaction::Loot>())
        tasks.emplace_back(loot->Object());
    for (const auto& work : Scenes::FindAll<Interaction::MissionInteraction>())
        tasks.emplace_back(work->Object());
    for (const auto& enemy : InGameUnitManager::FindLiving(UnitTeam::Enemy)) {
        const auto* person = enemy->As<HumanoidStealthCharacter>();
        if (person && m_Force.TargetHat != Equipment::None && person->CosmeticController()->CosmeticHat() == m_Force.TargetHat)
            tasks.emplace_back(enemy->Object());
    }
    return NearestPlace(from, tasks).value_or(m_EscapeTrigger->Position());
}

void StealthMission::ShowFirstObjective(ObjectiveTextType objective, int left) const
{
    if (m_IsFirstObjective)
        DisplayNotices::Instance().SetObjectiveTextLocal(objective, left);
}

void StealthMission::Announce(std::string GameTexts::* notice, ObjectiveTextType objective)
{
    m_IsFirstObjective = false;
    Start(CoAnnounce(notice, objective));
}

Routine StealthMission::CoAnnounce(std::string GameTexts::* notice, ObjectiveTextType objective)
{
    DisplayNotices::Instance().ShowNotifier(Color::Hex(0), LanguageManager::Data().game.*notice, NoticeSeconds, false);
    co_await Seconds(NoticeSeconds);
    DisplayNotices::Instance().SetObjectiveTextLocal(objective, 0);
}

void StealthMission::OpenEscape(std::string GameTexts::* notice, ObjectiveTextType objective)
{
    m_EscapeAvailable = true;
    m_EscapeTrigger->SetActive(true);
    Announce(notice, objective);
}

bool StealthMission::IsReached(const SceneObject& place)
{
    return place.IsActive() && std::ranges::any_of(InGameManager::Instance().GetAlivePlayers(),
                                                   [&](const auto& player) { return player->GetDistance(place.Position()) <= PlaceReach; });
}

void StealthMission::OnUpdate()
{
    StealthModeBase::OnUpdate();
    if (IsMaster() && !IsGameOver() && IsReached(*m_EscapeTrigger))
        OnEscape();
}

HumanoidStealthCharacter& StealthMission::SpawnTarget(Vec2 place, Equipment weapon, std::function<void()> onDead)
{
    auto unit = DescribeGuard(place, weapon, m_Force.TargetHat, GuardHealth);
    unit.UnitColor = Color::Hex(0x808080);
    auto& target = SpawnStealthEnemy(unit);
    target.m_IdleFacingLeft = target.m_DontMoveOnLoud = true;
    target.StealthDetector().SetAIState(AI::AIState::Idle);
    WhenDead(target, *this, [this, onDead = std::move(onDead)] {
        HandleGuardDead();
        onDead();
    });
    return target;
}

// The guards.

void StealthMission::SpawnGuard(StealthEnemySpawnPoint& post)
{
    const bool isSpecial = Random::Percent(GetStealthSpecialUnitChance());
    const auto& dress = isSpecial ? m_Force.SpecialGuard : m_Force.Guard;
    auto unit = DescribeGuard(post.Object().Position(), post.m_Weapon, dress.Hat, isSpecial ? SpecialGuardHealth : GuardHealth,
                              isSpecial ? m_Force.SpecialGuardArmor : 0);
    unit.CosmeticBack = dress.Back;
    auto& guard = SpawnStealthEnemy(unit);
    guard.TakePost(post);
    WhenDead(guard, *this, [this, patrols = !post.m_PatrolPoints.empty(), from = Ref(post)] {
        HandleGuardDead();
        if (patrols)
            m_DeadPatrolGuardSpawnPoints.push_back(from);
    });
}

void StealthMission::HandleGuardDead()
{
    Reward(PlainKill);
    if (m_StealthStatus == StealthStatus::Stealth)
        Reward(m_Force.UnseenKill);
}

/// Somebody takes the place of a dead one who walked, while all is quiet and nobody is near.
Routine StealthMission::CoRespawnDeadPatrolGuards()
{
    while (m_StealthStatus == StealthStatus::Stealth) {
        const auto isFree = [this](const Ref<StealthEnemySpawnPoint>& post) {
            return std::ranges::none_of(InGameManager::Instance().Players(), [&](const auto& player) {
                return Distance(GetPlaceOf(*player.Character), post->Object().Position()) < RespawnDeadPatrolGuardDistance;
            });
        };
        const auto waiting = std::exchange(m_DeadPatrolGuardSpawnPoints, {});
        for (const auto& post : waiting) {
            if (isFree(post))
                SpawnGuard(*post);
            else
                m_DeadPatrolGuardSpawnPoints.push_back(post);
        }
        co_await Seconds(RefillSeconds);
    }
}

// After the alarm.

void StealthMission::OnLoud()
{
    Reward(m_Force.UnseenKill, -StealthKilled());
    if (IsMaster())
        Start(CoSpawnEnemies());
}

Routine StealthMission::CoSpawnEnemies()
{
    m_LoudEnemyArmor = m_Force.LoudEnemyArmor;
    co_await Seconds(FirstWaveSeconds);
    if (InGameManager::Instance().HasAbility(AbilityType::DelayedResponse))
        co_await Seconds(GameSettings::AbilityDelayedResponseBonusValue);
    for (int wave = 1; !Clear(); ++wave) {
        SpawnEnemies();
        co_await Seconds(WaveSeconds);
        if (wave % WavesOfOneStrength == 0 && wave / WavesOfOneStrength <= LastStrength) {
            ++m_ActiveSpawnerCount;
            m_LoudEnemyHealth += HealthStep;
            m_LoudEnemyArmor += m_Force.ArmorStep;
        }
    }
}

void StealthMission::SpawnEnemies()
{
    const auto places = GetClosestLoudSpawns();
    for (size_t i = 0; i < places.size() && static_cast<int>(i) < m_ActiveSpawnerCount && m_Alive < m_Force.MaxSpawn; ++i)
        SpawnReinforcement(places[i]);
}

/// The spawn points that lie ahead of all players, in the direction in which they are going at the moment; the nearest first.
std::vector<Vec2> StealthMission::GetClosestLoudSpawns() const
{
    const float side = m_EscapeAvailable ? -1 : 1;
    Vec2 player = GetPlaceOf(*PlayerController::Instance());
    for (const auto& other : InGameManager::Instance().Players()) {
        const Vec2 place = GetPlaceOf(*other.Character);
        if (place.x * side > player.x * side)
            player = place;
    }
    const auto distance = [&](Vec2 place) { return Distance(place, player); };
    std::vector<Vec2> places;
    for (const auto& point : InGameUnitManager::Instance().m_SpawnPoints) {
        const Vec2 place = point->Position();
        if (place.x * side >= player.x * side && distance(place) > NearestReinforcement)
            places.push_back(place);
    }
    std::ranges::sort(places, {}, distance);
    return places;
}

void StealthMission::SpawnReinforcement(Vec2 place)
{
    auto unit = Units::Usual(UnitTeam::Enemy, place);
    unit.Health = Scaled::Toughness(m_LoudEnemyHealth);
    unit.Armor = Scaled::Toughness(m_LoudEnemyArmor);
    unit.MoveSpeed = Scaled::Speed(Speed);
    unit.Weapon = Random::Pick(m_Force.LoudEnemyWeapons);
    unit.Wear(m_Force.Reinforcement.Hat, m_Force.Reinforcement.Back);
    Units::MaybePossess(unit);
    auto& enemy = Units::SpawnSoldier(unit);
    CountWhileAlive(m_Alive, enemy, *this);
    Reward(enemy, PlainKill);
}
}
