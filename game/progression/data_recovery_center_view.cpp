#include "game/progression/data_recovery_center_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/input_field.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/cloud_data_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/http_requests.h"
#include "game/frame/language_manager.h"
#include "game/frame/platform_settings.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/social_manager.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
namespace {
using namespace DataRestoration;
using Texts = decltype(LanguageScheme::DataRecoveryView);

constexpr float ValidationDelay = 5;    // seconds; makes it slow to try out many tickets

// HTTP status codes.
constexpr int StatusOK = 200, StatusBadRequest = 400, StatusUnauthorized = 401;

const Texts& ViewTexts() { return LanguageManager::Data().DataRecoveryView; }

void ShowErrorMessage(const std::string& message)
{
    Dialog::Alert(message);
    AudioManager::PlayErrorSound();
}

/// Returns the text for a snapshot that the service hasn't accepted.
const std::string& GetSnapshotFailureText(int status)
{
    // In answer to a snapshot, `StatusBadRequest` means that the service refuses the player.
    const bool isPlayerRefused = status == StatusBadRequest;
    return HttpRequests::GetFailureText(isPlayerRefused ? StatusUnauthorized : status);
}

const std::string& GetRejectedReasonText(DataRestorationRejectedReason reason)
{
    using enum DataRestorationRejectedReason;
    const auto& texts = ViewTexts();
    switch (reason) {
    case None: return texts.ReasonNone;
    case NoSnapshot: return texts.ReasonNoSnapshot;
    case InvalidSnapshot: return texts.ReasonInvalidSnapshot;
    case Unrecoverable: return texts.ReasonUnrecoverable;
    case Others: return texts.ReasonOthers;
    case Expired: return texts.ReasonExpired;
    case InvalidDevice: return texts.ReasonInvalidDevice;          // this device may not restore any data
    case DeviceNotMatched: return texts.ReasonDeviceNotMatched;    // the ticket belongs to another device
    }
    return texts.ReasonUnknown;
}
}

void DataRecoveryCenterView::OnInitialized()
{
    m_CreateSnapshotButton->OnClick().Add(this, [this] {
        AudioManager::PlayClickSound();
        m_CoLoading.Stop();    // otherwise a slow answer could bring back the previous snapshot
        m_CoLoading = Start(CoCreateSnapshot());
    });
    m_RestorationButton->OnClick().Add(this, &DataRecoveryCenterView::GoToRestorationPanel);
    m_SubmitButton->OnClick().Add(this, &DataRecoveryCenterView::HandleRestorationSubmit);
    m_TicketField->OnSubmit().Add(this, [this](const std::string&) { HandleRestorationSubmit(); });
    m_RestoreProfileButton->OnClick().Add(this, &DataRecoveryCenterView::ProceedRestoration);
}

/// Opens this view. If the player isn't signed in, shows an error instead. If the email address is required, but not shared yet, asks for
/// it first.
void DataRecoveryCenterView::TryOpen()
{
    if (!SocialManager::Authenticated()) {
        ShowErrorMessage(LanguageManager::Data().DataRecovery.AuthRequireGoogle);
        return;
    }
    const bool needsPermission = PlatformSettings::DataRestorationEmailAccessRequired && !SocialManager::HasEmailPermission();
    if (needsPermission) {
        AudioManager::PlayErrorSound();
        Start(CoAskForEmail());
        return;
    }
    AudioManager::PlayClickSound();
    ViewManager::SwitchView(*this);
}

/// Asks the player to share the email address, then opens this view.
Routine DataRecoveryCenterView::CoAskForEmail()
{
    const auto& texts = LanguageManager::Data().mainView;
    const bool isGranted = co_await Dialog::Confirm({texts.DataRecoveryCenterEmailAccessRequired, texts.Grant, texts.Refuse});
    if (!isGranted) {
        ShowErrorMessage(texts.DataRecoveryCenterEmailAccessRefused);
        co_return;
    }
    const std::string error = co_await SocialManager::RequestEmailPermission();
    if (!error.empty()) {
        ShowErrorMessage(FormatText("{0}\n({1})", texts.FailedToGrantPermission, error));
        co_return;
    }
    AudioManager::PlayClickSound();
    ViewManager::SwitchView(*this);
}

