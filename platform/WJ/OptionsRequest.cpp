#include "WJ/OptionsRequest.h"

#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(WOxOptionsRequest, ZOxNoTxnRequest, L"DialogOptions")

void WOxOptionsRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"ExpandConstraintDialog", m_expandsConstraintDialog);
}

JAxResult WOxOptionsRequest::_Execute(ZOxSceneDoc*)
{
    WOxDialogPreferences().SetExpandConstraintDialog(m_expandsConstraintDialog);
    return {};
}
