#include "engine/core/screen.h"
#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/interface/visible_control.h"
#include "engine/storage/preferences.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/menus/custom_layout_button.h"
#include "game/menus/in_game_options_view.h"
#include "game/menus/in_game_pause_view.h"
#include "game/menus/jukebox.h"
#include "game/menus/layout_customize_view.h"
#include "game/menus/view_manager.h"
#include "tests/frame/frame_test.h"

using namespace Korvane;
using namespace Korvane::View;

namespace {
class PauseTest : public FrameTest {
protected:
    PauseTest() : FrameTest("Squad") { Pause(); }

    void Pause()
    {
        Advance(1);
        InGameManager::Instance().PauseGame();
        Advance(0.2f);
    }
    void Strike(Key key)
    {
        Input::AddEvent({.What = InputEvent::Kind::KeyDown, .KeyCode = key});
        Input::AddEvent({.What = InputEvent::Kind::KeyUp, .KeyCode = key});
        Advance(0.2f);
    }
    static std::string Current() { return std::string(ViewManager::CurrentView()->ClassName()); }
    static InGamePauseView& Menu() { return *InGamePauseView::Instance(); }
    static LayoutCustomizeView& OpenEditor()
    {
        const auto options = Scenes::Find<InGameOptionsView>();
        ViewManager::SwitchView(*options);
        options->m_LayoutCustomizingButton->Click();
        return *Scenes::Find<LayoutCustomizeView>();
    }
    template <class T>
    static T& Control(const std::string& key)
    {
        for (const auto& control : Scenes::FindAll<T>()) {
            if (control->SaveKey() == key)
                return *control;
        }
        throw std::runtime_error("No control " + key);
    }
    void OpenWindow(int width, int height)
    {
        Screen::SetWindowSize(width, height);
        LayOutVisibleControls();
        Frames(2);
    }
    void Drag(Vec2 from, Vec2 to)
    {
        using enum InputEvent::Kind;
        for (const auto& [what, point] : {std::pair{TouchBegan, from}, std::pair{TouchMoved, to}, std::pair{TouchEnded, to}}) {
            Input::AddEvent({.What = what, .Position = point});
            Frames(1);
        }
    }
};
}

TEST_F(PauseTest, EscapeClosesWhatIsOnTop)
{
    EXPECT_TRUE(Menu().IsShown());
    EXPECT_EQ(Time::Scale(), 0);
    OpenEditor();
    Strike(Key::Escape);
    EXPECT_EQ(Current(), "InGameOptionsView");
    EXPECT_TRUE(ViewManager::CurrentView()->IsShown());
    Strike(Key::Escape);
    EXPECT_TRUE(Menu().IsShown());
    Strike(Key::Escape);
    EXPECT_FALSE(InGameManager::Instance().Paused());
    EXPECT_FALSE(Menu().IsShown());
    Strike(Key::Escape);
    EXPECT_TRUE(InGameManager::Instance().Paused());
}

TEST_F(PauseTest, TheArrowKeysReachTheMenu)
{
    Strike(Key::Down);
    Strike(Key::Down);
    Strike(Key::Return);
    EXPECT_EQ(Current(), "InGameOptionsView");
}

TEST_F(PauseTest, MusicLeavesShotsRoomFromItsFirstNote)
{
    const auto& channel = AudioManager::Instance().MusicChannel();
    EXPECT_FALSE(channel.Clip().IsNone());
    EXPECT_LT(channel.Volume(), 1);
}

TEST_F(PauseTest, TheJukeboxGoesRoundAndNamesWhatPlays)
{
    const auto& jukebox = *Menu().m_Jukebox;
    const auto& records = Jukebox::Records();
    ASSERT_GE(records.size(), 19u);
    const auto heard = [] { return AudioManager::Instance().MusicChannel().Clip(); };
    AudioManager::PlayMusic(records.front().Music);
    EXPECT_EQ(jukebox.m_MusicNameText->Text(), "Battle Music #1");
    jukebox.m_PreviousMusicButton->Click();
    EXPECT_EQ(heard(), records.back().Music);
    EXPECT_EQ(jukebox.m_MusicNameText->Text(), records.back().Name);
    jukebox.m_NextMusicButton->Click();
    EXPECT_EQ(heard(), records.front().Music);

    AudioManager::PlayMusic(Sound("OverlordMusic"));
    EXPECT_EQ(jukebox.m_MusicNameText->Text(), "Overlord #1");
    AudioManager::PlayMusic(Sound("MainMenuMusic"));
    EXPECT_EQ(jukebox.m_MusicNameText->Text(), "Overlord #1");
}

