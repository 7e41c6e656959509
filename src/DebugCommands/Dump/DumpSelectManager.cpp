/*
 * Keeps one selector for each object it shows, and draws them in up to four selection sets of the
 * document in the view. Select finds the place of a tree row in that view, has CreateSelector make
 * the set and the selector, and draws it. All sets belong to one document at a time, and while
 * there are selectors the view stays with it. Transactions lead to a single later refresh, which
 * drops objects that are gone and draws the others again.
 */
#include "DebugCommands/Dump/DumpSelectManager.h"

#include "DebugCommands/Dump/DumpDocDlg.h"
#include "DebugCommands/Dump/DumpSelectors.h"
#include "KU/SelectionSetMgr.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/PathUtil.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"

#include <ranges>

namespace {
struct HighlightSet
{
    const wchar_t* name;
    JOxColor (ZOxColorScheme::*getColor)() const;
};
// Indexed by ESet, so the order must follow the enum: Predecessor is 2 and takes the tertiary
// colour, Successor is 3 and takes the secondary one.
constexpr std::array<HighlightSet, QVxDumpSelectManager::SetCount> kHighlightSets{{
    {L"kQVxDumpSelectManagerSelSetName1", &ZOxColorScheme::GetPrimarySelectColor},
    {L"kQVxDumpSelectManagerSelSetName2", &ZOxColorScheme::GetHighlightColor},
    {L"kQVxDumpSelectManagerSelSetName3", &ZOxColorScheme::GetTertiarySelectColor},
    {L"kQVxDumpSelectManagerSelSetName4", &ZOxColorScheme::GetSecondarySelectColor},
}};

// The first place in which the component stands there.
bool FindPlaceIn(const TQuRef<KYxComponent>& whole, const TQuRef<KYxComponent>& component, KYxOccurrencePath& path)
{
    // The path stays empty here, so an empty path can mean the whole itself as well as not found.
    if (whole == component)
        return true;
    const auto assembly = TQuRefCast<KYxAssembly>(whole);
    for (const auto& instance : assembly ? assembly->GetInstances() : std::vector<TQuRef<KYxComponentInstance>>()) {
        // Depth first, and popped again when the branch fails, so on success the path holds just
        // the instances that lead down. If the whole has B1 and then P2, and the component is P2's
        // and also that of P1 inside B1, the result is B1, P1.
        path.Push(instance);
        if (FindPlaceIn(instance->GetComponent(), component, path))
            return true;
        path.Pop();
    }
    return false;
}

// From what the view shows to the component: the user looks at an assembly while the dump is that of a part in it.
KYxOccurrencePath FindPlaceInView(const VOxSceneView& view, const TQuRef<KYxComponent>& component)
{
    KYxOccurrencePath path;
    const ZOxSceneDoc* shown = view.GetDocument();
    if (!shown)
        return path;
    const ZOxInPlaceEditor& editor = *shown->GetInPlaceEditor();
    // A component that is edited in place may stand in the assembly several times; the editor
    // knows which one is meant, while the search would take the first.
    if (editor.IsConnected() && KYxComponent::Of(editor.GetServerDocument()->GetTQuDb()) == component)
        QVxPathUtil::PathToPath(editor.GetScenePath(), path);
    else
        FindPlaceIn(KYxComponent::Of(shown->GetTQuDb()), component, path);
    return path;
}
} // namespace

QVxDumpSelectManager::QVxDumpSelectManager(QVxDumpDocDlg* dialog) : m_dialog(dialog) {}

QVxDumpSelectManager::~QVxDumpSelectManager()
{
    // The selectors are cleared while their sets and the observer still exist; as members, both
    // would be destroyed before the list of selectors.
    RemoveAll();
    ReleaseSets();
}

void QVxDumpSelectManager::Select(HTREEITEM item, const TQuDumpRef& object, uint16_t set)
{
    // An empty list also lets GetView choose the view anew, instead of staying with the document
    // of the last selection.
    if (set == Primary)
        RemoveAll();
    // An object has one selector at most, so it leaves its former set first. If it was the primary
    // one, all others go with it.
    Deselect(object);
    if (!GetOptions().DrawSelection)
        return;
    // The item is that of the primary object here. A row of the object's own gives the better
    // place; without one the item stays as it is.
    if (set != Primary)
        if (const HTREEITEM beside = FindItemBeside(item, object))
            item = beside;
    if (std::unique_ptr<QVxDumpSelector> selector = CreateSelector(object, GetPlace(item), set)) {
        m_selectors.push_back(std::move(selector));
        DrawSelector(*m_selectors.back());
    }
}

