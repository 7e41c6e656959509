/*
 * Shows what a series of sections gave and lets the user choose which of them are visible.
 * RefreshResults takes the infos from the stored constraint into m_sections, and row n of the list
 * stands for m_sections[n] from then on; UpdateRow and WriteValues turn one info into cells and
 * colours. The filter buttons and clicks on a cell change isShown in these infos, after which the
 * constraint is notified and the views are redrawn. The places of the columns are read from the
 * registry when the list is set up and written back when the page is destroyed.
 */
#include "Command/Analysis/CrossSection/ResultPage.h"

#include "Command/Analysis/AnalysisCmdState.h"
#include "Command/Analysis/CrossSection/CrossSectionDialog.h"
#include "Command/Analysis/CrossSection/Dialog/Resources.h"
#include "Control/Common/ApplicationFont.h"
#include "JAx/Message.h"
#include "JAx/PrefReg.h"
#include "JAx/Util.h"
#include "MFC/App.h"
#include "Scene/Special/Resources.h"
#include "Vy-Qoj/Geometry.h"
#include "WyKernel/QuantityText.h"
#include "WyKernel/UnitManager.h"
#include "WyKernel/UnitSystem.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/Frame/View.h"
#include "ky/Resources.h"

namespace {

// The values are the column numbers of the list and also the indices into kResultColumns, so both
// have to keep the same order. The saved column places rely on it as well.
enum EColumn : int
{
    Number,
    Shown,
    Above,
    Below,
    Area,
    FirstMoment,
    SecondMoment,
    Perimeter,
    CentroidX,
    CentroidY,
    CentroidZ,
    PolarMoment,
};
struct ResultColumn
{
    // Both are message numbers: the width, too, is loaded as a text, which AddColumns turns into a
    // number.
    uint32_t title, width;
    int power; // of the length unit in which its values are; 0: it has none
    int place; // until the user chooses another one; −1: it is hidden
};
constexpr ResultColumn kResultColumns[]{
    {MSG_SECTION_NUMBER, MSG_SECTION_NUMBER_WIDTH, 0, 0},
    {MSG_SECTION_SHOWN, MSG_SECTION_SHOWN_WIDTH, 0, 1},
    {MSG_SECTION_ABOVE, MSG_SECTION_ABOVE_WIDTH, 0, 2},
    {MSG_SECTION_BELOW, MSG_SECTION_BELOW_WIDTH, 0, 3},
    {MSG_SECTION_CUT_AREA, MSG_SECTION_AREA_WIDTH, 2, 4},
    {MSG_SECTION_FIRST_MOMENT, MSG_SECTION_FIRST_MOMENT_WIDTH, 4, 5},
    {MSG_SECTION_SECOND_MOMENT, MSG_SECTION_SECOND_MOMENT_WIDTH, 4, 6},
    {MSG_SECTION_PERIMETER, MSG_SECTION_PERIMETER_WIDTH, 1, -1},
    {MSG_SECTION_CENTROID_X, MSG_SECTION_CENTROID_X_WIDTH, 1, -1},
    {MSG_SECTION_CENTROID_Y, MSG_SECTION_CENTROID_Y_WIDTH, 1, -1},
    {MSG_SECTION_CENTROID_Z, MSG_SECTION_CENTROID_Z_WIDTH, 1, -1},
    {MSG_SECTION_POLAR_MOMENT, MSG_SECTION_POLAR_MOMENT_WIDTH, 4, -1},
};

// One more than the index of the picture in the bitmap, which CreateOver makes up for.
constexpr int kHiddenMark = 1, kShownMark = 2; // pictures of the list
// A COLORREF holds blue, green and red from the high byte to the low one: 0xFF0080 is RGB(128, 0,
// 255), 0xC080FF is RGB(255, 128, 192) and 0xC08000 is RGB(0, 128, 192).
constexpr COLORREF kBeyondBoth = 0xFF0080, kTooThick = 0xC080FF, kTooThin = 0xC08000;
constexpr COLORREF kInvalidText = RGB(255, 0, 0), kPlainRow = RGB(255, 255, 255);

std::wstring Text(uint32_t message)
{
    return JAx::LoadJAxMessage(message);
}

std::wstring GetColumnsKey()
{
    return JAxUtil::GetPreferencesPath() + L"\\Dialog";
}

// The name contains the template number of the page in hexadecimal, so saved places are no longer
// found if that number changes.
std::wstring GetColumnsValue()
{
    return FormatText(L"%x_Col", {UINT(IDD_SECTION_RESULTS)});
}

} // namespace

