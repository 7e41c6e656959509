// A push button with a picture beside its caption. It can stay pressed, as a toggle.
//
// The window text names both: "Caption|#123" puts the bitmap 123 on the right, "^#123|Caption" on the left.
#pragma once

#include "MFC/Button.h"
#include "MFC/GdiObject.h"

class CPictureButton : public CButton
{
    DECLARE_DYNAMIC(CPictureButton)
    DECLARE_MESSAGE_MAP()

public:
    bool LoadPictureBitmap(const CString& name, bool withDisabled);
    bool Refresh(); // the pictures, in the system's present colours

    bool SetPressedState(bool pressed); // the state before
    bool GetPressedState() const { return m_isPressed; }
    bool EnableAutoCheckButton(bool enable); // each click toggles the pressed state; the setting before

    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void OnLButtonUp(UINT keys, CPoint point);

    // --- For other modules
    HINSTANCE SetResourceInstance(HINSTANCE module);
    bool IsAutoCheckButton() const { return m_isAutoCheck; }

protected:
    void PreSubclassWindow() override;

private:
    void Initialize();
    bool ReloadPictureBitmap(bool withDisabled);
    bool LoadRecolored(CBitmap& bitmap, int textColor) const;
    int DrawPicture(CDC& dc, const CRect& rect, CBitmap& bitmap, bool isPressed) const; // the width that it takes

    HINSTANCE m_resources = nullptr;
    CString m_name;
    CBitmap m_normal;
    CBitmap m_disabled;
    CSize m_size; // of the bitmap; zero: there is none
    bool m_isOnLeft = false;
    bool m_isAutoCheck = false;
    bool m_isPressed = false;
};
