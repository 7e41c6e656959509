/*
 * Shows an object and what is below it as a tree that is filled on demand and kept in step with
 * the model. A row whose children aren't loaded yet holds a placeholder, which FillChildren
 * replaces before the row is opened or searched. m_rows maps the real rows to their objects and
 * formats, and painting, searching and copying go through it; m_found keeps the matches of the
 * last search. Both must lose a row when it is deleted, as its handle means nothing afterwards.
 * Selecting a row tells the dialog which object to show.
 */
#include "DebugCommands/Dump/DumpDocTreeCtrl.h"

#include "DebugCommands/Dump/DumpDocDlg.h"
#include "MFC/App.h"
#include "QE/Entry.h"
#include "QvSrv/Debug/DebugGeomNode.h"
#include "VOData/DisplayList.h"
#include "VOData/PrimAttr.h"
#include "VOData/SceneNode.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/ComponentInstance.h"

#include <cwctype>

BEGIN_MESSAGE_MAP(QVxDumpDocTreeCtrl, QVxTreeCtrl)
ON_WM_KEYDOWN()
ON_NOTIFY_REFLECT(TVN_ITEMEXPANDING, OnItemExpanding)
END_MESSAGE_MAP()

bool QVxDumpHealth::IsSick(const TQuDumpRef& object)
{
    const TQuRef<KYxNode> node = object.As<KYxNode>();
    const TQuRef<KYxComponent> component = node ? KYxComponent::Of(*node) : nullptr;
    // Health is known only for a node within a component. Whatever else is dumped counts as not
    // sick.
    if (!component)
        return false;
    // The statuses of a component are worked out when the first of its nodes is asked for, and
    // kept for the others. The entry is created empty and filled only when it is new, so painting
    // many rows costs one calculation per component.
    const auto [statuses, isNew] = m_statuses.try_emplace(component);
    if (isNew)
        statuses->second = KYxNodeStatuses(*component);
    const KYxNodeStatus::EHealth health = statuses->second.Get(node).health;
    return health == KYxNodeStatus::Sick || health == KYxNodeStatus::Comatose;
}

QVxDumpDocTreeCtrl::QVxDumpDocTreeCtrl(QVxDumpDocDlg& dialog, QVxDumpHealth& health)
    : m_dialog(dialog), m_health(health)
{
    SetShowStateImage(false);
}

void QVxDumpDocTreeCtrl::PreSubclassWindow()
{
    QVxTreeCtrl::PreSubclassWindow();
    LOGFONT font{};
    (GetFont() ? GetFont() : CFont::FromHandle(HFONT(GetStockObject(DEFAULT_GUI_FONT))))->GetLogFont(&font);
    font.lfWeight = LONG(font.lfWeight * 1.75);
    m_boldFont.CreateFontIndirect(&font);
}

// --- Rows ------------------------------------------------------------------------------------------------------------

void QVxDumpDocTreeCtrl::Show(const TQuDumpRef& root)
{
    RemoveAllItems();
    // The root gets rows for its children at once; these get placeholders where they have children
    // themselves.
    if (root)
        SelectOnly(InsertObject(root, TVI_ROOT, TVI_LAST, true));
}

// Empty for a null item and for a placeholder, as neither has an entry in m_rows. Many callers
// rely on this instead of testing the item first.
TQuDumpRef QVxDumpDocTreeCtrl::GetObject(HTREEITEM item) const
{
    const auto row = m_rows.find(item);
    return row == m_rows.end() ? TQuDumpRef() : row->second.object;
}

// Its only use is to give the parent a child, so that the tree lets the user open it. It isn't
// entered in m_rows.
HTREEITEM QVxDumpDocTreeCtrl::InsertPlaceholder(HTREEITEM parent)
{
    return InsertTreeItem(L"~~~Fake~~~", 0, parent, nullptr, TVI_LAST, false);
}

