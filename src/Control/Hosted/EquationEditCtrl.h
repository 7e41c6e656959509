// The edit in which names, comments and equations of parameters are changed. It has a menu of its own.
#pragma once

#include "MFC/Edit.h"

class RECMenuData;

class QVxEquationEditCtrl : public CEdit
{
    DECLARE_MESSAGE_MAP()

public:
    virtual size_t GetContextMenuItems(RECMenuData* menu); // how many there are
    BOOL PreTranslateMessage(MSG* message) override;

private:
    void OnContextMenu(CWnd* window, CPoint screen);
};
