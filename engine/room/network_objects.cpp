#include "engine/room/network_objects.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/room/network_component.h"

namespace {
/// Keeps no objects for reuse: `Take` creates a new object, and `Return` destroys it.
class PlainPool : public NetworkPool {
    SceneObject& Take(std::string_view templateName, Vec2 position, Turn rotation) override
    {
        auto& object = CreateInactive(Template::Named(templateName));
        object.SetLocalPose(position, rotation, object.LocalScale());
        return object;
    }
    void Return(SceneObject& object) override { object.Destroy(); }
};

PlainPool g_PlainPool;
NetworkPool* g_Pool = &g_PlainPool;
NetworkPool& Pool() { return g_Pool ? *g_Pool : g_PlainPool; }

double g_NextStatesAt = 0;    // when `StreamStates` sends the states of the objects next, on the clock of `Time::RealNow`

/// Returns whether a value contains neither infinity nor NaN, not even in nested lists.
struct FiniteTest {
    bool operator()(float v) const { return std::isfinite(v); }
    bool operator()(Vec2 v) const { return IsFinite(v); }
    bool operator()(Turn turn) const { return std::isfinite(turn.Degrees); }
    bool operator()(const Value& value) const { return std::visit(*this, static_cast<const Value::variant&>(value)); }
    template <class T>
    bool operator()(const std::vector<T>& list) const
    {
        return std::ranges::all_of(list, *this);
    }
    template <class T>
    bool operator()(const T&) const
    {
        return true;
    }
};
constexpr FiniteTest HasOnlyFiniteNumbers{};

/// Whether `player` may make `newOwner` the owner of the object. The master may always do so. The owner may only give the object to the
/// master, and only if the pool allows it.
bool MayHandOver(int player, const SceneObject& object, int newOwner)
{
    const int master = RoomClient::Main().MasterNumber();
    return player == master || (newOwner == master && Pool().MayHandToMaster(object));
}

/// Whether the player may destroy an object or change its owner.
bool MayControl(int player, const NetworkIdentity& identity)
{
    return player == identity.Owner() || player == RoomClient::Main().MasterNumber();
}

SceneObject& TakeFromPool(std::string_view templateName, Vec2 position, Turn rotation, int id, int owner)
{
    auto& object = Pool().Take(templateName, position, rotation);
    object.GetOrAdd<NetworkIdentity>()->Assign(id, owner);
    return object;
}

void ReturnToPool(SceneObject& object)
{
    constexpr int NoId = 0, NoOwner = 0;
    if (const auto identity = object.Get<NetworkIdentity>())
        identity->Assign(NoId, NoOwner);
    Pool().Return(object);
}

/// Returns a function for `RunOrLogError`, which calls it after an error to say in the log whose state has caused the error.
auto StateNameOf(const NetworkIdentity& identity)
{
    return [&identity] { return "the state of \"" + identity.Object().Name() + "\""; };
}

/// Returns what the components of the object write as its state. If one of them raises an error, returns an empty list.
ValueList StateOf(const NetworkIdentity& identity)
{
    StateWriter writer;
    const bool isComplete = RunOrLogError(StateNameOf(identity), [&] {
        identity.Object().Each<NetworkComponent>([&](NetworkComponent& component) { component.WriteState(writer); });
    });
    return isComplete ? writer.Take() : ValueList();
}

/// Applies the states of another player's objects. `states` contains the id and the `ValueList` of each object in turn.
void ReadStates(const ValueList& states, int sender)
{
    for (size_t i = 0; i + 1 < states.size(); i += 2) {
        const auto identity = NetworkIdentity::Find(states[i].As<int>());
        const auto& state = states[i + 1];
        // The object may have been removed or given to another player after the state was sent.
        const bool isCurrent = identity && identity->Owner() == sender && identity->Object().IsActive();
        if (!isCurrent || !HasOnlyFiniteNumbers(state))
            continue;
        StateReader reader(state.As<ValueList>());
        RunOrLogError(StateNameOf(*identity), [&] {
            identity->Object().Each<NetworkComponent>([&](NetworkComponent& component) { component.ReadState(reader); });
        });
    }
}

/// Whether the object was loaded with the scene. All other objects with an id were created by a player.
bool IsPlacedInScene(const NetworkIdentity& identity) { return RoomClient::CreatorOf(identity.Id()) == 0; }

/// Removes this machine's copies of the objects of a player who has left the room. Objects that are placed in the scene stay.
void RemoveObjectsOf(int player)
{
    for (const auto& identity : NetworkIdentity::All()) {    // a copy of the list, from which `ReturnToPool` removes the object
        if (!identity || identity->Owner() != player)
            continue;
        if (!IsPlacedInScene(*identity))
            ReturnToPool(identity->Object());
    }
}

/// Creates this machine's copy of an object that another player has created. `PeerMessage::Created` says what `values` contains.
void CreateCopy(int id, const ValueList& values, int sender)
{
    if (!g_Pool)
        return;    // the object belongs to a battle in which this machine doesn't take part
    // Each player has a range of ids of its own, so an id shows who has created the object.
    const bool isIdOfSender = RoomClient::CreatorOf(id) == sender;
    if (!isIdOfSender || NetworkIdentity::Find(id))
        throw Error("Player " + std::to_string(sender) + " can't give an object the id " + std::to_string(id));
    const auto& templateName = values.at(1).As<std::string>();
    if (!Pool().MayCreate(sender, templateName))
        throw Error("Player " + std::to_string(sender) + " may not create a \"" + templateName + "\"");
    const auto position = values.at(2).As<Vec2>();
    const auto rotation = values.at(3).As<Turn>();
    TakeFromPool(templateName, position, rotation, id, sender).SetActive(true);
}

void LogForbiddenChange(int sender, const NetworkIdentity& identity)
{
    Log::Warning("Player " + std::to_string(sender) + " may not destroy or hand over \"" + identity.Object().Name() + "\"");
}

void HandleDestroyed(NetworkIdentity& identity, int sender)
{
    if (IsPlacedInScene(identity))
        LogForbiddenChange(sender, identity);
    else
        ReturnToPool(identity.Object());
}

void HandleHandedOver(NetworkIdentity& identity, int newOwner, int sender)
{
    if (MayHandOver(sender, identity.Object(), newOwner))
        identity.ApplyOwner(newOwner);
    else
        LogForbiddenChange(sender, identity);
}
}

