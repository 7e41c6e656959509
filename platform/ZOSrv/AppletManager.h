// The translators for files of other programs.
#pragma once

#include "JAx/Result.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class ZOxSceneDoc;

// What the user has chosen for the file that is being opened. Translators derive from it.
class ZOxFileOptions
{
public:
    virtual ~ZOxFileOptions() = default;
};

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

// The part of a translator that is loaded when it is needed.
class ZOxTranslatorExtension
{
public:
    virtual ~ZOxTranslatorExtension() = default;

    // Into what is edited in the active document. Without options it does what is usual.
    virtual JAxResult Import(const std::wstring& path, const ZOxFileOptions* options) = 0;
    virtual JAxResult Show(const std::wstring& path, ZOxSceneDoc& document) = 0; // in the document's views
};

class ZOxAppletManager
{
public:
    using LoadExtension = std::function<std::unique_ptr<ZOxTranslatorExtension>()>;

    static ZOxAppletManager* GetAppletManager();

    void AddTranslator(ZOxTranslatorData translator, LoadExtension load = {});
    void RemoveTranslator(std::wstring_view extension);
    void RemoveTranslators() { m_translators.clear(); }

    // Null when there is none. The extension may have its dot, and is compared without case.
    const ZOxTranslatorData* GetTranslatorDataFromFileExt(std::wstring_view extension) const;
    ZOxTranslatorExtension* GetTranslatorExtensionFromFileExt(std::wstring_view extension);
    ZOxTranslatorExtension* GetTranslatorExtensionFromFileName(const std::wstring& path);

private:
    struct Translator
    {
        ZOxTranslatorData data;
        LoadExtension load;
        std::unique_ptr<ZOxTranslatorExtension> extension;
    };

    static bool Reads(const Translator& translator, std::wstring_view extension);

    std::vector<Translator> m_translators;
};