// What developers draw beside the model has no rows.
static std::vector<TQuDumpRef> GetListedChildren(const TQuDumpRef& object)
{
    std::wstring label;
    std::vector<TQuDumpRef> children =
        object ? object->Dump_Children(IDumpObj::Children, label) : std::vector<TQuDumpRef>();
    std::erase_if(children, [](const TQuDumpRef& child) { return bool(child.As<QVxDebugGeomNode>()); });
    return children;
}

// With `eager` the children get rows too, but only one level deep, since they are inserted without
// it. Objects can refer to each other in circles, so a deeper walk might not end.
HTREEITEM QVxDumpDocTreeCtrl::InsertObject(const TQuDumpRef& object, HTREEITEM parent, HTREEITEM after, bool eager)
{
    Row row{object, {}};
    const std::wstring name = GetDumpName(object, &row.format);
    const HTREEITEM item = InsertTreeItem(name, GetImage(object), parent, nullptr, after, false);
    // The entry can be made only when the handle is known. Until then the tree may already ask for
    // font or colour, which is why these methods use find and accept a missing entry.
    m_rows.emplace(item, std::move(row));
    const std::vector<TQuDumpRef> children = GetListedChildren(object);
    if (eager)
        for (const TQuDumpRef& child : children)
            InsertObject(child, item, TVI_LAST, false);
    else if (!children.empty())
        InsertPlaceholder(item);
    return item;
}

uint16_t QVxDumpDocTreeCtrl::GetImage(const TQuDumpRef& object)
{
    enum : uint16_t
    {
        Other,
        SceneNode,
        Attribute,
        DisplayListItem,
        PrimitiveAttribute,
    };
    const IDumpObj* const pictured = object.get();
    if (dynamic_cast<const VOxSceneNode*>(pictured))
        return SceneNode;
    // What is an attribute and an attribute stack at once gets the general image. Display lists
    // are treated alike below.
    if (dynamic_cast<const VOxAttribute*>(pictured))
        return dynamic_cast<const VOxAttributeStack*>(pictured) ? Other : Attribute;
    if (dynamic_cast<const VOxDisplayListItem*>(pictured))
        return dynamic_cast<const VOxDisplayList*>(pictured) ? Other : DisplayListItem;
    if (dynamic_cast<const VOxPrimitiveAttr*>(pictured))
        return PrimitiveAttribute;
    if (const TQuRef<QExEntry> entry = object.As<QExEntry>()) {
        // The image of an entry depends on its path. The first path stands for all when there are
        // several, and the general image is used when there is none.
        const std::vector<QExAbsPath> paths = entry->BuildPaths();
        return paths.empty() ? uint16_t(Other) : GetBrowserImage(entry, paths.front(), false);
    }
    const TQuRef<TQuIDed> other = object.As<TQuIDed>();
    return other ? GetBrowserImage(other, false) : uint16_t(Other);
}

// Does nothing when the real rows are there already, so it can be called ahead of any access to
// the children.
void QVxDumpDocTreeCtrl::FillChildren(HTREEITEM item)
{
    const HTREEITEM placeholder = GetChildItem(item);
    if (!IsPlaceholder(placeholder))
        return;
    const CWaitCursor wait;
    // A row holds either one placeholder or only real rows, never both. This method and
    // RefreshChildren depend on it, because they look at the first child alone.
    DeleteItem(placeholder);
    const std::vector<TQuDumpRef> children = GetListedChildren(GetObject(item));
    for (const TQuDumpRef& child : children)
        InsertObject(child, item, TVI_LAST, false);
    if (children.size() == 1 && children.front().As<KYxComponent>()) // that of a definition
        ExpandRow(GetChildItem(item), true);
}

std::vector<HTREEITEM> QVxDumpDocTreeCtrl::GetChildItems(HTREEITEM item)
{
    // Filled first, so the result holds no placeholder.
    FillChildren(item);
    std::vector<HTREEITEM> children;
    for (HTREEITEM child = GetChildItem(item); child; child = GetNextSiblingItem(child))
        children.push_back(child);
    return children;
}

