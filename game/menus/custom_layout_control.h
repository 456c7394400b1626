#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"

#include <string>

namespace Korvane::View {
/// A control that the player can move and resize. Its position and scale are stored in the preferences, under keys that contain its
/// `SaveKey`. As long as nothing is stored, it has the default position and scale, which `content/screens` sets.
class CustomLayoutControl : public Component {
public:
    explicit CustomLayoutControl(std::string saveKey) : m_SaveKey(std::move(saveKey)) {}

    const std::string& SaveKey() const { return m_SaveKey; }
    /// Applies the stored position and scale, or the default ones if nothing is stored.
    virtual void Reinitialize();

protected:
    void OnStart() override;
    void OnFrame() override;
    /// The object to which the scale applies.
    virtual SceneObject& ScaledObject() const { return Object(); }
    /// Moves the control's center to this position, or as near as possible without leaving the window.
    void MoveTo(Vec2 position);

    std::string KeyX() const { return "layout_" + m_SaveKey + "_x"; }
    std::string KeyY() const { return "layout_" + m_SaveKey + "_y"; }
    std::string KeyScale() const { return "layout_" + m_SaveKey + "_scale"; }
    /// The width of the window in which the player moved the control.
    std::string KeyWindowWidth() const { return "layout_" + m_SaveKey + "_window_width"; }
    float StoredScale() const;

private:
    Vec2 StoredPosition(Vec2 defaultPosition) const;
    /// The position that `content/screens` gives the control. It changes with the shape of the window.
    Vec2 DefaultPosition() const { return Object().Parent()->ToWorld(Object().LocalPosition() - m_OffsetFromDefault); }

    std::string m_SaveKey;
    Vec2 m_LastDefaultPosition;
    float m_LastWindowWidth = 0;
    Vec2 m_OffsetFromDefault;    // in the parent's units, which are smaller in narrow windows
    float m_DefaultScale = 1;
    bool m_Initialized = false;
};

/// A control that the player uses in a battle. It takes over each change that the player makes to its copy in the layout editor, the
/// `CustomLayoutButton` with the same key.
class CustomLayoutReceiver : public CustomLayoutControl {
public:
    using CustomLayoutControl::CustomLayoutControl;

private:
    void OnStart() override;
};
}