// --- The list --------------------------------------------------------------------------------------------------------

bool QVxATCSListCtrl::CreateOver(CWnd& page, UINT placeholderId)
{
    // The placeholder from the template only lends its rectangle and its place in the window
    // order. The list gets a number of its own, 0x8000 higher, so that the two can be told apart.
    // If it cannot be created, the placeholder stays visible.
    CWnd* const placeholder = page.GetDlgItem(int(placeholderId));
    if (!Create(page, placeholderId + 0x8000))
        return false;
    CRect rect;
    placeholder->GetWindowRect(&rect);
    // GetWindowRect answers in screen coordinates, but a child window is placed in those of its
    // parent.
    page.ScreenToClient(rect);
    placeholder->ShowWindow(SW_HIDE);
    ::SetWindowPos(Handle(), placeholder->m_hWnd, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE);

    CImageList marks;
    marks.Create(IDB_SECTION_MARKS, 16, 0, RGB(255, 255, 255));
    for (const int mark : {kHiddenMark, kShownMark}) {
        // kHiddenMark, 1, takes picture 0 and kShownMark, 2, takes picture 1. The extracted icon
        // belongs to the caller and is destroyed once the list has its image.
        const HICON icon = marks.ExtractIcon(mark - kHiddenMark);
        AddImage(mark, icon->image);
        DestroyIcon(icon);
    }
    SetHeaderFont(GetApplicationFontNameAndSize());
    SetIndicatorWidth(0);
    SetLevelWidth(0);
    EnableRowSelectHighLight(false);
    EnableColumnCustomizationMenu(true);
    SetColumnCustomFormName(Text(MSG_SECTION_COLUMNS_TITLE));
    return true;
}

void QVxATCSListCtrl::AddColumnWithFont(int column, const std::wstring& title, int width)
{
    // These three columns hold words or a mark; the others hold numbers.
    const bool isSortedByValue = column != Shown && column != Above && column != Below;
    AddColumn({.caption = title, .width = width, .isSortedByValue = isSortedByValue});
}

// --- The page --------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxATAnalysisResultPage, CrossSectionPage)
ON_NOTIFY(UDN_DELTAPOS, IDC_SECTION_ROW_SPIN, OnRowOffset)
ON_BN_CLICKED(IDC_SECTION_HIDE_ALL, OnHideAll)
ON_BN_CLICKED(IDC_SECTION_SHOW_ALL, OnShowAll)
ON_BN_CLICKED(IDC_SECTION_SHOW_BEYOND, OnShowBeyondLimits)
ON_BN_CLICKED(IDC_SECTION_COMPUTE, OnCompute)
ON_BN_CLICKED(IDC_SECTION_EXPORT, OnExport)
ON_BN_CLICKED(IDC_SECTION_COLUMNS, OnColumns)
ON_MESSAGE(VEQ_CELL_CLICK, OnCellClick)
END_MESSAGE_MAP()

QVxATAnalysisResultPage::QVxATAnalysisResultPage(QVxATCrossSectionDialog& dialog, QVxATCrossSectionData& data)
    : CrossSectionPage(IDD_SECTION_RESULTS, dialog, data)
{
}