// Deleting a row deletes the whole branch in the tree, so the entries of all rows below go too.
// One left behind could be taken for a new row that gets the same handle, and FindNext could jump
// to a match that is gone.
void QVxDumpDocTreeCtrl::ReleaseItemData(HTREEITEM item)
{
    for (HTREEITEM child = GetChildItem(item); child; child = GetNextSiblingItem(child))
        ReleaseItemData(child);
    std::erase(m_found, item);
    m_rows.erase(item);
}

void QVxDumpDocTreeCtrl::OnRemoveAllItems()
{
    m_rows.clear();
    m_found.clear();
    QVxTreeCtrl::OnRemoveAllItems();
}

int QVxDumpDocTreeCtrl::OnRemoveItem(HTREEITEM item)
{
    // Comes before the base class removes the row, while those below can still be walked.
    ReleaseItemData(item);
    return QVxTreeCtrl::OnRemoveItem(item);
}

// --- After a change of the model -------------------------------------------------------------------------------------

// What is made for each dump anew is the same when it has the same name.
static bool IsSameInDumps(const TQuDumpRef& a, const TQuDumpRef& b)
{
    return a == b || (a && b && a->Dump_IsTemporary() && b->Dump_IsTemporary() && a->Dump_Name() == b->Dump_Name());
}

void QVxDumpDocTreeCtrl::Refresh()
{
    // Painting is off while rows come and go, so the tree isn't drawn half changed.
    SetRedraw(FALSE);
    if (const HTREEITEM root = GetRootItem())
        RefreshRow(root);
    SetRedraw(TRUE);
    Invalidate();
}

void QVxDumpDocTreeCtrl::RefreshRow(HTREEITEM item)
{
    Row& row = m_rows.at(item);
    // Cleared so that GetDumpName starts with an empty format, as it does for a new row.
    row.format.reset();
    if (const std::wstring name = GetDumpName(row.object, &row.format); name != GetItemText(item))
        SetItemText(item, name);
    RefreshChildren(item);
}

// Matches the rows with the present children instead of building them anew, so a row that stays
// keeps its handle, its open state and what is below it.
void QVxDumpDocTreeCtrl::RefreshChildren(HTREEITEM item)
{
    const TQuDumpRef object = GetObject(item);
    const std::vector<TQuDumpRef> children = GetListedChildren(object);
    HTREEITEM row = GetChildItem(item);
    // A row that was not filled yet isn't filled now. Only its placeholder comes or goes,
    // depending on whether there are children.
    if (!row || IsPlaceholder(row)) {
        if (row && children.empty())
            DeleteItem(row);
        else if (!row && !children.empty())
            InsertPlaceholder(item);
        return;
    }

    const auto deleteUntil = [&](HTREEITEM end) {
        while (row != end) {
            // The next row is fetched before this one is deleted, since a deleted handle can't be
            // asked for its sibling.
            const HTREEITEM gone = row;
            row = GetNextSiblingItem(row);
            DeleteItem(gone);
        }
    };
    // `last` is the row behind which a new one goes, and `row` the first old one not dealt with.
    // With rows A B C D and children A C E, A stays, B is deleted when C is found, E is inserted
    // behind C, and D goes at the end.
    HTREEITEM last = TVI_FIRST;
    for (const TQuDumpRef& child : children) {
        // The search looks only forward. When A B has become B A, A is deleted on the way to B and
        // then inserted anew behind it, closed and with a placeholder if it has children.
        HTREEITEM same = row;
        while (same && !IsSameInDumps(GetObject(same), child))
            same = GetNextSiblingItem(same);
        if (!same) {
            last = InsertObject(child, item, last, false);
            continue;
        }
        deleteUntil(same);
        // A temporary object was matched by its name and may be another instance now, so the row
        // has to take the new one before it is refreshed.
        m_rows.at(same).object = child;
        RefreshRow(same);
        last = same;
        row = GetNextSiblingItem(same);
    }
    deleteUntil(nullptr);
}

