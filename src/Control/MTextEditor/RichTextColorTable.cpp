/*
 * Keeps colours in the order they are added, so that a colour's position is its number in the RTF
 * colour table. Palette indexes go through the callbacks; where one is not set, the position
 * serves as index. Entries are only appended, so positions handed out stay valid.
 */
#include "Control/MTextEditor/RichTextColorTable.h"

#include "Windows/Text/Format.h"

#include <algorithm>

void CRichTextColorTable::SetColorCallbacks(IndexCallback colorFromIndex, LookupCallback indexFromColor)
{
    m_colorFromIndex = std::move(colorFromIndex);
    m_indexFromColor = std::move(indexFromColor);
}

int CRichTextColorTable::AddColor(COLORREF color, bool force)
{
    // Adding a new colour twice by force to an empty table gives 0, then 1; FindColor still
    // answers 0.
    if (const int found = force ? -1 : FindColor(color); found >= 0)
        return found;
    m_colors.push_back(color);
    return int(m_colors.size()) - 1;
}

int CRichTextColorTable::FindColor(COLORREF color) const
{
    const auto found = std::ranges::find(m_colors, color);
    return found == m_colors.end() ? -1 : int(found - m_colors.begin());
}

bool CRichTextColorTable::GetColor(int position, COLORREF& color) const
{
    const bool isThere = position >= 0 && position < int(m_colors.size());
    color = isThere ? m_colors[position] : 0;
    return isThere;
}

COLORREF CRichTextColorTable::ColorFromIndex(int index) const
{
    if (m_colorFromIndex)
        return m_colorFromIndex(index);
    // Needs no initial value: GetColor sets 0 for an index outside the table.
    COLORREF color;
    GetColor(index, color);
    return color;
}

int CRichTextColorTable::IndexFromColor(COLORREF color) const
{
    return m_indexFromColor ? m_indexFromColor(color) : FindColor(color);
}

bool CRichTextColorTable::IndexFromEntry(int position, int& index) const
{
    COLORREF color;
    const bool isThere = GetColor(position, color);
    index = isThere ? IndexFromColor(color) : 0;
    return isThere;
}

std::wstring CRichTextColorTable::WriteColorTable() const
{
    std::wstring rtf = L"{\\colortbl";
    // The lowest byte is red: 0x0000FF becomes \red255\green0\blue0;
    for (const COLORREF color : m_colors)
        rtf += FormatText(L"\\red%d\\green%d\\blue%d;",
                          {int(color & 0xFF), int(color >> 8 & 0xFF), int(color >> 16 & 0xFF)});
    return rtf + L'}';
}
