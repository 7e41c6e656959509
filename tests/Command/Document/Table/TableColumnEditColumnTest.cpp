// The dialog for a column of a drawing's table.
#include "Command/Document/Table/TableColumnEditColumn.h"
#include "Command/Document/Table/Resources.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "Workbench.h"

namespace {

class TableColumnDialog : public Workbench
{
protected:
    intptr_t Ask(const ModalActions::Action& action, int key)
    {
        const ModalActions actions({[&](CWnd& window) {
            action(window);
            Press({key});
        }});
        return dialog.DoModal();
    }
    static std::vector<int> GetChecked(CWnd& window)
    {
        std::vector<int> checked;
        for (const int id : {IDC_COLUMN_NAME_LEFT, IDC_COLUMN_NAME_CENTER, IDC_COLUMN_NAME_RIGHT, //
                             IDC_COLUMN_DATA_LEFT, IDC_COLUMN_DATA_CENTER, IDC_COLUMN_DATA_RIGHT})
            if (window.IsDlgButtonChecked(id))
                checked.push_back(id);
        return checked;
    }
    static void ClickOn(CWnd& window, int id) { Click(*window.GetDlgItem(id), {5, 5}); }

    LoadedLibrary library;
    const ZExTableColumnDef column{L"QTY", L"Count", ZExTableColumnDef::Left, ZExTableColumnDef::Right};
    ZExTableColumnEditColumn dialog{&column, frame};
};

TEST_F(TableColumnDialog, AnswersWhatTheUserHasChosen)
{
    EXPECT_EQ(Ask(
                  [&](CWnd& window) {
                      CString text;
                      window.GetDlgItemText(IDC_COLUMN_DEFAULT_HEADING, text);
                      EXPECT_EQ(text, L"QTY");
                      EXPECT_EQ(GetChecked(window), (std::vector<int>{IDC_COLUMN_NAME_LEFT, IDC_COLUMN_DATA_RIGHT}));
                      Press({VK_DELETE, VK_DELETE, VK_DELETE, VK_DELETE, VK_DELETE}); // the focus is in the heading
                      Type(L"Pieces");
                      ClickOn(window, IDC_COLUMN_NAME_RIGHT);
                      ClickOn(window, IDC_COLUMN_NAME_RIGHT);
                      ClickOn(window, IDC_COLUMN_DATA_CENTER);
                      EXPECT_EQ(GetChecked(window), (std::vector<int>{IDC_COLUMN_NAME_RIGHT, IDC_COLUMN_DATA_CENTER}));
                  },
                  VK_RETURN),
              IDOK);
    EXPECT_EQ(dialog.GetHeading(), L"Pieces");
    EXPECT_EQ(dialog.GetNameAlign(), ZExTableColumnDef::Right);
    EXPECT_EQ(dialog.GetDataAlign(), ZExTableColumnDef::Center);
}

TEST_F(TableColumnDialog, HasNoHeadingAfterCancel)
{
    EXPECT_EQ(Ask([&](CWnd&) { Type(L"Pieces"); }, VK_ESCAPE), IDCANCEL);
    EXPECT_EQ(dialog.GetHeading(), L"");
    EXPECT_EQ(dialog.GetNameAlign(), ZExTableColumnDef::Left);
}

} // namespace