// --- Finding objects -------------------------------------------------------------------------------------------------

HTREEITEM QVxDumpDocTreeCtrl::FindItem(const TQuDumpRef& object, HTREEITEM start) const
{
    // Goes through `start`, its following siblings and what is below them, depth first. It looks
    // only at rows that exist and fills none.
    for (HTREEITEM item = start; item; item = GetNextSiblingItem(item)) {
        // A placeholder has no object and would otherwise match an empty reference.
        if (!IsPlaceholder(item) && GetObject(item) == object)
            return item;
        if (const HTREEITEM below = FindItem(object, GetChildItem(item)))
            return below;
    }
    return nullptr;
}

bool QVxDumpDocTreeCtrl::SelectObject(const TQuDumpRef& object)
{
    if (!object)
        return false;
    // Three searches follow, each used only when the ones before found nothing: the selected rows
    // and what is below them, then the children of the selected rows and of the rows above them,
    // then the whole tree. An object can have several rows, and this order prefers one near the
    // selection. None of them fills rows, so an object that is still behind a placeholder isn't
    // found.
    HTREEITEM found = nullptr;
    for (const HTREEITEM selected : GetSelSet())
        if (!found)
            found = GetObject(selected) == object ? selected : FindItem(object, GetChildItem(selected));
    for (const HTREEITEM selected : GetSelSet())
        for (HTREEITEM above = selected; above && !found; above = GetParentItem(above))
            for (HTREEITEM child = GetChildItem(above); child && !found; child = GetNextSiblingItem(child))
                if (GetObject(child) == object)
                    found = child;
    // The nearest one to the root.
    for (std::vector<HTREEITEM> level{GetRootItem()}; !found && !level.empty();) {
        // Goes level by level: the rows of one depth are compared before those below them are
        // looked at.
        std::vector<HTREEITEM> next;
        for (const HTREEITEM item : level) {
            if (item && !found && GetObject(item) == object)
                found = item;
            for (HTREEITEM child = item ? GetChildItem(item) : nullptr; child; child = GetNextSiblingItem(child))
                next.push_back(child);
        }
        level = std::move(next);
    }
    // Without a match this gives up the old selection.
    SelectOnly(found);
    return found;
}

void QVxDumpDocTreeCtrl::SelectOnly(HTREEITEM item)
{
    if (item)
        EnsureVisible(item); // which may open rows above it, and these are selected then
    UnselectAllItems();
    SelectItem(item, true, true);
}

YAZxPassiveOccPath QVxDumpDocTreeCtrl::GetOccurrencePath(HTREEITEM item) const
{
    std::vector<uint32_t> ids;
    // Starts at the parent, so an instance isn't part of its own path. Each ID goes to the front,
    // which puts the outermost first: a node below instance 7, which is below instance 4, gives 4,
    // 7. Rows that aren't instances are skipped.
    for (HTREEITEM above = item ? GetParentItem(item) : nullptr; above; above = GetParentItem(above))
        if (const auto instance = GetObject(above).As<KYxComponentInstance>())
            ids.insert(ids.begin(), instance->GetId());
    return YAZxPassiveOccPath(std::move(ids));
}

void QVxDumpDocTreeCtrl::CopyItemText(HTREEITEM item, bool withChildren) const
{
    std::wstring text;
    DumpObjectText(GetObject(item), text, withChildren);
    ZOxUtil::CopyToClipboard(text);
}

// --- Search ----------------------------------------------------------------------------------------------------------

namespace {
bool DumpObjectMatches(const TQuDumpRef& object, const std::wstring& text)
{
    // Compares letter by letter and ignores case, so "body" is found in "KYxBody". An empty text
    // counts as not contained.
    const auto contains = [&](const std::wstring& all) {
        return !std::ranges::search(all, text, [](wchar_t a, wchar_t b) {
                    return std::towlower(a) == std::towlower(b);
                }).empty();
    };
    if (!object)
        return false;
    TQuDumpAttrs attributes;
    object->Dump_Attributes(attributes);
    return std::ranges::any_of(object->Dump_Name(), contains) || std::ranges::any_of(attributes, [&](const auto& each) {
               return contains(each.first) || contains(each.second);
           });
}
} // namespace

