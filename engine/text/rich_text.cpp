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
        ReadPart(0, m_Text.size(), {});
        return std::move(m_Runs);
    }

private:
    struct Tag {
        TextRun Look;    // of the text inside the tag
        size_t ContentStart, ContentEnd;
        size_t End;    // after the closing tag
    };

    /// Adds the runs of a part of the text. Outside its tags, the part has the given look.
    void ReadPart(size_t from, size_t to, const TextRun& look)
    {
        size_t runStart = from;
        size_t at = from;
        while (at < to) {
            const auto tag = FindTag(at, to, look);
            if (!tag) {
                ++at;
                continue;
            }
            AddRun(runStart, at, look);
            ReadPart(tag->ContentStart, tag->ContentEnd, tag->Look);
            at = tag->End;
            runStart = at;
        }
        AddRun(runStart, to, look);
    }

    /// Returns the tag that begins at the index `at`, if there is one and it is closed before `to`.
    std::optional<Tag> FindTag(size_t at, size_t to, const TextRun& outerLook) const
    {
        if (m_Text[at] != '<')
            return std::nullopt;
        const size_t bracket = m_Text.find('>', at);
        if (bracket >= to)    // also true if there is no bracket: then `bracket` is `npos`, the highest number
            return std::nullopt;
        TextRun look = outerLook;
        const auto name = ApplyTag(std::string_view(m_Lower).substr(at + 1, bracket - at - 1), look);
        const size_t content = bracket + 1;
        const size_t closingTag = name.empty() ? m_Text.npos : FindClosingTag(name, content, to);
        if (closingTag == m_Text.npos)
            return std::nullopt;
        return Tag{look, content, closingTag, closingTag + name.size() + 3};    // 3 for the "</>" around the name
    }

    /// Changes the look as a tag such as "color=#ff0000" says. Returns the tag's name, or an empty one if the tag is invalid.
    static std::string_view ApplyTag(std::string_view tag, TextRun& look)
    {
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
            // The value can't be read, so the tag is invalid.
        }
        return {};
    }

    /// Returns where the closing tag begins, or `npos`. Skips inner tags of the same name, together with their closing tags.
    size_t FindClosingTag(std::string_view name, size_t from, size_t to) const
    {
        const std::string closing = "</" + std::string(name) + ">";
        const std::string opening = "<" + std::string(name) + (name == "i" ? ">" : "=");    // only <i> has no value
        int depth = 1;
        for (size_t at = from; at + closing.size() <= to; ++at) {
            if (m_Lower.compare(at, opening.size(), opening) == 0)
                ++depth;
            else if (m_Lower.compare(at, closing.size(), closing) == 0)
                --depth;
            if (depth == 0)
                return at;
        }
        return m_Lower.npos;
    }

    void AddRun(size_t from, size_t to, TextRun look)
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
