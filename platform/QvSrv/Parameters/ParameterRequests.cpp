/*
 * Makes, edits and re-evaluates parameters of a document by way of change requests. ParamData
 * carries the wanted state as optional fields: creating picks the kind of parameter from them,
 * while editing checks them against the kind that is already there. Both then pass through
 * SetProperties, which handles what all kinds have in common. The third request leaves ParamData
 * aside and walks through the variables of the design unit to set their tolerances. The argument
 * exchange of each request covers the same data that its execution uses.
 */
#include "QvSrv/Parameters/ParameterRequests.h"

#include "QvSrv/Dimension/Resources.h"
#include "QvSrv/Parameters/Resources.h"
#include "QvSrv/SheetMetal/Util.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/DesignUnit.h"
#include "ky/Parameters/ParamUtil.h"

IMPLEMENT_CHANGE_REQUEST(QVxCreateParamEqnReq, ZOxChangeRequest, L"CreateParameter")
IMPLEMENT_CHANGE_REQUEST(QVxEditParamEqnReq, ZOxChangeRequest, L"EditParameter")
IMPLEMENT_CHANGE_REQUEST(QVxResetRealsComputeTypeReq, ZOxChangeRequest, L"ResetTolerances")

void ParamData::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", name);
    arguments(L"Unit", unit);
    arguments(L"Equation", equation);
    arguments(L"Comment", comment);
    arguments(L"Text", string);
    arguments(L"Boolean", boolean);
    arguments(L"Exported", isExported);
    arguments(L"Key", isKey);
    arguments(L"Broken", isBroken);
    arguments(L"CustomValue", allowsCustomValue);
    arguments(L"CustomOrder", allowsCustomOrder);

    // A list that isn't given differs from an empty one, which means that the user types the
    // value. The flag keeps the two apart, as zero items alone would not.
    bool hasValues = valueList.has_value();
    arguments.Optional(L"HasValues", hasValues);
    if (!hasValues)
        return;
    // The exchange works on a plain vector, so the list is copied out of the optional and put back
    // afterwards.
    std::vector<std::wstring> values = valueList.value_or(std::vector<std::wstring>());
    arguments.List(L"Value", values,
                   [&](std::wstring& value, const std::wstring& number) { arguments(L"Value" + number, value); });
    valueList = values;
}

namespace {

JAxResult Refuse(const JAxResult& reason)
{
    // A result that is no error passes unchanged, so callers can wrap a call without testing it
    // first.
    return reason.IsError() ? JAxResult(MSG_QV_PARAMETER_REFUSED, {reason.GetString()}) : reason;
}

JAxResult ReadUnit(const std::wstring& text, KYxUnitComplex& unit)
{
    return KYxUnitUtil::ParseUnit(text, unit) ? JAxResult() : JAxResult(MSG_QV_PARAMETER_NO_UNIT, {text});
}

// The value of a parameter that exists, with the unit that it gets.
JAxResult SetValue(const TQuRef<KYxScalar>& parameter, const ParamData& data)
{
    // The type of the existing parameter decides which value is accepted. A text or a boolean has
    // neither equation nor unit, so data with one of these is answered with
    // MSG_QV_PARAMETER_OTHER_KIND, which isn't wrapped by Refuse.
    if (const auto text = TQuRefCast<KYxSimpleString>(parameter)) {
        if (data.string)
            text->SetValue(*data.string);
        return data.equation || data.boolean || data.unit ? JAxResult(MSG_QV_PARAMETER_OTHER_KIND) : JAxResult();
    }
    if (const auto boolean = TQuRefCast<KYxBool>(parameter)) {
        if (data.boolean)
            boolean->SetValue(*data.boolean);
        return data.equation || data.string || data.unit ? JAxResult(MSG_QV_PARAMETER_OTHER_KIND) : JAxResult();
    }
    const auto real = TQuRefCast<KYxReal>(parameter);
    if (!real || data.string || data.boolean)
        return JAxResult(MSG_QV_PARAMETER_OTHER_KIND);
    // The unit comes before the equation: with "mm" and "5", the parameter already has mm when
    // ChangeEquation gets the "5". A driven parameter takes the new unit too, but a given equation
    // is passed over without an error.
    if (data.unit) {
        KYxUnitComplex unit;
        JAxResult error = ReadUnit(*data.unit, unit);
        if (error.IsOk())
            error = real->SetUnit(unit);
        if (error.IsError())
            return Refuse(error);
    }
    // A value that is only measured keeps its expression.
    return data.equation && !KYxParamUtil::IsDriven(*real)
               ? Refuse(KYxParamUtil::ChangeEquation(*real, ZUxUtil::TakeRulesOfBody(real, *data.equation)))
               : JAxResult();
}

// Each test asks whether a field is given, not whether it is true. So isBroken = false clears the
// mark, and an empty isBroken leaves it alone.
void SetProperties(KYxScalar& parameter, const ParamData& data)
{
    if (data.comment)
        parameter.SetComment(*data.comment);
    if (data.isExported)
        parameter.SetExportedParameter(*data.isExported);
    if (data.isKey)
        parameter.SetKeyParameter(*data.isKey);
    if (data.isBroken)
        parameter.SetBroken(*data.isBroken);
    if (data.valueList)
        parameter.SetValueList(*data.valueList);
    if (data.allowsCustomValue)
        parameter.SetAllowCustomValue(*data.allowsCustomValue);
    if (data.allowsCustomOrder)
        parameter.SetAllowCustomOrder(*data.allowsCustomOrder);
}

} // namespace

