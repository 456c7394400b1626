#pragma once

#include "engine/drawing/drawing.h"
#include "game/kinds/equipment.h"

#include <functional>

namespace Korvane::View {
/// How an item is shown and sold.
struct EquipmentInfo {
    std::string name;
    std::string description;
    int cost = 0;                // cash
    int overrideGoldCost = 0;    // 0: the gold price is calculated from `cost`
    bool goldOnly = false;
    Drawing sprite;
    Drawing fitSprite;             // the picture for wide frames; only weapons have one
    Drawing overrideGlowSprite;    // if set, `GetGlowImage` returns it for any price

    int GoldCost() const;
};

/// Provides the texts, prices and pictures of the items in the equipment screen.
class EquipmentCatalogue {
public:
    /// Returns the text with this key, for example "equipment.glock17Description", in the current language.
    using Texts = std::function<std::string(std::string_view key)>;

    explicit EquipmentCatalogue(Texts texts) : m_Texts(std::move(texts)) {}

    /// Throws an `Error` if the item isn't in the equipment screen.
    EquipmentInfo GetEquipmentInfo(Equipment equipment) const;
    /// Returns the glow behind the picture of an item. Its color depends on the price.
    static Drawing GetGlowImage(const EquipmentInfo& equipmentInfo);

private:
    Texts m_Texts;
};
}
