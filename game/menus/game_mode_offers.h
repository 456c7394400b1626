#pragma once

#include "game/frame/language_scheme.h"
#include "game/frame/playable_content.h"
#include "game/kinds/game_mode.h"

#include <optional>
#include <span>

namespace Korvane {
/// Modes of one kind share a tab.
enum class GameModeType : uint8_t { Classic = 0, Objective, Tarvex, Stealth, Zombie, Others };

/// What the player may say about the length of a match.
enum class LengthChoice : uint8_t { Fixed, StandardOrInfinite, LengthAndSpeed };

/// How the menus offer a mode.
struct GameModeOffer {
    GameMode Mode;
    GameModeType Type;
    LengthChoice Length;
    std::string decltype(I18N::LanguageScheme::gameModeView)::* Description;
    std::optional<Content> Needs{};        // what opens it; else it is open from the start
    GameMode OpenedBy = GameMode::None;    // where the player earns that
};

/// In the order of the screen.
std::span<const GameModeOffer> GameModeOffers();
const GameModeOffer& OfferOf(GameMode mode);
}
