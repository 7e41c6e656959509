/*
 * Shows a document's default units, precisions and display types for dimensions and parameters,
 * and turns the user's choices into one request on apply. Initialization fills the lists first and
 * then selects what the document has. After that the combo boxes themselves hold the chosen units
 * and precisions, while the two display types are kept in members that the buttons update. OnApply
 * gathers both and hands the request to the sheet; nothing on this page writes to the document
 * itself. Each user change marks the page as modified.
 */
#include "Control/DocumentSettings/UnitsPage.h"

#include "Control/DocumentSettings/Pages/Resources.h"
#include "Control/DocumentSettings/UnitCatalog.h"
#include "KU/Document.h"
#include "QvSrv/Dimension/UnitSystemReq.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"
#include "ky/Component/DimensionSettings.h"

namespace {
// The position in these arrays is also the row in the combo box, and GetUnit relies on that. The
// texts are compared with those of the document's unit system, so they must be spelled the same
// way.
constexpr std::wstring_view kLengthUnits[] = {L"in", L"ft", L"cm", L"mm", L"m", L"micron"};
constexpr std::wstring_view kAngleUnits[] = {L"deg", L"rad"};
constexpr std::wstring_view kMassUnits[] = {L"lbmass", L"slug", L"g", L"kg"};
constexpr std::wstring_view kTimeUnits[] = {L"s", L"min"};
constexpr wchar_t kKelvin[] = L"kelvin"; // nobody chooses it

// In the order of the display types, which start at 1: type 3 is entry 2, the expression. The
// parameter buttons below count from 0 instead.
constexpr UINT kDimensionButtons[] = {IDC_DIMENSIONS_VALUE, IDC_DIMENSIONS_NAME, IDC_DIMENSIONS_EXPRESSION,
                                      IDC_DIMENSIONS_TOLERANCE, IDC_DIMENSIONS_PRECISE};
constexpr UINT kParameterButtons[] = {IDC_PARAMETERS_VALUE, IDC_PARAMETERS_EXPRESSION};
constexpr int kUnitPrecisions = 9;

std::wstring PrecisionText(int decimals) // "0.", "1.1", "2.12", …
{
    // For 3 this gives "3" and ".123", together "3.123". The literal has eight digits, so 8 is the
    // highest precision it can show, which matches the nine entries from 0 to 8.
    return std::to_wstring(decimals) + std::wstring(L".12345678").substr(0, size_t(decimals) + 1);
}
} // namespace

BEGIN_MESSAGE_MAP(QVxUnitsPage, ZOxExtendPropPage)
ON_CBN_SELCHANGE(IDC_UNIT_OF_LENGTH, OnChanged)
ON_CBN_SELCHANGE(IDC_UNIT_OF_ANGLE, OnChanged)
ON_CBN_SELCHANGE(IDC_UNIT_OF_MASS, OnChanged)
ON_CBN_SELCHANGE(IDC_UNIT_OF_TIME, OnChanged)
ON_CBN_SELCHANGE(IDC_UNITS_LINEAR_PRECISION, OnChanged)
ON_CBN_SELCHANGE(IDC_UNITS_ANGULAR_PRECISION, OnChanged)
ON_BN_CLICKED(IDC_DIMENSIONS_VALUE, OnDimDisplayTypeVal)
ON_BN_CLICKED(IDC_DIMENSIONS_NAME, OnDimDisplayTypeName)
ON_BN_CLICKED(IDC_DIMENSIONS_EXPRESSION, OnDimDisplayTypeEqn)
ON_BN_CLICKED(IDC_DIMENSIONS_TOLERANCE, OnDimDisplayTypeTol)
ON_BN_CLICKED(IDC_DIMENSIONS_PRECISE, OnDimDisplayTypePrecise)
ON_BN_CLICKED(IDC_PARAMETERS_VALUE, OnParaDisplayTypeValue)
ON_BN_CLICKED(IDC_PARAMETERS_EXPRESSION, OnParaDisplayTypeExpression)
END_MESSAGE_MAP()

