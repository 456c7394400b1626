#pragma once

#include "game/modes/capture/capture_point.h"
#include "game/modes/framework/field_units.h"
#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
/// A battle along a line of flags: the players come from the left and take one after the other. Garrisons stand there from
/// the start; who else comes, and what decides it, is the matter of each mode.
class CaptureMode : public GameModeBase {
public:
    static CaptureMode& Instance() { return *GameModeBase::Instance()->As<CaptureMode>(); }

    // Set by the scene.
    std::vector<Ref<CapturePointCreator>> m_CapturePointCreators;    // from left to right
    Ref<SceneObject> m_AllySpawnPoint;
    Ref<SceneObject> m_EnemySpawnPoint;    // where the enemy comes from if nobody stands against him

    /// One for each marker; none until its flag is raised.
    const std::vector<Ref<CapturePoint>>& CapturePoints() const { return m_CapturePoints; }
    /// By the flag itself.
    void SetCapturePoint(int index, CapturePoint& point) { m_CapturePoints.at(static_cast<size_t>(index)) = point; }
    int CountCapturePoints(CaptureState state) const;

    std::optional<Vec2> GetObjective(Vec2 from) const override;

protected:
    using GameModeBase::GameModeBase;
    void OnAwake() override;
    /// Until all flags stand, for everybody.
    Routine CoPrepare() override;

    /// None if the players hold them all.
    std::optional<Vec2> GetNextFlag() const;
    /// On the master.
    virtual void HandleCapturePoint(CapturePoint& point) = 0;
    void UpdateObjectiveText() const;
    void GiveCaptureScore() const;
    /// On every machine, by "SyncCaptured".
    virtual void SyncCaptured();
    /// For the player at this machine.
    static void DropArmorAndMedikit();

    // The armies, on the master.
    /// Just out of sight of the foremost friend, on the ground; at the end of the field, where all enemies come from.
    virtual Vec2 GetEnemySpawnPosition() const;
    static Ref<BaseCharacterController> GetFurthestAlly();
    /// A neutral garrison fights for the players.
    void SpawnStartingUnits();
    virtual void SpawnStartingSoldier(UnitTeam team, Vec2 place) {}
    virtual void SpawnGunner(UnitTeam team, FieldUnit gunner, Vec2 place);
    /// What he carries and wears.
    virtual void Equip(UnitSpawnData& unit, FieldUnit gunner) const = 0;
    /// How much more a vehicle of this side bears than designed.
    virtual float GetVehicleEndurance(UnitTeam team) const { return 1; }
    virtual VehicleBase& SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 place);
    /// By parachute, above the player at this machine.
    void DropVehicle(FieldUnit vehicle);
    void SpawnAllyLightGunship();

    /// Of soldiers and gunners.
    virtual void HandleUnitDead(UnitTeam team);
    /// Of gunners too, and of vehicles.
    virtual void HandleFieldUnitDead(FieldUnit unit, UnitTeam team);
    /// Of everybody, for the lives of the players.
    virtual void CountKill() { Reward(PlainKill); }
    int EnemyUnitKilled() const { return m_EnemyUnitKilled; }

private:
    void RaiseFlags();

    std::vector<Ref<CapturePoint>> m_CapturePoints;
    int m_EnemyUnitKilled = 0;
};
}
