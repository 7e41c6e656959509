/*
 * Folds and unfolds a property sheet whose pages have a divider, below which controls can be
 * hidden. The sheet measures itself once at full size and derives both heights from that. A page's
 * button calls the sheet, which resizes the windows, moves its own buttons and treats the controls
 * of all pages; the page then takes over the new state and fills its lower part if that is in
 * sight.
 */
#include "DebugCommands/Model/DebugToolSheet.h"

#include "DebugCommands/Model/Resources.h"
#include "JAx/Message.h"

QVxDebugToolSheet::QVxDebugToolSheet(ZOxSceneDoc* document, const CString& title)
    : ZOxExtendPropSheet(IDS_DEBUG_TOOLS, document, nullptr, title)
{
}

BOOL QVxDebugToolSheet::OnInitDialog()
{
    ZOxExtendPropSheet::OnInitDialog();
    // A page gets its window when it is first activated, and ToggleMoreLess needs the controls of
    // every page. As m_isExpanded starts as true, that call folds the sheet.
    for (int i = 0; i < GetPageCount(); ++i)
        SetActivePage(i);
    SetActivePage(0);
    ToggleMoreLess();
    return TRUE;
}

void QVxDebugToolSheet::MeasureFullSize()
{
    const CWnd& page = *GetActivePage();
    GetWindowRect(&m_fullSheet);
    GetTabControl()->GetWindowRect(&m_fullTabs);
    page.GetWindowRect(&m_fullPage);
    CRect divider;
    page.GetDlgItem(IDC_DEBUG_TOOL_DIVIDER)->GetWindowRect(&divider);
    // With the page ending at 700 and the divider at 400 this is 302, so the folded page ends 2
    // pixels above the divider's lower edge.
    m_collapseHeight = m_fullPage.bottom - divider.bottom + 2;
}

void QVxDebugToolSheet::ToggleMoreLess()
{
    // Must come before anything is resized, while the sheet still has its full size.
    if (!m_collapseHeight)
        MeasureFullSize();
    m_isExpanded = !m_isExpanded;
    const int hidden = m_isExpanded ? 0 : m_collapseHeight;
    // Starts from the full size each time, so repeated folding adds up no error.
    const auto resize = [&](CWnd& window, const CRect& full) {
        window.SetWindowPos(nullptr, 0, 0, full.Width(), full.Height() - hidden, SWP_NOMOVE | SWP_NOZORDER);
    };
    resize(*this, m_fullSheet);
    resize(*GetTabControl(), m_fullTabs);
    resize(*GetActivePage(), m_fullPage);

    constexpr int kHelp = 9, kOther = 9958;
    for (const int id : {ID_APPLY_NOW, int(IDOK), int(IDCANCEL), kHelp, kOther})
        if (CWnd* const button = GetDlgItem(id)) {
            CRect place;
            button->GetWindowRect(&place);
            ScreenToClient(&place);
            // The buttons move by a step from where they are, so every call must really change the
            // state: up by 302 when folding, down by 302 when unfolding.
            button->SetWindowPos(nullptr, place.left, place.top + (m_isExpanded ? m_collapseHeight : -m_collapseHeight),
                                 0, 0, SWP_NOSIZE | SWP_NOZORDER);
        }

    const CString caption = JAxUtil::LoadJAxMessage(m_isExpanded ? MSG_DEBUG_TOOL_LESS : MSG_DEBUG_TOOL_MORE);
    // The state is common to the sheet, so the pages out of sight are changed as well.
    for (int i = 0; i < GetPageCount(); ++i) {
        GetPage(i)->SetDlgItemText(IDC_DEBUG_TOOL_MORE, caption);
        ShowLowerPart(*GetPage(i));
    }
}

// The keyboard goes only through what is seen.
void QVxDebugToolSheet::ShowLowerPart(CWnd& page)
{
    CRect divider, place;
    page.GetDlgItem(IDC_DEBUG_TOOL_DIVIDER)->GetWindowRect(&divider);
    for (HWND control = ::GetWindow(page.m_hWnd, GW_CHILD); control; control = ::GetWindow(control, GW_HWNDNEXT)) {
        ::GetWindowRect(control, &place);
        // The divider begins above its own lower edge and therefore stays.
        if (place.top < divider.bottom)
            continue;
        // Folding hides and remembers only controls that were visible; unfolding brings back just
        // those, so what a page had hidden itself stays hidden. The style bit is asked because
        // IsWindowVisible would be false for all controls of a page that isn't active.
        if (m_isExpanded ? m_hidden.erase(control) : (::GetWindowLongPtr(control, GWL_STYLE) & WS_VISIBLE) != 0) {
            ::ShowWindow(control, m_isExpanded ? SW_SHOWNOACTIVATE : SW_HIDE);
            if (!m_isExpanded)
                m_hidden.insert(control);
        }
    }
}

// --- Pages -----------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxDebugToolPg, ZOxExtendPropPage)
ON_BN_CLICKED(IDC_DEBUG_TOOL_MORE, OnMoreLess)
END_MESSAGE_MAP()

void QVxDebugToolPg::OnMoreLess()
{
    // The sheet must switch first, as the page copies its state afterwards. FillLowerPart runs at
    // each unfolding by this button, so an override has to expect controls it has filled before.
    m_sheet->ToggleMoreLess();
    m_isExpanded = m_sheet->IsExpanded();
    if (m_isExpanded)
        FillLowerPart();
}

void QVxDebugToolPg::AddDataColumns(CListCtrl& list, int dataWidth)
{
    CRect place;
    list.GetWindowRect(&place);
    list.InsertColumn(0, L"Data", LVCFMT_LEFT, dataWidth);
    // Keeps room for the scroll bar: a list 300 wide with borders of 1, a scroll bar of 17 and a
    // data width of 100 leaves 181.
    const int frame = 2 * GetSystemMetrics(SM_CXBORDER) + GetSystemMetrics(SM_CXVSCROLL);
    list.InsertColumn(1, L"Value", LVCFMT_LEFT, place.Width() - frame - dataWidth);
}

void QVxDebugToolPg::FillDataList(const DataRows& rows, CListCtrl& list)
{
    for (const auto& [name, value] : rows)
        list.SetItemText(list.InsertItem(list.GetItemCount(), name), 1, value);
}
