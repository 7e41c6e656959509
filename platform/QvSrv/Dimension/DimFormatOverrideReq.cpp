/*
 * Carries a choice of length display from a dialog to a parameter: the constructor reads the
 * present one, the setter changes only the request, and _Execute writes it to the parameter.
 */
#include "QvSrv/Dimension/DimFormatOverrideReq.h"

#include "QvSrv/Dimension/Resources.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(DimFormatOverrideReq, ZOxChangeRequest, L"DimFormatOverride")

DimFormatOverrideReq::DimFormatOverrideReq(const TQuRef<KYxReal>& real)
    : ZOxChangeRequest(MSG_QV_DIMENSION_FORMAT, TQU_CHANGES_MODEL), m_real(real),
      m_display(real ? real->GetLengthDisplay() : KYxUnit::AsInDocument)
{
}

void DimFormatOverrideReq::SetDimFormatOverride(KYxUnit::EnglishLengthDisplay display)
{
    // Compares with the last choice, not the first, and never goes back to false.
    m_isModified = m_isModified || display != m_display;
    m_display = display;
}

JAxResult DimFormatOverrideReq::_Execute(ZOxSceneDoc*)
{
    if (!m_real)
        return JAxResult(MSG_QV_NO_PARAMETER);
    m_real->SetLengthDisplay(m_display);
    return {};
}

void DimFormatOverrideReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // Whether the request was modified is not among the arguments.
    arguments(L"Parameter", m_real);
    arguments(L"Display", m_display);
}
