/*
 * Fills a combo box with the font faces that the system reports and draws each with a picture of
 * its kind. FillFontFaceList hands the fonts to AddFont, which makes one item for each face and
 * stores the address of an Entry as the item's data. DrawItem and GetItemLogFont read the entry
 * through that address, and DeleteItem drops it. Entries must therefore not move, which std::list
 * grants when others are added.
 */
#include "Control/Picker/FontFaceCombo.h"

#include "Control/Picker/Resources.h"
#include "MFC/DC.h"
#include "Pravik/CommonUIUtil.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

namespace {
enum : uint8_t
{
    SHIFTJIS_CHARSET = 128,
    GB2312_CHARSET = 134,
    CHINESEBIG5_CHARSET = 136,
};
}

QVxFontFaceCombo::QVxFontFaceCombo(int fontTypes) : m_types(static_cast<DWORD>(fontTypes))
{
    m_scalable.LoadBitmap(IDB_SCALABLE_FONT);
    m_printer.LoadBitmap(IDB_PRINTER_FONT);
}

void QVxFontFaceCombo::FillFontFaceList(const CString& selected)
{
    ResetContent();
    CClientDC screen(nullptr);
    LOGFONTW all{};
    all.lfCharSet = DEFAULT_CHARSET;
    EnumFontFamiliesExW(screen.m_hDC, all, [this](const LOGFONTW& font, const TEXTMETRICW&, DWORD type) {
        // One bit in common with the wanted types is enough.
        if (!m_types || type & m_types)
            AddFont(font, type);
        return 1;
    });
    // A face that isn't listed gives -1, which becomes the first item. Selecting that fails in an
    // empty box, which is then disabled.
    const int index = FindStringExact(-1, selected);
    if (SetCurSel(std::max(index, 0)) == CB_ERR)
        EnableWindow(FALSE);
}

// A face is reported once for each character set. Those of East Asia know the others, too.
void QVxFontFaceCombo::AddFont(const LOGFONTW& font, DWORD type)
{
    const CString face = GetFaceName(font);
    int index = FindStringExact(-1, face);
    const bool isWide =
        font.lfCharSet == SHIFTJIS_CHARSET || font.lfCharSet == GB2312_CHARSET || font.lfCharSet == CHINESEBIG5_CHARSET;
    // Further character sets of a listed face are passed over, except these three: a face first
    // reported with a Western set takes the Shift-JIS font once that comes.
    if (index != CB_ERR && !isWide)
        return;
    if (index == CB_ERR)
        index = AddString(face);
    if (index == CB_ERR)
        return;
    m_entries.push_back({type, font});
    SetItemData(index, reinterpret_cast<uintptr_t>(&m_entries.back()));
}

bool QVxFontFaceCombo::SelectFontFace(const CString& face, bool fallsBack)
{
    int index = FindStringExact(-1, face);
    const bool isFound = index != CB_ERR;
    if (!isFound && fallsBack)
        index = FindStringExact(-1, KAxUtil::GetPreferences()->GetDisplayPreferences()->GetApplicationFont());
    // Without a match this is -1, which clears the choice. The result speaks of the face asked
    // for, even when the fallback was selected.
    SetCurSel(index);
    return isFound;
}

const LOGFONTW& QVxFontFaceCombo::GetItemLogFont(int index) const
{
    if (index == -1)
        index = GetCurSel();
    // Nothing is selected, so the text of the box is looked up; the first item serves for an
    // unknown name.
    if (index == CB_ERR) {
        CString text;
        GetWindowText(text);
        index = std::max(FindStringExact(-1, text), 0);
    }
    static const LOGFONTW kNone{};
    // An empty box gives the zeroed font. Otherwise the reference points into the entry and lasts
    // no longer than that.
    const auto* entry = index < GetCount() ? reinterpret_cast<const Entry*>(GetItemData(index)) : nullptr;
    return entry ? entry->font : kNone;
}

void QVxFontFaceCombo::DrawItem(DRAWITEMSTRUCT* draw)
{
    if (draw->itemID == UINT(-1))
        return;
    constexpr int kUnit = 2, kGlyphWidth = 20, kGlyphHeight = 12;
    CDC& dc = *CDC::FromHandle(draw->hDC);
    const CRect rect = draw->rcItem;
    const bool isSelected = draw->itemState & ODS_SELECTED;
    dc.FillSolidRect(rect, GetSysColor(isSelected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    const COLORREF before = dc.SetTextColor(GetSysColor(isSelected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    CString face;
    GetLBText(int(draw->itemID), face);
    dc.SetBkMode(TRANSPARENT);
    // The text starts (2 + 10) * 2 = 24 pixels in, clear of the picture, which covers 2 to 22.
    dc.TextOut(rect.left + (kUnit + 10) * 2, (rect.top + rect.bottom - dc.GetTextExtent(face).cy) / 2, face);
    dc.SetTextColor(before);

    const auto* entry = reinterpret_cast<const Entry*>(draw->itemData);
    // Scalable is tested first, so a printer's font that is also TrueType gets that picture.
    const CBitmap* glyph = !entry                            ? nullptr
                           : entry->type & TRUETYPE_FONTTYPE ? &m_scalable
                           : entry->type & DEVICE_FONTTYPE   ? &m_printer
                                                             : nullptr;
    if (glyph) {
        const int top = rect.top + (rect.Height() - kGlyphHeight) / 2;
        CommonUIUtil::DrawTransparentBitmap(
            &dc, CRect(rect.left + kUnit, top, rect.left + kUnit + kGlyphWidth, top + kGlyphHeight), *glyph,
            RGB(255, 0, 255));
    }
    if (draw->itemState & ODS_FOCUS)
        dc.DrawFocusRect(rect);
}

void QVxFontFaceCombo::DeleteItem(DELETEITEMSTRUCT* deleted)
{
    const auto* entry = reinterpret_cast<const Entry*>(deleted->itemData);
    m_entries.remove_if([entry](const Entry& each) { return &each == entry; });
}
