// Numeric parameters. Each has an expression, a unit and a value, and follows the parameters that it names.
#pragma once

#include "WyKernel/ExprTree.h"
#include "WyKernel/Scalar.h"
#include "WyKernel/StandardToleranceTables.h"

// By how much a parameter's value may be missed, and how drawings show that.
struct KYxRealToleranceInfo
{
    enum EToleranceDisplayType : int
    {
        Default = 1,
        Symmetric = 2,
        Deviation = 3,
        LimitsStacked = 4,
        LimitsLinear = 5,
        Maximum = 6,
        Minimum = 7,
        FitsStacked = 8,
        FitsLinear = 9,
        FitsLimits = 10,
        FitsTolerance = 11,
        Basic = 12,
    };
    friend constexpr EToleranceDisplayType TQuLast(EToleranceDisplayType) { return Basic; }
    enum EComputeType : int // which value of the range the model is built with
    {
        Nominal = 0,
        Lower = 1,
        Upper = 2,
        Median = 3,
    };
    friend constexpr EComputeType TQuLast(EComputeType) { return Median; }

    EToleranceDisplayType type = Default;
    EComputeType setting = Nominal;
    // Values of the parameter's unit; those of a fit come from its class, see KYxReal::GetDeviations.
    std::wstring upper{}, lower{};
    std::wstring holeClass{}, shaftClass{}; // of the standard fits
    int precision = -1;                     // decimals; −1: as in the document

    bool IsFit() const { return type >= FitsStacked && type <= FitsTolerance; }
    bool operator==(const KYxRealToleranceInfo&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxRealToleranceInfo& info)
{
    archive(info.type, info.setting, info.upper, info.lower, info.holeClass, info.shaftClass, info.precision);
}

class KYxReal : public KYxScalar
{
    TQU_META(KYxReal)

public:
    using EToleranceDisplayType = KYxRealToleranceInfo::EToleranceDisplayType;
    using EComputeType = KYxRealToleranceInfo::EComputeType;

    explicit KYxReal(const KYxUnitComplex& unit = {});

    // Centimetres, radians. The value is the one that models and other expressions go by: in the range of the
    // tolerance, where that says so. The nominal one is what the expression comes to.
    double GetValue() const;
    double GetNominalValue() const { return m_value; }
    EComputeType GetValueType() const { return m_tolerance->setting; }
    const KYxUnitComplex& GetUnit() const { return m_unit; }
    const std::wstring& GetEquation() const { return m_equation; }

    // "name = expression" renames the parameter too. What depends on it is computed anew; features when their part is
    // updated. Refused, with nothing changed, when the text isn't a value of the parameter's unit, the parameter would
    // depend on itself, or it can't have the name.
    JAxResult SetEquation(std::wstring_view text);
    JAxResult SetValue(double value); // the nominal one, as a number in the parameter's unit

    // What depends on the parameter and doesn't fit another unit keeps its value.
    JAxResult SetEquation(std::wstring_view text, const KYxUnitComplex& unit);
    // An expression that fits the new unit stays, and a plain number takes it: "1 mm" becomes "1 deg". Anything else is
    // refused.
    JAxResult SetUnit(const KYxUnitComplex& unit);

    // The expression, or another one for the parameter, with the units in which its numbers are meant: for where others
    // are usual.
    std::wstring GetEquationWithUnits() const { return NameUnits(m_equation); }
    std::wstring NameUnits(const std::wstring& text) const;

    // What goes by the value follows, as it does when the expression changes.
    const KYxRealToleranceInfo& GetTolerance() const { return m_tolerance; }
    JAxResult SetTolerance(const KYxRealToleranceInfo& tolerance);
    // By how much the value may miss the nominal one, as it is inside. Nothing where the standard fits know no such
    // size.
    std::optional<KYxStandardToleranceTables::Deviations> GetDeviations() const;

    // How its dimension is written where lengths are in inches and feet.
    KYxUnit::EnglishLengthDisplay GetLengthDisplay() const { return m_lengthDisplay; }
    void SetLengthDisplay(KYxUnit::EnglishLengthDisplay display) { m_lengthDisplay = display; }

protected:
    void OnDependencyChanged() override {} // SetEquation goes through them in order

private:
    friend class KYxFragment;
    friend class KYxScalar;

    enum class Failing
    {
        IsRefused,
        KeepValue // followers whose expressions don't fit any more
    };

    JAxResult Evaluate(std::wstring_view text, const KYxUnitComplex& unit, double& value, std::wstring& equation,
                       std::vector<TQuRef<KYxNode>>& named) const;
    JAxResult CheckEquation() const;
    JAxResult Define(std::wstring_view text, const KYxUnitComplex& unit, Failing failing);
    void SetNamed(const std::vector<TQuRef<KYxNode>>& named);
    KYxRealToleranceInfo NameUnits(KYxRealToleranceInfo tolerance) const;
    void NameUnits();
    void FollowUnits(const KYxUnitSystem& before, const KYxUnitSystem& now);
    JAxResult TellFollowers(const std::vector<TQuRef<KYxNode>>& followers, Failing failing = Failing::IsRefused);

    TQuValue<KYxUnitComplex> m_unit{this, {}, "unit"};
    TQuValue<std::wstring> m_equation{this, {}, "equation"};
    TQuValue<double> m_value{this, 0, "value"};
    TQuValue<bool> m_keepsValue{this, false, "keepsValue"}; // the equation doesn't fit any more
    TQuValue<KYxRealToleranceInfo> m_tolerance{this, {}, "tolerance"};
    TQuValue<KYxUnit::EnglishLengthDisplay> m_lengthDisplay{this, KYxUnit::AsInDocument, "lengthDisplay"};
};
