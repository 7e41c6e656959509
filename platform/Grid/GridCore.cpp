#include "Grid/GridCore.h"

#include "Windows/Drawing/SystemColors.h"

IMPLEMENT_DYNCREATE(CGXRangeList, CObject)
IMPLEMENT_DYNCREATE(CGXGridParam, CObject)

bool CGXRangeList::Contains(CGXCell cell) const
{
    return std::ranges::any_of(ranges, [&](const CGXRange& range) { return range.Contains(cell); });
}

CGXGridCore::CGXGridCore() : m_param(std::make_unique<CGXGridParam>())
{
    m_rows.defaultSize = 20;
    m_columns.defaultSize = 70;
}

CGXGridCore::~CGXGridCore() = default;

// Takes over the object. It must not be null, as GetValueRowCol reads it without a check.
void CGXGridCore::SetParam(std::unique_ptr<CGXGridParam> param)
{
    m_param = std::move(param);
}

// --- Rows and columns ------------------------------------------------------------------------------------------------

int CGXGridCore::Lines::SizeOf(uint32_t line) const
{
    const auto found = sizes.find(line);
    return found == sizes.end() ? defaultSize : found->second;
}

int CGXGridCore::Lines::SizeOf(uint32_t first, uint32_t end) const
{
    if (first >= end)
        return 0;
    int size = int(end - first) * defaultSize;
    for (auto other = sizes.lower_bound(first); other != sizes.end() && other->first < end; ++other)
        size += other->second - defaultSize;
    return size;
}

std::optional<uint32_t> CGXGridCore::Lines::LineAt(int distance, uint32_t first) const
{
    for (uint32_t line = first; distance >= 0 && line <= count; ++line) {
        distance -= SizeOf(line);
        if (distance < 0)
            return line;
    }
    return std::nullopt;
}

void CGXGridCore::SetCount(Lines& lines, uint32_t count)
{
    if (lines.count == count)
        return;
    // The new count must be in place first, since Has below measures against it.
    lines.count = count;
    if (m_current && !Has({m_current->row, m_current->column}))
        ResetCurrentCell();
    lines.sizes.erase(lines.sizes.upper_bound(count), lines.sizes.end());
    std::erase_if(m_styles, [&](const auto& entry) { return !Has({entry.first.row, entry.first.column}); });
    // A selected range that sticks out goes as a whole and is not trimmed: rows 2 to 8 vanish when
    // 5 remain.
    std::erase_if(m_selection.ranges, [&](const CGXRange& range) { return !Has(range); });
    Redraw();
}

void CGXGridCore::SetRowCount(uint32_t count)
{
    SetCount(m_rows, count);
}

void CGXGridCore::SetColCount(uint32_t count)
{
    SetCount(m_columns, count);
}

// Takes all the lines or none. A size of 0 is allowed here, unlike for the default.
bool CGXGridCore::SetSizes(Lines& lines, uint32_t first, uint32_t last, int size)
{
    if (first > last || last > lines.count || size < 0)
        return false;
    for (uint32_t line = first; line <= last; ++line)
        lines.sizes[line] = size;
    Redraw();
    return true;
}

bool CGXGridCore::SetRowHeight(uint32_t first, uint32_t last, int height)
{
    return SetSizes(m_rows, first, last, height);
}

bool CGXGridCore::SetColWidth(uint32_t first, uint32_t last, int width)
{
    return SetSizes(m_columns, first, last, width);
}

bool CGXGridCore::SetDefaultSize(Lines& lines, int size)
{
    if (size <= 0)
        return false;
    // Lines with an entry of their own keep it, even if it equals the old default.
    lines.defaultSize = size;
    Redraw();
    return true;
}

bool CGXGridCore::SetDefaultRowHeight(int height)
{
    return SetDefaultSize(m_rows, height);
}

bool CGXGridCore::SetDefaultColWidth(int width)
{
    return SetDefaultSize(m_columns, width);
}

// Only the cells within the range count, so a taller one in another column is ignored. The result
// replaces the old height, also when it is smaller.
bool CGXGridCore::ResizeRowHeightsToFit(const CGXRange& range)
{
    if (!Has(range))
        return false;
    for (uint32_t row = range.top; row <= range.bottom; ++row) {
        int height = 0;
        for (uint32_t column = range.left; column <= range.right; ++column)
            height = std::max<int>(height, MeasureCell({row, column}).cy);
        m_rows.sizes[row] = height;
    }
    Redraw();
    return true;
}

bool CGXGridCore::ResizeColWidthsToFit(const CGXRange& range)
{
    if (!Has(range))
        return false;
    for (uint32_t column = range.left; column <= range.right; ++column) {
        int width = 0;
        for (uint32_t row = range.top; row <= range.bottom; ++row)
            width = std::max<int>(width, MeasureCell({row, column}).cx);
        m_columns.sizes[column] = width;
    }
    Redraw();
    return true;
}

