/*
 * Shows the rows of a body tree, reports the selected one and searches them. Fill makes one item
 * for each row and stores the row's address in it, so the rows must outlive the items. Search
 * collects its matches once, then steps through them until ForgetMatches or Fill clears the list;
 * OnGetItemFont makes them stand out meanwhile. Arrow keys go through FindNextByKey first, and
 * what it leaves alone goes to the base class.
 */
#include "DebugCommands/Dump/BodyBrowserTree.h"

#include "Vy-Qoj/Topology.h"
#include "Windows/Input.h"

#include <cwctype>

BEGIN_MESSAGE_MAP(QVxDebugBodyTreeCtrl, QVxTreeCtrl)
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

// --- Rows ------------------------------------------------------------------------------------------------------------

void QVxDebugBodyTreeCtrl::Fill(const QVxDebugBodyData& root, std::function<void(const QVxDebugBodyData& row)> onSelect)
{
    m_onSelect = std::move(onSelect);
    m_allowsMultiSelection = false;
    SetShowStateImage(false);
    // The matches are handles of items, which lose their meaning once the items are removed.
    m_matches.clear();
    RemoveAllItems();
    AddRow(root, TVI_ROOT);
}

void QVxDebugBodyTreeCtrl::AddRow(const QVxDebugBodyData& row, HTREEITEM parent)
{
    const HTREEITEM item = InsertItem(row.GetText(), parent);
    // Only the address is kept; GetData casts it back. Moving or deleting a row while the tree
    // shows it would leave the item pointing nowhere.
    SetItemData(item, reinterpret_cast<uintptr_t>(&row));
    for (const auto& child : row.GetChildren())
        AddRow(*child, item);
}

void QVxDebugBodyTreeCtrl::ExpandRow(HTREEITEM item, bool expand)
{
    // Children come before their parent, whether they are visible or not, so a collapsed row opens
    // later with its inner rows closed.
    for (HTREEITEM child = GetChildItem(item); child; child = GetNextSiblingItem(child))
        ExpandRow(child, expand);
    Expand(item, expand ? TVE_EXPAND : TVE_COLLAPSE);
}

const QVxDebugBodyData* QVxDebugBodyTreeCtrl::GetData(HTREEITEM item) const
{
    return item ? reinterpret_cast<const QVxDebugBodyData*>(GetItemData(item)) : nullptr;
}

void QVxDebugBodyTreeCtrl::SelectOnly(HTREEITEM item)
{
    UnselectAllItems();
    SelectItem(item, true, true);
    EnsureVisible(item);
}

bool QVxDebugBodyTreeCtrl::OnSelect(HTREEITEM item, bool on, Keys)
{
    // Becoming unselected is not reported, so the callback hears only of rows to show.
    if (on && GetData(item))
        m_onSelect(*GetData(item));
    return true;
}

HTREEITEM QVxDebugBodyTreeCtrl::FindRow(const VYxENTITY& entity) const
{
    const VYxBODY body = vyx::find_owning_entity(entity);
    // A std::function, because the lambda has to call itself. It goes depth first and answers the
    // first hit, so an edge that two faces share is found below the first of them.
    const std::function<HTREEITEM(HTREEITEM)> find = [&](HTREEITEM item) -> HTREEITEM {
        for (; item; item = GetNextSiblingItem(item)) {
            const auto* row = dynamic_cast<const QVxVYxENTITYDebugBodyData*>(GetData(item));
            // A coedge row holds the same entity as the edge row below it. Passing over it lets
            // the search reach the edge itself.
            if (row && row->GetEntity() == entity && row->GetKind() != QVxVYxENTITYDebugBodyData::EKind::Coedge)
                return item;
            // Rows below another body can't hold the entity, so that whole branch is skipped.
            const bool isOther =
                row && row->GetKind() == QVxVYxENTITYDebugBodyData::EKind::Body && !(row->GetBody() == body);
            if (const HTREEITEM below = isOther ? nullptr : find(GetChildItem(item)))
                return below;
        }
        return nullptr;
    };
    return find(GetRootItem());
}

// --- Search ----------------------------------------------------------------------------------------------------------

void QVxDebugBodyTreeCtrl::ForgetMatches()
{
    // Needed when the text changes: Search looks for the text only while this list is empty, and
    // would otherwise step through the old matches.
    m_matches.clear();
    Invalidate();
}

CFont* QVxDebugBodyTreeCtrl::OnGetItemFont(HTREEITEM item, bool, bool)
{
    if (std::ranges::find(m_matches, item) == m_matches.end())
        return nullptr;
    // Made at the first match and kept for the later ones.
    if (!m_matchFont.m_hObject) {
        LOGFONT font{};
        (GetFont() ? GetFont() : CFont::FromHandle(HFONT(GetStockObject(DEFAULT_GUI_FONT))))->GetLogFont(&font);
        // A normal weight of 400 becomes 700, which is bold.
        font.lfWeight = LONG(font.lfWeight * 1.75);
        m_matchFont.CreateFontIndirect(&font);
    }
    return &m_matchFont;
}

