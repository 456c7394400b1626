#pragma once

#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/input_field.h"
#include "engine/interface/joystick.h"
#include "engine/interface/label.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/room/network_component.h"
#include "game/battle/arranged_controls.h"
#include "game/battle/display_texts.h"
#include "game/frame/perk_data.h"
#include "game/kinds/chat.h"
#include "game/kinds/difficulty.h"

#include <deque>
#include <map>

class BorderGlow;
class PlayerIndicator;

/// The battle's display: what the player reads while he fights, and the controls under his fingers. Every part of a battle
/// reports to him through it; `InGameInputManager` reads the controls. Each region has a file of its own.
class InGameUIManager : public NetworkComponent {
public:
    using QuickMessageType = Korvane::Multiplayer::Chat::QuickMessageType;

    static constexpr float FadeSeconds = 0.01f;    // from one motion of a control to the next

    static InGameUIManager& Instance() { return *s_Instance; }
    static bool HasInstance() { return s_Instance != nullptr; }

    // in_game_ui_manager.cpp: the controls. The screen sets them, whoever needs one shows and hides it.
    Ref<SceneObject> m_CharacterControls;    // all of the living soldier's
    Ref<Joystick> m_MovementJoystick, m_FireJoystick, m_GrenadeJoystick;
    Ref<Button> m_MoveLeftButton, m_MoveRightButton, m_LeapingButton, m_SprintButton, m_CrouchButton;
    Ref<Button> m_FireLeftButton, m_FireRightButton, m_FireButton, m_FireGadgetWeaponButton;
    Ref<Button> m_ReloadButton, m_SwapWeaponButton, m_GrenadeButton, m_HealButton, m_UsePerkAbilityButton, m_EmotesButton;
    Ref<Button> m_SwitchWeaponButton, m_InteractButton, m_UnhideButton, m_TakeDownButton;
    ArrangedControls m_ArrangedControls;    // the same ones, where the options decide
    Ref<Label> m_GrenadesText, m_GrenadeJoystickText, m_HealText, m_UsePerkAbilityCountText;
    Ref<Animator> m_UsePerkAbilityCooltimeAnimator, m_EmotesCooltimeAnimator;
    Ref<SceneObject> m_SpectorControls;    // of the fallen, while his friends fight on
    Ref<Button> m_FollowPreviousPlayerButton, m_FollowNextPlayerButton, m_PauseButton;

    void ShowCharacterControls() const { m_CharacterControls->SetActive(true); }
    void HideCharacterControls() const { m_CharacterControls->SetActive(false); }
    void ShowSpectorControls() const { m_SpectorControls->SetActive(true); }
    void HideSpectorControls() const { m_SpectorControls->SetActive(false); }
    void ShowSwitchWeaponButton(const std::string& weaponName) const;
    void HideSwitchWeaponButton() const { m_SwitchWeaponButton->Object().SetActive(false); }
    void ShowInteractButton(const std::string& action) const;
    void HideInteractButton() const { m_InteractButton->Object().SetActive(false); }
    void ShowUnhideButton() const { m_UnhideButton->Object().SetActive(true); }
    void HideUnhideButton() const { m_UnhideButton->Object().SetActive(false); }
    /// False for a perk without an ability, which changes nothing.
    bool SetPerkAbilityButton(Korvane::PerkType perk) const;
    void SetPerkAbilityButtonCount(int count) const { m_UsePerkAbilityCountText->SetText(std::to_string(count)); }
    void DisplayPerkAbilityCooltime(float seconds) const;
    void DisplayEmotesCooltime(float seconds) const;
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
    void SetPerkTextAndLevel(const Korvane::PerkData& perk) const;
    void SetDifficultyText(Korvane::Difficulty difficulty) const;

    // display_notices.cpp: what is to be done
    Ref<Label> m_ObjectiveText, m_NotifierText, m_ETAText;
    Ref<Animator> m_NotifierAnimator;

    /// For everybody, if the master says so. `count` is what is left, or how many there are to reach.
    void SetObjectiveText(ObjectiveTextType type, int count = 0);
    void SetObjectiveTextLocal(ObjectiveTextType type, int count);
    /// A banner that writes its text and goes after this time. In real time, it does so while the game runs slowly.
    void ShowNotifier(Color background, const std::string& text, float seconds, bool noTimeScale);
    void HideNotifier();
    void ShowETAText(const std::string& text) const;
    void ShowETAText(const std::string& text, float seconds);
    void HideETAText() const;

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

    /// Once, when `InGameManager` knows all players.
    void CreatePlayerIndicators();
    void RemovePlayerIndicator(const RoomPlayer& player);
    /// Then the player has his controls back.
    void ShowRespawnIndicator(float respawnTime);
    void HideRespawnIndicator() const { m_RespawnIndicator->SetActive(false); }

