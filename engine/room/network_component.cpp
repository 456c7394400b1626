#include "engine/room/network_component.h"

#include "engine/core/log.h"

int NetworkComponent::s_Caller = 0;

/// Returns the object's `NetworkIdentity`, or null if the object has no network id.
const NetworkIdentity* NetworkComponent::Identity() const
{
    if (!m_Identity)
        m_Identity = Get<NetworkIdentity>();
    const auto* identity = m_Identity.Get();
    return identity && identity->Id() ? identity : nullptr;
}

/// Puts the new receiver in front. So a derived class can replace a receiver of its base class, because the first one that fits is called.
void NetworkComponent::Register(Receiver receiver) { m_Receivers.insert(m_Receivers.begin(), std::move(receiver)); }

/// Whether the player with the number `sender` may call the receiver's method on this machine.
bool NetworkComponent::IsAllowed(const Receiver& receiver, int sender) const
{
    if (receiver.IsForMaster && !IsMaster())
        return false;
    if (receiver.TestSender)    // replaces `Allowed`
        return receiver.TestSender(sender);
    switch (receiver.Allowed) {
    case From::Anyone: return true;
    case From::Master: return sender == RoomClient::Main().MasterNumber();
    case From::Owner: return sender == OwnerNumber();
    }
    return false;
}

/// Runs the called method if the sender may call it. Returns whether the object has such a method.
bool NetworkComponent::Dispatch(SceneObject& object, const RemoteCall& call)
{
    for (const auto& component : object.Components()) {
        auto* networkComponent = component->As<NetworkComponent>();
        const Receiver* receiver = networkComponent ? networkComponent->FindReceiver(call) : nullptr;
        if (!receiver)
            continue;
        if (networkComponent->IsAllowed(*receiver, call.Sender))
            Run(*receiver, call);
        else
            Log::Warning("Ignored the call \"" + std::string(call.Name) + "\" on \"" + object.Name() + "\": player " +
                         std::to_string(call.Sender) + " may not call it");
        return true;
    }
    Log::Warning("Ignored the call \"" + std::string(call.Name) + "\": \"" + object.Name() +
                 "\" has no receiver of this name for these arguments");
    return false;
}

const NetworkComponent::Receiver* NetworkComponent::FindReceiver(const RemoteCall& call) const
{
    const auto found = std::ranges::find_if(
        m_Receivers, [&](const Receiver& receiver) { return receiver.Name == call.Name && receiver.Fits(call.Arguments); });
    return found == m_Receivers.end() ? nullptr : &*found;
}

void NetworkComponent::Run(const Receiver& receiver, const RemoteCall& call)
{
    const auto method = receiver.Call;    // a copy, because the method may destroy the component and its receivers
    const int previousCaller = s_Caller;
    s_Caller = call.Sender;
    RunOrLogError(call.Name, [&] { method(call.Arguments); });
    s_Caller = previousCaller;
}

void NetworkComponent::CallOnThisMachine(std::string_view name, const ValueList& arguments)
{
    Dispatch(Object(), {name, arguments, RoomClient::Main().LocalPlayer().Number});
}

/// Whether other players have copies of this object.
bool NetworkComponent::HasRemoteCopies() const { return RoomClient::Main().PlayerCount() > 1 && HasIdentity(); }

/// Calls a method on the machines of the players in `to`, which may include this one.
void NetworkComponent::SendList(std::string_view name, To to, const ValueList& arguments)
{
    const bool isOnlyForThisMachine = to == To::Master && IsMaster();
    const bool isAlsoForThisMachine = to == To::All;
    if (!isOnlyForThisMachine && HasRemoteCopies()) {
        const To remoteReceivers = isAlsoForThisMachine ? To::Others : to;
        RoomClient::Main().Send(PeerMessage::Called, {ViewId(), std::string(name), arguments}, ReceiverCode(remoteReceivers));
    }
    // Last, because the method may send further calls, which must arrive after this one.
    if (isOnlyForThisMachine || isAlsoForThisMachine)
        CallOnThisMachine(name, arguments);
}

void NetworkComponent::SendListTo(int player, std::string_view name, const ValueList& arguments)
{
    if (player == RoomClient::Main().LocalPlayer().Number)
        CallOnThisMachine(name, arguments);
    else if (HasRemoteCopies())
        RoomClient::Main().Send(PeerMessage::Called, {ViewId(), std::string(name), arguments}, player);
}
