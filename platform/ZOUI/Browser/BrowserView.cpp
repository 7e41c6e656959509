/*
 * Mirrors a document's entries in a tree control. GetTree compares a change count and brings the
 * items up to date; m_entries gives the entry of each item, and m_filled holds the items whose
 * children have been asked for. Clicks become selections, renames, changes of the edit scope or
 * drags, and the tree's window procedure offers each message to OnDragInput before the control
 * gets it. After a click the focus goes back to the scene view or to the window that had it,
 * because the keys are meant for those.
 */
#include "ZOUI/Browser/BrowserView.h"

#include "KU/SelectionFilter.h"
#include "MFC/Edit.h"
#include "QE/DocManager.h"
#include "QE/GlobalManager.h"
#include "QE/Resources.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvQeObjects/BrowserUtil.h"
#include "QvQeObjects/ComponentEntry.h"
#include "QvQeObjects/ModelStateEntry.h"
#include "QvSrv/Family/ModelStateTable.h"
#include "Windows/Controls/ListView.h"
#include "Windows/DialogWindow.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "Windows/Notify.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Browser/BrowserDrag.h"
#include "ZOUI/Browser/BrowserViewUtil.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Interaction/UIxUtil.h"
#include "ZOUI/Util.h"

namespace {
constexpr UINT kTreeId = 1;
constexpr uintptr_t kRenameTimer = 1;
} // namespace

IMPLEMENT_DYNAMIC(ZOxBrowserView, ZOxView)

BEGIN_MESSAGE_MAP(ZOxBrowserView, ZOxView)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_MOUSEACTIVATE()
ON_WM_TIMER()
ON_NOTIFY(NM_CLICK, kTreeId, OnClick)
ON_NOTIFY(NM_RCLICK, kTreeId, OnRightClick)
ON_NOTIFY(NM_DBLCLK, kTreeId, OnDoubleClick)
ON_NOTIFY(NM_CUSTOMDRAW, kTreeId, OnCustomDraw)
ON_NOTIFY(TVN_BEGINDRAG, kTreeId, OnBeginDrag)
ON_NOTIFY(TVN_ITEMEXPANDING, kTreeId, OnItemExpanding)
ON_NOTIFY(TVN_BEGINLABELEDIT, kTreeId, OnBeginLabelEdit)
ON_NOTIFY(TVN_ENDLABELEDIT, kTreeId, OnEndLabelEdit)
END_MESSAGE_MAP()

ZOxBrowserView::ZOxBrowserView(ZOxSceneDoc* document) : ZOxView(document) {}

// Defined here, where ZOxBrowserDrag is a complete type, as deleting the drag that the view owns
// requires.
ZOxBrowserView::~ZOxBrowserView() = default;

int ZOxBrowserView::OnCreate(CREATESTRUCT* creation)
{
    if (ZOxView::OnCreate(creation) == -1)
        return -1;
    m_tree.getTip = [this](HTREEITEM item) { return CString(QVxBrowserHelper::GetTooltip(GetPath(item))); };
    constexpr DWORD style = WS_CHILD | WS_VISIBLE | TVS_HASBUTTONS | TVS_HASLINES | TVS_SHOWSELALWAYS;
    // In MFC a result of -1 makes the creation of the window fail, so the view doesn't come up
    // without its tree.
    return m_tree.Create(style, CRect(0, 0, creation->cx, creation->cy), this, kTreeId) ? 0 : -1;
}

void ZOxBrowserView::OnSize(UINT type, int width, int height)
{
    ZOxView::OnSize(type, width, height);
    if (m_tree.m_hWnd)
        m_tree.MoveWindow(0, 0, width, height);
}

void ZOxBrowserView::OnDraw(CDC*)
{
    GetTree(); // paints itself; this brings it up to date
}

// --- Items -----------------------------------------------------------------------------------------------------------
// An item gets its children when it is expanded or when a path leads below it, so that a change costs as much as is
// shown.

CTreeCtrl& ZOxBrowserView::GetTree()
{
    if (m_seenChanges == QExEntry::GetChangeCount())
        return m_tree;
    // Noted before the work starts: ExpandItem below comes back to this method and has to find the
    // tree up to date, and a change made during the work is still seen by the next call.
    m_seenChanges = QExEntry::GetChangeCount();
    const QExDocManager* browser = GetDocument() ? QExDocManager::Of(GetDocument()->GetTQuDb()) : nullptr;
    HTREEITEM root = m_tree.GetRootItem();
    // Another root entry means another tree, so all items go. The exchange leaves root null, which
    // leads into the branch that builds a new one.
    if (root && (!browser || m_entries[root] != browser->GetRoot()))
        Remove(std::exchange(root, nullptr));
    if (browser && !root) {
        root = Insert(TVI_ROOT, TVI_LAST, browser->GetRoot());
        // The first expansion sends TVN_ITEMEXPANDING, and OnItemExpanding fills the root during
        // it.
        m_tree.Expand(root, TVE_EXPAND);
        if (browser->representationsFolder &&
            KAxUtil::GetPreferences()->GetWindowPreferences()->GetAutoExpandRepresentations())
            ExpandItem(browser->representationsFolder->BuildPaths().front(), true);
    } else if (root) {
        Describe(root, browser->GetRoot());
        Fill(root);
    }
    if (auto* util =
            browser
                ? TQu::InterfaceSet(GetDocument()->GetTQuDb()).Find<QOxBrowserViewUtil>(JAxGuidForQOxBrowserViewUtil)
                : nullptr) {
        util->UpdateEditScopeButtons(GetDocument());
        m_seenChanges = QExEntry::GetChangeCount(); // it may have made entries
    }
    return m_tree;
}

