// Hatch patterns as the user sees and picks them.
#include "Control/Picker/HatchPatternComboBox.h"
#include "Control/Picker/Resources.h"
#include "Hands.h"
#include "KU/HatchPatternManager.h"
#include "LoadedLibrary.h"
#include "QvSrv/Style/HatchPatternReq.h"
#include "Util/DialogUtil.h"
#include "Windows/Question.h"
#include "Workbench.h"

#include <fstream>

using testing::ElementsAre;

namespace {

// The window of the boxes, which writes down what it hears.
class BoxParent : public CWnd
{
public:
    // Messages still in the queue are delivered first. The record is emptied, so each call tells
    // only what came since the one before.
    std::vector<int> TakeHeard()
    {
        PumpMessages();
        return std::exchange(m_heard, {});
    }

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // MFC first offers the notification to the control that sent it. What the box handles
        // itself therefore isn't written down, and the tests see what a real parent would have to
        // deal with.
        if (CWnd::OnCommand(wParam, lParam))
            return TRUE;
        m_heard.push_back(HIWORD(wParam));
        return FALSE;
    }

private:
    std::vector<int> m_heard;
};

// The fixture offers a few patterns in a document and gives the boxes a parent that records their
// notifications. Tests pick entries as a user would, run the select and load dialogs through
// queued actions, and then compare the entries, the notifications and the document's patterns and
// steps.
class HatchPatterns : public Workbench
{
protected:
    HatchPatterns()
    {
        parent.CreateEx(0, AfxRegisterWndClass(0), L"", WS_POPUP | WS_VISIBLE, CRect(0, 0, 400, 300), nullptr, 0);
        // The numbers are given out of order, so the order that a box shows is its own.
        Offer({3, 0, 2});
    }
    ~HatchPatterns() override { parent.DestroyWindow(); }

    void Offer(std::vector<uint32_t> ids)
    {
        part->ProcessChangeRequest(*MakeCounted<QVxOfferedHatchPatternsRequest>(std::move(ids)));
    }
    // The entries come with the window, and pumping delivers the notification that the list is
    // loaded. The id 5 is the one that Choose puts into its message.
    void Make(HatchPatternComboBox& box)
    {
        box.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST, {0, 0, 200, 200}, &parent, 5);
        PumpMessages();
    }
    std::wstring WriteFile(const std::string& name, const std::string& text)
    {
        const std::filesystem::path path = std::filesystem::temp_directory_path() / name;
        std::ofstream(path) << text;
        return path.wstring();
    }

    static std::vector<int> IdsOf(const HatchPatternComboBox& box)
    {
        std::vector<int> ids;
        // The item data is unsigned, and the cast turns the special entries back into negative
        // numbers such as kSelect.
        for (int i = 0; i < box.GetCount(); ++i)
            ids.push_back(static_cast<int>(box.GetItemData(i)));
        return ids;
    }
    // As a click on the entry in the open list.
    void Choose(HatchPatternComboBox& box, int id)
    {
        // Windows sends no CBN_SELCHANGE for a selection made by code, so the message is sent by
        // hand afterwards.
        QVxDialogUtil::SetCurSelData(box, uintptr_t(intptr_t(id)));
        parent.SendMessage(WM_COMMAND, MAKEWPARAM(5, CBN_SELCHANGE), LPARAM(box.m_hWnd));
    }
    static void Push(CWnd& dialog, int id) { Click(*dialog.GetDlgItem(id), {10, 5}); }
    static CListCtrl& ListOf(CWnd& dialog, int id) { return dynamic_cast<CListCtrl&>(*dialog.GetDlgItem(id)); }
    // Counting the finished transactions shows whether a call has changed the document.
    size_t Steps() const { return TQuTxnMgr::GetDoneTxns(&part->GetTQuDb()).size(); }

    const LoadedLibrary library;
    BoxParent parent;
    // The entry with this data is no pattern; choosing it opens the dialog in which patterns are
    // selected.
    static constexpr int kSelect = -1;
};

TEST_F(HatchPatterns, BoxListsThemByNumberAndTheSolidOneLast)
{
    HatchPatternComboBox box(part);
    // There is no window yet, so there are no entries either.
    EXPECT_EQ(IdsOf(box), std::vector<int>());
    Make(box);
    // Only 3, 0 and 2 are offered. Pattern 1 is listed because the box has it chosen, 0 goes
    // behind the other patterns, and the entry for the dialog closes the list.
    EXPECT_THAT(IdsOf(box), ElementsAre(1, 2, 3, 0, kSelect)) << "the chosen one is always there";
    EXPECT_EQ(box.GetCurSel(), 0);
    EXPECT_THAT(parent.TakeHeard(), ElementsAre(HatchPatternComboBox::ListLoaded));
    // With 2 chosen, 1 has no more reason to be listed and disappears.
    box.SetDoc(part, 2);
    EXPECT_THAT(IdsOf(box), ElementsAre(2, 3, 0, kSelect));
    // Pattern 2 is chosen already, so the parent hears nothing.
    Choose(box, 2);
    EXPECT_THAT(parent.TakeHeard(), ElementsAre());
    Choose(box, 0);
    EXPECT_THAT(parent.TakeHeard(), ElementsAre(CBN_SELCHANGE));
    EXPECT_TRUE(box.IsSolidPattern());

    box.SetDoc(nullptr, 2);
    Choose(box, kSelect);
    EXPECT_THAT(parent.TakeHeard(), ElementsAre()) << "there is nothing to select from";

    // A box without a document stays empty and refuses to offer patterns.
    HatchPatternComboBox other(nullptr);
    Make(other);
    EXPECT_EQ(other.GetCount(), 0);
    EXPECT_FALSE(other.SetPatternsAsOffered({1}));
}

