/*
 * Keeps the defaults for stacked fractions under the current user's registry key, which each of
 * these calls opens anew. When it can't be opened for reading, fixed values stand in.
 */
#include "Control/MTextEditor/TextPreferences.h"

#include "Control/MTextEditor/RegistryAccess.h"
#include "Control/MTextEditor/TextConstants.h"
#include "QOBSrv/TextRegistry.h"

int GetDefaultStackAlignment()
{
    constexpr int kNoPreference = 999999;
    const CRegistryAccess key(HKEY_CURRENT_USER, QOBx::ZedadaroTextRegistryKey());
    // A 0 is returned as it is; only 999999 turns into 1.
    const int alignment = key.IsOpen() ? int(key.GetDWORD(kDefaultStackAlignmentValue)) : kNoPreference;
    return alignment == kNoPreference ? 1 : alignment;
}

void SetDefaultStackAlignment(int alignment)
{
    CRegistryWriteAccess(HKEY_CURRENT_USER, QOBx::ZedadaroTextRegistryKey())
        .SetDWORD(kDefaultStackAlignmentValue, alignment);
}

int GetDefaultStackScale()
{
    const CRegistryAccess key(HKEY_CURRENT_USER, QOBx::ZedadaroTextRegistryKey());
    // Here 0 means no preference, whether the key is closed or holds 0.
    const int scale = key.IsOpen() ? int(key.GetDWORD(kDefaultStackScaleValue)) : 0;
    return scale ? scale : 70;
}

void SetDefaultStackScale(int scale)
{
    CRegistryWriteAccess(HKEY_CURRENT_USER, QOBx::ZedadaroTextRegistryKey()).SetDWORD(kDefaultStackScaleValue, scale);
}

// Fixed, whatever code page the system uses.
int GetTextCodePage()
{
    return 1250;
}
