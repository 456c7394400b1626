#include "engine/room/network_identity.h"

#include "engine/room/room_client.h"

#include <unordered_map>

namespace {
std::unordered_map<int, Ref<NetworkIdentity>> g_ById;
}

int NetworkIdentity::Owner() const { return m_Owner ? m_Owner : RoomClient::Main().MasterNumber(); }
bool NetworkIdentity::IsMine() const { return Owner() == RoomClient::Main().LocalPlayer().Number; }

void NetworkIdentity::Assign(int id, int owner)
{
    OnDestroy();
    m_Id = id;
    m_Owner = owner;
    OnCreate();
}

Ref<NetworkIdentity> NetworkIdentity::Find(int id)
{
    const auto entry = g_ById.find(id);
    return entry == g_ById.end() ? nullptr : entry->second;
}

void NetworkIdentity::OnCreate()
{
    if (m_Id)
        g_ById[m_Id] = *this;
}

void NetworkIdentity::OnDestroy()
{
    if (m_Id && Find(m_Id) == this)
        g_ById.erase(m_Id);
}
