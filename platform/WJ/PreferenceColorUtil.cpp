#include "WJ/PreferenceColorUtil.h"

#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

#include <array>

JOxColor QojPreferenceColorUtil::GetPreferenceColorFromIndex(uint32_t index)
{
    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    const std::array colors{scheme.GetPrimarySelectColor(), scheme.GetSecondarySelectColor(),
                            JOxColor{0.95f, 0.75f, 0.2f, 1}, JOxColor{0.7f, 0.4f, 0.85f, 1},
                            JOxColor{0.2f, 0.75f, 0.75f, 1}};
    return colors[index % colors.size()];
}
