/*
 * Shows the items of a mini-toolbar as controls in a popup window and tells the toolbar's notifier
 * what the user does with them. Changes from the program come in through Update, which copies an
 * item's state into its control. Changes by the user go the other way: a handler writes them into
 * the item first and then calls Tell. A notified handler may destroy the window or rebuild its
 * controls, so code that goes on after Tell has to check what is left. A timer follows the mouse
 * to end highlights and to fade the toolbar. Pinning and fading by the user's wish are shared by
 * all toolbars.
 */
#include "ZOUI/MiniToolbar/MiniToolbarWindow.h"

#include "MFC/Button.h"
#include "MFC/ComboBox.h"
#include "MFC/DC.h"
#include "MFC/Edit.h"
#include "MFC/Menu.h"
#include "MFC/SliderCtrl.h"
#include "Windows/Input.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/App.h"
#include "ZOUI/Frame/FieldsBesideView.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MiniToolbar/MiniToolbarControls.h"
#include "ZOUI/Util.h"

#include <algorithm>
#include <cmath>
#include <optional>

using MTB = ZOxMiniToolbar;
using Event = ZOxMiniToolbarNotifier;

namespace {

// Sizes in pixels. A value field is lower than its row and is centred in it: (26 - 22) / 2 leaves
// 2 above and below.
constexpr int kMargin = 4;
constexpr int kRowHeight = 26;
constexpr int kSeparatorWidth = 9;
constexpr int kValueHeight = 22;
constexpr int kWheelDegrees = 15; // for each notch
constexpr COLORREF kToolbarBorder = RGB(160, 160, 160);
constexpr COLORREF kInvalid = RGB(200, 0, 0);

constexpr uintptr_t kMouseTimer = 1;
// Milliseconds. The mouse is polled, since its distance has to be known while it is outside the
// window, where no mouse messages arrive.
constexpr UINT kMouseInterval = 100;
constexpr int kFadeDistance = 60; // pixels between the mouse and a toolbar that it has left alone

// Entries that mean the same in every toolbar.
constexpr wchar_t kPinEntry[] = L"PinMiniToolbarPosition";
constexpr wchar_t kFadeEntry[] = L"AutoFade";
std::optional<CPoint> s_pinnedPlace; // where the user wants all toolbars
// Makes toolbars fade that don't do so on their own; it doesn't stop those that do.
bool s_toolbarsFade = false;

// The two shared entries come first, as their state lives in this file and not in the entry. After
// them, an item that is a choice checks its current entry, and other items go by the entry's own
// number. The index must be a valid place among the entries.
bool IsEntryChecked(const MTB::Item& item, size_t index)
{
    const MTB::Item& entry = item.entries[index];
    if (entry.name == kPinEntry)
        return s_pinnedPlace.has_value();
    if (entry.name == kFadeEntry)
        return s_toolbarsFade;
    return item.GetNumber(MTB::IsChoice) ? item.GetNumber(MTB::CurrentEntry) == index : entry.GetNumber(MTB::Checked);
}

// The entries that an open list shows, by their places among all.
std::vector<size_t> GetVisibleEntries(const MTB::Item& item)
{
    // Translates between rows and entries. With the second of three entries hidden this gives 0
    // and 2, so row 1 of the list is entry 2. Whoever turns a row into an entry must go through
    // it.
    std::vector<size_t> visible;
    for (size_t i = 0; i < item.entries.size(); ++i)
        if (item.entries[i].GetNumber(MTB::Visible))
            visible.push_back(i);
    return visible;
}

// The larger of the horizontal and the vertical gap, and 0 inside or on the edge. For a rectangle
// from (0, 0) to (100, 30) and the point (130, 40) the gaps are 30 and 10, which gives 30.
int DistanceTo(const CRect& rect, CPoint point)
{
    const int x = std::max({rect.left - point.x, point.x - rect.right, 0});
    const int y = std::max({rect.top - point.y, point.y - rect.bottom, 0});
    return std::max(x, y);
}

} // namespace

BEGIN_MESSAGE_MAP(MiniToolbarWindow, CWnd)
ON_WM_PAINT()
ON_WM_SETFOCUS()
ON_WM_ENABLE()
ON_WM_CTLCOLOR()
ON_WM_TIMER()
ON_WM_HSCROLL()
ON_WM_NCHITTEST()
ON_MESSAGE(WM_EXITSIZEMOVE, OnMoved)
END_MESSAGE_MAP()

// --- Making and arranging ------------------------------------------------------------------------------------------