void ZOxBrowserView::Describe(HTREEITEM item, const TQuRef<QExEntry>& entry)
{
    if (const std::wstring name = QExBrowserUtil::GetTextInBrowser(*entry); m_tree.GetItemText(item) != name)
        m_tree.SetItemText(item, name);
    TVITEM change;
    change.mask = TVIF_CHILDREN | TVIF_STATE | TVIF_IMAGE | TVIF_SELECTEDIMAGE;
    change.hItem = item;
    change.cChildren = entry->HasChildren();
    // The control reads bits 12 to 15 of the state as the number of a state picture. A scope with
    // the value 2 becomes 0x2000 and shows picture 2; 0 shows none.
    change.state = (entry->IsActive() ? UINT(TVIS_BOLD) : 0) | GetNodeEditScope(entry) << 12;
    change.stateMask = TVIS_BOLD | TVIS_STATEIMAGEMASK;
    change.iImage = change.iSelectedImage = GetPicture(item, *entry);
    m_tree.SetItem(&change);
}

void ZOxBrowserView::SetNodeEditScope(const QExAbsPath& path, EEditScope scope)
{
    constexpr int kSize = 16;
    if (scope && !m_editScopePictures.m_hImageList) {
        m_editScopePictures.Create(kSize, kSize, ILC_COLOR32 | ILC_MASK, StateStays + 1, 0);
        for (UINT number = 0; number <= StateStays; ++number) { // the first is never shown
            // The icons lag one behind the pictures, because picture 0 is only a filler: pictures
            // 0 and 1 both load the first icon, picture 2 the second. That lets the value of a
            // scope serve as its picture number.
            const HICON icon =
                QExGlobalManager::Singleton().GetZedadaroImage(IDI_CHANGES_ACTIVE_STATE + (number ? number - 1 : 0));
            m_editScopePictures.Add(icon);
            // The image list has its own copy of the picture by now.
            DestroyIcon(icon);
        }
        m_tree.SetImageList(&m_editScopePictures, TVSIL_STATE);
    }
    const TQuRef<QExEntry> entry = path.Entry();
    if (std::exchange(m_editScopes[entry], scope) == scope)
        return;
    // Looks only among the items that exist. For an entry that isn't shown yet the scope is kept
    // in m_editScopes, and Insert applies it through Describe when the item is made.
    if (const HTREEITEM item = FindItem(path))
        Describe(item, entry);
}

ZOxBrowserView::EEditScope ZOxBrowserView::GetNodeEditScope(const TQuRef<QExEntry>& entry) const
{
    const auto found = m_editScopes.find(entry);
    return found == m_editScopes.end() ? NoEditScope : found->second;
}

int ZOxBrowserView::GetPicture(HTREEITEM item, const QExEntry& entry)
{
    constexpr int kNone = I_IMAGENONE, kSize = 16, kGrowBy = 32;
    const auto* pictured = dynamic_cast<const IQExIconEntry*>(&entry);
    const uint32_t iconId = pictured ? pictured->GetIconId(QExContext(GetPath(item))) : 0;
    if (!iconId)
        return kNone;
    // The number is entered with no picture before the icon is loaded. An icon that can't be
    // loaded is therefore tried once, and its entries stay without a picture.
    const auto [found, isNew] = m_pictureOfIcon.try_emplace(iconId, kNone);
    const HICON icon = isNew ? QExGlobalManager::Singleton().GetZedadaroImage(iconId) : nullptr;
    if (!icon)
        return found->second;
    if (!m_pictures.m_hImageList) {
        m_pictures.Create(kSize, kSize, ILC_COLOR32 | ILC_MASK, 0, kGrowBy);
        m_tree.SetImageList(&m_pictures, TVSIL_NORMAL);
    }
    found->second = m_pictures.Add(icon);
    DestroyIcon(icon);
    return found->second;
}

HTREEITEM ZOxBrowserView::Insert(HTREEITEM parent, HTREEITEM after, const TQuRef<QExEntry>& entry)
{
    const HTREEITEM item = m_tree.InsertItem(QExBrowserUtil::GetTextInBrowser(*entry), parent, after);
    // Has to come before Describe, which needs the path of the item for its picture, and GetPath
    // reads m_entries.
    m_entries[item] = entry;
    Describe(item, entry);
    return item;
}

void ZOxBrowserView::Remove(HTREEITEM item)
{
    // Children go one by one so that their records go as well. The control would delete them
    // together with the parent, but m_entries and m_filled would keep their handles, and a new
    // item that gets the same handle would meet the old records.
    while (const HTREEITEM child = m_tree.GetChildItem(item))
        Remove(child);
    m_tree.DeleteItem(item);
    m_entries.erase(item);
    m_filled.erase(item);
}

