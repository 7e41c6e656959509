// An expression as a tree: numbers with units, parameters, operators and functions.
#pragma once

#include "WyKernel/UnitContext.h"

// What an expression comes to. A number that was written without a unit takes the unit that is expected of it.
struct KYxQuantity
{
    double value = 0; // as it is inside; of a number without a unit as it was written
    KYxUnitComplex unit;
    bool isBare = false;
    bool isDifference = false; // of two temperatures that count from a zero of their own: 5 degC, or 5 K

    double In(const KYxUnitComplex& wanted) const; // of the same dimension: as it is inside
};

class KYxExprTree
{
public:
    virtual ~KYxExprTree() = default;

    // An error tells the user what is wrong, such as lengths added to angles.
    virtual JAxResult Evaluate(const KYxUnitContext& context, KYxQuantity& result) const = 0;

    // Text that reads back.
    virtual std::wstring ReconstructString(const KYxUnitContext& context, bool withoutUnits = false) const = 0;

    // The parameters that it names, in the order of the text, each once.
    virtual void CollectNames(std::vector<std::wstring>&) const {}
};
using KYxExprTreePtr = std::unique_ptr<KYxExprTree>;

// A number with its unit. The value is as it is inside, and is written in the unit.
class KYxExprNumeric : public KYxExprTree
{
public:
    KYxExprNumeric(KYxUnitComplex unit, double value, KYxUnit::EnglishLengthDisplay display = KYxUnit::Decimal)
        : m_unit(std::move(unit)), m_value(value), m_display(display)
    {
    }

    const KYxUnitComplex& GetUnit() const { return m_unit; }
    double GetValue() const { return m_value; }
    void SetValue(double value) { m_value = value; }
    KYxUnit::EnglishLengthDisplay GetEnglishLengthDisplay() const { return m_display; } // as it was written

    JAxResult Evaluate(const KYxUnitContext& context, KYxQuantity& result) const override;
    std::wstring ReconstructString(const KYxUnitContext& context, bool withoutUnits = false) const override;

private:
    KYxUnitComplex m_unit; // empty when the number was written without one
    double m_value;
    KYxUnit::EnglishLengthDisplay m_display;
};
