#pragma once

#include "engine/interface/label.h"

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

    void SetBodycountText(int count) const;
    void SetScoreText(int score) const;
    void SetObjectiveText(std::string text) const { m_ObjectiveText->SetText(std::move(text)); }
    /// A banner across the screen; in real seconds, it stays while the game runs slowly.
    void ShowNotifier(Color background, const std::string& text, float seconds, bool noTimeScale);
    void CreatePlayerIndicators() {}
    /// For a moment.
    void ShowGotScoreText(GotScoreType type, int points);
    /// Names the weapon on the ground that can be taken; empty: none.
    void ShowSwitchWeaponButton(const std::string& weaponName) const;

private:
    StartOrder WhenToStart() const override { return StartOrder::Manager; }
    void OnStart() override;
    void OnFrame() override;
    Routine CoHideGotScoreText();

    inline static Ref<InGameUIManager> s_Instance;
    RoutineHandle m_CoHideGotScoreText;
};
