#pragma once

#include "engine/room/network_component.h"

#include <functional>

namespace Korvane {
/// Who decides about a thing: the player who owns it. What nobody owns is the master's.
class Authority {
public:
    /// For `Receive`: its owner or the master may call.
    static auto OwnerOrMaster(const NetworkComponent& thing)
    {
        return [&thing](int sender) { return sender == thing.OwnerNumber() || sender == RoomClient::Main().MasterNumber(); };
    }

    /// For `Receive`: the same two and, unless it is an enemy's, any friend, who heals.
    static std::function<bool(int sender)> Helpers(const NetworkComponent& thing);
    /// For `Receive`: the same two and, if it is an enemy's, any friend, who hurts.
    static std::function<bool(int sender)> Attackers(const NetworkComponent& thing);

    /// Whether a player may take a thing that is in this one's hand, or in nobody's.
    static bool MayTake(int player, const Ref<SceneObject>& holder)
    {
        const auto identity = holder ? holder->Get<NetworkIdentity>() : nullptr;
        return !identity || identity->Owner() == player;
    }

    /// Sends a request to whoever decides, if that is somebody else. Returns whether it was sent.
    template <class... Args>
    static bool Forward(NetworkComponent& thing, std::string_view call, const Args&... arguments)
    {
        if (thing.IsMine())
            return false;
        thing.SendTo(thing.OwnerNumber(), call, arguments...);
        return true;
    }
};
}
