// Parameters. A real one has an expression, a unit and a value, and follows the parameters that it names.
#pragma once

#include "WyKernel/ExprTree.h"
#include "WyKernel/Node.h"

class KYxScalar : public KYxNode
{
    TQU_META(KYxScalar)

public:
    KYxScalar();

    bool IsUserParameter() const { return m_byUser; } // otherwise it is a dimension of a feature
    bool IsRenamed() const;                           // a dimension with a name of the user's

    // Expressions that name the parameter follow. A name that is taken, or that none can have, is refused.
    JAxResult Rename(const std::wstring& name);

private:
    friend class KYxFragment;

    TQuValue<bool> m_byUser{this, false, "byUser"};
};

class KYxReal : public KYxScalar
{
    TQU_META(KYxReal)

public:
    explicit KYxReal(const KYxUnitComplex& unit = {});

    double GetValue() const { return m_value; } // centimetres, radians
    const KYxUnitComplex& GetUnit() const { return m_unit; }
    const std::wstring& GetEquation() const { return m_equation; }

    // What depends on the parameter is computed anew; features when their part is updated. Refused, with nothing
    // changed, when the text isn't a value of the parameter's unit or the parameter would depend on itself.
    JAxResult SetEquation(std::wstring_view text);
    JAxResult SetValue(double value); // as a number in the parameter's unit

protected:
    void OnDependencyChanged() override {} // SetEquation goes through them in order

private:
    friend class KYxScalar;

    JAxResult Evaluate(std::wstring_view text, double& value, std::wstring& equation,
                       std::vector<TQuRef<KYxNode>>& named) const;
    JAxResult ChangeValue(double value, const std::vector<TQuRef<KYxNode>>& followers);

    TQuValue<KYxUnitComplex> m_unit{this, {}, "unit"};
    TQuValue<std::wstring> m_equation{this, {}, "equation"};
    TQuValue<double> m_value{this, 0, "value"};
};
