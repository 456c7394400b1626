#include "game/progression/share_view.h"

#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/interface/button.h"
#include "engine/platform/device.h"
#include "engine/web/web.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/languages.h"
#include "game/frame/ledgers.h"
#include "game/frame/local_time.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/frame/service_settings.h"

namespace Korvane::View {
namespace {
using Share::SocialMediaShareType;

constexpr const char* SharedText = "Korvane: one soldier, far too many enemies. Play it for free:";
constexpr int64_t DaySeconds = 24 * 60 * 60;
constexpr float RewardDelay = 0.1f;    // seconds; lets the browser open before the game shows the reward

/// Returns the preference that stores when the player last got the reward for this site.
const PrefsData::StoredText& GetShareRewardKeyFor(SocialMediaShareType shareType)
{
    switch (shareType) {
    case SocialMediaShareType::Facebook: return PrefsData::SharedTimeInFacebook;
    case SocialMediaShareType::Twitter: return PrefsData::SharedTimeInTwitter;
    default: throw Error("Invalid Share Type: " + EnumName(shareType));
    }
}
}

/// Shows a button for each site whose address is set. A click opens the page of the site on which the player can share the game.
void ShareView::OnInitialized()
{
    m_ShareFacebookButton->Object().SetActive(!ServiceSettings::Instance().FacebookAddress.empty());
    m_ShareTwitterButton->Object().SetActive(!ServiceSettings::Instance().TwitterAddress.empty());
    m_ShareFacebookButton->OnClick().Add(this, [this] {
        const auto& services = ServiceSettings::Instance();
        OpenPage(SocialMediaShareType::Facebook, services.FacebookAddress + "/sharer/sharer.php?u=" + services.StorePage);
    });
    m_ShareTwitterButton->OnClick().Add(this, [this] {
        const auto& services = ServiceSettings::Instance();
        const std::string text = Web::Escaped(std::string(SharedText) + "\n" + services.StorePage);
        const std::string language = I18N::Languages[static_cast<size_t>(LanguageManager::Language())].WebCode;
        OpenPage(SocialMediaShareType::Twitter, services.TwitterAddress + "/intent/tweet?text=" + text + "&lang=" + language);
    });
}

bool ShareView::HasPages()
{
    const auto& services = ServiceSettings::Instance();
    const bool hasSite = !services.FacebookAddress.empty() || !services.TwitterAddress.empty();
    return hasSite && !services.StorePage.empty();
}

bool ShareView::IsSharedToday(SocialMediaShareType shareType)
{
    const auto sharedAt = LocalTime::Read(GetShareRewardKeyFor(shareType).Get());
    return sharedAt && Time::UnixSeconds() - *sharedAt < DaySeconds;    // also true if the player has set the clock back
}

void ShareView::OpenPage(SocialMediaShareType shareType, const std::string& page)
{
    const bool isOpened = Device::OpenPage(page);
    if (!isOpened || IsSharedToday(shareType))
        return;
    GetShareRewardKeyFor(shareType).Set(LocalTime::Text(Time::UnixSeconds()));
    CallLater(RewardDelay, [this] { GiveShareReward(); });
}

void ShareView::GiveShareReward()
{
    PlayerDataManager::SavedData().AddCash(TransactionType::SocialMediaShareReward, GameSettings::ShareRewardCash);
    PlayerDataManager::Instance().Save();
    const auto& texts = LanguageManager::Data().shareView;
    Dialog::Alert({.message = texts.shareDone,
                   .closeText = FormatText(texts.takeReward, GameSettings::ShareRewardCash),
                   .OnClose = AudioManager::PlayPurchasedSound});
}
}
