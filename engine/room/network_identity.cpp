#include "engine/room/network_identity.h"

#include "engine/room/room_client.h"

#include <map>

namespace {
std::map<int, Ref<NetworkIdentity>> g_ById;
}

int NetworkIdentity::Owner() const { return m_Owner ? m_Owner : RoomClient::Main().MasterNumber(); }
bool NetworkIdentity::IsMine() const { return Owner() == RoomClient::Main().LocalPlayer().Number; }

void NetworkIdentity::Assign(int id, int owner)
{
    Unregister();
    m_Id = id;
    m_Owner = owner;
    Register();
}

Ref<NetworkIdentity> NetworkIdentity::Find(int id)
{
    const auto entry = g_ById.find(id);
    return entry == g_ById.end() ? nullptr : entry->second;
}

std::vector<Ref<NetworkIdentity>> NetworkIdentity::All()
{
    std::vector<Ref<NetworkIdentity>> all;
    for (const auto& [id, identity] : g_ById)
        all.push_back(identity);
    return all;
}

void NetworkIdentity::SetOwner(int player)
{
    if (m_Owner == player)
        return;
    m_Owner = player;
    if (m_Id)
        RoomClient::Main().SendToOthers(PeerMessage::HandedOver, {m_Id, player});
}

void NetworkIdentity::Register()
{
    if (m_Id)
        g_ById[m_Id] = *this;
}

/// If the object is destroyed without `NetworkObjects::Destroy`, for example with its scene, the other machines remove their copies only if
/// the local player has created it and still owns it.
void NetworkIdentity::OnDestroy()
{
    auto& client = RoomClient::Main();
    const bool isRegistered = m_Id && Find(m_Id) == this;    // false if another object has got the id since
    // Objects that are placed in the scene have no creator: each machine destroys its own copy of them.
    const bool isCreatedHere = RoomClient::CreatorOf(m_Id) == client.LocalPlayer().Number;
    if (isRegistered && isCreatedHere && IsMine())
        client.SendToOthers(PeerMessage::Destroyed, {m_Id});
    Unregister();
}

void NetworkIdentity::Unregister()
{
    if (m_Id && Find(m_Id) == this)
        g_ById.erase(m_Id);
}
