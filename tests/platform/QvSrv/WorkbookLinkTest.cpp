/*
 * Runs a modelling program through scripted commands and change requests, and checks how document
 * parameters follow the rows of an Excel workbook or the parameters of another document. Most
 * tests write cells with a bench command, link them, change the cells, and then compare the
 * printed parameters with exact text. Equations carry their own units, while printed values are in
 * centimetres, so "25 mm" appears as 2.5. Where a message is expected, its answer is given before
 * the step that raises it. The last test covers the parsing of cell names alone.
 */
#include "Bench.h"
#include "QvSrv/Linked/OleEntryRequests.h"
#include "QvSrv/Parameters/LinkRequests.h"
#include "QvSrv/Parameters/LinkedParamUtil.h"
#include "QvSrv/Parameters/ParameterRequests.h"
#include "QvSrv/Parameters/Resources.h"
#include "QvSrv/Workbook/Workbook.h"
#include "Windows/Question.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Component/DesignUnit.h"

#include <fstream>

namespace {

// Each test starts with an emptied folder, sizes.xlsx in it and a new part with a 4 by 3 by 2 box.
// Row 4 of the workbook is left blank, so a link at B2 takes Width and Half but not Later in row
// 5.
class WorkbookLink : public testing::Test
{
protected:
    WorkbookLink()
    {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        bench.Play({"workbook sizes.xlsx A1 Sizes B2 Width C2 25 D2 mm E2 outside B3 Half C3 Width/2 B5 Later C5 1",
                    "part", "box 0 0 0  4 3 2"});
    }

    ZOxSceneDoc& Document() { return *bench.GetApplication().GetActiveDocument(); }
    std::wstring PathOf(const char* name) const { return (folder / name).wstring(); }
    // Gives the message number of the attempt, where 0 means success. With isLink false the
    // document keeps its own copy of the workbook instead of following the file.
    uint32_t Link(const char* name, const wchar_t* cell, bool isLink = true)
    {
        return QVxLinkedParamUtil::CreateFromFile(Document(), isLink, PathOf(name), cell).GetId();
    }
    // Fetched anew at each use, because requests, undo and reopening can change the folders. at(0)
    // throws if there is none, so call it only while a link exists.
    TQuRef<KYxExternalParamFolder> Folder()
    {
        return KYxDesignUnit::Of(Document().GetTQuDb())->GetExternalParamMgr()->GetFolders().at(0);
    }
    // Names that begin with a small d are dropped, so a test parameter must not be named that way
    // if it is to be seen here. The sizeof counts the terminating zero, 10 in all, which also
    // skips the space after the word, and each line then starts with the quote before the name.
    std::string Print() // without the dimensions of the box
    {
        std::istringstream lines(bench.Print("model"));
        std::string text;
        for (std::string line; std::getline(lines, line);)
            if (line.starts_with("parameter") && !line.starts_with("parameter \"d"))
                text += line.substr(sizeof "parameter") + "\n";
        return text;
    }
    // Takes temporaries as well as named requests. A refusal is recorded as a failure but the test
    // goes on, so requests that should be refused must not go through here.
    template <class Request> void Process(Request&& request)
    {
        EXPECT_TRUE(Document().ProcessChangeRequest(request).IsOk());
    }

