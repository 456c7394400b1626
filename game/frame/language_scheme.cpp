#include "game/frame/language_scheme.h"

#include "engine/storage/record.h"

namespace Korvane::I18N {
namespace {
/// Returns null if the record is null or lacks this member.
const Json* FindMember(const Json* record, std::string_view name) { return record ? record->Find(name) : nullptr; }

template <class T>
void ReadMember(const Json* record, std::string_view name, T& into)
{
    into = {};
    if (const Json* member = FindMember(record, name))
        Records::Read(*member, into);
}

/// Removes the first name from a list like "close, confirm, Submit", and returns it.
std::string_view TakeFirstName(std::string_view& names)
{
    constexpr std::string_view Separator = ", ";
    const auto first = names.substr(0, names.find(Separator));
    names.remove_prefix(std::min(first.size() + Separator.size(), names.size()));
    return first;
}

/// Reads members of `record` into `texts`. `names` contains the name of each text, in the same order. Missing texts become empty.
void ReadTexts(const Json* record, std::string_view names, std::initializer_list<std::string*> texts)
{
    for (auto* text : texts)
        ReadMember(record, TakeFirstName(names), *text);
}

// These macros turn each record in texts.inc into the call of a lambda. RECORD(topBar) TEXTS(Profile, Ranks) END(topBar) becomes
//     [](auto& record, const Json* from) { <reads Profile and Ranks> }(record.topBar, FindMember(from, "topBar"));
// TEXTS doesn't use its arguments, because `VisitTexts` passes the names and the texts of the record.
#define RECORD(name) [](auto& record, const Json* from) {
#define TEXTS(...) record.VisitTexts([from](const char* names, auto&... texts) { ReadTexts(from, names, {&texts...}); });
#define LIST(name) ReadMember(from, #name, record.name);
#define END(name)                                                                                                                          \
    }                                                                                                                                      \
    (record.name, FindMember(from, #name));

/// Reads all records of texts.inc.
void ReadRecords(LanguageScheme& record, const Json* from)
{
#include "game/frame/texts.inc"
}
}

bool LanguageScheme::Read(std::string_view json, LanguageScheme& into)
{
    const auto file = Json::Parse(json);
    if (!file)
        return false;
    ReadRecords(into, &*file);
    ReadMember(&*file, "equipment", into.equipment);
    return true;
}
}
