/*
 * Shrinks a text in up to two steps, first towards a single line and then for its widest word, and
 * checks labels by measuring them in the style that results.
 */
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
    // Measured at the size that the step above has left. With size 20 and width 80, a word 100
    // wide brings the size to 16; one 160 wide would need 10, but the size stops at about 14.
    const float widest = WidestWord(text, style);
    if (widest > width)
        style.Size = std::max(style.Size * SmallestForLongWords, std::floor(style.Size * width / widest));
    return style;
}

bool FitsItsArea(const Label& label)
{
    const Vec2 room = label.Get<Area>()->Size();
    const auto text = std::string_view(label.Text()).substr(0, label.Text().find_last_not_of('\n') + 1);    // empty lines at its end need no room
    const auto style = FittedTo(room.x, text, label.m_Style, label.m_SmallestSize);
    const float freeAboveAndBelow = (style.LineHeight - 1) * style.Size;    // of the lines
    return WidestWord(text, style) <= room.x + Tolerance &&
           TextBlock(text, style, room.x).Size().y - freeAboveAndBelow <= room.y + Tolerance;
}
