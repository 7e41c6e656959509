/*
 * Answers how a dimension is written, from its box state first and from its style's data where the
 * state leaves the matter open. Both are held by reference, so they must outlive the object.
 */
#include "QvSrv/Dimension/DimsStyleWrapperSimulator.h"

using Box = ZExFormattedDimBoxState;

QVxDimsStyleWrapperSimulator::QVxDimsStyleWrapperSimulator(const Box& box, const ZExDimensionStyleWrapper& style)
    : m_box(box), m_style(style.GetData())
{
}

int QVxDimsStyleWrapperSimulator::GetPrecision() const
{
    const ZExPrecision precision = m_box.GetPrecision(m_style);
    // An angle is exempt from the style's flag: with it set, a decimal precision of 3 gives -1 for
    // a length and 3 for an angle.
    return m_style.isLinearFractional && !m_box.IsAngular() && !precision.isFraction ? -1 : precision.number;
}

int QVxDimsStyleWrapperSimulator::GetTolPrecision() const
{
    if (m_box.HasFlag(Box::TolPrecisionChanged))
        return m_box.GetTolPrecision();
    return m_box.IsAngular() ? m_style.angularTolerancePrecision : m_style.linearTolerancePrecision;
}

int QVxDimsStyleWrapperSimulator::GetAltLinearPrecision() const
{
    const ZExPrecision precision = m_box.GetAltLinearPrecision(m_style);
    return m_style.isAlternateFractional && !precision.isFraction ? -1 : precision.number;
}

int QVxDimsStyleWrapperSimulator::GetWrittenFraction(double value, bool isAlternate) const
{
    const auto unit = isAlternate ? m_style.alternateUnit : m_style.lengthUnit;
    return (isAlternate ? m_box.GetAltLinearPrecision(m_style) : m_box.GetPrecision(m_style))
        .GetFraction(value, ZExUnitUtil::GetTransientDefaultLengthUnit(unit)->InternalFactor());
}

int QVxDimsStyleWrapperSimulator::GetAltTolPrecision() const
{
    return m_box.HasFlag(Box::AltTolPrecisionChanged) ? m_box.GetAltTolPrecision()
                                                      : m_style.alternateTolerancePrecision;
}

bool QVxDimsStyleWrapperSimulator::IsOnlyClassOfShaft() const
{
    // A lone symbol is told by the case of its first letter: h7 is the shaft's, H7 the hole's.
    // With two symbols the first is taken as the hole's.
    const std::wstring& symbol = m_box.Get1stTolSymbol();
    return m_box.Get2ndTolSymbol().empty() && !symbol.empty() && symbol.front() >= L'a' && symbol.front() <= L'z';
}
