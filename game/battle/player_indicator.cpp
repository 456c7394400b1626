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
constexpr float BorderSize = 190;        // screen units that stay free at each edge
constexpr float Below = 0.25f;           // units
constexpr float SignHeight = 3.35f;      // units above that: his bars are lower, and the rounds over the heads beside him
constexpr float FarDistance = 15;        // units from which it is told
constexpr float FarthestNamed = 1e9f;    // units; another machine may put its player anywhere
}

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

void PlayerIndicator::Follow(Vec2 character) const
{
    const auto& camera = PlayerCameraController::Instance();
    const Vec2 place = camera.Get<Camera>()->WorldToScreen(character - Vec2{0, Below});
    const Vec2 edge{BorderSize, BorderSize}, farEdge = Screen::Size() - edge;
    Object().SetPosition({std::clamp(place.x, edge.x, farEdge.x), std::clamp(place.y, edge.y, farEdge.y)});
    // Above his bars, and above the price of the stall where he stands. Who stands high up has it lower, in the picture.
    const float scale = Object().Scale().y;    // less in a narrow window
    const float unit = (camera.Get<Camera>()->WorldToScreen({0, 1}).y - camera.Get<Camera>()->WorldToScreen({}).y) / scale;
    const float lift = SignHeight + KeptClear::FindLift(character + Vec2{0, SignHeight - Below}, m_Sign->Size() / unit);
    m_Sign->SetMotionMove({0, std::min(lift * unit, (farEdge.y - Object().Position().y) / scale)});
    const float distance = Distance(camera.Object().Position(), character);
    m_Distance->Object().SetActive(distance > FarDistance);
    m_Distance->SetText(FormatText("{0}m", static_cast<int>(std::min(FarthestNamed, distance))));
}

void PlayerIndicator::KeepApart(const std::multimap<float, Ref<PlayerIndicator>>& shown)
{
    const auto moveTo = [](const PlayerIndicator& mark, float x) {
        const Vec2 place = mark.Object().Position();
        mark.Object().SetPosition({x, place.y});
        return x;
    };
    float least = BorderSize, most = Screen::Width() - BorderSize;
    for (const auto& [x, mark] : shown)
        least = moveTo(*mark, std::max(mark->Object().Position().x, least)) + mark->Get<Area>()->Size().x;
    for (const auto& [x, mark] : shown | std::views::reverse)
        most = moveTo(*mark, std::min(mark->Object().Position().x, most)) - mark->Get<Area>()->Size().x;
}

void PlayerIndicator::Say(const std::string& text) const
{
    m_QuickChatDisplay->GetInChildren<Label>()->SetText(text);
    m_QuickChatDisplay->Object().SetActive(true);
    m_QuickChatDisplay->CrossFade("ShowQuickChatFeedback", InGameUIManager::FadeSeconds);
}
}
