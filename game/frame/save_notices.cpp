#include "game/frame/save_notices.h"

#include "engine/storage/files.h"
#include "game/frame/language_manager.h"
#include "game/frame/toast.h"

namespace Korvane {
void SaveNotices::OnFrame()
{
    constexpr float NoticeSeconds = 12;
    if (!Toast::HasInstance())
        return;
    const auto trouble = Files::TakeTrouble();
    if (!trouble)
        return;
    const auto& texts = LanguageManager::Data().common;
    Toast::Show(*trouble == FileTrouble::InUse      ? texts.AlreadyRunning
                : *trouble == FileTrouble::NotSaved ? texts.NotSaved
                                                    : texts.SaveSetAside,
                NoticeSeconds, true);
}
}
