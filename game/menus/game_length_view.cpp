#include "game/menus/game_length_view.h"

#include "engine/core/enum_name.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_scheme.h"
#include "game/frame/mode_table.h"
#include "game/menus/choice_card.h"
#include "game/menus/spawn_speed_view.h"
#include "game/menus/view_manager.h"
#include "game/progression/equipment_view.h"

namespace Korvane::View {
namespace {
using Texts = decltype(LanguageScheme::GameLengthView);

struct Choice {
    GameLength Value;
    std::string Texts::* Name;
    std::string Texts::* Description;
};
constexpr Choice Choices[] = {
    {GameLength::VeryShort, &Texts::VeryShortGame, &Texts::VeryShortGameDescription},
    {GameLength::Short, &Texts::ShortGame, &Texts::ShortGameDescription},
    {GameLength::Standard, &Texts::StandardGame, &Texts::StandardGameDescription},
    {GameLength::Long, &Texts::LongGame, &Texts::LongGameDescription},
    {GameLength::VeryLong, &Texts::VeryLongGame, &Texts::VeryLongGameDescription},
    {GameLength::Infinite, &Texts::InfiniteGame, &Texts::InfiniteGameDescription},
};
}

void GameLengthView::OnInitialized()
{
    constexpr auto AlwaysUnlocked = std::nullopt;
    for (const auto& choice : Choices) {
        AddChoice(EnumName(choice.Value), AlwaysUnlocked, [this, value = choice.Value] {
            GlobalData::GameLength = value;
            SwitchToNextView();
        });
    }
}

void GameLengthView::OnLanguageChanged(const LanguageScheme& texts)
{
    for (size_t i = 0; i < m_Cards.size(); ++i) {
        const std::string& name = texts.GameLengthView.*Choices[i].Name;
        const std::string& description = texts.GameLengthView.*Choices[i].Description;
        m_Cards[i]->SetTexts(name, description);
    }
}

/// Some modes offer only the standard and the infinite length. The others offer all lengths but the infinite one.
void GameLengthView::OnShow()
{
    ChoiceView::OnShow();
    GlobalData::GameLength = GameLength::Standard;
    SetDefaultCard(EnumName(GlobalData::GameLength));
    const bool hasOnlyTwoChoices = FactsOf(GlobalData::GameMode).Length == LengthChoice::StandardOrInfinite;
    for (size_t i = 0; i < m_Cards.size(); ++i) {
        const bool isStandard = Choices[i].Value == GameLength::Standard;
        const bool isInfinite = Choices[i].Value == GameLength::Infinite;
        const bool isOffered = hasOnlyTwoChoices ? isStandard || isInfinite : !isInfinite;
        m_Cards[i]->Object().SetActive(isOffered);
    }
}

void GameLengthView::SwitchToNextView()
{
    AudioManager::PlayClickSound();
    if (FactsOf(GlobalData::GameMode).Length == LengthChoice::LengthAndSpeed)
        ViewManager::SwitchTo<SpawnSpeedView>();
    else
        ViewManager::SwitchTo<EquipmentView>();
}
}