void QVxDumpDocTreeCtrl::CollectDescendants(HTREEITEM item, int depth, std::vector<HTREEITEM>& items)
{
    // A depth of 1 takes just the children, 0 nothing. The limit matters because GetChildItems
    // fills each row it visits, and so loads that part of the model into the tree.
    if (depth <= 0)
        return;
    for (const HTREEITEM child : GetChildItems(item)) {
        items.push_back(child);
        CollectDescendants(child, depth - 1, items);
    }
}

bool QVxDumpDocTreeCtrl::Search(const std::wstring& text, HTREEITEM start, int depth)
{
    // The matches stay until they are cleared, so repeated calls step through one list. Text,
    // start and depth are not looked at then; for a new text ClearFoundItems has to be called
    // first.
    if (!m_found.empty())
        return true;
    if (!start)
        start = GetRootItem();
    if (text.empty() || !start)
        return false;
    const CWaitCursor wait;
    std::vector<HTREEITEM> candidates;
    const HTREEITEM parent = GetParentItem(start);
    // The candidates are the start and its siblings, with the descendants of the start right
    // behind it. For siblings A, S, B and a start S with the children X and Y, the order is A, S,
    // X, Y, B. So the matches stand as the rows do from top to bottom, which FindNext needs for
    // its direction.
    for (const HTREEITEM item : parent ? GetChildItems(parent) : std::vector{start}) {
        candidates.push_back(item);
        if (item == start)
            CollectDescendants(start, depth, candidates);
    }
    for (const HTREEITEM item : candidates)
        if (DumpObjectMatches(GetObject(item), text))
            m_found.push_back(item);
    if (std::ranges::any_of(m_found, [&](HTREEITEM item) { return IsParent(item, start); }))
        ExpandRow(start, true);
    return !m_found.empty();
}

bool QVxDumpDocTreeCtrl::FindNext(const std::wstring& text, bool isForward, int depth)
{
    const HTREEITEM start = GetPrimaryItem();
    const bool hasMatches = Search(text, start, depth);
    HTREEITEM target = start;
    if (hasMatches) {
        // When the start isn't a match, the search begins with the first match, or backward with
        // the last. Otherwise it goes one further and doesn't wrap around: of three matches, the
        // second leads to the third, and from there forward the target stays where it is.
        const auto place = std::ranges::find(m_found, start);
        if (place == m_found.end())
            target = isForward ? m_found.front() : m_found.back();
        else if (isForward ? place + 1 != m_found.end() : place != m_found.begin())
            target = isForward ? place[1] : place[-1];
    }
    SelectOnly(target);
    // Found rows have their own colour and font, so all rows are painted again, not just the
    // selected one.
    Invalidate();
    return hasMatches;
}

void QVxDumpDocTreeCtrl::ClearFoundItems()
{
    m_found.clear();
    Invalidate();
}

// --- Open branches ---------------------------------------------------------------------------------------------------

bool QVxDumpDocTreeCtrl::IsExpanded(HTREEITEM item) const
{
    // A child is required besides the state bit, so MoveByKey can go to the first child of an open
    // row without testing for null.
    return GetChildItem(item) && GetItemState(item, TVIS_EXPANDED) & TVIS_EXPANDED;
}

void QVxDumpDocTreeCtrl::ExpandRow(HTREEITEM item, bool expand, bool isRecursive)
{
    // The real rows must be there before the loop visits them and before the row opens, or the
    // user would see the placeholder.
    if (expand)
        FillChildren(item);
    // The rows below come first and the row itself last. Closing fills nothing, but opening fills
    // each child in turn, down to the end of the branch.
    for (HTREEITEM child = isRecursive ? GetChildItem(item) : nullptr; child; child = GetNextSiblingItem(child))
        ExpandRow(child, expand, true);
    Expand(item, expand ? TVE_EXPAND : TVE_COLLAPSE);
}

