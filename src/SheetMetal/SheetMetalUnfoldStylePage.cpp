/*
 * Edits how a sheet-metal style unfolds its bends: by a linear factor, a bend table or custom
 * equations. InitPage puts a style into m_pageData and ShowData carries it to the controls; change
 * handlers write back through Store, while m_isShowing keeps the page's own filling from counting
 * as input. ShowMethod and PlaceFactors arrange the window for the chosen method. To save,
 * UpdateStyleData commits and checks open edits, GetDataOfMethod resets what the method doesn't
 * use, and DoRequest sends the result to the document. Export writes the stored style, so pending
 * edits are saved first.
 */
#include "SheetMetal/SheetMetalUnfoldStylePage.h"

#include "Control/DocumentSettings/Units/Resources.h"
#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "MFC/DC.h"
#include "Pravik/UIMagnifier.h"
#include "QvSrv/SheetMetal/StyleRequests.h"
#include "SheetMetal/Equation/Resources.h"
#include "SheetMetal/Unfold/Resources.h"
#include "Util/DialogUtil.h"
#include "Windows/Drawing/SystemColors.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/UIUtil.h"
#include "ky/Component/DesignUnit.h"

#include <cfloat>
#include <set>

using UnfoldStyle = ZUxSheetMetalUnfoldStyle;

namespace {

constexpr uint32_t kNoUnfoldStyle = 0xE04B29B5;
constexpr uint32_t kEditRefused = 1; // the user knows why

// In the order of the list.
constexpr COMBOBOXITEM_WITH_ICON_ kMethodItems[] = {{IDI_UNFOLD_LINEAR, MSG_UNFOLD_LINEAR},
                                                    {IDI_UNFOLD_BEND_TABLE, MSG_UNFOLD_BEND_TABLE},
                                                    {IDI_UNFOLD_EQUATIONS, MSG_UNFOLD_EQUATIONS}};
// Parallel to kMethodItems: the list index picks the method here, so both arrays change together.
// Linear has to stay first, as GetDataOfMethod takes index 0 for it.
constexpr int kMethods[] = {UnfoldStyle::Linear, UnfoldStyle::BendTable, UnfoldStyle::CustomEquation};

// The list shows both messages, the text in brackets. The text alone is what the page data stores
// as the unit of the table.
struct LengthUnit
{
    uint32_t name, text;
};
// ShowData falls back to index 1, the centimeter, so a new entry before it would change that
// fallback.
constexpr LengthUnit kUnits[] = {{MSG_UNIT_METER, MSG_UNIT_METER_TEXT},
                                 {MSG_UNIT_CENTIMETER, MSG_UNIT_CENTIMETER_TEXT},
                                 {MSG_UNIT_MILLIMETER, MSG_UNIT_MILLIMETER_TEXT},
                                 {MSG_UNIT_MICRON, MSG_UNIT_MICRON_TEXT},
                                 {MSG_UNIT_INCH, MSG_UNIT_INCH_TEXT},
                                 {MSG_UNIT_FOOT, MSG_UNIT_FOOT_TEXT},
                                 {MSG_UNIT_YARD, MSG_UNIT_YARD_TEXT}};

// ShowMethod shows or hides these groups as a whole. The spline factor is in none of them because
// it serves each method; PlaceFactors only moves it.
constexpr UINT kLinearItems[] = {IDC_UNFOLD_FACTOR_LABEL, IDC_UNFOLD_FACTOR};
constexpr UINT kBackupItems[] = {IDC_UNFOLD_BACKUP_LABEL, IDC_UNFOLD_BACKUP};
constexpr UINT kBendTableItems[] = {IDC_BEND_THICKNESSES,
                                    IDC_BEND_UNIT_LABEL,
                                    IDC_BEND_UNIT,
                                    IDC_BEND_ANGLE_LABEL,
                                    IDC_BEND_OUTER_ANGLE,
                                    IDC_BEND_INNER_ANGLE,
                                    IDC_BEND_PICTURE,
                                    IDC_BEND_TOLERANCES_LABEL,
                                    IDC_BEND_THICKNESS_TOLERANCE_LABEL,
                                    IDC_BEND_THICKNESS_TOLERANCE,
                                    IDC_BEND_RADIUS_TOLERANCE_LABEL,
                                    IDC_BEND_RADIUS_TOLERANCE,
                                    IDC_BEND_ANGLE_TOLERANCE_LABEL,
                                    IDC_BEND_ANGLE_TOLERANCE,
                                    IDC_BEND_EXPORT,
                                    IDC_BEND_TABLE};
constexpr UINT kEquationItems[] = {IDC_EQUATION_TYPE_LABEL, IDC_EQUATION_TYPE,    IDC_EQUATION_ANGLE_LABEL,
                                   IDC_EQUATION_ANGLE,      IDC_EQUATION_FORMULA, IDC_EQUATION_PICTURE,
                                   IDC_EQUATION_LIST,       IDC_SYMBOL_ANGLE,     IDC_SYMBOL_THICKNESS,
                                   IDC_SYMBOL_RADIUS,       IDC_SYMBOL_PI,        IDC_SYMBOL_OPEN_ANGLE,
                                   IDC_SYMBOL_LENGTH};
constexpr UINT kFactorEquationItems[] = {IDC_EQUATION_ALLOWANCE, IDC_SYMBOL_ALLOWANCE}; // of one type of them

struct SymbolLegend
{
    UINT label;
    const wchar_t* symbol;
    uint32_t meaning;
};
constexpr SymbolLegend kLegends[] = {
    {IDC_SYMBOL_ANGLE, L"β", MSG_SYMBOL_ANGLE},           {IDC_SYMBOL_THICKNESS, L"μ", MSG_SYMBOL_THICKNESS},
    {IDC_SYMBOL_RADIUS, L"ρ", MSG_SYMBOL_RADIUS},         {IDC_SYMBOL_PI, L"π", MSG_SYMBOL_PI},
    {IDC_SYMBOL_OPEN_ANGLE, L"γ", MSG_SYMBOL_OPEN_ANGLE}, {IDC_SYMBOL_LENGTH, L"L", MSG_SYMBOL_LENGTH},
    {IDC_SYMBOL_ALLOWANCE, L"α", MSG_SYMBOL_ALLOWANCE}};

int ScaledHeight(int pixels)
{
    return QOxQojUIMagnifier::Get()->Scale(pixels, QOxQojUIMagnifier::Vertical);
}

} // namespace

