#include "engine/core/screen.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/interface/area.h"
#include "engine/interface/input_field.h"
#include "engine/interface/visible_control.h"
#include "engine/physics/collider.h"
#include "engine/room/network_objects.h"
#include "engine/scene/world.h"
#include "game/battle/display_chat.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/battle/player_indicator.h"
#include "game/characters/character_ui.h"
#include "game/frame/dialog.h"
#include "game/frame/player_data_manager.h"
#include "game/kinds/items.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;
using Multiplayer::MultiplayerManager;
using Multiplayer::Chat::MessageType;
using Multiplayer::Chat::QuickMessageType;

namespace {
/// The local player is a guest in a room with two other players: the host and "Mira" (`m_Friend`). Each player has a soldier.
class MatchRoomTest : public RoomServerTest {
protected:
    MatchRoomTest()
    {
        Create(m_Host, "Cellar");
        Join(m_Friend, "Cellar");
        Join(Connect(RoomClient::Main(), "Guest"), "Cellar");
        Scenes::Load("EmptyField");
        Frames(2);
        for (auto* client : {&m_Host, &m_Friend})
            client->SendToOthers(PeerMessage::Created, {client->AllocateId(), std::string("Player"), Vec2{10, 0}, Turn{}});
        NetworkObjects::Create("Player", {20, 0});
        EXPECT_TRUE(Until([] { return InGameManager::HasBegun() && Match().Players().size() == 3; }));
        Match().OnGameOver().Add([this] { ++m_Ends; });
    }

    static InGameManager& Match() { return InGameManager::Instance(); }
    static PlayerController& FigureOf(const RoomClient& client)
    {
        return *Match().GetPlayerControllerByActorNumber(client.LocalPlayer().Number);
    }
    static std::string Banner() { return InGameUIManager::Instance().Chat().m_QuickMessageText->Text(); }
    static void Say(RoomClient& client, MessageType kind, std::string text)
    {
        constexpr uint8_t ChatCode = 3;
        client.SendEvent(ChatCode, {ToValue(kind), std::move(text)}, To::All);
    }

    RoomClient& m_Host = Connect("Host");
    RoomClient& m_Friend = Connect("<b>Mira</b>");
    int m_Ends = 0;
};
}