void DataRecoveryCenterView::OnShow()
{
    ShowStep(Step::Main);
    m_CoLoading.Stop();
    m_CoLoading = Start(CoLoadSnapshot());
}

void DataRecoveryCenterView::OnEscaped()
{
    if (m_CoRequest.IsRunning()) {    // the player has to wait for the answer of the service
        AudioManager::PlayErrorSound();
    } else if (m_Step == Step::Main) {
        ViewBase::OnEscaped();
    } else {
        AudioManager::PlayClickSound();
        ShowStep(Step::Main);
    }
}

void DataRecoveryCenterView::ShowStep(Step step)
{
    m_Step = step;
    if (step != Step::Confirmed)
        m_Ticket.clear();                           // only needed while a confirmed restoration waits for the player
    for (size_t i = 0; i < m_Panels.size(); ++i)    // one panel for each step, in the order of `Step`
        m_Panels[i]->SetActive(i == static_cast<size_t>(step));
    UpdateSnapshotText();
}

void DataRecoveryCenterView::UpdateSnapshotText()
{
    m_SnapshotText->SetText(m_Snapshot ? FormatText("<color=#00A1FF>{0}</color>", ViewTexts().SnapshotFound)
                                       : FormatText("<color=#FF000F>{0}</color>", ViewTexts().NoSnapshotFound));
}

Routine DataRecoveryCenterView::CoLoadSnapshot()
{
    m_LoadingSnapshot->SetActive(true);
    auto snapshot = co_await CloudDataManager::LoadSnapshot();
    if (!snapshot.WasRead)
        AudioManager::PlayErrorSound();
    m_Snapshot = std::move(snapshot.Data);    // null if there is none or it couldn't be read
    UpdateSnapshotText();
    m_LoadingSnapshot->SetActive(false);
}

Routine DataRecoveryCenterView::CoCreateSnapshot()
{
    m_LoadingSnapshot->SetActive(true);
    const bool isCreated = co_await CloudDataManager::CreateSnapshot();
    if (isCreated) {
        Dialog::Alert(ViewTexts().SnapshotCreated);
        co_await CoLoadSnapshot();    // shows the new snapshot, and hides `m_LoadingSnapshot`
    } else {
        ShowErrorMessage(ViewTexts().FailedToCreateSnapshot);
        m_LoadingSnapshot->SetActive(false);
    }
}

// Restoring lost progress: the player enters the ticket from the support team, and the service checks it.

void DataRecoveryCenterView::GoToRestorationPanel()
{
    if (!m_Snapshot) {    // the service needs the snapshot to restore the progress
        ShowErrorMessage(ViewTexts().NeedSnapshot);
        return;
    }
    AudioManager::PlayClickSound();
    m_TicketField->SetValue("");
    ShowStep(Step::Restoration);
    m_TicketField->Focus();
}

void DataRecoveryCenterView::HandleRestorationSubmit()
{
    if (m_CoRequest.IsRunning())
        return;
    AudioManager::PlayClickSound();
    if (m_TicketField->Value().empty())
        ShowErrorMessage(ViewTexts().AskEnterTicket);
    else
        m_CoRequest = Start(CoSendRestorationTicket(m_TicketField->Value()));
}

/// Sends the ticket to the service and shows the next step, which depends on the state of the restoration.
Routine DataRecoveryCenterView::CoSendRestorationTicket(std::string ticket)
{
    SetWaiting(true);
    co_await RealSeconds(ValidationDelay);    // makes it slow to try out many tickets
    const auto reply = co_await HttpRequests::GetRestoration(ticket);
    if (reply.Response) {
        co_await CoHandleRestoration(*reply.Response, ticket);
    } else {
        const bool isTicketInvalid = reply.StatusCode == StatusBadRequest;
        ShowErrorMessage(isTicketInvalid ? ViewTexts().InvalidTicket : HttpRequests::GetFailureText(reply.StatusCode));
    }
    SetWaiting(false);
}

