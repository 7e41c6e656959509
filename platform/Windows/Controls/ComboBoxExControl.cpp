// The combo box whose items have pictures.
#include "Windows/Controls/ComboBoxControl.h"
#include "Windows/Controls/ComboBoxEx.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Drawing/SystemColors.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kIndent = 10;
// Half of this lies before the picture or text, all of it between picture and text.
constexpr int kGap = 4;

// It draws its items itself; what they have besides their text is the data of the inner list's items.
class ComboBoxExControl : public ComboBoxControl
{
public:
    using ComboBoxControl::ComboBoxControl;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    // One for each item, on the heap; the inner list holds the pointer as the item's data. -1 as a
    // picture means none.
    struct Entry
    {
        int image = -1;
        int selectedImage = -1;
        int overlay = 0;
        int indent = 0;
        // The caller's own value. The list's slot for it is taken by the pointer to the Entry, so
        // it has to live here.
        LPARAM data = 0;
    };

    // Answers the owner-draw messages here instead of sending them to the listener, which
    // therefore never sees an Entry pointer.
    LRESULT AskOwner(UINT message, LPARAM item) override;
    Entry* EntryOf(intptr_t index) const;
    LRESULT Insert(const COMBOBOXEXITEMW& item);
    static void Write(const COMBOBOXEXITEMW& from, Entry& entry);
    void Replace(const COMBOBOXEXITEMW& item);
    void Read(COMBOBOXEXITEMW& into) const;
    void Draw(const DRAWITEMSTRUCT& draw) const;

    // Not owned: a replaced list goes back to the caller undestroyed. Null: items are drawn as
    // text alone.
    HIMAGELIST m_images = nullptr;
};

const bool s_comboBoxExIsRegistered = RegisterControl<ComboBoxExControl>(WC_COMBOBOXEX);

LRESULT ComboBoxExControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Means something just for the messages that carry an item; the other cases must not read
    // through it.
    const auto item = reinterpret_cast<COMBOBOXEXITEMW*>(lParam);
    switch (message) {
    case WM_NCCREATE: {
        const LRESULT result = ComboBoxControl::OnMessage(message, wParam, lParam);
        // Whatever the creator asked for, items are owner-drawn at one fixed height.
        // CBS_HASSTRINGS keeps their texts in the list, where ItemText finds them for drawing and
        // reading.
        m_style = (m_style & ~CBS_OWNERDRAWVARIABLE) | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS;
        return result;
    }
    case CBEM_INSERTITEM:
        return Insert(*item);
    case CBEM_SETITEM:
        if (EntryOf(item->iItem))
            Replace(*item);
        // Looked up anew, because Replace may have deleted the old Entry and made another. An
        // index without an item, -1 included, answers 0.
        return EntryOf(item->iItem) != nullptr;
    case CBEM_GETITEM:
        if (EntryOf(item->iItem))
            Read(*item);
        return EntryOf(item->iItem) != nullptr;
    case CBEM_GETIMAGELIST:
        return LRESULT(m_images);
    case CBEM_SETIMAGELIST: {
        const HIMAGELIST old = std::exchange(m_images, HIMAGELIST(lParam));
        // The new pictures may need another height, so the control measures as for an owner-drawn
        // item and applies the result to the list's items (0) and to the field (-1).
        MEASUREITEMSTRUCT measure;
        AskOwner(WM_MEASUREITEM, LPARAM(&measure));
        SendMessage(m_window, CB_SETITEMHEIGHT, 0, measure.itemHeight);
        SendMessage(m_window, CB_SETITEMHEIGHT, WPARAM(-1), measure.itemHeight);
        return LRESULT(old);
    }

    case CB_ADDSTRING:
    case CB_INSERTSTRING: {
        // Plain strings take the same way as items with pictures, so that they get an Entry too.
        // With CBEIF_TEXT alone in the mask it keeps its defaults: no picture, no indent, data 0.
        COMBOBOXEXITEMW plain;
        plain.mask = CBEIF_TEXT;
        plain.iItem = message == CB_ADDSTRING ? -1 : static_cast<int>(wParam);
        plain.pszText = reinterpret_cast<wchar_t*>(lParam);
        return Insert(plain);
    }
    case CB_GETITEMDATA: {
        // The base class must not answer this: the list's data is the Entry pointer, not the
        // caller's value.
        const Entry* entry = EntryOf(static_cast<int>(wParam));
        return entry ? entry->data : CB_ERR;
    }
    case CB_SETITEMDATA: {
        Entry* entry = EntryOf(static_cast<int>(wParam));
        if (entry)
            entry->data = lParam;
        return entry ? CB_OKAY : CB_ERR;
    }
    }
    return ComboBoxControl::OnMessage(message, wParam, lParam);
}

ComboBoxExControl::Entry* ComboBoxExControl::EntryOf(intptr_t index) const
{
    // Negative indexes are sorted out before the list is asked. Null tells the callers that there
    // is no such item.
    const LRESULT data = index < 0 ? LB_ERR : SendList(LB_GETITEMDATA, index);
    return data == LB_ERR ? nullptr : reinterpret_cast<Entry*>(data);
}

LRESULT ComboBoxExControl::Insert(const COMBOBOXEXITEMW& item)
{
    const wchar_t* text = item.mask & CBEIF_TEXT && item.pszText ? item.pszText : L"";
    const LRESULT index = SendList(LB_INSERTSTRING, item.iItem, LPARAM(text));
    // The Entry is made only after the list has taken the item, so a failed insertion leaves
    // nothing to free.
    if (index < 0)
        return index;
    auto* entry = new Entry; // deleted in WM_DELETEITEM
    Write(item, *entry);
    SendList(LB_SETITEMDATA, index, LPARAM(entry));
    return index;
}

