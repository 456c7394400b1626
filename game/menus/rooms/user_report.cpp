#include "game/menus/rooms/user_report.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/drop_down.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/http_requests.h"
#include "game/frame/language_manager.h"
#include "game/frame/prefs_data.h"
#include "game/menus/rooms/pick_list.h"
#include "game/online/names.h"

namespace Korvane {
using Multiplayer::RoomNameWidth;
using Multiplayer::ToDisplayName;
using View::ShowError;

namespace {
constexpr float SendDelay = 5;    // seconds before each report
constexpr int StatusOk = 200;     // of a reply of the web service

const auto& Texts() { return LanguageManager::Data().ServerListView; }

/// Returns the ID that the user has published, or that of the device, which only the host of the room knows. May be empty.
const std::string& IdOf(const MetUser& user) { return user.ID.empty() ? user.DeviceUID : user.ID; }

/// Whether the player has reported this user before. Users without an ID can't be recognized, so they can be reported again.
bool WasReported(const MetUser& user)
{
    const auto reported = PrefsData::ReportedUserIDs.Get();
    const auto& id = IdOf(user);
    return !id.empty() && std::ranges::find(reported, id) != reported.end();
}
}

void UserReport::Initialize(const View::LoadingOverlay& loadingScreen)
{
    m_LoadingScreen = loadingScreen;
    m_ReportUserSubmitButton->OnClick().Add(this, [this] {
        if (IsSending())
            AudioManager::PlayErrorSound();
        else if (!m_CoConfirmReport.IsRunning())    // it runs while the player is asked whether to send the report
            m_CoConfirmReport = Start(CoConfirmReport());
    });
    m_ReportUserCancelButton->OnClick().Add(this, [this] {
        AudioManager::PlayCancelSound();
        Close();
    });
}

/// Opens the panel with the players whom the local player has met in rooms.
void UserReport::Open()
{
    m_ListedUsers = DeviceLogManager::DeviceLog().MetUsers;
    m_Targets->Clear();
    for (const auto& user : m_ListedUsers) {
        const std::string roomName = ToDisplayName(user.ServerName, RoomNameWidth);
        m_Targets->Add(FormatText("{0} | {1} Lv{2} T{3}\n{4}: {5}", ToDisplayName(user.Nickname),
                                  LanguageManager::GetPerkName(user.PerkType), user.PerkLevel, user.PerkTier,
                                  LanguageManager::Data().Multiplayer.ServerName, roomName));
    }
    const auto& reasons = LanguageManager::Data().Multiplayer.NetworkBannedReason;
    // The web service gets the index of the chosen reason, so the order of the reasons must stay the same.
    m_ReportUserReasonDropdown->SetOptions({{reasons.Cheat}, {reasons.TrollAndGriefing}});
    constexpr int FirstReason = 0;
    m_ReportUserReasonDropdown->SetSilently(FirstReason);
    m_ReportUserPanel->SetActive(true);
}

/// Handles the back key. Returns false if the panel isn't open: then the screen handles the key.
bool UserReport::Escape() const
{
    if (!m_ReportUserPanel->IsSelfActive())
        return false;
    if (IsSending()) {
        AudioManager::PlayErrorSound();    // the panel stays open until the report is sent
    } else {
        AudioManager::PlayCancelSound();
        Close();
    }
    return true;
}

/// Checks the chosen user and asks the player for confirmation. Then starts `CoSendReport`.
Routine UserReport::CoConfirmReport()
{
    const auto selected = m_Targets->SelectedIndex();
    if (!selected) {
        ShowError(Texts().SelectUserToReport);
        co_return;
    }
    const MetUser target = m_ListedUsers[*selected];
    if (WasReported(target)) {
        ShowError(Texts().RejectReportSameUser);
        co_return;
    }
    AudioManager::PlayWarningSound();
    const auto& buttons = LanguageManager::Data().common;
    const bool isConfirmed = co_await Dialog::Confirm({Texts().ReportConfirm, buttons.Report, buttons.Cancel});
    if (!isConfirmed) {
        AudioManager::PlayCancelSound();
        co_return;
    }
    AudioManager::PlayClickSound();
    m_CoSendReport = Start(CoSendReport(target));    // `IsSending` is true until this routine ends
}

/// Sends the report to the developers and remembers the player's ID, so that each player is reported only once.
Routine UserReport::CoSendReport(MetUser target)
{
    m_LoadingScreen.Show(Texts().Reporting);
    Log::Line("Reporting a user...");
    co_await RealSeconds(SendDelay);    // keeps players from sending many reports in a short time
    const auto reply = co_await HttpRequests::ReportUser(target, m_ReportUserReasonDropdown->Index());
    m_LoadingScreen.Hide();
    if (reply.StatusCode != StatusOk) {
        ShowError(HttpRequests::GetFailureText(reply.StatusCode));
        co_return;
    }
    auto reported = PrefsData::ReportedUserIDs.Get();
    reported.push_back(IdOf(target));
    PrefsData::ReportedUserIDs.Set(reported);
    AudioManager::PlayClickSound();    // accompanies the message
    Dialog::Alert(Texts().ReportingSuccess);
    Close();
}
}
