#pragma once

#include "engine/room/network_component.h"
#include "game/equipment/item_table.h"

namespace Korvane {
/// Dresses a figure: a hat, something on the back, something on the chest. Its template holds every piece as a hidden
/// child named like the item, below one parent for each place.
class CosmeticController : public NetworkComponent {
public:
    Ref<SceneObject> m_HeadCosmeticsParent;
    Ref<SceneObject> m_BackCosmeticsParent;
    Ref<SceneObject> m_ChestCosmeticsParent;

    Equipment CosmeticHat() const { return m_Hat.Item; }
    Equipment CosmeticBack() const { return m_Back.Item; }
    Equipment CosmeticChest() const { return m_Chest.Item; }

    /// For everybody; on a figure that only this machine has, here alone.
    void SetGears(Equipment hat, Equipment back, Equipment chest);

private:
    struct Slot {
        Equipment Item{};
        Ref<SceneObject> Shown;
    };

    void OnCreate() override;
    void SetGearsInternal(int hat, int back, int chest);
    static void Show(Slot& slot, int item, ItemKind kind, const Ref<SceneObject>& parent);

    Slot m_Hat, m_Back, m_Chest;
};
}
