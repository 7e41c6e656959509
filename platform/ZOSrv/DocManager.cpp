#include "ZOSrv/DocManager.h"

#include "JAx/String.h"
#include "JAxShared/Util.h"
#include "KU/TavrineUtil.h"
#include "Windows/System/Path.h"
#include "ZOSrv/App.h"
#include "ZOSrv/AppearancePictures.h"
#include "ZOSrv/Changes/ChangeCounts.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/Linked/RefdFile.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/SourceFollower.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Family/FamilyMember.h"
#include "ky/Parameters/ParameterCopier.h"
#include "ky/Parameters/ParameterFolders.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "tqu/SegLoadAnalyzer.h"
#include "tqu/TraceUtil.h"
#include "tqu/TxnMgr.h"

#include <algorithm>
#include <bit>
#include <filesystem>

namespace {
namespace fs = std::filesystem;

// Without links and detours, so that a file has one name.
fs::path Normal(const std::wstring& path)
{
    std::error_code error;
    const fs::path whole = fs::absolute(ToPath(path), error); // also of a file that isn't there yet
    fs::path normal = fs::weakly_canonical(whole, error);
    return error ? whole.lexically_normal() : normal;
}

TQuRef<KYxAssembly> AssemblyOf(const ZOxSceneDoc& document)
{
    return TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb()));
}

// All that takes something from other documents, besides the components of an assembly: bodies, then parameters.
std::vector<KYxSourceLink*> LinksOf(const ZOxSceneDoc& document)
{
    std::vector<KYxSourceLink*> links;
    const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(document.GetTQuDb());
    if (const auto part = TQuRefCast<KYxPart>(unit))
        for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures())
            if (const auto base = TQuRefCast<KYxBaseSolidFeature>(feature); base && base->IsDerived())
                links.push_back(base.get());
    if (unit)
        for (const TQuRef<KYxDerivedParameterCopier>& copier : unit->GetExternalParamMgr()->GetCopiers())
            links.push_back(copier.get());
    return links;
}

std::vector<ZOxSceneDoc*> SourcesOf(const ZOxSceneDoc& document)
{
    std::vector<ZOxSceneDoc*> sources;
    for (const KYxSourceLink* link : LinksOf(document))
        if (ZOxSceneDoc* source = KAxDocUtil::DocumentOf(link->GetSourceUnit());
            source && !std::ranges::count(sources, source))
            sources.push_back(source);
    return sources;
}

// What the document shows, or takes something from, may have got another file.
void FollowFiles(const ZOxSceneDoc& document)
{
    const auto follow = [](const ZOxSceneDoc* other, const std::wstring& known, const auto& take) {
        if (other && !other->GetPathName().empty() && other->GetPathName() != known &&
            Normal(other->GetPathName()) != Normal(known))
            take(FromPath(Normal(other->GetPathName())));
    };
    if (const TQuRef<KYxAssembly> assembly = AssemblyOf(document))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            follow(KAxDocUtil::OriginalOf(instance->GetComponent()), instance->GetFile(),
                   [&](const std::wstring& file) { instance->SetFile(file); });
    for (KYxSourceLink* link : LinksOf(document))
        follow(KAxDocUtil::DocumentOf(link->GetSourceUnit()), link->GetSource(),
               [&](const std::wstring& file) { link->SetSource(file); });
}

void CollectComponents(const KYxAssembly& assembly, std::vector<ZOxSceneDoc*>& documents)
{
    for (const TQuRef<KYxComponentInstance>& instance : assembly.GetInstances()) {
        ZOxSceneDoc* const shown = KAxDocUtil::DocumentOf(instance->GetComponent());
        for (ZOxSceneDoc* document : {shown ? shown->GetOriginal() : nullptr, shown}) { // one, unless that is a copy
            if (!document || std::ranges::find(documents, document) != documents.end())
                continue;
            if (const TQuRef<KYxAssembly> below = AssemblyOf(*document))
                CollectComponents(*below, documents);
            documents.push_back(document);
        }
    }
}

// Each before those that show it: one that shows another assembly shows more than that.
void SortByContent(std::vector<ZOxSceneDoc*>& documents)
{
    std::ranges::stable_sort(
        documents, {}, [](const ZOxSceneDoc* each) { return KAxUtil::GetDocManager()->GetComponents(*each).size(); });
}

