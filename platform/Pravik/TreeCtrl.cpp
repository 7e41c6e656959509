/*
 * Turns the tree's custom draw notifications into calls of the virtual hooks: one pair around the
 * painting of the whole tree, one pair around that of each item. The answers given in the first
 * stages request the later ones, so without them the item hooks would not run.
 */
#include "Pravik/TreeCtrl.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"

IMPLEMENT_DYNAMIC(QojTreeCtrl, CTreeCtrl)

BEGIN_MESSAGE_MAP(QojTreeCtrl, CTreeCtrl)
ON_NOTIFY_REFLECT(NM_CUSTOMDRAW, OnCustomDraw)
END_MESSAGE_MAP()

void QojTreeCtrl::OnCustomDraw(NMHDR* header, LRESULT* result)
{
    auto& draw = *reinterpret_cast<NMTVCUSTOMDRAW*>(header);
    CDC* const dc = CDC::FromHandle(draw.nmcd.hdc);
    const auto item = reinterpret_cast<HTREEITEM>(draw.nmcd.dwItemSpec);
    *result = CDRF_DODEFAULT;
    switch (draw.nmcd.dwDrawStage) {
    case CDDS_PREPAINT:
        _PreDraw(dc);
        *result = CDRF_NOTIFYITEMDRAW | CDRF_NOTIFYPOSTPAINT;
        break;
    case CDDS_POSTPAINT:
        _PostDraw(dc);
        break;
    case CDDS_ITEMPREPAINT:
        // The hook finds the proposed colours in the device context and they are read back after
        // it, so one that changes nothing keeps them.
        dc->SetTextColor(draw.clrText);
        // CLR_NONE is no real colour, so the window's stands in.
        dc->SetBkColor(draw.clrTextBk == CLR_NONE ? GetSysColor(COLOR_WINDOW) : draw.clrTextBk);
        m_preDrawn = _PreDrawItem(dc, item);
        draw.clrText = dc->GetTextColor();
        draw.clrTextBk = dc->GetBkColor();
        draw.iStateImage = _GetItemDispStateImageIndex(item, draw.iStateImage);
        *result = CDRF_NEWFONT | CDRF_NOTIFYPOSTPAINT;
        break;
    case CDDS_ITEMPOSTPAINT:
        // The pointer is cleared as it is handed over, so no later item gets it.
        _PostDrawItem(dc, item, std::exchange(m_preDrawn, nullptr));
        break;
    }
}
