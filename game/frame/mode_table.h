#pragma once

#include "game/frame/achievement_manager.h"
#include "game/frame/playable_content.h"
#include "game/kinds/ability_type.h"
#include "game/kinds/game_mode.h"

namespace Korvane {
/// The tabs of the screen on which the player chooses a mode.
enum class GameModeType : uint8_t { Classic = 0, Objective, Tarvex, Stealth, Zombie, Others };

/// What the player can choose about the length of a match.
enum class LengthChoice : uint8_t { Fixed, StandardOrInfinite, LengthAndSpeed };

/// Special rules that only some modes have.
enum class ModeTrait : uint8_t {
    Lesson,                     // a tutorial: it uses up no abilities and doesn't count for daily missions
    Practice,                   // it has no difficulty, and players get no additional ammo at the start
    ContinuesWithoutPlayers,    // the match isn't lost when all players are dead
    CountsZombieKills,          // kills count as zombie kills; not all zombie modes have this
    UnlocksLengthAndSpeed,      // clearing it unlocks faster spawning of enemies, and other lengths of a match
    Ranked,                     // it has leaderboards
    HandsOutWeapons,            // players get their weapons in the match and can't bring their own
};

/// A set of enumerators. Their numbers must be below 32.
template <class Value>
class EnumSet {
public:
    template <std::same_as<Value>... Values>
    constexpr EnumSet(Values... values) : m_Bits((0u | ... | (1u << static_cast<int>(values))))
    {
    }
    constexpr bool Has(Value value) const { return (m_Bits >> static_cast<int>(value) & 1) != 0; }

private:
    uint32_t m_Bits;
};

/// The basic rewards of a mode.
struct ModeReward {
    int ClearCash = 0, ClearEXP = 0;    // for clearing a match of standard length
    float KillCash = 0, KillEXP = 0;    // for each kill
};

/// Describes a mode for the menus, the rewards and the start of a match.
struct ModeFacts {
    GameMode Mode{};
    GameModeType Tab{};
    LengthChoice Length{};
    const std::string* Name{};
    const std::string* Description{};
    GameMode UnlockedBy{};                            // a match of the mode `UnlockedBy` unlocks `Mode`, even if the match is lost
    const char* Place{};                              // the surroundings, a name in `content/places/places.cpp`
    const char* Music{};                              // a sound, or a set of which a random one plays; null: the mode starts its own music
    std::optional<Achievement> ClearAchievement{};    // for clearing the mode
    EnumSet<AbilityType> UselessAbilities{};          // aren't offered, since they have no effect in this mode
    const std::string* Mission{};                     // shown at the start of the match; null if there is nothing to announce
    ModeReward Reward{};
    EnumSet<ModeTrait> Traits{};
    int SoulChance = 20;    // chance, in percent, that an enemy drops a soul during the Halloween event

    bool Is(ModeTrait trait) const { return Traits.Has(trait); }
};

/// Returns all modes in the order of the menus. If a match could unlock several modes, it unlocks the first locked one.
std::span<const ModeFacts> Modes();
/// Returns null for `GameMode::None` and unknown values.
const ModeFacts* FindModeFacts(GameMode mode);
/// Throws an `Error` for `GameMode::None` and unknown values.
const ModeFacts& FactsOf(GameMode mode);
/// Returns false for `GameMode::None` and unknown values.
bool HasTrait(GameMode mode, ModeTrait trait);
/// Returns the entry of `PlayableContent` that says whether the mode is unlocked; nullopt if the mode is never locked.
std::optional<Content> RequiredContentOf(GameMode mode);
}
