#include "content/scenes/way_sign.h"

#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"

namespace Korvane {
namespace {
constexpr float Height = 5, Size = 0.42f, ArrowDepth = 0.55f;    // units
}

WaySign& AddWaySign(SceneObject& place)
{
    auto& sign = place.AddChild("Sign");
    sign.SetLocalPosition({0, Height});
    sign.Add<WorldLabel>("", Size)->SetTint(Color::Hex(0xffb13d));
    auto& arrow = sign.AddChild("Arrow");
    arrow.SetLocalPosition({0, -ArrowDepth});
    arrow.Add<Sprite>(Drawing("props/way_arrow"), DrawOrder::Labels);
    const auto way = sign.Add<WaySign>();
    way->m_Arrow = arrow;
    return *way;
}
}