// Brings the children of an item into line with those of its entry and goes on into each one that
// stays. An item that was never opened or passed on the way to another is left alone, which ends
// the descent. Items that stay keep their handles, and so whether they are open.
void ZOxBrowserView::Fill(HTREEITEM item)
{
    if (!m_filled.contains(item))
        return;
    const std::vector<TQuRef<QExEntry>> children =
        QExDocManager::Of(GetDocument()->GetTQuDb())->GetPathTranslator()->GetChildren(*m_entries[item]);
    const std::unordered_set<TQuRef<QExEntry>> wanted(children.begin(), children.end());
    // First goes what is no longer a child at all, so that the pass below meets only entries that
    // are still wanted. The next sibling is read before Remove makes the handle invalid.
    for (HTREEITEM child = m_tree.GetChildItem(item); child;) {
        const HTREEITEM next = m_tree.GetNextSiblingItem(child);
        if (!wanted.contains(m_entries[child]))
            Remove(child);
        child = next;
    }

    // Walks the wanted children and the items side by side. With A B C shown and A C B wanted, A
    // stays, a new C is inserted after it, B stays, and the old C is left over for the loop at the
    // end.
    HTREEITEM previous = TVI_FIRST, at = m_tree.GetChildItem(item);
    for (const TQuRef<QExEntry>& child : children) {
        // The end marker comes anew in its place, and what it has passed stays open.
        if (at && m_entries[at] != child && TQuRefCast<QIxEndOfComputeEntry>(m_entries[at]))
            Remove(std::exchange(at, m_tree.GetNextSiblingItem(at)));
        if (at && m_entries[at] == child) {
            Describe(at, child);
            Fill(at);
            previous = std::exchange(at, m_tree.GetNextSiblingItem(at));
            continue;
        }
        // A new one, or one that has moved: the old item goes when its turn comes.
        previous = Insert(item, previous, child);
    }
    while (at) {
        const HTREEITEM next = m_tree.GetNextSiblingItem(at);
        Remove(at);
        at = next;
    }
}

void ZOxBrowserView::OnItemExpanding(NMHDR* header, LRESULT* result)
{
    const auto* change = reinterpret_cast<const NMTREEVIEW*>(header);
    // The insertion succeeds only for an item that isn't in m_filled yet, so the children are made
    // once. From then on GetTree keeps them up to date.
    if (change->action & TVE_EXPAND && m_filled.insert(change->itemNew.hItem).second)
        Fill(change->itemNew.hItem);
    *result = 0;
}

HTREEITEM ZOxBrowserView::GetHandleFromPath(const QExAbsPath& path)
{
    // Items have to be current before the search, or it could go along entries that are gone. The
    // search then makes what is missing on the way, so an entry can be found that was never shown.
    GetTree();
    return FindItem(path, true);
}

// Goes down one level for each entry of the path, beginning with the root item. Null means that an
// entry has no item, and an empty path gives null too. Without makeItems nothing in the tree
// changes, which callers rely on while it is being painted or described.
HTREEITEM ZOxBrowserView::FindItem(const QExAbsPath& path, bool makeItems)
{
    HTREEITEM item = nullptr;
    for (const TQuRef<QExEntry>& entry : path.GetEntries()) {
        // Children must exist before they can be searched; this makes them without opening the
        // item.
        if (makeItems && item && m_filled.insert(item).second)
            Fill(item);
        item = item ? m_tree.GetChildItem(item) : m_tree.GetRootItem();
        while (item && m_entries[item] != entry)
            item = m_tree.GetNextSiblingItem(item);
        if (!item)
            return nullptr;
    }
    return item;
}

QExAbsPath ZOxBrowserView::GetPath(HTREEITEM item)
{
    // Climbs from the item to the root and puts each entry in front, so the path reads from the
    // root down. For a null item it has no entries.
    std::vector<TQuRef<QExEntry>> entries;
    for (; item; item = m_tree.GetParentItem(item))
        entries.insert(entries.begin(), m_entries[item]);
    return QExAbsPath(std::move(entries));
}

// --- Clicks ----------------------------------------------------------------------------------------------------------

void ZOxBrowserView::Select(const QExAbsPath& path, bool add)
{
    ZOxCommand* command = GetDocument()->UI()->GetActiveCommand();
    SmartPtr<ZOxSelectionSet> selected = command ? command->GetSelectionSet() : nullptr;
    const ZOxSelectionFilter* filter = command ? command->GetSelectionFilter() : nullptr;
    const QOxUIxUtil* util = QOxUIxUtil::Get();
    // A step that takes a value comes before the command as a whole: its own set and filter
    // replace those of the command.
    if (ZOxState* forValue = command && util ? util->FindSelectorForValue(command->GetRunningStates()) : nullptr) {
        selected = util->GetSelectionSet(forValue);
        filter = util->GetSelectionFilter(forValue);
    }
    if (!selected)
        return;
    const SmartPtr<ZOxSelection> selection = QVxBrowserHelper::MakeSelection(path);
    if (selected == GetDocument()->GetPreSelectionSet()) {
        // The preselection is changed without asking a filter. An entry that gives no selection
        // leaves this set empty, so a click on it without Ctrl clears what was selected.
        const auto clicked = MakeCounted<ZOxSelectionSet>();
        if (selection)
            clicked->Add(selection);
        if (add)
            selected->ExecuteCtrlWndSelect(clicked);
        else
            selected->SetSelections(clicked);
        return;
    }
    // The step hears of the change, and takes it as a pick of its own.
    if (!selection || (util && util->IgnoreBrowser(command->GetRunningStates())))
        return;
    if (filter && !filter->Qualify(selection))
        return command->OnRefused(selection);
    // The filter judges what was clicked, but the set gets the translated pick. The test below has
    // to use that one too, or a second click wouldn't find what the first has added and couldn't
    // remove it.
    const SmartPtr<ZOxSelection> pick = filter ? filter->TranslateChosen(selection) : selection;
    if (selected->Contains(pick))
        selected->Remove(pick);
    else
        selected->Add(pick);
}

