// Recognises numbered paragraphs in a text with format codes. There the number is text like any other, with a tab
// behind.
#pragma once

#include "Control/MTextEditor/RTFNumberingParseResult.h"

#include <string>
#include <string_view>

struct NumberingLabel
{
    NumberingKind kind = NumberingKind::None;
    int value = 0;     // of "c." it is 3
    std::wstring text; // without the tab
    size_t length = 0; // with the tab, in the text with format codes
    bool startsList = false;
};

class NumberingState
{
public:
    void SetResult(const CRTFNumberingParseResult* result) { m_result = result; } // null: nothing is known

    // Looks at the text of a paragraph. One that goes on counting continues the list of the one before.
    NumberingLabel DetectParagraph(std::wstring_view text, bool isSymbolFont);
    bool IsInList() const { return m_last.kind != NumberingKind::None; }
    void EndList() { m_last = {}; }

private:
    NumberingLabel ParseNumberingLabel(std::wstring_view label) const;
    bool IsRomanLabel(int romanValue, NumberingKind romanKind) const;

    const CRTFNumberingParseResult* m_result = nullptr;
    int m_count = 0; // of numbered paragraphs: their records have these numbers
    NumberingLabel m_last;
};
