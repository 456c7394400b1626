#pragma once

#include "engine/room/network_identity.h"
#include "engine/room/room_client.h"

#include <functional>
#include <tuple>

/// Collects the values that describe the state of an object's components. They are sent to the other players about ten times a second.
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

/// Reads the values of a `StateWriter` in the order in which they were written. Raises an error if a value doesn't have the
/// type `T` that is read.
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

/// A component that can call methods on other players' machines. `Receive` makes a method callable under a name. `Send` calls the
/// method with this name on the copies of the object, whichever of the object's components has it:
///
///     Receive("SyncLit", &SignalLamp::SyncLit, From::Master);    // in `OnCreate`
///     Send("SyncLit", To::All, true);                            // on this machine it runs before `Send` returns
///
/// Several methods can have the same name if the number or types of their arguments differ. A method that takes a `ValueList` accepts any
/// arguments. If the object has no `NetworkIdentity`, nothing is sent: `To::All` runs the method on this machine only, `To::Others`
/// nowhere.
class NetworkComponent : public Component {
public:
    bool HasIdentity() const { return Identity() != nullptr; }
    /// The object's network id, or 0 if it has none.
    int ViewId() const { return HasIdentity() ? Identity()->Id() : 0; }
    int OwnerNumber() const { return HasIdentity() ? Identity()->Owner() : RoomClient::Main().LocalPlayer().Number; }
    /// Whether the local player owns the object.
    bool IsMine() const { return !HasIdentity() || Identity()->IsMine(); }
    /// Whether this machine is the master of the room. Outside a room it always is.
    static bool IsMaster() { return !RoomClient::Main().IsInRoom() || RoomClient::Main().IsMaster(); }

    /// Calls the method that is known as `name` on the machines of these players. The code of other objects may use this function, too:
    /// `health->Send("Heal", To::Master, 10)`.
    template <class... Args>
    void Send(std::string_view name, To to, const Args&... arguments)
    {
        SendList(name, to, ValueList{ToValue(arguments)...});
    }
    /// Like `Send`, but calls the method only on the machine of the player with this number.
    template <class... Args>
    void SendTo(int player, std::string_view name, const Args&... arguments)
    {
        SendListTo(player, name, ValueList{ToValue(arguments)...});
    }

    /// Runs the method that a call names if the sender may call it. Returns false if the object has no such method.
    static bool Dispatch(SceneObject& object, const RemoteCall& call);

    // Override these if the component has a state that changes all the time, such as a position. The owner's machine writes it, the other
    // machines read it.
    virtual void WriteState(StateWriter& state) {}
    virtual void ReadState(StateReader& state) {}

protected:
    /// Returns whether the player with this number may call a method.
    using SenderTest = std::function<bool(int sender)>;

    /// Lets other machines call `method` by this name. `from` or `mayCall` decides which players may do so.
    template <class T, class... Args>
    void Receive(std::string name, void (T::*method)(Args...), From from)
    {
        AddReceiver(method, {.Name = std::move(name), .Allowed = from});
    }
    template <class T, class... Args>
    void Receive(std::string name, void (T::*method)(Args...), SenderTest mayCall)
    {
        AddReceiver(method, {.Name = std::move(name), .TestSender = std::move(mayCall)});
    }

    /// Like `Receive`, but only the master's machine runs the method. Other machines ignore the call, because a hostile player could use it
    /// to make them do the master's work.
    template <class T, class... Args>
    void ReceiveOnMaster(std::string name, void (T::*method)(Args...), From from)
    {
        AddReceiver(method, {.Name = std::move(name), .Allowed = from, .IsForMaster = true});
    }
    template <class T, class... Args>
    void ReceiveOnMaster(std::string name, void (T::*method)(Args...), SenderTest mayCall)
    {
        AddReceiver(method, {.Name = std::move(name), .TestSender = std::move(mayCall), .IsForMaster = true});
    }

    /// The number of the player who has called the method that is running.
    static int Caller() { return s_Caller; }

private:
    struct Receiver {
        std::string Name;
        From Allowed = From::Anyone;
        SenderTest TestSender = {};    // if set, it is used instead of `Allowed`
        bool IsForMaster = false;
        std::function<bool(const ValueList& arguments)> Fits = {};    // whether the method can take these arguments
        std::function<void(const ValueList& arguments)> Call = {};
    };

    template <class T, class... Args>
    void AddReceiver(void (T::*method)(Args...), Receiver receiver)
    {
        T* self = static_cast<T*>(this);
        constexpr bool TakesAnyArguments = std::is_same_v<std::tuple<std::remove_cvref_t<Args>...>, std::tuple<ValueList>>;
        if constexpr (TakesAnyArguments) {
            receiver.Fits = [](const ValueList&) { return true; };
            receiver.Call = [self, method](const ValueList& arguments) { (self->*method)(arguments); };
        } else {
            // Each argument must have exactly the type in which values for its parameter are sent: `StoredAs`.
            receiver.Fits = [](const ValueList& arguments) {
                size_t i = 0;
                return arguments.size() == sizeof...(Args) && (... && (arguments[i++].GetIf<StoredAs<Args>>() != nullptr));
            };
            // Converts each argument to the type of its parameter.
            receiver.Call = [self, method](const ValueList& arguments) {
                [&]<size_t... I>(std::index_sequence<I...>) {
                    (self->*method)(static_cast<std::remove_cvref_t<Args>>(arguments[I].template As<StoredAs<Args>>())...);
                }(std::index_sequence_for<Args...>());
            };
        }
        Register(std::move(receiver));
    }

    const NetworkIdentity* Identity() const;
    bool HasRemoteCopies() const;
    void Register(Receiver receiver);
    const Receiver* FindReceiver(const RemoteCall& call) const;
    bool IsAllowed(const Receiver& receiver, int sender) const;
    static void Run(const Receiver& receiver, const RemoteCall& call);
    void SendList(std::string_view name, To to, const ValueList& arguments);
    void SendListTo(int player, std::string_view name, const ValueList& arguments);
    void CallOnThisMachine(std::string_view name, const ValueList& arguments);

    static int s_Caller;
    std::vector<Receiver> m_Receivers;
    mutable Ref<NetworkIdentity> m_Identity;    // set by `Identity`, so that it needn't search the object each time
};
