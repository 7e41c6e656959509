/*
 * Holds a tree of items under the hidden m_root and shows those with open ancestors as a flat list
 * of rows. Changes to the tree call ChangeRows, which merely marks that list as outdated, and Rows
 * rebuilds it when someone next asks. Places, hit tests, keys and painting work with row numbers
 * from it, and PartsOf splits a row into button, check box, icon and label. Mouse, keys and
 * program messages meet in Select, Expand and EditLabel, which ask the parent before they act and
 * tell it afterwards. The parent may change the tree during such a notification, so the code often
 * looks again after one.
 */
#include "Windows/Controls/TreeControl.h"

#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Controls/ListView.h"

#include <algorithm>
#include <utility>

namespace {

const bool s_treeIsRegistered = RegisterControl<TreeControl>(WC_TREEVIEW);

// The column of the check box, 4 wider than the box itself to keep it off the icon.
constexpr int kCheckBoxWidth = 17;
constexpr int kCheckBoxSize = 13;
constexpr int kButtonSize = 9;
constexpr int kLabelMargin = 2;

// The picture number sits in bits 12 to 15 of the state, so 0x2000 gives 2. For check boxes 1 is
// empty and 2 is checked, and 0 means that the item has none.
UINT StateImage(const TreeItem* item)
{
    return item->state >> 12 & 0xF;
}

} // namespace

LRESULT TreeControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (const auto answer = OnItemMessage(message, wParam, lParam))
        return *answer;
    if (const auto answer = OnLookMessage(message, wParam, lParam))
        return *answer;

    switch (message) {
    case WM_CREATE:
        Arrange();
        return 0;
    case WM_DESTROY:
        // The edit ends first, without keeping its text, because its callback holds an item that
        // the next line deletes. Deleting the items one by one tells the parent of each, so that
        // it can release what belongs to them.
        m_editor.End(false);
        DeleteChildren(&m_root);
        return 0;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
    case WM_RBUTTONDOWN:
        OnMouseDown(message, PointOf(lParam));
        return 0;
    case WM_MOUSEMOVE:
        OnMouseMove(PointOf(lParam));
        return 0;
    case WM_LBUTTONUP:
        OnMouseUp();
        return 0;
    case WM_RBUTTONUP:
        m_pressed = nullptr;
        // A parent that answers with something else than 0 has dealt with the click, and no
        // context menu follows.
        if (SendNotify(NM_RCLICK) != 0)
            return 0;
        break; // the default makes WM_CONTEXTMENU of it
    }
    return HandleRows(message, wParam, lParam);
}

// --- Items ---------------------------------------------------------------------------------------------------------

std::optional<LRESULT> TreeControl::OnItemMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Valid just for the messages that pass an item here. Others pass a structure, which they cast
    // themselves.
    const auto item = reinterpret_cast<HTREEITEM>(lParam);
    switch (message) {
    case TVM_INSERTITEM:
        return LRESULT(Insert(*reinterpret_cast<const TVINSERTSTRUCTW*>(lParam)));
    case TVM_DELETEITEM:
        // Neither null nor TVI_ROOT is a real item: both mean the whole tree.
        if (item && item != TVI_ROOT)
            return Delete(item);
        DeleteChildren(&m_root);
        return TRUE;
    case TVM_GETCOUNT:
        return m_count;
    case TVM_GETITEM:
        Read(*reinterpret_cast<TVITEMW*>(lParam));
        return TRUE;
    case TVM_SETITEM: {
        const auto& from = *reinterpret_cast<const TVITEMW*>(lParam);
        Write(from, *from.hItem);
        // The new text may be shorter, so the greatest width is gathered afresh by the next paint.
        if (from.mask & TVIF_TEXT)
            m_widest = 0;
        Redraw();
        return TRUE;
    }
    case TVM_GETITEMSTATE:
        return reinterpret_cast<HTREEITEM>(wParam)->state & static_cast<UINT>(lParam);
    case TVM_GETNEXTITEM:
        return LRESULT(Neighbour(item, static_cast<UINT>(wParam)));
    case TVM_SELECTITEM:
        if (wParam == TVGN_CARET)
            return Select(item, TVC_UNKNOWN);
        // The drop target is only marked and no selection changes. A null item removes the mark.
        if (wParam == TVGN_DROPHILITE) {
            m_dropTarget = item;
            Redraw();
        } else if (item) {
            EnsureVisible(item);
            // What remains is the request to make the item the first visible one. Its ancestors
            // must be open before it has a row to scroll to.
            ScrollTo(RowOf(item), m_left);
        }
        return TRUE;
    case TVM_EXPAND:
        return Expand(item, static_cast<UINT>(wParam), false);
    case TVM_ENSUREVISIBLE:
        EnsureVisible(item);
        return TRUE;
    case TVM_SORTCHILDREN:
        // The casts are needed because Text may ask the parent and so takes an item that isn't
        // const.
        Sort(ParentOf(item), [this](const TreeItem* a, const TreeItem* b) {
            return CompareText(Text(const_cast<TreeItem*>(a)), Text(const_cast<TreeItem*>(b))) < 0;
        });
        return TRUE;
    case TVM_SORTCHILDRENCB: {
        const auto& sort = *reinterpret_cast<const TVSORTCB*>(lParam);
        // The program's function compares the data of the items and doesn't see the items
        // themselves.
        Sort(ParentOf(sort.hParent),
             [&](const TreeItem* a, const TreeItem* b) { return sort.lpfnCompare(a->data, b->data, sort.lParam) < 0; });
        return TRUE;
    }
    case TVM_EDITLABEL:
        return LRESULT(EditLabel(item));
    case TVM_GETEDITCONTROL:
        return LRESULT(m_editor.Edit());
    case TVM_ENDEDITLABELNOW:
        // A true wParam means cancel, the opposite of what End takes.
        m_editor.End(!wParam);
        return TRUE;
    }
    return std::nullopt;
}

