#pragma once

#include "engine/scene/component.h"

class Button;

namespace Korvane {
/// Asks for a review in the store: a button for it, and one question to whoever has played enough.
class ReviewRequest : public Component {
public:
    Ref<Button> m_ReviewButton;    // set by the screen

    /// Once the profile is there. Without a store page nobody is asked.
    void Initialize();

private:
    void Ask();
    void OpenStorePage();
};
}
