#pragma once

#include "engine/core/event.h"
#include "game/menus/view_base.h"

class Label;

namespace Korvane::View {
/// With the sound of an error, and that of closing.
void Refuse(std::string why);

/// Why the last battle was ended from outside, if it was; once.
void TellForcedEnd();

/// A dark sheet over a screen, with what the player waits for.
struct WaitSheet {
    Ref<SceneObject> Sheet;
    Ref<Label> Text;

    void Show(const std::string& reason) const;
    void Hide() const { Sheet->SetActive(false); }
    bool IsShown() const { return Sheet->IsSelfActive(); }
};

/// A screen that follows what happens in rooms, as long as that is its business.
class RoomView : public ViewBase {
protected:
    /// Once, in `OnInitialized`.
    template <class View, class... Args>
    void Hear(Event<Args...>& event, void (View::*method)(Args...))
    {
        event.Add(this, [this, method](Args... args) {
            if (m_Listens)
                (static_cast<View*>(this)->*method)(args...);
        });
    }

    bool m_Listens = false;
};
}