bool MiniToolbarWindow::Show(CPoint screen, ZOxView* view, bool staysInView, bool takesFocus)
{
    // The window and its controls are made at the first call; later calls just place and show it
    // again. The tips must exist before Build, which registers the controls with them.
    if (!m_hWnd) {
        if (!CreateEx(WS_EX_TOOLWINDOW, {}, m_toolbar.ToolbarId(), WS_POPUP, CRect(), view, 0))
            return false;
        m_tips.Create(this);
        SetTimer(kMouseTimer, kMouseInterval);
        Build();
    }
    // Kept as a handle, so that GetView can find out later whether the view still exists.
    m_view = view ? view->m_hWnd : nullptr;
    // The pinned place goes before the one asked for, but is still moved into the view below if
    // that is wanted.
    if (s_pinnedPlace && !m_toolbar.m_ignoresPinned)
        screen = *s_pinnedPlace;
    CRect place;
    GetWindowRect(&place);
    place.MoveToXY(screen);
    if (view && staysInView) {
        CRect room;
        view->GetWindowRect(&room);
        // First back from the right and bottom edges, then from the left and top, so a toolbar
        // larger than the view keeps its top left corner visible. In a view from 0 to 300, a
        // toolbar from 250 to 400 moves by -100 to 150.
        place.OffsetRect(std::min(0, room.right - place.right), std::min(0, room.bottom - place.bottom));
        place.OffsetRect(std::max(0, room.left - place.left), std::max(0, room.top - place.top));
    }
    SetWindowPos(&wndTop, place.left, place.top, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE);
    if (!IsDocumentInFront())
        return true; // it comes up with its document
    ShowWindow(SW_SHOWNOACTIVATE);
    // The mouse may be over it now without having moved.
    CPoint mouse;
    GetCursorPos(&mouse);
    if (place.PtInRect(mouse)) {
        m_hadMouse = true; // also when it leaves at once
        SetCursorPos(mouse.x, mouse.y);
    }
    // A toolbar without controls takes the focus itself, and OnSetFocus passes it on to the view.
    if (takesFocus)
        ::SetFocus(m_controls.empty() ? m_hWnd : m_controls.begin()->second->m_hWnd);
    return true;
}

// Null once the view is gone, or if its handle now belongs to a window of another kind.
ZOxView* MiniToolbarWindow::GetView() const
{
    return m_view ? dynamic_cast<ZOxView*>(CWnd::FromHandlePermanent(m_view)) : nullptr;
}

// Also true if there is no view or no active document to compare, so that such a toolbar isn't
// held back.
bool MiniToolbarWindow::IsDocumentInFront() const
{
    const ZOxView* view = GetView();
    const ZOxApp* app = ZOxUtil::GetApp();
    const ZOxSceneDoc* active = app ? app->GetActiveDocument() : nullptr;
    return !view || !active || view->GetDocument() == active;
}

MiniToolbarWindow::~MiniToolbarWindow()
{
    // Who typed into the toolbar goes on in the view.
    const HWND focus = ::GetFocus();
    // The owner has to be asked for before the window is destroyed, while it can still be found.
    // It stays null if the focus was elsewhere, which is then left where it is.
    const HWND view = focus && (focus == m_hWnd || ::IsChild(m_hWnd, focus)) ? ::GetWindow(m_hWnd, GW_OWNER) : nullptr;
    DestroyWindow();
    if (view)
        ::SetFocus(view);
}

void MiniToolbarWindow::Build()
{
    // The old controls may still tell of themselves as they go; then they aren't known any more.
    std::exchange(m_controls, {}).clear();
    // The identifiers are given out anew, so the old one might mean another item now.
    m_hovered = 0;
    // An identifier is kFirstId plus the place of the item, and items without a control use up
    // theirs too. A value, a line break and a button get kFirstId, a gap, and kFirstId + 2.
    const UINT end = kFirstId + UINT(m_toolbar.GetItems().size());
    for (UINT id = kFirstId; id < end; ++id)
        if (auto control = MakeMiniToolbarControl(*this, id)) {
            // Stored before it is shown, because ShowItem and ShowValueState look the control up
            // by its identifier.
            m_controls[id] = std::move(control);
            ShowItem(id);
            ShowValueState(id, MTB::SelectsAll);
            if (ItemOf(id).GetNumber(MTB::HasFocus))
                ShowValueState(id, MTB::HasFocus);
        }
    Arrange();
}

// Does nothing for names without a control, such as line breaks. Selection and focus of a value
// are settled by ShowValueState alone. Other news refreshes the control and arranges the toolbar
// again, as a caption or an item that appears moves its neighbours; a new value text does so only
// if the field needs another width.
void MiniToolbarWindow::Update(std::wstring_view name, MTB::EInfoType info)
{
    const HWND control = FindControl(name);
    if (!control)
        return;
    const UINT id = UINT(::GetDlgCtrlID(control));
    if (ShowValueState(id, info))
        return;
    ShowItem(id);
    if (info != MTB::ValueText || !HasWidthFor(id))
        Arrange();
}

