// The text files of hatch patterns and line types. Each line has a keyword and then a text or numbers:
//
//     # What follows this sign is a remark.
//     unit mm
//     pattern Steel
//     description Thin lines, two by two
//     line angle 45 spacing 3
//     line angle 45 spacing 3 origin 0.5 0 offset 1 dashes 2 -1
//
//     linetype Border
//     description __ . __ .
//     dashes 12 -3 0 -3
//
// Without "unit" lengths are centimetres. A negative length is a gap, zero a dot.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

class KUxStyleFileReader
{
public:
    explicit KUxStyleFileReader(const std::wstring& path);

    // Goes to the next line that says something. False at the end, and at the first line that can't be read.
    bool Next();
    bool HasFailed() const { return m_hasFailed; }
    void Fail() { m_hasFailed = true; } // the line makes no sense here

    const std::wstring& GetKeyword() const { return m_keyword; }
    const std::wstring& GetText() const { return m_text; }
    double GetUnit() const { return m_unit; }                      // in centimetres
    const std::wstring& GetUnitText() const { return m_unitText; } // empty: the file names none
    std::vector<double> GetLengths();                              // all of the line, in centimetres
    // "angle 45 dashes 2 -1": numbers as they stand, by the word before them.
    std::map<std::wstring, std::vector<double>> GetValues();

private:
    std::wstring m_content;
    size_t m_next = 0; // where the next line begins
    std::wstring m_keyword, m_text;
    double m_unit = 1;
    std::wstring m_unitText;
    bool m_hasFailed = false;
};
