// What happens around the dialog that places members: other programs name its files, the family changes under it, and
// the catalog is started beside it.
#include "Bench.h"
#include "Windows/Message.h"
#include "Windows/Question.h"
#include "Windows/System/Path.h"
#include "Windows/System/Shell.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Preferences/CatalogPreferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Files/FileMetaData.h"

#include <fstream>
#include <gmock/gmock.h>

namespace {
using testing::HasSubstr;
using testing::Not;

// Works in a folder of its own in the temporary directory, which is removed with everything in it
// after each test.
class PlaceMember : public testing::Test
{
protected:
    PlaceMember() { std::filesystem::create_directories(folder); }
    ~PlaceMember() override { std::filesystem::remove_all(folder); }

    void MakeFamily(const std::string& table)
    {
        // The stream is a temporary, closed at the end of the statement, so the table is
        // completely written before the bench reads it.
        std::ofstream(folder / "table.txt") << table;
        bench.Play({"part", "box 0 0 0  4 3 2", "family table.txt", "save plate.qpk"});
    }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "place-member-test";
    // Declared after folder, which its initializer reads.
    Bench bench{folder};
};

// Answers when a file needs a name. It is handed to nobody and works by existing, so its scope
// decides how long it is asked.
class NamingHandler : public ZOxFileMetaDataHandler
{
public:
    explicit NamingHandler(int answer) : m_answer(answer) {}
    int PopulateFileMetaData(const std::wstring&, std::wstring& fileName) override
    {
        asked.push_back(fileName);
        // The name has no extension; the dialog adds it and shows P-100.qpk.
        fileName = L"P-100";
        return m_answer;
    }

    std::vector<std::wstring> asked;

private:
    int m_answer;
};

// The file name of S tries to climb out of the folder; its slash becomes an underscore, which
// gives .._S.qpk. L leaves the cell empty.
constexpr char kCustomTable[] = "Member; d0 key; d1 custom 10 mm to 40 mm; File Name\n"
                                "S; 40 mm; 30 mm; ../S\n"
                                "L; 60 mm; 30 mm;\n";

TEST_F(PlaceMember, AnotherProgramNamesTheFileOrIsAgainstIt)
{
    MakeFamily(kCustomTable);
    {
        NamingHandler handler(ZOxFileUIEventsHandler::FileSupplied);
        bench.Play({"assembly", "place member plate.qpk"});
        EXPECT_EQ(handler.asked, std::vector<std::wstring>{L".._S.qpk"}) << "no cell leads into another folder";
        EXPECT_THAT(bench.Print("dialog"), HasSubstr("P-100.qpk"));
        // Closes the dialog, so that the second handler meets a new one.
        bench.Play({"push IDCANCEL"});
    }
    NamingHandler handler(ZOxFileUIEventsHandler::Stop);
    bench.Play({"place member plate.qpk"});
    EXPECT_THAT(bench.Print("dialog"), Not(HasSubstr("Choose Member")));
    bench.Play({"open plate.qpk", "open member"});
    EXPECT_THAT(bench.Print("dialog"), Not(HasSubstr("Choose Member")));
}

TEST_F(PlaceMember, TheDialogFollowsTheFamily)
{
    MakeFamily("names plate-00\nMember; d0 key; d1 key\nS; 40 mm; 30 mm\nM; 40 mm; 50 mm\n");
    bench.Play({"assembly", "place member plate.qpk", "choose IDC_MEMBER_TABS Table", "click cell IDC_MEMBER_TABLE 1 2",
                "click cell IDC_MEMBER_TABLE 1 2", "type 70 mm", "push IDC_MEMBER_NEW_ROW",
                "choose IDC_MEMBER_TABS Keys"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("70 mm"));
    // Undoes in the document of the family, not in the assembly. The messages are pumped so that
    // the open dialog can follow before it is printed.
    const auto undo = [&] {
        Expect(KAxUtil::GetDocManager()->FindDocument(FromPath(folder / "plate.qpk"))->Undo());
        PumpMessages();
    };
    undo();
    EXPECT_THAT(bench.Print("dialog"), Not(HasSubstr("70 mm"))) << "the new member is gone";
    undo();
    EXPECT_THAT(bench.Print("dialog"), Not(HasSubstr("Choose Member"))) << "and so is the table";
}

TEST_F(PlaceMember, TheCatalogHasItsOwnViewer)
{
    ZOxCatalogPreferences catalog;
    bench.Play({"part", "fails command ID_CATALOG_VIEW"}); // greyed: nobody has set up a catalog
    catalog.SetCatalogRoot(FromPath(folder / "gone"));
    // The answer has to be ready before the command, which asks its question while it runs.
    GiveAnswer(L"OK");
    bench.Play({"command ID_CATALOG_VIEW"});
    ASSERT_EQ(TakeQuestions().size(), 1u) << "there is no such folder";

    std::ofstream(folder / "viewer") << "";
    catalog.SetCatalogRoot(FromPath(folder));
    catalog.SetCatalogViewer(FromPath(folder / "viewer"));
    catalog.SetCatalogViewerArgString(L"--in %Workspace%");
    // Drops what was requested earlier, so the count below covers this command alone.
    TakeShellRequests();
    bench.Play({"command ID_CATALOG_VIEW"});
    const std::vector<ShellRequest> requests = TakeShellRequests();
    ASSERT_EQ(requests.size(), 1u);
    // The request holds the viewer, its arguments with %Workspace% filled in, and the catalog
    // root.
    EXPECT_EQ(requests[0],
              (ShellRequest{L"start", {folder / "viewer", ToPath(L"--in " + KAxUtil::GetWorkspace()), folder}}));
}
} // namespace
