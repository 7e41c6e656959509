/*
 * Runs a drag of browser entries by asking the document's commands through relayed events: once
 * for the data, then at each move whether the place under the cursor accepts it, and again at the
 * drop, when the answer carries the change request to process. The remembered target and place
 * only serve the mark, so a drop never relies on the last move.
 */
#include "ZOUI/Browser/BrowserDrag.h"

#include "QvQeObjects/BrowserHelper.h"
#include "Windows/Drawing/Gdi.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/Linked/SourceObject.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Resources.h"

std::unique_ptr<ZOxBrowserDrag> ZOxBrowserDrag::Begin(ZOxBrowserView& view, const SmartPtr<ZOxSelectionSet>& selected)
{
    ZOxSourceObject source(selected, ZOxSourceObject::Drag);
    view.GetDocument()->OnCmdMsg(ID_POPULATE_DATA, CN_RELAYED_EVENT, &source, nullptr);
    if (!source.IsPopulated())
        return nullptr;
    return std::unique_ptr<ZOxBrowserDrag>(new ZOxBrowserDrag(view, source.MakeDataObject()));
}

ZOxDataObject ZOxBrowserDrag::Ask(CPoint point, bool accept) const
{
    const HTREEITEM item = m_view.HitTest(point);
    CRect row;
    const bool isOverItem = m_view.GetItemRect(item, row);
    // In a row from 20 to 40, with its centre at 30, a point at 29 is above and one at 30 is
    // below.
    const uint32_t half = isOverItem && point.y < row.CenterPoint().y ? ZOxDataObject::Above : ZOxDataObject::Below;
    ZOxDataObject data(m_data, isOverItem ? QVxBrowserHelper::MakeSelection(m_view.GetPath(item)) : nullptr, &m_view,
                       point, half, accept);
    if (data.GetSelection())
        m_view.GetDocument()->OnCmdMsg(ID_ACCEPT_DATA, CN_RELAYED_EVENT, &data, nullptr);
    return data;
}

void ZOxBrowserDrag::Move(CPoint point)
{
    Scroll(point);
    const ZOxDataObject data = Ask(point, false);
    Mark(data.GetAccepted() ? m_view.HitTest(point) : nullptr, data.GetDropType());
    SetCursor(LoadCursorW(nullptr, data.GetAccepted() ? IDC_ARROW : IDC_NO));
}

void ZOxBrowserDrag::Drop(CPoint point)
{
    Mark(nullptr, 0);
    const ZOxDataObject data = Ask(point, true);
    if (data.GetAccepted())
        data.GetChangeRequestInfo().ProcessChangeRequest();
}

void ZOxBrowserDrag::Cancel()
{
    Mark(nullptr, 0);
    m_view.GetDocument()->OnCmdMsg(ID_LEAVE_DROP, CN_RELAYED_EVENT, &m_data, nullptr);
}

void ZOxBrowserDrag::Mark(HTREEITEM item, uint32_t place)
{
    if (item == m_target && place == m_place)
        return;
    m_target = item;
    m_place = place;
    // The tree's own highlight serves only a drop onto an entry. For a place between entries it is
    // cleared, and the redraw brings the line of DrawMark.
    m_view.GetTree().SelectDropTarget(place == ZOxDataObject::Onto ? item : nullptr);
    m_view.GetTree().Invalidate();
}

void ZOxBrowserDrag::DrawMark(HDC dc) const
{
    CRect row;
    if (m_place == ZOxDataObject::Onto || !m_view.GetItemRect(m_target, row))
        return;
    const int y = m_place == ZOxDataObject::Above ? row.top : row.bottom;
    // Two pixels across the edge of the row: for an edge at 40 these are 39 and 40.
    FillRect(dc, {row.left, y - 1, row.right, y + 1}, GetSysColorBrush(COLOR_HIGHLIGHT));
}

// What lies beyond the edge comes into view.
void ZOxBrowserDrag::Scroll(CPoint point)
{
    CTreeCtrl& tree = m_view.GetTree();
    const HTREEITEM item = tree.HitTest(point);
    if (!item)
        return;
    // EnsureVisible leaves a row alone that is already in view, so asking for the next one scrolls
    // only at the lower edge.
    if (const HTREEITEM above = tree.GetNextItem(item, TVGN_PREVIOUSVISIBLE);
        above && item == tree.GetFirstVisibleItem())
        tree.EnsureVisible(above);
    else if (const HTREEITEM below = tree.GetNextItem(item, TVGN_NEXTVISIBLE))
        tree.EnsureVisible(below);
}
