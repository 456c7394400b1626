#include "game/frame/promotion_code.h"

#include "game/frame/service_settings.h"

namespace Korvane::Promotion {
namespace {
struct Entry {
    const char* Name;
    PromotionType Type;
};
using enum PromotionType;
constexpr Entry Promotions[] = {
    {"WelcomePromotion", WelcomePromotion}, {"NewYear2021", NewYear2021}, {"Xmas2020", Xmas2020}, {"OneYearAnniversary", OneYearAnniversary},
    {"Xmas2021", Xmas2021}, {"NewYear2022", NewYear2022}, {"SecondAnniversary", SecondAnniversary}, {"ThirdAnniversary", ThirdAnniversary}};
}

std::optional<PromotionType> FindPromotion(std::string_view code)
{
    const auto& codes = ServiceSettings::Instance().PromotionCodes;
    for (const auto& [name, type] : Promotions) {
        const auto known = codes.find(name);
        if (known != codes.end() && !code.empty() && known->second == code)
            return type;
    }
    return std::nullopt;
}
}
