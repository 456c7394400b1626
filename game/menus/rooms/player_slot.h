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

/// A place in the lobby: who stands there, in his gear, and whether he is ready. All of it is what he has published.
class PlayerSlot : public Component {
public:
    // Set by the screen.
    Ref<Image> m_Background;
    Ref<SceneObject> m_EmptyContainer, m_Container;
    Ref<Label> m_HostText, m_PlayerTypeText, m_PlayerNameText, m_PingText, m_CharacterUpgradeText, m_PerkText;
    Ref<Image> m_PingImage, m_PerkImage;
    Ref<Button> m_UserProfileButton, m_OpenColorPickerButton;
    Ref<PreviewCharacter> m_PreviewCharacter;    // in the world, behind the slot
    struct WeaponBox {
        Ref<Button> Button;
        Ref<Image> WeaponSprite;
        std::array<Ref<Image>, 4> Gadgets;
        Ref<Label> UpgradedLevel;
    };
    std::array<WeaponBox, 2> m_Weapons;       // the first and the second
    std::array<Ref<Image>, 8> m_Equipment;    // grenade, medicine, armour, four gadgets, what only his perk has
    Ref<SceneObject> m_Ready, m_ChangingEquipment;
    Ref<SceneObject> m_WeaponUpgradeDetail;
    Ref<Image> m_DetailImage;
    Ref<Label> m_DetailName, m_DetailText;
    Ref<Button> m_DetailCloseButton;

    void Initialize();
    /// 0 while nobody stands here.
    int Player() const { return m_Player.Number; }
    /// From the next frame on: another program may change him hundreds of times a second.
    void Show(const RoomPlayer& player);
    void ShowPing(const RoomPlayer& player);
    void Clear();
    /// Whether somebody may still come here, while nobody is.
    void OfferPlace(bool isFree) const;
    Event<int>& OnProfile() { return m_OnProfile; }

private:
    void OnFrame() override;
    void OnDisable() override;
    void ShowPlayer();
    void ShowRole() const;
    void PlaceSoldier();
    void ShowUpgrades() const;
    void ShowWeapon(size_t place, Equipment weapon, const std::array<Equipment, 4>& gadgets);
    void ShowWeaponUpgradeDetail(size_t place) const;

    struct Held {
        Equipment Weapon{};
        std::vector<WeaponUpgrade> Upgrades;
        int Levels() const;
    };
    RoomPlayer m_Player;
    std::array<Held, 2> m_Held;
    bool m_IsStale = true;
    Event<int> m_OnProfile;
};
}
