/*
 * Keeps an ordered selection of several items beside the one caret item of the native tree. Mouse
 * handlers find the item by a hit test, except for the right button, which takes the highlighted
 * one, and change the selection through SelectItem, where OnSelect of the derived class may refuse
 * an item. Pictures are kept per item and handed out when the item is drawn. The notification of a
 * deleted item clears it from the selection, the highlight and the pictures. QVxTreeCtrlEx stores
 * in each item an index into its records, which lead to the caller's pointers.
 */
#include "Control/Common/TreeCtrl.h"

#include "JAxShared/Util.h"
#include "MFC/DC.h"
#include "Pravik/CommonUIUtil.h"
#include "QE/DocManager.h"
#include "QE/GlobalManager.h"
#include "QvQeObjects/BrowserUtil.h"
#include "Util/Util.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"

IMPLEMENT_DYNAMIC(QVxTreeCtrl, QojTreeCtrl)
IMPLEMENT_DYNAMIC(QVxTreeCtrlEx, QVxTreeCtrl)

BEGIN_MESSAGE_MAP(QVxTreeCtrl, QojTreeCtrl)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_RBUTTONDOWN()
ON_WM_MOUSEMOVE()
ON_WM_DESTROY()
ON_NOTIFY_REFLECT(TVN_DELETEITEM, OnItemDeleted)
ON_NOTIFY_REFLECT(TVN_SELCHANGED, OnCaretMoved)
END_MESSAGE_MAP()

namespace {
// Keeps the tree from painting until it has changed altogether. What happens meanwhile may destroy it.
class PaintsLater
{
public:
    explicit PaintsLater(HWND tree) : m_tree(tree) { SendMessage(tree, WM_SETREDRAW, FALSE, 0); }
    PaintsLater(const PaintsLater&) = delete;
    ~PaintsLater()
    {
        if (!IsWindow(m_tree))
            return;
        SendMessage(m_tree, WM_SETREDRAW, TRUE, 0);
        // Switching redraw on again does not paint what changed meanwhile, so the whole window is
        // invalidated.
        InvalidateRect(m_tree, nullptr, TRUE);
    }

private:
    HWND m_tree;
};
} // namespace

QVxTreeCtrl::Keys QVxTreeCtrl::GetKeyState()
{
    // The keys are bits: with both held the answer is 1 | 2 = 3, so test them with & and not with
    // ==.
    return (JAxSharedUtil::IsKeyPressed(VK_CONTROL) ? ControlKey : 0) |
           (JAxSharedUtil::IsKeyPressed(VK_SHIFT) ? ShiftKey : 0);
}

// --- Items ---------------------------------------------------------------------------------------------------------

static constexpr UINT kFirstStateImage = 1 << 12;

HTREEITEM QVxTreeCtrl::InsertTreeItem(const std::wstring& text, uint16_t image, HTREEITEM parent, void* data,
                                      HTREEITEM after, bool usesStateImage)
{
    TVINSERTSTRUCT insert;
    insert.hParent = parent;
    insert.hInsertAfter = after;
    TVITEM& item = insert.item;
    item.mask = TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE | TVIF_PARAM | TVIF_STATE;
    item.pszText = const_cast<wchar_t*>(text.c_str());
    item.iImage = item.iSelectedImage = m_showsStateImage ? 0 : image;
    item.lParam = reinterpret_cast<LPARAM>(data);
    // Bits 12 to 15 of the state hold the number of the state image, so 1 << 12 means image 1;
    // with 0 the item would have no state image. Four bits count only to 15, while the real index
    // is in m_images and comes in through _GetItemDispStateImageIndex. Root items start expanded.
    item.state = kFirstStateImage | (parent == TVI_ROOT ? UINT(TVIS_EXPANDED) : 0u);
    item.stateMask = TVIS_EXPANDED | (usesStateImage ? UINT(TVIS_STATEIMAGEMASK) : 0u);
    const HTREEITEM added = InsertItem(&insert);
    if (!added)
        return nullptr;
    m_images[added] = image;
    // GetTreeItemState is asked before the caller knows the new handle, so an override has to find
    // its answer from the item itself, such as its data.
    if (usesStateImage && GetImageList(TVSIL_NORMAL)) {
        const int state = GetTreeItemState(added);
        SetItemImage(added, state, state);
    }
    return added;
}

