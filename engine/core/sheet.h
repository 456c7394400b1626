#pragma once

#include "engine/core/cell.h"
#include "engine/core/text_reader.h"

#include <string>
#include <string_view>
#include <vector>

/// A table that a spreadsheet has saved as comma-separated text (CSV). The first row names the columns; a unit may follow in
/// parentheses: "m_Range (units)" is the column `m_Range`. Each mistake is logged with its file, row and column; the rest of
/// the table can still be used.
class Sheet {
public:
    /// `fileName` is only needed for messages.
    Sheet(std::string fileName, std::string_view text);

    const std::vector<std::string>& Columns() const { return m_Columns; }
    size_t RowCount() const { return m_Rows.size(); }
    /// The text of a cell, or an empty one if the row has too few cells.
    const std::string& Cell(size_t row, size_t column) const;
    /// Whether the row has exactly one cell for each column.
    bool IsComplete(size_t row) const { return m_Rows[row].size() == m_Columns.size(); }
    std::optional<size_t> FindColumn(std::string_view name) const;
    /// Returns the index of a column. Raises an error if there is no column with this name.
    size_t Column(std::string_view name) const;
    /// Logs what is wrong with a cell, or with the whole row if `column` is empty. Row 0 is the first one below the names of the columns;
    /// the log shows the number that the row has in the spreadsheet.
    void Report(size_t row, std::optional<size_t> column, std::string_view what) const;

private:
    std::string m_FileName;
    std::vector<std::string> m_Columns;
    std::vector<std::vector<std::string>> m_Rows;
};

/// One row of a `Sheet`. Finds its cells by the names of the columns.
class SheetRow {
public:
    SheetRow(const Sheet& sheet, size_t row) : m_Sheet(sheet), m_Row(row) {}

    bool IsEmpty(std::string_view column) const { return Text(column).empty(); }
    bool IsComplete() const { return m_Sheet.IsComplete(m_Row); }
    /// Returns `T{}` if the cell is empty or can't be parsed. Raises an error if the sheet has no such column.
    template <class T>
    T Get(std::string_view column) const
    {
        T value{};
        TryRead(column, Text(column), value);
        return value;
    }
    /// Reads a cell into `value`. Leaves `value` as it is if the cell is empty or can't be parsed, or if the sheet has no such column.
    template <class T>
    void ReadInto(std::string_view column, T& value) const
    {
        if (m_Sheet.FindColumn(column))
            TryRead(column, Text(column), value);
    }
    /// Returns the values of a cell that contains several values, separated by blanks.
    template <class T>
    std::vector<T> List(std::string_view column) const
    {
        std::vector<T> values;
        for (const auto word : SplitWords(Text(column))) {
            T value{};
            if (TryRead(column, std::string(word), value))
                values.push_back(value);
        }
        return values;
    }
    void Report(std::string_view column, std::string_view what) const { m_Sheet.Report(m_Row, m_Sheet.Column(column), what); }

private:
    const std::string& Text(std::string_view column) const { return m_Sheet.Cell(m_Row, m_Sheet.Column(column)); }
    /// Returns whether `text` could be parsed as a value of this column. Logs an error if not, unless the text is empty.
    template <class T>
    bool TryRead(std::string_view column, const std::string& text, T& value) const
    {
        if (text.empty())
            return false;
        try {
            ::Cell::Read(text, value);
            return true;
        } catch (const Error& error) {
            Report(column, error.what());
            return false;
        }
    }

    const Sheet& m_Sheet;
    size_t m_Row;
};
