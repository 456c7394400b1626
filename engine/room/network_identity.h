#pragma once

#include "engine/room/value.h"
#include "engine/scene/component.h"

#include <functional>
#include <string>
#include <vector>

/// Which players may call a method that `NetworkComponent::Receive` makes callable. `Owner` is the object's owner. Calls from other players
/// are logged and ignored.
enum class From : uint8_t { Anyone, Master, Owner };

/// A call that has arrived for an object's components.
struct RemoteCall {
    std::string_view Name;
    const ValueList& Arguments;
    int Sender;    // number of the player who has sent it
};

/// Gives an object an owner, and an id that is the same on the machines of all players. Objects that are placed in a scene have a fixed id;
/// others get one when they are created. Id 0 means that the object has none.
class NetworkIdentity : public Component {
public:
    explicit NetworkIdentity(int id = 0) : m_Id(id) {}

    int Id() const { return m_Id; }
    /// The number of the player whose machine controls this object. At first, objects that are placed in a scene belong to the master.
    int Owner() const;
    /// Whether the local player owns the object.
    bool IsMine() const;
    /// Replaces the id and the owner on this machine only. With an owner of 0, the object always belongs to the current master.
    void Assign(int id, int owner);
    /// Makes another player the owner, on the machines of all players. The master may give any object to any player. Other players
    /// may only give their own objects to the master; the other machines ignore all other changes.
    void SetOwner(int player);
    /// Makes another player the owner on this machine only, because another machine has called `SetOwner`.
    void ApplyOwner(int player) { m_Owner = player; }

    static Ref<NetworkIdentity> Find(int id);
    /// Returns all identities that have an id, in the order of the ids.
    static std::vector<Ref<NetworkIdentity>> All();

private:
    void OnCreate() override { Register(); }
    void OnDestroy() override;
    void Register();
    void Unregister();

    int m_Id;
    int m_Owner = 0;    // player's number; 0: the master
};
