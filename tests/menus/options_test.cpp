#include "engine/drawing/window.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/interface/slider.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/social_manager.h"
#include "game/menus/game_data_page.h"
#include "game/menus/horizontal_selector.h"
#include "game/menus/options_view.h"
#include "game/menus/top_bar_view.h"
#include "game/progression/data_conflict_resolution_view.h"
#include "tests/frame/start_test.h"

using namespace Korvane;
using namespace Korvane::View;

namespace {
class OptionsTest : public StartTest {
protected:
    OptionsTest() { Open(); }

    void Open()
    {
        ViewManager::HidePopup();
        TopBar().m_OptionsButton->Click();
        Frames(2);
    }
    static OptionsView& Options() { return ViewManager::Find<OptionsView>(); }
    static TopBarView& TopBar() { return *Scenes::Find<TopBarView>(); }
    static CustomUI::HorizontalSelector& Selector(std::string_view name)
    {
        const auto& options = PlayerOptions();
        const auto found = std::ranges::find(options, name, &PlayerOption::Name);
        return *Options().m_Selectors[static_cast<size_t>(found - options.begin())];
    }

    // The player's account.
    void WaitForCloud()
    {
        for (int i = 0; i < 20; ++i) {
            Files::Flush();
            Frames(1);
        }
    }
    void PressSignIn()
    {
        Options().m_GameDataPage->m_SocialAuthenticationButton->Click();
        WaitForCloud();
    }
    void Answer(bool confirms)
    {
        ASSERT_TRUE(Dialog::HasActiveDialog());
        auto& box = Dialog::Instance().m_Confirm;
        (confirms ? box.Ok : box.Close)->Click();
        WaitForCloud();
    }
    /// Signs in to an account that has this profile in the cloud.
    void SignInAgain(PlayerData inCloud)
    {
        SocialManager::SignOut();
        SocialManager::ResetAutoSignIn();
        GamesService::Current().SignIn(true);
        Frames(2);
        PutIntoCloud(std::move(inCloud));
        SocialManager::SignOut();
        PressSignIn();
    }
};
}

TEST_F(OptionsTest, EachOptionActsAtOnceAndIsThereAfterARestart)
{
    std::vector<int> chosen;
    for (size_t i = 0; i < PlayerOptions().size(); ++i) {
        const auto& option = PlayerOptions()[i];
        const int next = (option.Get() + 1) % static_cast<int>(option.Values.size());
        Options().m_Selectors[i]->MoveNext();
        EXPECT_EQ(option.Get(), next) << option.Name;
        chosen.push_back(next);
    }
    EXPECT_FLOAT_EQ(Time::PhysicsStep(), 0.04f);    // the step of the lowest physics quality, which follows the highest one
    Options().m_MusicVolumeSlider->SetValue(0);

    StartAgain();
    Open();
    for (size_t i = 0; i < PlayerOptions().size(); ++i) {
        EXPECT_EQ(PlayerOptions()[i].Get(), chosen[i]) << PlayerOptions()[i].Name;
        EXPECT_EQ(Options().m_Selectors[i]->Index(), chosen[i]) << PlayerOptions()[i].Name;
        EXPECT_NE(Options().m_Selectors[i]->m_DataText->Text(), "") << PlayerOptions()[i].Name;
    }
    EXPECT_NEAR(Options().m_MusicVolumeSlider->Value(), 0, 0.001f);
}

TEST_F(OptionsTest, TheVolumeOfEffectsLeavesThatOfTheMusic)
{
    Options().m_MusicVolumeSlider->SetValue(0.8f);
    AudioManager::SetMusicVolume(0.3f);    // as a victory does
    Options().m_SFXVolumeSlider->SetValue(0.5f);
    AudioManager::Load();
    EXPECT_NEAR(AudioManager::GetMusicVolume(), 0.8f, 0.01f);
}

TEST_F(OptionsTest, WhatAKeyChangesMeanwhileIsShown)
{
    Window::SetFullScreen(!Window::IsFullScreenChosen());
    Frames(1);
    EXPECT_EQ(Selector("FullScreen").Index(), int{Window::IsFullScreenChosen()});
}

TEST_F(OptionsTest, OnlyWhatBelongsToTheWayOfMovingIsShown)
{
    const auto shows = [](const char* name) { return Selector(name).Object().IsSelfActive(); };
    EXPECT_FALSE(shows("JoystickCrouchControl"));
    EXPECT_TRUE(shows("EvasiveJumpDetectSpeed"));
    Selector("MovementControl").MoveNext();
    EXPECT_TRUE(shows("JoystickCrouchControl"));
    EXPECT_FALSE(shows("EvasiveJumpDetectSpeed"));
}

TEST_F(OptionsTest, OpensOnItsFirstPageAndLeadsBack)
{
    Options().m_TypeSelector->MoveNext();
    EXPECT_TRUE(Options().m_Pages[1]->IsActive());
    Options().Escape();
    EXPECT_EQ(ViewManager::CurrentView()->ClassName(), "MainView");
    Open();
    EXPECT_TRUE(Options().m_Pages[0]->IsActive());
    EXPECT_FALSE(Options().m_Pages[1]->IsActive());
}

TEST_F(OptionsTest, AnotherAccountChangesNothingBeforeThePlayerHasAnswered)
{
    Data().cash = 7000;
    PlayerDataManager::Instance().Save();
    PlayerData other;
    other.LoginID = "somebody else";
    other.cash = 9;
    SignInAgain(other);
    EXPECT_EQ(Data().cash, 7000);
    Answer(false);
    EXPECT_FALSE(SocialManager::Authenticated());
    EXPECT_EQ(Data().cash, 7000);
    Restart();    // loads what was saved on the disk
    EXPECT_EQ(Data().cash, 7000);
    ReachMenu();

    Open();
    SocialManager::SignOut();
    PressSignIn();
    Answer(true);
    EXPECT_EQ(Data().cash, 9);
    EXPECT_EQ(Data().LoginID, GamesService::Current().UserId());
    EXPECT_TRUE(Data().HasPerk(PerkType::HeavyWeapon));    // content that is newer than the profile is added
}

TEST_F(OptionsTest, WhoHasOnlyStartedTheGameSinceIsAskedNothing)
{
    const PlayerData copy = Data();
    ++Data().TotalGameLaunched;
    Data().totalPlayTime += 60;
    SignInAgain(copy);
    EXPECT_FALSE(Scenes::Find<DataConflictResolutionView>()->IsShown());
    EXPECT_TRUE(SocialManager::Authenticated());
}

TEST_F(OptionsTest, ThePlayerSettlesAConflictOfHisOwnProfiles)
{
    PlayerData copy = Data();
    copy.cash = 9;
    Data().cash = 7000;
    SignInAgain(copy);
    const auto popup = Scenes::Find<DataConflictResolutionView>();
    EXPECT_TRUE(popup->IsShown());
    ViewManager::HandleEscape();
    EXPECT_TRUE(popup->IsShown());

    popup->m_UseCloudDataButton->Click();
    Frames(20);
    Answer(false);
    EXPECT_EQ(Data().cash, 7000);
    popup->m_UseLocalDataButton->Click();
    Frames(20);
    Answer(true);
    EXPECT_FALSE(popup->IsShown());
    EXPECT_EQ(InCloud()->cash, 7000);
}
