#include "Control/MTextEditor/MixedMediaBox.h"

#include "Control/MTextEditor/EditorUtil.h"
#include "JAx/UserFont.h"
#include "MFC/DC.h"
#include "Pravik/CommonUIUtil.h"
#include "Pravik/UIMagnifier.h"
#include "Windows/Input.h"
#include "Windows/Question.h"
#include "ZOSrv/Preferences/Preferences.h"

#include <algorithm>
#include <cmath>

struct CMixedMediaBox::Entry
{
    CString text;
    uint32_t value = 0;
    uint32_t reserved = 0;
    int tile = -1;
};

namespace {

constexpr uintptr_t kKeyTimer = 1;
constexpr int kGap = 2; // between a picture and the text
const uint32_t kWhite = PixelOf(RGB(255, 255, 255));
const uint32_t kBlack = PixelOf(RGB(0, 0, 0));

// The second column with its tab; empty when there is none.
CString FromTab(const CString& text)
{
    const int tab = text.Find(L'\t');
    return tab < 0 ? CString() : text.Mid(tab);
}

// The part of an entry's text that a search text is compared with.
CString Searched(const CString& text, const CString& search)
{
    return search.Find(L'\t') == 0 ? FromTab(text) : text;
}

} // namespace

IMPLEMENT_DYNAMIC(CMixedMediaBox, CComboBox)

BEGIN_MESSAGE_MAP(CMixedMediaBox, CComboBox)
ON_WM_KEYDOWN()
ON_WM_CHAR()
ON_WM_SETFOCUS()
ON_WM_SIZE()
ON_WM_TIMER()
ON_WM_DESTROY()
ON_CONTROL_REFLECT(CBN_SELCHANGE, OnSelChange)
END_MESSAGE_MAP()

CMixedMediaBox::CMixedMediaBox() : m_textHeight(GetDigitHeight()) {}

CMixedMediaBox::~CMixedMediaBox() = default;

void CMixedMediaBox::PreSubclassWindow()
{
    CComboBox::PreSubclassWindow();
    ApplyUserUiFont();
    SetEntryHeight(-1);
}

void CMixedMediaBox::ApplyUserUiFont()
{
    if (!JAxUtil::UserFontEnabled())
        return;
    VOxDisplayPreferences& preferences = *VOxDisplayPreferences::GetDisplayPreferences();
    const double size =
        JAxUtil::UserFontSizeEnabled() ? preferences.GetApplicationFontSize() : JAxUtil::DefaultFontSize();
    CClientDC dc(this);
    LOGFONTW font;
    font.lfHeight = -int(std::lround(size * dc.GetDeviceCaps(LOGPIXELSY) / 72));
    font.lfCharSet = DEFAULT_CHARSET;
    SetFaceName(font, preferences.GetApplicationFont());
    m_font.DeleteObject();
    m_font.CreateFontIndirect(&font);
    SetFont(&m_font);

    CFont* const old = dc.SelectObject(&m_font);
    m_textHeight = dc.GetTextExtent(L"0").cy;
    dc.SelectObject(old);
}

void CMixedMediaBox::OnDestroy()
{
    KillTimer(kKeyTimer);
    CComboBox::OnDestroy();
}

// Test tools ask for the texts of entries.
LRESULT CMixedMediaBox::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    const bool isOfWindow = message == WM_GETTEXT || message == WM_GETTEXTLENGTH;
    if (!isOfWindow && message != CB_GETLBTEXT && message != CB_GETLBTEXTLEN)
        return CComboBox::WindowProc(message, wParam, lParam);

    const CString text = BuildQAPString(isOfWindow ? GetCurSel() : int(wParam));
    if (message == CB_GETLBTEXT)
        std::ranges::copy(text, reinterpret_cast<wchar_t*>(lParam)).out[0] = 0;
    if (message != WM_GETTEXT)
        return text.GetLength();
    if (wParam == 0)
        return 0;
    const CString fitting = text.Left(int(wParam) - 1);
    std::ranges::copy(fitting, reinterpret_cast<wchar_t*>(lParam)).out[0] = 0;
    return fitting.GetLength();
}