// Changes just what the mask names. The rest keeps its value: the defaults in a new Entry, the
// earlier settings in an existing one.
void ComboBoxExControl::Write(const COMBOBOXEXITEMW& from, Entry& entry)
{
    if (from.mask & CBEIF_IMAGE)
        entry.image = from.iImage;
    if (from.mask & CBEIF_SELECTEDIMAGE)
        entry.selectedImage = from.iSelectedImage;
    if (from.mask & CBEIF_OVERLAY)
        entry.overlay = from.iOverlay;
    if (from.mask & CBEIF_INDENT)
        entry.indent = from.iIndent;
    if (from.mask & CBEIF_LPARAM)
        entry.data = from.lParam;
}

// The list can't change a text, so an item with another one takes the place of the old.
void ComboBoxExControl::Replace(const COMBOBOXEXITEMW& item)
{
    // Needs an existing item; OnMessage has checked that. The new values go into the old Entry
    // first, so that the copy below holds old and new ones together.
    Write(item, *EntryOf(item.iItem));
    if (item.mask & CBEIF_TEXT) {
        // A copy, not a reference: LB_DELETESTRING leads to WM_DELETEITEM, which deletes the
        // Entry. Insert then fills a new one with the masked fields alone, and the copy restores
        // the others.
        const Entry entry = *EntryOf(item.iItem);
        const LRESULT current = SendList(LB_GETCURSEL);
        SendList(LB_DELETESTRING, item.iItem);
        Insert(item);
        *EntryOf(item.iItem) = entry;
        // Deleting the selected item loses the selection. It is set again through the combo box
        // rather than the list, so that the field can follow.
        SendMessage(m_window, CB_SETCURSEL, current, 0);
    }
    Redraw();
}

void ComboBoxExControl::Read(COMBOBOXEXITEMW& into) const
{
    // Needs an existing item, like Replace. The numbers are filled in whatever the mask says; the
    // text needs CBEIF_TEXT and a buffer.
    const Entry& entry = *EntryOf(into.iItem);
    if (into.mask & CBEIF_TEXT)
        CopyText(ItemText(static_cast<int>(into.iItem)), into.pszText, into.cchTextMax);
    into.iImage = entry.image;
    into.iSelectedImage = entry.selectedImage;
    into.iOverlay = entry.overlay;
    into.iIndent = entry.indent;
    into.lParam = entry.data;
}

LRESULT ComboBoxExControl::AskOwner(UINT message, LPARAM item)
{
    switch (message) {
    case WM_MEASUREITEM: {
        int width = 0, height = 0;
        if (m_images)
            ImageList_GetIconSize(m_images, &width, &height);
        // Room for the taller of text and picture. With a line height of 15, pictures of 16 pixels
        // give max(17, 16) = 17, those of 32 give 32.
        reinterpret_cast<MEASUREITEMSTRUCT*>(item)->itemHeight = std::max(LineHeight() + 2, height);
        return TRUE;
    }
    case WM_DRAWITEM:
        Draw(*reinterpret_cast<const DRAWITEMSTRUCT*>(item));
        return TRUE;
    case WM_DELETEITEM:
        // The end of what Insert allocated. Whoever removes items has to let this message come, or
        // their entries leak.
        delete reinterpret_cast<Entry*>(reinterpret_cast<const DELETEITEMSTRUCT*>(item)->itemData);
        return TRUE;
    default:
        return 0;
    }
}

void ComboBoxExControl::Draw(const DRAWITEMSTRUCT& draw) const
{
    const HDC dc = draw.hDC;
    const bool isSelected = draw.itemState & ODS_SELECTED;
    if (isSelected)
        FillRect(dc, draw.rcItem, GetSysColorBrush(COLOR_HIGHLIGHT));
    const auto* entry = reinterpret_cast<const Entry*>(draw.itemData);
    // An item has no Entry until Insert has set its data.
    if (!entry)
        return;

    RECT text = draw.rcItem;
    text.left += kGap / 2;
    // The field shows the entry without its indent, which has a meaning only among the other
    // entries of the list.
    if (!(draw.itemState & ODS_COMBOBOXEDIT))
        text.left += entry->indent * kIndent;
    // A selected entry without a picture of its own for that state keeps the normal one. At indent
    // 1 and 16 pixels wide, the picture starts 2 + 10 = 12 pixels from the left and the text 12 +
    // 16 + 4 = 32.
    if (const int image = isSelected && entry->selectedImage >= 0 ? entry->selectedImage : entry->image;
        m_images && image >= 0) {
        int width = 0, height = 0;
        ImageList_GetIconSize(m_images, &width, &height);
        ImageList_Draw(m_images, image, dc, text.left, (text.top + text.bottom - height) / 2, ILD_TRANSPARENT);
        text.left += width + kGap;
    }
    const int color = isSelected ? COLOR_HIGHLIGHTTEXT : IsEnabled() ? COLOR_WINDOWTEXT : COLOR_GRAYTEXT;
    SetTextColor(dc, GetSysColor(color));
    SetBkMode(dc, TRANSPARENT);
    DrawTextW(dc, ItemText(static_cast<int>(draw.itemID)), text,
              DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
}

} // namespace