// The document refers to the other one, which was missing, or couldn't be computed.
bool HasLost(const ZOxSceneDoc& document, const ZOxSceneDoc& other)
{
    if (other.GetPathName().empty())
        return false;
    const auto isOther = [file = Normal(other.GetPathName())](const std::wstring& path) {
        return ToPath(path).filename() == file.filename() && Normal(path) == file;
    };
    const TQuRef<KYxAssembly> assembly = AssemblyOf(document);
    return (assembly && std::ranges::any_of(assembly->GetInstances(),
                                            [&](const TQuRef<KYxComponentInstance>& each) {
                                                return each->IsUnresolved() && isOther(each->GetFile());
                                            })) ||
           std::ranges::any_of(LinksOf(document), [&](const KYxSourceLink* each) {
               return !each->GetSourceUnit() && isOther(each->GetSource());
           });
}

// Adds those that are computed from the document, directly or through others.
void CollectFollowers(const ZOxSceneDoc& document, std::vector<ZOxSceneDoc*>& followers)
{
    std::vector<ZOxSceneDoc*> next = KAxUtil::GetDocManager()->GetAssemblies(document);
    const ZOxApp* app = ZOxApp::Get();
    for (ZOxSceneDoc* each : app ? app->GetAllDocuments() : std::vector<ZOxSceneDoc*>())
        if (each != &document && (std::ranges::count(SourcesOf(*each), &document) || HasLost(*each, document)))
            next.push_back(each);
    for (ZOxSceneDoc* each : next)
        if (!std::ranges::count(followers, each)) {
            followers.push_back(each);
            CollectFollowers(*each, followers);
        }
}

// Each behind what it is computed from.
std::vector<ZOxSceneDoc*> SortBySources(std::vector<ZOxSceneDoc*> documents)
{
    SortByContent(documents);
    std::vector<ZOxSceneDoc*> sorted;
    std::set<ZOxSceneDoc*> known;
    const std::function<void(ZOxSceneDoc*)> add = [&](ZOxSceneDoc* document) {
        if (!std::ranges::count(documents, document) || !known.insert(document).second)
            return;
        std::ranges::for_each(SourcesOf(*document), add);
        std::ranges::for_each(KAxUtil::GetDocManager()->GetComponents(*document), add);
        sorted.push_back(document);
    };
    std::ranges::for_each(documents, add);
    return sorted;
}
} // namespace

ZOxSceneDoc* ZOxDocManager::FindDocument(const std::wstring& path) const
{
    const ZOxApp* app = ZOxApp::Get();
    if (!app || path.empty())
        return nullptr;
    return app->FindDocument([file = Normal(path)](const ZOxSceneDoc& document) {
        return !document.GetPathName().empty() && Normal(document.GetPathName()) == file;
    });
}

ZOxSceneDoc* ZOxDocManager::OpenDocument(const std::wstring& path) const
{
    ZOxApp* app = ZOxApp::Get();
    return app ? app->OpenDocumentFile(path) : nullptr;
}

ZOxSceneDoc* ZOxDocManager::OpenAsTemplate(const std::wstring& path) const
{
    ZOxApp* app = ZOxApp::Get();
    if (!app)
        return nullptr;
    try {
        return app->NewDocumentFromTemplate(path);
    } catch (const std::runtime_error& error) {
        JAxResult(MSG_ZO_FILE_NOT_OPENED, {path, JAx::MakeWideString(error.what())}).PostResult();
        return nullptr;
    }
}

std::wstring ZOxDocManager::GetDefaultTemplateNameFromTemplateFile(const JAxGUID& subType)
{
    const bool isSheetMetal = subType == ZOxDocSubType::kSheetMetal;
    const ZOxDocTemplate* const kind = KAxUtil::GetDocTemplate(isSheetMetal ? ZOxDocSubType::kPart : subType);
    const std::wstring name = isSheetMetal ? L"Sheet Metal" : L"Standard";
    const std::filesystem::path folder = ToPath(KAxUtil::GetPreferences()->GetFilePreferences()->GetTemplateDir());
    return kind && JAxPath::FileExists(FromPath(folder / ToPath(name + kind->extension))) ? name : std::wstring();
}

JAxResult ZOxDocManager::LoadDocument(const std::wstring& path, ZOxSceneDoc*& document) const
{
    document = FindDocument(path);
    ZOxApp* app = ZOxApp::Get();
    if (document || !app)
        return document ? JAxResult::Ok() : JAxResult(MSG_ZO_FILE_NOT_FOUND, {path});
    if (!JAxSharedUtil::VerifyFileExists(path))
        return JAxResult(MSG_ZO_FILE_NOT_FOUND, {path});
    std::wstring target = SegLoadAnalyzer::Target::GetCurrent();
    if (const ZOxSceneDoc* front = target.empty() ? KAxDocUtil::GetActiveDocument() : nullptr)
        target = front->GetTitle();
    const SegLoadAnalyzer::Target needed(target);
    return app->LoadDocument(path, document);
}

