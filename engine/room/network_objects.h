#pragma once

#include "engine/room/network_identity.h"
#include "engine/room/room_info.h"
#include "engine/scene/template.h"

#include <string_view>

/// Where objects that all players see come from and go to. The game's pool replaces the plain one.
class NetworkPool {
public:
    virtual ~NetworkPool() = default;
    /// An inactive object of this template, placed and ready to be activated.
    virtual SceneObject& Take(std::string_view templateName, Vec2 position, Turn rotation) = 0;
    virtual void Return(SceneObject& object) = 0;
    /// Whether another player may make such an object here.
    virtual bool MayCreate(int player, std::string_view templateName) const { return true; }
    /// Whether another player may give such an object to the master.
    virtual bool MayGive(const SceneObject& object) const { return true; }
};

/// Objects that exist for every player in the room.
namespace NetworkObjects {
/// Without one, what this player makes is built and destroyed, and what others make stays out: their match isn't here.
void SetPool(NetworkPool* pool);

/// Makes an object for all, owned by this player. It is placed, gets its identity, is activated, and then returned.
SceneObject& Create(std::string_view templateName, Vec2 position = {}, Turn rotation = {});
/// Takes it away for all: back to the pool, its id free.
void Destroy(SceneObject& object);

/// For the frame loop: tells the others the states of this player's objects, when it is time.
void StreamStates();
/// For the room: does what another player told of his objects, if he may.
void Hear(RoomNews news, const ValueList& values, int sender);
}
