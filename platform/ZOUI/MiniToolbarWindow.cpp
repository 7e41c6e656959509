/*
 * Puts the items of a toolbar into child controls, lays them out in rows and turns what the user
 * does into events for the notifier. The items hold the state and the controls only show it: input
 * is written into the item first, then told through Tell. A control's id is tied to its item's
 * position, so Build has to run again when items are added or exchanged. Any call of Tell may end
 * with the window destroyed or its controls rebuilt, which is why handles and names are copied
 * beforehand and checked afterwards. A timer follows the mouse to end highlights and to fade the
 * toolbar.
 */
#include "ZOUI/MiniToolbarWindow.h"

#include "MFC/Button.h"
#include "MFC/ComboBox.h"
#include "MFC/DC.h"
#include "MFC/Menu.h"
#include "MFC/Static.h"
#include "Windows/Input.h"
#include "Windows/Resource.h"
#include "ZOUI/Resources.h"
#include "ZOUI/View.h"

#include <algorithm>
#include <optional>

using MTB = ZOxMiniToolbar;
using Event = ZOxMiniToolbarNotifier;

namespace {

constexpr int kMargin = 4;
constexpr int kRowHeight = 26;
constexpr int kIconSize = 16;
constexpr int kSeparatorWidth = 9;
constexpr int kArrowWidth = 14;
constexpr int kMinListWidth = 110;
constexpr int kMaxListWidth = 320;
constexpr COLORREF kBorder = RGB(160, 160, 160);
constexpr COLORREF kHot = RGB(215, 232, 250);
constexpr COLORREF kPressed = RGB(180, 212, 245);

constexpr uintptr_t kMouseTimer = 1;
constexpr UINT kMouseInterval = 100;
constexpr int kFadeDistance = 60; // pixels between the mouse and a toolbar that it has left alone

// Entries that mean the same in every toolbar.
constexpr wchar_t kPinEntry[] = L"PinMiniToolbarPosition";
constexpr wchar_t kFadeEntry[] = L"AutoFade";
// This and the flag below are shared by all toolbars of the process. OpenMenu toggles them; Show
// reads the place and OnTimer the flag, so other toolbars follow without being told.
std::optional<CPoint> thePinnedPlace; // where the user wants all toolbars
bool theToolbarsFade = false;

struct NamedIcon
{
    const wchar_t* name;
    UINT id;
};
constexpr NamedIcon kIcons[] = {
    {L"COMMON_OK", IDI_MTB_OK},          {L"COMMON_CANCEL", IDI_MTB_CANCEL}, {L"COMMON_APPLY", IDI_MTB_APPLY},
    {L"COMMON_CONTINUE", IDI_MTB_APPLY}, {L"COMMON_UNDO", IDI_MTB_UNDO},     {L"MTB_OPTIONS", IDI_MTB_OPTIONS},
};

// An item whose icon has no name of its own is known by its own one.
HICON FindIcon(const MTB::Item& item)
{
    const CString name = item.GetText(MTB::Icon).empty() ? item.name : item.GetText(MTB::Icon);
    // Case doesn't matter in the comparison, and a name that isn't in the table gives null, which
    // callers take as "no icon". LoadIconW hands out shared icons, so nobody has to destroy the
    // result.
    for (const NamedIcon& icon : kIcons)
        if (name.CompareNoCase(icon.name) == 0)
            return LoadIconW(GetPlatformResources(), icon.id);
    return nullptr;
}

// What an item shows: a choice shows its current entry.
const MTB::Item& ShownOf(const MTB::Item& item)
{
    // An index past the end, as any is when there are no entries, falls back to the item itself,
    // so callers needn't check it.
    const uint64_t current = item.GetNumber(MTB::CurrentEntry);
    return item.GetNumber(MTB::IsChoice) && current < item.entries.size() ? item.entries[current] : item;
}

bool IsEntryChecked(const MTB::Item& item, size_t index)
{
    const MTB::Item& entry = item.entries[index];
    // The pin and fade entries take their check mark from the shared settings, not from their own
    // numbers, so they show the same state in every toolbar.
    if (entry.name == kPinEntry)
        return thePinnedPlace.has_value();
    if (entry.name == kFadeEntry)
        return theToolbarsFade;
    return item.GetNumber(MTB::IsChoice) ? item.GetNumber(MTB::CurrentEntry) == index : entry.GetNumber(MTB::Checked);
}

// Empty when an icon is found and ShowsText isn't set; otherwise the text, or the name if there is
// no text. Drawing and WidthOf both rely on it, so that the measured width fits what is drawn.
std::wstring CaptionOf(const MTB::Item& item)
{
    const MTB::Item& shown = ShownOf(item);
    if (FindIcon(shown) && !shown.GetNumber(MTB::ShowsText))
        return {};
    return shown.GetText().empty() ? shown.name : shown.GetText();
}

// Tells the toolbar of the mouse and of keys before the control handles them itself.
template <class Base> class ItemControl : public Base
{
public:
    ItemControl(MiniToolbarWindow& toolbar, UINT id) : m_toolbar(toolbar), m_id(id) {}

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // The notifier may destroy this control during the calls below. The handle is kept in a
        // local so that the check afterwards doesn't touch the object, and a message whose window
        // is gone ends with 0.
        const HWND self = this->m_hWnd;
        if (message == WM_MOUSEMOVE)
            m_toolbar.OnMouseOver(m_id);
        else if (message == WM_KEYDOWN)
            m_toolbar.OnKey(m_id, wParam, lParam, IsListOpen());
        return IsWindow(self) ? Base::WindowProc(message, wParam, lParam) : 0;
    }

protected:
    virtual bool IsListOpen() const { return false; }