IMPLEMENT_DYNAMIC(QVxSheetMetalUnfoldStylePage, QVxStylesPropertyPage)

BEGIN_MESSAGE_MAP(QVxSheetMetalUnfoldStylePage, QVxStylesPropertyPage)
ON_WM_SIZE()
ON_WM_PAINT()
ON_CBN_SELCHANGE(IDC_UNFOLD_METHOD, OnSelchangeMethod)
ON_CBN_SELCHANGE(IDC_BEND_UNIT, OnSelchangeUnit)
ON_CBN_SELCHANGE(IDC_EQUATION_TYPE, OnSelchangeEquationType)
ON_CBN_SELCHANGE(IDC_EQUATION_ANGLE, OnSelchangeAngleReference)
ON_BN_CLICKED(IDC_BEND_OUTER_ANGLE, OnAngleSide)
ON_BN_CLICKED(IDC_BEND_INNER_ANGLE, OnAngleSide)
ON_BN_CLICKED(IDC_BEND_EXPORT, OnExport)
ON_EN_CHANGE(IDC_UNFOLD_FACTOR, OnChangeFactor)
ON_EN_CHANGE(IDC_UNFOLD_BACKUP, OnChangeBackup)
ON_EN_CHANGE(IDC_UNFOLD_SPLINE, OnChangeSpline)
ON_EN_CHANGE(IDC_BEND_THICKNESS_TOLERANCE, OnChangeThicknessTolerance)
ON_EN_CHANGE(IDC_BEND_RADIUS_TOLERANCE, OnChangeRadiusTolerance)
ON_EN_CHANGE(IDC_BEND_ANGLE_TOLERANCE, OnChangeAngleTolerance)
ON_EN_CHANGE(IDC_BEND_CELL_EDITOR, OnCellTyping)
ON_MESSAGE(VEQ_CELL_CLICK, OnCellClick)
ON_MESSAGE(VEQ_TYPED, OnCellClick)
ON_MESSAGE(VEQ_CELL_DOUBLE_CLICK, OnCellDoubleClick)
ON_MESSAGE(VEQ_CELL_RIGHT_CLICK, OnCellRightClick)
ON_MESSAGE(VEQ_HEADER_CLICK, OnHeaderClick)
ON_NOTIFY(VEQN_SCROLLED, IDC_BEND_TABLE, OnTableScrolled)
ON_COMMAND_RANGE(ID_BEND_INSERT_COLUMN, ID_BEND_COPY_TABLE, OnTableCommand)
ON_COMMAND_RANGE(ID_EQUATION_EDIT, ID_EQUATION_EDIT_BOUND, OnTableCommand)
END_MESSAGE_MAP()

