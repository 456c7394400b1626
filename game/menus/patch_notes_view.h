#pragma once

#include "game/menus/view_base.h"

class Button;
class Label;

namespace Korvane::View {
/// What is new in this version. The notes themselves stand on the screen.
class PatchNotesView : public ViewBase {
public:
    // Set by the screen.
    Ref<Button> m_BackButton;
    Ref<Label> m_TitleText;

private:
    void OnInitialized() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;
};
}
