#include "content/templates/gear.h"

#include "content/templates/figure.h"
#include "engine/drawing/sprite.h"
#include "game/equipment/item_drawings.h"

void AddGear(SceneObject& parent, Korvane::ItemKind kind)
{
    const int level = kind == Korvane::ItemKind::Hat ? Figure::Hat : kind == Korvane::ItemKind::Back ? Figure::Back : Figure::Chest;
    for (const auto& item : Korvane::Items()) {
        if (item.Kind == kind)
            parent.AddChildLater(std::string(item.Name), [&item, level](SceneObject& gear) {
                gear.Add<Sprite>(Korvane::ItemWorn(item), DrawOrder::Bodies, level);
            });
    }
}
