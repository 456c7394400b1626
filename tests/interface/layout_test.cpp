#include "engine/core/screen.h"
#include "engine/interface/button.h"
#include "engine/interface/grid_layout.h"
#include "engine/interface/label.h"
#include "engine/interface/list_layout.h"
#include "engine/interface/scroll_view.h"
#include "engine/motion/animator.h"
#include "tests/interface/interface_test.h"

using LayoutTest = InterfaceTest;

TEST_F(LayoutTest, ControlsHangOnTheEdgesInEveryWindow)
{
    auto& corner = m_Screen.AddChild("Corner");
    corner.Add<Area>(Anchor::TopRight, Vec2{20, 30}, Vec2{100, 40});
    auto& bar = m_Screen.AddChild("Bar");
    const auto stretched = bar.Add<Area>(Anchor::AlongBottom, Vec2{50, 0}, Vec2{0, 80});
    Frames(1);
    EXPECT_EQ(corner.Position(), (Vec2{1850, 1030}));
    EXPECT_EQ(bar.Position(), (Vec2{960, 40}));
    EXPECT_EQ(stretched->Size(), (Vec2{1820, 80}));

    // A control that the player has moved keeps its distance from the edge when the window changes.
    corner.SetPosition({1750, 1000});
    Screen::SetWindowSize(2560, 1080);
    LayOutVisibleControls();
    EXPECT_EQ(corner.Position(), (Vec2{1750 + 640, 1000}));
    EXPECT_EQ(stretched->Size().x, 2460);
    // A narrow window shows the whole screen, but smaller.
    Screen::SetWindowSize(1280, 960);
    LayOutVisibleControls();
    EXPECT_EQ(stretched->Size().x, 1820);
    EXPECT_EQ(bar.Position(), (Vec2{720, 30}));
    Screen::SetWindowSize(1920, 1080);
}

TEST_F(LayoutTest, AClipMovesAControlFromWhereverItStands)
{
    const auto clip = [](std::string_view name) {
        return std::make_shared<MotionClip>(MotionClip::Parse(name, "length 1\nBanner move 0: 0 50 | 1 even: 0 0"));
    };
    auto& banner = m_Screen.AddChild("Banner");
    banner.Add<Area>(Anchor::TopRight, Vec2{}, Vec2{200, 80});
    m_Screen.Add<Animator>(std::make_shared<MotionStateTable>(MotionStateTable::Parse("t", "start Show\nShow clip show", clip)));
    Frames(31);
    EXPECT_NEAR(banner.Position().y, 1040 + 25, 2);
    Screen::SetWindowSize(2560, 1080);
    Frames(60);
    LayOutVisibleControls();
    EXPECT_NEAR(banner.Position().x, 2460, 0.01f);
    EXPECT_NEAR(banner.Position().y, 1040, 0.01f);
    Screen::SetWindowSize(1920, 1080);
}

/// Stores its position in `OnStart`, as movable buttons do.
class PlaceReader : public Component {
public:
    Vec2 m_Place;

private:
    void OnStart() override { m_Place = Object().Position(); }
};

TEST_F(LayoutTest, AControlHasItsPlaceWhenItStarts)
{
    Frames(1);
    auto& pad = m_Screen.AddChild("Pad");
    pad.SetActive(false);
    pad.Add<Area>(Anchor::BottomLeft, Vec2{40, 40}, Vec2{100, 100});
    const auto reader = pad.Add<PlaceReader>();
    const auto opener = AddControl<Button>(m_Screen, {500, 500}, {100, 100});
    opener->OnClick().Add([&] { pad.SetActive(true); });
    Tap({500, 500});
    EXPECT_EQ(reader->m_Place, (Vec2{90, 90}));
}

TEST_F(LayoutTest, AColumnFitsItsContentAndARowSharesItsRoom)
{
    auto& panel = m_Screen.AddChild("Panel");
    const auto area = panel.Add<Area>(Anchor::TopLeft, Vec2{}, Vec2{400, 0});
    area->SetFit(Fit::Height);
    panel.Add<ListLayout>(ListLayout::Direction::Down, 10.0f, Margins(20));
    auto& row = panel.AddChild("Row");
    row.Add<Area>(Anchor::AlongTop, Vec2{}, Vec2{0, 60});
    row.Add<ListLayout>(ListLayout::Direction::Across, 8.0f);
    const auto left = row.AddChild("Left").Add<Area>();
    const auto icon = row.AddChild("Icon").Add<Area>(Vec2{44, 44});
    const auto right = row.AddChild("Right").Add<Area>();
    auto& second = panel.AddChild("Second");
    second.Add<Area>(Vec2{100, 30});
    area->LayOutNow();
    Frames(1);
    EXPECT_EQ(area->Size(), (Vec2{400, 140}));
    EXPECT_EQ(left->Size(), (Vec2{150, 60}));
    EXPECT_EQ(right->Size(), left->Size());
    EXPECT_EQ(icon->Object().Position(), (Vec2{200, 1030}));
    EXPECT_EQ(second.Position(), (Vec2{200, 975}));

    // A control that is being destroyed takes no room any more, although it is still a child.
    second.Destroy();
    LayOutVisibleControls();
    EXPECT_EQ(area->Size().y, 100);
}

