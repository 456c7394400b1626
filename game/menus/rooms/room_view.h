#pragma once

#include "engine/core/event.h"
#include "game/menus/view_base.h"

class Label;

namespace Korvane::View {
/// Shows a message in a dialog, with the sound of an error.
void ShowError(std::string message);

/// Sends the current properties of the local player to the other players, such as the equipment, the color and whether the player is ready.
void PublishPlayerProperties();

/// If the last battle was interrupted because its host left or the connection was lost, shows the reason in a dialog, but only once.
void ShowDisconnectReason();

/// Covers a screen while the player has to wait, and says for what.
struct LoadingOverlay {
    Ref<SceneObject> Sheet;
    Ref<Label> Text;

    void Show(const std::string& text) const;
    void Hide() const { Sheet->SetActive(false); }
    bool IsShown() const { return Sheet->IsSelfActive(); }
};

/// Base of the screens that handle events of `RoomClient`. While `m_HandlesRoomEvents` is false, they ignore these events.
class RoomView : public ViewBase {
protected:
    /// Adds a method as a listener that is skipped while `m_HandlesRoomEvents` is false. Called once for each event, in `OnInitialized`.
    template <class View, class... Args>
    void Subscribe(Event<Args...>& event, void (View::*method)(Args...))
    {
        event.Add(this, [this, method](Args... args) {
            if (m_HandlesRoomEvents)
                (static_cast<View*>(this)->*method)(args...);
        });
    }

    bool m_HandlesRoomEvents = false;
};
}
