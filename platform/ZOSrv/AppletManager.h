// The translators for files of other programs.
#pragma once

#include <string>
#include <string_view>
#include <vector>

// How a translator appears in file prompts.
class ZOxTranslatorData
{
public:
    ZOxTranslatorData(std::wstring filter, std::wstring extensions)
        : m_filter(std::move(filter)), m_extensions(std::move(extensions))
    {
    }

    const std::wstring& TranslatorFilter() const { return m_filter; }         // "Drawings (*.kdr)"
    const std::wstring& TranslatorExtensions() const { return m_extensions; } // ".kdr"

private:
    std::wstring m_filter;
    std::wstring m_extensions;
};

class ZOxAppletManager
{
public:
    static ZOxAppletManager* GetAppletManager();

    void AddTranslator(ZOxTranslatorData translator) { m_translators.push_back(std::move(translator)); }
    void RemoveTranslators() { m_translators.clear(); }
    const ZOxTranslatorData* GetTranslatorDataFromFileExt(std::wstring_view extension) const; // null: there is none

private:
    std::vector<ZOxTranslatorData> m_translators;
};
