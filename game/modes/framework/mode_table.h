#pragma once

#include "game/frame/achievement_manager.h"
#include "game/frame/language_scheme.h"
#include "game/frame/playable_content.h"
#include "game/kinds/ability_type.h"
#include "game/kinds/game_mode.h"

namespace Korvane {
/// Modes of one kind share a tab.
enum class GameModeType : uint8_t { Classic = 0, Objective, Tarvex, Stealth, Zombie, Others };

/// What the player may say about the length of a match.
enum class LengthChoice : uint8_t { Fixed, StandardOrInfinite, LengthAndSpeed };

/// A set of the helps that can be bought for a battle.
class Helps {
public:
    template <std::same_as<AbilityType>... Types>
    constexpr Helps(Types... helps) : m_Bits((0u | ... | (1u << static_cast<int>(helps))))
    {
    }
    constexpr bool Has(AbilityType help) const { return (m_Bits >> static_cast<int>(help) & 1) != 0; }

private:
    uint32_t m_Bits;
};

/// All that the rest of the game knows of a mode: one row is one mode.
struct ModeFacts {
    GameMode Mode;
    GameModeType Tab;
    LengthChoice Length;
    std::string decltype(I18N::LanguageScheme::gameMode)::* Name;
    std::string decltype(I18N::LanguageScheme::gameModeView)::* Description;
    GameMode OpenedBy;                   // a match of it opens this one
    const char* Place;                   // where it is fought, in `content/places/`
    const char* Music;                   // one of its variants, if it has any; null: the mode plays its own when it is time
    std::optional<Achievement> Honour;   // of who clears it
    Helps UselessHelps;                  // they would change nothing
};

/// In the order of the menus, which is also that in which a match opens the next.
std::span<const ModeFacts> Modes();
/// None for what isn't a mode: trials have none.
const ModeFacts* FindFacts(GameMode mode);
/// What isn't a mode is an error.
const ModeFacts& FactsOf(GameMode mode);
/// What the profile keeps of a mode that must be earned; nothing for the others.
std::optional<Content> LockOf(GameMode mode);
}
