// The tolerance of a value, as its dialog lets the user edit it.
#include "Control/Dimension/RVECToleranceDlg.h"
#include "Control/Dimension/Resources.h"
#include "LoadedLibrary.h"
#include "Windows/Question.h"
#include "Workbench.h"
#include "ky/Part/Part.h"

namespace {

using Info = KYxRealToleranceInfo;

class ToleranceDlg : public Workbench
{
protected:
    ToleranceDlg()
    {
        EXPECT_TRUE(model->GetFragment()->NewUserParameter(L"Size", L"25 mm", edit.GetExpectedUnit(), size).IsOk());
        request = MakeCounted<RVECModifyToleranceReq>(size);
        edit.SetToleranceRequest(request.get());
    }
    ~ToleranceDlg() override { SetModalTurn(nullptr); }

    // Opens the dialog and lets the user work in it.
    bool Edit(const std::function<void(CDialog&)>& work, bool ofParameter = false)
    {
        SetModalTurn([&, isDone = false](HWND window) mutable {
            if (std::exchange(isDone, true))
                return false;
            work(static_cast<CDialog&>(*CWnd::FromHandle(window)));
            return true;
        });
        return ofParameter ? QVxRVECToleranceDlg::EditTolerance(*request) : QVxRVECToleranceDlg::EditTolerance(edit);
    }

    static void Choose(CDialog& dialog, int list, const wchar_t* text)
    {
        CWnd& combo = *dialog.GetDlgItem(list);
        const LRESULT index = combo.SendMessage(CB_FINDSTRINGEXACT, WPARAM(-1), reinterpret_cast<LPARAM>(text));
        ASSERT_GE(index, 0) << std::string(text, text + std::wcslen(text));
        combo.SendMessage(CB_SETCURSEL, WPARAM(index));
        dialog.SendMessage(WM_COMMAND, MAKEWPARAM(list, CBN_SELCHANGE), reinterpret_cast<LPARAM>(combo.m_hWnd));
    }
    static void Push(CDialog& dialog, int button) { dialog.GetDlgItem(button)->SendMessage(BM_CLICK); }
    static std::wstring TextOf(CDialog& dialog, int control)
    {
        CString text;
        dialog.GetDlgItemText(control, text);
        return text;
    }

