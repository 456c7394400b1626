#pragma once

#include "game/frame/achievement_manager.h"
#include "game/frame/playable_content.h"
#include "game/kinds/ability_type.h"
#include "game/kinds/game_mode.h"

namespace Korvane {
/// Modes of one kind share a tab.
enum class GameModeType : uint8_t { Classic = 0, Objective, Tarvex, Stealth, Zombie, Others };

/// What the player may say about the length of a match.
enum class LengthChoice : uint8_t { Fixed, StandardOrInfinite, LengthAndSpeed };

/// In what a mode differs from most.
enum class ModeTrait : uint8_t {
    Lesson,             // helps and daily missions wait for a real match
    Practice,           // it knows no difficulty, and the player brings the ammunition that his weapons have
    PlayersReturn,      // it isn't lost because nobody stands any more
    Undead,             // its kills count as those of zombies
    Paced,              // who clears it may choose how fast enemies come, and how many
    Ranked,             // it has leaderboards
    HandsOutWeapons,    // those of the player's loadout stay at home
};

/// Some values of an enumeration.
template <class Value>
class SetOf {
public:
    template <std::same_as<Value>... Values>
    constexpr SetOf(Values... values) : m_Bits((0u | ... | (1u << static_cast<int>(values))))
    {
    }
    constexpr bool Has(Value value) const { return (m_Bits >> static_cast<int>(value) & 1) != 0; }

private:
    uint32_t m_Bits;
};

struct ModePay {
    int ClearCash = 0, ClearEXP = 0;    // of a match of standard length
    float KillCash = 0, KillEXP = 0;    // for each
};

/// All that is known of a mode before it is played: one row is one mode.
struct ModeFacts {
    GameMode Mode{};
    GameModeType Tab{};
    LengthChoice Length{};
    const std::string* Name{};
    const std::string* Description{};
    GameMode OpenedBy{};                    // a match of it opens this one
    const char* Place{};                    // where it is fought, in `content/places/`
    const char* Music{};                    // one of its variants, if it has any; null: the mode plays its own when it is time
    std::optional<Achievement> Honour{};    // of who clears it
    SetOf<AbilityType> UselessHelps{};      // they would change nothing
    const std::string* Mission{};           // announced when it begins; null: it needs no words
    ModePay Pays{};
    SetOf<ModeTrait> Traits{};
    int SoulChance = 20;    // percent, of the possessed at Halloween

    bool Is(ModeTrait trait) const { return Traits.Has(trait); }
};

/// In the order of the menus, which is also that in which a match opens the next.
std::span<const ModeFacts> Modes();
/// None for what isn't a mode: trials have none.
const ModeFacts* FindFacts(GameMode mode);
/// What isn't a mode is an error.
const ModeFacts& FactsOf(GameMode mode);
/// What isn't a mode has none.
bool HasTrait(GameMode mode, ModeTrait trait);
/// What the profile keeps of a mode that must be earned; nothing for the others.
std::optional<Content> LockOf(GameMode mode);
}
