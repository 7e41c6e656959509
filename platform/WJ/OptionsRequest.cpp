#include "WJ/OptionsRequest.h"

#include "ZOSrv/Preferences.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Util.h"

IMPLEMENT_CHANGE_REQUEST(WOxOptionsRequest, ZOxNoTxnRequest, L"DialogOptions")

WOxOptionsRequest::WOxOptionsRequest()
    : ZOxNoTxnRequest(0, TQU_CHANGES_SETTINGS),
      m_expandsConstraintDialog(KAxUtil::GetPreferences()->GetAssemblyPreferences()->GetExpandConstraintDialog())
{
}

void WOxOptionsRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"ExpandConstraintDialog", m_expandsConstraintDialog);
}

JAxResult WOxOptionsRequest::_Execute(ZOxSceneDoc*)
{
    KAxUtil::GetPreferences()->GetAssemblyPreferences()->SetExpandConstraintDialog(m_expandsConstraintDialog);
    return {};
}
