/*
 * Wraps one list page in a sheet without tabs and turns the choices made in the page's items into
 * one change of a standard. DoRequest compares the two flags of each item, sends the differences
 * and then takes the choices as the new state.
 */
#include "Control/Styles/StylesCollectorSheet.h"

#include "QvSrv/Style/StyleRequests.h"
#include "Windows/DialogWindow.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StandardStyle.h"

IMPLEMENT_DYNAMIC(QVxStylesCollectorSheet, QVxStylesPropertySheet)

QVxStylesCollectorSheet::QVxStylesCollectorSheet(const TQuRef<ZOxStylesCollection>& collection, const CString& caption,
                                                 ZOxSceneDoc* document, bool allowActivation, CWnd* parent,
                                                 UINT firstPage)
    : QVxStylesPropertySheet(caption, parent, firstPage), m_page(collection, document)
{
    m_page.AllowActivation(allowActivation);
    AddPage(&m_page);
}

QVxStylesCollectorSheet::QVxStylesCollectorSheet(const TQuRef<ZOxStylesCollection>& collection, UINT captionId,
                                                 ZOxSceneDoc* document, bool allowActivation, CWnd* parent,
                                                 UINT firstPage)
    : QVxStylesPropertySheet(captionId, parent, firstPage), m_page(collection, document)
{
    m_page.AllowActivation(allowActivation);
    AddPage(&m_page);
}

BOOL QVxStylesCollectorSheet::OnInitDialog()
{
    return InitWithoutTabs();
}

void QVxStylesCollectorSheet::InitPages()
{
    // Until the page has a window there is no list to fill; the page fills it itself in its
    // OnInitDialog.
    if (!m_page.m_hWnd)
        return;
    m_page.RefreshList();
    m_page.Invalidate();
    SetIsDirty(false);
}

// Enter has nothing to end here, and Esc is the editor's.
BOOL QVxStylesCollectorSheet::PreTranslateMessage(MSG* message)
{
    return (message->message == WM_KEYDOWN && message->wParam == VK_RETURN && !IsForControl(*message)) ||
           QVxStylesPropertySheet::PreTranslateMessage(message);
}

JAxResult QVxStylesCollectorSheet::DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data)
{
    ZOxStyles added, removed;
    // Items whose flags agree are left out, and if all agree no request is sent.
    for (const QVxDlgStyleItem& item : m_page.GetItems())
        if (item.isInStandard != item.wasInStandard)
            (item.isInStandard ? added : removed).push_back(item.style);
    JAxResult result;
    if (!added.empty() || !removed.empty())
        result = document->ProcessChangeRequest(
            *MakeCounted<QVxStandardSubStyleReq>(TQuRefCast<ZExStandardStyle>(data.m_style), added, removed));
    if (result.IsError())
        return result; // the choices stay
    // 1 stands for added styles and 2 for removed ones: both give 3, no difference gives 0.
    data.m_outcome = (added.empty() ? 0 : 1) + (removed.empty() ? 0 : 2);
    // Reached after success alone, so a failed request can be repeated with the same differences.
    for (QVxDlgStyleItem& item : m_page.GetItems())
        item.wasInStandard = item.isInStandard;
    m_page.SetIsDirty(false);
    return result;
}