HTREEITEM TreeControl::Insert(const TVINSERTSTRUCTW& insert)
{
    auto* item = new TreeItem;
    Write(insert.item, *item);
    // In a tree with check boxes an item that brings no state picture starts with the empty box,
    // number 1.
    if (Has(TVS_CHECKBOXES) && !StateImage(item))
        item->state |= 1 << 12;
    TreeItem* const parent = ParentOf(insert.hParent);
    TreeItem* after = insert.hInsertAfter;
    if (after == TVI_FIRST) {
        after = nullptr;
    } else if (after == TVI_SORT) {
        // Walks back from the end past greater texts. Between "a" and "c" a new "b" passes "c" and
        // stops behind "a", and equal texts keep the order they came in. This relies on the
        // brothers being sorted already.
        after = parent->lastChild;
        while (after && CompareText(Text(after), Text(item)) > 0)
            after = after->previous;
    } else if (!after || after == TVI_LAST || after->parent != parent) {
        // Also the place for an item whose wanted predecessor is null or has another parent.
        after = parent->lastChild;
    }
    Link(item, parent, after);
    ++m_count;
    ChangeRows();
    return item;
}

// Puts the item behind after, or first if that is null. Each conditional picks the pointer to
// change, either in the neighbour or, at an end of the list, in the parent. The item's own next is
// read before its predecessor is changed. Count and rows are the caller's business.
void TreeControl::Link(TreeItem* item, TreeItem* parent, TreeItem* after)
{
    item->parent = parent;
    item->previous = after;
    item->next = after ? after->next : parent->firstChild;
    (after ? after->next : parent->firstChild) = item;
    (item->next ? item->next->previous : parent->lastChild) = item;
}

// The item's own pointers stay as they were, so the caller must delete or relink it.
void TreeControl::Unlink(TreeItem* item)
{
    (item->previous ? item->previous->next : item->parent->firstChild) = item->next;
    (item->next ? item->next->previous : item->parent->lastChild) = item->previous;
}

// Removes the item with everything below it. Before the memory goes, each member that points to
// the item is cleared or moved on, so a new member that keeps an item needs a line here too.
bool TreeControl::Delete(TreeItem* item)
{
    DeleteChildren(item);
    // The callback of the edit holds this item, so the edit must be over before the item is
    // deleted.
    if (m_edited == item)
        m_editor.End(false);
    if (m_dropTarget == item)
        m_dropTarget = nullptr;
    if (m_pressed == item)
        m_pressed = nullptr;
    if (m_selected == item) {
        // The selection goes on to a neighbour.
        TreeItem* heir = item->next ? item->next : item->previous ? item->previous : item->parent;
        // Cleared before Select, so that the dying item isn't reported as the old selection, and
        // nothing points to it if the parent refuses the new one.
        m_selected = nullptr;
        // The root is no item that could be selected, so the last item of the tree has no heir.
        if (heir != &m_root && IsWindowVisible(m_window))
            Select(heir, TVC_UNKNOWN);
    }
    // The item is still linked and readable here, which is the parent's last chance to release its
    // data.
    NotifyChange(TVN_DELETEITEM, 0, item, nullptr);
    Unlink(item);
    delete item;
    --m_count;
    ChangeRows();
    return true;
}

// Walks up from the selected item, and if that lies at some depth below parent, drops the
// selection without telling anyone. Then it deletes from the end, and each Delete does the same
// for its own children.
void TreeControl::DeleteChildren(TreeItem* parent)
{
    // Without a selection that moves from one dying item to the next.
    for (const TreeItem* each = m_selected; each; each = each->parent)
        if (each->parent == parent)
            m_selected = nullptr;
    while (parent->lastChild)
        Delete(parent->lastChild);
}

// Takes over only the fields that the mask names, so Insert and TVM_SETITEM can share it.
void TreeControl::Write(const TVITEMW& from, TreeItem& item)
{
    if (from.mask & TVIF_TEXT) {
        item.asksForText = from.pszText == LPSTR_TEXTCALLBACK;
        item.text = item.asksForText || !from.pszText ? L"" : from.pszText;
    }
    if (from.mask & TVIF_IMAGE)
        item.image = from.iImage;
    if (from.mask & TVIF_SELECTEDIMAGE)
        item.selectedImage = from.iSelectedImage;
    if (from.mask & TVIF_PARAM)
        item.data = from.lParam;
    if (from.mask & TVIF_CHILDREN)
        item.childCount = from.cChildren;
    if (from.mask & TVIF_STATE) {
        // Bits outside the state mask keep their value: state 0x2020 with mask 0xF000 and new bits
        // 0x1000 becomes 0x1020.
        const UINT changed = (item.state & ~from.stateMask) | (from.state & from.stateMask);
        // Opening or closing this way changes the rows but sends no notifications, unlike Expand.
        if ((changed ^ item.state) & TVIS_EXPANDED)
            ChangeRows();
        item.state = changed;
    }
}

