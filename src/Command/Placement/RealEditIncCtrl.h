// A value edit whose spin buttons go up and down in steps. A value that was typed goes to the nearest step.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"

#include <cfloat>

// The steps are counted from the base.
struct ValueGrid
{
    double base = 0;
    double increment = 0; // 0: every value within the limits will do
    int precision = 3;    // decimals with which values are shown
    double upper = DBL_MAX, lower = -DBL_MAX;
    bool isUpperInclusive = true, isLowerInclusive = true;
};
double SnapValueToGrid(double value, const ValueGrid& grid);
// By how much a value of so many decimals may lie off the middle between two steps.
double PrecisionTolerance(int precision);

class QVxRealEditIncCtrl : public QVxRealEditCtrl
{
public:
    using QVxRealEditCtrl::QVxRealEditCtrl;

    void SetIncrement(double increment) { m_grid.increment = increment; }
    virtual void SetBaseValue(double value) { m_grid.base = value; }
    virtual double GetBaseValue() const { return m_grid.base; }
    void SetUpperRange(double limit, bool isInclusive) override;
    void SetLowerRange(double limit, bool isInclusive) override;
    virtual double GetUpperLimit() const { return m_grid.upper; }
    virtual bool GetUpperInclusive() const { return m_grid.isUpperInclusive; }
    virtual double GetLowerLimit() const { return m_grid.lower; }
    virtual bool GetLowerInclusive() const { return m_grid.isLowerInclusive; }

    double SnapToIncrement(double value) const;
    void OnSpinnerIncrement(int step) override;

private:
    ValueGrid m_grid;
};
