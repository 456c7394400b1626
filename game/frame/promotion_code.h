#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string_view>

namespace Korvane::Promotion {
/// Promotions whose codes the game can check without the web service. Profiles store the numbers of the used ones.
enum class PromotionType : int32_t {
    Unknown = 0,
    WelcomePromotion = 1,
    NewYear2021 = 100,
    NewYear2022,
    Xmas2020 = 200,
    Xmas2021,
    OneYearAnniversary = 300,
    SecondAnniversary,
    ThirdAnniversary,
};

struct Promotion {
    const char* Name;    // key of the promotion's code in `ServiceSettings::PromotionCodes`
    PromotionType Type;
    int Gold, Cash;                  // the reward
    int FirstYear = 0;               // the code isn't valid in earlier years
    int FirstMonthOfEachYear = 1;    // the code is only valid from this month to December

    bool IsValidOn(std::chrono::local_seconds date) const;
};

/// Returns the promotion with this code, or nullopt if there is none. Upper and lower case must match.
std::optional<PromotionType> FindPromotion(std::string_view code);
const Promotion& GetPromotion(PromotionType type);
}
