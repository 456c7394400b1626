#include "content/places/places.h"
#include "content/scenes/battle.h"
#include "game/ai/air_drop.h"
#include "game/ai/vehicle_base.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/player/player_camera_controller.h"

namespace Korvane {
namespace {
constexpr float Width = 90;                // units
constexpr float FirstVehicleX = 30;        // units between the first vehicle of a team and the team's end of the road
constexpr float VehicleGap = 12 * 0.6f;    // units
constexpr float DropHeight = 20;           // units
constexpr float RespawnDelay = 6;          // seconds
constexpr float VehicleHealth = 800, VehicleSpeed = 0.3f, AttackDistance = 12;
constexpr int VehicleCount = 4;
/// The vehicles of the allies, then those of the enemies; the foremost ones first.
const char* const VehiclesByTeam[2][VehicleCount] = {{"AllyHMGV", "AllyIFV", "AllyMBT", "AllySAMTurret"},
                                                     {"EnemyTechnical", "EnemyHMGV", "EnemyIFV", "EnemyMBT"}};

/// Lets the vehicles of both teams fight on a road. Destroyed vehicles are replaced. The last vehicle of each team comes by parachute.
class ConvoyDirector : public Component {
public:
    Ref<SceneObject> m_Focus;    // the camera's target

private:
    void OnStart() override
    {
        if (NetworkComponent::IsMaster())
            Start(CoFight());
    }

    Routine CoFight()
    {
        co_await InGameManager::CoAwaitBegin();
        for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy}) {
            for (int i = 0; i < VehicleCount; ++i)
                Spawn(team, i);
        }
    }

    /// `index` is an index in the team's row of `VehiclesByTeam`.
    void Spawn(UnitTeam team, int index)
    {
        const float distanceFromEnd = FirstVehicleX - VehicleGap * static_cast<float>(index);
        const bool isEnemy = team == UnitTeam::Enemy;
        const bool isDropped = index == VehicleCount - 1;
        UnitSpawnData unit;
        unit.UnitTeam = team;
        unit.UnitName = VehiclesByTeam[isEnemy ? 1 : 0][index];
        unit.Position = {isEnemy ? Width - distanceFromEnd : distanceFromEnd, isDropped ? DropHeight : 0};
        unit.Health = VehicleHealth;
        unit.MoveSpeed = VehicleSpeed;
        unit.AttackDistance = AttackDistance;
        unit.PredelayTimeToAttack = 0.5f;
        auto& vehicle = Units::SpawnVehicle(unit);
        if (isDropped)
            vehicle.Get<AirDrop>()->SetAirDrop();
        WhenDead(vehicle, *this, [this, team, index] { CallLater(RespawnDelay, [this, team, index] { Spawn(team, index); }); });
    }

    /// Moves the camera's target to the middle between the foremost vehicles of both teams.
    void OnFrame() override
    {
        auto& units = InGameUnitManager::Instance();
        float foremostAllyX = 0, foremostEnemyX = Width;
        for (const auto& unit : units.SpawnedAllies())
            foremostAllyX = std::max(foremostAllyX, unit->Object().Position().x);
        for (const auto& unit : units.SpawnedEnemies())
            foremostEnemyX = std::min(foremostEnemyX, unit->Object().Position().x);
        m_Focus->SetPosition({(foremostAllyX + foremostEnemyX) / 2, m_Focus->Position().y});
    }
};

const SceneContent ConvoyScene("Convoy", [](SceneBuilder& scene) {
    Battle battle(scene, Width);
    Places::Add(scene, "desert", Width);
    for (const auto& vehicles : VehiclesByTeam) {
        for (const auto& name : vehicles)
            battle.AddVehicles(name, 1);
    }
    auto& focus = scene.Add("Focus");
    focus.SetLocalPosition(battle.CameraObject.LocalPosition());
    battle.CameraObject.Get<PlayerCameraController>()->m_Target = focus;
    battle.Managers.Add<ConvoyDirector>()->m_Focus = focus;
});
}
}
