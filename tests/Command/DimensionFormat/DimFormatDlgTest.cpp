// What the dialog of a dimension does beside the main road, and what it tells who opened it.
#include "Command/DimensionFormat/DimFormatDlg.h"
#include "Command/DimensionFormat/Dialog/Resources.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "QOBSrv/Parser.h"
#include "QvSrv/Style/FontUtil.h"
#include "Workbench.h"
#include "ky/Part/Part.h"
#include "tqu/Owned.h"

#include <gmock/gmock.h>

namespace {
using Box = ZExFormattedDimBoxState;

// Answers for the dialog what would otherwise depend on its surroundings, and lets a test choose
// whether some methods are hidden.
class TestedDialog : public QVxDimFormatDlg
{
public:
    using QVxDimFormatDlg::QVxDimFormatDlg;

    bool HideBasicAndReferenceOption() const override { return hidesMethods; }
    bool QueryEditDimOnCreate() const override { return false; }
    void UpdateGraphics() override { ++updates; }

    bool hidesMethods = false;
    int updates = 0;
};

class DimFormatDlg : public Workbench
{
protected:
    DimFormatDlg()
    {
        app.SetActiveDocument(part);
        KYxPart::Create(part->GetTQuDb());
        box->SetFlag(Box::ValueOverridden);
        // Half of the checks rest on this number: 2.5 centimetres appear in the texts as 25.000
        // millimetres.
        box->SetValue(2.5);
    }

    // Opens the dialog, works on one of its pages, and ends it with the button.
    std::unique_ptr<TestedDialog> Run(int page, UINT button, const std::function<void(CWnd& page)>& work,
                                      bool hidesMethods = false)
    {
        // The string is filled from the box for each opening, so a second run starts with what the
        // first one left there.
        box->FillString(*string);
        const TQuRef<Box> state(box);
        auto dialog = std::make_unique<TestedDialog>(
            part, state, MakeCounted<ZExDimensionStyleWrapper>(TQuRef<TQuIDed>(state)), string, frame);
        dialog->hidesMethods = hidesMethods;
        // The actions must be in place before DoModal, which doesn't return until the dialog has
        // ended.
        const ModalActions actions({[&](CWnd& window) {
            // The sheet is a child of the dialog, but not necessarily the first, so its siblings
            // are tried until the cast succeeds.
            auto* sheet = dynamic_cast<CPropertySheet*>(window.GetWindow(GW_CHILD));
            for (CWnd* each = window.GetWindow(GW_CHILD); each && !sheet; each = each->GetWindow(GW_HWNDNEXT))
                sheet = dynamic_cast<CPropertySheet*>(each);
            // MFC creates the window of a page when it is first activated, so this comes before
            // any search for the controls on it.
            sheet->SetActivePage(page);
            work(*sheet->GetActivePage());
            // The button belongs to the dialog around the sheet, not to the page.
            Click(*window.GetDlgItem(int(button)), {5, 5});
        }});
        dialog->DoModal();
        // The closed dialog is handed over because it still answers what was set, after its
        // windows are gone.
        return dialog;
    }

    static void Choose(CWnd& page, UINT id, const std::wstring& entry)
    {
        auto& list = dynamic_cast<CListBox&>(*page.GetDlgItem(int(id)));
        // Starting at -1 searches the whole list. An entry that isn't there gives LB_ERR, which
        // clears the selection instead of choosing something else.
        list.SetCurSel(list.FindStringExact(-1, entry));
        // SetCurSel sends no notification, so the page is told by hand; the 1 is LBN_SELCHANGE.
        page.SendMessage(WM_COMMAND, MAKEWPARAM(id, 1), LPARAM(list.m_hWnd));
    }
    static void TypeClass(CWnd& page, UINT id, const std::wstring& name)
    {
        auto& classes = dynamic_cast<CComboBox&>(*page.GetDlgItem(int(id)));
        Click(classes, {5, 5});
        // With all of the old class selected, the typed name replaces it rather than being added
        // to it.
        classes.SetEditSel(0, -1);
        Type(name);
    }