CString CMixedMediaBox::BuildQAPString(int index) const
{
    if (index == -1)
        return {};
    CString text;
    if (const Entry* entry = GetEntry(index))
        text.Format(L"%s|%d|%08x|%08x", entry->text, entry->tile, entry->value, entry->reserved);
    else
        text.Format(L"<<INVALID ENTRY %d>>", index);
    return text;
}

// --- Pictures ------------------------------------------------------------------------------------------------------

void CMixedMediaBox::SetBitmapTileSize(int height)
{
    m_tileHeight = QOxQojUIMagnifier::Get()->Scale(height, QOxQojUIMagnifier::Vertical);
    SetEntryHeight(-1);
}

int CMixedMediaBox::AddBitmapTiles(CBitmap& bitmap)
{
    if (!bitmap.GetSafeHandle() || m_tileHeight <= 0)
        return -1;
    CommonUIUtil::ScaleBmp(bitmap);
    const CSize size = GetBitmapSize(bitmap);
    if (m_tileWidth == 0)
        m_tileWidth = size.cx / 2;
    const int count = size.cy / m_tileHeight;
    const int first = GetTileCount();
    if (count == 0)
        return -1;
    m_tiles.resize(first + count, Image(m_tileWidth, m_tileHeight));
    SetTileBitmap(first, bitmap, count);
    SetDroppedListWidth();
    return first;
}

bool CMixedMediaBox::SetTileBitmap(int firstTile, const CBitmap& bitmap, int count)
{
    if (!bitmap.GetSafeHandle() || firstTile < 0 || count < 0 || firstTile + count > GetTileCount())
        return false;
    const Image& source = static_cast<HBITMAP>(bitmap)->image;
    if (source.width < 2 * m_tileWidth || source.height < count * m_tileHeight)
        return false;
    for (int y = 0; y < count * m_tileHeight; ++y)
        for (int x = 0; x < m_tileWidth; ++x) {
            const bool isTransparent = source.At(m_tileWidth + x, y) == kWhite;
            m_tiles[firstTile + y / m_tileHeight].At(x, y % m_tileHeight) = isTransparent ? 0 : source.At(x, y);
        }
    Invalidate(FALSE);
    return true;
}

bool CMixedMediaBox::GetTileBitmap(int firstTile, CBitmap& bitmap, int count) const
{
    if (firstTile < 0 || count <= 0 || firstTile + count > GetTileCount())
        return false;
    Image image(2 * m_tileWidth, count * m_tileHeight, kBlack);
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < m_tileWidth; ++x)
            if (const uint32_t pixel = m_tiles[firstTile + y / m_tileHeight].At(x, y % m_tileHeight))
                image.At(x, y) = pixel;
            else
                image.At(m_tileWidth + x, y) = kWhite;
    bitmap.DeleteObject();
    return bitmap.Attach(CreateBitmapFromImage(std::move(image)));
}

bool CMixedMediaBox::ShowDisabledBitmaps(bool show)
{
    return std::exchange(m_showsDisabledTiles, show);
}

// --- Entries -------------------------------------------------------------------------------------------------------

CMixedMediaBox::Entry* CMixedMediaBox::GetEntry(int index) const
{
    return index >= 0 && index < GetCount() ? static_cast<Entry*>(GetItemDataPtr(index)) : nullptr;
}

int CMixedMediaBox::InsertEntry(int index, const CString& text, int tile, uint32_t value)
{
    auto entry = std::make_unique<Entry>();
    entry->text = text;
    entry->value = value;
    entry->tile = tile;

    const bool isSorted = m_sortOrder != SortOrder::None && index == -1;
    const int inserted = Send(isSorted ? CB_ADDSTRING : CB_INSERTSTRING, isSorted ? 0 : index, entry.get());
    if (inserted >= 0) {
        m_entries.push_back(std::move(entry));
        Widen(text);
    }
    return inserted;
}

int CMixedMediaBox::InsertEntry(int index, const CString& text, CBitmap& bitmap, uint32_t value)
{
    return InsertEntry(index, text, AddBitmapTiles(bitmap), value);
}

