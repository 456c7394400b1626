#include "app/autopilot/input_script.h"
#include "engine/interface/button.h"
#include "engine/interface/input_field.h"
#include "engine/interface/key_map.h"
#include "engine/interface/label.h"
#include "tests/interface/interface_test.h"

using namespace Korvane;

namespace {
/// A button of the in-game display: records whether it is held and how often it was pressed.
class PadButton : public Component, public PointerTarget {
public:
    bool m_IsHeld = false;
    int m_Presses = 0;

private:
    void OnDisable() override { m_IsHeld = false; }
    void OnPointerDown(const Pointer& pointer) override
    {
        m_IsHeld = true;
        ++m_Presses;
    }
    void OnPointerUp(const Pointer& pointer) override { m_IsHeld = false; }
};

class KeysTest : public InterfaceTest {
protected:
    Ref<InputField> m_Field = AddControl<InputField>(m_Screen, {500, 500}, {400, 60});
    Ref<PadButton> m_Left = AddControl<PadButton>(m_Screen, {100, 100}, {100, 100});
    Ref<PadButton> m_Reload = AddControl<PadButton>(m_Screen, {300, 100}, {100, 100});
    Ref<Joystick> m_Stick = AddControl<Joystick>(m_Screen, {100, 300}, {100, 100});
    Ref<KeyMap> m_Map = m_Screen.AddChild("Keys").Add<KeyMap>();

    KeysTest()
    {
        m_Map->MapHold(Key::A, m_Left->Object());
        m_Map->MapPress(Key::R, m_Reload->Object());
        m_Map->MapPush(Key::A, m_Stick, {-1, 0});
        m_Map->MapPush(Key::W, m_Stick, {0, 1});
        Frames(1);
    }
};
}

TEST_F(KeysTest, KeysPressOnlyWhatIsSeen)
{
    KeyDown(Key::A);
    KeyDown(Key::R);
    Frames(2);
    EXPECT_TRUE(m_Left->m_IsHeld);
    EXPECT_EQ(m_Reload->m_Presses, 1);
    EXPECT_EQ(m_Stick->Horizontal(), -1);

    m_Left->Object().SetActive(false);
    m_Reload->Object().SetActive(false);
    m_Stick->Object().SetActive(false);
    KeyUp(Key::R);
    Frames(1);
    Strike(Key::R);
    EXPECT_FALSE(m_Left->m_IsHeld);
    EXPECT_EQ(m_Stick->Horizontal(), 0);

    // When a hidden control appears again, a key that is still down holds it again. To press it, the key must be struck again.
    m_Left->Object().SetActive(true);
    m_Reload->Object().SetActive(true);
    Frames(1);
    EXPECT_TRUE(m_Left->m_IsHeld);
    EXPECT_EQ(m_Reload->m_Presses, 1);
    KeyUp(Key::A);
    Frames(1);
    EXPECT_FALSE(m_Left->m_IsHeld);
}

TEST_F(KeysTest, AWindowWithoutTheKeyboardLetsGoOfTheNewestKeyToo)
{
    KeyDown(Key::A);
    Input::ReleaseAll();
    Frames(2);
    EXPECT_FALSE(Input::IsHeld(Key::A));
}

TEST_F(KeysTest, TheKeysOfOneStickAddUp)
{
    Vec2 last;
    m_Stick->OnRelease().Add([&](Vec2 deflection) { last = deflection; });
    KeyDown(Key::A);
    KeyDown(Key::W);
    Frames(1);
    EXPECT_NEAR(m_Stick->Horizontal(), -0.7071f, 1e-3f);
    EXPECT_NEAR(m_Stick->Vertical(), 0.7071f, 1e-3f);
    KeyUp(Key::A);
    Frames(1);
    EXPECT_EQ(m_Stick->Deflection(), (Vec2{0, 1}));
    KeyUp(Key::W);
    Frames(1);
    EXPECT_EQ(m_Stick->Deflection(), Vec2{});
    EXPECT_EQ(last, (Vec2{0, 1}));

    // A stick that is hidden while it is deflected doesn't raise `OnRelease`.
    last = {};
    KeyDown(Key::A);
    Frames(1);
    m_Stick->OnRelease().Add([&](Vec2) { last = {7, 7}; });
    m_Stick->Object().SetActive(false);
    Frames(2);
    EXPECT_EQ(last, Vec2{});
}