bool MiniToolbarWindow::HasWidthFor(UINT id)
{
    CRect place;
    m_controls[id]->GetWindowRect(&place);
    CClientDC dc(this);
    return place.Width() == GetMiniToolbarItemWidth(dc, ItemOf(id));
}

HWND MiniToolbarWindow::FindControl(std::wstring_view name) const
{
    for (const auto& [id, control] : m_controls)
        if (ItemOf(id).name == name)
            return control->m_hWnd;
    return nullptr;
}

// Copies the state of the item into its control. The identifier must have a control.
void MiniToolbarWindow::ShowItem(UINT id)
{
    const MTB::Item& item = ItemOf(id);
    CWnd& control = *m_controls[id];
    control.EnableWindow(item.GetNumber(MTB::Enabled) != 0);
    // The text that is registered now tells whether the control already has a tip, so that it is
    // added once and then updated or taken away.
    CString shown;
    m_tips.GetText(shown, &control);
    if (const std::wstring tip = GetMiniToolbarTip(item); tip.empty())
        m_tips.DelTool(&control);
    else if (shown.IsEmpty())
        m_tips.AddTool(&control, CString(tip));
    else
        m_tips.UpdateTipText(CString(tip), &control);
    if (item.type == MTB::ValueEdit) {
        CString text;
        control.GetWindowText(text);
        // Equal text is left alone, since setting it would move the caret while the user types.
        // Setting it also raises EN_CHANGE, but OnCommand finds the text equal to the item's and
        // tells nobody.
        if (text != item.GetText(MTB::ValueText))
            control.SetWindowText(item.GetText(MTB::ValueText));
        control.Invalidate(); // its colour tells whether it is valid
        return;
    }
    if (item.type == MTB::Slider) {
        // The text holds a fraction of the steps: 0.25 becomes position 25 of 100. Text that isn't
        // a number counts as 0. OnHScroll does the reverse.
        const double value = std::wcstod(item.GetText(MTB::ValueText).c_str(), nullptr);
        static_cast<CSliderCtrl&>(control).SetPos(int(std::lround(value * kMiniToolbarSliderSteps)));
        return;
    }
    if (item.type != MTB::DropList) {
        control.SetWindowText(GetMiniToolbarCaption(item));
        if (item.type == MTB::CheckBox)
            static_cast<CButton&>(control).SetCheck(item.GetNumber(MTB::Checked) != 0);
        control.Invalidate();
        return;
    }
    auto& list = static_cast<CComboBox&>(control);
    const std::vector<size_t> entries = GetVisibleEntries(item);
    const auto isShown = [&](size_t row) {
        CString text;
        list.GetLBText(int(row), text);
        return text == item.entries[entries[row]].GetText();
    };
    // An open list isn't filled anew for nothing.
    size_t same = 0;
    // Rows are kept up to the first difference, then removed from the end and added again. If the
    // list shows A, B, C and the entries are now A, D, then A stays, C and B go, and D is added.
    while (same < entries.size() && int(same) < list.GetCount() && isShown(same))
        ++same;
    while (list.GetCount() > int(same))
        list.DeleteString(UINT(list.GetCount() - 1));
    for (; same < entries.size(); ++same)
        list.AddString(item.entries[entries[same]].GetText());
    // The current entry is a place among all entries and has to be turned into a row. If it is
    // hidden, no row is selected.
    const auto current = std::ranges::find(entries, size_t(item.GetNumber(MTB::CurrentEntry)));
    if (const int row = current == entries.end() ? -1 : int(current - entries.begin()); list.GetCurSel() != row)
        list.SetCurSel(row);
}

// Selection and focus change only when they are told to, since the user changes them too.
bool MiniToolbarWindow::ShowValueState(UINT id, MTB::EInfoType info)
{
    MTB::Item& item = *m_toolbar.Find(ItemOf(id).name);
    if (item.type != MTB::ValueEdit)
        return false;
    auto& edit = static_cast<CEdit&>(*m_controls[id]);
    const bool hasFocus = ::GetFocus() == edit.m_hWnd;
    if (info == MTB::SelectionEnd) {
        edit.SetSel(int(item.GetNumber(MTB::SelectionStart)), int(item.GetNumber(MTB::SelectionEnd)));
    } else if (info == MTB::SelectsAll) {
        // The wish is used up here; otherwise a later refresh would select the text again while
        // the user types.
        if (std::exchange(item.numbers[info], 0))
            edit.SetSel(0, -1);
    } else if (info == MTB::HasFocus) {
        // Compared with the real focus, so nothing moves if it is already as wanted. A value that
        // has to give it up hands it to the owner of the window.
        if (item.GetNumber(info) && !hasFocus)
            edit.SetFocus();
        else if (!item.GetNumber(info) && hasFocus)
            ::SetFocus(::GetWindow(m_hWnd, GW_OWNER));
    } else {
        return false;
    }
    return true;
}

