#include "engine/input/input.h"
#include "engine/room/room_client.h"
#include "engine/storage/preferences.h"
#include "game/frame/global_data.h"
#include "game/frame/ledgers.h"
#include "game/kinds/content.h"
#include "game/kinds/modes.h"
#include "game/menus/game_mode_view.h"
#include "tests/menus/menu_test.h"

using namespace Korvane;
using namespace Korvane::View;

namespace {
class MatchSetupTest : public MenuTest {
protected:
    /// Restarts the game with this content unlocked, as after matches.
    void StartAgainWith(std::initializer_list<Content> earned)
    {
        for (const auto content : earned)
            Data().playableContent.Unlock(content);
        PlayerDataManager::Instance().Save();
        StartAgain();
    }
    void Choose(GameMode mode)
    {
        Scenes::Find<GameModeView>()->SetGameMode(mode);
        Frames(2);
    }
    /// Buys the cheapest ability for cash. The next ability then takes its place in the list and is bought for gold.
    void BuyTwoAbilities()
    {
        for (const auto* button : {"PlayButton", "BodycountButton", "EasyButton", "NextButton", "PurchaseWithCashButton"})
            Press(button);
        Advance(0.5f);
        Press("PurchaseWithGoldButton");
    }
    static GameModeView& Modes() { return *Scenes::Find<GameModeView>(); }
};
}

TEST_F(MatchSetupTest, EverythingChosenReachesTheMatch)
{
    StartAgainWith({Content::GameLength, Content::HardDifficulty, Content::GameSpawnSpeedFast});
    for (const auto* button : {"PlayButton", "BodycountButton", "HardButton", "LongButton", "FastButton", "NextButton", "PlayButton"})
        Press(button);
    EXPECT_EQ(Scenes::ActiveName(), "Loading");
    EXPECT_EQ(GlobalData::GameMode, GameMode::Bodycount);
    EXPECT_EQ(GlobalData::Difficulty, Difficulty::Hard);
    EXPECT_EQ(GlobalData::GameLength, GameLength::Long);
    EXPECT_EQ(GlobalData::GameSpawnSpeed, GameSpawnSpeed::Fast);
    EXPECT_TRUE(RoomClient::Main().IsOffline());
    EXPECT_TRUE(RoomClient::Main().IsInRoom());
}

TEST_F(MatchSetupTest, ReturnAloneLeadsIntoAMatchLikeTheLast)
{
    Preferences::SetInt("LanguageSelected", 1);    // so that the choice of the language doesn't cover the menu
    StartAgainWith({Content::GameLength, Content::NormalDifficulty});
    GlobalData::Difficulty = Difficulty::Normal;
    for (int steps = 0; steps < 5 && Screen() != "EquipmentView"; ++steps) {
        Input::AddEvent({.What = InputEvent::Kind::KeyDown, .KeyCode = Key::Return});
        Input::AddEvent({.What = InputEvent::Kind::KeyUp, .KeyCode = Key::Return});
        Advance(1);
    }
    EXPECT_EQ(Screen(), "EquipmentView");
    EXPECT_EQ(GlobalData::GameMode, GameMode::Bodycount);
    EXPECT_EQ(GlobalData::Difficulty, Difficulty::Normal);
    EXPECT_EQ(GlobalData::GameLength, GameLength::Standard);
}

TEST_F(MatchSetupTest, WhatIsLockedCannotBeChosen)
{
    Press("PlayButton");
    Press("GunGameButton");
    EXPECT_EQ(Screen(), "GameModeView");
    Press("BodycountButton");
    Press("HellsHighwayButton");
    EXPECT_EQ(Screen(), "DifficultyView");
    EXPECT_EQ(GlobalData::Difficulty, Difficulty::Easy);
}

TEST_F(MatchSetupTest, WhatTheCloudBringsIsOpenAtOnce)
{
    Press("PlayButton");
    Escape();
    Data().playableContent.Unlock(Content::GameModeGunGame);
    Press("PlayButton");
    Press("GunGameButton");
    EXPECT_EQ(Screen(), "DifficultyView");
}

TEST_F(MatchSetupTest, EachModeAsksOnlyForWhatItNeeds)
{
    struct Case {
        GameMode Mode;
        std::vector<const char*> Buttons;
        const char* Before;    // the screen before the equipment, to which Escape returns
    };
    const Case cases[] = {
        {GameMode::Termination, {"EasyButton"}, "DifficultyView"},
        {GameMode::WaveDefense, {"EasyButton", "InfiniteButton"}, "GameLengthView"},
        {GameMode::GunGame, {"EasyButton", "ShortButton", "NormalButton"}, "SpawnSpeedView"},
    };
    StartAgainWith({Content::GameLength});
    for (const auto& [mode, buttons, before] : cases) {
        Choose(mode);
        for (const auto* button : buttons)
            Press(button);
        EXPECT_EQ(Screen(), "EquipmentView") << before;
        Escape();
        EXPECT_EQ(Screen(), before);
    }
    Choose(GameMode::Stronghold);
    Press("EasyButton");
    EXPECT_FALSE(Find("VeryShortButton"));
    Choose(GameMode::Bodycount);
    Press("EasyButton");
    EXPECT_FALSE(Find("InfiniteButton"));
    EXPECT_EQ(GlobalData::GameLength, GameLength::Standard);

    Choose(GameMode::ShootingRange);
    Press("NextButton");
    EXPECT_EQ(Scenes::ActiveName(), "Loading");
}

