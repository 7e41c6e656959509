/*
 * Numbers the changes of a document and keeps what its file and its assemblies know of them. A
 * ZOxChangeCounter made before a change compares the state afterwards and hands new numbers to the
 * open transaction as a bulletin, which undo and redo swap. ZOxSavedChanges carries the numbers,
 * births and revision in the file: BeforeSave and WriteForFile fill it, Opened reads it back, and
 * AfterSave either takes the document as the new baseline or restores the old entries. Most
 * answers about saving and revisions hang on the id of the newest done step.
 */
#include "ZOSrv/Changes/ChangeCounts.h"

#include "JAx/String.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Changes/Resources.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Part.h"
#include "tqu/FileTypes.h"
#include "tqu/TxnMgr.h"
#include "tqu/Unrecorded.h"
#include "tqu/ValueImpl.h"

constexpr JAxGUID JAxGuidForDocumentChanges = JAxGUID::FromName("ZOxDocumentChanges");

// What the file holds of it.
class ZOxSavedChanges : public TQuIDed
{
    TQU_META(ZOxSavedChanges)

public:
    ZOxSavedChanges();

    struct OfInstance
    {
        uint32_t instance = 0;
        YAZxChangeCounts counts;

        bool operator==(const OfInstance&) const = default;
        template <class Archive> friend void TQuFields(Archive& archive, OfInstance& known)
        {
            archive(known.instance, known.counts);
        }
    };

    TQuValue<YAZxChangeCounts> m_own{this, {}, "own"};
    // GetRevisionOfFile looks this member up in the file by its name, so the two strings have to
    // stay the same.
    TQuValue<JAxGUID> m_revision{this, {}, "revision"};
    TQuVector<JAxGUID> m_usedAt{this, "usedAt"}; // while it had other changes than its file
    TQuVector<OfInstance> m_instances{this, "instances"};
    // Only the instances with false in m_hadStates are listed. One with true is missing after
    // opening, which makes no difference to MeansPrimary: it says no to both.
    TQuVector<uint32_t> m_withoutStates{this, "withoutStates"};
    TQuValue<KYxBirths::All> m_births{this, {}, "births"};
};

TQU_HELPER_META_IMPL(ZOxSavedChanges, TQuIDed)

ZOxSavedChanges::ZOxSavedChanges() = default;

namespace {
// Undo makes an earlier step the newest again, so this id recognises a state the document has been
// in before. With no step done it is kNoTxn, which serves as a key like any other.
uint32_t GetNewestStep(const ZOxSceneDoc& document)
{
    const std::vector<const TQuTxn*> steps = TQuTxnMgr::GetDoneTxns(&document.GetTQuDb());
    return steps.empty() ? kNoTxn : steps.back()->GetId();
}
} // namespace

ZOxDocumentChanges::ZOxDocumentChanges(ZOxSceneDoc* document)
    : TQuInterface(document->GetTQuDb(), JAxGuidForDocumentChanges), m_document(document),
      m_births(document->GetTQuDb())
{
}

ZOxDocumentChanges* ZOxDocumentChanges::Of(const TQuDatabase& database)
{
    return TQu::InterfaceSet(database).Find<ZOxDocumentChanges>(JAxGuidForDocumentChanges);
}

ZOxDocumentChanges* ZOxDocumentChanges::Of(const TQuRefBase& ref)
{
    const TQuDatabase* database = TQu::DatabaseOf(ref);
    return database ? Of(*database) : nullptr;
}

// Adds up per instance, not per component: one with shape 4 that stands in two places gives 8.
// Through GetCounts this goes down into subassemblies. A suppressed instance gives nothing, so the
// sum can fall, which ZOxChangeCounter::Count has to make up for.
uint64_t ZOxDocumentChanges::CountComponentShapes() const
{
    uint64_t count = 0;
    if (const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(m_document->GetTQuDb()))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            if (const ZOxDocumentChanges* component = instance->IsSuppressed() ? nullptr : Of(instance->GetComponent()))
                count += component->GetCounts().shape;
    return count;
}

YAZxChangeCounts ZOxDocumentChanges::GetCounts() const
{
    YAZxChangeCounts counts = m_counts;
    counts.shape += CountComponentShapes();
    return counts;
}

// Suppressed instances are included here, unlike in CountComponentShapes, and a component that
// stands in several places has an entry for each.
auto ZOxDocumentChanges::CollectCounts() const -> InstanceCounts
{
    InstanceCounts counts;
    if (const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(m_document->GetTQuDb()))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            if (const ZOxDocumentChanges* component = Of(instance->GetComponent()))
                counts[instance->GetId()] = component->GetCounts();
    return counts;
}

