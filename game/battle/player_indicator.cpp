#include "game/battle/player_indicator.h"

#include "engine/core/screen.h"
#include "engine/core/text_format.h"
#include "engine/drawing/world_label.h"
#include "engine/interface/area.h"
#include "game/characters/player_perk.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/language_manager.h"
#include "game/online/names.h"
#include "game/player/player_camera_controller.h"

#include <ranges>

namespace Korvane {
namespace {
constexpr float MinDistanceToEdge = 190;    // screen units from the middle of an indicator to each edge of the screen
constexpr float GapBelowFeet = 0.25f;       // world units from the character's feet down to the position of the indicator
constexpr float HeightAboveFeet = 3.25f;    // world units from the character's feet up to `m_VisiblePart`, above the weapon's name
constexpr float MinShownDistance = 15;      // units; nearer players show no distance
constexpr float MaxShownDistance = 1e9f;    // units; limits the shown number, because another machine may send any position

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

/// Places the indicator below the character's feet and its visible part above the head. If the character is out of view, the indicator
/// stays at the edge of the screen.
void PlayerIndicator::Follow(Vec2 characterPosition) const
{
    const auto camera = PlayerCameraController::Instance().Get<Camera>();
    const Vec2 belowFeet = camera->WorldToScreen(characterPosition - Vec2{0, GapBelowFeet});
    const Vec2 min{MinDistanceToEdge, MinDistanceToEdge};
    const Vec2 max = Screen::Size() - min;
    Object().SetPosition({std::clamp(belowFeet.x, min.x, max.x), std::clamp(belowFeet.y, min.y, max.y)});
    PlaceVisiblePart(characterPosition);
    UpdateDistance(characterPosition);
}

/// Places `m_VisiblePart` above the character's head and the labels there, but not out of the screen.
void PlayerIndicator::PlaceVisiblePart(Vec2 characterPosition) const
{
    const float displayScale = Object().Scale().y;    // the display is scaled down in small windows
    const float displayUnitsPerWorldUnit = ScreenUnitsPerWorldUnit() / displayScale;
    const Vec2 sizeInWorld = m_VisiblePart->Size() / displayUnitsPerWorldUnit;
    const Vec2 placeAboveHead = characterPosition + Vec2{0, HeightAboveFeet};
    const float heightOfLabels = StackedLabel::FindLift(placeAboveHead, sizeInWorld);
    const float heightInWorld = GapBelowFeet + HeightAboveFeet + heightOfLabels;    // from the position of the indicator, below the feet
    const float maxScreenY = Screen::Size().y - MinDistanceToEdge;
    const float maxHeightInDisplay = (maxScreenY - Object().Position().y) / displayScale;
    const float heightInDisplay = std::min(heightInWorld * displayUnitsPerWorldUnit, maxHeightInDisplay);
    m_VisiblePart->SetMotionOffset({0, heightInDisplay});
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
    m_QuickChatDisplay->CrossFade("ShowQuickChatFeedback", Animator::WithinOneFrame);
}
}