// What stands below an entry of the range belongs to that one.
bool ZOxBrowserView::SelectRange(HTREEITEM end, bool add)
{
    // The start is kept as a path, because items may be replaced between two clicks. When it has
    // no item any more, OnClick goes on as for a plain click.
    const HTREEITEM start = FindItem(m_clicked);
    if (!start)
        return false;
    std::vector<HTREEITEM> shown;
    for (HTREEITEM item = m_tree.GetRootItem(); item; item = m_tree.GetNextVisibleItem(item))
        shown.push_back(item);
    const auto first = std::ranges::find_if(shown, [&](HTREEITEM each) { return each == start || each == end; });
    // The range may run either way: whichever end comes first begins it, and the other is searched
    // from there. With the start in row 5 and the end in row 2, first is row 2 and last is row 5.
    // When both are the same row, the range is that one row.
    const auto last = std::find(first, shown.end(), first != shown.end() && *first == start ? end : start);
    if (last == shown.end())
        return false; // one of them is in what was closed since

    std::unordered_set<HTREEITEM> taken;
    const auto range = MakeCounted<ZOxSelectionSet>();
    for (const HTREEITEM item : std::span(first, last + 1)) {
        bool isBelow = false;
        // All ancestors are looked at, not just the parent. An entry that gave no selection isn't
        // in taken, so what stands below it can still be picked by itself.
        for (HTREEITEM above = m_tree.GetParentItem(item); above && !isBelow; above = m_tree.GetParentItem(above))
            isBelow = taken.contains(above);
        const SmartPtr<ZOxSelection> selection = isBelow ? nullptr : QVxBrowserHelper::MakeSelection(GetPath(item));
        if (!selection)
            continue;
        taken.insert(item);
        range->Add(selection);
    }
    const SmartPtr<ZOxSelectionSet> selected = GetDocument()->GetPreSelectionSet();
    add ? selected->Union(range) : selected->SetSelections(range);
    return true;
}

// The scene view stays the active one.
int ZOxBrowserView::OnMouseActivate(CWnd* desktop, UINT hitTest, UINT message)
{
    // The click hasn't moved the focus yet, so this still finds who had it. The tree itself isn't
    // recorded, or ReturnFocus would give the focus to the window that is to lose it.
    if (const HWND focus = ::GetFocus(); focus != m_tree.m_hWnd)
        m_focusBefore = focus;
    // Goes past the view classes to CWnd, because an MFC view would make itself the active one
    // here.
    return CWnd::OnMouseActivate(desktop, hitTest, message);
}

void ZOxBrowserView::ReturnFocus()
{
    if (::GetFocus() != m_tree.m_hWnd)
        return; // what the click did has taken it elsewhere
    // Only who gives a command its values goes on typing there. Otherwise the keys are for what is selected now.
    const bool isTyping = ::IsWindowVisible(m_focusBefore) && GetDocument()->UI()->IsCommandContext();
    if (ZOxView* scene = ZOxUtil::GetDefaultSceneViewOf(GetDocument()); scene && scene != this) {
        scene->SetFocus(); // which gets it again when a list beside the cursor closes
        if (!isTyping)
            return;
    }
    // Reached while a value is being typed, or when there is no other view to take the focus. What
    // the click did may have destroyed the old window.
    if (IsWindow(m_focusBefore))
        FocusDialogControl(m_focusBefore); // as after a click in the view, what is typed now replaces the value
}

HTREEITEM ZOxBrowserView::GetItemUnderCursor(UINT parts)
{
    // The click notifications carry no position, so the cursor is read as it is now. A hit counts
    // only on one of the parts that the caller names; elsewhere in the row the result is null.
    CPoint cursor;
    GetCursorPos(&cursor);
    m_tree.ScreenToClient(&cursor);
    UINT flags = 0;
    const HTREEITEM item = m_tree.HitTest(cursor, &flags);
    return flags & parts ? item : nullptr;
}

void ZOxBrowserView::OnClick(NMHDR*, LRESULT* result)
{
    *result = 0;
    ReturnFocus();
    // OnDoubleClick leaves the flag for the click that belongs to it. Taking it here also clears
    // it for the next one.
    const bool isSingle = !std::exchange(m_isDoubleClick, false), add = GetKeyState(VK_CONTROL) < 0;
    const HTREEITEM item = GetItemUnderCursor();
    if (!item)
        return ChangeEditScope();
    const QExAbsPath path = GetPath(item);
    // A range doesn't move m_clicked, so another click with Shift starts from the same entry
    // again.
    if (GetKeyState(VK_SHIFT) < 0 && !GetDocument()->UI()->IsCommandContext() && SelectRange(item, add)) {
        m_toRename = {};
        return;
    }
    const bool isAgain = std::exchange(m_clicked, path) == path; // what was selected in the scene is only shown here
    if (!isSingle && isAgain && !GetDocument()->UI()->IsCommandContext())
        return; // the first click has selected it, and what the second one did may have taken that away
    // Has to be asked before Select, after which even a first click would find its entry selected
    // alone. Only a separate second click without Ctrl leads to a new name.
    const bool isToRename = isSingle && isAgain && !add && IsSelectedAlone(path) && CanRename(path);
    Select(path, add);
    m_toRename = isToRename ? path : QExAbsPath();
    // The wait gives a double click the time to show itself: OnDoubleClick then empties
    // m_toRename, and the timer finds nothing to do.
    if (isToRename)
        SetTimer(kRenameTimer, GetDoubleClickTime());
}

