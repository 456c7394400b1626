#include "content/templates/drawn_parts.h"

#include "engine/drawing/sprite.h"

namespace Korvane {
void AddParts(SceneObject& on, const std::string& drawing, DrawOrder order, int level)
{
    for (const auto& part : Drawing(drawing).Parts()) {
        std::string name = part.empty() ? "Body" : part;
        name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
        auto* child = &on.AddChild(name);
        if (const auto axis = Drawing(drawing).Point(part + "-axis")) {
            child->SetLocalPosition(*axis);
            child = &child->AddChild("Drawing");
            child->SetLocalPosition(*axis * -1);
        }
        child->Add<Sprite>(Drawing(drawing + "#" + part), order, level);
    }
}
}
