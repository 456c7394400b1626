#include "game/menus/patch_notes_view.h"

#include "engine/interface/button.h"
#include "engine/interface/label.h"

namespace Korvane::View {
void PatchNotesView::OnInitialized() { m_BackButton->OnClick().Add(this, &PatchNotesView::OnEscaped); }

void PatchNotesView::OnLanguageChanged(const LanguageScheme& texts)
{
    m_TitleText->SetText(texts.mainView.PatchNotes);
    m_BackButton->Caption()->SetText(texts.common.Back);
}
}
