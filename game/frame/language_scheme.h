#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Korvane::I18N {
/// All texts of one language, e.g. `texts.common.close`. Texts that the language's file doesn't contain are empty.
struct LanguageScheme {
    // Each record in texts.inc becomes a struct, and each of its keys a text in it.
#define RECORD(name) struct {
#define TEXTS(...)                                                                                                                         \
    std::string __VA_ARGS__;                                                                                                               \
    void VisitTexts(auto visit) { visit(#__VA_ARGS__, __VA_ARGS__); }
#define LIST(name) std::vector<std::string> name;
#define END(name)                                                                                                                          \
    }                                                                                                                                      \
    name;
#include "game/frame/texts.inc"

    /// The names and descriptions of the items, by the keys in `items.inc`.
    std::map<std::string, std::string, std::less<>> equipment;

    /// Reads the content of a language file. Returns false and changes nothing if it isn't valid JSON.
    static bool Read(std::string_view json, LanguageScheme& into);
};
}
