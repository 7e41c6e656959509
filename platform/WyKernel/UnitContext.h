// With what a text is evaluated and a number is written: units, display settings of its own, and who knows names.
#pragma once

#include "WyKernel/UnitManager.h"

#include <optional>

class KYxReal;

// Finds the parameter that a name in an expression stands for; null when there is none.
struct KYxExternalVariableLookupFunctionCtx
{
    using Function = KYxReal* (*)(const std::wstring& name, void* data);

    Function function = nullptr;
    void* data = nullptr;

    KYxReal* Find(const std::wstring& name) const { return function ? function(name, data) : nullptr; }
};

class KYxUnitContext
{
public:
    // Without a unit manager there are no display settings, and texts can't be evaluated.
    explicit KYxUnitContext(const TQuRef<KYxUnitManager>& manager);

    const KYxUnitSystem& System() const { return m_system; }
    void SetSystem(const KYxUnitSystem& system) { m_system = system; }
    KYxUnitDisplaySettings* DisplaySettings() { return m_display ? &*m_display : nullptr; }
    const KYxUnitDisplaySettings* DisplaySettings() const { return m_display ? &*m_display : nullptr; }
    void SetDisplaySettings(const KYxUnitDisplaySettings& settings) { m_display = settings; }

    const KYxExternalVariableLookupFunctionCtx& LookupFnCtx() const { return m_lookup; }
    void SetLookupFnCtx(const KYxExternalVariableLookupFunctionCtx& lookup) { m_lookup = lookup; }

    // --- For other modules
    // The text is the equation of a curve, whose variable has no value here: it counts although it can't be evaluated.
    bool EditValueForCurveEquation() const { return m_isCurveEquation; }
    void EditValueForCurveEquation(bool isOne) { m_isCurveEquation = isOne; }

private:
    KYxUnitSystem m_system;
    std::optional<KYxUnitDisplaySettings> m_display;
    bool m_isCurveEquation = false;
    KYxExternalVariableLookupFunctionCtx m_lookup;
};
