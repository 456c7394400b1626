#include "game/frame/save_notices.h"

#include "engine/loop.h"
#include "engine/storage/files.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/toast.h"

namespace Korvane {
/// If files couldn't be read or written, tells the player: in a toast, or in a dialog if another running program uses the files.
void SaveNotices::OnFrame()
{
    constexpr float NoticeSeconds = 12;
    constexpr bool IsClosable = true;
    if (!Toast::HasInstance() || !Dialog::HasInstance())
        return;
    if (Toast::IsShown())    // a new toast would replace it before the player has read it
        return;
    const auto trouble = Files::TakeTrouble();
    if (!trouble)
        return;
    const auto& texts = LanguageManager::Data();
    if (*trouble == FileTrouble::InUse) {
        // Nothing will be saved in this run. The player could overlook a toast and lose hours of progress, so he has to answer.
        const auto quitIfConfirmed = [](bool confirmed) {
            if (confirmed)
                Loop::Quit();
        };
        Dialog::Confirm({.message = texts.common.AlreadyRunning,
                         .okText = texts.mainView.quit,
                         .closeText = texts.mainView.play,
                         .OnClose = quitIfConfirmed});
        return;
    }
    const auto& notice = *trouble == FileTrouble::NotSaved ? texts.common.NotSaved : texts.common.SaveSetAside;
    Toast::Show(notice, NoticeSeconds, IsClosable);
}
}
