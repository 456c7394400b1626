#include "game/modes/defense/shop.h"

#include "engine/drawing/world_label.h"
#include "game/frame/audio_manager.h"
#include "game/modes/framework/error_line.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr Color Offered = Color::Hex(0xeef3f7), Refused = Color::Hex(0xcdd6dd);
constexpr std::string_view PriceTint = "#008EFF", RefusedPriceTint = "#FF9086";

/// The price turns red while he can't buy it.
std::string Refuse(std::string offer)
{
    if (const auto price = offer.find(PriceTint); price != std::string::npos)
        offer.replace(price, PriceTint.size(), RefusedPriceTint);
    return offer;
}
}

void Shop::OnFrame()
{
    if (!m_Tag || !PlayerController::Instance())
        return;
    const bool isOffered = CanInteract();
    m_Tag->SetText(isOffered ? GetTagText() : Refuse(GetTagText()));
    m_Tag->SetTint(isOffered ? Offered : Refused);
}

void Shop::OnInteractFailure()
{
    AudioManager::PlayErrorSound();
    ErrorLine::Show(GetRefusal());
}
}
