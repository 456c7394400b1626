#include "engine/interface/key_navigation.h"

#include "engine/drawing/canvas.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/input_field.h"
#include "engine/interface/list_layout.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "tests/interface/interface_test.h"

namespace {
constexpr Vec2 Size{200, 60};

class KeyWalkTest : public InterfaceTest {
protected:
    KeyWalkTest() { m_Screen.Add<KeyNavigation>(); }

    Ref<Button> AddNamed(SceneObject& on, Vec2 place, char name, Vec2 size = Size)
    {
        const auto button = AddControl<Button>(on, place, size);
        button->OnClick().Add([this, name] { m_Pressed += name; });
        return button;
    }
    void StrikeAll(std::initializer_list<Key> keys)
    {
        for (const auto key : keys)
            Strike(key);
    }
    static bool HasRing()
    {
        Canvas canvas;
        canvas.Begin(1);
        KeyNavigation::Draw(canvas, LayOutVisibleControls());
        return !canvas.Vertices().empty();
    }
    std::string m_Pressed;
};
}

TEST_F(KeyWalkTest, GoesToTheNextInSightAndStaysInAPopup)
{
    AddNamed(m_Screen, {300, 800}, 'a');
    AddNamed(m_Screen, {300, 700}, 'b');
    AddNamed(m_Screen, {900, 710}, 'c');
    AddNamed(m_Screen, {300, 600}, 'd')->SetInteractable(false);
    StrikeAll({Key::Return, Key::Down, Key::Return, Key::Down, Key::Return, Key::Down, Key::Return, Key::Right, Key::Return});
    EXPECT_EQ(m_Pressed, "abbc");
    EXPECT_TRUE(HasRing());

    m_Pressed.clear();
    auto& popup = m_Screen.AddChild("Popup");
    popup.Add<Area>(AreaPlacement());
    popup.Add<Image>();
    AddNamed(popup, {600, 600}, 'p');
    EXPECT_FALSE(HasRing());    // the selected control lies below the popup
    StrikeAll({Key::Return, Key::Up, Key::Return, Key::Left, Key::Return});
    EXPECT_EQ(m_Pressed, "pp");

    // A tap clears the selection, so Return presses nothing.
    Tap({600, 600});
    Strike(Key::Return);
    EXPECT_EQ(m_Pressed, "ppp");
}

TEST_F(KeyWalkTest, ReturnPressesTheMainButtonUntilAnotherIsChosen)
{
    AddNamed(m_Screen, {300, 800}, 'a');
    AddNamed(m_Screen, {300, 700}, 'm')->Object().Add<DefaultControl>();
    Strike(Key::Return);
    StrikeAll({Key::Down, Key::Return});    // the first arrow key only selects the main button
    StrikeAll({Key::Up, Key::Return});
    EXPECT_EQ(m_Pressed, "mma");

    auto& popup = m_Screen.AddChild("Popup");
    popup.Add<Area>(AreaPlacement());
    popup.Add<Image>();
    const auto close = AddNamed(popup, {600, 600}, 'p');
    close->Object().Add<DefaultControl>();
    Strike(Key::Return);
    close->SetInteractable(false);
    Strike(Key::Return);
    EXPECT_EQ(m_Pressed, "mmap");
}

TEST_F(KeyWalkTest, TheNextRowIsNextHoweverWideItsButtonsAre)
{
    constexpr Vec2 wide{480, 60}, half{236, 60}, small{60, 60};
    auto& bar = AddLayer("Bar", 1);    // drawn above all pages
    bar.Add<KeyNavigation>();
    AddNamed(bar, {1000, 900}, 't');
    AddNamed(m_Screen, {300, 800}, 'p', wide);
    AddNamed(m_Screen, {300, 730}, 'e', wide);
    AddNamed(m_Screen, {178, 660}, 's', half);
    AddNamed(m_Screen, {422, 660}, 'u', half);
    AddNamed(m_Screen, {300, 590}, 'd', wide);
    AddNamed(m_Screen, {510, 520}, 'i', small);
    auto& panel = m_Screen.AddChild("Panel");
    panel.Add<Area>(AreaPlacement());
    AddNamed(panel, {1200, 300}, 'b');
    AddNamed(panel, {1410, 300}, 'm')->Object().Add<DefaultControl>();

    // clang-format off
    const std::pair<Key, char> steps[] = {
        {Key::Down, 'm'}, {Key::Left, 'b'}, {Key::Left, 'i'}, {Key::Up, 'd'}, {Key::Up, 's'}, {Key::Down, 'd'}, {Key::Up, 's'},
        {Key::Right, 'u'}, {Key::Right, 'm'},    // goes neither to the bar above nor to the buttons below, and doesn't turn back
        {Key::Right, 'm'}, {Key::Left, 'b'}, {Key::Left, 'i'}, {Key::Down, 'i'},    // there is nothing below
        {Key::Up, 'd'}, {Key::Up, 's'}, {Key::Up, 'e'}, {Key::Up, 'p'}, {Key::Up, 't'},
        {Key::Down, 'p'}, {Key::Down, 'e'}, {Key::Down, 's'}};
    // clang-format on
    std::string expected;
    for (const auto& [key, reached] : steps) {
        StrikeAll({key, Key::Return});
        expected += reached;
        ASSERT_EQ(m_Pressed, expected);
    }
}

