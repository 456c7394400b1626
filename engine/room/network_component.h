#pragma once

#include "engine/room/network_identity.h"
#include "engine/room/room_client.h"

#include <functional>
#include <tuple>

/// What a component writes of its state for the other players, some ten times a second.
class StateWriter {
public:
    template <class T>
    void Write(const T& value)
    {
        m_Values.push_back(ToValue(value));
    }
    ValueList Take() { return std::move(m_Values); }

private:
    ValueList m_Values;
};

/// Reads the same values in the same order; a value of another type is an error.
class StateReader {
public:
    explicit StateReader(const ValueList& values) : m_Values(values) {}
    template <class T>
    T Read()
    {
        return static_cast<T>(m_Values.at(m_Next++).template As<StoredAs<T>>());
    }
    bool IsAtEnd() const { return m_Next >= m_Values.size(); }

private:
    const ValueList& m_Values;
    size_t m_Next = 0;
};

/// A component that acts for all players. Calls travel by name; the receiver may be any component of the same object:
///
///     Receive("SyncLit", &SignalLamp::SyncLit, From::Master);    // in OnCreate
///     Send("SyncLit", To::All, true);                            // runs here before Send returns, too
///
/// Receivers of one name are told apart by the number and types of their arguments; one that takes a `ValueList` gets
/// any. Without a network identity on the object, calls stay on this machine.
class NetworkComponent : public Component {
public:
    bool HasIdentity() const { return Identity() != nullptr; }
    /// 0 without an identity.
    int ViewId() const { return HasIdentity() ? Identity()->Id() : 0; }
    int OwnerNumber() const { return HasIdentity() ? Identity()->Owner() : RoomClient::Main().LocalPlayer().Number; }
    /// This machine owns the object.
    bool IsMine() const { return !HasIdentity() || Identity()->IsMine(); }
    /// This machine decides for the room; alone it always does.
    static bool IsMaster() { return !RoomClient::Main().IsInRoom() || RoomClient::Main().IsMaster(); }

    /// Calls a receiver on the object's copies. Also from outside: `health->Send("Heal", To::Master, 10)`.
    template <class... Args>
    void Send(std::string_view name, To to, const Args&... arguments)
    {
        SendList(name, to, ValueList{ToValue(arguments)...});
    }
    /// To one player, by his number.
    template <class... Args>
    void SendTo(int player, std::string_view name, const Args&... arguments)
    {
        SendListTo(player, name, ValueList{ToValue(arguments)...});
    }

    /// For the room: runs the receivers of a call that has arrived, if its sender may call them. Returns whether there
    /// was one.
    static bool Dispatch(SceneObject& object, const RemoteCall& call);

    // The state stream of this component, if it has one: written by the owner, read by the others.
    virtual void WriteState(StateWriter& state) {}
    virtual void ReadState(StateReader& state) {}

protected:
    /// A test of the sender, by his player number.
    using SenderTest = std::function<bool(int sender)>;

    template <class T, class... Args>
    void Receive(std::string name, void (T::*method)(Args...), From from)
    {
        AddReceiver(method, {.Name = std::move(name), .Allowed = from});
    }
    template <class T, class... Args>
    void Receive(std::string name, void (T::*method)(Args...), SenderTest mayCall)
    {
        AddReceiver(method, {.Name = std::move(name), .MayCall = std::move(mayCall)});
    }

    /// For calls that are sent to the master. Other machines refuse them: a hostile player could have them do the master's work.
    template <class T, class... Args>
    void ReceiveOnMaster(std::string name, void (T::*method)(Args...), From from)
    {
        AddReceiver(method, {.Name = std::move(name), .Allowed = from, .IsForMaster = true});
    }
    template <class T, class... Args>
    void ReceiveOnMaster(std::string name, void (T::*method)(Args...), SenderTest mayCall)
    {
        AddReceiver(method, {.Name = std::move(name), .MayCall = std::move(mayCall), .IsForMaster = true});
    }

    /// While a receiver runs: the number of the player who called.
    static int Caller() { return s_Caller; }

private:
    struct Receiver {
        std::string Name;
        From Allowed = From::Anyone;
        SenderTest MayCall = {};    // decides instead of `Allowed`
        bool IsForMaster = false;
        std::function<bool(const ValueList&)> Fits = {};
        std::function<void(const ValueList&)> Call = {};
    };

    template <class T, class... Args>
    void AddReceiver(void (T::*method)(Args...), Receiver receiver)
    {
        T* self = static_cast<T*>(this);
        if constexpr (std::is_same_v<std::tuple<std::remove_cvref_t<Args>...>, std::tuple<ValueList>>) {
            receiver.Fits = [](const ValueList&) { return true; };
            receiver.Call = [self, method](const ValueList& arguments) { (self->*method)(arguments); };
        } else {
            receiver.Fits = [](const ValueList& arguments) {
                size_t i = 0;
                return arguments.size() == sizeof...(Args) && (... && (arguments[i++].If<StoredAs<Args>>() != nullptr));
            };
            receiver.Call = [self, method](const ValueList& arguments) {
                [&]<size_t... I>(std::index_sequence<I...>) {
                    (self->*method)(static_cast<std::remove_cvref_t<Args>>(arguments[I].template As<StoredAs<Args>>())...);
                }(std::index_sequence_for<Args...>());
            };
        }
        Register(std::move(receiver));
    }

    const NetworkIdentity* Identity() const;
    bool HasOthers() const;
    void Register(Receiver receiver);
    bool Accepts(const Receiver& receiver, int sender) const;
    void SendList(std::string_view name, To to, const ValueList& arguments);
    void SendListTo(int player, std::string_view name, const ValueList& arguments);
    void RunHere(std::string_view name, const ValueList& arguments);

    static int s_Caller;
    std::vector<Receiver> m_Receivers;
    mutable Ref<NetworkIdentity> m_Identity;
};
