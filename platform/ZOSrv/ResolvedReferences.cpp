// Finds and opens the documents to which others refer. Lightweight assemblies show pictures of them instead.
#include "JAxShared/Util.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/DocumentLinks.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Parameters/ParameterCopier.h"
#include "ky/Part/Part.h"
#include "tqu/SegLoadAnalyzer.h"
#include "tqu/TxnMgr.h"

namespace {
// An open part may have changed since it was saved.
std::shared_ptr<const KYxDisplayMesh> FindDisplayMesh(const std::wstring& file)
{
    const ZOxSceneDoc* open = KAxUtil::GetDocManager()->FindDocument(file);
    const auto part = open ? TQuRefCast<KYxPart>(KYxComponent::Of(open->GetTQuDb())) : nullptr;
    return part ? KYxDisplayMesh::Of(*part) : open ? nullptr : KYxDisplayMesh::ReadFrom(file);
}

// Undo steps may name something of a document that has closed since: it was read anew, or was a copy in a model state.
// The one that came after it is still meant, also when that has got another file.
using Successors = std::map<std::pair<uint64_t, std::wstring>, uint64_t>; // by the reference and the file beside it

Successors& GetSuccessors()
{
    static Successors successors;
    return successors;
}

void NoteMeant(const TQuRefBase& reference, const std::wstring& file, const ZOxSceneDoc& document)
{
    if (reference.GetSerial())
        GetSuccessors()[{reference.GetSerial(), file}] = document.GetSerial();
}

// Whether a file isn't there the user sees. When it can't be read he is told why.
ZOxSceneDoc* LoadNeeded(const ZOxSceneDoc& document, const std::wstring& file)
{
    ZOxSceneDoc* found = nullptr;
    const JAxResult result = KAxUtil::GetDocManager()->LoadDocument(file, found);
    if (result.IsError() && result.GetId() != MSG_ZO_FILE_NOT_FOUND && !document.GetShownState() &&
        zosrv::DocumentRecord::Of(document).unreadFiles.insert(file).second)
        result.PostResult();
    return found;
}

ZOxSceneDoc* FindMeant(const ZOxSceneDoc& document, const TQuRefBase& reference, const std::wstring& file)
{
    const auto known = GetSuccessors().find({reference.GetSerial(), file});
    const ZOxApp* app = known == GetSuccessors().end() ? nullptr : ZOxApp::Get();
    ZOxSceneDoc* found =
        app ? app->FindDocument([&](const ZOxSceneDoc& each) { return each.GetSerial() == known->second; }) : nullptr;
    if (!found)
        found = LoadNeeded(document, file);
    if (found)
        NoteMeant(reference, file, *found);
    return found;
}
} // namespace

void ZOxDocManager::NoteReadAnew(uint64_t before, const std::wstring& path)
{
    ZOxSceneDoc* now = nullptr;
    for (auto& [reference, meant] : GetSuccessors())
        if (meant == before && (now || LoadDocument(path, now).IsOk()))
            meant = now->GetSerial();
}

void ZOxDocManager::Resolve(const ZOxSceneDoc& document)
{
    const SegLoadAnalyzer::Target needed(document.GetTitle());
    for (KYxSourceLink* link : zosrv::LinksOf(document)) {
        if (const ZOxSceneDoc* source = KAxDocUtil::DocumentOf(link->GetSourceUnit())) {
            NoteMeant(link->GetSourceUnit(), link->GetSource(), *source);
            continue;
        }
        const ZOxSceneDoc* const found = FindMeant(document, link->GetSourceUnit(), link->GetSource());
        if (found && found != &document)
            FollowSource(*link, document, *found);
    }
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb());
    if (!assembly)
        return;
    std::map<std::wstring, std::shared_ptr<const KYxDisplayMesh>> meshes; // a component can stand in many places
    std::vector<JAxResult> lost;
    for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
        const std::wstring& file = instance->GetFile();
        if (!instance->IsUnresolved()) {
            if (ZOxSceneDoc* original = KAxDocUtil::OriginalOf(instance->GetComponent())) {
                NoteMeant(instance->GetComponent(), file, *original);
                lost.push_back(Resolve(document, *instance, *original)); // which may be in another model state now
            }
            continue;
        }
        if (document.IsLWResolvedState() && instance->GetModelState().empty()) { // files hold no pictures of others
            const auto [mesh, isNew] = meshes.try_emplace(file);
            if (isNew)
                mesh->second = FindDisplayMesh(file);
            instance->SetDisplayMesh(mesh->second);
        } else if (instance->GetDisplayMesh()) // undo brought it back as it was in the lightweight state
            instance->SetDisplayMesh(nullptr);
        if (instance->GetDisplayMesh())
            continue;
        if (ZOxSceneDoc* found = FindMeant(document, instance->GetComponent(), file))
            lost.push_back(Resolve(document, *instance, *found));
    }
    std::vector<std::wstring> told; // once for all places of a component
    for (const JAxResult& error : lost)
        if (error.IsError() && !std::ranges::count(told, error.GetString())) {
            told.push_back(error.GetString());
            error.PostResult();
        }
}

