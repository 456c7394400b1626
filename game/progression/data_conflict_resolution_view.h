#pragma once

#include "game/menus/view_base.h"

class Button;
class Label;
namespace Korvane {
class PlayerData;
}

namespace Korvane::View {
/// A popup that asks which profile to keep: the one on this device or the one in the cloud. It can't be closed without an answer.
class DataConflictResolutionView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Label> m_InfoText;
    Ref<Button> m_UseLocalDataButton, m_UseCloudDataButton;
    Ref<SceneObject> m_Loading;    // covers the popup while the answer is carried out

    /// Shows the popup, with a summary of both profiles.
    void Ask(const PlayerData& cloudProfile);

private:
    struct Choice;

    void OnInitialized() override;
    void OnShow() override { m_Loading->SetActive(false); }
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme&) override { UpdateInfo(); }
    void UpdateInfo();
    Routine CoChoose(const Choice& choice);

    std::string m_LocalSummary, m_CloudSummary;    // the date and the money of each profile
    RoutineHandle m_CoChoose;
};
}
