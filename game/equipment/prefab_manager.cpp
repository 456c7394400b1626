/*
 * Finds a weapon's template through the name in its item row.
 */
#include "game/equipment/prefab_manager.h"

#include "engine/scene/template.h"
#include "game/equipment/item_table.h"

const Template* PrefabManager::GetWeaponByEquipment(Korvane::Equipment equipment) const
{
    const auto* item = Korvane::FindItem(equipment);
    // `FindItem` gives null for unknown numbers, so that test must precede reading the row.
    if (!item || (item->Kind != Korvane::ItemKind::Weapon && !item->Marks.IsLauncher))
        throw Error("Invalid Equipment or Not valid Weapon: " + EnumName(equipment));
    return Template::Find(item->Name);
}
