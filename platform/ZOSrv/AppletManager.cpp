#include "ZOSrv/AppletManager.h"

#include "MFC/String.h"
#include "Windows/Path.h"

#include <algorithm>

ZOxAppletManager* ZOxAppletManager::GetAppletManager()
{
    static ZOxAppletManager manager;
    return &manager;
}

void ZOxAppletManager::AddTranslator(ZOxTranslatorData translator, LoadExtension load)
{
    m_translators.push_back({std::move(translator), std::move(load), nullptr});
}

void ZOxAppletManager::RemoveTranslator(std::wstring_view extension)
{
    std::erase_if(m_translators, [&](const Translator& translator) { return Reads(translator, extension); });
}

bool ZOxAppletManager::Reads(const Translator& translator, std::wstring_view extension)
{
    if (extension.starts_with(L'.'))
        extension.remove_prefix(1);
    return CString(translator.data.TranslatorExtensions()).CompareNoCase(L"." + std::wstring(extension)) == 0;
}

const ZOxTranslatorData* ZOxAppletManager::GetTranslatorDataFromFileExt(std::wstring_view extension) const
{
    const auto found =
        std::ranges::find_if(m_translators, [&](const Translator& each) { return Reads(each, extension); });
    return found == m_translators.end() ? nullptr : &found->data;
}

ZOxTranslatorExtension* ZOxAppletManager::GetTranslatorExtensionFromFileExt(std::wstring_view extension)
{
    const auto found =
        std::ranges::find_if(m_translators, [&](const Translator& each) { return Reads(each, extension); });
    if (found == m_translators.end())
        return nullptr;
    if (!found->extension && found->load)
        found->extension = found->load();
    return found->extension.get();
}

ZOxTranslatorExtension* ZOxAppletManager::GetTranslatorExtensionFromFileName(const std::wstring& path)
{
    return GetTranslatorExtensionFromFileExt(FromPath(ToPath(path).extension()));
}
