#include "game/modes/defense/shop.h"

#include "engine/drawing/world_label.h"
#include "game/frame/audio_manager.h"
#include "game/modes/framework/error_line.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr Color AvailableColor = Color::Hex(0xeef3f7), UnavailableColor = Color::Hex(0xcdd6dd);
constexpr std::string_view PriceColor = "#008EFF", UnavailablePriceColor = "#FF9086";

/// Changes the color of the price in the text of an offer, to show that the player can't buy it.
std::string MarkUnavailable(std::string offer)
{
    const auto colorPosition = offer.find(PriceColor);
    if (colorPosition != std::string::npos)
        offer.replace(colorPosition, PriceColor.size(), UnavailablePriceColor);
    return offer;
}
}

void Shop::OnFrame()
{
    if (!m_Tag || !PlayerController::Instance())
        return;
    const bool isAvailable = CanInteract();
    m_Tag->SetText(isAvailable ? GetTagText() : MarkUnavailable(GetTagText()));
    m_Tag->SetTint(isAvailable ? AvailableColor : UnavailableColor);
}

void Shop::OnInteractFailure()
{
    AudioManager::PlayErrorSound();
    ErrorLine::Show(GetRefusalReason());
}
}
