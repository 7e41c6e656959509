// A list whose texts end with the name of a picture, which the ribbon would draw: here only the text is seen.
#pragma once

#include "ZOUI/Controls/ImageComboBox.h"

class IconTextBox : public ZOxImageComboBox
{
    bool _GetItemText(int index, uintptr_t, CString& text) override
    {
        GetLBText(index, text);
        text = text.substr(0, text.rfind(L'%'));
        return true;
    }
};
