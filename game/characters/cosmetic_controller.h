#pragma once

#include "engine/room/network_component.h"
#include "game/equipment/item_table.h"

namespace Korvane {
/// Shows a figure's cosmetic items: one on the head, one on the back and one on the chest. The template of the figure contains all items as
/// hidden children with the names of the items, below one parent for each place.
class CosmeticController : public NetworkComponent {
public:
    Ref<SceneObject> m_HeadCosmeticsParent;
    Ref<SceneObject> m_BackCosmeticsParent;
    Ref<SceneObject> m_ChestCosmeticsParent;

    Equipment CosmeticHat() const { return m_Hat.Item; }
    Equipment CosmeticBack() const { return m_Back.Item; }
    Equipment CosmeticChest() const { return m_Chest.Item; }

    /// Changes the items on all machines if the local player owns the figure or is the master, otherwise only on this machine.
    void SetGears(Equipment hat, Equipment back, Equipment chest);

private:
    struct Slot {
        Equipment Item{};
        Ref<SceneObject> VisibleObject;
    };

    void OnCreate() override;
    void SetGearsInternal(int hat, int back, int chest);
    static void ShowItem(Slot& slot, int item, ItemKind kind, const Ref<SceneObject>& parent);

    Slot m_Hat, m_Back, m_Chest;
};
}
