#pragma once

#include "game/frame/singletons.h"
#include "game/kinds/equipment.h"

class Template;

/// Turns a weapon item into the template of its object, which has the item's name: "Weapon_Glock17".
class PrefabManager : public PersistentManager<PrefabManager> {
public:
    /// Null while nobody has made the template. What is no weapon is an error; turrets, second barrels and launchers
    /// below a barrel are weapons.
    const Template* GetWeaponByEquipment(Korvane::Equipment equipment) const;
};