std::shared_ptr<const void> ZOxDocManager::KeepOpen(const ZOxSceneDoc& document, const ZOxSceneDoc* holder, EHold hold)
{
    std::vector<Keeper>& keepers = m_keepers[document.GetSerial()];
    std::erase_if(keepers, [](const Keeper& each) { return !each.IsAlive(); });
    const uint64_t serial = holder ? holder->GetSerial() : 0;
    const auto known =
        std::ranges::find_if(keepers, [&](const Keeper& each) { return each.holder == serial && each.hold == hold; });
    if (known != keepers.end())
        return known->life.lock();
    if (holder && hold == ShowsIt)
        m_wereKept.insert(document.GetSerial());
    const std::shared_ptr<const void> life = std::make_shared<const char>();
    keepers.push_back({serial, hold, life});
    return life;
}

bool ZOxDocManager::IsKeptOpen(const ZOxSceneDoc& document) const
{
    const auto found = m_keepers.find(document.GetSerial());
    if (found != m_keepers.end() && std::ranges::any_of(found->second, &Keeper::IsAlive))
        return true;
    const ZOxApp* app = ZOxApp::Get();
    const auto shows = [&](const ZOxSceneDoc* each) {
        const TQuRef<KYxAssembly> assembly = AssemblyOf(*each);
        return assembly && std::ranges::any_of(assembly->GetInstances(), [&](const auto& instance) {
                   return TQu::DatabaseOf(instance->GetComponent()) == &document.GetTQuDb();
               });
    };
    // Nobody keeps a copy for undo, which finds or makes another one.
    return document.GetShownState() && document.GetOriginal() && std::ranges::any_of(app->GetAllDocuments(), shows);
}

std::vector<ZOxSceneDoc*> ZOxDocManager::GetForgotten() const
{
    const ZOxApp* app = ZOxApp::Get();
    if (!app)
        return {};
    std::vector<ZOxSceneDoc*> forgotten = app->GetAllDocuments();
    std::set<uint64_t> needed{0};
    const auto isNeeded = [&](const ZOxSceneDoc* each) {
        const auto found = m_keepers.find(each->GetSerial());
        return std::ranges::count(app->GetDocuments(), each, &std::unique_ptr<ZOxSceneDoc>::get) ||
               (each->GetShownState() && needed.contains(each->GetShownState()->original)) ||
               (found != m_keepers.end() && std::ranges::any_of(found->second,
                                                                [&](const Keeper& keeper) {
                                                                    return keeper.IsAlive() &&
                                                                           needed.contains(keeper.holder);
                                                                })) ||
               (!app->GetDocuments().empty() && IsLeftOver(*each));
    };
    for (size_t before = 0; before != needed.size();) {
        before = needed.size();
        std::erase_if(forgotten, [&](const ZOxSceneDoc* each) {
            const bool stays = isNeeded(each);
            if (stays)
                needed.insert(each->GetSerial());
            return stays;
        });
    }
    std::erase_if(forgotten,
                  [](const ZOxSceneDoc* each) { return each->GetShownState().has_value(); }); // go with those
    SortByContent(forgotten);
    std::ranges::reverse(forgotten);
    return forgotten;
}

std::vector<ZOxSceneDoc*> ZOxDocManager::GetKept(const ZOxSceneDoc& document) const
{
    std::vector<ZOxSceneDoc*> kept = GetComponents(document);
    const ZOxApp* app = ZOxApp::Get();
    if (!app)
        return kept;
    const auto isNew = [&](const ZOxSceneDoc* each) { return each != &document && !std::ranges::count(kept, each); };
    const auto isKept = [&](const ZOxSceneDoc& other) {
        const auto found = m_keepers.find(other.GetSerial());
        return found != m_keepers.end() && std::ranges::any_of(found->second, [&](const Keeper& each) {
                   return each.IsAlive() && each.hold == ShowsIt &&
                          (each.holder == document.GetSerial() ||
                           std::ranges::count(kept, each.holder, &ZOxSceneDoc::GetSerial));
               });
    };
    const std::vector<ZOxSceneDoc*> all = app->GetAllDocuments();
    for (size_t before = kept.size() + 1; before != kept.size();) {
        before = kept.size();
        for (ZOxSceneDoc* each : all)
            if (isNew(each) && isKept(*each)) {
                std::ranges::copy_if(GetComponents(*each), std::back_inserter(kept), isNew);
                kept.push_back(each);
            }
    }
    return kept;
}

bool ZOxDocManager::IsInUse(const ZOxSceneDoc& document, const std::vector<const ZOxSceneDoc*>& closing) const
{
    const ZOxApp* app = ZOxApp::Get();
    return app && std::ranges::any_of(app->GetDocuments(), [&](const auto& each) {
               return !std::ranges::count(closing, each.get()) &&
                      (each.get() == &document || std::ranges::count(GetKept(*each), &document));
           });
}

