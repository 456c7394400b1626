#pragma once

#include "game/frame/singletons.h"

#include <string>
#include <vector>

namespace Korvane::View {
class CustomLayoutReceiver;
}

/// Moves the controls below its object when the player changes their layout, also while the battle is paused.
class InGameLayoutManager : public BattleManager<InGameLayoutManager> {
public:
    /// Every control with this key takes what is kept.
    void UpdateLayout(const std::string& key);

private:
    void OnStart() override { Start(CoCollect()); }
    Routine CoCollect();

    std::vector<Ref<Korvane::View::CustomLayoutReceiver>> m_Receivers;
};
