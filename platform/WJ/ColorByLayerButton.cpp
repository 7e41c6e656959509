/*
 * Keeps one colour with a by-layer flag and paints it as a swatch on an owner-drawn push button.
 * The prompt in GetChosenColor and the preset text in SetText both end in SetColor, which stores
 * the pair and repaints. Channels are floats from 0 to 1 inside; ByteOf turns them into bytes for
 * painting, the prompt and GetText.
 */
#include "WJ/ColorByLayerButton.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Text/Format.h"
#include "ZOUI/Dialogs/ColorDialog.h"

#include <cwchar>

namespace {
int ByteOf(float channel)
{
    // Clamps before scaling, so 1.2 gives 255; 0.5 gives 127.5, which rounds to 128.
    return static_cast<int>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255));
}
} // namespace

void QVxColorByLayerButton::PreSubclassWindow()
{
    CButton::PreSubclassWindow();
    SetButtonStyle(BS_OWNERDRAW);
}

void QVxColorByLayerButton::SetColor(bool isByLayer, const JOxColor& color)
{
    m_isByLayer = isByLayer;
    m_color = color;
    // A colour may be set before the window exists; there is nothing to repaint then.
    if (m_hWnd)
        Invalidate();
}

COLORREF QVxColorByLayerButton::GetBGColor() const
{
    return RGB(ByteOf(m_color.red), ByteOf(m_color.green), ByteOf(m_color.blue));
}

bool QVxColorByLayerButton::GetChosenColor(bool& isByLayer, JOxColor& color)
{
    const bool offersLayer = m_options & OffersLayer;
    ZOxColorDialog prompt(GetBGColor(), this, offersLayer ? ZOxColorDialog::OffersAutomatic : ZOxColorDialog::Plain,
                          m_isByLayer ? ZOxColorDialog::IsAutomatic : ZOxColorDialog::IsColor);
    if (prompt.DoModal() != IDOK)
        return false;
    isByLayer = offersLayer && prompt.GetIsAutomaticColor();
    // A COLORREF holds red in its lowest byte: 0x0000FF gives red 1. By layer, the caller's color
    // stays as passed in, and SetColor stores that.
    if (const COLORREF chosen = prompt.GetColor(); !isByLayer)
        color =
            JOxColor{float(chosen & 0xFF) / 255, float(chosen >> 8 & 0xFF) / 255, float(chosen >> 16 & 0xFF) / 255, 1};
    SetColor(isByLayer, color);
    return true;
}

bool QVxColorByLayerButton::SetText(const CString& text)
{
    int red = 0, green = 0, blue = 0, alpha = 0, isByLayer = 0;
    // All five numbers must be read; text that ends after the alpha gives 4 and changes nothing.
    if (std::swscanf(text.c_str(), L"R%d_G%d_B%d_A%d_IsLayer%d", &red, &green, &blue, &alpha, &isByLayer) != 5)
        return false;
    const auto channel = [](int byte) { return static_cast<float>(std::clamp(byte, 0, 255)) / 255; };
    SetColor(isByLayer != 0, {channel(red), channel(green), channel(blue), channel(alpha)});
    return true;
}

bool QVxColorByLayerButton::GetText(CString& text) const
{
    text = FormatText(L"R%d_G%d_B%d_A%d_IsLayer%d", {ByteOf(m_color.red), ByteOf(m_color.green), ByteOf(m_color.blue),
                                                     ByteOf(m_color.alpha), int(m_isByLayer)});
    return true;
}

void QVxColorByLayerButton::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC& dc = *CDC::FromHandle(draw->hDC);
    CRect face = draw->rcItem;
    dc.FillSolidRect(face, GetSysColor(COLOR_3DFACE));
    dc.DrawFrameControl(face, DFC_BUTTON, DFCS_BUTTONPUSH | (draw->itemState & ODS_SELECTED ? UINT(DFCS_PUSHED) : 0u));
    face.DeflateRect(4, 4);
    dc.FillSolidRect(face, GetSysColor(COLOR_3DSHADOW));
    // Leaves the shadow colour as a one-pixel border.
    face.DeflateRect(1, 1);
    dc.FillSolidRect(face, draw->itemState & ODS_DISABLED ? GetSysColor(COLOR_3DFACE) : GetBGColor());
}
