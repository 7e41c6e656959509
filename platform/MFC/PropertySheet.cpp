/*
 * Runs a window that shows one of several dialog pages at a time under a row of tabs, modal with
 * OK, Cancel and Apply or modeless without them. A page gets its window when it is first
 * activated, so loops over the pages test m_hWnd to find those that take part. Tabs, keys, removal
 * and failed applying all meet in SetActivePage, which moves m_active after the new page has
 * agreed. Apply lets the active page store its values before the pages are applied, and EndDialog
 * then ends the modal loop or the window.
 */
#include "MFC/PropertySheet.h"

#include "MFC/App.h"
#include "MFC/ExtensionModule.h"
#include "MFC/Resources.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/DialogWindow.h"
#include "Windows/Input.h"
#include "Windows/ModalInput.h"

#include <algorithm>

IMPLEMENT_DYNCREATE(CPropertyPage, CDialog)
IMPLEMENT_DYNAMIC(CPropertySheet, CWnd)

// --- Pages ---------------------------------------------------------------------------------------------------------

void CPropertyPage::SetModified(BOOL changed)
{
    // The mark is kept even without a sheet or window; the button follows as soon as both exist
    // and it is updated.
    m_isModified = changed;
    if (m_sheet)
        m_sheet->UpdateApplyButton();
}

LRESULT CPropertyPage::QuerySiblings(WPARAM wParam, LPARAM lParam)
{
    // The conditional yields a copy of the list, or an empty one without a sheet, so a page that
    // answers by adding or removing pages doesn't disturb the loop. Pages without a window can't
    // be asked.
    for (const CPropertyPage* page : m_sheet ? m_sheet->m_pages : std::vector<CPropertyPage*>())
        if (page != this && page->m_hWnd)
            if (const LRESULT answer = page->SendMessage(PSM_QUERYSIBLINGS, wParam, lParam))
                return answer;
    return 0;
}

BOOL CPropertyPage::OnSetActive()
{
    // FALSE moves the values from the members to the controls, so a page shows the current members
    // each time it comes to the front.
    return UpdateData(FALSE);
}

BOOL CPropertyPage::OnKillActive()
{
    // TRUE moves the values from the controls to the members and fails when one doesn't pass
    // validation, which keeps the page in front.
    return UpdateData(TRUE);
}

BOOL CPropertyPage::OnApply()
{
    // By now OnKillActive has stored the active page's values, so an override of OnOK can work
    // with the members.
    OnOK();
    return TRUE;
}

void CPropertyPage::OnReset()
{
    OnCancel();
}

// Reads the template anew on each call and puts the page's own caption into that copy. The result
// is empty when there is no such dialog; the module is set in either case, for CreatePage to pass
// on.
std::optional<DialogTemplate> CPropertyPage::FindTemplate(HMODULE* module) const
{
    *module = AfxFindResourceHandle(m_templateId, RT_DIALOG);
    auto dialog = FindDialogTemplate(*module, m_templateId);
    if (dialog && m_captionId) {
        CString caption;
        caption.LoadString(m_captionId);
        dialog->caption = caption;
    }
    return dialog;
}

// --- The sheet -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(CPropertySheet, CWnd)
ON_MESSAGE(WM_INITDIALOG, HandleInitDialog)
ON_MESSAGE(PSM_GETTABCONTROL, OnGetTabControl)
ON_MESSAGE(PSM_GETCURRENTPAGEHWND, OnGetCurrentPage)
ON_COMMAND(IDOK, OnOK)
ON_COMMAND(IDCANCEL, OnCancel)
ON_COMMAND(ID_APPLY_NOW, OnApplyNow)
ON_NOTIFY(TCN_SELCHANGING, AFX_IDC_TAB_CONTROL, OnSelectionChanging)
ON_NOTIFY(TCN_SELCHANGE, AFX_IDC_TAB_CONTROL, OnSelectionChange)
END_MESSAGE_MAP()

