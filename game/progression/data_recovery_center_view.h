#pragma once

#include "game/frame/data_restoration.h"
#include "game/menus/view_base.h"

#include <array>

class Button;
class InputField;
class Label;

namespace Korvane::View {
/// Keeps a snapshot of the profile in the cloud, and gives back lost progress to whoever has a ticket from support.
class DataRecoveryCenterView : public ViewBase {
public:
    /// One of them is shown at a time.
    enum class Step : uint8_t { Main, Restoration /* the ticket is entered */, Reviewing, Rejected, Confirmed, Completed };

    // Set by the screen.
    std::array<Ref<SceneObject>, 6> m_Panels;    // by `Step`
    Ref<SceneObject> m_LoadingSnapshot;
    Ref<Button> m_CreateSnapshotButton, m_RestorationButton;
    Ref<Label> m_SnapshotText, m_RejectionText;
    Ref<InputField> m_TicketField;
    Ref<Button> m_SubmitButton, m_RestoreButton;

    /// From the main menu. It needs a signed-in player who shares his e-mail address.
    void CheckAvailability();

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
    Routine CoSendSnapshot(std::string ticket);
    void ShowRejection(DataRestoration::DataRestorationRejectedReason reason);
    void ProceedRestoration();
    Routine CoSendRestorationCompleted();

    Step m_Step = Step::Main;
    std::optional<PlayerData> m_Snapshot;
    std::string m_Ticket;    // of the restoration that waits for the player's word
    DataRestoration::DataRestorationData m_RestorationData;
    RoutineHandle m_CoLoading, m_CoValidating;
};
}
