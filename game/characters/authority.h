#pragma once

#include "engine/room/network_component.h"

#include <functional>

namespace Korvane {
/// Decides which players may change an object. The owner of an object controls it; an object without an owner belongs to the master.
class Authority {
public:
    static bool IsOwnerOrMaster(const NetworkComponent& component, int player)
    {
        return player == component.OwnerNumber() || player == RoomClient::Main().MasterNumber();
    }

    // The next three functions return tests for `NetworkComponent::Receive`: whether a call from this sender is accepted.

    /// Accepts calls from the object's owner and from the master.
    static auto OwnerOrMaster(const NetworkComponent& component)
    {
        return [&component](int sender) { return IsOwnerOrMaster(component, sender); };
    }
    /// Accepts calls that heal or repair the object. Machines other than its owner's accept none. Enemies can be healed by their owner
    /// and the master, everything else by any player.
    static std::function<bool(int sender)> AllowedHealers(const NetworkComponent& component);
    /// Accepts calls that report an attack on the object. Enemies can be attacked by any player; for everything else, only the owner
    /// and the master may report attacks.
    static std::function<bool(int sender)> AllowedAttackers(const NetworkComponent& component);

    /// Whether the player with this number may take an object out of the hands of `holder`. Only the owner of the holder may; if nobody
    /// holds the object, all players may.
    static bool MayTake(int player, const Ref<SceneObject>& holder)
    {
        const auto identity = holder ? holder->Get<NetworkIdentity>() : nullptr;
        return !identity || identity->Owner() == player;
    }

    /// Sends the call to the object's owner if that is another player. Returns whether it was sent. If not, the caller must
    /// do the work itself.
    template <class... Args>
    static bool TryForwardToOwner(NetworkComponent& component, std::string_view call, const Args&... arguments)
    {
        if (component.IsMine())
            return false;
        component.SendTo(component.OwnerNumber(), call, arguments...);
        return true;
    }
};
}
