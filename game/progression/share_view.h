#pragma once

#include "game/menus/view_base.h"

class Button;

namespace Korvane {
namespace Share {
enum class SocialMediaShareType : int32_t { None = 0, Facebook, Twitter };
}

namespace View {
/// A popup with buttons that open social media pages, where the player can share a text about the game. The player gets a reward for each
/// site once in 24 hours.
class ShareView : public ViewBase {
public:
    // Set in `content/screens`.
    Ref<Button> m_ShareFacebookButton, m_ShareTwitterButton;

    /// Whether the service settings contain a store page to share and at least one site to share it on.
    static bool HasPages();
    /// Whether the player has got the reward for this site within the last 24 hours.
    static bool IsSharedToday(Share::SocialMediaShareType shareType);

private:
    void OnInitialized() override;
    void OpenPage(Share::SocialMediaShareType shareType, const std::string& page);
    void GiveShareReward();
};
}
}
