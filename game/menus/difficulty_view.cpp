#include "game/menus/difficulty_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/image.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/mode_table.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/scene_loader.h"
#include "game/frame/utils.h"
#include "game/kinds/content.h"
#include "game/menus/choice_card.h"
#include "game/menus/game_length_view.h"
#include "game/menus/view_manager.h"
#include "game/progression/equipment_view.h"

namespace Korvane::View {
namespace {
using Texts = decltype(LanguageScheme::difficultyView);

struct Choice {
    Difficulty Value;
    std::string Texts::* Description;
    std::optional<Content> RequiredContent{};
};
/// From the easiest to the hardest. Clearing a match of one difficulty unlocks the next.
constexpr Choice Choices[] = {
    {Difficulty::Easy, &Texts::easyDescription},
    {Difficulty::Normal, &Texts::normalDescription, Content::NormalDifficulty},
    {Difficulty::Hard, &Texts::hardDescription, Content::HardDifficulty},
    {Difficulty::Extreme, &Texts::extremeDescription, Content::ExtremeDifficulty},
    {Difficulty::Nightmare, &Texts::nightmareDescription, Content::NightmareDifficulty},
    {Difficulty::UltraNightmare, &Texts::UltraNightmareDescription, Content::UltraNightmareDifficulty},
    {Difficulty::HellsHighway, &Texts::HellsHighwayDescription, Content::HellsHighwayDifficulty},
};
}

void DifficultyView::OnInitialized()
{
    for (const auto& choice : Choices) {
        AddChoice(EnumName(choice.Value), choice.RequiredContent, [this, value = choice.Value] {
            GlobalData::Difficulty = value;
            SwitchToNextView();
        });
        const auto& addedCard = m_Cards.back();
        addedCard->m_Stripe->SetTint(ColorUtil::HexToColor(SceneLoader::GetDifficultyTextColor(choice.Value)));
    }
}

void DifficultyView::OnLanguageChanged(const LanguageScheme& texts)
{
    std::string previousName;    // each difficulty is unlocked by a victory at the previous one; the first one is never locked
    for (size_t i = 0; i < m_Cards.size(); ++i) {
        const auto& choice = Choices[i];    // the cards have the same order
        const std::string name = LanguageManager::GetDifficultyName(choice.Value);
        const std::string& description = texts.difficultyView.*(choice.Description);
        m_Cards[i]->SetTexts(name, description, FormatText(texts.difficultyView.difficultyLocked, previousName));
        previousName = name;
    }
}

void DifficultyView::OnShow()
{
    ChoiceView::OnShow();
    SetDefaultCard(EnumName(GlobalData::Difficulty));    // the difficulty of the last match
}

/// Opens `GameLengthView` if the mode has several lengths and the player has unlocked this choice, otherwise `EquipmentView`.
void DifficultyView::SwitchToNextView()
{
    AudioManager::PlayClickSound();
    const bool hasLengthChoice = FactsOf(GlobalData::GameMode).Length != LengthChoice::Fixed;
    if (hasLengthChoice && PlayerDataManager::SavedData().playableContent.IsUnlocked(Content::GameLength))
        ViewManager::SwitchTo<GameLengthView>();
    else
        ViewManager::SwitchTo<EquipmentView>();
}
}
