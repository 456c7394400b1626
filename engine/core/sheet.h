#pragma once

#include "engine/core/cell.h"
#include "engine/core/text_reader.h"

#include <string>
#include <string_view>
#include <vector>

/// A table that a spreadsheet saved as comma-separated text. Its first row names the columns; a unit may follow in
/// parentheses: "m_Range (units)" is the column `m_Range`. Each mistake is logged with its file, row and column, and the
/// rest still counts.
class Sheet {
public:
    /// The file's name is for messages only.
    Sheet(std::string fileName, std::string_view text);

    const std::vector<std::string>& Columns() const { return m_Columns; }
    size_t RowCount() const { return m_Rows.size(); }
    /// Empty as well where the row is shorter than the first one.
    const std::string& Cell(size_t row, size_t column) const;
    /// Whether it has a cell for each column.
    bool IsWhole(size_t row) const { return m_Rows[row].size() == m_Columns.size(); }
    /// By its name; none if it isn't there.
    std::optional<size_t> FindColumn(std::string_view name) const;
    /// The same, but one that isn't there is an error.
    size_t Column(std::string_view name) const;
    /// Logs what is wrong with a cell, or with a whole row, counted as the spreadsheet does.
    void Report(size_t row, std::optional<size_t> column, std::string_view what) const;

private:
    std::string m_FileName;
    std::vector<std::string> m_Columns;
    std::vector<std::vector<std::string>> m_Rows;
};

/// One row, whose cells are asked for by the names of their columns.
class SheetRow {
public:
    SheetRow(const Sheet& sheet, size_t row) : m_Sheet(sheet), m_Row(row) {}

    bool IsEmpty(std::string_view column) const { return Text(column).empty(); }
    bool IsWhole() const { return m_Sheet.IsWhole(m_Row); }
    /// An empty cell, and one that can't be read, is the value that a kind begins with.
    template <class T>
    T Get(std::string_view column) const
    {
        T value{};
        Read(column, Text(column), value);
        return value;
    }
    /// The same, but then `value` stays as it is; also in a sheet without this column.
    template <class T>
    void Fill(std::string_view column, T& value) const
    {
        if (m_Sheet.FindColumn(column))
            Read(column, Text(column), value);
    }
    /// Several values with blanks between them.
    template <class T>
    std::vector<T> List(std::string_view column) const
    {
        std::vector<T> values;
        for (const auto word : Words(Text(column))) {
            T value{};
            if (Read(column, std::string(word), value))
                values.push_back(value);
        }
        return values;
    }
    /// Logs what is wrong with a cell.
    void Report(std::string_view column, std::string_view what) const { m_Sheet.Report(m_Row, m_Sheet.Column(column), what); }

private:
    const std::string& Text(std::string_view column) const { return m_Sheet.Cell(m_Row, m_Sheet.Column(column)); }
    template <class T>
    bool Read(std::string_view column, const std::string& text, T& value) const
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
