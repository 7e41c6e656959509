// Styles between a document and the libraries, as the user decides in the lists of the dialogs.
#include "Control/Styles/DeepCacheStylesDialog.h"
#include "Control/Styles/Library/Resources.h"
#include "Control/Styles/PurgeStylesDialog.h"
#include "Control/Styles/SaveStylesDialog.h"
#include "Control/Styles/StylesEditorPluginEntry.h"
#include "Control/Styles/UpdateStylesDialog.h"
#include "Hands.h"
#include "KU/GlobalStylesManager.h"
#include "KU/MaterialStyle.h"
#include "KU/StyleRecords.h"
#include "KU/StylesUISupport.h"
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "LoadedLibrary.h"
#include "Workbench.h"
#include "Ze/TextStyle.h"

#include <filesystem>

namespace {
using testing::ElementsAre;

// Offers the dialogs three style collections to work on and no editor plug-in. It hands its base
// class the document's database together with its interface id, so the document must exist first.
class StylesUISupport : public QOxStylesUISupport, public TQuInterface
{
public:
    explicit StylesUISupport(ZOxSceneDoc& document) : TQuInterface(document.GetTQuDb(), JAxGuidForQOxStylesUISupport) {}

    // The flag is ignored, so a caller gets the same three collections either way.
    std::vector<std::string> GetStyleTypes(bool) const override
    {
        return {KUxStylesManager::c_TextStyleCollection, KUxStylesManager::c_SheetMetalCollection,
                KUxStylesManager::c_MaterialCollection};
    }
    std::unique_ptr<QVxStylesEditorPluginEntry> CreatePluginEntry(const std::string&) const override { return nullptr; }
};

// dynamic_cast needs the real C++ object of the list. FromHandlePermanent gives only an object
// that is attached to the handle, whereas GetDlgItem may wrap the window in a temporary CWnd that
// fails the cast. So the dialog must have attached its own CListCtrl before this is called.
CListCtrl& ListOf(CWnd& dialog)
{
    return dynamic_cast<CListCtrl&>(*CWnd::FromHandlePermanent(dialog.GetDlgItem(IDC_MANAGE_STYLES_LIST)->m_hWnd));
}

// Location, changes and what is done with each style.
std::vector<std::wstring> RowsOf(CWnd& dialog)
{
    // A row becomes one string such as "Mine: Both, Document, No", from column 1 before the colon
    // and columns 3, 4 and 5 after it. Rows keep the order of the list, so comparing whole vectors
    // checks the sorting too.
    std::vector<std::wstring> rows;
    const CListCtrl& list = ListOf(dialog);
    for (int row = 0; row < list.GetItemCount(); ++row)
        rows.push_back(list.GetItemText(row, 1) + L": " + list.GetItemText(row, 3) + L", " + list.GetItemText(row, 4) +
                       L", " + list.GetItemText(row, 5));
    return rows;
}

// Clicks the middle of a cell, in client coordinates of the list. Column 0 wouldn't work here: for
// it LVIR_BOUNDS yields the whole row, whose middle lies in some other column.
void ClickCell(CWnd& dialog, int row, int column)
{
    CRect cell;
    ListOf(dialog).GetSubItemRect(row, column, LVIR_BOUNDS, cell);
    Click(ListOf(dialog), cell.CenterPoint());
}

// Clicks the middle of the control itself, so the dialog is reached by way of its button and not
// by a command sent to it directly.
void Push(CWnd& dialog, int button)
{
    CRect place;
    CWnd* control = dialog.GetDlgItem(button);
    control->GetClientRect(&place);
    Click(*control, place.CenterPoint());
}

std::vector<std::wstring> LibrariesIn(CWnd& dialog)
{
    const CWnd* box = dialog.GetDlgItem(IDC_MANAGE_STYLES_LIBRARY);
    std::vector<std::wstring> names;
    for (LRESULT i = 0; i < box->SendMessage(CB_GETCOUNT); ++i) {
        // The length excludes the terminating null, but CB_GETLBTEXT writes one. It lands on the
        // string's own terminator, which may be overwritten with a null and nothing else.
        std::wstring name(size_t(box->SendMessage(CB_GETLBTEXTLEN, WPARAM(i))), L' ');
        box->SendMessage(CB_GETLBTEXT, WPARAM(i), LPARAM(name.data()));
        names.push_back(name);
    }
    return names;
}

// Text styles that the library had when they were made: one is still the same, the others have changed in the library,
// in the document or in both. "Local" is only in the document.
class LibraryDialogs : public Workbench
{
protected:
    // Sizes tell the versions apart. At the end, document and library hold 1 and 1 for Same, 1 and
    // 2 for Theirs, 3 and 1 for Mine, 3 and 2 for Apart; Local has 4 in the document alone.
    LibraryDialogs()
    {
        std::filesystem::create_directory(folder);
        library.SetFolder(folder.wstring());
        std::vector<TQuRef<ZOxStyle>> shared;
        for (const wchar_t* name : {L"Same", L"Theirs", L"Mine", L"Apart"})
            shared.push_back(Make(name, 1));
        // All four go to the library with size 1, the common starting point from which both sides
        // then move away.
        EXPECT_TRUE(library.SaveStyles(shared).IsOk());
        // Notes the values that both sides share now. This has to come after saving and before any
        // size changes, because later changes are told by comparing with what was noted.
        for (const TQuRef<ZOxStyle>& style : shared)
            style->NoteInStep(style->GetValues());

        // A second database plays another document. Its styles have the same names, so saving them
        // replaces the library's versions while the styles of the part and their noted values stay
        // as they were.
        TQuDatabase other;
        const TQuRef<ZOxStylesCollection> texts =
            KUxStylesManager::Of(other).GetStylesCollection(KUxStylesManager::c_TextStyleCollection);
        for (const wchar_t* name : {L"Theirs", L"Apart"})
            TQuRefCast<ZExTextStyle>(texts->AddStyle(name))->SetData({.size = 2});
        EXPECT_TRUE(library.SaveStyles(texts->GetAllStyles()).IsOk());
        // Apart is in both loops and so ends up changed on both sides, Mine in this one only.
        for (const wchar_t* name : {L"Mine", L"Apart"})
            TQuRefCast<ZExTextStyle>(Find(name))->SetData({.size = 3});
        Make(L"Local", 4);
    }
    // Both managers are shared by all tests, so they have to let go of the folder before it is
    // deleted. Otherwise the next test would start with libraries whose files are gone.
    ~LibraryDialogs() override
    {
        KUxTavrineLibManager::GetTavrineLibManager().UnloadLibs();
        library.SetFolder({});
        std::filesystem::remove_all(folder);
    }

