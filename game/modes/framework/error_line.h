#pragma once

#include "engine/interface/label.h"

namespace Korvane {
/// One line on the display that says why something didn't work. The scene of a mode that sells things has one.
class ErrorLine : public Component {
public:
    static void Show(const std::string& text, float seconds = 3);

private:
    void OnCreate() override;
    Routine CoHide(float seconds);

    inline static Ref<ErrorLine> s_Instance;
    Ref<Label> m_Text;
    RoutineHandle m_CoHide;
};
}
