#include "content/screens/data_recovery.h"

#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "game/menus/main_view.h"
#include "game/progression/data_recovery_center_view.h"

using namespace Korvane::View;
using namespace Style;

void AddDataRecoveryPage(SceneObject& on)
{
    const auto view = AddView<DataRecoveryCenterView>(on, "DataRecoveryCenterView");
    constexpr float PageWidth = 1000;
    constexpr const char* Names[] = {"Main", "Restoration", "Reviewing", "Rejected", "Confirmed", "Completed"};
    constexpr auto At = [](DataRecoveryCenterView::Step step) { return static_cast<size_t>(step); };
    const auto page = AddPage(*view->m_ViewObject, PageWidth);
    view->m_TitleText = AddTitle(page);
    for (size_t i = 0; i < view->m_Panels.size(); ++i) {
        auto& panel = view->m_Panels[i];
        auto& box = AddPanel(page.Controls, Names[i], {Hang::AlongTop, {0, page.Rest.Top}, {}});
        panel.Object = box;
        panel.StatusText = AddText(box, "Status", "", LabelSize);
        panel.InfoText = AddText(box, "Info", "", BodySize, Muted);
    }
    view->m_BackButton = page.Back;

    auto& start = *view->m_Panels[At(DataRecoveryCenterView::Step::Main)].Object;
    view->m_SnapshotText = AddText(start, "Snapshot", "", 24);
    auto& choice = AddRow(start, "Choice", 80);
    view->m_CreateSnapshotButton = AddButton(choice, "CreateSnapshotButton", "");
    view->m_RestorationButton = AddButton(choice, "RestorationButton", "", Look::Primary);

    auto& entry = *view->m_Panels[At(DataRecoveryCenterView::Step::Restoration)].Object;
    view->m_TicketField = AddField(entry, "TicketField", "");
    view->m_SubmitButton = AddButton(entry, "TicketSubmitButton", "", Look::Primary, {Hang::AlongTop, {}, {0, 80}});
    auto& ready = *view->m_Panels[At(DataRecoveryCenterView::Step::Confirmed)].Object;
    view->m_RestoreButton = AddButton(ready, "RestoreButton", "", Look::Primary, {Hang::AlongTop, {}, {0, 80}});
    view->m_LoadingSnapshot = AddWaitSheet(page.Controls, "LoadingSnapshot");
    view->m_LoadingSnapshot->Get<Area>()->SetSpot({Hang::AlongTop, {0, page.Rest.Top}, {0, 400}});
}
