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

/// The controls for a room's number of players, mode and difficulty. The host uses them to create the room, and later in the lobby.
class MatchChoice : public Component {
public:
    // Set in `content/screens`.
    Ref<CustomUI::HorizontalSelector> m_MaxPlayersSelector, m_GameModeSelector, m_DifficultySelector;
    Ref<Button> m_GameModeSelectButton;

    /// `view`: the screen that contains these controls. It is hidden while the player picks a mode in `GameModeView`.
    void Initialize(View::ViewBase& view);
    void Show(const Multiplayer::RoomRules& rules) const;
    void WriteTo(Multiplayer::RoomRules& rules) const;

private:
    void UpdateTexts() const;
    void PickMode(View::ViewBase& view) const;
};
}
