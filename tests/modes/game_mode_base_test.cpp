#include "content/scenes/battle.h"
#include "content/screens/battle_display.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/scene_loader.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"
#include "tests/frame/frame_test.h"
#include "tests/modes/unpaid_mode.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;
using Multiplayer::MultiplayerManager;

namespace {
class Drill : public UnpaidMode<GameModeBase> {
public:
    int m_Starts = 0;
    using GameModeBase::FailWhenAllPlayersDead;

private:
    void OnGameStart() override { ++m_Starts; }
};

const SceneContent DrillGround("DrillGround", [](SceneBuilder& scene) {
    Battle battle(scene, 40);
    AddBattleDisplay(scene);
    auto& gate = scene.Add("Gate");
    gate.SetLocalPosition({12, 0});
    auto& mode = scene.Add("Mode");
    mode.Add<NetworkIdentity>(900);
    mode.Add<Drill>()->m_PlayerSpawnPoints = {gate};
});

class GameModeBaseTest : public FrameTest {
protected:
    GameModeBaseTest() : FrameTest("DrillGround") { Frames(10); }
    ~GameModeBaseTest() override
    {
        GlobalData::Difficulty = Difficulty::Easy;
        GlobalData::GameLength = GameLength::Standard;
    }
    static Drill& Mode() { return *Scenes::Find<Drill>(); }
    static PerkData& Perk() { return PlayerDataManager::ActivePerk(); }
    static PerkEquipment& Loadout() { return Data().GetPerkEquipment(Perk().perkType); }
    /// Selects a perk and sets its level and tier in the profile.
    static void Choose(PerkType perk, int level, int tier)
    {
        GlobalData::ActivePerk = perk;
        Perk().level = level;
        Perk().tier = tier;
    }
};
}

TEST_F(GameModeBaseTest, TheMatchBeginsOnceWithAnArmedPlayerAtHisPlace)
{
    EXPECT_EQ(Mode().m_Starts, 1);
    const auto& player = *PlayerController::Instance();
    EXPECT_NEAR(player.Object().Position().x, 12, 0.1f);
    EXPECT_EQ(player.CurrentWeapon()->m_EquipmentType, Loadout().Equipment.primaryWeapon);
    EXPECT_EQ(player.AltWeapon()->m_EquipmentType, Loadout().Equipment.secondaryWeapon);
    EXPECT_EQ(InGameManager::Instance().GetAlivePlayers().size(), 1u);
}

/// Guests have no lists of units: only the master has them.
TEST_F(GameModeBaseTest, AGuestKnowsTheWayToTheNearestEnemy)
{
    auto& units = InGameUnitManager::Instance();
    auto& near = units.SpawnUnit("Enemy", {20, 0});
    units.SpawnUnit("Enemy", {30, 0});
    units.SpawnUnit("Ally", {13, 0});
    Frames(1);
    EXPECT_NEAR(Mode().GetObjective({12, 0}).value().x, 20, 0.5f);
    near.Health().Kill();
    EXPECT_NEAR(Mode().GetObjective({12, 0}).value().x, 30, 0.5f);
}

TEST_F(GameModeBaseTest, WhoHasLostAWeaponGetsRoundsForTheOther)
{
    auto& player = *PlayerController::Instance();
    Loadout().CharacterGadget1 = Equipment::CharacterGadget_ExtraAmmo1;
    player.LoseWeapon();
    ASSERT_FALSE(player.AltWeapon());
    const int spare = player.CurrentWeapon()->m_CurrentAmmo;
    player.RenewKit();
    player.AddBonusAmmo();
    EXPECT_GT(player.CurrentWeapon()->m_CurrentAmmo, spare);
}

TEST_F(GameModeBaseTest, OnlyTheFirstEndCounts)
{
    Mode().GameClear();
    Mode().MissionFail(MissionFailureType::MissionFailed);
    EXPECT_TRUE(Mode().IsCleared());
    EXPECT_FLOAT_EQ(Time::Scale(), 1);
}

TEST_F(GameModeBaseTest, APauseDoesntHurryADefeat)
{
    Mode().MissionFail(MissionFailureType::MissionFailed);
    const float pace = Time::Scale();
    InGameManager::Instance().PauseGame();
    InGameManager::Instance().ResumeGame();
    EXPECT_EQ(Time::Scale(), pace);
}

