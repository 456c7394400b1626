// Tests the rules of `game/frame` that need no scene, then its managers and views.

#include "content/scenes/managers.h"
#include "engine/platform/ads_service.h"
#include "engine/storage/digest.h"
#include "game/frame/achievement_manager.h"
#include "game/frame/advertisements_manager.h"
#include "game/frame/device_log_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/format.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/http_requests.h"
#include "game/frame/language_manager.h"
#include "game/frame/leaderboard_manager.h"
#include "game/frame/prefs_data.h"
#include "game/frame/scene_loader.h"
#include "game/kinds/modes.h"
#include "game/menus/view_manager.h"
#include "tests/frame/frame_test.h"
#include "tests/saved_text.h"

using namespace Korvane;

TEST(Format, CleansWhatPlayersWrite)
{
    struct Case {
        const char *Written, *Clean;
    };
    for (const auto& [written, clean] : {Case{"", ""},
                                         {"<color=#ff0000>Rook</color>", "Rook"},
                                         {"Ro\nok\t", "Rook"},
                                         {"two  words", "two words"},
                                         {"a<b", "a<b"},
                                         {"a<i>b", "ab"},
                                         {"a<>b", "a<>b"},
                                         {"it's ~fine~ 😀", "its fine"},
                                         {"&nbsp;Rook", " Rook"},
                                         {"Мира 김 さくら Ωμέγα", "Мира 김 さくら Ωμέγα"},
                                         {"\xff\xc3", ""}})
        EXPECT_EQ(Format::SanitizeText(written), clean) << written;
}

TEST(GlobalData, SeasonsFollowTheWorldsDate)
{
    const auto time = GlobalData::ParseWorldTimeData("2021-12-24T13:45:30.123456+09:00");
    ASSERT_TRUE(time);
    EXPECT_EQ(*time, *GlobalData::ParseWorldTimeData("2021-12-24 13:45:30"));
    for (const char* broken : {"", "2021-12-24", "13:45:30", "2021-13-24T13:45:30"})
        EXPECT_FALSE(GlobalData::ParseWorldTimeData(broken)) << broken;
    EXPECT_FALSE(GlobalData::ParseWorldTimeData("2021-12-24T" + std::string(1000000, ' ')));
    EXPECT_FALSE(GlobalData::IsChristmas());    // the world's date hasn't been received yet
}

TEST(GlobalData, RewardsGrowWithPlay)
{
    for (const auto& [matches, boost] : {std::pair{0, 0.0f}, {1, 0.05f}, {4, 0.2f}, {9, 0.2f}}) {
        GlobalData::GenuineGamePlay = matches;
        EXPECT_FLOAT_EQ(GlobalData::GetRewardBoost(), boost);
    }
    EXPECT_EQ(GlobalData::GetSceneNameByGameMode(GameMode::Onslaught), "OnSlaught");
    EXPECT_EQ(GlobalData::GetSceneNameByGameMode(GameMode::ShootingRange), "ShootingRange");
    EXPECT_THROW(GlobalData::GetSceneNameByGameMode(GameMode::None), Error);
    EXPECT_THROW(GlobalData::GetSceneNameByGameMode(static_cast<GameMode>(99)), Error);
}

TEST(Promotions, OnlyTheExactCodeCounts)
{
    EXPECT_EQ(Promotion::FindPromotion("Campfire"), Promotion::PromotionType::WelcomePromotion);
    EXPECT_EQ(Promotion::FindPromotion("Great 3rd Anniversary"), Promotion::PromotionType::ThirdAnniversary);
    for (const char* wrong : {"", "campfire", "Campfire "})
        EXPECT_EQ(Promotion::FindPromotion(wrong), std::nullopt);
    PlayerData data;
    data.SaveUsedPromotion("Campfire");
    data.SaveUsedPromotion("nothing");
    EXPECT_TRUE(data.WasUsedPromotion("Campfire"));
    EXPECT_EQ(data.usedPromotionCodes.size(), 1u);
}