    MiniToolbarWindow& m_toolbar;
    const UINT m_id;
};

class ItemButton : public ItemControl<CButton>
{
public:
    using ItemControl::ItemControl;

    void DrawItem(DRAWITEMSTRUCT* draw) override
    {
        const MTB::Item& item = m_toolbar.ItemOf(m_id);
        const bool isPressed = (draw->itemState & ODS_SELECTED) || item.GetNumber(MTB::Pressed);
        const bool isHot = draw->itemState & (ODS_HOTLIGHT | ODS_FOCUS);
        const UINT look = draw->itemState & ODS_DISABLED ? DSS_DISABLED : DSS_NORMAL;
        CDC& dc = *CDC::FromHandle(draw->hDC);
        CRect rect = draw->rcItem;
        dc.FillSolidRect(rect, isPressed ? kPressed : isHot ? kHot : GetSysColor(COLOR_3DFACE));
        if (isPressed || isHot)
            FrameRect(draw->hDC, rect, GetSysColorBrush(COLOR_HIGHLIGHT));

        if (item.type == MTB::DropDown) {
            const CRect arrow(rect.right - kArrowWidth, rect.top, rect.right, rect.bottom);
            const CPoint tip(arrow.CenterPoint().x - 1, arrow.CenterPoint().y + 2);
            const POINT triangle[] = {{tip.x - 3, tip.y - 3}, {tip.x + 4, tip.y - 3}, {tip.x, tip.y + 1}};
            dc.SelectStockObject(BLACK_BRUSH);
            dc.SelectStockObject(NULL_PEN);
            dc.Polygon(triangle, 3);
            // The icon and caption share what is left of the arrow, so they are centred there and
            // not across the whole button.
            rect.right = arrow.left;
        }
        const HICON icon = FindIcon(ShownOf(item));
        const std::wstring caption = CaptionOf(item);
        if (icon) {
            // An icon alone is centred: in a button 24 wide it starts at (0 + 24 - 16) / 2 = 4.
            // With a caption it starts at kMargin, and the text is centred in the room to the
            // right of the icon.
            const int left = caption.empty() ? (rect.left + rect.right - kIconSize) / 2 : rect.left + kMargin;
            const int top = (rect.top + rect.bottom - kIconSize) / 2;
            dc.DrawState({left, top}, {kIconSize, kIconSize}, icon, look);
            rect.left = left + kIconSize;
        }
        if (caption.empty())
            return;
        dc.SetBkMode(TRANSPARENT);
        dc.SetTextColor(GetSysColor(look == DSS_DISABLED ? COLOR_GRAYTEXT : COLOR_WINDOWTEXT));
        dc.DrawText(caption, &rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_NOPREFIX);
    }
};

