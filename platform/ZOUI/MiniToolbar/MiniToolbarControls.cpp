/*
 * Makes the child control for an item, tells the toolbar what the user does with it, and works out
 * captions, tips and widths. A control keeps only the toolbar and the item's id and asks ItemOf
 * for the item when it needs it, so it holds no pointer that a change of the items could break.
 * Messages come through the WindowProc overrides, which call the toolbar before or after the
 * standard handling. Such a call may end the control itself, which is why window handles are saved
 * first and tested with IsWindow. Painting and measuring share the constants, FindIcon and
 * ShownOf, so a change to one has to suit the other.
 */
#include "ZOUI/MiniToolbar/MiniToolbarControls.h"

#include "MFC/Button.h"
#include "MFC/ComboBox.h"
#include "MFC/DC.h"
#include "MFC/Edit.h"
#include "MFC/SliderCtrl.h"
#include "MFC/Static.h"
#include "Windows/System/Resource.h"
#include "ZOUI/Dialogs/ColorDialog.h"
#include "ZOUI/Resources.h"

#include <algorithm>

using MTB = ZOxMiniToolbar;

namespace {

constexpr int kControlMargin = 4;
constexpr int kIconSize = 16;
// Serves three ends: the place where the arrow is drawn, the room kept free for it, and the part
// of a value's field where a click opens the menu.
constexpr int kArrowWidth = 14;
constexpr int kMinListWidth = 110;
constexpr int kMaxListWidth = 320;
constexpr int kValueWidth = 90;
constexpr int kColorWidth = 40;
constexpr int kSliderWidth = 120;
constexpr COLORREF kHot = RGB(215, 232, 250);
constexpr COLORREF kPressed = RGB(180, 212, 245);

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
    // The comparison ignores case, so an item named "Common_Ok" without an icon text finds
    // COMMON_OK. An icon text that isn't in the table gives no icon; the item's name isn't tried
    // then.
    const CString name = item.GetText(MTB::Icon).empty() ? item.name : item.GetText(MTB::Icon);
    // LoadIconW gives out shared icons, so whoever calls this must not destroy them, and asking at
    // each painting is fine.
    for (const NamedIcon& icon : kIcons)
        if (name.CompareNoCase(icon.name) == 0)
            return LoadIconW(GetPlatformResources(), icon.id);
    return nullptr;
}

// What an item shows: a choice shows its current entry.
const MTB::Item& ShownOf(const MTB::Item& item)
{
    const uint64_t current = item.GetNumber(MTB::CurrentEntry);
    // An index beyond the entries, as in an empty choice, falls back to the item itself. The
    // result refers into the item and is valid only while its entries stay unchanged.
    return item.GetNumber(MTB::IsChoice) && current < item.entries.size() ? item.entries[current] : item;
}

// At the right end, for what opens a menu.
void DrawArrow(CDC& dc, const CRect& rect)
{
    const CRect arrow(rect.right - kArrowWidth, rect.top, rect.right, rect.bottom);
    // In a rectangle 100 wide and 24 high the arrow's part runs from 86 to 100, the tip comes to
    // (92, 14) and the triangle to (89, 11), (96, 11) and (92, 15).
    const CPoint tip(arrow.CenterPoint().x - 1, arrow.CenterPoint().y + 2);
    const POINT triangle[] = {{tip.x - 3, tip.y - 3}, {tip.x + 4, tip.y - 3}, {tip.x, tip.y + 1}};
    dc.SelectStockObject(BLACK_BRUSH);
    dc.SelectStockObject(NULL_PEN);
    dc.Polygon(triangle, 3);
}

