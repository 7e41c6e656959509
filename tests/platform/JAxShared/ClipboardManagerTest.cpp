/*
 * Puts text and marks in a registered format on the real clipboard through a manager. The first
 * one places both contents, and while it lives a second one cannot place its text.
 */
#include "JAxShared/ClipboardManager.h"

#include "Windows/System/Clipboard.h"

using JAxShared::ZedadaroClipboardManager;

TEST(ClipboardManager, PutsOneContentInSeveralFormats)
{
    const UINT format = RegisterClipboardFormat(L"Marks");
    SetClipboardText(L"before");
    {
        ZedadaroClipboardManager manager(true);
        EXPECT_TRUE(manager.PlaceTextOnClipboard("marks", format));
        EXPECT_TRUE(manager.PlaceTextOnClipboard(std::wstring_view(L"grün")));
        EXPECT_FALSE(ZedadaroClipboardManager(false).PlaceTextOnClipboard(std::wstring_view(L"busy")));
    }
    EXPECT_EQ(GetClipboardText(), L"grün");
    {
        // Made with false, this manager replaces the text but leaves the marks of the first one.
        ZedadaroClipboardManager manager(false);
        EXPECT_TRUE(manager.PlaceTextOnClipboard(std::wstring_view(L"rot")));
        const auto marks = GetClipboardData(format);
        ASSERT_TRUE(marks);
        EXPECT_EQ(marks->size(), 6); // with its end
    }
    EXPECT_EQ(GetClipboardText(), L"rot");
}
