// The menu of a tree's row, beside the click, or at the row when a key has asked for it.
#pragma once

#include "MFC/Menu.h"
#include "MFC/TreeCtrl.h"

int TrackRowMenu(CMenu& menu, CTreeCtrl& tree, HTREEITEM row, CPoint screen, CWnd* owner); // 0: nothing was chosen
