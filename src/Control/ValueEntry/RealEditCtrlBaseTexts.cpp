// What the texts of value edits mean, and what is told about them.
#include "Control/ValueEntry/RealEditCtrlBase.h"
#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "WyKernel/UnitEquationParser.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/TxnMgr.h"

#include <cwctype>

namespace {

// Drawings and presentations only show the parameters of others. Without a fragment the active document counts.
bool MayNameParameters(const TQuRef<KYxFragment>& fragment)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(fragment);
    if (!document)
        document = KAxDocUtil::GetActiveDocument();
    const int type = document ? document->GetDocumentType() : 0;
    return type != QOxDocument::DrawingDocument && type != QOxDocument::PresentationDocument;
}

std::wstring DescribeUnits(const KYxUnitContext& context, const KYxUnitComplex& expected, const KYxUnitComplex& entered)
{
    if (entered.BaseType() == KYxDimension{})
        return JAx::LoadJAxMessage(MSG_VALUE_NO_UNITS);
    const std::wstring wanted = expected.ReconstructString(context, 0, KYxUnitSimple::UnitOnly);
    const std::wstring given = entered.ReconstructString(context, 0, KYxUnitSimple::UnitOnly);
    return expected.BaseType() == KYxDimension{} ? JAx::LoadJAxMessage(MSG_VALUE_WITHOUT_UNIT, given)
                                                 : JAx::LoadJAxMessage(MSG_VALUE_OTHER_UNITS, wanted, given);
}

} // namespace

// --- For any text

bool QVxRealEditCtrlBase::ParseCurrentValue(std::wstring_view text, const QVxValueContext& context, double& value)
{
    const std::wstring name = KYxUnitUtil::SplitEquation(text).name;
    const bool isOwnName = context.parameter && name == context.parameter->GetName();
    const bool mayName = isOwnName || (context.allowRename && MayNameParameters(context.fragment));

    double parsed = 0;
    if (!KYxUnitUtil::IsValidEqn(text, parsed, context.units, &context.expectedUnit, nullptr, mayName))
        return false;
    const auto isTaken = [&] {
        return !name.empty() && !isOwnName && context.fragment && context.fragment->FindVariable(name);
    };
    // A preview of what is being typed may have made the parameter already. It comes again by itself.
    if (isTaken())
        TQuTxnMgr::TakeBackPreviews();
    if (isTaken())
        return false;
    value = parsed;
    return true;
}

bool QVxRealEditCtrlBase::AreUnitsValid(std::wstring_view text, const QVxValueContext& context, std::wstring* message,
                                        std::wstring_view messagePrefix)
{
    double value = 0;
    KYxUnitComplex unit;
    if (KYxUnitUtil::IsValidEqn(text, value, context.units, &context.expectedUnit, &unit, true) &&
        unit.BaseType() == context.expectedUnit.BaseType())
        return true;
    if (message)
        message->append(messagePrefix).append(DescribeUnits(context.units, context.expectedUnit, unit));
    return false;
}

bool QVxRealEditCtrlBase::IsRangeValid(double value, const QVxValueLimit& lower, const QVxValueLimit& upper)
{
    if (lower.value == upper.value)
        return true;
    // An inclusive limit may be missed by the resolution, an exclusive one must be kept clear by it.
    const double resolution = vyx::get_resabs();
    if (upper.isSet && value - upper.value > (upper.isInclusive ? resolution : -resolution))
        return false;
    return !lower.isSet || lower.value - value <= (lower.isInclusive ? resolution : -resolution);
}

bool QVxRealEditCtrlBase::ShowFullExpression(ZOxSceneDoc* document)
{
    if (!document)
        document = KAxDocUtil::GetActiveDocument();
    if (document && document->GetDocumentType() == QOxDocument::AssemblyDocument)
        document = KAxDocUtil::GetActiveServerDocument();
    if (!document)
        return false;
    const TQuRef<KYxUnitManager> units = KYxUnitManager::Of(document->GetTQuDb());
    return units && units->GetParameterDisplay() == KYxUnitManager::Expression;
}

bool QVxRealEditCtrlBase::CanDisplayImperialConversionMenus(const KYxUnitContext& units, const KYxUnitComplex& unit,
                                                            std::wstring_view text,
                                                            KYxUnit::EnglishLengthDisplay& display, double& value)
{
    if (unit.IsEmpty() || !QVxUnitUtil::IsImperialCurrentUnitSystem(units))
        return false;
    const KYxExprTreePtr tree = KYxUnitEquationParser::ParseExpression(text, units);
    const auto* number = dynamic_cast<const KYxExprNumeric*>(tree.get());
    const bool hasUnit = number && !number->GetUnit().IsEmpty(); // otherwise that of the field is meant
    if (!number || !QVxUnitUtil::IsImperialUnit(hasUnit ? number->GetUnit() : unit))
        return false;
    display = number->GetEnglishLengthDisplay();
    value = number->GetValue() * (hasUnit ? 1 : unit.InternalFactor());
    return true;
}

bool QVxRealEditCtrlBase::IsEmptyInputValue(std::wstring_view text)
{
    return std::ranges::all_of(text, [](wchar_t c) { return std::iswspace(c) != 0; });
}

// --- For the field's text

KYxUnitContext QVxRealEditCtrlBase::MakeUnitContext() const
{
    KYxUnitContext units(m_unitManager);
    if (!m_unitManager && KAxDocUtil::GetActiveDocument()) // drawings have no units of their own
        units.SetDisplaySettings({});
    units.SetLookupFnCtx(m_lookup ? *m_lookup : KYxUnitUtil::LookupIn(m_fragment));
    return units;
}

