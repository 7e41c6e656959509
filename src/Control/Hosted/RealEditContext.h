// How commands make the value fields of their panels: with a fragment, a unit, a parameter.
#pragma once

#include "Control/ValueEntry/RealEditCtrlBase.h"
#include "Pravik/RealParser.h"

class JEVxRealEditWnd;

// Each lasts as long as the call that carries it.
struct QVxRealEditInitDataContext : JEVxRealEditContextBase
{
    static constexpr int kType = 1;

    QVxRealEditInitDataContext() : JEVxRealEditContextBase(kType) {}

    TQuRef<KYxFragment> fragment;
    TQuRef<KYxUnitManager> unitManager;
    KYxUnitComplex expectedUnit;
    QVxRealEditCtrlBase::EValueType valueType = QVxRealEditCtrlBase::Length;
};

struct QVxLookupFnContext : JEVxLookupFnContextBase
{
    explicit QVxLookupFnContext(const KYxExternalVariableLookupFunctionCtx* lookup) : lookup(lookup) {}
    const KYxExternalVariableLookupFunctionCtx* lookup;
};

struct QVxParameterContext : JEVxParameterContextBase
{
    explicit QVxParameterContext(const TQuRef<KYxReal>& parameter) : parameter(parameter) {}
    TQuRef<KYxReal> parameter;
};

struct QVxToleranceRequestContext : JEVxToleranceRequestContextBase
{
    explicit QVxToleranceRequestContext(RVECModifyToleranceReq* request) : request(request) {}
    RVECModifyToleranceReq* request;
};

// Without a window these do nothing.
struct QVxRealEditContext
{
    static bool Initialize(JEVxRealEditWnd* window, const TQuRef<KYxFragment>& fragment,
                           const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit,
                           QVxRealEditCtrlBase::EValueType valueType); // false: the field has no value edit
    static void SetToleranceRequest(JEVxRealEditWnd* window, RVECModifyToleranceReq* request);

    // --- For other modules
    static void SetLookupFnCtx(JEVxRealEditWnd* window, const KYxExternalVariableLookupFunctionCtx* lookup);
    static void SetParameter(JEVxRealEditWnd* window, const TQuRef<KYxReal>& parameter); // that gets the value
};
