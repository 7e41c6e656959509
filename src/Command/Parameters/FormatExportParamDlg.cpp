#include "Command/Parameters/FormatExportParamDlg.h"

#include "Command/Parameters/ExportFormat/Resources.h"
#include "Control/DocumentSettings/UnitCatalog.h"
#include "QvSrv/Parameters/ExportFormat.h"
#include "Util/UIUtil.h"
#include "WyKernel/FractionText.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <cmath>

BEGIN_MESSAGE_MAP(QVxFormatExportParamDlg, QVxDialog)
ON_CBN_SELCHANGE(IDC_EXPORT_TYPE, OnTypeChange)
ON_CBN_SELCHANGE(IDC_EXPORT_UNIT, OnUnitChange)
ON_CBN_SELCHANGE(IDC_EXPORT_FORM, OnFormChange)
ON_CBN_SELCHANGE(IDC_EXPORT_PRECISION, OnPrecisionChange)
ON_BN_CLICKED(IDC_EXPORT_WITH_UNIT, OnOptionClick)
ON_BN_CLICKED(IDC_EXPORT_LEADING_ZEROS, OnOptionClick)
ON_BN_CLICKED(IDC_EXPORT_TRAILING_ZEROS, OnOptionClick)
END_MESSAGE_MAP()

static bool IsUnitFor(int index, const KYxUnitComplex& unit)
{
    const int group = QVxUnitCatalog::GetGroup(index);
    KYxUnitComplex other;
    return group != QVxUnitCatalog::kNone && group != QVxUnitCatalog::Prefixes &&
           KYxUnitUtil::ParseUnit(QVxUnitCatalog::GetAbbreviation(index), other) && other.BaseType() == unit.BaseType();
}

// That of "kN" has the units of forces.
static int FindUnitGroup(const KYxUnitComplex& unit)
{
    const std::wstring text = unit.GetText();
    int index = QVxUnitCatalog::Find(text);
    if (index == QVxUnitCatalog::kNone && !text.empty())
        for (index = 0; index < QVxUnitCatalog::kSize && !IsUnitFor(index, unit);)
            ++index;
    return QVxUnitCatalog::GetGroup(index);
}

QVxFormatExportParamDlg::QVxFormatExportParamDlg(const TQuRef<KYxReal>& parameter, CWnd* parent)
    : QVxDialog(IDD_EXPORT_FORMAT, nullptr, parent), m_parameter(parameter),
      m_group(FindUnitGroup(parameter->GetUnit())), m_unit(parameter->GetUnit())
{
    const KYxUnitDisplaySettings& display = parameter->GetFragment()->GetUnitManager()->DisplaySettings();
    m_format.generalPrecision = display.linearPrecision;
    m_format.angularPrecision = display.angularPrecision;
}

void QVxFormatExportParamDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_EXPORT_TYPE, m_types);
    DDX_Control(exchange, IDC_EXPORT_UNIT, m_units);
    DDX_Control(exchange, IDC_EXPORT_FORM, m_forms);
    DDX_Control(exchange, IDC_EXPORT_PRECISION, m_precisions);
}

BOOL QVxFormatExportParamDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    QVxUIUtil::LoadAString(m_types, JAxStringResource(MSG_EXPORT_TEXT), KYxExportFormat::Text);
    QVxUIUtil::LoadAString(m_types, JAxStringResource(MSG_EXPORT_NUMBER), KYxExportFormat::Number);
    const bool isAngle = m_group == QVxUnitCatalog::Angles;
    QVxUIUtil::LoadAString(m_forms, JAxStringResource(isAngle ? MSG_EXPORT_DECIMAL_DEGREES : MSG_EXPORT_DECIMAL));
    if (isAngle || m_group == QVxUnitCatalog::Lengths)
        QVxUIUtil::LoadAString(m_forms,
                               JAxStringResource(isAngle ? MSG_EXPORT_DEGREES_MINUTES_SECONDS : MSG_EXPORT_FRACTIONAL));
    FillUnits();
    if (const auto stored = TQu::FindAttribute<KYxFormatExportParamAttribute>(*m_parameter)) {
        m_format = stored->GetFormat();
        if (!SelectUnit(m_format.unit)) // the parameter has measured something else since, which has no such form
            m_format.englishLengthDisplay = m_format.degreeDisplay = 0;
    } else {
        TakeFormOfEquation();
    }
    m_types.SetCurSel(m_format.type == KYxExportFormat::Number ? 1 : 0);
    ShowFormat();
    return TRUE;
}