// Goes through the items from left to right, places the controls and notes where OnPaint has to
// draw separators and captions. The window then gets the size of what was placed and keeps its
// position.
void MiniToolbarWindow::Arrange()
{
    CClientDC dc(this);
    m_separators.clear();
    m_captions.clear();
    CSize size;
    CPoint at(kMargin, kMargin);
    UINT id = kFirstId;
    for (const MTB::Item& item : m_toolbar.GetItems()) {
        // The identifier advances for items without a control too, to keep step with Build.
        const auto control = m_controls.find(id++);
        if (item.type == MTB::NewLine) {
            at = {kMargin, at.y + kRowHeight + kMargin};
        } else if (item.type == MTB::Separator) {
            // A line one pixel wide in the middle of its 9 pixels, 2 short of the row at both
            // ends.
            m_separators.emplace_back(at.x + kSeparatorWidth / 2, at.y + 2, at.x + kSeparatorWidth / 2 + 1,
                                      at.y + kRowHeight - 2);
            at.x += kSeparatorWidth;
        } else if (control != m_controls.end()) {
            const bool isVisible = item.GetNumber(MTB::Visible) != 0;
            control->second->ShowWindow(isVisible ? SW_SHOWNOACTIVATE : SW_HIDE);
            // A hidden item takes no room, and its caption isn't noted either.
            if (!isVisible)
                continue;
            // An edit control shows its value, so its caption is drawn by the toolbar to the left
            // of it.
            if (const std::wstring caption = item.GetText(); item.type == MTB::ValueEdit && !caption.empty()) {
                const int room = dc.GetTextExtent(caption).cx + kMargin;
                m_captions.emplace_back(CRect(at.x, at.y, at.x + room, at.y + kRowHeight), caption);
                at.x += room;
            }
            const int width = GetMiniToolbarItemWidth(dc, item);
            // A list has the height of its field, whatever it is given.
            const int inset = item.type == MTB::ValueEdit ? (kRowHeight - kValueHeight) / 2 : 0;
            control->second->MoveWindow(at.x, at.y + inset, width, kRowHeight - 2 * inset);
            at.x += width + 2;
            // A single button 60 wide ends at 4 + 60, and with the margin the toolbar is 68 by 34.
            // Just visible controls count, so a line break at the end adds no height.
            size = {std::max<int>(size.cx, at.x - 2 + kMargin), at.y + kRowHeight + kMargin};
        }
    }
    SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    Invalidate();
}

// Who has pressed a button types on.
BOOL MiniToolbarWindow::PreTranslateMessage(MSG* message)
{
    const ZOxView* view = message->message == WM_CHAR ? GetView() : nullptr;
    // An edit control asks for characters with this flag and keeps them. From a button they go to
    // the fields beside the view.
    const bool isForItem = ::SendMessage(message->hwnd, WM_GETDLGCODE, 0, 0) & DLGC_WANTCHARS;
    return (view && !isForItem && PassKeyToFields(*view, *message)) || CWnd::PreTranslateMessage(message);
}

// None of its items can take the keys any more: they are for the command.
void MiniToolbarWindow::OnSetFocus(CWnd*)
{
    if (::IsWindowVisible(m_view))
        ::SetFocus(m_view);
}

void MiniToolbarWindow::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(&client);
    // The whole area gets the colour of the border, and the inside is painted over it one pixel
    // smaller, which leaves the frame.
    dc.FillSolidRect(client, kToolbarBorder);
    client.DeflateRect(1, 1);
    dc.FillSolidRect(client, GetSysColor(COLOR_3DFACE));
    for (const CRect& separator : m_separators)
        dc.FillSolidRect(separator, kToolbarBorder);
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(COLOR_WINDOWTEXT));
    // A copy of each pair, as DrawText takes a rectangle that it may change.
    for (auto [place, caption] : m_captions)
        dc.DrawText(caption, &place, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
}

