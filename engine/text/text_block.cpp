#include "engine/text/text_block.h"

#include "engine/core/utf8.h"
#include "engine/drawing/canvas.h"
#include "engine/text/font.h"
#include "engine/text/rich_text.h"

namespace {
constexpr float Slant = 0.2f;    // of italic letters: how far their upper end is shifted to the right, as a share of their height

/// Whether a character is Chinese or Japanese. Lines may break between any two of them, but only between whole words in Korean.
bool IsEastAsian(char32_t c) { return (c >= 0x2e80 && c <= 0x9fff) || (c >= 0xff00 && c <= 0xffef); }

/// Whether `c` must not be the first character of a line. Only applies beside an East Asian character.
bool IsForbiddenAtStart(char32_t c)
{
    constexpr std::u32string_view characters = U"、。，．・：；？！）」』】〉》ー…％々ぁぃぅぇぉっゃゅょァィゥェォッャュョ,.:;!?)%";
    return characters.find(c) != characters.npos;
}

/// Whether `c` must not be the last character of a line. Only applies beside an East Asian character.
bool IsForbiddenAtEnd(char32_t c)
{
    constexpr std::u32string_view characters = U"（「『【〈《(+-";
    return characters.find(c) != characters.npos;
}

/// Whether a line may end between two characters.
bool MayBreak(char32_t before, char32_t after)
{
    if (before == ' ')
        return true;
    if (IsEastAsian(before) || IsEastAsian(after))
        return !IsForbiddenAtStart(after) && !IsForbiddenAtEnd(before);
    return before == '-' && after >= 'A';    // after the hyphen of a word, but not between a minus and its number
}

std::vector<TextRun> RunsOf(std::string_view text, const TextStyle& style)
{
    if (!style.IsPlain)
        return ReadRichText(text);
    TextRun wholeText;
    wholeText.Text = text;
    return {wholeText};
}
}

/// Lays out a text in lines that aren't wider than `maxWidth`. With 0, lines end only at the line breaks of the text.
TextBlock::TextBlock(std::string_view text, const TextStyle& style, float maxWidth) : m_Style(style)
{
    for (const auto& run : RunsOf(text, style)) {    // a run is a part of the text in which all letters look the same
        for (size_t at = 0; at < run.Text.size();) {
            const char32_t character = NextCharacter(run.Text, at);    // moves `at` on
            if (character != '\r')
                m_Letters.push_back({.Character = character,
                                     .Pen = {},    // set by `BreakLines` and `AlignLines`
                                     .Size = run.Size.value_or(style.Size),
                                     .Tint = run.Tint.value_or(style.Tint),
                                     .IsItalic = run.IsItalic});
        }
    }
    BreakLines(maxWidth);
    AlignLines(maxWidth);
}

float ShareOfFreeSpaceOnLeft(TextAlign align)
{
    switch (align) {
    case TextAlign::Left: return 0;
    case TextAlign::Center: return 0.5f;
    case TextAlign::Right: break;
    }
    return 1;
}

float WidestWordWidth(std::string_view text, const TextStyle& style)
{
    float widest = 0;
    float width = 0;    // of the current word so far
    char32_t last = ' ';
    for (const auto& run : RunsOf(text, style)) {
        for (size_t at = 0; at < run.Text.size();) {
            const char32_t character = NextCharacter(run.Text, at);    // moves `at` on
            if (character == '\n' || MayBreak(last, character))        // a new word begins
                width = 0;
            if (character > ' ')
                width += Font::Advance(character, style.IsBold) * run.Size.value_or(style.Size);
            widest = std::max(widest, width);
            last = character == '\n' ? ' ' : character;    // a line break separates words like a blank
        }
    }
    return widest;
}

float TextBlock::AdvanceOf(const Letter& letter) const { return Font::Advance(letter.Character, m_Style.IsBold) * letter.Size; }

/// Divides the letters into lines, and sets how far each letter is from the left end of its line.
void TextBlock::BreakLines(float maxWidth)
{
    size_t lineStart = 0;
    size_t wordStart = 0;         // the last letter before which the line may end
    float widthBeforeWord = 0;    // width of the line if it ends before `wordStart`
    float pen = 0;
    const auto endLine = [&](size_t end, float width) {
        float size = m_Style.Size;
        for (size_t i = lineStart; i < end; ++i)
            size = std::max(size, m_Letters[i].Size);
        m_Lines.push_back({lineStart, width, size * m_Style.LineHeight});
        lineStart = end;
        wordStart = end;
    };
    for (size_t i = 0; i < m_Letters.size(); ++i) {
        auto& letter = m_Letters[i];
        if (letter.Character == '\n') {
            endLine(i + 1, pen);
            pen = 0;
            continue;
        }
        if (i > lineStart && MayBreak(m_Letters[i - 1].Character, letter.Character)) {
            const auto& previous = m_Letters[i - 1];
            wordStart = i;
            widthBeforeWord = previous.Character == ' ' ? previous.Pen.x : pen;    // a blank at the end of a line doesn't count
        }
        const float advance = AdvanceOf(letter);
        const bool isTooWide = maxWidth > 0 && pen + advance > maxWidth;
        if (isTooWide && letter.Character != ' ' && i > lineStart) {
            if (wordStart <= lineStart) {    // a single word is wider than the line, so it is broken here
                wordStart = i;
                widthBeforeWord = pen;
            }
            endLine(wordStart, widthBeforeWord);
            // The letters of the word so far move to the new line.
            pen = 0;
            for (size_t moved = lineStart; moved < i; ++moved) {
                m_Letters[moved].Pen.x = pen;
                pen += AdvanceOf(m_Letters[moved]);
            }
        }
        letter.Pen.x = pen;
        pen += advance;
    }
    endLine(m_Letters.size(), pen);
}

