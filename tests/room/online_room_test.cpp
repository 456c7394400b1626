#include "engine/room/network_component.h"
#include "engine/room/network_objects.h"
#include "tests/room/room_server_test.h"

namespace {
class Lantern : public NetworkComponent {
public:
    std::string m_Heard;
    float m_Oil = 1;

    void WriteState(StateWriter& state) override { state.Write(m_Oil); }
    void ReadState(StateReader& state) override { m_Oil = state.Read<float>(); }

private:
    void OnCreate() override
    {
        Receive("Light", &Lantern::Light, From::Owner);
        Receive("Say", &Lantern::Say, From::Anyone);
        Receive("Paint", &Lantern::Paint, From::Anyone);
        ReceiveOnMaster("Refill", &Lantern::Refill, From::Anyone);
    }
    void Light(int brightness) { m_Heard += "light" + std::to_string(brightness) + "by" + std::to_string(Caller()) + " "; }
    void Say(const std::string& text) { m_Heard += text + " "; }
    void Paint(const ValueList&) { m_Heard += "painted "; }
    void Refill() { m_Heard += "refilled "; }
};
class CrackedLantern : public NetworkComponent {
    void WriteState(StateWriter& state) override
    {
        state.Write(1.0f);
        throw Error("broken on purpose");
    }
};
const Template CrackedTemplate("CrackedLantern", [](SceneObject& lantern) { lantern.Add<CrackedLantern>(); });
const Template LanternTemplate("Lantern", [](SceneObject& lantern) { lantern.Add<Lantern>(); });

/// The local player hosts a room with two bare clients, a guest and a stranger.
class OnlineRoomTest : public RoomServerTest {
protected:
    OnlineRoomTest()
    {
        Create(Connect(RoomClient::Main(), "Host"), "Cellar");
        Join(m_Guest, "Cellar");
        Join(m_Stranger, "Cellar");
        EXPECT_TRUE(Until([&] { return m_Game.PlayerCount() == 3; }));
    }

    static void Call(RoomClient& client, int id, std::string name, ValueList arguments)
    {
        client.Send(PeerMessage::Called, {id, std::move(name), std::move(arguments)}, ReceiverCode(To::Others));
    }

    RoomClient& m_Game = RoomClient::Main();
    RoomClient& m_Guest = Connect("Guest");
    RoomClient& m_Stranger = Connect("Stranger");
};
}

TEST_F(OnlineRoomTest, OnlyTheOwnerUsesAnObject)
{
    const auto lantern = NetworkObjects::Create("Lantern").Get<Lantern>();
    const int id = lantern->ViewId();
    lantern->Get<NetworkIdentity>()->SetOwner(m_Guest.LocalPlayer().Number);
    Call(m_Stranger, id, "Light", {1});
    Call(m_Stranger, id, "Say", {std::string("forged")});
    ASSERT_TRUE(Until([&] { return !lantern->m_Heard.empty(); }));
    Call(m_Guest, id, "Light", {2});
    m_Guest.Send(PeerMessage::States, {id, ValueList{0.25f}}, ReceiverCode(To::Others));
    m_Stranger.Send(PeerMessage::Destroyed, {id}, ReceiverCode(To::Others));
    m_Stranger.Send(PeerMessage::States, {id, ValueList{0.75f}}, ReceiverCode(To::Others));
    m_Stranger.SendEvent(1, {}, To::All);
    bool isTold = false;
    m_Game.On.Custom.Add([&](uint8_t, const ValueList&, int) { isTold = true; });
    ASSERT_TRUE(Until([&] { return isTold && lantern->m_Oil != 1; }));
    EXPECT_EQ(lantern->m_Heard, "forged light2by2 ");
    EXPECT_EQ(lantern->m_Oil, 0.25f);
    EXPECT_EQ(NetworkIdentity::Find(id), lantern->Get<NetworkIdentity>());
}