void TreeControl::Read(TVITEMW& into)
{
    TreeItem& item = *into.hItem;
    // Text is fetched only on request, since that can mean a question to the parent.
    if (into.mask & TVIF_TEXT)
        CopyText(Text(&item), into.pszText, into.cchTextMax);
    into.iImage = item.image;
    into.iSelectedImage = item.selectedImage;
    // Real children count more than the number that was once set.
    into.cChildren = item.firstChild ? 1 : item.childCount;
    into.lParam = item.data;
    into.state = into.mask & TVIF_STATE ? item.state & into.stateMask : item.state;
}

// Orders the direct children and leaves deeper levels alone. Equal ones keep their order.
void TreeControl::Sort(TreeItem* parent, const std::function<bool(const TreeItem*, const TreeItem*)>& isBefore)
{
    std::vector<TreeItem*> children;
    for (TreeItem* child = parent->firstChild; child; child = child->next)
        children.push_back(child);
    std::ranges::stable_sort(children, isBefore);
    // Emptied first, so that Link builds the list from nothing, each child behind the last one.
    // The old brother pointers are overwritten on the way.
    parent->firstChild = parent->lastChild = nullptr;
    for (TreeItem* child : children)
        Link(child, parent, parent->lastChild);
    ChangeRows();
}

std::wstring TreeControl::Text(TreeItem* item)
{
    if (!item->asksForText)
        return item->text;
    // The parent may fill this buffer or set a pointer to its own text. An answer isn't
    // remembered, so such an item asks each time its text is needed.
    wchar_t buffer[260] = {};
    NMTVDISPINFOW info;
    info.item = Describe(item);
    info.item.mask = TVIF_TEXT;
    info.item.pszText = buffer;
    info.item.cchTextMax = static_cast<int>(std::size(buffer));
    SendNotify(info.hdr, TVN_GETDISPINFO);
    return info.item.pszText ? info.item.pszText : L"";
}

// Asks the parent only if the item has no children yet and its number is left to the callback.
bool TreeControl::HasChildren(TreeItem* item)
{
    if (item->firstChild || item->childCount != I_CHILDRENCALLBACK)
        return item->firstChild || item->childCount;
    NMTVDISPINFOW info;
    info.item = Describe(item);
    info.item.mask = TVIF_CHILDREN;
    info.item.cChildren = 0;
    SendNotify(info.hdr, TVN_GETDISPINFO);
    // The parent may have inserted children while it was asked, so the list is looked at again.
    return item->firstChild || info.item.cChildren;
}

TVITEMW TreeControl::Describe(const TreeItem* item) const
{
    // NotifyChange passes null where there is no old or new item, and the parent then sees an
    // empty structure.
    if (!item)
        return {};
    return {TVIF_HANDLE | TVIF_STATE | TVIF_PARAM,
            const_cast<TreeItem*>(item),
            item->state,
            ~0u,
            nullptr,
            0,
            item->image,
            item->selectedImage,
            item->childCount,
            item->data};
}

HTREEITEM TreeControl::Neighbour(HTREEITEM item, UINT which)
{
    switch (which) {
    case TVGN_ROOT:
        return m_root.firstChild;
    case TVGN_CARET:
        return m_selected;
    case TVGN_DROPHILITE:
        return m_dropTarget;
    case TVGN_FIRSTVISIBLE:
        return Rows().empty() ? nullptr : Rows()[m_top];
    case TVGN_CHILD:
        return ParentOf(item)->firstChild;
    }
    // What follows starts from a real item, which neither null nor the root constant is.
    if (!item || item == TVI_ROOT)
        return nullptr;
    switch (which) {
    case TVGN_NEXT:
        return item->next;
    case TVGN_PREVIOUS:
        return item->previous;
    case TVGN_PARENT:
        // m_root stays internal: an item of the top level answers that it has no parent.
        return item->parent == &m_root ? nullptr : item->parent;
    case TVGN_NEXTVISIBLE:
    case TVGN_PREVIOUSVISIBLE: {
        // Visible means that the ancestors are open, not that the row is scrolled into view. The
        // check of row matters: a hidden item has -1, whose next row would otherwise be 0.
        const int row = RowOf(item);
        const int other = which == TVGN_NEXTVISIBLE ? row + 1 : row - 1;
        return row >= 0 && other >= 0 && other < static_cast<int>(Rows().size()) ? Rows()[other] : nullptr;
    }
    }
    return nullptr;
}

// --- State ---------------------------------------------------------------------------------------------------------

LRESULT TreeControl::NotifyChange(int code, UINT action, const TreeItem* old, const TreeItem* item, POINT point)
{
    NMTREEVIEWW info;
    info.action = action;
    info.itemOld = Describe(old);
    info.itemNew = Describe(item);
    info.ptDrag = point;
    return SendNotify(info.hdr, code);
}

// Returns false only if the parent refuses. The selected item alone carries TVIS_SELECTED, so the
// bit and m_selected change together here. Null removes the selection.
bool TreeControl::Select(TreeItem* item, UINT action)
{
    const bool stays = !item || action == TVC_BYMOUSE; // where the next click is to find it
    // Choosing the same item again sends nothing, but may scroll it back into view.
    if (item == m_selected) {
        if (!stays)
            EnsureVisible(item);
        return true;
    }
    // Asked before anything has changed, so a refusal needs no undoing.
    if (NotifyChange(TVN_SELCHANGING, action, m_selected, item) != 0)
        return false;
    TreeItem* const old = std::exchange(m_selected, item);
    if (old)
        old->state &= ~TVIS_SELECTED;
    if (item)
        item->state |= TVIS_SELECTED;
    if (!stays)
        EnsureVisible(item);
    Redraw();
    NotifyChange(TVN_SELCHANGED, action, old, item);
    return true;
}