TEST(BannedUsers, CantHideBehindTheirNames)
{
    PlayerData data;
    const std::string one = Digest("device-1"), two = Digest("device-2"), three = Digest("device-3");
    data.BanUser("a|b", one);
    data.BanUser("a,b", two);
    data.BanUser("a", two);
    EXPECT_EQ(data.BannedUsers, (std::vector<std::string>{"ab|" + one, "a|" + two}));
    data.BannedUsers.push_back("Mira|device-3");    // as older versions stored it, with the name before the device
    EXPECT_EQ(data.BannedDevices(), (std::vector{one, two, three}));
    data.UnbanUser(one);
    data.UnbanUser("device-3");
    EXPECT_EQ(data.BannedDevices(), std::vector{two});
}

TEST(Email, LooksLikeOne)
{
    for (const char* good : {"a@ab.com", "mira.k@mail.example.org", "mi_ra@192.168.0.1"})
        EXPECT_TRUE(HttpRequests::ValidateEmail(good)) << good;
    for (const char* bad :
         {"", "mira", "mira+k@mail.org", "mira@a.org", "mira@1mail.org", "mira@mail", "mira@mail.o", "mira@mail.museum", "mira@256.1.1.1"})
        EXPECT_FALSE(HttpRequests::ValidateEmail(bad)) << bad;
    EXPECT_FALSE(HttpRequests::ValidateEmail(std::string(100'000, 'a') + "@mail.org"));
}

namespace {
const SceneContent Managers("ManagersTest", [](SceneBuilder& scene) { AddManagers(scene); });
const SceneContent Faulty("FaultyTest", [](SceneBuilder& scene) { scene.Place("NoSuchTemplate"); });

class ManagersTest : public FrameTest {
protected:
    ManagersTest() : FrameTest("ManagersTest") {}
};
}

TEST_F(ManagersTest, OptionsOutlastARestart)
{
    auto& options = GameSettingManager::Instance();
    int updates = 0;
    options.OnGameSettingUpdated().Add([&] { ++updates; });
    options.m_PhysicsQuality = PhysicsQuality::Low;
    EXPECT_EQ(updates, 0);
    options.Save();
    options.Apply();
    EXPECT_EQ(updates, 1);
    EXPECT_FLOAT_EQ(Time::PhysicsStep(), 0.04f);
    Time::SetPhysicsStep(0.02f);
    Preferences::Remove("FireControl");
    Restart();
    EXPECT_EQ(GameSettingManager::Instance().m_PhysicsQuality, PhysicsQuality::Low);
    EXPECT_EQ(GameSettingManager::Instance().m_FireControl, Control::FireControl::TwoButtons);
    EXPECT_FLOAT_EQ(Time::PhysicsStep(), 0.04f);
}

TEST_F(ManagersTest, SmallThingsAreRemembered)
{
    EXPECT_EQ(PrefsData::ReportedUserIDs.Get(), std::vector<std::string>{""});
    PrefsData::ReportedUserIDs.Set({"", "a", "b"});
    EXPECT_EQ(Preferences::GetText("reported_user_ids"), ",a,b");
    EXPECT_EQ(PrefsData::ReportedUserIDs.Get().size(), 3u);
    PrefsData::AskReview.Set(true);
    EXPECT_TRUE(PrefsData::AskReview.Get());
    PrefsData::AskReview.Set(false);
    EXPECT_FALSE(Preferences::Has("ask_review"));
}

TEST_F(ManagersTest, ThirtyMetUsersAreRemembered)
{
    auto& log = DeviceLogManager::Instance();
    const auto meet = [&](int number) {
        MetUser user;
        user.Nickname = "Игрок " + std::to_string(number);
        log.AddMetUser(user);
    };
    for (int i = 1; i <= 31; ++i)
        meet(i);
    meet(31);
    Restart();
    const auto& users = DeviceLogManager::DeviceLog().MetUsers;
    ASSERT_EQ(users.size(), 30u);
    EXPECT_EQ(users.front().Nickname, "Игрок 2");
    EXPECT_EQ(users.back().Nickname, "Игрок 31");
}

TEST_F(ManagersTest, FilesAreTheSameToTheByteAsThoseOfOtherTools)
{
    // The texts below were made with this command:
    // printf ... | openssl enc -des-ede -K $(printf 'quiet-river-stone-lamp' | md5sum) -a -A
    EXPECT_EQ(SavedText("ab"), "YBEduZwkVeSnbSLvcC8kNg==\n");    // the encrypted text {"c":[],"g":[]}
    // One user, whose nickname is written as \u041c.
    const std::string met =
        "H4UggQl0kqS9EdLicN3lxFPjUWCYQBwk9qmKJJHyu1MMKOM13NFNO/O6vlMY0E2iiu3MISQk5xvdkXm0DcWF8UzbnxZ/vqjHxMXcRjBKLTVt0dTX"
        "vBAzKUVr8d8KasYjtHZz11OBT5CcGzdt3bbMg1DVzTesvD/ZSCWiAZ3XrcIwfNM7y5zzYA==\n";
    Files::Write("dlog", [met] { return met; });
    Restart();
    ASSERT_EQ(DeviceLogManager::DeviceLog().MetUsers.size(), 1u);
    const MetUser user = DeviceLogManager::DeviceLog().MetUsers[0];
    EXPECT_EQ(user.Nickname, "М");
    EXPECT_EQ(user.PerkType, PerkType::Support);
    DeviceLogManager::DeviceLog().MetUsers.clear();
    DeviceLogManager::Instance().AddMetUser(user);
    EXPECT_EQ(SavedText("dlog"), met);
}

TEST_F(ManagersTest, TheGamesServiceKnowsWhatItLists)
{
    EXPECT_EQ(AchievementManager::GetAchievementId(Achievement::LevelUp), "LevelUp");
    EXPECT_EQ(AchievementManager::GetAchievementId(Achievement::Hitman), "");
    EXPECT_EQ(LeaderboardManager::GetLeaderboardId(GameMode::TotallyRandomMess, Difficulty::Nightmare), "TotallyRandomMessNightmare");
    EXPECT_EQ(LeaderboardManager::GetLeaderboardId(GameMode::Bodycount, Difficulty::UltraNightmare), "");
    EXPECT_EQ(LeaderboardManager::GetLeaderboardId(GameMode::Overlord, Difficulty::Easy), "");
}

TEST_F(ManagersTest, OnlyAFilmWatchedToItsEndCounts)
{
    auto trial = std::make_unique<TrialAds>();
    auto& ads = *trial;
    AdsService::Use(std::move(trial));
    Data().missionExpireTime = "2026/01/01 00:00:00";    // the missions expired before the game has updated them
    struct Case {
        AdsService::Outcome How;
        std::string Answer;
        int Watched;
    };
    const auto& texts = LanguageManager::Data().common;
    for (const auto& [how, answer, watched] : {Case{AdsService::Outcome::Skipped, texts.AdSkipped, 0},
                                               {AdsService::Outcome::Interrupted, texts.adsFailed, 0},
                                               {AdsService::Outcome::NotShown, "No fill", 0},
                                               {AdsService::Outcome::Watched, "", 1}}) {
        ads.m_Result = {how, "NO_FILL", "No fill"};
        const auto heard = AdvertisementsManager::ShowAdvertisements();
        Frames(2);
        EXPECT_EQ(heard.Value(), answer);
        EXPECT_EQ(Data().dailyWatchAdsCount, watched);
        EXPECT_EQ(Dialog::HasActiveDialog(), how == AdsService::Outcome::NotShown);
        Dialog::CloseAll();
    }
    Data().UpdateDailyMissions();    // as the menu does
    EXPECT_TRUE(Data().IsMissionCleared(DailyMission::WatchAds1));
    EXPECT_FALSE(Data().IsMissionCleared(DailyMission::WatchAds3));
}

TEST_F(ManagersTest, WithoutAnAddressTheWebGivesNoAnswerAtOnce)
{
    const auto reply = HttpRequests::VerifySingleplayerUser("1.0.0");
    Frames(2);
    ASSERT_TRUE(reply.IsGiven());
    EXPECT_FALSE(reply.Value().HasAnswer);
    EXPECT_EQ(reply.Value().StatusCode, 0);
    EXPECT_FALSE(reply.Value().Response);
}

TEST_F(ManagersTest, LoadingShowsWhereItGoes)
{
    EXPECT_EQ(SceneLoader::GetTitleText("onslaught"), LanguageManager::Data().gameMode.onslaught);
    EXPECT_EQ(SceneLoader::GetTitleText("GameResult"), LanguageManager::Data().loading.result);
    EXPECT_EQ(SceneLoader::GetTitleText("ShootingRange"), LanguageManager::Data().gameMode.ShootingRange);
    EXPECT_EQ(SceneLoader::GetTitleText("Moon"), "Moon");

    SceneLoader::LoadScene("ManagersTest");
    Frames(2);
    EXPECT_EQ(SceneLoader::ActiveSceneName(), "Loading");
    Advance(2.2f);
    EXPECT_EQ(SceneLoader::ActiveSceneName(), "ManagersTest");
    for (const auto* missing : {"Moon", "FaultyTest"}) {
        SceneLoader::LoadScene(missing);
        Advance(2.3f);
        EXPECT_EQ(SceneLoader::ActiveSceneName(), "Start") << missing;
    }
}

namespace {
/// Records its callbacks.
class Page : public View::ViewBase {
public:
    std::string m_Heard;

private:
    void OnInitialized() override { m_Heard += "initialized "; }
    void OnLanguageChanged(const I18N::LanguageScheme&) override { m_Heard += "texts "; }
    void OnPostInitialize() override { m_Heard += "ready "; }
    void OnShow() override { m_Heard += "show "; }
    void OnHide() override { m_Heard += "hide "; }
    void OnEscaped() override { m_Heard += "escape "; }
};

class ViewTest : public FrameTest {
protected:
    ViewTest() : FrameTest("ManagersTest")
    {
        for (auto* page : {&m_First, &m_Second}) {
            auto& object = CreateObject("Page");
            *page = object.Add<Page>();
            (*page)->m_ViewObject = object.AddChild("Controls");
        }
        CreateObject("ViewManager").Add<View::ViewManager>()->m_DefaultView = m_First;
        View::ViewManager::Initialize();
    }
    Ref<Page> m_First, m_Second;
};
}

TEST_F(ViewTest, OneScreenIsCurrentAndOnePopupLiesBesideIt)
{
    using View::ViewManager;
    EXPECT_EQ(m_First->m_Heard, "initialized texts show ready ");
    EXPECT_EQ(m_Second->m_Heard, "initialized texts ready ");
    EXPECT_FALSE(m_Second->IsShown());
    m_First->m_Heard = m_Second->m_Heard = "";
    ViewManager::DisplayAsPopup(*m_Second);
    ViewManager::HandleEscape();
    ViewManager::HidePopup();
    ViewManager::HandleEscape();
    EXPECT_EQ(m_Second->m_Heard, "show escape hide ");
    EXPECT_EQ(m_First->m_Heard, "escape ");
    ViewManager::SwitchView(*m_Second);
    EXPECT_FALSE(m_First->IsShown());

    ViewManager::Deactivate();
    m_First->m_Heard = "";
    Advance(0.2f);
    Tap(Key::Escape);
    EXPECT_EQ(m_First->m_Heard, "");    // during a match, the match handles Escape
    ViewManager::Activate(m_First);
    Tap(Key::Escape);
    EXPECT_EQ(m_First->m_Heard, "show ");    // the key is ignored for a moment: it may still be down from pausing the match
    Advance(0.2f);
    Tap(Key::Escape);
    EXPECT_EQ(m_First->m_Heard, "show escape ");
}