// --- Units -----------------------------------------------------------------------------------------------------------

void QVxFormatExportParamDlg::FillUnits()
{
    const std::wstring own = m_parameter->GetUnit().GetText();
    const int ownIndex = QVxUnitCatalog::Find(own);
    if (ownIndex == QVxUnitCatalog::kNone)
        m_units.AddString(own);
    for (int i = 0; i < QVxUnitCatalog::kSize; ++i) // some groups measure different things
        if (i == ownIndex || (QVxUnitCatalog::GetGroup(i) == m_group && IsUnitFor(i, m_parameter->GetUnit())))
            m_units.AddString(QVxUnitCatalog::GetAbbreviation(i));
    SelectUnit(own);
}

bool QVxFormatExportParamDlg::SelectUnit(const std::wstring& text)
{
    const int index = m_units.FindStringExact(-1, text);
    KYxUnitComplex unit;
    if (index == CB_ERR || (!text.empty() && !KYxUnitUtil::ParseUnit(text, unit)))
        return false;
    m_units.SetCurSel(index);
    m_unit = unit;
    return true;
}

void QVxFormatExportParamDlg::TakeFormOfEquation()
{
    const KYxUnitContext units(m_parameter->GetFragment()->GetUnitManager());
    double value = 0;
    const KYxExprTreePtr tree =
        KYxUnitUtil::CreateExpressionNumeric(m_parameter->GetEquation(), units, &m_parameter->GetUnit(), value);
    const auto* number = dynamic_cast<const KYxExprNumeric*>(tree.get());
    const KYxUnitSimple::ECode unit = m_unit.GetSimpleUnit().Code();
    if (!number || number->GetEnglishLengthDisplay() == KYxUnit::Decimal ||
        (unit != KYxUnitSimple::Inch && unit != KYxUnitSimple::Foot))
        return;
    constexpr int kFinest = 7;
    const bool hasFeet = number->GetEnglishLengthDisplay() == KYxUnit::FeetAndInches;
    SelectUnit(KYxUnitSimple(hasFeet ? KYxUnitSimple::Foot : KYxUnitSimple::Inch).GetText());
    m_format.englishLengthDisplay = number->GetEnglishLengthDisplay();
    m_format.generalPrecision = m_format.fractionalPowerOfTwo = kFinest;
}

// --- What the user changes -------------------------------------------------------------------------------------------

void QVxFormatExportParamDlg::OnTypeChange()
{
    m_format.type = static_cast<KYxExportFormat::EType>(m_types.GetItemData(m_types.GetCurSel()));
    ShowFormat();
}

void QVxFormatExportParamDlg::OnUnitChange()
{
    CString text;
    m_units.GetLBText(m_units.GetCurSel(), text);
    SelectUnit(text);
    ShowFormat();
}

void QVxFormatExportParamDlg::OnFormChange()
{
    const bool isOther = m_forms.GetCurSel() == 1;
    if (m_group == QVxUnitCatalog::Angles) {
        m_format.degreeDisplay = isOther;
    } else {
        m_format.englishLengthDisplay = isOther ? KYxUnit::Fractional : KYxUnit::Decimal;
        if (isOther)
            m_format.fractionalPowerOfTwo = m_format.generalPrecision;
    }
    ShowFormat();
}

void QVxFormatExportParamDlg::OnPrecisionChange()
{
    const int precision = m_precisions.GetPrecision();
    if (m_group == QVxUnitCatalog::Angles)
        m_format.angularPrecision = precision;
    else if (m_format.englishLengthDisplay)
        m_format.fractionalPowerOfTwo = precision;
    else
        m_format.generalPrecision = precision;
    ShowFormat();
}

void QVxFormatExportParamDlg::OnOptionClick()
{
    m_format.withUnit = IsDlgButtonChecked(IDC_EXPORT_WITH_UNIT);
    m_format.withLeadingZeros = IsDlgButtonChecked(IDC_EXPORT_LEADING_ZEROS);
    m_format.withTrailingZeros = IsDlgButtonChecked(IDC_EXPORT_TRAILING_ZEROS);
    SetDlgItemText(IDC_EXPORT_PREVIEW, WriteValue());
}

// --- What the controls show ------------------------------------------------------------------------------------------

bool QVxFormatExportParamDlg::CanHaveForms() const
{
    const KYxUnitSimple::ECode unit = m_unit.GetSimpleUnit().Code();
    return m_format.type == KYxExportFormat::Text &&
           (unit == KYxUnitSimple::Foot || unit == KYxUnitSimple::Inch || unit == KYxUnitSimple::Degree);
}

