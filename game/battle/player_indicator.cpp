#include "game/battle/player_indicator.h"

#include "engine/core/screen.h"
#include "engine/core/text_format.h"
#include "engine/drawing/world_label.h"
#include "engine/interface/area.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/characters/player_perk.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/language_manager.h"
#include "game/online/names.h"
#include "game/player/player_camera_controller.h"

#include <ranges>

namespace Korvane {
namespace {
constexpr float MinDistanceToEdge = 190;      // interface units from the middle of an indicator to each edge of the screen
constexpr float GapBelowCharacter = 0.25f;    // world units from the character's feet down to the indicator
constexpr float VisiblePartOffset = 3.35f;    // world units from the indicator up to `m_VisiblePart`; leaves room for the health bar
constexpr float MinShownDistance = 15;        // units; nearer players show no distance
constexpr float MaxShownDistance = 1e9f;      // units; limits the shown number, because another machine may send any position

float ScreenUnitsPerWorldUnit()
{
    const auto camera = PlayerCameraController::Instance().Get<Camera>();
    return camera->WorldToScreen({0, 1}).y - camera->WorldToScreen({}).y;
}
}

/// Shows the player's name and perk, with its level and tier ("T").
void PlayerIndicator::SetPlayer(const RoomPlayer& player) const
{
    const auto perk = PlayerPerk::Of(player.Number);
    auto info = FormatText("{0} Lv{1}", LanguageManager::GetPerkName(perk.perkType), perk.level);
    if (perk.tier > 0)
        info += FormatText(" | <color=#56FFCF>T{0}</color>", perk.tier);
    m_PerkIcon->SetPicture(SpriteManager::GetPerkIcon(perk.perkType));
    m_PlayerName->SetText(Multiplayer::NameOf(player));
    m_PerkInfo->SetText(info);
}

/// Moves the indicator to the character, or to the edge of the screen if the character is out of view.
void PlayerIndicator::Follow(Vec2 characterPosition) const
{
    const auto camera = PlayerCameraController::Instance().Get<Camera>();
    const Vec2 position = camera->WorldToScreen(characterPosition - Vec2{0, GapBelowCharacter});
    const Vec2 min{MinDistanceToEdge, MinDistanceToEdge};
    const Vec2 max = Screen::Size() - min;
    Object().SetPosition({std::clamp(position.x, min.x, max.x), std::clamp(position.y, min.y, max.y)});
    LiftVisiblePart(characterPosition);    // from below the feet to a place above the head
    UpdateDistance(characterPosition);
}

/// Moves `m_VisiblePart` above the character's health bar and other labels, but not out of the screen. The indicator itself stays a little
/// below the character's feet.
void PlayerIndicator::LiftVisiblePart(Vec2 characterPosition) const
{
    const float displayScale = Object().Scale().y;    // the display is scaled down in small windows
    const float displayUnitsPerWorldUnit = ScreenUnitsPerWorldUnit() / displayScale;
    const Vec2 worldSize = m_VisiblePart->Size() / displayUnitsPerWorldUnit;
    const float heightAboveFeet = VisiblePartOffset - GapBelowCharacter;
    const Vec2 worldPosition = characterPosition + Vec2{0, heightAboveFeet};
    const float heightOfLabels = StackedLabel::FindLift(worldPosition, worldSize);
    const float wantedOffset = (VisiblePartOffset + heightOfLabels) * displayUnitsPerWorldUnit;
    const float maxY = Screen::Size().y - MinDistanceToEdge;
    const float maxOffset = (maxY - Object().Position().y) / displayScale;
    m_VisiblePart->SetMotionOffset({0, std::min(wantedOffset, maxOffset)});
}

void PlayerIndicator::UpdateDistance(Vec2 characterPosition) const
{
    const float distance = Distance(PlayerCameraController::Instance().Object().Position(), characterPosition);
    m_Distance->Object().SetActive(distance > MinShownDistance);
    m_Distance->SetText(FormatText("{0}m", static_cast<int>(std::min(MaxShownDistance, distance))));
}

/// Moves the indicators sideways so that they don't cover each other. `Position()` is the middle of an indicator, and all are equally wide,
/// so their middles must be at least one width apart.
void PlayerIndicator::PreventOverlap(const std::multimap<float, Ref<PlayerIndicator>>& indicatorsByX)
{
    const auto setX = [](const PlayerIndicator& indicator, float x) {
        indicator.Object().SetPosition({x, indicator.Object().Position().y});
    };
    // From left to right, each indicator moves right until it no longer covers its left neighbour.
    float minX = MinDistanceToEdge;
    for (const auto& indicator : indicatorsByX | std::views::values) {
        const float x = std::max(indicator->Object().Position().x, minX);
        setX(*indicator, x);
        minX = x + indicator->Get<Area>()->Size().x;
    }
    // Then, from right to left, those that are beyond the right edge of the screen move back.
    float maxX = Screen::Width() - MinDistanceToEdge;
    for (const auto& indicator : indicatorsByX | std::views::values | std::views::reverse) {
        const float x = std::min(indicator->Object().Position().x, maxX);
        setX(*indicator, x);
        maxX = x - indicator->Get<Area>()->Size().x;
    }
}

void PlayerIndicator::ShowMessage(const std::string& text) const
{
    m_QuickChatDisplay->GetInChildren<Label>()->SetText(text);
    m_QuickChatDisplay->Object().SetActive(true);
    m_QuickChatDisplay->CrossFade("ShowQuickChatFeedback", Animator::NoCrossFade);
}
}