// An error is one that the user doesn't know yet.
JAxResult ZOxDocManager::Resolve(const ZOxSceneDoc& document, KYxComponentInstance& instance, ZOxSceneDoc& found)
{
    if (!KYxComponent::Of(found.GetTQuDb()) || &found == &document ||
        std::ranges::count(GetComponents(found), &document))
        return {};
    const JAxResult result = ShowComponent(instance, found);
    if (result.IsOk() || instance.IsUnresolved())
        return {};
    instance.Resolve(nullptr, KeepOpen(found, &document));
    return JAxResult(MSG_ZO_MODEL_STATE_LOST, {found.GetTitle(), instance.GetModelState(), result.GetString()});
}

namespace {
// Loads what lightweight assemblies show by pictures, and lists them, each behind those that it shows.
JAxResult LoadShown(ZOxSceneDoc& document, std::vector<ZOxSceneDoc*>& lightweight,
                    std::vector<std::shared_ptr<const void>>& keepers)
{
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb());
    if (!assembly || document.IsFullyResolvedState() || std::ranges::count(lightweight, &document))
        return {};
    for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
        ZOxSceneDoc* found = KAxDocUtil::DocumentOf(instance->GetComponent()); // with copies, which are full too
        if (!found && instance->GetDisplayMesh()) {
            if (const JAxResult error = KAxUtil::GetDocManager()->LoadDocument(instance->GetFile(), found);
                error.IsError())
                return error;
            keepers.push_back(KAxUtil::GetDocManager()->KeepOpen(*found));
        }
        if (found)
            if (const JAxResult error = LoadShown(*found, lightweight, keepers); error.IsError())
                return error;
    }
    lightweight.push_back(&document);
    return {};
}
} // namespace

// What this changes is computed from others: undo of an earlier step takes it off, and then it is computed anew.
JAxResult ZOxDocManager::ResolveFully(ZOxSceneDoc& document)
{
    std::vector<ZOxSceneDoc*> lightweight;
    std::vector<std::shared_ptr<const void>> keepers;
    if (const JAxResult error = LoadShown(document, lightweight, keepers); error.IsError())
        return error;
    for (ZOxSceneDoc* each : lightweight) {
        each->SetLWResolvedState(false);
        Follow(*each);
    }
    return {};
}

void ZOxDocManager::ResolveShownFully(const ZOxSceneDoc& document)
{
    if (document.IsLWResolvedState() || TQuTxnMgr::GetCurrentTxn()) // a step would undo it; after that one it comes
        return;
    // Not while the document is opened for another one, which does it then.
    const auto canChange = [] { return TQuTxnMgr::WrapInUnidentifiedTxn([] { return JAxResult(); }).IsOk(); };
    for (ZOxSceneDoc* component : GetComponents(document))
        if (component->IsLWResolvedState() && canChange())
            ResolveFully(*component); // it stays lightweight when a file is lost
}

void ZOxDocManager::ShowInLightweightAssemblies(const std::wstring& file) const
{
    const ZOxApp* app = ZOxApp::Get();
    if (!app || file.empty())
        return;
    const std::filesystem::path shown = zosrv::Normal(file);
    std::shared_ptr<const KYxDisplayMesh> mesh;
    for (ZOxSceneDoc* each : app->GetAllDocuments()) {
        if (!each->IsLWResolvedState())
            continue;
        TQuTxnMgr::WrapInUnidentifiedTxn([&] {
            for (const TQuRef<KYxComponentInstance>& instance : KYxAssembly::Of(each->GetTQuDb())->GetInstances())
                if (instance->GetDisplayMesh() && zosrv::Normal(instance->GetFile()) == shown) {
                    mesh = mesh ? mesh : FindDisplayMesh(file);
                    instance->SetDisplayMesh(mesh ? mesh : instance->GetDisplayMesh());
                }
            return JAxResult();
        });
        each->UpdateAllViews();
        for (ZOxSceneDoc* assembly : GetAssemblies(*each))
            assembly->UpdateAllViews();
    }
}