TEST_F(MatchRoomTest, FriendsSendEachOtherQuickMessages)
{
    Say(m_Friend, MessageType::Quick, "3");
    EXPECT_TRUE(Until([] { return Banner().find("Mira") != std::string::npos; })) << Banner();
    EXPECT_EQ(Banner().find("<b>"), std::string::npos);

    std::string heard;
    m_Friend.On.Custom.Add([&](uint8_t, const ValueList& payload, int) { heard = payload.at(1).As<std::string>(); });
    Match().SendQuickMessage(QuickMessageType::Thanks);
    EXPECT_TRUE(Until([&] { return heard == "52" && Banner().find("Guest") != std::string::npos; }));
    const auto before = Banner();
    for (const char* nonsense : {"300", "", "Medic", "3 3"})
        Say(m_Friend, MessageType::Quick, nonsense);
    Say(m_Friend, MessageType::System, "You have won");
    Say(m_Friend, MessageType::User, "Over here");
    const auto lines = [] { return InGameUIManager::Instance().Chat().m_ChatMessageContainer->Children(); };
    EXPECT_TRUE(Until([&] { return !lines().empty(); }));
    EXPECT_EQ(lines().size(), 1u);
    EXPECT_EQ(Banner(), before);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(MatchRoomTest, WhoWritesASecondLineThrowsNoGrenade)
{
    const auto& chat = InGameUIManager::Instance().Chat();
    Tap(Key::T);
    ASSERT_TRUE(chat.IsChatContainerVisible());
    chat.m_ChatMessageInputField->SetValue("Over here");
    Tap(Key::Return);
    EXPECT_EQ(chat.m_ChatMessageInputField->Value(), "");
    EXPECT_EQ(InputField::Focused(), chat.m_ChatMessageInputField);
    Tap(Key::Return);
    EXPECT_FALSE(chat.IsChatContainerVisible());
    EXPECT_FALSE(InputField::Focused());

    Tap(Key::Y);
    ASSERT_TRUE(chat.IsQuickMessageContainerVisible());
    Tap(Key::Escape);
    EXPECT_FALSE(chat.IsQuickMessageContainerVisible());
    EXPECT_FALSE(Match().Paused());
}

TEST_F(MatchRoomTest, ThePauseMenuHasAllKeysForItself)
{
    const auto& chat = InGameUIManager::Instance().Chat();
    Tap(Key::T);
    Match().PauseGame();
    EXPECT_FALSE(chat.IsChatContainerVisible());
    Tap(Key::Y);
    EXPECT_FALSE(chat.IsQuickMessageContainerVisible());
    Match().ResumeGame();
    Tap(Key::Y);
    EXPECT_TRUE(chat.IsQuickMessageContainerVisible());
}

TEST_F(MatchRoomTest, WhoeverLeavesTakesHisSoldierAlong)
{
    const int number = m_Friend.LocalPlayer().Number;
    const auto soldier = Match().GetPlayerControllerByActorNumber(number);
    ASSERT_TRUE(soldier);
    EXPECT_EQ(Match().GetPlayerControllerByViewID(soldier->ViewId()), soldier);
    EXPECT_EQ(Match().GetMasterPlayerController(), Match().GetPlayerControllerByActorNumber(m_Host.LocalPlayer().Number));

    std::string left;
    Match().OnPlayerLeft().Add([&](PlayerController& player) { left += std::to_string(player.OwnerNumber()); });
    m_Friend.LeaveRoom();
    EXPECT_TRUE(Until([&] { return !left.empty(); }));
    Frames(2);
    EXPECT_EQ(left, std::to_string(number));
    EXPECT_FALSE(soldier->Object().IsActive());
    EXPECT_FALSE(Match().GetPlayerControllerByActorNumber(number));
    EXPECT_EQ(Match().Players().size(), 2u);
    EXPECT_EQ(InGameUnitManager::Instance().SpawnedAllies().size(), 2u);
    EXPECT_EQ(m_Ends, 0);
}

/// Both players' new soldiers come from the same pool, so each may get the object that was the other player's soldier.
TEST_F(MatchRoomTest, WhoBeginsAnewIsKnownByHisNewSoldier)
{
    for (auto* first : {&m_Host, &m_Friend}) {
        auto* second = first == &m_Host ? &m_Friend : &m_Host;
        for (auto* client : {&m_Host, &m_Friend})
            client->SendToOthers(PeerMessage::Destroyed, {FigureOf(*client).ViewId()});
        for (auto* client : {first, second}) {
            const int soldier = client->AllocateId();
            client->SendToOthers(PeerMessage::Created, {soldier, std::string("Player"), Vec2{10, 0}, Turn{}});
            EXPECT_TRUE(Until([&] {
                const auto known = Match().GetPlayerControllerByActorNumber(client->LocalPlayer().Number);
                return known && known->ViewId() == soldier;
            }));
        }
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(MatchRoomTest, TheFallenWatchesTheLiving)
{
    const auto& watched = PlayerCameraController::Instance().m_Target;
    const auto isWatched = [&](int place) {
        return watched == Match().Players()[static_cast<size_t>(place)].Character->Object().Find("CameraFollowTarget");
    };
    Match().FollowNextPlayer();
    EXPECT_TRUE(isWatched(1));
    Match().FollowPreviousPlayer();
    Match().FollowPreviousPlayer();
    EXPECT_TRUE(isWatched(2));
    Match().FollowNextPlayer();
    EXPECT_TRUE(isWatched(0));

    const auto friendsFigure = FigureOf(m_Friend).Object().Find("CameraFollowTarget");
    while (watched != friendsFigure)
        Match().FollowNextPlayer();
    m_Friend.LeaveRoom();
    EXPECT_TRUE(Until([] { return Match().Players().size() == 2; }));
    EXPECT_TRUE(isWatched(0) || isWatched(1));
}

TEST_F(MatchRoomTest, OfTwoWhoTakeOneWeaponTheSlowerGoesOnWithHisSecond)
{
    auto& player = *PlayerController::Instance();
    auto& second = Weapon::WeaponBase::Create(Equipment::Weapon_Glock17);
    auto& wanted = Weapon::WeaponBase::Create(Equipment::Weapon_AK47);
    player.SetAltWeapon(second);
    player.PickupWeapon(wanted);
    wanted.BroadcastOwner(true);
    const auto say = [&](RoomClient& client) {
        client.Send(PeerMessage::Called, {wanted.ViewId(), std::string("SyncOwner"), ValueList{FigureOf(m_Friend).ViewId(), true}},
                    ReceiverCode(To::Others));
    };
    say(m_Friend);    // the other player's claim alone changes nothing: the host decides
    for (int i = 0; i < 30; ++i)
        Pass();
    EXPECT_EQ(player.CurrentWeapon(), &wanted);
    say(m_Host);
    EXPECT_TRUE(Until([&] { return player.CurrentWeapon() == &second; }));
    EXPECT_EQ(player.AltWeapon(), nullptr);
    EXPECT_EQ(wanted.Owner(), &FigureOf(m_Friend).Object());
}

TEST_F(MatchRoomTest, AWeaponThatHasGoneIsNoLongerOffered)
{
    auto& player = *PlayerController::Instance();
    auto& own = Weapon::WeaponBase::Create(Equipment::Weapon_Glock17);
    player.PickupWeapon(own);
    auto& found = Weapon::WeaponBase::Create(Equipment::Weapon_AK47, player.Object().Position());
    Frames(2);
    const auto& offer = InGameUIManager::Instance().m_SwitchWeaponButton->Object();
    EXPECT_TRUE(offer.IsActive());
    m_Friend.Send(PeerMessage::Called, {found.ViewId(), std::string("SyncOwner"), ValueList{FigureOf(m_Friend).ViewId(), true}},
                  ReceiverCode(To::Others));
    EXPECT_TRUE(Until([&] { return found.Owner() == &FigureOf(m_Friend).Object(); }));
    Frames(2);
    EXPECT_FALSE(offer.IsActive());
    Tap(Key::F);
    EXPECT_EQ(player.CurrentWeapon(), &own);
    EXPECT_EQ(found.Owner(), &FigureOf(m_Friend).Object());

    auto& vanishing = Weapon::WeaponBase::Create(Equipment::Weapon_AK47, player.Object().Position());
    Frames(2);
    EXPECT_TRUE(offer.IsActive());
    m_Host.SendToOthers(PeerMessage::Destroyed, {vanishing.ViewId()});
    EXPECT_TRUE(Until([&] { return !vanishing.Object().IsActive(); }));
    EXPECT_FALSE(offer.IsActive());
}

/// The master destroys a weapon only for its owner, so the guest must request it before the soldier drops the weapon.
TEST_F(MatchRoomTest, AGuestLetsHisWeaponBeTakenAwayBeforeHeLetsItGo)
{
    auto& player = *PlayerController::Instance();
    auto& weapon = Weapon::WeaponBase::Create(Equipment::Weapon_AK47);
    player.PickupWeapon(weapon);
    weapon.BroadcastOwner(true);
    std::vector<std::string> calls;
    m_Host.On.ObjectMessage.Add([&, id = weapon.ViewId()](PeerMessage news, const ValueList& values, int) {
        if (news == PeerMessage::Called && values.at(0).As<int32_t>() == id)
            calls.push_back(values.at(1).As<std::string>());
    });
    player.Health().TakeDamage({.Damage = 5000, .DamageGiverDistance = 1});
    EXPECT_TRUE(Until([&] { return std::ranges::count(calls, "DestroyImmediate") == 1; }));
    EXPECT_EQ(std::ranges::count(calls, "BroadcastDetachFromOwner") + std::ranges::count(calls, "SyncNoOwner"), 0);
}

/// The weapon is hidden when its owner is blown apart. When it comes from the pool again, it must be visible.
TEST_F(MatchRoomTest, AGuestWhoWasBlownUpSeesHisNextWeapons)
{
    auto& player = *PlayerController::Instance();
    auto& weapon = Weapon::WeaponBase::Create(Equipment::Weapon_AK47);
    player.PickupWeapon(weapon);
    player.Health().TakeDamage({.Damage = 5000, .DamageType = Weapon::DamageType::Explosive, .DamageGiverDistance = 1});
    m_Host.SendToOthers(PeerMessage::Destroyed, {weapon.ViewId()});
    EXPECT_TRUE(Until([&] { return !weapon.Object().IsActive(); }));
    const auto& next = Weapon::WeaponBase::Create(Equipment::Weapon_AK47);
    EXPECT_TRUE(next.Object().GetInChildren<Sprite>()->IsVisible());
}

/// A weapon that returns to the pool must lose its listeners: otherwise, the guest would hear each hit several times.
TEST_F(MatchRoomTest, AWeaponThatAGuestHasReplacedForgetsHim)
{
    auto& player = *PlayerController::Instance();
    auto& first = Weapon::WeaponBase::Create(Equipment::Weapon_AK47);
    player.ReplaceWeapon(first);
    player.ReplaceWeapon(Weapon::WeaponBase::Create(Equipment::Weapon_M870));
    m_Host.SendToOthers(PeerMessage::Destroyed, {first.ViewId()});
    EXPECT_TRUE(Until([&] { return !first.Object().IsActive(); }));
    EXPECT_TRUE(Weapon::WeaponBase::Create(Equipment::Weapon_AK47).OnHitOnce().IsEmpty());
}

TEST_F(MatchRoomTest, ALaserGoesOutWhenAFriendDropsHisWeaponAndShinesForTheNextUser)
{
    auto& weapon = Weapon::WeaponBase::Create(Equipment::Weapon_AK47);
    const auto fit = [&] { weapon.SetAttachmentByEquipment(Equipment::WeaponGadget_LaserSight, false); };
    const auto isLit = [&] { return weapon.Object().FindBelow("Beam")->IsActive(); };
    FigureOf(m_Friend).PickupWeapon(weapon);
    fit();
    EXPECT_TRUE(isLit());
    m_Friend.Send(PeerMessage::Called, {weapon.ViewId(), std::string("BroadcastDetachFromOwner"), ValueList{}}, ReceiverCode(To::Others));
    EXPECT_TRUE(Until([&] { return !weapon.Owner(); }));
    EXPECT_FALSE(isLit());

    weapon.OnPooledObjectReturn();
    weapon.Initialize();
    FigureOf(m_Friend).PickupWeapon(weapon);
    fit();
    EXPECT_TRUE(isLit());
}

/// Only the master's machine detects what a projectile hits.
TEST_F(MatchRoomTest, AGuestLearnsThatHisRocketHasHit)
{
    auto& player = *PlayerController::Instance();
    auto& launcher = Weapon::WeaponBase::Create(Equipment::Weapon_RPG7);
    player.PickupWeapon(launcher);
    launcher.BroadcastOwner(true);
    int hits = 0;
    launcher.OnHitOnce().Add([&](Weapon::WeaponBase&, Vec2) { ++hits; });
    const auto tell = [&](float damage) {
        m_Host.Send(PeerMessage::Called, {launcher.ViewId(), std::string("HearOfHit"), ValueList{Vec2{15, 0}, damage, true}},
                    ReceiverCode(To::Others));
    };
    const auto& best = PlayerDataManager::SavedData().Analytics.BestDamage;
    tell(321);
    EXPECT_TRUE(Until([&] { return hits == 1; }));
    EXPECT_EQ(best.Value, 321);
    player.DropCurrentWeapon();    // while the last rocket is still in the air
    tell(322);
    EXPECT_TRUE(Until([&] { return best.Value == 322; }));
}

TEST_F(MatchRoomTest, EverybodySeesThatARocketLauncherIsLoadedAgain)
{
    auto& launcher = Weapon::WeaponBase::Create(Equipment::Weapon_RPG7);
    const auto isLoaded = [&] { return launcher.Object().Child("Sprite/Magazine").IsActive(); };
    const auto say = [&](const char* what) {
        m_Friend.Send(PeerMessage::Called, {launcher.ViewId(), std::string(what), ValueList{}}, ReceiverCode(To::Others));
    };
    FigureOf(m_Friend).PickupWeapon(launcher);
    say("PlayFireVFX");
    EXPECT_TRUE(Until([&] { return !isLoaded(); }));
    say("OnMagAttached");
    EXPECT_TRUE(Until([&] { return isLoaded(); }));

    int told = 0;
    m_Friend.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        told += news == PeerMessage::Called && values.at(1).As<std::string>() == "OnMagAttached";
    });
    auto& own = Weapon::WeaponBase::Create(Equipment::Weapon_RPG7);
    PlayerController::Instance()->PickupWeapon(own);
    own.m_CurrentAmmoInClip = 0;
    own.Reload();
    EXPECT_TRUE(Until([&] { return told == 1; }));
}

TEST_F(MatchRoomTest, TheHostLearnsWhichLimbAGuestHasHit)
{
    const int id = m_Host.AllocateId();
    m_Host.SendToOthers(PeerMessage::Created, {id, std::string("Enemy"), Vec2{25, 0}, Turn{}});
    ASSERT_TRUE(Until([&] { return NetworkIdentity::Find(id) != nullptr; }));
    Frames(2);
    std::vector<std::string> told;
    m_Host.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        if (news == PeerMessage::Called && values.at(1).As<std::string>() == "RecordHit")
            told.push_back(values.at(2).As<ValueList>().at(0).As<std::string>());
    });
    auto& enemy = *NetworkIdentity::Find(id)->Get<HumanoidBaseController>();
    // The first hit is sent, too: other players may have hit the enemy before.
    for (const char* part : {"Torso", "LowerArmL", "LowerArmL", "Torso"})
        enemy.OnBodyHit().Raise(enemy, *enemy.Object().FindBelow(part)->Get<Collider>(), Vec2{1, 0});
    EXPECT_TRUE(Until([&] { return told.size() == 3; }));
    EXPECT_EQ(told, (std::vector<std::string>{"", "LowerArmL", ""}));

    auto& player = *PlayerController::Instance();    // the guest's machine, too, receives from the host where the guest's soldier was hit
    std::string lost;
    player.OnBodyAmputated().Add([&](const std::string& part) { lost = part; });
    m_Host.Send(PeerMessage::Called, {player.ViewId(), std::string("RecordHit"), ValueList{std::string("UpperArmL"), Vec2{1, 0}}},
                ReceiverCode(To::Others));
    for (int i = 0; i < 30; ++i)
        Pass();
    told.clear();
    player.Health().Kill();
    EXPECT_EQ(lost, "UpperArmL");
    // Only the guest's machine knew of this hit. The others need it, too: the limb flies in the direction of the shot.
    EXPECT_TRUE(Until([&] { return told == std::vector<std::string>{"UpperArmL"}; }));
}

