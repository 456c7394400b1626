#include "engine/input/input.h"
#include "engine/interface/label.h"
#include "engine/physics/collider.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/global_data.h"
#include "game/modes/capture/capture_mode.h"
#include "game/modes/capture/war_shop_items.h"
#include "game/modes/defense/wave_defense.h"
#include "game/modes/framework/passenger.h"
#include "game/modes/mess/trm_mutation.h"
#include "game/modes/stealth/sabotage.h"
#include "game/modes/stealth/stealth_mode_base.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/player/sentry_gun_ability.h"
#include "game/scenery/hidable.h"
#include "game/scenery/mission_interactions.h"
#include "game/scenery/security_cameras.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;

namespace {
/// The local player is a guest whose battle loads later than that of the host, a bare client.
class LateFriendTest : public RoomServerTest {
protected:
    LateFriendTest()
    {
        Create(m_Host, "Quay");
        Join(Connect(RoomClient::Main(), "Guest"), "Quay");
    }
    void Load(const char* scene)
    {
        Scenes::Load(scene);
        Frames(2);
    }
    /// Calls a method of the mode as the host's machine does.
    void CallFromHost(const std::string& call, const ValueList& values = {})
    {
        m_Host.SendToOthers(PeerMessage::Called, {GameModeBase::Instance()->ViewId(), call, values});
        Wait(0.5f);
    }
    void Wait(float seconds)
    {
        for (const double end = Time::Now() + seconds; Time::Now() < end;)
            Pass();
    }
    /// Uses all spots of this type. Returns how many calls with this name the host receives.
    template <class Spot>
    size_t UseAll(const std::string& call)
    {
        size_t heard = 0;
        m_Host.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
            heard += news == PeerMessage::Called && values.at(1).As<std::string>() == call;
        });
        for (const auto& spot : Scenes::FindAll<Spot>())
            spot->OnInteracted().Raise(*spot);
        Wait(0.5f);
        return heard;
    }
    /// Starts the match. Returns the id of the host's character.
    int Begin(Vec2 hostPlace)
    {
        const int host = m_Host.AllocateId();
        m_Host.SendToOthers(PeerMessage::Created, {host, std::string("Player"), hostPlace, Turn{}});
        constexpr uint8_t readyCode = 6;
        m_Host.SendEvent(readyCode, {}, To::All);
        EXPECT_TRUE(Until([] { return !InGameUIManager::Instance().m_BlackscreenAnimator; }));
        return host;
    }

    RoomClient& m_Host = Connect("Host");
};
}

TEST_F(LateFriendTest, HeHasThePointsThatWereEarnedMeanwhile)
{
    Load("WaveDefense");
    CallFromHost("GiveDP", {60});
    Begin({50, 0});
    EXPECT_EQ(WaveDefense::Instance().DefensePoints(), 60);
}

TEST_F(LateFriendTest, TheWaveThatIsFoughtIsStillToBeSurvived)
{
    Load("WaveDefense");
    const int waves = GameModeBase::Instance()->As<WaveModeBase>()->GetWavesLeft();
    CallFromHost("SyncWaveStartCounter", {1});
    Begin({50, 0});
    const std::string text = DisplayNotices::Instance().m_ObjectiveText->Text();
    EXPECT_NE(text.find(std::to_string(waves)), std::string::npos) << text;
}

TEST_F(LateFriendTest, HisCabinetsAreAsQuickAsTheShopHasMadeThem)
{
    Load("FrontLine");
    CallFromHost("IncreasePlayerUpgradeLevel", {ToValue(WarShopItem::QuickReplenish)});
    EXPECT_FLOAT_EQ(GameModeBase::Instance()->ResupplyCabinetReuseTime(), 90 * 0.95f);
}

