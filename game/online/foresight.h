#pragma once

#include "engine/scene/component.h"

namespace Korvane::Multiplayer {
/// On a player's figure. The master decides whether a friend is hit, so there his copy runs ahead of the news about him: to
/// where he sees himself by now.
class Foresight : public Component {
public:
    /// Where the copy belongs whose owner says this, by the next thing that he will say.
    Vec2 Foresee(Vec2 told);

private:
    float m_ToldX = 0;    // the last time
};
}