// A click on the picture of the folder changes between the active state and all, one on that of a state marks it.
void ZOxBrowserView::ChangeEditScope()
{
    const HTREEITEM item = GetItemUnderCursor(TVHT_ONITEMSTATEICON);
    const TQuRef<QExEntry> entry = GetPath(item).Entry();
    const EEditScope shown = entry ? GetNodeEditScope(entry) : NoEditScope;
    ZOxSceneDoc* document = entry ? KAxDocUtil::DocumentOf(entry) : nullptr;
    if (!document || shown == NoEditScope || shown == StateIsActive)
        return;
    YAZxScopeEdit::EScope scope = shown == ChangesActiveState ? YAZxScopeEdit::AllStates : YAZxScopeEdit::ActiveState;
    std::vector<std::wstring> marked;
    if (const auto state = TQuRefCast<QVxModelStateEntry>(entry)) {
        // The list is made from all states of the folder: those that are marked stay, and the
        // clicked one is turned round. With A and B marked, a click on B leaves A, and a click on
        // C gives A, B and C.
        for (const TQuRef<QExEntry>& each : GetPath(m_tree.GetParentItem(item)).Entry()->GetChildren())
            if (const auto other = TQuRefCast<QVxModelStateEntry>(each);
                other && (GetNodeEditScope(each) == StateChanges) != (other == state))
                marked.push_back(other->GetLabel());
        // When the last mark is taken away, the list is empty and the scope goes back to the
        // active state.
        scope = marked.empty() ? YAZxScopeEdit::ActiveState : YAZxScopeEdit::SomeStates;
    }
    document->ProcessChangeRequest(*MakeCounted<QVxEditScopeRequest>(scope, marked));
}

bool ZOxBrowserView::IsSelectedAlone(const QExAbsPath& path) const
{
    const SmartPtr<ZOxSelectionSet> selected = GetDocument()->GetPreSelectionSet();
    return !GetDocument()->UI()->IsCommandContext() && selected->GetCount() == 1 &&
           selected->Contains(QVxBrowserHelper::MakeSelection(path));
}

void ZOxBrowserView::OnTimer(uintptr_t)
{
    // A window timer goes on until it is killed, and this is to happen once.
    KillTimer(kRenameTimer);
    const QExAbsPath path = std::exchange(m_toRename, {});
    // Asked again, because the selection may have changed or a command may have started during the
    // wait.
    if (path.IsValid() && IsSelectedAlone(path))
        StartEditLabelText(path);
}

// The context menu that follows is about the entry, and about what is selected with it.
void ZOxBrowserView::OnRightClick(NMHDR*, LRESULT* result)
{
    *result = 0;
    ReturnFocus();
    const HTREEITEM item = GetItemUnderCursor();
    if (!item || GetDocument()->UI()->IsCommandContext())
        return;
    const QExAbsPath path = GetPath(item);
    const SmartPtr<ZOxSelection> selection = QVxBrowserHelper::MakeSelection(path);
    if (!selection || !GetDocument()->GetPreSelectionSet()->Contains(selection))
        Select(path, false);
}

void ZOxBrowserView::OnDoubleClick(NMHDR*, LRESULT* result)
{
    m_isDoubleClick = true;
    m_toRename = {};
    const HTREEITEM item = GetItemUnderCursor();
    const QExAbsPath path = GetPath(item);
    ZOxSceneDocUI& ui = *GetDocument()->UI();
    // Noted before Activate, which may end the command; afterwards it could no longer be told that
    // the click was meant for one.
    const bool hasCommandRun = ui.IsCommandContext();
    const bool isDone = item && QVxBrowserHelper::Activate(path);
    if (isDone && hasCommandRun && !ui.IsCommandContext())
        Select(path, false); // the click was for the command that has ended
    *result = isDone && !dynamic_cast<const IQExFolderEntry*>(path.Entry().get()); // otherwise it opens or closes
}

// --- Dragging --------------------------------------------------------------------------------------------------------

void ZOxBrowserView::OnBeginDrag(NMHDR* header, LRESULT* result)
{
    *result = 0;
    if (GetDocument()->UI()->IsCommandContext())
        return;
    const QExAbsPath path = GetPath(reinterpret_cast<const NMTREEVIEW*>(header)->itemNew.hItem);
    const SmartPtr<ZOxSelectionSet> selected = GetDocument()->GetPreSelectionSet();
    const SmartPtr<ZOxSelection> selection = path.IsValid() ? QVxBrowserHelper::MakeSelection(path) : nullptr;
    // An entry outside the selection replaces it before the drag begins, while one inside it takes
    // the others along.
    if (selection && !selected->Contains(selection))
        Select(path, false);
    m_drag = selection ? ZOxBrowserDrag::Begin(*this, selected) : nullptr;
    // Until the drag ends, moves and the release reach the tree even outside its window, and
    // Tree::WindowProc hands them to OnDragInput.
    if (m_drag)
        m_tree.SetCapture();
}

void ZOxBrowserView::EndDrag()
{
    // Emptied before the capture is released: that sends WM_CAPTURECHANGED at once, and
    // OnDragInput would otherwise cancel the same drag again from inside this call.
    const std::unique_ptr<ZOxBrowserDrag> drag = std::move(m_drag); // losing the mouse ends it too
    if (GetCapture() == &m_tree)
        ReleaseCapture();
    ReturnFocus();
}

// No key starts a command during a drag: that could change what is dragged.
BOOL ZOxBrowserView::PreTranslateMessage(MSG* message)
{
    const bool isPress = message->message == WM_KEYDOWN || message->message == WM_SYSKEYDOWN;
    // Passed on as WM_KEYDOWN in both cases, so that keys pressed with Alt are held back like the
    // others. Escape cancels the drag.
    return (m_drag && isPress && OnDragInput(WM_KEYDOWN, message->wParam, message->lParam)) ||
           ZOxView::PreTranslateMessage(message);
}