QVxATAnalysisResultPage::~QVxATAnalysisResultPage()
{
    SaveColumnOrder();
}

BOOL QVxATAnalysisResultPage::OnInitDialog()
{
    CrossSectionPage::OnInitDialog();
    // The list has to exist before it gets columns, and the columns before RefreshResults writes
    // cells. The layout below needs its window handle too.
    m_list.CreateOver(*this, IDC_SECTION_LIST_PLACE);
    AddColumns();
    // Stays disabled until RefreshResults finds a section without results.
    GetDlgItem(IDC_SECTION_COMPUTE)->EnableWindow(FALSE);
    if (m_data.IsEdit())
        RefreshResults();

    m_layout.SetLayoutDefinition(m_list.Handle(), 0x2413);
    m_layout.SetLayoutDefinition(IDC_SECTION_ROW_SPIN, 0x1413);
    for (const int filter : {IDC_SECTION_SHOW_ALL, IDC_SECTION_HIDE_ALL, IDC_SECTION_SHOW_BEYOND})
        m_layout.SetLayoutDefinition(filter, 0x1414);
    for (const int button : {IDC_SECTION_COMPUTE, IDC_SECTION_EXPORT, IDC_SECTION_COLUMNS})
        m_layout.SetLayoutDefinition(button, 0x2424);
    return TRUE;
}

// --- Columns ---------------------------------------------------------------------------------------------------------

void QVxATAnalysisResultPage::AddColumns()
{
    const std::wstring unit = m_data.GetUnitManager()->System().Length().GetText();
    const std::vector<int> places = LoadColumnOrder();
    for (int column = 0; column < int(std::size(kResultColumns)); ++column) {
        const auto& [title, width, power, place] = kResultColumns[column];
        std::wstring caption = Text(title);
        // With millimetres, a power of 2 adds " (mm^2)" and a power of 1 adds " (mm)". Columns
        // without a unit keep the bare title.
        if (power)
            caption += L" (" + unit + (power > 1 ? L"^" + std::to_wstring(power) : L"") + L")";
        m_list.AddColumnWithFont(column, caption, std::stoi(Text(width)));
        // If fewer places were saved than there are columns, the remaining columns take their
        // default places.
        m_list.SetColumnVisibleIndex(column, size_t(column) < places.size() ? places[column] : place);
    }
}

// The n-th number is the place of the n-th column, with a negative one for a hidden column:
// "1,0,-1" swaps the first two and hides the third. Empty pieces are skipped, which moves later
// numbers up, and a piece that is no number counts as −1. If nothing could be read, the result is
// empty.
std::vector<int> QVxATAnalysisResultPage::LoadColumnOrder() const
{
    HKEY key = nullptr;
    std::wstring text;
    if (JAxPref_Reg::OpenKey(HKEY_CURRENT_USER, GetColumnsKey(), key).IsOk()) {
        JAxPref_Reg::Read(key, GetColumnsValue(), text);
        JAxPref_Reg::CloseKey(key);
    }
    std::vector<int> places;
    std::wistringstream pieces(text);
    for (std::wstring piece; std::getline(pieces, piece, L',');)
        if (int place = -1; !piece.empty()) {
            std::swscanf(piece.c_str(), L"%d", &place);
            places.push_back(place);
        }
    // Places that would hide all columns are discarded, so that AddColumns falls back to its
    // defaults instead of leaving a blank list.
    return std::ranges::any_of(places, [](int place) { return place >= 0; }) ? places : std::vector<int>();
}

void QVxATAnalysisResultPage::SaveColumnOrder() const
{
    std::wstring text;
    for (int column = 0; column < m_list.GetColumnCount(); ++column)
        text += (column ? L"," : L"") + std::to_wstring(m_list.GetColumnVisibleIndex(column));
    HKEY key = nullptr;
    // A list without columns must not replace the places saved before.
    if (text.empty() || JAxPref_Reg::CreateKey(HKEY_CURRENT_USER, GetColumnsKey(), key).IsError())
        return;
    JAxPref_Reg::Write(key, GetColumnsValue(), text);
    JAxPref_Reg::CloseKey(key);
}

