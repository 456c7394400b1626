#include "content/templates/drawn_parts.h"

#include "engine/drawing/sprite.h"

namespace Korvane {
namespace {
std::string WithCapitalLetter(std::string name)
{
    name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    return name;
}
}

/// Adds a child for each part of a drawing. Parts for which the drawing has a point "PART-axis" can rotate around it.
void AddParts(SceneObject& parent, const std::string& drawing, DrawOrder order, int level)
{
    for (const auto& part : Drawing(drawing).Parts()) {
        auto& child = parent.AddChild(part.empty() ? "Body" : WithCapitalLetter(part));    // empty: the shapes that belong to no part
        const Drawing picture(drawing + "#" + part);
        const auto axis = Drawing(drawing).Point(part + "-axis");
        if (!axis) {
            child.Add<Sprite>(picture, order, level);
            continue;
        }
        child.SetLocalPosition(*axis);    // the child rotates around this point
        auto& pictureObject = child.AddChild("Drawing");
        pictureObject.SetLocalPosition(*axis * -1);    // moves the picture back to where it was drawn
        pictureObject.Add<Sprite>(picture, order, level);
    }
}
}