QVxValueContext QVxRealEditCtrlBase::MakeValueContext() const
{
    return {MakeUnitContext(), m_fragment, m_expectedUnit, m_parameter, m_allowParamRename};
}

bool QVxRealEditCtrlBase::IsParamRenameAllowed() const
{
    return m_allowParamRename && MayNameParameters(m_fragment);
}

bool QVxRealEditCtrlBase::ParseCurrentValue(double& value)
{
    const std::optional<double> shown = GetShownValue();
    if (!shown)
        return ParseCurrentValue(GetValueText(), MakeValueContext(), value);
    value = *shown;
    return true;
}

std::wstring QVxRealEditCtrlBase::FindFaultOfName() const
{
    const std::wstring name = KYxUnitUtil::SplitEquation(GetValueText()).name;
    const bool isNew = !name.empty() && (!m_parameter || name != m_parameter->GetName());
    return isNew && m_fragment && IsParamRenameAllowed() ? m_fragment->CheckNewName(name).GetString() : std::wstring();
}

bool QVxRealEditCtrlBase::IsContentParseable()
{
    double value = 0;
    return ParseCurrentValue(value);
}

bool QVxRealEditCtrlBase::IsRangeValid()
{
    double value = 0;
    return m_lower.value == m_upper.value || (!m_lower.isSet && !m_upper.isSet) ||
           (ParseCurrentValue(value) && IsRangeValid(value));
}

bool QVxRealEditCtrlBase::IsRangeValid(double value)
{
    return IsRangeValid(value, m_lower, m_upper);
}

bool QVxRealEditCtrlBase::AreUnitsValid(std::wstring* message)
{
    return AreUnitsValid(message, GetValueText());
}

bool QVxRealEditCtrlBase::AreUnitsValid(std::wstring* message, const CString& text) const
{
    const std::wstring prefix = m_unitsMessage ? JAx::LoadJAxMessage(m_unitsMessage) : std::wstring();
    return AreUnitsValid(text, MakeValueContext(), message, prefix);
}

bool QVxRealEditCtrlBase::IsValueWithUnits() const
{
    const CString text = GetValueText();
    const size_t lastOfNumber = text.find_last_of(L"0123456789.,");
    const size_t start = lastOfNumber == CString::npos ? 1 : std::max<size_t>(lastOfNumber + 1, 1);
    KYxUnitComplex unit;
    return start < text.size() && KYxUnitUtil::ParseUnit(text.substr(start), unit);
}

CString QVxRealEditCtrlBase::FormatWindowText(const CString& text) const
{
    const CString name = m_parameter ? CString(m_parameter->GetName()) : CString();
    if (text.IsEmpty() || name.IsEmpty() || HasDisplayText() || !MayNameParameters(m_fragment) ||
        !ShowFullExpression(KAxDocUtil::DocumentOf(m_fragment)))
        return text;
    const int equals = text.Find(L'=');
    if (equals > 0)
        return text;
    return equals == 0 ? name + text : name + L"=" + text;
}

CString QVxRealEditCtrlBase::GetFullValue() const
{
    CString text;
    if (HasDisplayText()) {
        GetWindowText_Base(text);
        return text;
    }
    KYxUnitContext units = MakeUnitContext();
    if (KYxUnitDisplaySettings* settings = units.DisplaySettings())
        settings->fullValue = true;
    KYxUnitUtil::ConvertAndDisplayString(units, m_expectedUnit, GetValueText(), text);
    return text;
}

// --- Tool tip

CString QVxRealEditCtrlBase::GetToolTipDefaultFormat() const
{
    CString format = GetName();
    if (m_parameter) {
        const CString parameter = m_parameter->GetName();
        if (format.IsEmpty() || format.CompareNoCase(parameter) == 0)
            format = parameter;
        else
            format += L"\n" + parameter;
    }
    return format.IsEmpty() || format == L"-1" ? CString(L"%s") : CString(format + L" = %s");
}

CString QVxRealEditCtrlBase::GetToolTipFormat() const
{
    return (m_toolTipFormat.IsEmpty() ? GetToolTipDefaultFormat() : m_toolTipFormat) + m_validRangeToolTip;
}

CString QVxRealEditCtrlBase::GetToolTipText()
{
    const auto describe = [this](const std::wstring& value) {
        CString text = GetToolTipFormat();
        text.Replace(L"%s", value);
        return text;
    };
    if (HasDisplayText())
        return describe(GetDisplayText());
    const CString text = GetValueText();
    double value = 0;
    if (!ParseCurrentValue(value)) {
        const std::wstring fault = FindFaultOfName();
        return text.IsEmpty() ? describe({}).TrimRight()
                              : CString(fault.empty() ? JAx::LoadJAxMessage(m_parsingToolTip) : fault);
    }
    if (!IsRangeValid(value))
        return JAx::LoadJAxMessage(m_rangeToolTip) + m_validRangeToolTip;
    std::wstring message = JAx::LoadJAxMessage(MSG_VALUE_UNITS_DIFFER);
    if (!AreUnitsValid(nullptr) && !AreUnitsValid(text, MakeValueContext(), &message))
        return message;
    return describe(KYxUnitUtil::ConvertAndDisplayDouble(MakeUnitContext(), nullptr, m_expectedUnit, value));
}
