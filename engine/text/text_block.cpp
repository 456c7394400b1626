#include "engine/text/text_block.h"

#include "engine/core/utf8.h"
#include "engine/drawing/canvas.h"
#include "engine/text/font.h"
#include "engine/text/rich_text.h"

namespace {
constexpr float Slant = 0.2f;    // of italic letters

/// Scripts that may break between any two characters.
bool BreaksAnywhere(char32_t c) { return (c >= 0x2e80 && c <= 0x9fff) || (c >= 0xac00 && c <= 0xd7af) || (c >= 0xff00 && c <= 0xffef); }

/// Signs that may not begin a line there.
bool BelongsToTheLineBefore(char32_t c)
{
    constexpr std::u32string_view signs = U"、。，．・：；？！）」』】〉》ー…％々ぁぃぅぇぉっゃゅょァィゥェォッャュョ,.:;!?)%";
    return signs.find(c) != signs.npos;
}

/// Signs that may not end one.
bool BelongsToTheLineAfter(char32_t c)
{
    constexpr std::u32string_view signs = U"（「『【〈《(+-";
    return signs.find(c) != signs.npos;
}

/// Whether a line may end between these two.
bool MayBreak(char32_t before, char32_t after)
{
    if (before == ' ')
        return true;
    if (BreaksAnywhere(before) || BreaksAnywhere(after))
        return !BelongsToTheLineBefore(after) && !BelongsToTheLineAfter(before);
    return before == '-' && after >= 'A';    // between the parts of a long word, not before a number
}
}

TextBlock::TextBlock(std::string_view text, const TextStyle& style, float width) : m_Style(style)
{
    for (const auto& run : style.IsPlain ? std::vector{TextRun{std::string(text), {}, {}, false}} : ReadRichText(text)) {
        for (size_t at = 0; at < run.Text.size();) {
            const char32_t character = NextCharacter(run.Text, at);
            if (character != '\r')
                m_Letters.push_back({character, {}, run.Size.value_or(style.Size), run.Tint.value_or(style.Tint), run.IsItalic});
        }
    }
    Break(width);
    Align(width);
}

float WidestWord(std::string_view text, const TextStyle& style)
{
    float widest = 0, pen = 0;
    char32_t last = ' ';
    for (const auto& run : style.IsPlain ? std::vector{TextRun{std::string(text), {}, {}, false}} : ReadRichText(text)) {
        for (size_t at = 0; at < run.Text.size();) {
            const char32_t character = NextCharacter(run.Text, at);
            if (character == '\n' || MayBreak(last, character))
                pen = 0;
            if (character > ' ')
                pen += Font::Advance(character, style.IsBold) * run.Size.value_or(style.Size);
            widest = std::max(widest, pen);
            last = character == '\n' ? ' ' : character;
        }
    }
    return widest;
}

void TextBlock::Break(float width)
{
    float pen = 0, widthAtBreak = 0;
    size_t first = 0, lastBreak = 0;    // the line may end before the letter `lastBreak`
    const auto endLine = [&](size_t end, float lineWidth) {
        float height = m_Style.Size;
        for (size_t i = first; i < end; ++i)
            height = std::max(height, m_Letters[i].Size);
        m_Lines.push_back({first, lineWidth, height * m_Style.LineHeight});
        first = lastBreak = end;
    };
    for (size_t i = 0; i < m_Letters.size(); ++i) {
        auto& letter = m_Letters[i];
        if (letter.Character == '\n') {
            endLine(i + 1, pen);
            pen = 0;
            continue;
        }
        if (i > first && MayBreak(m_Letters[i - 1].Character, letter.Character)) {
            lastBreak = i;
            widthAtBreak = m_Letters[i - 1].Character == ' ' ? m_Letters[i - 1].Pen.x : pen;
        }
        const float advance = Font::Advance(letter.Character, m_Style.IsBold) * letter.Size;
        if (width > 0 && pen + advance > width && letter.Character != ' ' && i > first) {
            if (lastBreak <= first)
                lastBreak = i, widthAtBreak = pen;    // a word longer than the line
            const size_t next = lastBreak;
            endLine(next, widthAtBreak);
            pen = 0;
            for (size_t moved = next; moved < i; ++moved) {
                m_Letters[moved].Pen.x = pen;
                pen += Font::Advance(m_Letters[moved].Character, m_Style.IsBold) * m_Letters[moved].Size;
            }
        }
        letter.Pen.x = pen;
        pen += advance;
    }
    endLine(m_Letters.size(), pen);
}

void TextBlock::Align(float width)
{
    for (const auto& line : m_Lines)
        m_Size.x = std::max(m_Size.x, line.Width);
    const float room = width > 0 ? width : m_Size.x;
    float top = 0;
    for (size_t i = 0; i < m_Lines.size(); ++i) {
        const auto& line = m_Lines[i];
        const float free = room - line.Width;
        const float shift = m_Style.Align == TextAlign::Left ? 0 : m_Style.Align == TextAlign::Right ? free : free / 2;
        const float size = line.Height / m_Style.LineHeight;
        const float base = top + (line.Height - size * (Font::Ascent + Font::Descent)) / 2 + size * Font::Ascent;
        const size_t end = i + 1 < m_Lines.size() ? m_Lines[i + 1].First : m_Letters.size();
        for (size_t letter = line.First; letter < end; ++letter) {
            m_Letters[letter].Pen.x += shift;
            m_Letters[letter].Pen.y = -base;
        }
        top += line.Height;
    }
    m_Size.y = top;
}

void TextBlock::Draw(Canvas& canvas, Vec2 topLeft, Color tint) const
{
    const float pixels = canvas.PixelsPerUnit();
    const float scale = canvas.ScreenLength(1);
    const Vec2 corner = canvas.View() * topLeft;
    const auto draw = [&](const Letter& letter, Vec2 shift, Color color) {
        const int pixelSize = static_cast<int>(std::lround(letter.Size * scale * pixels));
        if (letter.Character <= ' ' || pixelSize < 2 || color.a <= 0)
            return;
        const auto glyph = Font::Find(letter.Character, m_Style.IsBold, pixelSize);
        if (glyph.Width() == 0)
            return;
        // Whole pixels keep the letters crisp.
        const Vec2 pen = corner + letter.Pen * scale;
        const Vec2 lower{(std::round(pen.x * pixels) + static_cast<float>(glyph.Left)) / pixels + shift.x,
                         (std::round(pen.y * pixels) + static_cast<float>(glyph.Bottom)) / pixels + shift.y};
        const Vec2 size{static_cast<float>(glyph.Width()) / pixels, static_cast<float>(glyph.Height()) / pixels};
        canvas.Glyph({lower, lower + size}, letter.IsItalic ? Slant : 0, glyph.u0, glyph.v0, glyph.u1, glyph.v1, color);
    };
    if (m_Style.Outline > 0) {
        const float reach = m_Style.Outline * scale;
        const Color outline =
            m_Style.OutlineTint.WithAlpha(m_Style.OutlineTint.a * std::pow(tint.a, 3.0f));    // its copies cover each other
        for (int i = 0; i < 8; ++i) {
            const float angle = Pi / 4 * static_cast<float>(i);
            for (const auto& letter : m_Letters)
                draw(letter, Vec2{std::cos(angle), std::sin(angle)} * reach, outline);
        }
    }
    for (const auto& letter : m_Letters)
        draw(letter, {}, letter.Tint * tint);
}
