#pragma once

#include "engine/interface/label.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// The line of the display that says why the player can't buy something. Only the scenes of modes with a shop contain it.
class ErrorLine : public SceneManager<ErrorLine> {
public:
    static void Show(const std::string& text, float seconds = 3);

private:
    void OnSetUp() override { m_Text = Get<Label>(); }

    Ref<Label> m_Text;
    int m_HideCall = 0;    // for `CancelCall`: the delayed call that hides the text
};
}
