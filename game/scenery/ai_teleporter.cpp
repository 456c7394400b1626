#include "game/scenery/ai_teleporter.h"

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "game/online/sync_transform.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
/// Returns the body of an AI unit that this machine may teleport. Null for players, and on all machines but the master's.
Ref<Body> FindTeleportableBody(const Collider& other)
{
    const auto body = other.AttachedBody();
    const bool isPlayer = body && body->Get<PlayerController>();
    return NetworkComponent::IsMaster() && !isPlayer ? body : nullptr;
}
}

/// Teleports an AI unit that enters this area to the destination.
void AITeleporter::OnTriggerEnter(Collider& other)
{
    const auto body = FindTeleportableBody(other);
    if (!body || !m_Destination)
        return;
    const bool hasArrivedHere = std::find(m_Arrived.begin(), m_Arrived.end(), body) != m_Arrived.end();
    if (hasArrivedHere)
        return;    // it was just teleported to this area, and must leave it first
    const Vec2 destination = m_Destination->Object().Position();
    m_Destination->m_Arrived.push_back(body);    // so that the destination doesn't send it back immediately
    if (const auto sync = body->Get<Multiplayer::SyncTransform>())
        sync->Teleport(destination);            // on the other machines
    body->Object().SetPosition(destination);    // on this machine
}

void AITeleporter::OnTriggerExit(Collider& other)
{
    if (const auto body = FindTeleportableBody(other))
        std::erase(m_Arrived, body);
}
}
