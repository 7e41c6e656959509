// Assemblies and the files of their components.
#include "QvSrv/Assembly/ComponentRequests.h"
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "Workbench.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/Util.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"
#include "ky/WorkFeature/Plane.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "tqu/TxnMgr.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

// Each test starts with a folder on disk that holds a saved plate of 4 x 3 x 2 cm, and with an
// empty assembly that has no file yet. The plate is closed again, so placing it has to load it
// from its file.
class AssemblyFileTest : public Workbench
{
protected:
    AssemblyFileTest()
    {
        // This makes the folder itself as well. It has to exist before the plate can be saved into
        // it.
        std::filesystem::create_directories(folder / "parts");
        const TQuRef<KYxPart> plate = KYxPart::Create(part->GetTQuDb());
        EXPECT_TRUE(KYxSolidFeature::Create(
                        plate, {.shape = KYxSolidFeature::EShape::Box, .dimensions = {L"4 cm", L"3 cm", L"2 cm"}})
                        .IsOk());
        EXPECT_TRUE(part->Save(plateFile).IsOk());
        app.CloseDocument(part);
        KYxAssembly::Create(document->GetTQuDb());
        AddView(document);
    }
    ~AssemblyFileTest() override { std::filesystem::remove_all(folder); }

    static TQuRef<KYxAssembly> AssemblyOf(const ZOxSceneDoc& document)
    {
        return TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb()));
    }
    // Goes through a change request, as commands do, so each successful call is a step that can be
    // undone.
    JAxResult Place(ZOxSceneDoc& into, const std::wstring& file, const wchar_t* name)
    {
        QVxPlaceComponentReq request({.file = file, .name = name});
        return into.ProcessChangeRequest(request);
    }
    std::wstring Path(const char* name) const { return (folder / name).wstring(); }
    // Gives null while the file isn't open. Helpers that dereference it need the plate to be
    // placed or opened first.
    ZOxSceneDoc* GetPlate() const { return KAxUtil::GetDocManager()->FindDocument(plateFile); }
    JAxResult SetLength(const wchar_t* text)
    {
        ZOxSceneDoc& plate = *GetPlate();
        const TQuRef<KYxComponent> component = KYxComponent::Of(plate.GetTQuDb());
        // The new dimension and the update that rebuilds the solid go into one composite request,
        // so that undo takes back both in one step. The variable d0 is the plate's length, 4 cm at
        // first.
        ZOxCompositChangeRequest request(TQU_CHANGES_MODEL);
        request.AddRequest(MakeCounted<QVxEditFeatureDimensionReq>(
            TQuRefCast<KYxReal>(component->GetFragment()->FindVariable(L"d0")), text));
        request.AddRequest(MakeCounted<QVxPartialUpdateRequest>());
        return plate.ProcessChangeRequest(request);
    }

    // Declared before the paths, which are made from it by Path() when the members are
    // initialised. The process number keeps test runs that go on at the same time out of each
    // other's folder.
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("assembly" + std::to_string(getpid()));
    std::wstring plateFile = Path("parts/plate.qpk"), file = Path("frame.qmb");
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::AssemblyDocument);
};

} // namespace

TEST_F(AssemblyFileTest, AFileIsOpenOnceAndAsLongAsItIsNeeded)
{
    EXPECT_FALSE(GetPlate());
    ASSERT_TRUE(Place(*document, plateFile, L"A").IsOk());
    ZOxSceneDoc* plate = GetPlate();
    ASSERT_TRUE(plate);
    // The same file spelled differently must lead to the same document, so there are two in all:
    // the assembly and one plate.
    ASSERT_TRUE(Place(*document, Path("parts/../parts/plate.qpk"), L"B").IsOk());
    EXPECT_EQ(app.GetAllDocuments().size(), 2u);
    EXPECT_EQ(app.GetDocuments().size(), 1u) << "the user sees only the assembly";

    // The plate now has three holders: the user, the assembly that shows it and the editing in
    // place. Closing it ends only the first.
    app.BringToUser(plate);
    document->GetInPlaceEditor()->Connect(plate, {});
    app.CloseDocument(plate);
    EXPECT_EQ(GetPlate(), plate) << "the assembly shows it";
    EXPECT_EQ(document->GetInPlaceEditor()->GetServerDocument(), plate) << "and it is still edited there";
    document->GetInPlaceEditor()->Disconnect();
    // One step for each placement. The plate has to stay open even with no instance left, because
    // redo brings back an instance that shows this very document.
    document->Undo();
    document->Undo();
    EXPECT_TRUE(AssemblyOf(*document)->GetInstances().empty());
    EXPECT_TRUE(document->Redo().IsOk());
    EXPECT_EQ(AssemblyOf(*document)->FindInstance(L"A")->GetComponent(), KYxComponent::Of(plate->GetTQuDb()));

    app.CloseDocument(document);
    // With the assembly its steps go too, and nothing holds the plate any longer.
    EXPECT_TRUE(app.GetAllDocuments().empty());
}