    LoadedLibrary library;
    TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    TQuRef<KYxReal> size;
    SmartPtr<RVECModifyToleranceReq> request;
    QVxRealEditCtrl edit{model->GetUnitManager(), *KYxUnitSystem().InstanceLength()};
};

TEST_F(ToleranceDlg, KeepsSignsAndExpressions)
{
    EXPECT_TRUE(Edit([](CDialog& dialog) {
        Choose(dialog, IDC_TOLERANCE_TYPE, L"Deviation");
        Push(dialog, IDC_TOLERANCE_UPPER_SIGN);
        dialog.SetDlgItemText(IDC_TOLERANCE_UPPER, L"0.1 mm+0.1 mm");
        dialog.SetDlgItemText(IDC_TOLERANCE_LOWER, L"0.5 mm");
        Push(dialog, IDC_TOLERANCE_USE_LOWER);
        Push(dialog, IDOK);
    }));
    EXPECT_EQ(request->GetTolerance().type, Info::Deviation);
    EXPECT_EQ(request->GetTolerance().upper, L"-(0.1 mm+0.1 mm)");
    EXPECT_EQ(request->GetTolerance().lower, L"-0.5 mm");
    EXPECT_EQ(request->GetTolerance().setting, Info::Lower);
}

TEST_F(ToleranceDlg, OpensWithoutAValueField)
{
    const auto choose = [](int end) {
        return [end](CDialog& dialog) {
            Choose(dialog, IDC_TOLERANCE_TYPE, L"Symmetric");
            dialog.SetDlgItemText(IDC_TOLERANCE_UPPER, L"0.1");
            Push(dialog, end);
        };
    };
    EXPECT_FALSE(Edit(choose(IDCANCEL), true));
    EXPECT_EQ(request->GetTolerance(), size->GetTolerance());
    EXPECT_TRUE(Edit(choose(IDOK), true));
    EXPECT_EQ(request->GetTolerance().type, Info::Symmetric);
    EXPECT_EQ(request->GetTolerance().upper, L"0.1");
}

TEST_F(ToleranceDlg, TakesLimitsAndFitsTogetherWithTheSize)
{
    EXPECT_TRUE(Edit([](CDialog& dialog) {
        Choose(dialog, IDC_TOLERANCE_TYPE, L"Fit with Limits");
        EXPECT_EQ(TextOf(dialog, IDC_TOLERANCE_UPPER), L"25.021 mm") << "H7";
        Choose(dialog, IDC_TOLERANCE_SHAFT, L"g6");
        EXPECT_EQ(TextOf(dialog, IDC_TOLERANCE_UPPER), L"24.993 mm");
        EXPECT_EQ(TextOf(dialog, IDC_TOLERANCE_LOWER), L"24.98 mm");
        EXPECT_EQ(TextOf(dialog, IDC_TOLERANCE_HOLE), L"None");
        EXPECT_FALSE(dialog.GetDlgItem(IDC_TOLERANCE_UPPER)->IsWindowEnabled());
        Choose(dialog, IDC_TOLERANCE_TYPE, L"Limits, Stacked");
        dialog.SetDlgItemText(IDC_TOLERANCE_UPPER, L"24.9 mm");
        dialog.SetDlgItemText(IDC_TOLERANCE_LOWER, L"24 mm");
        Push(dialog, IDOK);
    }));
    EXPECT_EQ(request->GetTolerance().upper, L"-0.1 mm");
    EXPECT_EQ(request->GetTolerance().lower, L"-1 mm");
}

TEST_F(ToleranceDlg, KeepsAllDigitsOfLimits)
{
    EXPECT_TRUE(Edit([](CDialog& dialog) {
        Choose(dialog, IDC_TOLERANCE_TYPE, L"Limits, Stacked");
        dialog.SetDlgItemText(IDC_TOLERANCE_UPPER, L"25.12345678 mm");
        Push(dialog, IDOK);
    }));
    EXPECT_TRUE(Edit([](CDialog& dialog) {
        EXPECT_EQ(TextOf(dialog, IDC_TOLERANCE_UPPER), L"25.12345678 mm");
        Push(dialog, IDOK);
    }));
}

TEST_F(ToleranceDlg, TakesAClassThatIsTyped)
{
    EXPECT_TRUE(Edit([](CDialog& dialog) {
        Choose(dialog, IDC_TOLERANCE_TYPE, L"Fit, Stacked");
        dialog.GetDlgItem(IDC_TOLERANCE_HOLE)->SetFocus();
        Input::Type(L"H1");
        PumpMessages();
        EXPECT_EQ(TextOf(dialog, IDC_TOLERANCE_HOLE), L"H1");
        Input::Type(L"0");
        PumpMessages();
        EXPECT_EQ(TextOf(dialog, IDC_TOLERANCE_HOLE), L"H10");
        dialog.GetDlgItem(IDC_TOLERANCE_SHAFT)->SetFocus();
        Input::Type(L"g6");
        PumpMessages();
        EXPECT_EQ(TextOf(dialog, IDC_TOLERANCE_HOLE), L"None");
        Push(dialog, IDOK);
    }));
    EXPECT_EQ(request->GetTolerance().shaftClass, L"g6");
    EXPECT_EQ(request->GetTolerance().holeClass, L"");
}

TEST_F(ToleranceDlg, LeavesAClassThatThereIsNotToBeMended)
{
    EXPECT_TRUE(Edit([](CDialog& dialog) {
        Choose(dialog, IDC_TOLERANCE_TYPE, L"Fit, Stacked");
        auto& holes = dynamic_cast<CComboBox&>(*dialog.GetDlgItem(IDC_TOLERANCE_HOLE));
        const auto type = [&](const wchar_t* name) {
            holes.SetFocus();
            holes.SetEditSel(0, -1);
            Input::Type(name);
            PumpMessages();
            dialog.GetDlgItem(IDC_TOLERANCE_PRECISION)->SetFocus();
            PumpMessages();
            GiveAnswer(L"OK");
            Push(dialog, IDOK);
        };
        type(L"H77");
        type(L"h9");
        Choose(dialog, IDC_TOLERANCE_TYPE, L"Fit with Limits");
        EXPECT_EQ(TextOf(dialog, IDC_TOLERANCE_HOLE), L"h9");
        const std::vector<Question> told = TakeQuestions();
        ASSERT_EQ(told.size(), 2);
        EXPECT_EQ(told[0].text, L"The standard has no fit H77 for a size of 25 mm.");
        EXPECT_EQ(told[1].text, L"Fits of holes are written in capitals, such as H9. h9 is one of shafts.");
        type(L" H9 ");
    }));
    EXPECT_EQ(request->GetTolerance().holeClass, L"H9");
}

TEST_F(ToleranceDlg, LeavesEverythingWhenCancelled)
{
    const Info before = request->GetTolerance();
    EXPECT_FALSE(Edit([](CDialog& dialog) {
        Choose(dialog, IDC_TOLERANCE_TYPE, L"Symmetric");
        EXPECT_FALSE(dialog.GetDlgItem(IDC_TOLERANCE_LOWER)->IsWindowEnabled());
        Push(dialog, IDCANCEL);
    }));
    EXPECT_EQ(request->GetTolerance(), before);
}

} // namespace
