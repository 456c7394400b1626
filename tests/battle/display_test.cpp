#include "engine/core/time.h"
#include "engine/input/input.h"
#include "game/battle/display_chat.h"
#include "game/battle/display_effects.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/game_setting_manager.h"
#include "game/frame/language_manager.h"
#include "tests/battle/battle_test.h"

using namespace Korvane;
using Multiplayer::Chat::QuickMessageType;

namespace {
/// The in-game display over an empty field, with helpers that touch its controls.
class DisplayTest : public BattleTest {
protected:
    DisplayTest() : BattleTest("EmptyField") {}

    static InGameUIManager& Display() { return InGameUIManager::Instance(); }
    static InGameInputManager& Inputs() { return InGameInputManager::Instance(); }
    static GameSettingManager& Options() { return GameSettingManager::Instance(); }
    static void ApplyOptions() { Options().OnGameSettingUpdated().Raise(); }

    void Touch(InputEvent::Kind what, const Ref<Button>& button)
    {
        const auto finger = m_Fingers.try_emplace(button.Get(), static_cast<int>(m_Fingers.size()) + 1).first->second;
        Input::AddEvent({.What = what, .Finger = finger, .Position = button->Object().Position()});
        Frames(1);
    }
    void Press(const Ref<Button>& button) { Touch(InputEvent::Kind::TouchBegan, button); }
    void Release(const Ref<Button>& button) { Touch(InputEvent::Kind::TouchEnded, button); }
    /// Holds the button for two frames. Returns whether the input was requested in the first frame; it must not be in the second one.
    bool Tap(const Ref<Button>& button, BattleInput input)
    {
        Press(button);
        const bool asked = Inputs().IsOn(input);
        Release(button);
        EXPECT_FALSE(asked && Inputs().IsOn(input));
        return asked;
    }
    /// Returns after how many seconds the label's text changes or disappears.
    float SecondsOf(const Ref<Label>& label)
    {
        const auto text = label->Text();
        const double start = Time::Now();
        while (label->Text() == text && label->Object().IsActive() && Time::Now() < start + 10)
            Frames(1);
        return static_cast<float>(Time::Now() - start);
    }
    /// Calls a remote method of the display as if the player with the number `sender` had sent it.
    static void Call(int sender, std::string_view name, const ValueList& arguments)
    {
        NetworkComponent::Dispatch(Display().Object(), {name, arguments, sender});
    }

private:
    std::map<const Button*, int> m_Fingers;    // each control is touched by a finger of its own
};
}

// What the player's input requests.

TEST_F(DisplayTest, TwoQuickTapsAreALeap)
{
    using Speed = Control::EvasiveJumpDetectSpeed;
    struct Case {
        Speed Option;
        float Gap;    // seconds
        bool Leaps;
    };
    for (const auto& [option, gap, leaps] :
         {Case{Speed::Fast, 0.15f, true}, Case{Speed::Fast, 0.2f, false}, Case{Speed::Normal, 0.25f, true},
          Case{Speed::Normal, 0.3f, false}, Case{Speed::Slow, 0.3f, true}, Case{Speed::Slow, 0.4f, false}}) {
        Options().m_EvasiveJumpDetectSpeed = option;
        Advance(1);
        EXPECT_FALSE(Tap(Display().m_MoveLeftButton, BattleInput::LeapLeft));
        Advance(gap - 2 / 60.0f);
        EXPECT_EQ(Tap(Display().m_MoveLeftButton, BattleInput::LeapLeft), leaps) << EnumName(option) << " " << gap;
        EXPECT_EQ(Tap(Display().m_MoveLeftButton, BattleInput::LeapLeft), true);    // a third quick tap leaps again
        EXPECT_FALSE(Tap(Display().m_MoveRightButton, BattleInput::LeapRight));
    }
}

TEST_F(DisplayTest, ASecondTapThatIsHeldSprintsWithAllHisStrength)
{
    const auto& sprint = Display().m_SprintButton;
    Press(sprint);
    Frames(2);
    EXPECT_TRUE(Inputs().IsOn(BattleInput::Sprint));
    EXPECT_FALSE(Inputs().IsOn(BattleInput::TacticalSprint));
    Release(sprint);
    Frames(2);
    Press(sprint);
    Frames(2);
    EXPECT_TRUE(Inputs().IsOn(BattleInput::TacticalSprint));
    Inputs().ResetTacticalSprint();    // as when the player's stamina is used up
    Frames(3);
    EXPECT_FALSE(Inputs().IsOn(BattleInput::TacticalSprint));
    EXPECT_TRUE(Inputs().IsOn(BattleInput::Sprint));
    Release(sprint);
}