    // Members are destroyed in reverse order, so the library outlasts the box and the string
    // declared below it.
    const LoadedLibrary library;
    const TQuOwned<Box> box{TQuNew<Box>(part->GetTQuDb().TransientSegment())};
    const TQuOwned<KYxString> string{TQuNew<KYxString>(part->GetTQuDb().TransientSegment())};
};

TEST_F(DimFormatDlg, FitOfOneClassMayBeThatOfAShaft)
{
    const auto dialog = Run(1, IDOK, [&](CWnd& page) {
        Choose(page, IDC_DIM_TOL_METHOD, L"Fits with deviations");
        TypeClass(page, IDC_DIM_SHAFT, L"g6");
    });
    QVxEditDimRequestData data;
    dialog->SetValuesToRequestData(&data);
    EXPECT_EQ(data.method, ZExDimStyle::eFitsTolerance);
    // A class that stands alone is passed on in the field of the hole, even though it was typed as
    // that of the shaft.
    EXPECT_EQ(data.hole, L"g6");
    // The deviations are in centimetres as well: -0.0007 is the -0.007 of the text, and -0.002 its
    // -0.020.
    EXPECT_NEAR(data.upper, -0.0007, 1e-9);
    EXPECT_NEAR(data.lower, -0.002, 1e-9);
    EXPECT_EQ(box->GetText(), L"25.000 g6 (-0.007/-0.020)");

    // It is found again, and another size keeps what there is for it.
    const auto again = Run(1, IDOK, [&](CWnd& page) {
        CString shaft;
        page.GetDlgItemText(IDC_DIM_SHAFT, shaft);
        EXPECT_EQ(shaft, L"g6");
        auto& value = dynamic_cast<QVxRealEditCtrlEx&>(*page.GetDlgItem(IDC_DIM_VALUE));
        Click(value, {5, 5});
        value.SetSel(0, -1);
        Type(L"80");
    });
    // Only the size was changed, so the method counts as untouched, although g6 has other
    // deviations at 80 than at 25.
    EXPECT_FALSE(again->IsTolMethodModified());
    EXPECT_EQ(box->GetText(), L"80.000 g6 (-0.010/-0.029)");
    Run(1, IDOK, [&](CWnd& page) { TypeClass(page, IDC_DIM_SHAFT, L"h11"); }); // by way of h1
    EXPECT_EQ(box->GetText(), L"80.000 h11 (0.000/-0.190)");
}

TEST_F(DimFormatDlg, MethodsKeepTheirNumbersWhenSomeAreHidden)
{
    const auto dialog = Run(
        1, IDOK,
        [&](CWnd& page) {
            auto& methods = dynamic_cast<CListBox&>(*page.GetDlgItem(IDC_DIM_TOL_METHOD));
            // Leaving out an entry can move others up, so the row in the list must not be taken
            // for the number of the method.
            EXPECT_EQ(methods.FindStringExact(-1, L"Basic"), LB_ERR);
            Choose(page, IDC_DIM_TOL_METHOD, L"Maximum");
        },
        true);
    EXPECT_EQ(dialog->GetTolMethod(), ZExDimStyle::eMaximum);
    EXPECT_EQ(dialog->GetTolMethodName(), L"Maximum");
    EXPECT_EQ(box->GetText(), L"25.000 MAX");
}

TEST_F(DimFormatDlg, FrameAloneCountsAsAnotherMethod)
{
    const auto dialog = Run(2, IDOK, [&](CWnd& page) { Click(*page.GetDlgItem(IDC_DIM_INSPECTION), {5, 5}); });
    QVxEditDimRequestData data;
    dialog->SetValuesToRequestData(&data);
    EXPECT_TRUE(data.isInspected);
    // Choosing the frame reports a changed method, while the flag for the inspection itself stays
    // off, as its details are the same.
    EXPECT_TRUE(data.isMethodModified);
    EXPECT_FALSE(data.isInspectionModified);
    EXPECT_EQ(box->GetBoxKind(), Box::Inspection);
}

TEST_F(DimFormatDlg, WrongValueDoesNotHoldUpCancel)
{
    // There is nothing to compare afterwards: the test passes if the dialog ends in spite of the
    // text "wide" in a field for numbers.
    Run(1, IDCANCEL, [&](CWnd& page) { // a message would wait for an answer
        Choose(page, IDC_DIM_TOL_METHOD, L"Deviation");
        Click(*page.GetDlgItem(IDC_DIM_UPPER), {5, 5});
        Type(L"wide");
    });
}

TEST_F(DimFormatDlg, TextMayShowTheValueTwice)
{
    // The first code for the value is shown as <<>>, while a further one stays as it is written.
    box->SetTextString(L"\\Q = \\Q");
    const auto dialog = Run(0, IDOK, [](CWnd& page) {
        CString text;
        page.GetDlgItemText(IDC_DIM_TEXT, text);
        EXPECT_EQ(text, L"<<>> = \\Q");
    });
    // Opening and closing with OK must not turn the translated text into a changed one.
    EXPECT_FALSE(box->HasFlag(Box::TextChanged));
    // Nothing is clicked first, so this also checks that the text has the focus, with the caret at
    // its end.
    Run(0, IDOK, [](CWnd&) { Type(L"!"); });
    EXPECT_EQ(box->GetText(), L"25.000 = 25.000!");
}

// The first symbol that the page offers.
void InsertSymbol(CWnd& page)
{
    auto& symbols = dynamic_cast<QVxCharacterPopup&>(*page.GetDlgItem(IDC_DIM_CHARACTERS));
    // The symbol is selected in the table beforehand, so that the click can insert it without a
    // menu waiting for a choice.
    symbols.GetMenu().GetTable().Select(0, false);
    Click(symbols, {5, 5});
}

TEST_F(DimFormatDlg, LabelMixesLettersAndSymbols)
{
    box->SetBoxKind(Box::Inspection);
    std::wstring shown;
    Run(2, IDOK, [&](CWnd& page) {
        Click(*page.GetDlgItem(IDC_DIM_LABEL), {5, 5});
        // The backslash and the brace below have a meaning in format codes, and must come through
        // as plain letters.
        Type(L"a\\");
        InsertSymbol(page);
        Type(L"{");
        shown = dynamic_cast<QVxRichEditCtrl&>(*page.GetDlgItem(IDC_DIM_LABEL)).GetTextUC();
    });
    const std::wstring label = box->GetCheckDimLabel();
    const std::vector<QOBxToken> tokens = QOBxParser::Parse(label);
    ASSERT_EQ(tokens.size(), 5u) << "letters, a font, the symbol, a font, letters";
    // Tokens 1 and 3 change the font; the other three, put together, are just what the edit field
    // showed.
    EXPECT_EQ(tokens[0].text + tokens[2].text + tokens[4].text, shown);
    EXPECT_EQ(QVxFontUtil::GetStyle(tokens[1].number, part)->face, L"ZYGDT");
    EXPECT_EQ(QVxFontUtil::GetStyle(tokens[3].number, part)->face, L"Tahoma");

    // Another shape is picked while the label is merely loaded and stored again, which must not
    // alter a single code of it.
    Run(2, IDOK, [&](CWnd& page) {
        auto& edit = dynamic_cast<QVxRichEditCtrl&>(*page.GetDlgItem(IDC_DIM_LABEL));
        EXPECT_EQ(std::wstring(edit.GetTextUC()), shown);
        Click(*page.GetDlgItem(IDC_DIM_SHAPE_POINTED), {5, 5});
    });
    EXPECT_EQ(box->GetCheckDimLabel(), label);
    EXPECT_EQ(box->GetInspectionShape(), Box::PointedEnds);
}

TEST_F(DimFormatDlg, TextGoesOnBehindASymbolInItsOwnFont)
{
    Run(0, IDOK, [&](CWnd& page) {
        Type(L"a");
        InsertSymbol(page);
        // Going left and right again makes the caret take its font from the text beside it, so the
        // "b" would end up in the symbol font if that weren't switched back.
        Press({VK_LEFT, VK_RIGHT});
        Type(L"b");
    });
    std::vector<std::wstring> faces;
    for (const QOBxToken& token : QOBxParser::Parse(box->GetFormattedText().value))
        if (token.kind == QOBxToken::Font)
            faces.push_back(QVxFontUtil::GetStyle(token.number, part)->face);
    EXPECT_THAT(faces, testing::ElementsAre(L"Tahoma", L"ZYGDT", L"Tahoma"));
}
} // namespace
