#pragma once

#include "game/menus/view_base.h"

class Button;
class Label;
namespace Korvane {
class PlayerData;
}

namespace Korvane::View {
/// A popup that stays until the player has said which profile counts: the one on this device, or that of his account.
class DataConflictResolutionView : public ViewBase {
public:
    // Set by the screen.
    Ref<Label> m_InfoText;
    Ref<Button> m_UseLocalDataButton, m_UseCloudDataButton;
    Ref<SceneObject> m_Loading;    // lies over the popup while the cloud works

    /// Shows it, with what is known of both.
    void Ask(const PlayerData& inCloud);

private:
    struct Choice;    // one of the two answers

    void OnInitialized() override;
    void OnShow() override { m_Loading->SetActive(false); }
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme&) override { UpdateInfo(); }
    void UpdateInfo();
    Routine CoChoose(const Choice& choice);

    std::string m_Here, m_InCloud;    // from when they are, and what they hold
    RoutineHandle m_CoChoose;
};
}
