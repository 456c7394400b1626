#pragma once

#include "engine/core/math.h"

#include <string_view>
#include <vector>

class Canvas;

enum class TextAlign : unsigned char { Left, Center, Right };

struct TextStyle {
    float Size = 22;
    Color Tint;
    bool IsBold = false;
    TextAlign Align = TextAlign::Left;
    float Outline = 0;    // width around the letters
    Color OutlineTint{0.067f, 0.086f, 0.114f, 1};
    float LineHeight = 1.3f;    // of the size
    bool IsPlain = false;       // tags are shown as they stand

    bool operator==(const TextStyle&) const = default;
};

/// The width of the longest piece of a text that a line can't break.
float WidestWord(std::string_view text, const TextStyle& style);

/// A laid-out text, with the tags of `rich_text.h`. It wraps at a width if there is one: between words, or between
/// characters in Chinese, Japanese and Korean.
class TextBlock {
public:
    TextBlock() = default;
    TextBlock(std::string_view text, const TextStyle& style, float width = 0);

    Vec2 Size() const { return m_Size; }
    /// Where its upper left corner lies, in the canvas's view. Letters stand upright whatever the view does.
    void Draw(Canvas& canvas, Vec2 topLeft, Color tint = {}) const;

private:
    struct Letter {
        char32_t Character;
        Vec2 Pen;    // on the base line, from the upper left corner
        float Size;
        Color Tint;
        bool IsItalic;
    };
    struct Line {
        size_t First;
        float Width;
        float Height;
    };

    void Break(float width);
    void Align(float width);

    TextStyle m_Style;
    std::vector<Letter> m_Letters;
    std::vector<Line> m_Lines;
    Vec2 m_Size;
};
