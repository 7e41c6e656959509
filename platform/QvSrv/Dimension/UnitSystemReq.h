// The units of a document, and how it writes values.
#pragma once

#include "ZOSrv/ChangeRequest.h"

class UnitSystemData
{
public:
    UnitSystemData() = default;
    UnitSystemData(std::wstring length, std::wstring angle, std::wstring mass, std::wstring time,
                   std::wstring temperature)
        : length(std::move(length)), angle(std::move(angle)), mass(std::move(mass)), time(std::move(time)),
          temperature(std::move(temperature))
    {
    }

    std::wstring length, angle, mass, time, temperature; // as texts have them; an empty one stays as it is
};

// Nothing changes its size: numbers in expressions keep the unit in which they were meant.
class SetUnitSystemReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(SetUnitSystemReq)

public:
    SetUnitSystemReq();
    // The precisions are decimals; what dimensions show is a KYxDimensionSettings::EDisplay, what parameters show a
    // KYxUnitManager::EParameterDisplay.
    SetUnitSystemReq(UnitSystemData units, uint8_t linearPrecision, uint8_t angularPrecision, uint16_t dimensionDisplay,
                     uint16_t parameterDisplay);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    UnitSystemData m_units;
    uint32_t m_linearPrecision = 0;
    uint32_t m_angularPrecision = 0;
    uint32_t m_dimensionDisplay = 0;
    uint32_t m_parameterDisplay = 0;
};
