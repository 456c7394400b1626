#pragma once

#include "game/modes/capture/capture_mode.h"
#include "game/modes/capture/war_shop_items.h"

namespace Korvane {
/// Two armies that never end meet between the flags. The enemy's grows with each flag that he loses and with all whom he
/// sends; the players' grows by what the host buys in the war shop, with the points that flags and kills bring.
class TarvexModeBase : public CaptureMode {
public:
    Ref<SceneObject> m_CloseAirSupportSpawnPoint;    // set by the scene

    /// Once the battle has begun, at the flag of his side that is nearest to where he fell.
    Vec2 GetPlayerSpawnPoint(int playerID) const override;
    /// With the health and armour that the shop has sold.
    PlayerKit DescribePlayer() const override;

protected:
    using CaptureMode::CaptureMode;

    void OnAwake() override;
    void OnGameStart() override;
    void HandleCapturePoint(CapturePoint& point) override;
    /// The battle goes on.
    virtual void OnAllyCapturePointCapture() = 0;

    // The armies, on the master.
    virtual BaseCharacterController& SpawnUnitConcrete(UnitTeam team, Vec2 place) = 0;
    /// As his army makes them now, with this share of its health and armour.
    static UnitSpawnData DescribeSoldier(UnitTeam team, Vec2 place, float toughness = 1);
    BaseCharacterController& SpawnUnit(UnitTeam team, Vec2 place);
    void SpawnStartingSoldier(UnitTeam team, Vec2 place) override { SpawnUnit(team, place); }
    VehicleBase& SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 place) override;
    void HandleUnitDead(UnitTeam team) override;
    void HandleFieldUnitDead(FieldUnit unit, UnitTeam team) override;

    /// What soldiers carry, by their army's weapon level.
    std::vector<std::vector<Equipment>> m_Weapons;

private:
    // tarvex_mode_base.cpp
    Routine CoGiveCapturePointBonus();
    Routine CoSpawnUnits(UnitTeam team);
    static void IncreaseEnemyLevels();
    void Equip(UnitSpawnData& unit, FieldUnit gunner) const override;
    float GetVehicleEndurance(UnitTeam team) const override;

    // war_shop_purchases.cpp
    void HandleWarShopPurchase(WarShopItem item);
    void Deliver(WarShopItem item);
    void IncreasePlayerUpgradeLevel(WarShopItem item);
    void TarvexModeSupply(Vec2 position, WarShopItem item);
    Routine CoLaunchMissiles(const char* name, int count, float distance);
    Routine CoSpawnCloseAirSupport();

    bool m_RespawnNearByBase = false;
    int m_AliveUnits[2] = {};                // allies, enemies: of those whom the routines have sent
    float m_OriginalCabinetReuseTime = 0;    // seconds
};
}
