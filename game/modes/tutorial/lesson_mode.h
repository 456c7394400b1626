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
/// What all tutorials share. They are played alone, with what they hand out: nothing that the player has earned counts.
template <class Mode>
class LessonMode : public Mode {
public:
    Ref<LessonPanel> m_LessonPanel;    // set by the scene

    /// The weapons are those of the lesson.
    PlayerKit DescribePlayer() const override
    {
        auto kit = PlayerKit::OfProfile(Merits::StayAtHome);
        auto& worn = kit.Loadout;
        worn.CharacterGadget1 = worn.CharacterGadget2 = worn.CharacterGadget3 = worn.CharacterGadget4 = {};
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
        DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::ClearTutorial, 0);
        auto& display = InGameUIManager::Instance();
        for (const auto& text : {display.m_DifficultyText, display.m_BodycountText})    // and the score beside it: nothing counts here
            text->Object().Parent()->SetActive(false);
        InGameManager::Instance().OnGamePause().Add(this, [this] { m_LessonPanel->m_Canvas->SetActive(false); });
        InGameManager::Instance().OnGameResume().Add(this, [this] {
            m_LessonPanel->m_Canvas->SetActive(true);
            m_LessonPanel->PointAnew();
        });
    }

    /// Whoever reads slowly isn't shot meanwhile. Whoever walks on has read enough.
    void OnUpdate() override
    {
        Mode::OnUpdate();
        constexpr float OneFrame = 0.1f;    // seconds, at least
        constexpr float LongestWalk = 6;    // units
        const float place = PlayerPlace();
        if (IsReading())
            PlayerController::Instance()->SetInvulnerable(OneFrame);
        if (!m_LessonPanel->ShouldHandleEscape())
            m_ReadsAt = place;
        else if (std::abs(place - m_ReadsAt) > LongestWalk)
            m_LessonPanel->Close();
    }
    /// He stands before an open lesson.
    bool IsReading() const { return m_LessonPanel->IsInforming() && PlayerController::Instance()->Movement() == 0; }

    bool HasReached(const SceneObject& place) const { return PlayerPlace() >= place.Position().x; }
    Routine CoWalkTo(Ref<SceneObject> place)
    {
        co_await Until([this, place] { return HasReached(*place); });
    }

private:
    /// The x position of the player, or of the hiding place that he is in.
    float PlayerPlace() const { return this->GetPlaceOf(*PlayerController::Instance()).x; }

    float m_ReadsAt = 0;    // where he stood when he could close the lesson

    /// He begins again, as often as it takes.
    void HandlePlayerDead()
    {
        constexpr float ReloadSceneSeconds = 3;
        if (this->IsGameOver())
            return;    // he has learned it all
        this->StopAll();
        m_LessonPanel->Instruct(LanguageManager::Data().tutorial.startsOver);
        this->CallLater(ReloadSceneSeconds, [this] { SceneLoader::LoadScene(GlobalData::GetSceneNameByGameMode(this->GameMode())); });
    }
};
}
