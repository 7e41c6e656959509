// The rows of the Parameters dialog, while others use them or change what they show.
#include "Bench.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "QvSrv/Dimension/TolerancePageReq.h"
#include "QvSrv/Parameters/GroupRequests.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Parameters/ParamUtil.h"
#include "tqu/TempDumpObj.h"
#include "tqu/TxnMgr.h"

using testing::HasSubstr;

namespace {

// Each test starts with a part of one box, whose sides are d0, d1 and d2, and with its Parameters
// dialog open at a fixed place.
struct ParameterTree : testing::Test
{
    ParameterTree() { bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "put dialog 20 20"}); }

    ZOxSceneDoc& Document() { return *bench.GetApplication().GetActiveDocument(); }
    // Looks the variable up anew on each call, so a test can ask for a name before and after it
    // was changed.
    TQuRef<KYxScalar> Find(const wchar_t* name)
    {
        return KYxDesignUnit::Of(Document().GetTQuDb())->GetFragment()->FindVariable(name);
    }

    Bench bench{testing::TempDir()};
};

// Writes an object and all below it as nested parentheses: its names divided by "; ", then each
// child after a space. A folder with the names "User Parameters" and "RowId=4" thus begins "(User
// Parameters; RowId=4".
std::wstring DumpText(const IDumpObj& object)
{
    std::wstring text = L"(", label;
    // The text starts with the parenthesis, so a size of 1 means that no name precedes and no
    // divider is needed.
    for (const std::wstring& name : object.Dump_Name())
        text += (text.size() > 1 ? L"; " : L"") + name;
    for (const TQuDumpRef& child : object.Dump_Children(0, label))
        text += L" " + DumpText(*child);
    return text + L")";
}

} // namespace

TEST_F(ParameterTree, DebugToolsSeeItsRows)
{
    bench.Play(
        {"choose IDC_PARAM_ADD Add Numeric", "type A", "key Enter", "click cell A Equation", "type d0", "key Enter"});
    TQuTempDumpObj commands({L"[Commands]"});
    EquationParamDlg::GetDlg()->Dump(commands);
    // Folders and rows share one count from 0 in the order shown: the first folder is 0, its three
    // rows are 1 to 3, and the next folder is 4. Each row has its parameter as a child.
    EXPECT_EQ(DumpText(commands), L"([Commands] (EquationParamDlg ([Tree]"
                                  L" (Model Parameters; RowId=0 (d0, RowId=1 (KYxReal; d0)) (d1, RowId=2 (KYxReal; d1))"
                                  L" (d2, RowId=3 (KYxReal; d2)))"
                                  L" (User Parameters; RowId=4 (A, RowId=5 (KYxReal; A))))))");
}

TEST_F(ParameterTree, EachRowHasATipThatTellsWhatNeedsTheParameterAndItsName)
{
    // Makes d1 a parameter that a table goes by, which adds the second line to its tip. d0 has no
    // such attribute and serves as the comparison.
    KYxNewAttribute<KYxTableDrivenAttribute>(*Find(L"d1"), *Find(L"d1")->GetSegment(), true);
    CToolTipCtrl& tip = EquationParamDlg::GetDlg()->GetToolTip();
    for (const auto& [step, text] : {std::pair("move cell d0 \"Parameter Name\"", L"d0 is used by: Box1"),
                                     {"move cell d1 \"Parameter Name\"",
                                      L"d1 is used by: Box1\nIts name can't be changed: a table goes by it."}}) {
        // A tip comes up only after the pointer has rested for a while, hence the long wait.
        bench.Play({step, "wait 1000"});
        EXPECT_TRUE(tip.IsWindowVisible());
        CString shown;
        tip.GetWindowText(shown);
        EXPECT_EQ(shown, text);
    }
}

TEST_F(ParameterTree, FollowsTheWayInWhichTheDocumentWritesNumbers)
{
    bench.Play({"click cell d0 Equation", "key ctrl A", "type 10 mm / 3", "key Enter"});
    // 10 mm / 3 has no finite decimal form, so the number of places shows. As a driven parameter
    // d0 is listed by its value. The attribute is added directly, so the displays are updated by
    // hand.
    KYxNewAttribute<KYxDrivenParameterAttr>(*Find(L"d0"), *Find(L"d0")->GetSegment());
    EquationParamDlg::GetDlg()->UpdateAllDisplays(false);
    QVxTolerancePageData settings(&Document());
    settings.hasTexts = true;
    // The same value is written with one place and then with four, with nothing but the request to
    // tell the open dialog.
    for (const auto& [precision, text] : {std::pair(1, "\"3.3 mm\""), {4, "\"3.3333 mm\""}}) {
        settings.linearPrecision = precision;
        ASSERT_TRUE(Document().ProcessChangeRequest(*MakeCounted<QVxTolerancePageReq>(settings)).IsOk());
        bench.Play({"wait 0"});
        EXPECT_THAT(bench.Print("dialog"), HasSubstr(text));
    }
}

