#include "game/progression/purchase.h"

#include "engine/core/time.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/progression/shop_view.h"

namespace Korvane {
namespace {
constexpr double OfferSeconds = 0.5;    // whoever clicks fast may not have seen yet that the offer has changed
double g_PaidAt = -OfferSeconds;        // real seconds
bool g_HasPaidGold = false;             // that time
}

std::string Price::Text() const { return GroupedNumber(Amount) + (IsGold ? "G" : "$"); }

bool Price::Pay(TransactionType cause, IfShort ifShort) const
{
    if (IsGold && !g_HasPaidGold && WasJustPaid())
        return false;    // this click was meant for cash, too
    auto& profile = PlayerDataManager::SavedData();
    if ((IsGold ? profile.gold : profile.cash) >= Amount) {
        AudioManager::PlayPurchasedSound();
        g_PaidAt = Time::RealNow();
        g_HasPaidGold = IsGold;
        return IsGold ? profile.SpendGold(cause, Amount) : profile.SpendCash(cause, Amount);
    }
    AudioManager::PlayErrorSound();
    const auto& texts = LanguageManager::Data().common;
    if (ifShort == IfShort::Tell) {
        Dialog::Alert(IsGold ? texts.NotEnoughGold : texts.NotEnoughCash);
        return false;
    }
    Dialog::Confirm({.message = IsGold ? texts.dialogInsufficientGold : texts.dialogInsufficientCash,
                     .okText = texts.dialogRedirectShopOk,
                     .closeText = texts.dialogRedirectShopClose,
                     .OnClose = [](bool isWanted) {
                         if (isWanted)
                             View::ShopView::Open();
                     }});
    return false;
}

bool Price::WasJustPaid() { return Time::RealNow() < g_PaidAt + OfferSeconds; }

void Price::Credit(TransactionType cause) const
{
    auto& profile = PlayerDataManager::SavedData();
    IsGold ? profile.AddGold(cause, Amount) : profile.AddCash(cause, Amount);
}
}
