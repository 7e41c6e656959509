/*
 * Moves values to the nearest step of a grid counted from a base, and lets the spin buttons go
 * along those steps. The control keeps its own copy of the limits beside those of the base edit,
 * because SnapValueToGrid works from a ValueGrid alone. The dialog also calls that function
 * directly for text typed in the table.
 */
#include "Command/Placement/RealEditIncCtrl.h"

#include <algorithm>
#include <cmath>

double PrecisionTolerance(int precision)
{
    constexpr int kMaximum = 19;
    constexpr double kCoarsest = 1e-8;
    if (precision < 0 || precision > kMaximum)
        return 0;
    if (precision == 0)
        return kCoarsest;
    // Six decimals give about 1e-9; with up to five, the cap of 1e-8 holds.
    const double tolerance = 1 / (std::pow(10.0, precision) * 1000);
    return std::min(kCoarsest, tolerance > DBL_EPSILON ? tolerance + DBL_EPSILON : tolerance);
}

double SnapValueToGrid(double value, const ValueGrid& grid)
{
    constexpr double kNear = 1e-6;
    const auto& [base, increment, precision, upper, lower, isUpperInclusive, isLowerInclusive] = grid;
    // Without a usable increment the value is just held within its limits, which also avoids
    // dividing by zero below. A limit that is excluded gives way by 1e-6.
    if (increment < kNear) {
        double result = std::max(lower, value);
        if (result == lower && !isLowerInclusive)
            result += kNear;
        result = std::min(upper, result);
        return result == upper && !isUpperInclusive ? result - kNear : result;
    }

    const double tolerance = PrecisionTolerance(precision);
    // The tolerance points away from zero, so halves do too: with base 0 and increment 5, 12.5
    // goes to 15 and -12.5 to -15.
    const double step = ((value > 0 ? value + tolerance : value - tolerance) - base) / increment;
    const double first = (lower - base) / increment, last = (upper - base) / increment;
    const auto isWhole = [](double number) { return std::abs(number - std::floor(number)) < kNear; };
    double result = first > step ? first : last < step ? last : step;
    if (std::abs(result - first) < kNear)
        result = !isLowerInclusive ? std::floor(first + 1) : isWhole(first) ? first : std::ceil(first);
    else if (std::abs(result - last) < kNear)
        result = !isUpperInclusive ? std::ceil(last - 1) : isWhole(last) ? last : std::floor(last);
    else
        result = std::abs(result - std::floor(result)) >= 0.5 ? std::ceil(result) : std::floor(result);
    return result * increment + base;
}

void QVxRealEditIncCtrl::SetUpperRange(double limit, bool isInclusive)
{
    QVxRealEditCtrl::SetUpperRange(limit, isInclusive);
    m_grid.upper = limit;
    m_grid.isUpperInclusive = isInclusive;
}

void QVxRealEditIncCtrl::SetLowerRange(double limit, bool isInclusive)
{
    QVxRealEditCtrl::SetLowerRange(limit, isInclusive);
    m_grid.lower = limit;
    m_grid.isLowerInclusive = isInclusive;
}

double QVxRealEditIncCtrl::SnapToIncrement(double value) const
{
    ValueGrid grid = m_grid;
    if (const TQuRef<KYxUnitManager>& units = GetUnitManager()) {
        const KYxUnitDisplaySettings& display = units->DisplaySettings();
        grid.precision = GetEType() == Angle ? display.angularPrecision : display.linearPrecision;
    }
    return SnapValueToGrid(value, grid);
}

void QVxRealEditIncCtrl::OnSpinnerIncrement(int step)
{
    // A positive step goes down. From 12 with base 10 and increment 5, a step of -1 gives 17,
    // which snaps to 15.
    if (double value = 0; GetValueAsReal(value))
        SetValue(SnapToIncrement(value - step * m_grid.increment));
}