    ZOxStylesCollection& Collection(const char* name = KUxStylesManager::c_TextStyleCollection) const
    {
        return *KUxStylesManager::Of(part->GetTQuDb()).GetStylesCollection(name);
    }
    TQuRef<ZOxStyle> Make(const wchar_t* name, double size) const
    {
        const TQuRef<ZOxStyle> style = Collection().AddStyle(name);
        TQuRefCast<ZExTextStyle>(style)->SetData({.size = size});
        return style;
    }
    // Restricted to the document, since a library style of the same name could be found otherwise.
    TQuRef<ZOxStyle> Find(const wchar_t* name) const { return Collection().GetStyleByName(name, StylesOfDocument); }
    // Gives 0 for a missing style or one that isn't a text style. No style here has that size, so
    // 0 can stand for "not there".
    static double SizeOf(const TQuRef<ZOxStyle>& style)
    {
        const TQuRef<ZExTextStyle> text = TQuRefCast<ZExTextStyle>(style);
        return text ? text->GetFontSize() : 0;
    }
    double SizeInLibrary(const wchar_t* name) const
    {
        return SizeOf(library.GetStylesCollection(KUxStylesManager::c_TextStyleCollection)->GetStyleByName(name));
    }

    // Declared before the other members, so it is constructed first and destroyed last.
    const LoadedLibrary loaded;
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "library-dialogs";
    KUxGlobalStylesManager& library = KUxGlobalStylesManager::GetInstance();
    StylesUISupport support{*part};
};

TEST_F(LibraryDialogs, ProposeWhatLosesNothing)
{
    // Runs a dialog, compares its rows and cancels, so that each following dialog finds the same
    // styles. The actions have to be set up before DoModal, which doesn't return until the dialog
    // is closed.
    const auto expect = [](QVxManageStylesDialog&& dialog, const std::vector<std::wstring>& rows) {
        const ModalActions actions({[&](CWnd& window) {
            EXPECT_EQ(RowsOf(window), rows);
            Push(window, IDCANCEL);
        }});
        EXPECT_EQ(dialog.DoModal(), IDCANCEL);
    };
    // Same is left out because there is nothing to save. Only Local is proposed, since it replaces
    // nothing; saving Mine would overwrite the library's version, so the user has to choose that
    // himself.
    expect(QVxSaveStylesDialog(part), {L"Apart: Both, Both, No", L"Local: Document, No, Yes",
                                       L"Mine: Both, Document, No", L"Theirs: Both, Library, No"});
    // Local has no counterpart to update from. Theirs is proposed because only the library has
    // changed; updating Mine or Apart would discard the document's edits.
    expect(QVxUpdateStylesDialog(part),
           {L"Apart: Both, Both, No", L"Mine: Both, Document, No", L"Theirs: Both, Library, Yes"});
    // Purging lists every text style of the document, and proposes only Same, whose equal copy
    // remains in the library.
    expect(QVxPurgeStylesDialog(part),
           {L"Apart: Both, Both, No", L"Local: Document, No, No", L"Mine: Both, Document, No", L"Same: Both, No, Yes",
            L"Theirs: Both, Library, No"});
    // This dialog gets a single style and lists no others.
    expect(QVxDeepCacheStylesDialog(Find(L"Theirs"), part), {L"Theirs: Both, Library, Yes"});
}

TEST_F(LibraryDialogs, OverwriteOnlyWhatTheUserAgreesTo)
{
    // The order given here isn't that of the rows: Apart is row 0 and Mine row 1, while Same gets
    // no row.
    const std::vector<TQuRef<ZOxStyle>> given{Find(L"Mine"), Find(L"Same"), Find(L"Apart")};
    // Returns the library's sizes of Apart and Mine after the dialog was confirmed. The second
    // call builds on what the first one left in the library.
    const auto save = [&](const std::vector<int>& clickedRows) {
        QVxSaveStylesDialog dialog(given, part);
        const ModalActions actions({[&](CWnd& window) {
            for (const int row : clickedRows)
                ClickCell(window, row, 5);
            ClickCell(window, 0, 3); // means nothing
            Push(window, IDOK);
        }});
        EXPECT_EQ(dialog.DoModal(), IDOK);
        EXPECT_TRUE(dialog.RequestResult().IsOk());
        return std::pair(SizeInLibrary(L"Apart"), SizeInLibrary(L"Mine"));
    };
    // Without clicks both stay at No, so the library keeps 2 for Apart and 1 for Mine.
    EXPECT_EQ(save({}), std::pair(2., 1.));
    // A click toggles the decision. Row 1 is clicked once, so Mine is saved with 3; row 0 is
    // clicked twice, which is No again, so Apart keeps 2.
    EXPECT_EQ(save({1, 0, 0}), std::pair(2., 3.));

    QVxSaveStylesDialog refused(Find(L"Local"), part);
    const ModalActions actions({[&](CWnd& window) {
        // Local is proposed with Yes, so without this it would be saved.
        Push(window, IDC_MANAGE_STYLES_NO_TO_ALL);
        Push(window, IDOK);
    }});
    EXPECT_EQ(refused.DoModal(), IDOK);
    EXPECT_EQ(SizeInLibrary(L"Local"), 0) << "it isn't there";

    // No action is set up for this dialog. With nothing to decide, DoModal has to return IDOK
    // without anyone pressing a button.
    QVxSaveStylesDialog nothingToDecide(Find(L"Same"), part);
    EXPECT_EQ(nothingToDecide.DoModal(), IDOK);
}

TEST_F(LibraryDialogs, AskBeforeSomethingIsLost)
{
    const auto run = [&](QVxManageStylesDialog&& dialog) {
        // Drops questions left from before, so that the count at the end is that of this dialog
        // alone.
        TakeQuestions();
        // The first OK meets No and must leave the dialog unfinished. Yes is given only after
        // that, for the question that the second OK raises; hence two questions in all.
        GiveAnswer(L"No");
        const ModalActions actions({[](CWnd& window) {
                                        Push(window, IDC_MANAGE_STYLES_YES_TO_ALL);
                                        Push(window, IDOK);
                                        GiveAnswer(L"Yes");
                                    },
                                    [](CWnd& window) { Push(window, IDOK); }});
        EXPECT_EQ(dialog.DoModal(), IDOK);
        EXPECT_EQ(TakeQuestions().size(), 2);
    };
    run(QVxUpdateStylesDialog(part));
    // Yes to all takes the library's versions: Mine goes from 3 to 1 and Apart from 3 to 2.
    EXPECT_EQ(SizeOf(Find(L"Mine")), 1);
    EXPECT_EQ(SizeOf(Find(L"Apart")), 2);
    part->Undo();
    EXPECT_EQ(SizeOf(Find(L"Apart")), 3) << "one step for all styles";

    // Relies on the undo above: Apart has 3 again in the document, which now replaces the
    // library's 2.
    run(QVxSaveStylesDialog(part));
    EXPECT_EQ(SizeInLibrary(L"Apart"), 3);
    EXPECT_EQ(SizeInLibrary(L"Local"), 4);
}

TEST_F(LibraryDialogs, ShowWhatOthersHaveSavedMeanwhile)
{
    const std::wstring file = (folder / KUxStylesManager::c_TextStyleCollection).wstring() + L".xml";
    // Writes the library's file directly, without the manager, as another program would. It
    // returns nothing because ASSERT_TRUE can only be used in a void function.
    const auto saveElsewhere = [&](double size) {
        std::vector<KUxStyleRecord> records;
        ASSERT_TRUE(KUxStyleRecords::Read(file, records).IsOk());
        // Removes the record of an earlier call, so that the name doesn't occur twice in the file.
        std::erase_if(records, [](const KUxStyleRecord& record) { return record.name == L"Local"; });
        TQuDatabase other;
        const auto style = TQuRefCast<ZExTextStyle>(KUxStylesManager::Of(other)
                                                        .GetStylesCollection(KUxStylesManager::c_TextStyleCollection)
                                                        ->AddStyle(L"Local"));
        style->SetData({.size = size});
        records.emplace_back(*style);
        ASSERT_TRUE(KUxStyleRecords::Write(file, records).IsOk());
    };
    // Local was only in the document. Now the library has it as well, with size 5 against 4, and
    // no common version was ever noted, so both sides count as changed.
    saveElsewhere(5);
    TakeQuestions();
    const ModalActions actions({[&](CWnd& window) {
        EXPECT_THAT(RowsOf(window), testing::Contains(L"Local: Both, Both, No"));
        Push(window, IDC_MANAGE_STYLES_YES_TO_ALL);
        // The file changes after the user has decided but before he confirms. The answer for the
        // message has to be ready before OK is pushed.
        saveElsewhere(6);
        GiveAnswer(L"OK");
        Push(window, IDOK);
        EXPECT_THAT(RowsOf(window), testing::Contains(L"Local: Both, Both, No")) << "he decides anew";
        Push(window, IDCANCEL);
    }});
    EXPECT_EQ(QVxSaveStylesDialog(part).DoModal(), IDCANCEL);
    // Just the message about the change; Cancel asks nothing. The library keeps the 6 from
    // elsewhere, not the document's 4.
    EXPECT_EQ(TakeQuestions().size(), 1);
    EXPECT_EQ(SizeInLibrary(L"Local"), 6);
}

TEST_F(LibraryDialogs, PurgeSparesWhatIsNotListed)
{
    Collection(KUxStylesManager::c_MaterialCollection).AddStyle(L"Steel");
    Collection(KUxStylesManager::c_SheetMetalCollection).AddStyle(L"Thin");
    const ModalActions actions({[](CWnd& window) {
        Push(window, IDC_MANAGE_STYLES_MATERIALS); // aren't listed any more
        // Sets the listed rows to Yes. Materials must be hidden before this, or Steel would be
        // purged too.
        Push(window, IDC_MANAGE_STYLES_YES_TO_ALL);
        // Turns row 0, which is Apart, back to No. Clicked before Yes to all, it would have been
        // overruled.
        ClickCell(window, 0, 5);
        GiveAnswer(L"Yes");
        Push(window, IDOK);
    }});
    EXPECT_EQ(QVxPurgeStylesDialog(part).DoModal(), IDOK);
    std::vector<std::wstring> names;
    // Looks through all collections, but only at styles of the document, as the library still has
    // some of the purged names.
    for (const TQuRef<ZOxStylesCollection>& collection : KUxStylesManager::Of(part->GetTQuDb()).GetAllCollections())
        for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles(StylesOfDocument))
            names.push_back(style->GetStyleName());
    EXPECT_THAT(names, testing::UnorderedElementsAre(L"Apart", L"Steel", L"Thin"));
}

