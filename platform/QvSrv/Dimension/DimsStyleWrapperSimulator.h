// How a dimension is written: as its own state says, and where that says nothing, as its style does.
#pragma once

#include "Ze/Annotation/FormattedDimBoxState.h"
#include "Ze/DimensionStyle.h"

class QVxDimsStyleWrapperSimulator
{
public:
    QVxDimsStyleWrapperSimulator(const ZExFormattedDimBoxState& box, const ZExDimensionStyleWrapper& style);

    int GetTolMethod() const { return m_box.GetTolMethod(); } // ZExDimStyle::eTolMethod
    int GetPrecision() const;                                 // −1: the style has fractions, and nobody has chosen one
    int GetTolPrecision() const;
    int GetAltLinearPrecision() const;                            // likewise
    int GetWrittenFraction(double value, bool isAlternate) const; // meanwhile, in halvings; −1: none is so true
    int GetAltTolPrecision() const;
    double GetUpperTolerance() const { return m_box.GetUpperTolerance(); }
    double GetLowerTolerance() const { return m_box.GetLowerTolerance(); }
    bool IsUpperSignPlus() const { return m_box.HasDisplay(ZExFormattedDimBoxState::UpperSignPlus); }
    bool IsLowerSignPlus() const { return m_box.HasDisplay(ZExFormattedDimBoxState::LowerSignPlus); }
    // The classes of its fit. The only one of a state may be that of either.
    std::wstring GetHole() const { return IsOnlyClassOfShaft() ? std::wstring() : m_box.Get1stTolSymbol(); }
    std::wstring GetShaft() const { return IsOnlyClassOfShaft() ? m_box.Get1stTolSymbol() : m_box.Get2ndTolSymbol(); }

private:
    bool IsOnlyClassOfShaft() const;

    const ZExFormattedDimBoxState& m_box;
    const ZExDimensionStyleData& m_style;
};
