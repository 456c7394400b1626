#include "engine/interface/button.h"
#include "engine/interface/joystick.h"
#include "engine/interface/label.h"
#include "game/ai/humanoid_stealth_character.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/prefs_data.h"
#include "game/kinds/items.h"
#include "game/modes/tutorial/lesson_panel.h"
#include "game/modes/tutorial/stealth_tutorial.h"
#include "game/modes/tutorial/tutorial.h"
#include "game/player/player_supplies.h"
#include "game/scenery/hidable.h"
#include "game/scenery/security_cameras.h"
#include "game/weapons/weapon_base.h"
#include "tests/modes/battle_fixture.h"

using namespace Korvane;

namespace {
class TutorialTest : public BattleFixture {
protected:
    TutorialTest() : BattleFixture("Tutorial")
    {
        Advance(1);
        Player().SetInvulnerable(1000);
    }
    static const Tutorial& Mode() { return *GameModeBase::Instance()->As<Tutorial>(); }

    static bool MayClose() { return Scenes::Find<LessonPanel>()->ShouldHandleEscape(); }
    void AwaitLesson()
    {
        for (int i = 0; i < 100 && !MayClose(); ++i)
            Advance(0.1f);
        EXPECT_TRUE(MayClose());
    }
    /// Waits until the panel can be closed, and closes it.
    void Read()
    {
        AwaitLesson();
        Tap(Key::Escape);
    }
    /// Kills all enemies who appear during this time.
    void Fight(float seconds)
    {
        for (float passed = 0; passed < seconds && !Mode().IsGameOver(); ++passed) {
            Advance(0.9f);
            KillAll();
        }
    }
};
}

