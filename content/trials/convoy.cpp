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
constexpr float Width = 90, Apart = 12;              // units
constexpr float FirstPlace = 30, DropHeight = 20;    // units: of each column from its edge; above its place
constexpr float ReturnSeconds = 6;
constexpr float Toughness = 800, Speed = 0.3f, Range = 12;
const char* const Columns[2][4] = {{"AllyHMGV", "AllyIFV", "AllyMBT", "AllySAMTurret"},
                                   {"EnemyTechnical", "EnemyHMGV", "EnemyIFV", "EnemyMBT"}};

/// Two columns meet on a road. What is lost comes again, the last of each by parachute if it can.
class ConvoyDirector : public Component {
public:
    Ref<SceneObject> m_Focus;    // what the camera follows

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
            for (int i = 0; i < 4; ++i)
                Spawn(team, i);
        }
    }

    void Spawn(UnitTeam team, int number)
    {
        const float inwards = FirstPlace - Apart * 0.6f * static_cast<float>(number);
        const bool isDropped = number == 3;
        UnitSpawnData unit;
        unit.UnitTeam = team;
        unit.UnitName = Columns[team == UnitTeam::Enemy][number];
        unit.Position = {team == UnitTeam::Enemy ? Width - inwards : inwards, isDropped ? DropHeight : 0};
        unit.Health = Toughness;
        unit.MoveSpeed = Speed;
        unit.AttackDistance = Range;
        unit.PredelayTimeToAttack = 0.5f;
        auto& vehicle = Units::SpawnVehicle(unit);
        if (isDropped)
            vehicle.Get<AirDrop>()->SetAirDrop();
        WhenDead(vehicle, *this, [this, team, number] { CallLater(ReturnSeconds, [this, team, number] { Spawn(team, number); }); });
    }

    void OnFrame() override
    {
        auto& units = InGameUnitManager::Instance();
        float allies = 0, enemies = Width;
        for (const auto& unit : units.SpawnedAllies())
            allies = std::max(allies, unit->Object().Position().x);
        for (const auto& unit : units.SpawnedEnemies())
            enemies = std::min(enemies, unit->Object().Position().x);
        m_Focus->SetPosition({(allies + enemies) / 2, m_Focus->Position().y});
    }
};

const SceneContent Convoy("Convoy", [](SceneBuilder& scene) {
    Battle battle(scene, Width);
    Places::Add(scene, "desert", Width);
    for (const auto& column : Columns) {
        for (const auto& name : column)
            battle.AddVehicles(name, 1);
    }
    auto& focus = scene.Add("Focus");
    focus.SetLocalPosition(battle.Camera.LocalPosition());
    battle.Camera.Get<PlayerCameraController>()->m_Target = focus;
    battle.Managers.Add<ConvoyDirector>()->m_Focus = focus;
});
}
}