QVxUnitsPage::QVxUnitsPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet)
    : ZOxExtendPropPage(IDD_UNITS_PAGE), m_document(document), m_sheet(sheet)
{
}

void QVxUnitsPage::DoDataExchange(CDataExchange* exchange)
{
    ZOxExtendPropPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_UNIT_OF_LENGTH, m_length);
    DDX_Control(exchange, IDC_UNIT_OF_ANGLE, m_angle);
    DDX_Control(exchange, IDC_UNIT_OF_MASS, m_mass);
    DDX_Control(exchange, IDC_UNIT_OF_TIME, m_time);
    DDX_Control(exchange, IDC_UNITS_LINEAR_PRECISION, m_linearPrecision);
    DDX_Control(exchange, IDC_UNITS_ANGULAR_PRECISION, m_angularPrecision);
}

BOOL QVxUnitsPage::OnInitDialog()
{
    const BOOL result = ZOxExtendPropPage::OnInitDialog();
    // The row equals the number of decimals. The rows must exist before InitDocDefaultUnits
    // selects one by that number.
    for (int decimals = 0; decimals < kUnitPrecisions; ++decimals) {
        m_linearPrecision.AddString(PrecisionText(decimals));
        m_angularPrecision.AddString(PrecisionText(decimals));
    }
    InitDocDefaultUnits();
    InitDisplayTypes();
    ZOxUIUtil::InitDialog(this);
    return result;
}

void QVxUnitsPage::ShowUnit(CComboBox& list, std::span<const std::wstring_view> units, const std::wstring& current)
{
    const auto add = [&](std::wstring_view unit) {
        // The list shows the catalog's name, or the unit's own text when there is no name; the
        // selection below still goes by the text.
        const std::wstring& name = QVxUnitCatalog::GetName(QVxUnitCatalog::Find(unit));
        const int row = list.AddString(name.empty() ? std::wstring(unit) : name);
        if (unit == current)
            list.SetCurSel(row);
    };
    std::ranges::for_each(units, add);
    // No row matched, so the document's own unit is appended and selected. A length outside the
    // six offered ones gets row 6, one past the end of the array.
    if (list.GetCurSel() < 0 && !current.empty())
        add(current);
}

std::wstring QVxUnitsPage::GetUnit(const CComboBox& list, std::span<const std::wstring_view> units)
{
    const int row = list.GetCurSel();
    // An appended unit has a row behind the array, and no selection is -1, which becomes a huge
    // size_t. Both fail this one comparison and give an empty text.
    return size_t(row) < units.size() ? std::wstring(units[size_t(row)]) : std::wstring();
}

void QVxUnitsPage::InitDocDefaultUnits()
{
    const TQuRef<KYxUnitManager> manager = KYxUnitManager::Of(m_document->GetTQuDb());
    const KYxUnitSystem system = manager ? manager->System() : KYxUnitSystem();
    ShowUnit(m_length, kLengthUnits, system.Length().GetText());
    ShowUnit(m_angle, kAngleUnits, system.Angle().GetText());
    ShowUnit(m_mass, kMassUnits, system.Mass().GetText());
    ShowUnit(m_time, kTimeUnits, system.Time().GetText());
    // Without a unit manager the lists of precisions stay without a selection, which OnApply turns
    // into 0.
    if (!manager)
        return;
    m_linearPrecision.SetCurSel(manager->DisplaySettings().linearPrecision);
    m_angularPrecision.SetCurSel(manager->DisplaySettings().angularPrecision);
}

