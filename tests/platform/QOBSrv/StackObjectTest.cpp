// Stacked fractions as they stand in a text.
#include "QOBSrv/StackObject.h"
#include "MFC/RichEditCtrl.h"
#include "Windows/Drawing/Image.h"
#include "Windows/Message.h"
#include "Windows/Screen.h"

#include <gtest/gtest.h>

namespace {

std::shared_ptr<QOBxStackObject> MakeStack(const std::wstring& text, int percent = 70)
{
    const auto stack = std::dynamic_pointer_cast<QOBxStackObject>(TextObjectClass::Create(kStackObjectClass));
    SpecialCharFont font;
    font.face = L"DejaVu Sans";
    font.SetSizePercent(percent);
    stack->SetFont(font);
    stack->SetText(text);
    return stack;
}

TEST(StackObject, IsAsWideAndHighAsItsPartsNeed)
{
    const SIZE over = MakeStack(L"12/3")->GetSize(), beside = MakeStack(L"12#3")->GetSize();
    const SIZE small = MakeStack(L"12/3", 35)->GetSize();
    EXPECT_GT(over.cy, beside.cy);
    EXPECT_LT(over.cx, beside.cx);
    EXPECT_LT(small.cx, over.cx);
    EXPECT_LT(small.cy, over.cy);
}

TEST(StackObject, KeepsEverythingInRichText)
{
    CWnd parent;
    ASSERT_TRUE(parent.CreateEx(0, AfxRegisterWndClass(0), L"", WS_POPUP | WS_VISIBLE, 0, 0, 300, 100, nullptr, 0));
    CRichEditCtrl edit, copy;
    for (CRichEditCtrl* each : {&copy, &edit})
        ASSERT_TRUE(each->Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE, {0, 0, 300, 100}, &parent, 1));
    for (const wchar_t* text : {L"1/2", L"12#345", L"+0.1^-0.2"}) {
        const auto stack = MakeStack(text, 50);
        stack->SetHeight(480);
        stack->SetColor(0x0000FF);
        edit.ReplaceSel(L"x ", TRUE);
        ASSERT_TRUE(edit.GetIRichEditOle()->InsertObject({REO_CP_SELECTION, kStackObjectClass, stack}));
        edit.ReplaceSel(L" y ", TRUE);
    }
    copy.StreamIn(SF_RTF, edit.StreamOut(SF_RTF));
    ASSERT_EQ(copy.GetIRichEditOle()->GetObjectCount(), 3);
    REOBJECT object;
    ASSERT_TRUE(copy.GetIRichEditOle()->GetObject(1, object));
    const auto stack = std::dynamic_pointer_cast<QOBxStackObject>(object.poleobj);
    ASSERT_TRUE(stack);
    EXPECT_EQ(stack->GetText(), L"12#345");
    EXPECT_EQ(stack->GetHeight(), 480);
    EXPECT_EQ(stack->GetColor(), 0x0000FFu);
    EXPECT_EQ(stack->GetFont().SizePercent(), 50);
    EXPECT_EQ(stack->GetFont().face, L"DejaVu Sans");
}

TEST(StackObject, HasTheColorOfTheSelection)
{
    CWnd parent;
    ASSERT_TRUE(parent.CreateEx(0, AfxRegisterWndClass(0), L"", WS_POPUP | WS_VISIBLE, 0, 0, 300, 100, nullptr, 0));
    CRichEditCtrl edit;
    ASSERT_TRUE(edit.Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE, {0, 0, 300, 100}, &parent, 1));
    const auto stack = MakeStack(L"1/2");
    const COLORREF red = RGB(200, 0, 0);
    stack->SetHeight(480);
    stack->SetColor(red);
    ASSERT_TRUE(edit.GetIRichEditOle()->InsertObject({REO_CP_SELECTION, kStackObjectClass, stack}));
    edit.SetFocus();
    const auto isRed = [&](int last) {
        edit.SetSel(0, last);
        PumpMessages();
        return std::ranges::count(TakeScreenPicture().pixels, PixelOf(red)) > 0;
    };
    EXPECT_TRUE(isRed(0));
    EXPECT_FALSE(isRed(1));
}

TEST(StackObject, RefusesBrokenData)
{
    for (const char* data : {"", "240", "a\nb\nc\nd\n1/2", "240\n0\n"})
        EXPECT_FALSE(MakeStack(L"1/2")->Load(data)) << data;
}

} // namespace
