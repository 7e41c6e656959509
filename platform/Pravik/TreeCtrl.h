// The tree of the common dialogs: derived classes change how its items look.
#pragma once

#include "MFC/TreeCtrl.h"

class CDC;

class QojTreeCtrl : public CTreeCtrl
{
    DECLARE_DYNAMIC(QojTreeCtrl)
    DECLARE_MESSAGE_MAP()

protected:
    // The picture from the state image list that the item shows. It needs a state image for it to have the place.
    virtual int _GetItemDispStateImageIndex(HTREEITEM item, int proposed) { return proposed; }

    virtual void _PreDraw(CDC* dc) {}
    virtual void _PostDraw(CDC* dc) {}
    // The item's label takes text colour, background colour and font from the device context. The answer goes to
    // _PostDrawItem.
    virtual void* _PreDrawItem(CDC* dc, HTREEITEM item) { return nullptr; }
    virtual void _PostDrawItem(CDC* dc, HTREEITEM item, void* preDrawn) {}

private:
    BOOL OnCustomDraw(NMHDR* header, LRESULT* result);

    void* m_preDrawn = nullptr;
};
