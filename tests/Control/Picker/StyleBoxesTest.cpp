// Boxes for what a text or a dimension looks like: fonts, sizes, arrowheads, precisions.
#include "Control/Picker/ArrowHeadComboBox.h"
#include "Control/Picker/FontFaceCombo.h"
#include "Control/Picker/FontSizeCombo.h"
#include "Control/Picker/LineSpacingEdit.h"
#include "Control/Picker/PrecisionCombo.h"
#include "LoadedLibrary.h"
#include "Windows/Controls/ControlClasses.h"
#include "Workbench.h"

namespace {
using testing::ElementsAre;

class StyleBoxes : public Workbench
{
protected:
    void Show(CWnd& box, DWORD style)
    {
        // The height of a combo box at creation includes its dropped list, so these 190 pixels
        // leave room for the list and aren't the height of the field.
        box.CreateEx(0, WC_COMBOBOX, {}, WS_CHILD | WS_VISIBLE | CBS_HASSTRINGS | style, CRect(10, 10, 210, 200), frame,
                     100);
        box.BringWindowToTop();
    }
    static CString TextAt(const CComboBox& box, int index)
    {
        CString text;
        box.GetLBText(index, text);
        return text;
    }

    LoadedLibrary library;
};

TEST_F(StyleBoxes, ArrowheadsAreListedByUse)
{
    QVxArrowHeadComboBox box;
    Show(box, CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED);
    box.FillArrowList(false);
    std::vector<uintptr_t> types;
    for (int i = 0; i < box.GetCount(); ++i)
        types.push_back(box.GetItemData(i));
    EXPECT_THAT(types, ElementsAre(0, 1, 2, 3, 4, 20, 21, 24, 22, 23, 7, 8, 9, 10, 11, 13, 14, 15, 17, 19));

    EXPECT_EQ(box.SetArrowHead(ZExArrowHeadUtil::Narrow), 5);
    EXPECT_EQ(box.GetArrowHead(), ZExArrowHeadUtil::Narrow);
    // Both failures return -1, but a number that is no type leaves row 5 selected, while a type
    // that isn't in the list clears the selection.
    EXPECT_EQ(box.SetArrowHead(ZExArrowHeadUtil::Count), -1);
    EXPECT_EQ(box.GetCurSel(), 5) << "there is no such type";
    EXPECT_EQ(box.SetArrowHead(ZExArrowHeadUtil::FilledPair), -1);
    EXPECT_EQ(box.GetCurSel(), CB_ERR) << "it isn't listed";
    box.FillArrowList(true);
    EXPECT_EQ(box.GetCount(), 21);
}

TEST_F(StyleBoxes, ArrowheadTemplatesKeepTheirSelectionWhenTheFirstGoes)
{
    std::vector<TQuRef<KYxTemplate>> templates;
    for (const wchar_t* name : {L"First", L"Second", L"Third"})
        templates.push_back(TQuNew<KYxTemplate>(part->GetTQuDb().TransientSegment(), name));
    QVxArrowHeadServiceComboBox box;
    Show(box, CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED);
    box.FillArrowList(templates);
    EXPECT_FALSE(box.GetSelArrowHead());
    EXPECT_EQ(box.SetArrowHead(templates[2]), 2);
    // The third template moves from row 2 to row 1, so the selection must follow the template and
    // not its row.
    box.RemoveFirstEntry();
    EXPECT_EQ(box.GetSelArrowHead(), templates[2]);
    EXPECT_EQ(TextAt(box, 0), L"Second");
    box.SetCurSel(0);
    // While the first entry is the selected one it isn't removed: the count was 2 before this call
    // and stays 2.
    box.RemoveFirstEntry();
    EXPECT_EQ(box.GetCount(), 2);
}

TEST_F(StyleBoxes, FontsAreThoseOfTheMachine)
{
    QVxFontFaceCombo box(TRUETYPE_FONTTYPE);
    Show(box, CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED);
    box.FillFontFaceList(L"DejaVu Sans");
    EXPECT_EQ(GetFaceName(box.GetItemLogFont(-1)), L"DejaVu Sans");
    EXPECT_TRUE(box.SelectFontFace(L"Open Sans", false));
    EXPECT_EQ(GetFaceName(box.GetItemLogFont(-1)), L"Open Sans");
    EXPECT_FALSE(box.SelectFontFace(L"No such face", false));
    EXPECT_EQ(box.GetCurSel(), CB_ERR);
    // SelectFontFace clears the selection for a face that isn't there; filling the list falls back
    // on row 0.
    box.FillFontFaceList(L"No such face");
    EXPECT_EQ(box.GetCurSel(), 0);
    PumpMessages();
}

TEST_F(StyleBoxes, SizesFollowTheUnitOfTheList)
{
    struct Case
    {
        const wchar_t *first, *typed;
        double size;
        const wchar_t* shown; // null: refused
    };
    // StringToSize gives centimetres. A bare number takes the unit of the list: 0.05 is 0.005 cm
    // in a list in mm, and 1 is 2.54 cm in one in inches. Other units are converted for showing,
    // so 0.5 in becomes 12.70 mm. 0.0005 in is read as 0.00127 cm but refused as a size.
    for (const Case& each : {Case{L"2 mm", L"0.5 in", 1.27, L"12.70 mm"}, Case{L"2 mm", L"0.05", 0.005, L"0.05 mm"},
                             Case{L"0.1 in", L"0.0005", 0.00127, nullptr}, Case{L"0.1 in", L"1", 2.54, L"1.000 in"},
                             Case{L"2 mm", L"3 ells", 0, nullptr}, Case{L"2 mm", L"-1", 0, nullptr},
                             Case{L"0.1 in", L"1/8\"", 0.3175, L"0.125 in"}}) {
        QVxFontSizeCombo box;
        Show(box, CBS_DROPDOWN);
        box.FillSizeList({each.first}, each.first);
        box.IsMetric();
        box.SetWindowText(each.typed);
        EXPECT_NEAR(box.StringToSize(each.typed), each.size, 1e-9) << each.typed;
        CString shown;
        EXPECT_EQ(box.IsCurrentSizeValid(shown, false), each.shown != nullptr) << each.typed;
        EXPECT_EQ(shown, each.shown ? each.shown : L"");
    }
}

TEST_F(StyleBoxes, SizesAreSortedAndNearOnesAreTheSame)
{
    QVxFontSizeCombo box(true);
    Show(box, CBS_DROPDOWN);
    // Row 0 belongs to the layer, so the sorted sizes 2 mm and 5 mm take rows 1 and 2.
    box.FillSizeList({L"5 mm", L"2 mm"}, L"5 mm");
    EXPECT_EQ(TextAt(box, 1), L"2 mm");
    EXPECT_EQ(box.GetCurSel(), 2) << "after the entry of the layer";
    // 0.2005 cm is 2.005 mm, near enough to take the entry of 2 mm. 0.3 cm has no near entry and
    // is sorted in as a new one between 2 mm and 5 mm.
    box.SetCurrentSize(0.2005);
    EXPECT_EQ(box.GetCurrentSize(), L"2 mm");
    box.SetCurrentSize(0.3);
    EXPECT_EQ(TextAt(box, 2), L"3.00 mm");
    box.SetIsByLayer(true);
    EXPECT_TRUE(box.GetIsByLayer());
    box.SetIsByLayer(false);
    box.SetWindowText(L"7 mm");
    // The edit ends without accepting 7 mm, so the box goes back to the last accepted choice: the
    // layer here, and 2 mm after the list is filled anew.
    box.OnEndEditHandler(false);
    EXPECT_TRUE(box.GetIsByLayer()) << "no size was accepted since";
    box.FillSizeList({L"5 mm", L"2 mm"}, L"2 mm");
    box.SetWindowText(L"7 mm");
    box.OnEndEditHandler(false);
    EXPECT_EQ(box.GetCurrentSize(), L"2 mm");

    QVxFontSizeCombo points;
    Show(points, CBS_DROPDOWN);
    // AddSize returns the row of the new entry, or -1 for a size already there. 8 is sorted in
    // front of 12, which moves to row 1.
    EXPECT_EQ(points.AddSize(12, 0), 0);
    EXPECT_EQ(points.AddSize(12, 0), -1);
    EXPECT_EQ(points.AddSize(8, 0), 0);
    points.SetWindowText(L"72");
    EXPECT_EQ(points.GetHeight(-1), 6 * points.GetHeight(1));
}

TEST_F(StyleBoxes, PrecisionsAreKnownByTheirNumber)
{
    struct Case
    {
        UINT precision;
        bool isDecimal, isAlternative;
        int selected, count;
    };
    QVxPrecisionCombo box;
    Show(box, CBS_DROPDOWNLIST);
    EXPECT_EQ(box.GetPrecision(), -1);
    // 12 isn't in the decimal list of 9 entries and 7 isn't in the list of 7, so 0 is selected in
    // both; the alternative list of 8 does have 7.
    for (const Case& each : {Case{3, true, false, 3, 9}, Case{12, true, false, 0, 9}, Case{7, false, true, 7, 8},
                             Case{7, false, false, 0, 7}}) {
        box.Init(each.precision, each.isDecimal, each.isAlternative);
        EXPECT_EQ(box.GetPrecision(), each.selected);
        EXPECT_EQ(box.GetCount(), each.count);
    }
    box.SetPrecision(4);
    box.SetPrecision(40);
    EXPECT_EQ(box.GetPrecision(), 4);

    QVxPrecisionCombo sorted;
    // With CBS_SORT the rows are in the order of their texts, so a precision can't be taken for a
    // row number; 1 must still select 1/2.
    Show(sorted, CBS_DROPDOWNLIST | CBS_SORT);
    sorted.Init(1, false, true);
    EXPECT_EQ(TextAt(sorted, sorted.GetCurSel()), L"1/2");
}
TEST_F(StyleBoxes, LineSpacingIsANumberOfLinesOrALength)
{
    // Lengths are in centimetres: a bare 5 is read as mm and gives 0.5, and 0.5 in gives 1.27. A
    // multiple refuses a length, and an exact spacing refuses one as small as 0.01 mm or 0.001 in.
    const struct
    {
        int type;
        bool isMetric;
        const wchar_t* typed;
        double value; // 0: refused
        const wchar_t* shown;
    } cases[] = {
        {QVxLineSpacingEdit::Multiple, true, L"1.25", 1.25, L"1.25"},
        {QVxLineSpacingEdit::Multiple, true, L"5 mm", 0, L""},
        {QVxLineSpacingEdit::Exact, true, L"5", 0.5, L"5 mm"},
        {QVxLineSpacingEdit::Exact, true, L"1 cm", 1, L"10 mm"},
        {QVxLineSpacingEdit::Exact, false, L"0.5", 1.27, L"0.5 in"},
        {QVxLineSpacingEdit::Exact, true, L"0.01 mm", 0, L""},
        {QVxLineSpacingEdit::Exact, false, L"0.001 in", 0, L""},
        {QVxLineSpacingEdit::Exact, true, L"far", 0, L""},
    };
    QVxLineSpacingEdit edit;
    edit.CreateEx(0, WC_EDIT, {}, WS_CHILD | WS_VISIBLE, CRect(10, 10, 110, 30), frame, 100);
    for (const auto& each : cases) {
        SCOPED_TRACE(ToUtf8(each.typed));
        edit.SetType(each.type, each.isMetric);
        edit.SetWindowText(each.typed);
        double value = 0;
        ASSERT_EQ(edit.GetValue(value), each.value > 0);
        if (each.value == 0)
            continue;
        EXPECT_NEAR(value, each.value, 1e-9);
        edit.SetValue(value);
        EXPECT_EQ(edit.GetValueText(), each.shown);
    }
    edit.SetType(QVxLineSpacingEdit::Double, true);
    EXPECT_FALSE(edit.IsWindowEnabled());
    EXPECT_TRUE(edit.GetValueText().IsEmpty());
}

} // namespace
