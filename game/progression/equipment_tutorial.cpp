#include "game/progression/equipment_tutorial.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/player_data_manager.h"

namespace Korvane::View {
namespace {
using Texts = decltype(I18N::LanguageScheme::equipmentView);

constexpr std::array<std::string Texts::*, 2> Pages[] = {
    {&Texts::TutorialPerk1Info1, &Texts::TutorialPerk1Info2},
    {&Texts::TutorialPerk2Info1},
    {&Texts::TutorialWeapon1Info1, &Texts::TutorialWeapon1Info2},
    {&Texts::TutorialWeapon2Info1, &Texts::TutorialWeapon2Info2},
    {&Texts::TutorialWeapon3Info1},
    {&Texts::TutorialEquipmentInfo1},
    {&Texts::TutorialCharacterGadgetInfo1},
};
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
    if (std::exchange(PlayerDataManager::SavedData().TutorialEquipmentPlayed, true))
        return;
    PlayerDataManager::Instance().Save();
    ShowPage(0);
}

void EquipmentTutorial::UpdateTexts()
{
    if (IsOpen())
        ShowPage(m_Page);
}

void EquipmentTutorial::ShowPage(size_t page)
{
    m_Page = page;
    m_Container->SetActive(page < std::size(Pages));
    if (page >= std::size(Pages))
        return;
    const auto& texts = LanguageManager::Data().equipmentView;
    std::string info;
    for (const auto text : Pages[page]) {
        if (text)
            info += (info.empty() ? "" : "\n\n") + texts.*text;
    }
    m_InfoText->SetText(info);
    m_NextButton->Caption()->SetText((page + 1 < std::size(Pages) ? texts.TutorialNext : texts.TutorialFinish) + " >>");
    m_PointAt(page);
}
}