void QVxATAnalysisResultPage::OnColumns()
{
    m_list.CreateColumnCustomization();
}

// --- Rows ------------------------------------------------------------------------------------------------------------

void QVxATAnalysisResultPage::RefreshLater()
{
    // Several calls before the worker runs lead to one refresh, because the exchange returns true
    // from the second on. Until RefreshResults has found a constraint, the call does nothing and
    // leaves the flag alone.
    if (!m_constraint || std::exchange(m_isRefreshedLater, true))
        return;
    JAxAsyncProvider::StartAsyncWorker(
        [this] {
            // Cleared before the refresh, so that a change during it can ask for another one.
            m_isRefreshedLater = false;
            RefreshResults();
        },
        {this});
}

// Applies only to a stored series that is being edited, and only once the page has a window. The
// constraint is looked up by name each time; if it is not found, the old rows stay and computing
// is disabled.
void QVxATAnalysisResultPage::RefreshResults()
{
    if (!m_hWnd || m_data.IsSimpleAnalysis() || !m_data.IsEdit())
        return;
    CWnd& compute = *GetDlgItem(IDC_SECTION_COMPUTE);
    const auto constraint = KYxATCSConstraint::GetATCSConstraint(m_data.GetFragment(), m_data.GetStoredName());
    if (!constraint) {
        compute.EnableWindow(FALSE);
        return;
    }
    m_constraint = constraint;
    m_sections = constraint->GetSectionAnalysisVec();
    // Noted before the rows are cleared, to be set again below.
    const int focused = m_list.GetFocusedNode();
    m_list.PushDisableRedraw();
    m_list.ClearNodes();
    for (int row = 0; row < int(m_sections.size()); ++row) {
        // Rows are added in the order of m_sections, so that the number of a node is the index of
        // its section. UpdateRow and OnCellClick depend on this.
        m_list.AddNode(VEQxXtraTreeList::kNone, std::to_wstring(row + 1));
        UpdateRow(row);
    }
    // With row 7 focused and 5 sections left, the last one, 4, gets the focus; with none left it
    // is −1.
    m_list.SetFocusedNode(std::min(focused, int(m_sections.size()) - 1));
    m_list.PopDisableRedraw();
    compute.EnableWindow(std::ranges::any_of(m_sections, [](const Info& each) { return each->isWithoutResults; }));
}

// Also called for rows that are already filled, so colours and font from an earlier state have to
// be reset. A section without results is only shaded and gets no values.
void QVxATAnalysisResultPage::UpdateRow(int row)
{
    const KYxATCSSectionAnalysisInfo& section = *GetSection(row);
    m_list.SetRowShaded(row, section.isWithoutResults);
    m_list.SetRowBackColor(row, kPlainRow);
    if (section.isWithoutResults)
        return;
    m_list.SetCellImage(row, Shown, section.isShown ? kShownMark : kHiddenMark);
    m_list.SetCellValue(row, Shown, Text(section.isShown ? MSG_KY_TRUE : MSG_KY_FALSE));
    // The cell shows just the picture, while its value still says whether the section is shown.
    m_list.SetCellDisplayText(row, Shown, {});
    if (section.isInvalid) {
        const std::wstring invalid = Text(MSG_SECTION_INVALID);
        m_list.SetCellValue(row, Above, invalid);
        m_list.SetCellValue(row, Below, invalid);
        // The area of an invalid section is given only if it exceeds the modelling tolerance. It
        // is written as a plain number, without the unit formatting of WriteValues, which is not
        // reached.
        m_list.SetCellValue(row, Area, section.area > vyx::get_resabs() ? std::to_wstring(section.area) : invalid);
        m_list.SetRowForeColor(row, kInvalidText);
        m_list.SetRowFont(row, {.isBold = true});
        return;
    }
    // Takes back the bold font of a row that was invalid before.
    m_list.SetRowFont(row, {});
    m_list.SetCellValue(row, Above, Text(section.isAboveMaximum ? MSG_SECTION_BEYOND : MSG_SECTION_WITHIN));
    m_list.SetCellValue(row, Below, Text(section.isBelowMinimum ? MSG_SECTION_BEYOND : MSG_SECTION_WITHIN));
    // Beyond both limits the background is dark, so the text turns white.
    const bool isDark = section.isAboveMaximum && section.isBelowMinimum;
    m_list.SetRowForeColor(row, isDark ? kPlainRow : CLR_DEFAULT);
    // Above the maximum alone gives kTooThick, below the minimum alone kTooThin, and both together
    // kBeyondBoth. Rows within the limits keep the plain background set above.
    if (section.isAboveMaximum || section.isBelowMinimum)
        m_list.SetRowBackColor(row, !section.isBelowMinimum   ? kTooThick
                                    : !section.isAboveMaximum ? kTooThin
                                                              : kBeyondBoth);
    WriteValues(row);
}

