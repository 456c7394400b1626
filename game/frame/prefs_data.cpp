#include "game/frame/prefs_data.h"

#include "engine/core/text_reader.h"

namespace Korvane {
namespace PrefsData {
std::vector<std::string> StoredList::Get() const
{
    const std::string joined = Preferences::GetText(Key);
    const auto parts = Split(joined, ',');
    return {parts.begin(), parts.end()};
}

void StoredList::Set(const std::vector<std::string>& values) const
{
    std::string joined;
    for (size_t i = 0; i < values.size(); ++i)
        joined += (i > 0 ? "," : "") + values[i];
    Preferences::SetText(Key, joined);
}
}
}
