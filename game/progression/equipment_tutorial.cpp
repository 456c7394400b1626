#include "game/progression/equipment_tutorial.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"

namespace Korvane::View {
namespace {
using Texts = decltype(I18N::LanguageScheme::equipmentView);

/// The paragraphs of a page. The second one may be null.
using Page = std::array<std::string Texts::*, 2>;
constexpr Page Pages[] = {
    {&Texts::TutorialPerk1Info1, &Texts::TutorialPerk1Info2},
    {&Texts::TutorialPerk2Info1},
    {&Texts::TutorialWeapon1Info1, &Texts::TutorialWeapon1Info2},
    {&Texts::TutorialWeapon2Info1, &Texts::TutorialWeapon2Info2},
    {&Texts::TutorialWeapon3Info1},
    {&Texts::TutorialEquipmentInfo1},
    {&Texts::TutorialCharacterGadgetInfo1},
};

std::string TextOf(const Page& page)
{
    const auto& texts = LanguageManager::Data().equipmentView;
    const auto [first, second] = page;
    return second ? texts.*first + "\n\n" + texts.*second : texts.*first;
}
}

void EquipmentTutorial::Initialize()
{
    m_Container->SetActive(false);
    m_NextButton->OnClick().Add(this, [this] {
        AudioManager::PlayClickSound();
        ShowPage(m_Page + 1);
    });
}

void EquipmentTutorial::ShowOnce()
{
    auto& profile = PlayerDataManager::SavedData();
    if (profile.TutorialEquipmentPlayed)
        return;
    profile.TutorialEquipmentPlayed = true;
    PlayerDataManager::Instance().Save();
    ShowPage(0);
}

void EquipmentTutorial::UpdateTexts()
{
    if (IsOpen())
        ShowPage(m_Page);
}

/// Shows the page with this index, or closes the tutorial after the last page.
void EquipmentTutorial::ShowPage(size_t page)
{
    m_Page = page;
    const bool isFinished = page >= std::size(Pages);
    m_Container->SetActive(!isFinished);
    if (isFinished)
        return;
    m_InfoText->SetText(TextOf(Pages[page]));
    const bool isLastPage = page + 1 == std::size(Pages);
    const auto& texts = LanguageManager::Data().equipmentView;
    m_NextButton->Caption()->SetText((isLastPage ? texts.TutorialFinish : texts.TutorialNext) + " >>");
    m_PointAt(page);
}
}
