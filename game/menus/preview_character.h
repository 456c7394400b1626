#pragma once

#include "engine/scene/component.h"
#include "game/frame/player_records.h"

class Animator;
namespace Korvane {
class CosmeticController;
}
class Limb;
class Sprite;

namespace Korvane {
namespace Weapon {
class WeaponBase;
}

/// A player's soldier in the menus, with the weapons and the cosmetic items of a loadout.
class PreviewCharacter : public Component {
public:
    /// Shows this loadout. Replaces both weapons.
    void UpdateCharacter(const PerkEquipment& loadout);
    /// `color` is hexadecimal, such as "#FF821C".
    void UpdateColor(std::string_view color);

    // Set by the template.
    std::vector<Ref<Limb>> m_Body;
    Ref<Animator> m_CharacterAnimator;
    Ref<CosmeticController> m_CosmeticController;
    Ref<SceneObject> m_WeaponHolder, m_RifleHolder, m_PistolHolder;
    Ref<Sprite> m_BallisticShield;

private:
    /// Replaces both weapons. Returns the primary one, which the soldier holds.
    Weapon::WeaponBase& ReplaceWeapons(const WeaponEquipment& items);
    static Weapon::WeaponBase& CreateWeapon(Equipment item, const std::array<Equipment, 4>& gadgets);
    static void AttachTo(Weapon::WeaponBase& weapon, const Ref<SceneObject>& holder);

    Ref<SceneObject> m_PrimaryWeapon, m_SecondaryWeapon;
};
}
