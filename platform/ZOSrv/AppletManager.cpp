#include "ZOSrv/AppletManager.h"

#include "MFC/Resources.h"
#include "MFC/String.h"
#include "Windows/System/Path.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Files/DocManagerUI.h"

#include <algorithm>

std::wstring ZOxTranslatorExtension::s_currentFileType;

JAxResult ZOxTranslatorExtension::Import(const std::wstring& path, const ZOxFileOptions*)
{
    return JAxResult(MSG_ZO_NOT_TRANSLATED, {path});
}

JAxResult ZOxTranslatorExtension::Show(const std::wstring& path, ZOxSceneDoc&)
{
    return JAxResult(MSG_ZO_NOT_TRANSLATED, {path});
}

JAxResult ZOxTranslatorExtension::Export(ZOxSceneDoc&, const std::wstring& path, std::vector<std::wstring>&)
{
    return JAxResult(MSG_ZO_NOT_TRANSLATED, {path});
}

// --- All translators -------------------------------------------------------------------------------------------------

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
    if (ZOxApp* app = ZOxApp::Get()) { // options are objects of the translator's module
        app->SetCurrentFileOptions(nullptr);
        app->GetCurrentSaveFileOptions() = nullptr;
    }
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

std::map<std::wstring, std::wstring> ZOxAppletManager::GetPrintFileTypes() const
{
    std::map<std::wstring, std::wstring> types;
    for (const Translator& each : m_translators)
        if (each.data.PrintsIn3D())
            types.emplace(each.data.TranslatorFilter(), each.data.TranslatorExtensions());
    return types;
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

// --- What the user imports -------------------------------------------------------------------------------------------

ZOxTranslatorManager* ZOxTranslatorManager::GetTranslatorManager()
{
    static ZOxTranslatorManager manager;
    return &manager;
}

std::wstring ZOxTranslatorManager::GetFilterExtension(const ZOxSceneDoc& document)
{
    const ZOxDocTemplate* type = ZOxDocManager::FindDocTemplate(document);
    CString extension;
    if (type)
        type->GetDocString(extension, ZOxDocTemplate::filterExt);
    return extension;
}

static std::vector<const ZOxTranslatorData*> FindImportTranslators(std::wstring_view filterExtension)
{
    return ZOxAppletManager::GetAppletManager()->FindTranslators([&](const ZOxTranslatorData& translator) {
        return !filterExtension.empty() && translator.ImportsInto() == filterExtension;
    });
}

bool ZOxTranslatorManager::HasImportTranslators(std::wstring_view filterExtension) const
{
    return !FindImportTranslators(filterExtension).empty();
}

void ZOxTranslatorManager::ImportTranslator(ZOxSceneDoc* document) const
{
    std::wstring filter;
    for (const ZOxTranslatorData* translator : FindImportTranslators(GetFilterExtension(*document)))
        filter += translator->TranslatorFilter() + L"|*" + translator->TranslatorExtensions() + L"|";
    std::wstring path;
    if (filter.empty() || !ZOxDocManagerUI::Get()->DoPromptFileName(path, IDS_OPEN_FILE, OFN_FILEMUSTEXIST,
                                                                    KAxUtilTypes::OpenFile, filter, {}))
        return;
    ZOxTranslatorExtension* translator = ZOxAppletManager::GetAppletManager()->GetTranslatorExtensionFromFileName(path);
    const JAxResult result = translator ? translator->Import(path, ZOxApp::Get()->GetCurrentFileOptions())
                                        : JAxResult(MSG_ZO_NOT_TRANSLATED, {path});
    result.PostResult();
}
