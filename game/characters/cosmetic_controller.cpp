#include "game/characters/cosmetic_controller.h"

#include "game/characters/authority.h"

using Korvane::Equipment;

namespace {
// The items of each place, by their numbers.
constexpr int FirstHat = 501, LastHat = 563, FirstBack = 601, LastBack = 621, FirstChest = 700, LastChest = 701;
}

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
    Show(m_Hat, hat, FirstHat, LastHat, m_HeadCosmeticsParent);
    Show(m_Back, back, FirstBack, LastBack, m_BackCosmeticsParent);
    Show(m_Chest, chest, FirstChest, LastChest, m_ChestCosmeticsParent);
}

void CosmeticController::Show(Slot& slot, int item, int first, int last, const Ref<SceneObject>& parent)
{
    if (slot.Shown)
        slot.Shown->SetActive(false);
    slot.Item = static_cast<Equipment>(item);
    const bool fits = item >= first && item <= last && parent;
    slot.Shown = fits ? parent->Find(EnumName(slot.Item)) : nullptr;
    if (slot.Shown)
        slot.Shown->SetActive(true);
}