CPropertySheet::CPropertySheet(UINT captionId, CWnd* parent, UINT firstPage)
    : m_parent(parent), m_first(static_cast<int>(firstPage))
{
    m_caption.LoadString(captionId);
}

CPropertySheet::CPropertySheet(const CString& caption, CWnd* parent, UINT firstPage)
    : m_caption(caption), m_parent(parent), m_first(static_cast<int>(firstPage))
{
}

void CPropertySheet::AddPage(CPropertyPage* page)
{
    // The page must outlive its place in the sheet, which keeps a plain pointer and never deletes
    // it.
    page->m_sheet = this;
    m_pages.push_back(page);
    // Without a window the list is enough, as CreateSheet makes a tab for each page in it.
    if (!m_hWnd)
        return;
    HMODULE module = nullptr;
    m_tabs.InsertItem(m_tabs.GetItemCount(), page->FindTemplate(&module).value_or(DialogTemplate()).caption);
}

void CPropertySheet::RemovePage(int index)
{
    // at() throws for a bad index before anything has changed. That includes the -1 of
    // GetPageIndex for a page that isn't here.
    CPropertyPage* const page = m_pages.at(index);
    m_pages.erase(m_pages.begin() + index);
    page->m_sheet = nullptr;
    if (!m_hWnd)
        return;
    page->DestroyWindow();
    m_tabs.DeleteItem(index);
    // The pages behind the removed one move up: with page 3 active, removing page 1 makes it page
    // 2.
    if (index < m_active) {
        --m_active;
    } else if (index == m_active) {
        // With -1 SetActivePage neither asks the removed page for its consent nor takes the same
        // index for the page already shown. Removing the last of three active pages gives min(2,
        // 1) = 1; when no page is left, -1 is refused and stays.
        m_active = -1;
        SetActivePage(std::min(index, GetPageCount() - 1));
    }
}

int CPropertySheet::GetPageIndex(const CPropertyPage* page) const
{
    const auto found = std::ranges::find(m_pages, page);
    return found == m_pages.end() ? -1 : static_cast<int>(found - m_pages.begin());
}

CPropertyPage* CPropertySheet::GetActivePage() const
{
    // Before there is a window, the page that will be shown first counts as the active one.
    const int index = m_hWnd ? m_active : m_first;
    return index >= 0 && index < GetPageCount() ? m_pages[index] : nullptr;
}

BOOL CPropertySheet::SetActivePage(int index)
{
    if (index < 0 || index >= GetPageCount())
        return FALSE;
    // Just remembers the choice; OnInitDialog activates it when the window is made.
    if (!m_hWnd) {
        m_first = index;
        return TRUE;
    }
    if (index == m_active)
        return TRUE;
    CPropertyPage* const old = GetActivePage();
    CPropertyPage* const page = m_pages[index];
    // The old page has to agree before the new one is created or told anything. If either refuses,
    // m_active and the visible page stay as they were.
    if (old && !old->OnKillActive())
        return FALSE;
    if ((!page->m_hWnd && !CreatePage(page)) || !page->OnSetActive())
        return FALSE;
    m_active = index;
    // Setting the selection by message sends no TCN_SELCHANGE, so this doesn't come back through
    // OnSelectionChange.
    m_tabs.SetCurSel(index);
    const CRect rect = PageRect();
    page->SetWindowPos(&wndTop, rect.left, rect.top, rect.Width(), rect.Height(), SWP_SHOWWINDOW);
    // The focus moves after the new page is visible and before the old one is hidden, or it would
    // stay in a hidden window. Focus on the tabs or buttons is left alone.
    if (old && old->IsChild(GetFocus()))
        page->SetFocus();
    if (old)
        old->ShowWindow(SW_HIDE);
    return TRUE;
}

BOOL CPropertySheet::CreatePage(CPropertyPage* page)
{
    HMODULE module = nullptr;
    auto dialog = page->FindTemplate(&module);
    if (!dialog)
        return FALSE;
    // Whatever frame or popup style the template has is dropped, since the page lies inside the
    // sheet; just WS_DISABLED is kept. DS_CONTROL lets Tab pass between the page's controls and
    // the sheet's. WS_VISIBLE is missing because SetActivePage shows the page once it is in place.
    dialog->style = WS_CHILD | DS_CONTROL | DS_SETFONT | (dialog->style & WS_DISABLED);
    dialog->caption.clear();
    return page->CreateIndirect(*dialog, this, module);
}

