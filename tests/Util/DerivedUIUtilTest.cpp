/*
 * Checks the helpers behind the dialogs for derived parts: filling a combo box with model states
 * or family members, reading the choice back, and choosing preset units. The last test covers a
 * text command that switches off the resolving of model states, including its undo and its replay
 * from a journal. The fixture supplies the combo box and a way to read its items, while the part
 * and the application come from Workbench.
 */
#include "Util/DerivedUIUtil.h"

#include "JAxShared/TextCommand.h"
#include "LoadedLibrary.h"
#include "Util/DialogUtil.h"
#include "Workbench.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

namespace {

class DerivedUIUtil : public Workbench
{
protected:
    // The frame is made by the base class, so it is there to be the parent.
    DerivedUIUtil() { combo.Create(WS_CHILD | CBS_DROPDOWNLIST, {0, 0, 100, 100}, frame, 1); }

    // Joins the items with commas, so order and count can be checked in one comparison; an empty
    // box gives an empty text.
    std::wstring Items() const
    {
        std::wstring items;
        for (int i = 0; i < combo.GetCount(); ++i) {
            CString text;
            combo.GetLBText(i, text);
            items += (i ? L"," : L"") + text;
        }
        return items;
    }

    LoadedLibrary library;
    CComboBox combo;
};

TEST_F(DerivedUIUtil, ListsModelStates)
{
    YAZxDocument document(part->GetTQuDb());
    const YAZxRep* open = document.AddRep(L"Open", YAZxRep::ModelState);
    const YAZxRep* stand = document.AddRep(L"Stand-in", YAZxRep::Substitute);
    document.AddRep(L"Factory", YAZxRep::ModelStateFactory);
    const YAZxRep* primary = document.AddRep(L"Primary", YAZxRep::Primary);
    document.AddRep(L"Closed", YAZxRep::ModelState);

    using Util = QVxDerivedUIUtil;
    Util::AppendModelStates(*open, combo);
    // Primary leads although it was added fourth, and the other model states follow in the order
    // they were added. The substitute and the factory are left out, and the state passed in is
    // selected.
    EXPECT_EQ(Items(), L"Primary,Open,Closed");
    EXPECT_EQ(Util::GetSelectedModelStateName(&document, combo), L"Open");
    EXPECT_EQ(Util::GetIndexFromModelStateName(&document, L"Closed", combo), 2);
    // Known to the document but not listed, so it has no index, just like an unknown name or a
    // missing document.
    EXPECT_EQ(Util::GetIndexFromModelStateName(&document, L"Stand-in", combo), -1);
    EXPECT_EQ(Util::GetIndexFromModelStateName(&document, L"None", combo), -1);
    EXPECT_EQ(Util::GetIndexFromModelStateName(nullptr, L"Open", combo), -1);

    combo.ResetContent();
    EXPECT_EQ(Util::GetSelectedModelStateName(&document, combo), L"");
    Util::AppendModelStates(*stand, combo);
    // A substitute is not in the list, so the selection falls back to the primary one.
    EXPECT_EQ(Util::GetSelectedModelStateName(&document, combo), primary->Name());
    // The name is found through the item's data and not its text: with the data cleared the result
    // is empty, though the item still reads Primary.
    combo.SetItemData(0, 0);
    EXPECT_EQ(Util::GetSelectedModelStateName(&document, combo), L"");
}

TEST_F(DerivedUIUtil, ListsTheMembersOfAFamily)
{
    const YAZxRep& rep = *part->GetYAZxRep();
    QVxDerivedUIUtil::AppendKitCompMembers(rep, combo);
    // Without a factory there are no members, and the box stays empty.
    EXPECT_EQ(Items(), L"");
    // The 1 is the active row counted from 0, so M8 x 20 is named in the extra first item; the
    // rows then follow in their own order.
    rep.Document()->SetFactory(
        std::make_unique<YAZxFactory>(std::vector{YAZxFactoryRow(L"M6 x 20"), YAZxFactoryRow(L"M8 x 20")}, 1));
    QVxDerivedUIUtil::AppendKitCompMembers(rep, combo);
    EXPECT_EQ(Items(), L"Active Member (M8 x 20),M6 x 20,M8 x 20");
}

TEST_F(DerivedUIUtil, OffersUnitsOfTheDocumentsFamily)
{
    EXPECT_EQ(GetPresetUnitsOfDocument(nullptr), JEVx_NO_PRESET_UNITS);
    // The helper is given just the document, so it has to reach this manager through the part's
    // database.
    const auto units = TQuNew<KYxUnitManager>(part->GetTQuDb().MainSegment());
    EXPECT_EQ(GetPresetUnitsOfDocument(part), JEVx_METRIC_UNITS);
    KYxUnitSystem system = units->System();
    // This is a copy, so the change of length counts only once it is set back. Switching the
    // length alone is enough to turn the family to English.
    system.SetLength(KYxUnitSimple::Inch);
    units->SetSystem(system);
    EXPECT_EQ(GetPresetUnitsOfDocument(part), JEVx_ENGLISH_UNITS);
}

TEST_F(DerivedUIUtil, StopsResolvingModelStatesOnCommand)
{
    const auto run = [] { return JAxTextCommand::Run(L"DisableAutoResolvingModelStates"); };
    const auto resolves = [](ZOxSceneDoc* document) {
        return document->GetYAZxRep()->Document()->AutoResolvesModelStates();
    };
    app.SetActiveDocument(nullptr);
    EXPECT_EQ(run(), L"Error: No active document.");

    const std::filesystem::path journal = testing::TempDir() + "resolving.txt";
    ZOxTranscriptMgr* transcript = KAxUtil::GetTranscriptMgr();
    // Recording starts before the command succeeds, so that run gets into the journal.
    transcript->Record(journal);
    app.SetActiveDocument(part);
    EXPECT_EQ(run(), L"Error: Auto-resolving is already disabled.") << "nobody resolves them";
    // Resolving is off at first, so it has to be switched on for the command to have something to
    // do. A change to the database needs a transaction around it.
    TQuTxnMgr::WrapInUnidentifiedTxn([&] {
        part->GetYAZxRep()->Document()->AutoResolveModelStates(true);
        return JAxResult();
    });
    EXPECT_EQ(run(), L"Done!");
    EXPECT_EQ(run(), L"Error: Auto-resolving is already disabled.");
    transcript->Stop();
    EXPECT_FALSE(resolves(part));
    // A single undo brings resolving back: the failed run after the successful one left no step of
    // its own.
    EXPECT_TRUE(part->Undo().IsOk());
    EXPECT_TRUE(resolves(part));
    EXPECT_TRUE(part->Redo().IsOk());
    EXPECT_FALSE(resolves(part));

    // Replaying into another document shows that what was recorded is not tied to the part it was
    // recorded on.
    ZOxSceneDoc* fresh = app.NewDocument(QOxDocument::PartDocument);
    EXPECT_TRUE(transcript->Replay(journal, fresh).IsOk());
    EXPECT_FALSE(resolves(fresh));
    std::filesystem::remove(journal);
}

} // namespace
