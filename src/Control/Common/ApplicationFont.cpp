/*
 * Takes the font from the display preferences while user fonts are enabled; a disabled size falls
 * back to the default, a disabled font to an empty VEQxFont.
 */
#include "Control/Common/ApplicationFont.h"

#include "JAx/UserFont.h"
#include "ZOSrv/Preferences/Preferences.h"

VEQxFont GetApplicationFontNameAndSize()
{
    if (!JAxUtil::UserFontEnabled())
        return {};
    const VOxDisplayPreferences& preferences = *VOxDisplayPreferences::GetDisplayPreferences();
    const int size =
        JAxUtil::UserFontSizeEnabled() ? int(preferences.GetApplicationFontSize()) : JAxUtil::DefaultFontSize();
    return {preferences.GetApplicationFont(), size};
}
