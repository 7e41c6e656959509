/*
 * Finds and opens documents, and works out from instances, holds and source links which open ones
 * need each other. KeepOpen gives out holds, which the record of the held document remembers
 * weakly, with the serial of the holder. GetComponents reads what an assembly shows now, and
 * GetKept adds what holds still tie to it. IsInUse, IsLeftOver and GetLosses build on that to tell
 * whose unsaved changes would go, while GetForgotten looks for documents that nothing needed
 * holds.
 */
#include "ZOSrv/DocManager.h"

#include "JAx/String.h"
#include "JAxShared/Util.h"
#include "Windows/System/Path.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/DocumentLinks.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Parameters/ParameterCopier.h"
#include "ky/Parameters/ParameterFolders.h"
#include "tqu/SegLoadAnalyzer.h"

#include <algorithm>
#include <bit>

namespace {
using Keeper = zosrv::DocumentRecord::Keeper;

// Goes depth first and adds a document only after all that it shows, so the list is ordered from
// the bottom up. When an assembly shows B and C, and both show D, the result is D, B, C. The list
// is shared by all levels, which is why D is neither entered nor added a second time.
void CollectComponents(const KYxAssembly& assembly, std::vector<ZOxSceneDoc*>& documents)
{
    for (const TQuRef<KYxComponentInstance>& instance : assembly.GetInstances()) {
        ZOxSceneDoc* const shown = KAxDocUtil::DocumentOf(instance->GetComponent());
        for (ZOxSceneDoc* document : {shown ? shown->GetOriginal() : nullptr, shown}) { // one, unless that is a copy
            if (!document || std::ranges::find(documents, document) != documents.end())
                continue;
            if (const TQuRef<KYxAssembly> below = KYxAssembly::Of(document->GetTQuDb()))
                CollectComponents(*below, documents);
            documents.push_back(document);
        }
    }
}
} // namespace

ZOxSceneDoc* ZOxDocManager::FindDocument(const std::wstring& path) const
{
    const ZOxApp* app = ZOxApp::Get();
    if (!app || path.empty())
        return nullptr;
    // Both paths are normalized, so different spellings of one file can match. Documents without a
    // file are passed over.
    return app->FindDocument([file = zosrv::Normal(path)](const ZOxSceneDoc& document) {
        return !document.GetPathName().empty() && zosrv::Normal(document.GetPathName()) == file;
    });
}

ZOxSceneDoc* ZOxDocManager::OpenDocument(const std::wstring& path) const
{
    ZOxApp* app = ZOxApp::Get();
    // It may be the name of a document that is read anew first.
    return app ? app->OpenDocumentFile(std::wstring(path)) : nullptr;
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
    for (const ZOxDocTemplate& each : ZOxDocTemplate::GetAll())
        if (each.type == document.GetDocumentType())
            return &each;
    return nullptr;
}

std::wstring ZOxDocManager::GetDefaultTemplateNameFromTemplateFile(const JAxGUID& subType)
{
    // Sheet metal has no template kind of its own here: it takes the extension of parts, and only
    // the name of the file differs.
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
    // Without a document, this is reached only when there is no application.
    if (document || !app)
        return document ? JAxResult::Ok() : JAxResult(MSG_ZO_FILE_NOT_FOUND, {path});
    if (!JAxSharedUtil::VerifyFileExists(path))
        return JAxResult(MSG_ZO_FILE_NOT_FOUND, {path});
    // A target that is already set stays, so nested loads count for the outermost one. Only
    // without one does the active document give its title.
    std::wstring target = SegLoadAnalyzer::Target::GetCurrent();
    if (const ZOxSceneDoc* front = target.empty() ? KAxDocUtil::GetActiveDocument() : nullptr)
        target = front->GetTitle();
    // Has to live until the load is done, so it is a named object and no temporary.
    const SegLoadAnalyzer::Target needed(target);
    const JAxResult result = app->LoadDocument(path, document);
    if (result.IsOk()) // copies of open ones are nobody's in a transcript
        KAxUtil::GetTranscriptMgr()->NoteOpening(*document);
    return result;
}