bool ZOxDocManager::IsLeftOver(const ZOxSceneDoc& document) const
{
    return m_wereKept.contains(document.GetSerial()) && !document.IsReadOnly() && document.HasUnsavedSteps() &&
           !IsInUse(document);
}

std::vector<ZOxSceneDoc*> ZOxDocManager::GetLosses(ZOxSceneDoc& document,
                                                   const std::vector<const ZOxSceneDoc*>& closing) const
{
    std::vector<ZOxSceneDoc*> losses = GetKept(document);
    const auto add = [&](ZOxSceneDoc* each) {
        if (!std::ranges::count(losses, each))
            losses.push_back(each);
    };
    const ZOxApp* app = ZOxApp::Get();
    for (ZOxSceneDoc* each : app ? app->GetAllDocuments() : std::vector<ZOxSceneDoc*>())
        if (IsLeftOver(*each)) {
            std::ranges::for_each(GetKept(*each), add);
            add(each);
        }
    add(&document);
    std::erase_if(losses, [&](const ZOxSceneDoc* each) {
        return each->IsReadOnly() || !each->HasUnsavedSteps() || IsInUse(*each, closing);
    });
    return losses;
}

// --- Steps -----------------------------------------------------------------------------------------------------------

namespace {
std::vector<const TQuTxn*> StepsOf(const ZOxSceneDoc& document, std::vector<const TQuTxn*> steps)
{
    const TQuDatabase* database = &document.GetTQuDb();
    std::erase_if(steps, [&](const TQuTxn* step) { return !step->Touches(database) && step->GetOrigin() != database; });
    return steps;
}
} // namespace

std::vector<const TQuTxn*> ZOxDocManager::GetUndoSteps(const ZOxSceneDoc& document) const
{
    return StepsOf(document, TQuTxnMgr::GetDoneTxns());
}

std::vector<const TQuTxn*> ZOxDocManager::GetRedoSteps(const ZOxSceneDoc& document) const
{
    return StepsOf(document, TQuTxnMgr::GetUndoneTxns());
}

JAxResult ZOxDocManager::UndoStep(const TQuTxn& step, const ZOxSceneDoc& document)
{
    const std::vector<const TQuDatabase*> changed = step.GetTouched();
    const JAxResult result = TQuTxnMgr::UndoTxn(step.GetId(), nullptr, &document.GetTQuDb());
    Follow(changed, true);
    return result;
}

JAxResult ZOxDocManager::RedoStep(const TQuTxn& step)
{
    const std::vector<const TQuDatabase*> changed = step.GetTouched();
    const JAxResult result = TQuTxnMgr::RedoTxn(step.GetId());
    Follow(changed, true);
    return result;
}

void ZOxDocManager::FollowStep(uint32_t transaction)
{
    const std::vector<const TQuTxn*> steps = TQuTxnMgr::GetDoneTxns();
    if (!steps.empty() && steps.back()->GetId() == transaction)
        Follow(std::vector(steps.back()->GetTouched()), false);
}

void ZOxDocManager::TellLostAfterStep(const ZOxSceneDoc& document)
{
    m_behind[document.GetSerial()]; // so it follows once more, and tells what it doesn't find
}

void ZOxDocManager::Follow(const std::vector<const TQuDatabase*>& changed, bool haveStepsGone)
{
    std::vector<ZOxSceneDoc*> followers;
    for (const TQuDatabase* each : changed)
        if (ZOxSceneDoc* document = KAxDocUtil::DocumentOf(each)) {
            m_changes[document->GetSerial()] = TQuTxnMgr::GetNewestId();
            ShowInLightweightAssemblies(document->GetPathName());
            ResolveShownFully(*document);
            document->UpdateAllViews();
            const bool isComputed = AssemblyOf(*document) || !LinksOf(*document).empty();
            if (isComputed && (haveStepsGone || m_behind.contains(document->GetSerial())) &&
                !std::ranges::count(followers, document))
                followers.push_back(document);
            CollectFollowers(*document, followers);
        }
    for (ZOxSceneDoc* document : SortBySources(std::move(followers)))
        Follow(*document, haveStepsGone);
    if (ZOxApp* app = ZOxApp::Get())
        app->CloseUnusedCopies();
}

namespace {
JAxResult UpdateModel(const ZOxSceneDoc& document) // a drawing has none
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    return component ? component->Update() : JAxResult();
}

// Once, until it can follow again.
void TellBehind(std::map<uint64_t, std::set<std::wstring>>& behind, const ZOxSceneDoc& document,
                const JAxResult& reason)
{
    if (behind[document.GetSerial()].insert(reason.GetString()).second && !KAxUtil::GetTranscriptMgr()->IsReplaying())
        reason.PostResult();
}

