// Documents follow those of which they show or take something: after each step, its undo, and when one is read.
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Changes/ChangeCounts.h"
#include "ZOSrv/ChangingTogether.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/DocumentLinks.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/SourceFollower.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Parameters/ParameterCopier.h"
#include "ky/Resources.h"
#include "tqu/TraceUtil.h"
#include "tqu/TxnMgr.h"

namespace {
// The document refers to the other one, which was missing, or couldn't be computed.
bool HasLost(const ZOxSceneDoc& document, const ZOxSceneDoc& other)
{
    // An empty path names no file, so it must not be matched with references at all.
    if (other.GetPathName().empty())
        return false;
    // The path of the other document is brought into its normal form once. That of a reference is
    // brought into it only if the file names already agree, as this runs for the references of
    // many documents.
    const auto isOther = [file = zosrv::Normal(other.GetPathName())](const std::wstring& path) {
        return ToPath(path).filename() == file.filename() && zosrv::Normal(path) == file;
    };
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb());
    // Two kinds of reference count: component instances that are unresolved, and source links
    // without a source unit. One that has found its document is no loss, whatever its path says.
    return (assembly && std::ranges::any_of(assembly->GetInstances(),
                                            [&](const TQuRef<KYxComponentInstance>& each) {
                                                return each->IsUnresolved() && isOther(each->GetFile());
                                            })) ||
           std::ranges::any_of(zosrv::LinksOf(document), [&](const KYxSourceLink* each) {
               return !each->GetSourceUnit() && isOther(each->GetSource());
           });
}

// Adds those that are computed from the document, directly or through others.
void CollectFollowers(const ZOxSceneDoc& document, std::vector<ZOxSceneDoc*>& followers)
{
    // Gathers the direct followers first: the assemblies that show the document, then those that
    // take values from it or miss it. The latter have no link to it yet, and only HasLost finds
    // them.
    std::vector<ZOxSceneDoc*> next = KAxUtil::GetDocManager()->GetAssemblies(document);
    const ZOxApp* app = ZOxApp::Get();
    for (ZOxSceneDoc* each : app ? app->GetAllDocuments() : std::vector<ZOxSceneDoc*>())
        if (each != &document && (std::ranges::count(zosrv::SourcesOf(*each), &document) || HasLost(*each, document)))
            next.push_back(each);
    // The list also serves as the memory of the walk. A document is entered before its own
    // followers are looked for, so documents that refer to each other in a circle don't recurse
    // forever. If B shows A and C shows B, starting at A gives B, then C.
    for (ZOxSceneDoc* each : next)
        if (!std::ranges::count(followers, each)) {
            followers.push_back(each);
            CollectFollowers(*each, followers);
        }
}

// Each behind what it is computed from.
std::vector<ZOxSceneDoc*> SortBySources(std::vector<ZOxSceneDoc*> documents)
{
    // This order decides between documents that don't depend on each other, since the walk below
    // starts from them in turn.
    zosrv::SortByContent(documents);
    std::vector<ZOxSceneDoc*> sorted;
    std::set<ZOxSceneDoc*> known;
    // Walks depth first and appends a document only after its sources and components. If C shows B
    // and B shows A, starting at C still gives A, B, C. A document that isn't in the given list is
    // skipped, together with what lies behind it, and the entry in known is made before going
    // deeper, which also ends circles.
    const std::function<void(ZOxSceneDoc*)> add = [&](ZOxSceneDoc* document) {
        if (!std::ranges::count(documents, document) || !known.insert(document).second)
            return;
        std::ranges::for_each(zosrv::SourcesOf(*document), add);
        std::ranges::for_each(KAxUtil::GetDocManager()->GetComponents(*document), add);
        sorted.push_back(document);
    };
    std::ranges::for_each(documents, add);
    return sorted;
}

// Keeps the steps that touched the document or were started from it, even if such a step changed
// only others. Their order stays, on which GetUndoSteps relies when it takes the last one as the
// newest.
std::vector<const TQuTxn*> StepsOf(const ZOxSceneDoc& document, std::vector<const TQuTxn*> steps)
{
    const TQuDatabase* database = &document.GetTQuDb();
    std::erase_if(steps, [&](const TQuTxn* step) { return !step->Touches(database) && step->GetOrigin() != database; });
    return steps;
}
} // namespace

