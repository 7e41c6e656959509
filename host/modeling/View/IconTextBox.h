// A list whose texts end with the name of a picture, which the ribbon would draw: here only the text is seen. It is
// grey with the picture of something that can't be chosen.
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
    void DrawItem(DRAWITEMSTRUCT* draw) override
    {
        CString text;
        if (int(draw->itemID) >= 0)
            GetLBText(int(draw->itemID), text);
        DRAWITEMSTRUCT drawn = *draw;
        if (text.ends_with(L"_Disabled_Icon"))
            drawn.itemState |= ODS_DISABLED;
        ZOxImageComboBox::DrawItem(&drawn);
    }
};