JAxResult CannotFollow(const ZOxSceneDoc& document, const JAxResult& reason)
{
    return JAxResult(MSG_ZO_CANNOT_FOLLOW, {document.GetTitle(), reason.GetString()});
}
} // namespace

// It is computed anew from what its own steps have left, so the way there makes no difference.
void ZOxDocManager::Follow(ZOxSceneDoc& document, bool haveStepsGone)
{
    const std::vector<const TQuTxn*> steps = TQuTxnMgr::GetDoneTxns(&document.GetTQuDb());
    const uint32_t newestStep = steps.empty() ? 0 : steps.back()->GetId();
    const TQuRef<KYxAssembly> assembly = AssemblyOf(document);
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    JAxResult lost; // what the others don't have any more stays as it is
    JAxResult result = TQuTxnMgr::Follow(document.GetTQuDb(), [&] {
        // The step was an update: the model waits for it again, unless it has to follow others.
        const bool isWaiting = haveStepsGone && component && !component->IsUpToDate();
        const auto waiting = isWaiting ? component->GetChanged() : std::vector<TQuRef<KYxFeature>>();
        // What undo brought back may be of the lightweight state, or show a component that was read anew since.
        bool hasNews = assembly && document.IsFullyResolvedState() &&
                       std::ranges::any_of(assembly->GetInstances(),
                                           [](const auto& instance) { return bool(instance->GetDisplayMesh()); });
        Resolve(document);
        FollowFiles(document);
        lost = ZOxSourceFollower::FollowAll(ZOxSourceFollower::TakesValues, document);
        for (const ZOxSceneDoc* each : assembly ? GetComponents(document) : std::vector<ZOxSceneDoc*>())
            if (const auto change = m_changes.find(each->GetSerial());
                change != m_changes.end() && change->second >= newestStep) {
                assembly->ComponentChanged(each->GetTQuDb());
                hasNews = true;
            }
        if (isWaiting && !hasNews && component->GetChanged() == waiting)
            return JAxResult();
        if (!assembly)
            return UpdateModel(document);
        const JAxResult followed = assembly->Follow();
        ZOxSourceFollower::FollowAll(ZOxSourceFollower::ShowsValues, document); // texts may show those of components
        return followed;
    });
    if (result.IsError())
        TQuTxnMgr::Follow(document.GetTQuDb(), [&] {
            FollowFiles(document);
            return JAxResult();
        });
    m_changes[document.GetSerial()] = TQuTxnMgr::GetNewestId();
    document.UpdateAllViews();
    if (result.IsOk() && assembly && !assembly->AreConstraintsKept())
        result = JAxResult(MSG_KY_UNSOLVED_ASSEMBLY);
    if (result.IsOk())
        ZOxDocumentChanges::Of(document.GetTQuDb())->NoteComputed();
    else
        TellBehind(m_behind, document, CannotFollow(document, result));
    if (lost.IsError() && !document.GetShownState())
        TellBehind(m_behind, document, lost);
    else if (result.IsOk())
        m_behind.erase(document.GetSerial());
}

void ZOxDocManager::PreviewInAssemblies(const ZOxSceneDoc& document) const
{
    for (const ZOxSceneDoc* each : GetAssemblies(document))
        TQuTxnMgr::WrapInUnidentifiedTxn([&] { // one that can't follow stays as it is
            const TQuRef<KYxAssembly> assembly = AssemblyOf(*each);
            assembly->ComponentChanged(document.GetTQuDb());
            return assembly->FollowPreview();
        });
}

// --- References ------------------------------------------------------------------------------------------------------

const ZOxDocTemplate* ZOxDocManager::FindDocTemplate(const std::wstring& fileName)
{
    const CString extension = FromPath(ToPath(fileName).extension());
    for (const ZOxDocTemplate& each : ZOxDocTemplate::GetAll())
        if (extension.CompareNoCase(each.extension) == 0)
            return &each;
    return nullptr;
}

const ZOxDocTemplate* ZOxDocManager::FindDocTemplate(const ZOxSceneDoc& document)
{
    for (const ZOxDocTemplate& each : ZOxDocTemplate::GetAll()) // new files have the first extension of their kind
        if (each.type == document.GetDocumentType())
            return &each;
    return nullptr;
}

std::wstring ZOxDocManager::GetWholePath(const std::wstring& path)
{
    return FromPath(Normal(path));
}

std::wstring ZOxDocManager::MakeReference(const std::wstring& fromFile, const std::wstring& toFile)
{
    return FromPath(Normal(toFile).lexically_relative(Normal(fromFile).parent_path()));
}

