/*
 * Runs the file prompt that also asks for a start cell and a kind of link, once with a prepared
 * answer and otherwise with real keys. Actions are handed over before DoModal, since that call
 * returns only when the prompt closes; each action serves one prompt and has to close it with
 * Enter or Esc. The options sit in a child window of the prompt and are shown or hidden by the
 * file's name and by the chosen type of files.
 */
#include "Control/ValueEntry/LinkParamFileOpenDlg.h"
#include "Control/ValueEntry/Resources.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "Windows/Controls/ListBox.h"
#include "Workbench.h"
#include "ZOUI/Resources.h"

namespace {

class LinkPrompt : public Workbench
{
protected:
    // What the options show after each action of the user, who then leaves the prompt with Esc.
    static bool HasOptions(CWnd& window)
    {
        // The start cell stands for all options; a missing field counts like a hidden one.
        const HWND cell = FindControl(window, IDC_LINK_START_CELL);
        return cell && ::IsWindowVisible(cell);
    }
    static HWND FindControl(CWnd& window, int id)
    {
        // GetDlgItem finds direct children only, so each child window is asked in turn.
        for (CWnd* child = window.GetWindow(GW_CHILD); child; child = child->GetWindow(GW_HWNDNEXT))
            if (const HWND control = ::GetDlgItem(child->m_hWnd, id))
                return control;
        return nullptr;
    }
    static void EnterName(CWnd& window, const wchar_t* name) { window.SetDlgItemText(IDC_FILE_NAME, name); }

    LoadedLibrary library;
};

TEST_F(LinkPrompt, TakesStartCellAndKindOfLink)
{
    LinkParamFileOpenDlg prompt;
    // The path comes first, then values by control id. Switching 3442 on makes GetLinkOption
    // false.
    GiveAnswer(L"/sizes.xlsx\n3444=B2\n3442=on");
    EXPECT_EQ(prompt.DoModal(), IDOK);
    EXPECT_EQ(prompt.GetPathName(), L"/sizes.xlsx");
    EXPECT_EQ(prompt.GetStartCell(), L"B2");
    EXPECT_FALSE(prompt.GetLinkOption());

    // The next time both are as at first. Tab and Enter go through the whole prompt.
    const ModalActions actions({[](CWnd& window) {
        EnterName(window, L"/other.xls");
        window.GetDlgItem(IDCANCEL)->SetFocus();
        Press({VK_TAB, VK_TAB});
        EXPECT_EQ(::GetFocus(), FindControl(window, IDC_LINK_START_CELL));
        Type(L"C4");
        Press({VK_RETURN});
    }});
    EXPECT_EQ(prompt.DoModal(), IDOK);
    EXPECT_EQ(prompt.GetPathName(), L"/other.xls");
    EXPECT_EQ(prompt.GetStartCell(), L"C4");
    EXPECT_TRUE(prompt.GetLinkOption());
}

TEST_F(LinkPrompt, OffersOptionsForWorkbooksOnly)
{
    const ModalActions actions({
        [](CWnd& window) {
            EXPECT_TRUE(HasOptions(window));
            EnterName(window, L"plate.qpk");
            EXPECT_FALSE(HasOptions(window));
            EnterName(window, L"notes.txt"); // tells nothing
            EXPECT_FALSE(HasOptions(window));
            EnterName(window, L"SIZES.XLSX");
            EXPECT_TRUE(HasOptions(window));
            window.GetDlgItem(IDC_FILE_TYPES)->SetFocus();
            // The name still ends in XLSX, but the newly chosen type decides.
            Press({VK_DOWN});
            EXPECT_FALSE(HasOptions(window));
            Press({VK_ESCAPE});
        },
        [](CWnd& window) { // the type of files is remembered
            EXPECT_EQ(window.SendDlgItemMessage(IDC_FILE_TYPES, CB_GETCURSEL), 1);
            EXPECT_FALSE(HasOptions(window));
            Press({VK_ESCAPE});
        },
    });
    // A new prompt each time, so the type is remembered outside the object.
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(LinkParamFileOpenDlg().DoModal(), IDCANCEL);
}

} // namespace
