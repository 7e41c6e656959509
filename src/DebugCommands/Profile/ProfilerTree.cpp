/*
 * Fills the tree of the profiler from the nodes of a profile, marks the rows that matter and
 * searches them. Each row keeps the address of its node as item data, and GetData turns it back
 * for drawing, tooltips, selection and search alike. SetDisplay must come before InsertTree, since
 * the texts are fixed at insertion. A search collects its rows once in m_found; FindNext then
 * steps through them, and the fonts and colours consult them, until ClearFoundList empties the
 * list.
 */
#include "DebugCommands/Profile/ProfilerTree.h"

#include "MFC/App.h"
#include "QvQeObjects/BrowserUtil.h"
#include "tqu/DumpObj.h"

#include <cwctype>

BEGIN_MESSAGE_MAP(ProfilerDlgTreeCtrl, QVxTreeCtrl)
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

void ProfilerDlgTreeCtrl::PreSubclassWindow()
{
    QVxTreeCtrl::PreSubclassWindow();
    LOGFONT font{};
    (GetFont() ? GetFont() : CFont::FromHandle(HFONT(GetStockObject(DEFAULT_GUI_FONT))))->GetLogFont(&font);
    LOGFONT bold = font;
    // A normal weight of 400 becomes 700, which is bold.
    bold.lfWeight = LONG(font.lfWeight * 1.75);
    m_boldFont.CreateFontIndirect(&bold);
    font.lfStrikeOut = TRUE;
    m_strikeOutFont.CreateFontIndirect(&font);
}

// --- Rows ------------------------------------------------------------------------------------------------------------

void ProfilerDlgTreeCtrl::SetDisplay(bool isByObject, bool showsTime)
{
    m_isByObject = isByObject;
    m_showsTime = showsTime;
}

void ProfilerDlgTreeCtrl::InsertTree(QVxProfileData& root)
{
    InsertNode(root, TVI_ROOT);
}

void ProfilerDlgTreeCtrl::InsertNode(QVxProfileData& node, HTREEITEM parent)
{
    const HTREEITEM item =
        InsertTreeItem(node.GetDisplayText(m_isByObject, m_showsTime), GetImage(node), parent, &node, TVI_LAST, false);
    for (const auto& child : node.children)
        InsertNode(*child, item);
}

uint16_t ProfilerDlgTreeCtrl::GetImage(const QVxProfileData& node)
{
    // The icon of the node wins over that of its object; with neither, the error icon is shown.
    UINT icon = node.GetIconId();
    if (!icon && node.GetObj())
        return GetBrowserImage(node.GetObj(), false);
    return GetBrowserImage(icon ? icon : QVxBrowserUtil::ErrorIcon, false, false);
}

QVxProfileData* ProfilerDlgTreeCtrl::GetData(HTREEITEM item) const
{
    return item ? reinterpret_cast<QVxProfileData*>(GetItemData(item)) : nullptr;
}

void ProfilerDlgTreeCtrl::OnRemoveAllItems()
{
    // The list holds handles of rows that are about to go, and none of them may be used
    // afterwards.
    ClearFoundList();
    QVxTreeCtrl::OnRemoveAllItems();
}

void ProfilerDlgTreeCtrl::SelectOnly(HTREEITEM item)
{
    UnselectAllItems();
    SelectItem(item, true, true);
}

// Looks at the children of start, not at start itself. Only a sole hot child is opened and
// followed. With two, of shares 0.6 and 0.3 in that order, the descent ends and the second is
// selected, as the later one replaces the earlier. A hot child without a share is counted but not
// selected.
bool ProfilerDlgTreeCtrl::SelectHotPath(HTREEITEM start)
{
    HTREEITEM last = nullptr;
    size_t hotCount = 0;
    const HTREEITEM from = start ? start : GetRootItem();
    for (HTREEITEM child = from ? GetChildItem(from) : nullptr; child; child = GetNextSiblingItem(child))
        if (const QVxProfileData& node = *GetData(child); node.isHot) {
            ++hotCount;
            if (node.share > 0)
                last = child;
        }
    if (!last)
        return false;
    if (hotCount == 1) {
        ExpandItem(last, true, false);
        if (SelectHotPath(last))
            return true;
    }
    SelectItem(last, true, true);
    return true;
}

bool ProfilerDlgTreeCtrl::OnSelect(HTREEITEM item, bool on, Keys)
{
    if (const QVxProfileData* node = on ? GetData(item) : nullptr)
        m_onSelect(*node);
    return true;
}

void ProfilerDlgTreeCtrl::OnKeyDown(UINT key, UINT count, UINT flags)
{
    QVxTreeCtrl::OnKeyDown(key, count, flags);
    if (const HTREEITEM item = GetSelectedItem(); item && !IsItemSelected(item))
        SelectOnly(item);
}

// --- Looks -----------------------------------------------------------------------------------------------------------

CFont* ProfilerDlgTreeCtrl::OnGetItemFont(HTREEITEM item, bool, bool)
{
    const QVxProfileData* node = GetData(item);
    // Bold goes first: a row that was found is not struck out, even if its object is missing.
    if (IsFound(item) || (node && (node->isHot || node->IsAlert())))
        return &m_boldFont;
    return node && node->ExpectsObject() && !node->GetObj() ? &m_strikeOutFont : nullptr;
}