class ItemList : public ItemControl<CComboBox>
{
public:
    using ItemControl::ItemControl;

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        const HWND self = m_hWnd;
        // This has to be found out before the base class handles Enter, because that closes the
        // list and IsListOpen would then say false. The choice is told only afterwards, when the
        // selection is settled.
        const bool isChoice = message == WM_KEYDOWN && wParam == VK_RETURN && IsListOpen();
        const LRESULT result = ItemControl::WindowProc(message, wParam, lParam);
        if (isChoice && IsWindow(self))
            m_toolbar.OnEntryChosen(m_id);
        return result;
    }

    // Call it after Create, since the handle of the drop-down list doesn't exist earlier.
    void WatchOpenList()
    {
        COMBOBOXINFO info;
        GetComboBoxInfo(&info);
        m_openList.SubclassWindow(info.hwndList);
    }

private:
    // The list that drops down follows the mouse without telling anybody.
    class OpenList : public CWnd
    {
    public:
        explicit OpenList(ItemList& owner) : m_owner(owner) {}

        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            const HWND self = m_hWnd;
            // The list handles the message first, so that its selection is up to date when the
            // owner reads it. A button release counts as a choice only if it has closed the list.
            const LRESULT result = CWnd::WindowProc(message, wParam, lParam);
            if (!IsWindow(self))
                return result;
            if (message == WM_MOUSEMOVE)
                m_owner.m_toolbar.OnEntryReached(m_owner.m_id);
            else if (message == WM_LBUTTONUP && !m_owner.IsListOpen())
                m_owner.m_toolbar.OnEntryChosen(m_owner.m_id);
            return result;
        }

    private:
        ItemList& m_owner;
    };

    bool IsListOpen() const override { return GetDroppedState(); }

    OpenList m_openList{*this};
};

int DistanceTo(const CRect& rect, CPoint point)
{
    // The larger of the horizontal and vertical gaps, and 0 inside. For a rectangle from (0, 0) to
    // (100, 30) and the point (130, 50) the gaps are 30 and 20, so the result is 30.
    const int x = std::max({rect.left - point.x, point.x - rect.right, 0});
    const int y = std::max({rect.top - point.y, point.y - rect.bottom, 0});
    return std::max(x, y);
}

} // namespace

BEGIN_MESSAGE_MAP(MiniToolbarWindow, CWnd)
ON_WM_PAINT()
ON_WM_TIMER()
ON_WM_NCHITTEST()
END_MESSAGE_MAP()

// --- Making and arranging ------------------------------------------------------------------------------------------

