#pragma once

#include "engine/scene/component.h"

namespace Korvane::Multiplayer {
/// Corrects the position of another player's character for the network delay. The master decides which shots hit a character, so its copy
/// mustn't lag behind the player's own machine.
class PositionExtrapolator : public Component {
public:
    /// Call it with each position that arrives. Returns the position where the character will probably be when the next position arrives.
    Vec2 Extrapolate(Vec2 received);

private:
    float m_LastReceivedX = 0;
};
}
