#include "game/modes/capture/capture_mode.h"

#include "engine/room/network_objects.h"
#include "game/ai/aerial_vehicle_character_controller.h"
#include "game/ai/air_drop.h"
#include "game/ai/humanoid_stationary_character_controller.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/audio_manager.h"
#include "game/items/item_box.h"

namespace Korvane {
namespace {
constexpr int CaptureScore = 50;
constexpr float EnemySpawnDistance = 25;    // units ahead of the foremost ally
}

void CaptureMode::OnAwake()
{
    m_CapturePoints.resize(m_CapturePointCreators.size());
    Receive("SyncCaptured", &CaptureMode::SyncCaptured, From::Master);
}

Routine CaptureMode::CoPrepare()
{
    if (IsMaster())
        CreateFlags();
    while (std::ranges::find(m_CapturePoints, nullptr) != m_CapturePoints.end())
        co_await NextFrame();    // until the flags that the master creates exist on this machine
    UpdateObjectiveText();
}

/// Creates the flags, which appear on all machines. A flag can only be captured after the one before it.
void CaptureMode::CreateFlags()
{
    for (size_t i = 0; i < m_CapturePointCreators.size(); ++i) {
        const auto point = NetworkObjects::Create("CapturePoint", m_CapturePointCreators[i]->Object().Position()).Get<CapturePoint>();
        point->Initialize(static_cast<int>(i));    // on all machines, adds the flag to `m_CapturePoints`
        // Only on this machine, because only the master decides about captures.
        point->m_PreviousCapturePoint = i > 0 ? m_CapturePoints[i - 1] : nullptr;
        point->OnCaptured().Add(this, &CaptureMode::HandleCapturePoint);
    }
}

int CaptureMode::CountCapturePoints(CaptureState state) const
{
    return static_cast<int>(
        std::ranges::count_if(m_CapturePoints, [&](const auto& point) { return point && point->CaptureState() == state; }));
}

std::optional<Vec2> CaptureMode::GetNextFlag() const
{
    const auto isLeftToCapture = [](const auto& point) { return point && point->CaptureState() != CaptureState::Ally; };
    const auto next = std::ranges::find_if(m_CapturePoints, isLeftToCapture);
    return next == m_CapturePoints.end() ? std::nullopt : std::optional((*next)->Object().Position());
}

std::optional<Vec2> CaptureMode::GetObjective(Vec2 from) const
{
    const auto flag = GetNextFlag();
    return flag ? flag : GameModeBase::GetObjective(from);
}

void CaptureMode::UpdateObjectiveText() const
{
    DisplayNotices::Instance().SetObjectiveText(ObjectiveTextType::CaptureAllBases, CountCapturePoints(CaptureState::Enemy));
}

void CaptureMode::GiveCaptureScore() const { InGameManager::Instance().GiveScore(GotScoreType::Captured, CaptureScore); }

void CaptureMode::SyncCaptured() { AudioManager::PlaySoundOneShot(Sound("CapturedSound")); }

void CaptureMode::DropArmorAndMedikit()
{
    CreateSupplyBox().m_ItemDropInfoList = {{"FullArmor", CertainDrop}};
    CreateSupplyBox().m_ItemDropInfoList = {{"FullMedikit", CertainDrop}};
}

Ref<BaseCharacterController> CaptureMode::GetFurthestAlly()
{
    const auto& allies = InGameUnitManager::Instance().SpawnedAllies();
    const auto xOf = [](const auto& ally) { return ally ? ally->Object().Position().x : std::numeric_limits<float>::lowest(); };
    const auto furthest = std::ranges::max_element(allies, {}, xOf);
    return furthest == allies.end() ? nullptr : *furthest;
}

Vec2 CaptureMode::GetSpawnPosition(UnitTeam team) const
{
    return team == UnitTeam::Enemy ? GetEnemySpawnPosition() : m_AllySpawnPoint->Position();
}

/// Returns a position on the ground ahead of the foremost ally or player, just out of sight. Once that ally has passed the point
/// where the advance ends, enemies appear at this point, although it may be in sight.
Vec2 CaptureMode::GetEnemySpawnPosition() const
{
    const auto ally = GetFurthestAlly();
    if (!ally) {
        Log::Warning("There is no ally, so enemies spawn at the end of the level.");
        return m_EnemySpawnPoint->Position();
    }
    constexpr float GroundHeight = 0;
    const float allyX = ally->Object().Position().x;
    const Vec2 endOfAdvance = InGameUnitManager::Instance().m_AllyDefaultTargetPoint->Position();
    const bool hasPassedEnd = allyX > endOfAdvance.x;
    return hasPassedEnd ? endOfAdvance : Vec2{allyX + EnemySpawnDistance, GroundHeight};
}

/// Spawns the garrisons of all flags.
void CaptureMode::SpawnStartingUnits()
{
    for (const auto& point : m_CapturePoints) {
        const bool isEnemyFlag = point->CaptureState() == CaptureState::Enemy;
        const auto team = isEnemyFlag ? UnitTeam::Enemy : UnitTeam::Ally;    // allies also hold the neutral flags
        for (const auto& spawnPoint : point->SpawnPoints()) {
            const Vec2 position = spawnPoint->Object().Position();
            if (const auto gunner = FieldUnits::GunnerOf(spawnPoint->UnitType()))
                SpawnGunner(team, *gunner, position);
            else
                SpawnStartingSoldier(team, position);
        }
    }
}

Ref<BaseCharacterController> CaptureMode::SpawnGunner(UnitTeam team, FieldUnit gunner, Vec2 position)
{
    auto unit = FieldUnits::DescribeGunner(team, gunner, position);
    Equip(unit, gunner);
    auto& spawned = Units::SpawnGunner(unit);
    WhenDead(spawned, *this, [=, this] { HandleFieldUnitDead(gunner, team); });
    return spawned;
}

VehicleBase& CaptureMode::SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 position)
{
    auto& spawned = FieldUnits::SpawnVehicle(team, vehicle, position, GetVehicleHealthFactor(team));
    WhenDead(spawned, *this, [=, this] { HandleFieldUnitDead(vehicle, team); });
    return spawned;
}

