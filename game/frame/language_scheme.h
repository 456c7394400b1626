#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Korvane::I18N {
/// All texts of one language: `texts.common.close`. What its file doesn't have is empty.
struct LanguageScheme {
#define RECORD(name) struct {
#define TEXTS(...)                                                                                                                         \
    std::string __VA_ARGS__;                                                                                                               \
    void EachText(auto visit) { visit(#__VA_ARGS__, __VA_ARGS__); }
#define LIST(name) std::vector<std::string> name;
#define END(name)                                                                                                                          \
    }                                                                                                                                      \
    name;
#include "game/frame/texts.inc"

    /// Names and descriptions of the items, by the keys of `items.inc`.
    std::map<std::string, std::string, std::less<>> equipment;

    /// False, and nothing is changed, if the text is no JSON.
    static bool Read(std::string_view json, LanguageScheme& into);
};
namespace Korvane {
}
}