// --- Making --------------------------------------------------------------------------------------------------------

intptr_t CPropertySheet::DoModal()
{
    CWnd* const parent = m_parent ? m_parent : AfxGetMainWnd();
    m_hasButtons = true;
    m_result.reset();
    try {
        // Lives until the end of the try block, so it is gone before either DestroyWindow below.
        const ModalInput modal;
        if (!CreateSheet(parent, WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME, 0))
            m_result = -1;
        // A result that is there already, such as -1 for a window that couldn't be made, skips the
        // loop.
        if (!m_result) {
            ShowWindow(SW_SHOW);
            // Starts the user at the first tab stop of the page instead of at the tabs.
            if (const CPropertyPage* page = GetActivePage())
                FocusDialogControl(::GetNextDlgTabItem(page->m_hWnd, nullptr, FALSE));
            m_result = RunModalLoop();
        }
    } catch (...) {
        // The object may be reused or go away after the exception, so the window must not remain.
        DestroyWindow();
        throw;
    }
    DestroyWindow();
    return *m_result;
}

BOOL CPropertySheet::Create(CWnd* parent, DWORD style, DWORD exStyle)
{
    m_hasButtons = false;
    // All bits set stands for the default style, which has WS_VISIBLE and so shows the sheet at
    // once.
    if (style == ~0u)
        style = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME | WS_VISIBLE;
    if (!CreateSheet(parent, style, exStyle))
        return FALSE;
    if (style & WS_VISIBLE)
        ShowWindow(SW_SHOW);
    return TRUE;
}

BOOL CPropertySheet::CreateSheet(CWnd* parent, DWORD style, DWORD exStyle)
{
    DialogTemplate dialog;
    dialog.caption = m_caption;
    dialog.style = style;
    dialog.exStyle = exStyle;
    const DWORD tabStyle = WS_VISIBLE | WS_TABSTOP | TCS_MULTILINE;
    dialog.controls.push_back({WC_TABCONTROL, {}, AFX_IDC_TAB_CONTROL, tabStyle});
    if (m_hasButtons) {
        const auto addButton = [&](UINT textId, int id, DWORD buttonStyle) {
            CString text;
            text.LoadString(textId);
            dialog.controls.push_back({WC_BUTTON, text, UINT(id), WS_VISIBLE | WS_TABSTOP | buttonStyle});
        };
        addButton(IDS_OK, IDOK, BS_DEFPUSHBUTTON);
        addButton(IDS_CANCEL, IDCANCEL, BS_PUSHBUTTON);
        addButton(IDS_APPLY, ID_APPLY_NOW, BS_PUSHBUTTON | WS_DISABLED);
    }
    // No page is shown in the new window. An index left from an earlier one would make
    // SetActivePage return early without showing anything.
    m_active = -1;
    if (!CreateDialogWindow(dialog, nullptr, parent->GetSafeHwnd(), [this](HWND window) { SubclassWindow(window); }))
        return FALSE;
    m_tabs.SubclassDlgItem(AFX_IDC_TAB_CONTROL, this);
    HMODULE module = nullptr;
    for (int i = 0; i < GetPageCount(); ++i)
        m_tabs.InsertItem(i, m_pages[i]->FindTemplate(&module).value_or(DialogTemplate()).caption);
    Arrange();
    if (!(style & WS_CHILD))
        CenterWindow();
    // Comes last because the first page is placed by the tab control's final position and size.
    SendMessage(WM_INITDIALOG);
    // Handling WM_INITDIALOG may have destroyed the window again.
    return m_hWnd != nullptr;
}

