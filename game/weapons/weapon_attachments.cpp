// The part of `WeaponBase` for attachments, and for the sub-weapon below the barrel.
//
// A gadget is an item from the shop. Mounted on a weapon, it is an attachment, whose type (`Kind`) decides its effects. An attachment
// that fires by itself is also a weapon: the sub-weapon.

#include "engine/core/random.h"
#include "engine/room/network_objects.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/equipment/item_table.h"
#include "game/frame/by_difficulty.h"
#include "game/kinds/items.h"
#include "game/weapons/attachment.h"
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_effects.h"

#include <algorithm>

namespace Korvane::Weapon {
using Kind = WeaponAttachmentType;
using Position = WeaponAttachmentPosition;

namespace {
// By difficulty, in percent: the chance of a computer-controlled soldier to get each gadget that fits on the weapon.
constexpr int RandomGadgetChances[] = {6, 16, 31, 51, 61, 76, 81};
// clang-format off
/// The weapon gets a full magazine together with these attachments. `MotorSlow` is one of them, although it doesn't change the magazine.
constexpr Kind RefillingAttachments[] = {
    Kind::LowCapacityFuelTank, Kind::HighCapacityFuelTank, Kind::LowCapacityAmmoBoxHMG, Kind::HighCapacityAmmoBoxHMG,
    Kind::LowCapacityAmmoBox, Kind::HighCapacityAmmoBox, Kind::MotorSlow};
// clang-format on

/// Returns the gadgets that are sold for the weapon.
std::span<const Equipment> GadgetsOf(const WeaponBase& weapon)
{
    const auto* item = FindItem(weapon.m_EquipmentType);
    return item ? item->Gadgets : std::span<const Equipment>();
}
}

std::optional<Kind> AttachmentOf(Equipment gadget)
{
    const auto* item = FindItem(gadget);
    return item && item->Kind == ItemKind::WeaponGadget ? std::optional(item->Attachment) : std::nullopt;
}

bool IsUnderBarrel(Kind type) { return EnumName(type).starts_with("UnderBarrel"); }

std::string GadgetPath(Equipment gadget) { return "Gadgets/" + EnumName(gadget); }

/// Mounts an attachment of this type, only on this machine: the gadget of this type that is made for the weapon appears on it. Logs a
/// warning if there is none.
void WeaponBase::AttachAttachment(Kind type)
{
    const auto fittingGadgets = MountableGadgets(m_EquipmentType);
    const auto gadget = std::ranges::find_if(fittingGadgets, [type](Equipment item) { return AttachmentOf(item) == type; });
    if (gadget == fittingGadgets.end()) {
        Log::Warning("Invalid WeaponAttachmentType: " + EnumName(type) + " in " + m_WeaponName);
        return;
    }
    m_AttachmentBits |= uint64_t{1} << static_cast<int>(type);
    const std::string gadgetPath = GadgetPath(*gadget);
    m_Effects->SetPartVisible(gadgetPath, true);
    m_Effects->SetPartVisible(gadgetPath + "/Beam", true);    // only laser sights have this part
    const bool replacesSight = FindItem(*gadget)->Position == Position::Sight;
    if (replacesSight)
        m_Effects->SetPartVisible("Sight", false);
}

/// Mounts a gadget from the shop. `preview`: it is only shown; no sub-weapon is created, and the magazine isn't refilled.
void WeaponBase::SetAttachmentByEquipment(Equipment gadget, bool preview)
{
    const auto attachment = AttachmentOf(gadget);
    if (!attachment) {
        Log::Warning("Invalid Equipment: " + EnumName(gadget) + " in " + m_WeaponName);
        return;
    }
    if (!preview && IsUnderBarrel(*attachment))
        CreateUnderBarrelWeapon(*attachment);
    AttachAttachment(*attachment);
    const bool refillsMagazine = std::ranges::count(RefillingAttachments, *attachment) > 0;
    if (refillsMagazine && !preview) {
        m_CurrentAmmoInClip = GetClipSize();    // the attachment may have changed the size
        SyncAmmo();
    }
}

/// Mounts random attachments, at most one at each position, but no sub-weapon and no special ammo. On higher difficulties, each one is
/// more likely.
void WeaponBase::SetRandomAttachments()
{
    const int chance = ByDifficulty(RandomGadgetChances);
    std::vector<Position> takenPositions;
    for (const Equipment gadget : GadgetsOf(*this)) {
        const auto& item = *FindItem(gadget);
        const bool isSubWeapon = IsUnderBarrel(item.Attachment);
        const bool isSpecialAmmo = item.Position == Position::Ammo;
        const bool isPositionFree = std::ranges::count(takenPositions, item.Position) == 0;
        if (isSubWeapon || isSpecialAmmo || !isPositionFree)
            continue;
        if (Random::Percent(chance)) {
            AttachAttachment(item.Attachment);
            takenPositions.push_back(item.Position);
        }
    }
}

/// Sends the types of all mounted attachments to the other machines.
void WeaponBase::SyncAttachments()
{
    std::vector<uint8_t> types;
    constexpr uint8_t maxTypes = 64;    // the number of bits in `m_AttachmentBits`
    for (uint8_t type = 0; type < maxTypes; ++type) {
        if (IsAttached(static_cast<Kind>(type)))
            types.push_back(type);
    }
    Send("SyncAttachmentsInternal", To::Others, types);
}

/// Mounts the attachments that another machine has sent.
void WeaponBase::SyncAttachmentsInternal(std::vector<uint8_t> types)
{
    Initialize();    // the first call removes all attachments, so it must come before the new ones are mounted
    for (const uint8_t type : types)
        AttachAttachment(static_cast<Kind>(type));
}

void WeaponBase::SetBeamsVisible(bool isVisible)
{
    for (const auto laser : {Equipment::WeaponGadget_LaserSight, Equipment::WeaponGadget_LaserSightIR}) {
        if (IsAttached(*AttachmentOf(laser)))
            m_Effects->SetPartVisible(GadgetPath(laser) + "/Beam", isVisible);
    }
}

/// Creates a sub-weapon on all machines and mounts it below the barrel of this weapon.
WeaponBase& WeaponBase::CreateSubWeapon(Equipment weapon, Vec2 position)
{
    auto& subWeapon = Create(weapon, position);
    subWeapon.m_CanPickup = false;
    subWeapon.Get<NetworkIdentity>()->SetOwner(RoomClient::Main().MasterNumber());    // the master is the network owner of all held weapons
    SetSubWeapon(subWeapon);
    Send("SyncSubWeapon", To::Others, subWeapon.ViewId());
    return subWeapon;
}

/// Some attachments are weapons themselves, such as a grenade launcher below the barrel. Creates this sub-weapon and mounts it. Returns
/// null if no such attachment is sold for this weapon.
WeaponBase* WeaponBase::CreateUnderBarrelWeapon(Kind type)
{
    for (const Equipment gadget : GadgetsOf(*this)) {
        if (AttachmentOf(gadget) == type)
            return &CreateSubWeapon(gadget, Object().Position());
    }
    Log::Error("Invalid WeaponAttachmentType Found: " + EnumName(type) + " on weapon " + Object().Name());
    return nullptr;
}

void WeaponBase::CreateEmbeddedSubWeapon()
{
    if (m_EmbeddedSubWeapon != Equipment::None)
        CreateSubWeapon(m_EmbeddedSubWeapon, Object().Position());
}

/// Mounts a sub-weapon below the barrel of this weapon, only on this machine.
void WeaponBase::SetSubWeapon(WeaponBase& subWeapon)
{
    // `subWeapon` must be neither this weapon nor one that carries it.
    for (const WeaponBase* parent = this; parent; parent = parent->m_ParentWeapon.Get()) {
        if (parent == &subWeapon)
            throw Error("A weapon can't be its own sub-weapon");
    }
    m_SubWeapon = subWeapon;
    subWeapon.DisablePhysics();
    subWeapon.Object().SetParent(&Object());
    subWeapon.Object().SetLocalPose({});
    subWeapon.m_ParentWeapon = *this;
}

/// Mounts the sub-weapon that another machine has mounted. Ignores a sub-weapon that the other machine hasn't created itself.
void WeaponBase::SyncSubWeapon(int subWeaponViewID)
{
    const auto identity = NetworkIdentity::Find(subWeaponViewID);
    const bool isCreatedByCaller = RoomClient::CreatorOf(subWeaponViewID) == Caller();
    const auto subWeapon = identity && isCreatedByCaller ? identity->Get<WeaponBase>() : nullptr;
    const bool isMounted = subWeapon && subWeapon->m_ParentWeapon;
    const bool carriesWeapon = subWeapon && subWeapon->m_SubWeapon;    // perhaps this one: two weapons can't carry each other
    if (subWeapon && subWeapon != this && !isMounted && !carriesWeapon)
        SetSubWeapon(*subWeapon);
}
}
