#pragma once

#include "engine/core/math.h"

#include <string_view>
#include <vector>

class Canvas;

enum class TextAlign : unsigned char { Left, Center, Right };

/// Returns 0 for `Left`, 0.5 for `Center` and 1 for `Right`.
float ShareOfFreeSpaceOnLeft(TextAlign align);

/// The look of a text. Lengths are in the units of the view in which the text is drawn.
struct TextStyle {
    float Size = 22;
    Color Tint;
    bool IsBold = false;
    TextAlign Align = TextAlign::Left;
    float Outline = 0;    // width of the line around the letters
    Color OutlineTint{0.067f, 0.086f, 0.114f, 1};
    float LineHeight = 1.3f;    // multiplies the size of the line's largest letter
    bool IsPlain = false;       // tags are shown as text

    bool operator==(const TextStyle&) const = default;
};

/// Returns the width of the widest word. In a narrower area, that word would have to be broken.
float WidestWordWidth(std::string_view text, const TextStyle& style);

/// A text that is laid out in lines, with the tags of `ReadRichText`.
class TextBlock {
public:
    TextBlock() = default;
    /// Breaks lines that would be wider than `maxWidth`, unless it is 0. Lines break between words; in Chinese and Japanese, between
    /// characters.
    TextBlock(std::string_view text, const TextStyle& style, float maxWidth = 0);

    Vec2 Size() const { return m_Size; }
    /// Draws the text. `topLeft` is its upper left corner in the canvas's view. The letters are upright even if the view
    /// is rotated or mirrored.
    void Draw(Canvas& canvas, Vec2 topLeft, Color tint = {}) const;

private:
    struct Letter {
        char32_t Character;
        Vec2 Pen;    // start of the letter on the base line, from the text's upper left corner
        float Size;
        Color Tint;
        bool IsItalic;
    };
    struct Line {
        size_t First;    // index of its first letter
        float Width;
        float Height;
    };

    float AdvanceOf(const Letter& letter) const;
    void BreakLines(float maxWidth);
    void AlignLines(float maxWidth);
    void DrawOutline(Canvas& canvas, Vec2 textCorner, float alpha) const;
    void DrawLetter(Canvas& canvas, const Letter& letter, Vec2 textCorner, Vec2 shift, Color color) const;

    TextStyle m_Style;
    std::vector<Letter> m_Letters;
    std::vector<Line> m_Lines;
    Vec2 m_Size;
};
