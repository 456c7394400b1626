#pragma once

#include "engine/scene/component.h"

namespace Korvane::Multiplayer {
/// Guesses where a friend is by now, on his figure. His position arrives late, and the master decides whether he is hit: so there his
/// copy runs ahead, to where he sees himself.
class Foresight : public Component {
public:
    /// `told`: the position that has just arrived. Returns where he will be when the next one does.
    Vec2 Foresee(Vec2 told);

private:
    float m_ToldX = 0;    // the last time
};
}