TEST_F(LayoutTest, AGridBreaksWhereTheWidthEnds)
{
    auto& grid = m_Screen.AddChild("Grid");
    const auto area = grid.Add<Area>(Anchor::TopLeft, Vec2{}, Vec2{320, 0});
    area->SetFit(Fit::Height);
    grid.Add<GridLayout>(Vec2{100, 50}, Vec2{10, 10});
    for (int i = 0; i < 4; ++i)
        grid.AddChild("Cell").Add<Area>();
    Frames(1);
    EXPECT_EQ(area->Size().y, 110);
    EXPECT_EQ(grid.Children()[3]->Position(), (Vec2{50, 1080 - 85}));
}

TEST_F(LayoutTest, ATextBreaksOrShrinksWhereTheRoomEnds)
{
    const std::string text = "Wiederherstellung des Spielstands";
    auto& note = m_Screen.AddChild("Note");
    const auto area = note.Add<Area>(Anchor::TopLeft, Vec2{}, Vec2{300, 0});
    area->SetFit(Fit::Height);
    const auto label = note.Add<Label>("Short", 30.0f);
    LayOutVisibleControls();
    const float line = area->Size().y;
    label->SetText(text);
    LayOutVisibleControls();
    EXPECT_EQ(area->Size().y, 2 * line);

    label->m_MinSize = 10;
    LayOutVisibleControls();
    EXPECT_LT(area->Size().y, line);
    EXPECT_LE(label->WantedSize(300).x, 300);
}

TEST_F(LayoutTest, ATextKnowsWhetherItFits)
{
    auto& note = m_Screen.AddChild("Note");
    const auto area = note.Add<Area>(Vec2{});
    const auto label = note.Add<Label>("Wiederherstellung des Spielstands", 30.0f);
    const auto fitsIn = [&](Vec2 size) {
        area->SetSize(size);
        LayOutVisibleControls();
        return label->Fits();
    };
    EXPECT_TRUE(fitsIn({300, 80}));
    EXPECT_FALSE(fitsIn({300, 40}));     // has room for only one of the two lines
    EXPECT_TRUE(fitsIn({240, 400}));     // is drawn smaller, so that the first word fits into the line
    EXPECT_FALSE(fitsIn({120, 400}));    // has to break a word
    EXPECT_TRUE(fitsIn({600, 30}));
}

class ScrollTest : public InterfaceTest {
protected:
    static constexpr int Rows = 400;
    static constexpr float RowHeight = 50;
    Ref<ScrollView> m_View = AddControl<ScrollView>(m_Screen, {500, 500}, {300, 600});
    SceneObject& m_List = m_View->Object().AddChild("Content");
    int m_Clicks = 0;

    ScrollTest()
    {
        m_List.Add<Area>(Anchor::AlongTop, Vec2{}, Vec2{})->SetFit(Fit::Height);
        m_List.Add<ListLayout>(ListLayout::Direction::Down);
        for (int i = 0; i < Rows; ++i) {
            auto& row = m_List.AddChild("Row");
            row.Add<Area>(Anchor::AlongTop, Vec2{}, Vec2{0, RowHeight});
            row.Add<Button>()->OnClick().Add([this] { ++m_Clicks; });
            row.AddChild("Caption").Add<Area>();
        }
        Frames(1);
    }
    float TopOf(int row) const { return m_List.Children()[static_cast<size_t>(row)]->Position().y + RowHeight / 2; }
};

TEST_F(ScrollTest, OnlyRowsInViewAreSeen)
{
    const auto count = LayOutVisibleControls().size();
    EXPECT_LE(count, 3 + 14 * 2u);
    EXPECT_EQ(m_View->Position().y, 1);
    EXPECT_NEAR(TopOf(0), 800, 0.01f);
    m_View->SetPosition({0, 0});
    LayOutVisibleControls();
    EXPECT_NEAR(TopOf(Rows - 1), 250, 0.01f);

    // The list keeps its scroll position when rows are added.
    m_View->SetPosition({0, 0.5f});
    m_List.AddChild("Row").Add<Area>(Anchor::AlongTop, Vec2{}, Vec2{0, RowHeight});
    LayOutVisibleControls();
    EXPECT_NEAR(m_View->Position().y, 0.5f, 1e-4f);
}

TEST_F(ScrollTest, ADragScrollsInsteadOfClicking)
{
    Tap({500, 500});
    EXPECT_EQ(m_Clicks, 1);
    Press({500, 500});
    MoveTo({500, 600});
    Release({500, 600});
    EXPECT_EQ(m_Clicks, 1);
    LayOutVisibleControls();
    EXPECT_GE(TopOf(0), 900);
    Input::AddEvent({.What = InputEvent::Kind::Scrolled, .Position = {500, 500}, .WheelSteps = 100});
    Frames(1);
    LayOutVisibleControls();
    EXPECT_NEAR(TopOf(0), 800, 0.01f);
    Tap({500, 900});    // the row exists, but lies outside the view and can't be touched
    EXPECT_EQ(m_Clicks, 1);
}
