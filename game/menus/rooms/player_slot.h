#pragma once

#include "engine/core/event.h"
#include "engine/room/room_info.h"
#include "engine/scene/component.h"
#include "game/frame/player_records.h"

#include <array>

class Button;
class Image;
class Label;

namespace Korvane {
class PreviewCharacter;

/// One of the places in the lobby. Shows a player's soldier, equipment and state as that player's machine has published them.
class PlayerSlot : public Component {
public:
    // Set in `content/screens`.
    Ref<Image> m_Background;
    Ref<SceneObject> m_EmptyContainer, m_Container;
    Ref<Label> m_HostText, m_PlayerTypeText, m_PlayerNameText, m_PingText, m_CharacterUpgradeText, m_PerkText;
    Ref<Image> m_PingImage, m_PerkImage;
    Ref<Button> m_UserProfileButton, m_OpenColorPickerButton;
    Ref<PreviewCharacter> m_PreviewCharacter;    // the player's soldier in the scene behind the interface
    struct WeaponBox {
        Ref<Button> Button;
        Ref<Image> WeaponSprite;
        std::array<Ref<Image>, 4> Gadgets;
        Ref<Label> UpgradedLevel;
    };
    std::array<WeaponBox, 2> m_Weapons;       // primary and secondary weapon
    std::array<Ref<Image>, 8> m_Equipment;    // grenade, healing item, armor, four gadgets of the soldier, equipment of the perk
    Ref<SceneObject> m_Ready, m_ChangingEquipment;
    Ref<SceneObject> m_WeaponUpgradeDetail;
    Ref<Image> m_DetailImage;
    Ref<Label> m_DetailName, m_DetailText;
    Ref<Button> m_DetailCloseButton;

    void Initialize();
    static constexpr int NoPlayer = 0;    // players' numbers begin at 1
    /// The player's number in the room; `NoPlayer` if the slot is empty.
    int Player() const { return m_Player.Number; }
    /// Shows this player from the next frame on. The slot is updated only once per frame, however often another machine publishes changes.
    void Show(const RoomPlayer& player);
    void ShowPing(const RoomPlayer& player);
    void Clear();
    /// Called for an empty slot. `isAvailable` is false if the room is too small for a player to take this slot.
    void SetAvailable(bool isAvailable) const;
    /// Raised with the player's number when the profile button is clicked.
    Event<int>& OnProfileClicked() { return m_OnProfileClicked; }

private:
    void OnFrame() override;
    void OnDisable() override;
    void UpdateCard();
    void ShowRole() const;
    void ShowCharacterUpgrades() const;
    void ShowLoadout();
    void ShowWeapons(const WeaponEquipment& weapons);
    void ShowOtherItems(const PerkEquipment& loadout) const;
    void ShowWeapon(size_t index, const std::array<Equipment, 4>& gadgets) const;
    void ShowWeaponUpgradeDetail(size_t index) const;
    void PlaceSoldier();

    struct ShownWeapon {
        Equipment Weapon{};
        std::vector<WeaponUpgrade> Upgrades;
        int TotalUpgradeLevel() const;
    };
    RoomPlayer m_Player;
    std::array<ShownWeapon, 2> m_ShownWeapons;    // same indices as `m_Weapons`
    bool m_NeedsUpdate = true;
    Event<int> m_OnProfileClicked;
};
}
