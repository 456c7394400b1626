#include "game/frame/language_scheme.h"

#include "engine/storage/record.h"

namespace Korvane::I18N {
namespace {
const Json* Member(const Json* record, std::string_view name) { return record ? record->Find(name) : nullptr; }

template <class T>
void ReadMember(const Json* record, std::string_view name, T& into)
{
    into = {};
    if (const Json* member = Member(record, name))
        Records::Read(*member, into);
}

/// The names stand in one text, "close, confirm, Submit", in the order of the members.
void ReadTexts(const Json* record, std::string_view names, std::initializer_list<std::string*> texts)
{
    for (auto* text : texts) {
        const size_t end = std::min(names.find(','), names.size());
        ReadMember(record, names.substr(0, end), *text);
        names.remove_prefix(std::min(end + 2, names.size()));
    }
}
}

bool LanguageScheme::Read(std::string_view json, LanguageScheme& into)
{
    const auto file = Json::Parse(json);
    if (!file)
        return false;
    LanguageScheme& record = into;
    const Json* const from = &*file;

#define RECORD(name) [](auto& record, const Json* from) {
#define TEXTS(...) record.EachText([from](const char* names, auto&... texts) { ReadTexts(from, names, {&texts...}); });
#define LIST(name) ReadMember(from, #name, record.name);
#define END(name)                                                                                                                          \
    }                                                                                                                                      \
    (record.name, Member(from, #name));
#include "game/frame/texts.inc"

    ReadMember(from, "equipment", record.equipment);
    return true;
}
}
