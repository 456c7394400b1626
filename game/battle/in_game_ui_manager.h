#pragma once

#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "engine/room/room_info.h"
#include "game/modes/framework/difficulty.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/perk_data.h"

/// Why points were won; it travels as one byte.
enum class GotScoreType : uint8_t { Killed = 0, MultiKill, Destruction, Brutal, Carnage };

/// The battle's display: what the player reads while he fights.
class InGameUIManager : public Component {
public:
    static InGameUIManager& Instance() { return *s_Instance; }
    static bool HasInstance() { return s_Instance != nullptr; }

    // Set by the screen.
    Ref<Label> m_BodycountText, m_ScoreText, m_GotScoreText, m_ObjectiveText;
    Ref<Label> m_AmmoText, m_GrenadeText, m_HealItemText;
    Ref<SceneObject> m_SwitchWeaponButton;
    Ref<Label> m_SwitchWeaponText;

    Ref<Button> m_PauseButton, m_UsePerkAbilityButton, m_EmotesButton;
    Ref<Label> m_UsePerkAbilityCountText;
    Ref<Image> m_PerkIcon;
    Ref<Label> m_PerkText, m_DifficultyText;
    Ref<SceneObject> m_AbilityList;    // of "AbilityIcon"
    Ref<SceneObject> m_SpectorControls;
    Ref<Button> m_FollowPreviousPlayerButton, m_FollowNextPlayerButton;

    void HideSwitchWeaponButton() const { m_SwitchWeaponButton->SetActive(false); }
    void HideInteractButton() const {}
    void HideUnhideButton() const {}
    void SetPerkAbilityButton(Korvane::PerkType perk) const {}
    void SetPerkAbilityButtonCount(int count) const { m_UsePerkAbilityCountText->SetText(std::to_string(count)); }
    void SetPerkTextAndLevel(const Korvane::PerkData& perk) const;
    void SetDifficultyText(Korvane::Difficulty difficulty) const;
    void HideSpectorControls() const { m_SpectorControls->SetActive(false); }
    void RemovePlayerIndicator(const RoomPlayer& player) {}

    // Chat.
    Ref<Label> m_QuickMessageText;
    Ref<SceneObject> m_ChatContainer, m_QuickMessageContainer;
    Ref<InputField> m_ChatMessageInputField;
    Ref<Button> m_OpenChatButton, m_CloseChatButton, m_SendChatMessageButton, m_OpenQuickMessageButton, m_CloseQuickMessageButton;
    Ref<Button> m_QuickMessageFollowMeButton, m_QuickMessageHoldHereButton, m_QuickMessageNeedHelpButton, m_QuickMessageMedicButton,
        m_QuickMessageNeedAmmoButton, m_QuickMessageAffirmativeButton, m_QuickMessageNegativeButton, m_QuickMessageThanksButton;
    bool IsChatContainerVisible() const { return m_ChatContainer->IsSelfActive(); }
    bool IsQuickMessageContainerVisible() const { return m_QuickMessageContainer->IsSelfActive(); }
    void ShowChatContainer() const { m_ChatContainer->SetActive(true); }
    void HideChatContainer() const { m_ChatContainer->SetActive(false); }
    void ShowQuickMessageContainer() const { m_QuickMessageContainer->SetActive(true); }
    void HideQuickMessageContainer() const { m_QuickMessageContainer->SetActive(false); }
    void ShowNewMessageNotifier(int unreadMessages) {}
    void CreateChatMessage(const std::string& sender, const std::string& message) {}
    void CreateSystemChatMessage(const std::string& message) {}
    void DisplayQuickMessage(const std::string& sender, Korvane::Multiplayer::Chat::QuickMessageType message);
    void DisplayDirectQuickMessage(const std::string& message, Korvane::Multiplayer::Chat::QuickMessageType kind) { m_QuickMessageText->SetText(message); }
    void DisplayQuickMessageFeedback(const RoomPlayer& player, Korvane::Multiplayer::Chat::QuickMessageType message) {}

    void SetBodycountText(int count) const;
    void SetScoreText(int score) const;
    void SetObjectiveText(std::string text) const { m_ObjectiveText->SetText(std::move(text)); }
    /// For a moment.
    void ShowGotScoreText(GotScoreType type, int points);
    /// Names the weapon on the ground that can be taken; empty: none.
    void ShowSwitchWeaponButton(const std::string& weaponName) const;

private:
    StartOrder WhenToStart() const override { return StartOrder::Manager; }
    void OnCreate() override;
    void OnFrame() override;
    Routine CoHideGotScoreText();

    inline static Ref<InGameUIManager> s_Instance;
    RoutineHandle m_CoHideGotScoreText;
};