void QVxDumpSelectManager::Deselect(const TQuDumpRef& object)
{
    const auto found = std::ranges::find(m_selectors, object, [](const auto& each) { return each->GetObject(); });
    if (found == m_selectors.end())
        return;
    if ((*found)->GetSet() == Primary) {
        RemoveAll();
        return;
    }
    (*found)->Clear();
    m_selectors.erase(found);
}

void QVxDumpSelectManager::RefreshAll()
{
    // With drawing switched off, selectors whose objects still exist are kept but not drawn, so a
    // later call can show them again.
    for (const std::unique_ptr<QVxDumpSelector>& selector : m_selectors)
        selector->Clear();
    std::erase_if(m_selectors, [](const auto& selector) { return !selector->GetObject(); });
    if (GetOptions().DrawSelection)
        for (const std::unique_ptr<QVxDumpSelector>& selector : m_selectors)
            DrawSelector(*selector);
}

void QVxDumpSelectManager::RefreshLater()
{
    // Three commits before the worker runs make one refresh: the first sets the flag, the other
    // two return. Without selectors the flag isn't touched.
    if (m_selectors.empty() || std::exchange(m_isRefreshing, true))
        return;
    JAxAsyncProvider::StartAsyncWorker(
        [this] {
            // Reset before the work, so that a transaction during the refresh can ask for another
            // one.
            m_isRefreshing = false;
            RefreshAll();
        },
        {this});
}

void QVxDumpSelectManager::RemoveAll()
{
    // The sets remain, and the next selection in the same document uses them again.
    for (const std::unique_ptr<QVxDumpSelector>& selector : m_selectors)
        selector->Clear();
    m_selectors.clear();
}

void QVxDumpSelectManager::DrawSelector(QVxDumpSelector& selector)
{
    selector.Prepare();
    if (GetOptions().DrawCoordinates) {
        selector.HighlightWithCoordinates();
        selector.DrawCoordinates();
    } else
        selector.Highlight();
}

// --- For selectors ---------------------------------------------------------------------------------------------------

std::unique_ptr<QVxDumpSelector> QVxDumpSelectManager::CreateSelector(const TQuDumpRef& object,
                                                                      const QVxDumpPlace& place, uint16_t set)
{
    // Guards the arrays that are indexed by set.
    if (set >= SetCount)
        return nullptr;
    // Must come before Attach: until then GetSelectionSet may return null for this set, or a set
    // of another document.
    MakeSet(set);
    std::unique_ptr<QVxDumpSelector> selector = object ? MakeSelector(object) : nullptr;
    if (selector)
        selector->Attach(*this, object, place, set);
    return selector;
}

const QVxDumpDocSelectOptions& QVxDumpSelectManager::GetOptions() const
{
    return m_dialog->GetSelectOptions();
}

ZOxSceneDoc* QVxDumpSelectManager::GetDocument() const
{
    return m_dialog->GetShownDocument();
}

// The part that is dumped may have a window of its own, but the user looks at an assembly with it. What is drawn stays
// where it began.
VOxSceneView* QVxDumpSelectManager::GetView() const
{
    if (!m_selectors.empty() && m_setOwner)
        if (VOxSceneView* view = VOxSceneUtil::GetViewOf(m_setOwner->GetDocument()))
            return view;
    ZOxSceneDoc* document = GetDocument();
    VOxSceneView* active = VOxSceneUtil::GetActiveView();
    // The path is empty when the active view shows the dumped document itself or nothing of it.
    // Then the document's own view comes first, and the active one is the last resort.
    if (document && active && !FindPlaceInView(*active, KYxComponent::Of(document->GetTQuDb())).IsEmpty())
        return active;
    VOxSceneView* view = VOxSceneUtil::GetViewOf(document);
    return view ? view : active;
}

