// What the dimensions of a document show, and the tolerances that its drawings take for granted. Every document with a
// model has them. The precision of the texts is that of the document's units.
#pragma once

#include "tqu/Database.h"
#include "tqu/Interface.h"
#include "tqu/Value.h"

// Holds for all dimensions with that many decimals that have no tolerance of their own.
struct KYxStandardTolerance
{
    uint16_t precision = 0;
    std::wstring tolerance{}; // a value with its unit

    bool operator==(const KYxStandardTolerance&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxStandardTolerance& tolerance)
{
    archive(tolerance.precision, tolerance.tolerance);
}

struct KYxStandardTolerances
{
    bool areUsed = false;
    bool areExported = false;
    std::vector<KYxStandardTolerance> linear{};
    std::vector<KYxStandardTolerance> angular{};

    bool operator==(const KYxStandardTolerances&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxStandardTolerances& tolerances)
{
    archive(tolerances.areUsed, tolerances.areExported, tolerances.linear, tolerances.angular);
}

class KYxDimensionSettings : public TQuIDed
{
    TQU_META(KYxDimensionSettings)

public:
    enum EDisplay : uint32_t // files hold the numbers
    {
        Value = 1,
        Name = 2,
        Expression = 3,
        Tolerance = 4,
        PreciseValue = 5,
    };
    friend constexpr EDisplay TQuLast(EDisplay) { return PreciseValue; }

    KYxDimensionSettings();

    static TQuRef<KYxDimensionSettings> Of(const TQuDatabase& database); // empty when the document has none

    EDisplay GetDisplay() const { return m_display; }
    void SetDisplay(EDisplay display) { m_display = display; }
    const KYxStandardTolerances& GetStandardTolerances() const { return m_tolerances; }
    void SetStandardTolerances(const KYxStandardTolerances& tolerances) { m_tolerances = tolerances; }

private:
    TQuValue<EDisplay> m_display{this, Value, "display"};
    TQuValue<KYxStandardTolerances> m_tolerances{this, {}, "standardTolerances"};
};

// Tells it to other modules.
class QOxDimensionUtil : public QOxInterface
{
public:
    virtual KYxDimensionSettings::EDisplay GetDimensionDisplay() const = 0;
};

constexpr JAxGUID JAxGuidForQOxDimensionUtil = JAxGUID::FromName("QOxDimensionUtil");

// Gives it to a document for as long as that lives.
class KYxDimensionUtil : public QOxDimensionUtil, public TQuInterface
{
public:
    explicit KYxDimensionUtil(TQuDatabase& database);

    KYxDimensionSettings::EDisplay GetDimensionDisplay() const override;

private:
    const TQuDatabase& m_database;
};
