#include "content/scenes/managers.h"
#include "engine/input/input.h"
#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "game/frame/debug_console.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/toast.h"
#include "tests/frame/frame_test.h"

using namespace Korvane;

namespace {
const SceneContent Overlays("DialogTest", [](SceneBuilder& scene) { AddManagers(scene); });

class DialogTest : public FrameTest {
protected:
    DialogTest() : FrameTest("DialogTest") {}
    static Dialog& TheDialog() { return Dialog::Instance(); }
    static bool IsLayerShown() { return TheDialog().m_Layer->IsActive(); }
    void Press(Key key)
    {
        Input::AddEvent({.What = InputEvent::Kind::KeyDown, .KeyCode = key});
        Input::AddEvent({.What = InputEvent::Kind::KeyUp, .KeyCode = key});
        Frames(1);
    }
};
}

TEST_F(DialogTest, AnswersInTheWordsOfTheLanguage)
{
    const auto answer = Dialog::Confirm({"Sure?"});
    EXPECT_TRUE(Dialog::HasActiveDialog());
    EXPECT_FALSE(IsLayerShown());
    Advance(0.15f);
    EXPECT_TRUE(IsLayerShown());
    EXPECT_EQ(TheDialog().m_Confirm.Ok->Caption()->Text(), "Confirm");
    EXPECT_EQ(TheDialog().m_Confirm.Close->Caption()->Text(), "Close");
    TheDialog().m_Confirm.Ok->Click();
    EXPECT_TRUE(answer.Value());
    EXPECT_FALSE(IsLayerShown());
}

TEST_F(DialogTest, APromptGivesTheTextOrNothing)
{
    const auto first = Dialog::Prompt({.message = "Name?", .defaultValue = "Rook"});
    Advance(0.2f);
    TheDialog().m_Prompt.Field->SetValue("Mira");
    TheDialog().m_Prompt.Ok->Click();
    EXPECT_EQ(first.Value(), "Mira");
    const auto second = Dialog::Prompt({.message = "Name?", .defaultValue = "Rook"});
    EXPECT_EQ(TheDialog().m_Prompt.Field->Value(), "Rook");
    Press(Key::Escape);
    EXPECT_EQ(second.Value(), std::nullopt);
}

TEST_F(DialogTest, WhatIsAskedIsWithdrawnButNotWhatIsTold)
{
    const auto choice = Dialog::Confirm({"Leave?"});
    const auto word = Dialog::Prompt({.message = "Search"});
    Dialog::Alert("The line was lost");
    Dialog::CloseQuestions();
    ASSERT_TRUE(choice.IsGiven() && word.IsGiven());
    EXPECT_FALSE(choice.Value());
    EXPECT_EQ(word.Value(), std::nullopt);
    EXPECT_TRUE(TheDialog().m_Alert.IsActive);
}

TEST_F(DialogTest, NoAnswerIsLost)
{
    // A question that is replaced by another one counts as closed.
    const auto first = Dialog::Confirm({"First?"});
    const auto second = Dialog::Confirm({"Second?"});
    ASSERT_TRUE(first.IsGiven());
    EXPECT_FALSE(first.Value());
    EXPECT_FALSE(second.IsGiven());
    Advance(0.2f);

    // Closing one dialog doesn't hide the layer while another dialog is open.
    bool isHeard = false;
    Dialog::Alert({"Note", {}, [&] {
                       isHeard = true;
                       Dialog::Alert("The next note");
                   }});
    Advance(0.2f);
    TheDialog().m_Alert.Close->Click();
    EXPECT_TRUE(isHeard);
    EXPECT_TRUE(IsLayerShown());
    EXPECT_TRUE(TheDialog().m_Alert.IsActive);

    // A dialog that is closed before it was shown doesn't appear later.
    Dialog::CloseAll();
    Advance(0.3f);
    EXPECT_FALSE(IsLayerShown());
    EXPECT_FALSE(Dialog::HasActiveDialog());
    EXPECT_FALSE(second.Value());
}

TEST_F(DialogTest, AToastGoesByItself)
{
    Toast::Show("One", 2);
    Advance(1);
    Toast::Show("Two", 2);
    Advance(1.5f);
    EXPECT_TRUE(Toast::Instance().m_Panel->Object().IsActive());
    Advance(1);
    EXPECT_FALSE(Toast::Instance().m_Panel->Object().IsActive());
}

TEST_F(DialogTest, OfTwoTroublesWithHisFilesHeReadsBoth)
{
    Files::Write("notes", "?");
    Files::Read("notes", [](const std::string&) { return false; });
    Files::Write("notes.broken/more", "a file is no folder");
    Files::Flush();
    const auto& toast = Toast::Instance();
    Frames(10);
    EXPECT_EQ(toast.m_Text->Text(), LanguageManager::Data().common.NotSaved);
    toast.m_CloseButton->Click();
    Frames(2);
    EXPECT_EQ(toast.m_Text->Text(), LanguageManager::Data().common.SaveSetAside);
}

TEST_F(DialogTest, TheConsoleCollectsErrorsOnceItIsOn)
{
    Press(Key::F8);
    EXPECT_FALSE(DebugConsole::Visible());
    Input::AddEvent({.What = InputEvent::Kind::KeyDown, .KeyCode = Key::LeftShift});
    Press(Key::F8);
    EXPECT_TRUE(DebugConsole::DebugMode());
    DebugConsole::Enable();
    Log::Error("Something <b>broke</b>");
    Log::Line("All is well");
    Press(Key::F8);
    EXPECT_TRUE(DebugConsole::Visible());
    DebugConsole::Instance().m_CopyButton->Click();
    EXPECT_TRUE(Input::Clipboard().starts_with("Something <b>broke</b>\n")) << Input::Clipboard();
    EXPECT_EQ(Input::Clipboard().find("well"), std::string::npos);
    Press(Key::Escape);
    EXPECT_FALSE(DebugConsole::Visible());

    Restart();
    EXPECT_TRUE(DebugConsole::Enabled());
}
