// The button of the common dialogs, with a picture from the resources.
#pragma once

#include "MFC/Button.h"
#include "MFC/GdiObject.h"

class QojButton : public CButton
{
public:
    using CButton::SetBitmap;
    using CButton::SetIcon;
    virtual void SetIcon(UINT id);
    virtual void SetBitmap(UINT id, COLORREF transparent);

private:
    CBitmap m_bitmap;
};
