#pragma once

#include "engine/interface/image.h"
#include "game/equipment/equipment_catalogue.h"

namespace Korvane::View {
/// Shows an item in an image, as large as possible.
inline void ShowItemPicture(Image& image, const EquipmentInfo& item)
{
    const bool isWeapon = !item.fitSprite.IsNone();
    image.SetPicture(isWeapon ? item.fitSprite : item.sprite);
    image.m_IgnoresDrawingFrame = !isWeapon;    // drawings of clothes have a frame as large as the whole body
}
}
