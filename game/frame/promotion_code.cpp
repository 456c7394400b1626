#include "game/frame/promotion_code.h"

#include "game/frame/service_settings.h"

namespace Korvane::Promotion {
namespace {
using enum PromotionType;
// Name, type, gold, cash, first year, first month of each year.
constexpr Promotion Promotions[] = {
    {"WelcomePromotion", WelcomePromotion, 30, 1500},
    {"NewYear2021", NewYear2021, 40, 2021},
    {"Xmas2020", Xmas2020, 25, 1225},
    {"OneYearAnniversary", OneYearAnniversary, 50, 5000},
    {"Xmas2021", Xmas2021, 50, 1500},
    {"NewYear2022", NewYear2022, 40, 2022, 2022},
    {"SecondAnniversary", SecondAnniversary, 60, 6000, 2022, 5},
    {"ThirdAnniversary", ThirdAnniversary, 100, 30000, 2023, 5},
};
}

bool Promotion::IsValidOn(std::chrono::local_seconds date) const
{
    const std::chrono::year_month_day day(floor<std::chrono::days>(date));
    return int{day.year()} >= FirstYear && static_cast<int>(unsigned{day.month()}) >= FirstMonthOfEachYear;
}

std::optional<PromotionType> FindPromotion(std::string_view code)
{
    const auto& codes = ServiceSettings::Instance().PromotionCodes;
    for (const auto& promotion : Promotions) {
        const auto entry = codes.find(promotion.Name);
        const bool hasCode = entry != codes.end() && !entry->second.empty();    // without a code, nobody can redeem it
        if (hasCode && entry->second == code)
            return promotion.Type;
    }
    return std::nullopt;
}

const Promotion& GetPromotion(PromotionType type) { return *std::ranges::find(Promotions, type, &Promotion::Type); }
}