void CaptureMode::DropAllyVehicle(FieldUnit vehicle)
{
    SpawnVehicle(UnitTeam::Ally, vehicle, GetSupplyAirDropPosition()).Get<AirDrop>()->SetAirDrop();
}

/// Spawns a gunship, which leaves after some time. Its departure counts like its death, so that the players may get a new one.
void CaptureMode::SpawnAllyLightGunship()
{
    auto& gunship = SpawnVehicle(UnitTeam::Ally, FieldUnit::LightGunship, GetSupplyAirDropPosition());
    const auto handleLeft = [this] { HandleFieldUnitDead(FieldUnit::LightGunship, UnitTeam::Ally); };
    gunship.Get<AerialVehicleCharacterController>()->OnLeft().Add(this, handleLeft);
}

void CaptureMode::HandleUnitDead(UnitTeam team)
{
    if (team != UnitTeam::Enemy)
        return;
    ++m_EnemyUnitKilled;
    CountKill();
}

/// Handles the death of a gunner, vehicle or giant. For an enemy, counts the kill and gives the players the bounty.
void CaptureMode::HandleFieldUnitDead(FieldUnit unit, UnitTeam team)
{
    const bool isEnemy = team == UnitTeam::Enemy;
    const bool countsAsSoldier = FieldUnits::IsGunner(unit);
    if (countsAsSoldier)
        HandleUnitDead(team);    // counts the kill of an enemy, too
    else if (isEnemy)
        CountKill();
    if (isEnemy)
        Reward(FieldUnits::DesignOf(unit).KillBounty);
}
}