void ZOxDocumentChanges::NoteComputed()
{
    m_computed = CollectCounts();
    if (const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(m_document->GetTQuDb()))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            if (const ZOxSceneDoc* component = KAxDocUtil::OriginalOf(instance->GetComponent());
                component && instance->GetModelState().empty())
                m_hadStates.try_emplace(instance->GetId(), !ZOxModelState::GetAll(*component).empty());
}

bool ZOxDocumentChanges::MeansPrimary(const KYxComponentInstance& instance) const
{
    // An instance that was not noted gives false, as does one whose component already had states.
    const auto found = m_hadStates.find(instance.GetId());
    return found != m_hadStates.end() && !found->second;
}

std::optional<YAZxChangeCounts> ZOxDocumentChanges::GetComputed(const KYxComponentInstance& instance) const
{
    const auto found = m_computed.find(instance.GetId());
    return found == m_computed.end() ? std::nullopt : std::optional(found->second);
}

// --- Files -----------------------------------------------------------------------------------------------------------

std::optional<YAZxChangeCounts> ZOxDocumentChanges::GetSaved(const KYxComponentInstance& instance) const
{
    if (const auto saved = m_document->GetTQuDb().MainSegment().FindHelper<ZOxSavedChanges>())
        for (const ZOxSavedChanges::OfInstance& each : saved->m_instances)
            if (each.instance == instance.GetId())
                return each.counts;
    return {};
}

void ZOxDocumentChanges::BeforeSave()
{
    if (!KYxComponent::Of(m_document->GetTQuDb()))
        return;
    const TQuUnrecorded saving; // no step takes back what the file holds
    TQuSegment& segment = m_document->GetTQuDb().MainSegment();
    TQuRef<ZOxSavedChanges> saved = segment.FindHelper<ZOxSavedChanges>();
    if (!saved)
        saved = TQuNew<ZOxSavedChanges>(segment);
    // The old entries have to be put aside before they are overwritten below, as AfterSave needs
    // them when saving fails.
    m_savedBefore.clear();
    for (const ZOxSavedChanges::OfInstance& each : saved->m_instances)
        m_savedBefore.emplace(each.instance, each.counts);
    // Only the document's own numbers, without the shapes of components that GetCounts adds.
    // Opened puts them back into m_counts, where the sum would make the components count twice.
    saved->m_own = m_counts;
    std::vector<ZOxSavedChanges::OfInstance> known;
    for (const auto& [instance, counts] : CollectCounts())
        known.push_back({instance, counts});
    saved->m_instances = std::move(known);
    std::vector<uint32_t> withoutStates;
    for (const auto& [instance, hadStates] : m_hadStates)
        if (!hadStates)
            withoutStates.push_back(instance);
    saved->m_withoutStates = std::move(withoutStates);
}

void ZOxDocumentChanges::AfterSave(bool isSaved)
{
    if (isSaved) {
        m_hasOtherChanges = false;
        NoteFile();
        return;
    }
    // The file still has the old entries, and GetSaved answers from this helper, so it must not go
    // on giving the counts that were meant for the failed file.
    if (const auto saved = m_document->GetTQuDb().MainSegment().FindHelper<ZOxSavedChanges>()) {
        const TQuUnrecorded saving;
        std::vector<ZOxSavedChanges::OfInstance> known;
        for (const auto& [instance, counts] : m_savedBefore)
            known.push_back({instance, counts});
        saved->m_instances = std::move(known);
    }
}

void ZOxDocumentChanges::WriteForFile() const
{
    if (!KYxComponent::Of(m_document->GetTQuDb()))
        return;
    TQuSegment& segment = m_document->GetTQuDb().MainSegment();
    TQuRef<ZOxSavedChanges> saved = segment.FindHelper<ZOxSavedChanges>();
    if (!saved)
        saved = TQuNew<ZOxSavedChanges>(segment);
    saved->m_births = m_births.GetAll();
    // If this step has no revision yet, GetRevision makes one and keeps it, so the document and
    // what is written agree on it.
    saved->m_revision = GetRevision();
}