/// Several hits share one message: with a message for each hit, the host of a big battle would exceed the server's limit and be removed.
TEST_F(MatchRoomTest, FriendsSeeEveryHitThoughFewMessagesTellOfThem)
{
    int messages = 0;
    std::vector<float> seen;
    m_Friend.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        if (news != PeerMessage::Called || values.at(1).As<std::string>() != "SyncHitVFX")
            return;
        const auto& damage = values.at(2).As<ValueList>().at(0).As<std::vector<float>>();
        seen.insert(seen.end(), damage.begin(), damage.end());
        ++messages;
    });
    auto& health = PlayerController::Instance()->Health();
    std::vector<float> hits;
    health.OnHit().Add([&](Health&, const Weapon::DamageInfo& hit) { hits.push_back(hit.Damage); });
    for (int frame = 0; frame < 60; ++frame) {
        for (int hit = 1; hit <= 3; ++hit)
            health.TakeDamage({.Damage = 0.01f * static_cast<float>(hit)});
        Pass();
    }
    EXPECT_TRUE(Until([&] { return seen.size() >= 180; }));
    EXPECT_EQ(seen, hits);
    EXPECT_LE(messages, 12);

    const int id = m_Host.AllocateId();
    m_Host.SendToOthers(PeerMessage::Created, {id, std::string("Enemy"), Vec2{22, 0}, Turn{}});
    m_Host.SendToOthers(
        PeerMessage::Called,
        {id, std::string("SyncHitVFX"), ValueList{std::vector{71.0f, 72.0f}, std::vector<uint8_t>{0, 1}, std::vector<int32_t>{0, 0}}});
    const auto isWritten = [](const char* number) {
        return std::ranges::any_of(Scenes::FindAll<WorldLabel>(),
                                   [&](const auto& label) { return label->Text().find(number) != std::string::npos; });
    };
    EXPECT_TRUE(Until([&] { return isWritten("71") && isWritten("72"); }));
}

