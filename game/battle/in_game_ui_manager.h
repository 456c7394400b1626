#pragma once

#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/joystick.h"
#include "engine/interface/label.h"
#include "engine/interface/slider.h"
#include "engine/room/network_component.h"
#include "game/battle/arranged_controls.h"
#include "game/battle/display_texts.h"
#include "game/frame/perk_data.h"
#include "game/frame/singletons.h"
#include "game/kinds/chat.h"
#include "game/kinds/difficulty.h"

#include <deque>
#include <map>

class Animator;
namespace Korvane {
class DisplayChat;
class DisplayEffects;
class PlayerIndicator;

/// The battle's display: what the player reads while he fights, and the controls under his fingers, which `InGameInputManager`
/// reads. Each region has a file of its own. What is to be done is told through `DisplayNotices`.
class InGameUIManager : public SceneManager<InGameUIManager, NetworkComponent> {
public:
    using QuickMessageType = Multiplayer::Chat::QuickMessageType;

    static constexpr float FadeSeconds = 0.01f;    // from one motion of a control to the next

    // On the same object, each with its controls.
    DisplayChat& Chat() const;
    DisplayEffects& Effects() const;

    // in_game_ui_manager.cpp: the controls. The screen sets them, whoever needs one shows and hides it.
    Ref<SceneObject> m_CharacterControls;    // all of the living soldier's
    Ref<Joystick> m_MovementJoystick, m_FireJoystick, m_GrenadeJoystick;
    Ref<Button> m_MoveLeftButton, m_MoveRightButton, m_LeapingButton, m_SprintButton, m_CrouchButton;
    Ref<Button> m_FireLeftButton, m_FireRightButton, m_FireButton, m_FireGadgetWeaponButton;
    Ref<Button> m_ReloadButton, m_SwapWeaponButton, m_GrenadeButton, m_HealButton, m_UsePerkAbilityButton, m_EmotesButton;
    Ref<Button> m_SwitchWeaponButton, m_InteractButton, m_UnhideButton, m_TakeDownButton;
    ArrangedControls m_ArrangedControls;    // the same ones, where the options decide
    Ref<Label> m_GrenadesText, m_GrenadeJoystickText, m_HealText, m_UsePerkAbilityCountText;
    Ref<Animator> m_UsePerkAbilityCooldownAnimator, m_EmotesCooldownAnimator;
    Ref<SceneObject> m_SpectatorControls;    // of the fallen, while his friends fight on
    Ref<Button> m_FollowPreviousPlayerButton, m_FollowNextPlayerButton, m_PauseButton, m_OpenChatButton;
    Ref<Animator> m_BlackscreenAnimator;

    void ShowCharacterControls() const { m_CharacterControls->SetActive(true); }
    void HideCharacterControls() const { m_CharacterControls->SetActive(false); }
    void ShowSpectatorControls() const { m_SpectatorControls->SetActive(true); }
    void HideSpectatorControls() const { m_SpectatorControls->SetActive(false); }
    /// Once, when play begins.
    void BlackscreenFadeOut() const;
    void ShowSwitchWeaponButton(const std::string& weaponName) const;
    void HideSwitchWeaponButton() const { m_SwitchWeaponButton->Object().SetActive(false); }
    void ShowInteractButton(const std::string& action) const;
    void HideInteractButton() const { m_InteractButton->Object().SetActive(false); }
    void ShowUnhideButton() const { m_UnhideButton->Object().SetActive(true); }
    void HideUnhideButton() const { m_UnhideButton->Object().SetActive(false); }
    /// False for a perk without an ability, which changes nothing.
    bool SetPerkAbilityButton(PerkType perk) const;
    void SetPerkAbilityButtonCount(int count) const { m_UsePerkAbilityCountText->SetText(std::to_string(count)); }
    void DisplayPerkAbilityCooldown(float seconds) const;
    void DisplayEmotesCooldown(float seconds) const;
    void SetGrenadeText(int count) const;
    void SetHealItemText(int count) const { m_HealText->SetText(std::to_string(count)); }

    // The same file: the corners.
    Ref<Label> m_BodycountText, m_ScoreText, m_AmmoText;
    Ref<Image> m_PerkIcon;
    Ref<Label> m_PerkText, m_DifficultyText;
    Ref<SceneObject> m_AbilityList;    // of "AbilityIcon"
    Ref<SceneObject> m_LeftSentryGunIndicator, m_RightSentryGunIndicator;
    Ref<Slider> m_LeftSentryGunHPSlider, m_RightSentryGunHPSlider;

    void SetBodycountText(int bodycount) const;
    void SetScoreText(int score) const;
    void SetPerkTextAndLevel(const PerkData& perk) const;
    void SetDifficultyText(Difficulty difficulty) const;

    // display_scores.cpp: points, as they come
    Ref<Label> m_GotScoreText;
    Ref<Animator> m_GotScoreTextAnimator;

    /// For everybody, if the master says so.
    void ShowGotScoreText(GotScoreType type, int score);

    // display_players.cpp: the others in the room, and the way back from the dead
    Ref<SceneObject> m_PlayerIndicatorContainer;
    Ref<SceneObject> m_RespawnIndicator;
    Ref<Slider> m_RespawnSlider;
    Ref<Label> m_RespawnText;

    /// For whomever `InGameManager` knows by now.
    void CreatePlayerIndicators();
    void RemovePlayerIndicator(const RoomPlayer& player);
    /// Then the player has his controls back.
    void ShowRespawnIndicator(float respawnTime);
    void HideRespawnIndicator() const { m_RespawnIndicator->SetActive(false); }
    /// Over the one who said it.
    void DisplayQuickMessageFeedback(const RoomPlayer& player, QuickMessageType message) const;

private:
    struct QueuedScoreInfo {
        GotScoreType ScoreType;
        int Score;
    };

    StartOrder WhenToStart() const override { return StartOrder::Manager; }
    void OnSetUp() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void UpdateControl();

    Routine CoDisplayQueuedScores();
    Routine CoRespawn(float respawnTime);

    std::deque<QueuedScoreInfo> m_QueuedScoreInfoList;
    std::map<int, Ref<PlayerIndicator>> m_PlayerIndicators;    // by the players' numbers in the room
    RoutineHandle m_CoDisplayQueuedScores;
};
}
