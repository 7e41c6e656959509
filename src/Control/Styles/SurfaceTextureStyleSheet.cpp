/*
 * Edits a surface texture style on two pages: the main one, and one that picks between two symbols
 * for the majority. InitPages of the sheet hands the style's data to both, and Store gathers the
 * values again for saving or comparing. On the main page m_standard decides which picture and
 * which controls ShowStandard shows. Lays and categories are bit masks, shown and read back
 * through check lists in which the position is the bit.
 */
#include "Control/Styles/SurfaceTextureStyleSheet.h"

#include "Control/Styles/SurfaceTexture/Resources.h"
#include "Control/Styles/Symbols/Resources.h"
#include "JAx/Message.h"
#include "Util/DialogUtil.h"
#include "ZOUI/UIUtil.h"

namespace {
using Standard = ZExSurfaceTextureStyle::DraftingStandard;

// ShowStandard shows the categories and the all-around toggle for this standard alone. The number
// has to match the 13 in kStandards.
constexpr Standard kStandardWithCategories = Standard(13);

struct StandardEntry
{
    uint32_t caption;
    // The list keeps this as item data. It is not the place in the list: 8 stands at index 2.
    int value;
    UINT picture;
};

// In the order of the list.
constexpr StandardEntry kStandards[] = {
    {MSG_TEXTURE_ANSI, 1, IDB_TEXTURE_OPEN},         {MSG_TEXTURE_ISO, 2, IDB_TEXTURE_OPEN},
    {MSG_TEXTURE_ISO_2002, 8, IDB_TEXTURE_LINED},    {MSG_TEXTURE_DIN, 3, IDB_TEXTURE_OPEN},
    {MSG_TEXTURE_DIN_2002, 9, IDB_TEXTURE_LINED},    {MSG_TEXTURE_BSI, 4, IDB_TEXTURE_OPEN},
    {MSG_TEXTURE_BSI_2002, 10, IDB_TEXTURE_LINED},   {MSG_TEXTURE_GOST, 7, IDB_TEXTURE_LINED},
    {MSG_TEXTURE_GB, 5, IDB_TEXTURE_OPEN},           {MSG_TEXTURE_GB_2006, 11, IDB_TEXTURE_LINED},
    {MSG_TEXTURE_ISO_21920, 13, IDB_TEXTURE_CLOSED}, {MSG_TEXTURE_JIS, 6, IDB_TEXTURE_OPEN},
    {MSG_TEXTURE_JIS_2003, 12, IDB_TEXTURE_LINED},
};

struct TextureEntry
{
    UINT picture;
    uint32_t caption;
};

// Each stands for a bit of its mask.
constexpr TextureEntry kLays[] = {
    {IDB_LAY_PARALLEL, MSG_LAY_PARALLEL},       {IDB_LAY_PERPENDICULAR, MSG_LAY_PERPENDICULAR},
    {IDB_LAY_CROSSED, MSG_LAY_CROSSED},         {IDB_LAY_MULTIDIRECTIONAL, MSG_LAY_MULTIDIRECTIONAL},
    {IDB_LAY_CIRCULAR, MSG_LAY_CIRCULAR},       {IDB_LAY_RADIAL, MSG_LAY_RADIAL},
    {IDB_LAY_PARTICULATE, MSG_LAY_PARTICULATE},
};
// Profile has the value 1, section length 2, tolerance 4 and orientation 8. An entry put in
// between would shift those after it and change what stored masks mean.
constexpr TextureEntry kCategories[] = {
    {IDB_TEXTURE_PROFILE, MSG_TEXTURE_PROFILE},
    {IDB_TEXTURE_SECTION_LENGTH, MSG_TEXTURE_SECTION_LENGTH},
    {IDB_TEXTURE_TOLERANCE, MSG_TEXTURE_TOLERANCE},
    {IDB_TEXTURE_ORIENTATION, MSG_TEXTURE_ORIENTATION},
};

void Fill(QVxBitmapCheckBoxList& list, std::span<const TextureEntry> entries)
{
    list.SetCompactItems(true);
    list.ResetContent();
    // The seven lays get 1, 2, 4 and so on up to 64. ShowMask and GetMask go by position instead,
    // so the items have to stay in the order of the table.
    for (size_t i = 0; i < entries.size(); ++i)
        list.AddItem(1u << i, entries[i].picture, entries[i].caption, true);
}

void ShowMask(QVxBitmapCheckBoxList& list, uint32_t mask)
{
    // A mask of 5 checks items 0 and 2 and clears the others. A bit beyond the last item has no
    // box, so GetMask can't give it back.
    for (int i = 0; i < list.GetCount(); ++i)
        list.SetCheck(i, (mask >> i & 1) != 0);
}

uint32_t GetMask(const QVxBitmapCheckBoxList& list)
{
    uint32_t mask = 0;
    for (int i = 0; i < list.GetCount(); ++i)
        mask |= (list.GetCheck(i) ? 1u : 0u) << i;
    return mask;
}
} // namespace