TEST_F(AssemblyFileTest, SavingSavesTheComponentsAndReferencesThemFromItsFolder)
{
    ASSERT_TRUE(Place(*document, plateFile, L"A").IsOk());
    EXPECT_TRUE(document->Save(plateFile).IsError()) << "the file is that of another open document";
    ASSERT_TRUE(document->Save(file).IsOk());
    EXPECT_FALSE(document->IsModified());
    // The change is made in the plate's document, yet it makes the assembly count as modified,
    // since saving the assembly also writes its components.
    ASSERT_TRUE(SetLength(L"5 cm").IsOk());
    EXPECT_TRUE(document->IsModified());
    ASSERT_TRUE(document->Save(file).IsOk());
    EXPECT_FALSE(document->IsModified());
    app.CloseDocument(document);

    const std::filesystem::path moved = folder.string() + "-moved";
    std::filesystem::rename(folder, moved);
    // From here on Path() and the destructor use the new place. The members file and plateFile
    // still hold the old one, so they aren't used below.
    folder = moved;
    ASSERT_EQ(ZOxApp::GetDocumentType(Path("frame.qmb")), QOxDocument::AssemblyDocument);
    ZOxSceneDoc* opened = app.NewDocument(QOxDocument::AssemblyDocument, Path("frame.qmb"));
    // The length of 5 shows two things: the plate was written along with the assembly, and it was
    // found beside it at the new place.
    EXPECT_NEAR(AssemblyOf(*opened)->GetBoundingBox().Max().x, 5, 1e-9);
}

// What undo brings back was made while the assembly had its file elsewhere.
TEST_F(AssemblyFileTest, RedoFindsTheFileAfterSavingElsewhere)
{
    ASSERT_TRUE(document->Save(file).IsOk());
    ASSERT_TRUE(Place(*document, plateFile, L"A").IsOk());
    ASSERT_TRUE(document->Undo().IsOk());
    std::filesystem::create_directories(folder / "other/folder");
    ASSERT_TRUE(document->Save(Path("other/folder/frame.qmb")).IsOk());
    ASSERT_TRUE(document->Redo().IsOk());
    // Seen from the first folder the plate was parts/plate.qpk. Taken from other/folder, the same
    // relative path would lead to a file that doesn't exist.
    EXPECT_EQ(AssemblyOf(*document)->FindInstance(L"A")->GetFile(), plateFile);
}

TEST_F(AssemblyFileTest, ANameWithoutAFolderIsAFileOfTheCurrentOne)
{
    ASSERT_TRUE(Place(*document, plateFile, L"A").IsOk());
    const std::filesystem::path before = std::filesystem::current_path();
    std::filesystem::current_path(folder);
    // Only an EXPECT, so that the current folder, which belongs to the whole process, is set back
    // even if saving fails.
    EXPECT_TRUE(document->Save(L"frame.qmb").IsOk());
    std::filesystem::current_path(before);
    app.CloseDocument(document);
    // Opened by its full path, so the reference to the plate has to be right without the current
    // folder's help.
    ZOxSceneDoc* opened = app.NewDocument(QOxDocument::AssemblyDocument, file);
    EXPECT_FALSE(AssemblyOf(*opened)->FindInstance(L"A")->IsUnresolved());
}