TEST_F(LibraryDialogs, SaveMaterialsToTheirLibraries)
{
    KUxTavrineLibManager& materials = KUxTavrineLibManager::GetTavrineLibManager();
    const auto make = [&](const wchar_t* name) { return materials.CreateTavrineLib((folder / name).wstring(), name); };
    make(L"Company.v2.xml");
    make(L"SystemPhysical.xml");
    make(L"SystemAppearance.xml");
    const std::wstring norm = make(L"Norm.xml")->GetLibPath();
    // Unloads what was just created, so that the libraries are read from their files and Norm can
    // be opened read-only.
    materials.UnloadLibs();
    for (const wchar_t* name : {L"Company.v2.xml", L"SystemPhysical.xml", L"SystemAppearance.xml"})
        EXPECT_TRUE(materials.LoadTavrineLibByPath((folder / name).wstring()));
    EXPECT_TRUE(materials.LoadTavrineLibByPath(norm, true)->IsReadOnly());
    materials.SetActiveLib(materials.GetAllTavrineLibs()[0]);

    const auto steel =
        TQuRefCast<ZOxMaterialStyle>(Collection(KUxStylesManager::c_MaterialCollection).AddStyle(L"Steel"));
    steel->SetAsset(KUxTavrineUtil::MakeMaterial(L"Steel", 7.85));
    {
        // The block ends these actions before the second dialog sets up its own.
        const ModalActions actions({[](CWnd& window) {
            // Neither the read-only library nor the two System libraries are offered as a target.
            // Only the last extension is dropped: "Company.v2.xml" becomes "Company.v2".
            EXPECT_THAT(LibrariesIn(window), ElementsAre(L"Application Materials", L"Company.v2"));
            // Takes the text styles off the list, so that Steel is the only row.
            Push(window, IDC_MANAGE_STYLES_STYLES);
            EXPECT_THAT(RowsOf(window), ElementsAre(L"Steel: Document, No, Yes"));
            Push(window, IDOK);
        }});
        EXPECT_EQ(QVxSaveStylesDialog(part).DoModal(), IDOK);
    }
    EXPECT_EQ(steel->GetTavrineLibraryId(), L"Company.v2.xml");
    // The status depends on the library asked about: Steel was saved to Company.v2, so for another
    // one it is still only in the document.
    EXPECT_EQ(steel->GetReferenceStatus(L"SystemPhysical.xml"), ZOxStyle::OnlyInDocument);

    // What was saved is there when the library is read again, and for other documents.
    materials.UnloadLibs();
    materials.LoadTavrineLibByPath((folder / "Company.v2.xml").wstring());
    EXPECT_EQ(steel->GetUpdateStatus(), ZOxStyle::NoChanges);
    // Changes the document's version alone, which is why updating isn't proposed and has to be
    // chosen.
    steel->AllowWelding();
    const ModalActions actions({[](CWnd& window) {
        EXPECT_THAT(RowsOf(window), testing::Contains(L"Steel: Both, Document, No"));
        Push(window, IDC_MANAGE_STYLES_YES_TO_ALL);
        GiveAnswer(L"Yes");
        Push(window, IDOK);
    }});
    EXPECT_EQ(QVxUpdateStylesDialog(part).DoModal(), IDOK);
    // The library's version was saved before welding was allowed, so updating takes that back.
    EXPECT_FALSE(steel->GetData().isWeldable);
}

} // namespace
