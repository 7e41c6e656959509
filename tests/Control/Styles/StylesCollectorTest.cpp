// The list of a collection's styles, and what its context menu offers for the selected ones.
#include "Control/Styles/Collector/Resources.h"
#include "Control/Styles/StylesCollectorSheet.h"
#include "Hands.h"
#include "JAx/FolderOptions.h"
#include "KU/GlobalStylesManager.h"
#include "LoadedLibrary.h"
#include "Workbench.h"
#include "Ze/StandardStyle.h"
#include "Ze/TextStyle.h"

#include <filesystem>

namespace {
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// "Local" is only in the document, "Shared" in the library too; a standard lists it. "Title" has changed since.
class StylesCollector : public Workbench
{
protected:
    // Builds the three states that the rows tell apart. The order matters: the folder has to exist
    // and the library has to be writable before the styles are saved, and Title is changed after
    // the save so that its two copies differ.
    StylesCollector()
    {
        std::filesystem::create_directory(folder);
        library.SetFolder(folder.wstring());
        JAx::SetFolderOptions(JAx::StyleLibraryFolder, JAx::ReadWriteStyleLibrary);
        const TQuRef<ZOxStyle> shared = texts->AddStyle(L"Shared"), title = texts->AddStyle(L"Title");
        EXPECT_TRUE(library.SaveStyles({shared, title}).IsOk());
        // The values handed over are those from before the change, so this has to come ahead of
        // SetData.
        title->NoteInStep(title->GetValues());
        TQuRefCast<ZExTextStyle>(title)->SetData({.size = 2});
        texts->AddStyle(L"Local");
        // This standard is the reason why Shared shows "Yes" in its row and why purging it raises
        // a question.
        TQuRefCast<ZExStandardStyle>(KUxStylesManager::Of(part->GetTQuDb())
                                         .GetStylesCollection(ZExStandardStyle::m_sStandardCollectionName)
                                         ->AddStyle(L"Metric"))
            ->SetData({.styles = {{KUxStylesManager::c_TextStyleCollection, L"Shared"}}});
        // A real, visible window, because OpenMenu moves the pointer to screen positions and the
        // click has to land on the list.
        parent.CreateEx(0, AfxRegisterWndClass(0), L"", WS_POPUP | WS_VISIBLE, CRect(0, 0, 600, 300), nullptr, 0);
        sheet.Create(&parent, WS_CHILD | WS_VISIBLE);
        sheet.MoveWindow(0, 0, 600, 300);
    }
    // Destroying the parent also destroys the sheet's window while the sheet object is still
    // alive. The library lets go of the folder before the folder is deleted; it is a single
    // instance that outlives the test, so it must not keep the path.
    ~StylesCollector() override
    {
        parent.DestroyWindow();
        library.SetFolder({});
        std::filesystem::remove_all(folder);
    }

    CListCtrl& List()
    {
        // Looked up anew on each call, so it follows the active page. The cast to a reference
        // throws if the control is not wrapped as a list.
        return dynamic_cast<CListCtrl&>(*sheet.GetActivePage()->GetDlgItem(IDC_STYLES_COLLECTOR_LIST));
    }
    // Gives a row as its name and three further columns, for example "Shared: Both, Yes, No", in
    // the order shown on screen.
    std::vector<std::wstring> Rows()
    {
        std::vector<std::wstring> rows;
        for (int row = 0; row < List().GetItemCount(); ++row)
            rows.push_back(List().GetItemText(row, 0) + L": " + List().GetItemText(row, 1) + L", " +
                           List().GetItemText(row, 2) + L", " + List().GetItemText(row, 3));
        return rows;
    }
    // Opens the menu on the last of the rows, and answers what can be chosen.
    std::vector<std::wstring> OpenMenu(const std::vector<int>& rows,
                                       std::initializer_list<const wchar_t*> answers = {L"Cancel"})
    {
        // Sets or clears the selection of every row, so nothing is left over from an earlier call.
        // The mask keeps the other item states as they are.
        for (int row = 0; row < List().GetItemCount(); ++row)
            List().SetItemState(row, std::ranges::count(rows, row) ? UINT(LVIS_SELECTED) : 0, LVIS_SELECTED);
        CRect cell;
        // Needs at least one row. The click goes to a selected row, because a right click on an
        // unselected one would replace the selection.
        List().GetItemRect(rows.back(), cell, LVIR_LABEL);
        CPoint place(cell.left + 4, cell.CenterPoint().y);
        List().ClientToScreen(&place);
        // Drops earlier questions, so that the first one taken below is this menu.
        TakeQuestions();
        // Queued before the click, in the order of use: with "Purge Style" and "OK", the first
        // picks the menu entry and the second answers the question that follows.
        for (const wchar_t* answer : answers)
            GiveAnswer(answer);
        Input::Move(place);
        Input::Press(MouseButton::Right);
        Input::Release(MouseButton::Right);
        PumpMessages();
        const std::vector<Question> questions = TakeQuestions();
        // The menu is the first question, and later ones come from the chosen command. If no menu
        // opened, the answer is an empty list.
        return questions.empty() ? std::vector<std::wstring>() : questions.front().choices;
    }
    void ClickTitle(int column)
    {
        CRect title;
        // The rectangle is in the header's own coordinates, so the click is given to the header
        // and not to the list.
        List().GetHeaderCtrl()->GetItemRect(column, title);
        Click(*List().GetHeaderCtrl(), title.CenterPoint());
    }