TEST_F(AssemblyFileTest, AMissingFileLeavesItsComponentUnresolved)
{
    ASSERT_TRUE(Place(*document, plateFile, L"A").IsOk());
    const TQuRef<KYxComponent> plate = KYxComponent::Of(GetPlate()->GetTQuDb());
    const KYxOccurrencePath path({AssemblyOf(*document)->FindInstance(L"A")});
    // Refers to an origin feature of the plate as it appears in instance A, so the plane made from
    // it depends on geometry of another file.
    const KYxWorkReference side{AssemblyOf(*document)->GetOccurrenceNode(path, plate->GetOriginFeatures().front())};
    ASSERT_TRUE(kyx::CreateWorkFeature(AssemblyOf(*document), {KYxWorkMethod::PlaneOffset, {side}, L"7 cm"}).IsOk());
    ASSERT_TRUE(document->Save(file).IsOk());
    app.CloseDocument(document);
    std::filesystem::rename(plateFile, folder / "away");
    ZOxSceneDoc* opened = app.NewDocument(QOxDocument::AssemblyDocument, file);
    const TQuRef<KYxComponentInstance> instance = AssemblyOf(*opened)->FindInstance(L"A");
    ASSERT_TRUE(instance);
    EXPECT_TRUE(instance->IsUnresolved());
    const auto plane = TQuRefCast<KYxPlane>(AssemblyOf(*opened)->GetAllFeatures().back());
    ASSERT_TRUE(plane && AssemblyOf(*opened)->Update().IsOk());
    EXPECT_NEAR(std::abs(plane->GetPlane().pointOnPlane().x), 7, 1e-9) << "what was made from it stays";
    // Saving while the plate is missing must write the reference to it again, or the file would
    // lose the component for good.
    ASSERT_TRUE(opened->Save(file).IsOk());
    app.CloseDocument(opened);

    std::filesystem::rename(folder / "away", plateFile);
    opened = app.NewDocument(QOxDocument::AssemblyDocument, file);
    EXPECT_FALSE(AssemblyOf(*opened)->FindInstance(L"A")->IsUnresolved()) << "the reference was kept";
}

TEST_F(AssemblyFileTest, AShapeThatNobodyKnowsIsAFaultOfTheFile)
{
    std::ostringstream text;
    text << std::ifstream(std::filesystem::path(plateFile)).rdbuf();
    std::string changed = text.str();
    const std::string shape = " shape 0 ";
    // Stops here if the file no longer has this text, since replacing at npos would throw. The
    // spaces around the number keep it from matching part of a longer one.
    ASSERT_NE(changed.find(shape), changed.npos);
    changed.replace(changed.find(shape), shape.size(), " shape 255 ");
    // The stream is a temporary and closes at the end of the statement, so the text is on disk
    // before it is loaded.
    std::ofstream(std::filesystem::path(plateFile)) << changed;
    ZOxSceneDoc* plate = nullptr;
    EXPECT_TRUE(KAxUtil::GetDocManager()->LoadDocument(plateFile, plate).IsError());
    EXPECT_FALSE(plate);
}

TEST_F(AssemblyFileTest, WhatNoAssemblyHoldsIsAFaultOfTheFile)
{
    ASSERT_TRUE(Place(*document, plateFile, L"A").IsOk());
    ASSERT_TRUE(document->Save(file).IsOk());
    std::ostringstream text;
    text << std::ifstream(std::filesystem::path(file)).rdbuf();
    // Each case spoils one place of a good file. 1e308 is still a finite number and can be read,
    // but its square is more than a double can hold.
    const std::tuple<const char*, std::string, std::string> faults[] = {
        {"it shows itself", " component 0 ", " component 1 "},
        {"the component is sheared", " position 1 0 0 ", " position 1 0 0.5 "},
        {"and endless", " position 1 0 0 ", " position 1 0 1e308 "},
        {"or flat", " position 1 0 0 ", " position 0 0 0 "},
    };
    for (const auto& [fault, before, after] : faults) {
        // Starts from the undamaged text each time, so that every file has a single fault.
        std::string changed = text.str();
        ASSERT_NE(changed.find(before), changed.npos);
        changed.replace(changed.find(before), before.size(), after);
        const std::wstring damaged = Path("damaged.qmb");
        std::ofstream(std::filesystem::path(damaged)) << changed;
        ZOxSceneDoc* opened = nullptr;
        EXPECT_TRUE(KAxUtil::GetDocManager()->LoadDocument(damaged, opened).IsError()) << fault;
        EXPECT_FALSE(opened);
    }

    PkGeMatrix3d sheared;
    // The same shear as in the second damaged file, this time through a request. It has to be
    // refused there as well, leaving only A.
    sheared(0, 2) = 0.5;
    QVxPlaceComponentReq::Definition definition{.file = plateFile, .name = L"B"};
    definition.position = sheared;
    QVxPlaceComponentReq request(definition);
    EXPECT_TRUE(document->ProcessChangeRequest(request).IsError()) << "nor does anybody bring it there";
    EXPECT_EQ(AssemblyOf(*document)->GetInstances().size(), 1u);
}