// --- A new one -------------------------------------------------------------------------------------------------------

QVxCreateParamEqnReq::QVxCreateParamEqnReq() : QVxCreateParamEqnReq(ParamData()) {}

QVxCreateParamEqnReq::QVxCreateParamEqnReq(const ParamData& data)
    : ZOxChangeRequest(MSG_QV_ADD_PARAMETER, TQU_CHANGES_MODEL), m_data(data)
{
}

// The first value found decides the kind: text, then boolean, then number. A text or boolean gets
// only its name here, and _Execute adds the value; a number needs its equation and unit at once.
// Empty data gives a number with equation "1" and the constant unit; name "d" with unit "mm" gives
// "1" in mm.
JAxResult QVxCreateParamEqnReq::Make(KYxFragment& fragment)
{
    const std::wstring name = m_data.name.value_or(std::wstring());
    // Hands the typed reference on to m_parameter. Its callers keep the error in a variable first,
    // because the reference is copied as an argument and C++ doesn't say which argument is
    // evaluated first: a nested call could copy it while still empty.
    const auto take = [&](auto parameter, const JAxResult& error) {
        m_parameter = parameter;
        return error;
    };
    if (m_data.string) {
        TQuRef<KYxSimpleString> text;
        const JAxResult error = fragment.NewUserParameter(name, text);
        return take(text, error);
    }
    if (m_data.boolean) {
        TQuRef<KYxBool> boolean;
        const JAxResult error = fragment.NewUserParameter(name, boolean);
        return take(boolean, error);
    }
    KYxUnitComplex unit(KYxUnitSimple::Constant);
    if (m_data.unit)
        if (JAxResult error = ReadUnit(*m_data.unit, unit); error.IsError())
            return error;
    TQuRef<KYxReal> real;
    const JAxResult error = fragment.NewUserParameter(name, m_data.equation.value_or(L"1"), unit, real);
    return take(real, error);
}

JAxResult QVxCreateParamEqnReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(document->GetTQuDb());
    if (!owner)
        return JAxResult(MSG_QV_NO_PARAMETERS);
    // Forgets the result of an earlier execution, since Make can return for a bad unit before it
    // assigns m_parameter.
    m_parameter = {};
    if (JAxResult error = Make(*owner->GetFragment()); error.IsError())
        return Refuse(error);
    // The optionals hold a value here, because Make creates a text or a boolean only when the data
    // has one.
    if (const auto text = TQuRefCast<KYxSimpleString>(m_parameter))
        text->SetValue(*m_data.string);
    else if (const auto boolean = TQuRefCast<KYxBool>(m_parameter))
        boolean->SetValue(*m_data.boolean);
    SetProperties(*m_parameter, m_data);
    if (m_format)
        FormatExportParamReq::SetFormat(*m_parameter, m_format->format);
    return {};
}

void QVxCreateParamEqnReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    m_data.ExchangeArguments(arguments);
    // Tells a format that isn't given from a default one, as with the value list.
    bool hasFormat = m_format.has_value();
    arguments.Optional(L"HasFormat", hasFormat);
    if (!hasFormat)
        return;
    QVxFormatExportParamData format = m_format.value_or(QVxFormatExportParamData());
    FormatExportParamReq::Exchange(arguments, format.format);
    m_format = format;
}

