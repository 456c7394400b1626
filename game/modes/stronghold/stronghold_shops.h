#pragma once

#include "game/frame/language_scheme.h"
#include "game/modes/defense/building_site.h"
#include "game/modes/defense/shop.h"

namespace Korvane {
class StrongholdBase;
class StrongholdForces;

/// Paid from the purse that all players share. The master decides: a request that comes too late changes nothing, and whoever
/// made it can try again.
class StrongholdShop : public Shop {
public:
    std::string GetShopText() const override;

protected:
    using Texts = decltype(I18N::LanguageScheme::game);
    explicit StrongholdShop(std::string Texts::* offer) : m_Offer(offer) {}
    void OnCreate() override;

    std::string GetRefusal() const override;
    virtual bool IsSold() const = 0;
    /// It is paid. On the master.
    virtual void Deliver() = 0;

private:
    void OnInteract() override;
    void HandlePurchaseFromMaster();

    std::string Texts::* const m_Offer;
};

/// Sells one structure, and again when that has fallen.
class StrongholdUnitShop : public StrongholdShop {
public:
    using Maker = BaseCharacterController& (*)(StrongholdForces& forces, Vec2 place);
    StrongholdUnitShop(std::string Texts::* offer, Maker make) : StrongholdShop(offer), m_Make(make) {}

    /// Where it is dropped from the air; none: it is built on the spot.
    std::optional<Vec2> m_TurretPosition;

private:
    void OnCreate() override;
    void OnFrame() override;
    bool IsSold() const override { return m_Site->Construction() != nullptr; }
    void Deliver() override;

    const Maker m_Make;
    Ref<BuildingSite> m_Site;
};

/// Stands before a locked base. It goes when the base is bought, and the front moves on.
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