COLORREF ProfilerDlgTreeCtrl::OnGetItemTextCol(HTREEITEM item, bool isHot, bool isSelected)
{
    const QVxProfileData* node = GetData(item);
    // An alert stays red even when found. The colours that a node brings itself come last, and are
    // set aside while there is a list of found rows.
    if (node && node->IsAlert())
        return RGB(255, 0, 0);
    if (IsFound(item))
        return isSelected ? RGB(255, 255, 255) : RGB(0, 0, 255);
    COLORREF normal, selected;
    if (m_found.empty() && node && node->GetTextColorOverride(normal, selected))
        return isSelected ? selected : normal;
    return QVxTreeCtrl::OnGetItemTextCol(item, isHot, isSelected);
}

bool ProfilerDlgTreeCtrl::OnToolTip(HTREEITEM item, UINT hitFlags, std::wstring& text)
{
    const QVxProfileData* node = GetData(item);
    if (!node)
        return false;
    text = node->GetTooltip(m_isByObject);
    if (const std::wstring extra = node->GetExtraInformation(); !extra.empty())
        text += (text.empty() ? L"" : L"\n") + extra;
    return !text.empty() || QVxTreeCtrl::OnToolTip(item, hitFlags, text);
}

// --- Search ----------------------------------------------------------------------------------------------------------

namespace {
bool ContainsIgnoringCase(const std::wstring& all, const std::wstring& text)
{
    // An empty text yields an empty range and so counts as not contained, which is why HasText
    // tests for it first.
    return !std::ranges::search(all, text, [](wchar_t a, wchar_t b) {
                return std::towlower(a) == std::towlower(b);
            }).empty();
}

bool HasText(const QVxProfileData& node, const std::wstring& text, const std::wstring& shown)
{
    // An empty text lets each row pass, so the share alone decides. The object is asked for its
    // names and attributes only when the shown text does not match.
    if (text.empty() || ContainsIgnoringCase(shown, text))
        return true;
    const IDumpObj* object = node.GetDumpObject();
    if (!object)
        return false;
    for (const std::wstring& name : object->Dump_Name())
        if (ContainsIgnoringCase(name, text))
            return true;
    TQuDumpAttrs attributes;
    object->Dump_Attributes(attributes);
    return std::ranges::any_of(attributes, [&](const auto& attribute) {
        return ContainsIgnoringCase(attribute.first, text) || ContainsIgnoringCase(attribute.second, text);
    });
}
} // namespace

void ProfilerDlgTreeCtrl::FindAll(const std::wstring& text, HTREEITEM start, double minimum, double maximum)
{
    // A list that is not empty is kept, even if another row has been selected since.
    if (!start || !m_found.empty())
        return;
    const CWaitCursor wait;
    const auto test = [&](HTREEITEM item) {
        const QVxProfileData* node = GetData(item);
        if (node && node->share >= minimum && node->share <= maximum &&
            HasText(*node, text, node->GetDisplayText(m_isByObject, m_showsTime)))
            m_found.push_back(item);
    };
    const std::function<void(HTREEITEM)> testBelow = [&](HTREEITEM item) {
        for (HTREEITEM child = GetChildItem(item); child; child = GetNextSiblingItem(child)) {
            test(child);
            testBelow(child);
        }
    };
    // Covers start, its siblings and what lies below start, but not what lies below the siblings.
    // A start without a parent is searched without its siblings.
    const HTREEITEM parent = GetParentItem(start);
    for (HTREEITEM item = parent ? GetChildItem(parent) : start; item;
         item = parent ? GetNextSiblingItem(item) : nullptr) {
        test(item);
        if (item != start)
            continue;
        const size_t count = m_found.size();
        testBelow(start);
        if (m_found.size() > count)
            Expand(start, TVE_EXPAND);
    }
}

bool ProfilerDlgTreeCtrl::FindNext(const std::wstring& text, bool isForward, double minimum, double maximum)
{
    const HTREEITEM current = GetSelSet().empty() ? nullptr : GetSelSet().front();
    FindAll(text, current ? current : GetRootItem(), minimum, maximum);
    Invalidate();
    if (m_found.empty())
        return false;
    const size_t count = m_found.size();
    const size_t place = size_t(std::ranges::find(m_found, current) - m_found.begin());
    // A selected row outside the list leads to the first match, or to the last when going back.
    // Otherwise it is one step round a ring: of three, place 2 goes forward to 3 % 3 = 0, and
    // place 0 goes back to (0 + 2) % 3 = 2. Adding count - 1 keeps the unsigned number from
    // falling below zero.
    const size_t next = place == count ? (isForward ? 0 : count - 1) : (place + (isForward ? 1 : count - 1)) % count;
    EnsureVisible(m_found[next]);
    SelectOnly(m_found[next]);
    return true;
}

void ProfilerDlgTreeCtrl::ClearFoundList()
{
    m_found.clear();
    // Fonts and colours depend on the list, so the rows have to be drawn again.
    Invalidate();
}