TEST_F(LateFriendTest, HeReadsHowManyWavesOfTheMessAreLeft)
{
    Load("TotallyRandomMess");
    const auto drawn = [](TRMMutation mutation) { return ToValue(static_cast<uint8_t>(mutation)); };
    for (int wave = 0; wave < 3; ++wave)
        CallFromHost("SyncRules",
                     {drawn(TRMMutation::Enemy_Classic), drawn(TRMMutation::Rule_MegaHeal), drawn(TRMMutation::Rule_Bomberman)});
    const std::string text = DisplayNotices::Instance().m_ObjectiveText->Text();
    EXPECT_NE(text.find("8"), std::string::npos);
    Begin({50, 0});
    EXPECT_EQ(DisplayNotices::Instance().m_ObjectiveText->Text(), text);
}

TEST_F(LateFriendTest, HeCanPlantTheBombsThatAreLeft)
{
    Load("Sabotage");
    CallFromHost("SyncBombDeploy", {0});
    Begin({50, 0});
    EXPECT_EQ(UseAll<Interaction::PlantBombInteraction>("ProcessBombDeploy"), Sabotage::BombCount - 1);
}

TEST_F(LateFriendTest, HeFindsTheWayOutIfAllBombsArePlanted)
{
    Load("Sabotage");
    for (int spot = 0; spot < Sabotage::BombCount; ++spot)
        CallFromHost("SyncBombDeploy", {spot});
    Wait(3);    // until the announcement is over
    const std::string text = DisplayNotices::Instance().m_ObjectiveText->Text();
    Begin({50, 0});
    EXPECT_EQ(DisplayNotices::Instance().m_ObjectiveText->Text(), text);
    EXPECT_TRUE(GameModeBase::Instance()->As<Sabotage>()->m_ExtractionHeloAnimator->Object().IsActive());
}

TEST_F(LateFriendTest, HeCanBurnTheCachesThatAreLeft)
{
    Load("SearchAndDestroy");
    const auto count = Scenes::FindAll<Interaction::DestroyWeaponCacheInteraction>().size();
    CallFromHost("SyncDestroyWeaponCache", {0, Vec2{}});    // the host's character doesn't exist on this machine yet
    Begin({50, 0});
    EXPECT_EQ(UseAll<Interaction::DestroyWeaponCacheInteraction>("ProcessDestroyWeaponCache"), count - 1);
}

TEST_F(LateFriendTest, HeFindsNoSwitchForCamerasThatAreOff)
{
    for (const char* call : {"SyncDisableCCTVInteraction", "SwitchStealthToLoud"}) {
        Load("BaseInfiltration");
        const auto box = Scenes::Find<Interaction::DisableCCTVsInteraction>();
        CallFromHost(call);
        Begin({50, 0});
        EXPECT_FALSE(box->Object().IsActive()) << call;
    }
}

TEST_F(LateFriendTest, HeReadsHowMuchLootIsLeft)
{
    Load("BaseInfiltration");
    CallFromHost("SyncTakeLoot");
    const std::string text = DisplayNotices::Instance().m_ObjectiveText->Text();
    Begin({50, 0});
    EXPECT_EQ(DisplayNotices::Instance().m_ObjectiveText->Text(), text);
}

/// While the guest's battle was loading, an enemy appeared, died and was removed. Then another enemy came from the same pool.
TEST_F(LateFriendTest, WhoStillLivesIsNoCorpseToHim)
{
    Load("Bodycount");
    int enemy = 0;
    for (const bool falls : {true, false}) {
        enemy = m_Host.AllocateId();
        m_Host.SendToOthers(PeerMessage::Created, {enemy, std::string("Enemy"), Vec2{60, 0}, Turn{}});
        if (falls) {
            m_Host.SendToOthers(PeerMessage::Called, {enemy, std::string("SyncDead"), ValueList{false, std::string()}});
            m_Host.SendToOthers(PeerMessage::Destroyed, {enemy});
        }
    }
    ASSERT_TRUE(Until([&] { return NetworkIdentity::Find(enemy) != nullptr; }));
    Frames(2);
    const auto unit = NetworkIdentity::Find(enemy)->Get<BaseCharacterController>();
    EXPECT_TRUE(unit->Health().Alive());
    EXPECT_TRUE(std::ranges::any_of(unit->Colliders(), [](const auto& part) { return part->IsEnabled(); }));
}

