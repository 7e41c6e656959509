/*
 * Checks how a link is pointed at another file, for components as well as spreadsheets, and when
 * the choice is turned down. A scripted bench writes the files and opens the documents, and queued
 * answers stand in for what the user would choose or click. Answers are used up in the order they
 * were queued, so the file comes first and the replies to later prompts follow. The tests then
 * compare the chosen path, the texts of the questions and which documents are still open.
 */
#include "Bench.h"
#include "JAx/Edition.h"
#include "Util/ReplaceReferenceUtil.h"
#include "Windows/Question.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Files/FileUIEventsMgr.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Component/DesignUnit.h"
#include "ky/Parameters/ParameterFolders.h"

namespace {
using namespace QVxReplaceReferenceUtil;

// The current document holds a link to plate.qpk.
class ReplaceReference : public testing::Test
{
protected:
    ReplaceReference()
    {
        // Files of an earlier run must go first, or the script would save over them.
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        // holder.qpk isn't closed, while follower.qpk, which derives from it, is. So the holder is
        // the active document when the script ends.
        bench.Play({"part", "box 0 0 0  1 1 1", "model state Short", "save plate.qpk", "close", "part", "save cube.qpk",
                    "close", "assembly", "save frame.qmb", "close", "part", "box 0 0 0  1 1 1", "save holder.qpk",
                    "part", "derive holder.qpk", "save follower.qpk", "close"});
        holder = bench.GetApplication().GetActiveDocument();
    }

    CString PathOf(const std::string& name) const
    {
        // An empty name must stay empty; joined with the folder it would give the folder itself.
        return name.empty() ? CString() : CString((folder / name).wstring());
    }

    // What the link gets; "" when it stays as it is.
    std::string Choose(const std::string& file, const std::vector<const wchar_t*>& answers = {},
                       const std::string& current = "plate.qpk", const CString& state = {})
    {
        // Drops what the previous call left behind, so that TakeQuestions() afterwards tells about
        // this call alone.
        ResetQuestions();
        // "Cancel" is an answer and not a file, so it must not get the folder in front.
        GiveAnswer(file == "Cancel" ? std::wstring(L"Cancel") : std::wstring(PathOf(file)));
        for (const wchar_t* answer : answers)
            GiveAnswer(answer);
        CString path, modelState;
        const bool isChosen =
            SelectComponentFromOpenFileDlg(PathOf(current), state, nullptr, nullptr, holder, path, modelState);
        // The file name and the model state with a space between, such as "plate.qpk Short".
        return isChosen ? ToPath(path).filename().string() + " " + ToUtf8(modelState) : "";
    }

    // Must be declared before the bench, which gets it as an argument: members are initialized in
    // the order of their declaration.
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "links";
    Bench bench{folder};
    ZOxSceneDoc* holder = nullptr;
};

TEST_F(ReplaceReference, TakesAnotherComponentOfTheSameKind)
{
    EXPECT_EQ(Choose("cube.qpk", {L"Yes"}), "cube.qpk [Primary]");
    EXPECT_EQ(Choose("cube.qpk", {L"No"}), "");
    EXPECT_EQ(Choose("Cancel"), "");
    EXPECT_EQ(Choose("plate.qpk"), "") << "it is the same, so nobody asks";
    // "[Primary]" as the current state means the same as no state, so this is no change either.
    EXPECT_EQ(Choose("plate.qpk", {}, "plate.qpk", L"[Primary]"), "");
    // The state follows the file name in angle brackets. The file is the current one, but another
    // state makes it a change that has to be confirmed.
    EXPECT_EQ(Choose("plate.qpk<Short>", {L"Yes"}), "plate.qpk Short");
    EXPECT_EQ(Choose("frame.qmb"), "") << "an assembly for a part";
    EXPECT_EQ(Choose("cube.qpk", {}, "table.xlsx"), "") << "no component";
    // The refused assembly must not stay open in the background.
    EXPECT_EQ(KAxUtil::GetDocManager()->FindDocument(PathOf("frame.qmb")), nullptr);
}

TEST_F(ReplaceReference, TellsWhyAFileCanNotBeTheSource)
{
    // "Yes" confirms the change, "OK" closes the message that refuses it. The follower derives
    // from the holder, so a link back would make a circle.
    EXPECT_EQ(Choose("follower.qpk", {L"Yes", L"OK"}), "") << "it needs the holder";
    EXPECT_THAT(TakeQuestions().back().text, testing::HasSubstr(L"needs the document itself"));
    EXPECT_EQ(KAxUtil::GetDocManager()->FindDocument(PathOf("follower.qpk")), nullptr) << "it was opened for nothing";

    bench.Play({"assembly", "place cube.qpk 0 0 0 C"});
    // The new assembly is active now. Its instance C takes exclusive ownership of the cube, which
    // then can't serve the holder too.
    const ZOxSceneDoc& owner = *bench.GetApplication().GetActiveDocument();
    TQuRefCast<KYxAssembly>(KYxComponent::Of(owner.GetTQuDb()))
        ->FindInstance(L"C")
        ->SetOwnership(KYxComponentInstance::ExclusiveOwnership);
    EXPECT_EQ(Choose("cube.qpk", {L"Yes", L"OK"}), "");
    EXPECT_THAT(TakeQuestions().back().text, testing::HasSubstr(L"cube belongs to another document"));

    bench.Play({"assembly", "place plate.qpk 0 0 0 A", "edit in place A"});
    EXPECT_EQ(Choose("plate.qpk", {L"Yes", L"OK"}, "cube.qpk"), "");
    EXPECT_THAT(TakeQuestions().back().text, testing::HasSubstr(L"being edited"));
}

TEST_F(ReplaceReference, OffersAssembliesWhereThereAreAny)
{
    CString filter = L"All|*|", extension;
    EXPECT_TRUE(GetFileFilters(L"any.QMB", filter, extension));
    // The length is given because the text contains null characters: 6 for what was there before,
    // 18 and 5 for the new texts and a null after each of these make 31.
    EXPECT_EQ(filter, std::wstring(L"All|*|Assemblies (*.qmb)\0*.qmb\0", 31));
    EXPECT_EQ(extension, L".qmb");
    JAxUtil::SetAssemblyFunctionalityIsAvailable(false);
    EXPECT_FALSE(GetFileFilters(L"any.qmb", filter, extension));
    EXPECT_TRUE(GetFileFilters(L"any.qpk", filter, extension));
    // The switch isn't part of the fixture, so it has to be set back for whatever runs later.
    JAxUtil::SetAssemblyFunctionalityIsAvailable(true);
    EXPECT_FALSE(GetFileFilters(L"any.qdv", filter, extension));
}

// Chooses files in the user's place.
class Catalog : public ZOxFileUIEventsHandler
{
public:
    int GetInsertFilename(const std::wstring&, const ZOxSceneDoc*, std::wstring& path) override
    {
        // The path is filled in whatever the answer is, so the tests can see that the answer
        // decides whether it counts.
        path = file;
        return answer;
    }

