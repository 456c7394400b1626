#pragma once

#include "game/menus/view_base.h"

class Button;

namespace Korvane {
namespace Share {
enum class SocialMediaShareType : int32_t { None = 0, Facebook, Twitter };
}

namespace View {
/// A popup that opens a site's page for sharing, with a word about the game. Each site pays once in 24 hours.
class ShareView : public ViewBase {
public:
    // Set by the screen.
    Ref<Button> m_ShareFacebookButton, m_ShareTwitterButton;

    /// Whether there is anything to share, and a site for it.
    static bool HasPages();
    /// False 24 hours after the last share that was paid.
    static bool IsSharedToday(Share::SocialMediaShareType shareType);

private:
    void OnInitialized() override;
    void OpenPage(Share::SocialMediaShareType shareType, const std::string& page);
    void GiveShareReward();
};
}
}
