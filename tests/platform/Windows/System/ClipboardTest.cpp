/*
 * Takes the clipboard through two contents: the first is set format by format between opening and
 * closing, which is the only time data is accepted, and the second replaces it through the text
 * helper, which needs no opening by the caller.
 */
#include "Windows/System/Clipboard.h"

TEST(Clipboard, HoldsSeveralFormatsOfOneContent)
{
    const UINT own = RegisterClipboardFormat(L"Test Format");
    EXPECT_EQ(RegisterClipboardFormat(L"test format"), own);
    EXPECT_NE(RegisterClipboardFormat(L"Other Format"), own);

    const DWORD before = GetClipboardSequenceNumber();
    const std::vector data{std::byte(1), std::byte(0), std::byte(2)};
    EXPECT_FALSE(SetClipboardData(own, data)) << "it isn't open";
    ASSERT_TRUE(OpenClipboard(nullptr));
    EXPECT_FALSE(OpenClipboard(nullptr));
    EmptyClipboard();
    SetClipboardData(own, data);
    // Text ends at the zero byte, so the x after it must not appear.
    SetClipboardData(CF_TEXT, {std::byte('4'), std::byte('2'), std::byte(0), std::byte('x')});
    EXPECT_EQ(GetClipboardData(own), data);
    CloseClipboard();
    EXPECT_GT(GetClipboardSequenceNumber(), before);
    EXPECT_EQ(GetClipboardText(), L"42") << "either kind of text does";
    EXPECT_TRUE(IsClipboardFormatAvailable(CF_UNICODETEXT));

    SetClipboardText(L"Ø 5 mm 𝛼");
    EXPECT_FALSE(IsClipboardFormatAvailable(own)) << "a new content replaces all formats";
    EXPECT_EQ(GetClipboardText(), L"Ø 5 mm 𝛼");
}