/// A healing shot must not report a hit limb: the machine of the healed player would refuse a hit by an ally.
TEST_F(MatchRoomTest, WhatHealsAFriendWoundsNoLimb)
{
    int healed = 0, wounded = 0;
    m_Host.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        healed += news == PeerMessage::Called && values.at(1).As<std::string>() == "CreateHealImpacts";
        wounded += news == PeerMessage::Called && values.at(1).As<std::string>() == "RecordHit";
    });
    auto& player = *PlayerController::Instance();
    player.PickupWeapon(Weapon::WeaponBase::Create(Equipment::Weapon_SMG5HDP));
    EXPECT_TRUE(Until([&] {
        player.Teleport({5, 0.1f * static_cast<float>(healed % 10)});    // so that the shots pass from the chest to above the head
        player.FireCurrentWeapon();
        return healed >= 20;
    }));
    EXPECT_EQ(wounded, 0);
}

TEST_F(MatchRoomTest, EverybodyKnowsWhoHeIs)
{
    const int number = RoomClient::Main().LocalPlayer().Number;
    EXPECT_TRUE(Until([&] { return m_Host.FindPlayer(number)->Properties.contains("PerkType"); }));
    EXPECT_EQ(m_Host.FindPlayer(number)->Nickname, "Guest");
}

