#pragma once

#include "game/frame/singletons.h"

namespace Korvane {
/// The order in which receivers get the back key: the frontmost on the screen first.
enum class EscapeOrder : int { Console, Dialog, Overlay, View, Panel, Chat, Lesson, Match };

/// Hands each press of the back key (Escape) to one receiver, which then closes.
class EscapeManager : public PersistentManager<EscapeManager> {
public:
    /// Registers a receiver as long as `owner` exists. A press of the back key calls `close` of the first receiver, in the order
    /// of `EscapeOrder`, whose `isOpen` returns true.
    static void Register(const Component& owner, EscapeOrder order, std::function<bool()> isOpen, std::function<void()> close);
    /// Ignores the back key for a moment, so that the press that has started or ended a pause doesn't close anything else.
    static void IgnoreBriefly();

private:
    struct Receiver {
        Ref<const Component> Owner;
        EscapeOrder Order;
        std::function<bool()> IsOpen;
        std::function<void()> Close;
    };

    void OnFrame() override;

    inline static double s_IgnoredUntil = 0;            // the back key does nothing before this `Time::RealNow`
    inline static std::vector<Receiver> s_Receivers;    // sorted by `Order`; static: some components register before the manager exists
};
}
