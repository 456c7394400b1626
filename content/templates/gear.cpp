#include "content/templates/gear.h"

#include "content/templates/figure.h"
#include "engine/drawing/sprite.h"
#include "game/equipment/item_drawings.h"

namespace Korvane {
void AddGear(SceneObject& parent, ItemKind kind)
{
    const int level = kind == ItemKind::Hat ? Figure::Hat : kind == ItemKind::Back ? Figure::Back : Figure::Chest;
    for (const auto& item : Items()) {
        if (item.Kind == kind)
            parent.AddChildLater(std::string(item.Name),
                                 [&item, level](SceneObject& gear) { gear.Add<Sprite>(ItemWorn(item), DrawOrder::Bodies, level); });
    }
}
}
