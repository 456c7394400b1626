#pragma once

#include "engine/core/event.h"
#include "engine/drawing/drawing.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"

/// Shows the chosen one of several options. A touch opens a list of all options.
///
/// It needs these children: "Chosen/Caption" and "Chosen/Icon" show the chosen option. "List" is active while the list is open; a touch on
/// it closes the list. "List/Rows" contains a row for each option.
class DropDown : public Component, public PointerTarget {
public:
    struct Option {
        std::string Text;
        Drawing Icon{};
    };

    const std::vector<Option>& Options() const { return m_Options; }
    /// Replaces the options. The index stays the same, or becomes that of the last option if there are fewer now.
    void SetOptions(std::vector<Option> options);
    int Index() const { return m_Index; }
    /// Raises `OnChanged` if the index changes.
    void SetIndex(int index);
    /// Sets the index without raising `OnChanged`.
    void SetSilently(int index);
    Event<int>& OnChanged() { return m_OnChanged; }

    bool IsOpen() const;
    void Open();
    void Close();

    /// Set by the code that creates the control: adds a row to `rows` and returns it. The row needs a `Button`, and the children
    /// "Caption" and "Icon".
    std::function<SceneObject&(SceneObject& rows)> m_MakeRow;

private:
    void OnCreate() override;
    void OnDisable() override { Close(); }
    void OnPointerUp(const Pointer& pointer) override;
    SceneObject& List() const { return Object().Child("List"); }
    /// Places the list below the control, or above it if there isn't enough room below.
    void PlaceRows();
    static void ShowOption(SceneObject& parent, const Option& option);

    std::vector<Option> m_Options;
    int m_Index = 0;
    Event<int> m_OnChanged;
};
