#include "game/frame/language_scheme.h"

#include "engine/storage/record.h"

namespace Korvane::I18N {
namespace {
/// `record` may be null, if the file doesn't contain it.
const Json* FindMember(const Json* record, std::string_view name) { return record ? record->Find(name) : nullptr; }

template <class T>
void ReadMember(const Json* record, std::string_view name, T& into)
{
    into = {};
    if (const Json* member = FindMember(record, name))
        Records::Read(*member, into);
}

/// Reads the members of `record` that have these names into `texts`. `names` is a list like "close, confirm, Submit", with one name for
/// each text, in the same order. Texts that `record` doesn't contain become empty.
void ReadTexts(const Json* record, std::string_view names, std::initializer_list<std::string*> texts)
{
    constexpr std::string_view Separator = ", ";
    for (auto* text : texts) {
        const size_t nameEnd = std::min(names.find(Separator), names.size());
        ReadMember(record, names.substr(0, nameEnd), *text);
        names.remove_prefix(std::min(nameEnd + Separator.size(), names.size()));
    }
}
}

bool LanguageScheme::Read(std::string_view json, LanguageScheme& into)
{
    const auto file = Json::Parse(json);
    if (!file)
        return false;
    LanguageScheme& record = into;    // the macros need this name
    const Json* const from = &*file;

    // These macros turn each record in texts.inc into the call of a lambda. RECORD(topBar) TEXTS(Profile, Ranks) END(topBar) becomes
    //     [](auto& record, const Json* from) { <reads Profile and Ranks> }(record.topBar, FindMember(from, "topBar"));
    // TEXTS doesn't use its arguments, because `VisitTexts` passes the names and the texts of the record.
#define RECORD(name) [](auto& record, const Json* from) {
#define TEXTS(...) record.VisitTexts([from](const char* names, auto&... texts) { ReadTexts(from, names, {&texts...}); });
#define LIST(name) ReadMember(from, #name, record.name);
#define END(name)                                                                                                                          \
    }                                                                                                                                      \
    (record.name, FindMember(from, #name));
#include "game/frame/texts.inc"

    ReadMember(from, "equipment", record.equipment);
    return true;
}
}
