#include "content/scenes/battle.h"
#include "content/screens/battle_display.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/ledgers.h"
#include "game/frame/local_time.h"
#include "game/frame/mode_table.h"
#include "game/frame/prefs_data.h"
#include "game/kinds/content.h"
#include "game/kinds/modes.h"
#include "game/modes/stealth/stealth_mode_base.h"
#include "tests/frame/frame_test.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;

namespace {
/// Pays 2 cash and 10 EXP for a kill, and 100 of each for a cleared match.
class TestMode : public StealthModeBase {
public:
    TestMode() : StealthModeBase(Row()) {}

private:
    void OnGameStart() override { Reward(PlainKill, 12); }
    static const ModeFacts& Row()
    {
        static ModeFacts row;
        row = FactsOf(GlobalData::GameMode);
        row.Reward = {100, 100, 2, 10};
        return row;
    }
};

const SceneContent Field("SettlementTest", [](SceneBuilder& scene) {
    Battle battle(scene, 40);
    AddBattleDisplay(scene);
    auto& gate = scene.Add("Gate");
    gate.SetLocalPosition({20, 0});
    scene.Add("Mode").Add<TestMode>()->m_PlayerSpawnPoints = {gate};
});

class SettlementTest : public FrameTest {
protected:
    SettlementTest() : FrameTest(SceneFor(GameMode::Bodycount))
    {
        GlobalData::ActivePerk = PerkType::Gunslinger;
        Play(GameMode::Bodycount);
    }
    static std::string SceneFor(GameMode mode)
    {
        GlobalData::GameMode = mode;
        return "SettlementTest";
    }
    /// Loads a match whose kills were counted on the master's machine.
    void Play(GameMode mode, int kills = 12, bool isCleared = false)
    {
        const auto scene = SceneFor(mode);
        GlobalData::Difficulty = Difficulty::Normal;
        GlobalData::GameResultData.reset();
        GlobalData::GenuineGamePlay = 0;
        Scenes::Load(scene);
        Frames(10);
        const ValueList counted{kills, 3, 450};
        StateReader state(counted);
        Match().ReadState(state);
        if (isCleared)
            GameModeBase::Instance()->GameClear();
    }
    static InGameManager& Match() { return *Scenes::Find<InGameManager>(); }
    static PerkData& Perk() { return PlayerDataManager::ActivePerk(); }
};
}

TEST_F(SettlementTest, ALostMatchPaysItsKillsOnce)
{
    const int before = Data().cash;
    Match().GameOver();
    Match().GameOver();
    EXPECT_EQ(Data().cash, before + 24 + 20);    // the kills, and the bonus for the new level
    EXPECT_EQ(Perk().level, 1);
    EXPECT_EQ(Perk().exp, 20);    // the match earned 120, and the new level cost 100 of them
    EXPECT_EQ(Data().totalGamePlayed, 1);
    EXPECT_EQ(Data().totalHumanKills, 12);
    EXPECT_EQ(Data().dailyKillCount, 12);
    EXPECT_EQ(GlobalData::GenuineGamePlay, 1);

    const auto& cash = AccountBookManager::AccountBook().c;
    ASSERT_GE(cash.size(), 2u);
    EXPECT_EQ(cash.end()[-2].y, TransactionType::GameClearReward);
    EXPECT_EQ(cash.end()[-2].a, 24);
    EXPECT_EQ(cash.end()[-1].y, TransactionType::LevelupReward);
    const auto& experience = XPLogManager::XPLog().t;
    ASSERT_EQ(experience.size(), 2u);
    EXPECT_EQ(experience[0].x, 120);
    EXPECT_EQ(experience[1].y, XPTransactionType::LevelUpReset);

    const auto& result = *GlobalData::GameResultData;
    EXPECT_EQ(result.Carnages, 3);
    EXPECT_FALSE(result.IsCleared);
    EXPECT_EQ(result.PerkLevel, 0);    // the level before the match
    EXPECT_EQ(result.UnlockedContent, std::vector{Content::GameModeGunGame});

    Restart();    // the profile was saved
    EXPECT_EQ(Data().totalGamePlayed, 1);
}