bool ZOxBrowserView::OnDragInput(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (m_isDragOver && message == WM_LBUTTONUP) {
        m_isDragOver = false;
        return true; // or it would be a click
    }
    if (message == WM_LBUTTONDOWN) {
        // A new press means that the release after the cancelled drag never came here. The flag
        // must not take the release of this press instead.
        m_isDragOver = false;
        // Without this the coming click would count as a second one on the same entry and could
        // begin a rename.
        if (std::exchange(m_isDoubleClick, false)) // what it has opened has got its release
            m_clicked = {};
    }
    if (!m_drag)
        return false;
    // The mouse is captured, so a point may lie left of the tree or above it. The casts keep the
    // sign: 0xFFFB is -5, not 65531.
    const CPoint point(static_cast<short>(LOWORD(lParam)), static_cast<short>(HIWORD(lParam)));
    switch (message) {
    case WM_MOUSEMOVE:
        m_drag->Move(point);
        return true;
    case WM_LBUTTONUP: {
        // Held here because EndDrag empties the member. The drop comes last, so its change request
        // runs with the capture released and no drag in progress.
        const std::unique_ptr<ZOxBrowserDrag> drag = std::move(m_drag);
        EndDrag();
        drag->Drop(point);
        return true;
    }
    case WM_KEYDOWN:
        if (wParam != VK_ESCAPE)
            return true;
        [[fallthrough]];
    case WM_RBUTTONDOWN:
    case WM_CAPTURECHANGED:
        // The button may still be down after a cancelled drag, so its release is yet to come.
        m_isDragOver = true;
        m_drag->Cancel();
        EndDrag();
        return true;
    }
    return false;
}

// --- Looks -----------------------------------------------------------------------------------------------------------

// What is selected, wherever that was done, is marked. The tree's own mark only tells the last click.
void ZOxBrowserView::OnUpdate(int updateState, LPARAM hint, CObject* hintObject)
{
    ZOxView::OnUpdate(updateState, hint, hintObject);
    if (!GetDocument() || !m_tree.m_hWnd)
        return;
    const SmartPtr<ZOxSelectionSet> selected = GetDocument()->GetPreSelectionSet();
    // Updates come for other reasons too; comparing with what was last shown redraws the tree only
    // when the selection differs.
    if (selected->GetSelections() != m_shownSelections) {
        m_shownSelections = selected->GetSelections();
        m_tree.Invalidate();
    }
}

void ZOxBrowserView::OnCustomDraw(NMHDR* header, LRESULT* result)
{
    auto* draw = reinterpret_cast<NMTVCUSTOMDRAW*>(header);
    *result = CDRF_DODEFAULT;
    if (draw->nmcd.dwDrawStage == CDDS_PREPAINT) {
        // Worked out once for each painting, so that each row needs only a lookup. FindItem makes
        // no items here, since the tree must not change while it is drawn; an entry without an
        // item gives null, which matches no row.
        m_markedItems.clear();
        for (const SmartPtr<ZOxSelection>& selection : m_shownSelections)
            if (const auto* path = dynamic_cast<const QExAbsPath*>(selection->GetHierPath(typeid(QExAbsPath))))
                m_markedItems.insert(FindItem(*path));
        m_markedItems.insert(m_tree.GetDropHilightItem());
        *result = CDRF_NOTIFYITEMDRAW | (m_drag ? CDRF_NOTIFYPOSTPAINT : CDRF_DODEFAULT);
    } else if (draw->nmcd.dwDrawStage == CDDS_ITEMPREPAINT) {
        const bool isMarked = m_markedItems.contains(reinterpret_cast<HTREEITEM>(draw->nmcd.dwItemSpec));
        draw->clrText = GetSysColor(isMarked ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT);
        draw->clrTextBk = isMarked ? GetSysColor(COLOR_HIGHLIGHT) : CLR_NONE;
    } else if (draw->nmcd.dwDrawStage == CDDS_POSTPAINT && m_drag) {
        // Drawn after the rows, which would otherwise paint over it. This stage is asked for only
        // during a drag.
        m_drag->DrawMark(draw->nmcd.hdc);
    }
}

// --- What is shown ---------------------------------------------------------------------------------------------------

bool ZOxBrowserView::IsExpanded(const QExAbsPath& path)
{
    const HTREEITEM item = GetHandleFromPath(path);
    return item && m_tree.GetItemState(item, TVIS_EXPANDED) & TVIS_EXPANDED;
}

void ZOxBrowserView::ExpandItem(const QExAbsPath& path, bool expand)
{
    if (const HTREEITEM item = GetHandleFromPath(path))
        m_tree.Expand(item, expand ? TVE_EXPAND : TVE_COLLAPSE);
}

HTREEITEM ZOxBrowserView::NeedItem(const QExAbsPath& path)
{
    // An empty path stands for the whole tree.
    return path.IsEmpty() ? GetTree().GetRootItem() : GetHandleFromPath(path);
}

void ZOxBrowserView::ExpandBelow(HTREEITEM item, bool foldersOnly)
{
    for (HTREEITEM child = m_tree.GetChildItem(item); child; child = m_tree.GetNextSiblingItem(child)) {
        const bool isWanted = !foldersOnly || dynamic_cast<const IQExFolderEntry*>(m_entries[child].get());
        // Expanding also makes the children through OnItemExpanding, so the descent below finds
        // them.
        if (isWanted)
            m_tree.Expand(child, TVE_EXPAND);
        // Whatever is open is entered, even when only folders are wanted: a folder inside an open
        // entry that is no folder opens as well. The descent ends at items that stay closed.
        if (m_tree.GetItemState(child, TVIS_EXPANDED) & TVIS_EXPANDED)
            ExpandBelow(child, foldersOnly);
    }
}

