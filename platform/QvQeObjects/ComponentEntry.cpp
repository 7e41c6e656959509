/*
 * Builds the top of the browser tree for a part or an assembly and rebuilds it as the model
 * changes. Model events only set a flag; the end of a transaction, an undo or a redo then calls
 * Update, which looks at that flag and at three change counters and calls MakeChildren when
 * something differs. MakeChildren lines up the fixed folders, the family's table, the history with
 * its end marker and the other listed objects, and keeps its own entries in members to use them
 * again. UpdateFolders has to run first there, since the later steps rely on the folders and the
 * marker that it makes.
 */
#include "QvQeObjects/ComponentEntry.h"

#include "JAx/Message.h"
#include "QE/DocManager.h"
#include "QvQeObjects/Resources.h"
#include "QvSrv/Assembly/InPlaceEdit.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "QvVoObjects/ObjectKind.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Part/Part.h"

#include <unordered_map>

TQU_TRANSIENT_META_IMPL(QIxEndOfComputeEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(QVxComponentEntry, QExEntry)
TQU_TRANSIENT_META_IMPL(QIxPartEntry, QVxComponentEntry)
TQU_TRANSIENT_META_IMPL(QIxPartDocEntry, QIxPartEntry)

namespace {
// Whatever is not an assembly gets the name for a part.
std::wstring NameOfEnd(const TQuRef<KYxComponent>& component)
{
    return JAxUtil::LoadJAxMessage(TQuRefCast<KYxAssembly>(component) ? MSG_QV_END_OF_ASSEMBLY : MSG_QV_END_OF_PART);
}
} // namespace

// The marker gets a stop node of its own as its object, made in the transient segment of the
// component's database, so the component must already be in one.
QIxEndOfComputeEntry::QIxEndOfComputeEntry(const TQuRef<KYxComponent>& component)
    : QExEntry(NameOfEnd(component), TQuNew<KYxStopNode>(TQu::DatabaseOf(component)->TransientSegment(), component))
{
}

QVxComponentEntry::QVxComponentEntry(const TQuRef<KYxComponent>& component)
    : QExEntry({}, component), m_component(component)
{
    constexpr uint64_t events =
        TQuEventMask(KYxNodeEvent::Added) | TQuEventMask(KYxNodeEvent::Removed) | TQuEventMask(KYxNodeEvent::Changed);
    TQuNotifier::NotifyOnEventTo(component, *this, events & kAfterChange);
}

// Unlike Of, it uses the database without a test, so the component must be in one. A part gets its
// own class; everything else, an assembly included, gets the base class.
TQuRef<QVxComponentEntry> QVxComponentEntry::New(const TQuRef<KYxComponent>& component)
{
    TQuSegment& segment = TQu::DatabaseOf(component)->TransientSegment();
    if (TQuRefCast<KYxPart>(component))
        return TQuNew<QIxPartDocEntry>(segment, component);
    return TQuNew<QVxComponentEntry>(segment, component);
}

// The result is also empty when the root of the browser is an entry of another class, because the
// cast then fails.
TQuRef<QVxComponentEntry> QVxComponentEntry::Of(const TQuRef<KYxComponent>& component)
{
    const TQuDatabase* database = TQu::DatabaseOf(component);
    const QExDocManager* browser = database ? QExDocManager::Of(*database) : nullptr;
    return browser ? TQuRefCast<QVxComponentEntry>(browser->GetRoot()) : nullptr;
}

// Nothing is rebuilt here, as more changes may follow in the same transaction. However many events
// come, they lead to one rebuild at the next Update.
bool QVxComponentEntry::OnEvent(TQuEvent&)
{
    m_hasChanged = true;
    return false;
}

void QVxComponentEntry::Update()
{
    // While the entry is closed, the flag and the seen counters stay as they are, so a change in
    // that time is not lost for a later Update.
    if (!TQuRef<QVxComponentEntry>(this) || !m_component || !IsOpened())
        return;
    const bool haveRepresentationsChanged = ZOxRepresentation::GetChangeCount() != m_seenRepresentations;
    const bool haveItemsChanged = ZOxSavedClientItem::GetChangeCount() != m_seenItems;
    const bool haveTablesChanged = KYxDeselTable::GetChangeCount() != m_seenTables;
    // The exchange stands first so that the flag is cleared whatever the counters say. Behind them
    // it could be skipped, and a flag left standing would cause a needless rebuild later. The seen
    // counters are brought up to date in UpdateFolders.
    if (!std::exchange(m_hasChanged, false) && !haveRepresentationsChanged && !haveItemsChanged && !haveTablesChanged)
        return;
    MakeChildren();
    if (KAxUtil::GetPreferences()->GetPartPreferences()->GetExtendedNames())
        SetModified(); // dimensions may have changed
}

bool QVxComponentEntry::Activate(const QExAbsPath&)
{
    ZOxSceneDoc* document = KAxDocUtil::DocumentOf(m_component);
    // Without a connected in-place editor there is nothing to lead back from, and the call reports
    // that it did nothing.
    if (!document || !document->GetInPlaceEditor()->IsConnected())
        return false;
    QVxInPlaceEdit::GoTo(*document, {});
    return true;
}

// What every component has, as it is now.
void QVxComponentEntry::UpdateFolders()
{
    TQuSegment& segment = *GetSegment();
    // The origin folder stands for all five entries: they are made together once and then kept, so
    // later rebuilds show the same ones.
    if (!m_origin) {
        m_modelStates = TQuNew<QVxModelStatesFolderEntry>(segment, m_component);
        m_representations = TQuNew<QVxRepresentationFolderEntry>(segment, m_component);
        m_origin = TQuNew<QVxOriginFolderEntry>(segment, m_component);
        m_linked = TQuNew<QVxOleLinkEmbedFolderEntry>(segment, m_component);
        m_end = TQuNew<QIxEndOfComputeEntry>(segment, m_component);
    }
    // The counters are read before the folders are updated, so that a change during the update
    // still shows as a difference next time.
    m_seenRepresentations = ZOxRepresentation::GetChangeCount();
    m_seenItems = ZOxSavedClientItem::GetChangeCount();
    m_seenTables = KYxDeselTable::GetChangeCount();
    for (const TQuRef<QVxFolderEntry>& folder :
         std::initializer_list<TQuRef<QVxFolderEntry>>{m_modelStates, m_representations, m_origin, m_linked})
        folder->Update();
    // A part entry that is not the root, such as one for another form of the part, must not
    // replace the folders that the browser knows.
    if (QExDocManager* browser = QExDocManager::Of(*segment.GetDatabase());
        browser && browser->GetRoot() == TQuRef<QVxComponentEntry>(this)) {
        browser->modelStatesFolder = m_modelStates;
        browser->representationsFolder = m_representations;
    }
}

void QVxComponentEntry::MakeChildren()
{
    if (!m_component)
        return;
    UpdateFolders();
    TQuSegment& segment = *GetSegment();
    // Taken before SetChildren replaces them: they are offered for reuse below, and at the end
    // they are searched for entries that others have added.
    const Entries present = GetMadeChildren();
    Entries children{m_modelStates, m_representations, m_origin};
    if (m_linked->IsNeeded())
        children.push_back(m_linked);
    ShowTable(children);
    const auto append = [&](Objects objects) {
        std::erase_if(objects, [](const TQuRef<KYxNode>& object) { // what holds it has it below itself
            return KYxBrowserUtil::GetBrowserCollectorParent(*object) ||
                   QVxObjectKinds::Get(*object, &QVxObjectKind::isShownByOthers);
        });
        const Entries entries = QVxNodeEntry::ForNodes(objects, present, segment);
        children.insert(children.end(), entries.begin(), entries.end());
    };
    // Behind the marker nothing is computed.
    const std::vector<TQuRef<KYxFeature>> history = m_component->GetAllFeatures();
    // The first truncated feature splits the history, and all that follow go behind the marker.
    // With A, B and a truncated C the order is A, B, marker, C.
    const auto end = std::ranges::find_if(history, [](const TQuRef<KYxFeature>& each) { return each->IsTruncated(); });
    append({history.begin(), end});
    if (end != history.end()) {
        children.push_back(m_end);
        append({end, history.end()});
    }
    for (const QVxObjectKind* kind : QVxObjectKinds::GetListed()) {
        const Objects objects = kind->list(*m_component);
        if (!kind->newFolder)
            append(objects);
        else if (!objects.empty()) {
            // A folder stays in the map when its kind has no objects left. It is then just not
            // shown, and the same entry comes back with the next object.
            TQuRef<QVxNodeFolderEntry>& folder = m_folders[kind];
            if (!folder)
                folder = kind->newFolder(segment, m_component);
            folder->Update();
            children.push_back(folder);
        }
    }
    Arrange(children);
    // With nothing truncated the marker comes after the listed kinds too, not right after the
    // history.
    if (end == history.end())
        children.push_back(m_end);
    // An entry of these classes was either added above or no longer belongs to the model, so
    // taking it over from the old children would show it twice or keep it too long. Empty entries
    // are dropped in the same way.
    const auto isOfModel = [](const TQuRef<QExEntry>& entry) {
        return !entry || TQuRefCast<QVxFolderEntry>(entry) || TQuRefCast<QVxNodeEntry>(entry) ||
               TQuRefCast<QIxEndOfComputeEntry>(entry) || TQuRefCast<QVxDeselTableEntry>(entry);
    };
    for (const TQuRef<QExEntry>& entry : present)
        if (!isOfModel(entry)) // another module has added it
            children.push_back(entry);
    SetChildren(children);
}

void QVxComponentEntry::ShowTable(Entries& children)
{
    const auto table = QVxPartDeselUtil::GetTableAndDefaultRow(KAxDocUtil::DocumentOf(m_component));
    if (!table)
        return;
    const TQuRef<KYxDeselTableNode> node = table->GetRootNode();
    // The entry is kept as long as the table has the same root node. Another root node needs a new
    // entry, as the node is fixed when the entry is made.
    if (!m_table || m_table->GetNode() != node) {
        if (TQuRefCast<KYxAssembly>(m_component))
            m_table = TQuNew<WOxDeselTableEntry>(*GetSegment(), node, QVxDeselTableEntry::Group);
        else
            m_table = TQuNew<QIxDeselTableEntry>(*GetSegment(), node, QVxDeselTableEntry::Group);
    }
    // Needed for a kept entry too, since rows may have come or gone under the same root node.
    m_table->ShowAll();
    children.push_back(m_table);
}

// Only node entries trade places; folders, table and marker keep theirs. If the children are
// origin, A, marker, B and the component arranges A, B as B, A, the result is origin, B, marker,
// A.
void QVxComponentEntry::Arrange(Entries& children) const
{
    // These point into children, which must not grow or shrink until the last loop has written
    // through them.
    std::vector<TQuRef<QExEntry>*> places;
    std::unordered_map<TQuRef<KYxNode>, TQuRef<QExEntry>> entryOf;
    Objects objects;
    for (TQuRef<QExEntry>& child : children)
        if (const auto entry = TQuRefCast<QVxNodeEntry>(child)) {
            places.push_back(&child);
            objects.push_back(entry->GetNode());
            entryOf[objects.back()] = child;
        }
    // The result must hold the same objects, each once: a shorter list would be read past its end,
    // and an unknown object would put an empty entry in the tree.
    const Objects arranged = m_component->ArrangeForBrowser(objects);
    for (size_t i = 0; i < places.size(); ++i)
        *places[i] = entryOf[arranged[i]];
}
