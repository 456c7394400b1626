// Feeds the client with bytes that a hostile server or player could send. Messages about objects are applied to a scene.

#include "engine/core/log.h"
#include "engine/room/messages.h"
#include "engine/room/network_component.h"
#include "engine/room/network_objects.h"
#include "engine/scene/world.h"

namespace {
constexpr size_t MaxFrameBytes = 4096;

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
    FrameSplitter splitter(MaxFrameBytes);
    splitter.Add({reinterpret_cast<const char*>(data), size});
    try {
        while (const auto body = splitter.Next()) {
            ToClient::Messages::Read(*body, []<class Message>(const Message& message) {
                if constexpr (std::is_same_v<Message, ToClient::Relayed>)
                    NetworkObjects::HandleMessage(message.MessageKind, message.Values, message.Sender);
            });
        }
    } catch (const std::exception&) {
        // An error ends the connection or only the call, but must not crash the program.
    }
    World::Get().Clear();
    return 0;
}
