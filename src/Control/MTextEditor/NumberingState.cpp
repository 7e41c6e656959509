/*
 * Tells from the beginning of a paragraph whether it is an item of a list, and of which kind and
 * number. DetectParagraph cuts the label off before the tab, has ParseNumberingLabel read it and
 * compares the outcome with m_last, the label before, to see whether a list goes on. Paragraphs
 * have to come in the order of the text, since m_last and m_count carry over from call to call.
 */
#include "Control/MTextEditor/NumberingState.h"

#include "QOBSrv/RomanNumeral.h"
#include "QOBSrv/TextCodes.h"

#include <algorithm>
#include <cwctype>

namespace {

constexpr wchar_t kBullet = 0xB7;

} // namespace

NumberingLabel NumberingState::DetectParagraph(std::wstring_view text, bool isSymbolFont)
{
    constexpr size_t kCodeLength = 7; // \U+00b7
    NumberingLabel label;
    if (isSymbolFont && QOBx::TextEditor::getCIF(text) == kBullet && text.substr(kCodeLength).starts_with(L'\t')) {
        label.kind = NumberingKind::Bullet;
        label.length = kCodeLength + 1;
    } else if (const size_t tab = text.find_first_of(L"\t\\{}"); tab != text.npos && text[tab] == L'\t') {
        label = ParseNumberingLabel(text.substr(0, tab));
        label.length = tab + 1;
    }
    if (label.kind == NumberingKind::None) {
        m_last = {};
        return {};
    }
    // After "3." a "4." continues the list, while a "7." or an "a." starts one.
    const bool isNext = label.kind == NumberingKind::Bullet || label.value == m_last.value + 1;
    label.startsList = label.kind != m_last.kind || !isNext;
    // Raised only after parsing, so that IsRomanLabel still finds the record of this very
    // paragraph under m_count.
    ++m_count;
    m_last = label;
    return label;
}

// A word with a full stop is no label: it would be lost behind the number that the control shows in its place.
NumberingLabel NumberingState::ParseNumberingLabel(std::wstring_view label) const
{
    constexpr size_t kMaxDigits = 9;
    if (label == std::wstring_view(&kBullet, 1))
        return {.kind = NumberingKind::Bullet, .text = {}};
    if (label.size() < 2 || label.back() != L'.')
        return {};

    NumberingLabel found{.text = std::wstring(label)};
    const std::wstring number(label.substr(0, label.size() - 1));
    if (std::ranges::all_of(number, std::iswdigit)) {
        // Nine digits fit into an int. "0." is a label, "01." is not.
        if (number.size() > kMaxDigits || (number[0] == L'0' && number.size() > 1))
            return {};
        found.kind = NumberingKind::Decimal;
        found.value = std::stoi(number);
        return found;
    }

    const wchar_t first = number[0];
    const bool isLower = first >= L'a' && first <= L'z';
    const bool isUpper = first >= L'A' && first <= L'Z';
    const int romanValue = QOBx::RomanValue(number);
    const NumberingKind romanKind = isLower ? NumberingKind::LowerRoman : NumberingKind::UpperRoman;
    // A single letter such as "i." may be 1 or 9, so IsRomanLabel has to decide.
    if (romanValue && (number.size() > 1 || IsRomanLabel(romanValue, romanKind))) {
        found.kind = romanKind;
        found.value = romanValue;
    } else if (number.size() == 1 && (isLower || isUpper)) {
        found.kind = isLower ? NumberingKind::LowerLetter : NumberingKind::UpperLetter;
        found.value = first - (isLower ? L'a' : L'A') + 1;
    }
    return found;
}

// Of a single letter, which could be either.
bool NumberingState::IsRomanLabel(int romanValue, NumberingKind romanKind) const
{
    // After "iv." a "v." is 5, without a look at the records.
    if (m_last.kind == romanKind && romanValue == m_last.value + 1)
        return true;
    const CRTFNumberingParseResult::Record* record = m_result ? m_result->Find(m_count) : nullptr;
    if (!record)
        return false;
    if (!record->isFromListText)
        return record->kind == romanKind;
    return m_result->IsSoleItem(m_count) || m_result->IsUnbrokenRun(m_count);
}