void QVxUnitsPage::InitDisplayTypes()
{
    const TQuInterfaceSet& interfaces = TQu::InterfaceSet(m_document->GetTQuDb());
    const auto* const kind = interfaces.Find<QOxDocument>(JAxGuidForQOxDocument);
    // Presentations show only lengths, angles and precisions; the rest is hidden, labels and group
    // frames included.
    if (kind && kind->GetDocumentType() == QOxDocument::PresentationDocument) {
        for (CComboBox* list : {&m_mass, &m_time})
            list->ShowWindow(SW_HIDE);
        for (const UINT id :
             {IDC_UNIT_OF_MASS_LABEL, IDC_UNIT_OF_TIME_LABEL, IDC_DIMENSIONS_GROUP, IDC_PARAMETERS_GROUP})
            GetDlgItem(int(id))->ShowWindow(SW_HIDE);
        for (const UINT id : kDimensionButtons)
            GetDlgItem(int(id))->ShowWindow(SW_HIDE);
        for (const UINT id : kParameterButtons)
            GetDlgItem(int(id))->ShowWindow(SW_HIDE);
        return;
    }
    // Clamped to 1 to 5 because the value, less one, is used as an index below: 0 becomes 1 and 7
    // becomes 5.
    if (const auto* const dimensions = interfaces.Find<QOxDimensionUtil>(JAxGuidForQOxDimensionUtil))
        m_dimensionDisplay = std::clamp(int(dimensions->GetDimensionDisplay()), 1, int(std::size(kDimensionButtons)));
    if (const TQuRef<KYxUnitManager> manager = KYxUnitManager::Of(m_document->GetTQuDb()))
        m_parameterDisplay = manager->GetParameterDisplay();
    // The buttons are checked directly, not through SetDimensionDisplay, which would mark the page
    // as modified before the user has done anything.
    CheckDlgButton(int(kDimensionButtons[m_dimensionDisplay - 1]), TRUE);
    // A type without a button leaves both unchecked; the member keeps it, and OnApply passes it on
    // until the user clicks one.
    if (m_parameterDisplay < std::size(kParameterButtons))
        CheckDlgButton(int(kParameterButtons[m_parameterDisplay]), TRUE);
}

BOOL QVxUnitsPage::OnSetActive()
{
    // Asked each time the page is shown, so the controls follow a change of the document's state
    // between two visits.
    EnableControls(KAxDocUtil::CanChangeSettings(*m_document));
    return ZOxExtendPropPage::OnSetActive();
}

void QVxUnitsPage::EnableControls(BOOL enable)
{
    for (CComboBox* list : {&m_length, &m_angle, &m_mass, &m_time, &m_linearPrecision, &m_angularPrecision})
        list->EnableWindow(enable);
    for (const UINT id : kDimensionButtons)
        GetDlgItem(int(id))->EnableWindow(enable);
    for (const UINT id : kParameterButtons)
        GetDlgItem(int(id))->EnableWindow(enable);
}

void QVxUnitsPage::OnChanged()
{
    Modified();
}

void QVxUnitsPage::SetDimensionDisplay(int type)
{
    // Clears the buttons whose ids lie from the first to the last one given, so the ids of this
    // group must stay one unbroken range, without those of other controls.
    CheckRadioButton(IDC_DIMENSIONS_VALUE, IDC_DIMENSIONS_PRECISE, int(kDimensionButtons[type - 1]));
    m_dimensionDisplay = type;
    Modified();
}

void QVxUnitsPage::SetParameterDisplay(uint16_t type)
{
    CheckRadioButton(IDC_PARAMETERS_VALUE, IDC_PARAMETERS_EXPRESSION, int(kParameterButtons[type]));
    m_parameterDisplay = type;
    Modified();
}

BOOL QVxUnitsPage::OnApply()
{
    UnitSystemData units(GetUnit(m_length, kLengthUnits), GetUnit(m_angle, kAngleUnits), GetUnit(m_mass, kMassUnits),
                         GetUnit(m_time, kTimeUnits), kKelvin);
    // A list without a selection returns -1, which the cast alone would turn into 255; std::max
    // makes it 0 decimals.
    m_sheet->AddRequest(MakeCounted<SetUnitSystemReq>(
        std::move(units), uint8_t(std::max(m_linearPrecision.GetCurSel(), 0)),
        uint8_t(std::max(m_angularPrecision.GetCurSel(), 0)), uint16_t(m_dimensionDisplay), m_parameterDisplay));
    return ZOxExtendPropPage::OnApply();
}
