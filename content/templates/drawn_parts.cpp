#include "content/templates/drawn_parts.h"

#include "engine/drawing/sprite.h"

void AddParts(SceneObject& on, const std::string& drawing, DrawOrder order, int level)
{
    for (const auto& part : Drawing(drawing).Parts()) {
        std::string name = part.empty() ? "Body" : part;
        name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
        on.AddChild(name).Add<Sprite>(Drawing(drawing + "#" + part), order, level);
    }
}