void QVxDumpDocTreeCtrl::OnItemExpanding(NMHDR* header, LRESULT* result)
{
    const auto& change = *reinterpret_cast<const NMTREEVIEW*>(header);
    const HTREEITEM item = change.itemNew.hItem;
    UnselectAllItems();
    SelectItem(item, true, false);
    // An opening carries TVE_EXPAND, which is 2, and so lacks the bit of TVE_COLLAPSE, which is 1.
    // The children are filled before the tree opens the row, and the result 0 lets it go on.
    if (!(change.action & TVE_COLLAPSE))
        FillChildren(item);
    *result = 0;
}

std::vector<std::wstring> QVxDumpDocTreeCtrl::CollectExpandedPaths() const
{
    std::vector<std::wstring> paths;
    // A closed root gives no path at all.
    if (const HTREEITEM root = GetRootItem(); root && IsExpanded(root))
        CollectExpandedPaths(root, {}, paths);
    return paths;
}

void QVxDumpDocTreeCtrl::CollectExpandedPaths(HTREEITEM item, std::wstring path, std::vector<std::wstring>& paths) const
{
    path += GetItemText(item) + L'\\';
    bool isLast = true;
    for (HTREEITEM child = GetChildItem(item); child; child = GetNextSiblingItem(child))
        if (IsExpanded(child)) {
            isLast = false;
            CollectExpandedPaths(child, path, paths);
        }
    if (isLast)
        paths.push_back(path);
}

void QVxDumpDocTreeCtrl::ExpandTreePath(const std::wstring& path)
{
    HTREEITEM item = nullptr;
    for (size_t start = 0, end; start < path.size(); start = end + 1) {
        // Without a further separator the name ends with the path, and the next start lies beyond
        // it, which ends the loop.
        end = std::min(path.find(L'\\', start), path.size());
        const std::wstring name = path.substr(start, end - start);
        if (name.empty())
            continue;
        // The first name isn't compared; it stands for the root, whatever that is called now.
        HTREEITEM next = item ? nullptr : GetRootItem();
        size_t longest = 1; // a single letter says nothing
        for (const HTREEITEM child : item ? GetChildItems(item) : std::vector<HTREEITEM>()) {
            const CString text = GetItemText(child);
            // Names can differ a little from those collected, so the child with the longest common
            // beginning is taken. For "Extrude 5", a child "Extrude 3" shares 8 characters and
            // "Sketch 5" none, so the first is opened. When two share equally much, the upper one
            // wins.
            const size_t common = std::ranges::mismatch(text, name).in1 - text.begin();
            if (common > longest) {
                longest = common;
                next = child;
            }
        }
        // No child is similar enough. The rest of the path is given up, and what was opened so far
        // stays open.
        if (!next)
            return;
        ExpandRow(item = next, true);
    }
}

// --- What the user does ----------------------------------------------------------------------------------------------

bool QVxDumpDocTreeCtrl::OnHighlight(HTREEITEM item, bool on, Keys)
{
    // A row without an object, such as a placeholder, can't be highlighted, but a highlight can be
    // taken away from any row.
    return !on || GetObject(item);
}

bool QVxDumpDocTreeCtrl::OnSelect(HTREEITEM item, bool on, Keys)
{
    const TQuDumpRef object = GetObject(item);
    if (on && object) {
        // The last argument is true for the primary row, and also while no row is in the selection
        // yet.
        m_dialog.ShowTreeObject(item, object, GetSelSet().empty() || GetPrimaryItem() == item);
        SetFocus();
    } else {
        m_dialog.HideTreeObject(object);
    }
    return true;
}

void QVxDumpDocTreeCtrl::OnLabelDblClicked(HTREEITEM item, Keys)
{
    ExpandRow(item, !IsExpanded(item));
}

