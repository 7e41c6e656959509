/*
 * Holds the style that a sheet edits and hands calls on to the pages that have a window.
 * SetStyleEx takes a style and has InitPages show it; CreateNewStyle packs a request and leaves
 * the work to the DoRequest of the derived sheet. The dirty flag runs both ways: true comes up
 * from a page and stops here, false goes down to the pages. OnSize fits the pages to the sheet.
 */
#include "Control/Styles/StylesPropertySheet.h"

#include "Control/Styles/StylesEditorDialog.h"

IMPLEMENT_DYNAMIC(QVxStylesPropertySheet, ZOxPropertySheet)

BEGIN_MESSAGE_MAP(QVxStylesPropertySheet, ZOxPropertySheet)
ON_WM_SIZE()
END_MESSAGE_MAP()

// --- The style -------------------------------------------------------------------------------------------------------

void QVxStylesPropertySheet::SetStyleEx(const TQuRef<ZOxStyle>& style, size_t initialData)
{
    m_style = style;
    InitPages(initialData);
}

void QVxStylesPropertySheet::UpdateStaleStyle(const TQuRef<ZOxStyle>& style)
{
    if (m_style)
        return;
    m_style = style;
    UpdateStaleStyle();
}

TQuRef<ZOxStyle> QVxStylesPropertySheet::CreateNewStyle(ZOxSceneDoc* document, const TQuRef<ZOxStyle>& source,
                                                        const CString& name, const TQuRef<ZOxStyle>& standard)
{
    QVxStylesRequestData data(source);
    data.m_kind = QVxStylesRequestData::NewStyle;
    data.m_name = name;
    data.m_standard = standard;
    // The source goes in as data.m_style, and a DoRequest that succeeds has to put the new style
    // in its place. After a failure the source would still be there, so an empty reference is
    // returned instead.
    return DoRequest(document, data).IsOk() ? data.m_style : TQuRef<ZOxStyle>();
}

TQuRef<ZOxStyle> QVxStylesPropertySheet::CreateNewStyleExtra(ZOxSceneDoc* document, const TQuRef<ZOxStyle>& source,
                                                             const CString& name, void*)
{
    return CreateNewStyle(document, source, name, {});
}

// --- The pages -------------------------------------------------------------------------------------------------------

std::vector<QVxStylesPropertyPage*> QVxStylesPropertySheet::GetStylePages() const
{
    // A page usually gets its window when it is first opened. Pages that were not opened are
    // missing here, so an index into the result is not a page index.
    std::vector<QVxStylesPropertyPage*> pages;
    for (int i = 0; i < GetPageCount(); ++i)
        if (auto* const page = dynamic_cast<QVxStylesPropertyPage*>(GetPage(i)); page && page->m_hWnd)
            pages.push_back(page);
    return pages;
}

void QVxStylesPropertySheet::OnRefreshDialog()
{
    for (QVxStylesPropertyPage* page : GetStylePages())
        page->OnRefreshDialog();
}

void QVxStylesPropertySheet::SetIsDirty(bool isDirty)
{
    m_isDirty = isDirty;
    if (isDirty)
        return;
    for (QVxStylesPropertyPage* page : GetStylePages())
        page->SetIsDirty(false);
}

void QVxStylesPropertySheet::DoDataExchange(CDataExchange* exchange)
{
    // Only the active page exchanges its data. Fail throws, which makes the UpdateData of the
    // sheet return FALSE.
    CPropertyPage* const page = GetActivePage();
    if (page && page->m_hWnd && !page->UpdateData(exchange->m_bSaveAndValidate))
        exchange->Fail();
}

// --- The window ------------------------------------------------------------------------------------------------------

BOOL QVxStylesPropertySheet::InitWithoutTabs()
{
    // The qualified call passes over the OnInitDialog of a derived sheet. That one calls this
    // method, so a virtual call would never end.
    const BOOL result = QVxStylesPropertySheet::OnInitDialog();
    ModifyStyleEx(0, WS_EX_CONTROLPARENT);
    ModifyStyle(0, WS_TABSTOP);
    GetTabControl()->ShowWindow(SW_HIDE);
    InitPages();
    return result;
}

// F2 to F4 are the view's.
BOOL QVxStylesPropertySheet::PreTranslateMessage(MSG* message)
{
    return QVxStylesEditorDialog::PreTranslateZoomPanRotate(message) || ZOxPropertySheet::PreTranslateMessage(message);
}

CRect QVxStylesPropertySheet::PageRect() const
{
    CRect rect;
    GetClientRect(rect);
    const auto& tabs = const_cast<QVxStylesPropertySheet*>(this)->GetTabControl();
    if (GetPageCount() > 1) {
        tabs->GetWindowRect(rect);
        ScreenToClient(rect);
    }
    // A client area of 300 by 200 without tabs gives 7, 14, 293, 193. If a tab control of that
    // size has one row of tabs 20 high, the top moves on to 34.
    rect.DeflateRect(7, 14, 7, 7);
    if (GetPageCount() > 1) {
        CRect tab;
        tabs->GetItemRect(tabs->GetCurFocus(), tab);
        rect.top += tabs->GetRowCount() * tab.Height();
    }
    return rect;
}

void QVxStylesPropertySheet::OnSize(UINT type, int width, int height)
{
    ZOxPropertySheet::OnSize(type, width, height);
    CTabCtrl* const tabs = GetTabControl();
    if (!tabs->m_hWnd)
        return;
    tabs->ShowWindow(GetPageCount() > 1 ? SW_SHOW : SW_HIDE);
    if (GetPageCount() > 1) {
        CRect rect;
        GetClientRect(rect);
        tabs->AdjustRect(FALSE, rect);
        rect.top = rect.left; // no room for tabs above the tabs
        tabs->MoveWindow(rect);
    }
    // PageRect measures the tab control where it stands now, so this has to come after MoveWindow.
    const CRect page = PageRect();
    for (int i = 0; i < GetPageCount(); ++i)
        if (GetPage(i)->m_hWnd)
            GetPage(i)->MoveWindow(page);
    Invalidate();
}
