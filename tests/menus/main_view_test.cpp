#include "engine/core/text_format.h"
#include "engine/input/input.h"
#include "engine/interface/label.h"
#include "engine/loop.h"
#include "engine/platform/update_service.h"
#include "game/battle/match_achievements.h"
#include "game/frame/debug_console.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/service_settings.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/menus/color_picker.h"
#include "game/menus/debug_unlock.h"
#include "game/menus/main_view.h"
#include "game/menus/perk_badges.h"
#include "game/menus/records_view.h"
#include "game/menus/rooms/server_lobby_view.h"
#include "game/menus/rooms/user_profile_panel.h"
#include "game/menus/top_bar_view.h"
#include "game/menus/update_notice.h"
#include "game/online/multiplayer_manager.h"
#include "tests/menus/menu_test.h"

using namespace Korvane;
using namespace Korvane::View;

using MainViewTest = MenuTest;

TEST_F(MainViewTest, TwoEscapesInThreeSecondsEndTheGame)
{
    Escape();
    Advance(4);
    Escape();
    EXPECT_FALSE(Loop::HasQuit());
    Advance(2);
    Escape();
    EXPECT_TRUE(Loop::HasQuit());
}

TEST_F(MainViewTest, EveryOrderOfPagesLeadsBackToTheMenu)
{
    const char* const pages[] = {"ShopButton", "OptionsButton", "AchievementsButton", "LeaderboardButton"};
    const auto goBack = [this] {
        for (int i = 0; i < 3 && Screen() != "MainView"; ++i)
            Escape();
        return Screen();
    };
    for (const auto* first : pages) {
        for (const auto* second : pages) {
            for (const auto* third : pages) {
                Press(first);
                Press(second);
                Press(third);
                EXPECT_EQ(goBack(), "MainView") << first << ", " << second << ", " << third;
            }
        }
    }
    // Each press of Escape leads one screen back.
    for (const auto* button : {"PlayButton", "BodycountButton", "EasyButton", "OptionsButton", "ShopButton", "OptionsButton"})
        Press(button);
    for (const auto* screen : {"EquipmentView", "DifficultyView", "GameModeView", "MainView"}) {
        Escape();
        EXPECT_EQ(Screen(), screen);
    }
}

TEST_F(MainViewTest, KeysReachTheFilmAndNothingBehindIt)
{
    const auto strike = [this](Key key) {
        Input::AddEvent({.What = InputEvent::Kind::KeyDown, .KeyCode = key});
        Input::AddEvent({.What = InputEvent::Kind::KeyUp, .KeyCode = key});
        Frames(2);
    };
    const int cash = Data().cash;
    Press("ShopButton");
    Press("FreeCashButton");
    EXPECT_TRUE(Find("SkipButton"));
    strike(Key::Escape);
    EXPECT_FALSE(Find("SkipButton"));
    EXPECT_EQ(Screen(), "ShopView");
    Dialog::CloseAll();

    Press("FreeCashButton");
    strike(Key::Return);    // the ad isn't over yet
    EXPECT_EQ(Data().cash, cash);
    Advance(5.1f);
    strike(Key::Return);
    EXPECT_EQ(Data().cash, cash + 100);
}

TEST_F(MainViewTest, WhoMissedADayIsPaidForTheFirstAtOnce)
{
    constexpr int64_t FourDays = 4 * 24 * 60 * 60;
    const int cash = Data().cash;
    Time::SetUnixSeconds(Time::UnixSeconds() + FourDays);
    StartAgain();
    EXPECT_EQ(Data().cash, cash + 50);
    StartAgain();
    EXPECT_EQ(Data().cash, cash + 50);
}

TEST_F(MainViewTest, NumbersAreWrittenAsTheLanguageDoes)
{
    Data().cash = 1234567;
    LanguageManager::Instance().SetLanguage(I18N::Language::German);
    EXPECT_NE(Scenes::Find<TopBarView>()->m_CashText->Text().find("1.234.567 $"), std::string::npos);
    EXPECT_EQ(FormatText("{0}%", 12.5f), "12,5%");
    LanguageManager::Instance().SetLanguage(I18N::Language::English);
}

TEST_F(MainViewTest, AColourIsKeptAndEscapeClosesThePicker)
{
    Press("ToggleColorPickerButton");
    Press("#1C7A96");
    Escape();
    EXPECT_FALSE(Find("#1C7A96"));
    StartAgain();
    EXPECT_EQ(Data().playerColor, "#1C7A96");
}

TEST_F(MainViewTest, EveryPickerMarksTheColourThatIsWorn)
{
    const auto marked = [](ColorPicker& picker) {
        picker.Hide();
        picker.Toggle();
        std::string colors;
        for (const auto color : GameSettings::PlayerColors) {
            if (picker.m_Container->FindBelow(color)->Child("Check").IsSelfActive())
                colors += color;
        }
        picker.Toggle();
        return colors;
    };
    auto& lobbys = *ViewManager::Find<ServerLobbyView>().m_ColorPicker;
    for (const char* color : {"#1C7A96", "#21C55B"}) {
        Press("ToggleColorPickerButton");
        Press(color);
        Press("ToggleColorPickerButton");
        EXPECT_EQ(marked(lobbys), color);
        EXPECT_EQ(marked(*ViewManager::Find<MainView>().m_ColorPicker), color);
    }
}

TEST_F(MainViewTest, AbilitiesLastForOneWayIntoAMatch)
{
    Data().GiveAbility(AbilityType::Veteran);
    Press("PatchNotesButton");
    EXPECT_EQ(Data().abilities.size(), 1u);
    Escape();
    EXPECT_TRUE(Data().abilities.empty());
}

