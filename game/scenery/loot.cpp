#include "game/scenery/loot.h"

#include "engine/room/network_objects.h"
#include "game/frame/language_manager.h"
#include "game/player/interactor.h"

namespace Korvane::Interaction {
void Loot::OnCreate() { ReceiveOnMaster("TakeRootFromMaster", &Loot::TakeRootFromMaster, FromUsersOf(*this)); }

std::string Loot::InteractMessage() const
{
    const auto& texts = LanguageManager::Data().Interaction;
    switch (m_LootType) {
    case LootType::AmmoBox: return texts.TakeAmmo;
    case LootType::Medkit: return texts.TakeMed;
    case LootType::ArmorHelmet: return texts.TakeHelmet;
    case LootType::ArmorVest: return texts.TakeArmor;
    default: return texts.Collect;
    }
}

void Loot::OnInteract()
{
    if (m_Destroyed)
        return;
    m_Destroyed = true;    // prevents a second request until the master has destroyed the object
    Send("TakeRootFromMaster", To::Master);
}

/// Runs on the master when a player takes the loot ("Root" stands for loot). If two players take it at the same time, the first request
/// destroys the object, and the second one has no effect.
void Loot::TakeRootFromMaster()
{
    m_Destroyed = true;
    m_OnLooted.Raise(*this);
    NetworkObjects::Destroy(Object());
}

void Loot::OnPooledObjectReturn()
{
    m_Destroyed = true;        // until the pool uses the object again
    m_OnLooted.RemoveAll();    // the object may come back from the pool as other loot, which gets its own listeners
}

Loot& LootSpot::GenerateLoot() const { return *NetworkObjects::Create(m_LootName, Object().Position(), Object().Rotation()).Get<Loot>(); }
}
