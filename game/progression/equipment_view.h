#pragma once

#include "game/kinds/perk_type.h"
#include "game/menus/view_base.h"
#include "game/progression/loadout.h"

class Button;
class Image;
class Label;

namespace Korvane {
class PerkBadges;
class PreviewCharacter;
}

namespace Korvane::View {
class EquipmentConfirmPanel;
class EquipmentSelectPanel;
class EquipmentTutorial;
class PerkTierPanel;
class WeaponUpgradePanel;

/// The screen where the player chooses the perk for the next match and its loadout. If the player is about to start a match, a button leads
/// to the next screen.
class EquipmentView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<PreviewCharacter> m_PreviewCharacter;
    Ref<Button> m_NextButton, m_SwapWeaponsButton;
    Ref<Label> m_SecondaryWeaponPenaltyInfoText;    // says that most secondary weapons start with less ammo
    Ref<PerkBadges> m_PerkBadges;
    Ref<Image> m_SelectedPerkImage;
    Ref<Label> m_SelectedPerkInfoText;
    struct Slot {
        Ref<Button> SlotButton;
        Ref<Image> IconImage;
        Ref<Label> ItemText;
    };
    std::map<EquipmentSelectMode, Slot> m_Slots;
    std::vector<Ref<SceneObject>> m_WeaponCovers;    // drawn over the weapon slots in modes that give the players their weapons
    Ref<EquipmentSelectPanel> m_SelectPanel;
    Ref<EquipmentConfirmPanel> m_ConfirmPanel;
    Ref<WeaponUpgradePanel> m_WeaponUpgradePanel;
    Ref<Button> m_PrimaryWeaponUpgradeButton, m_SecondaryWeaponUpgradeButton;
    Ref<PerkTierPanel> m_TierPanel;
    Ref<EquipmentTutorial> m_Tutorial;

    void SetPerk(PerkType perk);

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme& texts) override;

    void UpdateNextButton();
    void ShowAllowedPerks();
    void LockOrUnlockWeaponSlots();
    void OpenSlot(EquipmentSelectMode slotType);
    void HandleChosen(Equipment item);
    void HandleBought(Equipment item);
    void UpdateWeaponNames();
    void Equip(Equipment item);
    void SwapWeapons();
    void SaveLoadout();
    void UpdateSelectedPerk();
    void UpdateSelectedEquipment();

    EquipmentSelectMode m_OpenSlotType = EquipmentSelectMode::None;    // the slot whose items the player has opened last
};
}