    int answer = FileSupplied;
    std::wstring file;
};

TEST_F(ReplaceReference, TakesAnotherSpreadsheet)
{
    // Gives the new path, or an empty one when nothing was chosen.
    const auto choose = [&](const wchar_t* current, const std::vector<const wchar_t*>& answers) {
        ResetQuestions();
        for (const wchar_t* answer : answers)
            GiveAnswer(answer);
        CString path;
        return SelectExcelFileFromOpenFileDlg(current, holder, path) ? path : CString();
    };
    EXPECT_EQ(choose(L"/book", {}), L"") << "nobody can tell what it is";
    // The list is refused with a message and the prompt comes again. A different ending is enough
    // to make the third answer another file.
    EXPECT_EQ(choose(L"/book.xls", {L"/list.csv", L"OK", L"/BOOK.XLSX"}), L"/BOOK.XLSX");
    EXPECT_EQ(choose(L"/book.xls", {L"/list.csv", L"OK", L"/Book.xls"}), L"") << "the same again";
    EXPECT_EQ(choose(L"/list.csv", {L"/book.xls"}), L"/book.xls") << "a source that wasn't one can be mended";
    EXPECT_EQ(choose(L"/book.xls", {L"Cancel"}), L"");

    const ZOxOleClientItem* item = holder->AddCntrItem({.type = ZOxOleContent::Link, .file = L"/known.xls"});
    // A folder of parameters that refers to the linked item makes /known.xls a source already in
    // use.
    KYxDesignUnit::Of(holder->GetTQuDb())
        ->GetExternalParamMgr()
        ->AddFolder(TQuNew<KYxExternalParamFolder>(holder->GetTQuDb().MainSegment(), item->GetItemNumber(), L"A1"));
    EXPECT_EQ(choose(L"/book.xls", {L"/known.xls", L"OK"}), L"") << "the document shows its parameters already";

    // Creating the handler is enough for it to be asked; from here on its path replaces the
    // prompt.
    Catalog catalog;
    catalog.file = L"/parts.xlsm";
    EXPECT_EQ(choose(L"/book.xls", {}), L"/parts.xlsm");
    catalog.file = L"/parts.csv";
    // A refused path from the catalog ends the choice, without a message or a second prompt.
    EXPECT_EQ(choose(L"/book.xls", {}), L"");
    EXPECT_EQ(choose(L"/book.txt", {}), L"/parts.csv");
    catalog.answer = ZOxFileUIEventsHandler::Stop;
    EXPECT_EQ(choose(L"/book.xls", {}), L"");
    catalog.answer = 0;
    EXPECT_EQ(choose(L"/book.xls", {L"/other.xls"}), L"/other.xls") << "the catalog has nothing to say";
}

} // namespace
