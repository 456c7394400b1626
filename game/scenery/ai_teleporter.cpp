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

/// Teleports an AI unit that enters this area to the destination. A unit that has just been teleported to this area stays here: otherwise
/// the two areas would send it back and forth.
void AITeleporter::OnTriggerEnter(Collider& other)
{
    const auto body = FindTeleportableBody(other);
    if (!body || !m_Destination)
        return;
    const bool wasTeleportedHere = std::ranges::find(m_TeleportedHere, body) != m_TeleportedHere.end();
    if (wasTeleportedHere)
        return;
    m_Destination->m_TeleportedHere.push_back(body);
    const Vec2 position = m_Destination->Object().Position();
    if (const auto sync = body->Get<Multiplayer::SyncTransform>())
        sync->Teleport(position);            // on the other machines
    body->Object().SetPosition(position);    // on this machine
}

void AITeleporter::OnTriggerExit(Collider& other)
{
    if (const auto body = FindTeleportableBody(other))
        std::erase(m_TeleportedHere, body);
}
}