void ZOxBrowserView::ExpandAll(const QExAbsPath& path)
{
    const HTREEITEM item = NeedItem(path);
    if (!item)
        return;
    m_tree.Expand(item, TVE_EXPAND);
    ExpandBelow(item, false);
}

void ZOxBrowserView::ExpandAllFolders(const QExAbsPath& path)
{
    const HTREEITEM item = NeedItem(path);
    if (!item)
        return;
    m_tree.Expand(item, TVE_EXPAND);
    ExpandBelow(item, true);
}

void ZOxBrowserView::CollapseAll(const QExAbsPath& path)
{
    const std::function<void(HTREEITEM)> collapse = [&](HTREEITEM item) {
        for (HTREEITEM child = m_tree.GetChildItem(item); child; child = m_tree.GetNextSiblingItem(child)) {
            // Closes from the bottom up, so that an item opened again later shows its children
            // closed.
            collapse(child);
            m_tree.Expand(child, TVE_COLLAPSE);
        }
    };
    const HTREEITEM item = NeedItem(path);
    if (!item)
        return;
    collapse(item);
    // For the whole tree the root stays open, or nothing but the root would be left to see.
    if (!path.IsEmpty())
        m_tree.Expand(item, TVE_COLLAPSE);
}

bool ZOxBrowserView::EntryItemHasChildren(const QExAbsPath& path)
{
    // Asks the entries rather than the tree, so the answer doesn't depend on which items have been
    // made.
    return path.IsValid() && !QExBrowserUtil::GetBrowserChildrenPaths(path).empty();
}

bool ZOxBrowserView::EnsureVisibleItem(const QExAbsPath& path)
{
    const HTREEITEM item = GetHandleFromPath(path);
    if (item)
        m_tree.EnsureVisible(item);
    return item;
}

HTREEITEM ZOxBrowserView::HitTest(CPoint point)
{
    return GetTree().HitTest(point);
}

bool ZOxBrowserView::GetItemRect(HTREEITEM item, CRect& rect)
{
    // FALSE asks for the whole row instead of the label. The control has no rectangle for an item
    // below a closed one, so false also stands for an item that isn't shown.
    return item && GetTree().GetItemRect(item, rect, FALSE);
}

std::optional<CRect> ZOxBrowserView::GetItemRectInTree(HTREEITEM item, bool labelOnly)
{
    CRect rect;
    return item && GetTree().GetItemRect(item, rect, labelOnly) ? std::optional(rect) : std::nullopt;
}

CRect ZOxBrowserView::GetTreeRect()
{
    CRect rect;
    // In screen coordinates, unlike the rectangles of the items, which are in the tree.
    m_tree.GetWindowRect(rect);
    return rect;
}

void ZOxBrowserView::SetScrollCallback(std::function<void()> callback)
{
    // The first row is noted before the callback is set, so that the callback hears only of
    // scrolling that happens from now on.
    m_tree.top = GetTree().GetFirstVisibleItem();
    m_tree.onScroll = std::move(callback);
}

void ZOxBrowserView::Tree::ShowTips(UINT message, CPoint point)
{
    constexpr int kBelowCursor = 20;
    const bool isOver = message == WM_MOUSEMOVE || message == WM_MOUSEHOVER;
    if (!isOver) {
        // Everything the tree receives passes through here, painting included, so only messages
        // that end the hovering may hide the tip.
        if (message == WM_MOUSELEAVE || message == WM_MOUSEWHEEL || message == WM_LBUTTONDOWN ||
            message == WM_RBUTTONDOWN || message == WM_DESTROY)
            tip.Hide();
        return;
    }
    if (std::exchange(hovered, HitTest(point)) != hovered)
        tip.Hide();
    if (message == WM_MOUSEMOVE) {
        // A request serves for one hover only, so each move makes a new one. WM_MOUSEHOVER comes
        // once the mouse has rested for the delay.
        TRACKMOUSEEVENT request{TME_HOVER | TME_LEAVE, m_hWnd, ZOxUtil::GetDefaultHoverDelay()};
        TrackMouseEvent(&request);
    } else if (hovered) {
        ClientToScreen(&point);
        tip.ShowAt({point.x, point.y + kBelowCursor}, this);
    }
}

LRESULT ZOxBrowserView::Tree::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (view.OnDragInput(message, wParam, lParam))
        return 0;
    ShowTips(message, PointOf(lParam));
    const LRESULT result = CTreeCtrl::WindowProc(message, wParam, lParam);
    // In the middle of a change the first row may be a passing one. As top isn't touched here, a
    // later message still finds the difference and reports it.
    const bool isBeingFilled = message == TVM_INSERTITEM || message == TVM_DELETEITEM || message == TVM_SETITEM;
    if (!onScroll || isAsking || isBeingFilled || !m_hWnd)
        return result;
    // Asking for the first row sends a message to this same procedure, which without the flag
    // would ask again without end.
    isAsking = true;
    const HTREEITEM first = GetFirstVisibleItem();
    isAsking = false;
    if (std::exchange(top, first) != first) {
        const auto tell = onScroll; // it may set another one
        tell();
    }
    return result;
}

// --- Names -----------------------------------------------------------------------------------------------------------

