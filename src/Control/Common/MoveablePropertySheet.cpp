#include "Control/Common/MoveablePropertySheet.h"

#include "JAx/Message.h"

QVxMoveablePropertySheet::QVxMoveablePropertySheet(uint32_t captionMessage, CWnd* parent, UINT firstPage)
    : ZOxPropertySheet(CString(JAxUtil::LoadJAxMessage(captionMessage)), parent, firstPage)
{
}

void QVxMoveablePropertySheet::MoveSheet(const CRect& rect)
{
    CRect old;
    GetWindowRect(&old);
    const CSize growth = rect.Size() - old.Size();
    MoveWindow(rect);
    for (CWnd* part : {static_cast<CWnd*>(GetTabControl()), static_cast<CWnd*>(GetActivePage())}) {
        if (!part || !part->m_hWnd)
            continue;
        CRect place;
        part->GetWindowRect(&place);
        ScreenToClient(&place);
        place.right += growth.cx;
        place.bottom += growth.cy;
        part->MoveWindow(place);
    }
}
