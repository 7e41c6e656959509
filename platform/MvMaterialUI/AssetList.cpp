/*
 * Keeps a report list in step with a vector of entries and paints a small picture of each one's
 * appearance beside its name. SetEntries swaps the whole content and carries the selection and the
 * scroll position over. A row, its index in m_entries and the index of its swatch are one and the
 * same number, so the three have to change together. Mouse moves, keys and the loss of the focus
 * go to the base class first and then to m_look, which gets a pointer into m_entries or null.
 */
#include "MvMaterialUI/AssetList.h"

#include "KU/TavrineUtil.h"
#include "MFC/Edit.h"
#include "MvMaterialUI/MaterialUIManager.h"
#include "VOData/TextureStyle.h"
#include "Windows/Drawing/Image.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"

#include <algorithm>
#include <cmath>

namespace Morvanta::MaterialUI {

namespace {
constexpr CSize kSwatch{32, 20};
constexpr int kDetailWidth = 100;
constexpr COLORREF kMask = RGB(255, 0, 254); // no appearance has it

// An instance wins over a definition, from which an instance is made just for the drawing. What is
// no appearance itself is taken for a material, and the appearance is extracted from it.
KUxTavrineAssetPtr GetAppearanceOf(const MaterialInfo& material)
{
    const KUxTavrineAssetPtr asset = material.instance     ? material.instance
                                     : material.definition ? material.definition->MakeInstance()
                                                           : nullptr;
    return MaterialUIManager::IsAppearanceAsset(asset) ? asset : MaterialUIManager::ExtractAppearanceAsset(asset);
}

// Its picture, or else its colour, in a frame. Nothing when it has no appearance.
Image DrawSwatch(const MaterialInfo& material)
{
    // Whatever is not painted over keeps the mask colour and comes out transparent. The surface is
    // 29 by 18 and starts at (1, 1), which leaves one column free on the left, two on the right,
    // and one row above and below.
    Image swatch(kSwatch.cx, kSwatch.cy, PixelOf(kMask));
    const KUxTavrineAssetPtr appearance = GetAppearanceOf(material);
    if (!appearance)
        return swatch;
    const JOxColor color = KUxTavrineUtil::GetAppearanceColor(appearance);
    const auto channel = [](float value) { return int(std::lround(std::clamp(value, 0.f, 1.f) * 255)); };
    const uint32_t plain = PixelOf(RGB(channel(color.red), channel(color.green), channel(color.blue)));
    Image surface(kSwatch.cx - 3, kSwatch.cy - 2, plain);
    // Only the first texture counts. If its picture can't be had, the plain colour stays.
    const std::vector<KUxTavrineAssetPtr> textures = KUxTavrineTextureUtil::GetTextures(appearance);
    if (!textures.empty())
        if (const Image picture = VOxTexture(0, KUxTavrineTextureUtil::GetFile(textures.front())).GetImage();
            !picture.IsEmpty())
            surface = ScaleImage(picture, surface.width, surface.height);

    for (int y = 0; y < surface.height; ++y)
        for (int x = 0; x < surface.width; ++x) {
            const bool isFrame = x == 0 || y == 0 || x == surface.width - 1 || y == surface.height - 1;
            swatch.At(x + 1, y + 1) = isFrame ? PixelOf(GetSysColor(COLOR_3DSHADOW)) : surface.At(x, y);
        }
    return swatch;
}

// Nothing here keeps names unique, so the name alone would not tell two entries apart.
bool IsSame(const AssetList::Entry& one, const AssetList::Entry& other)
{
    return one.name == other.name && one.material.instance == other.material.instance &&
           one.material.definition == other.material.definition;
}
} // namespace

BEGIN_MESSAGE_MAP(AssetList, CListCtrl)
ON_WM_SIZE()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_KEYDOWN()
ON_WM_KILLFOCUS()
END_MESSAGE_MAP()

BOOL AssetList::Create(CWnd* parent, UINT id)
{
    constexpr DWORD kStyle = WS_CHILD | WS_VISIBLE | WS_BORDER | WS_TABSTOP | LVS_REPORT | LVS_NOCOLUMNHEADER |
                             LVS_SINGLESEL | LVS_SHOWSELALWAYS;
    if (!CListCtrl::Create(kStyle, {}, parent, id))
        return FALSE;
    SetExtendedStyle(LVS_EX_FULLROWSELECT);
    InsertColumn(0, {}, LVCFMT_LEFT, 100);
    return TRUE;
}

void AssetList::SetEntries(std::vector<Entry> entries)
{
    // The same entries again: the rows, the selection and the scroll position are left alone.
    if (std::ranges::equal(entries, m_entries, IsSame))
        return;
    // Taken before m_entries is replaced, as the row is an index into the old entries. -1 means
    // that none was selected.
    const int selected = GetSelectedRow();
    const Entry before = selected >= 0 ? m_entries[selected] : Entry();
    const int top = GetTopIndex();
    m_entries = std::move(entries);
    SetRedraw(FALSE);
    DeleteAllItems();
    DrawSwatches();
    const bool hasDetails = HasDetails();
    if (hasDetails && GetHeaderCtrl()->GetItemCount() == 1)
        InsertColumn(1, {}, LVCFMT_RIGHT, kDetailWidth);
    else if (!hasDetails && GetHeaderCtrl()->GetItemCount() > 1)
        DeleteColumn(1);
    for (size_t i = 0; i < m_entries.size(); ++i) {
        const int row = InsertItem(int(i), m_entries[i].name.c_str(), int(i));
        if (hasDetails)
            SetItemText(row, 1, m_entries[i].detail);
    }
    ArrangeColumns();
    // EnsureVisible scrolls no further than it must. From the end of the list it has to scroll up,
    // so the old top row lands at the top again: with 100 rows, 10 in view and top 40, the list
    // goes to 90 and then back to 40. Without the first step row 40 would end up at the bottom.
    EnsureVisible(GetItemCount() - 1, FALSE);
    EnsureVisible(std::min(top, GetItemCount() - 1), FALSE);
    // The very same entry is preferred; failing that, the first one of the same name, as when the
    // asset behind it has been replaced.
    if (const auto same = std::ranges::find_if(m_entries, [&](const Entry& each) { return IsSame(each, before); });
        same != m_entries.end())
        Select(int(same - m_entries.begin()));
    else
        Select(before.name);
    SetRedraw(TRUE);
    Invalidate();
}

void AssetList::DrawSwatches()
{
    if (!m_swatches.m_hImageList) {
        m_swatches.Create(kSwatch.cx, kSwatch.cy, ILC_COLOR24 | ILC_MASK, 0, 1);
        SetImageList(&m_swatches, LVSIL_SMALL);
    }
    while (m_swatches.GetImageCount() > 0)
        m_swatches.Remove(0);
    for (const Entry& entry : m_entries) {
        // The image list copies the pixels, so the bitmap may go at the end of each round.
        CBitmap bitmap;
        bitmap.Attach(CreateBitmapFromImage(DrawSwatch(entry.material)));
        m_swatches.Add(&bitmap, kMask);
    }
}

// A row of -1, as HitTest and GetNextItem return it for none, gives null. The pointer is good
// until SetEntries replaces the entries.
const MaterialInfo* AssetList::GetMaterial(int row) const
{
    return row >= 0 && row < int(m_entries.size()) ? &m_entries[row].material : nullptr;
}

void AssetList::Select(const std::wstring& name)
{
    const auto found = std::ranges::find(m_entries, name, &Entry::name);
    if (found != m_entries.end())
        Select(int(found - m_entries.begin()));
}

void AssetList::Select(int row)
{
    // The focus goes along with the selection, so that the arrow keys start from this row.
    SetItemState(row, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
    EnsureVisible(row, FALSE);
}

void AssetList::Rename(int row)
{
    ModifyStyle(0, LVS_EDITLABELS); // not for good: a second click on an entry shall not edit its name
    EditLabel(row);
    // EditLabel returns as soon as the edit control is open, so the style is gone again while the
    // user is still typing.
    ModifyStyle(LVS_EDITLABELS, 0);
}

// --- What the user looks at ------------------------------------------------------------------------------------------

void AssetList::OnSize(UINT type, int width, int height)
{
    CListCtrl::OnSize(type, width, height);
    ArrangeColumns();
}

bool AssetList::HasDetails() const
{
    return std::ranges::any_of(m_entries, [](const Entry& each) { return !each.detail.empty(); });
}

void AssetList::ArrangeColumns()
{
    for (int i = 0; i < 2; ++i) { // the first time a scroll bar may come or go
        CRect client;
        GetClientRect(client);
        // The names get what the details leave: of 260 pixels 160 with details, all 260 without. A
        // client area narrower than the details gives 0, not a negative width.
        SetColumnWidth(0, std::max(client.Width() - (HasDetails() ? kDetailWidth : 0), 0));
    }
}

void AssetList::OnMouseMove(UINT keys, CPoint point)
{
    CListCtrl::OnMouseMove(keys, point);
    TRACKMOUSEEVENT leave;
    leave.dwFlags = TME_LEAVE;
    leave.hwndTrack = m_hWnd;
    TrackMouseEvent(&leave);
    m_look(GetMaterial(HitTest(point)));
}

void AssetList::OnMouseLeave()
{
    m_look(nullptr);
}

void AssetList::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    const int before = GetSelectedRow();
    CListCtrl::OnKeyDown(key, repeat, flags);
    // The base class notifies the parent while it handles the key, and the window may be destroyed
    // by then. Keys that leave the selection where it was are not reported.
    if (m_hWnd && GetSelectedRow() != before)
        m_look(GetSelected());
}

void AssetList::OnKillFocus(CWnd* next)
{
    CListCtrl::OnKillFocus(next);
    m_look(nullptr);
}

// Enter means the entry, not a button of the window.
BOOL AssetList::PreTranslateMessage(MSG* message)
{
    if (message->hwnd == m_hWnd && message->message == WM_KEYDOWN && message->wParam == VK_RETURN) {
        // Sent straight to the list, which answers with NM_RETURN; the dialog would otherwise
        // press its default button. Enter in the edit control of a label has another hwnd and
        // passes by.
        SendMessage(WM_KEYDOWN, message->wParam, message->lParam);
        return TRUE;
    }
    return CListCtrl::PreTranslateMessage(message);
}

} // namespace Morvanta::MaterialUI