/// Moves the letters of each line sideways as `TextStyle::Align` asks, and down to the place of their line. Sets `m_Size`.
void TextBlock::AlignLines(float maxWidth)
{
    for (const auto& line : m_Lines)
        m_Size.x = std::max(m_Size.x, line.Width);
    const float blockWidth = maxWidth > 0 ? maxWidth : m_Size.x;
    float top = 0;
    for (size_t i = 0; i < m_Lines.size(); ++i) {
        const auto& line = m_Lines[i];
        const float shift = (blockWidth - line.Width) * ShareOfFreeSpaceOnLeft(m_Style.Align);
        const float letterSize = line.Height / m_Style.LineHeight;    // size of the line's largest letter
        // The letters stand in the middle of the line's height.
        const float gapAbove = (line.Height - letterSize * (Font::Ascent + Font::Descent)) / 2;
        const float baseLine = top + gapAbove + letterSize * Font::Ascent;    // counted downwards from the top of the text
        const size_t end = i + 1 < m_Lines.size() ? m_Lines[i + 1].First : m_Letters.size();
        for (size_t letter = line.First; letter < end; ++letter) {
            m_Letters[letter].Pen.x += shift;
            m_Letters[letter].Pen.y = -baseLine;
        }
        top += line.Height;
    }
    m_Size.y = top;
}

void TextBlock::Draw(Canvas& canvas, Vec2 topLeft, Color tint) const
{
    constexpr Vec2 NoShift;
    const Vec2 textCorner = canvas.View() * topLeft;    // screen units
    if (m_Style.Outline > 0)
        DrawOutline(canvas, textCorner, tint.a);
    for (const auto& letter : m_Letters)
        DrawLetter(canvas, letter, textCorner, NoShift, letter.Tint * tint);
}

/// Draws eight shifted copies of the text. Where they overlap, they look less transparent than the text. So their alpha falls faster
/// while the text fades out.
void TextBlock::DrawOutline(Canvas& canvas, Vec2 textCorner, float alpha) const
{
    constexpr int Copies = 8;
    const float distance = canvas.ScreenLength(m_Style.Outline);
    const Color color = m_Style.OutlineTint.WithAlpha(m_Style.OutlineTint.a * std::pow(alpha, 3.0f));
    for (int i = 0; i < Copies; ++i) {
        const float angle = 2 * Pi / Copies * static_cast<float>(i);
        for (const auto& letter : m_Letters)
            DrawLetter(canvas, letter, textCorner, Vec2{std::cos(angle), std::sin(angle)} * distance, color);
    }
}

/// Draws a letter at its place in the text. `shift` moves it if it belongs to the outline. `textCorner` is the upper left corner of the
/// whole text. Both are in screen units.
void TextBlock::DrawLetter(Canvas& canvas, const Letter& letter, Vec2 textCorner, Vec2 shift, Color color) const
{
    const float pixelsPerScreenUnit = canvas.PixelsPerUnit();
    const int pixelSize = static_cast<int>(std::lround(canvas.ScreenLength(letter.Size) * pixelsPerScreenUnit));
    if (letter.Character <= ' ' || pixelSize < 2 || color.a <= 0)
        return;
    const auto glyph = Font::GlyphOf(letter.Character, m_Style.IsBold, pixelSize);
    if (glyph.Width() == 0)
        return;
    const float screenUnitsPerTextUnit = canvas.ScreenLength(1);
    const Vec2 pen = textCorner + letter.Pen * screenUnitsPerTextUnit;
    // Letters are crisp only at whole pixels, so the pen is rounded to one. `shift` isn't rounded: an outline needn't be crisp.
    const float left = std::round(pen.x * pixelsPerScreenUnit) + static_cast<float>(glyph.Left);
    const float bottom = std::round(pen.y * pixelsPerScreenUnit) + static_cast<float>(glyph.Bottom);
    const Vec2 lowerLeft{left / pixelsPerScreenUnit + shift.x, bottom / pixelsPerScreenUnit + shift.y};
    const Vec2 size{static_cast<float>(glyph.Width()) / pixelsPerScreenUnit, static_cast<float>(glyph.Height()) / pixelsPerScreenUnit};
    canvas.Glyph({lowerLeft, lowerLeft + size}, letter.IsItalic ? Slant : 0, glyph.u0, glyph.v0, glyph.u1, glyph.v1, color);
}
