#pragma once

#include "game/menus/options_base.h"

namespace Korvane::View {
/// The options in a paused battle.
class InGameOptionsView : public OptionsBase {
public:
    Ref<ViewBase> m_PauseView;    // set by the screen

private:
    void SwitchBack() override;
};
}
