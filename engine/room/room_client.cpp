#include "engine/room/room_client.h"

namespace {
// Ids below this belong to objects placed in scenes; each player's own follow in blocks of this size.
constexpr int IdsPerPlayer = 100000;
}

RoomClient::RoomClient() { m_LocalPlayer.Number = 1; }
RoomClient::~RoomClient() = default;

RoomClient& RoomClient::Main()
{
    static RoomClient client;
    return client;
}

void RoomClient::SetOffline(bool offline)
{
    if (m_IsOffline == offline)
        return;
    if (!offline)
        LeaveRoom();
    m_IsOffline = offline;
    if (offline)
        Tell([this] { On.Connected.Raise(); });
}

void RoomClient::Disconnect()
{
    LeaveRoom();
    m_IsOffline = false;
}

void RoomClient::CreateRoom(std::string name, RoomSettings settings)
{
    if (!m_IsOffline)
        throw Error("A room can't be created without a connection");
    if (IsInRoom())
        throw Error("The client is in a room already");
    m_RoomName = std::move(name);
    m_Room = std::move(settings);
    Tell([this] { On.RoomCreated.Raise(); });
    Tell([this] { On.JoinedRoom.Raise(); });
}

void RoomClient::LeaveRoom()
{
    if (!IsInRoom())
        return;
    m_Room.reset();
    m_RoomName.clear();
    Tell([this] { On.LeftRoom.Raise(); });
}

void RoomClient::SetRoomProperties(const PropertyTable& changed)
{
    if (!IsInRoom())
        throw Error("There is no room to set properties of");
    for (const auto& [key, value] : changed)
        m_Room->Properties.insert_or_assign(key, value);
    Tell([this, changed] { On.RoomPropertiesChanged.Raise(changed); });
}

std::vector<RoomPlayer> RoomClient::Players() const
{
    return IsInRoom() ? std::vector{m_LocalPlayer} : std::vector<RoomPlayer>{};
}

std::optional<RoomPlayer> RoomClient::FindPlayer(int number) const
{
    return number == m_LocalPlayer.Number ? std::optional(m_LocalPlayer) : std::nullopt;
}

void RoomClient::SetPlayerProperties(const PropertyTable& changed)
{
    for (const auto& [key, value] : changed)
        m_LocalPlayer.Properties.insert_or_assign(key, value);
    if (IsInRoom())
        Tell([this, changed] { On.PlayerPropertiesChanged.Raise(m_LocalPlayer, changed); });
}

void RoomClient::SendEvent(uint8_t code, ValueList payload, To to)
{
    if (IsInRoom() && to != To::Others)
        SendEvent(code, std::move(payload), m_LocalPlayer.Number);
}

void RoomClient::SendEvent(uint8_t code, ValueList payload, int player)
{
    if (IsInRoom() && player == m_LocalPlayer.Number)
        Tell([this, code, payload = std::move(payload)] { On.Custom.Raise(code, payload, m_LocalPlayer.Number); });
}

int RoomClient::AllocateId() { return m_LocalPlayer.Number * IdsPerPlayer + m_NextId++; }

void RoomClient::Deliver()
{
    // What is sent meanwhile waits for the next frame; a listener may also stop the delivery.
    for (size_t count = m_Arrived.size(); count > 0 && m_Delivers; --count) {
        const auto message = std::move(m_Arrived.front());
        m_Arrived.pop_front();
        message();
    }
}
