// A frame that shows a picture, scaled into it.
#pragma once

#include "MFC/GdiObject.h"
#include "MFC/Static.h"

class ZOxImageStatic : public CStatic
{
    DECLARE_DYNAMIC(ZOxImageStatic)
    DECLARE_MESSAGE_MAP()

public:
    // Without `keepsShape` the picture fills the frame.
    void ShowImage(Image image, bool keepsShape = true);

    void OnPaint();

private:
    Image m_image;
    bool m_keepsShape = true;
};
