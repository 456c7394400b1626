#pragma once

#include "game/scenery/interactable.h"

namespace Korvane::Interaction {
/// Something that a mission wants. Whoever takes it, takes it for all.
class Loot : public Interactable {
public:
    /// On the master, before it goes.
    Event<>& OnLooted() { return m_OnLooted; }
    std::string InteractMessage() const override;

private:
    void OnCreate() override;
    void OnInteract() override { Send("Take", To::Master); }
    void Take();

    Event<> m_OnLooted;
    bool m_IsTaken = false;
};

/// Where the master puts one.
class LootSpot : public Component {
public:
    std::string m_LootName = "Documents";    // a template; set by the level
    Loot& GenerateLoot() const;
};
}
