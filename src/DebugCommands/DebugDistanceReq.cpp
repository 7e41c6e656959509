#include "DebugCommands/DebugDistanceReq.h"

#include "QvSrv/Dimension/Resources.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

IMPLEMENT_CHANGE_REQUEST(QVxDebugDistanceReq, RVECModifyToleranceReq, L"Debug Distance")

JAxResult QVxDebugDistanceReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    if (!component)
        return JAxResult(MSG_QV_NO_PARAMETER);
    const KYxUnitComplex unit = *component->GetUnitManager()->System().InstanceLength();
    TQuRef<KYxReal> parameter;
    if (const JAxResult error = component->GetFragment()->NewDimension(m_distance, unit, parameter); error.IsError())
        return error;
    SetReal(parameter);
    const JAxResult result = RVECModifyToleranceReq::_Execute(document);
    SetReal({}); // the transcript doesn't name it: replay makes another one
    return result;
}

void QVxDebugDistanceReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Distance", m_distance);
    RVECModifyToleranceReq::ExchangeArguments(arguments);
}
