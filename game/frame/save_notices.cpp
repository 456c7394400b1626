#include "game/frame/save_notices.h"

#include "engine/loop.h"
#include "engine/storage/files.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/toast.h"

namespace Korvane {
void SaveNotices::OnFrame()
{
    constexpr float NoticeSeconds = 12;
    if (!Toast::HasInstance() || !Dialog::HasInstance() || Toast::IsShown())    // of two troubles, he reads both
        return;
    const auto trouble = Files::TakeTrouble();
    if (!trouble)
        return;
    const auto& texts = LanguageManager::Data();
    if (*trouble == FileTrouble::InUse) {    // a notice that goes by itself could cost an evening
        Dialog::Confirm({texts.common.AlreadyRunning, texts.mainView.quit, texts.mainView.play, [](bool quits) {
                             if (quits)
                                 Loop::Quit();
                         }});
        return;
    }
    Toast::Show(*trouble == FileTrouble::NotSaved ? texts.common.NotSaved : texts.common.SaveSetAside, NoticeSeconds, true);
}
}