TEST_F(DisplayTest, SticksHaveTheirThresholds)
{
    Options().m_MovementControl = Control::MovementControl::Joystick;
    Options().m_FireControl = Control::FireControl::Joystick;
    ApplyOptions();
    for (const auto& [push, left, right] :
         {std::tuple{-0.81f, true, false}, {-0.8f, false, false}, {0.8f, false, false}, {0.81f, false, true}}) {
        Display().m_FireJoystick->Deflect({push, 0});
        Frames(1);
        EXPECT_EQ(Inputs().IsOn(BattleInput::FireLeft), left) << push;
        EXPECT_EQ(Inputs().IsOn(BattleInput::FireRight), right) << push;
    }
    for (const auto& [push, crouches, movement] : {std::tuple{Vec2{0.2f, -0.39f}, false, 0.2f},
                                                   {Vec2{0.2f, -0.4f}, true, 0.0f},
                                                   {Vec2{-0.2f, -0.4f}, true, 0.0f},
                                                   {Vec2{0.21f, -0.4f}, true, 0.21f}}) {
        Display().m_MovementJoystick->Deflect(push);
        Frames(1);
        EXPECT_EQ(Inputs().IsOn(BattleInput::Crouch), crouches) << push.y;
        EXPECT_EQ(Inputs().HorizontalMovement(), movement);
    }
}

TEST_F(DisplayTest, AGrenadeFliesWhereItsStickWasPushed)
{
    Options().m_GrenadeControl = Control::GrenadeControl::Joystick;
    ApplyOptions();
    Vec2 direction;
    bool isAsked = false;
    class Soldier : public Component {
    public:
        std::function<void()> m_Look;

    private:
        void OnFrame() override { m_Look(); }
    };
    const auto soldier = CreateObject("Soldier").Add<Soldier>();
    soldier->m_Look = [&] {
        isAsked |= Inputs().IsOn(BattleInput::Grenade);
        direction = Inputs().IsOn(BattleInput::Grenade) ? Inputs().ThrowingGrenadeDirection() : direction;
    };
    Frames(2);
    EXPECT_FALSE(isAsked);
    Display().m_GrenadeJoystick->Deflect({-0.6f, 0.8f});
    Display().m_GrenadeJoystick->LetGo();
    Frames(1);
    EXPECT_TRUE(isAsked);
    EXPECT_EQ(direction, (Vec2{-0.6f, 0.8f}));
    EXPECT_FALSE(Inputs().IsOn(BattleInput::Grenade));
    EXPECT_EQ(Inputs().ThrowingGrenadeDirection(), (Vec2{1, 1}));
}

TEST_F(DisplayTest, WhatIsDisabledIsNotAskedFor)
{
    Press(Display().m_FireLeftButton);
    Press(Display().m_MoveRightButton);
    EXPECT_TRUE(Inputs().IsOn(BattleInput::FireLeft));
    Inputs().DisableFire();
    Frames(1);
    EXPECT_FALSE(Inputs().IsOn(BattleInput::FireLeft));
    EXPECT_EQ(Inputs().HorizontalMovement(), 1);

    Inputs().DisableAllInputs();
    Inputs().SetEnabled(BattleInput::Unhide, true);
    Display().ShowUnhideButton();
    EXPECT_TRUE(Tap(Display().m_UnhideButton, BattleInput::Unhide));
    EXPECT_FALSE(Tap(Display().m_ReloadButton, BattleInput::Reload));
    EXPECT_EQ(Inputs().HorizontalMovement(), 0);

    Inputs().EnableAllInputs();
    Frames(1);
    EXPECT_TRUE(Inputs().IsOn(BattleInput::FireLeft));
    InGameManager::Instance().PauseGame();
    Frames(1);
    EXPECT_FALSE(Inputs().IsOn(BattleInput::FireLeft));
    InGameManager::Instance().ResumeGame();
}