// The record has only a weak pointer to the result, so the hold ends when the last copy of it
// goes. Asking again with the same holder and reason gives the same hold.
std::shared_ptr<const void> ZOxDocManager::KeepOpen(const ZOxSceneDoc& document, const ZOxSceneDoc* holder, EHold hold)
{
    zosrv::DocumentRecord& record = zosrv::DocumentRecord::Of(document);
    // Must come before the search: a dead entry that was found would give an empty pointer.
    std::erase_if(record.keepers, [](const Keeper& each) { return !each.IsAlive(); });
    // Serial 0 stands for a holder that is no document; GetForgotten counts on that.
    const uint64_t serial = holder ? holder->GetSerial() : 0;
    const auto known = std::ranges::find_if(
        record.keepers, [&](const Keeper& each) { return each.holder == serial && each.hold == hold; });
    if (known != record.keepers.end())
        return known->life.lock();
    // Isn't reset here when the hold ends, so IsLeftOver can still tell that an assembly once
    // showed the document.
    if (holder && hold == ShowsIt)
        record.wasShown = true;
    const std::shared_ptr<const void> life = std::make_shared<const char>();
    record.keepers.push_back({serial, hold, life});
    return life;
}

bool ZOxDocManager::IsKeptOpen(const ZOxSceneDoc& document) const
{
    if (std::ranges::any_of(zosrv::DocumentRecord::Of(document).keepers, &Keeper::IsAlive))
        return true;
    const ZOxApp* app = ZOxApp::Get();
    // Looks only at direct instances, which is enough, as every open document is asked.
    const auto shows = [&](const ZOxSceneDoc* each) {
        const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(each->GetTQuDb());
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
    // Holds without a document have serial 0, so they count as needed from the beginning.
    std::set<uint64_t> needed{0};
    // Needed are those with a window, copies of a needed original, those with a living hold of a
    // needed document, and left over ones as long as any window is open. The answer can change
    // from false to true while the set grows.
    const auto isNeeded = [&](const ZOxSceneDoc* each) {
        return std::ranges::count(app->GetDocuments(), each, &std::unique_ptr<ZOxSceneDoc>::get) ||
               (each->GetShownState() && needed.contains(each->GetShownState()->original)) ||
               std::ranges::any_of(
                   zosrv::DocumentRecord::Of(*each).keepers,
                   [&](const Keeper& keeper) { return keeper.IsAlive() && needed.contains(keeper.holder); }) ||
               (!app->GetDocuments().empty() && IsLeftOver(*each));
    };
    // Repeats until a pass finds nothing new, as a document may be looked at before its holder. If
    // A has a window, A holds B and B holds C, but C comes first, then C is found only in the
    // second pass. Two that merely hold each other never get into the set, and so are forgotten.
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
    zosrv::SortByContent(forgotten);
    // Reversed, so that those that show something come before what they show.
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
    // Only holds for showing count. One that merely takes parameters from a document doesn't show
    // it.
    const auto isKept = [&](const ZOxSceneDoc& other) {
        return std::ranges::any_of(zosrv::DocumentRecord::Of(other).keepers, [&](const Keeper& each) {
            return each.IsAlive() && each.hold == ShowsIt &&
                   (each.holder == document.GetSerial() ||
                    std::ranges::count(kept, each.holder, &ZOxSceneDoc::GetSerial));
        });
    };
    const std::vector<ZOxSceneDoc*> all = app->GetAllDocuments();
    // Starts with a number that differs from the size, so that there is a first pass even when
    // nothing is shown now. Each later pass follows holds of what the one before has added.
    for (size_t before = kept.size() + 1; before != kept.size();) {
        before = kept.size();
        for (ZOxSceneDoc* each : all)
            if (isNew(each) && isKept(*each)) {
                // Its components go in first, which keeps each before those that show it.
                std::ranges::copy_if(GetComponents(*each), std::back_inserter(kept), isNew);
                kept.push_back(each);
            }
    }
    return kept;
}

bool ZOxDocManager::IsInUse(const ZOxSceneDoc& document, const std::vector<const ZOxSceneDoc*>& closing) const
{
    const ZOxApp* app = ZOxApp::Get();
    // A document that isn't closing counts for itself and for all that it keeps, including what
    // only its undo steps can bring back.
    return app && std::ranges::any_of(app->GetDocuments(), [&](const auto& each) {
               return !std::ranges::count(closing, each.get()) &&
                      (each.get() == &document || std::ranges::count(GetKept(*each), &document));
           });
}

bool ZOxDocManager::IsLeftOver(const ZOxSceneDoc& document) const
{
    // All must be true: an assembly showed it, it can be changed, it has unsaved steps, and no
    // window reaches it now.
    return zosrv::DocumentRecord::Of(document).wasShown && !document.IsReadOnly() && document.HasUnsavedSteps() &&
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
    // Left over documents are added whichever one closes, together with what they keep, as no
    // window would lead to them.
    for (ZOxSceneDoc* each : app ? app->GetAllDocuments() : std::vector<ZOxSceneDoc*>())
        if (IsLeftOver(*each)) {
            std::ranges::for_each(GetKept(*each), add);
            add(each);
        }
    // Comes after all that it shows, to keep the order.
    add(&document);
    // What remains in use through another window isn't lost. If A and B both show C, closing A
    // alone doesn't list C, but closing both does. The document itself has to be among the closing
    // ones, or its own window takes it off the list.
    std::erase_if(losses, [&](const ZOxSceneDoc* each) {
        return each->IsReadOnly() || !each->HasUnsavedSteps() || IsInUse(*each, closing);
    });
    return losses;
}

std::vector<ZOxSceneDoc*> ZOxDocManager::GetComponents(const ZOxSceneDoc& document) const
{
    std::vector<ZOxSceneDoc*> components;
    if (const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb()))
        CollectComponents(*assembly, components);
    return components;
}