TEST_F(TutorialTest, EachLessonWaitsForWhatItTeaches)
{
    Hold({Key::D}, 5);
    Read();
    Fight(9);
    Read();
    Player().PickupWeapon(Weapon::WeaponBase::Create(Equipment::Weapon_AK47));
    Advance(2.5f);
    Tap(Key::Q);
    Advance(2.5f);
    Hold({Key::LeftShift, Key::A}, 1);
    Read();
    Tap(Key::LeftShift);
    Hold({Key::LeftShift, Key::A}, 1);
    Advance(2.5f);
    Tap(Key::S);
    Advance(2.5f);
    Read();
    Read();
    Tap(Key::D);
    Tap(Key::D);
    Advance(3);
    Tap(Key::R);
    Read();
    Player().Supplies().AddGrenade(Equipment::Grenade_Frag);
    Advance(0.5f);
    Tap(Key::G);
    Read();
    EXPECT_FALSE(Data().tutorialPlayed);
    EXPECT_FALSE(Player().Health().IsFull());
    Tap(Key::H);
    Advance(0.5f);
    EXPECT_TRUE(Player().Health().IsFull());
    Player().SetInvulnerable(1000);
    // The reward comes after the fight, so a player who dies in it must be able to repeat the tutorial.
    EXPECT_FALSE(Data().tutorialPlayed);
    Fight(90);
    EXPECT_TRUE(Mode().IsCleared());
    EXPECT_TRUE(Data().tutorialPlayed);
    EXPECT_TRUE(PrefsData::ShowTutorialReward.Get());
    Player().RemoveInvulnerability();
    int ends = 0;
    InGameManager::Instance().OnGameOver().Add([&] { ++ends; });
    Player().Health().Kill();    // the tutorial can't be lost any more
    Advance(5.5f);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(TutorialTest, WhoRunsPastALessonIsToldAllTheSame)
{
    const auto& panel = *Scenes::Find<LessonPanel>();
    Push(Key::D, true);
    for (int i = 0; i < 200 && !panel.IsExplaining(); ++i)
        Advance(0.1f);
    bool couldClose = false;
    for (int i = 0; i < 100 && panel.IsExplaining(); ++i) {
        couldClose |= MayClose();
        Advance(0.1f);
    }
    Push(Key::D, false);
    EXPECT_TRUE(couldClose);
    EXPECT_FALSE(panel.IsExplaining());    // the panel has closed because the player walked on
    EXPECT_EQ(panel.m_Text->Text(), LanguageManager::Data().tutorial.fireWeapon);
    EXPECT_TRUE(panel.m_Panel->IsActive());
    Hold({Key::L}, 0.3f);
    EXPECT_FALSE(panel.m_Panel->IsActive());
}

TEST_F(TutorialTest, TheBackKeyLeavesThePauseAndNotTheLesson)
{
    Hold({Key::D}, 5);
    AwaitLesson();
    InGameManager::Instance().PauseGame();
    Advance(0.5f);
    Tap(Key::Escape);
    Advance(0.5f);
    EXPECT_FALSE(InGameManager::Instance().Paused());
    EXPECT_TRUE(MayClose());
    Tap(Key::Escape);
    EXPECT_FALSE(MayClose());
}

TEST_F(TutorialTest, WhoReadsSlowlyIsNeitherSeenNorHurt)
{
    Scenes::Load("StealthTutorial");
    Advance(1);
    Read();
    const auto& enemies = InGameUnitManager::Instance().SpawnedEnemies();
    const auto& guard = *enemies.front()->As<HumanoidStealthCharacter>();
    Player().Teleport(guard.Object().Position() + Vec2{3, 0});    // in front of the guard
    Advance(10);
    Player().Health().TakeDamage({.Damage = 10});
    EXPECT_TRUE(Player().Health().IsFull());
    EXPECT_EQ(guard.StealthDetector().State(), AI::AIState::Idle);
    for (int i = 0; i < 3; ++i)    // two texts about guards, and one about silent kills
        Read();
    Advance(2.5f);
    EXPECT_EQ(guard.StealthDetector().State(), AI::AIState::Detected);
}

TEST_F(TutorialTest, OfASticksKeysOnlyTheOneIsNamedThatTheLessonAsksFor)
{
    const auto& display = InGameUIManager::Instance();
    display.m_MoveRightButton->Object().SetActive(false);
    display.m_MovementJoystick->Object().SetActive(true);
    auto& lessons = *Scenes::Find<LessonPanel>();
    lessons.UpdateMarkedControls();    // as after a pause
    EXPECT_EQ(lessons.m_KeysText->Text(), KeyLabel(Key::D));
}

TEST_F(TutorialTest, WhoFallsBeginsAgain)
{
    Player().RemoveInvulnerability();
    Player().Health().Kill();
    Advance(0.1f);
    EXPECT_EQ(Scenes::Find<LessonPanel>()->m_Text->Text(), "You died. The tutorial starts over.");
    Advance(4);
    EXPECT_EQ(Scenes::ActiveName(), "Loading");
}

TEST_F(TutorialTest, TheStealthTutorialLeadsPastGuardsAndCamerasToTheExit)
{
    for (const bool isAlarmed : {false, true}) {
        Scenes::Load("StealthTutorial");
        Advance(1);
        Player().SetInvulnerable(1000);
        auto& mode = *GameModeBase::Instance()->As<StealthTutorial>();
        const auto goTo = [](const SceneObject& place) { Player().Teleport(place.Position() + Vec2{0.1f, 0}); };
        const auto fires = [this] {
            Hold({Key::L}, 0.3f);
            return Player().CurrentWeapon()->CanReload();    // whether a round has been fired
        };
        Read();
        goTo(*mode.m_LessonPlaces[0]);
        EXPECT_FALSE(fires());    // shooting is locked until the texts about guards have been read
        Read();
        Read();
        EXPECT_TRUE(fires());
        if (!isAlarmed) {    // in the other case, the player runs past the guards
            for (const auto& enemy : InGameUnitManager::UnitList(InGameUnitManager::Instance().SpawnedEnemies()))
                enemy->Health().Kill();
            Read();
        }
        goTo(*mode.m_LessonPlaces[1]);
        Read();
        goTo(*mode.m_LessonPlaces[2]);
        for (int i = 0; i < 3; ++i)
            Read();
        if (isAlarmed)    // after an alarm, the cameras can't be switched off any more
            mode.SwitchStealthToLoud();
        else
            Scenes::Find<Interaction::DisableCCTVsInteraction>()->Interact();
        for (int i = 0; i < 4; ++i)
            Read();
        EXPECT_FALSE(mode.IsCleared());
        goTo(*mode.m_EscapeTrigger);
        Advance(0.2f);
        EXPECT_TRUE(mode.IsCleared());
    }
}

TEST_F(TutorialTest, AStealthLessonWaitsForNoGuardButForWhatIsBeingRead)
{
    Scenes::Load("StealthTutorial");
    Advance(1);
    Player().SetInvulnerable(1000);
    auto& mode = *GameModeBase::Instance()->As<StealthTutorial>();
    const auto& panel = *mode.m_LessonPanel;
    const auto& texts = LanguageManager::Data().StealthTutorial;
    const auto goTo = [&](size_t lesson) {
        Player().Teleport(mode.m_LessonPlaces[lesson]->Position() + Vec2{0.1f, 0});
        Advance(0.1f);
    };
    const auto expectToRead = [&](std::initializer_list<std::string> expected) {
        for (const auto& text : expected) {
            AwaitLesson();
            EXPECT_EQ(panel.m_Text->Text(), text);
            Tap(Key::Escape);
        }
    };
    goTo(0);
    goTo(1);    // while the first text is still open
    expectToRead({texts.StealthInfo, texts.GuardInfo1, texts.GuardInfo2, texts.StealthTakedownInfo});
    Advance(0.1f);
    EXPECT_EQ(panel.m_Text->Text(), texts.FirstKillInstruction + "\n" + texts.StealthKillInstruction);
    goTo(2);
    EXPECT_TRUE(panel.IsExplaining());    // at once, although both guards are alive
    expectToRead({texts.CCTVInfo1, texts.CCTVInfo2, texts.CCTVInfo3});
    Advance(0.1f);
    EXPECT_TRUE(panel.m_Text->Text().starts_with(texts.FirstKillInstruction));
    InGameUnitManager::Instance().SpawnedEnemies().front()->Health().Kill();
    Advance(0.1f);
    EXPECT_TRUE(panel.m_Text->Text().starts_with(texts.StealthKillInstruction));
    expectToRead({texts.HidingSpotsInfo});
}

TEST_F(TutorialTest, HidingOpensNoLessonOfAnotherPlace)
{
    Scenes::Load("StealthTutorial");
    Advance(1);
    Player().SetInvulnerable(1000);
    auto& mode = *GameModeBase::Instance()->As<StealthTutorial>();
    Player().Teleport(mode.m_LessonPlaces[0]->Position() + Vec2{0.1f, 0});
    for (int i = 0; i < 3; ++i)    // the introduction, and two texts about guards
        Read();
    Advance(0.1f);
    const auto spot = Scenes::Find<Interaction::Hidable>();
    ASSERT_LT(spot->Object().Position().x, mode.m_LessonPlaces[1]->Position().x);
    Player().Teleport(spot->Object().Position());
    spot->Interact();
    Advance(3);
    EXPECT_EQ(mode.m_LessonPanel->m_Text->Text(), LanguageManager::Data().StealthTutorial.FirstKillInstruction);
}

TEST_F(TutorialTest, NoLessonFollowsWhoHasRunToTheExit)
{
    Scenes::Load("StealthTutorial");
    Advance(3);
    Player().SetInvulnerable(1000);
    auto& mode = *GameModeBase::Instance()->As<StealthTutorial>();
    Player().Teleport(mode.m_EscapeTrigger->Position() + Vec2{0.1f, 0});
    Advance(0.2f);
    EXPECT_TRUE(mode.IsCleared());
    for (int i = 0; i < 20; ++i) {
        Advance(0.1f);
        EXPECT_FALSE(Scenes::Find<LessonPanel>()->m_Panel->IsActive()) << i;
    }
}
