#pragma once

#include "engine/room/value.h"
#include "engine/scene/component.h"

#include <functional>
#include <string>
#include <vector>

/// Who may call a receiver. Calls of anybody else are logged and dropped.
enum class From : uint8_t { Anyone, Master, Owner };

/// A call that has arrived for an object.
struct RemoteCall {
    std::string_view Name;
    const ValueList& Arguments;
    int Sender;    // the player's number
};

/// Makes an object the same thing for every player: an id and an owner, and the calls that its components receive.
/// Placed in a scene it carries a fixed id; on other objects the room gives one. Id 0 means none.
class NetworkIdentity : public Component {
public:
    explicit NetworkIdentity(int id = 0) : m_Id(id) {}

    int Id() const { return m_Id; }
    /// The number of the player who decides about this object; scene objects belong to the master.
    int Owner() const;
    bool IsMine() const;
    /// Takes this id, at any time; 0 gives it up.
    void Assign(int id, int owner);
    /// Hands the object to another player, for everybody and without his consent.
    void SetOwner(int player);
    /// The same as it arrives from another player.
    void TakeOwner(int player) { m_Owner = player; }

    /// The object with this id, or none.
    static Ref<NetworkIdentity> Find(int id);
    /// All that have an id, in the order of their ids.
    static std::vector<Ref<NetworkIdentity>> All();

private:
    void OnCreate() override;
    void OnDestroy() override;
    void Forget();

    int m_Id;
    int m_Owner = 0;
};
