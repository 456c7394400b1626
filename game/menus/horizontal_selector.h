#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"

#include <string>
#include <vector>

class Button;
class Label;

namespace Korvane::CustomUI {
/// One of the values from which the player chooses.
struct HorizontalSelectorData {
    std::string key;      // identifies the value in the code
    std::string value;    // the text that the player sees
};

/// Arguments: the key, the value and the index of the chosen entry.
using HorizontalSelectorEvent = Event<const std::string&, const std::string&, int>;

/// Shows one of several values between two arrow buttons. Only a press of these buttons raises `OnChanged`, before the new value is shown.
class HorizontalSelector : public Component {
public:
    // Set in `content/screens`.
    Ref<Label> m_LabelText, m_DataText;
    Ref<Button> m_PreviousButton, m_NextButton;
    bool m_CircularLoop = false;    // whether the first entry follows the last one
    std::vector<HorizontalSelectorData> m_Data;

    Label& LabelText() const { return *m_LabelText; }
    int Index() const { return m_Index; }
    HorizontalSelectorEvent& OnChanged() { return m_OnChanged; }

    void MovePrevious() { Move(-1); }
    void MoveNext() { Move(1); }
    void SetIndex(int index);
    /// Chooses the entry with this key. If there is none, the chosen entry stays the same.
    void SetIndexByKey(const std::string& key);
    /// Changes the text of all entries with this key.
    void SetValue(const std::string& key, const std::string& value);

    /// `update`: whether to call `UpdateData` afterwards.
    void Add(std::string key, std::string value, bool update = false);
    /// The removed entry's text stays visible until `UpdateData` is called.
    void Remove(int index) { m_Data.erase(m_Data.begin() + index); }
    void RemoveAll();
    /// Shows the current entry.
    void UpdateData() const;

private:
    void OnStart() override;
    void Move(int step);

    int m_Index = 0;
    HorizontalSelectorEvent m_OnChanged;
};
}
