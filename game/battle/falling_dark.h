#pragma once

#include "engine/core/time.h"
#include "engine/drawing/visible.h"

namespace Korvane {
/// Night that falls around its object, from the moment in which it is made.
class FallingDark : public Visible {
public:
    FallingDark() : Visible(DrawOrder::Labels, Level) {}

private:
    static constexpr int Level = 100;    // over all signs

    void Draw(Canvas& canvas) const override;

    double m_Begin = Time::Now();
};
}
