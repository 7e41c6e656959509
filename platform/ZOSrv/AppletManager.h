// The translators for files of other programs, and what commands do with all of them.
#pragma once

#include "JAx/Result.h"

#include <cstdint>
#include <functional>
#include <map>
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

// How a translator appears in file prompts, and what it is offered for.
class ZOxTranslatorData
{
public:
    // The files of which documents can take in the translator's: ".qpk". Empty: none, as far as the user can choose.
    ZOxTranslatorData(std::wstring filter, std::wstring extensions, std::wstring importsInto = {}, bool prints = false)
        : m_filter(std::move(filter)), m_extensions(std::move(extensions)), m_importsInto(std::move(importsInto)),
          m_prints(prints)
    {
    }

    const std::wstring& TranslatorFilter() const { return m_filter; }         // "Drawings (*.kdr)"
    const std::wstring& TranslatorExtensions() const { return m_extensions; } // ".kdr"
    const std::wstring& ImportsInto() const { return m_importsInto; }
    bool PrintsIn3D() const { return m_prints; } // it writes files for 3D printers, and can show them beforehand

private:
    std::wstring m_filter;
    std::wstring m_extensions;
    std::wstring m_importsInto;
    bool m_prints;
};

// The part of a translator that is loaded when it is needed. What it doesn't do fails.
class ZOxTranslatorExtension
{
public:
    virtual ~ZOxTranslatorExtension() = default;

    // Into what is edited in the active document. Without options it does what is usual.
    virtual JAxResult Import(const std::wstring& path, const ZOxFileOptions* options);
    virtual JAxResult Show(const std::wstring& path, ZOxSceneDoc& document); // in the document's views

    // --- For 3D printers: what QVx3DPrintContext and QVxDataManager say
    // Adds the files that it has written: the path, or several beside it. None when the user didn't want them replaced.
    virtual JAxResult Export(ZOxSceneDoc& document, const std::wstring& path, std::vector<std::wstring>& files);
    virtual uint64_t GetFileSize(size_t /*facets*/) const { return 0; }
    virtual void DrawPreview(ZOxSceneDoc& /*preview*/) {} // instead of what that shows
    virtual void ShowOptions(ZOxSceneDoc& /*document*/, std::shared_ptr<ZOxFileOptions>& /*options*/) {}

    // What the user has chosen in the prompt for a copy, as file prompts show it; empty while there is none.
    static const std::wstring& GetCurrentFileType() { return s_currentFileType; }
    static void SetCurrentFileType(std::wstring type) { s_currentFileType = std::move(type); }

private:
    static std::wstring s_currentFileType;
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
    std::map<std::wstring, std::wstring> GetPrintFileTypes() const; // what 3D printers read, with the ends of the names
    ZOxTranslatorExtension* GetTranslatorExtensionFromFileExt(std::wstring_view extension);
    ZOxTranslatorExtension* GetTranslatorExtensionFromFileName(const std::wstring& path);

    template <class Predicate> std::vector<const ZOxTranslatorData*> FindTranslators(const Predicate& predicate) const
    {
        std::vector<const ZOxTranslatorData*> found;
        for (const Translator& translator : m_translators)
            if (predicate(translator.data))
                found.push_back(&translator.data);
        return found;
    }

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

// Imports for the user.
class ZOxTranslatorManager
{
public:
    static ZOxTranslatorManager* GetTranslatorManager();

    // How the names of such documents' files end: ".qpk". Empty for documents without files.
    static std::wstring GetFilterExtension(const ZOxSceneDoc& document);

    bool HasImportTranslators(std::wstring_view filterExtension) const;
    void ImportTranslator(ZOxSceneDoc* document) const; // asks for the file; the user is told of errors
};
