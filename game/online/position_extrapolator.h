#pragma once

#include "engine/scene/component.h"

namespace Korvane::Multiplayer {
/// Makes up for the network delay of another player's position. The master decides which shots hit a player, so it moves its copy to
/// where the player's own machine probably shows the character by now.
class PositionExtrapolator : public Component {
public:
    /// Call it with each position that arrives. Returns where the character will probably be when the next one arrives.
    Vec2 Extrapolate(Vec2 received);

private:
    float m_LastReceivedX = 0;
};
}
