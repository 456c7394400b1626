#include "game/menus/rooms/pick_list.h"

#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/utils.h"

namespace Korvane {
namespace {
constexpr Color Ground = Color::Hex(0xEEEEEE), Words = Color::Hex(0x444444);
constexpr Color PickedGround = Color::Hex(0x009FFF), PickedWords = Color::Hex(0xFFFFFF);
}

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
    Mark(place, false);
}

void PickList::Pick(size_t place)
{
    if (m_Picked)
        Mark(*m_Picked, false);
    AudioManager::PlayClickSound();
    m_Picked = place;
    Mark(place, true);
}

void PickList::Mark(size_t place, bool isPicked) const
{
    m_Buttons[place]->Background()->SetTint(isPicked ? PickedGround : Ground);
    m_Buttons[place]->Caption()->SetTint(isPicked ? PickedWords : Words);
}
}