bool TreeControl::Expand(TreeItem* item, UINT how, bool isByUser)
{
    const bool isExpanded = item->state & TVIS_EXPANDED;
    // TVE_TOGGLE has the bits of both expand and collapse, so this leaves the action and cuts off
    // flags such as TVE_COLLAPSERESET.
    const UINT action = how & TVE_TOGGLE;
    const bool expands = action == TVE_EXPAND || (action == TVE_TOGGLE && !isExpanded);
    // Nothing to do if the item is in the wanted state already, or has nothing to open. The answer
    // is true only for an item with children that is already as wanted.
    if (expands == isExpanded || (expands && !HasChildren(item)))
        return expands == isExpanded && item->firstChild;

    // The program's own calls are told only until the item was open once.
    const bool isTold = isByUser || !(item->state & TVIS_EXPANDEDONCE);
    const UINT done = expands ? TVE_EXPAND : TVE_COLLAPSE;
    // A parent that fills its tree on demand inserts the children during this notification, so
    // whether there are any is checked after it.
    if (isTold && NotifyChange(TVN_ITEMEXPANDING, done, nullptr, item) != 0)
        return false;
    if (expands && !item->firstChild)
        return false; // the parent had nothing to put in
    if (expands)
        item->state |= TVIS_EXPANDED | TVIS_EXPANDEDONCE; // perhaps the parent has selected something in it
    else
        item->state &= ~TVIS_EXPANDED;
    ChangeRows();
    if (!expands) {
        // What is hidden can't stay selected.
        for (const TreeItem* each = m_selected; each; each = each->parent)
            if (each->parent == item) {
                // The selection moves up to the closed item. By mouse it doesn't scroll, so the
                // next click still finds the row in its place.
                Select(item, isByUser ? TVC_BYMOUSE : TVC_UNKNOWN);
                break;
            }
        if (how & TVE_COLLAPSERESET) {
            // With its children gone and the bit for a first opening cleared, the item is like
            // new, and the next opening asks the parent to fill it again.
            DeleteChildren(item);
            item->state &= ~TVIS_EXPANDEDONCE;
        }
    }
    if (isTold)
        NotifyChange(TVN_ITEMEXPANDED, done, nullptr, item);
    return true;
}

void TreeControl::ToggleCheck(TreeItem* item)
{
    // Number 2 becomes 1 and anything else becomes 2, so 0x1000 turns into 0x2000 and back. The
    // other state bits stay.
    item->state = (item->state & ~TVIS_STATEIMAGEMASK) | (StateImage(item) == 2 ? 1 : 2) << 12;
    Redraw();
}

// --- Places --------------------------------------------------------------------------------------------------------

const std::vector<TreeItem*>& TreeControl::Rows()
{
    // The list is kept until ChangeRows marks it, so repeated calls cost nothing.
    if (m_rowsAreValid)
        return m_rows;
    m_rowsAreValid = true;
    m_rows.clear();
    // Goes through the tree in depth without recursion: down into an open item, else to the next
    // brother, else up until an ancestor has one. An open A with child A1 and a brother B gives A,
    // A1, B. Reaching m_root ends the walk.
    for (TreeItem* item = m_root.firstChild; item;) {
        m_rows.push_back(item);
        if (item->firstChild && item->state & TVIS_EXPANDED) {
            item = item->firstChild;
            continue;
        }
        while (item != &m_root && !item->next)
            item = item->parent;
        item = item == &m_root ? nullptr : item->next;
    }
    return m_rows;
}

// Only marks things as outdated, so that a thousand insertions in a row lead to one rebuild. Call
// it after each change to links or to TVIS_EXPANDED.
void TreeControl::ChangeRows()
{
    m_rowsAreValid = false;
    m_isArranged = false;
    m_widest = 0;
    Redraw();
}

// Searches the list from its start and gives -1 for an item below a closed one. Callers have to
// check for that.
int TreeControl::RowOf(const TreeItem* item)
{
    const auto found = std::ranges::find(Rows(), item);
    return found == m_rows.end() ? -1 : static_cast<int>(found - m_rows.begin());
}

int TreeControl::RowsPerPage() const
{
    // Counts whole rows, so a height of 100 with rows of 18 gives 5. It is at least 1, or the page
    // keys would not move in a very low window.
    return std::max(1, static_cast<int>(Client().bottom) / std::max(1, m_rowHeight));
}

// 0 for items of the top level.
int TreeControl::Level(const TreeItem* item) const
{
    int level = 0;
    for (const TreeItem* parent = item->parent; parent != &m_root; parent = parent->parent)
        ++level;
    return level;
}

// The left edges of the parts in client coordinates, with the horizontal scrolling already
// subtracted. At level 1 with root buttons, an indent of 19 and no scrolling, the button is at 19
// and the check box at 38. A shown check box puts the icon at 55, and a picture 16 wide puts the
// label at 74.
TreeControl::Parts TreeControl::PartsOf(TreeItem* item)
{
    Parts parts;
    const bool hasRootButton = Has(TVS_LINESATROOT) && Has(TVS_HASBUTTONS | TVS_HASLINES);
    parts.check = (Level(item) + hasRootButton) * m_indent - m_left;
    parts.button = parts.check - m_indent;
    parts.icon = parts.check + (StateImage(item) && HasStatePictures() ? kCheckBoxWidth : 0);
    int width = 0, height = 0;
    if (m_images && item->image != I_IMAGENONE)
        ImageList_GetIconSize(m_images, &width, &height);
    parts.label = parts.icon + (width ? width + 3 : 0);
    parts.end = parts.label + MeasureText(Text(item)).cx + 2 * kLabelMargin;
    return parts;
}

