#pragma once

#include "game/frame/game_settings.h"
#include "game/frame/player_records.h"

namespace Korvane {
/// How a season looks and speaks in the menus.
struct Season {
    GameEventType Type;
    const GameSettings::GameEvent& Event;
    const char* Music;
    const char* TopBarColor;
    const std::string *Title, *BonusEXPTitle, *BonusEXP, *CosmeticBonus, *BattleBonus, *FreeGift, *TakeGift;

    /// The one of the world date, or null.
    static const Season* Current();
    /// "Dec 18 - Dec 25", in the year of the world date.
    std::string GetEventDateText() const;
    /// In percent.
    int BonusPercent() const { return static_cast<int>(Event.EventBonusEXP * 100); }
};
}
