#include "engine/core/sheet.h"

#include "engine/core/log.h"

namespace {
/// Removes the first row from the text and returns its cells. Between quotes, a comma or a line break belongs to the cell, and ""
/// stands for one quote.
std::vector<std::string> TakeRow(std::string_view& text)
{
    std::vector<std::string> cells(1);    // the first cell, still empty
    bool isInQuotes = false;
    while (!text.empty()) {
        const char c = text.front();
        text.remove_prefix(1);
        const bool isDoubledQuote = isInQuotes && c == '"' && text.starts_with('"');
        if (isDoubledQuote) {
            cells.back() += c;
            text.remove_prefix(1);
        } else if (c == '"') {
            isInQuotes = !isInQuotes;
        } else if (isInQuotes) {
            cells.back() += c;
        } else if (c == ',') {
            cells.emplace_back();
        } else if (c == '\n') {
            break;
        } else if (c != '\r') {    // in files from Windows, `\r` stands in front of each line break
            cells.back() += c;
        }
    }
    return cells;
}
}

/// Reads a table from text in CSV format. The first row has the names of the columns. Logs an error for each row that has too few or too
/// many cells.
Sheet::Sheet(std::string fileName, std::string_view text) : m_FileName(std::move(fileName))
{
    constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";    // some spreadsheets begin their files with it
    if (text.starts_with(ByteOrderMark))
        text.remove_prefix(ByteOrderMark.size());
    m_Columns = TakeRow(text);
    for (std::string& column : m_Columns)
        column = column.substr(0, column.find(" ("));    // without the unit: "Range (m)" becomes "Range"
    constexpr auto WholeRow = std::nullopt;
    while (!text.empty()) {
        const size_t row = m_Rows.size();
        m_Rows.push_back(TakeRow(text));
        if (!IsComplete(row))
            Report(row, WholeRow, std::to_string(m_Rows[row].size()) + " cells for " + std::to_string(m_Columns.size()) + " columns");
    }
}

const std::string& Sheet::Cell(size_t row, size_t column) const
{
    static const std::string empty;
    return column < m_Rows[row].size() ? m_Rows[row][column] : empty;
}

std::optional<size_t> Sheet::FindColumn(std::string_view name) const
{
    const auto found = std::ranges::find(m_Columns, name);
    if (found == m_Columns.end())
        return std::nullopt;
    return static_cast<size_t>(found - m_Columns.begin());
}

size_t Sheet::Column(std::string_view name) const
{
    if (const auto column = FindColumn(name))
        return *column;
    throw Error(m_FileName + " has no column " + std::string(name));
}

void Sheet::Report(size_t row, std::optional<size_t> column, std::string_view what) const
{
    constexpr size_t FirstRow = 2;    // `row` 0 is row 2 of the spreadsheet, below the names of the columns
    const std::string place = m_FileName + ", row " + std::to_string(row + FirstRow);
    Log::Error(place + (column ? ", column " + m_Columns[*column] : "") + ": " + std::string(what));
}
