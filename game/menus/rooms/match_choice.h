#pragma once

#include "engine/scene/component.h"
#include "game/online/room_rules.h"

class Button;

namespace Korvane {
namespace CustomUI {
class HorizontalSelector;
}
namespace View {
class ViewBase;
}

/// What is fought in a room, and by how many: chosen when it is made, and by its host later on.
class MatchChoice : public Component {
public:
    // Set by the screen.
    Ref<CustomUI::HorizontalSelector> m_MaxPlayersSelector, m_GameModeSelector, m_DifficultySelector;
    Ref<Button> m_GameModeSelectButton;

    /// `view` makes room while the player looks at all the modes.
    void Initialize(View::ViewBase& view);
    void Show(const Multiplayer::RoomRules& rules) const;
    void WriteTo(Multiplayer::RoomRules& rules) const;

private:
    void UpdateTexts() const;
    void PickMode(View::ViewBase& view) const;
};
}
