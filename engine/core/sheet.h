#pragma once

#include "engine/core/cell.h"
#include "engine/core/text_reader.h"

#include <string>
#include <string_view>
#include <vector>

/// A table that a spreadsheet saved as comma-separated text. Its first row names the columns; a unit may follow in
/// parentheses: "m_Range (units)" is the column `m_Range`.
class Sheet {
public:
    /// The file's name is for messages only.
    Sheet(std::string fileName, std::string_view text);

    const std::vector<std::string>& Columns() const { return m_Columns; }
    size_t RowCount() const { return m_Rows.size(); }
    /// Empty as well where the row is shorter than the first one.
    const std::string& Cell(size_t row, size_t column) const;
    /// By its name; one that isn't there is an error.
    size_t Column(std::string_view name) const;
    /// An error that says where the cell stands, counted as the spreadsheet does.
    Error Mistake(size_t row, size_t column, std::string_view what) const;

private:
    std::string m_FileName;
    std::vector<std::string> m_Columns;
    std::vector<std::vector<std::string>> m_Rows;
};

/// One row, whose cells are asked for by the names of their columns. An empty cell is the value that a kind begins with;
/// one that can't be read is an error that says where it stands.
class SheetRow {
public:
    SheetRow(const Sheet& sheet, size_t row) : m_Sheet(sheet), m_Row(row) {}

    bool IsEmpty(std::string_view column) const { return m_Sheet.Cell(m_Row, m_Sheet.Column(column)).empty(); }
    template <class T>
    T Get(std::string_view column) const
    {
        return Read<T>(column, m_Sheet.Cell(m_Row, m_Sheet.Column(column)));
    }
    /// Several values with blanks between them.
    template <class T>
    std::vector<T> List(std::string_view column) const
    {
        std::vector<T> values;
        for (const auto word : Words(m_Sheet.Cell(m_Row, m_Sheet.Column(column))))
            values.push_back(Read<T>(column, std::string(word)));
        return values;
    }

private:
    template <class T>
    T Read(std::string_view column, const std::string& text) const
    {
        T value{};
        try {
            if (!text.empty())
                ::Cell::Read(text, value);
        } catch (const Error& error) {
            throw m_Sheet.Mistake(m_Row, m_Sheet.Column(column), error.what());
        }
        return value;
    }

    const Sheet& m_Sheet;
    size_t m_Row;
};
