#include "game/menus/rooms/pick_list.h"

#include "engine/interface/button.h"
#include "game/frame/audio_manager.h"
#include "game/frame/utils.h"

namespace Korvane {
void PickList::Clear()
{
    Utils::RemoveAllChildren(*m_Rows);
    m_Buttons.clear();
    m_SelectedIndex.reset();
}

void PickList::Add(const std::string& text)
{
    const size_t index = m_Buttons.size();
    m_Buttons.push_back(m_AddRow(text));
    m_Buttons.back()->OnClick().Add(this, [this, index] { Select(index); });
    m_SetHighlighted(*m_Buttons.back(), false);
}

void PickList::Select(size_t index)
{
    if (m_SelectedIndex)
        m_SetHighlighted(*m_Buttons[*m_SelectedIndex], false);
    AudioManager::PlayClickSound();
    m_SelectedIndex = index;
    m_SetHighlighted(*m_Buttons[index], true);
}
}