RECT TreeControl::RowRect(int row) const
{
    // Rows above the first visible one get a negative top. With m_top 3 and a height of 18, row 5
    // spans 36 to 54.
    const int top = (row - m_top) * m_rowHeight;
    return {0, top, Client().right, top + m_rowHeight};
}

TVHITTESTINFO TreeControl::HitTest(POINT client)
{
    TVHITTESTINFO test{client, TVHT_NOWHERE, nullptr};
    const int row = client.y / std::max(1, m_rowHeight) + m_top;
    // A negative y needs its own test, because the division rounds towards 0 and would give the
    // top row.
    if (client.y < 0 || row >= static_cast<int>(Rows().size()))
        return test;
    test.hItem = Rows()[row];
    const Parts parts = PartsOf(test.hItem);
    // Tested from right to left, so that each part reaches to the next one's edge. A part without
    // width, such as a missing icon, is never hit.
    if (client.x >= parts.end)
        test.flags = TVHT_ONITEMRIGHT;
    else if (client.x >= parts.label)
        test.flags = TVHT_ONITEMLABEL;
    else if (client.x >= parts.icon)
        test.flags = TVHT_ONITEMICON;
    else if (client.x >= parts.check)
        test.flags = TVHT_ONITEMSTATEICON;
    else if (client.x >= parts.button && HasButton(test.hItem))
        test.flags = TVHT_ONITEMBUTTON;
    else
        test.flags = TVHT_ONITEMINDENT;
    return test;
}

void TreeControl::ScrollTo(int top, int left)
{
    m_top = top;
    m_left = left;
    // The edit window would stay where it is while its label moves away, so the edit ends and
    // keeps its text.
    m_editor.End(true);
    Arrange();
}

void TreeControl::EnsureVisible(TreeItem* item)
{
    // Opens closed ancestors from the nearest outwards. The parent can refuse one of them, and
    // then the item has no row and nothing scrolls.
    for (TreeItem* parent = item->parent; parent != &m_root; parent = parent->parent)
        if (!(parent->state & TVIS_EXPANDED))
            Expand(parent, TVE_EXPAND, false);
    const int row = RowOf(item);
    if (row >= 0)
        ShowRow(row);
}

void TreeControl::Arrange()
{
    m_isArranged = true;
    int width = 0, height = 0;
    if (m_images)
        ImageList_GetIconSize(m_images, &width, &height);
    // A given height wins. Otherwise text and icon must both fit: a line of 15 and icons of 16
    // give the greater of 18 and 17.
    m_rowHeight = m_givenHeight ? m_givenHeight : std::max(LineHeight() + 3, height + 1);
    SetScrollBars(static_cast<int>(Rows().size()), m_width, !Has(TVS_NOSCROLL));
    Redraw();
}

// --- Input ---------------------------------------------------------------------------------------------------------

void TreeControl::OnMouseDown(UINT message, POINT client)
{
    // Read before SetFocus, since afterwards the answer would always be yes. A click that merely
    // brings the focus back must not start an edit.
    const bool hadFocus = HasFocus();
    SetFocus(m_window);
    const TVHITTESTINFO test = HitTest(client);
    TreeItem* const item = test.hItem;
    const UINT selectable = TVHT_ONITEM | FlagIf(Has(TVS_FULLROWSELECT), TVHT_ONITEMRIGHT);
    // A new press calls off an edit that still waits for its timer.
    KillTimer(m_window, kEditTimer);
    m_editsOnRelease = false;
    m_pressed = nullptr;
    m_pressedAt = client;
    m_isPressedRight = message == WM_RBUTTONDOWN;

    if (message == WM_LBUTTONDBLCLK) {
        // The parent may close the window in answer to the double click, hence the check before
        // the item is used.
        if (SendNotify(NM_DBLCLK) == 0 && IsWindow(m_window) && test.flags & (TVHT_ONITEMICON | TVHT_ONITEMLABEL))
            Expand(item, TVE_TOGGLE, true);
        return;
    }
    // A press on button or check box acts at once, without selecting the item or starting a drag.
    if (test.flags == TVHT_ONITEMBUTTON && !m_isPressedRight) {
        Expand(item, TVE_TOGGLE, true);
    } else if (test.flags == TVHT_ONITEMSTATEICON && Has(TVS_CHECKBOXES) && !m_isPressedRight) {
        ToggleCheck(item);
    } else if (test.flags & selectable) {
        m_pressed = item;
        // Decided before Select below, which would make each clicked item the selected one. So the
        // first click on a label selects and a later one edits.
        m_editsOnRelease = !m_isPressedRight && hadFocus && item == m_selected && Has(TVS_EDITLABELS) &&
                           test.flags == TVHT_ONITEMLABEL;
        // A right press leaves the selection alone, but m_pressed still allows a drag.
        if (!m_isPressedRight)
            Select(item, TVC_BYMOUSE);
    }
}

void TreeControl::OnMouseMove(POINT client)
{
    if (!m_pressed || !IsDrag(client))
        return;
    m_editsOnRelease = false;
    // Cleared with the first report, so one press begins one drag at most.
    const TreeItem* dragged = std::exchange(m_pressed, nullptr);
    if (!Has(TVS_DISABLEDRAGDROP))
        NotifyChange(m_isPressedRight ? TVN_BEGINRDRAG : TVN_BEGINDRAG, 0, nullptr, dragged, m_pressedAt);
}

