#pragma once

#include "engine/room/network_identity.h"
#include "engine/room/room_info.h"
#include "engine/scene/template.h"

#include <string_view>

/// Creates and takes back the objects that exist on the machines of all players. A game can reuse objects by providing a pool of its own.
class NetworkPool {
public:
    virtual ~NetworkPool() = default;
    /// Returns an inactive object of this template at this position.
    virtual SceneObject& Take(std::string_view templateName, Vec2 position, Turn rotation) = 0;
    virtual void Return(SceneObject& object) = 0;
    /// Whether another player may create an object of this template on this machine.
    virtual bool MayCreate(int player, std::string_view templateName) const { return true; }
    /// Whether another player may make the master the owner of this object.
    virtual bool MayHandToMaster(const SceneObject& object) const { return true; }
};

/// Objects that exist on the machines of all players in the room.
namespace NetworkObjects {
/// Sets the pool from which the objects of all players are taken. Outside a battle, it is null: this machine then ignores the objects that
/// other players create, and creates the local player's objects without a pool.
void SetPool(NetworkPool* pool);

/// Creates an object on the machines of all players and activates it. The local player owns it.
SceneObject& Create(std::string_view templateName, Vec2 position = {}, Turn rotation = {});
/// Removes the object on the machines of all players and returns it to the pool. Other machines keep their copies if the local player
/// is neither the object's owner nor the master.
void Destroy(SceneObject& object);

/// Sends the states of the local player's objects to the other players, `RoomClient::StatesPerSecond` times a second. The frame loop calls
/// it in each frame.
void StreamStates();
/// Handles a message about objects that another player has sent. If the player isn't allowed to send it, changes nothing, and
/// raises an error or logs a warning.
void HandleMessage(PeerMessage kind, const ValueList& values, int sender);
}
