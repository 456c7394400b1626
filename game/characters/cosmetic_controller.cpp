#include "game/characters/cosmetic_controller.h"

#include "game/characters/authority.h"

namespace Korvane {
void CosmeticController::OnCreate() { Receive("SetGearsInternal", &CosmeticController::SetGearsInternal, Authority::OwnerOrMaster(*this)); }

void CosmeticController::SetGears(Equipment hat, Equipment back, Equipment chest)
{
    const int localPlayer = RoomClient::Main().LocalPlayer().Number;
    if (Authority::IsOwnerOrMaster(*this, localPlayer))
        Send("SetGearsInternal", To::All, hat, back, chest);
    else    // `ExplodeBody` runs on all machines, so each one hides the items of the torn body itself
        SetGearsInternal(static_cast<int>(hat), static_cast<int>(back), static_cast<int>(chest));
}

void CosmeticController::SetGearsInternal(int hat, int back, int chest)
{
    ShowItem(m_Hat, hat, ItemKind::Hat, m_HeadCosmeticsParent);
    ShowItem(m_Back, back, ItemKind::Back, m_BackCosmeticsParent);
    ShowItem(m_Chest, chest, ItemKind::Chest, m_ChestCosmeticsParent);
}

/// Replaces the visible item of a slot. `item` is the number of an `Equipment`. `parent` has all items for this place as hidden children;
/// null if the figure can't wear such items. Shows nothing if the item isn't of this kind.
void CosmeticController::ShowItem(Slot& slot, int item, ItemKind kind, const Ref<SceneObject>& parent)
{
    if (slot.VisibleObject)
        slot.VisibleObject->SetActive(false);
    slot.VisibleObject = nullptr;
    slot.Item = static_cast<Equipment>(item);
    const auto* entry = FindItem(slot.Item);
    const bool fitsSlot = entry && entry->Kind == kind;
    if (fitsSlot && parent)
        slot.VisibleObject = parent->Find(EnumName(slot.Item));
    if (slot.VisibleObject)
        slot.VisibleObject->SetActive(true);
}
}
