// Changes a parameter's tolerance. While a value is still being typed the request holds what the tolerance is of.
#pragma once

#include "WyKernel/Real.h"
#include "ZOSrv/ChangeRequest.h"

class RVECModifyToleranceReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(RVECModifyToleranceReq)

public:
    explicit RVECModifyToleranceReq(const TQuRef<KYxReal>& real = {});

    const TQuRef<KYxReal>& GetReal() const { return m_real; }
    void SetReal(const TQuRef<KYxReal>& real) { m_real = real; } // of a parameter that was made since

    // --- The value, as it is inside
    double GetNominalValue() const { return m_nominal; }
    void SetNominalValue(double value) { m_nominal = value; }
    double GetCurrentValue() const { return m_current; }
    void SetCurrentValue(double value) { m_current = value; }
    // Of a value without a parameter.
    const KYxUnitComplex& GetUnit() const { return m_unit; }
    const TQuRef<KYxUnitManager>& GetUnitManager() const { return m_unitManager; }
    void SetUnits(const KYxUnitComplex& unit, const TQuRef<KYxUnitManager>& manager);
    bool IsPrepared() const { return m_isPrepared; } // whether it knows these

    // --- The tolerance
    const KYxRealToleranceInfo& GetTolerance() const { return m_tolerance; }
    void SetTolerance(const KYxRealToleranceInfo& tolerance) { m_tolerance = tolerance; }
    void SetToleranceType(KYxReal::EToleranceDisplayType type) { m_tolerance.type = type; }
    void SetToleranceSetting(KYxReal::EComputeType setting) { m_tolerance.setting = setting; }
    void SetUpperTolerance(const std::wstring& text);
    void SetLowerTolerance(const std::wstring& text);
    void SetFitClasses(const std::wstring& hole, const std::wstring& shaft)
    {
        m_tolerance.holeClass = hole;
        m_tolerance.shaftClass = shaft;
    }
    void SetPrecision(int precision) { m_tolerance.precision = precision; }
    bool HasToleranceValues() const { return m_hasValues; }

    // --- The parameter's name, which may be changed with it
    const std::wstring& GetName() const { return m_name; }
    void SetName(const std::wstring& name) { m_name = name; } // empty: it stays

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxReal> m_real;
    double m_nominal = 0;
    double m_current = 0;
    KYxUnitComplex m_unit;
    TQuRef<KYxUnitManager> m_unitManager;
    bool m_isPrepared = false;
    KYxRealToleranceInfo m_tolerance;
    bool m_hasValues = false;
    std::wstring m_name;
};