// While another document is edited in place, its steps can be undone from here too, but only those
// after the last step of this document. With the steps 1 (this), 2 (edited), 3 (this), 4 (edited)
// and 5 (a third one), the result is 1, 3, 4. Step 2 stays out because step 3 came later. If this
// document has no steps, those of the edited one are taken from the beginning.
std::vector<const TQuTxn*> ZOxDocManager::GetUndoSteps(const ZOxSceneDoc& document) const
{
    const std::vector<const TQuTxn*> done = TQuTxnMgr::GetDoneTxns();
    std::vector<const TQuTxn*> steps = StepsOf(document, done);
    if (const ZOxSceneDoc* edited = document.GetInPlaceEditor()->GetServerDocument())
        std::copy_if(steps.empty() ? done.begin() : std::ranges::find(done, steps.back()) + 1, done.end(),
                     std::back_inserter(steps), [&](const TQuTxn* step) { return step->Touches(&edited->GetTQuDb()); });
    return steps;
}

std::vector<const TQuTxn*> ZOxDocManager::GetRedoSteps(const ZOxSceneDoc& document) const
{
    // A new step started from this document makes older undone ones unavailable. Steps that others
    // started don't count here, even if they touched this document.
    uint32_t newest = 0;
    for (const TQuTxn* step : TQuTxnMgr::GetDoneTxns())
        if (step->GetOrigin() == &document.GetTQuDb())
            newest = std::max(newest, step->GetId());
    std::vector<const TQuTxn*> steps = StepsOf(document, TQuTxnMgr::GetUndoneTxns());
    // If the newest own step is 7, one that was undone after 5 is dropped, and one undone after 7
    // or 9 stays. Without own steps newest is 0, and nothing is dropped.
    std::erase_if(steps, [&](const TQuTxn* step) { return step->GetUndoneAfter() < newest; });
    return steps;
}

JAxResult ZOxDocManager::UndoStep(const TQuTxn& step, const ZOxSceneDoc& document)
{
    // Taken before the undo, so that the list of what to follow doesn't depend on what becomes of
    // the step. Following happens whatever the result is, and it's told that steps are gone.
    const std::vector<const TQuDatabase*> changed = step.GetTouched();
    const JAxResult result = TQuTxnMgr::UndoTxn(step.GetId(), nullptr, &document.GetTQuDb());
    Follow(changed, true);
    return result;
}

JAxResult ZOxDocManager::RedoStep(const TQuTxn& step)
{
    // As with undo, the list is taken first. A redo also brings back an earlier state, so models
    // that were waiting for an update are to wait again.
    const std::vector<const TQuDatabase*> changed = step.GetTouched();
    const JAxResult result = TQuTxnMgr::RedoTxn(step.GetId());
    Follow(changed, true);
    return result;
}

void ZOxDocManager::FollowStep(uint32_t transaction)
{
    const std::vector<const TQuTxn*> steps = TQuTxnMgr::GetDoneTxns();
    // Only the newest done step is followed. A transaction that left no step, or isn't the last
    // one, changes nothing here. Follow gets a list of its own, as it works on further documents
    // while it goes through it.
    if (!steps.empty() && steps.back()->GetId() == transaction)
        Follow(std::vector(steps.back()->GetTouched()), false);
}

void ZOxDocManager::TellLostAfterStep(const ZOxSceneDoc& document)
{
    // The set is present but empty: the document counts as behind, and whatever was told before
    // may be told again.
    zosrv::DocumentRecord::Of(document).behind.emplace(); // so it follows once more, and tells what it doesn't find
}