    // Must stay declared above bench, which is constructed from it: members are initialized in the
    // order of their declaration.
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "workbooks";
    Bench bench{folder};
};

TEST_F(WorkbookLink, FollowsTheWorkbook)
{
    ASSERT_EQ(Link("sizes.xlsx", L"B2"), 0u);
    const std::string first = "\"Width\" equation \"25 mm\" value 2.5 linked comment \"outside\"\n"
                              "\"Half\" equation \"Width/2\" value 1.25 linked\n";
    EXPECT_EQ(Print(), first);
    EXPECT_TRUE(QVxLinkedParamUtil::IsDuplicateLinkFolder(Document(), PathOf("sizes.xlsx")));
    EXPECT_EQ(QVxLinkedParamUtil::GetFolderFileName(Document(), Folder()->GetZOxContainerHandle(), false),
              L"sizes.xlsx");

    // Only the named cell changes and the rest of the workbook stays. 30 mm halved is 15 mm, hence
    // the 1.5 below.
    bench.Play({"workbook sizes.xlsx C2 30"});
    Process(QVxEditStartCellReq(Folder()));
    EXPECT_THAT(Print(), testing::HasSubstr("\"Half\" equation \"Width/2\" value 1.5"));
    bench.Play({"workbook sizes.xlsx C3 twenty"}); // which is no value
    GiveAnswer(L"OK");
    Process(QVxEditStartCellReq(Folder()));
    EXPECT_THAT(Print(), testing::HasSubstr("\"Half\" equation \"Width/2\" value 1.5 linked broken"));

    // It is read when the document opens, and without it everything keeps its value.
    bench.Play({"save plate.qpk", "close", "workbook sizes.xlsx C2 40 C3 10 D3 mm", "open plate.qpk"});
    // Half was broken before the save. A readable row mends it, and its formula gives way to the
    // plain 10 mm.
    EXPECT_EQ(Print(), "\"Width\" equation \"40 mm\" value 4 linked comment \"outside\"\n"
                       "\"Half\" equation \"10 mm\" value 1 linked\n");
    bench.Play({"save plate.qpk", "close"});
    std::filesystem::remove(folder / "sizes.xlsx");
    bench.Play({"open plate.qpk"});
    EXPECT_THAT(Print(), testing::HasSubstr("\"Half\" equation \"10 mm\" value 1 linked broken"));

    // This workbook has no row for Width, which therefore keeps 4 and becomes broken, while Half
    // is found at the same start cell and takes 7 mm.
    bench.Play({"workbook other.xlsx B2 Half C2 7 D2 mm"});
    Process(
        QVxChangeOleLinkSourceRequest(Document().GetCntrItem(Folder()->GetZOxContainerHandle()), PathOf("other.xlsx")));
    EXPECT_EQ(Print(), "\"Width\" equation \"40 mm\" value 4 linked broken comment \"outside\"\n"
                       "\"Half\" equation \"7 mm\" value 0.7 linked\n");
    // Deleting the folder keeps the parameters with their equations, values and comments. Only the
    // marks "linked" and "broken" go, and undo brings the link back.
    Process(QVxDeleteParamFolderReq(Folder()->GetZOxContainerHandle()));
    EXPECT_EQ(Print(), "\"Width\" equation \"40 mm\" value 4 comment \"outside\"\n"
                       "\"Half\" equation \"7 mm\" value 0.7\n");
    EXPECT_EQ(Document().GetStartPosition(), nullptr) << "the workbook is gone too";
    ASSERT_TRUE(Document().Undo().IsOk());
    EXPECT_THAT(Print(), testing::HasSubstr("\"Half\" equation \"7 mm\" value 0.7 linked"));
}

// Whatever a workbook has said before, and in whatever order it says it now: the part is the same when it opens, and
// when it opens again after that was saved.
TEST_F(WorkbookLink, IsReadInAnyOrderOfItsRows)
{
    // Expected where the new units turn the equation of d0 into an area. In the third case Len
    // gets mm, so Twice * 1 mm is in mm^2 and d0 keeps 20 * 1 mm, printed as 2. In the fourth d0
    // keeps 20 mm * 4, printed as 8, and not 30 mm * 4, which would be 12.
    const char* const kept = "plate can't follow its linked parameters. These parameters stay as they are:\nd0: The "
                             "value must be in mm, not in mm^2.";
    // Some of these changes fail if rows are applied one at a time. In the second case A = B/2
    // meets the old B = A*2, a cycle, until B becomes 50. In the last, A = 4 with the old B = 8
    // needs the root of -4, and B = 3 with the old A = 10 the root of -2; together they give 1 + 1
    // = 2 mm, printed as 0.2.
    const struct
    {
        // The cells in "before" are linked first, "width" becomes the equation of d0, and "after"
        // is written while the document is closed. An empty "told" means that no message may
        // appear.
        const char *what, *before, *width, *after, *expected, *told = "";
    } cases[] = {
        {"a row names a later one that is new", "A1 Width B1 40 C1 mm", "Width", "B1 \"Bolt * 5\" A2 Bolt B2 12 C2 mm",
         "\"d0\" equation \"Width\" value 6"},
        {"rows turn round", "A1 A B1 10 C1 mm A2 B B2 A*2 C2 mm", "B", "B1 B/2 B2 50", "\"d0\" equation \"B\" value 5"},
        {"a unit comes to a later row", "A1 Twice B1 Len*2 A2 Len B2 10", "Twice * 1 mm", "C2 mm",
         "\"d0\" equation \"Twice * 1 mm\" value 2\n\"Len\" equation \"10 mm\" value 1 linked\n"
         "\"Twice\" equation \"Len*2\" value 2 linked",
         kept},
        {"what can't follow has its old value, and none in between", "A1 Dep B1 20 C1 mm A2 Cnt B2 4 C2 ul",
         "Dep * Cnt", "B1 30 C2 mm", "\"d0\" equation \"Dep * Cnt\" value 8\n\"Dep\" equation \"30 mm\" value 3 linked",
         kept},
        {"only all values together make sense", "A1 A B1 10 A2 B B2 8", "(sqrt(A - B) + sqrt(B - A/2)) * 1 mm",
         "B1 4 B2 3", "value 0.2\n\"A\" equation \"4\" value 4 linked\n\"B\" equation \"3\" value 3 linked"},
    };
    // Unlike the fixture's Print this keeps d0, the size that depends on the workbook, and drops
    // only names starting with d1 or d2.
    const auto print = [&] {
        std::string model = bench.Print("model"), parameters;
        std::istringstream lines(model);
        for (std::string line; std::getline(lines, line);)
            if (line.starts_with("parameter") && !line.starts_with("parameter \"d1") &&
                !line.starts_with("parameter \"d2"))
                parameters += line.substr(sizeof "parameter") + "\n";
        return parameters;
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        // Writing to an existing workbook keeps its other cells, so rows of the previous case
        // would remain without this.
        std::filesystem::remove(folder / "rows.xlsx");
        bench.Play({std::string("workbook rows.xlsx ") + each.before, "part", "box 0 0 0  4 3 2"});
        ASSERT_EQ(Link("rows.xlsx", L"A1"), 0u);
        // The list needs some command in the place of the answer, so "wait 0" fills it when no
        // message is expected. An answer given for nothing could be left over for a later
        // question.
        bench.Play({std::string("text Length d0 \"") + each.width + '"', "save plate.qpk", "close",
                    std::string("workbook rows.xlsx ") + each.after, *each.told ? "answer OK" : "wait 0",
                    "open plate.qpk", "wait 1"});
        const std::string first = print();
        EXPECT_THAT(first, testing::HasSubstr(each.expected));
        // No answer is prepared for this second opening. The texts of both openings are joined
        // below, so a message repeated here would fail the comparison too.
        bench.Play({"save plate.qpk", "close", "open plate.qpk"});
        EXPECT_EQ(print(), first);
        bench.Play({"close"});
        std::string told;
        for (const Question& question : TakeQuestions())
            told += ToUtf8(question.text);
        EXPECT_EQ(told, each.told);
    }
}

// The document has such a parameter itself, and rows take over names from each other.
TEST_F(WorkbookLink, RowsNameEachOtherAsTheWorkbookDoes)
{
    // This W of 1 mm takes the name, so the row W becomes W_1, and the row W_1 has to move on to
    // W_1_1. Names in formulas must be replaced all at once: X is 10 + 20 = 30 mm, and replacing
    // one after the other could turn W into W_1_1 as well.
    QVxCreateParamEqnReq own(ParamData(L"W", L"mm", L"1"));
    Process(own);
    bench.Play({"workbook names.xlsx A1 W_1 B1 \"W * 2\" C1 mm A2 W B2 10 C2 mm A3 X B3 \"W + W_1\" C3 mm"});
    ASSERT_EQ(Link("names.xlsx", L"A1"), 0u);
    const std::string first = Print();
    EXPECT_THAT(first, testing::HasSubstr("\"X\" equation \"W_1 + W_1_1\" value 3 linked"));
    bench.Play({"save plate.qpk", "close", "open plate.qpk"});
    EXPECT_EQ(Print(), first);
}

// Each of them is named, and keeps its value.
TEST_F(WorkbookLink, TellsWhatItHasLost)
{
    const char* const known = "A1 A B1 10 C1 mm A2 B B2 A*2 C2 mm A3 C B3 30 C3 mm A4 D B4 C/2 C4 mm";
    const struct
    {
        // "broken" lists the parameters that lose their row's value, one letter each. Those
        // computed from them are not broken: with "1o" in B1, B still follows the kept A. In a
        // cycle both members are.
        const char *change, *told, *broken;
    } cases[] = {
        {"B1 1o", "Row 1 of the workbook, \"A\": \"1o\" can't be read as a value.", "A"},
        {"B1 1o B3 3o",
         "Row 1 of the workbook, \"A\": \"1o\" can't be read as a value.\n"
         "Row 3 of the workbook, \"C\": \"3o\" can't be read as a value.",
         "AC"},
        {"B1 B/2",
         "Row 1 of the workbook, \"A\": The parameter A can't depend on itself.\n"
         "Row 2 of the workbook, \"B\": The parameter B can't depend on itself.",
         "AB"},
        {"A3 Size", "rows.xlsx has no rows any more for these parameters, which stay as they are: C.", "C"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.change);
        std::filesystem::remove(folder / "rows.xlsx");
        bench.Play({std::string("workbook rows.xlsx ") + known, "part", "box 0 0 0  4 3 2"});
        ASSERT_EQ(Link("rows.xlsx", L"A1"), 0u);
        bench.Play({"save plate.qpk", "close", std::string("workbook rows.xlsx ") + each.change, "answer OK",
                    "open plate.qpk", "wait 1"});
        const std::vector<Question> questions = TakeQuestions();
        // Several bad rows must share a single message. The assertion also protects the access to
        // the first element below.
        ASSERT_EQ(questions.size(), 1u);
        EXPECT_EQ(ToUtf8(questions[0].text), each.told);
        std::istringstream lines(Print());
        std::string broken;
        // Character 0 of a printed line is the quote, so character 1 is the name, which works
        // because all names here have one letter.
        for (std::string line; std::getline(lines, line);)
            if (line.ends_with("broken"))
                broken += line[1];
        EXPECT_EQ(broken, each.broken);
        bench.Play({"close"});
    }
}

// The sizes of its members were typed when the workbook told the parameter in inches.
TEST_F(WorkbookLink, ChangesItsUnitAndNoMemberOfTheFamily)
{
    // The temporary stream is closed at the end of this statement, so the file is complete before
    // the bench reads it.
    std::ofstream(folder / "members.txt") << "Member; Width key; Tilt\nS; 1; 45\nM; 2; 30\n";
    bench.Play({"workbook sizes.xlsx D2 in B3 Tilt C3 60 D3 deg"});
    ASSERT_EQ(Link("sizes.xlsx", L"B2"), 0u);
    // The order matters: the family is read while Width is in inches, and only then does the row
    // change to mm. Member S must keep 1 in, which is 2.54, and not turn into 1 mm.
    bench.Play({"family members.txt", "workbook sizes.xlsx D2 mm"});
    Process(QVxEditStartCellReq(Folder()));
    EXPECT_THAT(Print(), testing::HasSubstr("\"Width\" equation \"25 mm\" value 2.5"));
    bench.Play({"save plate.qpk", "save member S", "close", "open plate/S.qpk"});
    EXPECT_THAT(Print(), testing::HasSubstr("\"Width\" equation \"1 in\" value 2.54"));
    EXPECT_THAT(Print(), testing::HasSubstr("\"Tilt\" equation \"45 deg\""));
}

// "Width + 5" is in the unit of its row, whatever units the document has now or later. A comment can be a long number.
TEST_F(WorkbookLink, MeansWhatItsRowsSay)
{
    // Goes through the settings dialog as a user would, and so changes the unit of the document
    // without touching the workbook.
    const auto setLength = [&](const char* unit) {
        bench.Play({"menu Document Settings...", "choose AFX_IDC_TAB_CONTROL Units",
                    std::string("choose IDC_UNIT_OF_LENGTH ") + unit, "push IDOK"});
    };
    setLength("Inch");
    bench.Play({"workbook sizes.xlsx C3 \"Width + 5\" D3 mm E3 401234567890"});
    ASSERT_EQ(Link("sizes.xlsx", L"B2"), 0u);
    // 25 mm + 5 mm is 30 mm, printed as 3. Had the 5 been taken in the document's inches, the
    // result would be 152 mm. The comment has to arrive digit by digit, not in a rounded or
    // exponent form.
    const std::string half = "\"Half\" equation \"Width + 5 mm\" value 3 linked comment \"401234567890\"";
    EXPECT_THAT(Print(), testing::HasSubstr(half));
    setLength("Millimeter");
    bench.Play({"save plate.qpk", "close", "open plate.qpk"});
    EXPECT_THAT(Print(), testing::HasSubstr(half));
}

TEST_F(WorkbookLink, GivesOtherNamesWhereTheyAreTaken)
{
    // The document's own Width forces the row to become Width_1, and the formula of Half has to
    // name that one: 25 / 2 mm is 1.25, whereas the own Width would give 0.05.
    QVxCreateParamEqnReq own(ParamData(L"Width", L"mm", L"1"));
    Process(own);
    ASSERT_EQ(Link("sizes.xlsx", L"B2", false), 0u);
    EXPECT_THAT(Print(), testing::HasSubstr("\"Width_1\" equation \"25 mm\""));
    EXPECT_THAT(Print(), testing::HasSubstr("\"Half\" equation \"Width_1/2\" value 1.25"));
    std::filesystem::remove(folder / "sizes.xlsx"); // the document has a copy
    // Moving the start cell to B5 leaves rows 2 and 3 outside the range read. Their parameters
    // stay with their last values as broken, and Later comes in as a new one.
    Process(QVxEditStartCellReq(Folder(), L"B5"));
    EXPECT_THAT(Print(), testing::HasSubstr("\"Width_1\" equation \"25 mm\" value 2.5 linked broken"));
    EXPECT_THAT(Print(), testing::HasSubstr("\"Later\" equation \"1\" value 1 linked"));

    // The workbook is deleted in the model browser.
    Process(QVxDeleteOleLinkEmbedEntryRequest(Document().GetCntrItem(Folder()->GetZOxContainerHandle())));
    EXPECT_THAT(Print(), testing::Not(testing::HasSubstr("linked")));
    EXPECT_THAT(Print(), testing::HasSubstr("\"Later\" equation \"1\" value 1"));
}

TEST_F(WorkbookLink, RefusesWhatIsNoWorkbook)
{
    // The whole model is compared, box sizes included, because a refused link must leave no trace
    // in the document.
    const std::string before = bench.Print("model");
    std::ofstream(folder / "text.xlsx") << "Width 25 mm";
    std::filesystem::copy(folder / "sizes.xlsx", folder / "cut.xlsx");
    std::filesystem::resize_file(folder / "cut.xlsx", std::filesystem::file_size(folder / "cut.xlsx") / 2);
    // Each of these has one fault in a row: "mn" in the unit column, a cell formula as value, a
    // cell formula as name, and the same name in two rows. One bad row refuses the whole link,
    // even where the first row is good.
    bench.Play({"workbook bad.xlsx A1 Width B1 25 C1 mn", "workbook formula.xlsx A1 Width B1 25 A2 Height B2 =B1*2",
                "workbook name.xlsx A1 Width B1 25 A2 =A1 B2 3", "workbook twice.xlsx A1 Width B1 25 A2 Width B2 30"});
    // File, start cell and the expected message. Z9 is a proper cell name with nothing there,
    // while 2B is no cell name at all, so the two are told apart.
    const std::tuple<const char*, const wchar_t*, uint32_t> cases[] = {
        {"text.xlsx", L"A1", MSG_QV_NO_WORKBOOK},
        {"cut.xlsx", L"B2", MSG_QV_NO_WORKBOOK},
        {"sizes.xlsx", L"Z9", MSG_QV_NO_PARAMETERS_AT_CELL},
        {"sizes.xlsx", L"2B", MSG_QV_NO_CELL},
        {"bad.xlsx", L"A1", MSG_QV_BAD_ROW},
        {"formula.xlsx", L"A1", MSG_QV_BAD_ROW},
        {"name.xlsx", L"A1", MSG_QV_BAD_ROW},
        {"twice.xlsx", L"A1", MSG_QV_BAD_ROW},
    };
    for (const auto& [file, cell, error] : cases) {
        GiveAnswer(L"OK");
        EXPECT_EQ(Link(file, cell), error) << file;
        EXPECT_EQ(bench.Print("model"), before);
        // No workbook item may be left behind in the document either.
        EXPECT_EQ(Document().GetStartPosition(), nullptr) << file;
    }
}

// The plate's sizes are those of another document.
TEST_F(WorkbookLink, CopiesFollowTheOtherDocument)
{
    // The plate stays open behind the cover, which is now the active document and the one that
    // Process and Print work on.
    bench.Play({"save plate.qpk", "part", "box 0 0 0  1 1 1", "save cover.qpk"});
    ZOxSceneDoc& plate = *KAxUtil::GetDocManager()->FindDocument(PathOf("plate.qpk"));
    ZOxSceneDoc& cover = Document();
    const auto find = [](const ZOxSceneDoc& document, const wchar_t* name) {
        return TQuRefCast<KYxReal>(KYxDesignUnit::Of(document.GetTQuDb())->GetFragment()->FindVariable(name));
    };
    Process(JYxDeriveParamsRequest(plate, {find(plate, L"d0"), find(plate, L"d1")}));
    EXPECT_EQ(Print(), ""); // both names begin with d
    // The cover has its own d0, so the copy is named d0_1. It has the 4 cm of the plate's box.
    EXPECT_EQ(find(cover, L"d0_1")->GetValue(), 4);
    Process(QVxEditParamEqnReq(find(cover, L"d2"), ParamData({}, {}, L"d0_1 / 2")));

    // Edits the plate directly, since Process would send the request to the active cover. A failed
    // assertion leaves only this lambda, not the test.
    const auto widen = [&](const wchar_t* equation) {
        QVxEditParamEqnReq request(find(plate, L"d0"), ParamData({}, {}, equation));
        ASSERT_TRUE(plate.ProcessChangeRequest(request).IsOk());
    };
    widen(L"5 cm");
    EXPECT_EQ(find(cover, L"d0_1")->GetValue(), 5);
    EXPECT_EQ(find(cover, L"d2")->GetValue(), 2.5);
    // d2 is now 5 / 2 = 2.5 and the other two sides are 1, so the volume shows that the box was
    // rebuilt along with its parameter.
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("volume 2.5 ")) << "with its model";
    // Undo in the plate must reach the cover as well, where d2 returns to 4 / 2 = 2.
    ASSERT_TRUE(plate.Undo().IsOk());
    EXPECT_EQ(find(cover, L"d2")->GetValue(), 2);
    widen(L"6 cm");