namespace {
template <class Form> void ChangeReferences(const ZOxSceneDoc& document, const Form& form)
{
    const auto change = [&](const std::wstring& file) { return file.empty() ? file : form(file); };
    if (const TQuRef<KYxAssembly> assembly = AssemblyOf(document))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            instance->SetFile(change(instance->GetFile()));
    for (KYxSourceLink* link : LinksOf(document))
        link->SetSource(change(link->GetSource()));
    for (const TQuRef<ZOxRefdFile>& file : ZOxRefdFile::GetAll(document.GetTQuDb()))
        file->SetPath(change(file->GetPath()));
    if (const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(document.GetTQuDb()))
        member->SetFamilyFile(change(member->GetFamilyFile()));
}

void MakeReferencesWhole(const ZOxSceneDoc& document, const std::wstring& path)
{
    ZOxAppearancePictures::Change(
        document, [&](const auto& asset) { return KUxTavrineTextureUtil::WithWholeFiles(path, asset); });
    ChangeReferences(document, [folder = Normal(path).parent_path()](const std::wstring& reference) {
        return KAxUtil::GetTranscriptMgr()->FindSaved(FromPath((folder / ToPath(reference)).lexically_normal()));
    });
}
} // namespace

JAxResult ZOxDocManager::WriteFile(const ZOxSceneDoc& document, const std::wstring& path)
{
    const YAZxTracedOperation traced(L"Write File", path);
    return TQuTxnMgr::WithChangeForNow(
        [&] {
            FollowFiles(document);
            ZOxDocumentChanges::Of(document.GetTQuDb())->WriteBirths();
            ChangeReferences(document, [&](const std::wstring& file) { return MakeReference(path, file); });
            ZOxAppearancePictures::Change(
                document, [&](const auto& asset) { return KUxTavrineTextureUtil::WithFilesRelativeTo(path, asset); });
        },
        [&] { return document.GetTQuDb().Save(JAx::MakeNarrowString(path)); });
}

void ZOxDocManager::FollowSource(KYxSourceLink& link, const ZOxSceneDoc& document, const ZOxSceneDoc& source)
{
    link.Resolve(KYxDesignUnit::Of(source.GetTQuDb()), KeepOpen(source, &document, TakesFromIt));
}

void ZOxDocManager::FollowFile(const ZOxSceneDoc& document, const std::wstring& before)
{
    ShowInLightweightAssemblies(before); // which show files
    if (!TQuTxnMgr::GetCurrentTxn())
        Follow({&document.GetTQuDb()}, false);
}

std::vector<std::wstring> ZOxDocManager::GetFollowedFiles(const ZOxSceneDoc& document)
{
    std::vector<std::wstring> files;
    if (const TQuRef<KYxAssembly> assembly = AssemblyOf(document))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            files.push_back(instance->GetFile());
    for (const KYxSourceLink* link : LinksOf(document))
        files.push_back(link->GetSource());
    return files;
}

std::vector<uint64_t> ZOxDocManager::GetTaken(const ZOxSceneDoc& document)
{
    std::vector<uint64_t> taken;
    for (const KYxSourceLink* link : LinksOf(document))
        taken.push_back(link->GetTaken());
    if (const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(document.GetTQuDb()))
        for (const TQuRef<KYxExternalParamFolder>& workbook : unit->GetExternalParamMgr()->GetFolders())
            for (const TQuRef<KYxScalar>& each : workbook->GetParameters())
                if (const auto real = TQuRefCast<KYxReal>(each))
                    taken.push_back(std::bit_cast<uint64_t>(real->GetValue()));
    return taken;
}

std::vector<ZOxSceneDoc*> ZOxDocManager::GetSources(const ZOxSceneDoc& document)
{
    std::vector<ZOxSceneDoc*> sources = SourcesOf(document);
    for (size_t i = 0; i < sources.size(); ++i)
        for (ZOxSceneDoc* each : SourcesOf(*sources[i]))
            if (!std::ranges::count(sources, each))
                sources.push_back(each);
    return sources;
}

JAxResult ZOxDocManager::ReadFile(ZOxSceneDoc& document, const std::wstring& path)
{
    const YAZxTracedOperation traced(L"Read File", path);
    const JAxResult result = document.GetTQuDb().Load(JAx::MakeNarrowString(path));
    SegLoadAnalyzer::Singleton().OnLoaded(document.GetTQuDb(), path, result.IsOk());
    if (result.IsOk())
        MakeReferencesWhole(document, path);
    return result;
}

