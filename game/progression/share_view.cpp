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

constexpr const char* Words = "Korvane: one soldier, far too many enemies. Play it for free:";
constexpr int64_t DaySeconds = 24 * 60 * 60;
constexpr float RewardDelay = 0.1f;    // seconds: the browser comes first

const PrefsData::StoredText& GetShareRewardKeyFor(SocialMediaShareType shareType)
{
    switch (shareType) {
    case SocialMediaShareType::Facebook: return PrefsData::SharedTimeInFacebook;
    case SocialMediaShareType::Twitter: return PrefsData::SharedTimeInTwitter;
    default: throw Error("Invalid Share Type: " + EnumName(shareType));
    }
}
}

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
        OpenPage(SocialMediaShareType::Twitter, services.TwitterAddress +
                                                    "/intent/tweet?text=" + Web::Escaped(Words + ("\n" + services.StorePage)) +
                                                    "&lang=" + I18N::Languages[static_cast<size_t>(LanguageManager::Language())].OnTheWeb);
    });
}

bool ShareView::HasPages()
{
    const auto& services = ServiceSettings::Instance();
    return !services.StorePage.empty() && !(services.FacebookAddress + services.TwitterAddress).empty();
}

bool ShareView::IsSharedToday(SocialMediaShareType shareType)
{
    const auto last = LocalTime::Read(GetShareRewardKeyFor(shareType).Get());
    return last && Time::UnixSeconds() - *last < DaySeconds;    // a clock set back pays nothing
}

void ShareView::OpenPage(SocialMediaShareType shareType, const std::string& page)
{
    if (!Device::OpenPage(page) || IsSharedToday(shareType))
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