    const LoadedLibrary loaded;
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "styles-collector";
    KUxGlobalStylesManager& library = KUxGlobalStylesManager::GetInstance();
    // Has to stand before the sheet, which is built from it; members are initialized in the order
    // of their declaration.
    const TQuRef<ZOxStylesCollection> texts =
        KUxStylesManager::Of(part->GetTQuDb()).GetStylesCollection(KUxStylesManager::c_TextStyleCollection);
    CWnd parent;
    QVxStylesCollectorSheet sheet{texts, CString(L"Text"), part, true};
};

TEST_F(StylesCollector, TellsWhereStylesAre)
{
    const std::wstring local = L"Local: Document, No, No", shared = L"Shared: Both, Yes, No",
                       title = L"Title: Both, No, Document";
    EXPECT_THAT(Rows(), ElementsAre(local, shared, title));
    // The list starts upwards by name, so the first click on that column already turns it round.
    ClickTitle(0);
    EXPECT_THAT(Rows(), ElementsAre(title, shared, local));
    ClickTitle(1); // downwards, and equal ones by name all the same
    EXPECT_THAT(Rows(), ElementsAre(local, shared, title));
    // Upwards, "Both" comes before "Document". Shared and Title tie on "Both" and stay in the
    // order of their names, as they did downwards.
    ClickTitle(1);
    EXPECT_THAT(Rows(), ElementsAre(shared, title, local));
}

TEST_F(StylesCollector, OffersWhatAllSelectedStylesBear)
{
    // Rows 0, 1 and 2 are Local, Shared and Title, as the list opens sorted by name. Local is not
    // in the library, so it can be saved there but there is nothing to update it from.
    EXPECT_THAT(OpenMenu({0}), AllOf(Contains(L"Active"), Contains(L"Edit Style"), Contains(L"Purge Style"),
                                     Contains(L"Save to Style Library"), Not(Contains(L"Update Style"))));
    EXPECT_THAT(OpenMenu({1}), AllOf(Contains(L"Purge Style"), Not(Contains(L"Save to Style Library"))));
    // Shared alone cannot be saved, but together with Title it can: one style that differs from
    // the library is enough. Making active and editing need a single style.
    EXPECT_THAT(OpenMenu({1, 2}), AllOf(Contains(L"Update Style"), Contains(L"Save to Style Library"),
                                        Not(Contains(L"Active")), Not(Contains(L"Edit Style"))));
    EXPECT_THAT(OpenMenu({0, 1, 2}), Not(Contains(L"Purge Style"))) << "one has to stay";
    // The setting outlasts this test, but the fixture's constructor makes the library writable
    // again for the next one.
    JAx::SetFolderOptions(JAx::StyleLibraryFolder, JAx::ReadOnlyStyleLibrary);
    EXPECT_THAT(OpenMenu({2}), AllOf(Contains(L"Update Style"), Not(Contains(L"Save to Style Library"))));
}

TEST_F(StylesCollector, PurgesWhatOnlyAStandardListsAfterAQuestion)
{
    // Shared is listed by the standard, so a question follows the menu. Cancelling it also keeps
    // Local, which no standard lists: the answer holds for the whole selection.
    OpenMenu({0, 1}, {L"Purge Style", L"Cancel"});
    EXPECT_EQ(List().GetItemCount(), 3);
    OpenMenu({0, 1}, {L"Purge Style", L"OK"});
    EXPECT_THAT(Rows(), ElementsAre(L"Title: Both, No, Document"));
    part->Undo();
    EXPECT_EQ(texts->GetStylesCount(StylesOfDocument), 3) << "one step for all";
}

} // namespace
