#include "content/scenes/way_sign.h"

#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"

namespace Korvane {
namespace {
constexpr float SignHeight = 5;      // units above the place
constexpr float TextSize = 0.42f;    // units
constexpr float ArrowY = -0.55f;     // units; below the text
}

/// Adds a sign above a place that the players have to reach. The caller sets its text. `WaySign` keeps the sign in view, and turns its
/// arrow towards the place.
WaySign& AddWaySign(SceneObject& place)
{
    auto& sign = place.AddChild("Sign");
    sign.SetLocalPosition({0, SignHeight});
    sign.Add<WorldLabel>("", TextSize)->SetTint(Color::Hex(0xffb13d));
    auto& arrow = sign.AddChild("Arrow");
    arrow.SetLocalPosition({0, ArrowY});
    arrow.Add<Sprite>(Drawing("props/way_arrow"), DrawOrder::Labels);
    const auto waySign = sign.Add<WaySign>();
    waySign->m_Arrow = arrow;
    return *waySign;
}
}