    // Back from there it would follow itself.
    GiveAnswer(L"OK");
    JYxDeriveParamsRequest back(cover, {find(cover, L"d0")});
    // Refused although the cover's own d0 does not depend on the plate: it is enough that the
    // cover already follows that document.
    EXPECT_EQ(plate.ProcessChangeRequest(back).GetId(), MSG_QV_CYCLIC_PARAMETERS);

    // Only d1 from now on: something needs the copy of d0, which stays.
    Process(JYxDeriveParamsRequest(plate, {find(plate, L"d1")}));
    // A new selection from the same document replaces the earlier one. d2 is still d0_1 / 2, so
    // d0_1 has to remain as an ordinary parameter.
    EXPECT_FALSE(find(cover, L"d0_1")->IsLinkedParameter());
    EXPECT_TRUE(find(cover, L"d1_1")->IsLinkedParameter());
    // Both documents are closed here, so the references plate and cover must not be used any more.
    // The plate is then changed while the cover is closed, and the cover has to pick up 7 mm from
    // the saved file when it opens.
    bench.Play({"save cover.qpk", "close", "close", "open plate.qpk"});
    QVxEditParamEqnReq request(find(Document(), L"d1"), ParamData({}, {}, L"7 mm"));
    Process(request);
    bench.Play({"save plate.qpk", "close", "open cover.qpk"});
    EXPECT_DOUBLE_EQ(find(Document(), L"d1_1")->GetValue(), 0.7);
    const auto copier = KYxDesignUnit::Of(Document().GetTQuDb())->GetExternalParamMgr()->GetCopiers().at(0);
    Process(QVxDeleteDerivedParamFolderReq(copier));
    EXPECT_FALSE(find(Document(), L"d1_1")->IsLinkedParameter());
}