void QVxTreeCtrl::RemoveAllItems()
{
    // Selection and highlight go first, while the items still exist, so that OnSelect and
    // OnHighlight can look at the items they are told about.
    UnselectAllItems();
    if (m_highlighted)
        HighlightItem(m_highlighted, false);
    OnRemoveAllItems();
}

// However an item goes, nothing may hold on to it.
BOOL QVxTreeCtrl::OnItemDeleted(NMHDR* header, LRESULT*)
{
    const HTREEITEM item = reinterpret_cast<NMTREEVIEW*>(header)->itemOld.hItem;
    m_images.erase(item);
    if (m_highlighted == item)
        m_highlighted = nullptr;
    // OnSelect is not called for an item that is being deleted; derived classes learn of the loss
    // only by OnSelectionSetModified.
    if (std::erase(m_selection, item))
        OnSelectionSetModified();
    return FALSE; // the parent hears of it too
}

void QVxTreeCtrl::OnDestroy()
{
    // The window still exists during WM_DESTROY, so the handlers called from here can use the
    // tree.
    RemoveAllItems();
    QojTreeCtrl::OnDestroy();
}

void QVxTreeCtrl::SetTreeItemImage(HTREEITEM item, uint16_t image, bool isNative)
{
    int before = 0, selected = 0;
    if (isNative)
        GetItemImage(item, before, selected);
    else if (const auto found = m_images.find(item); found != m_images.end())
        before = found->second;
    // An item without an entry counts as image 0, so giving it 0 adds no entry and repaints
    // nothing.
    if (before == image)
        return;
    if (isNative)
        SetItemImage(item, image, image);
    else
        m_images[item] = image;
    InvalidateItem(item);
}

void QVxTreeCtrl::UpdateAllItems(HTREEITEM item)
{
    // Only the outer call, the one without an item, stops the painting; the recursion below it
    // always has an item and does not switch it on too early.
    if (!item) {
        const PaintsLater later(m_hWnd);
        if (GetRootItem())
            UpdateAllItems(GetRootItem());
        return;
    }
    // A negative state leaves this item's picture alone, but the items below it are still visited.
    // With a normal image list the state becomes the native image, otherwise the entry in
    // m_images.
    if (const int state = GetTreeItemState(item); state >= 0)
        SetTreeItemImage(item, static_cast<uint16_t>(state), GetImageList(TVSIL_NORMAL) != nullptr);
    for (HTREEITEM child = GetChildItem(item); child; child = GetNextSiblingItem(child))
        UpdateAllItems(child);
}

HTREEITEM QVxTreeCtrl::GetItemOfData(const void* data, HTREEITEM start) const
{
    // A stack takes the place of recursion. With the roots A and B, and C below B, the order is B,
    // C, A. When several items carry the same data, the first in this order is found.
    std::vector<HTREEITEM> waiting;
    const auto pushWithNext = [&](HTREEITEM item) {
        for (; item; item = GetNextSiblingItem(item))
            waiting.push_back(item);
    };
    pushWithNext(start ? start : GetRootItem());
    while (!waiting.empty()) {
        const HTREEITEM item = waiting.back();
        waiting.pop_back();
        if (GetItemData(item) == reinterpret_cast<uintptr_t>(data))
            return item;
        pushWithNext(GetChildItem(item));
    }
    return nullptr;
}

void QVxTreeCtrl::ExpandItem(HTREEITEM item, bool expand, bool isRecursive)
{
    if (!item || !ItemHasChildren(item))
        return;
    // The first root is skipped here, but a recursive call still goes on to its children.
    if (item != GetRootItem())
        Expand(item, expand ? TVE_EXPAND : TVE_COLLAPSE);
    for (HTREEITEM child = GetChildItem(item); isRecursive && child; child = GetNextSiblingItem(child))
        ExpandItem(child, expand, true);
}

void QVxTreeCtrl::InvalidateItem(HTREEITEM item)
{
    CRect place;
    // The rectangle is that of the whole line and not just the label. An item inside a collapsed
    // parent has none, and then there is nothing to repaint.
    if (item && GetItemRect(item, place, FALSE))
        InvalidateRect(place, FALSE);
}

// --- Pictures of the model browser ---------------------------------------------------------------------------------

