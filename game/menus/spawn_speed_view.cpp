#include "game/menus/spawn_speed_view.h"

#include "engine/core/enum_name.h"
#include "engine/core/text_format.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_scheme.h"
#include "game/kinds/content.h"
#include "game/menus/choice_card.h"
#include "game/menus/view_manager.h"
#include "game/progression/equipment_view.h"

namespace Korvane::View {
namespace {
using Texts = decltype(LanguageScheme::SpawnSpeedView);

struct Choice {
    GameSpawnSpeed Value;
    std::string Texts::* Name;
    std::string Texts::* Description;
    std::optional<Content> RequiredContent{};
};
/// Clearing a match of one speed unlocks the next.
constexpr Choice Choices[] = {
    {GameSpawnSpeed::Normal, &Texts::Normal, &Texts::NormalDescription},
    {GameSpawnSpeed::Fast, &Texts::Fast, &Texts::FastDescription, Content::GameSpawnSpeedFast},
    {GameSpawnSpeed::SuperFast, &Texts::SuperFast, &Texts::SuperFastDescription, Content::GameSpawnSpeedSuperFast},
};
}

void SpawnSpeedView::OnInitialized()
{
    for (const auto& choice : Choices) {
        // The choice is locked until the player has unlocked `RequiredContent`.
        AddChoice(EnumName(choice.Value), choice.RequiredContent, [value = choice.Value] {
            GlobalData::GameSpawnSpeed = value;
            AudioManager::PlayClickSound();
            ViewManager::SwitchTo<EquipmentView>();
        });
    }
}

void SpawnSpeedView::OnLanguageChanged(const LanguageScheme& texts)
{
    const auto& speeds = texts.SpawnSpeedView;
    std::string previousName;    // each speed is unlocked by a victory at the previous one; the first speed is never locked
    for (size_t i = 0; i < m_Cards.size(); ++i) {
        const std::string& name = speeds.*(Choices[i].Name);
        const std::string& description = speeds.*(Choices[i].Description);
        m_Cards[i]->SetTexts(name, description, FormatText(speeds.ClearToUnlock, previousName));
        previousName = name;
    }
}

void SpawnSpeedView::OnShow()
{
    ChoiceView::OnShow();
    GlobalData::GameSpawnSpeed = GameSpawnSpeed::Normal;
    SetDefaultCard(EnumName(GlobalData::GameSpawnSpeed));
}
}
