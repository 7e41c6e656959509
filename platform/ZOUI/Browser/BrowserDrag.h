// Drags entries inside a browser. The commands of the document say what can be dragged, where it can be dropped, and
// what that does: see the events in ZOUI/Resources.h.
#pragma once

#include "KU/SelectionSet.h"
#include "MFC/OleDataObject.h"
#include "MFC/TreeCtrl.h"

#include <memory>

class ZOxBrowserView;
class ZOxDataObject;

class ZOxBrowserDrag
{
public:
    // Null when what is selected can't be dragged.
    static std::unique_ptr<ZOxBrowserDrag> Begin(ZOxBrowserView& view, const SmartPtr<ZOxSelectionSet>& selected);

    // Points are in the tree.
    void Move(CPoint point);
    void Drop(CPoint point);
    void Cancel();

    void DrawMark(HDC dc) const; // between the entries where they would be dropped

private:
    ZOxBrowserDrag(ZOxBrowserView& view, COleDataObject data) : m_view(view), m_data(std::move(data)) {}

    ZOxDataObject Ask(CPoint point, bool accept) const;
    void Mark(HTREEITEM item, uint32_t place);
    void Scroll(CPoint point);

    ZOxBrowserView& m_view;
    COleDataObject m_data;
    HTREEITEM m_target = nullptr; // where it can be dropped
    uint32_t m_place = 0;         // above, below or onto that: see ZOxDataObject
};
