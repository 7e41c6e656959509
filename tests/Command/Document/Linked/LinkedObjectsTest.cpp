// Links to files of any kind: where they may lead, who opens them, and how the dialog of links shows them.
#include "Bench.h"
#include "Command/Document/Linked/OleChangeSourceDialogEx.h"
#include "JAx/Util.h"
#include "QvSrv/Linked/OleEntryRequests.h"
#include "Windows/Question.h"
#include "Windows/System/Path.h"
#include "Windows/System/Shell.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Linked/RefdFile.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Files/FileUIEventsMgr.h"

#include <csignal>
#include <fstream>
#include <sys/resource.h>

using testing::HasSubstr;
using testing::Not;

namespace {

class LinkedObjects : public testing::Test
{
protected:
    LinkedObjects()
    {
        bench.Play({"part"});
        Write("table.xls");
    }

    // Writes the same short text whatever the extension, replacing a file of that name. The
    // temporary stream is closed at the end of its statement, so the file is complete when its
    // full path is returned.
    std::wstring Write(const std::string& name) const
    {
        std::ofstream(folder / name) << "1;2";
        return FromPath(folder / name);
    }
    ZOxSceneDoc& Document() const { return *bench.GetApplication().GetActiveDocument(); }
    // Writes the file and links it in one request. The request goes away on return, while the
    // tests go on using the item in the document.
    const ZOxOleClientItem* Link(const std::string& name)
    {
        const auto request = MakeCounted<QVxInsertOleObjectRequest>(Write(name));
        EXPECT_TRUE(Document().ProcessChangeRequest(*request).IsOk());
        return request->GetCntrItem();
    }

    // The value is stored unsigned, so -1 goes in as 0xFFFFFFFF.
    static void UseSpreadsheetEditor(int editor)
    {
        WriteRegistryValue(HKEY_CURRENT_USER, JAxUtil::GetFullSoftwareKey() + L"\\System\\Preferences",
                           L"SpreadSheetUIEditor", {uint32_t(editor)});
    }