TEST_F(GameModeBaseTest, NobodyIsToldToWaitForHisReturnAfterTheEnd)
{
    auto& display = InGameUIManager::Instance();
    display.HideCharacterControls();
    display.ShowRespawnIndicator(2);
    ASSERT_TRUE(display.m_RespawnIndicator->IsActive());
    Mode().GameClear();
    EXPECT_FALSE(display.m_RespawnIndicator->IsActive());
    Advance(3);
    EXPECT_FALSE(display.m_CharacterControls->IsActive());
}

TEST_F(GameModeBaseTest, WhoFallsAloneHasLostWhateverHisAlliesStillDo)
{
    Mode().FailWhenAllPlayersDead();
    PlayerController::Instance()->Health().Kill();
    Mode().GameClear();
    EXPECT_FALSE(Mode().IsCleared());
    EXPECT_EQ(Mode().Failure(), MissionFailureType::PlayerDead);
}

TEST_F(GameModeBaseTest, EveryDefeatHasItsReason)
{
    using enum MissionFailureType;
    for (const auto type : {AllPlayersDead, PilotDead, HQDestroyed, MasterGaveUp, EnemiesEscaped, VIPDead, PlayerDead, DeadAfterAlarm,
                            ArmyDead, TerminatorsDead, OutOfTickets, StoodStill})
        EXPECT_TRUE(GameModeBase::GetMissionFailureText(type).ends_with("\nMission failed")) << EnumName(type);
}

TEST_F(GameModeBaseTest, TheBannerHushesTheMusicUntilTheMatchEnds)
{
    struct Case {
        float Before, Meanwhile, After;
    };
    for (const auto& [before, meanwhile, after] : {Case{0.8f, 0.3f, 0.8f}, Case{0.1f, 0.1f, 0.1f}, Case{0.8f, 0.3f, 0.5f}}) {
        const auto choose = [](float volume) {    // as the options do
            AudioManager::SetMusicVolume(volume);
            AudioManager::Save();
        };
        choose(before);
        Mode().GameClear();
        Frames(2);
        EXPECT_NEAR(AudioManager::GetMusicVolume(), meanwhile, 0.01f);
        if (after != before)
            choose(after);                       // in the pause menu
        InGameManager::Instance().GameOver();    // the player leaves before the banner is over
        EXPECT_NEAR(AudioManager::GetMusicVolume(), after, 0.01f);
        Scenes::Load("DrillGround");
        Frames(10);
    }
}

TEST_F(GameModeBaseTest, WhoDoesntWaitForSilenceHasHisMusicBack)
{
    AudioManager::StopMusicWithFadeOut();
    Advance(0.3f);
    AudioManager::ResetFadedMusicVolume();
    Advance(2);
    EXPECT_NEAR(AudioManager::GetMusicVolume(), 1, 0.01f);
}

TEST_F(GameModeBaseTest, WhoNeverMovesLosesAfterSixMinutes)
{
    const auto pass = [](double until) {
        while (Time::Now() < until && !Mode().IsGameOver())
            Loop::RunFrame(0.1f);
    };
    Advance(1);    // until the player has landed
    const double start = Time::Now();
    pass(start + 355);
    EXPECT_FALSE(Mode().IsGameOver());
    pass(start + 365);
    EXPECT_TRUE(Mode().IsGameOver());
    EXPECT_FALSE(Mode().IsCleared());
    Time::SetScale(1);
}

TEST_F(GameModeBaseTest, HealthAndArmourGrowWithEverythingThatThePlayerHas)
{
    Choose(PerkType::Juggernaut, 10, 1);
    EXPECT_FLOAT_EQ(PlayerKit::OfProfile().Health, 100 + 10 * 14 + 50);
    Data().SetSkillLevel(Skill::ToughSkin, 3);
    Data().GetCharacterUpgrade(CharacterUpgradeType::EnhanceHealth).Level = 2;
    Loadout().CharacterGadget1 = Equipment::CharacterGadget_ExtraHealth1;
    Loadout().CharacterGadget3 = Equipment::CharacterGadget_ExtraHealth1;    // a gadget in a slot where it has no effect
    EXPECT_FLOAT_EQ(PlayerKit::OfProfile().Health, 100 + 10 + 50 + 140 + 12 + 50);

    Loadout().Armor = Equipment::Armor_HeavyArmor;
    const auto kit = PlayerKit::OfProfile();
    EXPECT_FLOAT_EQ(kit.Armor, 275 + 10 * 1.5f);
    EXPECT_FLOAT_EQ(kit.MaxArmor, 275 + 10 * 14);
    EXPECT_FLOAT_EQ(kit.AbsorptionRate, 0.6f + 0.2f);
    EXPECT_NEAR(kit.MoveSpeed, 0.3f * 0.8f * 0.9f, 1e-5f);

    Choose(PerkType::Juggernaut, 50, 5);
    EXPECT_FLOAT_EQ(PlayerKit::OfProfile().Health, (100 + 10 + 50 + 700 + 12 + 50) * 1.5f);
}