TEST_F(HatchPatterns, EntriesOfTheParentAreNoPatterns)
{
    constexpr int kByMaterial = -2;
    // The function adds the parent's own entry when the box fills its list.
    HatchPatternComboBox box(part, nullptr,
                             [&] { QVxDialogUtil::AddStringWithData(box, L"By Material", uintptr_t(kByMaterial)); });
    Make(box);
    // The notification of the loaded list is dropped, so the next check sees the choice alone.
    parent.TakeHeard();
    Choose(box, kByMaterial);
    EXPECT_THAT(parent.TakeHeard(), ElementsAre(CBN_SELCHANGE));
    // The parent hears of its entry, but the box keeps the last real pattern, the 1 that it
    // started with.
    EXPECT_EQ(box.GetPattern(), 1);
}

TEST_F(HatchPatterns, AreOfferedInAllBoxes)
{
    HatchPatternComboBox box(part), other(part);
    Make(box);
    Make(other);
    box.SetDefaultPattern(2);
    other.SetDefaultPattern(3);
    parent.TakeHeard();
    const size_t steps = Steps();
    // 0 and 2 are offered already and 999 adds nothing, so the call returns false and makes no
    // step that could be undone.
    EXPECT_FALSE(box.SetPatternsAsOffered({0, 2, 999}));
    EXPECT_EQ(Steps(), steps);
    EXPECT_TRUE(box.SetPatternsAsOffered({2, 4}));
    EXPECT_EQ(Steps(), steps + 1);
    // Both boxes have the same parent, so all notifications of the one change arrive here in
    // order.
    EXPECT_THAT(parent.TakeHeard(),
                ElementsAre(HatchPatternComboBox::PatternsChanging, HatchPatternComboBox::PatternsChanged,
                            HatchPatternComboBox::PatternsMayDiffer));
    // The other box takes in 4 although the change was made through the first, and its own choice
    // of 3 stays.
    EXPECT_THAT(IdsOf(other), ElementsAre(2, 3, 4, 0, kSelect));
    EXPECT_EQ(QVxDialogUtil::GetCurSelData(other), 3);
    // The change was a single step, so one undo takes it back.
    part->Undo();
    EXPECT_FALSE(part->GetHatchPatternManager()->GetHatchIsOffered(4));
}

TEST_F(HatchPatterns, TickOfOneSelectedRowTicksAll)
{
    HatchPatternComboBox box(part);
    Make(box);
    {
        const ModalActions actions({[](CWnd& dialog) {
            CListCtrl& list = ListOf(dialog, IDC_SELECT_HATCH_LIST);
            // Rows stand in the order of the numbers here: 3 is offered and ticked, 4 is not.
            EXPECT_TRUE(list.GetCheck(3));
            EXPECT_FALSE(list.GetCheck(4));
            list.SetFocus();
            // End moves the focus to row 4 and selects it. Row 1 is then added to the selection,
            // so that Space on row 4 ticks both.
            Press({VK_END});
            list.SetItemState(1, LVIS_SELECTED, LVIS_SELECTED);
            Press({VK_SPACE});
            EXPECT_TRUE(list.GetCheck(1));
            list.SetCheck(2, FALSE); // isn't selected
            Push(dialog, IDOK);
        }});
        // This returns after the dialog has closed, so the actions must exist before it.
        Choose(box, kSelect);
    }
    EXPECT_EQ(box.GetPattern(), 4);
    // 1 and 4 came in by the shared tick, 2 went by its own, and 3 and 0 stayed as they were.
    EXPECT_THAT(part->GetHatchPatternManager()->GetOfferedHatches(), testing::UnorderedElementsAre(3, 0, 1, 4));
}