void TreeControl::OnMouseUp()
{
    m_pressed = nullptr;
    // A double click shall not start with an edit, so the edit waits until there can be none.
    if (std::exchange(m_editsOnRelease, false))
        SetTimer(m_window, kEditTimer, GetDoubleClickTime(), nullptr);
    SendNotify(NM_CLICK);
}

bool TreeControl::OnKey(int key)
{
    NMTVKEYDOWN info;
    info.wVKey = static_cast<WORD>(key);
    SendNotify(info.hdr, TVN_KEYDOWN);
    // The parent has just heard of the key and may have destroyed the window or emptied the tree.
    if (!IsWindow(m_window) || Rows().empty())
        return true;

    const int last = static_cast<int>(Rows().size()) - 1;
    // Without a selection the row is -1, so the down key reaches row 0 and the up key is clamped
    // to it.
    const int row = m_selected ? RowOf(m_selected) : -1;
    const auto go = [&](int to) {
        Select(Rows()[std::clamp(to, 0, last)], TVC_BYKEYBOARD);
        return true;
    };
    switch (key) {
    case VK_UP:
        return go(row - 1);
    case VK_DOWN:
        return go(row + 1);
    case VK_PRIOR:
        return go(row - RowsPerPage());
    case VK_NEXT:
        return go(row + RowsPerPage());
    case VK_HOME:
        return go(0);
    case VK_END:
        return go(last);
    case VK_RETURN:
        SendNotify(NM_RETURN);
        return true;
    }
    // The keys that follow act on the selected item. Without one they go back unhandled.
    if (!m_selected)
        return false;
    const bool isExpanded = m_selected->state & TVIS_EXPANDED;
    switch (key) {
    case VK_LEFT:
        // The first press closes the item, and the next one goes to its parent.
        if (isExpanded)
            Expand(m_selected, TVE_COLLAPSE, true);
        else if (m_selected->parent != &m_root)
            Select(m_selected->parent, TVC_BYKEYBOARD);
        return true;
    case VK_RIGHT:
        if (isExpanded)
            Select(m_selected->firstChild, TVC_BYKEYBOARD);
        else
            Expand(m_selected, TVE_EXPAND, true);
        return true;
    case VK_ADD:
    case VK_SUBTRACT:
        Expand(m_selected, key == VK_ADD ? TVE_EXPAND : TVE_COLLAPSE, true);
        return true;
    case VK_SPACE:
        if (Has(TVS_CHECKBOXES))
            ToggleCheck(m_selected);
        return true;
    }
    return false;
}

void TreeControl::OnEditTimer()
{
    // The selection may have gone while the timer ran.
    if (m_selected)
        EditLabel(m_selected);
}

void TreeControl::OnCharacter(wchar_t character)
{
    if (character <= L' ' || Rows().empty())
        return;
    const std::wstring& text = m_search.Add(character);
    const int count = static_cast<int>(Rows().size());
    // Starts at the current row, or one behind it when the search wants to move on. The sum may
    // equal the number of rows, which the remainder below turns into 0.
    const int start = std::max(0, m_selected ? RowOf(m_selected) : 0) + (m_selected && m_search.StartsBehindCurrent());
    for (int i = 0; i < count; ++i) {
        // Goes round once: with 5 rows and a start at 3 the order is 3, 4, 0, 1, 2.
        TreeItem* const item = Rows()[(start + i) % count];
        if (CompareText(Text(item).substr(0, text.size()), text) == 0) {
            Select(item, TVC_BYKEYBOARD);
            return;
        }
    }
}

HWND TreeControl::EditLabel(TreeItem* item)
{
    if (!item || !Has(TVS_EDITLABELS))
        return nullptr;
    SetFocus(m_window);
    Select(item, TVC_UNKNOWN);
    std::wstring text = Text(item);
    NMTVDISPINFOW info;
    info.item = Describe(item);
    info.item.pszText = text.data();
    if (SendNotify(info.hdr, TVN_BEGINLABELEDIT) != 0)
        return nullptr;
    // Measured after Select, which may have opened ancestors or scrolled.
    const RECT row = RowRect(RowOf(item));
    const Parts parts = PartsOf(item);
    // Wider than the label by 20 and at least 60, to leave room for typing even on an empty label.
    const RECT label{parts.label, row.top, std::max(parts.label + 60, parts.end + 20), row.bottom};
    const HWND edit = m_editor.Begin(m_window, Font(), label, text,
                                     [this, item](const auto& newText) { OnLabelEdited(item, newText); });
    // Delete compares against this to end the edit before its item goes.
    m_edited = item;
    return edit;
}

void TreeControl::OnLabelEdited(TreeItem* item, const std::optional<std::wstring>& text)
{
    m_edited = nullptr;
    std::wstring label = text.value_or(L"");
    NMTVDISPINFOW info;
    info.item = Describe(item);
    info.item.mask |= TVIF_TEXT;
    // A null text tells the parent that the edit was cancelled.
    info.item.pszText = text ? label.data() : nullptr;
    info.item.cchTextMax = static_cast<int>(label.size()) + 1;
    // The new text is kept only if the parent answers with something else than 0. It is told of a
    // cancelled edit too, but its answer doesn't count then.
    if (SendNotify(info.hdr, TVN_ENDLABELEDIT) == 0 || !text)
        return;
    item->text = label;
    m_widest = 0;
    Redraw();
}

