/*
 * Reads and writes single bits of the stored input options; the others stay, so 24 without
 * LinearRuler becomes 16.
 */
#include "ZOUI/WAxUtils.h"

#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

bool WAxUtils::IsUIOptionSet(EUIOption option)
{
    return KAxUtil::GetPreferences()->GetUIPreferences()->GetInputOptions() & option;
}

void WAxUtils::SetUIOption(EUIOption option, bool on)
{
    ZOxRibbonPreferences& preferences = *KAxUtil::GetPreferences()->GetUIPreferences();
    const uint32_t options = preferences.GetInputOptions();
    preferences.SetInputOptions(on ? options | option : options & ~option);
}
