#pragma once

#include "engine/input/key.h"
#include "engine/interface/joystick.h"

#include <deque>
#include <functional>

/// Lets keys and the mouse press the controls on the screen, so that the game only has to read the controls. Hidden controls can't be
/// pressed. While the player types in an `InputField`, keys press nothing.
///
///     map.MapPress(Key::R, reloadButton);
///     map.MapHold(Key::A, moveLeftButton);
///     map.MapPush(Key::A, movementStick, {-1, 0});    // the options decide whether the buttons or the stick are shown
class KeyMap : public Component {
public:
    /// Presses the control once when the key is pressed, and releases it immediately, even if the key is held.
    void MapPress(Key key, Ref<SceneObject> control)
    {
        m_Mappings.push_back({.MappedKey = key, .Control = control, .HoldsControl = false});
    }
    /// Holds the control down while the key is down, even if the control appears after the key was pressed.
    void MapHold(Key key, Ref<SceneObject> control) { m_Mappings.push_back({.MappedKey = key, .Control = control, .HoldsControl = true}); }
    /// Pushes the stick in this direction while the key is down. The directions of several keys are summed up.
    void MapPush(Key key, Ref<Joystick> stick, Vec2 direction);
    /// Pushes the stick while the key is down. `getDirection` is called in each frame.
    void MapPush(Key key, Ref<Joystick> stick, std::function<Vec2()> getDirection);

    /// What a held left mouse button does if it was pressed where no control is.
    struct MouseAction {
        Ref<SceneObject> Control;    // this control is pressed, or pushed if it is a `Joystick`
        Vec2 StickDirection{};       // the direction for a `Joystick`
    };
    /// `choose` returns the action for a position of the mouse on the screen. It is called in each frame while the button is held, so the
    /// action can change when the mouse moves.
    void SetMouseAction(std::function<MouseAction(Vec2 mouse)> choose) { m_ChooseMouseAction = std::move(choose); }

    /// Turns all key maps on or off. The game turns them off while a menu covers the controls that they press. `KeyNavigation` still works.
    static void SetEnabled(bool isEnabled) { s_IsEnabled = isEnabled; }

    /// Called by the interface once per frame: presses and releases the controls of all active maps.
    static void UpdateAll();

private:
    struct Mapping {
        Key MappedKey;
        Ref<SceneObject> Control;
        Vec2 StickDirection{};    // only for a `Joystick`
        bool HoldsControl;        // true: the control stays pressed as long as the key; false: it is pressed only for a moment
        std::function<Vec2()> ComputeStickDirection = {};    // sets `StickDirection` in each frame; empty if the direction stays the same
        bool IsDown = false;                                 // the control is held down
        int Finger = 0;                                      // the number for `Pointers::Press`
    };
    struct StickPush {
        Ref<Joystick> Stick;
        Vec2 Direction;
    };

    void OnEnable() override;
    void OnDisable() override;
    void Update();
    void UpdateMouse();
    void UpdateMapping(Mapping& mapping, bool isHeld, bool wasPressed = false);
    void HoldControl(Mapping& mapping, bool isHeld, bool wasPressed);
    void ReleaseMapping(Mapping& mapping);
    void PushSticks();

    std::deque<Mapping> m_Mappings;    // not a vector: a press may add mappings while another one is in use
    /// The control that the mouse presses now: see `MouseAction`.
    Mapping m_Mouse{.MappedKey = Key::None, .Control = nullptr, .HoldsControl = true};
    std::function<MouseAction(Vec2)> m_ChooseMouseAction;
    std::vector<StickPush> m_Pushes;                 // by the keys and the mouse, in this frame
    std::vector<Ref<Joystick>> m_DeflectedSticks;    // those that were pushed in the last frame

    inline static bool s_IsEnabled = true;
};
