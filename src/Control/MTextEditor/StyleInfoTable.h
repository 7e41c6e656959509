// The text styles that the editor knows.
#pragma once

#include <string>
#include <vector>

struct CStyleInfoEntry
{
    std::wstring name;
    std::wstring fontFile;
    double height = 0;
    double widthFactor = 1;
    std::wstring typeface; // empty when the style names a font file
    bool isBold = false;
    bool isItalic = false;
    int charSet = 0;
    int pitchAndFamily = 0;
    bool isHeightFromState = false; // the style has none of its own
};

class CStyleInfoTable
{
public:
    int AddEntry(const CStyleInfoEntry& entry); // its position
    int GetSize() const { return int(m_entries.size()); }
    const CStyleInfoEntry& GetAt(int position) const { return m_entries.at(position); }
    void RemoveAll() { m_entries.clear(); }

    auto begin() const { return m_entries.begin(); }
    auto end() const { return m_entries.end(); }

private:
    std::vector<CStyleInfoEntry> m_entries;
};