TEST_F(KeysTest, AFieldWithTheKeyboardSwallowsTheKeys)
{
    KeyDown(Key::A);
    Frames(1);
    Tap({500, 500});
    EXPECT_TRUE(m_Field->IsFocused());
    EXPECT_FALSE(m_Left->m_IsHeld);
    KeyUp(Key::A);
    Strike(Key::R);
    EXPECT_EQ(m_Reload->m_Presses, 0);

    std::string sent;
    m_Field->OnSubmit().Add([&](const std::string& text) { sent = text; });
    Type("Grüße\n!");
    Strike(Key::Left);
    Strike(Key::Backspace);
    Strike(Key::Backspace);
    Strike(Key::Backspace);
    Type("ün");
    Strike(Key::Return);
    EXPECT_EQ(sent, "Grün!");
    Strike(Key::R);
    EXPECT_EQ(m_Reload->m_Presses, 1);
}

TEST_F(KeysTest, AFieldCopiesPastesAndTakesOnlyWhatItMay)
{
    m_Field->SetValue("abc");
    m_Field->Focus();
    KeyDown(Key::LeftControl);
    for (const Key key : {Key::A, Key::X, Key::V, Key::V})
        Strike(key);
    EXPECT_EQ(m_Field->Value(), "abcabc");
    EXPECT_EQ(Input::Clipboard(), "abc");
    KeyUp(Key::LeftControl);
    KeyDown(Key::LeftControl);    // all within one frame, as tools do that paste for the player
    KeyDown(Key::V);
    KeyUp(Key::V);
    KeyUp(Key::LeftControl);
    Frames(1);
    EXPECT_EQ(m_Field->Value(), "abcabcabc");

    m_Field->SetValue("");
    m_Field->m_DigitsOnly = true;
    m_Field->m_MaxLength = 3;
    Type("1a2");
    Type("345");
    EXPECT_EQ(m_Field->Value(), "123");
    Tap({900, 900});
    Type("4");
    EXPECT_FALSE(m_Field->IsFocused());
    EXPECT_EQ(m_Field->Value(), "123");
}

TEST_F(KeysTest, TheMouseFiresOnlyOutsideAllControls)
{
    m_Map->SetMouseAction([this](Vec2 mouse) { return KeyMap::MouseAction{mouse.x < 960 ? m_Left->Object() : m_Reload->Object()}; });
    Tap({500, 500});
    EXPECT_EQ(m_Left->m_Presses, 0);
    Press({800, 900});
    EXPECT_TRUE(m_Left->m_IsHeld);
    MoveTo({1200, 900});
    EXPECT_FALSE(m_Left->m_IsHeld);
    EXPECT_TRUE(m_Reload->m_IsHeld);
    Release({1200, 900});
    EXPECT_FALSE(m_Reload->m_IsHeld);
}

TEST_F(KeysTest, AScriptPlaysWhatAPlayerWouldDo)
{
    m_Left->Object().SetName("MoveLeftButton");
    m_Field->Object().SetName("NameField");
    InputScript script("trial", R"(
0.1  hold Screen/MoveLeftButton 0.5   // runs
0.2  hold [R] 0.2
0.8  tap NameField
1.0  type [Rook] of Ash
1.2  jump Somewhere
1.3  tap Nowhere
)");
    auto playUntil = [&, now = 0.0](double seconds) mutable {
        for (; now < seconds; now += 1 / 60.0) {
            script.Play(now);
            Frames(1);
        }
    };
    playUntil(0.3);
    EXPECT_TRUE(m_Left->m_IsHeld);
    EXPECT_EQ(m_Reload->m_Presses, 1);
    playUntil(0.7);
    EXPECT_FALSE(m_Left->m_IsHeld);
    playUntil(1.5);
    EXPECT_EQ(m_Field->Value(), "[Rook] of Ash");
    EXPECT_TRUE(script.IsOver());
    EXPECT_EQ(Log::ErrorCount(), 2);    // one for the unknown step, one for the missing control
}