QVxSheetMetalUnfoldStylePage::QVxSheetMetalUnfoldStylePage(ZOxSceneDoc* document)
    : QVxStylesPropertyPage(IDD_UNFOLD), m_document(document), m_factor(KYxUnitComplex(KYxUnitSimple::Constant)),
      m_backup(KYxUnitComplex(KYxUnitSimple::Constant)), m_spline(KYxUnitComplex(KYxUnitSimple::Constant)),
      m_thicknessTolerance(KYxUnitComplex(KYxUnitSimple::Constant)),
      m_radiusTolerance(KYxUnitComplex(KYxUnitSimple::Constant)),
      m_angleTolerance(KYxUnitComplex(KYxUnitSimple::Constant)), m_thicknesses(MSG_BEND_THICKNESSES, document, false)
{
    // Tolerances can be tiny, so they are shown with ten decimals and without their unit. DBL_MAX
    // leaves them practically without an upper limit.
    const KYxUnitDisplaySettings precise{.linearPrecision = 10};
    for (QVxRealEditCtrlEx* tolerance : {&m_thicknessTolerance, &m_radiusTolerance, &m_angleTolerance}) {
        tolerance->SetFormatSettings(true, &precise, KYxUnitSimple::ValueOnly);
        tolerance->SetLowerRange(0, false);
        tolerance->SetUpperRange(DBL_MAX, false);
    }
    // K factors lie between 0 and 1. The spline factor gets no range here.
    for (QVxRealEditCtrlEx* factor : {&m_factor, &m_backup}) {
        factor->SetLowerRange(0, true);
        factor->SetUpperRange(1, true);
    }
    // Without a document there is no design unit, and the two edits below go without a fragment.
    const TQuRef<KYxDesignUnit> unit = document ? KYxDesignUnit::Of(document->GetTQuDb()) : nullptr;
    if (unit)
        for (QVxRealEditCtrlEx* factor : {&m_factor, &m_spline}) // which may name parameters
            factor->SetFragment(unit->GetFragment());
}

QVxSheetMetalUnfoldStylePage::~QVxSheetMetalUnfoldStylePage() = default;

// --- The window ------------------------------------------------------------------------------------------------------

void QVxSheetMetalUnfoldStylePage::DoDataExchange(CDataExchange* exchange)
{
    // Only binds controls. The values travel through ShowData and the change handlers, so
    // UpdateData doesn't touch the page data.
    DDX_Control(exchange, IDC_BEND_PICTURE, m_bendPicture);
    DDX_Control(exchange, IDC_BEND_THICKNESSES, m_thicknesses);
    DDX_Control(exchange, IDC_BEND_UNIT, m_unit);
    DDX_Control(exchange, IDC_BEND_OUTER_ANGLE, m_outerAngle);
    DDX_Control(exchange, IDC_BEND_INNER_ANGLE, m_innerAngle);
    DDX_Control(exchange, IDC_UNFOLD_METHOD, m_method);
    DDX_Control(exchange, IDC_EQUATION_TYPE, m_equationType);
    DDX_Control(exchange, IDC_EQUATION_ANGLE, m_angleReference);
    DDX_Control(exchange, IDC_EQUATION_PICTURE, m_equationPicture);
}