TEST_F(ParameterTree, FollowsGroupsThatOthersChange)
{
    // Carries out a request on the document, past the dialog, and returns what the dialog shows
    // afterwards. It has EXPECT_TRUE because the ASSERT macros can't be used in a function that
    // returns a value.
    const auto process = [&](ZOxChangeRequest& request) {
        EXPECT_TRUE(Document().ProcessChangeRequest(request).IsOk());
        bench.Play({"wait 0"});
        return bench.Print("dialog");
    };
    EXPECT_THAT(process(*MakeCounted<QVxCreateCustomFolderReq>(L"Sizes", L"sizes")), HasSubstr("    \"Sizes\"\n"));
    // The folder is addressed by its internal name "sizes", while the dialog shows "Sizes".
    const auto add = MakeCounted<QVxEditParamEqnReq>(Find(L"d0"));
    add->AddToCustomFolder(L"sizes");
    EXPECT_THAT(process(*add), HasSubstr("    \"Sizes\"\n      \"d0\""));
    // Renaming changes the folder in place, so the same pointer serves for deleting it.
    const auto group = KYxDesignUnit::Of(Document().GetTQuDb())->GetCustomParamMgr()->GetFolders().at(0);
    EXPECT_THAT(process(*MakeCounted<QVxEditCustomFolderReq>(group, L"Widths")), HasSubstr("    \"Widths\"\n"));
    EXPECT_THAT(process(*MakeCounted<QVxDeleteCustomFolderReq>(group)), testing::Not(HasSubstr("Widths")));
}

TEST_F(ParameterTree, ItsValueListsTakeOnlyFiniteNumbersThatFit)
{
    const ParameterInfo info(Find(L"d0"));
    // "5 kg" has the wrong kind of unit. "1e400 mm" is beyond the range of a double as it is
    // written, while both factors of the last one fit and only their product overflows.
    for (const auto& [text, isValid] : {std::pair(L"5 cm", true),
                                        {L"d1 * 2", true},
                                        {L"5 kg", false},
                                        {L"1e400 mm", false},
                                        {L"1e200 mm * 1e200", false}})
        EXPECT_EQ(info.IsValid(text), isValid) << ToUtf8(text);
}

TEST_F(ParameterTree, ItsValueListsAreSortedWhateverTheUnits)
{
    bench.Play({"answer Make Value List...", "rightclick cell d0 Comment", "set IDC_VALUE_LIST_NEW 5 mm",
                "push IDC_VALUE_LIST_ADD", "set IDC_VALUE_LIST_NEW d1 / 2", "push IDC_VALUE_LIST_ADD",
                "push IDC_VALUE_LIST_CUSTOM_ORDER", "push IDOK"});
    // The order goes by the lengths and not by the digits: 5 mm comes before 4 cm although 5 is
    // more than 4. An equation is placed by its result, and the present value of d0 is in the list
    // too.
    EXPECT_THAT(Find(L"d0")->GetValueList(), testing::ElementsAre(L"5 mm", L"d1 / 2", L"4 cm"));
}

TEST_F(ParameterTree, KeysGoOnWhereARowWas)
{
    const auto add = [&](const std::string& name) {
        bench.Play({"choose IDC_PARAM_ADD Add Numeric", "type " + name, "key Enter"});
    };
    add("A");
    add("B");
    add("C");
    // After B is deleted, the row that moved into its place, that of C, must be the selected one.
    bench.Play({"answer Delete Parameter", "rightclick cell B Comment"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("      \"C\" \"\" \"mm\" \"1.0 mm\" \"1.000000\" \"\" \"1.000000\" "
                                                 "\"0\" \"0\" \"\" selected"));
    // A new row given up with Esc must leave the position alone. Up then leads from C to A, and
    // typing renames that one to "first".
    bench.Play({"choose IDC_PARAM_ADD Add Numeric", "key Esc", "key Up", "key Space", "type first", "key Enter"});
    EXPECT_TRUE(Find(L"first") && !Find(L"A")) << "the row above that of C";
}
