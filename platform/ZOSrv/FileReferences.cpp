// References from documents to files: as files hold them, and as the documents have them while they are open.
#include "JAx/String.h"
#include "JAxShared/Util.h"
#include "KU/TavrineUtil.h"
#include "Windows/System/Path.h"
#include "ZOSrv/AppearancePictures.h"
#include "ZOSrv/Changes/ChangeCounts.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/DocumentLinks.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/Linked/RefdFile.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Family/FamilyMember.h"
#include "ky/Parameters/ParameterCopier.h"
#include "tqu/SegLoadAnalyzer.h"
#include "tqu/TraceUtil.h"
#include "tqu/TxnMgr.h"

std::wstring ZOxDocManager::GetWholePath(const std::wstring& path)
{
    return FromPath(zosrv::Normal(path));
}

std::wstring ZOxDocManager::MakeReference(const std::wstring& fromFile, const std::wstring& toFile)
{
    // Both paths are made normal first, because lexically_relative compares only their text. From
    // /a/b/x.qmb to /a/c/y.qpk it gives ../c/y.qpk.
    return FromPath(zosrv::Normal(toFile).lexically_relative(zosrv::Normal(fromFile).parent_path()));
}

namespace {
// Passes the file names of components, source links, linked files and family members through form.
// Writing and reading both use it, so a kind of reference that is added here is converted both
// ways. Pictures of appearances aren't included; both callers change them separately.
template <class Form> void ChangeReferences(const ZOxSceneDoc& document, const Form& form)
{
    // Empty means no file and has to stay so: joined to a folder on reading, it would name the
    // folder itself.
    const auto change = [&](const std::wstring& file) { return file.empty() ? file : form(file); };
    if (const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb()))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            instance->SetFile(change(instance->GetFile()));
    for (KYxSourceLink* link : zosrv::LinksOf(document))
        link->SetSource(change(link->GetSource()));
    for (const TQuRef<ZOxRefdFile>& file : ZOxRefdFile::GetAll(document.GetTQuDb()))
        file->SetPath(change(file->GetPath()));
    if (const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(document.GetTQuDb())) {
        member->SetFamilyFile(change(member->GetFamilyFile()));
        // This is a copy, so the changed list has to be set again as a whole.
        KYxFamilyMember::Sources sources = member->GetPlacedBy();
        for (KYxFamilyMember::Source& each : sources)
            each.file = change(each.file);
        member->SetPlacedBy(sources);
    }
}

void MakeReferencesWhole(const ZOxSceneDoc& document, const std::wstring& path)
{
    ZOxAppearancePictures::Change(
        document, [&](const auto& asset) { return KUxTavrineTextureUtil::WithWholeFiles(path, asset); });
    ChangeReferences(document, [folder = zosrv::Normal(path).parent_path()](const std::wstring& reference) {
        // Undoes MakeReference: /a/b joined with ../c/y.qpk becomes /a/c/y.qpk. A reference that
        // is absolute already replaces the folder when joined. What the document then holds is the
        // answer of FindSaved for that path.
        return KAxUtil::GetTranscriptMgr()->FindSaved(FromPath((folder / ToPath(reference)).lexically_normal()));
    });
}
} // namespace

JAxResult ZOxDocManager::WriteFile(const ZOxSceneDoc& document, const std::wstring& path)
{
    const YAZxTracedOperation traced(L"Write File", path);
    return TQuTxnMgr::WithChangeForNow(
        [&] {
            // Has to come before the references become relative: FollowFiles compares whole paths,
            // and Normal would resolve a relative one against the current directory.
            zosrv::FollowFiles(document);
            ZOxDocumentChanges::Of(document.GetTQuDb())->WriteForFile();
            // References are relative to the file being written, not to the document's present
            // path, so a copy in another folder gets its own.
            ChangeReferences(document, [&](const std::wstring& file) { return MakeReference(path, file); });
            ZOxAppearancePictures::Change(
                document, [&](const auto& asset) { return KUxTavrineTextureUtil::WithFilesRelativeTo(path, asset); });
        },
        [&] { return document.GetTQuDb().Save(JAx::MakeNarrowString(path)); });
}

JAxResult ZOxDocManager::ReadFile(ZOxSceneDoc& document, const std::wstring& path)
{
    const YAZxTracedOperation traced(L"Read File", path);
    const JAxResult result = document.GetTQuDb().Load(JAx::MakeNarrowString(path));
    // The analyzer is told of failed loads too, whereas references are made whole only after a
    // successful one.
    SegLoadAnalyzer::Singleton().OnLoaded(document.GetTQuDb(), path, result.IsOk());
    if (result.IsOk())
        MakeReferencesWhole(document, path);
    return result;
}

// Lists the same two kinds of references that FollowFiles updates, as they are stored: a file used
// twice appears twice, and nothing is checked on disk.
std::vector<std::wstring> ZOxDocManager::GetFollowedFiles(const ZOxSceneDoc& document)
{
    std::vector<std::wstring> files;
    if (const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb()))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            files.push_back(instance->GetFile());
    for (const KYxSourceLink* link : zosrv::LinksOf(document))
        files.push_back(link->GetSource());
    return files;
}

