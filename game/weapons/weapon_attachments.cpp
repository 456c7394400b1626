// What sits on a weapon, and the second one below its barrel.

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
using Place = WeaponAttachmentPosition;

namespace {
constexpr int RandomChances[] = {5, 15, 30, 50, 60, 75, 80};    // percent, by difficulty
// clang-format off
/// The clip is full at once when these change its size.
constexpr Kind Refilling[] = {Kind::LowCapacityFuelTank, Kind::HighCapacityFuelTank, Kind::LowCapacityAmmoBoxHMG,
                              Kind::HighCapacityAmmoBoxHMG, Kind::LowCapacityAmmoBox, Kind::HighCapacityAmmoBox, Kind::MotorSlow};
// clang-format on

/// The gadgets that are sold for a weapon, in the shop's order.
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

std::string AttachmentPath(Equipment gadget) { return "Gadgets/" + EnumName(gadget); }

void WeaponBase::AttachAttachment(Kind type)
{
    const auto gadgets = MountableGadgets(m_EquipmentType);
    const auto fitting = std::find_if(gadgets.begin(), gadgets.end(), [&](Equipment gadget) { return AttachmentOf(gadget) == type; });
    if (fitting == gadgets.end()) {
        Log::Warning("Invalid WeaponAttachmentType: " + EnumName(type) + " in " + m_WeaponName);
        return;
    }
    m_Attached |= uint64_t{1} << static_cast<int>(type);
    m_Effects->ShowPart(AttachmentPath(*fitting), true);
    m_Effects->ShowPart(AttachmentPath(*fitting) + "/Beam", true);    // its last user may have put it away
    if (FindItem(*fitting)->Position == Place::Sight)
        m_Effects->ShowPart("Sight", false);    // the one that the weapon came with
}

void WeaponBase::SetAttachmentByEquipment(Equipment gadget, bool preview)
{
    const auto type = AttachmentOf(gadget);
    if (!type) {
        Log::Warning("Invalid Equipment: " + EnumName(gadget) + " in " + m_WeaponName);
        return;
    }
    if (!preview && IsUnderBarrel(*type))
        CreateUnderBarrelWeapon(*type);
    AttachAttachment(*type);
    if (!preview && std::find(std::begin(Refilling), std::end(Refilling), *type) != std::end(Refilling)) {
        m_CurrentAmmoInClip = GetClipSize();
        SyncAmmo();
    }
}

void WeaponBase::SetRandomAttachments()
{
    const int chance = ByDifficulty(RandomChances);
    std::vector<Place> taken;
    for (const Equipment gadget : GadgetsOf(*this)) {
        const auto type = AttachmentOf(gadget);
        const Place place = FindItem(gadget)->Position;
        if (!type || IsUnderBarrel(*type) || place == Place::Ammo || std::find(taken.begin(), taken.end(), place) != taken.end())
            continue;
        if (Random::Int(0, 100) <= chance) {
            AttachAttachment(*type);
            taken.push_back(place);
        }
    }
}

void WeaponBase::SyncAttachments()
{
    std::vector<uint8_t> types;
    for (uint8_t type = 0; type < 64; ++type) {
        if ((m_Attached >> type & 1) != 0)
            types.push_back(type);
    }
    Send("SyncAttachmentsInternal", To::Others, types);
}

void WeaponBase::SyncAttachmentsInternal(std::vector<uint8_t> types)
{
    Initialize();
    for (const uint8_t type : types)
        AttachAttachment(static_cast<Kind>(type));
}

void WeaponBase::ShowBeams(bool visible)
{
    for (const auto laser : {Equipment::WeaponGadget_LaserSight, Equipment::WeaponGadget_LaserSightIR}) {
        if (IsAttached(*AttachmentOf(laser)))
            m_Effects->ShowPart(AttachmentPath(laser) + "/Beam", visible);
    }
}

// The second weapon.

WeaponBase& WeaponBase::CreateSubWeapon(Equipment weapon, Vec2 position)
{
    auto& sub = Create(weapon, position);
    sub.m_CanPickup = false;
    if (const auto identity = sub.Get<NetworkIdentity>())
        identity->SetOwner(RoomClient::Main().MasterNumber());
    SetSubWeapon(sub);
    Send("SyncSubWeapon", To::Others, sub.ViewId());
    return sub;
}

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

void WeaponBase::SetSubWeapon(WeaponBase& subWeapon)
{
    for (const WeaponBase* above = this; above; above = above->m_ParentWeapon.Get()) {
        if (above == &subWeapon)
            throw Error("A weapon can't hang below itself");
    }
    m_SubWeapon = subWeapon;
    subWeapon.DisablePhysics();
    subWeapon.Object().SetParent(&Object());
    subWeapon.Object().SetLocalPose({});
    subWeapon.m_ParentWeapon = *this;
}

void WeaponBase::SyncSubWeapon(int subWeaponViewID)
{
    const auto identity = NetworkIdentity::Find(subWeaponViewID);
    const auto sub = identity && RoomClient::IssuerOf(subWeaponViewID) == Caller() ? identity->Get<WeaponBase>() : nullptr;
    if (sub && sub != this && !sub->m_ParentWeapon && !sub->m_SubWeapon)
        SetSubWeapon(*sub);
}
}
