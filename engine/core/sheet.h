#pragma once

#include "engine/core/error.h"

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
    /// An error that says where the cell stands, counted as the spreadsheet does.
    Error Mistake(size_t row, size_t column, std::string_view what) const;

private:
    std::string m_FileName;
    std::vector<std::string> m_Columns;
    std::vector<std::vector<std::string>> m_Rows;
};
