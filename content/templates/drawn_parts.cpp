#include "content/templates/drawn_parts.h"

#include "engine/drawing/sprite.h"

namespace Korvane {
void AddParts(SceneObject& parent, const std::string& drawing, DrawOrder order, int level)
{
    for (const auto& part : Drawing(drawing).Parts()) {
        std::string name = part.empty() ? "Body" : part;
        name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
        auto* child = &parent.AddChild(name);
        if (const auto axis = Drawing(drawing).Point(part + "-axis")) {
            child->SetLocalPosition(*axis);
            child = &child->AddChild("Drawing");    // moved back, so that the part stays where it was drawn
            child->SetLocalPosition(*axis * -1);
        }
        child->Add<Sprite>(Drawing(drawing + "#" + part), order, level);
    }
}
}
