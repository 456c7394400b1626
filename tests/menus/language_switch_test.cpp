#include "engine/interface/label.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/kinds/modes.h"
#include "tests/frame/start_test.h"

#include <set>

using namespace Korvane;

namespace {
class LanguageSwitchTest : public StartTest {
protected:
    /// Returns all texts of the menus, each with the names of its screen and its control before it.
    std::set<std::string> ReadScreens()
    {
        std::set<std::string> written;
        for (const auto& view : Scenes::FindAll<View::ViewBase>()) {
            GlobalData::GameMode = GameMode::Bodycount;    // some screens need a chosen mode
            View::ViewManager::HidePopup();
            View::ViewManager::SwitchView(*view);
            Advance(0.5f);
            for (const auto& text : view->m_ViewObject->AllInChildren<Label>()) {
                if (text->Object().IsActive())
                    written.insert(std::string(view->ClassName()) + " " + text->Object().Name() + ": " + text->Text());
            }
        }
        return written;
    }
};
}

TEST_F(LanguageSwitchTest, ReturnTwiceChoosesALanguageAndGoesOn)
{
    View::ViewManager::HidePopup();    // the daily reward
    Tap(Key::Down);
    Tap(Key::Return);
    EXPECT_EQ(Scenes::ActiveName(), "Start");
    Tap(Key::Return);
    Advance(1);
    EXPECT_NE(Scenes::ActiveName(), "Start");
    EXPECT_EQ(GlobalData::GameMode, GameMode::Tutorial);
}

TEST_F(LanguageSwitchTest, NothingStaysInTheOldLanguage)
{
    const auto english = ReadScreens();
    LanguageManager::Instance().SetLanguage(I18N::Language::German);
    const auto followed = ReadScreens();
    Random::Seed(1);    // draws the same limited offer
    Restart();
    ReachMenu();
    const auto german = ReadScreens();
    for (const auto& text : followed)
        EXPECT_TRUE(!english.contains(text) || german.contains(text)) << text;
}