void ZOxDocManager::Follow(const std::vector<const TQuDatabase*>& changed, bool haveStepsGone)
{
    std::vector<ZOxSceneDoc*> followers;
    for (const TQuDatabase* each : changed)
        if (ZOxSceneDoc* document = KAxDocUtil::DocumentOf(each)) {
            zosrv::DocumentRecord& record = zosrv::DocumentRecord::Of(*document);
            // Assemblies compare this number with their own newest step to see whether they have
            // taken in the change.
            record.change = TQuTxnMgr::GetNewestId();
            ShowInLightweightAssemblies(document->GetPathName());
            ResolveShownFully(*document);
            document->UpdateAllViews();
            const bool isComputed = KYxAssembly::Of(document->GetTQuDb()) || !zosrv::LinksOf(*document).empty();
            // A changed document is computed again itself only if it depends on others, and then
            // only if steps were undone or redone, or if it couldn't follow before. After an
            // ordinary step just its followers are computed.
            if (isComputed && (haveStepsGone || record.behind) && !std::ranges::count(followers, document))
                followers.push_back(document);
            CollectFollowers(*document, followers);
        }
    // Sources come first, so each document finds what it takes from others already up to date, and
    // needs to be computed only once.
    for (ZOxSceneDoc* document : SortBySources(std::move(followers)))
        Follow(*document, haveStepsGone);
    // Comes last, since the loops above hold plain pointers to open documents.
    if (ZOxApp* app = ZOxApp::Get())
        app->CloseUnusedCopies();
}

namespace {
JAxResult UpdateModel(const ZOxSceneDoc& document) // a drawing has none
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    return component ? component->Update() : JAxResult();
}

// Once, until it can follow again. Copies in a model state are made anew after each step: their original remembers it.
void TellBehind(const ZOxSceneDoc& document, const JAxResult& reason)
{
    const ZOxSceneDoc* const original = document.GetOriginal();
    if (!original)
        return;
    // The reasons are kept at the original, by their text. Each different one is told once, until
    // Follow succeeds and resets the set.
    std::optional<std::set<std::wstring>>& told = zosrv::DocumentRecord::Of(*original).behind;
    if (!told)
        told.emplace();
    // The reason is inserted before the check for a replay. So one that comes up during a replay
    // counts as told, although nothing is posted.
    if (told->insert(reason.GetString()).second && !KAxUtil::GetTranscriptMgr()->IsReplaying())
        reason.PostResult();
}

void TellObstacle(const ZOxSceneDoc& document)
{
    const JAxResult& obstacle = zosrv::DocumentRecord::Of(document).obstacle;
    TellBehind(document, JAxResult(MSG_ZO_CANNOT_FOLLOW, {document.GetTitle(), obstacle.GetString()}));
}

int s_changingTogether = 0; // how many ZOxChangingTogether there are

void TellObstacles()
{
    // Runs as posted work, and may find that the obstacle has gone by then. While documents are
    // changing together it does nothing, as the destructor of the last ZOxChangingTogether posts
    // it again.
    const ZOxApp* app = ZOxApp::Get();
    if (!app || s_changingTogether > 0)
        return;
    std::vector<ZOxSceneDoc*> documents = app->GetAllDocuments();
    // NoteFollowed overwrites the obstacle with each result, so only documents whose last attempt
    // failed remain. Sorting them puts the source of a trouble before those that suffer from it.
    std::erase_if(documents, [](const ZOxSceneDoc* each) { return zosrv::DocumentRecord::Of(*each).obstacle.IsOk(); });
    for (const ZOxSceneDoc* each : SortBySources(std::move(documents)))
        TellObstacle(*each);
}

// The next document that changes may help, such as another size of the same family. So the user is told after the
// message, and only what is still true then.
void NoteFollowed(const ZOxSceneDoc& document, const JAxResult& result)
{
    zosrv::DocumentRecord& record = zosrv::DocumentRecord::Of(document);
    // A good result is stored as well, as it clears an earlier obstacle that a posted
    // TellObstacles would otherwise still report.
    record.obstacle = result;
    if (result.IsOk())
        return;
    // An existing set must stay: emplacing a new one would forget what was told already.
    if (!record.behind)
        record.behind.emplace();
    // In a replay TellBehind only remembers the reason. Posted work might run after the replay has
    // ended, and would then show the message after all.
    if (KAxUtil::GetTranscriptMgr()->IsReplaying())
        TellObstacle(document); // who replays knows it
    else
        PostWork(&TellObstacles);
}
} // namespace

