#pragma once

#include "game/frame/game_settings.h"
#include "game/frame/player_records.h"

namespace Korvane {
/// The music, the color and the texts of a seasonal event in the menus.
struct Season {
    GameEventType Type;
    const GameSettings::GameEvent& Event;
    const char* Music;
    const char* TopBarColor;
    const std::string *Title, *BonusEXPTitle, *BonusEXP, *CosmeticBonus, *BattleBonus, *FreeGift, *TakeGift;

    /// Returns the season at the current world date, or null.
    static const Season* Current();
    /// Returns the first and the last day in the player's language, such as "Dec 18 - Dec 25".
    std::string GetEventDateText() const;
    int BonusEXPPercent() const { return static_cast<int>(Event.EventBonusEXP * 100); }
};
}
