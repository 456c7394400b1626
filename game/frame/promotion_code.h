#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string_view>

namespace Korvane::Promotion {
/// The promotions that the game itself knows. Profiles keep the numbers of those used.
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
    const char* Name;    // of its code in the settings
    PromotionType Type;
    int Gold, Cash;
    int FirstYear = 0, FirstMonth = 1;    // a month holds back in every year: anniversaries begin in May

    bool IsValidOn(std::chrono::local_seconds date) const;
};

/// The promotion of a typed code, exactly as it stands in the settings; none if there is no such code.
std::optional<PromotionType> FindPromotion(std::string_view code);
const Promotion& GetPromotion(PromotionType type);
}
