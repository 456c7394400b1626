#include "app/trial_room.h"

#include "engine/core/log.h"
#include "engine/room/network_objects.h"
#include "game/frame/global_data.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_controller.h"
#include "server/invitation.h"

#include <cstdio>

namespace Korvane {
namespace {
constexpr const char* RoomName = "Trial";
constexpr const char *SceneKey = "Scene", *DifficultyKey = "TrialDifficulty";    // names of room properties

/// Returns the room properties that tell the other programs what to play.
PropertyTable PropertiesOf(const std::string& scene)
{
    return {{SceneKey, scene}, {DifficultyKey, static_cast<int>(GlobalData::Difficulty)}};
}

/// Returns the difficulty with this number. Corrects an invalid number, because it comes from another machine.
Difficulty ToDifficulty(int number)
{
    constexpr int lowest = static_cast<int>(Difficulty::Easy), highest = static_cast<int>(Difficulty::HellsHighway);
    return static_cast<Difficulty>(std::clamp(number, lowest, highest));
}

/// Prints the commands with which other players can join, one for each address of this machine.
void PrintInvitations(const RoomServer& server)
{
    const char* introduction = "Friends start the game with";
    for (const auto& address : Invitations(server)) {
        std::printf("%s: ./play --join %s\n", introduction, address.c_str());
        introduction = "If nobody answers there";
    }
    std::fflush(stdout);    // otherwise the text could wait in a buffer if the output goes to another program
}
}

/// Starts a server on this machine, creates a room there, and opens the scene. When another player enters, all programs open the scene
/// again, so that the match begins for all players together.
std::unique_ptr<TrialRoom> TrialRoom::Host(std::string scene)
{
    std::unique_ptr<TrialRoom> room(new TrialRoom);
    ServerSettings settings;
    settings.Port = 0;    // any free port
    auto& server = room->m_Server.emplace(settings);
    room->m_ServerThread = std::thread([&server] { server.Run(); });

    auto& client = RoomClient::Main();
    client.On.Connected.Add([&client, scene] { client.CreateRoom(RoomName, {.Properties = PropertiesOf(scene)}); });
    client.On.RoomCreated.Add([trial = room.get(), scene, &server] {
        PrintInvitations(server);
        trial->Open(scene);
    });
    client.On.PlayerEntered.Add([&client, scene](const RoomPlayer&) {
        if (client.IsMaster())
            client.SetRoomProperties(PropertiesOf(scene));    // all programs then open the scene again
    });
    // The client checks the fingerprint behind "#", so that it can only connect to this server.
    room->Connect("127.0.0.1:" + std::to_string(server.Port()) + "#" + server.Fingerprint());
    return room;
}

/// Connects to the server of a program that was started with `--host`, and enters its room. The host's program then makes the programs of
/// all players open the scene.
std::unique_ptr<TrialRoom> TrialRoom::Join(const std::string& address)
{
    std::unique_ptr<TrialRoom> room(new TrialRoom);
    auto& client = RoomClient::Main();
    client.On.Connected.Add([&client] { client.JoinRoom(RoomName); });
    client.On.JoinFailed.Add([trial = room.get()](const RoomError& error) { trial->m_Failure = error.Text; });
    room->Connect(address);
    return room;
}

TrialRoom::~TrialRoom()
{
    RoomClient::Main().Disconnect();
    if (m_Server) {
        m_Server->Stop();
        m_ServerThread.join();
    }
}

/// Connects to the server. From then on, this program opens a scene whenever the room property `SceneKey` is set to its name.
void TrialRoom::Connect(const std::string& address)
{
    auto& client = RoomClient::Main();
    client.On.RoomPropertiesChanged.Add([this](const PropertyTable& changed) {
        if (const auto difficulty = changed.find(DifficultyKey); difficulty != changed.end())
            GlobalData::Difficulty = ToDifficulty(difficulty->second.As<int>());
        if (const auto scene = changed.find(SceneKey); scene != changed.end())
            Open(scene->second.As<std::string>());
    });
    client.On.Disconnected.Add([this](const std::string& cause) {
        if (!m_HasEntered)    // a later disconnection has nothing to do with entering the room
            m_Failure = cause;
    });
    client.On.JoinedRoom.Add([this] { m_HasEntered = true; });
    client.Connect(address, Multiplayer::MultiplayerManager::GameAndVersion());
}

/// Opens the scene. Until its components have started, the events of the room are held back.
void TrialRoom::Open(const std::string& scene)
{
    // Removes this player's character on all machines. Otherwise, machines that load faster would still show it in the new scene.
    if (const auto player = PlayerController::Instance())
        NetworkObjects::Destroy(player->Object());
    Scenes::Load(scene);
    m_FramesToStart = 2;    // the scene opens at the end of this frame, and its components start in the next one
    RoomClient::Main().SetEventDelivery(false);
    if (!m_ErrorsBeforeFirstScene)
        m_ErrorsBeforeFirstScene = Log::ErrorCount();
}

/// Delivers the held back events of the room when the components of a new scene have started. Must be called after each frame.
void TrialRoom::Advance()
{
    if (!IsOpening())
        return;
    --m_FramesToStart;
    if (m_FramesToStart > 0) {
        // `Open` has turned the delivery off already, but the previous scene still existed in this frame and may have turned it on.
        RoomClient::Main().SetEventDelivery(false);
        return;
    }
    RoomClient::Main().SetEventDelivery(true);
}

int TrialRoom::ErrorCount() const { return m_ErrorsBeforeFirstScene ? Log::ErrorCount() - *m_ErrorsBeforeFirstScene : 0; }
}
