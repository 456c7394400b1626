#include "engine/interface/text_fit.h"

#include "engine/drawing/long_words.h"
#include "engine/interface/area.h"
#include "engine/interface/label.h"

namespace {
constexpr float SmallestForLongWords = 0.7f;    // of the size; then the word breaks
constexpr float Tolerance = 0.5f;
}

TextStyle FittedTo(float width, std::string_view text, TextStyle style, float smallest)
{
    if (width <= 0)
        return style;
    if (smallest > 0) {
        const float whole = TextBlock(text, style).Size().x;
        if (whole > width)
            style.Size = std::max(smallest, std::floor(style.Size * width / whole));
    }
    const float widest = WidestWord(text, style);
    if (widest > width)
        style.Size = std::max(style.Size * SmallestForLongWords, std::floor(style.Size * width / widest));
    return style;
}

bool FitsItsArea(const Label& label)
{
    const Vec2 room = label.Get<Area>()->Size();
    const auto style = FittedTo(room.x, label.Text(), label.m_Style, label.m_SmallestSize);
    const float freeAboveAndBelow = (style.LineHeight - 1) * style.Size;    // of the lines
    return WidestWord(label.Text(), style) <= room.x + Tolerance &&
           TextBlock(label.Text(), style, room.x).Size().y - freeAboveAndBelow <= room.y + Tolerance;
}
