#pragma once

#include "engine/scene/component.h"

#include <optional>

class Button;

namespace Korvane {
/// Rows of which the player picks one.
class PickList : public Component {
public:
    // Set by the screen.
    Ref<SceneObject> m_Rows;
    std::function<Ref<Button>(const std::string& text)> m_AddRow;
    std::function<void(Button& button, bool isChosen)> m_Mark;

    void Clear();
    void Add(const std::string& text);
    /// The place of the picked row, in the order of adding.
    std::optional<size_t> Picked() const { return m_Picked; }

private:
    void Pick(size_t place);

    std::vector<Ref<Button>> m_Buttons;
    std::optional<size_t> m_Picked;
};
}