TEST_F(DisplayTest, TheOptionsShowTheirControls)
{
    const auto shown = [](const auto& control) { return control->Object().IsActive(); };
    EXPECT_TRUE(shown(Display().m_MoveLeftButton) && shown(Display().m_FireLeftButton) && shown(Display().m_GrenadeButton));
    EXPECT_FALSE(shown(Display().m_MovementJoystick) || shown(Display().m_FireButton) || shown(Display().m_GrenadeJoystick));
    Options().m_MovementControl = Control::MovementControl::Joystick;
    Options().m_FireControl = Control::FireControl::OneButton;
    Options().m_GrenadeControl = Control::GrenadeControl::Joystick;
    ApplyOptions();
    EXPECT_FALSE(shown(Display().m_MoveLeftButton) || shown(Display().m_FireLeftButton) || shown(Display().m_GrenadeButton) ||
                 shown(Display().m_CrouchButton));
    EXPECT_TRUE(shown(Display().m_MovementJoystick) && shown(Display().m_LeapingButton) && shown(Display().m_FireButton) &&
                shown(Display().m_GrenadeJoystick));
    Options().m_MovementControl = Control::MovementControl::Button;
    ApplyOptions();
    EXPECT_TRUE(shown(Display().m_CrouchButton));    // without the joystick, crouching needs its button
}

// What the display shows to the player.

TEST_F(DisplayTest, PopupsHurryWhenManyWait)
{
    for (int i = 1; i <= 13; ++i)
        Display().ShowGotScoreText(GotScoreType::Killed, i);
    Frames(1);
    const auto& text = Display().m_GotScoreText;
    for (const float pace : {0.1f, 0.2f, 0.2f, 0.2f, 0.3f, 0.3f, 0.3f, 0.4f, 0.4f, 0.4f, 0.5f, 0.5f})
        EXPECT_NEAR(SecondsOf(text), pace, 0.035f) << text->Text();
    EXPECT_EQ(text->Text(), "Kill: +13");
    Advance(1);
    Display().ShowGotScoreText(GotScoreType::Carnage, 15);    // while the last text is still shown
    Frames(2);
    EXPECT_EQ(text->Text(), "Carnage: +15");
    EXPECT_NEAR(SecondsOf(text), 1.9f, 0.07f);
    EXPECT_FALSE(text->Object().IsActive());
}

TEST_F(DisplayTest, ABannerKeepsItsPaceWhileTheGameRunsSlowly)
{
    const auto& banner = DisplayNotices::Instance().m_NotifierAnimator->Object();
    const auto secondsShown = [&](const std::string& text, bool noTimeScale) {
        DisplayNotices::Instance().ShowNotifier({}, text, 1, noTimeScale);
        const double start = Time::RealNow();
        while (banner.IsActive())
            Frames(1);
        return static_cast<float>(Time::RealNow() - start);
    };
    EXPECT_NEAR(secondsShown("", false), 1.6f, 0.1f);
    EXPECT_NEAR(secondsShown("Größer!", false), 1.95f, 0.15f);    // counts as seven characters, though some of them take two bytes
    Time::SetScale(0.2f);
    EXPECT_NEAR(secondsShown("Größer!", true), 1.95f, 0.15f);
    EXPECT_NEAR(secondsShown("", false), 1.6f * 5, 0.5f);
    Time::SetScale(1);

    DisplayNotices::Instance().ShowNotifier({}, "Next phase", 1, false);
    Advance(0.6f);
    EXPECT_EQ(DisplayNotices::Instance().m_NotifierText->Text().substr(0, 4), "Next");
    DisplayNotices::Instance().HideNotifier();
    EXPECT_FALSE(banner.IsActive());
    DisplayNotices::Instance().ShowNotifier({}, "Back", 1, false);
    EXPECT_EQ(DisplayNotices::Instance().m_NotifierText->Text(), "");
}

TEST_F(DisplayTest, AHintIsNoNews)
{
    auto& notices = DisplayNotices::Instance();
    notices.HideNotifier();
    notices.ShowHint("Reload in cover");
    EXPECT_TRUE(notices.m_NotifierAnimator->Object().IsActive());
    EXPECT_FALSE(notices.IsShowingNotice());
    notices.ShowNotifier({}, "Next phase", 1, false);
    notices.ShowHint("Sprint costs strength");    // is queued while the notifier is shown
    EXPECT_TRUE(notices.IsShowingNotice());
    notices.HideNotifier();
    EXPECT_FALSE(notices.IsShowingNotice());
}

TEST_F(DisplayTest, ATimedLineGoesWithTheLastTime)
{
    const auto& line = DisplayNotices::Instance().m_ETAText->Object();
    DisplayNotices::Instance().ShowETAText("12", 5);
    Advance(2);
    DisplayNotices::Instance().ShowETAText("10", 5);
    Advance(4.8f);
    EXPECT_TRUE(line.IsActive());
    Advance(0.4f);
    EXPECT_FALSE(line.IsActive());
    DisplayNotices::Instance().ShowETAText("Not yet", 1);
    DisplayNotices::Instance().ShowETAText("Take the stairs");
    Advance(2);
    EXPECT_TRUE(line.IsActive());    // it was shown without a duration
}