int CMixedMediaBox::MoveEntry(int from, int to)
{
    const Entry* entry = GetEntry(from);
    if (from == to || !entry || to < 0 || to >= GetCount())
        return from;
    const Entry moved = *entry;
    DeleteEntry(from);
    return InsertEntry(to, moved.text, moved.tile, moved.value);
}

CString CMixedMediaBox::GetEntryText(int index) const
{
    const Entry* entry = GetEntry(index);
    return entry ? entry->text : CString();
}

void CMixedMediaBox::SetEntryText(int index, const CString& text)
{
    if (Entry* entry = GetEntry(index)) {
        entry->text = text;
        Widen(text);
        Invalidate(FALSE);
    }
}

int CMixedMediaBox::GetEntryTileIndex(int index) const
{
    const Entry* entry = GetEntry(index);
    return entry ? entry->tile : -1;
}

void CMixedMediaBox::SetEntryTileIndex(int index, int tile)
{
    if (Entry* entry = GetEntry(index)) {
        entry->tile = tile;
        Invalidate(FALSE);
    }
}

uint32_t CMixedMediaBox::GetEntryExtraData(int index) const
{
    const Entry* entry = GetEntry(index);
    return entry ? entry->value : 0;
}

void CMixedMediaBox::SetEntryExtraData(int index, uint32_t value)
{
    if (Entry* entry = GetEntry(index))
        entry->value = value;
}

void CMixedMediaBox::DeleteItem(DELETEITEMSTRUCT* deleted)
{
    std::erase_if(m_entries, [&](const auto& entry) { return uintptr_t(entry.get()) == deleted->itemData; });
}

int CMixedMediaBox::CompareItem(COMPAREITEMSTRUCT* compare)
{
    const auto* first = reinterpret_cast<const Entry*>(compare->itemData1);
    const auto* second = reinterpret_cast<const Entry*>(compare->itemData2);
    const int text = first->text.Collate(second->text);
    const int value = first->value == second->value ? 0 : first->value < second->value ? -1 : 1;
    switch (m_sortOrder) {
    case SortOrder::Text:
        return text ? text : value;
    case SortOrder::Tile:
        return first->tile != second->tile ? (first->tile < second->tile ? -1 : 1) : text ? text : value;
    case SortOrder::Value:
        return value ? value : text;
    case SortOrder::None:
        break;
    }
    return 0;
}

// --- Finding and selecting -----------------------------------------------------------------------------------------

template <class Predicate> int CMixedMediaBox::FindIf(int start, Predicate matches) const
{
    for (int i = std::max(start, -1) + 1; i < GetCount(); ++i)
        if (matches(*GetEntry(i)))
            return i;
    return -1;
}

int CMixedMediaBox::FindEntry(const CString& text, int start) const
{
    return FindIf(start, [&](const Entry& entry) {
        const CString searched = Searched(entry.text, text);
        return searched.GetLength() >= text.GetLength() && searched.Left(text.GetLength()).CompareNoCase(text) == 0;
    });
}

int CMixedMediaBox::FindExactEntry(const CString& text, int start) const
{
    return FindIf(start, [&](const Entry& entry) { return entry.text.CompareNoCase(text) == 0; });
}

int CMixedMediaBox::FindEntryWithValue(uint32_t value, int start) const
{
    return FindIf(start, [&](const Entry& entry) { return entry.value == value; });
}

int CMixedMediaBox::FindEntryWithTile(int tile, int start) const
{
    return FindIf(start, [&](const Entry& entry) { return entry.tile == tile; });
}

int CMixedMediaBox::SelectEntry(int index)
{
    if (index != GetCurSel()) {
        SetCurSel(index);
        NotifyParent();
    }
    return index;
}

int CMixedMediaBox::SelectEntryWithValue(uint32_t value)
{
    const int found = FindEntryWithValue(value);
    return found < 0 ? -1 : SelectEntry(found);
}

int CMixedMediaBox::SelectEntry(const CString& text)
{
    if (text.IsEmpty())
        return SelectEntry(-1);
    int best = FindEntry(text);
    if (m_sortOrder != SortOrder::Text) {
        const auto part = [&](int index) { return Searched(GetEntryText(index), text); };
        for (int i = best; i >= 0; i = FindEntry(text, i))
            if (part(i).CompareNoCase(part(best)) < 0)
                best = i;
    }
    return best < 0 ? -1 : SelectEntry(best);
}

