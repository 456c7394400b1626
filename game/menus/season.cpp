#include "game/menus/season.h"

#include "engine/core/text_format.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
constexpr const auto& Texts = LanguageManager::Data().mainView;
constexpr Season Christmas{GameEventType::Christmas,
                           GameSettings::GameEvents::Christmas,
                           "EventXmasMusic",
                           "#24578A",
                           &Texts.EventChristmasTitle,
                           &Texts.EventChristmasBonusEXPTitle,
                           &Texts.EventChristmasBonusEXP,
                           &Texts.EventChristmasCosmeticBonus,
                           &Texts.EventChristmasBattleBonus,
                           &Texts.EventChristmasFreeGift,
                           &Texts.EventChristmasTakeGift};
constexpr Season Halloween{GameEventType::Halloween,
                           GameSettings::GameEvents::Halloween,
                           "EventHalloweenMusic",
                           "#B04C1A",
                           &Texts.EventHalloweenTitle,
                           &Texts.EventHalloweenBonusEXPTitle,
                           &Texts.EventHalloweenBonusEXP,
                           &Texts.EventHalloweenCosmeticBonus,
                           &Texts.EventHalloweenBattleBonus,
                           &Texts.EventHalloweenFreeGift,
                           &Texts.EventHalloweenTakeGift};
}

const Season* Season::Current()
{
    if (GlobalData::IsChristmas())
        return &Christmas;
    return GlobalData::IsHalloween() ? &Halloween : nullptr;
}

/// Returns the first and the last day in the player's language, such as "Dec 18 - Dec 25".
std::string Season::GetEventDateText() const
{
    using namespace std::chrono;
    constexpr const char* Months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    const int thisYear = GlobalData::WorldYear();
    // The event's dates are seconds since 1970 in local time, so no time zone is applied.
    const auto dateOf = [](int64_t localSeconds) { return year_month_day(floor<days>(local_seconds(seconds(localSeconds)))); };
    const auto start = dateOf(Event.GetStartDate(thisYear)), end = dateOf(Event.GetEndDate(thisYear));
    const auto month = [](const year_month_day& date) { return unsigned{date.month()}; };
    const auto day = [](const year_month_day& date) { return unsigned{date.day()}; };
    switch (LanguageManager::Language()) {
    case I18N::Language::Korean: return FormatText("{0}월 {1}일 ~ {2}월 {3}일", month(start), day(start), month(end), day(end));
    case I18N::Language::Japanese: return FormatText("{0}月 {1}日 ~ {2}月 {3}日", month(start), day(start), month(end), day(end));
    default: return FormatText("{0} {1} - {2} {3}", Months[month(start) - 1], day(start), Months[month(end) - 1], day(end));
    }
}
}
