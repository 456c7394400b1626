#include "engine/core/sheet.h"

#include "engine/core/log.h"

namespace {
/// Takes the next row off the text. In quotes, a comma or a line break is part of the cell and "" is one quote.
std::vector<std::string> TakeRow(std::string_view& text)
{
    std::vector<std::string> cells(1);
    bool isQuoted = false;
    while (!text.empty()) {
        const char c = text.front();
        text.remove_prefix(1);
        if (isQuoted && c == '"' && text.starts_with('"')) {
            cells.back() += c;
            text.remove_prefix(1);
        } else if (c == '"') {
            isQuoted = !isQuoted;
        } else if (isQuoted) {
            cells.back() += c;
        } else if (c == ',') {
            cells.emplace_back();
        } else if (c == '\n') {
            break;
        } else if (c != '\r') {
            cells.back() += c;
        }
    }
    return cells;
}
}

Sheet::Sheet(std::string fileName, std::string_view text) : m_FileName(std::move(fileName))
{
    if (text.starts_with("\xEF\xBB\xBF"))    // some spreadsheets mark UTF-8 so
        text.remove_prefix(3);
    m_Columns = TakeRow(text);
    for (std::string& column : m_Columns)
        column.erase(std::min(column.find(" ("), column.size()));
    while (!text.empty()) {
        const size_t cells = m_Rows.emplace_back(TakeRow(text)).size();
        if (cells != m_Columns.size())
            Report(m_Rows.size() - 1, std::nullopt, std::to_string(cells) + " cells for " + std::to_string(m_Columns.size()) + " columns");
    }
}

const std::string& Sheet::Cell(size_t row, size_t column) const
{
    static const std::string nothing;
    return column < m_Rows[row].size() ? m_Rows[row][column] : nothing;
}

std::optional<size_t> Sheet::FindColumn(std::string_view name) const
{
    const auto found = std::ranges::find(m_Columns, name);
    return found == m_Columns.end() ? std::nullopt : std::optional(static_cast<size_t>(found - m_Columns.begin()));
}

size_t Sheet::Column(std::string_view name) const
{
    if (const auto column = FindColumn(name))
        return *column;
    throw Error(m_FileName + " has no column " + std::string(name));
}

void Sheet::Report(size_t row, std::optional<size_t> column, std::string_view what) const
{
    const size_t firstRow = 2;    // below the names
    const std::string place = m_FileName + ", row " + std::to_string(row + firstRow);
    Log::Error(place + (column ? ", column " + m_Columns[*column] : "") + ": " + std::string(what));
}
