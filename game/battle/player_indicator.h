#pragma once

#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "engine/room/room_info.h"

#include <map>

namespace Korvane {
/// Marks another player of the room: who he is, and where. It keeps at his feet, or at the edge of the screen towards him,
/// and is read above his bars.
class PlayerIndicator : public Component {
public:
    // Set by the template.
    Ref<Area> m_Sign;    // all that is seen
    Ref<Image> m_PerkIcon;
    Ref<Label> m_PlayerName, m_PerkInfo, m_Distance;
    Ref<Animator> m_QuickChatDisplay;

    void SetPlayer(const RoomPlayer& player) const;
    void Follow(Vec2 character) const;
    /// Those who stand together, or far off on the same side, stay readable. They come by where they stand.
    static void KeepApart(const std::multimap<float, Ref<PlayerIndicator>>& shown);
    /// For a moment.
    void Say(const std::string& text) const;
};
}
