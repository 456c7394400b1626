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
constexpr float EnemyDistance = 25;    // units before the foremost friend
}

void CaptureMode::OnAwake()
{
    m_CapturePoints.resize(m_CapturePointCreators.size());
    Receive("SyncCaptured", &CaptureMode::SyncCaptured, From::Master);
}

Routine CaptureMode::CoPrepare()
{
    if (IsMaster())
        RaiseFlags();
    while (std::ranges::find(m_CapturePoints, nullptr) != m_CapturePoints.end())
        co_await NextFrame();    // the master's are on their way
    UpdateObjectiveText();
}

// The flags.

void CaptureMode::RaiseFlags()
{
    for (size_t i = 0; i < m_CapturePointCreators.size(); ++i) {
        const auto point = NetworkObjects::Create("CapturePoint", m_CapturePointCreators[i]->Object().Position()).Get<CapturePoint>();
        point->Initialize(static_cast<int>(i));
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
    const auto next =
        std::ranges::find_if(m_CapturePoints, [](const auto& point) { return point && point->CaptureState() != CaptureState::Ally; });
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
    CreateSupplyBox().m_ItemDropInfoList = {{"FullArmor", 100}};
    CreateSupplyBox().m_ItemDropInfoList = {{"FullMedikit", 100}};
}

// The armies.

Ref<BaseCharacterController> CaptureMode::GetFurthestAlly()
{
    const auto& allies = InGameUnitManager::Instance().SpawnedAllies();
    const auto furthest = std::ranges::max_element(
        allies, {}, [](const auto& ally) { return ally ? ally->Object().Position().x : std::numeric_limits<float>::lowest(); });
    return furthest == allies.end() ? nullptr : *furthest;
}

Vec2 CaptureMode::GetEnemySpawnPosition() const
{
    const auto ally = GetFurthestAlly();
    if (!ally) {
        Log::Warning("Can't find closest enemy spawn point.");
        return m_EnemySpawnPoint->Position();
    }
    const float x = ally->Object().Position().x;
    const Vec2 end = InGameUnitManager::Instance().m_AllyDefaultTargetPoint->Position();
    return x > end.x ? end : Vec2{x + EnemyDistance, 0};    // the field is level, but the friend may fly
}

void CaptureMode::SpawnStartingUnits()
{
    for (const auto& point : m_CapturePoints) {
        const auto team = point->CaptureState() == CaptureState::Enemy ? UnitTeam::Enemy : UnitTeam::Ally;
        for (const auto& post : point->SpawnPoints()) {
            const Vec2 place = post->Object().Position();
            if (const auto gunner = FieldUnits::GunnerOf(post->UnitType()))
                SpawnGunner(team, *gunner, place);
            else
                SpawnStartingSoldier(team, place);
        }
    }
}

void CaptureMode::SpawnGunner(UnitTeam team, FieldUnit gunner, Vec2 place)
{
    auto unit = FieldUnits::DescribeGunner(team, gunner, place);
    Equip(unit, gunner);
    WhenDead(Units::SpawnGunner(unit), *this, [=, this] { HandleFieldUnitDead(gunner, team); });
}

VehicleBase& CaptureMode::SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 place)
{
    auto& spawned = FieldUnits::SpawnVehicle(team, vehicle, place, GetVehicleEndurance(team));
    WhenDead(spawned, *this, [=, this] { HandleFieldUnitDead(vehicle, team); });
    return spawned;
}

void CaptureMode::DropVehicle(FieldUnit vehicle)
{
    SpawnVehicle(UnitTeam::Ally, vehicle, GetSupplyAirDropPosition()).Get<AirDrop>()->SetAirDrop();
}

/// Whether it is shot down or has flown away, it is gone.
void CaptureMode::SpawnAllyLightGunship()
{
    auto& gunship = SpawnVehicle(UnitTeam::Ally, FieldUnit::LightGunship, GetSupplyAirDropPosition());
    gunship.Get<AerialVehicleCharacterController>()->OnLeft().Add(this,
                                                                  [this] { HandleFieldUnitDead(FieldUnit::LightGunship, UnitTeam::Ally); });
}

void CaptureMode::HandleUnitDead(UnitTeam team)
{
    if (team != UnitTeam::Enemy)
        return;
    ++m_EnemyUnitKilled;
    CountKill();
}

void CaptureMode::HandleFieldUnitDead(FieldUnit unit, UnitTeam team)
{
    if (FieldUnits::IsGunner(unit))
        HandleUnitDead(team);
    else if (team == UnitTeam::Enemy)
        CountKill();
    if (team == UnitTeam::Enemy)
        Reward(FieldUnits::DesignOf(unit).Brings);
}
}
