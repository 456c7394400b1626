#include "game/frame/prefs_data.h"

#include "engine/core/text_reader.h"

namespace Korvane {
namespace PrefsData {
std::vector<std::string> StoredList::Get() const
{
    const std::string all = Preferences::GetText(Key);
    const auto parts = Split(all, ',');
    return {parts.begin(), parts.end()};
}

void StoredList::Set(const std::vector<std::string>& values) const
{
    std::string all;
    for (size_t i = 0; i < values.size(); ++i)
        all += (i > 0 ? "," : "") + values[i];
    Preferences::SetText(Key, all);
}
}
}
