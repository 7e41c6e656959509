// Equations by which the user lets bends unfold. They know the angle β of a bend, a plain number of degrees, its radius
// ρ and the thickness μ of the sheet, which are lengths, and π.
#pragma once

#include "WyKernel/Fragment.h"
#include "tqu/Owned.h"

// An equation, and when it holds: "0≤ β <90 deg".
class ZUxCustomBoundedEquation
{
public:
    enum CustomEquationOperator : int
    {
        Less = 0,
        LessOrEqual = 1,
        Equal = 2, // the other side has no bound
        NoBound = 3,
    };

    const std::wstring& GetEquation() const { return m_equation; }
    void SetEquation(std::wstring equation) { m_equation = std::move(equation); }

    // The numbers are texts, which may have units.
    const std::wstring& GetFirNumber() const { return m_firstNumber; }
    void SetFirNumber(std::wstring number) { m_firstNumber = std::move(number); }
    int GetFirOperator() const { return m_firstOperator; }
    void SetFirOperator(int operation) { m_firstOperator = operation; }
    const std::wstring& GetVariable() const { return m_variable; }
    void SetVariable(std::wstring variable) { m_variable = std::move(variable); }
    int GetLastOperator() const { return m_lastOperator; }
    void SetLastOperator(int operation) { m_lastOperator = operation; }
    const std::wstring& GetLastNumber() const { return m_lastNumber; }
    void SetLastNumber(std::wstring number) { m_lastNumber = std::move(number); }

    bool operator==(const ZUxCustomBoundedEquation&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, ZUxCustomBoundedEquation& equation)
    {
        archive(equation.m_equation, equation.m_firstNumber, equation.m_firstOperator, equation.m_variable,
                equation.m_lastOperator, equation.m_lastNumber);
    }

private:
    std::wstring m_equation = L"0 mm";
    std::wstring m_firstNumber = L"0";
    int m_firstOperator = LessOrEqual;
    std::wstring m_variable = L"β"; // or "ρ", "μ"
    int m_lastOperator = LessOrEqual;
    std::wstring m_lastNumber = L"180 deg";
};

// Lets expressions know the variables, with the values of some bend. Other names are those of the fragment, if any.
class ZUxCustomEquationVariables
{
public:
    ZUxCustomEquationVariables(const TQuRef<KYxFragment>& fragment, const TQuRef<KYxUnitManager>& units,
                               double radius = 1, double thickness = 1, double angle = 30); // cm, and degrees
    ZUxCustomEquationVariables(const ZUxCustomEquationVariables&) = delete;
    ~ZUxCustomEquationVariables();

    const KYxExternalVariableLookupFunctionCtx& GetLookup() const { return m_lookup; }

private:
    static KYxReal* Find(const std::wstring& name, void* variables);

    TQuRef<KYxFragment> m_fragment;
    TQuOwned<KYxFragment> m_variables;
    KYxExternalVariableLookupFunctionCtx m_lookup{Find, this};
};

struct ZUxSheetMetalUnfoldStyleUtil
{
    // Whether the text is an equation that gives a value of the expected unit. A number without a unit gets that one.
    static bool ParseCustomEquation(std::wstring& text, double& value, double radius, double thickness, double angle,
                                    const TQuRef<KYxFragment>& fragment, const TQuRef<KYxUnitManager>& units,
                                    const KYxUnitComplex& expected);
};