std::vector<ZOxSceneDoc*> ZOxDocManager::GetNeeded(const ZOxSceneDoc& document) const
{
    std::vector<ZOxSceneDoc*> needed;
    // Knowing the document from the start keeps it out of its own result and ends circles of
    // sources.
    std::set<const ZOxSceneDoc*> known{&document};
    const std::function<void(const ZOxSceneDoc&)> collect = [&](const ZOxSceneDoc& from) {
        const auto add = [&](ZOxSceneDoc* each) {
            if (!known.insert(each).second)
                return;
            collect(*each);
            // After the recursion, so that whatever it needs is already in the list.
            needed.push_back(each);
        };
        std::ranges::for_each(GetComponents(from), add);
        std::ranges::for_each(zosrv::SourcesOf(from), add);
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
    // Components are collected through all levels, so assemblies that show the document only
    // indirectly are found too.
    for (ZOxSceneDoc* each : app->GetAllDocuments())
        if (each != &document && std::ranges::count(GetComponents(*each), &document))
            assemblies.push_back(each);
    zosrv::SortByContent(assemblies);
    return assemblies;
}

std::vector<ZOxSceneDoc*> ZOxDocManager::GetSources(const ZOxSceneDoc& document)
{
    std::vector<ZOxSceneDoc*> sources = zosrv::SourcesOf(document);
    // The list grows while it is walked, which brings in sources of sources. An index stays valid
    // when the vector moves its elements; an iterator wouldn't.
    for (size_t i = 0; i < sources.size(); ++i)
        for (ZOxSceneDoc* each : zosrv::SourcesOf(*sources[i]))
            if (!std::ranges::count(sources, each))
                sources.push_back(each);
    return sources;
}

std::vector<uint64_t> ZOxDocManager::GetTaken(const ZOxSceneDoc& document)
{
    std::vector<uint64_t> taken;
    for (const KYxSourceLink* link : zosrv::LinksOf(document))
        taken.push_back(link->GetTaken());
    // Values of linked workbooks go in as their bit patterns, so that even the smallest difference
    // shows: 1.0 becomes 0x3FF0000000000000. Parameters that aren't real numbers are passed over.
    if (const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(document.GetTQuDb()))
        for (const TQuRef<KYxExternalParamFolder>& workbook : unit->GetExternalParamMgr()->GetFolders())
            for (const TQuRef<KYxScalar>& each : workbook->GetParameters())
                if (const auto real = TQuRefCast<KYxReal>(each))
                    taken.push_back(std::bit_cast<uint64_t>(real->GetValue()));
    return taken;
}
