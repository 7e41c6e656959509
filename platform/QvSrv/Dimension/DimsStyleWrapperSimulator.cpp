#include "QvSrv/Dimension/DimsStyleWrapperSimulator.h"

using Box = ZExFormattedDimBoxState;

QVxDimsStyleWrapperSimulator::QVxDimsStyleWrapperSimulator(const Box& box, const ZExDimensionStyleWrapper& style)
    : m_box(box), m_style(style.GetData())
{
}

int QVxDimsStyleWrapperSimulator::GetPrecision() const
{
    const bool isOwn = m_box.HasFlag(Box::PrecisionChanged);
    if (m_box.IsAngular())
        return isOwn ? m_box.GetPrecision() : m_style.angularPrecision;
    const bool isFraction = isOwn ? m_box.HasFlag(Box::PrecisionIsFraction) : m_style.isLinearPrecisionFraction;
    return m_style.isLinearFractional && !isFraction ? -1 : isOwn ? m_box.GetPrecision() : m_style.linearPrecision;
}

int QVxDimsStyleWrapperSimulator::GetTolPrecision() const
{
    if (m_box.HasFlag(Box::TolPrecisionChanged))
        return m_box.GetTolPrecision();
    return m_box.IsAngular() ? m_style.angularTolerancePrecision : m_style.linearTolerancePrecision;
}

int QVxDimsStyleWrapperSimulator::GetAltLinearPrecision() const
{
    const bool isOwn = m_box.HasFlag(Box::AltPrecisionChanged);
    const bool isFraction = isOwn ? m_box.HasFlag(Box::AltPrecisionIsFraction) : m_style.isAlternatePrecisionFraction;
    return m_style.isAlternateFractional && !isFraction ? -1
           : isOwn                                      ? m_box.GetAltLinearPrecision()
                                                        : m_style.alternatePrecision;
}

int QVxDimsStyleWrapperSimulator::GetAltTolPrecision() const
{
    return m_box.HasFlag(Box::AltTolPrecisionChanged) ? m_box.GetAltTolPrecision()
                                                      : m_style.alternateTolerancePrecision;
}

bool QVxDimsStyleWrapperSimulator::IsOnlyClassOfShaft() const
{
    const std::wstring& symbol = m_box.Get1stTolSymbol();
    return m_box.Get2ndTolSymbol().empty() && !symbol.empty() && symbol.front() >= L'a' && symbol.front() <= L'z';
}