uint16_t QVxTreeCtrl::GetIconImage(uint32_t iconId, Overlay overlay)
{
    // Each pair of icon and overlay is added to the image list once. A failure is kept as 0 and
    // not tried again. The index belongs to the list in use at that moment, so SetShowStateImage
    // and a list from outside have to come before the first picture.
    const auto [found, isNew] = m_iconImages.try_emplace({iconId, overlay});
    if (isNew)
        found->second = static_cast<uint16_t>(
            _AddBrowserIconToImageList(int(iconId), overlay != Overlay::None, overlay == Overlay::Second));
    return found->second;
}

uint16_t QVxTreeCtrl::GetBrowserImage(uint32_t iconId, bool isFirstVariant, bool isShared)
{
    // The variant matters only for shared objects; without sharing both variants use the same
    // cached picture.
    return GetIconImage(iconId, !isShared ? Overlay::None : isFirstVariant ? Overlay::First : Overlay::Second);
}

uint16_t QVxTreeCtrl::GetWeldFolderImage()
{
    return GetIconImage(QVxBrowserUtil::WeldBeadsIcon, Overlay::None);
}

uint16_t QVxTreeCtrl::GetBrowserImage(const TQuRef<QExEntry>& entry, const QExAbsPath& path, bool isShared)
{
    const auto* pictured = dynamic_cast<const IQExIconEntry*>(entry.get());
    if (!pictured)
        return 0;
    const QExContext context(path);
    // The size of the icon picks the overlay: a shared entry with a large icon gets
    // Overlay::Second, others Overlay::First.
    return GetBrowserImage(pictured->GetIconId(context), !pictured->HasLargeIcon(context), isShared);
}

uint16_t QVxTreeCtrl::GetBrowserImage(const TQuRef<TQuIDed>& object, bool isShared)
{
    QExAbsPath path;
    const TQuRef<QExEntry> entry = GetBrowserEntry(object, path);
    return entry ? GetBrowserImage(entry, path, isShared) : uint16_t(0);
}

TQuRef<QExEntry> QVxTreeCtrl::GetBrowserEntry(const TQuRef<TQuIDed>& object, QExAbsPath& path)
{
    // The caller's path is left untouched when the object has no browser.
    auto* browser = TQu::InterfaceSet(object).Find<QExDocManager>(JAxGuidForQOxBrowserUtil);
    if (!browser)
        return {};
    path = browser->FindPath(object);
    return path.Entry();
}

int QVxTreeCtrl::_AddBrowserIconToImageList(int iconId, bool isShared, bool isSecondVariant)
{
    HICON icon = QExGlobalManager::Singleton().GetZedadaroImage(UINT(iconId));
    if (!icon)
        return 0;
    const int kind = m_showsStateImage ? TVSIL_STATE : TVSIL_NORMAL;
    CImageList* images = GetImageList(kind);
    // The first icon sets the size of the tree's own list. It is added twice, as the filler at 0
    // and then as the picture itself, so the first index handed out is 1.
    if (!images) {
        const CSize size = CommonUIUtil::GetIconSize(icon);
        m_ownImages.Create(size.cx, size.cy, ILC_COLOR16 | ILC_MASK, 1, 32);
        SetImageList(&m_ownImages, kind);
        images = &m_ownImages;
        images->Add(icon); // no item can show the state image 0
    }
    // The call takes the icon and returns either the same one or a new one; whichever comes back
    // is destroyed below, as the list keeps a copy.
    if (isShared)
        icon = _AddSharedOverlay(icon, isSecondVariant);
    const int index = images->Add(icon);
    DestroyIcon(icon);
    // A failed Add gives -1, which becomes 0, the value for no picture.
    return std::max(0, index);
}

HICON QVxTreeCtrl::_AddSharedOverlay(HICON icon, bool isSecondVariant)
{
    CBitmap color, mask, sharedColor, sharedMask;
    if (!CommonUIUtil::QojGetIconInfo(icon, color, mask))
        return icon;
    QVxUtil::GetSharedBitmap(color, sharedColor, &mask, &sharedMask, isSecondVariant);
    if (!sharedColor.m_hObject || !sharedMask.m_hObject)
        return icon;
    Image picture = static_cast<HBITMAP>(sharedColor)->image;
    const Image& transparent = static_cast<HBITMAP>(sharedMask)->image;
    // The new icon is made from the colour picture alone, so the mask has to be worked into it:
    // where the mask is not black, the pixel becomes 0.
    for (size_t i = 0; i < picture.pixels.size() && i < transparent.pixels.size(); ++i)
        if (transparent.pixels[i] & 0xFFFFFF)
            picture.pixels[i] = 0;
    DestroyIcon(icon);
    return CreateIconFromImage(std::move(picture));
}