namespace {
// An open part may have changed since it was saved.
std::shared_ptr<const KYxDisplayMesh> FindDisplayMesh(const std::wstring& file)
{
    const ZOxSceneDoc* open = KAxUtil::GetDocManager()->FindDocument(file);
    const auto part = open ? TQuRefCast<KYxPart>(KYxComponent::Of(open->GetTQuDb())) : nullptr;
    return part ? KYxDisplayMesh::Of(*part) : open ? nullptr : KYxDisplayMesh::ReadFrom(file);
}
} // namespace

std::vector<YAZxReference> ZOxDocManager::GetReferences(const ZOxSceneDoc& document) const
{
    std::vector<YAZxReference> references;
    const auto add = [&](YAZxReference reference, const ZOxSceneDoc* loaded) {
        const auto known = std::ranges::find(references, reference.path, &YAZxReference::path);
        uint32_t newId = 1;
        for (const YAZxReference& each : references)
            newId = std::max(newId, each.documentId + 1);
        reference.documentId = known == references.end() ? newId : known->documentId;
        if (loaded) {
            reference.document = loaded->GetYAZxRep()->Document();
            const TQuRef<ZOxModelState> state = ZOxModelState::Find(*loaded, reference.rep);
            reference.repId = state ? reference.document->NeedModelState(state->GetRepID(), reference.rep)->RepID()
                                    : loaded->GetYAZxRep()->RepID();
        }
        references.push_back(std::move(reference));
    };
    if (const TQuRef<KYxAssembly> assembly = AssemblyOf(document))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
            const ZOxSceneDoc* component = KAxDocUtil::OriginalOf(instance->GetComponent());
            const std::wstring path = component ? component->GetPathName() : instance->GetFile();
            const bool isResolved = component || (instance->GetDisplayMesh() && JAxSharedUtil::VerifyFileExists(path));
            add({YAZxReference::Component, 0, path, instance->GetModelState(), isResolved}, component);
        }
    for (const KYxSourceLink* link : LinksOf(document)) {
        const ZOxSceneDoc* source = KAxDocUtil::DocumentOf(link->GetSourceUnit());
        const std::wstring path = source ? source->GetPathName() : link->GetSource();
        const auto state = source ? ZOxModelState::Find(*source, link->GetSourceState()) : nullptr;
        const bool isResolved = source && JAxSharedUtil::VerifyFileExists(path); // somebody may have moved it since
        add({YAZxReference::Source, 0, path, state ? state->GetName() : L"", isResolved}, source);
    }
    return references;
}

std::vector<std::wstring> ZOxDocManager::GetLostFiles(const ZOxSceneDoc& document)
{
    std::vector<std::wstring> unread; // some may only lack a model state
    if (const TQuRef<KYxAssembly> assembly = AssemblyOf(document))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            if (instance->IsUnresolved() && !instance->GetDisplayMesh() && !instance->IsSuppressed())
                unread.push_back(instance->GetFile());
    for (const KYxSourceLink* link : LinksOf(document))
        unread.push_back(link->GetSource());
    for (POSITION position = document.GetStartPosition(); position;)
        if (const TQuRef<ZOxRefdFile> file = document.GetNextClientItem(position)->GetRefdFile())
            unread.push_back(file->GetPath());
    std::vector<std::wstring> lost;
    for (const std::wstring& file : unread)
        if (!std::ranges::count(lost, file) && !JAxSharedUtil::VerifyFileExists(file))
            lost.push_back(file);
    return lost;
}

bool ZOxDocManager::Needs(const ZOxSceneDoc& document, const ZOxSceneDoc& other)
{
    std::vector<const ZOxSceneDoc*> needed{&document};
    std::vector<std::shared_ptr<const void>> keepers; // of files that are opened only for this
    for (size_t i = 0; i < needed.size(); ++i) {
        if (needed[i] == &other)
            return true;
        for (const YAZxReference& reference : GetReferences(*needed[i])) {
            ZOxSceneDoc* referenced = nullptr;
            if (LoadDocument(reference.path, referenced).IsError() ||
                std::ranges::find(needed, referenced) != needed.end())
                continue;
            keepers.push_back(KeepOpen(*referenced));
            needed.push_back(referenced);
        }
    }
    return false;
}

void ZOxDocManager::ResolveComponents(ZOxSceneDoc& document)
{
    const TQuRef<KYxAssembly> assembly = AssemblyOf(document);
    if (!assembly && LinksOf(document).empty())
        return;
    const YAZxTracedOperation traced(L"Resolve References", document.GetTitle());
    Resolve(document);
    if (assembly)
        ResolveShownFully(document);
    const JAxResult lost = ZOxSourceFollower::FollowAll(ZOxSourceFollower::TakesValues, document);
    if (lost.IsError() && !document.GetShownState())
        TellBehind(m_behind, document, lost);
    if (!assembly)
        UpdateModel(document).PostResult();
    else if (assembly->Follow(); !assembly->AreConstraintsKept())
        TellBehind(m_behind, document, CannotFollow(document, JAxResult(MSG_KY_UNSOLVED_ASSEMBLY)));
    ZOxSourceFollower::FollowAll(ZOxSourceFollower::ShowsValues, document);
    ZOxDocumentChanges::Of(document.GetTQuDb())->NoteComputed();
}

