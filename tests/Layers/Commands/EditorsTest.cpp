// The pages on which layers and object defaults are edited, by themselves and as the styles editor uses them.
#include "Hands.h"
#include "Layers/Commands/EditLayersPage.h"
#include "Layers/Commands/Editors/Resources.h"
#include "Layers/Commands/ObjectDefaultsPage.h"
#include "LoadedLibrary.h"
#include "Windows/Question.h"
#include "Workbench.h"
#include "Ze/StandardStyle.h"
#include "Ze/TextStyle.h"
#include "tqu/TxnMgr.h"

namespace {
using testing::ElementsAre;
using Data = QVxStylesPropertySheet::QVxStylesRequestData;

// A drawing with two layers, two text styles, object defaults that link to them and a default
// standard that links to those. Tests drive the real dialogs: ModalActions holds what to do once a
// dialog is up, DoModal then runs it, and afterwards the test reads the styles through Collection
// and Notes and counts the undo steps with Steps.
class StyleEditors : public Workbench
{
protected:
    StyleEditors()
    {
        // The order below follows the links: layers and text styles first, then the object
        // defaults that name them, then the standard that names the defaults.
        app.SetActiveDocument(drawing);
        for (const wchar_t* name : {L"Visible", L"Hidden"})
            Collection("Layers").AddStyle(name);
        for (const wchar_t* name : {L"Note", L"Title"})
            Collection("TextStyles").AddStyle(name);
        const KUxStyleLink note{"TextStyles", L"Note"}, visible{"Layers", L"Visible"};
        // The two entries share the flag 2 and differ in 4 and 8, which lets a category show one
        // without the other. Notes has to stay first, because the Notes method reads the front
        // entry.
        Add<KUxObjectDefaultsStyle>(
            L"Metric", {{{L"Notes", "Notes", 2 | 4, note, visible}, {L"Balloons", "Balloons", 2 | 8, note, visible}}});
        Collection("Standards")
            .SetDefaultStyle(Add<ZExStandardStyle>(L"Metric", {.objectDefaults = {"ObjectDefaults", L"Metric"}}));
    }

    ZOxStylesCollection& Collection(const char* name) const
    {
        return *KUxStylesManager::Of(drawing->GetTQuDb()).GetStylesCollection(name);
    }
    // The style type itself names the collection it belongs in, so a caller gives just the name
    // and the data. The cast relies on that collection making styles of this type.
    template <class Style> TQuRef<Style> Add(const wchar_t* name, const typename Style::Data& data)
    {
        const auto style = TQuRefCast<Style>(Collection(Style::GetInternalStylesCollectionNameStatic()).AddStyle(name));
        style->SetData(data);
        return style;
    }
    // Of the entry for notes: its style and its layer.
    std::vector<std::wstring> Notes(const wchar_t* defaults = L"Metric") const
    {
        const auto style = TQuRefCast<KUxObjectDefaultsStyle>(Collection("ObjectDefaults").GetStyleByName(defaults));
        // An unknown name gives an empty list, so a comparison with ElementsAre fails with a
        // readable message instead of a crash.
        if (!style)
            return {};
        const KUxObjectDefaultsStyleEntry& entry = style->GetData().entries.front();
        return {entry.objectStyle.name, entry.layer.name};
    }
    // The number of finished transactions. Tests compare it before and after an action to see how
    // many undo steps the action made.
    size_t Steps() const { return TQuTxnMgr::GetDoneTxns(&drawing->GetTQuDb()).size(); }

