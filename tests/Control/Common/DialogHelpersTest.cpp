// What dialogs are built with: checks of doubles, progress, focus and texts that wait, small views.
#include "BoxScene.h"
#include "Control/Common/DataAnalysisMonitor.h"
#include "Control/Common/DoubleValidation.h"
#include "Control/Common/SceneCtl.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "MFC/ProgressCtrl.h"
#include "Pravik/PropertyPanelTerm.h"
#include "Util/UIUtil.h"
#include "VOData/GroupNode.h"
#include "Windows/Screen.h"
#include "Workbench.h"
#include "ky/Part/Part.h"

namespace {

// Most helpers tested here act later than they are called: a dialog looks at clicks once a second,
// and texts or focus wait for the message loop. The tests therefore check the state before and
// after Clock::Advance or PumpMessages, and the order of those calls is part of what they prove.
// The checks of doubles act at once, but differ between loading and saving. The clock starts at 0
// for each test, so that no time from an earlier one counts.
class DialogHelpers : public Workbench
{
protected:
    DialogHelpers() { Clock::Set(0); }

    LoadedLibrary library;
};

TEST_F(DialogHelpers, ChecksOfDoublesTellTheBound)
{
    using Check = std::function<void(CDataExchange*)>;
    // The bounds are fixed at 0 and 5, and the flags tell whether a bound itself is allowed. So
    // range(5, false, false) refuses 5, while range(2, false, false) lets 2 pass.
    const auto range = [](double value, bool low, bool high) {
        return [=](CDataExchange* exchange) { DDV_RangeDouble(exchange, value, 0, low, 5, high); };
    };
    // An empty message means that the value passes. The values lie at a bound or beyond it, except
    // the last, and the flag decides at the bound: 0 passes a minimum of 0 with true and fails
    // with false. Bounds are told with three significant digits, so 1234.5678 becomes 1.23e+03.
    const std::pair<Check, const wchar_t*> cases[] = {
        {[](auto* exchange) { DDV_MinDouble(exchange, 0, 0, true); }, L""},
        {[](auto* exchange) { DDV_MinDouble(exchange, 0, 0, false); }, L"Enter a number greater than 0."},
        {[](auto* exchange) { DDV_MinDouble(exchange, 1, 1234.5678, true); }, L"Enter a number of at least 1.23e+03."},
        {[](auto* exchange) { DDV_MaxDouble(exchange, 6, 5, true); }, L"Enter a number of at most 5."},
        {range(5, false, false), L"Enter a number less than 5."},
        {range(0, false, true), L"Enter a number greater than 0."},
        {range(2, false, false), L""},
    };
    for (const auto& [check, message] : cases) {
        // While values are loaded into the dialog nothing may be refused. This call stands outside
        // the try block, so an exception here would fail the test.
        CDataExchange loading(frame, FALSE);
        check(&loading);
        // An answer is given just where a question is expected; otherwise it would be left over
        // for a later case.
        if (*message)
            GiveAnswer(L"OK");
        bool hasFailed = false;
        try {
            CDataExchange saving(frame, TRUE);
            check(&saving);
        } catch (const CUserException&) {
            hasFailed = true;
        }
        EXPECT_EQ(hasFailed, *message != 0);
        const std::vector<Question> asked = TakeQuestions();
        EXPECT_EQ(asked.empty() ? L"" : asked[0].text, message);
    }
}

TEST_F(DialogHelpers, ProgressIsShownUntilTheUserCancels)
{
    QVxProgressDialog dialog(frame, true);
    ASSERT_TRUE(dialog.Create(2789, frame));
    dialog.ShowWindow(SW_SHOW);
    PumpMessages(); // only the dialog has something to paint from here on
    QUxDataAnalysisMonitor monitor(&dialog);
    monitor.ReportStage(0);
    // The range is near the limit of a 32-bit int, 2147483647. A percentage worked out as
    // 500000000 * 100 / 2000000000 passes through 50000000000, which needs 64 bits to come out as
    // 25.
    monitor.SetRange(0, 2'000'000'000);
    monitor.SetPos(500'000'000);
    CString text;
    dialog.GetDlgItemText(3664, text);
    EXPECT_EQ(text, L"500000000 of 2000000000 (25 %)");

    // The button's click comes to the dialog, which has the mouse, and is looked at once a second.
    CRect button;
    dialog.GetDlgItem(IDCANCEL)->GetWindowRect(&button);
    const auto click = [&](CPoint place) {
        Input::Move(place);
        Input::Press();
        Input::Release();
    };
    // Five pixels outside the button's corner. The second that passes next makes the dialog look
    // at this click, without which the check would prove nothing.
    click(button.TopLeft() - CSize(5, 5));
    Clock::Advance(1000);
    EXPECT_FALSE(monitor.IsCanceled());
    // The dialog has just looked, so this click waits until another second has passed.
    click(button.CenterPoint());
    EXPECT_FALSE(monitor.IsCanceled()) << "in the same second";
    Clock::Advance(1000);
    EXPECT_TRUE(monitor.IsCanceled());
    // Once canceled, the monitor no longer moves the bar, which stays at the position set before.
    monitor.SetPos(1'000'000'000);
    EXPECT_EQ(dialog.SendDlgItemMessage(3663, PBM_GETPOS), 500'000'000);
}

TEST_F(DialogHelpers, TheCloseBoxCancelsProgressToo)
{
    QVxProgressDialog dialog(frame, true);
    ASSERT_TRUE(dialog.Create(2789, frame));
    dialog.ShowWindow(SW_SHOW);
    PumpMessages();
    CRect window;
    dialog.GetWindowRect(&window);
    // The close box is in the upper right corner of the window, so 15 pixels inwards from both
    // edges hit it. As with the button, the click counts after a second.
    Input::Move({window.right - 15, window.top + 15});
    Input::Press();
    Input::Release();
    Clock::Advance(1000);
    EXPECT_TRUE(dialog.IsCanceled());
}

TEST_F(DialogHelpers, FieldsGetTheirTextAfterTheCurrentMessageOrNever)
{
    const TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    const TQuRef<KYxFragment> fragment = model->GetFragment();
    CString name = L"Depth", text = L"12 mm";
    KYxUnitComplex unit;
    ASSERT_TRUE(KYxUnitUtil::ParseUnit(L"mm", unit));
    // Makes a control from the same name, text and unit with each call. It has no window until
    // CreateEx is called.
    const auto make = [&] {
        return std::make_unique<QVxRealEditCtrl>(fragment, name, text, fragment->GetUnitManager(), unit,
                                                 QVxRealEditCtrlBase::Length, 0, L"Depth", L"Value");
    };
    const auto edit = make(), gone = make();
    edit->CreateEx(0, L"Edit", {}, WS_CHILD | WS_VISIBLE, CRect(10, 10, 90, 30), frame, 1);
    // The text and the focus are put off until messages are pumped. That is why 7 mm, set later
    // but at once, is seen first, and 5 mm replaces it afterwards although it was asked for
    // earlier.
    QVxUIUtil::SetRVECTextAsync(edit.get(), L"5 mm");
    QVxUIUtil::SetRVECFocus(edit.get(), true, true);
    edit->SetWindowText(L"7 mm");
    CString shown;
    edit->GetWindowText(shown);
    EXPECT_EQ(shown, L"7 mm");
    {
        // This control is destroyed at the end of the block while its text still waits. The pump
        // below must get past that without touching it.
        const auto closed = make();
        QVxUIUtil::SetRVECTextAsync(closed.get(), L"5 mm");
    }
    PumpMessages();
    edit->GetWindowText(shown);
    EXPECT_EQ(shown, L"5 mm");
    EXPECT_EQ(CWnd::GetFocus(), edit.get());
}

TEST_F(DialogHelpers, TheDisplayGetsItsFocusAtOnceWhileItTakesAPreset)
{
    // Stands in for the panel and notes each request that reaches it, so the length of the list
    // tells when a request arrived.
    struct Panel : JEVxPropertyPanelTerm
    {
        bool IsApplyingPreset() const override { return isApplying; }
        void _SetFocusToHUD(bool select) override { asked.push_back(select); }
        bool isApplying = false;
        std::vector<bool> asked;
    } panel;
    QVxUIUtil::SetHUDFieldFocusAndSelection(true, false); // there is no panel
    JEVxPropertyPanelTerm::Set(&panel);
    // With no preset being applied the request waits: the list is empty right after the call and
    // has one entry after the pump. The call made before there was a panel adds none.
    QVxUIUtil::SetHUDFieldFocusAndSelection(true, true);
    EXPECT_TRUE(panel.asked.empty());
    PumpMessages();
    EXPECT_EQ(panel.asked.size(), 1u);
    // From here on a request has to arrive during the call itself, so the count is checked without
    // pumping.
    panel.isApplying = true;
    QVxUIUtil::SetHUDFieldFocusAndSelection(false, true);
    EXPECT_EQ(panel.asked.size(), 2u);
    QVxUIUtil::SetHUDFieldFocusAndSelection(true, false);
    // The panel is a local of this test, so the pointer to it is taken back before it goes out of
    // scope.
    JEVxPropertyPanelTerm::Set(nullptr);
}

TEST_F(DialogHelpers, ASmallViewShowsItsSceneUndistortedWhateverSizesItHad)
{
    constexpr COLORREF kBackground = RGB(0, 77, 151), kBlack = 0;
    const TQuRef<VOxGroupNode> root = TQuNew<VOxGroupNode>(part->GetTQuDb().TransientSegment());
    root->AddChild(TQuNew<BoxNode>(part->GetTQuDb().TransientSegment(), PkGePoint3d{-1, -1, 0}, PkGePoint3d{1, 1, 1}));
    QVxSceneCtl scene;
    // The view has a height of zero when it is created and again before Initialize, where width
    // divided by height has no value. Neither may spoil the proportions once it is 160 by 80.
    scene.Create(L"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 40, 0), frame, 5);
    scene.MoveWindow(CRect(0, 0, 60, 40));
    scene.MoveWindow(CRect(0, 0, 60, 0));
    scene.Initialize();
    scene.SetCamera(JOxWorldCamera(4, 4));
    scene.SetSceneRoot(root);
    scene.MoveWindow(CRect(0, 0, 160, 80));
    // The colours are read from the screen, so no other window may cover the view.
    scene.BringWindowToTop();

    const auto colorAt = [&](int x, int y) {
        CPoint place(x, y);
        scene.ClientToScreen(&place);
        return ColorOf(TakeScreenPicture().At(place.x, place.y));
    };
    EXPECT_EQ(colorAt(2, 2), kBackground);
    // Counts the pixels of the box along the middle row and the middle column. Its face is a
    // square of 2 by 2, so both counts must agree within 2 pixels although the view is twice as
    // wide as high; a stretched picture would be about twice as wide.
    int width = 0, height = 0;
    for (int x = 0; x < 160; ++x)
        width += colorAt(x, 40) != kBackground;
    for (int y = 0; y < 80; ++y)
        height += colorAt(80, y) != kBackground;
    EXPECT_GT(height, 20);
    EXPECT_LT(height, 80);
    EXPECT_NEAR(width, height, 2);
    EXPECT_NE(colorAt(80, 40), kBlack);
    // Without lights the box turns black, which shows that its colour before came from them.
    scene.ClearLights();
    scene.Invalidate();
    EXPECT_EQ(colorAt(80, 40), kBlack);
}

} // namespace