TEST_F(MainViewTest, TheBadgesAndTheBarTellWhatTheProfileHolds)
{
    Data().GetPerkData(PerkType::Support).level = 12;
    Data().GetPerkData(PerkType::Support).tier = 1;
    Data().cash = 1234567;
    PlayerDataManager::Instance().Save();
    ViewManager::SwitchView(*ViewManager::CurrentView());
    const auto badges = Scenes::Find<PerkBadges>();
    EXPECT_EQ(badges->m_Badges[PerkType::Support].Level->Text(), "Lv12");
    EXPECT_TRUE(badges->m_Badges[PerkType::Support].Tier->Object().IsActive());
    EXPECT_FALSE(badges->m_Badges[PerkType::Rifleman].Tier->Object().IsActive());
    const auto bar = Scenes::Find<TopBarView>();
    EXPECT_EQ(bar->m_CashText->Text(), "Cash: <Color=#1ed300>1,234,567 $</Color>");

    StartAgain(LocalGames::Behavior::Refuses);
    EXPECT_EQ(Scenes::Find<TopBarView>()->m_PlayerNameText->Text(), "Local Player");
    EXPECT_FALSE(Find("LeaderboardButton")->IsInteractable());
}

TEST_F(MainViewTest, FriendsReadWhereHeWasAtHisBest)
{
    Data().Analytics.BestVital = {250, GameMode::ShootingRange, PerkType::Juggernaut};
    RoomPlayer player;
    player.Properties = Multiplayer::MultiplayerManager::CreatePlayerData();
    const auto panel = ViewManager::Find<ServerLobbyView>().m_UserProfilePanel;
    panel->Open(player);
    EXPECT_NE(panel->m_BestVitalDetailText->Text().find("Shooting Range"), std::string::npos) << panel->m_BestVitalDetailText->Text();
}

TEST_F(MainViewTest, AProfileOpensIfABuiltInWeaponMadeTheStrongestHit)
{
    Data().Analytics.BestDamage.GameMode = GameMode::Bodycount;
    Data().Analytics.BestDamage.Weapon = Equipment::Weapon_K11SubWeapon;    // isn't sold, so it has no name
    RoomPlayer player;
    player.Properties = Multiplayer::MultiplayerManager::CreatePlayerData();
    const auto panel = ViewManager::Find<ServerLobbyView>().m_UserProfilePanel;
    panel->Open(player);
    EXPECT_TRUE(panel->IsOpen());
    EXPECT_EQ(panel->m_BestDamageWeaponNameText->Text(), LanguageManager::Data().equipmentView.none);
}

TEST_F(MainViewTest, ANewerVersionIsShownAndAskedForOnce)
{
    struct CountedService : UpdateService {
        int m_Asked = 0;
        AsyncResult<Availability> Check() override
        {
            ++m_Asked;
            return UpdateService::Check();
        }
    };
    EXPECT_FALSE(Find("UpdateButton"));
    auto service = std::make_unique<CountedService>();
    auto& counted = *service;
    counted.m_Availability = UpdateService::Availability::UpdateAvailable;
    UpdateService::Use(std::move(service));
    StartAgain();
    Frames(5);
    EXPECT_TRUE(Find("UpdateButton"));
    Press("PatchNotesButton");
    Escape();
    Frames(5);
    EXPECT_TRUE(Find("UpdateButton"));
    EXPECT_EQ(counted.m_Asked, 1);
}

TEST_F(MainViewTest, WhoHasPlayedEnoughIsAskedForAReviewOnce)
{
    auto services = ServiceSettings::Instance();
    services.StorePage = "http://127.0.0.1/store";
    ServiceSettings::Use(services);
    Data().totalGamePlayed = GameSettings::AskingReviewPoint;
    PlayerDataManager::Instance().Save();
    StartAgain();
    AnswerDialog(false);
    StartAgain();
    EXPECT_FALSE(Dialog::HasActiveDialog());
}

TEST_F(MainViewTest, TenSecondsOnTheLogoOpenTheDebugMode)
{
    auto& logo = Scenes::Find<DebugUnlock>()->Object();
    for (const auto& [seconds, opens] : {std::pair{9.9f, false}, std::pair{10.0f, true}}) {
        Pointers::Press(logo, -5);
        Advance(seconds);
        Pointers::Release(-5);
        EXPECT_EQ(DebugConsole::DebugMode(), opens) << seconds;
    }
}

TEST_F(MainViewTest, WhoHasDoneAllHasEveryAchievementOfTheList)
{
    for (int i = 0; i <= static_cast<int>(Achievement::Genocide); ++i)
        AchievementManager::Unlock(static_cast<Achievement>(i));
    Press("AchievementsButton");
    const auto unlocked = GamesService::Current().UnlockedAchievements().size();
    EXPECT_EQ(Scenes::Find<RecordsView>()->m_NoteText->Text(), FormatText("{0} / {0}", unlocked));
}

TEST_F(MainViewTest, EveryAchievementSaysHowItIsEarned)
{
    std::map<std::string, Achievement> known;
    for (int i = 0; i <= static_cast<int>(Achievement::Genocide); ++i) {
        const auto achievement = static_cast<Achievement>(i);
        const auto [other, isNew] = known.emplace(HowToEarn(achievement), achievement);
        EXPECT_TRUE(isNew) << EnumName(achievement) << " and " << EnumName(other->second) << ": " << other->first;
    }
    EXPECT_FALSE(known.contains(""));
    EXPECT_EQ(HowToEarn(Achievement::ZombieSlayer3), "Kill 1000 zombies");
    EXPECT_EQ(HowToEarn(Achievement::LMGMaster), "Machine Gun: 1000 kills");
}
