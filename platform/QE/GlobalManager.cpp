#include "QE/GlobalManager.h"

#include "MFC/ExtensionModule.h"
#include "Windows/System/Resource.h"

QExGlobalManager& QExGlobalManager::Singleton()
{
    static QExGlobalManager manager;
    return manager;
}

HICON QExGlobalManager::GetZedadaroImage(UINT iconId) const
{
    const HMODULE module = AfxFindResourceHandle(iconId, RT_GROUP_ICON);
    const HICON shared = module ? LoadIconW(module, iconId) : nullptr; // without a module it would be one of the system
    return shared ? CreateIconFromImage(shared->image) : nullptr;
}
