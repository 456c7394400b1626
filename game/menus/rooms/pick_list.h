#pragma once

#include "engine/scene/component.h"

#include <optional>

class Button;

namespace Korvane {
/// A list of rows. The player selects one of them by clicking it.
class PickList : public Component {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_Rows;
    std::function<Ref<Button>(const std::string& text)> m_AddRow;
    std::function<void(Button& button, bool isChosen)> m_SetHighlighted;

    void Clear();
    void Add(const std::string& text);
    /// Index of the selected row in the order of adding; empty if no row is selected.
    std::optional<size_t> SelectedIndex() const { return m_SelectedIndex; }

private:
    void Select(size_t index);

    std::vector<Ref<Button>> m_Buttons;
    std::optional<size_t> m_SelectedIndex;
};
}
