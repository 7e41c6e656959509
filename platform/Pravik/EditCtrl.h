// The edit of the common dialogs for plain numbers.
#pragma once

#include "MFC/Edit.h"

class QVxEditCtrl : public CEdit
{
public:
    static bool ParseString(const CString& text); // whether it is a number and nothing else
};
