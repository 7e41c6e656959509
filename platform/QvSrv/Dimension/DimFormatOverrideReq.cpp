#include "QvSrv/Dimension/DimFormatOverrideReq.h"

#include "QvSrv/Dimension/Resources.h"
#include "ZOSrv/Util.h"

IMPLEMENT_DYNCREATE(DimFormatOverrideReq, ZOxScriptedRequest)

namespace {
const auto registration =
    KAxUtil::GetTranscriptMgr() -> RegisterRequest(DimFormatOverrideReq::GetThisClass(), L"DimFormatOverride");
} // namespace

DimFormatOverrideReq::DimFormatOverrideReq(const TQuRef<KYxReal>& real)
    : ZOxScriptedRequest(TQU_CHANGES_MODEL), m_real(real),
      m_display(real ? real->GetLengthDisplay() : KYxUnit::AsInDocument)
{
}

void DimFormatOverrideReq::SetDimFormatOverride(KYxUnit::EnglishLengthDisplay display)
{
    m_isModified = m_isModified || display != m_display;
    m_display = display;
}

JAxStringResource DimFormatOverrideReq::GetRequestIdentity() const
{
    return MSG_QV_DIMENSION_FORMAT;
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
    arguments(L"Parameter", m_real);
    arguments(L"Display", m_display);
}
