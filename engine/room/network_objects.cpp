#include "engine/room/network_objects.h"

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/room/network_component.h"

namespace {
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

double g_NextStates = 0;    // real seconds

/// Whether no number in a value is infinite or none at all, however deep it stands.
struct Finite {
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

/// To another guest, who may not even exist, only the master hands things.
bool MayHandOver(int player, const SceneObject& object, int newOwner)
{
    const int master = RoomClient::Main().MasterNumber();
    return player == master || (newOwner == master && Pool().MayGive(object));
}

/// A player may tell of an object that is his; the master may of any.
bool MayTell(int player, const NetworkIdentity& identity)
{
    return player == identity.Owner() || player == RoomClient::Main().MasterNumber();
}

SceneObject& Make(std::string_view templateName, Vec2 position, Turn rotation, int id, int owner)
{
    auto& object = Pool().Take(templateName, position, rotation);
    object.GetOrAdd<NetworkIdentity>()->Assign(id, owner);
    return object;
}

void TakeAway(SceneObject& object)
{
    object.Get<NetworkIdentity>()->Assign(0, 0);
    Pool().Return(object);
}

/// For the log.
auto StateOf(const NetworkIdentity& identity)
{
    return [&identity] { return "the state of \"" + identity.Object().Name() + "\""; };
}

void ReadStates(const ValueList& states, int sender)
{
    for (size_t i = 0; i + 1 < states.size(); i += 2) {
        const auto identity = NetworkIdentity::Find(states[i].As<int>());
        if (!identity || identity->Owner() != sender || !identity->Object().IsActive() || !Finite()(states[i + 1]))
            continue;    // it has gone or changed hands while this was on its way
        StateReader reader(states[i + 1].As<ValueList>());
        Guarded(StateOf(*identity),
                [&] { identity->Object().Each<NetworkComponent>([&](NetworkComponent& component) { component.ReadState(reader); }); });
    }
}

/// What a leaver made goes with him, unless it was handed to somebody else.
void TakeAwayObjectsOf(int player)
{
    for (const auto& identity : NetworkIdentity::All()) {
        if (identity && identity->Owner() == player && RoomClient::IssuerOf(identity->Id()) != 0)
            TakeAway(identity->Object());
    }
}
}

void NetworkObjects::SetPool(NetworkPool* pool) { g_Pool = pool; }

SceneObject& NetworkObjects::Create(std::string_view templateName, Vec2 position, Turn rotation)
{
    auto& client = RoomClient::Main();
    const int id = client.AllocateId();
    auto& object = Make(templateName, position, rotation, id, client.LocalPlayer().Number);
    client.TellOthers(RoomNews::Created, {id, std::string(templateName), position, rotation});    // before what it says itself
    object.SetActive(true);
    return object;
}

void NetworkObjects::Destroy(SceneObject& object)
{
    if (const auto identity = object.Get<NetworkIdentity>(); identity && identity->Id())
        RoomClient::Main().TellOthers(RoomNews::Destroyed, {identity->Id()});
    if (object.Get<NetworkIdentity>())
        return TakeAway(object);
    Pool().Return(object);
}

void NetworkObjects::StreamStates()
{
    auto& client = RoomClient::Main();
    if (client.PlayerCount() < 2 || Time::RealNow() < g_NextStates)
        return;
    g_NextStates = std::max(g_NextStates + 1.0 / client.StatesPerSecond(), Time::RealNow());
    ValueList states;
    for (const auto& identity : NetworkIdentity::All()) {
        if (!identity || !identity->IsMine() || !identity->Object().IsActive())
            continue;
        StateWriter writer;
        const bool isWhole = Guarded(StateOf(*identity), [&] {
            identity->Object().Each<NetworkComponent>([&](NetworkComponent& component) { component.WriteState(writer); });
        });
        if (auto values = writer.Take(); isWhole && !values.empty()) {
            states.push_back(identity->Id());
            states.push_back(std::move(values));
        }
    }
    if (!states.empty())
        client.TellOthers(RoomNews::States, states);
}

void NetworkObjects::Hear(RoomNews news, const ValueList& values, int sender)
{
    if (news == RoomNews::States)
        return ReadStates(values, sender);
    if (news == RoomNews::OwnerLeft)
        return TakeAwayObjectsOf(sender);
    if (!Finite()(values))
        throw Error("Player " + std::to_string(sender) + " sends numbers that are none");

    const int id = values.at(0).As<int>();
    if (news == RoomNews::Created) {
        if (!g_Pool)
            return;    // his match isn't over yet
        if (RoomClient::IssuerOf(id) != sender || NetworkIdentity::Find(id))
            throw Error("Player " + std::to_string(sender) + " can't give an object the id " + std::to_string(id));
        const auto& name = values.at(1).As<std::string>();
        if (!Pool().MayCreate(sender, name))
            throw Error("Player " + std::to_string(sender) + " may not make a \"" + name + "\"");
        Make(name, values.at(2).As<Vec2>(), values.at(3).As<Turn>(), id, sender).SetActive(true);
        return;
    }
    const auto identity = NetworkIdentity::Find(id);
    if (!identity)
        return;    // it has gone while this was on its way
    if (news == RoomNews::Called) {
        NetworkComponent::Dispatch(identity->Object(), {values.at(1).As<std::string>(), values.at(2).As<ValueList>(), sender});
        return;
    }
    if (!MayTell(sender, *identity) || (news == RoomNews::Destroyed && RoomClient::IssuerOf(id) == 0) ||
        (news == RoomNews::HandedOver && !MayHandOver(sender, identity->Object(), values.at(1).As<int>()))) {
        Log::Warning("Player " + std::to_string(sender) + " may not decide about \"" + identity->Object().Name() + "\"");
        return;
    }
    if (news == RoomNews::Destroyed)
        TakeAway(identity->Object());
    else if (news == RoomNews::HandedOver)
        identity->TakeOwner(values.at(1).As<int>());
}
