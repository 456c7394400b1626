#pragma once

#include "engine/input/key.h"
#include "engine/interface/joystick.h"

#include <deque>
#include <functional>

/// Lets keys and the mouse use the controls of the screen, so that the game only ever reads those. Hidden controls ignore
/// them, and so do all while the player writes in a field.
///
///     map.Press(Key::R, reloadButton);
///     map.Hold(Key::A, moveLeftButton);
///     map.Push(Key::A, movementStick, {-1, 0});    // whichever of the two the options show
class KeyMap : public Component {
public:
    /// One short tap when the key goes down.
    void Press(Key key, Ref<SceneObject> control) { m_Rows.push_back({key, control, {}, false}); }
    /// Presses as long as the key is down, also a control that appears meanwhile.
    void Hold(Key key, Ref<SceneObject> control) { m_Rows.push_back({key, control, {}, true}); }
    /// Pushes the stick; the keys of one stick add up.
    void Push(Key key, Ref<Joystick> stick, Vec2 direction);
    /// `aim` is asked in each frame.
    void Push(Key key, Ref<Joystick> stick, std::function<Vec2()> aim);

    /// What a mouse button held outside all controls does.
    struct Use {
        Ref<SceneObject> Control;    // pressed, or pushed if it is a stick
        Vec2 Push{};
    };
    /// `choose` is asked in each frame with the place of the mouse, so that fire can change sides.
    void UseOutside(std::function<Use(Vec2 mouse)> choose) { m_Choose = std::move(choose); }

    /// While a menu lies over all that they use, the maps rest.
    static void SetResting(bool resting) { s_IsResting = resting; }

    /// For the interface, once a frame.
    static void PressAll();

private:
    struct Row {
        Key Button;
        Ref<SceneObject> Control;
        Vec2 Push;
        bool Holds;
        std::function<Vec2()> Aim = {};    // instead of one push
        bool IsDown = false;
        int Finger = 0;
    };
    struct PushedStick {
        Ref<Joystick> Stick;
        Vec2 Push;
        bool IsHeld;    // by a key; two of them may push against one another
    };

    void OnEnable() override;
    void OnDisable() override;
    void Update();
    void UpdateRow(Row& row, bool isHeld, bool wasPressed);
    void PushSticks();

    std::deque<Row> m_Rows;    // a press may lead to new ones
    Row m_Mouse{.Button = Key::None, .Control = nullptr, .Push = {}, .Holds = true};
    std::function<Use(Vec2)> m_Choose;
    std::vector<PushedStick> m_Sticks;    // pushed in the last frame

    inline static bool s_IsResting = false;
};
