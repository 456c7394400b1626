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
        auto& child = parent.AddChild(part.empty() ? "Body" : WithCapitalLetter(part));    // empty: everything outside the named parts
        SceneObject* visibleObject = &child;
        if (const auto axis = Drawing(drawing).Point(part + "-axis")) {
            // The child stands at the axis, around which it can rotate. The drawing is moved back, so that it stays where it was drawn.
            child.SetLocalPosition(*axis);
            visibleObject = &child.AddChild("Drawing");
            visibleObject->SetLocalPosition(*axis * -1);
        }
        visibleObject->Add<Sprite>(Drawing(drawing + "#" + part), order, level);
    }
}
}
