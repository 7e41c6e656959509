/*
 * Checks the controls with which bend equations are edited: the text and validity of an angle
 * range, the edit field for the equation itself, and the sortable list of values. Each test opens
 * a part first, because the controls take units or a document from it. The windows are real
 * children of a Stage, so focus, context menus and clicks run through actual messages.
 */
#include "Bench.h"
#include "Hands.h"
#include "SheetMetal/CustomEquationRealEditCtrl.h"
#include "SheetMetal/SheetMetalUnfoldStylePage.h"
#include "Stage.h"
#include "Windows/Question.h"
#include "Windows/System/Clipboard.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

namespace {

using Equation = ZUxCustomBoundedEquation;

TEST(UnfoldControls, BoundsHoldForSomeBendAndSayForWhich)
{
    Bench bench;
    bench.Play({"part"});
    const ZOxSceneDoc* const document = bench.GetApplication().GetActiveDocument();
    const KYxUnitComplex degrees = KYxUnitSimple::Degree;
    struct Case
    {
        const wchar_t* first;
        int firstOperator, lastOperator;
        const wchar_t *last, *text;
        bool isValid;
    };
    // As the texts show, operator 0 is "<", 1 is "≤", 2 is "=" and 3 leaves its side out, along
    // with whatever stands in its number. That is why "words" does no harm beside a 3 but spoils
    // the range beside a 0. From 30 to 30 holds for one bend if both ends count and for none if
    // one is open. Negative angles, lengths and a range without any bound are refused.
    for (const Case& each : std::vector<Case>{{L"0", 1, 0, L"90 deg", L"0≤ β <90 deg", true},
                                              {L"90", 0, 1, L"10", L"90< β ≤10", false},
                                              {L"-1", 0, 1, L"10", L"-1< β ≤10", false},
                                              {L"30", 1, 1, L"30 deg", L"30≤ β ≤30 deg", true},
                                              {L"30", 1, 0, L"30 deg", L"30≤ β <30 deg", false},
                                              {L"45", 2, 3, L"words", L"45= β ", true},
                                              {L"words", 3, 1, L"45", L" β ≤45", true},
                                              {L"words", 0, 1, L"45", L"words< β ≤45", false},
                                              {L"5 mm", 0, 3, L"", L"5 mm< β ", false},
                                              {L"1", 3, 3, L"2", L" β ", false}}) {
        Equation equation;
        equation.SetFirNumber(each.first);
        equation.SetFirOperator(each.firstOperator);
        equation.SetLastOperator(each.lastOperator);
        equation.SetLastNumber(each.last);
        std::wstring text;
        // The text is built for invalid ranges too; whether a bend can fit is a separate question,
        // asked next.
        EXPECT_TRUE(QVxSheetMetalUnfoldStylePage::BuildBoundText(equation, true, text));
        EXPECT_EQ(text, each.text);
        EXPECT_EQ(QVxSheetMetalUnfoldStylePage::IsBoundValid(&equation, document, &degrees), each.isValid)
            << testing::PrintToString(text);
    }
}

TEST(UnfoldControls, EquationsKnowTheBendAndWaitWhileTheyAreWrong)
{
    Bench bench;
    bench.Play({"part"});
    Stage stage;
    QVxCustomEquationRealEditCtrl edit{KYxUnitComplex(KYxUnitSimple::Metre)};
    edit.SetUnitManager(KYxUnitManager::Of(bench.GetApplication().GetActiveDocument()->GetTQuDb()));
    edit.Create(WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL, {0, 0, 200, 24}, &stage, 5);
    // The field wants a length. Adding ρ and μ leaves a length, whereas multiplying them gives an
    // area, and β needs a length beside it. The map is walked in sorted order, so the empty text
    // is tried first.
    for (const auto& [text, isValid] : std::map<std::wstring, bool>{{L"ρ + 0.44 * μ", true},
                                                                    {L"β * 1 mm", true},
                                                                    {L"β deg", false},
                                                                    {L"ρ * μ", false},
                                                                    {L"γ", false},
                                                                    {L"", false}}) {
        edit.SetWindowText(text);
        EXPECT_EQ(edit.GetCtrlState() == QVxRealEditCtrlBase::Valid, isValid) << testing::PrintToString(text);
    }
    edit.SetFocus();
    edit.SetWindowText(L"ρ +");
    // Focus is moved away while the equation is unfinished; a control that insisted on a valid
    // value would take it back or ask.
    stage.SetFocus();
    PumpMessages(); // no question, and the user may go
    EXPECT_EQ(CWnd::GetFocus(), &stage);
    EXPECT_EQ(edit.GetValueText(), L"ρ +");

    // The answer is laid ready beforehand, because SendMessage does not return until the menu has
    // been dealt with.
    GiveAnswer(L"Copy All");
    edit.SendMessage(WM_CONTEXTMENU, WPARAM(edit.m_hWnd), -1);
    EXPECT_EQ(GetClipboardText(), L"ρ +");
    // The caret goes behind the three characters with nothing selected, so pasting appends to the
    // text and does not replace it.
    edit.SetSel(3, 3);
    GiveAnswer(L"Paste");
    edit.SendMessage(WM_CONTEXTMENU, WPARAM(edit.m_hWnd), -1);
    EXPECT_EQ(edit.GetValueText(), L"ρ +ρ +");
}

TEST(UnfoldControls, ValuesAreSortedAsTexts)
{
    Bench bench;
    bench.Play({"part"});
    Stage stage;
    QVxRealListCtrl list(0x60514196, bench.GetApplication().GetActiveDocument(), true);
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, {0, 0, 200, 200}, &stage, 5);
    list.UpdateList({L"9", L"10"});
    // The values keep the order they were given in until the header is clicked.
    EXPECT_THAT(list.GetData(), testing::ElementsAre(L"9", L"10"));
    CWnd& header = *list.GetHeaderCtrl();
    Click(header, {20, 5});
    // As texts "10" comes before "9", since "1" sorts before "9"; as numbers the order would have
    // stayed.
    EXPECT_THAT(list.GetData(), testing::ElementsAre(L"10", L"9"));
    // After sorting, row 1 holds "9", so that is the value copied to a new row.
    list.SetActiveRow(1);
    list.MakeFromSelected();
    EXPECT_THAT(list.GetData(), testing::ElementsAre(L"10", L"9", L"9"));
    list.CancelEdits();
}

} // namespace