    const std::filesystem::path folder = testing::TempDir();
    Bench bench{folder};
};

TEST_F(LinkedObjects, LeadOnlyToFilesOfTheirKind)
{
    const ZOxOleClientItem* table = Link("table.xls");
    const ZOxOleClientItem* text = Link("notes.txt");
    COleUILinkInfoEx links(&Document());
    const struct
    {
        const ZOxOleClientItem* item;
        const wchar_t* file;
        HRESULT answer;
    } cases[] = {
        {table, L"/a/new.XLS", S_OK},        {table, L"/a/new.csv", S_OK},        {table, L"/a/new.xlsx", S_OK},
        {table, L"/a/new.txt", MK_E_SYNTAX}, {table, L"/a.xls/new", MK_E_SYNTAX}, {text, L"/a/new.csv", MK_E_SYNTAX},
        {nullptr, L"/a/new.txt", E_FAIL},
    };
    // The extension decides, in capitals or not: a spreadsheet may become .XLS, .csv or .xlsx. In
    // "/a.xls/new" the extension belongs to the folder, so it is refused, and null stands for a
    // link that isn't in the list. A refused file must not show up as the link's source either.
    for (const auto& each : cases) {
        EXPECT_EQ(links.SetLinkSource(links.GetLinkNumber(each.item), each.file), each.answer) << ToPath(each.file);
        EXPECT_EQ(links.GetLinkSource() == each.file, each.answer == S_OK) << ToPath(each.file);
    }
}

TEST_F(LinkedObjects, TakeTheFileThatAnotherProgramSupplies)
{
    // Stands for a program that manages files. The test does nothing but construct it for it to be
    // asked.
    class FileManager : public ZOxFileUIEventsHandler
    {
    public:
        int GetInsertFilename(const std::wstring&, const ZOxSceneDoc*, std::wstring& fileName) override
        {
            fileName = file;
            return answer;
        }

        std::wstring file;
        int answer = FileSupplied;
    };
    FileManager manager;
    const ZOxOleClientItem* table = Link("table.xls");
    const std::wstring other = manager.file = Write("other.XLS");
    // No answer is queued, so a file dialog would make this step fail: the supplied file has to be
    // enough.
    bench.Play({"browse Linked Files/table.xls", "command ID_OLE_CHANGE_SOURCE"});
    EXPECT_EQ(table->GetDisplayName(true), other);
    // After the undo the link leads to table.xls again, and Stop has to leave it there without
    // asking the user.
    manager.answer = ZOxFileUIEventsHandler::Stop;
    bench.Play({"undo", "command ID_OLE_CHANGE_SOURCE"});
    EXPECT_EQ(table->GetDisplayName(false), L"table.xls");
    manager.answer = 7; // means nothing, so the user is asked
    bench.Play({"answer Cancel", "command ID_OLE_CHANGE_SOURCE"});
    manager.answer = ZOxFileUIEventsHandler::FileSupplied;
    manager.file = Write("notes.txt");
    bench.Play({"answer file other.XLS", "command ID_OLE_CHANGE_SOURCE"});
    EXPECT_EQ(table->GetDisplayName(true), other) << "a file of another kind doesn't count";
}

TEST_F(LinkedObjects, DontLeadToDocumentsThatShowTheirOwn)
{
    bench.Play({"box 0 0 0 1 1 1", "save plate.qpk", "part", "save other.qpk", "assembly", "save other.qmb",
                "place plate.qpk 0 0 0 A", "save frame.qmb"});
    // The links go into plate.qpk, which frame.qmb places. A link to frame.qmb, or to the part
    // itself, would make a document show itself.
    KAxUtil::GetDocManager()->OpenDocument(FromPath(folder / "plate.qpk"));
    // The new files have the same extensions as the old ones, so it isn't their kind that gets
    // them refused.
    bench.Play({"link other.qpk 1 1", "link other.qmb 1 1", "browse Linked Files/other.qmb", "answer file frame.qmb",
                "answer OK", "answer Cancel", "command ID_OLE_CHANGE_SOURCE", "browse Linked Files/other.qpk",
                "answer file plate.qpk", "answer OK", "answer Cancel", "command ID_OLE_CHANGE_SOURCE"});
    EXPECT_THAT(bench.Print("undo"), Not(HasSubstr("Change Source")));
    // Three for each command: the file dialog, the message, and the dialog again, which is
    // cancelled.
    EXPECT_THAT(TakeQuestions(), testing::SizeIs(6));
}

// They have a prompt of their own.
TEST_F(LinkedObjects, LeadToFilesForProgramsWithoutLinks)
{
    UseSpreadsheetEditor(2);
    Link("table.xls");
    Write("table.csv");
    Write("new.xls");
    // The four answers after ID_OLE_EDIT serve one change of source. Neither the table's present
    // file nor table.csv ends it, and the prompt goes on until new.xls is given.
    bench.Play({"browse Linked Files/table.xls", "command ID_OLE_EDIT", "answer file table.xls",
                "answer file table.csv", "answer OK", "answer file new.xls", "command ID_OLE_CHANGE_SOURCE"});
    EXPECT_THAT(bench.Print("pictures"), HasSubstr("link \"new.xls\""));
}

TEST_F(LinkedObjects, AreOpenedByTheirProgram)
{
    const std::wstring table = Link("table.xls")->GetDisplayName(true);
    // Returns how many requests to the shell one command makes. Taking them empties the record, so
    // the calls don't add up.
    const auto open = [&](int editor) {
        UseSpreadsheetEditor(editor);
        bench.Play({"command ID_OLE_EDIT"});
        return TakeShellRequests().size();
    };
    bench.Play({"browse Linked Files/table.xls"});
    EXPECT_EQ(open(0), 1u);
    EXPECT_EQ(open(-1), 0u);
    EXPECT_EQ(open(2), 1u);
    // With its file gone, the link gives a message instead of a request to the shell.
    std::filesystem::remove(ToPath(table));
    bench.Play({"answer OK"}); // to the message that says so
    EXPECT_EQ(open(0), 0u);
}

// What their program saves comes back into the document.
TEST_F(LinkedObjects, AreOpenedWholeOrNotAtAll)
{
    // Embedded content has no file of its own that a program could open, so it must be written to
    // one first.
    QVxInsertOleObjectRequest request(Write("table.xls"), ZOxOleContent::Embedded);
    ASSERT_TRUE(Document().ProcessChangeRequest(request).IsOk());
    GiveAnswer(L"OK");
    // A limit of 1 byte makes writing the 3 bytes of content fail. Just the soft limit is lowered,
    // because a process without privileges couldn't raise the hard one again.
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    const rlimit full{1, limit.rlim_max};
    // By default this signal ends the process when a write goes beyond the limit. Ignored, it lets
    // the write fail with an error that the code can handle.
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_FALSE(request.GetCntrItem()->DoVerb(ZOxOleClientItem::Open));
    // Both settings hold for the whole process, so later tests would suffer from them. The limit
    // goes back first, while the signal is still ignored.
    setrlimit(RLIMIT_FSIZE, &limit);
    std::signal(SIGXFSZ, handler);
}

TEST_F(LinkedObjects, AreShownWhereTheirProgramPutThem)
{
    const struct
    {
        CPoint position; // in hundredths of a millimetre
        const char* view;
        const char* corner;
    } cases[] = {
        {{1000, 500}, "view top", "at 1 0.5 0"},
        {{90000, 500}, "view top", "at 2 1.5 0"}, // out of sight: in the middle of the view
        {{0, 0}, "view front", "at 0 0 0"},       // which doesn't see the plane of the pictures
    };
    // The position is turned into centimetres: 1000 and 500 hundredths of a millimetre give 1 and
    // 0.5. For 90000, which is 90 cm, the corner goes to the middle of the box instead, at 2 1.5.
    // A new part in each round makes the link its item 1.
    for (const auto& each : cases) {
        bench.Play({"part", "size 960 600", "box 0 0 -2 4 3 -1", each.view, "link table.xls 2 1"});
        Document().GetCntrItem(1)->SetItemPosition(each.position);
        bench.Play({"browse Linked Files/table.xls", "command ID_OLE_VISIBILITY"});
        EXPECT_THAT(bench.Print("pictures"), HasSubstr(each.corner));
    }
}

TEST_F(LinkedObjects, ArePicturesInAnyFormat)
{
    constexpr unsigned char kBitmap[] = {'B', 'M', 58, 0, 0, 0, 0, 0, 0,  0, 54, 0, 0, 0, 40,   0,    0,    0, 1, 0,
                                         0,   0,   1,  0, 0, 0, 1, 0, 24, 0, 0,  0, 0, 0, 4,    0,    0,    0, 0, 0,
                                         0,   0,   0,  0, 0, 0, 0, 0, 0,  0, 0,  0, 0, 0, 0x30, 0x20, 0x10, 0};
    // Written by length, since the zero bytes would end it as a string.
    std::ofstream(folder / "dot.bmp").write(reinterpret_cast<const char*>(kBitmap), sizeof kBitmap);
    std::ofstream(folder / "dot.jpg") << "no picture";
    // The second file has a picture's extension but no picture in it, so linking it must fail.
    bench.Play({"link dot.bmp 1 1", "fails link dot.jpg 1 1"});
    EXPECT_EQ(Document().GetCntrItem(1)->GetImage().pixels, std::vector<uint32_t>{0xFF102030});
}

// It stands at the top of the list.
TEST_F(LinkedObjects, CanBeForgottenWhenNothingShowsThem)
{
    Link("table.xls");
    // Made directly in the database without an item that shows it, which is what makes it
    // forgotten.
    const auto forgotten = TQuNew<ZOxRefdFile>(Document().GetTQuDb().MainSegment());
    forgotten->SetPath(FromPath(folder / "forgotten.txt"));
    TQuNew<ZOxRefdFile>(Document().GetTQuDb().MainSegment())->SetPath(L"imported.kdr"); // isn't listed
    // The first push is answered No and must delete nothing; the row stays selected for the
    // second. Leaving the dialog with IDCANCEL doesn't take the deletion back.
    bench.Play({"command ID_OLE_EDIT_LINKS", "click cell IDC_RESOLVE_LINKS_LIST 1 1", "answer No",
                "push IDC_RESOLVE_LINKS_DELETE", "answer Yes", "push IDC_RESOLVE_LINKS_DELETE", "push IDCANCEL"});
    // The handle turns false when its object is erased and leads to it again after the undo.
    EXPECT_FALSE(forgotten);
    EXPECT_THAT(bench.Print("pictures"), HasSubstr("table.xls"));
    bench.Play({"undo"});
    EXPECT_EQ(forgotten->GetPath(), FromPath(folder / "forgotten.txt"));
}

} // namespace