ZOxChangingTogether::ZOxChangingTogether()
{
    // A count rather than a flag, so that these can be nested. Only when the last one goes are the
    // obstacles told, once for the whole change.
    ++s_changingTogether;
}

ZOxChangingTogether::~ZOxChangingTogether()
{
    if (--s_changingTogether == 0)
        PostWork(&TellObstacles);
}

// It is computed anew from what its own steps have left, so the way there makes no difference.
void ZOxDocManager::Follow(ZOxSceneDoc& document, bool haveStepsGone)
{
    const std::vector<const TQuTxn*> steps = TQuTxnMgr::GetDoneTxns(&document.GetTQuDb());
    // Zero if the document has no steps of its own. Then each component with a noted change counts
    // as news below.
    const uint32_t newestStep = steps.empty() ? 0 : steps.back()->GetId();
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb());
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    JAxResult lost; // what the others don't have any more stays as it is
    JAxResult result = TQuTxnMgr::Follow(document.GetTQuDb(), [&] {
        // The step was an update: the model waits for it again, unless it has to follow others.
        const bool isWaiting = haveStepsGone && component && !component->IsUpToDate();
        // Remembered before anything is resolved, to tell afterwards whether following has marked
        // further features.
        const auto waiting = isWaiting ? component->GetChanged() : std::vector<TQuRef<KYxFeature>>();
        // What undo brought back may be of the lightweight state, or show a component that was read anew since.
        bool hasNews = assembly && document.IsFullyResolvedState() &&
                       std::ranges::any_of(assembly->GetInstances(),
                                           [](const auto& instance) { return bool(instance->GetDisplayMesh()); });
        // Components and files have to be there before values are taken from them, and the values
        // before the model is computed, as it's computed from them.
        Resolve(document);
        zosrv::FollowFiles(document);
        lost = ZOxSourceFollower::FollowAll(ZOxSourceFollower::TakesValues, document);
        for (const ZOxSceneDoc* each : assembly ? GetComponents(document) : std::vector<ZOxSceneDoc*>())
            if (const std::optional<uint32_t> change = zosrv::DocumentRecord::Of(*each).change;
                change && *change >= newestStep) {
                // With 9 as the newest step here, a component that changed at 9 or 12 is news, and
                // one that changed at 5 was taken in already. Equality counts because one step can
                // touch both documents.
                assembly->ComponentChanged(each->GetTQuDb());
                hasNews = true;
            }
        // Nothing new has come from others, so the model is left waiting for its update, as it was
        // before the step that was undone or redone.
        if (isWaiting && !hasNews && component->GetChanged() == waiting)
            return JAxResult();
        if (!assembly)
            return UpdateModel(document);
        const JAxResult followed = assembly->Follow();
        ZOxSourceFollower::FollowAll(ZOxSourceFollower::ShowsValues, document); // texts may show those of components
        return followed;
    });
    // If the model can't be computed, the files are still followed in a second pass of their own.
    // The result of the first one is kept and reported below.
    if (result.IsError())
        TQuTxnMgr::Follow(document.GetTQuDb(), [&] {
            zosrv::FollowFiles(document);
            return JAxResult();
        });
    // Noted after a failure too, because assemblies that show this document come later in the
    // order and compare their steps with it.
    zosrv::DocumentRecord::Of(document).change = TQuTxnMgr::GetNewestId();
    document.UpdateAllViews();
    // Checked only after the pass is complete, so constraints that don't hold are reported, but
    // don't lead to the second pass above.
    if (result.IsOk() && assembly)
        result = assembly->CheckConstraints();
    if (result.IsOk())
        ZOxDocumentChanges::Of(document.GetTQuDb())->NoteComputed();
    NoteFollowed(document, result);
    // Values that a source no longer has keep the document behind, even if its model was computed.
    // A copy in a model state doesn't tell of them. Resetting also forgets the reasons told, so
    // the same trouble is told again if it comes back.
    if (lost.IsError() && !document.GetShownState())
        TellBehind(document, lost);
    else if (result.IsOk())
        zosrv::DocumentRecord::Of(document).behind.reset();
}

