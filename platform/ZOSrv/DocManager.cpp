#include "ZOSrv/DocManager.h"

#include "ZOSrv/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Util.h"
#include "ky/Assembly.h"

#include <algorithm>
#include <filesystem>

namespace {
namespace fs = std::filesystem;

// Without links and detours, so that a file has one name.
fs::path Normal(const std::wstring& path)
{
    std::error_code error;
    fs::path normal = fs::weakly_canonical(path, error);
    return error ? fs::path(path).lexically_normal() : normal;
}

TQuRef<KYxAssembly> AssemblyOf(const ZOxSceneDoc& document)
{
    return TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb()));
}

void CollectComponents(const KYxAssembly& assembly, std::vector<ZOxSceneDoc*>& documents)
{
    for (const TQuRef<KYxComponentInstance>& instance : assembly.GetInstances()) {
        ZOxSceneDoc* document = KAxDocUtil::DocumentOf(instance->GetComponent());
        if (!document || std::ranges::find(documents, document) != documents.end())
            continue;
        if (const TQuRef<KYxAssembly> below = AssemblyOf(*document))
            CollectComponents(*below, documents);
        documents.push_back(document);
    }
}
} // namespace

ZOxSceneDoc* ZOxDocManager::FindDocument(const std::wstring& path) const
{
    const ZOxApp* app = ZOxUtil::GetApp();
    if (!app || path.empty())
        return nullptr;
    return app->FindDocument([file = Normal(path)](const ZOxSceneDoc& document) {
        return !document.GetPathName().empty() && Normal(document.GetPathName()) == file;
    });
}

ZOxSceneDoc* ZOxDocManager::OpenDocument(const std::wstring& path) const
{
    ZOxApp* app = ZOxUtil::GetApp();
    return app ? app->OpenDocumentFile(path) : nullptr;
}

JAxResult ZOxDocManager::LoadDocument(const std::wstring& path, ZOxSceneDoc*& document) const
{
    document = FindDocument(path);
    ZOxApp* app = ZOxUtil::GetApp();
    if (document || !app)
        return document ? JAxResult::Ok() : JAxResult(MSG_ZO_FILE_NOT_OPENED, {path});
    std::error_code error;
    return fs::is_regular_file(path, error) ? app->LoadDocument(path, document)
                                            : JAxResult(MSG_ZO_FILE_NOT_OPENED, {path});
}

// --- References ------------------------------------------------------------------------------------------------------

std::wstring ZOxDocManager::FollowReference(const ZOxSceneDoc& document, const std::wstring& reference)
{
    return (fs::path(document.GetPathName()).parent_path() / reference).lexically_normal().wstring();
}

std::wstring ZOxDocManager::MakeReference(const std::wstring& fromFile, const std::wstring& toFile)
{
    const fs::path file = Normal(toFile);
    return fromFile.empty() ? file.wstring() : file.lexically_relative(Normal(fromFile).parent_path()).wstring();
}

void ZOxDocManager::ResolveComponents(ZOxSceneDoc& document) const
{
    const TQuRef<KYxAssembly> assembly = AssemblyOf(document);
    if (!assembly)
        return;
    for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
        ZOxSceneDoc* found = nullptr;
        if (!instance->IsUnresolved() || LoadDocument(FollowReference(document, instance->GetFile()), found).IsError())
            continue;
        const TQuRef<KYxComponent> component = KYxComponent::Of(found->GetTQuDb());
        const auto below = TQuRefCast<KYxAssembly>(component);
        if (component && component != assembly && !(below && below->Shows(*assembly)))
            instance->Resolve(component, found->KeepOpen());
    }
    assembly->Update();
}

void ZOxDocManager::UpdateReferences(ZOxSceneDoc& document, const std::wstring& path) const
{
    if (const TQuRef<KYxAssembly> assembly = AssemblyOf(document))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
            const ZOxSceneDoc* component = KAxDocUtil::DocumentOf(instance->GetComponent());
            instance->SetFile(MakeReference(path, component ? component->GetPathName()
                                                            : FollowReference(document, instance->GetFile())));
        }
}

std::vector<ZOxSceneDoc*> ZOxDocManager::GetComponents(const ZOxSceneDoc& document) const
{
    std::vector<ZOxSceneDoc*> components;
    if (const TQuRef<KYxAssembly> assembly = AssemblyOf(document))
        CollectComponents(*assembly, components);
    return components;
}

std::vector<ZOxSceneDoc*> ZOxDocManager::GetAssemblies(const ZOxSceneDoc& document) const
{
    const ZOxApp* app = ZOxUtil::GetApp();
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    std::vector<ZOxSceneDoc*> assemblies;
    if (!app || !component)
        return assemblies;
    for (ZOxSceneDoc* each : app->GetAllDocuments())
        if (const TQuRef<KYxAssembly> assembly = AssemblyOf(*each);
            assembly && assembly != component && assembly->Shows(*component))
            assemblies.push_back(each);
    // One that shows another assembly shows more than that.
    std::ranges::stable_sort(assemblies, {}, [this](const ZOxSceneDoc* each) { return GetComponents(*each).size(); });
    return assemblies;
}

JAxResult ZOxDocManager::UpdateAssemblies(const ZOxSceneDoc& document) const
{
    for (const ZOxSceneDoc* each : GetAssemblies(document)) {
        const TQuRef<KYxAssembly> assembly = AssemblyOf(*each);
        assembly->ComponentChanged(document.GetTQuDb());
        if (JAxResult result = assembly->Update(); result.IsError())
            return result;
    }
    return JAxResult::Ok();
}
