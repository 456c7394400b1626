#pragma once

#include "game/kinds/pooled_object.h"
#include "game/scenery/interactable.h"

namespace Korvane {
/// The kind of a loot object. The mission decides what the players get for each kind.
enum class LootType : uint8_t {
    Weapon = 0,
    Drug = 1,
    BloodSample = 2,
    AmmoBox = 10,
    Medkit = 20,
    ArmorHelmet = 30,
    ArmorVest = 31,
    Document = 100,
    Unknown = 255,
};
}

namespace Korvane::Interaction {
class Loot;
using LootEvent = Event<Loot&>;

/// An object that players can take, such as documents or ammo. Only one player takes it, but all players benefit from it.
class Loot : public Interactable, public IPooledObject {
public:
    explicit Loot(Korvane::LootType type = Korvane::LootType::Unknown) : m_LootType(type) {}

    Korvane::LootType LootType() const { return m_LootType; }
    /// Whether the loot has been taken, or lies in its pool.
    bool Destroyed() const { return m_Destroyed; }
    /// Raised on the master when the loot is taken, before the object is destroyed.
    LootEvent& OnLooted() { return m_OnLooted; }
    std::string InteractMessage() const override;

private:
    void OnCreate() override;
    void OnPooledObjectBeforeActive() override { m_Destroyed = false; }
    void OnPooledObjectReturn() override;
    void OnInteract() override;
    void TakeRootFromMaster();    // runs on the master

    const Korvane::LootType m_LootType;
    bool m_Destroyed = false;
    LootEvent m_OnLooted;
};

/// A place where the master's machine can create loot.
class LootSpot : public Component {
public:
    std::string m_LootName = "Documents";    // name of the template; set by the level

    /// Creates the loot on all machines. Only the master may call this.
    Loot& GenerateLoot() const;
};
}
