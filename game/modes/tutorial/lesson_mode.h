#pragma once

#include "game/battle/display_notices.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/scene_loader.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/tutorial/lesson_panel.h"
#include "game/player/player_controller.h"

namespace Korvane {
/// Base class of the tutorials; `Mode` is the base class of the game mode that a tutorial teaches. Tutorials are for one player. They give
/// the player fixed weapons, and the bonuses of the profile don't count.
template <class Mode>
class LessonMode : public Mode {
public:
    Ref<LessonPanel> m_LessonPanel;    // set by the scene

    /// Returns a kit without bonuses, armor and grenades. The tutorials set the weapons.
    PlayerKit DescribePlayer() const override
    {
        auto kit = PlayerKit::OfProfile(ProfileBonuses::Ignored);
        auto& loadout = kit.Loadout;
        loadout.CharacterGadget1 = loadout.CharacterGadget2 = loadout.CharacterGadget3 = loadout.CharacterGadget4 = {};
        kit.Health = kit.MaxArmor = 100;
        kit.Armor = 0;
        kit.StartingGrenades = 0;
        return kit;
    }

protected:
    using Mode::Mode;
    void OnAwake() override
    {
        Mode::OnAwake();
        GlobalData::Difficulty = Difficulty::Easy;
    }

    void OnGameStart() override
    {
        Mode::OnGameStart();
        WhenDead(*PlayerController::Instance(), *this, [this] { HandlePlayerDead(); });
        DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::ClearTutorial);
        auto& display = InGameUIManager::Instance();
        for (const auto& text : {display.m_DifficultyText, display.m_BodycountText})
            text->Object().Parent()->SetActive(false);    // hides the score, too, which has the same parent
        InGameManager::Instance().OnGamePause().Add(this, [this] { m_LessonPanel->m_Canvas->SetActive(false); });
        InGameManager::Instance().OnGameResume().Add(this, [this] {
            m_LessonPanel->m_Canvas->SetActive(true);
            m_LessonPanel->UpdateMarkedControls();
        });
    }

    /// Protects the player while he reads an explanation, and closes it when he walks away.
    void OnUpdate() override
    {
        Mode::OnUpdate();
        constexpr float InvulnerableSeconds = 0.1f;    // must be longer than a frame
        constexpr float MaxWalk = 6;                   // units
        const float playerX = GetPlayerX();
        if (IsReading())
            PlayerController::Instance()->SetInvulnerable(InvulnerableSeconds);
        const bool canClose = m_LessonPanel->ShouldHandleEscape();
        if (!canClose)
            m_WalkStartX = playerX;
        else if (std::abs(playerX - m_WalkStartX) > MaxWalk)
            m_LessonPanel->Close();
    }
    /// Whether an explanation is open and the player stands still.
    bool IsReading() const { return m_LessonPanel->IsExplaining() && PlayerController::Instance()->Movement() == 0; }

    /// Whether the player is at `place` or farther to the right.
    bool HasReached(const SceneObject& place) const { return GetPlayerX() >= place.Position().x; }
    Routine CoAwaitArrival(Ref<SceneObject> place)
    {
        co_await Until([this, place] { return HasReached(*place); });
    }

private:
    /// Returns the x position of the player, or of the hiding place that he is in.
    float GetPlayerX() const { return this->GetPositionOrHidingPlace(*PlayerController::Instance()).x; }

    /// The x position at which the player stood when the close button of the open explanation was enabled. `OnUpdate` closes the
    /// explanation when the player has walked away from there.
    float m_WalkStartX = 0;

    /// Restarts the tutorial after a moment.
    void HandlePlayerDead()
    {
        constexpr float ReloadSceneSeconds = 3;
        if (this->IsGameOver())
            return;    // the tutorial is completed already
        this->StopAll();
        m_LessonPanel->ShowTask(LanguageManager::Data().tutorial.startsOver);
        this->CallLater(ReloadSceneSeconds, [this] { SceneLoader::LoadScene(GlobalData::GetSceneNameByGameMode(this->GameMode())); });
    }
};
}