TEST_F(WorkbookLink, ChangesTheModelWhenTheUserComesBackFromTheWorkbook)
{
    ASSERT_EQ(Link("sizes.xlsx", L"B2"), 0u);
    // d0 follows Width, and the plate is placed in an assembly, which is the active document when
    // the workbook changes.
    bench.Play({"text QVxEditParameter d0 Width", "save plate.qpk", "assembly", "place plate.qpk 0 0 0 A",
                "workbook sizes.xlsx C2 30"});
    // Takes no document, so it has to find the plate's link behind the active assembly. Width
    // becomes 30 mm, and the bounds of the placed plate shrink from 4 to 3.
    QVxLinkedParamUtil::ReadChangedFolders();
    EXPECT_THAT(bench.Print("bounds"), testing::HasSubstr("to 3 3 2"));
}

TEST(Workbook, NamesItsCells)
{
    // Row and column count from zero. AA follows Z, which is column 25, so AA10 is row 9, column
    // 26. Small letters are accepted too.
    EXPECT_EQ(QVxCellPlace::FromText(L"AA10"), (QVxCellPlace{9, 26}));
    EXPECT_EQ(QVxCellPlace::FromText(L"b2"), (QVxCellPlace{1, 1}));
    // Refused are a missing letter or digit, row 0, dollar signs, a trailing space, and columns or
    // rows so large that their number could overflow.
    for (const wchar_t* text : {L"", L"A", L"1", L"A0", L"$A$1", L"A1 ", L"AAAAAAAAAAAAAAA1", L"A99999999999999"})
        EXPECT_FALSE(QVxCellPlace::FromText(text)) << ToUtf8(text);
}

} // namespace
