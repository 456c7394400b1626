#pragma once

#include "engine/input/input.h"
#include "engine/interface/area.h"
#include "engine/interface/interface.h"
#include "engine/interface/screen_layer.h"
#include "engine/interface/visible_control.h"
#include "engine/scene/template.h"
#include "tests/scene_test.h"

/// A test with an empty screen of 1920 by 1080 units, which is touched with one finger.
class InterfaceTest : public SceneTest {
protected:
    SceneObject& m_Screen = AddLayer("Screen");

    static SceneObject& AddLayer(std::string name, int order = 0)
    {
        auto& layer = CreateObject(std::move(name));
        layer.Add<ScreenLayer>(order);
        return layer;
    }
    /// Adds a control with its center at this point of the screen.
    template <class T, class... Args>
    Ref<T> AddControl(SceneObject& on, Vec2 middle, Vec2 size, Args&&... args)
    {
        auto& object = on.AddChild("Control");
        object.Add<Area>(Anchor::BottomLeft, middle - size / 2, size);
        return object.Add<T>(std::forward<Args>(args)...);
    }

    void Touch(InputEvent::Kind what, Vec2 point)
    {
        Input::AddEvent({.What = what, .Position = point});
        Frames(1);
    }
    void Press(Vec2 point) { Touch(InputEvent::Kind::TouchBegan, point); }
    void MoveTo(Vec2 point) { Touch(InputEvent::Kind::TouchMoved, point); }
    void Release(Vec2 point) { Touch(InputEvent::Kind::TouchEnded, point); }
    void Tap(Vec2 point)
    {
        Press(point);
        Release(point);
    }
    void Type(std::string text)
    {
        Input::AddEvent({.What = InputEvent::Kind::Typed, .Text = std::move(text)});
        Frames(1);
    }
    void KeyDown(Key key) { Input::AddEvent({.What = InputEvent::Kind::KeyDown, .KeyCode = key}); }
    void KeyUp(Key key) { Input::AddEvent({.What = InputEvent::Kind::KeyUp, .KeyCode = key}); }
    void Strike(Key key)
    {
        KeyDown(key);
        KeyUp(key);
        Frames(1);
    }
};
