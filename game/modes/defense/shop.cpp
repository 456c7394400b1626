#include "game/modes/defense/shop.h"

#include "engine/drawing/world_label.h"
#include "game/battle/audio_manager.h"
#include "game/modes/framework/error_line.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr Color Offered = Color::Hex(0xeef3f7), Refused = Color::Hex(0xd5dde3, 0.75f);
}

void Shop::OnFrame()
{
    if (!m_Tag || !PlayerController::Instance())
        return;
    m_Tag->SetText(GetTagText());
    m_Tag->SetTint(CanInteract() ? Offered : Refused);
}

void Shop::OnInteractFailure()
{
    AudioManager::PlayErrorSound();
    ErrorLine::Show(GetRefusal());
}
}