TEST_F(OnlineRoomTest, ObjectsCallsAndEventsOfOneSenderKeepTheirOrderWhileASceneLoads)
{
    m_Game.SetEventDelivery(false);
    const int id = m_Guest.AllocateId();
    std::string heard;
    m_Game.On.Custom.Add([&](uint8_t, const ValueList&, int) { heard = NetworkIdentity::Find(id)->Get<Lantern>()->m_Heard + "event"; });
    m_Guest.SendToOthers(PeerMessage::Created, {id, std::string("Lantern"), Vec2{3, 0}, Turn{}});
    for (const char* text : {"one", "two"})
        Call(m_Guest, id, "Say", {std::string(text)});
    m_Guest.SendEvent(9, {}, To::All);
    m_Guest.SendToOthers(PeerMessage::Destroyed, {id});
    for (int i = 0; i < 50; ++i)
        Pass();
    EXPECT_FALSE(NetworkIdentity::Find(id));
    m_Game.SetEventDelivery(true);
    ASSERT_TRUE(Until([&] { return !heard.empty(); }));
    EXPECT_EQ(heard, "one two event");
    EXPECT_FALSE(NetworkIdentity::Find(id));
}

TEST_F(OnlineRoomTest, NumbersThatAreNoneReachNoObject)
{
    const int id = m_Guest.AllocateId(), place = m_Guest.AllocateId(), turn = m_Guest.AllocateId();
    const auto create = [&](int which, Vec2 position, Turn rotation) {
        m_Guest.SendToOthers(PeerMessage::Created, {which, std::string("Lantern"), position, rotation});
    };
    create(id, {}, {});
    create(place, {NAN, 0}, {});
    create(turn, {}, {INFINITY});
    m_Guest.Send(PeerMessage::States, {id, ValueList{INFINITY}}, ReceiverCode(To::Others));
    Call(m_Guest, id, "Paint", {ValueList{std::vector<float>{1, NAN}}});
    Call(m_Guest, id, "Say", {std::string("done")});
    ASSERT_TRUE(Until([&] { return NetworkIdentity::Find(id) && !NetworkIdentity::Find(id)->Get<Lantern>()->m_Heard.empty(); }));
    EXPECT_EQ(NetworkIdentity::Find(id)->Get<Lantern>()->m_Heard, "done ");
    EXPECT_EQ(NetworkIdentity::Find(id)->Get<Lantern>()->m_Oil, 1);
    EXPECT_FALSE(NetworkIdentity::Find(place));
    EXPECT_FALSE(NetworkIdentity::Find(turn));
}

TEST_F(OnlineRoomTest, OnlyTheMasterDoesTheMastersWork)
{
    const auto heardAfterCalls = [&] {
        const int id = m_Guest.AllocateId();
        m_Guest.SendToOthers(PeerMessage::Created, {id, std::string("Lantern"), Vec2{}, Turn{}});
        Call(m_Guest, id, "Refill", {});
        Call(m_Guest, id, "Say", {std::string("done")});
        EXPECT_TRUE(
            Until([&] { return NetworkIdentity::Find(id) && NetworkIdentity::Find(id)->Get<Lantern>()->m_Heard.ends_with("done "); }));
        return NetworkIdentity::Find(id)->Get<Lantern>()->m_Heard;
    };
    EXPECT_EQ(heardAfterCalls(), "refilled done ");
    m_Game.LeaveRoom();
    ASSERT_TRUE(Until([&] { return m_Guest.IsMaster(); }));
    Join(m_Game, "Cellar");
    EXPECT_EQ(heardAfterCalls(), "done ");
}

TEST_F(OnlineRoomTest, WhatCantTellItsStateSilencesNothingElse)
{
    NetworkObjects::Create("CrackedLantern");
    const int whole = NetworkObjects::Create("Lantern").Get<NetworkIdentity>()->Id();
    std::set<int> told;
    m_Guest.On.ObjectMessage.Add([&](PeerMessage news, const ValueList& values, int) {
        for (size_t i = 0; news == PeerMessage::States && i < values.size(); i += 2)
            told.insert(values[i].As<int>());
    });
    ASSERT_TRUE(Until([&] { return !told.empty(); }));
    EXPECT_EQ(told, std::set{whole});
}