    // In the list with that id.
    static void ClickCell(CWnd& page, UINT list, int row, int column)
    {
        auto& control = dynamic_cast<ZOxListCtrl&>(*page.GetDlgItem(list));
        Click(control, control.GetCellRect(row, column).CenterPoint());
    }
    // Gives the number of rows when the name isn't there, so a result equal to the item count
    // means "not shown".
    static int FindRow(CWnd& page, const wchar_t* name)
    {
        auto& list = dynamic_cast<ZOxListCtrl&>(*page.GetDlgItem(IDC_OBJECT_DEFAULTS_LIST));
        int row = 0;
        while (row < list.GetItemCount() && list.GetItemText(row, QVxObjectDefaultsListCtrl::Name) != name)
            ++row;
        return row;
    }
    // Chooses a value for the entry for notes by way of the combo box that the list opens over a
    // cell. An ASSERT leaves this helper but not the test that called it.
    static void Pick(CWnd& page, int column, const wchar_t* name)
    {
        const int row = FindRow(page, L"Notes");
        ClickCell(page, IDC_OBJECT_DEFAULTS_LIST, row, column);
        auto* picker =
            dynamic_cast<CComboBox*>(page.GetDlgItem(IDC_OBJECT_DEFAULTS_LIST)->GetDlgItem(IDC_OBJECT_DEFAULTS_PICKER));
        // A click on a row that isn't active may just activate it, and a second one opens the
        // picker. The picker is looked up again because it may not have existed before.
        if (!picker || !picker->IsWindowVisible()) { // the row wasn't the active one yet
            ClickCell(page, IDC_OBJECT_DEFAULTS_LIST, row, column);
            picker = dynamic_cast<CComboBox*>(
                page.GetDlgItem(IDC_OBJECT_DEFAULTS_LIST)->GetDlgItem(IDC_OBJECT_DEFAULTS_PICKER));
        }
        ASSERT_TRUE(picker);
        // The search starts at the top with -1. A negative result means that no item begins with
        // the name.
        ASSERT_GE(picker->SelectString(-1, name), 0);
    }
    static CWnd& PageOf(CWnd& dialog, UINT control) // in the sheet inside the dialog
    {
        // Looks exactly two levels down, at the children of each child of the dialog, and takes
        // the first window that owns the control. The caller needn't know which sheet or page that
        // is.
        for (CWnd* sheet = dialog.GetWindow(GW_CHILD); sheet; sheet = sheet->GetWindow(GW_HWNDNEXT))
            for (CWnd* page = sheet->GetWindow(GW_CHILD); page; page = page->GetWindow(GW_HWNDNEXT))
                if (page->GetDlgItem(control))
                    return *page;
        // A reference can't say "none", and a test couldn't go on without its page.
        throw std::runtime_error("the dialog has no such page");
    }
    static void Push(CWnd& dialog, UINT button) { Click(*dialog.GetDlgItem(button), {5, 5}); }