void ZOxDocManager::ResolveLostComponents()
{
    std::vector<ZOxSceneDoc*> documents = ZOxApp::Get()->GetAllDocuments();
    std::erase_if(documents, [](const ZOxSceneDoc* each) {
        const TQuRef<KYxAssembly> assembly = AssemblyOf(*each);
        return !(assembly && std::ranges::any_of(assembly->GetInstances(),
                                                 [](const auto& instance) { return instance->IsUnresolved(); })) &&
               std::ranges::all_of(LinksOf(*each),
                                   [](const KYxSourceLink* link) { return bool(link->GetSourceUnit()); });
    });
    for (const ZOxSceneDoc* each : std::vector(documents))
        CollectFollowers(*each, documents);
    for (ZOxSceneDoc* document : SortBySources(std::move(documents)))
        Follow(*document);
}

namespace {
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

ZOxSceneDoc* FindMeant(const TQuRefBase& reference, const std::wstring& file)
{
    const auto known = GetSuccessors().find({reference.GetSerial(), file});
    const ZOxApp* app = known == GetSuccessors().end() ? nullptr : ZOxApp::Get();
    ZOxSceneDoc* found =
        app ? app->FindDocument([&](const ZOxSceneDoc& each) { return each.GetSerial() == known->second; }) : nullptr;
    if (!found && KAxUtil::GetDocManager()->LoadDocument(file, found).IsError())
        return nullptr;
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
    for (KYxSourceLink* link : LinksOf(document)) {
        if (const ZOxSceneDoc* source = KAxDocUtil::DocumentOf(link->GetSourceUnit())) {
            NoteMeant(link->GetSourceUnit(), link->GetSource(), *source);
            continue;
        }
        const ZOxSceneDoc* const found = FindMeant(link->GetSourceUnit(), link->GetSource());
        if (found && found != &document)
            FollowSource(*link, document, *found);
    }
    const TQuRef<KYxAssembly> assembly = AssemblyOf(document);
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
        if (ZOxSceneDoc* found = FindMeant(instance->GetComponent(), file))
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
    const TQuRef<KYxAssembly> assembly = AssemblyOf(document);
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
    const fs::path shown = Normal(file);
    std::shared_ptr<const KYxDisplayMesh> mesh;
    for (ZOxSceneDoc* each : app->GetAllDocuments()) {
        if (!each->IsLWResolvedState())
            continue;
        TQuTxnMgr::WrapInUnidentifiedTxn([&] {
            for (const TQuRef<KYxComponentInstance>& instance : AssemblyOf(*each)->GetInstances())
                if (instance->GetDisplayMesh() && Normal(instance->GetFile()) == shown) {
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

std::vector<ZOxSceneDoc*> ZOxDocManager::GetComponents(const ZOxSceneDoc& document) const
{
    std::vector<ZOxSceneDoc*> components;
    if (const TQuRef<KYxAssembly> assembly = AssemblyOf(document))
        CollectComponents(*assembly, components);
    return components;
}

std::vector<ZOxSceneDoc*> ZOxDocManager::GetNeeded(const ZOxSceneDoc& document) const
{
    std::vector<ZOxSceneDoc*> needed;
    std::set<const ZOxSceneDoc*> known{&document};
    const std::function<void(const ZOxSceneDoc&)> collect = [&](const ZOxSceneDoc& from) {
        const auto add = [&](ZOxSceneDoc* each) {
            if (!known.insert(each).second)
                return;
            collect(*each);
            needed.push_back(each);
        };
        std::ranges::for_each(GetComponents(from), add);
        std::ranges::for_each(SourcesOf(from), add);
    };
    collect(document);
    return needed;
}

std::vector<ZOxSceneDoc*> ZOxDocManager::GetAssemblies(const ZOxSceneDoc& document) const
{
    const ZOxApp* app = ZOxApp::Get();
    std::vector<ZOxSceneDoc*> assemblies;
    if (!app || !KYxComponent::Of(document.GetTQuDb()))
        return assemblies;
    for (ZOxSceneDoc* each : app->GetAllDocuments())
        if (each != &document && std::ranges::count(GetComponents(*each), &document))
            assemblies.push_back(each);
    SortByContent(assemblies);
    return assemblies;
}
