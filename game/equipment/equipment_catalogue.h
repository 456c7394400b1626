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
    int overrideGoldCost = 0;    // replaces what the cash comes to in gold, if above 0
    bool goldOnly = false;
    Drawing sprite;
    Drawing fitSprite;             // wide; weapons only
    Drawing overrideGlowSprite;    // replaces the frame that the cost gives

    /// What it costs if paid in gold.
    int GoldCost() const;
};

/// Tells of every item that the equipment screen knows, always in the language that the texts are in.
class EquipmentCatalogue {
public:
    /// Gives the text of a key: "equipment.glock17Description".
    using Texts = std::function<std::string(std::string_view key)>;

    explicit EquipmentCatalogue(Texts texts) : m_Texts(std::move(texts)) {}

    /// An item that isn't in the equipment screen is an error.
    EquipmentInfo GetEquipmentInfo(Equipment equipment) const;
    /// The frame behind an item; its colour tells the price.
    static Drawing GetGlowImage(const EquipmentInfo& equipmentInfo);

private:
    Texts m_Texts;
};
}