// --- One that exists -------------------------------------------------------------------------------------------------

QVxEditParamEqnReq::QVxEditParamEqnReq() : QVxEditParamEqnReq(TQuRef<KYxScalar>()) {}

QVxEditParamEqnReq::QVxEditParamEqnReq(const TQuRef<KYxScalar>& parameter, const ParamData& data)
    : ZOxChangeRequest(MSG_QV_EDIT_PARAMETER, TQU_CHANGES_MODEL), m_parameter(parameter), m_data(data)
{
}

void QVxEditParamEqnReq::AddToCustomFolder(const std::wstring& privateName)
{
    // There is one action per request, so the last of these calls, DeleteParameter or Localize
    // decides.
    m_action = AddToFolder;
    m_folder = privateName;
}

void QVxEditParamEqnReq::RemoveFromCustomFolder(const std::wstring& privateName)
{
    m_action = RemoveFromFolder;
    m_folder = privateName;
}

// Any action but Change returns from the switch, so the data and the compute type count only for
// Change. Its steps run in the order name, value, properties, tolerance, and the first that fails
// ends the request.
JAxResult QVxEditParamEqnReq::_Execute(ZOxSceneDoc*)
{
    if (!m_parameter)
        return JAxResult(MSG_QV_NO_PARAMETER);
    switch (m_action) {
    case Delete:
        if (!m_parameter->CanDelete({}))
            return JAxResult(MSG_QV_PARAMETER_IN_USE, {m_parameter->GetName()});
        TQuRefDeleteTarget(m_parameter);
        return {};
    case MakeLocal:
        // Broken marks a parameter that its workbook no longer supplies, which means nothing once
        // the link is gone.
        m_parameter->SetLinked(false);
        m_parameter->SetBroken(false);
        return {};
    case AddToFolder:
    case RemoveFromFolder:
        KYxCustomFolderParamAttr::SetInFolder(*m_parameter, m_folder, m_action == AddToFolder);
        return {};
    case Change:
        break;
    }
    if (m_data.name)
        if (JAxResult error = m_parameter->Rename(*m_data.name); error.IsError())
            return Refuse(error);
    // Passed on as it is: SetValue has already wrapped the reasons that need it, and a second
    // Refuse would nest the messages.
    if (JAxResult error = SetValue(m_parameter, m_data); error.IsError())
        return error;
    SetProperties(*m_parameter, m_data);
    // A compute type given for a text or boolean is ignored without an error.
    const auto real = TQuRefCast<KYxReal>(m_parameter);
    if (!real || !m_computeType)
        return {};
    // The tolerance is read, changed in one field and written back, so that its type and other
    // values stay.
    KYxRealToleranceInfo tolerance = real->GetTolerance();
    tolerance.setting = *m_computeType;
    return real->SetTolerance(tolerance);
}

void QVxEditParamEqnReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Parameter", m_parameter);
    arguments.Optional(L"Action", m_action);
    arguments.Optional(L"Folder", m_folder);
    arguments(L"ComputeType", m_computeType);
    m_data.ExchangeArguments(arguments);
}

// --- All tolerances --------------------------------------------------------------------------------------------------

QVxResetRealsComputeTypeReq::QVxResetRealsComputeTypeReq(KYxReal::EComputeType type)
    : ZOxChangeRequest(MSG_QV_TOLERANCES_OF_ALL, TQU_CHANGES_MODEL), m_type(type)
{
}

JAxResult QVxResetRealsComputeTypeReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxDesignUnit> owner = KYxDesignUnit::Of(document->GetTQuDb());
    if (!owner)
        return JAxResult(MSG_QV_NO_PARAMETERS);
    // Texts, booleans and numbers whose tolerance type is Default are skipped. The first error
    // ends the loop, and the variables after it aren't visited.
    for (const auto& [id, parameter] : owner->GetFragment()->GetVariables()) {
        const auto real = TQuRefCast<KYxReal>(parameter);
        if (!real || real->GetTolerance().type == KYxRealToleranceInfo::Default)
            continue;
        KYxRealToleranceInfo tolerance = real->GetTolerance();
        tolerance.setting = m_type;
        if (JAxResult error = real->SetTolerance(tolerance); error.IsError())
            return error;
    }
    return {};
}

void QVxResetRealsComputeTypeReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Type", m_type);
}
