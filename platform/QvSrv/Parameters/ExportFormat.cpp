/*
 * Stores with a parameter the format in which it is exported and, if asked, gives that format to
 * the other exported parameters of the same scalar type in its fragment. The format lives in an
 * attribute of the parameter, and _Execute sets it through SetFormat for the chosen one and the
 * others alike.
 */
#include "QvSrv/Parameters/ExportFormat.h"

#include "QvSrv/Dimension/Resources.h"
#include "QvSrv/Parameters/Resources.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(FormatExportParamReq, ZOxChangeRequest, L"ExportFormat")

FormatExportParamReq::FormatExportParamReq() : FormatExportParamReq({}, {}) {}

FormatExportParamReq::FormatExportParamReq(const TQuRef<KYxScalar>& parameter, const QVxFormatExportParamData& data)
    : ZOxChangeRequest(MSG_QV_EXPORT_FORMAT, TQU_CHANGES_MODEL), m_parameter(parameter), m_data(data)
{
}

void FormatExportParamReq::SetFormat(KYxScalar& parameter, const KYxExportFormat& format)
{
    // An attribute that is there already is used again, so a second format replaces the first. A
    // new one goes into the segment of the parameter itself.
    TQuRef<KYxFormatExportParamAttribute> attribute = TQu::FindAttribute<KYxFormatExportParamAttribute>(parameter);
    if (!attribute)
        attribute = KYxNewAttribute<KYxFormatExportParamAttribute>(parameter, *parameter.GetSegment());
    attribute->SetFormat(format);
}

JAxResult FormatExportParamReq::_Execute(ZOxSceneDoc*)
{
    if (!m_parameter)
        return JAxResult(MSG_QV_NO_PARAMETER);
    // The chosen parameter gets the format even if it isn't exported. The loop below asks for
    // that.
    SetFormat(*m_parameter, m_data.format);
    if (!m_data.applyToAll)
        return {};
    // What measures something else keeps its unit, which has no such form.
    const auto given = TQuRefCast<KYxReal>(m_parameter);
    for (const auto& [id, each] : m_parameter->GetFragment()->GetVariables()) {
        if (!each || !each->IsExportedParameter() || each->GetScalarType() != m_parameter->GetScalarType())
            continue;
        // A fresh copy in each round, so that a unit put in for one parameter doesn't reach the
        // next. If a length gets a format in mm, other lengths get mm too, while an angle keeps
        // its own unit and has both displays set to 0.
        KYxExportFormat format = m_data.format;
        if (const auto real = TQuRefCast<KYxReal>(each);
            real && real->GetUnit().BaseType() != given->GetUnit().BaseType()) {
            format.unit = real->GetUnit().GetText();
            format.englishLengthDisplay = format.degreeDisplay = 0;
        }
        SetFormat(*each, format);
    }
    return {};
}

void FormatExportParamReq::Exchange(ZOxRequestArguments& arguments, KYxExportFormat& format)
{
    arguments(L"FormatType", format.type);
    arguments(L"FormatUnit", format.unit);
    arguments(L"EnglishLengthDisplay", format.englishLengthDisplay);
    arguments(L"DegreeDisplay", format.degreeDisplay);
    arguments(L"GeneralPrecision", format.generalPrecision);
    arguments(L"FractionalPowerOfTwo", format.fractionalPowerOfTwo);
    arguments(L"AngularPrecision", format.angularPrecision);
    arguments(L"WithUnit", format.withUnit);
    arguments(L"WithLeadingZeros", format.withLeadingZeros);
    arguments(L"WithTrailingZeros", format.withTrailingZeros);
}

void FormatExportParamReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Parameter", m_parameter);
    Exchange(arguments, m_data.format);
    arguments(L"ApplyToAll", m_data.applyToAll);
}
