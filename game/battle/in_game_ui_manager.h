#pragma once

#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/joystick.h"
#include "engine/interface/label.h"
#include "engine/interface/slider.h"
#include "engine/room/network_component.h"
#include "game/battle/display_texts.h"
#include "game/battle/hideable_controls.h"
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

/// The display of a battle: texts and indicators, and the controls, which `InGameInputManager` reads. The functions are spread over several
/// source files, which the comments below name. `DisplayNotices` shows the objectives.
class InGameUIManager : public SceneManager<InGameUIManager, NetworkComponent> {
public:
    using QuickMessageType = Multiplayer::Chat::QuickMessageType;

    // Other components of the same object.
    DisplayChat& Chat() const;
    DisplayEffects& Effects() const;

    // The controls. `content/screens` sets these members. The functions of this section are defined in in_game_ui_manager.cpp.
    Ref<SceneObject> m_CharacterControls;    // the parent of all controls for a living player
    Ref<Joystick> m_MovementJoystick, m_FireJoystick, m_GrenadeJoystick;
    Ref<Button> m_MoveLeftButton, m_MoveRightButton, m_LeapingButton, m_SprintButton, m_CrouchButton;
    Ref<Button> m_FireLeftButton, m_FireRightButton, m_FireButton, m_FireGadgetWeaponButton;
    Ref<Button> m_ReloadButton, m_SwapWeaponButton, m_GrenadeButton, m_HealButton, m_UsePerkAbilityButton, m_EmotesButton;
    Ref<Button> m_SwitchWeaponButton, m_InteractButton, m_UnhideButton, m_TakeDownButton;
    HideableControls m_HideableControls;    // those of the controls above that depend on the player's options
    Ref<Label> m_GrenadesText, m_GrenadeJoystickText, m_HealText, m_UsePerkAbilityCountText;
    Ref<Animator> m_UsePerkAbilityCooldownAnimator, m_EmotesCooldownAnimator;
    Ref<SceneObject> m_SpectatorControls;    // the parent of the controls for a dead player who watches other players
    Ref<Button> m_FollowPreviousPlayerButton, m_FollowNextPlayerButton, m_PauseButton, m_OpenChatButton;
    Ref<Animator> m_BlackscreenAnimator;

    void ShowCharacterControls() const { m_CharacterControls->SetActive(true); }
    void HideCharacterControls() const { m_CharacterControls->SetActive(false); }
    void ShowSpectatorControls() const { m_SpectatorControls->SetActive(true); }
    void HideSpectatorControls() const { m_SpectatorControls->SetActive(false); }
    /// Removes the black screen at the beginning of the battle.
    void BlackscreenFadeOut() const;
    void ShowSwitchWeaponButton(const std::string& weaponName) const;
    void HideSwitchWeaponButton() const { m_SwitchWeaponButton->Object().SetActive(false); }
    void ShowInteractButton(const std::string& action) const;
    void HideInteractButton() const { m_InteractButton->Object().SetActive(false); }
    void ShowUnhideButton() const { m_UnhideButton->Object().SetActive(true); }
    void HideUnhideButton() const { m_UnhideButton->Object().SetActive(false); }
    /// Sets up the button for the ability of this perk. Returns false if the perk has no ability. Don't call it for a player with a shield
    /// other than the stun shield, which is the only one with an ability.
    bool SetPerkAbilityButton(PerkType perk) const;
    void SetPerkAbilityButtonCount(int count) const { m_UsePerkAbilityCountText->SetText(std::to_string(count)); }
    void DisplayPerkAbilityCooldown(float seconds) const;
    void DisplayEmotesCooldown(float seconds) const;
    void SetGrenadeText(int count) const;
    void SetHealItemText(int count) const { m_HealText->SetText(std::to_string(count)); }

    // The texts and indicators in the corners. `content/screens` sets these members. The functions are in in_game_ui_manager.cpp, too.
    Ref<Label> m_BodycountText, m_ScoreText, m_AmmoText;
    Ref<Image> m_PerkIcon;
    Ref<Label> m_PerkText, m_DifficultyText;
    Ref<SceneObject> m_AbilityList;    // the parent of the icons for bought abilities
    Ref<SceneObject> m_LeftSentryGunIndicator, m_RightSentryGunIndicator;
    Ref<Slider> m_LeftSentryGunHPSlider, m_RightSentryGunHPSlider;

    void SetBodycountText(int bodycount) const;
    void SetScoreText(int score) const;
    void SetPerkTextAndLevel(const PerkData& perk) const;
    void SetDifficultyText(Difficulty difficulty) const;

    // Earned points. The function of this section is defined in display_scores.cpp.
    Ref<Label> m_GotScoreText;
    Ref<Animator> m_GotScoreTextAnimator;

    /// Shows a reason and the points earned: on all machines if the master calls this, otherwise only on this one.
    void ShowGotScoreText(GotScoreType type, int score);

    // Indicators for the other players, and the countdown until the local player respawns. The functions of this section are defined in
    // display_players.cpp.
    Ref<SceneObject> m_PlayerIndicatorContainer;
    Ref<SceneObject> m_RespawnIndicator;
    Ref<Slider> m_RespawnSlider;
    Ref<Label> m_RespawnText;

    /// Creates the missing indicators for the other players whose characters `InGameManager` has registered.
    void CreatePlayerIndicators();
    void RemovePlayerIndicator(const RoomPlayer& player);
    /// Shows the countdown. At its end, the controls for a living player come back.
    void ShowRespawnIndicator(float respawnTime);
    void HideRespawnIndicator() const { m_RespawnIndicator->SetActive(false); }
    /// Shows the message above the indicator of the player who sent it.
    void DisplayQuickMessageFeedback(const RoomPlayer& player, QuickMessageType message) const;

private:
    struct QueuedScoreInfo {
        GotScoreType ScoreType;
        int Score;
    };

    StartOrder GetStartOrder() const override { return StartOrder::Manager; }
    void OnSetUp() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void UpdateControl();

    Routine CoDisplayQueuedScores();
    Routine CoShowRespawnCountdown(float respawnTime);

    std::deque<QueuedScoreInfo> m_QueuedScoreInfoList;
    std::map<int, Ref<PlayerIndicator>> m_PlayerIndicators;    // the keys are the players' numbers in the room
    RoutineHandle m_CoDisplayQueuedScores;
};
}
