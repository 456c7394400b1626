#pragma once

#include "engine/drawing/post_effects.h"
#include "engine/scene/component.h"

#include <optional>

/// Shows the part of the world around its object. If several cameras are active, the last one that was activated
/// is the main camera.
class Camera : public Component {
public:
    static constexpr float DefaultHeight = 11.25f;    // units

    /// `height` is the height of the visible part of the world, in units.
    explicit Camera(float height = DefaultHeight) : m_Height(height) {}

    PostEffects m_Effects;
    std::optional<Color> m_Background;    // color of the screen where nothing is drawn; empty: black

    /// Returns the main camera, or null.
    static Ref<Camera> Main();

    float Height() const { return m_Height; }
    void SetHeight(float height) { m_Height = height; }
    /// Shifts the view by some units without moving the object, for example to shake the view.
    void SetOffset(Vec2 offset) { m_Offset = offset; }

    /// Returns the transform from the world to screen units (see `Canvas`). For objects in a `Backdrop`, `parallax` must be
    /// the `m_Parallax` of the backdrop.
    Affine ToScreen(float parallax = 0) const;
    Vec2 WorldToScreen(Vec2 point) const { return ToScreen() * point; }
    Vec2 ScreenToWorld(Vec2 point) const;
    Rect VisibleArea() const;

    /// Returns the transform that is used without a camera. It shows the world's origin in the middle of the screen.
    static Affine DefaultToScreen();

private:
    void OnEnable() override;
    void OnDisable() override;

    float m_Height;
    Vec2 m_Offset;
};