void DataRecoveryCenterView::SetWaiting(bool isWaiting)
{
    m_TicketField->Get<Area>()->SetInteractable(!isWaiting);
    m_SubmitButton->SetInteractable(!isWaiting);
    const auto& texts = LanguageManager::Data();
    m_SubmitButton->Caption()->SetText(isWaiting ? &texts.XHR.Validating : &texts.common.Submit);
}

/// Shows the state of the restoration. If the service waits for the snapshot, sends it.
Routine DataRecoveryCenterView::CoHandleRestoration(HttpDataRestorationResponse restoration, std::string ticket)
{
    switch (restoration.status) {
    case DataRestorationStatus::Waiting: co_await CoSendSnapshot(ticket); break;
    case DataRestorationStatus::Reviewing:
        AudioManager::PlayClickSound();
        ShowStep(Step::Reviewing);
        break;
    case DataRestorationStatus::Rejected:
        AudioManager::PlayClickSound();
        ShowRejection(restoration.rejectedReason);
        break;
    case DataRestorationStatus::Confirmed:
        AudioManager::PlayClickSound();
        if (!restoration.IsValidDevice()) {    // the snapshot was sent from another device or account
            co_await HttpRequests::CloseInvalidRestoration(ticket);
            ShowRejection(DataRestorationRejectedReason::DeviceNotMatched);
            break;
        }
        PrepareRestoration(restoration.restorationData, ticket);
        break;
    case DataRestorationStatus::Completed:
        AudioManager::PlayClickSound();
        ShowStep(Step::Completed);
        break;
    default: ShowErrorMessage(LanguageManager::Data().XHR.UnknownError);
    }
}

/// Reads the data of a confirmed restoration and lets the player start it.
void DataRecoveryCenterView::PrepareRestoration(const std::string& data, const std::string& ticket)
{
    m_RestorationData = {};    // restores nothing, which is right if `data` is empty
    const bool isValid = data.empty() || Records::FromText(data, m_RestorationData);
    if (!isValid) {
        ShowErrorMessage(LanguageManager::Data().XHR.FormatError);
        return;
    }
    ShowStep(Step::Confirmed);
    m_Ticket = ticket;    // to close it after the restoration
}

Routine DataRecoveryCenterView::CoSendSnapshot(std::string ticket)
{
    if (!m_Snapshot) {    // the cloud has none, or it couldn't be loaded
        ShowErrorMessage(ViewTexts().NeedSnapshot);
        co_return;
    }
    const auto reply = co_await HttpRequests::SendSnapshot(ticket, *m_Snapshot);
    if (reply.StatusCode == StatusOK) {
        AudioManager::PlayClickSound();
        ShowStep(Step::Reviewing);
    } else {
        ShowErrorMessage(GetSnapshotFailureText(reply.StatusCode));
    }
}

void DataRecoveryCenterView::ShowRejection(DataRestorationRejectedReason reason)
{
    m_RejectionText->SetText(ViewTexts().RejectedReason + ":\n" + GetRejectedReasonText(reason));
    ShowStep(Step::Rejected);
}

/// Changes the profile as the support team has decided, and then closes the ticket.
void DataRecoveryCenterView::ProceedRestoration()
{
    if (m_CoRequest.IsRunning())
        return;
    AudioManager::PlayClickSound();
    Log::Line("PROCEED RESTORATION");
    m_RestorationData.Apply(PlayerDataManager::SavedData());
    PlayerDataManager::Instance().Save();
    m_CoRequest = Start(CoSendRestorationCompleted());
}

/// Tells the service that the ticket is used up. The profile is restored already, so the last step also follows after an error.
Routine DataRecoveryCenterView::CoSendRestorationCompleted()
{
    const auto reply = co_await HttpRequests::CloseRestoration(m_Ticket);
    if (!reply.HasAnswer)
        ShowErrorMessage(LanguageManager::Data().XHR.ServerOffline);
    else if (reply.StatusCode == StatusOK)
        Log::Line("Restoration Ticket Closed.");
    else
        Log::Warning("Restoration Ticket Not Closed.");
    ShowStep(Step::Completed);
}
}
