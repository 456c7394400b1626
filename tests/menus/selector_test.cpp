#include "game/menus/horizontal_selector.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "tests/interface/interface_test.h"

using namespace Korvane;

using CustomUI::HorizontalSelector;

namespace {
constexpr Vec2 Previous{100, 100}, Next{300, 100}, Size{80, 80};

class SelectorTest : public InterfaceTest {
protected:
    SelectorTest()
    {
        m_Selector->m_PreviousButton = AddControl<Button>(m_Screen, Previous, Size);
        m_Selector->m_NextButton = AddControl<Button>(m_Screen, Next, Size);
        m_Selector->m_DataText = AddControl<Label>(m_Screen, {200, 100}, Size);
        m_Selector->m_Data = {{"off", "Off"}, {"light", "Light"}, {"full", "Full"}};
        m_Selector->OnChanged().Add([this](const std::string& key, const std::string&, int index) {
            m_Told.push_back(key + std::to_string(index) + " over " + Shown());
        });
        Frames(1);
    }
    std::string Shown() const { return m_Selector->m_DataText->Text(); }

    Ref<HorizontalSelector> m_Selector = m_Screen.AddChild("Selector").Add<HorizontalSelector>();
    std::vector<std::string> m_Told;
};
}

TEST_F(SelectorTest, ItsEndsHoldOrMeet)
{
    using Told = std::vector<std::string>;
    Tap(Previous);
    EXPECT_EQ(m_Told, Told{"off0 over Off"});
    m_Selector->SetIndexByKey("full");
    Tap(Next);
    EXPECT_EQ(Shown(), "Full");
    m_Selector->m_CircularLoop = true;
    Tap(Next);
    EXPECT_EQ(Shown(), "Off");
    Tap(Previous);
    EXPECT_EQ(Shown(), "Full");
    EXPECT_EQ(m_Told, (Told{"off0 over Off", "full2 over Full", "off0 over Full", "full2 over Off"}));
}

TEST_F(SelectorTest, CodeChangesItSilently)
{
    m_Selector->SetIndexByKey("unknown");
    EXPECT_EQ(m_Selector->Index(), 0);
    m_Selector->Add("off", "Never", false);
    m_Selector->SetValue("off", "Aus");
    EXPECT_EQ(Shown(), "Aus");
    m_Selector->SetIndex(3);
    EXPECT_EQ(Shown(), "Aus");

    // If the current entry is removed, the buttons still reach the other entries.
    m_Selector->Remove(3);
    EXPECT_EQ(Shown(), "Aus");
    m_Selector->UpdateData();
    EXPECT_EQ(Shown(), "");
    EXPECT_TRUE(m_Told.empty());
    Tap(Previous);
    EXPECT_EQ(Shown(), "Full");

    m_Selector->RemoveAll();
    Tap(Next);
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(m_Told.size(), 1u);
}

TEST_F(SelectorTest, AButtonTellsThatItWentDownInThisFrame)
{
    struct Watch : Component {
        Ref<Button> m_Button;
        std::string m_Seen;
        void OnFrame() override
        {
            m_Seen += m_Button->WasPressed() ? (m_Button->IsPressed() ? 'D' : 'd') : (m_Button->IsPressed() ? 'h' : '.');
        }
    };
    const auto watch = m_Screen.Add<Watch>();
    watch->m_Button = m_Selector->m_NextButton;
    Input::AddEvent({.What = InputEvent::Kind::TouchBegan, .Position = Next});
    Input::AddEvent({.What = InputEvent::Kind::TouchEnded, .Position = Next});
    Frames(2);
    Press(Next);
    Frames(1);
    watch->m_Button->Object().SetActive(false);
    EXPECT_FALSE(watch->m_Button->IsPressed());
    Frames(1);
    EXPECT_EQ(watch->m_Seen, "d.Dh.");
}
