#include "content/screens/menu.h"

#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/core/enum_name.h"
#include "game/frame/language_manager.h"
#include "game/progression/data_recovery_center_view.h"

namespace Korvane {
using namespace View;
using namespace Style;

/// Adds the page on which a player asks the support to restore lost progress. The player creates a snapshot, a copy of the present
/// progress, and sends it to the support with a ticket. Each step has a panel. All are at the same place, and only the one of the current
/// step is shown.
void AddDataRecoveryPage(SceneObject& parent)
{
    const auto view = AddView<DataRecoveryCenterView>(parent, "DataRecoveryCenterView");
    constexpr float PageWidth = 1000;
    const auto& common = LanguageManager::Data().common;
    const auto& texts = LanguageManager::Data().DataRecoveryView;
    const auto page = AddPage(*view, &texts.DataRecoveryCenter, PageWidth);
    page.Back->Caption()->SetText(&common.close);
    using enum DataRecoveryCenterView::Step;
    const auto addPanel = [&](DataRecoveryCenterView::Step step, ControlText title, ControlText info) -> SceneObject& {
        auto& panel = AddPanel(page.Controls, EnumName(step), {Anchor::AlongTop, {0, page.BelowHeader.Top}, {Stretched, ContentHeight}});
        AddText(panel, "Status", std::move(title), LabelSize);
        AddText(panel, "Info", std::move(info), BodySize, MutedColor);
        view->m_Panels[static_cast<size_t>(step)] = panel;
        return panel;
    };
    auto& mainPanel = addPanel(Main, &texts.DataRecoveryCenterInfo, &texts.RestorationInstruction);
    view->m_SnapshotText = AddText(mainPanel, "Snapshot", "", 24);
    auto& buttons = AddRow(mainPanel, "Choice", 80);
    view->m_CreateSnapshotButton = AddButton(buttons, "CreateSnapshotButton", &texts.CreateSnapshot);
    view->m_RestorationButton = AddButton(buttons, "RestorationButton", &texts.Restoration, Look::Primary);    // opens `ticketForm`

    auto& ticketForm = addPanel(Restoration, &texts.EnterTicket, &texts.RestorationSubmitWarning);
    view->m_TicketField = AddField(ticketForm, "TicketField", &texts.EnterTicketPlaceholder);
    view->m_SubmitButton = AddButton(ticketForm, "TicketSubmitButton", &common.Submit, Look::Primary, FullWidth(80));

    addPanel(Reviewing, &texts.Reviewing, &texts.ReviewingInfo);
    auto& rejectedPanel = addPanel(Rejected, &texts.Rejected, "");
    view->m_RejectionText = rejectedPanel.Child("Info").Get<Label>();    // shows why the request was rejected
    auto& confirmed = addPanel(Confirmed, &texts.RestorationReady, &texts.RestorationInfo);
    view->m_RestoreProfileButton = AddButton(confirmed, "RestoreButton", &texts.Restore, Look::Primary, FullWidth(80));
    addPanel(Completed, &texts.CompletedRestoration, &texts.CompletedRestorationInfo);

    view->m_LoadingSnapshot = AddLoadingOverlay(page.Controls, "LoadingSnapshot");
    view->m_LoadingSnapshot->Get<Area>()->SetPlacement({Anchor::AlongTop, {0, page.BelowHeader.Top}, {Stretched, 400}});
}
}