TEST_F(OnlineRoomTest, WhoVanishesIsAnnouncedBeforeHisObjectsGo)
{
    const int id = m_Guest.AllocateId();
    m_Guest.SendToOthers(PeerMessage::Created, {id, std::string("Lantern"), Vec2{}, Turn{}});
    ASSERT_TRUE(Until([&] { return NetworkIdentity::Find(id) != nullptr; }));
    std::string told;
    m_Game.On.PlayerLeft.Add([&](const RoomPlayer& leaver) {
        told = m_Game.FindPlayer(leaver.Number)->Nickname + (NetworkIdentity::Find(id) ? " and his lantern" : "");
    });
    m_Bare.front().reset();    // without a message to the server
    m_Bare.erase(m_Bare.begin());
    ASSERT_TRUE(Until([&] { return !told.empty(); }));
    EXPECT_EQ(told, "Guest and his lantern");
    EXPECT_FALSE(NetworkIdentity::Find(id));
    EXPECT_EQ(m_Game.PlayerCount(), 2);
}

TEST_F(OnlineRoomTest, WhoGoesOnAloneStaysInTheNewRoom)
{
    std::string cause;
    m_Game.On.Disconnected.Add([&](const std::string& why) { cause = why; });
    m_Game.SetOffline(true);
    m_Game.CreateRoom("Attic", {});
    ASSERT_TRUE(Until([&] { return !cause.empty(); }));
    EXPECT_EQ(cause, RoomClient::DisconnectedByClient);
    EXPECT_TRUE(m_Game.IsInRoom());
}

TEST_F(OnlineRoomTest, EverybodyHearsThatTheMasterLeft)
{
    std::string told;
    for (auto* client : {&m_Guest, &m_Stranger})
        client->On.MasterChanged.Add([&](const RoomPlayer& master) { told += master.Nickname + " "; });
    EXPECT_TRUE(m_Game.IsMaster());
    m_Game.LeaveRoom();
    EXPECT_FALSE(m_Game.IsInRoom());
    ASSERT_TRUE(Until([&] { return told == "Guest Guest "; }));
    EXPECT_TRUE(m_Guest.IsMaster());
}

TEST_F(OnlineRoomTest, OnlyTheMasterClosesAPlayersConnection)
{
    std::string cause;
    m_Stranger.On.Disconnected.Add([&](const std::string& text) { cause = text; });
    EXPECT_FALSE(m_Guest.KickPlayer(m_Stranger.LocalPlayer().Number));
    EXPECT_TRUE(m_Game.KickPlayer(m_Stranger.LocalPlayer().Number));
    ASSERT_TRUE(Until([&] { return !cause.empty() && m_Game.PlayerCount() == 2; }));
    EXPECT_EQ(cause, "Closed by the master of the room");    // older versions of the game recognize this text
}

TEST_F(OnlineRoomTest, PropertiesReachEverybodyAndStayWithThePlayer)
{
    m_Guest.SetPlayerProperties({{"Ready", true}});
    m_Game.SetRoomProperties({{"Mode", 4}});
    const auto hasBoth = [&](RoomClient& client) {
        return client.Room().Properties.contains("Mode") && client.FindPlayer(2)->Properties.contains("Ready");
    };
    EXPECT_TRUE(Until([&] { return hasBoth(m_Stranger) && hasBoth(m_Game) && hasBoth(m_Guest); }));
    m_Stranger.LeaveRoom();
    m_Guest.LeaveRoom();
    Create(m_Guest, "Attic");
    Join(m_Stranger, "Attic");
    EXPECT_TRUE(m_Stranger.FindPlayer(1)->Properties.contains("Ready"));
}
