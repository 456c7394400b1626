#include "game/modes/tutorial/stealth_tutorial.h"

#include "engine/scene/scenes.h"
#include "game/ai/humanoid_stealth_character.h"
#include "game/ai/stealth_detector.h"
#include "game/battle/in_game_input_manager.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/modes/framework/design_records.h"
#include "game/scenery/guard_post.h"
#include "game/scenery/security_cameras.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
constexpr float FirstLessonDelay = 0.5f, PauseSeconds = 2, GuardHealth = 25;
constexpr size_t GuardLesson = 0, TakedownLesson = 1, CameraLesson = 2;    // indices in `m_LessonPlaces`

const auto& Texts() { return LanguageManager::Data().StealthTutorial; }
}

PlayerKit StealthTutorial::DescribePlayer() const
{
    auto kit = LessonMode::DescribePlayer();
    kit.SetWeapons(Equipment::Weapon_M4A1, Equipment::Weapon_USP);
    kit.Loadout.Equipment.primaryWeaponGadget1 = kit.Loadout.Equipment.secondaryWeaponGadget1 = Equipment::WeaponGadget_Silencer;
    return kit;
}

/// Spawns the guards and starts the lessons. The player can't fire until the lesson about guards.
void StealthTutorial::OnGameStart()
{
    LessonMode::OnGameStart();
    InGameInputManager::Instance().DisableFire();
    m_IsGuardDead.resize(m_GuardPosts.size());
    for (size_t i = 0; i < m_GuardPosts.size(); ++i)
        SpawnGuard(i);
    // All lessons start now, but most of them first wait until the player reaches their place in the level.
    m_Lessons = {Start(CoIntroduce()), Start(CoTeachGuards()), Start(CoTeachTakedown()), Start(CoTeachCameras())};
    Start(CoEndAtEscapePoint());
}

void StealthTutorial::OnUpdate()
{
    LessonMode::OnUpdate();
    for (const auto& detector : StealthEnemies())
        detector->m_LooksAway = IsReading();    // guards and cameras see nothing while the player reads
}

/// Tells `Autopilot` where to go: to the first two guards, then to the switch that turns off the cameras, and then to the escape point.
std::optional<Vec2> StealthTutorial::GetObjective(Vec2) const
{
    constexpr size_t GuardsInLessons = 2;
    for (size_t guard = 0; guard < GuardsInLessons; ++guard) {
        if (!m_IsGuardDead[guard])
            return m_GuardPosts[guard]->Object().Position();
    }
    const auto cameraSwitch = Scenes::Find<Interaction::DisableCCTVsInteraction>();
    if (cameraSwitch && !IsCameraSwitchUsed())
        return cameraSwitch->Object().Position();
    return m_EscapeTrigger->Position();
}

void StealthTutorial::SpawnGuard(size_t index)
{
    const auto& spawnPoint = *m_GuardPosts[index];
    const auto unit = DescribeGuard(spawnPoint.Object().Position(), Equipment::Weapon_M4A1, Equipment::Hat_Cap, GuardHealth);
    auto& guard = SpawnStealthEnemy(unit);
    guard.TakePost(spawnPoint);
    WhenDead(guard, *this, [this, index] { m_IsGuardDead[index] = true; });
}

Routine StealthTutorial::CoIntroduce()
{
    co_await Seconds(FirstLessonDelay);
    co_await CoExplain({Texts().StealthInfo});
}

Routine StealthTutorial::CoTeachGuards()
{
    co_await CoAwaitArrival(m_LessonPlaces.at(GuardLesson));
    co_await CoExplain({Texts().GuardInfo1, Texts().GuardInfo2});
    InGameInputManager::Instance().EnableFire();
    co_await CoGiveTask(Texts().FirstKillInstruction, [this] { return m_IsGuardDead[0]; });
    co_await Seconds(PauseSeconds);
    co_await CoExplain({Texts().HidingSpotsInfo});
}

Routine StealthTutorial::CoTeachTakedown()
{
    co_await CoAwaitArrival(m_LessonPlaces.at(TakedownLesson));
    co_await CoExplain({Texts().StealthTakedownInfo});
    co_await CoGiveTask(Texts().StealthKillInstruction, [this] { return m_IsGuardDead[1]; });
}

Routine StealthTutorial::CoTeachCameras()
{
    co_await CoAwaitArrival(m_LessonPlaces.at(CameraLesson));
    co_await CoExplain({Texts().CCTVInfo1, Texts().CCTVInfo2, Texts().CCTVInfo3});
    co_await CoGiveTask(Texts().DisableCCTVInstruction, [this] {
        return IsCameraSwitchUsed() || m_StealthStatus == StealthStatus::Loud;    // after the alarm, there is no switch any more
    });
    co_await Seconds(PauseSeconds);
    co_await CoExplain({Texts().LoudInfo1, Texts().LoudInfo2, Texts().LoudInfo3, Texts().StealthRewardInfo});
    co_await CoGiveTask(Texts().FinishTutorialInstruction, [this] { return HasReached(*m_EscapeTrigger); });
}

/// Ends the tutorial when the player reaches the escape point, even if lessons are left.
Routine StealthTutorial::CoEndAtEscapePoint()
{
    co_await CoAwaitArrival(m_EscapeTrigger);
    for (auto& lesson : m_Lessons)
        lesson.Stop();
    m_LessonPanel->Hide();
    GameClear();
}

// The lessons share one panel for their texts.

/// Shows a series of explanations, one after another. Waits until earlier series have ended.
Routine StealthTutorial::CoExplain(std::vector<std::string> texts)
{
    const int earlierSeries = m_RequestedSeries;
    ++m_RequestedSeries;
    co_await Until([this, earlierSeries] { return m_FinishedSeries == earlierSeries; });
    for (const auto& text : texts)
        co_await m_LessonPanel->CoShowExplanation(text);
    ++m_FinishedSeries;
    ShowOpenTasks();    // the explanations have replaced them on the panel
}

/// Shows a task until `isDone` returns true. Other lessons may show their tasks at the same time.
Routine StealthTutorial::CoGiveTask(std::string task, std::function<bool()> isDone)
{
    if (isDone())
        co_return;
    m_OpenTasks.push_back(task);
    ShowOpenTasks();
    co_await Until(isDone);
    std::erase(m_OpenTasks, task);
    ShowOpenTasks();
}

/// Shows all tasks that aren't done yet, unless an explanation is open.
void StealthTutorial::ShowOpenTasks()
{
    const bool isExplaining = m_FinishedSeries < m_RequestedSeries;
    if (isExplaining)
        return;    // the tasks appear when the explanation is closed
    std::string lines;
    for (const auto& task : m_OpenTasks) {
        if (!lines.empty())
            lines += "\n";
        lines += task;
    }
    if (lines.empty())
        m_LessonPanel->Hide();
    else
        m_LessonPanel->ShowTask(lines);
}
}