BOOL QVxSheetMetalUnfoldStylePage::OnInitDialog()
{
    // Filling edits sends the same change notifications as typing. TakeFactor and TakeTolerance
    // ignore them while this flag is set.
    const JAxScopedFlag showing(m_isShowing);
    QVxStylesPropertyPage::OnInitDialog();
    m_factor.Attach(IDC_UNFOLD_FACTOR, this, false);
    m_backup.Attach(IDC_UNFOLD_BACKUP, this, false);
    m_spline.Attach(IDC_UNFOLD_SPLINE, this, false);
    m_thicknessTolerance.Attach(IDC_BEND_THICKNESS_TOLERANCE, this, false);
    m_radiusTolerance.Attach(IDC_BEND_RADIUS_TOLERANCE, this, false);
    m_angleTolerance.Attach(IDC_BEND_ANGLE_TOLERANCE, this, false);
    m_table.CreateInPlaceOf(*this, IDC_BEND_TABLE);
    m_equations.CreateInPlaceOf(*this, IDC_EQUATION_LIST);
    m_bendPicture.SetBitmap(IDB_BEND_PICTURE);
    m_method.Init(kMethodItems, int(std::size(kMethodItems)));
    for (const LengthUnit& unit : kUnits)
        m_unit.AddString(JAxUtil::LoadJAxMessage(unit.name) + L" (" + JAxUtil::LoadJAxMessage(unit.text) + L")");
    InitEquationTypeCombo();
    InitAngleReferenceCombo();
    for (const SymbolLegend& legend : kLegends)
        SetDlgItemText(int(legend.label), legend.symbol + (L" - " + JAxUtil::LoadJAxMessage(legend.meaning)));

    CRect client;
    GetClientRect(client);
    const CRect table = GetItemRect(IDC_BEND_TABLE);
    // The distances from the table to the right and bottom edges of the page, which StretchItem
    // keeps from now on. In a client area 600 wide with the table ending at 580, the right margin
    // is 20.
    m_margins = {client.right - table.right, client.bottom - table.bottom};
    ModifyStyleEx(WS_EX_CONTEXTHELP, 0);
    ZOxUIUtil::InitDialog(this);
    ShowData();
    return TRUE;
}

// In client coordinates, as MoveItem and StretchItem need them.
CRect QVxSheetMetalUnfoldStylePage::GetItemRect(UINT id) const
{
    CRect rect;
    GetDlgItem(int(id))->GetWindowRect(&rect);
    ScreenToClient(&rect);
    return rect;
}

