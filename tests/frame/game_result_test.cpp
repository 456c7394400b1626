#include "engine/input/input.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/platform/ads_service.h"
#include "game/characters/player_perk.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/global_data.h"
#include "game/frame/toast.h"
#include "game/kinds/content.h"
#include "game/kinds/modes.h"
#include "game/menus/ability_shop.h"
#include "game/menus/game_result.h"
#include "game/menus/game_result_ability_view.h"
#include "game/online/multiplayer_manager.h"
#include "tests/frame/frame_test.h"

using namespace Korvane;

namespace {
class GameResultTest : public FrameTest {
protected:
    GameResultTest() : FrameTest("Loading")
    {
        GlobalData::ActivePerk = PerkType::Rifleman;
        GlobalData::GameMode = GameMode::Onslaught;
        PlayerDataManager::Instance().Migrate();    // completes the new profile, as the main menu does
        AdsService::Use(std::make_unique<TrialAds>());
    }
    void Open(GameResultData result)
    {
        GlobalData::GameResultData = std::move(result);
        Scenes::Load("GameResult");
        Frames(2);
    }
    static Scene::GameResult& Result() { return *Scenes::Find<Scene::GameResult>(); }
    static bool IsShown(const Ref<Button>& button) { return button->Object().IsActive(); }
};

// clang-format off
/// Enough EXP for two levels of a new perk, and a little more.
const GameResultData TwoLevels{.GameMode = GameMode::Onslaught, .Difficulty = Difficulty::Hard, .Kills = 30, .RewardCash = 60, .ExtraCash = 40,
                               .RewardEXP = 290, .ExtraEXP = 20, .PerkType = PerkType::Rifleman, .PerkEXP = 10, .PlayTime = 3725.5f,
                               .UnlockedContent = {Content::ExtremeDifficulty, Content::GameModeTermination}};
// clang-format on
}

TEST_F(GameResultTest, ItTellsTheMatchAndRaisesThePerk)
{
    Open(TwoLevels);
    EXPECT_FALSE(GlobalData::GameResultData);
    EXPECT_FALSE(IsShown(Result().m_ExitButton));
    Advance(13);
    EXPECT_EQ(Result().m_DetailText1->Text(),
              "Game Mode: Onslaught\nDifficulty: <color=#EA431C>Hard</color>\nKills: 30\nBlown to pieces: 0\nTime: 1h 2min 5s\n");
    EXPECT_EQ(Result().m_PerkLevelText->Text(), "Rifleman Lv2");
    EXPECT_EQ(Result().m_UnlockedText->Text(), "Unlocked: Extreme difficulty\nUnlocked: Termination mode");
    EXPECT_EQ(Result().m_LevelupRewardCashText->Text(), "Cash +60$");    // 20 for the first level, 40 for the second
    EXPECT_TRUE(IsShown(Result().m_ExitButton));
    EXPECT_TRUE(IsShown(Result().m_ReplayButton));
}

TEST_F(GameResultTest, HoldingTheButtonTriplesThePace)
{
    Open(TwoLevels);    // showing this result takes eleven seconds
    Input::AddEvent({.What = InputEvent::Kind::KeyDown, .KeyCode = Key::Space});
    Advance(4);
    EXPECT_TRUE(IsShown(Result().m_ExitButton));
    Frames(2);
    EXPECT_FLOAT_EQ(Time::Scale(), 1);    // although the key is still down
}

TEST_F(GameResultTest, EscapeClosesThePanelsAndThenTheScreen)
{
    const auto escape = [this] {
        Input::AddEvent({.What = InputEvent::Kind::KeyDown, .KeyCode = Key::Escape});
        Input::AddEvent({.What = InputEvent::Kind::KeyUp, .KeyCode = Key::Escape});
        Frames(2);
    };
    Open(TwoLevels);
    escape();
    EXPECT_EQ(Scenes::ActiveName(), "GameResult");    // the result is still being shown
    Advance(13);
    Result().m_GameResultAbilityView->Show();
    escape();
    EXPECT_FALSE(IsShown(Result().m_LevelupRewardAcceptButton));
    EXPECT_TRUE(IsShown(Result().m_GameResultAbilityView->m_ExitButton));
    escape();
    EXPECT_FALSE(IsShown(Result().m_GameResultAbilityView->m_ExitButton));
    escape();
    EXPECT_NE(Scenes::ActiveName(), "GameResult");
}

/// In a room, the host can load the next match while a guest still looks at the result. Its music must have its full volume then.
TEST_F(GameResultTest, TheNextMatchHasItsMusicWhateverItInterrupts)
{
    const GameResultData privilege{.GameMode = GameMode::Onslaught,
                                   .RewardEXP = 10'000'000,
                                   .PerkType = PerkType::Rifleman,
                                   .PerkLevel = GameSettings::MaxPerkLevel - 1,
                                   .PerkTier = GameSettings::MaxTierLevel,
                                   .UnlockedContent = {}};
    for (const float seconds : {7.0f, 10.0f}) {    // during the jingle of a new level, and while the privilege is announced
        Open(privilege);
        Advance(seconds);
        EXPECT_LT(AudioManager::GetMusicVolume(), 0.6f) << "after " << seconds << " seconds";
        Scenes::Load("Loading");
        Frames(2);
        EXPECT_NEAR(AudioManager::GetMusicVolume(), 1, 0.01f) << "after " << seconds << " seconds";
    }
}