// --- The main page ---------------------------------------------------------------------------------------------------

QVxSurfaceTextureStylePage::QVxSurfaceTextureStylePage()
    : QVxSubStylePage(IDD_SURFACE_TEXTURE_STYLE, IDC_STYLE_COMMENTS,
                      {{IDC_SYMBOL_TEXT_STYLE, IDC_SYMBOL_GO_TO_TEXT_STYLE, KUxStylesManager::c_TextStyleCollection,
                        MSG_GO_TO_TEXT_STYLE},
                       {IDC_SYMBOL_LEADER_STYLE, IDC_SYMBOL_GO_TO_LEADER_STYLE,
                        ZExLeaderStyle::GetInternalStylesCollectionNameStatic(), MSG_GO_TO_LEADER_STYLE}})
{
}

void QVxSurfaceTextureStylePage::DoDataExchange(CDataExchange* exchange)
{
    QVxSubStylePage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_TEXTURE_SYMBOL, m_symbol);
    DDX_Control(exchange, IDC_TEXTURE_ALL_AROUND, m_allAround);
    DDX_Control(exchange, IDC_TEXTURE_LAYS, m_lays);
    DDX_Control(exchange, IDC_TEXTURE_CATEGORIES, m_categories);
    DDX_Control(exchange, IDC_TEXTURE_STANDARD, m_standards);
    DDX_Control(exchange, IDC_TEXTURE_PICTURE, m_picture);
}

BOOL QVxSurfaceTextureStylePage::OnInitDialog()
{
    // The base class sets the flag only for its own OnInitDialog. The lists below are filled after
    // that has returned, so it is needed here too.
    const JAxScopedFlag showing(m_isShowing);
    const BOOL result = QVxSubStylePage::OnInitDialog();
    GetToolTipCtrl().AddTool(&m_symbol, JAxUtil::LoadJAxMessage(MSG_TEXTURE_SYMBOL));
    GetToolTipCtrl().AddTool(&m_allAround, JAxUtil::LoadJAxMessage(MSG_TEXTURE_ALL_AROUND));
    GetToolTipCtrl().AddTool(&m_picture, JAxUtil::LoadJAxMessage(MSG_TEXTURE_PICTURE));
    Fill(m_lays, kLays);
    Fill(m_categories, kCategories);
    for (const StandardEntry& standard : kStandards)
        QVxDialogUtil::AddStringWithData(m_standards, JAxUtil::LoadJAxMessage(standard.caption), standard.value);
    ShowToggles();
    ShowStandard();
    return result;
}

