#include "content/templates/gear.h"

#include "content/templates/figure.h"
#include "engine/drawing/sprite.h"
#include "game/equipment/item_drawings.h"

namespace Korvane {
namespace {
Figure::Level LevelOf(ItemKind kind)
{
    if (kind == ItemKind::Hat)
        return Figure::Hat;
    return kind == ItemKind::Back ? Figure::Back : Figure::Chest;
}
}

/// Adds a child for each item of this kind. `AddLazyChild` makes the child inactive, and builds it when the game first looks for it.
void AddHiddenGear(SceneObject& parent, ItemKind kind)
{
    const int level = LevelOf(kind);
    for (const auto& item : Items()) {
        if (item.Kind == kind)
            parent.AddLazyChild(std::string(item.Name),
                                [&item, level](SceneObject& gear) { gear.Add<Sprite>(WornDrawing(item), DrawOrder::Bodies, level); });
    }
}
}