TEST_F(AssemblyFileTest, NoAssemblyHoldsItself)
{
    ASSERT_TRUE(document->Save(file).IsOk());
    ZOxSceneDoc* outer = app.NewDocument(QOxDocument::AssemblyDocument);
    KYxAssembly::Create(outer->GetTQuDb());
    ASSERT_TRUE(Place(*outer, file, L"Frame").IsOk());
    const std::wstring outerFile = Path("outer.qmb");
    ASSERT_TRUE(outer->Save(outerFile).IsOk());
    // The first file is the assembly itself, the second one holds it one level down, so looking
    // only at the placed file wouldn't be enough.
    for (const std::wstring& each : {file, outerFile}) {
        EXPECT_TRUE(Place(*document, each, L"Itself").IsError()) << std::filesystem::path(each);
        EXPECT_TRUE(AssemblyOf(*document)->GetInstances().empty());
        // A refused request leaves no step behind, otherwise the next undo would appear to do
        // nothing.
        EXPECT_TRUE(KAxUtil::GetDocManager()->GetUndoSteps(*document).empty());
    }
}

TEST_F(AssemblyFileTest, EachWindowTakesBackWhatWasMadeInIt)
{
    const auto state = [&] { // whether the assembly has its component, and how long that is
        const TQuRef<KYxComponent> plate = KYxComponent::Of(GetPlate()->GetTQuDb());
        const auto length = TQuRefCast<KYxReal>(plate->GetFragment()->FindVariable(L"d0"));
        return std::to_string(AssemblyOf(*document)->GetInstances().size()) + " " +
               std::to_string(int(length->GetValue()));
    };
    ASSERT_TRUE(Place(*document, plateFile, L"A").IsOk());
    // Keeps the plate open while no instance shows it. In the state "0 4" below, its length is
    // still read.
    const std::shared_ptr<const void> open = KAxUtil::GetDocManager()->KeepOpen(*GetPlate());
    ASSERT_TRUE(SetLength(L"5 cm").IsOk()); // in the assembly's window
    app.BringToUser(GetPlate());
    ASSERT_TRUE(SetLength(L"6 cm").IsOk());
    // The steps are now, from old to new: A placed, 5 cm, 6 cm, B placed. The last two were made
    // while the plate was brought to the user.
    ASSERT_TRUE(Place(*document, plateFile, L"B").IsOk());
    ASSERT_TRUE(GetPlate()->Undo().IsOk());
    EXPECT_EQ(state(), "1 6") << "the newest one was made here";
    ASSERT_TRUE(GetPlate()->Undo().IsOk());
    EXPECT_EQ(state(), "1 5");
    ASSERT_TRUE(GetPlate()->Redo().IsOk());

    app.SetActiveDocument(document);
    // Each state is checked before the undo that leaves it. Three undos succeed, and the fourth
    // takes back A. The fifth would have nothing left, but the loop ends at the fourth entry,
    // whose undo is expected to fail.
    const char* states[] = {"1 6", "1 5", "1 4", "0 4"}; // what was made elsewhere since goes first
    for (const char* each : states) {
        EXPECT_EQ(state(), each);
        EXPECT_EQ(document->Undo().IsOk(), each != states[3]);
    }
    GiveAnswer(L"OK");
    PumpMessages();
    // Redo runs through the same steps forwards, up to the placement of B that was undone in the
    // plate's window.
    for (const char* each : {"1 4", "1 5", "1 6", "2 6"}) {
        ASSERT_TRUE(document->Redo().IsOk());
        EXPECT_EQ(state(), each);
    }
}

