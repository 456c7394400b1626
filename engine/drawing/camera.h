#pragma once

#include "engine/drawing/post_effects.h"
#include "engine/scene/component.h"

#include <optional>

/// What the player sees of the world: the surroundings of its object. The last one activated is the main one.
class Camera : public Component {
public:
    /// Units from the lower edge to the upper one.
    explicit Camera(float height = 11.25f) : m_Height(height) {}

    PostEffects m_Effects;
    std::optional<Color> m_Background;    // where nothing else is drawn; black without

    static Ref<Camera> Main();

    float Height() const { return m_Height; }
    void SetHeight(float height) { m_Height = height; }
    /// Moves the picture without moving the camera, as a shake does.
    void SetOffset(Vec2 offset) { m_Offset = offset; }

    /// From the world to screen units: 1080 high, from the lower left corner. `distance` is a backdrop's.
    Affine ToScreen(float distance = 0) const;
    Vec2 WorldToScreen(Vec2 point) const { return ToScreen() * point; }
    /// The same in parts of the screen, 0 to 1.
    Vec2 ScreenToWorld(Vec2 point) const;
    /// The part of the world that is seen.
    Rect View() const;

    /// Without a camera: the world's origin in the middle.
    static Affine DefaultView();

private:
    void OnEnable() override;
    void OnDisable() override;

    float m_Height;
    Vec2 m_Offset;
};
