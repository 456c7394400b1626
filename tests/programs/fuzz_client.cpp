// What a hostile server or player can send: the bytes go to the client's reader, and what they tell of objects to a scene.

#include "engine/core/log.h"
#include "engine/room/messages.h"
#include "engine/room/network_component.h"
#include "engine/room/network_objects.h"
#include "engine/scene/world.h"

namespace {
constexpr size_t LongestFrame = 4096;

class Bell : public NetworkComponent {
    void OnCreate() override
    {
        Receive("R", &Bell::Ring, From::Anyone);
        Receive("L", &Bell::List, From::Owner);
    }
    void ReadState(StateReader& state) override { Object().SetPosition(state.Read<Vec2>()); }
    void Ring(int, const std::string&) {}
    void List(const ValueList&) {}
};
const Template BellTemplate("B", [](SceneObject& bell) { bell.Add<Bell>(); });
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    FrameCutter cutter(LongestFrame);
    cutter.Add({reinterpret_cast<const char*>(data), size});
    try {
        while (const auto body = cutter.Next()) {
            ToClient::Messages::Read(*body, []<class Message>(const Message& message) {
                if constexpr (std::is_same_v<Message, ToClient::Told>)
                    NetworkObjects::Hear(message.News, message.Values, message.Sender);
            });
        }
    } catch (const std::exception&) {
        // Ends the connection, or only the call.
    }
    World::Get().Clear();
    return 0;
}
