#include "game/characters/cosmetic_controller.h"

#include "game/characters/authority.h"

namespace Korvane {

void CosmeticController::OnCreate() { Receive("SetGearsInternal", &CosmeticController::SetGearsInternal, Authority::OwnerOrMaster(*this)); }

void CosmeticController::SetGears(Equipment hat, Equipment back, Equipment chest)
{
    if (Authority::OwnerOrMaster(*this)(RoomClient::Main().LocalPlayer().Number))
        Send("SetGearsInternal", To::All, hat, back, chest);
    else    // a body that falls apart loses its hat on each machine
        SetGearsInternal(static_cast<int>(hat), static_cast<int>(back), static_cast<int>(chest));
}

void CosmeticController::SetGearsInternal(int hat, int back, int chest)
{
    Show(m_Hat, hat, ItemKind::Hat, m_HeadCosmeticsParent);
    Show(m_Back, back, ItemKind::Back, m_BackCosmeticsParent);
    Show(m_Chest, chest, ItemKind::Chest, m_ChestCosmeticsParent);
}

void CosmeticController::Show(Slot& slot, int item, ItemKind kind, const Ref<SceneObject>& parent)
{
    if (slot.Shown)
        slot.Shown->SetActive(false);
    slot.Item = static_cast<Equipment>(item);
    const auto* known = FindItem(slot.Item);
    slot.Shown = known && known->Kind == kind && parent ? parent->Find(EnumName(slot.Item)) : nullptr;
    if (slot.Shown)
        slot.Shown->SetActive(true);
}
}
