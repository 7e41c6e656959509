/*
 * Mirrors the open documents in a tree control and ties items to the objects they stand for.
 * FillTree goes from the documents down through reps, instances, states, occurrences and factory
 * rows, and a Level compares the children of an item with the wanted ones, so that matching items
 * stay and others are replaced. m_records holds object and tip under the item's handle; groups
 * have no record. When an item is deleted, OnItemDeleted drops its record, and the other methods
 * rely on that.
 */
#include "DebugCommands/States/StateTree.h"

#include "QvSrv/Family/PartDeselUtil.h"
#include "ZOSrv/SceneDoc.h"

// --- What items show -------------------------------------------------------------------------------------------------

const YAZxFactoryRow* BrowserItemData::FactoryRow::Get() const
{
    // The row is looked up by index at each call, so no pointer is kept that a change of the
    // factory's list could leave dangling. A document that is gone, one without a factory and an
    // index past the end give null.
    const YAZxFactory* factory = document.IsGone() ? nullptr : document.GetFactory();
    return factory && index < factory->GetAllFactoryRows().size() ? &factory->GetAllFactoryRows()[index] : nullptr;
}

bool BrowserItemData::FactoryRow::IsActive() const
{
    // Get comes first: it proves that document and factory are there before GetFactory is
    // followed.
    return Get() && document.GetFactory()->GetActiveFactoryRow() == Get();
}

std::vector<std::pair<std::wstring, std::wstring>> BrowserItemData::FactoryRow::GetAttributes() const
{
    std::vector<std::pair<std::wstring, std::wstring>> attributes;
    const TQuRef<KYxDeselTable> table = Get() ? QVxPartDeselUtil::GetTableAndDefaultRow(document.SceneDoc()) : nullptr;
    // For a row that is gone the table is null and the result empty. Index 0 is read from table
    // row 1, index 1 from row 2.
    for (int column = 0; table && column < table->NumCols(); ++column)
        attributes.emplace_back(table->GetColumnLabel(column),
                                QVxPartDeselUtil::GetCellValue(table, int(index) + 1, column)); // row 0 has the labels
    return attributes;
}

namespace {
// IsGone picks among these overloads by the type held. For paths and rows the plain functions win
// over the template; any other type in the variant needs an IsGone of its own, or the visit
// doesn't compile.
bool IsItemGone(const KYxOccurrencePath& path)
{
    return !path.IsValid();
}

bool IsItemGone(const BrowserItemData::FactoryRow& row)
{
    return !row.Get();
}

template <class Object> bool IsItemGone(const Object& object)
{
    return object.IsGone();
}
} // namespace

bool BrowserItemData::IsGone() const
{
    return std::visit([](const auto& each) { return IsItemGone(each); }, object);
}

std::optional<YAZxNotificationRecord> BrowserItemData::GetNotificationRecord() const
{
    if (const auto* rep = As<YAZxLoadedRep>()) {
        const std::optional<YAZxComponent> component = rep->Component();
        return component ? std::optional(component->Notfn_NotificationRecord()) : std::nullopt;
    }
    if (const auto* instance = As<YAZxInstance>())
        return instance->Notfn_RefdNotificationRecord();
    if (const auto* state = As<YAZxState>())
        return state->Notfn_NotificationRecord();
    if (const auto* reference = As<YAZxStateRef>())
        return reference->RefdNotificationRecord();
    return {};
}

std::pair<std::optional<YAZxNotificationRecord>, std::optional<YAZxNotificationRecord>>
BrowserItemData::GetCachedRecords() const
{
    const auto get = [](const YAZxNotificationParticipantInterface& participant) {
        return std::pair(participant.GetCachedPropagationRecord(), participant.GetCachedReactionRecord());
    };
    if (const auto* instance = As<YAZxInstance>())
        return get(*instance);
    // A reference without an instance matches nothing further down and ends with two empty
    // records.
    if (const auto* reference = As<YAZxStateRef>(); reference && reference->Instance())
        return get(YAZxInstance(reference->Instance()));
    if (const auto* path = As<KYxOccurrencePath>())
        return get(YAZxInstance(path->Last()));
    return {};
}

const BrowserItemData* MyTreeCtrl::GetRecord(HTREEITEM item) const
{
    // The pointer leads into the map. It survives changes to other items, but mustn't be used
    // after anything that may delete or refill this one.
    const auto found = m_records.find(item);
    return found == m_records.end() ? nullptr : &found->second;
}

