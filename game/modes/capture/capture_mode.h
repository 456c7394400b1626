#pragma once

#include "game/modes/capture/capture_point.h"
#include "game/modes/framework/field_units.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
/// Base class of the modes in which the players capture a line of flags, one after the other from the left to the right. Each flag has a
/// garrison from the start. The derived modes send further units and decide how the match ends.
class CaptureMode : public GameModeBase {
public:
    static CaptureMode& Instance() { return *GameModeBase::Instance()->As<CaptureMode>(); }

    // Set by the scene.
    std::vector<Ref<CapturePointCreator>> m_CapturePointCreators;    // from left to right
    Ref<SceneObject> m_AllySpawnPoint;
    Ref<SceneObject> m_EnemySpawnPoint;    // at the right end of the level

    /// Returns one entry for each of `m_CapturePointCreators`. An entry is null until its flag exists on this machine.
    const std::vector<Ref<CapturePoint>>& CapturePoints() const { return m_CapturePoints; }
    /// Called by each flag when it is ready.
    void SetCapturePoint(int index, CapturePoint& point) { m_CapturePoints.at(static_cast<size_t>(index)) = point; }
    int CountCapturePoints(CaptureState state) const;

    std::optional<Vec2> GetObjective(Vec2 from) const override;

protected:
    using GameModeBase::GameModeBase;
    void OnAwake() override;
    /// Ends when all flags exist on this machine. The master creates them.
    Routine CoPrepare() override;

    /// Returns the position of the next flag to capture, or null if the players hold all flags.
    std::optional<Vec2> GetNextFlag() const;
    /// Called on the master when a flag has changed sides.
    virtual void HandleCapturePoint(CapturePoint& point) = 0;
    void UpdateObjectiveText() const;
    void GiveCaptureScore() const;
    /// Called on all machines when the players have captured a flag.
    virtual void SyncCaptured();
    /// Drops one box of each for the local player.
    static void DropArmorAndMedikit();

    // The armies. Only the master calls these functions.
    Vec2 GetSpawnPosition(UnitTeam team) const;
    /// Returns a position on the ground ahead of the foremost ally, just out of sight. If the ally has passed
    /// `InGameUnitManager::m_AllyDefaultTargetPoint`, returns that point instead.
    virtual Vec2 GetEnemySpawnPosition() const;
    /// Returns the ally who is farthest to the right, or null if there is none. Allies include the players.
    static Ref<BaseCharacterController> GetFurthestAlly();
    /// Spawns the garrisons of all flags. Those of neutral flags fight for the players.
    void SpawnStartingUnits();
    virtual void SpawnStartingSoldier(UnitTeam team, Vec2 position) {}
    /// Returns the gunner, or null if the side has none in this mode.
    virtual Ref<BaseCharacterController> SpawnGunner(UnitTeam team, FieldUnit gunner, Vec2 position);
    virtual void Equip(UnitSpawnData& unit, FieldUnit gunner) const = 0;
    /// Returns the health multiplier of this side's vehicles; 1 is the designed health.
    virtual float GetVehicleHealthFactor(UnitTeam team) const { return 1; }
    virtual VehicleBase& SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 position);
    /// Drops an allied vehicle by parachute above the local player.
    void DropAllyVehicle(FieldUnit vehicle);
    void SpawnAllyLightGunship();

    /// Called when a soldier or gunner of this team has died.
    virtual void HandleUnitDead(UnitTeam team);
    /// Called when a gunner, vehicle or giant has died. Calls `HandleUnitDead` for gunners.
    virtual void HandleFieldUnitDead(FieldUnit unit, UnitTeam team);
    /// Called once for each enemy who has died. Adds the kill to the lifetime kills of all players.
    virtual void CountKill() { Reward(PlainKill); }
    int EnemyUnitKilled() const { return m_EnemyUnitKilled; }

    /// Index of a team in arrays that contain one element for the allies and one for the enemies.
    static size_t IndexOf(UnitTeam team) { return team == UnitTeam::Enemy ? 1 : 0; }

private:
    void CreateFlags();

    std::vector<Ref<CapturePoint>> m_CapturePoints;
    int m_EnemyUnitKilled = 0;    // soldiers and gunners
};
}