TEST_F(KeyWalkTest, ANewScreenBeginsBelowItsHead)
{
    AddNamed(m_Screen, {300, 900}, 'o');    // belongs to another screen
    auto& page = m_Screen.AddChild("Page");
    page.Add<Area>(AreaPlacement());
    page.Add<KeyNavigation>()->ClearSelection();
    auto& head = page.AddChild("Head");
    head.Add<Area>(AreaPlacement());
    head.Add<KeyNavigation>();
    AddNamed(head, {300, 800}, 'b');
    StrikeAll({Key::Down, Key::Return});
    AddNamed(page, {300, 700}, 'p');
    page.Get<KeyNavigation>()->ClearSelection();
    StrikeAll({Key::Down, Key::Return});
    AddNamed(page, {300, 600}, 'c')->m_IsChosen = true;
    AddNamed(head, {600, 800}, 't')->m_IsChosen = true;    // a tab in the head is selected only if the page has no other control
    page.Get<KeyNavigation>()->ClearSelection();
    StrikeAll({Key::Down, Key::Return});
    EXPECT_EQ(m_Pressed, "bpc");
}

TEST_F(KeyWalkTest, SlidersAndFieldsHaveTheirOwnUseForKeys)
{
    const auto slider = AddControl<Slider>(m_Screen, {300, 800}, Size);
    slider->m_KnobSize = 20;
    const auto field = AddControl<InputField>(m_Screen, {300, 700}, Size);
    StrikeAll({Key::Down, Key::Right, Key::Right, Key::Left});
    EXPECT_FLOAT_EQ(slider->Value(), 0.05f);
    StrikeAll({Key::Down, Key::Return});
    EXPECT_TRUE(field->IsFocused());
    StrikeAll({Key::Up, Key::Return});
    EXPECT_FALSE(field->IsFocused());
    EXPECT_FLOAT_EQ(slider->Value(), 0.05f);
}

TEST_F(KeyWalkTest, ListsScrollWithIt)
{
    const auto view = AddControl<ScrollView>(m_Screen, {500, 500}, {300, 200});
    auto& list = view->Object().AddChild("List");
    list.Add<Area>(Anchor::AlongTop, Vec2{}, Vec2{})->SetFit(Fit::Height);
    list.Add<ListLayout>(ListLayout::Direction::Down);
    std::vector<Ref<Button>> rows;
    for (char name = 'a'; name <= 'j'; ++name)
        rows.push_back(AddNamed(list, {}, name));
    AddNamed(m_Screen, {500, 100}, '!');
    const auto strike = [&](Key key, int times) {
        for (int i = 0; i < times; ++i)
            Strike(key);
        Strike(Key::Return);
    };
    strike(Key::Down, 5);
    strike(Key::Down, 5);
    strike(Key::Down, 1);
    strike(Key::Up, 10);
    EXPECT_EQ(m_Pressed, "ej!a");

    // When no row can be pressed any more, the arrow keys scroll the list and leave it at its end.
    for (const auto& row : rows) {
        row->SetInteractable(false);
        row->SetEnabled(false);
    }
    strike(Key::Down, 2);
    EXPECT_LT(view->Position().y, 1);
    EXPECT_EQ(m_Pressed, "ej!a");
    strike(Key::Down, 20);
    EXPECT_EQ(view->Position().y, 0);
    EXPECT_EQ(m_Pressed, "ej!a!");
}

TEST_F(KeyWalkTest, FindsWhatAListHoldsOutOfSight)
{
    AddNamed(m_Screen, {500, 900}, '!');
    const auto view = AddControl<ScrollView>(m_Screen, {500, 500}, {300, 200});
    auto& list = view->Object().AddChild("List");
    list.Add<Area>(Anchor::AlongTop, Vec2{}, Vec2{})->SetFit(Fit::Height);
    list.Add<ListLayout>(ListLayout::Direction::Down);
    for (char name = 'a'; name <= 'z'; ++name) {
        const auto row = AddNamed(list, {}, name);
        if (name == 'm' || name == 'z')
            continue;
        row->SetInteractable(false);    // can only be read
        row->SetEnabled(false);
    }
    const auto walkTo = [&](Key key, const std::string& pressed) {
        for (int i = 0; i < 20 && m_Pressed != pressed; ++i) {
            m_Pressed.clear();
            StrikeAll({key, Key::Return});
        }
        EXPECT_EQ(m_Pressed, pressed);
    };
    walkTo(Key::Down, "m");
    walkTo(Key::Down, "z");
    walkTo(Key::Up, "m");
    walkTo(Key::Up, "!");
}

TEST_F(KeyWalkTest, LeavesAListThatFitsWhole)
{
    const auto view = AddControl<ScrollView>(m_Screen, {500, 500}, {300, 200});
    auto& list = view->Object().AddChild("List");
    list.Add<Area>(Anchor::AlongTop, Vec2{}, Vec2{})->SetFit(Fit::Height);
    list.Add<ListLayout>(ListLayout::Direction::Down);
    AddNamed(list, {}, 'a');
    AddNamed(m_Screen, {500, 100}, '!');
    StrikeAll({Key::Down, Key::Down, Key::Return});
    EXPECT_EQ(m_Pressed, "!");
}