// Tells the toolbar of the mouse and of keys before the control handles them itself.
template <class Base> class ItemControl : public Base
{
public:
    ItemControl(MiniToolbarWindow& toolbar, UINT id) : m_toolbar(toolbar), m_id(id) {}

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // A local copy, because the calls below can lead to a handler that deletes the toolbar and
        // this object with it. After that no member may be touched, and the message is dropped
        // with 0.
        const HWND self = this->m_hWnd;
        if (message == WM_MOUSEMOVE || message == WM_LBUTTONDOWN)
            m_toolbar.OnMouseOver(m_id);
        else if (message == WM_KEYDOWN)
            m_toolbar.OnKey(m_id, wParam, lParam, IsListOpen());
        return IsWindow(self) ? Base::WindowProc(message, wParam, lParam) : 0;
    }

protected:
    // Tells the toolbar whether a key went to an open list; only ItemList has one and overrides
    // this.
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
        // The number Pressed keeps a button down without the mouse. Pressed wins over hot, and the
        // focus looks the same as the mouse being over the button.
        const bool isPressed = (draw->itemState & ODS_SELECTED) || item.GetNumber(MTB::Pressed);
        const bool isHot = draw->itemState & (ODS_HOTLIGHT | ODS_FOCUS);
        const UINT look = draw->itemState & ODS_DISABLED ? DSS_DISABLED : DSS_NORMAL;
        CDC& dc = *CDC::FromHandle(draw->hDC);
        CRect rect = draw->rcItem;
        dc.FillSolidRect(rect, isPressed ? kPressed : isHot ? kHot : GetSysColor(COLOR_3DFACE));
        if (isPressed || isHot)
            FrameRect(draw->hDC, rect, GetSysColorBrush(COLOR_HIGHLIGHT));

        if (item.type == MTB::DropDown) {
            DrawArrow(dc, rect);
            // Icon and caption are laid out in what is left beside the arrow.
            rect.right -= kArrowWidth;
        }
        if (item.type == MTB::Color) {
            rect.DeflateRect(kControlMargin, kControlMargin);
            // A value text that can't be read as a colour is shown as white.
            dc.FillSolidRect(rect, ZOxColorDialog::ReadCode(item.GetText(MTB::ValueText)).value_or(RGB(255, 255, 255)));
            FrameRect(draw->hDC, rect, GetSysColorBrush(COLOR_3DSHADOW));
            return;
        }
        const HICON icon = FindIcon(ShownOf(item));
        const std::wstring caption = GetMiniToolbarCaption(item);
        if (icon) {
            // An icon alone is centred: in a button 24 wide it starts at (0 + 24 - 16) / 2 = 4.
            // With a caption it stands at the left margin, and the text is centred in the rest.
            const int left = caption.empty() ? (rect.left + rect.right - kIconSize) / 2 : rect.left + kControlMargin;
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

class ItemValue : public ItemControl<CEdit>
{
public:
    using ItemControl::ItemControl;

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        const HWND self = m_hWnd;
        const bool isPress = message == WM_LBUTTONDOWN;
        CRect client;
        GetClientRect(&client);
        // In a field 100 wide the arrow begins at x = 86. Double clicks count too, so that the
        // second of two quick clicks there doesn't select a word.
        const bool isOnArrow =
            (isPress || message == WM_LBUTTONDBLCLK) && GET_X_LPARAM(lParam) >= client.right - kArrowWidth;
        // The edit control doesn't see this click, so the caret and the selection stay as they
        // were.
        if (isOnArrow && HasMenu()) {
            m_toolbar.OpenMenu(m_id);
            return 0;
        }
        if (message == WM_MOUSEWHEEL) {
            // The cast to short keeps the sign: a high word of 0xFF88 is -120, not 65416.
            m_toolbar.OnWheel(m_id, short(HIWORD(wParam)));
            return 0;
        }
        // The edit control goes first, so that the toolbar is told of the state after the message,
        // not before it.
        const LRESULT result = ItemControl::WindowProc(message, wParam, lParam);
        if (!IsWindow(self))
            return result;
        // The edit control has just painted over its whole area, so the arrow has to be drawn anew
        // after each painting.
        if (message == WM_PAINT && HasMenu()) {
            CClientDC dc(this);
            DrawArrow(dc, client);
        }
        // Whoever asks for the selection sends EM_GETSEL to this same window; if that were
        // reported too, a handler that asks would be called again without end.
        if (message != EM_GETSEL)
            m_toolbar.OnValueState(m_id, message);
        if (isPress)
            m_toolbar.OnValueClicked(m_id);
        return result;
    }

private:
    bool HasMenu() const { return m_toolbar.ItemOf(m_id).GetNumber(MTB::HasMenu) != 0; }
};