TEST_F(PauseTest, AControlMovedInTheEditorMovesInTheBattle)
{
    constexpr Vec2 Goal{900, 300};
    OpenEditor();
    Frames(2);
    const auto& real = Control<CustomLayoutReceiver>("ReloadButton").Object();
    const auto& copy = Control<CustomLayoutButton>("ReloadButton").Object();
    const Vec2 home = real.Position();
    EXPECT_EQ(copy.Position(), home);
    Drag(home, Goal);
    EXPECT_EQ(real.Position(), Goal);

    // Clicks the two small buttons until the control has reached its largest and its smallest size.
    for (int i = 0; i < 9; ++i)
        copy.Parent()->Child("ReloadButton/ScaleUpButton").Get<Button>()->Click();
    EXPECT_FLOAT_EQ(real.LocalScale().x, 1.5f);
    for (int i = 0; i < 12; ++i)
        copy.Parent()->Child("ReloadButton/ScaleDownButton").Get<Button>()->Click();
    EXPECT_FLOAT_EQ(real.LocalScale().x, 0.5f);

    Restart();
    Pause();
    const auto& after = Control<CustomLayoutReceiver>("ReloadButton").Object();
    EXPECT_EQ(after.Position(), Goal);
    EXPECT_FLOAT_EQ(after.LocalScale().x, 0.5f);

    auto& again = OpenEditor();
    Frames(2);
    again.m_ResetButton->Click();
    EXPECT_EQ(after.Position(), home);
    EXPECT_FLOAT_EQ(after.LocalScale().x, 1);
    EXPECT_EQ(Control<CustomLayoutButton>("ReloadButton").Object().Position(), home);
    EXPECT_FALSE(Preferences::Has("layout_ReloadButton_x"));
}

TEST_F(PauseTest, AControlStaysOnTheScreenInAnyWindow)
{
    const auto& button = Control<CustomLayoutReceiver>("ReloadButton");
    const auto place = [&] { return button.Object().Position().x; };
    Preferences::SetFloat("layout_ReloadButton_x", 1700);
    GameSettingManager::Instance().OnLayoutUpdated().Raise("ReloadButton");
    EXPECT_EQ(place(), 1700);
    OpenWindow(960, 720);
    const float half = button.Get<Area>()->Size().x * button.Object().Scale().x / 2;
    EXPECT_NEAR(place(), Screen::Width() - half, 1);
    OpenWindow(1920, 1080);
    EXPECT_NEAR(place(), 1700, 1);
}

TEST_F(PauseTest, MovedControlsStayBesideTheOthersInAnyWindow)
{
    auto& editor = OpenEditor();
    Frames(2);
    const auto placeOf = [](const char* key) { return Control<CustomLayoutReceiver>(key).Object().Position(); };
    const Vec2 home = placeOf("SprintButton");    // at the left edge
    const Vec2 besideReload = placeOf("ReloadButton") + Vec2{0, 200};
    Drag(home, besideReload);
    for (const auto [width, height] : {std::pair{1280, 800}, {960, 720}, {1680, 720}, {1920, 1080}}) {
        OpenWindow(width, height);
        const float scale = std::min(Screen::Width() / 1920, 1.0f);
        EXPECT_LT(Distance(placeOf("SprintButton"), placeOf("ReloadButton") + Vec2{0, 200 * scale}), 1) << width;
    }
    OpenWindow(960, 720);
    editor.m_ResetButton->Click();
    EXPECT_LT(Distance(placeOf("SprintButton"), home * 0.75f), 1);
}

TEST_F(PauseTest, ControlsInTheMiddleDontLandOnEachOther)
{
    OpenWindow(1280, 800);
    OpenEditor();
    Frames(2);
    const auto placeOf = [](const char* key) { return Control<CustomLayoutReceiver>(key).Object().Position(); };
    const Vec2 middle = Screen::Size() / 2;
    Drag(placeOf("ReloadButton"), middle + Vec2{0, 60});
    Drag(placeOf("SprintButton"), middle - Vec2{0, 60});
    OpenWindow(1920, 1080);
    EXPECT_GE(Distance(placeOf("ReloadButton"), placeOf("SprintButton")), 120);
}

TEST_F(PauseTest, TheEditorShowsTheControlsThatTheOptionsCallFor)
{
    auto& options = GameSettingManager::Instance();
    options.m_FireControl = Korvane::Control::FireControl::OneButton;
    options.m_MovementControl = Korvane::Control::MovementControl::Joystick;
    options.m_JoystickCrouchControl = Korvane::Control::JoystickCrouchControl::On;
    const auto& controls = OpenEditor().m_Controls;
    EXPECT_TRUE(controls.SingleFireButton->IsActive());
    EXPECT_FALSE(controls.FireLeftButton->IsActive());
    EXPECT_FALSE(controls.CrouchButton->IsActive());

    ViewManager::HidePopup();
    options.m_MovementControl = Korvane::Control::MovementControl::Button;
    OpenEditor();
    EXPECT_TRUE(controls.CrouchButton->IsActive());
    EXPECT_FALSE(controls.MovementJoystick->IsActive());
}