// --- Looks ---------------------------------------------------------------------------------------------------------

std::optional<LRESULT> TreeControl::OnLookMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const auto setColor = [&](COLORREF& color) {
        const COLORREF old = std::exchange(color, static_cast<COLORREF>(lParam));
        Redraw();
        return old;
    };
    switch (message) {
    case TVM_GETITEMRECT: {
        auto* rect = reinterpret_cast<RECT*>(lParam);
        // On entry the memory of the rectangle holds the item, so it has to be read before the
        // result overwrites it.
        TreeItem* const item = *reinterpret_cast<HTREEITEM*>(lParam);
        const int row = RowOf(item);
        if (row < 0)
            return FALSE;
        *rect = RowRect(row);
        if (wParam) { // the label alone
            const Parts parts = PartsOf(item);
            rect->left = parts.label;
            rect->right = parts.end;
        }
        // False also for a row that is scrolled out of view, though the rectangle is filled in.
        return rect->bottom > 0 && rect->top < Client().bottom;
    }
    case TVM_HITTEST: {
        auto& test = *reinterpret_cast<TVHITTESTINFO*>(lParam);
        test = HitTest(test.pt);
        return LRESULT(test.hItem);
    }
    case TVM_GETVISIBLECOUNT:
        return RowsPerPage();
    case TVM_GETINDENT:
        return m_indent;
    case TVM_SETINDENT:
        m_indent = static_cast<int>(wParam);
        Arrange();
        return 0;
    case TVM_GETITEMHEIGHT:
        return m_rowHeight;
    case TVM_SETITEMHEIGHT: {
        const int old = m_rowHeight;
        m_givenHeight = std::max(0, static_cast<int>(wParam)); // -1: as the font needs it
        Arrange();
        return old;
    }
    case TVM_GETIMAGELIST:
        return LRESULT(wParam == TVSIL_STATE ? m_stateImages : m_images);
    case TVM_SETIMAGELIST: {
        const HIMAGELIST old = std::exchange(wParam == TVSIL_STATE ? m_stateImages : m_images, HIMAGELIST(lParam));
        Arrange();
        return LRESULT(old);
    }
    case TVM_GETBKCOLOR:
        return m_background;
    case TVM_SETBKCOLOR:
        return setColor(m_background);
    case TVM_GETTEXTCOLOR:
        return m_textColor;
    case TVM_SETTEXTCOLOR:
        return setColor(m_textColor);
    }
    return std::nullopt;
}

void TreeControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    if (m_background == CLR_DEFAULT || m_background == CLR_NONE)
        FillRect(dc, client, background);
    else
        FillColor(dc, client, m_background);

    NMTVCUSTOMDRAW draw;
    draw.nmcd.dwDrawStage = CDDS_PREPAINT;
    draw.nmcd.hdc = dc;
    draw.nmcd.rc = client;
    // The answer decides whether the tree draws at all, whether it asks for each row, and whether
    // it reports the end.
    const LRESULT answer = SendNotify(draw.nmcd.hdr, NM_CUSTOMDRAW);
    if (answer & CDRF_SKIPDEFAULT)
        return;

    for (int row = m_top; row < static_cast<int>(Rows().size()) && RowRect(row).top < client.bottom; ++row) {
        // The parent may select fonts or colours into the device context for one row, and they
        // must not carry over to the next.
        const int saved = SaveDC(dc);
        DrawRow(dc, row, answer & CDRF_NOTIFYITEMDRAW);
        RestoreDC(dc, saved);
    }
    if (answer & CDRF_NOTIFYPOSTPAINT) {
        draw.nmcd.dwDrawStage = CDDS_POSTPAINT;
        SendNotify(draw.nmcd.hdr, NM_CUSTOMDRAW);
    }
    // The width is known only from the rows painted so far. If they bring a new greatest width,
    // the scroll bars are due again and another paint follows. That one finds both values equal,
    // so it ends there.
    if (m_widest != m_width) {
        m_width = m_widest;
        m_isArranged = false;
        Redraw();
    }
}

