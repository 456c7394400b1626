#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/joystick.h"
#include "engine/interface/label.h"
#include "engine/interface/pointer_relay.h"
#include "engine/interface/slider.h"
#include "tests/interface/interface_test.h"

namespace {
constexpr Vec2 Size{200, 100};
constexpr Vec2 Place{500, 500};

class TouchTest : public InterfaceTest {
protected:
    Ref<Button> AddButton(SceneObject& on, int& clicks)
    {
        const auto button = AddControl<Button>(on, Place, Size);
        button->OnClick().Add([&clicks] { ++clicks; });
        return button;
    }
};
}

TEST_F(TouchTest, TheTopmostControlTakesTheTap)
{
    int below = 0, above = 0, caption = 0;
    const auto lower = AddButton(m_Screen, below);
    Tap(Place);
    EXPECT_EQ(below, 1);

    // Texts let touches through. Images block them unless told otherwise.
    AddControl<Label>(m_Screen, Place, Size, "Free ammunition");
    Tap(Place);
    EXPECT_EQ(below, 2);
    const auto sheet = AddControl<Image>(m_Screen, Place, Size);
    Tap(Place);
    EXPECT_EQ(below, 2);
    sheet->Get<Area>()->SetBlocksTouches(false);
    Tap(Place);
    EXPECT_EQ(below, 3);

    // A higher layer comes before the order of the controls. The children of a button belong to the button.
    const auto upper = AddButton(AddLayer("Dialog", 10), above);
    AddControl<Image>(upper->Object(), Size / 2, Size / 2);
    upper->Object().AddChild("Caption").Add<Area>();
    AddButton(m_Screen, caption);
    Tap(Place);
    EXPECT_EQ(above, 1);
    EXPECT_EQ(below + caption, 3);
}

TEST_F(TouchTest, WhatIsSwitchedOffBlocksButDoesNothing)
{
    int below = 0, above = 0;
    AddButton(m_Screen, below);
    auto& group = m_Screen.AddChild("Group");
    const auto area = group.Add<Area>();
    const auto button = AddButton(group, above);
    button->SetInteractable(false);
    Tap(Place);
    button->SetInteractable(true);
    area->SetInteractable(false);
    Tap(Place);
    EXPECT_EQ(above + below, 0);
    area->SetInteractable(true);
    Tap(Place);
    EXPECT_EQ(above, 1);
    group.SetActive(false);
    Tap(Place);
    EXPECT_EQ(below, 1);
}

TEST_F(TouchTest, AClickEndsWhereItBegan)
{
    int clicks = 0;
    const auto button = AddButton(m_Screen, clicks);
    int downs = 0, ups = 0;
    const auto relay = button->Object().Add<PointerRelay>();
    relay->OnDown().Add([&](const Pointer&) { ++downs; });
    relay->OnUp().Add([&](const Pointer&) { ++ups; });
    Press(Place);
    MoveTo({900, 900});
    Release({900, 900});
    EXPECT_EQ(clicks, 0);
    Press({900, 900});
    Release(Place);
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(downs, 1);
    EXPECT_EQ(ups, 1);

    // A fast mouse presses and releases within one frame.
    Input::AddEvent({.What = InputEvent::Kind::TouchBegan, .Position = Place});
    Input::AddEvent({.What = InputEvent::Kind::TouchEnded, .Position = Place});
    Frames(1);
    EXPECT_EQ(clicks, 1);
}

TEST_F(TouchTest, ASliderFollowsTheFinger)
{
    const auto slider = AddControl<Slider>(m_Screen, Place, Size);
    slider->m_KnobSize = 20;
    slider->SetMax(10);
    std::vector<float> told;
    slider->OnChanged().Add([&](float value) { told.push_back(value); });
    slider->SetSilently(3);
    Press(Place);
    MoveTo(Place + Vec2{45, 300});
    Release(Place + Vec2{5000, 0});
    EXPECT_EQ(told, (std::vector<float>{5, 7.5f}));
    slider->Get<Area>()->SetInteractable(false);
    Tap(Place);
    EXPECT_EQ(slider->Value(), 7.5f);
}

TEST_F(TouchTest, AJoystickTellsItsLastDeflectionAndSpringsBack)
{
    const auto stick = AddControl<Joystick>(m_Screen, Place, Vec2{200, 200});
    Vec2 thrown;
    stick->OnRelease().Add([&](Vec2 deflection) { thrown = deflection; });
    Press(Place);
    MoveTo(Place + Vec2{-300, 400});
    EXPECT_NEAR(stick->Horizontal(), -0.6f, 1e-4f);
    EXPECT_NEAR(stick->Vertical(), 0.8f, 1e-4f);
    Release(Place);
    EXPECT_NEAR(thrown.x, -0.6f, 1e-4f);
    EXPECT_EQ(stick->Deflection(), Vec2{});
}
