#pragma once

#include "engine/core/math.h"
#include "engine/scene/component.h"

#include <string>

namespace Korvane::View {
/// Something that lies where the player has put it, as large as he wants it. Both are kept under its key; without, it is as
/// the screen made it.
class CustomLayoutControl : public Component {
public:
    explicit CustomLayoutControl(std::string saveKey) : m_SaveKey(std::move(saveKey)) {}

    const std::string& SaveKey() const { return m_SaveKey; }
    /// Takes what is kept.
    virtual void Reinitialize();

protected:
    void OnStart() override;
    void OnFrame() override;
    /// What grows and shrinks.
    virtual SceneObject& Picture() const { return Object(); }
    void MoveTo(Vec2 position);

    std::string KeyX() const { return "layout_" + m_SaveKey + "_x"; }
    std::string KeyY() const { return "layout_" + m_SaveKey + "_y"; }
    std::string KeyScale() const { return "layout_" + m_SaveKey + "_scale"; }
    float StoredScale() const;

private:
    Vec2 Home() const { return Object().Position() - m_Moved; }

    std::string m_SaveKey;
    Vec2 m_LastHome;
    Vec2 m_Moved;    // from its place on the screen, which follows the shape of the window
    float m_DefaultScale = 1;
    bool m_Initialized = false;
};

/// A control of the battle itself. It only follows, also while the battle is paused; the player changes it by its copy, a
/// `CustomLayoutButton`.
class CustomLayoutReceiver : public CustomLayoutControl {
public:
    using CustomLayoutControl::CustomLayoutControl;

private:
    void OnStart() override;
};
}
