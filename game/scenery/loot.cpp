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
    if (!std::exchange(m_Destroyed, true))
        Send("TakeRootFromMaster", To::Master);
}

/// Two friends may reach for it at once: the first one's request takes it out of the room, and the second finds nothing.
void Loot::TakeRootFromMaster()
{
    m_Destroyed = true;
    m_OnLooted.Raise(*this);
    NetworkObjects::Destroy(Object());
}

void Loot::OnPooledObjectReturn()
{
    m_Destroyed = true;
    m_OnLooted.RemoveAll();    // the next one is another mission's matter
}

Loot& LootSpot::GenerateLoot() const { return *NetworkObjects::Create(m_LootName, Object().Position(), Object().Rotation()).Get<Loot>(); }
}