void ZOxDocumentChanges::Opened()
{
    // This comes first and without a condition, so that a file without ZOxSavedChanges also counts
    // as saved once it is open.
    NoteFile();
    if (const auto saved = m_document->GetTQuDb().MainSegment().FindHelper<ZOxSavedChanges>()) {
        // Both start from the saved numbers, so the next change gets the one after them.
        m_counts = m_lastGiven = saved->m_own;
        for (const uint32_t instance : saved->m_withoutStates)
            m_hadStates.insert_or_assign(instance, false);
        m_births.SetAll(saved->m_births);
        // Stored under the newest step, so that GetRevision returns the file's revision until a
        // step is made, instead of drawing a new one.
        m_revisions[GetNewestStep(*m_document)] = saved->m_revision;
    }
}

// Sets the baseline for IsSaved, HasTakenSaved and HasPlacesToSave in one go; they would
// contradict each other if only a part of it moved on.
void ZOxDocumentChanges::NoteFile()
{
    m_savedAt = GetNewestStep(*m_document);
    m_savedTaken = ZOxDocManager::GetTaken(*m_document);
    m_savedPlaces.clear();
    if (const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(m_document->GetTQuDb()))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            m_savedPlaces[instance->GetId()] = instance->GetPosition();
}

bool ZOxDocumentChanges::IsSaved() const
{
    // Undo back to the saved step makes the document saved again: saved at step 12, it is unsaved
    // after 13 and saved once 13 is undone. A change without a step leaves no such trace, so its
    // flag stays until a save succeeds. Before the first NoteFile m_savedAt is empty and equals no
    // step, not even kNoTxn.
    return !m_hasOtherChanges && m_savedAt == GetNewestStep(*m_document);
}

bool ZOxDocumentChanges::HasTakenSaved(const std::vector<ZOxSceneDoc*>& saving) const
{
    if (ZOxDocManager::GetTaken(*m_document) == m_savedTaken)
        return false;
    // One source that is neither saved nor in the list being saved is enough for false, since what
    // was taken from it could still be thrown away.
    const std::vector<ZOxSceneDoc*> sources = ZOxDocManager::GetSources(*m_document);
    return std::ranges::all_of(sources, [&](const ZOxSceneDoc* each) {
        return Of(each->GetTQuDb())->IsSaved() || std::ranges::count(saving, each);
    });
}

bool ZOxDocumentChanges::HasPlacesToSave() const
{
    const TQuRef<KYxAssembly> assembly = s_needsPlaces ? KYxAssembly::Of(m_document->GetTQuDb()) : nullptr;
    return assembly && std::ranges::any_of(assembly->GetInstances(), [&](const auto& instance) {
               // An instance that wasn't there at the last NoteFile has no saved place to compare
               // with and is passed over.
               const auto saved = m_savedPlaces.find(instance->GetId());
               return saved != m_savedPlaces.end() && !instance->GetPosition().isEqualTo(saved->second);
           });
}

// --- Revisions -------------------------------------------------------------------------------------------------------

JAxGUID ZOxDocumentChanges::GetRevision() const
{
    // Revisions are drawn when first asked for and then stay with their step. If step 7 has A and
    // step 8 has B, undoing 8 gives A again, and redoing it gives B.
    const auto [revision, isNew] = m_revisions.try_emplace(GetNewestStep(*m_document));
    if (isNew)
        revision->second.Randomize();
    return revision->second;
}

JAxGUID ZOxDocumentChanges::StartRevision()
{
    // The change stays when older steps are undone, so none of the earlier revisions describes a
    // state that can come back.
    m_revisions.clear();
    return GetRevision();
}

void ZOxDocumentChanges::KeepRevision()
{
    // While the step is open, GetRevision still answers for the last one done. Its revision is
    // entered under the open step's id, so it goes on being valid when that step becomes the
    // newest. Without an open transaction nothing happens.
    if (const TQuTxn* step = TQuTxnMgr::GetCurrentTxn())
        m_revisions[step->GetId()] = GetRevision();
}

JAxGUID ZOxDocumentChanges::NoteUnsavedUse()
{
    const JAxGUID revision = GetRevision(), inFile = GetRevisionOfFile(m_document->GetPathName());
    const auto saved = m_document->GetTQuDb().MainSegment().FindHelper<ZOxSavedChanges>();
    // A null result means there is nothing to remember: the document has no helper, has the
    // revision of its file, or is unchanged since it was read or saved.
    if (!saved || revision == inFile || IsSaved())
        return {};
    const TQuUnrecorded noting; // undo leaves alone what was made
    if (!WasUsedAt(revision))
        saved->m_usedAt.push_back(revision);
    return inFile;
}