class ItemList : public ItemControl<CComboBox>
{
public:
    using ItemControl::ItemControl;

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // A closed combo box would choose another entry when the wheel turns over it; here the
        // view gets the wheel instead, also when all entries of the open list fit.
        if (message == WM_MOUSEWHEEL && !CanScroll()) {
            m_toolbar.PassWheelToView(m_id, wParam, lParam);
            return 0;
        }
        const HWND self = m_hWnd;
        // Asked beforehand, as Enter closes the list while the message is handled. Any key but
        // Enter is reported as having reached an entry, even if the current one stayed the same.
        const bool isKeyInList = message == WM_KEYDOWN && IsListOpen();
        const LRESULT result = ItemControl::WindowProc(message, wParam, lParam);
        if (isKeyInList && IsWindow(self))
            wParam == VK_RETURN ? m_toolbar.OnEntryChosen(m_id) : m_toolbar.OnEntryReached(m_id);
        return result;
    }

    // Needs the window of the list, so it can be called only after Create.
    void WatchOpenList()
    {
        COMBOBOXINFO info;
        GetComboBoxInfo(&info);
        m_openList.SubclassWindow(info.hwndList);
    }

private:
    // The list that drops down tells nobody where the user is in it.
    class OpenList : public CWnd
    {
    public:
        explicit OpenList(ItemList& owner) : m_owner(owner) {}

        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            if (message == WM_MOUSEWHEEL && !m_owner.CanScroll()) {
                m_owner.m_toolbar.PassWheelToView(m_owner.m_id, wParam, lParam);
                return 0;
            }
            const HWND self = m_hWnd;
            const LRESULT result = CWnd::WindowProc(message, wParam, lParam);
            if (!IsWindow(self))
                return result;
            // Told after the list has handled the message, so its current entry is already the one
            // under the mouse. A released button counts as a choice only if the list has closed by
            // then.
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
    bool CanScroll() const
    {
        CRect list;
        m_openList.GetClientRect(&list);
        // Compares the height of all entries with that of the list: 30 entries of 16 pixels need
        // 480 and scroll in a list 300 high, 5 need 80 and don't. A closed list never scrolls.
        return IsListOpen() && GetCount() * GetItemHeight(0) > list.Height();
    }

    OpenList m_openList{*this};
};

} // namespace

