// One column of a table in a drawing, as the user sees and changes it.
#pragma once

#include <string>

// Keeps two headings and two alignments for a table column, all passed to the constructor and read
// back through getters. The alignments are plain ints, stored without a check against Alignment.
// The headings come back as references that live only as long as the object.
class ZExTableColumnDef
{
public:
    enum Alignment : int
    {
        Left = 0,
        Center = 1,
        Right = 2,
    };

    ZExTableColumnDef(std::wstring defaultHeading, std::wstring currentHeading, int headerAlignment, int dataAlignment)
        : m_defaultHeading(std::move(defaultHeading)), m_currentHeading(std::move(currentHeading)),
          m_headerAlignment(headerAlignment), m_dataAlignment(dataAlignment)
    {
    }

    const std::wstring& getDefaultHeading() const { return m_defaultHeading; }
    const std::wstring& getCurrentHeading() const { return m_currentHeading; }
    int getHeaderAligment() const { return m_headerAlignment; }
    int getDataAligment() const { return m_dataAlignment; }

private:
    std::wstring m_defaultHeading, m_currentHeading;
    int m_headerAlignment, m_dataAlignment;
};