bool ZOxDocumentChanges::WasUsedAt(const JAxGUID& revision) const
{
    const auto saved = m_document->GetTQuDb().MainSegment().FindHelper<ZOxSavedChanges>();
    return saved && saved->m_usedAt.Find(revision) != TQuVector<JAxGUID>::npos;
}

JAxGUID ZOxDocumentChanges::GetRevisionOfFile(const std::wstring& file)
{
    return TQu::ReadMemberInFile<JAxGUID>(JAx::MakeNarrowString(file), ZOxSavedChanges::_GetMeta(), "revision")
        .value_or(JAxGUID());
}

// --- Changes without a step ------------------------------------------------------------------------------------------

JAxResult ZOxDocumentChanges::ChangeWithoutStep(const std::function<JAxResult()>& change)
{
    // Previews go before the counter is made. Otherwise its state from before would contain them,
    // and taking them back would look like a part of the change.
    TQuTxnMgr::TakeBackPreviews();
    const ZOxChangeCounter counter(*m_document);
    const JAxResult result = TQuTxnMgr::WrapInUnidentifiedTxn([&] {
        const JAxResult error = change();
        // Counting has to happen inside the transaction, because Count looks at its objects and
        // adds the bulletin to it. A failed change gets no numbers.
        if (error.IsOk())
            counter.Count();
        return error;
    });
    if (result.IsError())
        return result;
    m_hasOtherChanges = true;
    StartRevision();
    NoteComputed();
    KAxUtil::GetDocManager()->PreviewInAssemblies(*m_document); // which make no step of it either
    // The assemblies have just followed the change, so what they know is brought up to date as
    // well. GetComputed would otherwise give the counts from before and they would seem to be
    // behind.
    for (const ZOxSceneDoc* assembly : KAxUtil::GetDocManager()->GetAssemblies(*m_document))
        Of(assembly->GetTQuDb())->NoteComputed();
    return result;
}

// --- Ownership -------------------------------------------------------------------------------------------------------

namespace {
// Looks through the open documents only, leaving out those with a shown state. OriginalOf lets an
// instance match that holds a copy of the component for a model state. Without an application
// there are no places.
std::vector<TQuRef<KYxComponentInstance>> FindPlaces(const ZOxSceneDoc& component)
{
    std::vector<TQuRef<KYxComponentInstance>> places;
    const ZOxApp* app = ZOxApp::Get();
    for (const ZOxSceneDoc* document : app ? app->GetAllDocuments() : std::vector<ZOxSceneDoc*>())
        if (const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document->GetTQuDb());
            assembly && !document->GetShownState())
            for (const TQuRef<KYxComponentInstance>& each : assembly->GetInstances())
                if (KAxDocUtil::OriginalOf(each->GetComponent()) == &component)
                    places.push_back(each);
    return places;
}
} // namespace

TQuRef<KYxComponentInstance> ZOxDocumentChanges::FindOwner() const
{
    for (const TQuRef<KYxComponentInstance>& each : FindPlaces(*m_document))
        if (each->GetOwnership() != KYxComponentInstance::NoOwnership)
            return each;
    return {};
}

bool ZOxDocumentChanges::IsExclusivelyOwned() const
{
    const TQuRef<KYxComponentInstance> owner = FindOwner();
    return owner && owner->GetOwnership() == KYxComponentInstance::ExclusiveOwnership;
}

JAxResult ZOxDocumentChanges::SetOwnership(const TQuRef<KYxComponentInstance>& owner,
                                           KYxComponentInstance::EOwnership ownership)
{
    // Exclusive ownership is refused as soon as the component has another place in an open
    // assembly. Other kinds of ownership are set without this search.
    if (ownership == KYxComponentInstance::ExclusiveOwnership)
        for (const TQuRef<KYxComponentInstance>& each : FindPlaces(*m_document))
            if (each != owner)
                return JAxResult(MSG_ZO_STANDS_ELSEWHERE, {owner->GetName(), KAxDocUtil::DocumentOf(each)->GetTitle()});
    // The instance belongs to the assembly, so it is the assembly's document, not the component's,
    // that has changed and must be saved.
    return Of(owner)->ChangeWithoutStep([&] {
        owner->SetOwnership(ownership);
        return JAxResult();
    });
}

// --- Counting --------------------------------------------------------------------------------------------------------