TEST_F(LateFriendTest, HeIsPaidForWhatWasKilledMeanwhile)
{
    RoomClient::Main().SetEventDelivery(false);    // keeps messages back, as the loading screen does
    constexpr int managers = 1;
    m_Host.Send(PeerMessage::States, {managers, ValueList{7, 7, 7}}, ReceiverCode(To::Others));
    Wait(0.5f);
    Load("PublicEnemy");
    ASSERT_TRUE(Until([] { return InGameManager::HasBegun(); }));
    Frames(2);
    EXPECT_EQ(InGameManager::Instance().Bodycount(), 7);
}

TEST_F(LateFriendTest, HeGetsOutWhereTheOthersAreByNow)
{
    constexpr Vec2 host{300, 0};
    Load("Siege");
    Begin(host);
    CallFromHost("JoinRunningMatch");
    const auto& player = *PlayerController::Instance();
    EXPECT_LT(player.Object().Position().y, -10) << "the player must still sit in the van";
    Wait(6);
    EXPECT_LT(player.GetDistance(host), 8);
}

TEST_F(LateFriendTest, HeGetsOutThoughTheHostHasFallen)
{
    Load("Siege");
    const int host = Begin({300, 0});
    CallFromHost("JoinRunningMatch");
    m_Host.SendToOthers(PeerMessage::Called, {host, std::string("SyncDead"), ValueList{false, std::string()}});
    Wait(6);
    EXPECT_GE(PlayerController::Instance()->Object().Position().y, 0);
}

TEST_F(LateFriendTest, HeDoesNotGetOutIntoTheVanOfWhoIsLaterStill)
{
    auto& later = Join(Connect("Mira"), "Quay");
    Load("Siege");
    const int host = Begin({300, 0});
    CallFromHost("JoinRunningMatch");
    later.SendToOthers(PeerMessage::Created,
                       {later.AllocateId(), std::string("Player"), PlayerController::Instance()->Object().Position(), Turn{}});
    m_Host.SendToOthers(PeerMessage::Called, {host, std::string("SyncDead"), ValueList{false, std::string()}});
    Wait(6);
    EXPECT_GE(PlayerController::Instance()->Object().Position().y, 0);
}

TEST_F(LateFriendTest, WhoReturnsWhileAllOthersStillRideInTheVanStandsWhereHeFell)
{
    Load("Siege");
    Begin(GameModeBase::Instance()->GetPlayerSpawnPoint(0));    // the host still sits in the van, as if the host's machine had loaded last
    Wait(6);
    auto& player = *PlayerController::Instance();
    player.Health().Kill();
    EXPECT_LT(Distance(GameModeBase::Instance()->GetPlayerRespawnPoint(1), player.Object().Position()), 1);
}

TEST_F(LateFriendTest, WhoReturnsWhileTheHostHidesStandsBesideTheHidingSpot)
{
    Load("BaseInfiltration");
    const auto& mode = *GameModeBase::Instance()->As<StealthModeBase>();
    const Vec2 spot = Scenes::Find<Interaction::Hidable>()->Object().Position();
    const int host = Begin(spot - Vec2{40, 0});    // the host went there while this machine was loading
    CallFromHost("SyncHide", {host, spot, true});
    NetworkIdentity::Find(host)->Object().SetPosition(mode.m_HidingDestination->Position());
    EXPECT_LT(Distance(mode.GetPlayerRespawnPoint(1), spot), 1);
}

