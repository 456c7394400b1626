#include "game/modes/stronghold/stronghold_shops.h"

#include "engine/core/text_format.h"
#include "engine/drawing/world_label.h"
#include "engine/physics/collider.h"
#include "game/ai/air_drop.h"
#include "game/characters/timed_recovery.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/modes/stronghold/stronghold.h"
#include "game/modes/stronghold/stronghold_base.h"
#include "game/player/interactor.h"

namespace Korvane {
namespace {
constexpr float DropHeight = 20;    // units above the landing place; a bought building appears there with its parachute
}

void StrongholdShop::OnCreate()
{
    ReceiveOnMaster("HandlePurchaseFromMaster", &StrongholdShop::HandlePurchaseFromMaster, FromUsersOf(*this));
}

std::string StrongholdShop::GetShopText() const
{
    const auto& texts = LanguageManager::Data().game;
    const std::string& offer = texts.*m_Offer;
    return FormatText("{0}\n<color=#008EFF>({1} {2})</color>", offer, Cost(), texts.Resources);
}

std::string StrongholdShop::GetRefusalReason() const
{
    return Stronghold::Instance().Resources() >= Cost() ? "" : LanguageManager::Data().game.NotEnoughResources;
}

void StrongholdShop::OnInteract()
{
    AudioManager::PlayPurchasedSound();
    Send("HandlePurchaseFromMaster", To::Master);
}

void StrongholdShop::HandlePurchaseFromMaster()
{
    if (IsSold())
        return;
    const bool isPaid = Stronghold::Instance().TrySpend(Cost());
    if (isPaid)
        Deliver();
}

void StrongholdBuildingShop::OnCreate()
{
    StrongholdShop::OnCreate();
    m_Site = Get<BuildingSite>();
}

/// Closes and hides the shop while its building exists. On the master, also updates the repair icon.
void StrongholdBuildingShop::OnFrame()
{
    StrongholdShop::OnFrame();
    Get<Collider>()->SetEnabled(!IsSold());    // the zone in which a player can buy the building
    m_Tag->SetVisible(!IsSold());
    if (!IsMaster())
        return;
    // On a machine that has only just become the master, the building has no `AutoHeal`.
    const auto autoHeal = IsSold() ? m_Site->Construction()->Get<AutoHeal>() : nullptr;
    m_Site->SetRepairing(autoHeal && autoHeal->IsRecovering());
}

/// Creates the building that the players have bought: at the shop, or with a parachute above `m_TurretPosition`.
void StrongholdBuildingShop::Deliver()
{
    auto& forces = Stronghold::Instance().Forces();
    const bool hasParachute = m_TurretPosition.has_value();
    const Vec2 position = hasParachute ? *m_TurretPosition + Vec2{0, DropHeight} : Object().Position();
    auto& building = m_CreateBuilding(forces, position);
    if (hasParachute) {
        const auto drop = building.Get<AirDrop>();
        drop->SetAirDrop();    // opens the parachute
        drop->SetAirDropTargetPosition(*m_TurretPosition);
    }
    constexpr bool FacesLeft = false;
    m_Site->SetConstruction(building, FacesLeft);    // closes the shop until the building is destroyed
}

StrongholdBaseUnlockShop::StrongholdBaseUnlockShop() : StrongholdShop(&Texts::Unlock) {}

std::string StrongholdBaseUnlockShop::GetTagText() const
{
    const auto& texts = LanguageManager::Data().game;
    return texts.BaseLocked + "\n" + FormatText(texts.ResourcesToUnlock, Cost());
}

bool StrongholdBaseUnlockShop::IsSold() const { return m_Base->IsUnlocked(); }

/// Removes the shop on each machine as soon as the base is unlocked there.
void StrongholdBaseUnlockShop::OnFrame()
{
    StrongholdShop::OnFrame();
    if (IsSold())
        Object().Destroy();
}

void StrongholdBaseUnlockShop::Deliver()
{
    m_Base->Unlock();
    Stronghold::Instance().MoveFront(m_NextEnemySpawnPoint, m_NextAllyDefaultTarget);
}
}