    // display_effects.cpp: what covers the screen, or its border
    Ref<BorderGlow> m_BorderEffect;
    Ref<Animator> m_BorderEffectAnimator, m_StunEffectAnimator, m_BlackscreenAnimator;
    Ref<Animator> m_RealityBackupDeviceImpactAnimator, m_TitaniumVestImpactAnimator, m_MetabolicCombatBoosterImpactAnimator;

    void ShowDamageImpact();
    void ShowHealImpact();
    void ShowArmorRepairImpact();
    void ShowRealityBackupDeviceImpact() const;
    void HideRealityBackupDeviceImpact() const;
    void ShowTitaniumVestImpact() const;
    void HideTitaniumVestImpact() const;
    /// Goes by itself.
    void ShowMetabolicCombatBoosterImpact();
    void PlayStunEffect(float seconds);
    void PlayShortStunEffect();
    /// Once, when play begins.
    void BlackscreenFadeOut() const;

    // display_chat.cpp: what the players in a room tell each other. Names and texts may come as they were written.
    Ref<Button> m_OpenChatButton, m_CloseChatButton, m_SendChatMessageButton;
    Ref<SceneObject> m_ChatContainer, m_ChatMessageContainer, m_NewMessageNotifier;
    Ref<ScrollView> m_ChatScrollRect;
    Ref<InputField> m_ChatMessageInputField;
    Ref<Button> m_OpenQuickMessageButton, m_CloseQuickMessageButton;
    Ref<SceneObject> m_QuickMessageContainer;
    Ref<Label> m_QuickMessageCommandText, m_QuickMessageResponseText;
    Ref<Button> m_QuickMessageFollowMeButton, m_QuickMessageHoldHereButton, m_QuickMessageNeedHelpButton, m_QuickMessageMedicButton,
        m_QuickMessageNeedAmmoButton, m_QuickMessageAffirmativeButton, m_QuickMessageNegativeButton, m_QuickMessageThanksButton;
    Ref<Animator> m_QuickMessageAnimator;
    Ref<Label> m_QuickMessageText;

    bool IsChatContainerVisible() const { return m_ChatContainer->IsSelfActive(); }
    bool IsQuickMessageContainerVisible() const { return m_QuickMessageContainer->IsSelfActive(); }
    void ShowChatContainer() const;
    void HideChatContainer() const { m_ChatContainer->SetActive(false); }
    void ShowQuickMessageContainer() const;
    void HideQuickMessageContainer() const { m_QuickMessageContainer->SetActive(false); }
    void ShowNewMessageNotifier(int unreadMessages) const;
    void HideNewMessageNotifier() const { m_NewMessageNotifier->SetActive(false); }
    void CreateChatMessage(const std::string& sender, const std::string& message) const;
    void CreateSystemChatMessage(const std::string& message) const;
    /// On the banner, with its sound. Notices that nobody sent have no sender.
    void DisplayQuickMessage(const std::string& sender, QuickMessageType message);
    /// The text as it stands, without a sound.
    void DisplayDirectQuickMessage(const std::string& text, QuickMessageType kind);
    /// Over the one who said it.
    void DisplayQuickMessageFeedback(const RoomPlayer& player, QuickMessageType message) const;

private:
    struct QueuedScoreInfo {
        GotScoreType ScoreType;
        int Score;
    };

    StartOrder WhenToStart() const override { return StartOrder::Manager; }
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;
    Routine CoSetUp();
    void UpdateControl();
    void PrepareChat() const;

    Routine CoShowNotifier(std::string text, float seconds, bool noTimeScale);
    Routine CoHideETATextAfterTime(float seconds);
    Routine CoDisplayQueuedScores();
    Routine CoRespawn(float respawnTime);
    void ShowBorderEffect(Color color);
    Routine CoPlayStunEffect(float seconds);
    void AddChatLine(std::string text) const;

    /// Plays one motion of a hidden control and hides it again after this time. A running one begins anew.
    void ShowFor(RoutineHandle& running, Ref<Animator> shown, std::string_view state, float seconds);
    Routine CoShowFor(Ref<Animator> shown, std::string_view state, float seconds);

    inline static Ref<InGameUIManager> s_Instance;
    std::deque<QueuedScoreInfo> m_QueuedScoreInfoList;
    std::map<int, Ref<PlayerIndicator>> m_PlayerIndicators;    // by the players' numbers in the room
    RoutineHandle m_CoShowNotifier, m_CoHideETATextAfterTime, m_CoDisplayQueuedScores;
    RoutineHandle m_CoShowBorderEffect, m_CoShowMetabolicCombatBoosterImpact, m_CoPlayStunEffect, m_CoPlayShortStunEffect;
    RoutineHandle m_CoHideQuickMessage;
};
