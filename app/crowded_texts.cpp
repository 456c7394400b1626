#include "app/crowded_texts.h"

#include "engine/core/error.h"
#include "engine/interface/unreadable.h"

#include <algorithm>
#include <fstream>

namespace Korvane {
void CrowdedTexts::Collect()
{
    for (auto& [control, text] : FindUnreadableTexts()) {
        std::ranges::replace(text, '\n', '|');    // each text gets only one line in the file
        m_Texts[control] = std::move(text);
    }
}

void CrowdedTexts::Write(const std::string& file) const
{
    std::ofstream out(file);
    for (const auto& [control, text] : m_Texts)
        out << control << ": " << text << "\n";
    if (!out.flush())
        throw Error("Can't write " + file);
}
}
