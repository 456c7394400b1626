#pragma once

#include "engine/core/time.h"
#include "engine/drawing/visible.h"

namespace Korvane {
/// Slowly darkens the view around its object, which itself stays bright. Starts when the component is created.
class DarkVignette : public Visible {
public:
    DarkVignette() : Visible(DrawOrder::Labels, Level) {}

private:
    static constexpr int Level = 100;    // in front of all other labels

    void Draw(Canvas& canvas) const override;

    double m_StartTime = Time::Now();
};
}