bool MiniToolbarWindow::Show(CPoint screen, ZOxView* view, bool staysInView, bool takesFocus)
{
    // The window is made on the first call and reused later. The tooltips must exist before Build,
    // because ShowItem registers each control with them.
    if (!m_hWnd) {
        if (!CreateEx(WS_EX_TOOLWINDOW, {}, m_toolbar.ToolbarId(), WS_POPUP, CRect(), view, 0))
            return false;
        m_tips.Create(this);
        SetTimer(kMouseTimer, kMouseInterval);
        Build();
    }
    // A pinned place wins over the one the caller asked for, unless this toolbar ignores pinning.
    if (thePinnedPlace && !m_toolbar.m_ignoresPinned)
        screen = *thePinnedPlace;
    CRect place;
    GetWindowRect(&place);
    place.MoveToXY(screen);
    if (view && staysInView) {
        CRect room;
        view->GetWindowRect(&room);
        // First left and up, then right and down: if the toolbar is larger than the view, the
        // second step wins and its top left corner stays visible. With a view from 0 to 300 and a
        // toolbar 400 wide at 50, the first step moves it to -100 and the second back to 0.
        place.OffsetRect(std::min(0, room.right - place.right), std::min(0, room.bottom - place.bottom));
        place.OffsetRect(std::max(0, room.left - place.left), std::max(0, room.top - place.top));
    }
    SetWindowPos(&wndTop, place.left, place.top, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE);
    // Without a visible control Arrange gives the window no size, and then it stays hidden.
    if (!place.IsRectEmpty())
        ShowWindow(SW_SHOWNOACTIVATE);
    // The mouse may be over it now without having moved.
    CPoint mouse;
    GetCursorPos(&mouse);
    if (place.PtInRect(mouse))
        SetCursorPos(mouse.x, mouse.y);
    // The map is sorted by id, so its first element is the first item that has a control.
    if (takesFocus)
        ::SetFocus(m_controls.empty() ? m_hWnd : m_controls.begin()->second->m_hWnd);
    return true;
}

MiniToolbarWindow::~MiniToolbarWindow()
{
    // Destroyed here, while the members still exist, because messages that arrive during
    // destruction use them. The destructor of the base class would run after they are gone.
    DestroyWindow();
}

void MiniToolbarWindow::Build()
{
    // The old controls may still tell of themselves as they go; then they aren't known any more.
    std::exchange(m_controls, {}).clear();
    // The old id might stand for another item now. No HighlightEnd is told for it.
    m_hovered = 0;
    UINT id = kFirstId;
    for (const MTB::Item& item : m_toolbar.GetItems()) {
        if (auto control = MakeControl(item, id)) {
            m_controls[id] = std::move(control);
            ShowItem(id);
        }
        // Items without a control use up an id too, so that id - kFirstId remains the index in the
        // items. A button, a separator and a button give controls 1000 and 1002, and ItemOf(1002)
        // is items[2].
        ++id;
    }
    Arrange();
}

// Null for items that have no control. The controls are created hidden and without a size; Arrange
// places and shows them.
std::unique_ptr<CWnd> MiniToolbarWindow::MakeControl(const MTB::Item& item, UINT id)
{
    const CRect nowhere;
    switch (item.type) {
    case MTB::Button:
    case MTB::DropDown: {
        auto button = std::make_unique<ItemButton>(*this, id);
        button->Create({}, WS_CHILD | WS_TABSTOP | BS_OWNERDRAW, nowhere, this, id);
        return button;
    }
    case MTB::CheckBox: {
        auto box = std::make_unique<ItemControl<CButton>>(*this, id);
        box->Create({}, WS_CHILD | WS_TABSTOP | BS_AUTOCHECKBOX, nowhere, this, id);
        return box;
    }
    case MTB::Label: {
        auto label = std::make_unique<ItemControl<CStatic>>(*this, id);
        label->Create({}, WS_CHILD | SS_CENTERIMAGE | SS_NOPREFIX, nowhere, this, id);
        return label;
    }
    case MTB::DropList: {
        auto list = std::make_unique<ItemList>(*this, id);
        list->Create(WS_CHILD | WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST, nowhere, this, id);
        list->WatchOpenList();
        return list;
    }
    case MTB::ValueEdit: // no control yet
    case MTB::Separator:
    case MTB::NewLine:
        break;
    }
    return nullptr;
}

void MiniToolbarWindow::Update(std::wstring_view name)
{
    const HWND control = FindControl(name);
    if (!control)
        return;
    // Arrange follows because a new text can change the width of the item, which moves those after
    // it, or the item may have been shown or hidden.
    ShowItem(UINT(::GetDlgCtrlID(control)));
    Arrange();
}

