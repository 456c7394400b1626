#pragma once

#include "engine/core/number_marks.h"
#include "engine/text/font.h"

namespace Korvane::I18N {
/// What is known of a language beside its words.
struct LanguageRow {
    const char* File;       // in `content/Texts/`, without its ending
    const char* OwnName;    // everybody finds his own language in his own letters
    NumberMarks Marks{};
    Font::Region Region = Font::Region::Japan;    // whose forms Chinese characters take
};

inline constexpr NumberMarks WithPoints{".", ","}, WithSpaces{"\u00A0", ","};    // the space doesn't end a line

/// In the order of `Language`.
inline constexpr LanguageRow Languages[] = {
    {"us-en", "English"},
    {"ko-kr", "한국어", {}, Font::Region::Korea},
    {"tr-tr", "Türkçe", WithPoints},
    {"zh-tw", "繁體中文", {}, Font::Region::Taiwan},
    {"ja-jp", "日本語"},
    {"ru-ru", "Русский", WithSpaces},
    {"zh-cn", "简体中文", {}, Font::Region::China},
    {"de-de", "Deutsch", WithPoints},
    {"es-es", "Español", WithPoints},
    {"pt-pt", "Português", WithSpaces},
};
}