TEST_F(HatchPatterns, TitlesSortByTickAndByText)
{
    QVxSelectHatchPatternDlg dialog(nullptr, part, 2);
    const ModalActions actions({[](CWnd& window) {
        CListCtrl& list = ListOf(window, IDC_SELECT_HATCH_LIST);
        // The clicks build on each other: a second click on a title turns the order round, and a
        // click on another title starts forwards again. Rows with equal ticks stay in the order of
        // their numbers, as in 0, 2, 3 and then 1, 4.
        const std::pair<int, std::vector<uintptr_t>> clicks[] = {
            {0, {0, 2, 3, 1, 4}},                       // ticked ones first
            {0, {1, 4, 0, 2, 3}}, {1, {4, 2, 3, 1, 0}}, // Bricks, Crossed, Dashed, Diagonal, Solid
            {1, {0, 1, 3, 2, 4}}, {2, {4, 3, 0, 2, 1}}, // Courses, Dashes, Filled, Lines at 45 and 135, Lines at 45
        };
        for (const auto& [column, expected] : clicks) {
            CRect title;
            // The rectangle is in the header's coordinates, so the click goes to the header and
            // not to the list.
            list.GetHeaderCtrl()->GetItemRect(column, title);
            Click(*list.GetHeaderCtrl(), title.CenterPoint());
            std::vector<uintptr_t> ids;
            for (int row = 0; row < list.GetItemCount(); ++row)
                ids.push_back(list.GetItemData(row));
            EXPECT_EQ(ids, expected) << column;
        }
        Push(window, IDCANCEL);
    }});
    dialog.DoModal();
}

TEST_F(HatchPatterns, FileReplacesOnlyWhatTheUserAgreesTo)
{
    const std::wstring file = WriteFile("more.PAT", "pattern Brick\nline spacing 1\npattern Sand\nline spacing 2\n");
    HatchPatternComboBox box(part);
    Make(box);
    // The answers are queued before the dialog opens and used in the order of its questions: a
    // file name if it asks for one, then one for each pattern that exists already.
    const auto load = [&](std::initializer_list<const wchar_t*> answers) {
        for (const wchar_t* answer : answers)
            GiveAnswer(answer);
        QVxLoadHatchPatternDlg dialog(nullptr, part);
        const ModalActions actions({[](CWnd& window) {
            // The keys go to the window with the focus, so the list needs it before Ctrl+A can
            // select all rows.
            ListOf(window, IDC_LOAD_HATCH_LIST).SetFocus();
            Input::KeyDown(VK_CONTROL);
            Press({'A'});
            // The key has to be released, or it would still be down for later input.
            Input::KeyUp(VK_CONTROL);
            Push(window, IDOK);
        }});
        EXPECT_EQ(dialog.DoModal(), IDOK);
        return dialog.GetLoadedPatterns();
    };
    EXPECT_THAT(load({file.c_str()}), ElementsAre(100, 101));
    WriteFile("more.PAT", "pattern Brick\nline spacing 3\npattern Sand\nline spacing 4\npattern Clay\n");
    // Brick is refused and Sand replaced, and Clay is new and needs no question. Only Clay gets a
    // new number, so 102 alone is reported.
    EXPECT_THAT(load({L"No", L"Yes"}), ElementsAre(102)) << "the file is offered again";
    const auto spacing = [&](uint32_t id) {
        KUxHatchPattern pattern;
        part->GetHatchPatternManager()->GetUnmodifiedPattern(id, pattern);
        return pattern.PatternLines().at(0).Spacing();
    };
    // Brick keeps the spacing of the first file, while Sand has that of the second under its old
    // number.
    EXPECT_EQ(spacing(100), 1);
    EXPECT_EQ(spacing(101), 4);

    // Without a file there is nothing to load.
    std::filesystem::remove(file);
    // The remembered file is gone, so the dialog asks for another. Cancelling that question
    // cancels the dialog too.
    GiveAnswer(L"Cancel");
    EXPECT_EQ(QVxLoadHatchPatternDlg(nullptr, part).DoModal(), IDCANCEL);
}

TEST_F(HatchPatterns, ExportTellsWhenItFails)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path();
    const auto exportTo = [&](const std::filesystem::path& path, bool isTold) {
        GiveAnswer(path.wstring());
        // The second answer is for the failure message and is given only when one is expected, so
        // none is left over.
        if (isTold)
            GiveAnswer(L"OK");
        QVxSelectHatchPatternDlg dialog(nullptr, part, 2);
        // Both actions work on the same dialog, which comes back after the export and must be
        // closed by the second.
        const ModalActions actions({[](CWnd& window) { Push(window, IDC_SELECT_HATCH_EXPORT); },
                                    [](CWnd& window) { Push(window, IDCANCEL); }});
        // Questions from before are thrown away, so the count covers this dialog alone: one for
        // the file name, and a second if the export failed.
        TakeQuestions();
        dialog.DoModal();
        EXPECT_EQ(TakeQuestions().size(), isTold ? 2 : 1);
    };
    exportTo(folder / "out.PAT", false);
    std::vector<KUxHatchPattern> written;
    EXPECT_TRUE(KUxHatchPatternManager::ParsePatternFile((folder / "out.PAT").wstring(), written));
    EXPECT_EQ(written.size(), 1);
    // The folder doesn't exist, so the file can't be written.
    exportTo(folder / "missing" / "out.PAT", true);
}

} // namespace