TEST_F(LateFriendTest, WhoReturnsStandsBesideNobodyWhoClaimsToHideOutsideTheLevel)
{
    auto& other = Join(Connect("Mallory"), "Quay");
    Load("BaseInfiltration");
    const Vec2 spot = Scenes::Find<Interaction::Hidable>()->Object().Position();
    const int host = Begin(spot), soldier = other.AllocateId();
    other.SendToOthers(PeerMessage::Created, {soldier, std::string("Player"), spot, Turn{}});
    other.SendToOthers(PeerMessage::Called,
                       {GameModeBase::Instance()->ViewId(), std::string("SyncHide"), ValueList{soldier, Vec2{100'000, 0}, true}});
    m_Host.SendToOthers(PeerMessage::Called, {host, std::string("SyncDead"), ValueList{false, std::string()}});
    Wait(2);
    PlayerController::Instance()->SetInvulnerable(0);
    PlayerController::Instance()->Health().Kill();
    EXPECT_LT(GameModeBase::Instance()->GetPlayerRespawnPoint(1).x, 10'000);
    const Vec2 hidingPlace = GameModeBase::Instance()->As<StealthModeBase>()->m_HidingDestination->Position();
    EXPECT_FALSE(InGameManager::IsInLevel(hidingPlace + Vec2{0, 31}));    // between the level and the hidden floor below it
}

TEST_F(LateFriendTest, WhoHasFallenWatchesTheHidingSpotOfHisFriend)
{
    Load("BaseInfiltration");
    const Vec2 spot = Scenes::Find<Interaction::Hidable>()->Object().Position();
    const int host = Begin(spot);
    PlayerController::Instance()->SetInvulnerable(0);
    PlayerController::Instance()->Health().Kill();
    CallFromHost("SyncHide", {host, spot, true});
    NetworkIdentity::Find(host)->Object().SetPosition(GameModeBase::Instance()->As<StealthModeBase>()->m_HidingDestination->Position());
    Wait(2);
    EXPECT_LT(Distance(PlayerCameraController::Instance().Object().Position(), spot), 10);
}

TEST_F(LateFriendTest, WhoHasFallenIsFlownOutWithTheOthers)
{
    for (const auto& [scene, call] : {std::pair{"TrainAssault", "ProcessEscapeTrigger"}, std::pair{"PilotRescue", "HandleEscapeTrigger"}}) {
        Load(scene);
        EXPECT_TRUE(GameModeBase::Instance()->MayRespawn()) << scene;
        CallFromHost(call);
        EXPECT_FALSE(GameModeBase::Instance()->MayRespawn()) << scene;
    }
}

TEST_F(LateFriendTest, WhoHasFallenLooksOnDuringTheFlightHome)
{
    for (const auto& [scene, call] : {std::pair{"Sabotage", "PlayEndCutscene"}, std::pair{"PilotRescue", "HandleEscapeTrigger"}}) {
        Load(scene);
        Begin({50, 0});
        PlayerController::Instance()->SetInvulnerable(0);
        PlayerController::Instance()->Health().Kill();
        const auto& display = InGameUIManager::Instance();
        EXPECT_TRUE(display.m_RespawnIndicator->IsActive() && display.m_SpectatorControls->IsActive()) << scene;
        CallFromHost(call);
        EXPECT_FALSE(display.m_RespawnIndicator->IsActive() || display.m_SpectatorControls->IsActive()) << scene;
    }
}

TEST_F(LateFriendTest, AHostLeadsNobodyBeyondTheLastPhase)
{
    Load("PublicEnemy");
    for (const int phase : {1'000'000, -1'000'000}) {
        CallFromHost("SyncPhase", {phase});
        EXPECT_GT(GameModeBase::Instance()->DescribePlayer().Health, 0);
    }
}

TEST_F(RoomServerTest, TheLastTerminatorNeedNotWaitForOneWhoNeverCame)
{
    Create(Connect(RoomClient::Main(), "Host"), "Cellar");
    auto& slow = Join(Connect("Mira"), "Cellar");
    Scenes::Load("PublicTermination");
    Advance(14);    // longer than the match waits for anybody
    slow.Disconnect();
    EXPECT_TRUE(Until([] { return RoomClient::Main().PlayerCount() == 1; }));
    PlayerController::Instance()->Health().Kill();
    Advance(0.2f);
    EXPECT_EQ(GameModeBase::Instance()->Failure(), MissionFailureType::TerminatorsDead);
}

/// The guest who joins late is moved to the host. So the host's position must
/// arrive first: without it, the guest would be moved to an outdated position.
TEST_F(RoomServerTest, WhoComesLateHearsFirstWhereTheHostStands)
{
    Create(Connect(RoomClient::Main(), "Host"), "Cellar");
    auto& late = Join(Connect("Mira"), "Cellar");
    Scenes::Load("Bodycount");
    Advance(14);
    std::vector<std::string> heard;
    late.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        if (news == PeerMessage::Called)
            heard.push_back(values.at(1).As<std::string>());
    });
    constexpr uint8_t readyCode = 6;
    late.SendEvent(readyCode, {}, To::All);
    EXPECT_TRUE(Until([&] { return std::ranges::count(heard, "JoinRunningMatch") == 1; }));
    EXPECT_LT(std::ranges::find(heard, "TeleportInternal"), std::ranges::find(heard, "JoinRunningMatch"));
}

/// The match begins in a cabin from which the player is flown to the fight. A sentry gun that is placed there would stay behind.
TEST_F(LateFriendTest, WhoWaitsForHisFriendsSetsUpNothingYet)
{
    GlobalData::ActivePerk = PerkType::Technician;
    Load("TrainAssault");
    ASSERT_TRUE(Until([] { return InGameManager::HasBegun(); }));
    int guns = 0;
    m_Host.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        guns += news == PeerMessage::Called && values.at(1).As<std::string>() == "CreateSentryGunFromMaster";
    });
    Input::AddEvent({.What = InputEvent::Kind::KeyDown, .KeyCode = Key::C});
    Wait(0.5f);
    EXPECT_EQ(guns, 0);
    EXPECT_FALSE(PlayerController::Instance()->Get<SentryGunAbility>()->SentryDeployed());
}

/// The first player may board the helicopter while it is still on its way on another machine: the countdowns
/// of two machines differ, and a player who joined late has only just received the call for the helicopter.
TEST_F(LateFriendTest, WhoseHelicopterIsStillOnItsWayIsFlownOutWithTheOthers)
{
    struct Mission {
        const char *Scene, *Called, *Escaped;
        float Waited;    // seconds since the call
    };
    constexpr const char *plant = "PlantBombAndWaitUntilHelicopterArrivesInternal", *call = "HandleCallExtractionTrigger";
    for (const auto& mission :
         {Mission{"TrainAssault", plant, "ProcessEscapeTrigger", 47},    // the helicopter is about to land
          Mission{"PilotRescue", call, "HandleEscapeTrigger", 50}, Mission{"TrainAssault", plant, "ProcessEscapeTrigger", 14},
          Mission{"PilotRescue", call, "HandleEscapeTrigger", 5}}) {
        Load(mission.Scene);
        Begin({50, 0});
        PlayerController::Instance()->SetInvulnerable(10000);
        CallFromHost(mission.Called);
        Advance(mission.Waited);
        for (int zone = 0; zone < 12; ++zone)
            m_Host.SendToOthers(PeerMessage::Called, {GameModeBase::Instance()->ViewId(), std::string("CloseZone"), ValueList{zone}});
        CallFromHost(mission.Escaped);
        Wait(4);
        EXPECT_TRUE(Passenger::IsInCabin(PlayerController::Instance()->Object().Position())) << mission.Scene;
        EXPECT_FALSE(DisplayNotices::Instance().m_ETAText->Object().IsActive()) << mission.Scene;
    }
}