// The member pointer tells whether rows or columns move. Headers stay where they are.
bool CGXGridCore::MoveLine(Lines& lines, uint32_t CGXCell::* line, uint32_t from, uint32_t to)
{
    if (from == 0 || to == 0 || from > lines.count || to > lines.count)
        return false;
    // The lines between close the gap: moving 2 to 5 makes 3, 4 and 5 into 2, 3 and 4, while
    // moving 5 to 2 shifts 2, 3 and 4 up by one. No two lines get the same place, so no entry
    // overwrites another below.
    const auto placeOf = [&](uint32_t old) {
        if (old == from)
            return to;
        return old > from && old <= to ? old - 1 : old < from && old >= to ? old + 1 : old;
    };
    std::map<uint32_t, int> sizes;
    for (const auto& [old, size] : lines.sizes)
        sizes[placeOf(old)] = size;
    lines.sizes = std::move(sizes);
    // The line is part of the key, so the map is built anew. The styles are moved out of the old
    // one, which is then replaced.
    std::map<CGXCell, CGXStyle> styles;
    for (auto& [old, style] : m_styles) {
        CGXCell cell = old;
        cell.*line = placeOf(cell.*line);
        styles[cell] = std::move(style);
    }
    m_styles = std::move(styles);
    if (m_current)
        (*m_current).*line = placeOf((*m_current).*line);
    Redraw();
    return true;
}

bool CGXGridCore::MoveRow(uint32_t from, uint32_t to)
{
    return MoveLine(m_rows, &CGXCell::row, from, to);
}

bool CGXGridCore::MoveCol(uint32_t from, uint32_t to)
{
    return MoveLine(m_columns, &CGXCell::column, from, to);
}

// --- Cells -----------------------------------------------------------------------------------------------------------

bool CGXGridCore::Has(const CGXRange& range) const
{
    // Both ends belong to the range; a reversed one is refused. Headers pass, even in a grid
    // without rows and columns.
    return range.top <= range.bottom && range.bottom <= m_rows.count && range.left <= range.right &&
           range.right <= m_columns.count;
}

// The defaults must be set before the cell's own style is merged, or they would overwrite it.
void CGXGridCore::ComposeStyleRowCol(uint32_t row, uint32_t column, CGXStyle& style) const
{
    const bool isHeader = row == 0 || column == 0;
    style.value = GetValueRowCol(row, column);
    style.control = CGXStyle::Edit;
    style.choices = L"";
    style.isEnabled = !isHeader;
    style.interior = GetSysColor(isHeader ? COLOR_BTNFACE : COLOR_WINDOW);
    style.textColor = GetSysColor(isHeader ? COLOR_BTNTEXT : COLOR_WINDOWTEXT);
    style.font = CGXFont();
    if (const auto found = m_styles.find({row, column}); found != m_styles.end())
        style.Change(found->second, GX_MERGE);
}

// Each cell of the range gets an entry of its own, so large ranges cost memory.
bool CGXGridCore::SetStyleRange(const CGXRange& range, const CGXStyle& style, GXModifyType type)
{
    if (!Has(range))
        return false;
    for (uint32_t row = range.top; row <= range.bottom; ++row)
        for (uint32_t column = range.left; column <= range.right; ++column)
            m_styles[{row, column}].Change(style, type);
    Redraw();
    return true;
}

// A value of the cell's own wins, on headers too. Otherwise headers get numbers or letters, if the
// param wants them, and other cells are empty.
CString CGXGridCore::GetValueRowCol(uint32_t row, uint32_t column) const
{
    if (const auto found = m_styles.find({row, column}); found != m_styles.end() && found->second.value)
        return *found->second.value;
    if (column == 0 && row > 0 && m_param->numbersRows)
        return std::to_wstring(row);
    std::wstring letters;
    if (row == 0 && m_param->numbersColumns)
        for (uint32_t rest = column; rest > 0; rest = (rest - 1) / 26)
            letters.insert(letters.begin(), wchar_t(L'A' + (rest - 1) % 26));
    return letters;
}

bool CGXGridCore::SetValueRange(const CGXRange& range, std::wstring_view text)
{
    CGXStyle style;
    style.SetValue(text);
    return SetStyleRange(range, style);
}

bool CGXGridCore::SetExpressionRowCol(uint32_t row, uint32_t column, std::wstring_view text)
{
    return SetValueRange({row, column}, text);
}

// --- Selection -------------------------------------------------------------------------------------------------------

void CGXGridCore::SelectRange(const CGXRange& range, bool select)
{
    std::vector<CGXRange>& ranges = m_selection.ranges;
    std::vector<CGXRange> kept;
    for (const CGXRange& old : ranges) {
        // What lies above, below, left and right of the range stays as it is.
        const uint32_t top = std::max(old.top, range.top), bottom = std::min(old.bottom, range.bottom);
        if (top > bottom || old.left > range.right || old.right < range.left) {
            kept.push_back(old);
            continue;
        }
        if (old.top < top)
            kept.emplace_back(old.top, old.left, top - 1, old.right);
        if (old.bottom > bottom)
            kept.emplace_back(bottom + 1, old.left, old.bottom, old.right);
        if (old.left < range.left)
            kept.emplace_back(top, old.left, bottom, range.left - 1);
        if (old.right > range.right)
            kept.emplace_back(top, range.right + 1, bottom, old.right);
    }
    // A range outside the grid is not added, but what it covered has been cut out by then.
    if (select && Has(range))
        kept.push_back(range);
    ranges = std::move(kept);
    Redraw();
}

bool CGXGridCore::SetCurrentCell(uint32_t row, uint32_t column)
{
    // On failure the old current cell stays.
    if (!Has({row, column}))
        return false;
    m_current = CGXCell{row, column};
    Redraw();
    return true;
}

bool CGXGridCore::ResetCurrentCell()
{
    m_current.reset();
    Redraw();
    return true;
}
