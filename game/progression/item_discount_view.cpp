#include "game/progression/item_discount_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/frame/audio_manager.h"
#include "game/frame/chance.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/kinds/items.h"
#include "game/menus/view_manager.h"
#include "game/progression/item_info.h"

namespace Korvane::View {
namespace {
using enum Equipment;
// clang-format off
constexpr Equipment Candidates[] = {
    Weapon_Glock18C, Weapon_Mac10, Weapon_DesertEagle, Weapon_Spas12, Weapon_Beretta93R, Weapon_BenelliM4, Weapon_AK47, Weapon_AUG,
    Weapon_MK18, Weapon_SCARL, Weapon_P90, Weapon_Vityaz, Weapon_G36C, Weapon_AN94, Weapon_UMP45, Weapon_RPK, Weapon_Ultimax,
    Weapon_M249, Weapon_MP7, Weapon_M500, Weapon_KrissVector, Weapon_AA12, Weapon_MG3, Weapon_DBLShotgun, Weapon_Judge,
    Weapon_KSG, Weapon_TAR21, Weapon_K1, Weapon_K2, Weapon_M870, Weapon_USAS12, Weapon_Negev, Weapon_RFB, Weapon_MK14, Weapon_G3,
    Weapon_CoachGun, Weapon_HK21, Weapon_SVD, Weapon_ArmselStriker, Weapon_AKS74U, Weapon_Famas, Weapon_SA80, Weapon_ASVAL,
    Weapon_QBZ95, Weapon_MG5, Weapon_Saiga12, Weapon_PX4, Weapon_SVU, Weapon_M79, Weapon_M320, Weapon_HK69, Weapon_XM25,
    Weapon_3GL, Weapon_M72, Weapon_RPG7, Weapon_PZF3, Weapon_G11K2, Weapon_9A91, Weapon_XM8, Weapon_F2000, Weapon_Stechkin,
    Weapon_CZ75, Weapon_Unica6, Weapon_MX4, Weapon_EVO, Weapon_HK416, Weapon_FMG, Weapon_PP2000, Weapon_M24, Weapon_SV98,
    Weapon_AWM, Weapon_M2010, Weapon_Crossbow, Weapon_DSR1, Weapon_M200, Weapon_SL8, Weapon_PSG1, Weapon_WA2000, Weapon_SPX,
    Weapon_Spas15, Weapon_MAG7, Weapon_MG4, Weapon_Stoner63, Weapon_AT4, Weapon_MK13, Weapon_AEK971, Weapon_FNFAL, Weapon_Type89,
    Weapon_Type20, Weapon_MPL, Weapon_MP9, Weapon_AUGPara, Weapon_SWMP40, Weapon_P30, Weapon_P250, Weapon_SAT8, Weapon_MCS,
    Weapon_SG570, Weapon_M76, Weapon_MSG90, Weapon_ChinaLake, Weapon_GL6, Weapon_RPK16, Weapon_LSAT, Weapon_Type88, Weapon_MG36,
    Weapon_R93, Weapon_T5000, Weapon_M82, Weapon_M95, Weapon_OTs14, Weapon_CombinationGun, Weapon_M30, Weapon_SCARH, Weapon_G36,
    Weapon_BoysATR, Weapon_AS50, Weapon_G2SASS, Weapon_SG12, Weapon_FNC, Weapon_SIG550, Weapon_FABGlock18, Weapon_PL14,
    Weapon_Rhino, Weapon_RagingBull, Weapon_NS2000, Weapon_DP12, Weapon_FN15, Weapon_Saiga, Weapon_M240, Weapon_Trident,
    Weapon_NTW20, Weapon_VSSK, Weapon_GM94, Weapon_RG6, Weapon_AF2011, Weapon_Six12, Weapon_P2000, Weapon_Uzi, Weapon_RoniKit,
    Weapon_AK74, Weapon_Galil, Weapon_SKS, Weapon_C96Carbine, Weapon_MK47, Weapon_AR249, Weapon_CZ95, Weapon_HK169, Weapon_Nova,
    Weapon_MicroUzi, Weapon_SR1, Weapon_VP9, Weapon_Maxim9, Weapon_SDK, Weapon_DeLisleCarbine, Weapon_SteyrGL40, Weapon_MBTLAW,
    Weapon_PSRL1, Weapon_X95SMG, Weapon_K12, Weapon_DesertEagle357, Weapon_PAW20, Weapon_KG9, Weapon_AKAlfa, Weapon_StonerLAMG,
    Weapon_TAC50, Weapon_MagnumRevolverCarbine, Weapon_TS12, Weapon_H015, Weapon_K11, Weapon_BarnettTS380, Weapon_CZ75Auto,
    Weapon_APSShark, Weapon_VP70, Weapon_LR300, Weapon_MDR, Weapon_M4A1, Weapon_Fear116, Weapon_CDXSS, Weapon_Hecate2,
    Weapon_Tac13, Weapon_AR57, Weapon_VHS2, Weapon_MP510, Weapon_UzkonUNG12, Weapon_50CalRevolver, Weapon_HCAR, Weapon_KS23,
    Weapon_BTAPC9K, Weapon_BerettaPMX, Weapon_CBJMS, Hat_SkullBandana, Hat_Beret, Hat_OfficerCap, Hat_OfficerCapWhite,
    Hat_MilitaryHelmetWithSkullBandana,
};
// clang-format on

struct Rate {
    float Share;    // the player pays this share of the normal price
    int Weight;     // rates with a higher weight are chosen more often
};
constexpr Rate Rates[] = {{0.5f, 1}, {0.6f, 2}, {0.7f, 3}, {0.75f, 4}, {0.8f, 10}, {0.9f, 3}};

/// Returns the candidates that the player doesn't own yet.
std::vector<Equipment> FindItemsToOffer()
{
    std::vector<Equipment> items;
    for (const auto item : Candidates) {
        if (!PlayerDataManager::SavedData().HasEquipment(item))
            items.push_back(item);
    }
    return items;
}

}

bool ItemDiscountView::HasItemLeftToSale() { return !FindItemsToOffer().empty(); }

Price ItemDiscountView::GetDiscountedPrice(int cost, bool isForGold) const
{
    const int cash = static_cast<int>(m_DiscountRate * static_cast<float>(cost));
    return Price::FromCash(cash, isForGold);
}

void ItemDiscountView::OnInitialized()
{
    m_BuyButton->OnClick().Add(this, &ItemDiscountView::BuyEquipment);
    m_DiscountRate = PickByWeight(Rates, &Rate::Weight).Share;
}

/// Offers the same item as before, for example after a visit to the shop, until the player owns it.
void ItemDiscountView::OnShow()
{
    const bool needsNewItem = m_EquipmentForSale == Equipment::None || PlayerDataManager::SavedData().HasEquipment(m_EquipmentForSale);
    if (needsNewItem) {
        const auto items = FindItemsToOffer();
        if (items.empty()) {
            Log::Warning("Can't found Equipment For Sale. This won't happen normally.");
            ViewManager::HidePopup();
            return;
        }
        m_EquipmentForSale = Random::Pick(items);
    }
    ShowOffer();
}

void ItemDiscountView::ShowOffer()
{
    const auto info = InfoOf(m_EquipmentForSale);
    ShowItemPicture(*m_EquipmentImage, info);
    m_EquipmentGlowImage->SetPicture(EquipmentCatalogue::GetGlowImage(info));
    m_EquipmentName->SetText(info.name);

    const auto priceText = [&](int amount) { return info.goldOnly ? GroupedNumber(amount) + "G" : "$" + GroupedNumber(amount); };
    // Items that are only sold for gold have no fixed gold price: it is always calculated from `cost`.
    const int normalPrice = Price::FromCash(info.cost, info.goldOnly).Amount;
    const int reducedPrice = GetDiscountedPrice(info.cost, info.goldOnly).Amount;
    const float paidShare = m_DiscountRate;    // 0.8 means that the player pays 80%
    const auto& texts = LanguageManager::Data().itemDiscountView;
    m_OriginalCostText->SetText(priceText(normalPrice));
    m_DiscountedRateText->SetText(FormatText("-{0}%", (1 - paidShare) * 100));
    m_BuyButton->Caption()->SetText(FormatText("{0} ({1})", texts.buy, priceText(reducedPrice)));

    const auto& profile = PlayerDataManager::SavedData();
    const std::string balance = info.goldOnly ? FormatText(texts.remainGoldBalance, GroupedNumber(profile.gold))
                                              : FormatText(texts.remainCashBalance, GroupedNumber(profile.cash));
    m_CashText->SetText(balance);
}

void ItemDiscountView::OnEscaped()
{
    if (m_CoClose.IsRunning())
        return;
    AudioManager::PlayCancelSound();
    m_CoClose = Start(CoClose());
}

Routine ItemDiscountView::CoClose()
{
    const auto& texts = LanguageManager::Data().itemDiscountView;
    const bool isConfirmed = co_await Dialog::Confirm({texts.closeOfferAsk, texts.closeOfferYes, texts.closeOfferNo});
    if (isConfirmed)
        ViewManager::HidePopup();
}

void ItemDiscountView::BuyEquipment()
{
    const auto info = InfoOf(m_EquipmentForSale);
    if (PlayerDataManager::SavedData().HasEquipment(m_EquipmentForSale))    // the player must not pay for it twice
        return;
    const auto give = [&](PlayerData& profile) { profile.AddEquipment(m_EquipmentForSale); };
    const bool isPaid = GetDiscountedPrice(info.cost, info.goldOnly).TryPay(TransactionType::PurchaseDiscountedWeapon, give);
    if (isPaid)
        ViewManager::HidePopup();
}
}