TEST_F(DisplayTest, OnlyTheMasterTellsTheOthers)
{
    const int master = RoomClient::Main().MasterNumber();
    DisplayNotices::Instance().SetObjectiveText(ObjectiveTextType::HoldWave, 3);
    EXPECT_EQ(DisplayNotices::Instance().m_ObjectiveText->Text(), "Waves to survive: 3");
    const ValueList objective{static_cast<uint8_t>(ObjectiveTextType::EnemyLeft), 7},
        score{static_cast<uint8_t>(GotScoreType::KilledMBT), 400};
    Call(master + 1, "SetObjectiveTextLocal", objective);
    Call(master + 1, "ShowGotScoreText", score);
    Frames(1);
    EXPECT_EQ(DisplayNotices::Instance().m_ObjectiveText->Text(), "Waves to survive: 3");
    EXPECT_FALSE(Display().m_GotScoreText->Object().IsActive());
    Call(master, "SetObjectiveTextLocal", objective);
    Call(master, "ShowGotScoreText", score);
    Frames(1);
    EXPECT_EQ(DisplayNotices::Instance().m_ObjectiveText->Text(), "Enemies left: 7");
    EXPECT_TRUE(Display().m_GotScoreText->Object().IsActive());

    const int errors = Log::ErrorCount();
    DisplayNotices::Instance().SetObjectiveText(ObjectiveTextType::UrbanDefenseZ, 0);
    EXPECT_EQ(DisplayNotices::Instance().m_ObjectiveText->Text(), "Unknown");
    EXPECT_EQ(Log::ErrorCount(), errors + 1);
}

TEST_F(DisplayTest, EveryObjectiveAndEveryPopupHasItsWords)
{
    const int errors = Log::ErrorCount();
    for (int kind = 0; kind <= 28; ++kind) {
        if (kind != static_cast<int>(ObjectiveTextType::UrbanDefenseZ))
            EXPECT_NE(GetObjectiveText(static_cast<ObjectiveTextType>(kind), 5), "") << kind;
    }
    for (const int kind : {0, 1, 2, 3, 4, 10, 100, 101, 102, 103, 104, 105, 150, 151, 152, 153, 154, 155, 200, 201, 203, 204})
        EXPECT_NE(GetScoreText(static_cast<GotScoreType>(kind)), "") << kind;
    EXPECT_EQ(Log::ErrorCount(), errors);
}

TEST_F(DisplayTest, WhatPlayersWriteIsNeverMarkup)
{
    Display().Chat().CreateChatMessage("<color=#FF0000>Rook</color>", "<size=400>hello</size>");
    const auto line = Display().Chat().m_ChatMessageContainer->GetInChildren<Label>();
    EXPECT_EQ(line->Text(), "<color=#FFF100>Rook</color>: hello");

    struct Case {
        const char* Sender;
        QuickMessageType Message;
        const char* Text;
    };
    for (const auto& [sender, message, text] :
         {Case{"Rook_of_Ash", QuickMessageType::Medic, "<color=#FFF100>Rook_of_Ash</color>: Medic!"},
          Case{"Rook_of_Ashes_", QuickMessageType::Medic, "<color=#FFF100>Rook_of_Ash...</color>: Medic!"},
          Case{"<i>Мира</i>", QuickMessageType::PlayerDead, "Мира died"},
          Case{"", QuickMessageType::SentryGunDestroyed, "Your sentry gun was destroyed"}}) {
        Display().Chat().DisplayQuickMessage(sender, message);
        EXPECT_EQ(Display().Chat().m_QuickMessageText->Text(), text);
    }
    Advance(2);
    EXPECT_TRUE(Display().Chat().m_QuickMessageText->Object().IsActive());
    Advance(0.5f);
    EXPECT_FALSE(Display().Chat().m_QuickMessageText->Object().IsActive());
}

TEST_F(DisplayTest, AFlashStartsAnewAndCanBeSwitchedOff)
{
    const auto& border = Display().Effects().m_BorderEffectAnimator->Object();
    Display().Effects().ShowDamageImpact();
    Advance(0.2f);
    Display().Effects().ShowHealImpact();
    Advance(0.35f);
    EXPECT_TRUE(border.IsActive());
    Advance(0.1f);
    EXPECT_FALSE(border.IsActive());
    Options().m_BorderEffect = VFX::BorderEffect::Off;
    Display().Effects().ShowDamageImpact();
    EXPECT_FALSE(border.IsActive());
}
