#include "game/progression/equipment_view.h"

#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/mode_table.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/menus/ability_view.h"
#include "game/menus/perk_badges.h"
#include "game/menus/preview_character.h"
#include "game/menus/view_manager.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/room_rules.h"
#include "game/progression/equipment_confirm_panel.h"
#include "game/progression/equipment_select_panel.h"
#include "game/progression/equipment_tutorial.h"
#include "game/progression/perk_info.h"
#include "game/progression/perk_tier_panel.h"
#include "game/progression/shop_view.h"
#include "game/progression/weapon_texts.h"
#include "game/progression/weapon_upgrade_panel.h"

namespace Korvane::View {
namespace {
PerkEquipment& CurrentLoadout() { return PlayerDataManager::SavedData().GetPerkEquipment(*GlobalData::ActivePerk); }
}

void EquipmentView::OnInitialized()
{
    m_NextButton->OnClick().Add(this, [] {
        AudioManager::PlayClickSound();
        ViewManager::SwitchTo<AbilityView>();
    });
    m_SwapWeaponsButton->OnClick().Add(this, &EquipmentView::SwapWeapons);
    for (const auto& [perk, badge] : m_PerkBadges->m_Badges) {
        badge.BadgeButton->OnClick().Add(this, [this, perk] {
            SetPerk(perk);
            AudioManager::PlayClickSound();
        });
    }
    for (const auto& [slotType, slot] : m_Slots)
        slot.SlotButton->OnClick().Add(this, [this, slotType] { OpenSlot(slotType); });
    m_SelectPanel->Initialize();
    m_SelectPanel->OnChosen().Add(this, &EquipmentView::HandleChosen);
    // The exit button closes the list of items. The confirm panel shows an item from this list, so it is closed, too.
    m_SelectPanel->m_ExitButton->OnClick().Add(this, [this] { m_ConfirmPanel->Close(); });
    m_ConfirmPanel->Initialize();
    m_ConfirmPanel->OnEquipClicked().Add(this, &EquipmentView::Equip);
    m_ConfirmPanel->OnBought().Add(this, &EquipmentView::HandleBought);
    m_ConfirmPanel->OnUpgradesClicked().Add(this, [this](Equipment weapon) { m_WeaponUpgradePanel->Open(weapon); });
    m_WeaponUpgradePanel->Initialize();
    m_WeaponUpgradePanel->OnClosed().Add(this, &EquipmentView::UpdateWeaponNames);
    m_PrimaryWeaponUpgradeButton->OnClick().Add(this, [this] { m_WeaponUpgradePanel->Open(CurrentLoadout().Equipment.primaryWeapon); });
    m_SecondaryWeaponUpgradeButton->OnClick().Add(this, [this] { m_WeaponUpgradePanel->Open(CurrentLoadout().Equipment.secondaryWeapon); });
    m_TierPanel->Initialize();
    m_TierPanel->OnTierUp().Add(this, &EquipmentView::UpdateSelectedPerk);
    m_Tutorial->Initialize();
    Loadout::CorrectPerkGear(CurrentLoadout());    // already now, because the player may join a room without opening this screen
}

void EquipmentView::OnShow()
{
    m_SelectPanel->Close();
    m_ConfirmPanel->Close();
    Multiplayer::MultiplayerManager::BeginChangingEquipment();    // in a room, shows the other players that this one isn't ready
    UpdateNextButton();
    ShowAllowedPerks();
    LockOrUnlockWeaponSlots();    // in some modes, the players can't choose their weapons
    SetPerk(GlobalData::GetCurrentPerkType());
    m_Tutorial->ShowOnce();
}

/// Shows or hides the button that leads to the match.
void EquipmentView::UpdateNextButton()
{
    const bool isInRoom = Multiplayer::MultiplayerManager::IsMultiplayer();    // then the master starts the match
    const auto previous = ViewManager::PreviousView();
    // A player who comes from the shop may not have chosen everything for the match yet, such as the difficulty.
    const bool isFromShop = previous && previous->As<ShopView>();
    const bool hasChosenMode = GlobalData::GameMode != GameMode::None;
    m_NextButton->Object().SetActive(hasChosenMode && !isInRoom && !isFromShop);
}

/// Hides the perks whose level is too low for the room.
void EquipmentView::ShowAllowedPerks()
{
    const auto rules = Multiplayer::RoomRules::Current();    // without a limit in single play
    for (const auto& [perk, badge] : m_PerkBadges->m_Badges) {
        const int perkLevel = PlayerDataManager::SavedData().GetPerkData(perk).level;
        const bool isAllowed = !rules.HasLevelLimit || perkLevel >= rules.LevelLimit;
        badge.BadgeButton->Object().SetActive(isAllowed);
    }
}

void EquipmentView::LockOrUnlockWeaponSlots()
{
    const bool modeHandsOutWeapons = HasTrait(GlobalData::GameMode, ModeTrait::HandsOutWeapons);
    for (const auto& cover : m_WeaponCovers)
        cover->SetActive(modeHandsOutWeapons);
    for (const auto slotType : {EquipmentSelectMode::PrimaryWeapon, EquipmentSelectMode::SecondaryWeapon})
        m_Slots.at(slotType).SlotButton->SetInteractable(!modeHandsOutWeapons);
}

/// Closes the panel on top, or leaves the view if no panel is open.
void EquipmentView::OnEscaped()
{
    AudioManager::PlayCancelSound();
    if (m_Tutorial->IsOpen())
        m_Tutorial->Close();
    else if (m_TierPanel->IsOpen())
        m_TierPanel->Close();
    else if (m_WeaponUpgradePanel->IsOpen())
        m_WeaponUpgradePanel->Close();
    else if (m_ConfirmPanel->IsOpen())
        m_ConfirmPanel->Close();
    else if (m_SelectPanel->IsOpen())
        m_SelectPanel->Close();
    else
        ViewManager::Back();
}

void EquipmentView::OnLanguageChanged(const LanguageScheme&)
{
    m_PerkBadges->Refresh();
    m_Tutorial->UpdateTexts();
    // These panels stay open while the player is in the options.
    m_TierPanel->Close();
    if (m_WeaponUpgradePanel->IsOpen())
        m_WeaponUpgradePanel->Refresh();
}

/// Makes `perk` the player's perk, replaces items in its loadout that the perk can't use, and shows the perk and the loadout.
void EquipmentView::SetPerk(PerkType perk)
{
    GlobalData::ActivePerk = perk;
    PrefsData::CachedPerk.Set(perk);    // for the next start of the game
    auto& loadout = CurrentLoadout();
    const PerkData& progress = PlayerDataManager::ActivePerk();    // the level and tier of `perk`
    Loadout::ReplaceForbiddenWeapons(loadout.Equipment, progress);
    Loadout::CorrectPerkGear(loadout);
    SaveLoadout();

    m_Slots.at(EquipmentSelectMode::DedicatedEquipment).SlotButton->Object().SetActive(EquipmentRules::HasPerkDedicatedEquipment(perk));
    const bool hasSecondaryPenalty = perk != PerkType::Specialist;    // other perks start with less ammo in most secondary weapons
    m_SecondaryWeaponPenaltyInfoText->Object().SetActive(hasSecondaryPenalty);
    UpdateSelectedPerk();
}

void EquipmentView::UpdateSelectedPerk()
{
    const auto& perk = PlayerDataManager::ActivePerk();
    m_SelectedPerkImage->SetPicture(SpriteManager::GetPerkIcon(perk.perkType));
    m_SelectedPerkInfoText->SetText(GetPerkInfoText(perk));
    m_TierPanel->Refresh();
    m_PerkBadges->Refresh();
}

void EquipmentView::OpenSlot(EquipmentSelectMode slotType)
{
    AudioManager::PlayClickSound();
    m_OpenSlotType = slotType;
    m_SelectPanel->Open(Loadout::GetSlot(slotType));
}

void EquipmentView::HandleChosen(Equipment item)
{
    if (item == Equipment::None) {    // empties the slot: there is nothing to show or to buy in `m_ConfirmPanel`
        Equip(item);
        return;
    }
    AudioManager::PlayClickSound();
    m_ConfirmPanel->Open(item);
}

/// Equips an item right after the purchase, except for a weapon: the player has to press the button that equips it.
void EquipmentView::HandleBought(Equipment item)
{
    if (Loadout::GetSlot(m_OpenSlotType).IsWeapon())
        m_SelectPanel->Refresh();
    else
        Equip(item);
}

/// Shows the names of the weapons again after an upgrade, because they contain the number of upgrades.
void EquipmentView::UpdateWeaponNames()
{
    if (m_SelectPanel->IsOpen())
        m_SelectPanel->Refresh();
    if (m_ConfirmPanel->IsOpen())
        m_ConfirmPanel->Refresh();
    UpdateSelectedEquipment();
}

void EquipmentView::Equip(Equipment item)
{
    auto& loadout = CurrentLoadout();
    Loadout::Put(loadout, Loadout::GetSlot(m_OpenSlotType), item);
    Loadout::ReplaceForbiddenWeapons(loadout.Equipment, PlayerDataManager::ActivePerk());
    SaveLoadout();
    AudioManager::PlaySoundOneShot(Sound("PickupWeaponSound"));
    m_ConfirmPanel->Close();
    m_SelectPanel->Close();
}

void EquipmentView::SwapWeapons()
{
    auto& weapons = CurrentLoadout().Equipment;
    Loadout::SwapWeapons(weapons);
    Loadout::ReplaceForbiddenWeapons(weapons, PlayerDataManager::ActivePerk());
    SaveLoadout();
    AudioManager::PlaySoundOneShot(Sound("PickupWeaponSound"));
}

void EquipmentView::SaveLoadout()
{
    PlayerDataManager::Instance().Save();
    UpdateSelectedEquipment();
}

/// Shows the items of the loadout, in their slots and on the preview character.
void EquipmentView::UpdateSelectedEquipment()
{
    constexpr float EmptySlotAlpha = 0.6f;
    auto& loadout = CurrentLoadout();
    const EquipmentCatalogue catalogue(LanguageManager::GetItemText);
    for (const auto& [slotType, controls] : m_Slots) {
        const auto& slot = Loadout::GetSlot(slotType);
        const Equipment item = slot.ItemIn(loadout);
        if (item == Equipment::None) {
            controls.IconImage->SetPicture(Drawing());
            controls.ItemText->SetText(*slot.EmptyText);
            controls.ItemText->Get<Area>()->SetAlpha(EmptySlotAlpha);
            continue;
        }
        const auto info = catalogue.GetEquipmentInfo(item);
        if (slot.IsWeapon()) {
            controls.IconImage->SetPicture(info.fitSprite);                      // the wide picture
            controls.ItemText->SetText(WeaponTexts::GetWeaponNameText(item));    // with the number of upgrades
        } else {
            controls.IconImage->SetPicture(info.sprite);
            controls.ItemText->SetText(info.name);
        }
        controls.ItemText->Get<Area>()->SetAlpha(1);
    }
    m_PreviewCharacter->UpdateCharacter(loadout);
}
}