// Answers whether the key was used. It is not with several rows selected, for other keys, or when
// there is no row to go up or down to. Left and right count as used even when there is nowhere to
// go.
bool QVxDumpDocTreeCtrl::MoveByKey(UINT key)
{
    const HTREEITEM item = GetSelSet().size() == 1 ? GetPrimaryItem() : nullptr;
    if (!item)
        return false;
    const HTREEITEM parent = GetParentItem(item);
    HTREEITEM next = nullptr;
    switch (key) {
    case VK_RIGHT:
        // The first press opens a closed row, and the next one goes to its first child.
        if (IsExpanded(item))
            next = GetChildItem(item);
        else
            ExpandRow(item, true);
        break;
    case VK_LEFT:
        if (IsExpanded(item))
            ExpandRow(item, false);
        else
            next = parent;
        break;
    case VK_DOWN:
        next = IsExpanded(item) ? GetChildItem(item) : GetNextSiblingItem(item);
        // Behind the last child comes the next sibling of its parent.
        if (!next && parent)
            next = GetNextSiblingItem(parent);
        if (!next)
            return false;
        break;
    case VK_UP:
        next = GetPrevSiblingItem(item);
        // Above the row is the last child of an open sibling, not the sibling itself, so the loop
        // runs to the end of its children.
        if (next && IsExpanded(next))
            for (next = GetChildItem(next); GetNextSiblingItem(next);)
                next = GetNextSiblingItem(next);
        if (!next)
            next = parent;
        if (!next)
            return false;
        break;
    default:
        return false;
    }
    if (next)
        SelectOnly(next);
    return true;
}

// Keys such as End move only the tree's own selection.
void QVxDumpDocTreeCtrl::OnKeyDown(UINT key, UINT count, UINT flags)
{
    QVxTreeCtrl::OnKeyDown(key, count, flags);
    // The tree control's selection and the set of selected rows are kept apart. When the key has
    // moved the first to a row outside the set, the set follows; a row already in it changes
    // nothing.
    if (const HTREEITEM now = GetSelectedItem(); now && !IsItemSelected(now))
        SelectOnly(now);
}

// --- Looks -----------------------------------------------------------------------------------------------------------

CFont* QVxDumpDocTreeCtrl::OnGetItemFont(HTREEITEM item, bool, bool)
{
    const auto row = m_rows.find(item);
    // A row without an entry, such as a placeholder, is not bold. The null result leaves it with
    // the usual font.
    const bool isBold = row != m_rows.end() && (IsFound(item) || m_health.IsSick(row->second.object) ||
                                                (row->second.format && row->second.format->isBold));
    return isBold ? &m_boldFont : nullptr;
}

COLORREF QVxDumpDocTreeCtrl::OnGetItemTextCol(HTREEITEM item, bool isHot, bool isSelected)
{
    // The order of the tests decides: a match beats sickness, and sickness beats selection and
    // format, so a sick row stays red while it is selected.
    if (IsFound(item))
        return isSelected ? RGB(255, 255, 255) : RGB(0, 0, 255);
    const auto row = m_rows.find(item);
    if (row != m_rows.end() && m_health.IsSick(row->second.object))
        return RGB(255, 0, 0);
    // Selected rows other than the primary one get the background COLOR_BTNSHADOW from
    // OnGetItemBGCol, and this text colour goes with it. Both conditions must stay alike.
    if (isSelected && item != GetPrimaryItem())
        return GetSysColor(COLOR_WINDOWTEXT);
    if (!isSelected && row != m_rows.end() && row->second.format)
        return row->second.format->color;
    return QVxTreeCtrl::OnGetItemTextCol(item, isHot, isSelected);
}

COLORREF QVxDumpDocTreeCtrl::OnGetItemBGCol(HTREEITEM item, bool isHot, bool isSelected)
{
    return isSelected && item != GetPrimaryItem() ? GetSysColor(COLOR_BTNSHADOW)
                                                  : QVxTreeCtrl::OnGetItemBGCol(item, isHot, isSelected);
}
