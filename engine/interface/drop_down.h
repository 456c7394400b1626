#pragma once

#include "engine/core/event.h"
#include "engine/drawing/drawing.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"

/// Shows one of several options, and all of them in a list over everything else while it is open. The chosen one stands in
/// the children "Chosen/Caption" and "Chosen/Icon". The child "List" is a clear sheet that closes it, with the rows in
/// "List/Rows".
class DropDown : public Component, public PointerTarget {
public:
    struct Option {
        std::string Text;
        Drawing Icon{};
    };

    const std::vector<Option>& Options() const { return m_Options; }
    /// The index stays, as far as there is an option for it.
    void SetOptions(std::vector<Option> options);
    int Index() const { return m_Index; }
    /// Raises `OnChanged` if it is another.
    void SetIndex(int index);
    void SetSilently(int index);
    Event<int>& OnChanged() { return m_OnChanged; }

    bool IsOpen() const;
    void Open();
    void Close();

    /// Adds a row to the list: an object with a button, and the children "Caption" and "Icon".
    std::function<SceneObject&(SceneObject& rows)> m_MakeRow;

private:
    void OnCreate() override;
    void OnDisable() override { Close(); }
    void OnPointerUp(const Pointer& pointer) override;
    SceneObject& List() const { return Object().Child("List"); }
    void PlaceRows();
    static void Show(SceneObject& on, const Option& option);

    std::vector<Option> m_Options;
    int m_Index = 0;
    Event<int> m_OnChanged;
};