void NetworkObjects::SetPool(NetworkPool* pool) { g_Pool = pool; }

/// Creates an object on the machines of all players.
SceneObject& NetworkObjects::Create(std::string_view templateName, Vec2 position, Turn rotation)
{
    auto& client = RoomClient::Main();
    const int id = client.AllocateId();
    auto& object = TakeFromPool(templateName, position, rotation, id, client.LocalPlayer().Number);
    client.SendToOthers(PeerMessage::Created, {id, std::string(templateName), position, rotation});
    object.SetActive(true);    // last, because its components may then send calls, which have to arrive after `Created`
    return object;
}

/// Removes the object on this machine, and its copies on the machines of the other players.
void NetworkObjects::Destroy(SceneObject& object)
{
    const auto identity = object.Get<NetworkIdentity>();
    const bool hasCopies = identity && identity->Id();
    if (hasCopies)
        RoomClient::Main().SendToOthers(PeerMessage::Destroyed, {identity->Id()});
    ReturnToPool(object);
}

/// Called in each frame. Sends the states of the local player's objects, but only `RoomClient::StatesPerSecond` times a second.
void NetworkObjects::StreamStates()
{
    auto& client = RoomClient::Main();
    if (client.PlayerCount() < 2 || Time::RealNow() < g_NextStatesAt)
        return;
    const double nextTime = g_NextStatesAt + 1.0 / client.StatesPerSecond();
    g_NextStatesAt = std::max(nextTime, Time::RealNow());    // after a long frame, `nextTime` may have passed already
    ValueList states;
    for (const auto& identity : NetworkIdentity::All()) {
        if (!identity || !identity->IsMine() || !identity->Object().IsActive())
            continue;
        auto state = StateOf(*identity);
        if (!state.empty()) {
            states.push_back(identity->Id());
            states.push_back(std::move(state));
        }
    }
    if (!states.empty())
        client.SendToOthers(PeerMessage::States, states);
}

/// Handles a message about objects. `sender` is the number of the player who has sent it or, for `OwnerLeft`, of the player who has left.
void NetworkObjects::HandleMessage(PeerMessage kind, const ValueList& values, int sender)
{
    if (kind == PeerMessage::States) {
        ReadStates(values, sender);    // checks by itself, for each object, that the numbers are finite
        return;
    }
    if (kind == PeerMessage::OwnerLeft) {
        const int leaver = sender;
        RemoveObjectsOf(leaver);
        return;
    }
    if (!HasOnlyFiniteNumbers(values))
        throw Error("Player " + std::to_string(sender) + " has sent a number that is infinite or NaN");

    const int id = values.at(0).As<int>();
    if (kind == PeerMessage::Created) {
        CreateCopy(id, values, sender);
        return;
    }
    const auto identity = NetworkIdentity::Find(id);
    if (!identity)
        return;                         // the object has just been removed from this machine
    if (kind == PeerMessage::Called)    // `Dispatch` checks whether the sender may call the function
        NetworkComponent::Dispatch(identity->Object(), {values.at(1).As<std::string>(), values.at(2).As<ValueList>(), sender});
    else if (!MayControl(sender, *identity))
        LogForbiddenChange(sender, *identity);
    else if (kind == PeerMessage::Destroyed)
        HandleDestroyed(*identity, sender);
    else if (kind == PeerMessage::HandedOver)
        HandleHandedOver(*identity, values.at(1).As<int>(), sender);
}
