#include "app/crowded_texts.h"

#include "engine/core/error.h"
#include "engine/interface/label.h"
#include "engine/interface/seen.h"
#include "engine/interface/text_fit.h"

#include <fstream>

void CrowdedTexts::Look()
{
    for (const auto& control : SeenControls()) {
        const auto label = control.Object().Get<Label>();
        if (!label || control.Tint.a <= 0 || label->Text().empty() || FitsItsArea(*label))
            continue;
        std::string path = control.Object().Name();
        for (auto above = control.Object().Parent(); above; above = above->Parent())
            path = above->Name() + "/" + path;
        m_Texts[path] = label->Text();
        std::ranges::replace(m_Texts[path], '\n', '|');    // a line for each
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