void QVxATAnalysisResultPage::WriteValues(int row)
{
    const KYxATCSSectionAnalysisInfo& section = *GetSection(row);
    KYxUnitContext context(m_data.GetUnitManager());
    context.DisplaySettings()->trailingZeros = true; // so that the points stand below one another
    const std::pair<EColumn, double> values[]{{Area, section.area},
                                              {FirstMoment, section.firstPrincipalMoment},
                                              {SecondMoment, section.secondPrincipalMoment},
                                              {Perimeter, section.perimeter},
                                              {CentroidX, section.centroid.x},
                                              {CentroidY, section.centroid.y},
                                              {CentroidZ, section.centroid.z},
                                              {PolarMoment, section.polarMoment}};
    for (const auto& [column, value] : values) {
        const int power = kResultColumns[column].power;
        KYxUnitComplex unit;
        // Raises the length unit to the power of the column: an area gets the unit squared, a
        // moment the unit to the fourth.
        unit.Combine(context.System().Length(), power);
        // For a plain length only the value is written, since the caption already names the unit.
        m_list.SetCellValue(row, column,
                            power == 1 ? unit.ReconstructString(context, value, KYxUnitSimple::ValueOnly)
                                       : KYxUnitUtil::FormatQuantity(context, unit, value));
    }
}

void QVxATAnalysisResultPage::OnRowOffset(NMHDR* header, LRESULT* result)
{
    *result = 0;
    // Steps through the rows in the order in which the list gives them, not by section number:
    // with rows 2, 0, 1 and the focus on 0, a step of +1 leads to 1. A focus that is not among
    // them counts as position −1, so +1 leads to the first row. Steps past either end are ignored.
    const std::vector<int>& rows = m_list.GetVisibleNodes();
    const auto focused = std::ranges::find(rows, m_list.GetFocusedNode());
    const auto next =
        (focused == rows.end() ? -1 : focused - rows.begin()) + reinterpret_cast<const NMUPDOWN*>(header)->iDelta;
    if (next >= 0 && next < std::ssize(rows))
        m_list.SetFocusedNode(rows[next]);
}

// --- Which sections are shown ----------------------------------------------------------------------------------------

void QVxATAnalysisResultPage::UncheckFilters(UINT except)
{
    for (const UINT filter : {IDC_SECTION_SHOW_ALL, IDC_SECTION_HIDE_ALL, IDC_SECTION_SHOW_BEYOND})
        if (filter != except)
            CheckDlgButton(int(filter), BST_UNCHECKED);
}

