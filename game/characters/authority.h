#pragma once

#include "engine/room/network_component.h"

/// Who decides about a thing: the master, or the player who owns it.
class Authority {
public:
    static bool IsHere(const NetworkComponent& thing, bool controlByMaster)
    {
        return controlByMaster ? NetworkComponent::IsMaster() : thing.IsMine();
    }

    /// Sends a request to whoever decides, if that is somebody else. Returns whether it was sent.
    template <class... Args>
    static bool Forward(NetworkComponent& thing, bool controlByMaster, std::string_view call, const Args&... arguments)
    {
        if (IsHere(thing, controlByMaster))
            return false;
        if (controlByMaster)
            thing.Send(call, To::Master, arguments...);
        else
            thing.SendTo(thing.OwnerNumber(), call, arguments...);
        return true;
    }
};
