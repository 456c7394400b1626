#pragma once

#include "engine/core/number_marks.h"
#include "engine/text/font.h"

namespace Korvane::I18N {
/// What is known of a language beside its words.
struct LanguageRow {
    const char* File;       // in `content/Texts/`, without its ending
    const char* OwnName;    // everybody finds his own language in his own letters
    const char* OnTheWeb;
    NumberMarks Marks{};
    Font::Region Region = Font::Region::Japan;    // whose forms Chinese characters take
};

inline constexpr NumberMarks WithPoints{".", ","}, WithSpaces{"\u00A0", ","};    // the space doesn't end a line

/// In the order of `Language`.
inline constexpr LanguageRow Languages[] = {
    {"us-en", "English", "en"},
    {"ko-kr", "한국어", "ko", {}, Font::Region::Korea},
    {"tr-tr", "Türkçe", "tr", WithPoints},
    {"zh-tw", "繁體中文", "zh-tw", {}, Font::Region::Taiwan},
    {"ja-jp", "日本語", "ja"},
    {"ru-ru", "Русский", "ru", WithSpaces},
    {"zh-cn", "简体中文", "zh-cn", {}, Font::Region::China},
    {"de-de", "Deutsch", "de", WithPoints},
    {"es-es", "Español", "es", WithPoints},
    {"pt-pt", "Português", "pt", WithSpaces},
};
}