HBRUSH MiniToolbarWindow::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    const HBRUSH background = CWnd::OnCtlColor(dc, control, type);
    const auto found = m_controls.find(UINT(control->GetDlgCtrlID()));
    // Changes the colour of the text only. ShowItem repaints a control after a change, which
    // brings the question here again.
    if (found != m_controls.end() && ItemOf(found->first).GetNumber(MTB::Invalid))
        dc->SetTextColor(kInvalid);
    return background;
}

// --- What the user does --------------------------------------------------------------------------------------------

bool MiniToolbarWindow::Tell(Event::EEventType type, const MTB::Item& item, const MTB::Item* parent,
                             Event::EventArgs args)
{
    // Nobody was told, so the window is surely still there. Otherwise the result says whether it
    // outlived the handler; after false the caller must not touch a member.
    Event* notifier = m_toolbar.GetNotifier();
    if (!notifier)
        return true;
    // The handler may delete all that the names come from.
    const HWND self = m_hWnd;
    const std::wstring toolbar = m_toolbar.ToolbarId(), name = item.name;
    args.item = name;
    args.parent = parent ? parent->name : std::wstring();
    args.kind = type;
    notifier->NotifyOfEvent(type, toolbar, name, &args);
    return ::IsWindow(self);
}

BOOL MiniToolbarWindow::OnCommand(WPARAM wParam, LPARAM)
{
    const UINT id = LOWORD(wParam), code = HIWORD(wParam);
    // Build empties the map before it destroys the old controls, so what they still send ends
    // here.
    if (!m_controls.contains(id))
        return FALSE;
    const MTB::Item& item = ItemOf(id);
    if (item.type == MTB::DropList) {
        if (code == CBN_DROPDOWN) {
            // Remembered for OnEntryChosen, which has to know whether the user chose the same
            // entry again.
            m_entryAtOpening = item.GetNumber(MTB::CurrentEntry);
            Tell(Event::DropDownOpening, item);
        } else if (code == CBN_SELCHANGE || code == CBN_SELENDCANCEL) {
            OnEntryReached(id); // after a cancel the one that was there before
        }
    } else if (item.type == MTB::ValueEdit) {
        CString text;
        m_controls[id]->GetWindowText(text);
        // Text that the program has set is already in the item, so just what the user typed is
        // told. The item is changed first, and the handler reads the new text from it.
        if (code == EN_CHANGE && text != item.GetText(MTB::ValueText)) {
            m_toolbar.Find(item.name)->texts[MTB::ValueText] = text;
            Tell(Event::TextChanged, item, nullptr, {.text = text});
        }
    } else if (code == BN_CLICKED && item.type == MTB::CheckBox) {
        m_toolbar.Find(item.name)->numbers[MTB::Checked] = IsDlgButtonChecked(int(id));
        Tell(Event::Changed, item);
    } else if (code == BN_CLICKED && item.type == MTB::DropDown) {
        OpenMenu(id);
    } else if (code == BN_CLICKED) {
        Tell(Event::Clicked, item);
    }
    return TRUE;
}

void MiniToolbarWindow::OnHScroll(UINT, UINT, CWnd* slider)
{
    // The message brings the window of the slider and not its identifier, so the control is found
    // by its pointer.
    const auto control =
        std::ranges::find_if(m_controls, [&](const auto& each) { return each.second.get() == slider; });
    if (control == m_controls.end())
        return;
    const MTB::Item& item = ItemOf(control->first);
    const int position = static_cast<const CSliderCtrl*>(slider)->GetPos();
    // Position 25 becomes 0.25. Dragging can report the same position more than once; the
    // comparison below keeps that from being told again.
    const std::wstring text = FormatText(L"%g", {double(position) / kMiniToolbarSliderSteps});
    if (text == item.GetText(MTB::ValueText))
        return;
    m_toolbar.Find(item.name)->texts[MTB::ValueText] = text;
    Tell(Event::TextChanged, item, nullptr, {.text = text});
}

// Takes 0 for no item, as the timer passes it once the mouse has left. The end of the old
// highlight is told before the start of the new one.
void MiniToolbarWindow::OnMouseOver(UINT id)
{
    MSG message = *GetCurrentMessage();
    m_tips.RelayEvent(&message);
    if (id == m_hovered)
        return;
    // Set before anyone is told, so that a call for the same item from within the handler finds
    // nothing to do.
    const UINT before = std::exchange(m_hovered, id);
    if (before && !Tell(Event::HighlightEnd, ItemOf(before)))
        return;
    if (!id || !m_controls.contains(id))
        return;
    // Checked again after the handler, which may have closed the toolbar or given it other items.
    if (!Tell(Event::HighlightStart, ItemOf(id)) || !m_controls.contains(id))
        return;
    // Just lists may have this number, because the control is taken for a combo box without a
    // test.
    if (ItemOf(id).GetNumber(MTB::OpensByItself))
        static_cast<CComboBox&>(*m_controls[id]).ShowDropDown();
}

