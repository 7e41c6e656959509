#include "Control/Common/HUDTooltip.h"

#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

QVxHUDTooltip* QVxHUDTooltip::Get()
{
    static QVxHUDTooltip tooltip;
    return &tooltip;
}

void QVxHUDTooltip::DisplayTooltip(const CString& text)
{
    if (!KAxUtil::GetPreferences()->GetUIPreferences()->GetShowTooltips())
        return;
    ZOxHeadsUpDisplay& display = *ZOxHeadsUpDisplay::GetHeadsUpDisplay();
    display.InitHeadsUpDisplay(text, this);
    display.SetShowCommandPrompting(true); // a tool tip is shown even where prompts aren't
    m_isShown = true;
}

void QVxHUDTooltip::CancelTooltip()
{
    ZOxHeadsUpDisplay& display = *ZOxHeadsUpDisplay::GetHeadsUpDisplay();
    display.CancelHUD(this);
    display.SetShowCommandPrompting(KAxUtil::GetPreferences()->GetHUDPreferences()->GetHUDShowPrompting());
    m_isShown = false;
}
