#pragma once

#include "engine/drawing/limb.h"

/// Draws a thin outline around a whole figure, behind all its limbs. It makes the figure stand out among others of its color.
class Halo : public Visible {
public:
    Halo(std::vector<Ref<Limb>> limbs, Color tint) : Visible(DrawOrder::Bodies, Level), m_Limbs(std::move(limbs)), m_Tint(tint) {}

private:
    static constexpr int Level = -100;    // behind all limbs of the figure

    void Draw(Canvas& canvas) const override;

    std::vector<Ref<Limb>> m_Limbs;
    Color m_Tint;
};