bool QVxSurfaceTextureStylePage::Show(const ZExSurfaceTextureStyleData& data)
{
    const JAxScopedFlag showing(m_isShowing);
    m_symbol.SetCheck(data.symbol == ZExSurfaceTextureStyleData::BySymbol);
    m_allAround.SetCheck(data.isAllAround);
    ShowToggles();
    ShowMask(m_lays, data.lays);
    ShowMask(m_categories, data.categories);
    m_standard = data.standard;
    const auto* const found = std::ranges::find(kStandards, int(m_standard), &StandardEntry::value);
    // Value 9 is at index 4 of the table and selects item 4, so the list must not be sorted
    // otherwise. An unknown standard selects the first item, but m_standard keeps it, and Store
    // writes it back until the user picks another.
    m_standards.SetCurSel(found == std::end(kStandards) ? 0 : int(found - kStandards));
    ShowStandard();
    // Both calls stand before the && so that the leader box is filled even when the text style is
    // missing. If either fails, the sheet marks the page dirty, since a box then shows something
    // other than the style holds.
    const bool hasText = ShowStyle(0, data.textStyle), hasLeader = ShowStyle(1, data.leaderStyle);
    return hasText && hasLeader;
}

void QVxSurfaceTextureStylePage::Store(ZExSurfaceTextureStyleData& data) const
{
    data.symbol = m_symbol.GetCheck() ? ZExSurfaceTextureStyleData::BySymbol : ZExSurfaceTextureStyleData::AnyProcess;
    data.isAllAround = m_allAround.GetCheck() != 0;
    data.lays = GetMask(m_lays);
    data.categories = GetMask(m_categories);
    data.standard = m_standard;
    TakeStyle(0, data.textStyle);
    TakeStyle(1, data.leaderStyle);
}

void QVxSurfaceTextureStylePage::ShowToggles()
{
    m_symbol.SetBitmap(m_symbol.GetCheck() ? IDB_TEXTURE_SYMBOL_DOWN : IDB_TEXTURE_SYMBOL_UP,
                       QojBitmapStatic::kTransparentColorMagenta);
    m_allAround.SetBitmap(m_allAround.GetCheck() ? IDB_TEXTURE_ALL_AROUND_DOWN : IDB_TEXTURE_ALL_AROUND_UP,
                          QojBitmapStatic::kTransparentColorMagenta);
}

void QVxSurfaceTextureStylePage::ShowStandard()
{
    const auto* const found = std::ranges::find(kStandards, int(m_standard), &StandardEntry::value);
    m_picture.ShowWindow(found == std::end(kStandards) ? SW_HIDE : SW_SHOW);
    if (found != std::end(kStandards))
        m_picture.SetBitmap(found->picture);
    const int show = m_standard == kStandardWithCategories ? SW_SHOW : SW_HIDE;
    // Hiding clears nothing: the checks and the toggle keep their state, and Store still writes
    // them.
    for (CWnd* const each : {GetDlgItem(IDC_TEXTURE_CATEGORIES_LABEL), static_cast<CWnd*>(&m_categories),
                             static_cast<CWnd*>(&m_allAround)})
        each->ShowWindow(show);
}

bool QVxSurfaceTextureStylePage::IsEdit(UINT id, UINT notification) const
{
    // The check lists are absent because OnCommand handles their notification before the base
    // class can ask here.
    return (notification == BN_CLICKED && (id == IDC_TEXTURE_SYMBOL || id == IDC_TEXTURE_ALL_AROUND)) ||
           (notification == CBN_SELCHANGE && id == IDC_TEXTURE_STANDARD);
}

BOOL QVxSurfaceTextureStylePage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam), notification = HIWORD(wParam);
    // An id other than that of the lays is taken for the categories. While a style is being shown,
    // the notification goes on to the base class and marks nothing as edited.
    if (notification == CLBN_CHKCHANGE && !m_isShowing) {
        // The last one can't be taken away.
        QVxBitmapCheckBoxList& list = id == IDC_TEXTURE_LAYS ? m_lays : m_categories;
        if (!list.ForceSelect())
            SetIsDirty(true);
        return TRUE;
    }
    const BOOL result = QVxSubStylePage::OnCommand(wParam, lParam);
    if (!m_isShowing && notification == BN_CLICKED)
        ShowToggles();
    if (!m_isShowing && id == IDC_TEXTURE_STANDARD && notification == CBN_SELCHANGE && m_standards.GetCurSel() >= 0) {
        m_standard = Standard(QVxDialogUtil::GetCurSelData(m_standards));
        ShowStandard();
    }
    return result;
}