TEST_F(SettlementTest, AMatchPastMidnightCountsForTheNewDay)
{
    Data().UpdateDailyMissions();
    Data().dailyKillCount = 240;
    Time::SetUnixSeconds(LocalTime::NextMidnight(Time::UnixSeconds()) + 600);
    Match().GameOver();
    Data().UpdateDailyMissions();    // as the menu does
    EXPECT_EQ(Data().dailyKillCount, 12);
    EXPECT_EQ(Data().dailyPlayCount, 1);
}

TEST_F(SettlementTest, AWonMatchPaysMoreAndLeadsToItsResult)
{
    Play(GameMode::Bodycount, 12, true);
    Advance(5.1f);                                                  // until the banner has disappeared
    EXPECT_EQ(GlobalData::GameResultData->RewardCash, 124 + 31);    // a quarter more, because the player wasn't detected
    EXPECT_TRUE(Data().playableContent.IsUnlocked(Content::HardDifficulty));
    Advance(3);
    EXPECT_EQ(Scenes::ActiveName(), "GameResult");
}

TEST_F(SettlementTest, AMatchWonWithoutAKillIsPaidToo)
{
    Play(GameMode::BaseInfiltration, 0, true);
    Match().GameOver();
    ASSERT_TRUE(GlobalData::GameResultData);
    EXPECT_EQ(GlobalData::GameResultData->RewardCash, 100 + 25);
    EXPECT_TRUE(GlobalData::GameResultData->IsCleared);
}

TEST_F(SettlementTest, SomeMatchesLeadStraightBack)
{
    struct Case {
        GameMode Mode;
        int Kills;
        bool IsCleared, HasTutorialReward;
    };
    for (const auto& [mode, kills, isCleared, hasReward] : {Case{GameMode::Bodycount, 0, false, false},
                                                            {GameMode::ShootingRange, 12, false, false},
                                                            {GameMode::Tutorial, 12, false, true},
                                                            {GameMode::Tutorial, 12, true, false},
                                                            {GameMode::Tutorial, 0, true, true},
                                                            {GameMode::StealthTutorial, 12, true, false}}) {
        SCOPED_TRACE(EnumName(mode));
        PrefsData::ShowTutorialReward.Set(hasReward);
        Play(mode, kills, isCleared);
        Match().GameOver();
        EXPECT_FALSE(GlobalData::GameResultData);
        EXPECT_EQ(Data().totalGamePlayed, 0);
        EXPECT_EQ(Data().StealthTutorialPlayed, mode == GameMode::StealthTutorial);
    }
    Play(GameMode::StealthTutorial, 12, false);
    Match().GameOver();
    EXPECT_EQ(GlobalData::GameResultData->RewardCash, 24);
    EXPECT_TRUE(GlobalData::GameResultData->UnlockedContent.empty());
    EXPECT_EQ(Data().dailyKillCount, 0);
}

TEST_F(SettlementTest, APerkRisesToItsTop)
{
    struct Case {
        int Level, EXP, Tier;
        int NewLevel, NewEXP, Cash;
    };
    for (const auto& [level, exp, tier, newLevel, newEXP, cash] :
         {Case{49, 4990, 0, 50, 110, 1000}, {50, 5090, 0, 50, 0, 0}, {0, 150, 1, 1, 70, 0}}) {
        Play(GameMode::Bodycount);
        Perk() = {PerkType::Gunslinger, level, exp, tier};
        const int before = Data().cash;
        Match().GameOver();
        EXPECT_EQ(Perk().level, newLevel);
        EXPECT_EQ(Perk().exp, newEXP);
        EXPECT_EQ(Data().cash - before - GlobalData::GameResultData->RewardCash - GlobalData::GameResultData->ExtraCash, cash);
    }
}