// Only items with a control are found, and the first one if a name occurs twice.
HWND MiniToolbarWindow::FindControl(std::wstring_view name) const
{
    for (const auto& [id, control] : m_controls)
        if (ItemOf(id).name == name)
            return control->m_hWnd;
    return nullptr;
}

// The control for this id must already be in m_controls, since looking up a missing one would
// insert a null pointer and use it.
void MiniToolbarWindow::ShowItem(UINT id)
{
    const MTB::Item& item = ItemOf(id);
    CWnd& control = *m_controls[id];
    control.EnableWindow(item.GetNumber(MTB::Enabled) != 0);
    if (const std::wstring tip = item.GetText(MTB::Tooltip); !tip.empty()) {
        // Removed first so that repeated updates replace the tip and don't register the control
        // again.
        m_tips.DelTool(&control);
        m_tips.AddTool(&control, CString(tip));
    }
    if (item.type != MTB::DropList) {
        control.SetWindowText(CaptionOf(item));
        if (item.type == MTB::CheckBox)
            static_cast<CButton&>(control).SetCheck(item.GetNumber(MTB::Checked) != 0);
        control.Invalidate();
        return;
    }
    auto& list = static_cast<CComboBox&>(control);
    const auto isShown = [&](size_t index) {
        CString text;
        list.GetLBText(int(index), text);
        return text == item.entries[index].GetText();
    };
    // An open list isn't filled anew for nothing.
    size_t same = 0;
    // Counts the leading entries that already match; only those behind them are exchanged. If the
    // list shows A, B, C and the item has A, B, D, this stops at 2, C is deleted and D added.
    while (same < item.entries.size() && int(same) < list.GetCount() && isShown(same))
        ++same;
    while (list.GetCount() > int(same))
        list.DeleteString(UINT(list.GetCount() - 1));
    for (; same < item.entries.size(); ++same)
        list.AddString(item.entries[same].GetText());
    // SetCurSel sends no CBN_SELCHANGE, so the notifier doesn't hear of a selection that is set
    // from here.
    if (const int current = int(item.GetNumber(MTB::CurrentEntry)); list.GetCurSel() != current)
        list.SetCurSel(current);
}

int MiniToolbarWindow::WidthOf(const MTB::Item& item)
{
    CClientDC dc(this);
    const auto measure = [&](const std::wstring& text) { return text.empty() ? 0 : dc.GetTextExtent(text).cx; };
    switch (item.type) {
    case MTB::DropList: {
        int width = 0;
        for (const MTB::Item& entry : item.entries)
            width = std::max(width, measure(entry.GetText()));
        // The extra room is for the arrow and borders of the field. A widest entry of 60 gives 94,
        // which is raised to 110; one of 400 is cut to 320.
        return std::clamp(width + 34, kMinListWidth, kMaxListWidth);
    }
    case MTB::CheckBox:
        return measure(CaptionOf(item)) + 24;
    case MTB::Label:
        return measure(CaptionOf(item)) + 4;
    default: {
        const int text = measure(CaptionOf(item));
        const int icon = FindIcon(ShownOf(item)) ? kIconSize + 2 * kMargin : 0;
        // These sums match the offsets in DrawItem. A drop-down button with an icon and a text 30
        // wide gets 24 + 38 + 14 = 76.
        return icon + (text ? text + 2 * kMargin : 0) + (item.type == MTB::DropDown ? kArrowWidth : 0);
    }
    }
}

