#include "game/menus/rooms/level_limit.h"

#include "engine/core/enum_name.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/menus/rooms/room_view.h"
#include "game/progression/loadout.h"

namespace Korvane {
std::vector<PerkType> LevelLimit::FindPerksWithLevel(int minLevel)
{
    auto perks = EnumValues<PerkType>();
    std::erase_if(perks, [&](PerkType perk) { return PlayerDataManager::SavedData().GetPerkData(perk).level < minLevel; });
    return perks;
}

int LevelLimit::GetBestPerkLevel()
{
    int bestLevel = 0;
    for (const auto perk : EnumValues<PerkType>())
        bestLevel = std::max(bestLevel, PlayerDataManager::SavedData().GetPerkData(perk).level);
    return bestLevel;
}

/// If the active perk is below this level, activates the first perk that has at least this level. Changes nothing if there is none.
void LevelLimit::ActivateQualifiedPerk(int minLevel)
{
    const auto perks = FindPerksWithLevel(minLevel);
    if (perks.empty() || PlayerDataManager::ActivePerk().level >= minLevel)
        return;
    const PerkType perk = perks.front();
    GlobalData::ActivePerk = perk;
    PrefsData::CachedPerk.Set(perk);    // for the next start of the game
    // Removes a grenade that the new perk can't use, and adds the gear that only this perk has.
    View::Loadout::CorrectPerkGear(PlayerDataManager::SavedData().GetPerkEquipment(perk));
    View::PublishPlayerProperties();    // sends the new perk
}
}