void ZOxBrowserView::StartEditLabelText(const QExAbsPath& path)
{
    m_tree.EndEditLabelNow(FALSE); // the new name may change the tree
    const HTREEITEM item = GetHandleFromPath(path);
    if (!item || !IsWindowVisible())
        return;
    // An edit can be started without a click, so the focus to return to is noted here as well.
    if (const HWND focus = ::GetFocus(); focus != m_tree.m_hWnd)
        m_focusBefore = focus;
    m_tree.EnsureVisible(item);
    m_tree.ModifyStyle(0, TVS_EDITLABELS); // only now: the tree would begin it by itself
    if (CEdit* editor = m_tree.EditLabel(item)) {
        editor->SetWindowText(path.Entry()->GetName()); // without dimensions
        editor->SetSel(0, -1);
    }
    m_tree.ModifyStyle(TVS_EDITLABELS, 0);
    // With the editor open the focus is in there, and this does nothing. It matters when no edit
    // has begun.
    ReturnFocus();
}

// An entry may know how, and so may what it stands for, where that belongs to the document that is edited.
bool ZOxBrowserView::CanRename(const QExAbsPath& path) const
{
    if (!path.IsValid() || KAxDocUtil::DocumentOf(path.Entry()) != KAxDocUtil::GetServerDocument(GetDocument()))
        return false;
    const SmartPtr<ZOxSelection> selection = QVxBrowserHelper::MakeSelection(path);
    return path.Entry()->CanRename() || (selection && selection->CanRename());
}

void ZOxBrowserView::OnBeginLabelEdit(NMHDR* header, LRESULT* result)
{
    // A result other than 0 keeps the control from opening the editor.
    const QExAbsPath path = GetPath(reinterpret_cast<const NMTVDISPINFOW*>(header)->item.hItem);
    *result = !CanRename(path);
}

void ZOxBrowserView::OnEndLabelEdit(NMHDR* header, LRESULT* result)
{
    *result = 0; // the item shows what the entry makes of it
    ReturnFocus();
    const TVITEM& item = reinterpret_cast<const NMTVDISPINFOW*>(header)->item;
    // A cancelled edit has no text. The empty path then fails in CanRename, which has to be asked
    // before the names are compared.
    const QExAbsPath path = item.pszText ? GetPath(item.hItem) : QExAbsPath();
    if (!CanRename(path) || item.pszText == path.Entry()->GetName())
        return;
    // Copied, because the text belongs to the control and the rename may change the tree.
    const std::wstring name = item.pszText;
    if (path.Entry()->CanRename())
        path.Entry()->Rename(name);
    else if (const SmartPtr<ZOxSelection> selection = QVxBrowserHelper::MakeSelection(path)) {
        SmartPtr<ZOxChangeRequest> request;
        // The selection may hand back a request instead of doing the work; the name then changes
        // when the document processes it.
        if (selection->Rename(name, request).IsOk() && request)
            KAxDocUtil::GetServerDocument(GetDocument())->ProcessChangeRequest(*request);
    }
    // The typed text was turned down above, so the item gets its new name from the entry here.
    GetTree();
}

// For each expanded child its number from 1 on and what is expanded below it, then a 0.
void ZOxBrowserView::CollectState(HTREEITEM item, std::vector<uint16_t>& state)
{
    // Children 1 and 2 open, and in child 1 its third child: that gives 1 3 0 0 2 0 0. Closed
    // children leave no trace, but they are counted, so a number is a position among all children.
    uint16_t number = 0;
    for (HTREEITEM child = m_tree.GetChildItem(item); child; child = m_tree.GetNextSiblingItem(child)) {
        ++number;
        if (m_tree.GetItemState(child, TVIS_EXPANDED) & TVIS_EXPANDED) {
            state.push_back(number);
            CollectState(child, state);
        }
    }
    state.push_back(0);
}

std::vector<uint16_t> ZOxBrowserView::GetCurrentState()
{
    // Without a root the list stays empty, and ApplyState then leaves the tree alone. A root with
    // nothing open below it gives a single 0, which closes its children.
    std::vector<uint16_t> state;
    if (const HTREEITEM root = GetTree().GetRootItem())
        CollectState(root, state);
    return state;
}

using StateIterator = std::vector<uint16_t>::const_iterator;

static void SkipState(StateIterator& next, StateIterator end)
{
    // Passes the numbers left on this level, each with all that belongs to it, and then the
    // closing 0. A list that breaks off early ends the walk without reading past its end.
    while (next != end && *next) {
        ++next;
        SkipState(next, end);
    }
    if (next != end)
        ++next;
}

void ZOxBrowserView::ApplyState(HTREEITEM item, StateIterator& next, StateIterator end)
{
    uint16_t number = 0;
    for (HTREEITEM child = m_tree.GetChildItem(item); child; child = m_tree.GetNextSiblingItem(child)) {
        ++number;
        // The numbers of a level rise, so one pass over the children meets them in order.
        const bool expand = next != end && *next == number;
        m_tree.Expand(child, expand ? TVE_EXPAND : TVE_COLLAPSE);
        // The child has been expanded by now, so its own children exist for the next level.
        if (expand)
            ApplyState(child, ++next, end);
    }
    // Taking the closing 0 as well puts the level above back at its own numbers. If child 1 has
    // only two children left, 1 3 0 0 2 0 0 skips 3 0 0 and goes on with 2.
    SkipState(next, end); // what was expanded and is no longer there
}

void ZOxBrowserView::ApplyState(const std::vector<uint16_t>& state)
{
    auto next = state.begin();
    if (const HTREEITEM root = GetTree().GetRootItem(); root && !state.empty())
        ApplyState(root, next, state.end());
}