class SharedSettlementTest : public RoomServerTest {
protected:
    /// Starts a match in another player's room. Returns the host.
    RoomClient& StartMatchAsGuest()
    {
        constexpr int64_t March2026 = 1772530000;    // no season's event takes place
        Time::SetUnixSeconds(March2026);
        auto& host = Create(Connect("Host"), "Cellar");
        Join(Connect(RoomClient::Main(), "Guest"), "Cellar");
        GlobalData::GameMode = GameMode::Bodycount;
        GlobalData::Difficulty = Difficulty::Normal;
        Scenes::Load("SettlementTest");
        return host;
    }
    /// Sets what the match has counted, as a message of the host does.
    static void ReceiveCounts(const ValueList& counted)
    {
        StateReader state(counted);
        InGameManager::Instance().ReadState(state);
    }
};

TEST_F(SharedSettlementTest, AHostWhoVanishesAfterTheVictoryTakesNoPayAlong)
{
    auto& host = StartMatchAsGuest();
    Advance(45);    // long enough for the full reward, which is limited by the play time
    ReceiveCounts({12, 3, 450});
    GameModeBase::Instance()->GameClear();
    host.LeaveRoom();
    ASSERT_TRUE(Until([] { return GlobalData::GameResultData.has_value(); }));
    EXPECT_EQ(GlobalData::GameResultData->RewardEXP, 440);
    EXPECT_EQ(GlobalData::GameResultData->ExtraEXP, 704);    // 80 percent for each of the two players who won
}

TEST_F(SharedSettlementTest, WhoOpensThePauseMenuIsPaidForTheWholeMatch)
{
    StartMatchAsGuest();
    Advance(1);
    InGameManager::Instance().PauseGame();
    Advance(60);
    ReceiveCounts({200, 3, 450});
    InGameManager::Instance().GameOver();
    ASSERT_TRUE(GlobalData::GameResultData.has_value());
    EXPECT_EQ(GlobalData::GameResultData->RewardCash, 400);
}

/// The players see their victory for some seconds before they are paid.
TEST_F(SharedSettlementTest, AHostWhoStartsTheNextMatchAtOnceTakesNoPayAway)
{
    constexpr uint8_t LoadSceneCode = 1;
    auto& host = StartMatchAsGuest();
    Advance(2);
    GameModeBase::Instance()->GameClear();
    host.SendEvent(LoadSceneCode, {GlobalData::GetSceneNameByGameMode(GameMode::Bodycount)}, To::Others);
    EXPECT_TRUE(Until([] { return GlobalData::GameResultData.has_value(); }));
}

TEST_F(SharedSettlementTest, AHostPaysNoMoreThanTheMinuteCouldBring)
{
    auto& host = StartMatchAsGuest();
    Advance(6);
    ReceiveCounts({20000, 20000, 10000000});
    const ValueList crowd{ToValue(GotScoreType{}), 0, 0.0f, 0.0f, 1, 9000};
    NetworkComponent::Dispatch(GameModeBase::Instance()->Object(), {"SyncReward", crowd, host.LocalPlayer().Number});
    EXPECT_EQ(GameModeBase::Instance()->Kills(), 9000);
    GameModeBase::Instance()->GameClear();
    InGameManager::Instance().GameOver();
    ASSERT_TRUE(GlobalData::GameResultData.has_value());
    EXPECT_GT(GlobalData::GameResultData->RewardCash, 0);
    constexpr int halfAMinute = 600;    // cash: more than the limit for half a minute, the shortest time that a match counts for
    EXPECT_LT(GlobalData::GameResultData->RewardCash, halfAMinute);
    EXPECT_LT(GlobalData::GameResultData->ExtraCash, halfAMinute);
    const auto& profile = PlayerDataManager::SavedData();
    EXPECT_LT(profile.totalHumanKills, 200);
    EXPECT_LT(profile.dailyKillCount, 200);
}
