#include "game/scenery/ai_teleporter.h"

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "game/online/sync_transform.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
/// The body of a unit that the master moves; players walk by themselves.
Ref<Body> SentBody(const Collider& other)
{
    const auto body = other.AttachedBody();
    const bool isPlayer = body && body->Get<PlayerController>();
    return NetworkComponent::IsMaster() && !isPlayer ? body : nullptr;
}
}

void AITeleporter::OnTriggerEnter(Collider& other)
{
    const auto body = SentBody(other);
    if (!body || !m_Destination || std::find(m_Arrived.begin(), m_Arrived.end(), body) != m_Arrived.end())
        return;
    const Vec2 place = m_Destination->Object().Position();
    m_Destination->m_Arrived.push_back(body);
    if (const auto follower = body->Get<Multiplayer::SyncTransform>())
        follower->Teleport(place);
    body->Object().SetPosition(place);
}

void AITeleporter::OnTriggerExit(Collider& other)
{
    if (const auto body = SentBody(other))
        std::erase(m_Arrived, body);
}
}
