// Lets a value edit know the names of the rules by which the parameter's body of sheet metal is made.
#pragma once

#include "ZuKy/RuleStyle.h"

class QVxRealEditCtrl;

// Must live as long as the value edit. Then whoever has it deletes the state.
struct SheetMetalParamResolver
{
    struct Fragments
    {
        TQuRef<KYxFragment> parameter, state;
    };

    TQuRef<ZUxSheetMetalRuleStyleState> m_state;
    KYxExternalVariableLookupFunctionCtx m_lookup;
    Fragments m_context;
};

// Changes nothing when the body goes by the rules of its document, whose names the edit knows anyway.
void SetupSheetMetalParamResolver(SheetMetalParamResolver& resolver, const TQuRef<KYxScalar>& parameter,
                                  QVxRealEditCtrl& edit);
