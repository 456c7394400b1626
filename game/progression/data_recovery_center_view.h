#pragma once

#include "game/frame/data_restoration.h"
#include "game/menus/view_base.h"

#include <array>

class Button;
class InputField;
class Label;

namespace Korvane::View {
/// Keeps a snapshot of the profile in the cloud, and restores lost progress for players who have a ticket from the support team.
class DataRecoveryCenterView : public ViewBase {
public:
    /// The steps of a restoration. Each has a panel of its own; the player enters the ticket in the step `Restoration`.
    enum class Step : uint8_t { Main, Restoration, Reviewing, Rejected, Confirmed, Completed };

    // Set in `content/screens`.
    std::array<Ref<SceneObject>, 6> m_Panels;    // one for each `Step`
    Ref<SceneObject> m_LoadingSnapshot;
    Ref<Button> m_CreateSnapshotButton, m_RestorationButton;
    Ref<Label> m_SnapshotText, m_RejectionText;
    Ref<InputField> m_TicketField;
    Ref<Button> m_SubmitButton, m_RestoreProfileButton;

    /// Opens this view. If the player isn't signed in, shows an error instead. If the email address is required, but not shared yet, asks
    /// for it first.
    void TryOpen();

private:
    void OnInitialized() override;
    void OnShow() override;
    void OnEscaped() override;
    void OnLanguageChanged(const LanguageScheme&) override { UpdateSnapshotText(); }
    Routine CoAskForEmail();

    void ShowStep(Step step);
    void UpdateSnapshotText();
    Routine CoLoadSnapshot();
    Routine CoCreateSnapshot();

    void GoToRestorationPanel();
    void HandleRestorationSubmit();
    Routine CoSendRestorationTicket(std::string ticket);
    void SetWaiting(bool isWaiting);
    Routine CoHandleRestoration(DataRestoration::HttpDataRestorationResponse restoration, std::string ticket);
    void PrepareRestoration(const std::string& data, const std::string& ticket);
    Routine CoSendSnapshot(std::string ticket);
    void ShowRejection(DataRestoration::DataRestorationRejectedReason reason);
    void ProceedRestoration();
    Routine CoSendRestorationCompleted();

    Step m_Step = Step::Main;
    std::optional<PlayerData> m_Snapshot;
    std::string m_Ticket;    // only set in the step `Confirmed`: the ticket to close after the restoration
    DataRestoration::DataRestorationData m_RestorationData;
    RoutineHandle m_CoLoading, m_CoRequest;
};
}