void MiniToolbarWindow::OnKey(UINT id, WPARAM key, LPARAM flags, bool isListOpen)
{
    // A copy, as its type is still needed after handlers have run that may delete the original.
    const MTB::Item item = ItemOf(id);
    // Delete in such a list is meant for the entry, so it isn't told as a key as well.
    if (isListOpen && key == VK_DELETE && item.GetNumber(MTB::LosesEntries))
        return RemoveEntry(id);
    const Event::EventArgs args{.key = int(key), .keyFlags = flags};
    // The key is told twice, first in general and then by whether the list is open. Tab moves on
    // only if the window outlived both.
    if (Tell(Event::KeyPressed, item, nullptr, args) &&
        Tell(isListOpen ? Event::KeyInOpenList : Event::KeyInItem, item, nullptr, args) && key == VK_TAB &&
        (item.type == MTB::ValueEdit || item.type == MTB::DropList))
        FocusNextValue(id, GetKeyState(VK_SHIFT) < 0);
}

bool MiniToolbarWindow::FocusNext(bool forward)
{
    // The view is the first stop of a ring, so the keys lead from the toolbar back into it.
    // Without another stop the result is false and the focus stays.
    std::vector<HWND> stops{m_view};
    for (const auto& [id, control] : m_controls)
        if (control->IsWindowVisible() && control->IsWindowEnabled() && control->GetStyle() & WS_TABSTOP)
            stops.push_back(control->m_hWnd);
    if (stops.size() < 2)
        return false;
    // If the focus is at none of the stops, the search ends at the size, which wraps to 0, the
    // view.
    const size_t current = size_t(std::ranges::find(stops, ::GetFocus()) - stops.begin()) % stops.size();
    // Going back adds the size less one, as the numbers have no sign: from 0 of 3 stops, (0 + 2) %
    // 3 is 2. It is stored before the focus moves, since the focus messages are sent during that
    // call.
    m_reachedByKeys = stops[(current + (forward ? 1 : stops.size() - 1)) % stops.size()];
    ::SetFocus(m_reachedByKeys);
    return true;
}

// After the last one comes the first one, and after a single one that itself: what is typed then replaces its value.
void MiniToolbarWindow::FocusNextValue(UINT id, bool backwards)
{
    std::vector<UINT> values;
    bool isStillThere = false;
    // The value itself is left out but remembered, because a handler may just have hidden or
    // disabled it.
    for (const auto& [each, control] : m_controls)
        if (ItemOf(each).type == MTB::ValueEdit && control->IsWindowVisible() && control->IsWindowEnabled())
            each == id ? void(isStillThere = true) : values.push_back(each);
    if (values.empty() && isStillThere)
        values.push_back(id);
    if (values.empty())
        return;
    // The search needs ascending identifiers. For values 2, 5 and 9, coming from 5, the others are
    // 2 and 9 and the search gives 1: forwards that is 9, backwards (1 + 2 - 1) % 2 is 0, which is
    // 2. Coming from 9 it gives 2, which wraps to 0 and so to 2.
    const size_t after = size_t(std::ranges::upper_bound(values, id) - values.begin());
    const size_t place = backwards ? after + values.size() - 1 : after;
    auto& next = static_cast<CEdit&>(*m_controls[values[place % values.size()]]);
    next.SetFocus();
    next.SetSel(0, -1);
}

// Keeps the item's selection and focus in step with what the user does in the edit control.
void MiniToolbarWindow::OnValueState(UINT id, UINT message)
{
    const auto control = m_controls.find(id);
    if (control == m_controls.end())
        return;
    auto& numbers = m_toolbar.Find(ItemOf(id).name)->numbers;
    int start = 0, end = 0;
    static_cast<const CEdit&>(*control->second).GetSel(start, end);
    numbers[MTB::SelectionStart] = uint64_t(start);
    numbers[MTB::SelectionEnd] = uint64_t(end);
    if (message == WM_SETFOCUS || message == WM_KILLFOCUS) // until then the focus may only be wanted
        numbers[MTB::HasFocus] = message == WM_SETFOCUS;
    // Compared between gaining and losing the focus: a value that goes from 10 to 12 is committed
    // on leaving, one that was typed back to 10 is not.
    const std::wstring text = ItemOf(id).GetText(MTB::ValueText);
    if (message == WM_SETFOCUS)
        m_textAtFocus = text;
    else if (message == WM_KILLFOCUS && text != m_textAtFocus && m_toolbar.GetVisible()) // not because it is hidden
        Tell(Event::Committed, ItemOf(id));
}

