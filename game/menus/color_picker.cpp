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
        const Swatch swatch = m_AddColor(color);
        swatch.Button->OnClick().Add(this, [this, color] { ApplyColor(color); });
        m_Swatches[color] = swatch;
    }
}

void ColorPicker::Toggle()
{
    AudioManager::PlayClickSound();
    const bool opens = !IsShown();
    m_Container->SetActive(opens);
    if (!opens)
        return;
    // A player who hasn't chosen a color yet gets one from the room. In this case, that color is marked.
    const bool hasChosenColor = PrefsData::ColorChosen.Get();
    ShowCheckMark(hasChosenColor ? PlayerDataManager::SavedData().playerColor : Multiplayer::OwnColor());
}

void ColorPicker::ShowCheckMark(std::string_view currentColor) const
{
    for (const auto& [color, swatch] : m_Swatches)
        swatch.CheckMark->SetActive(color == currentColor);
}

void ColorPicker::ApplyColor(std::string_view color)
{
    PlayerDataManager::SavedData().playerColor = color;
    PrefsData::ColorChosen.Set(true);
    PlayerDataManager::Instance().Save();
    m_OnColorChosen.Raise();
    m_PreviewCharacter->UpdateColor(color);
    AudioManager::PlaySoundOneShot(Sound("SpraySound"));
    ShowCheckMark(color);
}
}
