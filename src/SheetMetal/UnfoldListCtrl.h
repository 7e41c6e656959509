// What the lists of an unfold rule have in common: rows without others below them, in the place of an item of the page.
#pragma once

#include "VeqNative/XtraTreeList.h"

class CWnd;

class QVxUnfoldListCtrl : public VEQxXtraTreeList
{
public:
    QVxUnfoldListCtrl();

    bool CreateInPlaceOf(CWnd& page, UINT id); // of the page's item with that id
};
