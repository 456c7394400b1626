#include "engine/text/rich_text.h"

#include "engine/core/error.h"
#include "engine/core/text_reader.h"

#include <algorithm>
#include <cctype>

namespace {
std::string Lower(std::string_view text)
{
    std::string lower(text);
    std::transform(lower.begin(), lower.end(), lower.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    return lower;
}

class RichTextReader {
public:
    explicit RichTextReader(std::string_view text) : m_Text(text), m_Lower(Lower(text)) {}

    std::vector<TextRun> Read()
    {
        Read(0, m_Text.size(), {});
        return std::move(m_Runs);
    }

private:
    void Read(size_t from, size_t to, const TextRun& look)
    {
        size_t plain = from;    // where the text not yet written begins
        for (size_t at = from; at < to;) {
            const size_t close = m_Text[at] == '<' ? m_Text.find('>', at) : m_Text.npos;
            TextRun inner = look;
            const auto name = close < to ? Apply(at + 1, close, inner) : std::string_view{};
            const size_t end = name.empty() ? m_Text.npos : FindEnd(name, close + 1, to);
            if (end == m_Text.npos) {
                ++at;
                continue;
            }
            Write(plain, at, look);
            Read(close + 1, end, inner);
            at = plain = end + name.size() + 3;    // "</name>"
        }
        Write(plain, to, look);
    }

    /// Changes the look as the tag says. Returns the tag's name, or nothing if it isn't one.
    std::string_view Apply(size_t from, size_t to, TextRun& look) const
    {
        const auto tag = std::string_view(m_Lower).substr(from, to - from);
        try {
            if (tag == "i") {
                look.IsItalic = true;
                return "i";
            }
            if (tag.starts_with("color=")) {
                look.Tint = ReadColor(tag.substr(6));
                return "color";
            }
            if (tag.starts_with("size=")) {
                look.Size = ReadNumber(tag.substr(5));
                return "size";
            }
        } catch (const Error&) {
            // a tag with a value that can't be read is plain text
        }
        return {};
    }

    /// Where the closing tag of this name stands, past those of its own kind inside.
    size_t FindEnd(std::string_view name, size_t from, size_t to) const
    {
        const std::string closing = "</" + std::string(name) + ">";
        const std::string opening = "<" + std::string(name) + (name == "i" ? ">" : "=");
        int depth = 1;
        for (size_t at = from; at + closing.size() <= to; ++at) {
            if (m_Lower.compare(at, opening.size(), opening) == 0)
                ++depth;
            else if (m_Lower.compare(at, closing.size(), closing) == 0 && --depth == 0)
                return at;
        }
        return m_Lower.npos;
    }

    void Write(size_t from, size_t to, TextRun look)
    {
        if (from >= to)
            return;
        look.Text = m_Text.substr(from, to - from);
        m_Runs.push_back(std::move(look));
    }

    std::string_view m_Text;
    std::string m_Lower;
    std::vector<TextRun> m_Runs;
};
}

std::vector<TextRun> ReadRichText(std::string_view text) { return RichTextReader(text).Read(); }
