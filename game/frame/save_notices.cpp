#include "game/frame/save_notices.h"

#include "engine/loop.h"
#include "engine/storage/files.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/toast.h"

namespace Korvane {
namespace {
/// Tells the player that another running copy of the game uses the files, so that this one can't save anything, and asks whether to quit.
/// This isn't a toast, because a player who overlooks it loses hours of progress.
void WarnThatNothingIsSaved()
{
    const auto& texts = LanguageManager::Data();
    const auto quitIfConfirmed = [](bool confirmed) {
        if (confirmed)
            Loop::Quit();
    };
    Dialog::Confirm({.message = texts.common.AlreadyRunning,
                     .okText = texts.mainView.quit,
                     .closeText = texts.mainView.play,
                     .OnClose = quitIfConfirmed});
}
}

/// If files couldn't be read or written, tells the player.
void SaveNotices::OnFrame()
{
    constexpr float NoticeSeconds = 12;
    constexpr bool IsClosable = true;
    if (!Toast::HasInstance() || !Dialog::HasInstance())
        return;
    if (Toast::IsShown())    // a new toast would replace the old one before the player has read it
        return;
    const auto trouble = Files::TakeTrouble();
    if (!trouble)
        return;
    if (*trouble == FileTrouble::UsedByOtherProgram) {
        WarnThatNothingIsSaved();
        return;
    }
    const auto& texts = LanguageManager::Data().common;
    // A damaged file is set aside: it gets another name.
    const auto& notice = *trouble == FileTrouble::NotSaved ? texts.NotSaved : texts.SaveSetAside;
    Toast::Show(notice, NoticeSeconds, IsClosable);
}
}
