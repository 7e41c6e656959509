/*
 * Applies the view's wrap mode: lines end at the window's edge, at the paper's width, or
 * practically nowhere.
 */
#include "MFC/RichEditView.h"

#include "MFC/DC.h"

void CRichEditView::WrapChanged()
{
    static constexpr int kNoLimit = 1474560; // twips
    if (m_nWordWrap == WrapToWindow) {
        CRichEditCtrl::WrapToWindow();
        return;
    }
    // A null window gives the screen's DC, on which lines are measured.
    CClientDC screen(nullptr);
    SetTargetDevice(screen, m_nWordWrap == WrapNone ? kNoLimit : m_paperSize.cx);
}
