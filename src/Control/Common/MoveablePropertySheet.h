// A property sheet inside another window, which can move and resize it.
#pragma once

#include "ZOUI/Dialogs/PropertySheet.h"

class QVxMoveablePropertySheet : public ZOxPropertySheet
{
public:
    QVxMoveablePropertySheet(uint32_t captionMessage, CWnd* parent, UINT firstPage = 0);

    void MoveSheet(const CRect& rect); // in the parent; the tabs and the page keep their distance from the edges
};