// --- The tree follows the documents ----------------------------------------------------------------------------------

// The children of an item, compared one after the other with what they should be.
class MyTreeCtrl::Level
{
public:
    Level(MyTreeCtrl& tree, HTREEITEM parent)
        : m_tree(tree), m_parent(parent), m_next(parent ? tree.GetChildItem(parent) : tree.GetRootItem())
    {
    }

    HTREEITEM Put(const std::wstring& text) // a group
    {
        // Only the next child is compared, not later ones. With A, B, C present and A, C wanted, A
        // stays, B differs from C, so B and C are deleted and a new C is inserted. A change thus
        // rebuilds all that follows it on this level.
        if (m_next && m_tree.GetItemText(m_next) == text) {
            // The same text may now stand for another object, so the old record goes; the other
            // Put stores the new one.
            m_tree.m_records.erase(m_next);
            return std::exchange(m_next, m_tree.GetNextSiblingItem(m_next));
        }
        DeleteRest();
        return m_tree.InsertItem(text, m_parent ? m_parent : TVI_ROOT);
    }

    HTREEITEM Put(const std::wstring& text, BrowserItemData record)
    {
        const HTREEITEM item = Put(text);
        m_tree.m_records.insert_or_assign(item, std::move(record));
        return item;
    }

    void DeleteRest()
    {
        // The sibling is fetched before the deletion, as a deleted handle can't be asked for it.
        while (m_next)
            m_tree.DeleteItem(std::exchange(m_next, m_tree.GetNextSiblingItem(m_next)));
    }

private:
    MyTreeCtrl& m_tree;
    HTREEITEM m_parent, m_next;
};

void MyTreeCtrl::FillTree()
{
    Level documents(*this, nullptr);
    for (const YAZxLoadedDocument& document : YAZxLoadedDocument::GetAllDocuments()) {
        const HTREEITEM item = documents.Put(document.Path(), {document});
        // AddReps has to come first: its DeleteRest removes whatever stands behind the reps, and
        // that includes a FactoryRows group.
        AddReps(document, item);
        AddFactoryRows(document, item);
    }
    documents.DeleteRest();
}

void MyTreeCtrl::AddReps(const YAZxLoadedDocument& document, HTREEITEM item)
{
    Level reps(*this, item);
    for (const YAZxLoadedRep& rep : document.Reps()) {
        // The mark is part of the text that Level compares. A rep that turns dirty goes from + to
        // *, so its item is replaced, and those behind it too.
        const auto [mark, tooltip] = !rep.IsDatabaseLoaded() ? std::pair(L'-', L"Rep is Unloaded")
                                     : rep.IsDirty()         ? std::pair(L'*', L"Rep is Loaded and dirty")
                                                             : std::pair(L'+', L"Rep is Loaded and clean");
        const HTREEITEM child = reps.Put(rep.Name() + L" (" + rep.TypeAsString() + L") " + mark, {rep, tooltip});
        const std::optional<YAZxComponent> component = rep.Component();
        if (!component)
            continue;
        // One Level serves the instances and both groups, its cursor running on from one to the
        // next. Their order must be the same at each fill.
        Level contents(*this, child);
        AddInstances(*component, contents);
        AddStates(*component, contents.Put(L"States"));
        AddOccurrences(*component, contents.Put(L"Occurrences"));
    }
    reps.DeleteRest();
}

namespace {
std::wstring DescribeInstance(const YAZxInstance& instance)
{
    std::wstring text = instance.Name();
    if (instance.IsInstanceToFactory())
        text += L"[Factory]";
    if (instance.IsInstanceToMember())
        text += L"[Member]";
    if (instance.Suppressed())
        text += L" [Suppressed]";
    else if (instance.Overridden())
        text += L" (" + instance.RefdRepName() + L")";
    // Two states A and B give " [Refd states: A B]"; an empty list adds nothing.
    const auto add = [&](const wchar_t* title, const auto& states) {
        if (states.empty())
            return;
        text += title;
        for (const auto& state : states)
            text += L" " + state.Name();
        text += L"]";
    };
    add(L" [Refd states:", instance.RefdStates());
    add(L" [Refing states:", instance.RefingStates());
    return text;
}
} // namespace

