#include "game/menus/preview_character.h"

#include "engine/drawing/limb.h"
#include "engine/drawing/sprite.h"
#include "engine/motion/animator.h"
#include "engine/scene/template.h"
#include "game/characters/cosmetic_controller.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/equipment/equipment_helper.h"
#include "game/equipment/item_drawings.h"
#include "game/equipment/item_table.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/utils.h"
#include "game/kinds/items.h"
#include "game/weapons/weapon_animations.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
/// Returns the animation with which the soldier holds the weapon. A long rifle is held upright, so that it doesn't reach into the controls
/// beside the soldier.
std::string PostureWith(const Weapon::WeaponBase& weapon, Equipment item)
{
    constexpr float MaxLoweredLength = 0.8f;    // units from the weapon's origin to the front end of its drawing
    const auto patrol = AnimationFor(weapon, Weapon::WeaponAction::Patrol);
    const bool isRifle = patrol == HumanoidAnimation::PatrolRifle;
    if (isRifle && InHandDrawing(*FindItem(item)).Bounds().Max.x > MaxLoweredLength)
        return "Upright";    // only the menus use this animation, so `HumanoidAnimation` doesn't contain it
    return EnumName(patrol);
}
}

/// Shows the soldier with this loadout: replaces both weapons, the shield, the posture and the cosmetic items.
void PreviewCharacter::UpdateCharacter(const PerkEquipment& loadout)
{
    const auto& primaryWeapon = ReplaceWeapons(loadout.Equipment);
    const Equipment primaryItem = loadout.Equipment.primaryWeapon;
    const bool isOneHanded = EquipmentHelper::IsShieldWeapon(primaryItem);
    const bool hasShield = loadout.PerkType == PerkType::Shield && isOneHanded;
    m_BallisticShield->Object().SetActive(hasShield);
    if (hasShield)
        m_BallisticShield->SetPicture(SpriteManager::GetShieldSprite(loadout.DedicatedEquipment));
    m_CharacterAnimator->Play(hasShield ? "IdlePistolShield" : PostureWith(primaryWeapon, primaryItem));
    constexpr Equipment NoChest = Equipment::None;    // only special enemies wear gear on their chest
    m_CosmeticController->SetGears(loadout.Hat, loadout.Back, NoChest);
}

/// Puts the primary weapon into the soldier's hands and the secondary one into its holster. Returns the primary one.
Weapon::WeaponBase& PreviewCharacter::ReplaceWeapons(const WeaponEquipment& items)
{
    for (const auto& old : {m_PrimaryWeapon, m_SecondaryWeapon}) {
        if (old)
            old->Destroy();
    }
    auto& primary = CreateWeapon(items.primaryWeapon, {items.primaryWeaponGadget1, items.primaryWeaponGadget2, items.primaryWeaponGadget3,
                                                       items.primaryWeaponGadget4});
    auto& secondary = CreateWeapon(items.secondaryWeapon, {items.secondaryWeaponGadget1, items.secondaryWeaponGadget2,
                                                           items.secondaryWeaponGadget3, items.secondaryWeaponGadget4});
    m_PrimaryWeapon = primary.Object();
    m_SecondaryWeapon = secondary.Object();
    AttachTo(primary, m_WeaponHolder);
    HumanoidBaseController::AlignHandsWithWeapon(*m_WeaponHolder, primary);
    const bool isPistol = secondary.m_WeaponAnimationType == Weapon::WeaponAnimationType::Pistol;
    AttachTo(secondary, isPistol ? m_PistolHolder : m_RifleHolder);
    return primary;
}

/// Creates a weapon that is only shown and can't fire or fall.
Weapon::WeaponBase& PreviewCharacter::CreateWeapon(Equipment item, const std::array<Equipment, 4>& gadgets)
{
    const auto* weaponTemplate = Template::Find(EnumName(item));
    if (!weaponTemplate)
        throw Error("There is no template for " + EnumName(item));
    auto& weapon = *Create(*weaponTemplate).Get<Weapon::WeaponBase>();
    weapon.Initialize();
    weapon.DisablePhysics();
    constexpr bool IsPreview = true;    // the attachments are only shown: none of them refills the magazine or fires
    for (const auto gadget : gadgets) {
        if (gadget != Equipment::None)
            weapon.SetAttachmentByEquipment(gadget, IsPreview);
    }
    weapon.TurnOffGadgets();    // hides the beams of laser sights
    return weapon;
}

void PreviewCharacter::AttachTo(Weapon::WeaponBase& weapon, const Ref<SceneObject>& holder)
{
    weapon.Object().SetParent(holder.Get());
    weapon.Object().SetLocalPose({});
}

void PreviewCharacter::UpdateColor(std::string_view color)
{
    for (const auto& part : m_Body)
        part->SetTint(ColorUtil::HexToColor(color));
}
}