// The caller owns the control and gets null for separators and line breaks. The controls are made
// empty and without WS_VISIBLE, so they must still be placed and shown. The id is both the item's
// and the child window's.
std::unique_ptr<CWnd> MakeMiniToolbarControl(MiniToolbarWindow& toolbar, UINT id)
{
    const CRect nowhere;
    switch (toolbar.ItemOf(id).type) {
    case MTB::Button:
    case MTB::Color:
    case MTB::DropDown: {
        auto button = std::make_unique<ItemButton>(toolbar, id);
        button->Create({}, WS_CHILD | WS_TABSTOP | BS_OWNERDRAW, nowhere, &toolbar, id);
        return button;
    }
    case MTB::CheckBox: {
        auto box = std::make_unique<ItemControl<CButton>>(toolbar, id);
        box->Create({}, WS_CHILD | WS_TABSTOP | BS_AUTOCHECKBOX, nowhere, &toolbar, id);
        return box;
    }
    case MTB::Label: {
        auto label = std::make_unique<ItemControl<CStatic>>(toolbar, id);
        label->Create({}, WS_CHILD | SS_CENTERIMAGE | SS_NOPREFIX, nowhere, &toolbar, id);
        return label;
    }
    case MTB::Slider: {
        auto slider = std::make_unique<ItemControl<CSliderCtrl>>(toolbar, id);
        slider->Create(WS_CHILD | WS_TABSTOP, nowhere, &toolbar, id);
        // The control knows only whole steps, so the item's value between 0 and 1 has to be
        // converted both ways.
        slider->SetRange(0, kMiniToolbarSliderSteps);
        return slider;
    }
    case MTB::DropList: {
        auto list = std::make_unique<ItemList>(toolbar, id);
        list->Create(WS_CHILD | WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST, nowhere, &toolbar, id);
        list->WatchOpenList();
        return list;
    }
    case MTB::ValueEdit: {
        auto value = std::make_unique<ItemValue>(toolbar, id);
        value->Create(WS_CHILD | WS_TABSTOP | WS_BORDER | ES_AUTOHSCROLL, nowhere, &toolbar, id);
        // The right margin keeps the text out of the part where the arrow is drawn and clicks open
        // the menu.
        value->SetMargins(4, kArrowWidth);
        return value;
    }
    case MTB::Separator:
    case MTB::NewLine:
        break;
    }
    return nullptr;
}

std::wstring GetMiniToolbarCaption(const MTB::Item& item)
{
    const MTB::Item& shown = ShownOf(item);
    // An empty caption means that the icon stands alone. For a choice, the icon and ShowsText are
    // those of the current entry, not of the item. Without an icon the name stands in for a
    // missing text.
    if (FindIcon(shown) && !shown.GetNumber(MTB::ShowsText))
        return {};
    return shown.GetText().empty() ? shown.name : shown.GetText();
}

std::wstring GetMiniToolbarTip(const MTB::Item& item)
{
    const std::wstring tip = item.GetText(MTB::Tooltip);
    // The item's own tooltip comes first. Without one, only a control that shows a bare icon gets
    // its text as a tip, as the others can be read already.
    return tip.empty() && GetMiniToolbarCaption(item).empty() ? ShownOf(item).GetText() : tip;
}

int GetMiniToolbarItemWidth(CDC& dc, const MTB::Item& item)
{
    // Measures in the font that is selected into the DC, so that has to be the one the controls
    // use.
    const auto measure = [&](const std::wstring& text) { return text.empty() ? 0 : dc.GetTextExtent(text).cx; };
    switch (item.type) {
    case MTB::DropList: {
        int width = 0;
        for (const MTB::Item& entry : item.entries)
            width = std::max(width, measure(entry.GetText()));
        // Texts 50, 200 and 300 pixels wide give 84, 234 and 334, which become 110, 234 and 320.
        return std::clamp(width + 34, kMinListWidth, kMaxListWidth);
    }
    case MTB::ValueEdit: { // a long value is seen whole
        const int width = item.GetNumber(MTB::Width) ? int(item.GetNumber(MTB::Width)) : kValueWidth;
        // With the usual width, a text of 60 pixels needs 82 and gets 90, while one of 100 gets
        // 122.
        return std::max(width, measure(item.GetText(MTB::ValueText)) + kArrowWidth + 2 * kControlMargin);
    }
    case MTB::CheckBox:
        return measure(GetMiniToolbarCaption(item)) + 24;
    case MTB::Label:
        return measure(GetMiniToolbarCaption(item)) + 4;
    case MTB::Color:
        return kColorWidth;
    case MTB::Slider:
        return kSliderWidth;
    default: {
        const int text = measure(GetMiniToolbarCaption(item));
        const int icon = FindIcon(ShownOf(item)) ? kIconSize + 2 * kControlMargin : 0;
        // Matches what DrawItem lays out: a drop-down with an icon and a caption of 30 pixels
        // needs 24 + 38 + 14 = 76.
        return icon + (text ? text + 2 * kControlMargin : 0) + (item.type == MTB::DropDown ? kArrowWidth : 0);
    }
    }
}
