#include "engine/room/network_component.h"

#include "engine/core/log.h"

int NetworkComponent::s_Caller = 0;

const NetworkIdentity* NetworkComponent::Identity() const
{
    if (!m_Identity)
        m_Identity = Get<NetworkIdentity>();
    const auto* identity = m_Identity.Get();
    return identity && identity->Id() ? identity : nullptr;
}

// Newest first: what a derived class declares again replaces its base's.
void NetworkComponent::Register(Receiver receiver) { m_Receivers.insert(m_Receivers.begin(), std::move(receiver)); }

bool NetworkComponent::Accepts(const Receiver& receiver, int sender) const
{
    if (receiver.IsForMaster && !IsMaster())
        return false;
    if (receiver.MayCall)
        return receiver.MayCall(sender);
    switch (receiver.Allowed) {
    case From::Anyone: return true;
    case From::Master: return sender == RoomClient::Main().MasterNumber();
    case From::Owner: return sender == OwnerNumber();
    }
    return false;
}

bool NetworkComponent::Dispatch(SceneObject& object, const RemoteCall& call)
{
    bool found = false;
    const Ref<SceneObject> target = object;    // a receiver may end the object
    for (size_t c = 0; target && c < object.Components().size() && !found; ++c) {
        const auto component = object.Components()[c]->As<NetworkComponent>();
        if (!component)
            continue;
        for (const auto& receiver : component->m_Receivers) {
            if (receiver.Name != call.Name || !receiver.Fits(call.Arguments))
                continue;
            found = true;
            if (!component->Accepts(receiver, call.Sender)) {
                Log::Warning("Player " + std::to_string(call.Sender) + " may not call \"" + std::string(call.Name) + "\" on \"" +
                             object.Name() + "\"");
                break;
            }
            const int outerCaller = std::exchange(s_Caller, call.Sender);
            const auto run = receiver.Call;    // the component may end inside its own call
            Guarded(call.Name, [&] { run(call.Arguments); });
            s_Caller = outerCaller;
            break;
        }
    }
    if (!found)
        Log::Warning("\"" + object.Name() + "\" receives no call \"" + std::string(call.Name) + "\" with these arguments");
    return found;
}

void NetworkComponent::RunHere(std::string_view name, const ValueList& arguments)
{
    Dispatch(Object(), {name, arguments, RoomClient::Main().LocalPlayer().Number});
}

/// Somebody else has a copy of this object.
bool NetworkComponent::HasOthers() const { return RoomClient::Main().PlayerCount() > 1 && HasIdentity(); }

// The others are told first, so that what the call leads to here reaches them behind it.
void NetworkComponent::SendList(std::string_view name, To to, const ValueList& arguments)
{
    const bool runsHere = to == To::All || (to == To::Master && IsMaster());
    if (HasOthers() && !(to == To::Master && runsHere))
        RoomClient::Main().Send(RoomNews::Called, {ViewId(), std::string(name), arguments}, Receivers(to == To::Master ? to : To::Others));
    if (runsHere)
        RunHere(name, arguments);
}

void NetworkComponent::SendListTo(int player, std::string_view name, const ValueList& arguments)
{
    if (player == RoomClient::Main().LocalPlayer().Number)
        RunHere(name, arguments);
    else if (HasOthers())
        RoomClient::Main().Send(RoomNews::Called, {ViewId(), std::string(name), arguments}, player);
}