void QVxSheetMetalUnfoldStylePage::MoveItem(UINT id, int left, int top)
{
    GetDlgItem(int(id))->SetWindowPos(nullptr, left, top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void QVxSheetMetalUnfoldStylePage::StretchItem(UINT id, int width, int height, int below)
{
    const CRect rect = GetItemRect(id);
    // The top left corner stays and the other one follows the page. With a margin of 20 and a left
    // edge at 100, a page 700 wide gives 700 - 20 - 100 = 580, so the item ends at 680. A page too
    // small for that gives 0 instead of a negative size.
    GetDlgItem(int(id))->SetWindowPos(nullptr, 0, 0, std::max<int>(0, width - m_margins.cx - rect.left),
                                      std::max<int>(0, height - m_margins.cy - below - rect.top),
                                      SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void QVxSheetMetalUnfoldStylePage::OnSize(UINT type, int width, int height)
{
    QVxStylesPropertyPage::OnSize(type, width, height);
    // Sizes also arrive while the dialog is still being created. The equation list is created
    // after the bend table, so its handle tells that both exist.
    if (!m_equations.Handle())
        return;
    // Kept free under the equation list for the factors, which PlaceFactors puts 57 above the
    // bottom of the page. Change one number with the other in mind.
    constexpr int kRoomForFactors = 80;
    StretchItem(IDC_BEND_TABLE, width, height, 0);
    StretchItem(IDC_EQUATION_LIST, width, height, ScaledHeight(kRoomForFactors));
    m_equations.FitColumns();
    PlaceFactors();
}

// --- What it shows ---------------------------------------------------------------------------------------------------

void QVxSheetMetalUnfoldStylePage::InitPage(const TQuRef<ZUxSheetMetalUnfoldStyle>& style)
{
    // No style: the page goes on showing the previous one.
    if (!style)
        return;
    m_pageData.SetUnfoldStyle(style);
    // Before the window exists the data just waits in m_pageData, and OnInitDialog shows it.
    if (m_hWnd)
        ShowData();
}

void QVxSheetMetalUnfoldStylePage::ShowData()
{
    const JAxScopedFlag showing(m_isShowing);
    CloseCellEditor(); // what was being typed is of another table
    std::vector<std::wstring> thicknesses;
    for (const double thickness : m_pageData.GetThicknessList())
        thicknesses.push_back(QVxBendTableListCtrl::Format(thickness));
    m_thicknesses.UpdateList(thicknesses);

    const auto* const method = std::ranges::find(kMethods, m_pageData.GetUnfoldRuleType());
    constexpr int kUnusedMethod = 3;
    // A known method selects its place in kMethods, so a bend table gives 1. Type 3 leaves the
    // list without a selection, and GetDataOfMethod then keeps that type. Any other unknown type
    // shows as linear, and is saved as linear too.
    m_method.SetCurSel(method != std::end(kMethods)                      ? int(method - kMethods)
                       : m_pageData.GetUnfoldRuleType() == kUnusedMethod ? -1
                                                                         : 0);
    // The unit is stored as message text, so it is found by comparing texts. If none matches, the
    // list shows centimeters, but the page data keeps its own text until the user picks a unit.
    const auto* const unit = std::ranges::find_if(kUnits, [this](const LengthUnit& each) {
        return JAxUtil::LoadJAxMessage(each.text) == m_pageData.GetBendTableUnit();
    });
    m_unit.SetCurSel(unit == std::end(kUnits) ? 1 : int(unit - kUnits));
    QVxDialogUtil::SetCheck(m_outerAngle, m_pageData.IsOuterAngle());
    QVxDialogUtil::SetCheck(m_innerAngle, !m_pageData.IsOuterAngle());
    ShowAngleSide();
    m_thicknessTolerance.SetValue(m_pageData.GetThicknessTolerance());
    m_radiusTolerance.SetValue(m_pageData.GetRadiiTolerance());
    m_angleTolerance.SetValue(m_pageData.GetAngleTolerance());
    // Factors are passed as text, not as numbers like the tolerances, since they may name
    // parameters.
    m_factor.SetCommittedText(m_pageData.GetKFactorLinear());
    m_backup.SetCommittedText(m_pageData.GetKFactorBackup());
    m_spline.SetCommittedText(m_pageData.GetSplineFactor());
    FillBendTable();
    // Comes last, since it shows, hides and places the controls filled above.
    ShowMethod();
}

void QVxSheetMetalUnfoldStylePage::ShowAngleSide()
{
    Invalidate(); // the caption says it
}

// Beside the angles of the bend table stands which ones they are. It reads upwards.
void QVxSheetMetalUnfoldStylePage::OnPaint()
{
    QVxStylesPropertyPage::OnPaint();
    if (m_pageData.GetUnfoldRuleType() != UnfoldStyle::BendTable)
        return;
    const CString caption =
        JAxUtil::LoadJAxMessage(m_pageData.IsOuterAngle() ? MSG_BEND_OUTER_ANGLES : MSG_BEND_INNER_ANGLES);
    // The base class has finished the regular painting by now. A client DC isn't clipped to the
    // part that was invalid, so the caption is drawn whole each time.
    CClientDC dc(this);
    dc.SelectObject(GetFont());
    // Measured with the level font, so cx is the length of the caption, which later runs along the
    // height of the page, and cy its thickness.
    const CSize size = dc.GetTextExtent(caption);
    LOGFONT font;
    GetFont()->GetLogFont(&font);
    // In tenths of a degree: 900 is a quarter turn counterclockwise.
    font.lfEscapement = 900;
    CFont upwards;
    upwards.CreateFontIndirect(&font);
    dc.SelectObject(&upwards);
    constexpr int kBesideTable = 10;
    const CRect table = GetItemRect(IDC_BEND_TABLE);
    // Centers the caption on the table. With the table from 100 to 300 and a caption 80 long,
    // bottom is (100 + 300 + 80) / 2 = 240, and the text runs up to 160, evenly around 200.
    const int left = int(table.left) - kBesideTable, bottom = int(table.top + table.bottom + size.cx) / 2;
    // Only a part of the page may have been painted.
    dc.FillSolidRect({left - int(size.cy), bottom - int(size.cx), int(table.left) - 1, bottom},
                     GetSysColor(COLOR_3DFACE));
    dc.SetBkMode(TRANSPARENT);
    // Makes left the baseline; with the text turned, the letters rise to the left of it, into the
    // area just filled.
    dc.SetTextAlign(TA_BASELINE);
    dc.TextOut(left, bottom, caption);
    // Takes the turned font out of the DC before its CFont is destroyed, which happens before the
    // DC goes, as it was declared later.
    dc.SelectObject(GetFont());
}

void QVxSheetMetalUnfoldStylePage::ShowMethod()
{
    const int method = m_pageData.GetUnfoldRuleType();
    const bool isTable = method == UnfoldStyle::BendTable, isEquation = method == UnfoldStyle::CustomEquation;
    const auto show = [this](std::span<const UINT> ids, bool isShown) {
        for (const UINT id : ids)
            GetDlgItem(int(id))->ShowWindow(isShown ? SW_SHOWNA : SW_HIDE);
    };
    show(kLinearItems, method == UnfoldStyle::Linear);
    // Both methods show the backup factor, the linear one has its own factor instead.
    show(kBackupItems, isTable || isEquation);
    show(kBendTableItems, isTable);
    show(kEquationItems, isEquation);
    // These depend on the equation type, not just on the method. Hiding them has to come before
    // ShowEquationType, or it would undo what that call shows.
    show(kFactorEquationItems, false);
    ShowEquationType();
    FillEquationList();
    PlaceFactors();
    // The caption beside the table is painted, not a control, so hiding the other items doesn't
    // remove it.
    Invalidate();
}

// The factors that several methods need stand below what else these show.
void QVxSheetMetalUnfoldStylePage::PlaceFactors()
{
    constexpr int kBelowLabel = 5;
    // The label moves first, because the edit is placed by the label's new bottom edge.
    const auto place = [this](UINT label, UINT edit, int left, int top) {
        MoveItem(label, left, top);
        MoveItem(edit, left, GetItemRect(label).bottom + ScaledHeight(kBelowLabel));
    };
    const CRect thicknesses = GetItemRect(IDC_BEND_THICKNESSES);
    CRect client;
    GetClientRect(client);
    const int left = int(thicknesses.left);
    // Linear stacks the spline factor under the K factor, and the bend table stacks both factors
    // under the thickness list. Equations put them side by side near the bottom edge, so OnSize
    // has to call this again whenever the height changes.
    switch (m_pageData.GetUnfoldRuleType()) {
    case UnfoldStyle::Linear:
        place(IDC_UNFOLD_SPLINE_LABEL, IDC_UNFOLD_SPLINE, left,
              int(GetItemRect(IDC_UNFOLD_FACTOR).bottom) + ScaledHeight(16));
        break;
    case UnfoldStyle::BendTable:
        place(IDC_UNFOLD_BACKUP_LABEL, IDC_UNFOLD_BACKUP, left, int(thicknesses.bottom) + 15);
        place(IDC_UNFOLD_SPLINE_LABEL, IDC_UNFOLD_SPLINE, left, int(thicknesses.bottom) + ScaledHeight(72));
        break;
    case UnfoldStyle::CustomEquation: {
        const int top = int(client.bottom) - ScaledHeight(57);
        place(IDC_UNFOLD_BACKUP_LABEL, IDC_UNFOLD_BACKUP, left, top);
        place(IDC_UNFOLD_SPLINE_LABEL, IDC_UNFOLD_SPLINE,
              left + QOxQojUIMagnifier::Get()->Scale(225, QOxQojUIMagnifier::Horizontal), top);
        break;
    }
    }
}

// --- What the user changes -------------------------------------------------------------------------------------------

void QVxSheetMetalUnfoldStylePage::SetIsDirty(bool isDirty)
{
    m_isDirty = isDirty;
    QVxStylesPropertyPage::SetIsDirty(isDirty);
}

void QVxSheetMetalUnfoldStylePage::Store(const std::function<void()>& change)
{
    // Compares the whole data before and after, so a change that sets what was there already
    // doesn't make the page dirty. Changes that bypass this have to call SetIsDirty themselves.
    const ZUxSheetMetalUnfoldData before = m_pageData.GetData();
    change();
    if (m_pageData.GetData() != before)
        SetIsDirty(true);
}

void QVxSheetMetalUnfoldStylePage::OnSelchangeMethod()
{
    const int choice = m_method.GetCurSel();
    // GetCurSel is -1 without a selection, which must not index kMethods.
    if (choice < 0 || kMethods[choice] == m_pageData.GetUnfoldRuleType())
        return;
    // Open edits belong to the method being left, whose controls ShowMethod is about to hide. The
    // list has already changed, so the results aren't looked at and the switch goes on.
    CommitBendTableEdit(true, true);
    m_thicknesses.ApplyEdits();
    Store([&] { m_pageData.SetUnfoldRuleType(kMethods[choice]); });
    ShowMethod();
}

void QVxSheetMetalUnfoldStylePage::OnSelchangeUnit()
{
    if (const int choice = m_unit.GetCurSel(); choice >= 0)
        Store([&] { m_pageData.SetBendTableUnit(JAxUtil::LoadJAxMessage(kUnits[choice].text)); });
}

void QVxSheetMetalUnfoldStylePage::OnAngleSide()
{
    // Serves both buttons: reading the outer one is enough, since the inner one is its opposite.
    Store([this] { m_pageData.SetOuterAngle(QVxDialogUtil::GetChecked(m_outerAngle)); });
    ShowAngleSide();
}

void QVxSheetMetalUnfoldStylePage::TakeFactor(QVxRealEditCtrlEx& edit, void (PageData::*set)(const std::wstring&))
{
    // Runs while the user types, hence without messages. Invalid text leaves the last valid factor
    // in the page data, and UpdateStyleData complains about it later.
    if (!m_isShowing && edit.IsValid(false))
        Store([&] { (m_pageData.*set)(edit.GetValueText()); });
}

void QVxSheetMetalUnfoldStylePage::TakeTolerance(QVxRealEditCtrlEx& edit, void (PageData::*set)(double))
{
    double value = 0;
    if (!m_isShowing && edit.GetValueAsReal(value))
        Store([&] { (m_pageData.*set)(value); });
}

// --- Saving ----------------------------------------------------------------------------------------------------------

bool QVxSheetMetalUnfoldStylePage::IsEditValid(QVxRealEditCtrlEx& edit, bool showMessages)
{
    // A valid text still has to pass the end of editing, whose result decides.
    if (edit.IsValid(showMessages))
        return edit.OnEndEditHandler(true);
    // A hidden edit can't take the focus, so it refuses without being pointed out this way.
    if (showMessages && edit.IsWindowVisible()) {
        edit.SetFocus();
        edit.SetSel(0, -1);
    }
    return false;
}

bool QVxSheetMetalUnfoldStylePage::UpdateStyleData(bool showMessages)
{
    // Has to come before the checks below, which read the page data: an open cell or thickness
    // would otherwise be missed.
    if (!CommitBendTableEdit(showMessages, false) || !m_thicknesses.ApplyEdits())
        return false;
    for (QVxRealEditCtrlEx* edit :
         {&m_factor, &m_backup, &m_thicknessTolerance, &m_angleTolerance, &m_radiusTolerance, &m_spline})
        if (!IsEditValid(*edit, showMessages))
            return false;
    // Whoever only looks at a style may leave it as it is.
    const bool isSaved = std::exchange(m_isSaveRequested, false);
    // The exchange has reset the flag, so a caller asks for these checks anew with
    // SetSaveRequested before each save.
    if (isSaved && !AreEquationsRight(showMessages))
        return false;
    const uint32_t repetition = isSaved ? FindRepetition() : 0;
    // Suppressing the message doesn't suppress the refusal: any repetition still makes this return
    // false.
    if (repetition && showMessages && !m_suppressesCheck)
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(repetition));
    return !repetition;
}

// Nobody could say which of two equal headings holds, or which of two tables.
uint32_t QVxSheetMetalUnfoldStylePage::FindRepetition() const
{
    const PageData saved = GetDataOfMethod(); // other methods have no tables
    const std::vector<ZUxBendTableSheet>& tables = saved.GetData().tables;
    if (!std::ranges::all_of(tables, &ZUxBendTableSheet::IsUnique))
        return MSG_BEND_NOT_UNIQUE;
    // Thicknesses must differ exactly, without regard to the tolerance. For tables of 1, 2 and 1,
    // the third insert finds its value taken and reports the repetition.
    std::set<double> thicknesses;
    for (const ZUxBendTableSheet& table : tables)
        if (!thicknesses.insert(table.GetThickness()).second)
            return MSG_BEND_SAME_THICKNESS;
    return 0;
}

bool QVxSheetMetalUnfoldStylePage::HasNonAscendingBendTable(CString& question)
{
    // A cell still being typed in counts as well, so it is committed before the tables are judged.
    CommitBendTableEdit(true, true);
    if (std::ranges::all_of(GetDataOfMethod().GetData().tables, &ZUxBendTableSheet::IsAscending))
        return false;
    // Set only when the result is true; the caller has to put it to the user.
    question = JAxUtil::LoadJAxMessage(MSG_BEND_NOT_ASCENDING);
    return true;
}

QVxSheetMetalUnfoldStylePageData QVxSheetMetalUnfoldStylePage::GetDataOfMethod() const
{
    // Works on a copy, so m_pageData keeps what was entered for the other methods and the user can
    // switch back to it.
    PageData result = m_pageData;
    ZUxSheetMetalUnfoldData& data = result.GetData();
    if (m_method.GetCurSel() == 0)
        data.method = UnfoldStyle::Linear; // also where the style had a method that nobody knows
    // A method that isn't in the list is passed on with all its data, as nobody can tell what it
    // needs.
    if (std::ranges::find(kMethods, data.method) == std::end(kMethods))
        return result;
    // What the method doesn't use goes back to its defaults. For a bend table that is the K factor
    // and the equation settings, while the tables, tolerances and backup factor stay. The spline
    // factor is kept in each case.
    const ZUxSheetMetalUnfoldData defaults;
    if (data.method == UnfoldStyle::Linear)
        data.backupKFactor = defaults.backupKFactor;
    else
        data.kFactor = defaults.kFactor;
    if (data.method != UnfoldStyle::BendTable) {
        data.tables.clear();
        data.tableUnit = defaults.tableUnit;
        data.isOuterAngle = defaults.isOuterAngle;
        data.thicknessTolerance = defaults.thicknessTolerance;
        data.radiusTolerance = defaults.radiusTolerance;
        data.angleTolerance = defaults.angleTolerance;
    }
    if (data.method != UnfoldStyle::CustomEquation) {
        data.equationType = defaults.equationType;
        data.isBendingAngle = defaults.isBendingAngle;
        data.equations = defaults.equations;
    }
    return result;
}

JAxResult QVxSheetMetalUnfoldStylePage::DoRequest(ZOxSceneDoc* document,
                                                  QVxStylesPropertySheet::QVxStylesRequestData& data)
{
    using RequestData = QVxStylesPropertySheet::QVxStylesRequestData;
    const TQuRef<ZUxSheetMetalUnfoldStyle> style = TQuRefCast<ZUxSheetMetalUnfoldStyle>(data.m_style);
    if (!style)
        return JAxResult(kNoUnfoldStyle);
    // The user must have seen the messages by now, so the result is an error code of its own
    // without another text.
    if (!CommitBendTableEdit(true, false) || !m_thicknesses.ApplyEdits())
        return JAxResult(kEditRefused);
    SmartPtr<QVxStandardSubStyleRequestBase> request;
    // A new style takes the temporary file name of the current one and the requested name. Any
    // other kind updates the style in place, and the first argument tells whether it is a rename.
    if (data.m_kind == RequestData::NewStyle)
        request =
            MakeCounted<QVxNewSheetMetalUnfoldStyleRequest>(style->GetTempFilename(), data.m_name, GetDataOfMethod());
    else
        request = MakeCounted<QVxUpdateSheetMetalUnfoldStyleRequest>(data.m_kind == RequestData::Rename, style,
                                                                     GetDataOfMethod(), data.m_name);
    const JAxResult result = document->ProcessChangeRequest(*request);
    if (result.IsError())
        return result; // the user's edits are still there
    document->UpdateViews();
    // Cleared only after success, because a failed request for a new style needs the name again at
    // the next try.
    style->SetTempFilename({});
    // Hands the caller the style that the request ended up with, which for a new style isn't the
    // one passed in.
    data.m_style = request->GetStyle();
    return result;
}

void QVxSheetMetalUnfoldStylePage::OnExport()
{
    auto* const sheet = dynamic_cast<QVxStylesPropertySheet*>(GetParent());
    if (!sheet || !m_pageData.GetUnfoldStyle())
        return;
    // An export needs the full checks of a save, which UpdateStyleData otherwise leaves out.
    SetSaveRequested(true);
    if (!UpdateStyleData(true))
        return;
    // The file is written from the style, not from the page data, so edits that aren't saved yet
    // would be missing in it.
    if (sheet->IsDirty()) {
        if (ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_BEND_SAVE_BEFORE_EXPORT), MB_OKCANCEL) != IDOK)
            return;
        QVxStylesPropertySheet::QVxStylesRequestData data(m_pageData.GetUnfoldStyle());
        // Neither NewStyle nor Rename, so this page's DoRequest makes it a plain update under the
        // current name.
        data.m_kind = QVxStylesPropertySheet::QVxStylesRequestData::SaveEdits;
        data.m_name = data.m_style->GetStyleName();
        if (sheet->DoRequest(m_document, data).IsError())
            return;
    }
    ZOxFileDialog dialog(false, L".txt", {}, OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                         JAxUtil::LoadJAxMessage(MSG_BEND_FILES));
    dialog.SetTitle(JAxUtil::LoadJAxMessage(MSG_BEND_EXPORT));
    // Cancelling here gives up only the file; edits saved just before stay saved.
    if (dialog.DoModal() != IDOK)
        return;
    const TQuRef<ZUxSheetMetalUnfoldStyle>& style = m_pageData.GetUnfoldStyle();
    if (const JAxResult written = style->WriteBendTableFile(dialog.GetPathName(), style->GetInputUnit());
        written.IsError())
        ZOxUIUtil::MessageBoxDummy(written.GetString());
}