// The choice by typing is the user's, so the parent hears of it as of any other.
void CMixedMediaBox::NotifyParent()
{
    if (m_isNotifying)
        GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), CBN_SELCHANGE), LPARAM(m_hWnd));
}

BOOL CMixedMediaBox::OnSelChange()
{
    if (!m_isNotifying)
        ClearKeys();
    return FALSE;
}

// --- Typing --------------------------------------------------------------------------------------------------------

void CMixedMediaBox::OnChar(UINT character, UINT repeats, UINT flags)
{
    if (character == '\t' || character == '\r' || character == VK_BACK || character == VK_ESCAPE) {
        CComboBox::OnChar(character, repeats, flags);
        return;
    }
    m_keys += wchar_t(character);
    m_isNotifying = true;
    if (m_keys.GetLength() == 1)
        UpdateSelectionFromSingleChar();
    else
        UpdateSelectionFromKeyBuffer();
    m_isNotifying = false;
    ScheduleKeyTimer();
}

// The next entry behind the current one, around the end.
bool CMixedMediaBox::UpdateSelectionFromSingleChar()
{
    int found = FindEntry(m_keys, GetCurSel());
    if (found < 0)
        found = FindEntry(m_keys);
    if (found >= 0)
        SelectEntry(found);
    return found >= 0;
}

void CMixedMediaBox::UpdateSelectionFromKeyBuffer()
{
    if (SelectEntry(m_keys) >= 0 || SelectEntry(L'\t' + m_keys) >= 0)
        return;
    m_keys.Delete(m_keys.GetLength() - 1);
    if (m_keys.GetLength() == 1 && !UpdateSelectionFromSingleChar())
        MessageBeep(0);
}

void CMixedMediaBox::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    switch (key) {
    case VK_LEFT:
    case VK_RIGHT:
    case VK_UP:
    case VK_DOWN:
    case VK_PRIOR:
    case VK_NEXT:
    case VK_HOME:
    case VK_END:
        ClearKeys();
        break;
    case VK_BACK:
    case VK_DELETE:
        if (m_keys.IsEmpty()) {
            MessageBeep(0);
            return;
        }
        m_keys.Delete(m_keys.GetLength() - 1);
        m_isNotifying = true;
        SelectEntry(m_keys);
        m_isNotifying = false;
        ScheduleKeyTimer();
        return;
    }
    CComboBox::OnKeyDown(key, repeats, flags);
}

void CMixedMediaBox::OnSetFocus(CWnd* old)
{
    ClearKeys();
    CComboBox::OnSetFocus(old);
}

void CMixedMediaBox::ScheduleKeyTimer()
{
    m_isTimerRunning = SetTimer(kKeyTimer, 2 * GetDoubleClickTime()) != 0;
}

void CMixedMediaBox::ClearKeys()
{
    m_keys.Empty();
    if (std::exchange(m_isTimerRunning, false))
        KillTimer(kKeyTimer);
}

void CMixedMediaBox::OnTimer(uintptr_t id)
{
    if (id == kKeyTimer)
        ClearKeys();
    else
        CComboBox::OnTimer(id);
}

// --- Sizes ---------------------------------------------------------------------------------------------------------

void CMixedMediaBox::SetEntryHeight(int height)
{
    m_entryHeight = height >= 0 ? QOxQojUIMagnifier::Get()->Scale(height, QOxQojUIMagnifier::Vertical)
                                : std::max(m_textHeight, m_tileHeight);
    if (m_hWnd) {
        SetItemHeight(-1, m_entryHeight);
        SetItemHeight(0, m_entryHeight);
    }
}

void CMixedMediaBox::MeasureItem(MEASUREITEMSTRUCT* measure)
{
    measure->itemHeight = m_entryHeight;
}

