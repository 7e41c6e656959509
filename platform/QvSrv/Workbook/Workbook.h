// Workbooks of spreadsheet programs, read as what their cells show.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// Rows and columns are counted from 0.
struct QVxCellPlace
{
    uint32_t row = 0;
    uint32_t column = 0;

    static std::optional<QVxCellPlace> FromText(std::wstring_view text); // "B2"; nothing when it names no cell
    std::wstring GetText() const;

    auto operator<=>(const QVxCellPlace&) const = default;
};

class QVxWorksheet
{
public:
    // Numbers have a point and at most 15 digits.
    const std::wstring& GetText(const QVxCellPlace& place) const;
    void SetText(const QVxCellPlace& place, const std::wstring& text);

    // Whether the value of a cell isn't known: a program has written its formula and not computed it, or it came to an
    // error. Whoever wants the cell says so, and doesn't take it for an empty one.
    bool LacksValue(const QVxCellPlace& place) const { return m_withoutValue.contains(place); }
    void SetLacksValue(const QVxCellPlace& place);

    // How far the cells go that aren't empty.
    uint32_t GetRowCount() const { return m_rows; }
    uint32_t GetColumnCount() const { return m_columns; }

private:
    void Include(const QVxCellPlace& place);

    std::map<QVxCellPlace, std::wstring> m_texts;
    std::set<QVxCellPlace> m_withoutValue;
    uint32_t m_rows = 0, m_columns = 0;
};

using QVxWorkbook = std::vector<QVxWorksheet>;

class LibXLUtil
{
public:
    // Null when the file isn't there, is no workbook, is damaged, or is larger than anybody's by far.
    static std::unique_ptr<QVxWorkbook> CreateBook(const std::wstring& path);
};