// An assembly that can't keep its constraints any more refuses nothing, and goes on when it can.
TEST_F(AssemblyFileTest, AnAssemblyThatCantFollowSaysSo)
{
    ASSERT_TRUE(Place(*document, plateFile, L"A").IsOk());
    ASSERT_TRUE(Place(*document, plateFile, L"B").IsOk());
    const TQuRef<KYxAssembly> assembly = AssemblyOf(*document);
    const TQuRef<KYxBody> body = TQuRefCast<KYxPart>(KYxComponent::Of(GetPlate()->GetTQuDb()))->GetBodies().front();
    // Faces are named after the feature that made them, as in "F12.right" for a feature with the
    // number 12.
    const std::string feature = "F" + std::to_string(body->GetModifiers().front()->GetNodeId());
    const auto mate = [&](const char* first, const char* second, const wchar_t* distance) {
        const auto plane = [&](const wchar_t* name, const char* face) {
            return QVxConstrainComponentsReq::Plane{{assembly->FindInstance(name)}, body, {feature + "." + face}};
        };
        QVxConstrainComponentsReq request(KYxAssyConstraint::Mate, plane(L"A", first), plane(L"B", second), distance);
        return document->ProcessChangeRequest(request);
    };
    // The left side of B in whole centimetres, which shows which of the constraints it obeys.
    const auto place = [&] { return std::lround(assembly->FindInstance(L"B")->GetBounds().Min().x); };
    ASSERT_TRUE(mate("right", "left", L"1 cm").IsOk());
    // Both agree only while the plate is 4 cm long: the first puts B at 4 + 1 = 5, the second at 5
    // from the left side of A.
    ASSERT_TRUE(mate("left", "left", L"-5 cm").IsOk());
    EXPECT_EQ(place(), 5);

    // At 6 cm the first constraint asks for 7 and the second still for 5. The earlier one is kept
    // and the change of the plate isn't refused.
    for (const int length : {6, 7}) {
        ASSERT_TRUE(SetLength((std::to_wstring(length) + L" cm").c_str()).IsOk());
        EXPECT_EQ(place(), length + 1) << "the first constraint goes on";
    }
    ASSERT_TRUE(Place(*document, plateFile, L"C").IsOk()) << "it can still be worked on";
    GiveAnswer(L"OK");
    PumpMessages();
    // The length was changed twice and a component placed, but the user is told only once.
    EXPECT_EQ(TakeQuestions().size(), 1u);
    QVxDeleteComponentReq removal(assembly->FindInstance(L"C"));
    ASSERT_TRUE(document->ProcessChangeRequest(removal).IsOk());
    // Takes away the second constraint, the last in the list. Without the conflict B follows
    // again: 8 + 1 = 9.
    ASSERT_TRUE(assembly->Delete(assembly->GetConstraints().back()).IsOk());
    ASSERT_TRUE(SetLength(L"8 cm").IsOk());
    EXPECT_EQ(place(), 9);
}

TEST_F(AssemblyFileTest, AFileThatIsOpenedInsideATransactionOutlivesIt)
{
    uint32_t transaction = 0;
    ASSERT_TRUE(TQuTxnMgr::StartTxn(&document->GetTQuDb(), L"Several", transaction).IsOk());
    ASSERT_TRUE(Place(*document, plateFile, L"A").IsOk());
    // The abort takes back the placement but must not reach into the plate's document, which was
    // loaded while the transaction was running.
    ASSERT_TRUE(TQuTxnMgr::AbortTxns(transaction).IsOk());
    EXPECT_TRUE(AssemblyOf(*document)->GetInstances().empty());
    ASSERT_TRUE(Place(*document, plateFile, L"B").IsOk());
    // The plate placed anew still has its solid with the length of 4.
    EXPECT_NEAR(AssemblyOf(*document)->GetBoundingBox().Max().x, 4, 1e-9);
}

// Two people save the same file at once: who comes second is told, and then asked.
TEST_F(AssemblyFileTest, FileThatIsWrittenAfterTheQuestion)
{
    const std::wstring file = Path("shared.qmb");
    const std::filesystem::path theirs = folder / "theirs.qmb";
    ASSERT_TRUE(document->Save(file).IsOk());
    ASSERT_TRUE(Place(*document, plateFile, L"Mine").IsOk());
    std::ofstream(theirs) << "theirs";
    EXPECT_FALSE(document->HasFileOfOthers());
    // Stands for the other person's save, which comes after this document last looked at the file.
    std::filesystem::copy_file(theirs, file, std::filesystem::copy_options::overwrite_existing);
    EXPECT_EQ(document->Save(file).GetId(), MSG_ZO_FILE_JUST_WRITTEN);
    // The refused save has left the other person's text in place. The assembly's steps still count
    // as unsaved.
    EXPECT_EQ(std::filesystem::file_size(file), std::filesystem::file_size(theirs));
    EXPECT_TRUE(document->HasUnsavedSteps());
    EXPECT_TRUE(document->HasFileOfOthers());
    // The same call succeeds the second time, because the first one has reported the foreign file
    // and so counts as the question.
    EXPECT_TRUE(document->Save(file).IsOk()) << "he has agreed";
    EXPECT_FALSE(document->HasFileOfOthers());
}