TEST_F(MatchRoomTest, NoFriendCoversHimOnHisOwnScreen)
{
    const int level = PlayerController::Instance()->Get<SortingGroup>()->m_Level;
    for (const auto* client : {&m_Host, &m_Friend})
        EXPECT_LT(FigureOf(*client).Get<SortingGroup>()->m_Level, level);
}

TEST_F(MatchRoomTest, NoLabelCoversThatOfAnotherPlayer)
{
    auto &player = *PlayerController::Instance(), &host = FigureOf(m_Host), &other = FigureOf(m_Friend);
    const auto areShown = [](const PlayerController& figure) {
        const bool isAmmoShown = figure.CharacterUI().m_AmmoText->IsVisible();
        EXPECT_EQ(figure.m_WeaponName->IsVisible(), isAmmoShown);
        return isAmmoShown;
    };
    for (const auto* figure : {&player, &host, &other}) {
        figure->CharacterUI().m_AmmoText->SetText("30 / 90");
        figure->m_WeaponName->SetText("AK-47");
    }
    Frames(2);
    EXPECT_TRUE(areShown(host));
    EXPECT_FALSE(areShown(other));    // stands beside the host
    player.Object().SetPosition(host.Object().Position() + Vec2{0.3f, 0});
    Frames(2);
    EXPECT_TRUE(areShown(player));
    EXPECT_FALSE(areShown(host));
    player.CharacterUI().Hide();
    Frames(2);
    EXPECT_TRUE(areShown(host));
}