    // Members are made in this order and destroyed in reverse: the library is there before the
    // document is created and stays until the other members are gone. The standard utility comes
    // last because it needs the drawing.
    const LoadedLibrary library;
    ZOxSceneDoc* drawing = app.NewDocument(QOxDocument::DrawingDocument);
    ZExStandardUtil standardUtil{*drawing};
};

TEST_F(StyleEditors, CancelDropsWhatWasNotApplied)
{
    // Has to exist before DoModal, which doesn't return until the dialog has closed.
    const ModalActions actions({[&](CWnd& dialog) {
        CWnd& page = PageOf(dialog, IDC_LAYERS_LIST);
        auto& list = dynamic_cast<QVxLayersListCtrl&>(*page.GetDlgItem(IDC_LAYERS_LIST));
        list.AddLayer();
        Type(L"Axes");
        // The name is still being typed at this point, without an Enter, so Apply has to take over
        // the open edit as well.
        Push(dialog, IDC_EDITORS_APPLY);
        EXPECT_TRUE(Collection("Layers").GetStyleByName(L"Axes"));
        list.AddLayer();
        Type(L"Sections");
        Push(dialog, IDC_EDITORS_APPLY);
        EXPECT_TRUE(Collection("Layers").GetStyleByName(L"Sections")) << "Apply works more than once";
        list.AddLayer();
        Type(L"Texts");
        Push(dialog, IDCANCEL);
    }});
    const size_t before = Steps();
    EXPECT_EQ(QVxEditLayersDlg(drawing).DoModal(), IDCANCEL);
    // Visible and Hidden from the fixture plus the applied Axes and Sections; Texts went with
    // Cancel.
    EXPECT_EQ(Collection("Layers").GetStylesCount(StylesOfDocument), 4u);
    // One step for each Apply and none for Cancel.
    EXPECT_EQ(Steps(), before + 2);
}

TEST_F(StyleEditors, EnterAndEscEndTheDialogFromEveryControl)
{
    // Takes the dialog as a temporary, so each key is tried on a fresh one, and returns what
    // DoModal says about how it ended.
    const auto end = [](QVxRequestsDlg&& dialog, UINT control, int key) {
        const ModalActions actions({[&](CWnd& window) {
            PageOf(window, control).GetDlgItem(control)->SetFocus();
            Press({key});
        }});
        return dialog.DoModal();
    };
    for (const UINT control : {IDC_LAYERS_LIST, IDC_LAYERS_ADD_TO_STANDARD}) {
        EXPECT_EQ(end(QVxEditLayersDlg(drawing), control, VK_RETURN), IDOK);
        EXPECT_EQ(end(QVxEditLayersDlg(drawing), control, VK_ESCAPE), IDCANCEL);
    }
    // A list and a text field are controls that could keep Enter or Esc for themselves, so both
    // are tried.
    for (const UINT control : {IDC_OBJECT_DEFAULTS_LIST, IDC_OBJECT_DEFAULTS_DESCRIPTION}) {
        EXPECT_EQ(end(QVxObjectDefaultsDlg(drawing), control, VK_RETURN), IDOK);
        EXPECT_EQ(end(QVxObjectDefaultsDlg(drawing), control, VK_ESCAPE), IDCANCEL);
    }
}

TEST_F(StyleEditors, PicksOfAllCategoriesAreOneStep)
{
    const ModalActions actions({[&](CWnd& dialog) {
        CWnd& page = PageOf(dialog, IDC_OBJECT_DEFAULTS_LIST);
        auto& categories = dynamic_cast<CComboBox&>(*page.GetDlgItem(IDC_OBJECT_DEFAULTS_CATEGORY));
        const auto show = [&](int index) {
            categories.SetCurSel(index);
            // SetCurSel sends no notification, so the page wouldn't hear of the new category
            // without this message.
            page.SendMessage(WM_COMMAND, MAKEWPARAM(IDC_OBJECT_DEFAULTS_CATEGORY, CBN_SELENDOK),
                             LPARAM(categories.m_hWnd));
        };
        show(1);
        Pick(page, QVxObjectDefaultsListCtrl::ObjectStyle, L"Title");
        show(2);
        // FindRow gives the row count for a missing name: with Balloons alone in the list that is
        // 1.
        EXPECT_EQ(FindRow(page, L"Notes"), 1) << "only the other entry is shown";
        show(0);
        auto& list = dynamic_cast<CListCtrl&>(*page.GetDlgItem(IDC_OBJECT_DEFAULTS_LIST));
        // The pick made under the first category has to survive two changes of the category,
        // although nothing is saved yet.
        EXPECT_EQ(list.GetItemText(FindRow(page, L"Notes"), QVxObjectDefaultsListCtrl::ObjectStyle), L"Title");
        Pick(page, QVxObjectDefaultsListCtrl::Layer, L"Hidden");
        Push(dialog, IDOK);
    }});
    const size_t before = Steps();
    EXPECT_EQ(QVxObjectDefaultsDlg(drawing).DoModal(), IDOK);
    EXPECT_THAT(Notes(), ElementsAre(L"Title", L"Hidden"));
    EXPECT_EQ(Steps(), before + 1);
    // A single undo takes back both picks, the text style and the layer.
    drawing->Undo();
    EXPECT_THAT(Notes(), ElementsAre(L"Note", L"Visible"));
}

// The same page in a bare sheet on the main frame, without a dialog around it. Here the caller
// does what the dialog would: it sets the style, asks for changes and sends requests.
class ObjectDefaultsSheet : public StyleEditors
{
protected:
    ObjectDefaultsSheet()
    {
        sheet.Create(frame, WS_CHILD | WS_VISIBLE);
        sheet.MoveWindow({0, 0, 600, 400});
        sheet.BringWindowToTop();
        sheet.SetStyle(Collection("ObjectDefaults").GetStyleByName(L"Metric"));
        PumpMessages();
    }
    // The window goes while the sheet object, the drawing and the library still exist.
    ~ObjectDefaultsSheet() override { sheet.DestroyWindow(); }