// --- Selection -----------------------------------------------------------------------------------------------------

void QVxTreeCtrl::SelectItem(HTREEITEM item, bool select, bool makeCaret)
{
    if (!item || select == IsItemSelected(item))
        return;
    if (!select) {
        // The item has to leave m_selection before the caret moves: the move calls OnCaretMoved,
        // which would give a still selected item its selected state back. The caret goes to the
        // item selected last among the rest. The answer of OnSelect is ignored here, as
        // unselecting cannot be refused.
        std::erase(m_selection, item);
        OnSelectionSetModified();
        SetItemState(item, 0, TVIS_SELECTED);
        CTreeCtrl::SelectItem(m_selection.empty() ? nullptr : m_selection.back());
        OnSelect(item, false, GetKeyState());
    } else {
        // OnSelect is asked before anything changes, so a refusal leaves selection and caret as
        // they were.
        if (!OnSelect(item, true, GetKeyState()))
            return;
        m_selection.push_back(item);
        OnSelectionSetModified();
        if (makeCaret)
            CTreeCtrl::SelectItem(item);
        else
            SetItemState(item, TVIS_SELECTED, TVIS_SELECTED);
    }
    InvalidateItem(item);
}

// The native tree has only one selected item, and takes the state from the one before.
BOOL QVxTreeCtrl::OnCaretMoved(NMHDR* header, LRESULT*)
{
    const HTREEITEM before = reinterpret_cast<NMTREEVIEW*>(header)->itemOld.hItem;
    // Without this, moving the caret from A to B would show only B as selected while m_selection
    // holds both. With no caret before, the handle is null and counts as not selected.
    if (IsItemSelected(before))
        SetItemState(before, TVIS_SELECTED, TVIS_SELECTED);
    return FALSE; // the parent hears of it too
}

void QVxTreeCtrl::UnselectAllItems(const std::vector<HTREEITEM>& keep)
{
    CTreeCtrl::SelectItem(nullptr);
    const auto isKept = [&](HTREEITEM item) { return std::ranges::count(keep, item) != 0; };
    // The loop runs over a copy because OnSelect may delete items, and OnItemDeleted then erases
    // them from m_selection. The check in the loop skips those that are gone.
    for (const HTREEITEM item : std::vector(m_selection)) {
        if (isKept(item) || !IsItemSelected(item))
            continue;
        // Unlike in SelectItem, the item still counts as selected during this call; the list is
        // cut down only after the loop.
        OnSelect(item, false, 0);
        if (IsItemSelected(item)) { // it may delete items
            SetItemState(item, 0, TVIS_SELECTED);
            InvalidateItem(item);
        }
    }
    // The kept items stay in their old order, so the last of them becomes the anchor.
    // OnSelectionSetModified follows even if nothing was selected.
    std::erase_if(m_selection, [&](HTREEITEM item) { return !isKept(item); });
    OnSelectionSetModified();
}

bool QVxTreeCtrl::IsParent(HTREEITEM item, HTREEITEM ancestor) const
{
    if (!item || !ancestor)
        return false;
    // Goes up to the root, so a grandparent counts as well, but an item is not its own parent.
    for (HTREEITEM parent = GetParentItem(item); parent; parent = GetParentItem(parent))
        if (parent == ancestor)
            return true;
    return false;
}

bool QVxTreeCtrl::IsParentSelected(HTREEITEM item) const
{
    return std::ranges::any_of(m_selection, [&](HTREEITEM selected) { return IsParent(item, selected); });
}

bool QVxTreeCtrl::IsSibling(HTREEITEM item, HTREEITEM other) const
{
    // Two root items are siblings, since both have a null parent, and an item is its own sibling.
    return item && other && GetParentItem(item) == GetParentItem(other);
}

bool QVxTreeCtrl::IsValidForSiblingSelect(HTREEITEM item, Keys keys) const
{
    if (!item)
        return false;
    // Without a key there is no selection to join, so every item will do. With one, the item may
    // lie neither below nor above a selected item. Shift also asks for the same parent as the
    // anchor, while Control alone allows an item from another branch.
    if (!keys)
        return true;
    if (IsParentSelected(item) ||
        std::ranges::any_of(m_selection, [&](HTREEITEM selected) { return IsParent(selected, item); }))
        return false;
    return !(keys & ShiftKey) || m_selection.empty() || IsSibling(item, m_selection.back());
}

