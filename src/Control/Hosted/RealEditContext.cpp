/*
 * Wraps what a command gives a value field in a typed context and passes it to the field's window.
 * The contexts are locals, so their addresses must not be kept after the call.
 */
#include "Control/Hosted/RealEditContext.h"

#include "Pravik/RealEditWnd.h"

bool QVxRealEditContext::Initialize(JEVxRealEditWnd* window, const TQuRef<KYxFragment>& fragment,
                                    const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit,
                                    QVxRealEditCtrlBase::EValueType valueType)
{
    QVxRealEditInitDataContext context;
    context.fragment = fragment;
    context.unitManager = unitManager;
    context.expectedUnit = expectedUnit;
    context.valueType = valueType;
    // A null window and a failed Init give the same false.
    return window && window->Init(context);
}

void QVxRealEditContext::SetLookupFnCtx(JEVxRealEditWnd* window, const KYxExternalVariableLookupFunctionCtx* lookup)
{
    QVxLookupFnContext context(lookup);
    if (window)
        window->SetLookupFnCtx(context);
}

void QVxRealEditContext::SetParameter(JEVxRealEditWnd* window, const TQuRef<KYxReal>& parameter)
{
    QVxParameterContext context(parameter);
    if (window)
        window->SetParameter(context);
}

void QVxRealEditContext::SetToleranceRequest(JEVxRealEditWnd* window, RVECModifyToleranceReq* request)
{
    // Carries the bare pointer; nothing here keeps the request alive.
    QVxToleranceRequestContext context(request);
    if (window)
        window->SetToleranceRequest(context);
}
