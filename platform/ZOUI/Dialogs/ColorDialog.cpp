/*
 * Gets a colour from an answer given from outside or, failing that, from a window with a code
 * field, a palette and a check box for the automatic colour. Both ways hand their text to Take,
 * which refuses it or sets the result. Take also remembers colours that aren't in the palette, in
 * one list shared by all these dialogs.
 */
#include "ZOUI/Dialogs/ColorDialog.h"

#include "JAx/Message.h"
#include "MFC/App.h"
#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOUI/Dialogs/Resources.h"
#include "ZOUI/Resources.h"

#include <algorithm>
#include <cwchar>

static constexpr wchar_t kAutomatic[] = L"Automatic";

// Greys and pure colours, then lighter and darker ones.
static constexpr int kColumns = 8;
// A COLORREF has red in its lowest byte, so 0x0000FF is red and 0xFF0000 is blue.
static constexpr COLORREF kPalette[] = {
    0x000000, 0x404040, 0x606060, 0x808080, 0xA0A0A0, 0xC0C0C0, 0xE0E0E0, 0xFFFFFF, //
    0x0000FF, 0x0080FF, 0x00FFFF, 0x00FF00, 0xFFFF00, 0xFF0000, 0xFF0080, 0xFF00FF, //
    0x000080, 0x004080, 0x008080, 0x008000, 0x808000, 0x800000, 0x800040, 0x800080,
};

BEGIN_MESSAGE_MAP(ZOxColorDialog, CDialog)
ON_WM_PAINT()
ON_WM_LBUTTONDOWN()
END_MESSAGE_MAP()

static std::vector<COLORREF>& CustomColors()
{
    static std::vector<COLORREF> colors;
    return colors;
}

static void SaveCustomColor(COLORREF color)
{
    constexpr size_t kMost = 16;
    std::vector<COLORREF>& colors = CustomColors();
    if (std::ranges::find(kPalette, color) != std::end(kPalette))
        return;
    // A colour chosen again moves to the end, so the front holds the one whose last choice is the
    // oldest, and that one goes when a seventeenth arrives.
    std::erase(colors, color);
    colors.push_back(color);
    if (colors.size() > kMost)
        colors.erase(colors.begin());
}

const std::vector<COLORREF>& ZOxColorDialog::GetSavedCustomColors()
{
    return CustomColors();
}

ZOxColorDialog::ZOxColorDialog(COLORREF initial, CWnd* parent, int options, int setting)
    : CDialog(IDD_COLOR, parent), m_color(initial), m_offersAutomatic(options & OffersAutomatic),
      m_isAutomatic(setting == IsAutomatic)
{
}

std::wstring ZOxColorDialog::GetCode(COLORREF color)
{
    // 0x0080FF has the bytes FF, 80 and 00 from the lowest up, which gives "#FF8000".
    return FormatText(L"#%02X%02X%02X", {color & 0xFF, color >> 8 & 0xFF, color >> 16 & 0xFF});
}

std::optional<COLORREF> ZOxColorDialog::ReadCode(const std::wstring& code)
{
    unsigned red = 0, green = 0, blue = 0;
    // All three parts must be read: "#FF80" yields only two and is refused.
    if (std::swscanf(code.c_str(), L"#%2x%2x%2x", &red, &green, &blue) != 3)
        return std::nullopt;
    return RGB(red, green, blue);
}

bool ZOxColorDialog::Take(const std::wstring& answer)
{
    // Where the automatic colour isn't offered the word is refused, as ReadCode finds no colour in
    // it.
    const bool isAutomatic = m_offersAutomatic && answer == kAutomatic;
    const std::optional<COLORREF> color = ReadCode(answer);
    if (!isAutomatic && !color)
        return false;
    // For the automatic colour m_color stays as it was, and nothing is remembered.
    if (!isAutomatic) {
        m_color = *color;
        SaveCustomColor(m_color);
    }
    m_isAutomatic = isAutomatic;
    return true;
}

intptr_t ZOxColorDialog::DoModal()
{
    // An answer that Take refuses brings the question again; when there is no answer the loop ends
    // and the window opens.
    while (const auto answer =
               TakeAnswer({QuestionKind::Color, {}, m_isAutomatic ? kAutomatic : GetCode(m_color), {}, {}})) {
        if (*answer == L"Cancel")
            return IDCANCEL;
        if (Take(*answer))
            return IDOK;
    }
    return CDialog::DoModal();
}

BOOL ZOxColorDialog::OnInitDialog()
{
    CDialog::OnInitDialog();
    SetDlgItemText(IDC_COLOR_CODE, GetCode(m_color));
    CheckDlgButton(IDC_COLOR_AUTOMATIC, m_isAutomatic);
    GetDlgItem(IDC_COLOR_AUTOMATIC)->ShowWindow(m_offersAutomatic ? SW_SHOW : SW_HIDE);
    return TRUE;
}

void ZOxColorDialog::OnOK()
{
    CString code;
    GetDlgItemText(IDC_COLOR_CODE, code);
    // The check box wins over whatever the code field holds.
    if (Take(IsDlgButtonChecked(IDC_COLOR_AUTOMATIC) ? kAutomatic : code))
        return EndDialog(IDOK);
    AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_COLOR_WRONG));
    GotoDlgCtrl(GetDlgItem(IDC_COLOR_CODE));
}

// --- The palette ---------------------------------------------------------------------------------------------------

CRect ZOxColorDialog::GetSwatch(int index) const
{
    // 24 colours in 8 columns make 3 rows.
    constexpr int kRows = std::size(kPalette) / kColumns;
    CRect palette;
    GetDlgItem(IDC_COLOR_PALETTE)->GetWindowRect(palette);
    ScreenToClient(palette);
    const CSize size(palette.Width() / kColumns, palette.Height() / kRows);
    // Index 10, for example, lies in column 2 of row 1, both counted from 0.
    CRect swatch(palette.TopLeft() + CSize(index % kColumns * size.cx, index / kColumns * size.cy), size);
    // Leaves four pixels between neighbours, where a click chooses nothing.
    swatch.DeflateRect(2, 2);
    return swatch;
}

void ZOxColorDialog::OnPaint()
{
    // The swatches come after the base class's painting, through a DC that isn't clipped to the
    // update region.
    CDialog::OnPaint();
    CClientDC dc(this);
    CBrush frame(GetSysColor(COLOR_3DSHADOW));
    for (int i = 0; i < static_cast<int>(std::size(kPalette)); ++i) {
        dc.FillSolidRect(GetSwatch(i), kPalette[i]);
        dc.FrameRect(GetSwatch(i), &frame);
    }
}

void ZOxColorDialog::OnLButtonDown(UINT, CPoint point)
{
    for (int i = 0; i < static_cast<int>(std::size(kPalette)); ++i)
        if (GetSwatch(i).PtInRect(point)) {
            m_color = kPalette[i];
            SetDlgItemText(IDC_COLOR_CODE, GetCode(m_color));
            // Otherwise OnOK would take the automatic colour instead of the one just clicked.
            CheckDlgButton(IDC_COLOR_AUTOMATIC, FALSE);
        }
}
