// What the pages of a document's settings change of its tolerances and of the texts of its dimensions, until they are
// applied.
#pragma once

#include "ZOSrv/CompositeRequest.h"
#include "ky/Component/DimensionSettings.h"

class QVxStandardTolerance
{
public:
    explicit QVxStandardTolerance(KYxStandardTolerance value) : m_value(std::move(value)) {}

    uint16_t GetPrecision() const { return m_value.precision; }
    void SetPrecision(uint16_t precision) { m_value.precision = precision; }
    const std::wstring& GetTolerance() const { return m_value.tolerance; }
    void SetTolerance(std::wstring tolerance) { m_value.tolerance = std::move(tolerance); }
    const KYxStandardTolerance& GetValue() const { return m_value; }

private:
    KYxStandardTolerance m_value;
};

class QVxTolerancePageData
{
public:
    using Tolerances = std::vector<std::unique_ptr<QVxStandardTolerance>>;
    static constexpr int kMaxPrecision = 8;

    explicit QVxTolerancePageData(const ZOxSceneDoc* document); // as the document has them now

    const Tolerances& GetLinearTolerances() const { return m_linear; }
    const Tolerances& GetAngularTolerances() const { return m_angular; }
    // Each precision has at most one of each kind. A new one without a precision (−1) gets the smallest that is free;
    // null when none is.
    QVxStandardTolerance* NewLinearTolerance(int precision) { return New(m_linear, precision, L"0 mm"); }
    QVxStandardTolerance* NewAngularTolerance(int precision) { return New(m_angular, precision, L"0 deg"); }
    bool StandardLinearToleranceExists(uint16_t precision) const { return Exists(m_linear, precision); }
    bool StandardAngularToleranceExists(uint16_t precision) const { return Exists(m_angular, precision); }
    bool RemoveTolerance(const QVxStandardTolerance* tolerance); // false: there is no such one
    bool AreStandardTolerancesUsed() const { return m_areUsed; }
    void SetUseStandardTolerances(bool areUsed) { m_areUsed = areUsed; }
    bool AreStandardTolerancesExported() const { return m_areExported; }
    void SetExportStandardTolerances(bool areExported) { m_areExported = areExported; }

    // The texts of dimensions. A page that doesn't show their settings leaves them alone.
    uint16_t linearPrecision = 0;
    uint16_t angularPrecision = 0;
    KYxDimensionSettings::EDisplay display = KYxDimensionSettings::Value;
    bool hasTexts = false;

private:
    static QVxStandardTolerance* New(Tolerances& tolerances, int precision, const wchar_t* tolerance);
    static bool Exists(const Tolerances& tolerances, uint16_t precision);

    bool m_areUsed = false;
    bool m_areExported = false;
    Tolerances m_linear, m_angular;
};

// Writes them to the document.
class QVxTolerancePageReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxTolerancePageReq)

public:
    QVxTolerancePageReq();
    explicit QVxTolerancePageReq(const QVxTolerancePageData& data);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KYxStandardTolerances m_tolerances;
    bool m_hasTexts = false;
    int32_t m_linearPrecision = 0;
    int32_t m_angularPrecision = 0;
    KYxDimensionSettings::EDisplay m_display = KYxDimensionSettings::Value;
};

// What is changed of a dimension and of the document's dimensions together.
class QVxCompositeDimensionDisplayRequest : public ZOxGenericCompositeRequest
{
public:
    QVxCompositeDimensionDisplayRequest();
};
