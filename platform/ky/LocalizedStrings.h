// Words that the tables of families hold. A table may have been written in another language.
#pragma once

#include <string>
#include <vector>

class LIxManager
{
public:
    static constexpr int kTableWords = 100; // the only category

    static std::wstring LookupLocalizedString(int category, int id);                // empty when there is none
    static std::vector<int> LookupStringId(int category, const std::wstring& text); // in whatever language; case counts
    // "S" suppresses everywhere.
    static bool IsLanguageIndependentString(int category, const std::wstring& text, int id);
};
