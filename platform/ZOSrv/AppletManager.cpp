#include "ZOSrv/AppletManager.h"

ZOxAppletManager* ZOxAppletManager::GetAppletManager()
{
    static ZOxAppletManager manager;
    return &manager;
}

const ZOxTranslatorData* ZOxAppletManager::GetTranslatorDataFromFileExt(std::wstring_view extension) const
{
    const auto found = std::ranges::find_if(m_translators, [&](const ZOxTranslatorData& translator) {
        return translator.TranslatorExtensions() == L"." + std::wstring(extension);
    });
    return found == m_translators.end() ? nullptr : &*found;
}
