#include "game/menus/color_picker.h"

#include "engine/interface/button.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/menus/preview_character.h"
#include "game/online/player_properties.h"

namespace Korvane {
void ColorPicker::Initialize()
{
    if (m_ToggleButton)
        m_ToggleButton->OnClick().Add(this, &ColorPicker::Toggle);
    for (const auto color : GameSettings::PlayerColors) {
        const auto& swatch = m_Swatches[color] = m_AddColor(color);
        swatch.Button->OnClick().Add(this, [this, color] { Choose(color); });
    }
}

void ColorPicker::Toggle()
{
    AudioManager::PlayClickSound();
    m_Container->SetActive(!IsShown());
    if (IsShown())
        Mark(PrefsData::ColorChosen.Get() ? PlayerDataManager::SavedData().playerColor : Multiplayer::OwnColor());
    else
        m_OnClosed.Raise();
}

void ColorPicker::Mark(std::string_view worn) const
{
    for (const auto& [color, swatch] : m_Swatches)
        swatch.CheckMark->SetActive(color == worn);
}

void ColorPicker::Choose(std::string_view color)
{
    PlayerDataManager::SavedData().playerColor = color;
    PrefsData::ColorChosen.Set(true);
    PlayerDataManager::Instance().Save();
    m_PreviewCharacter->UpdateColor(color);
    AudioManager::PlaySoundOneShot(Sound("SpraySound"));
    Mark(color);
}
}