class ZOxDocumentChanges::Bulletin : public TQuTxnBulletin
{
public:
    Bulletin(ZOxDocumentChanges& changes, const YAZxChangeCounts& counts)
        : TQuTxnBulletin(&changes.m_document->GetTQuDb().MainSegment()), m_changes(changes), m_other(counts)
    {
        // Making the bulletin already puts the new numbers in force and leaves the old ones in
        // m_other. From 4 to 5: undo swaps 4 back and keeps 5 for redo. This works because each
        // call reverses the one before. m_lastGiven is left out, so after the undo the next change
        // gets 6, not 5 again.
        Swap();
    }

    void Abort() override { Swap(); }
    void Undo() override { Swap(); }
    void Redo() override { Swap(); }

private:
    void Swap() { std::swap(m_changes.m_counts, m_other); }

    ZOxDocumentChanges& m_changes;
    YAZxChangeCounts m_other;
};

// The order of the members matters: m_changes must be set before m_countsBefore and before
// GetState, which both read it. The document needs its ZOxDocumentChanges already.
ZOxChangeCounter::ZOxChangeCounter(const ZOxSceneDoc& document)
    : m_document(document), m_changes(*ZOxDocumentChanges::Of(document.GetTQuDb())), m_countsBefore(m_changes.m_counts),
      m_before(GetState())
{
}

auto ZOxChangeCounter::GetState() const -> State
{
    State state;
    const TQuRef<KYxComponent> component = KYxComponent::Of(m_document.GetTQuDb());
    if (!component)
        return state;
    for (const TQuRef<KYxFeature>& feature : component->GetAllFeatures())
        state.contents.push_back(feature);
    if (const auto part = TQuRefCast<KYxPart>(component))
        state.bodies = part->GetSolidModelerBodies();
    if (const auto assembly = TQuRefCast<KYxAssembly>(component))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
            state.contents.push_back(instance);
            state.places.push_back({instance->GetId(), instance->IsSuppressed(), instance->GetPosition()});
        }
    // Count uses this sum only to keep totals from repeating. A component's new shape doesn't
    // raise the assembly's own number, as GetCounts adds it anyway.
    state.componentShapes = m_changes.CountComponentShapes();
    state.parameterCount = size_t(std::ranges::count_if(component->GetFragment()->GetVariables(),
                                                        [](const auto& each) { return bool(each.second); }));
    return state;
}

void ZOxChangeCounter::Count() const
{
    if (!KYxComponent::Of(m_document.GetTQuDb()))
        return;
    const State now = GetState();
    // The number of variables shows when some were added or removed. A changed value leaves it as
    // it was, so the transaction's objects are searched for a scalar of this document. Count
    // therefore needs an open transaction.
    const bool haveParametersChanged =
        now.parameterCount != m_before.parameterCount ||
        std::ranges::any_of(TQuTxnMgr::GetCurrentTxn()->GetObjects(), [&](const TQuRef<TQuIDed>& object) {
            return TQuRefCast<KYxScalar>(object) && TQu::DatabaseOf(object) == &m_document.GetTQuDb();
        });

    YAZxChangeCounts counts = m_changes.m_counts;
    // What was counted since is a part of the same change.
    const auto count = [&](uint64_t YAZxChangeCounts::* which, bool hasChanged) {
        // A number that already differs from the one at the start was raised by an earlier Count
        // for the same change and stays.
        if (hasChanged && counts.*which == m_countsBefore.*which)
            counts.*which = ++(m_changes.m_lastGiven.*which);
    };
    // A component that goes takes its number along. The assembly's own makes up for it, or the sum could be an old one.
    uint64_t& highest = m_changes.m_highestShape;
    // With an own shape of 2 and a component at 5 the total is 7. When the component goes,
    // m_lastGiven rises to 7 and the own number becomes 8, so the total is new, where 3 could have
    // been an old one. The condition also keeps the unsigned subtraction from wrapping.
    highest = std::max(highest, m_countsBefore.shape + m_before.componentShapes);
    if (highest > now.componentShapes)
        m_changes.m_lastGiven.shape = std::max(m_changes.m_lastGiven.shape, highest - now.componentShapes);
    count(&YAZxChangeCounts::shape, now.bodies != m_before.bodies || now.places != m_before.places);
    count(&YAZxChangeCounts::parameters, haveParametersChanged);
    count(&YAZxChangeCounts::contents, now.contents != m_before.contents);
    highest = std::max(highest, counts.shape + now.componentShapes);
    if (counts != m_changes.m_counts)
        TQuTxnMgr::AddBulletin(std::make_unique<ZOxDocumentChanges::Bulletin>(m_changes, counts));
}
