#pragma once

#include "engine/scene/component.h"

class Button;

namespace Korvane {
/// Asks the player to review the game in the store: with a button, and with a dialog that appears once, after some matches.
class ReviewRequest : public Component {
public:
    Ref<Button> m_ReviewButton;    // set in `content/screens`

    /// Shows the button if the player hasn't used it yet. After enough matches, also opens the dialog, but only once. Called when the
    /// profile has been loaded.
    void Initialize();

private:
    void Ask();
    void OpenStorePage();
};
}
