#include "game/menus/rooms/player_slot.h"

#include "engine/core/text_format.h"
#include "engine/drawing/camera.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/room/room_client.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/menus/preview_character.h"
#include "game/online/names.h"
#include "game/online/player_properties.h"
#include "game/online/properties.h"
#include "game/progression/item_info.h"
#include "game/progression/weapon_texts.h"

#include <numeric>

namespace Korvane {
using Multiplayer::ReadProperty;
using View::InfoOf;

namespace {
constexpr float FeetHeight = 372;    // units of the interface above the lower edge of the screen: just above the cards
constexpr Color LocalPlayerColor = Color::Hex(0xFF4808), OtherPlayerColor = Color::Hex(0x444444);    // tints of the bar behind the name
constexpr PerkType PerksWithDedicatedEquipment[] = {PerkType::Technician, PerkType::Shield, PerkType::FieldOfficer};

void ShowItem(Image& image, Equipment item) { image.SetPicture(item == Equipment::None ? Drawing() : InfoOf(item).sprite); }

constexpr float StaminaPercentPerLevel = GameSettings::CharacterUpgradeStaminaFactor * 100;

/// What each level of an upgrade adds to the soldier.
struct UpgradeGain {
    const char* Name;
    float PerLevel;
    const char* Unit;
};
/// In the order of `CharacterUpgradeLevelsOf`.
constexpr UpgradeGain UpgradeGains[] = {{"HP", GameSettings::CharacterUpgradeHealthFactor, ""},
                                        {"AP", GameSettings::CharacterUpgradeArmorFactor, ""},
                                        {"RES", GameSettings::CharacterUpgradeGlobalDamageResistanceFactor, "%"},
                                        {"CRI", GameSettings::CharacterUpgradeCriticalHitFactor, "%"},
                                        {"STA", StaminaPercentPerLevel, "%"}};

void AddLine(std::string& text, const std::string& line)
{
    if (!text.empty())
        text += "\n";
    text += line;
}
}

int PlayerSlot::ShownWeapon::TotalUpgradeLevel() const
{
    return std::accumulate(Upgrades.begin(), Upgrades.end(), 0, [](int sum, const WeaponUpgrade& upgrade) { return sum + upgrade.Level; });
}

void PlayerSlot::Initialize()
{
    const auto onClickWithSound = [this](const Ref<Button>& button, auto action) {
        button->OnClick().Add(this, [action] {
            AudioManager::PlayClickSound();
            action();
        });
    };
    onClickWithSound(m_UserProfileButton, [this] { m_OnProfileClicked.Raise(m_Player.Number); });
    onClickWithSound(m_DetailCloseButton, [this] { m_WeaponUpgradeDetail->SetActive(false); });
    for (size_t i = 0; i < m_Weapons.size(); ++i) {
        m_Weapons[i].Button->OnClick().Add(this, [this, i] {
            if (m_ShownWeapons[i].TotalUpgradeLevel() < 1)
                return;    // a weapon without upgrades has no details to show
            AudioManager::PlayClickSound();
            ShowWeaponUpgradeDetail(i);
        });
    }
}

void PlayerSlot::Clear()
{
    m_Player = {};
    m_WeaponUpgradeDetail->SetActive(false);
    SetAvailable(true);
    m_Container->SetActive(false);
}

void PlayerSlot::SetAvailable(bool isAvailable) const
{
    constexpr float AvailableOpacity = 0.6f, UnavailableOpacity = 0.2f;
    m_Background->SetTint(OtherPlayerColor.WithAlpha(isAvailable ? AvailableOpacity : UnavailableOpacity));
    m_EmptyContainer->SetActive(isAvailable);
}

void PlayerSlot::Show(const RoomPlayer& player)
{
    m_Player = player;
    m_NeedsUpdate = true;
}

/// Shows the player's name, state and equipment on the card. `OnFrame` updates the soldier above it.
void PlayerSlot::UpdateCard()
{
    const auto& client = RoomClient::Main();
    const bool isLocal = m_Player.Number == client.LocalPlayer().Number;
    const bool isHost = client.IsInRoom() && m_Player.Number == client.MasterNumber();
    m_EmptyContainer->SetActive(false);
    m_Container->SetActive(true);
    m_Background->SetTint(isLocal ? LocalPlayerColor : OtherPlayerColor);
    m_OpenColorPickerButton->Object().SetActive(isLocal);
    m_HostText->Object().Parent()->SetActive(isHost);    // the badge around the text

    ShowRole();
    m_PlayerNameText->SetText(Multiplayer::NameOf(m_Player));
    ShowPing(m_Player);
    ShowCharacterUpgrades();
    ShowLoadout();

    const bool isChangingEquipment = ReadProperty<bool>(m_Player.Properties, "IsChangingEquipment");
    const bool isReady = ReadProperty<bool>(m_Player.Properties, "Ready");
    m_Ready->SetActive(isReady && !isChangingEquipment);
    m_ChangingEquipment->SetActive(isChangingEquipment);
}

void PlayerSlot::ShowLoadout()
{
    const auto loadout = Multiplayer::LoadoutOf(m_Player);
    m_PerkImage->SetPicture(SpriteManager::GetPerkIcon(loadout.PerkType));
    m_PerkText->SetText(FormatText("{0}\nLv{1} | T{2}", LanguageManager::GetPerkName(loadout.PerkType),
                                   ReadProperty<uint8_t>(m_Player.Properties, "PerkLevel"),
                                   ReadProperty<uint8_t>(m_Player.Properties, "PerkTier")));
    ShowWeapons(loadout.Equipment);
    ShowOtherItems(loadout);
}

void PlayerSlot::ShowWeapons(const WeaponEquipment& weapons)
{
    constexpr size_t Primary = 0, Secondary = 1;
    m_ShownWeapons[Primary] = {weapons.primaryWeapon, Multiplayer::WeaponUpgradesOf(m_Player, "PrimaryWeapon")};
    m_ShownWeapons[Secondary] = {weapons.secondaryWeapon, Multiplayer::WeaponUpgradesOf(m_Player, "SecondaryWeapon")};
    ShowWeapon(Primary,
               {weapons.primaryWeaponGadget1, weapons.primaryWeaponGadget2, weapons.primaryWeaponGadget3, weapons.primaryWeaponGadget4});
    ShowWeapon(Secondary, {weapons.secondaryWeaponGadget1, weapons.secondaryWeaponGadget2, weapons.secondaryWeaponGadget3,
                           weapons.secondaryWeaponGadget4});
}

/// Shows everything but the weapons: one item in each picture of `m_Equipment`.
void PlayerSlot::ShowOtherItems(const PerkEquipment& loadout) const
{
    // Checked because the loadout comes from the player's machine, which might send such equipment for any perk.
    const bool hasDedicatedEquipment =
        std::ranges::find(PerksWithDedicatedEquipment, loadout.PerkType) != std::end(PerksWithDedicatedEquipment);
    const Equipment items[] = {loadout.Grenade,
                               loadout.Med,
                               loadout.Armor,
                               loadout.CharacterGadget1,
                               loadout.CharacterGadget2,
                               loadout.CharacterGadget3,
                               loadout.CharacterGadget4,
                               hasDedicatedEquipment ? loadout.DedicatedEquipment : Equipment::None};
    for (size_t i = 0; i < m_Equipment.size(); ++i)
        ShowItem(*m_Equipment[i], items[i]);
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

/// Lists what the player's upgrades of the character add, such as "HP +50". Upgrades that the player doesn't have are left out.
void PlayerSlot::ShowCharacterUpgrades() const
{
    constexpr float RoundingTolerance = 0.001f;    // so that 2.9999 counts as 3
    const auto levels = Multiplayer::CharacterUpgradeLevelsOf(m_Player);
    std::string text;
    for (size_t i = 0; i < levels.size(); ++i) {
        if (levels[i] <= 0)
            continue;
        const auto& gain = UpgradeGains[i];
        const float total = std::floor(gain.PerLevel * static_cast<float>(levels[i]) + RoundingTolerance);
        AddLine(text, FormatText("{0} <color=#00ECFF>+{1}{2}</color>", gain.Name, static_cast<int>(total), gain.Unit));
    }
    m_CharacterUpgradeText->SetText(text);
}

/// Shows a weapon of `m_ShownWeapons` with its attachments (`gadgets`) and the sum of its upgrade levels. `index` is 0 for the primary
/// weapon and 1 for the secondary one.
void PlayerSlot::ShowWeapon(size_t index, const std::array<Equipment, 4>& gadgets) const
{
    const auto& box = m_Weapons[index];
    const auto& shown = m_ShownWeapons[index];
    ShowItem(*box.WeaponSprite, shown.Weapon);
    for (size_t i = 0; i < gadgets.size(); ++i)
        ShowItem(*box.Gadgets[i], gadgets[i]);
    const int upgradeLevel = shown.TotalUpgradeLevel();
    box.UpgradedLevel->SetText(upgradeLevel > 0 ? FormatText("+{0}", upgradeLevel) : "");
}

/// Opens the panel that lists the upgrades of a weapon with their levels. `index` is 0 for the primary weapon and 1 for the secondary one.
void PlayerSlot::ShowWeaponUpgradeDetail(size_t index) const
{
    const auto& shown = m_ShownWeapons[index];
    const auto info = InfoOf(shown.Weapon);
    m_DetailImage->SetPicture(info.sprite);
    m_DetailName->SetText(FormatText("{0} <color=#00FFC7>+{1}</color>", info.name, shown.TotalUpgradeLevel()));
    std::string text;
    for (const auto& [type, level] : shown.Upgrades) {
        if (level <= 0)
            continue;
        const auto& name = View::WeaponTexts::GetUpgradeName(shown.Weapon, type);
        AddLine(text, FormatText("{0}: <color=#00FFC7>{1} / {2}</color>", name, level, GameSettings::MaxWeaponUpgradeLevel));
    }
    m_DetailText->SetText(text);
    m_WeaponUpgradeDetail->SetActive(true);
}

// Placing the player's soldier, which is an object of the scene and not of the interface.

/// Keeps the player's soldier above the card, or hides the soldier if the slot is empty. In the first frame after a call of `Show`, also
/// updates the card and the soldier's equipment.
void PlayerSlot::OnFrame()
{
    const bool isEmpty = m_Player.Number == NoPlayer;
    m_PreviewCharacter->Object().SetActive(!isEmpty);
    if (isEmpty)
        return;    // `Clear` has updated the card already
    PlaceSoldier();
    if (!m_NeedsUpdate)
        return;
    m_NeedsUpdate = false;
    UpdateCard();
    m_PreviewCharacter->UpdateCharacter(Multiplayer::LoadoutOf(m_Player));
    m_PreviewCharacter->UpdateColor(Multiplayer::ColorOf(m_Player));
}

void PlayerSlot::PlaceSoldier()
{
    auto& soldier = m_PreviewCharacter->Object();
    const float scale = Object().Scale().x;    // the interface shrinks in narrow windows
    const Vec2 feet = Camera::Main()->ScreenToWorld({Object().Position().x, FeetHeight * scale});
    soldier.SetPosition(feet);
}

void PlayerSlot::OnDisable()
{
    if (m_PreviewCharacter)
        m_PreviewCharacter->Object().SetActive(false);
    m_NeedsUpdate = true;
}
}