void QVxDebugBodyTreeCtrl::TestRow(const std::wstring& text, HTREEITEM item)
{
    const auto contains = [&](const std::wstring& all) {
        return !std::ranges::search(all, text, [](wchar_t a, wchar_t b) {
                    return std::towlower(a) == std::towlower(b);
                }).empty();
    };
    // Details are asked for only if the text of the row doesn't match, because they are built on
    // first use.
    if (const QVxDebugBodyData* row = GetData(item); row && (contains(row->GetText()) || contains(row->GetDetails())))
        m_matches.push_back(item);
}

void QVxDebugBodyTreeCtrl::FindBelow(const std::wstring& text, HTREEITEM item)
{
    for (HTREEITEM child = GetChildItem(item); child; child = GetNextSiblingItem(child)) {
        TestRow(text, child);
        FindBelow(text, child);
    }
}

// In the row, in all below it, and in its siblings.
void QVxDebugBodyTreeCtrl::FindMatches(const std::wstring& text, HTREEITEM start)
{
    if (text.empty() || !start)
        return;
    // The matches are listed in the order of these steps, not from top to bottom. With siblings A,
    // B, C, D and B as start: B, what is below B, C, D, then A. Nothing below the siblings is
    // searched.
    TestRow(text, start);
    FindBelow(text, start);
    if (!m_matches.empty())
        Expand(start, TVE_EXPAND);
    for (HTREEITEM item = GetNextSiblingItem(start); item; item = GetNextSiblingItem(item))
        TestRow(text, item);
    for (HTREEITEM item = GetPrevSiblingItem(start); item; item = GetPrevSiblingItem(item))
        TestRow(text, item);
}

size_t QVxDebugBodyTreeCtrl::Search(const std::wstring& text, bool isForward)
{
    const HTREEITEM current = GetSelSet().empty() ? nullptr : GetSelSet().front();
    // Also true after a search that found nothing, which is then repeated from the current row.
    const bool isNew = m_matches.empty();
    if (isNew)
        FindMatches(text, current ? current : GetRootItem());
    Invalidate();
    if (m_matches.empty())
        return 0;
    const size_t last = m_matches.size() - 1;
    // A current row that is no match leads to the first or last match. In a new search a matching
    // current row is itself the answer. Otherwise the step is one place and stops at the ends: of
    // 3 matches, place 2 stays 2 going forward and place 0 stays 0 going back.
    const auto found = std::ranges::find(m_matches, current);
    size_t place = found - m_matches.begin();
    if (found == m_matches.end())
        place = isForward ? 0 : last;
    else if (!isNew)
        place = isForward ? std::min(place + 1, last) : place - std::min<size_t>(place, 1);
    SelectOnly(m_matches[place]);
    return place + 1;
}

// --- Keys ------------------------------------------------------------------------------------------------------------

HTREEITEM QVxDebugBodyTreeCtrl::FindNextByKey(HTREEITEM item, UINT key)
{
    const auto isExpanded = [this](HTREEITEM each) {
        return GetChildItem(each) && GetItemState(each, TVIS_EXPANDED) & TVIS_EXPANDED;
    };
    const HTREEITEM parent = GetParentItem(item);
    switch (key) {
    case VK_RIGHT:
        if (isExpanded(item))
            return GetChildItem(item);
        // A row without children comes here too and stays selected; the key counts as used.
        Expand(item, TVE_EXPAND);
        return item;
    case VK_LEFT:
        if (!isExpanded(item))
            return parent ? parent : item;
        Expand(item, TVE_COLLAPSE);
        return item;
    case VK_DOWN:
        if (isExpanded(item))
            return GetChildItem(item);
        // After the last sibling comes the row that follows the parent. If there is none, null
        // hands the key to the base class.
        if (const HTREEITEM next = GetNextSiblingItem(item))
            return next;
        return parent ? GetNextSiblingItem(parent) : nullptr;
    case VK_UP: {
        HTREEITEM before = GetPrevSiblingItem(item);
        if (!before)
            return parent;
        if (isExpanded(before))
            for (before = GetChildItem(before); GetNextSiblingItem(before);)
                before = GetNextSiblingItem(before);
        return before;
    }
    default:
        return nullptr;
    }
}

void QVxDebugBodyTreeCtrl::OnKeyDown(UINT key, UINT count, UINT flags)
{
    // Keys are handled here only for a single selected row and while GetKeyState reports nothing
    // held.
    const HTREEITEM item = GetSelSet().size() == 1 && !GetKeyState() ? GetSelSet().front() : nullptr;
    const HTREEITEM next = item ? FindNextByKey(item, key) : nullptr;
    if (next) {
        // The same row means that it was just expanded or collapsed, or had nowhere to go.
        if (next != item)
            SelectOnly(next);
        return;
    }
    QVxTreeCtrl::OnKeyDown(key, count, flags);
    if (const HTREEITEM now = GetSelectedItem(); now && !IsItemSelected(now)) // as with End
        SelectOnly(now);
}
