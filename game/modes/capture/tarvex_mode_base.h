#pragma once

#include "game/modes/capture/capture_mode.h"
#include "game/modes/capture/war_shop_items.h"

namespace Korvane {
/// Base class of `FrontLine` and `FrontLineZ`, battles between two armies that get new soldiers without end. Both armies become stronger
/// during the match. The enemy's army does so when it loses a flag, and after it has sent a number of soldiers. The players' army does so
/// when the host buys upgrades in the war shop, paid with strategy points from flags and kills.
class TarvexModeBase : public CaptureMode {
public:
    Ref<SceneObject> m_CloseAirSupportSpawnPoint;    // set by the scene

    /// Returns the start of the level until the battle begins, then the position of the captured flag that is nearest to the local player.
    Vec2 GetPlayerSpawnPoint(int playerID) const override;
    /// Adds the health and the armor that were bought in the war shop.
    PlayerKit DescribePlayer() const override;

protected:
    using CaptureMode::CaptureMode;

    void OnAwake() override;
    void OnGameStart() override;
    void HandleCapturePoint(CapturePoint& point) override;
    /// Called on the master when the players have captured a flag, but not for the last one, which ends the match.
    virtual void OnAllyCapturePointCapture() = 0;

    // The armies. Only the master calls these functions.

    /// Spawns a soldier or zombie of this team. `SpawnUnit` calls it.
    virtual BaseCharacterController& SpawnUnitConcrete(UnitTeam team, Vec2 position) = 0;
    /// Returns the spawn data of a soldier. The values depend on the current levels of the team's army.
    /// `toughnessFactor` multiplies health and armor.
    UnitSpawnData DescribeSoldier(UnitTeam team, Vec2 position, float toughnessFactor = 1) const;
    BaseCharacterController& SpawnUnit(UnitTeam team, Vec2 position);
    void SpawnStartingSoldier(UnitTeam team, Vec2 position) override { SpawnUnit(team, position); }
    VehicleBase& SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 position) override;
    void HandleUnitDead(UnitTeam team) override;
    void HandleFieldUnitDead(FieldUnit unit, UnitTeam team) override;

    /// The weapons of soldiers: one list for each weapon level of their army.
    std::vector<std::vector<Equipment>> m_Weapons;

private:
    // tarvex_mode_base.cpp
    Routine CoGiveCapturePointBonus();
    Routine CoSpawnUnits(UnitTeam team);
    static void IncreaseEnemyLevels();
    void Equip(UnitSpawnData& unit, FieldUnit gunner) const override;
    float GetVehicleHealthFactor(UnitTeam team) const override;

    // war_shop_purchases.cpp
    void HandleWarShopPurchase(WarShopItem item);
    void Deliver(WarShopItem item);
    void IncreasePlayerUpgradeLevel(WarShopItem item);
    void TarvexModeSupply(Vec2 position, WarShopItem item);
    Routine CoLaunchMissiles(const char* missileTemplate, int count, float targetDistance);
    Routine CoSpawnCloseAirSupport();

    bool m_RespawnNearByBase = false;        // true from the beginning of the battle
    int m_AliveUnits[2] = {};                // index: `IndexOf(team)`; only units spawned by `CoSpawnUnits`
    float m_OriginalCabinetReuseTime = 0;    // seconds, before upgrades
};
}
