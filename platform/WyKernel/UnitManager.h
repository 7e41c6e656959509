// A document's units and how it writes numbers.
#pragma once

#include "WyKernel/UnitSystem.h"
#include "tqu/Database.h"
#include "tqu/Value.h"

struct KYxUnitDisplaySettings
{
    uint16_t linearPrecision = 3;  // decimals of everything but angles
    uint16_t angularPrecision = 2; // decimals of angles
    bool decimalPoint = true;      // otherwise a comma
    bool leadingZeros = true;      // "0.5", not ".5"
    bool trailingZeros = false;    // "5.000", not "5"
    bool fullValue = false;        // all digits that count, whatever the precision

    bool operator==(const KYxUnitDisplaySettings&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxUnitDisplaySettings& settings)
{
    archive(settings.linearPrecision, settings.angularPrecision, settings.decimalPoint, settings.leadingZeros,
            settings.trailingZeros, settings.fullValue);
}

class KYxUnitManager : public TQuIDed
{
    TQU_META(KYxUnitManager)

public:
    enum EParameterDisplay : uint16_t
    {
        Value = 0,
        Expression = 1, // "Length=2*Width"
    };
    friend constexpr EParameterDisplay TQuLast(EParameterDisplay) { return Expression; }

    KYxUnitManager();

    static TQuRef<KYxUnitManager> Of(const TQuDatabase& database); // empty when the document has none

    const KYxUnitSystem& System() const { return m_system; }
    void SetSystem(const KYxUnitSystem& system) { m_system = system; }
    const KYxUnitDisplaySettings& DisplaySettings() const { return m_display; }
    void SetDisplaySettings(const KYxUnitDisplaySettings& settings) { m_display = settings; }
    EParameterDisplay GetParameterDisplay() const { return m_parameterDisplay; } // in value fields
    void SetParameterDisplay(EParameterDisplay display) { m_parameterDisplay = display; }

private:
    TQuValue<KYxUnitSystem> m_system{this, {}, "system"};
    TQuValue<KYxUnitDisplaySettings> m_display{this, {}, "display"};
    TQuValue<EParameterDisplay> m_parameterDisplay{this, Value, "parameterDisplay"};
};