// Presses out the other filter buttons, asks the condition for each section and notifies once at
// the end. A condition has to exclude sections without results itself, as nothing here does so.
void QVxATAnalysisResultPage::Filter(UINT buttonId,
                                     const std::function<bool(const KYxATCSSectionAnalysisInfo&)>& isShown)
{
    UncheckFilters(buttonId);
    for (int row = 0; row < int(m_sections.size()); ++row) {
        m_sections[row]->isShown = isShown(*m_sections[row]);
        UpdateRow(row);
    }
    OnShownSectionsChanged();
}

// Releasing the button shows all sections with results again, whatever was shown before it was
// pressed.
void QVxATAnalysisResultPage::OnHideAll()
{
    const bool hides = IsDlgButtonChecked(IDC_SECTION_HIDE_ALL);
    Filter(IDC_SECTION_HIDE_ALL, [&](const auto& section) { return !hides && !section.isWithoutResults; });
}

// The opposite of OnHideAll: releasing this button hides all sections.
void QVxATAnalysisResultPage::OnShowAll()
{
    const bool shows = IsDlgButtonChecked(IDC_SECTION_SHOW_ALL);
    Filter(IDC_SECTION_SHOW_ALL, [&](const auto& section) { return shows && !section.isWithoutResults; });
}

// While the button is down, only sections beyond a limit are shown; releasing it brings back all
// that have results.
void QVxATAnalysisResultPage::OnShowBeyondLimits()
{
    const bool showsAll = !IsDlgButtonChecked(IDC_SECTION_SHOW_BEYOND);
    Filter(IDC_SECTION_SHOW_BEYOND, [&](const auto& section) {
        return !section.isWithoutResults && (showsAll || section.isAboveMaximum || section.isBelowMinimum);
    });
}

LRESULT QVxATAnalysisResultPage::OnCellClick(WPARAM, LPARAM lParam)
{
    const auto [row, column] = *reinterpret_cast<const VEQxCellPosition*>(lParam);
    // The range of the row is tested before GetSection uses it, so the order of these conditions
    // matters.
    if (column != Shown || row < 0 || row >= int(m_sections.size()) || GetSection(row)->isWithoutResults)
        return 0;
    m_sections[row]->isShown = !m_sections[row]->isShown;
    UpdateRow(row);
    // A choice made by hand no longer matches a filter, so none stays pressed.
    UncheckFilters();
    OnShownSectionsChanged();
    return 0;
}

void QVxATAnalysisResultPage::OnShownSectionsChanged()
{
    // The views are redrawn even if no constraint has been found yet.
    if (m_constraint)
        m_constraint->NotifyStateChanged();
    UpdateViews();
}

void QVxATAnalysisResultPage::UpdateViews() const
{
    if (ZOxSceneDoc* const shown = KAxDocUtil::GetEditingDocument(m_data.GetDocument()))
        shown->UI()->UpdateViews(ZOX_UPDATE_SCENE);
}

// --- Buttons ---------------------------------------------------------------------------------------------------------

// What the user has changed meanwhile is applied too, as far as it can be.
void QVxATAnalysisResultPage::OnCompute()
{
    if (!m_constraint)
        return;
    // The missing sections are computed first. OnApply follows only if the apply button is
    // enabled, and the list is read again last, so that it shows the outcome of both.
    m_constraint->ComputeMissing();
    if (m_dialog.CanApply())
        m_dialog.OnApply();
    RefreshResults();
    UpdateViews();
}

void QVxATAnalysisResultPage::OnExport()
{
    ZOxFileDialog dialog(false, L"txt", m_data.GetName() + L".txt", OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                         Text(MSG_SECTION_FILES));
    // Cancelling ends quietly: the export is tried only after IDOK, and the message appears only
    // if it fails.
    if (dialog.DoModal() == IDOK && !m_list.ExportDataToTxt(dialog.GetPathName()))
        AfxMessageBox(JAx::LoadJAxMessage(MSG_SECTION_NOT_EXPORTED, dialog.GetPathName()));
}
