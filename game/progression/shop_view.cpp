#include "game/progression/shop_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/advertisements_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/player_data_manager.h"
#include "game/menus/view_manager.h"
#include "game/online/multiplayer_manager.h"
#include "game/progression/equipment_view.h"

namespace Korvane::View {
void ShopView::OnInitialized()
{
    s_Instance = *this;
    const auto showAdsOnClick = [this](const Offer& offer, Currency reward) {
        offer.OfferButton->OnClick().Add(this, [this, reward] {
            if (m_CoWatchAds.IsRunning())    // the ads of an earlier click
                AudioManager::PlayErrorSound();
            else
                m_CoWatchAds = Start(CoWatchAds(reward));
        });
    };
    showAdsOnClick(m_CashOffer, Currency::Cash);
    showAdsOnClick(m_GoldOffer, Currency::Gold);
    m_EquipmentOffer.OfferButton->OnClick().Add(this, [] {
        AudioManager::PlayClickSound();
        ViewManager::SwitchTo<EquipmentView>();
    });
}

void ShopView::Open()
{
    if (ViewManager::CurrentView() == s_Instance)
        return;
    AudioManager::PlayClickSound();
    ViewManager::SwitchView(*s_Instance);
}

void ShopView::OnLanguageChanged(const LanguageScheme& texts)
{
    const auto& shop = texts.shopView;
    m_CashOffer.Description->SetText(
        FormatText("{0}\n<color=#00FF76>{1} +{2} $</color>", shop.FreeCash, texts.common.Cash, GameSettings::WatchAdsCash));
    m_GoldOffer.Description->SetText(
        FormatText("{0}\n<color=#00FF76>{1} +{2} G</color>", shop.FreeGold, texts.common.Gold, GameSettings::WatchAdsGold));
}

void ShopView::OnShow()
{
    Multiplayer::MultiplayerManager::BeginChangingEquipment();
    // A player who has bought abilities for a match must go back through the screen that refunds them, not on to the equipment screen.
    const bool hasAbilities = !PlayerDataManager::SavedData().abilities.empty();
    m_EquipmentOffer.OfferButton->Object().Parent()->SetActive(!hasAbilities);
}

void ShopView::GiveAdsReward(Currency reward)
{
    const auto& texts = LanguageManager::Data().shopView;
    auto& profile = PlayerDataManager::SavedData();
    const bool isForGold = reward == Currency::Gold;
    if (isForGold) {
        ++profile.Analytics.WatchGoldAds;
        profile.AddGold(TransactionType::WatchAdvertisement, GameSettings::WatchAdsGold);
    } else {
        ++profile.Analytics.WatchCashAds;
        profile.AddCash(TransactionType::WatchAdvertisement, GameSettings::WatchAdsCash);
    }
    PlayerDataManager::Instance().Save();
    Dialog::Alert(isForGold ? FormatText(texts.watchAdsGoldReward, GameSettings::WatchAdsGold)
                            : FormatText(texts.watchAdsCashReward, GameSettings::WatchAdsCash));
    AudioManager::PlayPurchasedSound();
}

Routine ShopView::CoWatchAds(Currency reward)
{
    const auto showFailure = [](const std::string& reason) {
        Dialog::Alert(reason);
        AudioManager::PlayErrorSound();
    };
    if (!AdvertisementsManager::IsAdsReady()) {
        showFailure(LanguageManager::Data().shopView.adsProvideFailure);
        co_return;
    }
    const std::string failure = co_await AdvertisementsManager::ShowAdvertisements();
    if (failure.empty()) {
        GiveAdsReward(reward);
        co_return;
    }
    const bool isShownAlready = Dialog::HasActiveDialog();    // some failures open a dialog themselves
    if (!isShownAlready)
        showFailure(failure);
}
}