void QVxTreeCtrl::SelectOnly(HTREEITEM item)
{
    // When OnSelect refuses the item, the selection is left empty, so callers have to check
    // IsItemSelected afterwards. A null item just clears the selection.
    UnselectAllItems();
    SelectItem(item, true, true);
}

// From the anchor to the clicked item, downwards. An anchor below it stays where it is in the selection.
void QVxTreeCtrl::SelectUpTo(HTREEITEM clicked)
{
    // The selection must not be empty here; OnLabelClicked sees to that.
    const HTREEITEM anchor = m_selection.back();
    // Walks up from the clicked item to learn whether the anchor is above it. Take visible items
    // A, B, C, D: with anchor A and a click on C, B and C are added and C is the new anchor. With
    // anchor D and a click on B, the loop adds B and C and skips D, which is selected already, so
    // the order is D, B, C.
    HTREEITEM above = clicked;
    while (above && above != anchor)
        above = GetPrevVisibleItem(above);
    const HTREEITEM last = above ? clicked : anchor;
    for (HTREEITEM item = above ? anchor : clicked; item; item = GetNextVisibleItem(item)) {
        SelectItem(item, true, true);
        if (item == last)
            break;
    }
}

void QVxTreeCtrl::HighlightItem(HTREEITEM item, bool on)
{
    // Switching off works for the highlighted item, or with null for whichever it is; any other
    // item is ignored.
    if (on ? item == m_highlighted : item && item != m_highlighted)
        return;
    const HTREEITEM before = m_highlighted;
    // Nothing may have been highlighted before, so an override of OnHighlight has to accept a null
    // item when it is switched off.
    OnHighlight(before, false, GetKeyState());
    InvalidateItem(before);
    // Cleared before the new item is offered, so after a refusal no item is highlighted.
    m_highlighted = nullptr;
    if (on && OnHighlight(item, true, GetKeyState())) {
        m_highlighted = item;
        InvalidateItem(item);
    }
}

// --- Mouse ---------------------------------------------------------------------------------------------------------

void QVxTreeCtrl::OnLabelClicked(HTREEITEM item, Keys keys)
{
    // Control wins when both keys are held. Shift on the anchor itself, or with nothing selected,
    // acts like a plain click.
    if (m_allowsMultiSelection && keys & ControlKey)
        SelectItem(item, !IsItemSelected(item), true);
    else if (m_allowsMultiSelection && keys & ShiftKey && !m_selection.empty() && m_selection.back() != item)
        SelectUpTo(item);
    else
        SelectOnly(item);
}

void QVxTreeCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    if (!(flags & MK_LBUTTON)) {
        QojTreeCtrl::OnLButtonDown(flags, point);
        return;
    }
    UINT hit = 0;
    const HTREEITEM item = HitTest(point, &hit);
    const Keys keys = GetKeyState();
    const bool isOnPicture = hit & (TVHT_ONITEMICON | TVHT_ONITEMSTATEICON);
    // These clicks are handled here and do not reach the native tree, which would otherwise take
    // the focus itself.
    if (!item || hit & TVHT_ONITEMRIGHT || hit & TVHT_ONITEMLABEL || isOnPicture)
        SetFocus();
    if (!item || hit & TVHT_ONITEMRIGHT) {
        UnselectAllItems();
    } else if (hit & TVHT_ONITEMLABEL) {
        OnLabelClicked(item, keys);
    } else if (isOnPicture) {
        // A click on the picture of a selected item keeps the whole selection, so the handler can
        // act on all of it. The second check is needed because OnSelect may have refused the item.
        if (!IsItemSelected(item))
            SelectOnly(item);
        if (IsItemSelected(item))
            hit& TVHT_ONITEMICON ? OnIconClicked(item, keys) : OnStateClicked(item, keys);
    } else {
        // OnButtonClicked may destroy the tree, so the handle is copied first and no member is
        // read until the window is known to exist. The native tree then gets the click, which
        // opens or closes the branch.
        const HWND tree = m_hWnd;
        if (hit & TVHT_ONITEMBUTTON)
            OnButtonClicked(item, keys);
        if (IsWindow(tree))
            QojTreeCtrl::OnLButtonDown(flags, point);
    }
}

