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
    const auto sell = [this](const Offer& offer, bool forGold) {
        offer.OfferButton->OnClick().Add(this, [this, forGold] {
            if (m_CoWatchAds.IsRunning())
                AudioManager::PlayErrorSound();
            else
                m_CoWatchAds = Start(CoWatchAds(forGold));
        });
    };
    sell(m_CashOffer, false);
    sell(m_GoldOffer, true);
    m_WayToWeapons.OfferButton->OnClick().Add(this, [] {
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
    const bool hasAbilities = !PlayerDataManager::SavedData().abilities.empty();    // he must go back past them, to be refunded
    m_WayToWeapons.OfferButton->Object().Parent()->SetActive(!hasAbilities);
}

Routine ShopView::CoWatchAds(bool forGold)
{
    const auto refuse = [](const std::string& reason) {
        Dialog::Alert(reason);
        AudioManager::PlayErrorSound();
    };
    const auto& texts = LanguageManager::Data().shopView;
    if (!AdvertisementsManager::IsAdsReady()) {
        refuse(texts.adsProvideFailure);
        co_return;
    }
    const std::string missing = co_await AdvertisementsManager::ShowAdvertisements();
    if (!missing.empty()) {
        if (!Dialog::HasActiveDialog())    // a failure has told its reason already
            refuse(missing);
        co_return;
    }
    auto& profile = PlayerDataManager::SavedData();
    ++(forGold ? profile.Analytics.WatchGoldAds : profile.Analytics.WatchCashAds);
    if (forGold)
        profile.AddGold(TransactionType::WatchAdvertisement, GameSettings::WatchAdsGold);
    else
        profile.AddCash(TransactionType::WatchAdvertisement, GameSettings::WatchAdsCash);
    PlayerDataManager::Instance().Save();
    Dialog::Alert(forGold ? FormatText(texts.watchAdsGoldReward, GameSettings::WatchAdsGold)
                          : FormatText(texts.watchAdsCashReward, GameSettings::WatchAdsCash));
    AudioManager::PlayPurchasedSound();
}
}
