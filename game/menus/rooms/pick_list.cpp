#include "game/menus/rooms/pick_list.h"

#include "engine/interface/button.h"
#include "game/frame/audio_manager.h"
#include "game/frame/utils.h"

namespace Korvane {
void PickList::Clear()
{
    Utils::RemoveAllChildren(*m_Rows);
    m_Buttons.clear();
    m_Picked.reset();
}

void PickList::Add(const std::string& text)
{
    const size_t place = m_Buttons.size();
    m_Buttons.push_back(m_AddRow(text));
    m_Buttons.back()->OnClick().Add(this, [this, place] { Pick(place); });
    m_Mark(*m_Buttons.back(), false);
}

void PickList::Pick(size_t place)
{
    if (m_Picked)
        m_Mark(*m_Buttons[*m_Picked], false);
    AudioManager::PlayClickSound();
    m_Picked = place;
    m_Mark(*m_Buttons[place], true);
}
}