    CWnd& Page() { return *sheet.GetActivePage(); }

    QVxObjectDefaultsSheet sheet{drawing};
};

TEST_F(ObjectDefaultsSheet, RenamingSavesTheEditsWithIt)
{
    EXPECT_FALSE(sheet.IsDirty());
    Pick(Page(), QVxObjectDefaultsListCtrl::ObjectStyle, L"Title");
    Page().SetDlgItemText(IDC_OBJECT_DEFAULTS_DESCRIPTION, L"For plans");
    EXPECT_TRUE(sheet.IsDirty());
    // Made from the style before the request, with just the kind and the new name filled in. The
    // edits themselves stay in the sheet, and DoRequest has to fetch them from there.
    Data data(sheet.GetStyle());
    data.m_kind = Data::Rename;
    data.m_name = L"Plans";
    const size_t before = Steps();
    ASSERT_TRUE(sheet.DoRequest(drawing, data).IsOk());
    // Style, description and name change in one transaction, so one undo would take back the lot.
    EXPECT_EQ(Steps(), before + 1);
    EXPECT_EQ(data.m_style->GetStyleName(), L"Plans");
    EXPECT_EQ(data.m_style->GetStyleDescription(), L"For plans");
    EXPECT_THAT(Notes(L"Plans"), ElementsAre(L"Title", L"Visible"));
    EXPECT_FALSE(sheet.IsDirty());
}

TEST_F(ObjectDefaultsSheet, DiscardShowsTheStyleAsItIs)
{
    Pick(Page(), QVxObjectDefaultsListCtrl::Layer, L"Hidden");
    EXPECT_TRUE(sheet.IsDirty());
    sheet.DiscardChanges();
    EXPECT_FALSE(sheet.IsDirty());
    auto& list = dynamic_cast<CListCtrl&>(*Page().GetDlgItem(IDC_OBJECT_DEFAULTS_LIST));
    // Both sides are checked: the list shows the old layer again, and the style in the drawing
    // wasn't touched.
    EXPECT_EQ(list.GetItemText(FindRow(Page(), L"Notes"), QVxObjectDefaultsListCtrl::Layer), L"Visible");
    EXPECT_THAT(Notes(), ElementsAre(L"Note", L"Visible"));
}

TEST_F(ObjectDefaultsSheet, NewOnesAreCopies)
{
    const TQuRef<ZOxStyle> metric = sheet.GetStyle();
    const TQuRef<ZOxStyle> made =
        sheet.CreateNewStyle(drawing, metric, L"Plans", ZExStandardManager::GetCurrentStandardStyle(*drawing));
    ASSERT_TRUE(made);
    EXPECT_THAT(Notes(L"Plans"), ElementsAre(L"Note", L"Visible"));
    EXPECT_EQ(ZExStandardManager::GetCurrentStandardStyle(*drawing)->GetStyleList("ObjectDefaults").size(), 1u);
    // The refusal asks a question, so the answer has to lie ready before the call.
    GiveAnswer(L"OK");
    // "plans" collides with "Plans", so upper and lower case don't make names different.
    EXPECT_FALSE(sheet.CreateNewStyle(drawing, metric, L"plans", {})) << "the name is taken";
}

TEST_F(ObjectDefaultsSheet, TellsOfStylesForOtherObjects)
{
    // The object style of this entry links to a layer, where the fixture's entries link to a text
    // style.
    const auto defaults =
        Add<KUxObjectDefaultsStyle>(L"Odd", {{{L"Notes", "Notes", 2, {"Layers", L"Hidden"}, {"Layers", L"Visible"}}}});
    // Drops questions from earlier steps, so that the count below covers SetStyle alone.
    TakeQuestions();
    GiveAnswer(L"OK");
    sheet.SetStyle(defaults);
    const std::vector<Question> questions = TakeQuestions();
    ASSERT_EQ(questions.size(), 1u);
    EXPECT_NE(questions.front().text.find(L"\"Hidden\""), std::wstring::npos);
}

} // namespace