// Places the visible controls from left to right, with a new row at each NewLine, and fits the
// window around them. Rows begin at y = 4, 34, 64 and so on. Hidden controls take no room.
void MiniToolbarWindow::Arrange()
{
    m_separators.clear();
    CSize size;
    CPoint at(kMargin, kMargin);
    UINT id = kFirstId;
    for (const MTB::Item& item : m_toolbar.GetItems()) {
        // The id advances here, before any branch or continue, to stay in step with the numbering
        // in Build.
        const auto control = m_controls.find(id++);
        if (item.type == MTB::NewLine) {
            at = {kMargin, at.y + kRowHeight + kMargin};
        } else if (item.type == MTB::Separator) {
            m_separators.emplace_back(at.x + kSeparatorWidth / 2, at.y + 2, at.x + kSeparatorWidth / 2 + 1,
                                      at.y + kRowHeight - 2);
            at.x += kSeparatorWidth;
        } else if (control != m_controls.end()) {
            const bool isVisible = item.GetNumber(MTB::Visible) != 0;
            control->second->ShowWindow(isVisible ? SW_SHOWNOACTIVATE : SW_HIDE);
            if (!isVisible)
                continue;
            const int width = WidthOf(item);
            // A list has the height of its field, whatever it is given.
            control->second->MoveWindow(at.x, at.y, width, kRowHeight);
            at.x += width + 2;
            // Takes back the gap of 2 behind the last control and adds the margin: a single button
            // 24 wide leaves at.x at 30 and gives a window of 32 by 34. Only visible controls
            // count, so a NewLine at the end adds no height.
            size = {std::max<int>(size.cx, at.x - 2 + kMargin), at.y + kRowHeight + kMargin};
        }
    }
    SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    Invalidate();
}

void MiniToolbarWindow::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(&client);
    dc.FillSolidRect(client, kBorder);
    client.DeflateRect(1, 1);
    dc.FillSolidRect(client, GetSysColor(COLOR_3DFACE));
    for (const CRect& separator : m_separators)
        dc.FillSolidRect(separator, kBorder);
}

// --- What the user does --------------------------------------------------------------------------------------------

bool MiniToolbarWindow::Tell(Event::EEventType type, const MTB::Item& item, const MTB::Item* parent, WPARAM key,
                             LPARAM keyFlags)
{
    // With no notifier nothing can have happened to the window, so it counts as still there.
    Event* notifier = m_toolbar.GetNotifier();
    if (!notifier)
        return true;
    // The handler may delete all that the names come from.
    const HWND self = m_hWnd;
    const std::wstring toolbar = m_toolbar.ToolbarId(), name = item.name;
    Event::EventArgs args{{}, int(key), keyFlags, name, parent ? parent->name : std::wstring(), type};
    notifier->NotifyOfEvent(type, toolbar, name, &args);
    // Only the local handle is used, because this object may be deleted by now. True says no more
    // than that the window exists: the handler may have rebuilt the controls, so callers look up
    // their id again.
    return ::IsWindow(self);
}

BOOL MiniToolbarWindow::OnCommand(WPARAM wParam, LPARAM)
{
    const UINT id = LOWORD(wParam), code = HIWORD(wParam);
    // Commands with an id that belongs to no current control are left unhandled.
    if (!m_controls.contains(id))
        return FALSE;
    const MTB::Item& item = ItemOf(id);
    if (item.type == MTB::DropList) {
        if (code == CBN_DROPDOWN)
            Tell(Event::DropDownOpening, item);
        else if (code == CBN_SELCHANGE)
            OnEntryReached(id);
    } else if (code == BN_CLICKED && item.type == MTB::CheckBox) {
        // The box has already switched itself when BN_CLICKED arrives. Its state is stored in the
        // item before the event, so that the notifier finds the new value there.
        m_toolbar.Find(item.name)->numbers[MTB::Checked] = IsDlgButtonChecked(int(id));
        Tell(Event::Changed, item);
    } else if (code == BN_CLICKED && item.type == MTB::DropDown) {
        OpenMenu(id);
    } else if (code == BN_CLICKED) {
        Tell(Event::Clicked, item);
    }
    return TRUE;
}

void MiniToolbarWindow::OnMouseOver(UINT id)
{
    if (id == m_hovered)
        return;
    // Stored before anything is told, so that a mouse message arriving during the handler doesn't
    // end the same highlight twice. The id 0 means no item, which can't clash because ids start at
    // kFirstId.
    const UINT before = std::exchange(m_hovered, id);
    if (before && !Tell(Event::HighlightEnd, ItemOf(before)))
        return;
    if (!id || !m_controls.contains(id))
        return;
    if (!Tell(Event::HighlightStart, ItemOf(id)) || !m_controls.contains(id))
        return;
    // The cast isn't checked, so OpensByItself may be set only on items of type DropList.
    if (ItemOf(id).GetNumber(MTB::OpensByItself))
        static_cast<CComboBox&>(*m_controls[id]).ShowDropDown();
}

