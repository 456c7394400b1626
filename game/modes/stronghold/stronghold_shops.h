#pragma once

#include "game/frame/language_scheme.h"
#include "game/modes/defense/building_site.h"
#include "game/modes/defense/shop.h"

namespace Korvane {
class StrongholdBase;
class StrongholdForces;

/// A shop in the level. Players pay there with the resources that they all share. The machine of the buying player sends a request to the
/// master. The master ignores it if another player was faster or the resources don't suffice any more.
class StrongholdShop : public Shop {
public:
    std::string GetShopText() const override;

protected:
    using Texts = decltype(I18N::LanguageScheme::game);
    explicit StrongholdShop(std::string Texts::* offer) : m_Offer(offer) {}
    void OnCreate() override;

    std::string GetRefusalReason() const override;
    /// Whether the players already have what the shop sells.
    virtual bool IsSold() const = 0;
    /// Called on the master when the players have paid.
    virtual void Deliver() = 0;

private:
    void OnInteract() override;
    void HandlePurchaseFromMaster();

    std::string Texts::* const m_Offer;
};

/// Sells one building. If it is destroyed, the players can buy it again.
class StrongholdBuildingShop : public StrongholdShop {
public:
    using CreateFunction = BaseCharacterController& (*)(StrongholdForces& forces, Vec2 position);
    StrongholdBuildingShop(std::string Texts::* offer, CreateFunction create) : StrongholdShop(offer), m_CreateBuilding(create) {}

    /// Where the building lands by parachute. If null, it is built at the position of the shop.
    std::optional<Vec2> m_TurretPosition;

private:
    void OnCreate() override;
    void OnFrame() override;
    bool IsSold() const override { return m_Site->Construction() != nullptr; }
    void Deliver() override;

    const CreateFunction m_CreateBuilding;
    Ref<BuildingSite> m_Site;
};

/// Sells a locked base and then disappears. The purchase also moves the front towards the enemy.
class StrongholdBaseUnlockShop : public StrongholdShop {
public:
    StrongholdBaseUnlockShop();

    // Set by the scene.
    Ref<StrongholdBase> m_Base;
    Vec2 m_NextEnemySpawnPoint, m_NextAllyDefaultTarget;

private:
    void OnFrame() override;
    std::string GetTagText() const override;
    bool IsSold() const override;
    void Deliver() override;
};
}
