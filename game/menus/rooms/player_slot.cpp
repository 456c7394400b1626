#include "game/menus/rooms/player_slot.h"

#include "engine/core/text_format.h"
#include "engine/drawing/camera.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/room/room_client.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/menus/preview_character.h"
#include "game/online/names.h"
#include "game/online/player_properties.h"
#include "game/online/properties.h"
#include "game/progression/weapon_texts.h"

#include <numeric>

namespace Korvane {
using Multiplayer::ReadProperty;

namespace {
constexpr float Feet = 372;    // units of the interface from the lower edge: just above the cards
constexpr Color Own = Color::Hex(0xFF4808), Others = Color::Hex(0x444444);    // grounds of the names
constexpr PerkType PerksWithOwnGear[] = {PerkType::Technician, PerkType::Shield, PerkType::FieldOfficer};

View::EquipmentInfo InfoOf(Equipment item) { return View::EquipmentCatalogue(LanguageManager::GetItemText).GetEquipmentInfo(item); }
void ShowItem(Image& image, Equipment item) { image.SetPicture(item == Equipment::None ? Drawing() : InfoOf(item).sprite); }
}

int PlayerSlot::Held::Levels() const
{
    return std::accumulate(Upgrades.begin(), Upgrades.end(), 0, [](int sum, const WeaponUpgrade& upgrade) { return sum + upgrade.Level; });
}

void PlayerSlot::Initialize()
{
    const auto onClick = [this](const Ref<Button>& button, auto action) {
        button->OnClick().Add(this, [action] {
            AudioManager::PlayClickSound();
            action();
        });
    };
    onClick(m_UserProfileButton, [this] { m_OnProfile.Raise(Player()); });
    onClick(m_DetailCloseButton, [this] { m_WeaponUpgradeDetail->SetActive(false); });
    for (size_t i = 0; i < m_Weapons.size(); ++i) {
        m_Weapons[i].Button->OnClick().Add(this, [this, i] {
            if (m_Held[i].Levels() < 1)
                return;
            AudioManager::PlayClickSound();
            ShowWeaponUpgradeDetail(i);
        });
    }
}

void PlayerSlot::Clear()
{
    m_Player = {};
    m_WeaponUpgradeDetail->SetActive(false);
    OfferPlace(true);
    m_Container->SetActive(false);
}

void PlayerSlot::OfferPlace(bool isFree) const
{
    m_Background->SetTint(Others.WithAlpha(isFree ? 0.6f : 0.2f));
    m_EmptyContainer->SetActive(isFree);
}

void PlayerSlot::Show(const RoomPlayer& player)
{
    m_Player = player;
    m_IsStale = true;
}

void PlayerSlot::ShowPlayer()
{
    const auto& player = m_Player;
    const auto& client = RoomClient::Main();
    const bool isLocal = player.Number == client.LocalPlayer().Number;
    m_EmptyContainer->SetActive(false);
    m_Container->SetActive(true);
    m_Background->SetTint(isLocal ? Own : Others);
    m_OpenColorPickerButton->Object().SetActive(isLocal);
    m_HostText->Object().Parent()->SetActive(client.IsInRoom() && player.Number == client.MasterNumber());

    ShowRole();
    m_PlayerNameText->SetText(Multiplayer::NameOf(player));
    ShowPing(player);
    ShowUpgrades();

    const auto loadout = Multiplayer::LoadoutOf(player);
    m_PerkImage->SetPicture(SpriteManager::GetPerkIcon(loadout.PerkType));
    m_PerkText->SetText(FormatText("{0}\nLv{1} | T{2}", LanguageManager::GetPerkName(loadout.PerkType),
                                   ReadProperty<uint8_t>(player.Properties, "PerkLevel"),
                                   ReadProperty<uint8_t>(player.Properties, "PerkTier")));
    const auto& weapons = loadout.Equipment;
    m_Held[0].Upgrades = Multiplayer::WeaponUpgradesOf(player, "PrimaryWeapon");
    m_Held[1].Upgrades = Multiplayer::WeaponUpgradesOf(player, "SecondaryWeapon");
    ShowWeapon(0, weapons.primaryWeapon,
               {weapons.primaryWeaponGadget1, weapons.primaryWeaponGadget2, weapons.primaryWeaponGadget3, weapons.primaryWeaponGadget4});
    ShowWeapon(
        1, weapons.secondaryWeapon,
        {weapons.secondaryWeaponGadget1, weapons.secondaryWeaponGadget2, weapons.secondaryWeaponGadget3, weapons.secondaryWeaponGadget4});
    const bool hasOwnGear = std::ranges::find(PerksWithOwnGear, loadout.PerkType) != std::end(PerksWithOwnGear);
    const Equipment items[] = {loadout.Grenade,
                               loadout.Med,
                               loadout.Armor,
                               loadout.CharacterGadget1,
                               loadout.CharacterGadget2,
                               loadout.CharacterGadget3,
                               loadout.CharacterGadget4,
                               hasOwnGear ? loadout.DedicatedEquipment : Equipment::None};
    for (size_t i = 0; i < m_Equipment.size(); ++i)
        ShowItem(*m_Equipment[i], items[i]);

    const bool isChanging = ReadProperty<bool>(player.Properties, "IsChangingEquipment");
    m_Ready->SetActive(!isChanging && ReadProperty<bool>(player.Properties, "Ready"));
    m_ChangingEquipment->SetActive(isChanging);
}

void PlayerSlot::ShowRole() const
{
    const auto role = Multiplayer::ClaimedTypeOf(m_Player);
    const bool isDeveloper = role == PlayerType::Developer;
    m_PlayerTypeText->Object().Parent()->SetActive(isDeveloper || role == PlayerType::TaskForce);
    m_PlayerTypeText->SetText(isDeveloper ? "[DEV]" : "[TF]");
    m_PlayerTypeText->SetTint(Color::Hex(isDeveloper ? 0xFF4400 : 0x0093FF));
}

void PlayerSlot::ShowPing(const RoomPlayer& player)
{
    m_Player = player;
    const int ping = Multiplayer::ReadPing(player.Properties);
    m_PingImage->SetPicture(SpriteManager::GetPingIcon(ping));
    m_PingText->SetText(FormatText("{0}ms", ping));
}

void PlayerSlot::ShowUpgrades() const
{
    constexpr struct {
        const char* Name;
        float Step;
        const char* Unit;
    } Gains[] = {{"HP", GameSettings::CharacterUpgradeHealthFactor, ""},    // in the order of `CharacterUpgradeLevelsOf`
                 {"AP", GameSettings::CharacterUpgradeArmorFactor, ""},
                 {"RES", GameSettings::CharacterUpgradeGlobalDamageResistanceFactor, "%"},
                 {"CRI", GameSettings::CharacterUpgradeCriticalHitFactor, "%"},
                 {"STA", GameSettings::CharacterUpgradeStaminaFactor * 100, "%"}};
    std::string lines;
    const auto levels = Multiplayer::CharacterUpgradeLevelsOf(m_Player);
    for (size_t i = 0; i < levels.size(); ++i) {
        const auto& [name, step, unit] = Gains[i];
        if (levels[i] > 0)
            lines +=
                (lines.empty() ? "" : "\n") + FormatText("{0} <color=#00ECFF>+{1}{2}</color>", name,
                                                         static_cast<int>(std::floor(step * static_cast<float>(levels[i]) + 0.001f)), unit);
    }
    m_CharacterUpgradeText->SetText(lines);
}

void PlayerSlot::ShowWeapon(size_t place, Equipment weapon, const std::array<Equipment, 4>& gadgets)
{
    const auto& box = m_Weapons[place];
    auto& held = m_Held[place];
    held.Weapon = weapon;
    ShowItem(*box.WeaponSprite, weapon);
    for (size_t i = 0; i < gadgets.size(); ++i)
        ShowItem(*box.Gadgets[i], gadgets[i]);
    box.UpgradedLevel->SetText(held.Levels() > 0 ? FormatText("+{0}", held.Levels()) : "");
}

void PlayerSlot::ShowWeaponUpgradeDetail(size_t place) const
{
    const auto& held = m_Held[place];
    const auto info = InfoOf(held.Weapon);
    m_DetailImage->SetPicture(info.sprite);
    m_DetailName->SetText(FormatText("{0} <color=#00FFC7>+{1}</color>", info.name, held.Levels()));
    std::string lines;
    for (const auto& [type, level] : held.Upgrades) {
        if (level > 0)
            lines += (lines.empty() ? "" : "\n") + FormatText("{0}: <color=#00FFC7>{1} / {2}</color>",
                                                              View::WeaponTexts::GetUpgradeName(held.Weapon, type), level,
                                                              GameSettings::MaxWeaponUpgradeLevel);
    }
    m_DetailText->SetText(lines);
    m_WeaponUpgradeDetail->SetActive(true);
}

// The soldier stands in the world, where the slot leaves room for him.

void PlayerSlot::OnFrame()
{
    m_PreviewCharacter->Object().SetActive(Player() != 0);
    if (Player() == 0)
        return;
    PlaceSoldier();
    if (!std::exchange(m_IsStale, false))
        return;
    ShowPlayer();
    m_PreviewCharacter->UpdateCharacter(Multiplayer::LoadoutOf(m_Player));
    m_PreviewCharacter->UpdateColor(Multiplayer::ColorOf(m_Player));
}

void PlayerSlot::PlaceSoldier()
{
    auto& soldier = m_PreviewCharacter->Object();
    const float scale = Object().Scale().x;    // the interface shrinks in narrow windows
    const Vec2 feet = Camera::Main()->ScreenToWorld({Object().Position().x, Feet * scale});
    soldier.SetPosition(feet);
}

void PlayerSlot::OnDisable()
{
    if (m_PreviewCharacter)
        m_PreviewCharacter->Object().SetActive(false);
    m_IsStale = true;
}
}