void MiniToolbarWindow::OnKey(UINT id, WPARAM key, LPARAM flags, bool isListOpen)
{
    // A copy, not a reference, because the handler of the first event may change or delete the
    // items before the second one is told. Each key thus gives up to two events: KeyPressed, then
    // one that says whether the list was open.
    const MTB::Item item = ItemOf(id);
    if (Tell(Event::KeyPressed, item, nullptr, key, flags))
        Tell(isListOpen ? Event::KeyInOpenList : Event::KeyInItem, item, nullptr, key, flags);
}

void MiniToolbarWindow::OnEntryReached(UINT id)
{
    if (!m_controls.contains(id))
        return;
    const auto& list = static_cast<const CComboBox&>(*m_controls[id]);
    const MTB::Item& item = ItemOf(id);
    const int current = list.GetCurSel();
    const bool previews = item.GetNumber(MTB::PreviewsEntries) != 0;
    // Nothing is told without a selection, for the entry already recorded, or while an open list
    // without previews is being browsed. The test for a negative index comes first, since the cast
    // would turn -1 into a huge number.
    if (current < 0 || uint64_t(current) == item.GetNumber(MTB::CurrentEntry) || (list.GetDroppedState() && !previews))
        return;
    m_toolbar.Find(item.name)->numbers[MTB::CurrentEntry] = uint64_t(current);
    // In a list with previews, moving from entry 0 to 2 records 2 and tells HighlightStart once;
    // further mouse moves over it say nothing. Without previews, the change counts as the click
    // itself.
    Tell(previews ? Event::HighlightStart : Event::Clicked, item.entries[size_t(current)], &item);
}

void MiniToolbarWindow::OnEntryChosen(UINT id)
{
    const HWND self = m_hWnd;
    OnEntryReached(id);
    if (!::IsWindow(self) || !m_controls.contains(id))
        return;
    const MTB::Item& item = ItemOf(id);
    // Only lists with previews need a click here, as OnEntryReached has already told it for the
    // others. It is told even if the entry was the current one before.
    if (const uint64_t current = item.GetNumber(MTB::CurrentEntry);
        item.GetNumber(MTB::PreviewsEntries) && current < item.entries.size())
        Tell(Event::Clicked, item.entries[current], &item);
}