std::vector<YAZxReference> ZOxDocManager::GetReferences(const ZOxSceneDoc& document) const
{
    std::vector<YAZxReference> references;
    // Gives references to the same path the same document number, and a new path one more than the
    // highest so far. Paths A, B, A get 1, 2, 1. The path has to be final before this call, since
    // it is what identifies the document.
    const auto add = [&](YAZxReference reference, const ZOxSceneDoc* loaded) {
        const auto known = std::ranges::find(references, reference.path, &YAZxReference::path);
        uint32_t newId = 1;
        for (const YAZxReference& each : references)
            newId = std::max(newId, each.documentId + 1);
        reference.documentId = known == references.end() ? newId : known->documentId;
        // Only an open document can supply these. If it has the model state that the reference
        // names, the representation number is that of the state, otherwise that of the document
        // itself.
        if (loaded) {
            reference.document = loaded->GetYAZxRep()->Document();
            const TQuRef<ZOxModelState> state = ZOxModelState::Find(*loaded, reference.rep);
            reference.repId = state ? reference.document->NeedModelState(state->GetRepID(), reference.rep)->RepID()
                                    : loaded->GetYAZxRep()->RepID();
        }
        references.push_back(std::move(reference));
    };
    if (const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb()))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
            const ZOxSceneDoc* component = KAxDocUtil::OriginalOf(instance->GetComponent());
            const std::wstring path = component ? component->GetPathName() : instance->GetFile();
            // A component that isn't open still counts as resolved if it has a stored mesh to show
            // and its file exists.
            const bool isResolved = component || (instance->GetDisplayMesh() && JAxSharedUtil::VerifyFileExists(path));
            add({YAZxReference::Component, 0, path, instance->GetModelState(), isResolved}, component);
        }
    for (const KYxSourceLink* link : zosrv::LinksOf(document)) {
        const ZOxSceneDoc* source = KAxDocUtil::DocumentOf(link->GetSourceUnit());
        const std::wstring path = source ? source->GetPathName() : link->GetSource();
        const auto state = source ? ZOxModelState::Find(*source, link->GetSourceState()) : nullptr;
        // Stricter than for components: a source has to be open and its file has to exist.
        const bool isResolved = source && JAxSharedUtil::VerifyFileExists(path); // somebody may have moved it since
        add({YAZxReference::Source, 0, path, state ? state->GetName() : L"", isResolved}, source);
    }
    return references;
}

// First gathers the files that may be missing, then keeps each one that doesn't exist, once. An
// unresolved component is left out if it is suppressed or still has a mesh to show.
std::vector<std::wstring> ZOxDocManager::GetLostFiles(const ZOxSceneDoc& document)
{
    std::vector<std::wstring> unread; // some may only lack a model state
    if (const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb()))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            if (instance->IsUnresolved() && !instance->GetDisplayMesh() && !instance->IsSuppressed())
                unread.push_back(instance->GetFile());
    for (const KYxSourceLink* link : zosrv::LinksOf(document))
        unread.push_back(link->GetSource());
    // GetNextClientItem moves the position on, and a null position ends the loop.
    for (POSITION position = document.GetStartPosition(); position;)
        if (const TQuRef<ZOxRefdFile> file = document.GetNextClientItem(position)->GetRefdFile())
            unread.push_back(file->GetPath());
    if (const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(document.GetTQuDb()))
        unread.push_back(member->GetFamilyFile());
    std::vector<std::wstring> lost;
    for (const std::wstring& file : unread)
        if (!std::ranges::count(lost, file) && !JAxSharedUtil::VerifyFileExists(file))
            lost.push_back(file);
    return lost;
}

// Follows references from document to document, directly or through others, and opens files on the
// way as needed. A document needs itself by this measure, because the search begins with it.
bool ZOxDocManager::Needs(const ZOxSceneDoc& document, const ZOxSceneDoc& other)
{
    std::vector<const ZOxSceneDoc*> needed{&document};
    std::vector<std::shared_ptr<const void>> keepers; // of files that are opened only for this
    // The list is both the queue and the record of what was seen, so documents that refer to each
    // other don't loop forever. It grows inside the loop, which is why it is walked by index:
    // push_back may invalidate iterators.
    for (size_t i = 0; i < needed.size(); ++i) {
        if (needed[i] == &other)
            return true;
        for (const YAZxReference& reference : GetReferences(*needed[i])) {
            ZOxSceneDoc* referenced = nullptr;
            // A file that can't be loaded is passed over, so what could be reached only through it
            // isn't found.
            if (LoadDocument(reference.path, referenced).IsError() ||
                std::ranges::find(needed, referenced) != needed.end())
                continue;
            // Taken right after loading and held until the function returns, because the list has
            // only plain pointers to documents that later steps still read.
            keepers.push_back(KeepOpen(*referenced));
            needed.push_back(referenced);
        }
    }
    return false;
}
