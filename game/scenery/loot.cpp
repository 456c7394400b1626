#include "game/scenery/loot.h"

#include "engine/room/network_objects.h"
#include "game/frame/language_manager.h"
#include "game/player/interactor.h"

namespace Korvane::Interaction {
void Loot::OnCreate()
{
    Receive("Take", &Loot::Take, [this](int sender) { return IsInReach(sender, Object().Position()); });
}

std::string Loot::InteractMessage() const { return LanguageManager::Data().Interaction.Collect; }

/// Two friends may reach for it at once.
void Loot::Take()
{
    if (std::exchange(m_IsTaken, true))
        return;
    m_OnLooted.Raise();
    NetworkObjects::Destroy(Object());
}

Loot& LootSpot::GenerateLoot() const { return *NetworkObjects::Create(m_LootName, Object().Position()).Get<Loot>(); }
}