void MiniToolbarWindow::OpenMenu(UINT id)
{
    const HWND self = m_hWnd;
    // The item is looked up again by this name after the menu, because the handlers and the
    // message loop of the menu may replace the items.
    const std::wstring name = ItemOf(id).name;
    // Told before the menu is built, so that the handler can still change the entries.
    if (!Tell(Event::DropDownOpening, ItemOf(id)) || !m_controls.contains(id))
        return;
    CMenu menu;
    menu.CreatePopupMenu();
    // Commands start at 1 because TrackPopupMenu returns 0 when nothing was chosen. Separators use
    // up a number too, so command n is always entries[n - 1].
    for (UINT command = 1; const MTB::Item& entry : ItemOf(id).entries) {
        const UINT state = (entry.GetNumber(MTB::Enabled) ? UINT(MF_ENABLED) : UINT(MF_GRAYED)) |
                           (IsEntryChecked(ItemOf(id), command - 1) ? UINT(MF_CHECKED) : UINT(MF_UNCHECKED));
        menu.AppendMenu(entry.type == MTB::Separator ? UINT(MF_SEPARATOR) : MF_STRING | state, command++,
                        entry.GetText());
    }
    CRect place;
    m_controls[id]->GetWindowRect(&place);
    // This returns only when the menu closes, and other messages are handled in the meantime.
    // TPM_RETURNCMD gives the choice back here, so it doesn't go through OnCommand.
    const int chosen = menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, place.left, place.bottom, this);
    if (!chosen || !::IsWindow(self)) // it may have been closed meanwhile
        return;
    MTB::Item* item = m_toolbar.Find(name);
    // There may be fewer entries now than when the menu was built.
    if (!item || size_t(chosen) > item->entries.size())
        return;
    MTB::Item& entry = item->entries[size_t(chosen - 1)];
    if (entry.name == kPinEntry) {
        CRect here;
        GetWindowRect(&here);
        // Choosing the entry again unpins. Other toolbars take on the place the next time they are
        // shown.
        thePinnedPlace = thePinnedPlace ? std::nullopt : std::optional(here.TopLeft());
    } else if (entry.name == kFadeEntry) {
        theToolbarsFade = !theToolbarsFade;
    } else if (entry.GetNumber(MTB::Checkable)) {
        entry.numbers[MTB::Checked] = !entry.GetNumber(MTB::Checked);
    }
    if (item->GetNumber(MTB::IsChoice)) {
        item->numbers[MTB::CurrentEntry] = uint64_t(chosen - 1);
        // The button of a choice shows its current entry, so its icon, caption and width may
        // change.
        Update(name);
    }
    // This comes last, when the item and the shared settings already have their new state, and
    // nothing of the object is used after it.
    Tell(Event::Clicked, entry, item);
}

// The user moves the toolbar by the room between its items.
LRESULT MiniToolbarWindow::OnNcHitTest(CPoint)
{
    // Windows drags a window by whatever is reported as its caption. The controls are windows of
    // their own with their own hit test, so they still get their clicks.
    return HTCAPTION;
}

int MiniToolbarWindow::GetDistanceToMouse() const
{
    CPoint mouse;
    GetCursorPos(&mouse);
    CRect place;
    GetWindowRect(&place);
    int distance = DistanceTo(place, mouse);
    // An open list hangs outside the window. Without it in the reckoning, a mouse choosing an
    // entry far down would count as away, and the toolbar could fade under it.
    for (const auto& [id, control] : m_controls) {
        if (ItemOf(id).type != MTB::DropList || !static_cast<CComboBox&>(*control).GetDroppedState())
            continue;
        static_cast<CComboBox&>(*control).GetDroppedControlRect(&place);
        distance = std::min(distance, DistanceTo(place, mouse));
    }
    return distance;
}

void MiniToolbarWindow::OnTimer(uintptr_t)
{
    const int distance = GetDistanceToMouse();
    // A toolbar fades only after the mouse has been over it, so one that was just shown elsewhere
    // stays until the user has reached it.
    if (distance == 0)
        m_hadMouse = true;
    // The exchange runs only when the mouse is near, so a faded toolbar stays marked until then.
    // One that comes back with the mouse 40 pixels away doesn't fade again before the mouse has
    // been over it.
    if (distance <= kFadeDistance && std::exchange(m_isFaded, false))
        ShowWindow(SW_SHOWNOACTIVATE);

    const HWND self = m_hWnd;
    // The highlight ends here, since the controls report only a mouse that moves over them. Over
    // the room between the items the distance is 0, so the last highlight stays there.
    if (distance > 0)
        OnMouseOver(0);
    // OnMouseOver may have deleted this object, so the window is checked before any member is
    // read; the distance is a local. Fading needs more than 60 pixels and either the setting of
    // this toolbar or the shared one.
    if (distance <= kFadeDistance || !::IsWindow(self) || !(m_toolbar.m_fades || theToolbarsFade) || !m_hadMouse)
        return;
    m_hadMouse = false;
    m_isFaded = true;
    ShowWindow(SW_HIDE);
    // The event is about the toolbar as a whole, so it carries an empty item name. The flags are
    // set before it because the handler may delete the window.
    Tell(Event::Faded, {});
}
