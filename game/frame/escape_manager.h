#pragma once

#include "game/frame/singletons.h"

namespace Korvane {
/// Who hears the back key before whom: what lies on top first.
enum class EscapeOrder : int { Console, Dialog, Film, View, Panel, Chat, Lesson, Match };

/// Gives each press of the back key to one receiver.
class EscapeManager : public PersistentManager<EscapeManager> {
public:
    /// The press closes it if it is open; else the next one is asked. As long as the owner lives.
    static void Register(const Component& owner, EscapeOrder order, std::function<bool()> isOpen, std::function<void()> close);
    /// For a moment nobody hears it: the press that began or ended a pause doesn't do the next thing, too.
    static void Rest();

private:
    struct Receiver {
        Ref<const Component> Owner;
        EscapeOrder Order;
        std::function<bool()> IsOpen;
        std::function<void()> Close;
    };

    void OnFrame() override;

    inline static double s_RestsUntil = 0;              // in real seconds
    inline static std::vector<Receiver> s_Receivers;    // in their order; some come before the manager
};
}