// --- The symbol for all other surfaces -------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxSurfaceTextureStyleMajorityPage, QVxStylesPropertyPage)
ON_BN_CLICKED(IDC_TEXTURE_MAJORITY_BASIC, OnMajority)
ON_BN_CLICKED(IDC_TEXTURE_MAJORITY_OTHERS, OnMajority)
END_MESSAGE_MAP()

QVxSurfaceTextureStyleMajorityPage::QVxSurfaceTextureStyleMajorityPage()
    : QVxStylesPropertyPage(IDD_SURFACE_TEXTURE_MAJORITY)
{
}

void QVxSurfaceTextureStyleMajorityPage::DoDataExchange(CDataExchange* exchange)
{
    QVxStylesPropertyPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_TEXTURE_MAJORITY_PICTURE, m_picture);
}

BOOL QVxSurfaceTextureStyleMajorityPage::OnInitDialog()
{
    const BOOL result = QVxStylesPropertyPage::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    ShowMajority();
    return result;
}

void QVxSurfaceTextureStyleMajorityPage::Show(int majority)
{
    m_majority = majority != 0;
    // Until the page has a window the value waits in m_majority, and OnInitDialog shows it later.
    if (m_hWnd)
        ShowMajority();
}

void QVxSurfaceTextureStyleMajorityPage::ShowMajority()
{
    // This unchecks the buttons with ids from the first to the last, so no other button may have
    // an id between the two.
    CheckRadioButton(IDC_TEXTURE_MAJORITY_BASIC, IDC_TEXTURE_MAJORITY_OTHERS,
                     m_majority ? IDC_TEXTURE_MAJORITY_OTHERS : IDC_TEXTURE_MAJORITY_BASIC);
    m_picture.SetBitmap(m_majority ? IDB_TEXTURE_MAJORITY_OTHERS : IDB_TEXTURE_MAJORITY_BASIC);
}

void QVxSurfaceTextureStyleMajorityPage::OnMajority()
{
    const int majority = IsDlgButtonChecked(IDC_TEXTURE_MAJORITY_OTHERS) != 0;
    // A click on the button that is already checked arrives here too, and is no edit.
    if (majority == m_majority)
        return;
    m_majority = majority;
    ShowMajority();
    SetIsDirty(true);
}

// --- The sheet -------------------------------------------------------------------------------------------------------

QVxSurfaceTextureStyleSheet::QVxSurfaceTextureStyleSheet()
{
    AddPage(&m_majorityPage);
}

BOOL QVxSurfaceTextureStyleSheet::OnInitDialog()
{
    const BOOL result = QVxSubStyleSheet::OnInitDialog();
    // The base class comes here through InitWithoutTabs, which hides the tabs. This sheet has two
    // pages and needs them to reach the second.
    GetTabControl()->ShowWindow(SW_SHOW);
    return result;
}

void QVxSurfaceTextureStyleSheet::InitPages()
{
    QVxSubStyleSheet::InitPages();
    // The base class skips the main page while it has no window. The majority page can take its
    // value at any time.
    if (const TQuRef<ZExSurfaceTextureStyle> style = TQuRefCast<ZExSurfaceTextureStyle>(m_style))
        m_majorityPage.Show(style->GetData().majority);
}

void QVxSurfaceTextureStyleSheet::Store(ZExSurfaceTextureStyleData& data)
{
    // The data comes in with the style's present values, and IsWorthSaving compares the result
    // with them. A field that no page writes here would neither be saved nor count as a change.
    QVxSubStyleSheet::Store(data);
    data.majority = m_majorityPage.GetMajority();
}
