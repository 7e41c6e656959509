// A button that shows a picture whose colours follow those of the system.
#pragma once

#include "Pravik/Button.h"

class QVxBitmapButton : public QojButton
{
    DECLARE_DYNCREATE(QVxBitmapButton)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxBitmapButton(UINT bitmapId = 0, COLORREF transparent = RGB(255, 0, 255))
        : m_transparent(transparent), m_bitmapId(bitmapId)
    {
    }

    bool SetBitmapResource(UINT bitmapId, COLORREF transparent); // false: a button without a picture stays so

    int OnCreate(CREATESTRUCT* creation);
    void OnSysColorChange();

protected:
    void PreSubclassWindow() override;

private:
    bool ApplyBitmap();

    COLORREF m_transparent;
    UINT m_bitmapId;
    bool m_isApplied = false;
};
