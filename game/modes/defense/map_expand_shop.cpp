#include "game/modes/defense/map_expand_shop.h"

#include "engine/core/text_format.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/language_manager.h"

namespace Korvane::WaveDefenseShop {
namespace {
constexpr float SpawnDistance = 15;    // units from `m_NextSpawnPoint` to the enemies' new spawn point
}

std::string WaveDefenseMapExpandShop::GetShopText() const { return GetOffer(LanguageManager::Data().waveDefenseShop.expand); }
std::string WaveDefenseMapExpandShop::GetTagText() const { return FormatText(LanguageManager::Data().waveDefenseShop.areaLocked, Cost()); }

/// Opens the gate. The enemies who come from its side then spawn behind the next gate.
void WaveDefenseMapExpandShop::Provide()
{
    auto& spawnPoint = InGameUnitManager::Instance().GetSpawnPointByIndex(m_SourceSpawnPoint);
    const float offset = m_LeftDirection ? -SpawnDistance : SpawnDistance;
    spawnPoint.SetPosition({m_NextSpawnPoint + offset, spawnPoint.Position().y});
    NetworkObjects::Destroy(Object());    // removes the gate on all machines
}
}
