// The short line of text with symbols, as callers exchange it.
#include "Command/Text/SimpleCachedRichText.h"
#include "LoadedLibrary.h"
#include "Stage.h"

#include <gtest/gtest.h>

namespace {

TEST(SimpleCachedRichText, TellsSymbolsFromLetters)
{
    const LoadedLibrary library;
    Stage stage;
    QVxSimpleCachedRichText edit;
    edit.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 200, 20), &stage, 7);
    struct Case
    {
        const wchar_t* set;
        const wchar_t* seen;
        const wchar_t* got;
    };
    // %t makes a symbol of the next character only, even of a percent sign: "%tax%tb" shows "axb"
    // with a plain x. A doubled percent sign shows one and is returned doubled. Codes without a
    // character and single percent signs vanish. In the RTF, the space after \b ends the control
    // word and isn't text.
    const Case cases[] = {
        {L"%tn10", L"n10", L"%tn10"},
        {L"50%%", L"50%", L"50%%"},
        {L"%ta%tb", L"ab", L"%ta%tb"},
        {L"%tax%tb", L"axb", L"%tax%tb"},
        {L"%t", L"", L""},
        {L"a%", L"a", L"a"},
        {L"a%xb", L"axb", L"axb"},
        {L"{\\RTF1 a\\b b}", L"ab", L"ab"},
        {L"%t%", L"%", L"%t%"},
        {L"", L"", L""},
    };
    for (const Case& each : cases) {
        edit.SetText(each.set);
        CString seen, got;
        edit.GetUTFString(seen);
        edit.GetText(got);
        EXPECT_EQ(seen, each.seen) << each.set;
        EXPECT_EQ(got, each.got) << each.set;
    }
    edit.DestroyWindow();
}

} // namespace