void TreeControl::DrawRow(HDC dc, int row, bool asksForColors)
{
    TreeItem* const item = Rows()[row];
    const RECT rect = RowRect(row);
    const Parts parts = PartsOf(item);
    // The edge is a client coordinate, so the scrolling is added back to get the width of the
    // content.
    m_widest = std::max(m_widest, parts.end + m_left);

    // The edit window takes the focus from the tree, but the selection should still look active.
    const bool isActive = HasFocus() || m_editor.Edit();
    const bool isSelected = item == m_dropTarget || (item == m_selected && (isActive || Has(TVS_SHOWSELALWAYS)));
    const bool hasCaret = item == m_selected && HasFocus();
    NMTVCUSTOMDRAW draw;
    draw.nmcd.dwDrawStage = CDDS_ITEMPREPAINT;
    draw.nmcd.hdc = dc;
    draw.nmcd.rc = rect;
    draw.nmcd.dwItemSpec = reinterpret_cast<uintptr_t>(item);
    draw.nmcd.lItemlParam = item->data;
    draw.nmcd.uItemState = FlagIf(isSelected, CDIS_SELECTED) | FlagIf(hasCaret, CDIS_FOCUS);
    draw.iLevel = Level(item);
    draw.clrText = m_textColor == CLR_DEFAULT || m_textColor == CLR_NONE ? GetTextColor(dc) : m_textColor;
    draw.clrTextBk = CLR_NONE;
    draw.iStateImage = static_cast<int>(StateImage(item));
    // The usual colours are filled in before the notification, so the parent can replace them in
    // the same structure.
    if (isSelected && isActive) {
        draw.clrText = GetSysColor(COLOR_HIGHLIGHTTEXT);
        draw.clrTextBk = GetSysColor(COLOR_HIGHLIGHT);
    } else if (isSelected) {
        draw.clrTextBk = GetSysColor(COLOR_3DLIGHT);
    }
    const LRESULT answer = asksForColors ? SendNotify(draw.nmcd.hdr, NM_CUSTOMDRAW) : CDRF_DODEFAULT;
    if (answer & CDRF_SKIPDEFAULT)
        return;

    DrawLines(dc, item, rect);
    // Read from the structure and not from the item, because the parent may have changed it just
    // now.
    if (const int image = draw.iStateImage; image && HasStatePictures()) {
        int width = 0, height = kCheckBoxSize;
        if (m_stateImages)
            ImageList_GetIconSize(m_stateImages, &width, &height);
        const int top = rect.top + (m_rowHeight - height) / 2;
        if (m_stateImages)
            ImageList_Draw(m_stateImages, image, dc, parts.check, top, ILD_TRANSPARENT);
        else
            DrawFrameControl(dc, {parts.check, top, parts.check + kCheckBoxSize, top + kCheckBoxSize}, DFC_BUTTON,
                             DFCS_BUTTONCHECK | FlagIf(image == 2, DFCS_CHECKED));
    }
    if (m_images && item->image != I_IMAGENONE) {
        int width = 0, height = 0;
        ImageList_GetIconSize(m_images, &width, &height);
        ImageList_Draw(m_images, isSelected ? item->selectedImage : item->image, dc, parts.icon,
                       rect.top + (m_rowHeight - height) / 2, ILD_TRANSPARENT);
    }

    RECT label{parts.label, rect.top, Has(TVS_FULLROWSELECT) ? rect.right : parts.end, rect.bottom};
    const std::wstring text = Text(item);
    // The parent has selected another font, while the parts were measured with the control's own.
    // The label grows if the text needs it but doesn't shrink.
    if (SIZE size{}; answer & CDRF_NEWFONT && GetTextExtentPoint32W(dc, text, size))
        label.right = std::max<LONG>(label.right, label.left + size.cx + 2 * kLabelMargin);
    if (draw.clrTextBk != CLR_NONE)
        FillColor(dc, label, draw.clrTextBk);
    if (hasCaret)
        DrawFocusRect(dc, label);
    label.left += kLabelMargin;
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, IsEnabled() ? draw.clrText : GetSysColor(COLOR_GRAYTEXT));
    DrawTextW(dc, text, label, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_NOCLIP);
    if (item->state & TVIS_BOLD) { // a second stroke beside the first
        ++label.left;
        DrawTextW(dc, text, label, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_NOCLIP);
    }
    if (answer & CDRF_NOTIFYPOSTPAINT) {
        draw.nmcd.dwDrawStage = CDDS_ITEMPOSTPAINT;
        SendNotify(draw.nmcd.hdr, NM_CUSTOMDRAW);
    }
}

// The lines to parent and brothers, and the button that opens the item.
void TreeControl::DrawLines(HDC dc, TreeItem* item, const RECT& rect)
{
    const bool hasRootLines = Has(TVS_LINESATROOT);
    const int middle = rect.top + m_rowHeight / 2;
    // The middle of the button column, where the vertical line and the box have their centre.
    int x = PartsOf(item).button + m_indent / 2;
    const HBRUSH line = GetSysColorBrush(COLOR_3DSHADOW);
    const auto fill = [&](int left, int top, int right, int bottom) { FillRect(dc, {left, top, right, bottom}, line); };

    if (Has(TVS_HASLINES) && (hasRootLines || item->parent != &m_root)) {
        const bool isFirst = !item->previous && item->parent == &m_root;
        // From the top edge, or from the middle for the very first item, which has nothing above
        // it. It goes on to the bottom only if a brother follows.
        fill(x, isFirst ? middle : rect.top, x + 1, item->next ? rect.bottom : middle);
        fill(x, middle, x + m_indent / 2, middle + 1);
        int outer = x - m_indent;
        // One column further left for each ancestor. A line passes through this row where the
        // ancestor has a later brother to be joined to.
        for (const TreeItem* parent = item->parent; parent != &m_root; parent = parent->parent, outer -= m_indent)
            if (parent->next && (hasRootLines || parent->parent != &m_root))
                fill(outer, rect.top, outer + 1, rect.bottom);
    }
    if (!HasButton(item) || (!hasRootLines && item->parent == &m_root))
        return;
    // With a size of 9 the box goes from x - 4 to x + 5, so x is its exact middle and the sign is
    // symmetrical.
    const RECT box{x - kButtonSize / 2, middle - kButtonSize / 2, x + kButtonSize / 2 + 1,
                   middle + kButtonSize / 2 + 1};
    FillRect(dc, box, GetSysColorBrush(COLOR_WINDOW));
    FrameRect(dc, box, line);
    const HBRUSH sign = GetSysColorBrush(COLOR_WINDOWTEXT);
    FillRect(dc, {box.left + 2, middle, box.right - 2, middle + 1}, sign);
    // The upright stroke makes a plus of the minus while the item is closed.
    if (!(item->state & TVIS_EXPANDED))
        FillRect(dc, {x, box.top + 2, x + 1, box.bottom - 2}, sign);
}