void MyTreeCtrl::AddInstances(const YAZxComponent& component, Level& level)
{
    uint32_t order = 0;
    for (const YAZxInstance& instance : component.Instances()) {
        const HTREEITEM item = level.Put(DescribeInstance(instance),
                                         {instance, FormatText(L"Instance ID: %d, Order ID: %d, Name suffix: %d",
                                                               {instance.Id(), order++, instance.NameSuffix()})});
        if (const std::optional<YAZxComponent> below = instance.RefdComponent()) {
            // Only the level opened here is ended here. The one handed in may not be complete:
            // AddReps still puts its groups on it, and a DeleteRest would throw away their items.
            Level contents(*this, item);
            AddInstances(*below, contents);
            contents.DeleteRest();
        }
    }
}

void MyTreeCtrl::AddStates(const YAZxComponent& component, HTREEITEM item)
{
    Level states(*this, item);
    for (const YAZxState& state : component.States())
        AddStateRefs(state, states.Put(state.Name() + L" (" + state.ClientName() + L")" +
                                           (state.IsSystem() ? L" [System]" : L""),
                                       {state}));
    states.DeleteRest();
}

void MyTreeCtrl::AddStateRefs(const YAZxState& state, HTREEITEM item)
{
    Level references(*this, item);
    for (const YAZxStateRef& reference : state.StateRefs()) {
        const std::optional<YAZxState> target = reference.RefdState();
        references.Put(target ? target->Name() : L"[Unresolved]", {reference});
    }
    references.DeleteRest();
}

void MyTreeCtrl::AddOccurrences(const YAZxComponent& component, HTREEITEM item)
{
    Level occurrences(*this, item);
    for (const KYxOccurrencePath& path : component.ActiveOccurrences()) {
        std::wstring names;
        for (const TQuRef<KYxComponentInstance>& instance : path)
            names += (names.empty() ? L"" : L"/") + instance->GetName();
        occurrences.Put(names, {path});
    }
    occurrences.DeleteRest();
}

void MyTreeCtrl::AddFactoryRows(const YAZxLoadedDocument& document, HTREEITEM item)
{
    const YAZxFactory* factory = document.GetFactory();
    if (!factory)
        return;
    // The group is new and has no children, so each Put appends and no DeleteRest is needed.
    Level rows(*this, InsertItem(L"FactoryRows", item));
    for (size_t i = 0; i < factory->GetAllFactoryRows().size(); ++i) {
        const BrowserItemData::FactoryRow row{document, i};
        rows.Put(row.Get()->GetMemberName() + (row.IsActive() ? L" (Active)" : L""), {row});
    }
}

bool MyTreeCtrl::DeleteLostItems()
{
    // DeleteItem makes OnItemDeleted erase from m_records, which would break the loop over that
    // map. So the handles are gathered first.
    std::vector<HTREEITEM> lost;
    for (const auto& [item, record] : m_records)
        if (record.IsGone())
            lost.push_back(item);
    for (const HTREEITEM item : lost)
        if (m_records.contains(item)) // it hasn't gone with one above it
            DeleteItem(item);
    return !lost.empty();
}

void MyTreeCtrl::OnItemDeleted(NMHDR* header, LRESULT*)
{
    const HTREEITEM item = reinterpret_cast<NMTREEVIEW*>(header)->itemOld.hItem;
    m_records.erase(item);
    // Menu commands read m_contextItem later; with null, GetRecord finds nothing and no dead
    // handle is used.
    if (m_contextItem == item)
        m_contextItem = nullptr;
}

// --- Tips ------------------------------------------------------------------------------------------------------------

intptr_t MyTreeCtrl::OnToolHitTest(CPoint point, TOOLINFO* info) const
{
    UINT hit = 0;
    const HTREEITEM item = HitTest(point, &hit);
    const BrowserItemData* record = item && hit & TVHT_ONITEMLABEL ? GetRecord(item) : nullptr;
    CRect label;
    if (!record || record->tooltip.empty() || !GetItemRect(item, label, TRUE))
        return -1;
    info->hwnd = m_hWnd;
    // With the handle as id, neighbouring items count as different tools. The text isn't copied
    // but points into the record.
    info->uId = reinterpret_cast<uintptr_t>(item);
    info->rect = label;
    info->lpszText = const_cast<wchar_t*>(record->tooltip.c_str());
    return static_cast<intptr_t>(info->uId);
}

void MyTreeCtrl::OnMouseMove(UINT keys, CPoint point)
{
    m_tip.OnMouseMove(*this, point);
    CTreeCtrl::OnMouseMove(keys, point);
}