void QVxTreeCtrl::OnLButtonDblClk(UINT flags, CPoint point)
{
    UINT hit = 0;
    const HTREEITEM item = HitTest(point, &hit);
    // Only a double click beside the icon, label and state picture reaches the native tree, so one
    // on a label does not expand the item. The first press has already gone through OnLButtonDown,
    // so a double click on an icon calls OnIconClicked twice.
    if (!item || !(hit & TVHT_ONITEM)) {
        QojTreeCtrl::OnLButtonDblClk(flags, point);
        return;
    }
    if (!IsItemSelected(item))
        SelectOnly(item);
    if (!IsItemSelected(item))
        return;
    const Keys keys = GetKeyState();
    if (hit & TVHT_ONITEMICON)
        OnIconClicked(item, keys);
    else if (hit & TVHT_ONITEMSTATEICON)
        OnStateClicked(item, keys);
    else
        OnLabelDblClicked(item, keys);
}

void QVxTreeCtrl::OnRButtonDown(UINT flags, CPoint point)
{
    // Relies on the highlight that OnMouseMove set and does no hit test. With nothing highlighted
    // the selection is cleared. The base class gets the click only when the item was selected
    // before.
    if (IsItemSelected(m_highlighted))
        QojTreeCtrl::OnRButtonDown(flags, point);
    else
        SelectOnly(m_highlighted);
}

void QVxTreeCtrl::OnMouseMove(UINT, CPoint point)
{
    UINT hit = 0;
    const HTREEITEM item = HitTest(point, &hit);
    const bool isOnItem = item && hit & TVHT_ONITEM;
    // Away from the items, the highlighted one is passed with false, which takes its highlight
    // away.
    HighlightItem(isOnItem ? item : m_highlighted, isOnItem);
    m_tip.OnMouseMove(*this, point);
}

// --- Tips ----------------------------------------------------------------------------------------------------------

// The parts of an item are different tools.
intptr_t QVxTreeCtrl::OnToolHitTest(CPoint point, TOOLINFO* info) const
{
    UINT hit = 0;
    const HTREEITEM item = HitTest(point, &hit);
    if (!item)
        return -1;
    info->hwnd = m_hWnd;
    info->uId = reinterpret_cast<uintptr_t>(item);
    // The tip asks for its text by TTN_NEEDTEXT when it is about to show, and OnNotify answers.
    info->lpszText = LPSTR_TEXTCALLBACK;
    GetItemRect(item, &info->rect, FALSE);
    // The hit flag makes the number differ between parts of one item: for handle H the icon gives
    // 2H and the label 4H, so the tip is renewed when the mouse goes from one to the other.
    return static_cast<intptr_t>(info->uId * hit);
}

BOOL QVxTreeCtrl::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    auto* header = reinterpret_cast<NMHDR*>(lParam);
    if (header->code != TTN_NEEDTEXT || !m_tip.IsFrom(*header))
        return QojTreeCtrl::OnNotify(wParam, lParam, result);
    CPoint point;
    // The notification carries no position, so the item is found again from where the cursor is
    // now.
    GetCursorPos(&point);
    ScreenToClient(&point);
    UINT hit = 0;
    const HTREEITEM item = HitTest(point, &hit);
    // The tip reads the text through a pointer after this method has returned, so the text has to
    // live in a member.
    m_tipText.clear();
    *result = item && OnToolTip(item, hit, m_tipText);
    if (*result)
        reinterpret_cast<NMTTDISPINFO*>(header)->lpszText = m_tipText.data();
    return TRUE;
}

bool QVxTreeCtrl::OnToolTip(HTREEITEM item, UINT hitFlags, std::wstring& text)
{
    CRect label, client, shown;
    GetClientRect(client);
    if (!(hitFlags & TVHT_ONITEMLABEL) || !GetItemRect(item, label, TRUE))
        return false;
    // Only a label that is partly out of view gets a tip. In a client area 200 wide, a label from
    // 150 to 260 is cut to 150 to 200 and differs, so its text is shown; one from 20 to 120 fits
    // and gets none.
    if (shown.IntersectRect(label, client) && shown == label)
        return false;
    text = GetItemText(item);
    return true;
}

// --- Looks ---------------------------------------------------------------------------------------------------------

COLORREF QVxTreeCtrl::OnGetItemTextCol(HTREEITEM, bool, bool isSelected)
{
    return GetSysColor(isSelected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT);
}

COLORREF QVxTreeCtrl::OnGetItemBGCol(HTREEITEM, bool, bool isSelected)
{
    return GetSysColor(isSelected ? COLOR_HIGHLIGHT : COLOR_WINDOW);
}

