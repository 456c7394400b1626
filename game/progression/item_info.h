#pragma once

#include "engine/interface/image.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/frame/language_manager.h"

namespace Korvane::View {
/// Returns the pictures and the prices of an item, and its texts in the player's language.
inline EquipmentInfo InfoOf(Equipment item) { return EquipmentCatalogue(LanguageManager::GetItemText).GetEquipmentInfo(item); }

/// Shows an item in an image, as large as possible.
inline void ShowItemPicture(Image& image, const EquipmentInfo& item)
{
    const bool isWeapon = !item.fitSprite.IsNone();
    image.SetPicture(isWeapon ? item.fitSprite : item.sprite);
    image.m_IgnoresDrawingFrame = !isWeapon;    // drawings of clothes have a frame as large as the whole body
}
}
