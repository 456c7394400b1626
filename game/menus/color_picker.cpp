#include "game/menus/color_picker.h"

#include "engine/interface/button.h"
#include "game/battle/audio_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/menus/preview_character.h"

namespace Korvane {
void ColorPicker::Initialize()
{
    if (m_ToggleButton)
        m_ToggleButton->OnClick().Add(this, &ColorPicker::Toggle);
    for (const auto color : GameSettings::PlayerColors) {
        const auto swatch = m_AddColor(color);
        const bool isWorn = PlayerDataManager::SavedData().playerColor == color;
        swatch.CheckMark->SetActive(isWorn);
        if (isWorn)
            m_CheckMark = swatch.CheckMark;
        swatch.Button->OnClick().Add(this, [this, color, mark = swatch.CheckMark] { Choose(color, mark); });
    }
}

void ColorPicker::Toggle()
{
    AudioManager::PlayClickSound();
    m_Container->SetActive(!IsShown());
    if (!IsShown())
        m_OnClosed.Raise();
}

void ColorPicker::Choose(std::string_view color, const Ref<SceneObject>& checkMark)
{
    PlayerDataManager::SavedData().playerColor = color;
    PrefsData::ColorChosen.Set(true);
    PlayerDataManager::Instance().Save();
    m_PreviewCharacter->UpdateColor(color);
    AudioManager::PlaySoundOneShot(Sound("SpraySound"));
    if (m_CheckMark)
        m_CheckMark->SetActive(false);
    m_CheckMark = checkMark;
    m_CheckMark->SetActive(true);
}
}