int QVxTreeCtrl::_GetItemDispStateImageIndex(HTREEITEM item, int proposed)
{
    const auto image = m_images.find(item);
    // An entry of 7 gives 7. An entry of 0 gives 0, a blank area, unless the derived class prefers
    // the proposed image. An item without an entry keeps the proposed one.
    const bool hasPicture = image != m_images.end() && (image->second || ShowBlankAreaforInvalidStateImage());
    return hasPicture ? image->second : proposed;
}

// Answers the font that has to come back.
void* QVxTreeCtrl::_PreDrawItem(CDC* dc, HTREEITEM item)
{
    const bool isHot = IsItemHighlighted(item), isSelected = IsItemSelected(item);
    dc->SetTextColor(OnGetItemTextCol(item, isHot, isSelected));
    dc->SetBkColor(OnGetItemBGCol(item, isHot, isSelected));
    CFont* const font = OnGetItemFont(item, isHot, isSelected);
    return font ? dc->SelectObject(font) : nullptr;
}

void QVxTreeCtrl::_PostDrawItem(CDC* dc, HTREEITEM item, void* preDrawn)
{
    CRect label;
    if (IsItemHighlighted(item) && GetItemRect(item, label, TRUE)) {
        // The item's own font is still selected here, so the width is that of the text as drawn.
        // With a label from 20 to 80 and a text 70 wide, the frame reaches to 20 + 70 + 4 = 94.
        // The old font may come back only after this.
        label.right = std::max<LONG>(label.right, label.left + dc->GetTextExtent(GetItemText(item)).cx + 4); // bold
        CBrush frame(RGB(255, 0, 0));
        dc->FrameRect(label, &frame);
    }
    if (preDrawn)
        dc->SelectObject(static_cast<CFont*>(preDrawn));
}

// --- Items with pointers -------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxTreeCtrlEx, QVxTreeCtrl)
ON_NOTIFY_REFLECT(TVN_ITEMEXPANDING, OnItemExpanding)
END_MESSAGE_MAP()

HTREEITEM QVxTreeCtrlEx::AppendItem(const std::wstring& text, uint16_t image, HTREEITEM parent, const void* data,
                                    bool isFolder)
{
    // The index becomes the item's data: the third item gets 2. Records must not be erased from
    // the middle, or later items would point to the wrong ones.
    const size_t index = m_records.size();
    m_records.push_back({data, nullptr}); // GetTreeItemState may ask for the data already
    const HTREEITEM item = InsertTreeItem(text, image, parent, reinterpret_cast<void*>(index), TVI_LAST, true);
    if (!item) {
        m_records.pop_back();
        return nullptr;
    }
    m_records[index].item = item;
    // When several folders carry the same pointer, the first one stays the one that GetFolder
    // finds.
    if (isFolder)
        m_folders.try_emplace(data, item);
    return item;
}

void QVxTreeCtrlEx::Clear()
{
    // The items go before the records, since OnSelect and OnHighlight may still ask for their
    // data.
    RemoveAllItems();
    m_records.clear();
    m_folders.clear();
}

const void* QVxTreeCtrlEx::GetData(intptr_t index) const
{
    return index >= 0 && index < std::ssize(m_records) ? m_records[index].data : nullptr;
}

HTREEITEM QVxTreeCtrlEx::GetFolder(const void* data) const
{
    const auto folder = m_folders.find(data);
    return folder == m_folders.end() ? nullptr : folder->second;
}

HTREEITEM QVxTreeCtrlEx::GetItem(const void* data) const
{
    if (const HTREEITEM folder = GetFolder(data))
        return folder;
    // Folders are found through the map, other items by a search through the records, where the
    // first one appended wins.
    const auto record = std::ranges::find(m_records, data, &Record::data);
    return record == m_records.end() ? nullptr : record->item;
}

void QVxTreeCtrlEx::OnItemExpanding(NMHDR* header, LRESULT* result)
{
    const UINT action = reinterpret_cast<NMTREEVIEW*>(header)->action;
    // Takes the caret away first: when a branch closes over the caret, the native tree moves it to
    // the parent, which would then look selected without being in m_selection. The items in
    // m_selection stay, and OnCaretMoved restores the look of the one that had the caret.
    if (action == TVE_EXPAND || action == TVE_COLLAPSE)
        CTreeCtrl::SelectItem(nullptr);
    *result = 0;
}