void MiniToolbarWindow::OnValueClicked(UINT id)
{
    Tell(Event::Clicked, ItemOf(id));
}

void MiniToolbarWindow::OnWheel(UINT id, int delta)
{
    // One notch of 120 away from the user gives -15. Multiplying comes first so that finer wheels
    // count too: half a notch gives -7, while dividing first would give 0.
    Tell(Event::WheelTurned, ItemOf(id), nullptr, {.rotation = -delta * kWheelDegrees / WHEEL_DELTA});
}

void MiniToolbarWindow::PassWheelToView(UINT id, WPARAM wParam, LPARAM lParam)
{
    // Taken before the handler runs, since the member may be gone afterwards.
    const HWND view = m_view;
    OnWheel(id, short(HIWORD(wParam))); // which may be the end of the toolbar
    if (::IsWindow(view))
        ::SendMessage(view, WM_MOUSEWHEEL, wParam, lParam);
}

void MiniToolbarWindow::OnEntryReached(UINT id)
{
    if (!m_controls.contains(id))
        return;
    const auto& list = static_cast<const CComboBox&>(*m_controls[id]);
    const MTB::Item& item = ItemOf(id);
    const std::vector<size_t> entries = GetVisibleEntries(item);
    const int row = list.GetCurSel();
    const bool previews = item.GetNumber(MTB::PreviewsEntries) != 0;
    // While a list is open, moving through it is told only if it previews its entries; other lists
    // wait until it is closed.
    if (row < 0 || size_t(row) >= entries.size() || (list.GetDroppedState() && !previews))
        return;
    const size_t current = entries[size_t(row)];
    if (current == item.GetNumber(MTB::CurrentEntry))
        return;
    // Written before it is told, so a second message for the same entry ends at the comparison
    // above. A list with previews reports a highlight here, and its click follows in
    // OnEntryChosen.
    m_toolbar.Find(item.name)->numbers[MTB::CurrentEntry] = current;
    Tell(previews ? Event::HighlightStart : Event::Clicked, item.entries[current], &item);
}

void MiniToolbarWindow::OnEntryChosen(UINT id)
{
    const HWND self = m_hWnd;
    OnEntryReached(id);
    if (!::IsWindow(self) || !m_controls.contains(id))
        return;
    // OnEntryReached has already told the click if a list without previews got another entry. If
    // it was opened at 2 and 4 is chosen, nothing more follows; if 2 is chosen again, or the list
    // previews, the click is told here.
    const MTB::Item& item = ItemOf(id);
    // One that was chosen once more is a choice too: the user has done with the list.
    if (const uint64_t current = item.GetNumber(MTB::CurrentEntry);
        (item.GetNumber(MTB::PreviewsEntries) || current == m_entryAtOpening) && current < item.entries.size())
        Tell(Event::Clicked, item.entries[current], &item);
}

// Whoever made the list takes the entry out of it.
void MiniToolbarWindow::RemoveEntry(UINT id)
{
    // A copy, since the handler is expected to change the entries of the original.
    const MTB::Item item = ItemOf(id);
    const std::vector<size_t> entries = GetVisibleEntries(item);
    const int row = static_cast<const CComboBox&>(*m_controls[id]).GetCurSel();
    if (row >= 0 && size_t(row) < entries.size())
        Tell(Event::EntryRemoved, item.entries[entries[size_t(row)]], &item);
}

