// Workbooks of spreadsheet programs, read as what their cells show.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Rows and columns are counted from 0.
struct QVxCellPlace
{
    uint32_t row = 0;
    uint32_t column = 0;

    static std::optional<QVxCellPlace> FromText(std::wstring_view text); // "B2"; nothing when it names no cell

    auto operator<=>(const QVxCellPlace&) const = default;
};

class QVxWorksheet
{
public:
    // Numbers have a point and at most ten digits. Empty cells, and those with an error, have no text.
    const std::wstring& GetText(const QVxCellPlace& place) const;
    void SetText(const QVxCellPlace& place, const std::wstring& text);

    // How far the cells go that have a text.
    uint32_t GetRowCount() const { return m_rows; }
    uint32_t GetColumnCount() const { return m_columns; }

private:
    std::map<QVxCellPlace, std::wstring> m_texts;
    uint32_t m_rows = 0, m_columns = 0;
};

using QVxWorkbook = std::vector<QVxWorksheet>;

class LibXLUtil
{
public:
    // Null when the file isn't there, is no workbook, is damaged, or is larger than anybody's by far.
    static std::unique_ptr<QVxWorkbook> CreateBook(const std::wstring& path);
};