TEST_F(MatchRoomTest, AHostCanNotCountWithoutEnd)
{
    const auto count = [&](int kills) {
        m_Host.Send(PeerMessage::States, {Match().ViewId(), ValueList{kills, kills, kills}}, ReceiverCode(To::Others));
    };
    count(7);
    EXPECT_TRUE(Until([] { return Match().Bodycount() == 7 && Match().Score() == 7; }));
    count(2000000000);
    EXPECT_TRUE(Until([] { return Match().Bodycount() != 7; }));
    EXPECT_LE(Match().Bodycount(), 100000);
    EXPECT_LE(Match().Score(), 100000000);
}

TEST_F(MatchRoomTest, WithoutItsMasterTheBattleEndsOnce)
{
    Dialog::Confirm({"Leave the room?"});
    m_Host.LeaveRoom();
    EXPECT_TRUE(Until([&] { return m_Ends > 0; }));
    EXPECT_FALSE(Dialog::Instance().m_Confirm.IsActive);    // the dialog would cover the result
    EXPECT_FALSE(RoomClient::Main().IsInRoom());
    EXPECT_TRUE(MultiplayerManager::IsMultiplayerMatch);    // the match is still paid as one with several players
    EXPECT_TRUE(MultiplayerManager::ForceDisconnected);
    EXPECT_TRUE(Until([] { return !InGameManager::HasBegun(); }));
    Frames(20);
    EXPECT_EQ(m_Ends, 1);
    EXPECT_TRUE(MultiplayerManager::OnMessageReceived().IsEmpty());    // no listener is left, although the room ended before the match
}

