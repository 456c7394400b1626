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

void AddDataRecoveryPage(SceneObject& on)
{
    const auto view = AddView<DataRecoveryCenterView>(on, "DataRecoveryCenterView");
    constexpr float PageWidth = 1000;
    const auto& common = LanguageManager::Data().common;
    const auto& texts = LanguageManager::Data().DataRecoveryView;
    const auto page = AddPage(*view, &texts.DataRecoveryCenter, PageWidth);
    page.Back->Caption()->SetText(&common.close);
    using enum DataRecoveryCenterView::Step;
    const auto addPanel = [&](DataRecoveryCenterView::Step step, const std::string& status, Wording info) -> SceneObject& {
        auto& box = AddPanel(page.Controls, EnumName(step), {Hang::AlongTop, {0, page.Rest.Top}, {}});
        AddText(box, "Status", &status, LabelSize);
        AddText(box, "Info", std::move(info), BodySize, Muted);
        view->m_Panels[static_cast<size_t>(step)] = box;
        return box;
    };
    addPanel(Reviewing, texts.Reviewing, &texts.ReviewingInfo);
    view->m_RejectionText = addPanel(Rejected, texts.Rejected, "").Child("Info").Get<Label>();
    addPanel(Completed, texts.CompletedRestoration, &texts.CompletedRestorationInfo);

    auto& start = addPanel(Main, texts.DataRecoveryCenterInfo, &texts.RestorationInstruction);
    view->m_SnapshotText = AddText(start, "Snapshot", "", 24);
    auto& choice = AddRow(start, "Choice", 80);
    view->m_CreateSnapshotButton = AddButton(choice, "CreateSnapshotButton", &texts.CreateSnapshot);
    view->m_RestorationButton = AddButton(choice, "RestorationButton", &texts.Restoration, Look::Primary);

    auto& entry = addPanel(Restoration, texts.EnterTicket, &texts.RestorationSubmitWarning);
    view->m_TicketField = AddField(entry, "TicketField", &texts.EnterTicketPlaceholder);
    view->m_SubmitButton = AddButton(entry, "TicketSubmitButton", &common.Submit, Look::Primary, {Hang::AlongTop, {}, {0, 80}});
    auto& ready = addPanel(Confirmed, texts.RestorationReady, &texts.RestorationInfo);
    view->m_RestoreButton = AddButton(ready, "RestoreButton", &texts.Restore, Look::Primary, {Hang::AlongTop, {}, {0, 80}});
    view->m_LoadingSnapshot = AddWaitSheet(page.Controls, "LoadingSnapshot");
    view->m_LoadingSnapshot->Get<Area>()->SetSpot({Hang::AlongTop, {0, page.Rest.Top}, {0, 400}});
}
}
