#pragma once

#include "engine/drawing/limb.h"

/// A thin line around a whole figure, behind all its parts: one finds it among others of its colour.
class Halo : public Visible {
public:
    Halo(std::vector<Ref<Limb>> limbs, Color tint) : Visible(DrawOrder::Bodies, Level), m_Limbs(std::move(limbs)), m_Tint(tint) {}

private:
    static constexpr int Level = -100;    // behind its far arm

    void Draw(Canvas& canvas) const override;

    std::vector<Ref<Limb>> m_Limbs;
    Color m_Tint;
};
