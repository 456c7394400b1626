#include "engine/room/network_component.h"
#include "engine/room/network_objects.h"
#include "tests/scene_test.h"

namespace {
enum class Mood : uint8_t { Calm, Angry };

class Radio : public NetworkComponent {
public:
    std::string m_Heard;

    void Call(int sender, std::string_view name, const ValueList& arguments) { Dispatch(Object(), {name, arguments, sender}); }

private:
    void OnCreate() override
    {
        Receive("Say", &Radio::SayText, From::Anyone);
        Receive("Say", &Radio::SayNumber, From::Anyone);
        Receive("Order", &Radio::Order, From::Master);
        Receive("Tune", &Radio::Tune, From::Owner);
        Receive("Feel", &Radio::Feel, [](int sender) { return sender == 7; });
        Receive("Any", &Radio::Any, From::Anyone);
    }
    void SayText(const std::string& text) { m_Heard += text + " "; }
    void SayNumber(int number) { m_Heard += std::to_string(number) + " "; }
    void Order() { m_Heard += "order" + std::to_string(Caller()) + " "; }
    void Tune(float) { m_Heard += "tune "; }
    void Feel(Mood mood) { m_Heard += mood == Mood::Angry ? "angry " : "calm "; }
    void Any(const ValueList& all) { m_Heard += std::to_string(all.size()) + "things "; }
};

const Template RadioTemplate("Radio", [](SceneObject& radio) { radio.Add<Radio>(); });

class OfflineRoomTest : public SceneTest {
protected:
    OfflineRoomTest()
    {
        RoomClient::Main().SetOffline(true);
        RoomClient::Main().CreateRoom();
    }
    RoomClient& m_Client = RoomClient::Main();
};
}

TEST_F(OfflineRoomTest, CallsToAllAndTheMasterRunBeforeTheSendReturns)
{
    const auto radio = NetworkObjects::Create("Radio").Get<Radio>();
    radio->Send("Say", To::All, "hello");
    radio->Send("Say", To::Master, 5);
    radio->Send("Say", To::Others, "nobody");
    radio->Send("Order", To::All);
    radio->Send("Any", To::All, 1, 2.5f, true);
    EXPECT_EQ(radio->m_Heard, "hello 5 order1 3things ");
}

TEST_F(OfflineRoomTest, AReceiverRefusesTheWrongSender)
{
    const auto radio = NetworkObjects::Create("Radio").Get<Radio>();
    radio->Object().Get<NetworkIdentity>()->SetOwner(3);
    radio->Call(2, "Order", {});
    radio->Call(2, "Tune", {1.0f});
    radio->Call(2, "Feel", {uint8_t{1}});
    EXPECT_EQ(radio->m_Heard, "");
    radio->Call(1, "Order", {});
    radio->Call(3, "Tune", {1.0f});
    radio->Call(7, "Feel", {uint8_t{1}});
    EXPECT_EQ(radio->m_Heard, "order1 tune angry ");
}

TEST_F(OfflineRoomTest, ObjectsAreFoundByIdUntilTheyGo)
{
    auto& object = NetworkObjects::Create("Radio", {3, 4});
    const int id = object.Get<Radio>()->ViewId();
    EXPECT_NE(id, 0);
    EXPECT_EQ(NetworkIdentity::Find(id), object.Get<NetworkIdentity>());
    EXPECT_TRUE(object.Get<Radio>()->IsMine());
    NetworkObjects::Destroy(object);
    EXPECT_FALSE(NetworkIdentity::Find(id));
    EXPECT_FALSE(NetworkIdentity::Find(0));
}

TEST_F(OfflineRoomTest, EventsComeBetweenFramesAndWaitWhileDeliveryIsHeld)
{
    std::string heard;
    m_Client.On.Custom.Add(
        [&](uint8_t code, const ValueList&, int sender) { heard += std::to_string(code) + ":" + std::to_string(sender) + " "; });
    m_Client.SetEventDelivery(false);
    m_Client.SendEvent(1, {}, To::All);
    m_Client.SendEvent(2, {}, To::Others);
    Frames(2);
    EXPECT_EQ(heard, "");
    m_Client.SetEventDelivery(true);
    m_Client.SendEvent(3, {}, To::Master);
    EXPECT_EQ(heard, "");
    Frames(1);
    EXPECT_EQ(heard, "1:1 3:1 ");
}
