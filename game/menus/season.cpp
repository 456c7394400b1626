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

/// `localSeconds` are seconds since 1970 in local time, so no time zone is applied.
std::chrono::year_month_day DateOf(int64_t localSeconds)
{
    using namespace std::chrono;
    return year_month_day(floor<days>(local_seconds(seconds(localSeconds))));
}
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
    constexpr const char* Months[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    const int thisYear = GlobalData::WorldYear();
    const auto start = DateOf(Event.GetStartDate(thisYear));
    const auto end = DateOf(Event.GetEndDate(thisYear));
    const unsigned startMonth(start.month()), startDay(start.day());
    const unsigned endMonth(end.month()), endDay(end.day());
    switch (LanguageManager::Language()) {
    case I18N::Language::Korean: return FormatText("{0}월 {1}일 ~ {2}월 {3}일", startMonth, startDay, endMonth, endDay);
    case I18N::Language::Japanese: return FormatText("{0}月 {1}日 ~ {2}月 {3}日", startMonth, startDay, endMonth, endDay);
    default: return FormatText("{0} {1} - {2} {3}", Months[startMonth - 1], startDay, Months[endMonth - 1], endDay);
    }
}
}
