#pragma once

#include "game/frame/singletons.h"

/// Who hears the back key before whom: what lies on top first.
enum class EscapeOrder : int { Console, Dialog, Film, View, Panel, Chat, Lesson, Match };

/// Gives each press of the back key to one receiver.
class EscapeManager : public PersistentManager<EscapeManager> {
public:
    /// `handle` returns whether it took the press. It is asked as long as its owner lives.
    static void Register(const Component& owner, EscapeOrder order, std::function<bool()> handle);
    /// For a moment nobody hears it: the press that began or ended a pause doesn't do the next thing, too.
    static void Rest();

private:
    struct Receiver {
        Ref<const Component> Owner;
        EscapeOrder Order;
        std::function<bool()> Handle;
    };

    void OnFrame() override;

    inline static double s_RestsUntil = 0;              // in real seconds
    inline static std::vector<Receiver> s_Receivers;    // in their order; some come before the manager
};
