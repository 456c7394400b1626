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
constexpr float FirstLessonSeconds = 0.5f, PauseSeconds = 2, GuardHealth = 25;

const auto& Texts() { return LanguageManager::Data().StealthTutorial; }
}

PlayerKit StealthTutorial::DescribePlayer() const
{
    auto kit = LessonMode::DescribePlayer();
    kit.Carry(Equipment::Weapon_M4A1, Equipment::Weapon_USP);
    kit.Loadout.Equipment.primaryWeaponGadget1 = kit.Loadout.Equipment.secondaryWeaponGadget1 = Equipment::WeaponGadget_Silencer;
    return kit;
}

void StealthTutorial::OnGameStart()
{
    LessonMode::OnGameStart();
    InGameInputManager::Instance().DisableFire();
    m_IsDead.resize(m_GuardPosts.size());
    for (size_t i = 0; i < m_GuardPosts.size(); ++i)
        SpawnGuard(i);
    m_Lessons = {Start(CoIntroduce()), Start(CoTeachGuards()), Start(CoTeachTakedown()), Start(CoTeachCameras())};
    Start(CoFinish());
}

void StealthTutorial::OnUpdate()
{
    LessonMode::OnUpdate();
    for (const auto& enemy : StealthEnemies())
        enemy->m_LooksAway = IsReading();
}

/// The guards who are lessons, the switch, the exit.
std::optional<Vec2> StealthTutorial::GetObjective(Vec2) const
{
    for (size_t lesson = 0; lesson < 2; ++lesson) {
        if (!m_IsDead[lesson])
            return m_GuardPosts[lesson]->Object().Position();
    }
    const auto cameraSwitch = Scenes::Find<Interaction::DisableCCTVsInteraction>();
    return cameraSwitch && !AreCamerasSwitchedOff() ? cameraSwitch->Object().Position() : m_EscapeTrigger->Position();
}

void StealthTutorial::SpawnGuard(size_t post)
{
    auto& guard =
        SpawnStealthEnemy(DescribeGuard(m_GuardPosts[post]->Object().Position(), Equipment::Weapon_M4A1, Equipment::Hat_Cap, GuardHealth));
    guard.TakePost(*m_GuardPosts[post]);
    WhenDead(guard, *this, [this, post] { m_IsDead[post] = true; });
}

// The lessons.

Routine StealthTutorial::CoIntroduce()
{
    co_await Seconds(FirstLessonSeconds);
    co_await CoExplain({Texts().StealthInfo});
}

Routine StealthTutorial::CoTeachGuards()
{
    co_await CoWalkTo(m_LessonPlaces.at(0));
    co_await CoExplain({Texts().GuardInfo1, Texts().GuardInfo2});
    InGameInputManager::Instance().EnableFire();
    co_await CoInstruct(Texts().FirstKillInstruction, [this] { return m_IsDead[0]; });
    co_await Seconds(PauseSeconds);
    co_await CoExplain({Texts().HidingSpotsInfo});
}

Routine StealthTutorial::CoTeachTakedown()
{
    co_await CoWalkTo(m_LessonPlaces.at(1));
    co_await CoExplain({Texts().StealthTakedownInfo});
    co_await CoInstruct(Texts().StealthKillInstruction, [this] { return m_IsDead[1]; });
}

Routine StealthTutorial::CoTeachCameras()
{
    co_await CoWalkTo(m_LessonPlaces.at(2));
    co_await CoExplain({Texts().CCTVInfo1, Texts().CCTVInfo2, Texts().CCTVInfo3});
    co_await CoInstruct(Texts().DisableCCTVInstruction, [this] {
        return AreCamerasSwitchedOff() || m_StealthStatus == StealthStatus::Loud;    // the alarm takes the switch away
    });
    co_await Seconds(PauseSeconds);
    co_await CoExplain({Texts().LoudInfo1, Texts().LoudInfo2, Texts().LoudInfo3, Texts().StealthRewardInfo});
    co_await CoInstruct(Texts().FinishTutorialInstruction, [this] { return HasReached(*m_EscapeTrigger); });
}

/// Whatever he has learned until then.
Routine StealthTutorial::CoFinish()
{
    co_await CoWalkTo(m_EscapeTrigger);
    for (auto& lesson : m_Lessons)
        lesson.Stop();
    m_LessonPanel->Hide();
    GameClear();
}

// What they show. They share one panel.

Routine StealthTutorial::CoExplain(std::vector<std::string> texts)
{
    const int earlier = m_ExplanationsBegun;
    ++m_ExplanationsBegun;
    co_await Until([this, earlier] { return m_ExplanationsRead == earlier; });
    for (const auto& text : texts)
        co_await m_LessonPanel->CoInform(text);
    ++m_ExplanationsRead;
    ShowInstructions();
}

Routine StealthTutorial::CoInstruct(std::string instruction, std::function<bool()> isDone)
{
    if (isDone())
        co_return;
    m_Instructions.push_back(instruction);
    ShowInstructions();
    co_await Until(isDone);
    std::erase(m_Instructions, instruction);
    ShowInstructions();
}

void StealthTutorial::ShowInstructions()
{
    if (m_ExplanationsRead < m_ExplanationsBegun)
        return;    // shown again when the player has read them all
    std::string lines;
    for (const auto& instruction : m_Instructions)
        lines += (lines.empty() ? "" : "\n") + instruction;
    if (lines.empty())
        m_LessonPanel->Hide();
    else
        m_LessonPanel->Instruct(lines);
}
}
