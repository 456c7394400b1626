#include "engine/core/screen.h"
#include "engine/interface/button.h"
#include "engine/interface/drop_down.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/interface/list_layout.h"
#include "tests/interface/interface_test.h"

namespace {
constexpr Vec2 Place{500, 500};
constexpr float RowHeight = 40;

class DropDownTest : public InterfaceTest {
protected:
    Ref<DropDown> m_Control = Make();

    static void AddContent(SceneObject& on)
    {
        on.AddChild("Caption").Add<Label>();
        on.AddChild("Icon").Add<Image>(Drawing());
    }
    Ref<DropDown> Make()
    {
        auto& object = m_Screen.AddChild("Reasons");
        object.Add<Area>(Anchor::BottomLeft, Place - Vec2{100, 20}, Vec2{200, 40});
        AddContent(object.AddChild("Chosen"));
        auto& list = object.AddChild("List");
        list.Add<Area>(Vec2{10000, 10000})->SetOnTop(true);
        auto& rows = list.AddChild("Rows");
        rows.Add<Area>()->SetFit(Fit::Height);
        rows.Add<ListLayout>(ListLayout::Direction::Down);
        const auto made = object.Add<DropDown>();
        made->m_MakeRow = [](SceneObject& on) -> SceneObject& {
            auto& row = on.AddChild("Row");
            row.Add<Area>(Anchor::AlongTop, Vec2{}, Vec2{0, RowHeight});
            row.Add<Button>();
            AddContent(row);
            return row;
        };
        made->SetOptions({{"Cheating"}, {"Trolling"}, {"Griefing"}});
        return made;
    }
    std::string Shown() const { return m_Control->Object().Child("Chosen/Caption").Get<Label>()->Text(); }
    static Vec2 Row(int number) { return Place - Vec2{0, 20 + 8 + RowHeight * (static_cast<float>(number) + 0.5f)}; }
};
}

TEST_F(DropDownTest, AChoiceIsMadeInTheOpenListOverAllElse)
{
    int below = 0;
    AddControl<Button>(m_Screen, Row(1), {200, 40})->OnClick().Add([&] { ++below; });
    std::vector<int> chosen;
    m_Control->OnChanged().Add([&](int index) { chosen.push_back(index); });
    Tap(Place);
    EXPECT_TRUE(m_Control->IsOpen());
    Tap(Row(1));
    EXPECT_FALSE(m_Control->IsOpen());
    EXPECT_EQ(Shown(), "Trolling");

    // A tap outside the list only closes it.
    Tap(Place);
    Tap(Row(1) + Vec2{300, 0});
    EXPECT_FALSE(m_Control->IsOpen());
    EXPECT_EQ(chosen, std::vector{1});
    EXPECT_EQ(below, 0);
    Tap(Row(1));
    EXPECT_EQ(below, 1);
}

TEST_F(DropDownTest, TheListOpensBelowIfItFitsInANarrowWindow)
{
    m_Control->Get<Area>()->SetPlacement({Anchor::BottomLeft, {400, 140}, {200, 40}});
    Screen::SetWindowSize(1280, 960);    // all controls are drawn smaller
    LayOutVisibleControls();
    m_Control->Open();
    LayOutVisibleControls();
    EXPECT_LT(m_Control->Object().Child("List/Rows").Position().y, m_Control->Object().Position().y);
    Screen::SetWindowSize(1920, 1080);
}

TEST_F(DropDownTest, NewTextsKeepTheIndexAndRaiseNothing)
{
    int changes = 0;
    m_Control->SetIndex(2);
    m_Control->OnChanged().Add([&](int) { ++changes; });
    m_Control->SetOptions({{"Schummeln"}, {"Stören"}, {"Quälen"}});
    EXPECT_EQ(Shown(), "Quälen");
    m_Control->SetOptions({{"Schummeln"}});
    EXPECT_EQ(Shown(), "Schummeln");
    m_Control->SetOptions({});
    EXPECT_EQ(Shown(), "");
    Tap(Place);
    EXPECT_FALSE(m_Control->IsOpen());
    EXPECT_EQ(changes, 0);
}