void QVxFormatExportParamDlg::ShowFormat()
{
    const bool isFoot = m_unit.GetSimpleUnit().Code() == KYxUnitSimple::Foot;
    if (!CanHaveForms())
        m_format.englishLengthDisplay = m_format.degreeDisplay = 0;
    else if (m_format.englishLengthDisplay)
        m_format.englishLengthDisplay = isFoot ? KYxUnit::FeetAndInches : KYxUnit::Fractional;
    m_forms.EnableWindow(CanHaveForms());
    m_forms.SetCurSel(IsDecimal() ? 0 : 1);

    const bool isAngle = m_group == QVxUnitCatalog::Angles;
    m_precisions.Init(isAngle                         ? m_format.angularPrecision
                      : m_format.englishLengthDisplay ? m_format.fractionalPowerOfTwo
                                                      : m_format.generalPrecision,
                      IsDecimal(), !isAngle);

    const bool isText = m_format.type == KYxExportFormat::Text;
    const bool hasSigns = m_format.degreeDisplay || (m_format.englishLengthDisplay && isFoot); // which tell the unit
    const bool isDecimalText = isText && IsDecimal();
    const bool hadZeros = GetDlgItem(IDC_EXPORT_LEADING_ZEROS)->IsWindowEnabled();
    if (isDecimalText && !hadZeros)
        m_format.withLeadingZeros = m_format.withTrailingZeros = true;
    ShowOption(IDC_EXPORT_WITH_UNIT, m_format.withUnit, isText && !hasSigns);
    ShowOption(IDC_EXPORT_LEADING_ZEROS, m_format.withLeadingZeros, isDecimalText);
    ShowOption(IDC_EXPORT_TRAILING_ZEROS, m_format.withTrailingZeros, isDecimalText);
    SetDlgItemText(IDC_EXPORT_PREVIEW, WriteValue());
}

void QVxFormatExportParamDlg::ShowOption(UINT id, bool& value, bool isOffered)
{
    value = value && isOffered;
    GetDlgItem(id)->EnableWindow(isOffered);
    CheckDlgButton(id, value ? BST_CHECKED : BST_UNCHECKED);
}

std::wstring QVxFormatExportParamDlg::WriteValue() const
{
    const double value = m_parameter->GetValue();
    if (m_format.degreeDisplay)
        return KYxUnitUtil::FormatDegrees(value / m_unit.InternalFactor(), m_format.angularPrecision);
    if (m_format.englishLengthDisplay) {
        const int power = m_format.fractionalPowerOfTwo;
        const KYxUnitSimple inch(KYxUnitSimple::Inch);
        const double inches = value / inch.InternalFactor();
        if (m_format.englishLengthDisplay == KYxUnit::FeetAndInches) {
            const double rounded = std::ldexp(KYxUnitUtil::Round(std::ldexp(std::abs(inches), power)), -power);
            const double feet = std::floor(rounded / 12);
            return KYxUnitUtil::WithSign(value, KYxUnitUtil::FormatFraction(feet, 0) + L"' " +
                                                    KYxUnitUtil::FormatFraction(rounded - 12 * feet, power) + L"\"");
        }
        return KYxUnitUtil::FormatFraction(inches, power) + (m_format.withUnit ? L" " + inch.GetText() : L"");
    }
    KYxUnitContext units(m_parameter->GetFragment()->GetUnitManager());
    KYxUnitDisplaySettings display = *units.DisplaySettings();
    display.linearPrecision = uint16_t(m_format.generalPrecision);
    display.angularPrecision = uint16_t(m_format.angularPrecision);
    display.leadingZeros = m_format.withLeadingZeros || m_format.type == KYxExportFormat::Number;
    display.trailingZeros = m_format.withTrailingZeros;
    units.SetDisplaySettings(display);
    return m_unit.ReconstructString(units, value,
                                    m_format.withUnit ? KYxUnitSimple::ValueWithUnit : KYxUnitSimple::ValueOnly);
}

void QVxFormatExportParamDlg::OnOK()
{
    m_format.unit = m_unit.GetText();
    QVxFormatExportParamData data(m_format);
    data.SetApplyToAll(IsDlgButtonChecked(IDC_EXPORT_APPLY_TO_ALL) == BST_CHECKED);
    KAxDocUtil::DocumentOf(m_parameter)->ProcessChangeRequest(*MakeCounted<FormatExportParamReq>(m_parameter, data));
    QVxDialog::OnOK();
}