void CMixedMediaBox::Widen(const CString& text)
{
    CClientDC dc(this);
    CFont* const old = dc.SelectObject(GetFont());
    const int tab = text.Find(L'\t');
    const int first = dc.GetTextExtent(tab < 0 ? text : text.Left(tab)).cx;
    const int second = dc.GetTextExtent(text).cx - first;
    dc.SelectObject(old);
    m_firstColumn = std::max(m_firstColumn, first);
    m_secondColumn = std::max(m_secondColumn, second);
    SetDroppedListWidth();
}

void CMixedMediaBox::SetDroppedListWidth()
{
    const int scrollBar = IsScrollBarPresent() ? GetSystemMetrics(SM_CXVSCROLL) : 0;
    SetDroppedWidth(m_textHeight / 2 + m_firstColumn + m_secondColumn + m_tileWidth + 2 * kGap + scrollBar);
}

void CMixedMediaBox::OnSize(UINT type, int width, int height)
{
    CComboBox::OnSize(type, width, height);
    SetDroppedListWidth();
}

CMixedMediaBox::Widths CMixedMediaBox::GetWidths() const
{
    return {m_tileWidth, m_textHeight / 2 + m_firstColumn + kGap, m_secondColumn,
            kGap + (IsScrollBarPresent() ? GetSystemMetrics(SM_CXVSCROLL) : 0)};
}

bool CMixedMediaBox::IsScrollBarPresent() const
{
    return (GetStyle() & CBS_DISABLENOSCROLL) || IsScrollBarActive();
}

bool CMixedMediaBox::IsScrollBarActive() const
{
    CRect all, closed;
    GetDroppedControlRect(&all);
    GetWindowRect(&closed);
    return m_entryHeight > 0 && GetCount() > (all.Height() - closed.Height()) / m_entryHeight;
}

// --- Drawing -------------------------------------------------------------------------------------------------------

void CMixedMediaBox::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC& dc = *CDC::FromHandle(draw->hDC);
    const CRect item = draw->rcItem;
    const bool isDisabled = draw->itemState & ODS_DISABLED;
    const bool isSelected = draw->itemState & ODS_SELECTED;
    const COLORREF plain = GetSysColor(isDisabled ? COLOR_BTNFACE : COLOR_WINDOW);
    const Entry* entry = GetEntry(int(draw->itemID));
    if (!entry) {
        dc.FillSolidRect(item, plain);
        return;
    }

    CFont* const oldFont = dc.SelectObject(GetFont());
    const CRect texts(item.left + m_tileWidth + kGap, item.top, item.right, item.bottom);
    dc.FillSolidRect(item, plain);
    dc.FillSolidRect(texts, isSelected && !isDisabled ? GetSysColor(COLOR_HIGHLIGHT) : plain);
    dc.SetTextColor(GetSysColor(isDisabled ? COLOR_GRAYTEXT : isSelected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));

    const int tab = entry->text.Find(L'\t');
    const int top = item.top + (item.Height() - m_textHeight) / 2;
    dc.ExtTextOut(texts.left, top, ETO_CLIPPED, &texts, tab > 0 ? entry->text.Left(tab) : entry->text);
    if (tab > 0)
        dc.ExtTextOut(texts.left + m_firstColumn + m_textHeight / 2, top, ETO_CLIPPED, &texts,
                      entry->text.Mid(tab + 1));
    DrawTile(dc, item, entry->tile, isDisabled && !m_showsDisabledTiles);
    dc.SelectObject(oldFont);

    if (draw->itemState & ODS_FOCUS) {
        CRect focus = texts;
        focus.DeflateRect(1, 1);
        dc.DrawFocusRect(focus);
    }
}

void CMixedMediaBox::DrawTile(CDC& dc, const RECT& item, int tile, bool isGrey) const
{
    if (tile < 0 || tile >= GetTileCount())
        return;
    Image image = m_tiles[tile];
    if (isGrey)
        for (uint32_t& pixel : image.pixels)
            if (pixel)
                pixel = PixelOf(GetSysColor(COLOR_GRAYTEXT));
    const int top = item.top + std::max(0, (m_entryHeight - m_tileHeight) / 2);
    DrawImage(dc, {item.left, top, item.left + image.width, top + image.height}, image);
}