void ZOxDocManager::PreviewInAssemblies(const ZOxSceneDoc& document) const
{
    // Only the assemblies that show the document directly get the preview, not those above them.
    // Each has its own transaction, so one that fails doesn't spoil the others.
    for (const ZOxSceneDoc* each : GetAssemblies(document))
        TQuTxnMgr::WrapInUnidentifiedTxn([&] { // one that can't follow stays as it is
            const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(each->GetTQuDb());
            assembly->ComponentChanged(document.GetTQuDb());
            return assembly->FollowPreview();
        });
}

void ZOxDocManager::FollowSource(KYxSourceLink& link, const ZOxSceneDoc& document, const ZOxSceneDoc& source)
{
    link.Resolve(KYxDesignUnit::Of(source.GetTQuDb()), KeepOpen(source, &document, TakesFromIt));
}

void ZOxDocManager::FollowFile(const ZOxSceneDoc& document, const std::wstring& before)
{
    ShowInLightweightAssemblies(before); // which show files
    // Following works through the transaction manager on other documents, so it's left out while a
    // transaction is still running.
    if (!TQuTxnMgr::GetCurrentTxn())
        Follow({&document.GetTQuDb()}, false);
}

namespace {
// A change that can't be computed goes on waiting, so that the user is told again the next time.
void UpdateOpened(const TQuRef<KYxComponent>& component)
{
    // Taken before the update, which may clear the marks even if it fails. All of them are then
    // set again, not just that of the feature that failed.
    const std::vector<TQuRef<KYxFeature>> waiting = component->GetChanged();
    const JAxResult error = component->Update();
    if (error.IsOk())
        return;
    for (const TQuRef<KYxFeature>& each : waiting)
        component->MarkChanged(*each);
    error.PostResult();
}
} // namespace

void ZOxDocManager::ResolveComponents(ZOxSceneDoc& document)
{
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb());
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    // A document that refers to nothing and has no update waiting is left alone.
    if (!assembly && zosrv::LinksOf(document).empty() && (!component || component->IsUpToDate()))
        return;
    const YAZxTracedOperation traced(L"Resolve References", document.GetTitle());
    Resolve(document);
    if (assembly)
        ResolveShownFully(document);
    // Has to come before the model is computed, as in Follow. Links that only show values wait
    // until the end, when the components are up to date.
    const JAxResult lost = ZOxSourceFollower::FollowAll(ZOxSourceFollower::TakesValues, document);
    if (lost.IsError() && !document.GetShownState())
        TellBehind(document, lost);
    if (!assembly) {
        if (component) // a drawing has none
            UpdateOpened(component);
    } else {
        assembly->Follow();
        NoteFollowed(document, assembly->CheckConstraints());
    }
    ZOxSourceFollower::FollowAll(ZOxSourceFollower::ShowsValues, document);
    ZOxDocumentChanges::Of(document.GetTQuDb())->NoteComputed();
}

void ZOxDocManager::ResolveLostComponents()
{
    std::vector<ZOxSceneDoc*> documents = ZOxApp::Get()->GetAllDocuments();
    // Drops the documents in which nothing is missing: no instance is unresolved, and each link
    // has its source unit.
    std::erase_if(documents, [](const ZOxSceneDoc* each) {
        const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(each->GetTQuDb());
        return !(assembly && std::ranges::any_of(assembly->GetInstances(),
                                                 [](const auto& instance) { return instance->IsUnresolved(); })) &&
               std::ranges::all_of(zosrv::LinksOf(*each),
                                   [](const KYxSourceLink* link) { return bool(link->GetSourceUnit()); });
    });
    // Loops over a copy, since CollectFollowers appends to the list itself. It doesn't go on from
    // documents that are already listed, but each of these is a starting point here anyway, so
    // none of their followers is missed.
    for (const ZOxSceneDoc* each : std::vector(documents))
        CollectFollowers(*each, documents);
    for (ZOxSceneDoc* document : SortBySources(std::move(documents)))
        Follow(*document);
}
