#pragma once

#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "engine/room/room_info.h"

#include <map>

namespace Korvane {
/// Shows the name, the perk and the distance of another player in the room. It follows that player's character. If the character is out of
/// view, the indicator stays at the edge of the screen.
class PlayerIndicator : public Component {
public:
    // Set in `content/screens/battle_display.cpp`.
    Ref<Area> m_VisiblePart;    // parent of the icon and the texts; shown above the character's head
    Ref<Image> m_PerkIcon;
    Ref<Label> m_PlayerName, m_PerkInfo, m_Distance;
    Ref<Animator> m_QuickChatDisplay;

    void SetPlayer(const RoomPlayer& player) const;
    /// Moves the indicator to the character at this position in the world.
    void Follow(Vec2 characterPosition) const;
    /// Moves visible indicators sideways so that they don't cover each other. The keys are the x positions of the characters.
    static void PreventOverlap(const std::multimap<float, Ref<PlayerIndicator>>& indicatorsByX);
    /// Shows a text above the indicator for a moment.
    void ShowMessage(const std::string& text) const;

private:
    void PlaceVisiblePart(Vec2 characterPosition) const;
    void UpdateDistance(Vec2 characterPosition) const;
};
}
