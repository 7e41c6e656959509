/*
 * Hands the common controls the colour, font and scale for fields drawn over a view, and the main
 * frame's window. The static object registers itself as the instance in its constructor, and each
 * style request reads the preferences and the active document again.
 */
#include "Control/Hosted/QojHUDUtil.h"

#include "Pravik/UIMagnifier.h"
#include "QvSrv/Style/FontUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

namespace {

constexpr int kTextStyle = 43001;
constexpr double kFontSize = 9.5; // points

const QVxQojHUDUtil s_util;

// Red ends in the highest byte and alpha in the lowest: 1, 0.5, 0, 1 gives 0xFF7F00FF. The parts
// must lie between 0 and 1 to fit their bytes.
uint32_t Pack(const JOxColor& color)
{
    uint32_t packed = 0;
    for (const float part : {color.red, color.green, color.blue, color.alpha})
        packed = packed << 8 | uint8_t(part * 255);
    return packed;
}

} // namespace

QVxQojHUDUtil::QVxQojHUDUtil()
{
    m_pInstance = this;
}

QVxQojHUDUtil::~QVxQojHUDUtil()
{
    // An object made later keeps its place when this one goes.
    if (m_pInstance == this)
        m_pInstance = nullptr;
}

void QVxQojHUDUtil::FillHUDStyle(QOxQojHUDStyle* style) const
{
    ZOxPreferences& preferences = *KAxUtil::GetPreferences();
    const VOxDisplayPreferences& display = *preferences.GetDisplayPreferences();
    style->screenSpaceScale = display.GetScreenSpaceScale();
    style->color = style->secondColor =
        Pack(preferences.GetColorSchemePreferences()->GetCurrentScheme()->GetDimensionColor());

    const JOxTextStyleTemplate* text = QVxFontUtil::GetStyle(kTextStyle, KAxDocUtil::GetActiveServerDocument());
    style->font = {};
    if (text)
        style->font = QVxFontUtil::GetFont(*text);
    else
        SetFaceName(style->font, display.GetApplicationFont());

    // Who draws magnifies it again.
    style->fontSize = kFontSize / QOxQojUIMagnifier::Get()->GetScale(QOxQojUIMagnifier::Horizontal);
}

HWND QVxQojHUDUtil::GetMainFrameHwnd() const
{
    return ZOxUtil::GetActiveMainFrameWindow()->GetSafeHwnd();
}