void MiniToolbarWindow::OpenMenu(UINT id)
{
    const HWND self = m_hWnd;
    const std::wstring name = ItemOf(id).name;
    // The handler may fill the entries at this moment, so they are read only afterwards.
    if (!Tell(Event::DropDownOpening, ItemOf(id)) || !m_controls.contains(id))
        return;
    CMenu menu;
    menu.CreatePopupMenu();
    m_tips.Pop(); // it would lie on the menu
    // Numbers start at 1 because the menu returns 0 if nothing was chosen. Separators count too,
    // so the number less one is the place of the entry.
    for (UINT command = 1; const MTB::Item& entry : ItemOf(id).entries) {
        const UINT state = (entry.GetNumber(MTB::Enabled) ? UINT(MF_ENABLED) : UINT(MF_GRAYED)) |
                           (IsEntryChecked(ItemOf(id), command - 1) ? UINT(MF_CHECKED) : UINT(MF_UNCHECKED));
        menu.AppendMenu(entry.type == MTB::Separator ? UINT(MF_SEPARATOR) : MF_STRING | state, command++,
                        entry.GetText());
    }
    CRect place;
    m_controls[id]->GetWindowRect(&place);
    // Returns the choice instead of sending it as a command. Other messages are handled while the
    // menu is open, and the toolbar may change or close.
    const int chosen = menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, place.left, place.bottom, this);
    if (!chosen || !::IsWindow(self)) // it may have been closed meanwhile
        return;
    // Looked up again by name, as the items may have been replaced under the open menu; for the
    // same reason the place is checked against the entries there are now.
    MTB::Item* item = m_toolbar.Find(name);
    if (!item || size_t(chosen) > item->entries.size())
        return;
    MTB::Item& entry = item->entries[size_t(chosen - 1)];
    if (entry.name == kPinEntry) {
        CRect here;
        GetWindowRect(&here);
        // Pins the place where this toolbar is now, or gives up the pinned one. Toolbars follow it
        // when they are next shown.
        s_pinnedPlace = s_pinnedPlace ? std::nullopt : std::optional(here.TopLeft());
    } else if (entry.name == kFadeEntry) {
        s_toolbarsFade = !s_toolbarsFade;
    } else if (entry.GetNumber(MTB::Checkable)) {
        entry.numbers[MTB::Checked] = !entry.GetNumber(MTB::Checked);
    }
    if (item->GetNumber(MTB::IsChoice)) {
        item->numbers[MTB::CurrentEntry] = uint64_t(chosen - 1);
        // The window has to be refreshed by hand, because the choice changed the item and not a
        // control.
        Update(name, MTB::CurrentEntry);
    }
    Tell(Event::Clicked, entry, item);
}

// A question or a dialog has come in front.
void MiniToolbarWindow::OnEnable(BOOL enable)
{
    if (!enable && m_toolbar.m_fades)
        Tell(Event::Faded, {});
}

// A toolbar that doesn't fade is hidden with its document and comes back with it. One that fades
// reports that instead, and what follows is up to the handler.
void MiniToolbarWindow::ShowWithDocument(bool isInFront)
{
    if (isInFront || !m_toolbar.m_fades)
        ShowWindow(isInFront ? SW_SHOWNOACTIVATE : SW_HIDE);
    else if (IsWindowVisible())
        Tell(Event::Faded, {});
}

// The user moves the toolbar by the room between its items.
LRESULT MiniToolbarWindow::OnNcHitTest(CPoint)
{
    // Windows then moves the window itself and sends WM_EXITSIZEMOVE at the end, so OnMoved tells
    // the new place once and not at each step.
    return HTCAPTION;
}

LRESULT MiniToolbarWindow::OnMoved(WPARAM, LPARAM)
{
    CRect place;
    GetWindowRect(&place);
    m_toolbar.MiniToolbarMoved(place.left, place.top);
    return 0;
}

int MiniToolbarWindow::GetDistanceToMouse() const
{
    CPoint mouse;
    GetCursorPos(&mouse);
    CRect place;
    GetWindowRect(&place);
    int distance = DistanceTo(place, mouse);
    for (const auto& [id, control] : m_controls) {
        // An open list hangs out of the toolbar. Its rectangle counts as well, or the toolbar
        // would fade while the user is far down in it.
        if (ItemOf(id).type != MTB::DropList || !static_cast<CComboBox&>(*control).GetDroppedState())
            continue;
        static_cast<CComboBox&>(*control).GetDroppedControlRect(&place);
        distance = std::min(distance, DistanceTo(place, mouse));
    }
    return distance;
}

void MiniToolbarWindow::OnTimer(uintptr_t)
{
    if (!IsDocumentInFront())
        return;
    const int distance = GetDistanceToMouse();
    if (distance == 0)
        m_hadMouse = true;
    // Brings back only what this timer has hidden; a toolbar hidden for another reason stays so.
    // The timer goes on while the window is hidden.
    if (distance <= kFadeDistance && std::exchange(m_isFaded, false))
        ShowWindow(SW_SHOWNOACTIVATE);

    const HWND self = m_hWnd;
    // No message tells that the mouse has left, so the highlight is ended from here. The handler
    // may close the toolbar, hence the test of the handle before members are read below.
    if (distance > 0)
        OnMouseOver(0);
    if (distance <= kFadeDistance || !::IsWindow(self) || !(m_toolbar.m_fades || s_toolbarsFade) || !m_hadMouse)
        return;
    // The mouse must touch the toolbar again before it can fade once more: at 61 pixels it goes,
    // at 60 it returns and then stays until touched and left. The members are set before the
    // handler is told, as they may not exist afterwards.
    m_hadMouse = false;
    m_isFaded = true;
    ShowWindow(SW_HIDE);
    Tell(Event::Faded, {});
}
