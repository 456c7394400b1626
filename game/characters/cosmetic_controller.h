#pragma once

#include "engine/room/network_component.h"
#include "game/equipment/item_table.h"

/// Dresses a figure: a hat, something on the back, something on the chest. Its template holds every piece as a hidden
/// child named like the item, below one parent for each place.
class CosmeticController : public NetworkComponent {
public:
    Ref<SceneObject> m_HeadCosmeticsParent;
    Ref<SceneObject> m_BackCosmeticsParent;
    Ref<SceneObject> m_ChestCosmeticsParent;

    Korvane::Equipment CosmeticHat() const { return m_Hat.Item; }
    Korvane::Equipment CosmeticBack() const { return m_Back.Item; }
    Korvane::Equipment CosmeticChest() const { return m_Chest.Item; }

    /// For everybody; on a figure that only this machine has, here alone.
    void SetGears(Korvane::Equipment hat, Korvane::Equipment back, Korvane::Equipment chest);

private:
    struct Slot {
        Korvane::Equipment Item{};
        Ref<SceneObject> Shown;
    };

    void OnCreate() override;
    void SetGearsInternal(int hat, int back, int chest);
    static void Show(Slot& slot, int item, Korvane::ItemKind kind, const Ref<SceneObject>& parent);

    Slot m_Hat, m_Back, m_Chest;
};
