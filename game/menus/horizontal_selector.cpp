#include "game/menus/horizontal_selector.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"

namespace Korvane::CustomUI {
void HorizontalSelector::OnStart()
{
    m_PreviousButton->OnClick().Add(this, &HorizontalSelector::MovePrevious);
    m_NextButton->OnClick().Add(this, &HorizontalSelector::MoveNext);
    UpdateData();
}

/// Goes to the next entry (`step` 1) or the previous one (-1). At either end, stays at the entry there or, with `m_CircularLoop`, continues
/// at the other end.
void HorizontalSelector::Move(int step)
{
    if (!m_Data.empty()) {
        const int last = static_cast<int>(m_Data.size()) - 1;
        m_Index += step;
        if (m_Index < 0)
            m_Index = m_CircularLoop ? last : 0;
        else if (m_Index > last)
            m_Index = m_CircularLoop ? 0 : last;
        const auto [key, value] = m_Data[static_cast<size_t>(m_Index)];    // copied, because a listener may change the list
        m_OnChanged.Raise(key, value, m_Index);                            // also if the entry has stayed the same
    }
    UpdateData();    // shows the new entry
}

void HorizontalSelector::SetIndex(int index)
{
    m_Index = index;
    UpdateData();
}

void HorizontalSelector::SetIndexByKey(const std::string& key)
{
    const auto found = std::find_if(m_Data.begin(), m_Data.end(), [&](const auto& entry) { return entry.key == key; });
    SetIndex(found == m_Data.end() ? m_Index : static_cast<int>(found - m_Data.begin()));
}

/// Changes the text of all entries with this key.
void HorizontalSelector::SetValue(const std::string& key, const std::string& value)
{
    for (size_t i = 0; i < m_Data.size(); ++i) {
        if (m_Data[i].key != key)
            continue;
        m_Data[i].value = value;
        const bool isShown = static_cast<int>(i) == m_Index;
        if (isShown)
            UpdateData();
    }
}

void HorizontalSelector::Add(std::string key, std::string value, bool update)
{
    m_Data.push_back({std::move(key), std::move(value)});
    if (update)
        UpdateData();
}

void HorizontalSelector::RemoveAll()
{
    m_Data.clear();
    SetIndex(0);
}

void HorizontalSelector::UpdateData() const
{
    const auto index = static_cast<size_t>(m_Index);
    m_DataText->SetText(index < m_Data.size() ? m_Data[index].value : "");    // entries may have been removed
}
}