TEST_F(MatchRoomTest, WhoeverIsSentAwayFightsNoLonger)
{
    m_Host.KickPlayer(RoomClient::Main().LocalPlayer().Number);
    EXPECT_TRUE(Until([&] { return m_Ends > 0; }));
    EXPECT_FALSE(MultiplayerManager::ForceDisconnected);
}

TEST_F(MatchRoomTest, FriendsAreMarkedAndTheFarOnesAtTheEdgeTowardsThem)
{
    auto& display = InGameUIManager::Instance();
    display.CreatePlayerIndicators();
    const auto marks = display.m_PlayerIndicatorContainer->AllInChildren<PlayerIndicator>();
    ASSERT_EQ(marks.size(), 2u);    // the local player has no mark
    const auto mark = marks[0]->m_PlayerName->Text() == "Mira" ? marks[0] : marks[1];
    EXPECT_EQ(mark->m_PlayerName->Text(), "Mira");

    const int number = m_Friend.LocalPlayer().Number;
    const float camera = PlayerCameraController::Instance().Object().Position().x;
    const auto markFor = [&](float distance) {
        Match().GetPlayerControllerByActorNumber(number)->Object().SetPosition({camera + distance, 0});
        Frames(1);
        return mark->Object().Position().x;
    };
    EXPECT_NEAR(markFor(2), Screen::Width() / 2 + 2 * 96, 40);    // 96 screen units for each unit of the world
    EXPECT_FALSE(mark->m_Distance->Object().IsActive());
    const auto signsHeight = [&] { return mark->m_VisiblePart->Object().Position().y - mark->Object().Position().y; };
    const float usual = signsHeight();
    Screen::SetWindowSize(800, 600);    // the sign is smaller there, but still above the health bars
    LayOutVisibleControls();
    markFor(2);
    EXPECT_NEAR(signsHeight(), usual, 20);
    Screen::SetWindowSize(1920, 1080);
    LayOutVisibleControls();
    EXPECT_FLOAT_EQ(markFor(30), Screen::Width() - 190);
    EXPECT_TRUE(mark->m_Distance->Object().IsActive());
    EXPECT_FLOAT_EQ(markFor(-30), 190);
    // In the cabin of a vehicle, which lies below the ground.
    Match().GetPlayerControllerByActorNumber(number)->Object().SetPosition({camera, -60});
    Frames(1);
    EXPECT_FALSE(mark->Object().IsActive());
    for (const float together : {-30.0f, 1.0f, 30.0f}) {    // the marks of players who stand together must not overlap
        for (const auto& player : Match().Players())
            player.Character->Object().SetPosition({camera + together, 0});
        Frames(1);
        EXPECT_GE(std::abs(marks[0]->Object().Position().x - marks[1]->Object().Position().x), marks[0]->Get<Area>()->Size().x);
    }

    display.DisplayQuickMessageFeedback(m_Friend.LocalPlayer(), QuickMessageType::Medic);
    EXPECT_TRUE(mark->m_QuickChatDisplay->Object().IsActive());
    display.RemovePlayerIndicator(m_Friend.LocalPlayer());
    Frames(2);
    EXPECT_FALSE(mark);
    display.DisplayQuickMessageFeedback(m_Friend.LocalPlayer(), QuickMessageType::Medic);    // the player has left: nothing happens
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(MatchRoomTest, AMissileBurstsWhereItHasHitNotWhereAGuestStillSeesIt)
{
    const int id = m_Host.AllocateId();
    m_Host.SendToOthers(PeerMessage::Created, {id, std::string("CruiseMissile"), Vec2{20, 6}, Turn{}});
    m_Host.Send(PeerMessage::Called, {id, std::string("ExplodeVFX"), ValueList{Vec2{20, 1}}}, ReceiverCode(To::Others));
    const auto findBlast = [] {
        const auto roots = World::Get().Roots();
        const auto found = std::ranges::find_if(roots, [](const auto& root) { return root->Name() == "Explosion" && root->IsActive(); });
        return found == roots.end() ? nullptr : found->get();
    };
    ASSERT_TRUE(Until([&] { return findBlast() != nullptr; }));
    EXPECT_LT(findBlast()->Position().y, 3);
}

TEST_F(MatchRoomTest, AFriendsRocketFliesByItselfEachTimeItComesFromThePool)
{
    for (const float speed : {40.0f, -40.0f}) {
        const int id = m_Host.AllocateId();
        m_Host.SendToOthers(PeerMessage::Created, {id, std::string("ProjectileRocket"), Vec2{50, 3}, Turn{}});
        m_Host.Send(PeerMessage::Called, {id, std::string("SyncLaunch"), ValueList{Vec2{speed, 0}, 100.0f}}, ReceiverCode(To::Others));
        ASSERT_TRUE(Until([&] { return NetworkIdentity::Find(id) != nullptr; }));
        const auto& rocket = NetworkIdentity::Find(id)->Object();
        const Vec2 before = rocket.Position();
        Frames(30);
        EXPECT_NEAR(rocket.Position().x - before.x, speed / 2, 0.1f);
        EXPECT_FLOAT_EQ(rocket.Position().y, 3);
        m_Host.SendToOthers(PeerMessage::Destroyed, {id});
        EXPECT_TRUE(Until([&] { return NetworkIdentity::Find(id) == nullptr; }));
    }
}
