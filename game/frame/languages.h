#pragma once

#include "engine/core/number_marks.h"
#include "engine/text/font.h"

namespace Korvane::I18N {
struct LanguageRow {
    const char* File;       // in `content/Texts/`, without ".json"
    const char* OwnName;    // in the language itself, so that players recognize their language in the list
    const char* WebCode;    // the language's code in web addresses
    NumberMarks Marks{};
    Font::Region Region = Font::Region::Japan;    // the country whose forms of Chinese characters are shown
};

inline constexpr NumberMarks PointForThousands{".", ","};
inline constexpr NumberMarks SpaceForThousands{"\u00A0", ","};    // a no-break space, so that lines don't break inside a number

/// In the order of `Language`.
inline constexpr LanguageRow Languages[] = {
    {"us-en", "English", "en"},
    {"ko-kr", "한국어", "ko", {}, Font::Region::Korea},
    {"tr-tr", "Türkçe", "tr", PointForThousands},
    {"zh-tw", "繁體中文", "zh-tw", {}, Font::Region::Taiwan},
    {"ja-jp", "日本語", "ja"},
    {"ru-ru", "Русский", "ru", SpaceForThousands},
    {"zh-cn", "简体中文", "zh-cn", {}, Font::Region::China},
    {"de-de", "Deutsch", "de", PointForThousands},
    {"es-es", "Español", "es", PointForThousands},
    {"pt-pt", "Português", "pt", SpaceForThousands},
};
}