TEST_F(GameModeBaseTest, GadgetsActInWholeSteps)
{
    Loadout().CharacterGadget1 = Equipment::CharacterGadget_MoreStamina1;
    Loadout().CharacterGadget2 = Equipment::CharacterGadget_MoreStamina2;
    Loadout().CharacterGadget3 = Equipment::CharacterGadget_MoreStamina3;
    EXPECT_FLOAT_EQ(PlayerKit::OfProfile().MaxStamina, 172);
    Loadout().CharacterGadget1 = Equipment::CharacterGadget_FasterRespawn1;
    Loadout().CharacterGadget2 = Equipment::CharacterGadget_FasterRespawn2;
    Loadout().CharacterGadget3 = Equipment::CharacterGadget_FasterRespawn3;
    PlayerController::Instance()->RenewKit();
    EXPECT_EQ(Mode().GetPlayerRespawnTime(), 25);
}

TEST_F(GameModeBaseTest, DifficultyAndLengthScaleTheDesign)
{
    GlobalData::Difficulty = Difficulty::HellsHighway;
    GlobalData::GameLength = GameLength::VeryLong;
    EXPECT_EQ(Scaled::SpawnCount(20), 96);
    GlobalData::Difficulty = Difficulty::Easy;
    GlobalData::GameLength = GameLength::VeryShort;
    EXPECT_EQ(Scaled::SpawnCount(20), 3);
    EXPECT_FLOAT_EQ(Scaled::TeamToughness(100), 50);
    EXPECT_EQ(Scaled::SpecialUnitChance(), 0);
    GlobalData::Difficulty = Difficulty::None;
    EXPECT_THROW(Scaled::Speed(1), Error);
}

TEST_F(GameModeBaseTest, AFollowerIsAsToughAsTheMatchAndKeepsUp)
{
    GlobalData::Difficulty = Difficulty::Extreme;
    auto unit = Units::Follower({13, 0}, Scaled::TeamToughness(80), 0, 0);
    unit.Weapon = Equipment::Weapon_M4A1;
    auto& ally = Units::SpawnFollower(unit);
    EXPECT_FLOAT_EQ(ally.Health().Value(), 160);
    EXPECT_EQ(ally.CurrentWeapon()->m_EquipmentType, Equipment::Weapon_M4A1);
    PlayerController::Instance()->Teleport({25, 0});
    Advance(8);
    EXPECT_NEAR(ally.Object().Position().x, 25, 4);
}

using SharedMatchTest = RoomServerTest;

/// The match begins without a player whose machine is slow. That player joins the running match later.
TEST_F(SharedMatchTest, NobodyKeepsHisFriendsFromBeginning)
{
    Create(Connect(RoomClient::Main(), "Host"), "Cellar");
    auto& slow = Join(Connect("Mira"), "Cellar");
    MultiplayerManager::ResetMultiplayerInGameFeatures();
    std::vector<std::string> calls;
    slow.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        if (news == PeerMessage::Called)
            calls.push_back(values.at(1).As<std::string>());
    });
    Scenes::Load("DrillGround");
    const auto mode = [] { return Scenes::Find<Drill>(); };
    Advance(4);
    ASSERT_TRUE(mode());
    EXPECT_EQ(mode()->m_Starts, 0);
    EXPECT_NE(InGameUIManager::Instance().m_BlackscreenAnimator->GetInChildren<Label>()->Text().find("Mira"), std::string::npos);
    Advance(8);
    EXPECT_EQ(mode()->m_Starts, 1);

    constexpr uint8_t readyCode = 6;
    slow.SendToOthers(PeerMessage::Created, {slow.AllocateId(), std::string("Player"), Vec2{12, 0}, Turn{}});
    slow.SendEvent(readyCode, {}, To::All);
    EXPECT_TRUE(Until([&] { return std::ranges::count(calls, "JoinRunningMatch") == 1; }));
    EXPECT_TRUE(Until([] { return InGameUIManager::Instance().m_PlayerIndicatorContainer->Children().size() == 1; }));
    EXPECT_EQ(InGameManager::Instance().GetAlivePlayers().size(), 2u);
}