// The sheet is as large as its largest page needs it.
void CPropertySheet::Arrange()
{
    // Starts empty, which the union below ignores. Sizes are in dialog units until MapDialogRect
    // turns them into pixels with the font of the sheet.
    CRect largest;
    HMODULE module = nullptr;
    for (const CPropertyPage* page : m_pages)
        if (const auto dialog = page->FindTemplate(&module))
            largest = largest | CRect(0, 0, dialog->cx, dialog->cy);
    CRect button(0, 0, 50, 14), margin(0, 0, 5, 5), gap(0, 0, 4, 4);
    for (CRect* rect : {&largest, &button, &margin, &gap})
        ::MapDialogRect(m_hWnd, *rect);
    // Three buttons and two gaps must fit: 3 * 50 + 2 * 4 = 158 dialog units, so a narrower page
    // is widened.
    if (m_hasButtons)
        largest.right = std::max(largest.right, 3 * button.right + 2 * gap.right);

    // The tabs may need several rows in this width, so their height comes second.
    CRect tabs(CPoint(margin.right, margin.bottom), largest.Size());
    m_tabs.MoveWindow(tabs);
    CRect page = largest;
    // TRUE goes from the area for the page to the whole control around it, including the rows of
    // tabs. The move before has given the control the width that decides how many rows there are.
    m_tabs.AdjustRect(TRUE, page);
    tabs = CRect(tabs.TopLeft(), page.Size());
    m_tabs.MoveWindow(tabs);

    CRect client(0, 0, tabs.right + margin.right, tabs.bottom + margin.bottom);
    if (m_hasButtons) {
        // Places the buttons from right to left, so that they read OK, Cancel, Apply, with Apply
        // flush with the tabs' right edge.
        int right = tabs.right;
        for (const int id : {ID_APPLY_NOW, int(IDCANCEL), int(IDOK)}) {
            GetDlgItem(id)->MoveWindow(right - button.right, client.bottom, button.right, button.bottom);
            right -= button.right + gap.right;
        }
        client.bottom += button.bottom + margin.bottom;
    }
    // Up to here the size is that of the client area; this adds the frame and caption.
    AdjustWindowRectEx(client, GetStyle(), FALSE, GetExStyle());
    SetWindowPos(nullptr, 0, 0, client.Width(), client.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

CRect CPropertySheet::PageRect() const
{
    CRect rect;
    // The control's screen rectangle becomes one in the sheet's client area, and FALSE then takes
    // off the tabs and borders, which leaves the space for the page.
    m_tabs.GetWindowRect(rect);
    ScreenToClient(rect);
    m_tabs.AdjustRect(FALSE, rect);
    return rect;
}

LRESULT CPropertySheet::HandleInitDialog(WPARAM, LPARAM)
{
    return OnInitDialog();
}

BOOL CPropertySheet::OnInitDialog()
{
    return SetActivePage(m_first);
}

// --- Behaviour -----------------------------------------------------------------------------------------------------

void CPropertySheet::SetTitle(const CString& title)
{
    m_caption = title;
    if (m_hWnd)
        SetWindowText(title);
}

void CPropertySheet::EndDialog(int result)
{
    // The result is stored first, so that it is there even if no modal loop is running. In a modal
    // loop the window stays until DoModal destroys it.
    m_result = result;
    if (ContinueModal())
        EndModalLoop(result);
    else
        DestroyWindow();
}

void CPropertySheet::PressButton(int button)
{
    if (button == PSBTN_OK)
        OnOK();
    else if (button == PSBTN_CANCEL)
        OnCancel();
    else if (button == PSBTN_APPLYNOW)
        OnApplyNow();
}

// Pages that were never shown have nothing to apply.
bool CPropertySheet::ApplyPages()
{
    // Stops at the first refusal and brings that page to the front. Pages before it have been
    // applied by then and keep their marks, as Apply clears them after full success.
    for (CPropertyPage* page : m_pages)
        if (page->m_hWnd && !page->OnApply()) {
            SetActivePage(page);
            return false;
        }
    return true;
}

bool CPropertySheet::Apply()
{
    // The active page is the one whose controls may hold values not yet stored; the others stored
    // theirs when they were left.
    CPropertyPage* const active = GetActivePage();
    if ((active && !active->OnKillActive()) || !ApplyPages())
        return false;
    for (CPropertyPage* page : m_pages)
        page->m_isModified = false;
    UpdateApplyButton();
    return true;
}

void CPropertySheet::UpdateApplyButton()
{
    // A sheet without buttons finds no control here, so pages can call SetModified in either kind.
    if (CWnd* const apply = m_hWnd ? GetDlgItem(ID_APPLY_NOW) : nullptr)
        apply->EnableWindow(std::ranges::any_of(m_pages, &CPropertyPage::m_isModified));
}

void CPropertySheet::OnOK()
{
    if (Apply())
        EndDialog(IDOK);
}

void CPropertySheet::OnCancel()
{
    // All pages are asked before any is reset, so a late refusal doesn't leave some of them
    // already cancelled.
    for (CPropertyPage* page : m_pages)
        if (page->m_hWnd && !page->OnQueryCancel())
            return;
    for (CPropertyPage* page : m_pages)
        if (page->m_hWnd)
            page->OnReset();
    EndDialog(IDCANCEL);
}

void CPropertySheet::OnApplyNow()
{
    // Apply has put the active page through OnKillActive though it stays in front, so it is
    // activated again. It is looked up afresh, as applying may have changed it.
    if (Apply() && GetActivePage())
        GetActivePage()->OnSetActive();
}

void CPropertySheet::OnSelectionChanging(NMHDR*, LRESULT* result)
{
    // A result other than 0 makes the tab control keep its present tab.
    CPropertyPage* const active = GetActivePage();
    *result = active && !active->OnKillActive();
}

void CPropertySheet::OnSelectionChange(NMHDR*, LRESULT* result)
{
    *result = 0;
    // Without an active page SetActivePage doesn't call OnKillActive a second time. It then can't
    // hide the old page either, which is why that is done here.
    const int old = std::exchange(m_active, -1); // it has agreed already
    if (SetActivePage(m_tabs.GetCurSel())) {
        if (old >= 0)
            m_pages[old]->ShowWindow(SW_HIDE);
        return;
    }
    // The new page refused or couldn't be made, so the index and the tab, which has already
    // changed, go back to the old page.
    m_active = old;
    m_tabs.SetCurSel(old);
}

LRESULT CPropertySheet::OnGetCurrentPage(WPARAM, LPARAM)
{
    return LRESULT(GetActivePage()->GetSafeHwnd());
}

// Ctrl+Tab leads to the next page, with Shift to the one before.
bool CPropertySheet::TurnPage(const MSG& message)
{
    // GetKeyState is negative while a key is down.
    if (message.message != WM_KEYDOWN || message.wParam != VK_TAB || GetKeyState(VK_CONTROL) >= 0 || m_pages.empty())
        return false;
    // Going back is a step of count - 1, which keeps the remainder from being negative: from page
    // 0 of 3, (0 + 2) % 3 = 2.
    const int step = GetKeyState(VK_SHIFT) < 0 ? GetPageCount() - 1 : 1;
    SetActivePage((m_active + step) % GetPageCount());
    // The key is used up even if a page refuses the change.
    return true;
}

// Inside a dialog Enter and Esc are meant for that one's buttons, and Tab leaves the sheet.
BOOL CPropertySheet::PreTranslateMessage(MSG* message)
{
    if (TurnPage(*message))
        return TRUE;
    // A child sheet leaves dialog keys to the window around it.
    return CWnd::PreTranslateMessage(message) || (!(GetStyle() & WS_CHILD) && PreTranslateInput(message));
}

BOOL CPropertySheet::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    if (CWnd::OnCmdMsg(id, code, extra, info))
        return TRUE;
    CWnd* const owner = GetParent();
    // Commands below 0x8000, such as IDOK or ID_APPLY_NOW, end here, so that the owner doesn't
    // take the sheet's buttons for its own.
    return id >= 0x8000 && owner && owner->OnCmdMsg(id, code, extra, info);
}
