#pragma once

#include "game/kinds/pooled_object.h"
#include "game/scenery/interactable.h"

namespace Korvane {
/// What a mission gives for it.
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

/// Something that a mission wants. Whoever takes it, takes it for all.
class Loot : public Interactable, public IPooledObject {
public:
    explicit Loot(Korvane::LootType type = Korvane::LootType::Unknown) : m_LootType(type) {}

    Korvane::LootType LootType() const { return m_LootType; }
    /// Taken already, or not in play.
    bool Destroyed() const { return m_Destroyed; }
    /// On the master, before it goes.
    LootEvent& OnLooted() { return m_OnLooted; }
    std::string InteractMessage() const override;

private:
    void OnCreate() override;
    void OnPooledObjectBeforeActive() override { m_Destroyed = false; }
    void OnPooledObjectReturn() override;
    void OnInteract() override;
    void TakeRootFromMaster();

    const Korvane::LootType m_LootType;
    bool m_Destroyed = false;
    LootEvent m_OnLooted;
};

/// Where the master puts one.
class LootSpot : public Component {
public:
    std::string m_LootName = "Documents";    // a template; set by the level
    Loot& GenerateLoot() const;
};
}
