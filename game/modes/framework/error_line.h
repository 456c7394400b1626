#pragma once

#include "engine/interface/label.h"
#include "game/frame/singletons.h"

namespace Korvane {
/// One line on the display that says why something didn't work. The scene of a mode that sells things has one.
class ErrorLine : public SceneManager<ErrorLine> {
public:
    static void Show(const std::string& text, float seconds = 3);

private:
    void OnSetUp() override { m_Text = Get<Label>(); }

    Ref<Label> m_Text;
    int m_Hiding = 0;    // the call that ends it
};
}