TEST_F(MatchSetupTest, TheShopIsNoWayAroundTheDifficulty)
{
    GlobalData::Difficulty = Difficulty::HellsHighway;    // as after a match in another player's room
    for (const auto* button : {"PlayButton", "BodycountButton", "ShopButton", "WeaponsButton"})
        Press(button);
    EXPECT_EQ(Screen(), "EquipmentView");
    EXPECT_FALSE(Find("NextButton"));
    Escape();
    Escape();
    EXPECT_EQ(Screen(), "DifficultyView");
    for (const auto* button : {"EasyButton", "ShopButton", "WeaponsButton"})
        Press(button);
    EXPECT_TRUE(Find("NextButton"));
}

TEST_F(MatchSetupTest, WithoutThatChoiceLengthAndSpeedAreAsUsual)
{
    GlobalData::GameLength = GameLength::Long;    // as chosen for the match before
    GlobalData::GameSpawnSpeed = GameSpawnSpeed::SuperFast;
    for (const auto* button : {"PlayButton", "BodycountButton", "EasyButton"})
        Press(button);
    EXPECT_EQ(Screen(), "EquipmentView");
    EXPECT_EQ(GlobalData::GameLength, GameLength::Standard);
    EXPECT_EQ(GlobalData::GameSpawnSpeed, GameSpawnSpeed::Normal);
}

TEST_F(MatchSetupTest, AnAbilityIsPaidOnceAndGivenBackWhole)
{
    Data().cash = 1000;
    Data().gold = 10;
    BuyTwoAbilities();
    EXPECT_EQ(Data().abilities, (std::vector{AbilityType::ExtraAmmo, AbilityType::HeavyResponse}));
    EXPECT_EQ(Data().cash, 990);
    EXPECT_EQ(Data().gold, 9);

    Escape();
    AnswerDialog(false);
    EXPECT_EQ(Screen(), "AbilityView");
    Escape();
    AnswerDialog(true);
    EXPECT_EQ(Screen(), "EquipmentView");
    EXPECT_TRUE(Data().abilities.empty());
    EXPECT_EQ(Data().cash, 1000);
    EXPECT_EQ(Data().gold, 10);
}

TEST_F(MatchSetupTest, WhoClosesTheGameBeforeTheMatchIsPaidBack)
{
    const Transaction usedUp{"2020/01/01 12:00:00", TransactionType::PurchaseAbility, -300, 1000};
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"the same machine", [] {}},
        {"another one, through the cloud",
         [&] {
             AccountBookManager::AccountBook().c = {usedUp};
             AccountBookManager::AccountBook().g = {};
         }},
        {"an older version", [] { Data().abilitiesCash = Data().abilitiesGold = 0; }},
    };
    for (const auto& [where, happen] : cases) {
        AccountBookManager::AccountBook().c = {usedUp};
        Data().cash = 1000;
        Data().gold = 10;
        BuyTwoAbilities();
        EXPECT_EQ(Data().cash, 990);
        happen();
        PlayerDataManager::Instance().Save();
        AccountBookManager::Instance().Save();
        StartAgain();
        EXPECT_TRUE(Data().abilities.empty());
        EXPECT_EQ(Data().cash, 1000) << where;
        EXPECT_EQ(Data().gold, 10) << where;
    }
}

TEST_F(MatchSetupTest, WhoSneaksForTheFirstTimeIsOfferedLessons)
{
    Choose(GameMode::Sabotage);
    AnswerDialog(false);
    EXPECT_EQ(Screen(), "DifficultyView");
    EXPECT_EQ(GlobalData::GameMode, GameMode::Sabotage);
    Choose(GameMode::Sabotage);
    AnswerDialog(true);
    EXPECT_EQ(GlobalData::GameMode, GameMode::StealthTutorial);
    EXPECT_EQ(Scenes::ActiveName(), "Loading");
}

TEST_F(MatchSetupTest, AnotherScreenGetsAModeAndNothingElseHappens)
{
    auto& asks = *ViewManager::CurrentView();
    std::vector<GameMode> picked;
    int cancelled = 0;
    const auto pick = [&](GameMode mode) { picked.push_back(mode); };
    const auto cancel = [&] { ++cancelled; };

    GlobalData::GameMode = GameMode::None;
    Modes().DisplayAsSelector(asks, pick, cancel);
    EXPECT_FALSE(asks.IsShown());
    EXPECT_FALSE(Find("OthersTab"));
    Press("GunGameButton");    // this mode is locked
    Press("StealthTab");
    Press("BaseInfiltrationButton");
    EXPECT_EQ(picked, std::vector{GameMode::BaseInfiltration});
    EXPECT_EQ(GlobalData::GameMode, GameMode::None);
    EXPECT_TRUE(asks.IsShown());
    EXPECT_FALSE(Modes().IsShown());

    // While the selector is open, other pages can cover it and lead back to it.
    Modes().DisplayAsSelector(asks, pick, cancel);
    Press("OptionsButton");
    EXPECT_FALSE(Modes().IsShown());
    Escape();
    EXPECT_TRUE(Modes().IsShown());
    EXPECT_FALSE(asks.IsShown());
    Press("BackButton");
    EXPECT_EQ(cancelled, 1);
    EXPECT_EQ(picked.size(), 1u);
    EXPECT_TRUE(asks.IsShown());
}