TEST_F(GameResultTest, ReturnGoesOnWithAndWithoutAnArrowBefore)
{
    for (const auto mode : {GameMode::Onslaught, GameMode::Tutorial}) {
        for (const bool usesArrow : {false, true}) {
            Open({.GameMode = mode, .RewardCash = 60, .UnlockedContent = {}});
            Advance(10);
            ASSERT_TRUE(IsShown(Result().m_AdsButton));
            if (usesArrow)
                Tap(Key::Right);
            Tap(Key::Return);
            if (mode == GameMode::Tutorial)
                EXPECT_NE(Scenes::ActiveName(), "GameResult") << usesArrow;
            else
                EXPECT_TRUE(IsShown(Result().m_GameResultAbilityView->m_PlayButton)) << usesArrow;
        }
    }
}

TEST_F(GameResultTest, AFilmPaysOnce)
{
    Open({.GameMode = GameMode::Onslaught, .RewardCash = 60, .ExtraCash = 40, .UnlockedContent = {}});
    Advance(10);
    ASSERT_TRUE(IsShown(Result().m_AdsButton));
    const int rate = Result().m_AdsButton->Caption()->Text().back() - '0';
    const int before = Data().cash;

    auto& film = static_cast<TrialAds&>(AdsService::Current()).m_Result;
    const auto watched = film;
    film = {AdsService::Outcome::NotShown, "NO_FILL", "No fill"};
    Result().m_AdsButton->Click();
    Frames(3);
    EXPECT_TRUE(Dialog::HasActiveDialog());
    EXPECT_FALSE(Toast::IsShown());    // the dialog says it already
    Dialog::CloseAll();

    film = watched;
    for (int i = 0; i < 2; ++i) {
        Result().m_AdsButton->Click();
        Frames(3);
    }
    EXPECT_EQ(Data().cash, before + 100 * rate);
    EXPECT_EQ(Data().Analytics.WatchRewardIncreaseAds, 1);
}

TEST_F(GameResultTest, WithoutAResultItLeadsToTheMenu)
{
    GlobalData::GameResultData.reset();
    Scenes::Load("GameResult");
    Advance(3);
    EXPECT_EQ(Scenes::ActiveName(), "Start");
}

TEST_F(GameResultTest, HelpsAreSoldAndTakenBack)
{
    Data().cash = 100;
    PlayerDataManager::ActivePerk() = {PerkType::Rifleman, 10, 0, 0};
    EXPECT_EQ(AbilityShop::GetAbilityCost(100), 300);
    EXPECT_EQ(Ability::CreateAbilityTable(GameMode::PublicEnemy).size(), 1u);
    Open({.GameMode = GameMode::Onslaught, .UnlockedContent = {}});
    auto& view = *Result().m_GameResultAbilityView;
    view.Show();
    const auto buttons = view.m_AbilityShop->m_AbilityListTransform->AllInChildren<Button>();
    ASSERT_EQ(buttons.size(), 18u);    // one for cash and one for gold for each of the nine abilities
    buttons[0]->Click();
    EXPECT_EQ(Data().cash, 70);
    EXPECT_TRUE(Data().HasAbility(AbilityType::ExtraAmmo));
    buttons[2]->Click();    // costs 75, more than is left
    EXPECT_EQ(Data().cash, 70);

    const auto answer = view.m_AbilityShop->AskBeforeLeaving();
    Advance(0.3f);
    Dialog::Instance().m_Confirm.Ok->Click();
    Frames(2);
    EXPECT_TRUE(answer.Value());
    EXPECT_EQ(Data().cash, 100);
    EXPECT_TRUE(Data().abilities.empty());
}

TEST_F(GameResultTest, NoHelpIsSoldForALesson)
{
    GlobalData::GameMode = GameMode::StealthTutorial;
    Open({.GameMode = GameMode::StealthTutorial, .UnlockedContent = {}});
    Advance(10);
    Result().m_ReplayButton->Click();
    Frames(2);
    EXPECT_EQ(Scenes::ActiveName(), "Loading");
}

TEST_F(GameResultTest, APerkKeepsItsNewLevelWhenTheMatchIsPlayedAgain)
{
    Multiplayer::MultiplayerManager::SwitchToOfflineRoom();
    PlayerDataManager::ActivePerk().level = 7;    // reached in the match that has just ended
    Open({.GameMode = GameMode::Onslaught, .UnlockedContent = {}});
    Result().m_GameResultAbilityView->m_PlayButton->Click();
    EXPECT_EQ(PlayerPerk::OfTeam().front().level, 7);    // the bonuses for the whole team depend on it
}
