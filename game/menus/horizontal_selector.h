#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"

#include <string>
#include <vector>

class Button;
class Label;

namespace Korvane::CustomUI {
/// One of the values to choose from.
struct HorizontalSelectorData {
    std::string key;      // for code, such as the name or number of an option's value
    std::string value;    // for the player
};

/// The key, the value and the index.
using HorizontalSelectorEvent = Event<const std::string&, const std::string&, int>;

/// Shows one of several values between two arrows. Only the arrows raise `OnChanged`, and before the new value is shown.
class HorizontalSelector : public Component {
public:
    // Set by the screen.
    Ref<Label> m_LabelText, m_DataText;
    Ref<Button> m_PreviousButton, m_NextButton;
    bool m_CircularLoop = false;
    std::vector<HorizontalSelectorData> m_Data;

    Label& LabelText() const { return *m_LabelText; }
    int Index() const { return m_Index; }
    HorizontalSelectorEvent& OnChanged() { return m_OnChanged; }

    void MovePrevious() { Move(-1); }
    void MoveNext() { Move(1); }
    void SetIndex(int index);
    /// The index stays if no entry has this key.
    void SetIndexByKey(const std::string& key);
    /// A new text for every entry with this key.
    void SetValue(const std::string& key, const std::string& value);

    void Add(std::string key, std::string value, bool update);
    /// The old text stays until `UpdateData`.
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