SmartPtr<ZOxSelection> QVxDumpSelectManager::MakeSelection(HTREEITEM item) const
{
    return QVxDumpKYxNodeSelector::MakeSelection(m_dialog->GetTreeItemData(item).As<KYxNode>(),
                                                 GetPlace(item).component);
}

// --- Places ----------------------------------------------------------------------------------------------------------

// An object of a list may have a row of its own beside the one of which the list tells.
HTREEITEM QVxDumpSelectManager::FindItemBeside(HTREEITEM item, const TQuDumpRef& object) const
{
    const HTREEITEM parent = m_dialog->GetParentTreeItem(item);
    return parent ? m_dialog->FindTreeItem(object, parent) : nullptr;
}

QVxDumpPlace QVxDumpSelectManager::GetPlace(HTREEITEM item) const
{
    QVxDumpPlace place;
    const ZOxSceneDoc* document = GetDocument();
    const TQuRef<KYxComponent> root = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    const VOxSceneView* view = GetView();
    if (!root || !view)
        return place;
    // First the way from the shown document to the dumped one, then the way inside the dump. If
    // the view has the dumped component as S1 and the row is below B1, the occurrence is S1, B1.
    place.occurrence = FindPlaceInView(*view, root);
    for (const auto& instance : KYxOccurrenceUtil::GetPath(root, m_dialog->GetOccurrencePath(item)))
        place.occurrence.Push(instance);
    if (!place.occurrence.IsEmpty())
        QVxPathUtil::PathToPath(place.occurrence, place.component, true);
    else {
        // No instances at all: the component is seen in its own document, directly under the scene
        // root.
        place.component.Push(document->GetSceneRoot());
        place.component.Push(QVxComponentNode::GetNodeOf(root));
    }

    // The scene rows that lead to this one, from the component on in its place.
    std::vector<TQuRef<VOxSceneNode>> nodes;
    // Goes up from the row, passes over other rows until the first scene node, then takes the
    // unbroken run of scene nodes and stops where it ends.
    for (; item; item = m_dialog->GetParentTreeItem(item))
        if (const auto node = m_dialog->GetTreeItemData(item).As<VOxSceneNode>())
            nodes.push_back(node);
        else if (!nodes.empty())
            break;
    // From the top down. For rows R, C, N, where C is the node of the component, R is pushed, C
    // replaces everything with the component's path, and N is added to that. If no row matches,
    // the path has only the nodes of the rows.
    for (const TQuRef<VOxSceneNode>& node : nodes | std::views::reverse)
        if (node == place.component.Top())
            place.scene = place.component;
        else
            place.scene.Push(node);
    return place;
}

// --- Sets ------------------------------------------------------------------------------------------------------------

void QVxDumpSelectManager::MakeSet(uint16_t set)
{
    const VOxSceneView* view = GetView();
    ZOxSceneDoc* owner = view && view->GetDocument() ? view->GetDocument() : GetDocument();
    // One owner stands for all the sets, so another document means releasing every one. The
    // selectors are cleared before that but stay in the list, and RefreshAll can draw them again.
    if (m_setOwner && m_setOwner->GetDocument() != owner) {
        for (const std::unique_ptr<QVxDumpSelector>& selector : m_selectors)
            selector->Clear();
        ReleaseSets();
    }
    // A set is made once for each owner, and its colour is read only then.
    if (m_sets[set] || !owner)
        return;
    m_setOwner = owner->GetDump();
    m_sets[set] = owner->GetSelectionSetMgr()->Get(kHighlightSets[set].name, true);
    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    m_sets[set]->SetColor((scheme.*kHighlightSets[set].getColor)());
}

void QVxDumpSelectManager::ReleaseSets()
{
    // The document may be gone by now; then there is no manager to remove the sets from, and they
    // are only emptied.
    ZOxSceneDoc* owner = m_setOwner ? m_setOwner->GetDocument() : nullptr;
    for (size_t i = 0; i < m_sets.size(); ++i)
        if (const SmartPtr<ZOxSelectionSet> set = std::exchange(m_sets[i], nullptr)) {
            if (owner)
                owner->GetSelectionSetMgr()->Remove(kHighlightSets[i].name, set);
            set->RemoveAll();
        }
    m_setOwner = nullptr;
}
