/*
 * Takes the tolerance from a parameter, works out how many places its numbers need, and writes it
 * beside the size or in its stead. Of fills a ZExTolerance, GetDecimals and GetPrecision find the
 * precision, and Write picks the wording by method. The caller supplies the number writers, so a
 * precision found here has to be built into them.
 */
#include "Ze/ToleranceText.h"

#include <cmath>

ZExTolerance ZExTolerance::Of(const KYxReal& parameter)
{
    using Info = KYxRealToleranceInfo;
    const Info& info = parameter.GetTolerance();
    // Apart from Default and Basic the type is shifted by a constant: Symmetric gives eSymmetric,
    // the next type the next method. Both enums must keep the same order from there on.
    const int method = info.type == Info::Default ? ZExDimStyle::ePlain
                       : info.type == Info::Basic ? ZExDimStyle::eBasic
                                                  : int(info.type) - Info::Symmetric + ZExDimStyle::eSymmetric;
    ZExTolerance tolerance{method, parameter.GetDeviations(),
                           info.holeClass.empty() ? info.shaftClass : info.holeClass};
    if (method == ZExDimStyle::eSymmetric) // its other text counts for nothing
        tolerance.deviations->lower = -tolerance.deviations->upper;
    return tolerance;
}

int ZExTolerance::GetDecimals(int wanted, double size, double unit) const
{
    constexpr int kMost = 8;
    // GetPrecision returns 9 when not even 8 decimals suffice; the outer min brings that back to
    // 8, or to wanted if the user asked for more.
    return std::min(GetPrecision(wanted, kMost, size, [&](int decimals) { return unit / std::pow(10, decimals); }),
                    std::max(wanted, kMost));
}

int ZExTolerance::GetPrecision(int wanted, int finest, double size, const std::function<double(int precision)>& getStep,
                               bool areFractions) const
{
    const double hardly = areFractions ? 1e-6 : 0.05; // of the whole tolerance
    if (IsNothing())
        return wanted;
    const bool hasLimits = method == ZExDimStyle::eLimitsStacked || method == ZExDimStyle::eLimitsLinear ||
                           method == ZExDimStyle::eFitsLimits;
    const double range = std::abs(deviations->upper - deviations->lower);
    // Limits are written as size plus deviation, so that sum is what must survive rounding. With
    // equal deviations the range is 0 and the upper one replaces it, which keeps error above 0.
    const double zero = hasLimits ? size : 0, error = (range ? range : std::abs(deviations->upper)) * hardly;
    const auto isTrue = [&](double value, double step) {
        return std::abs(std::round(value / step) * step - value) <= error;
    };
    int precision = wanted;
    // With deviations of ±0.125 a step of 0.1 is off by 0.025, more than the allowed 0.0125; a
    // step of 0.01 is off by 0.005 and ends the loop.
    while (precision <= finest && !(isTrue(zero + deviations->upper, getStep(precision)) &&
                                    isTrue(zero + deviations->lower, getStep(precision))))
        ++precision;
    return precision;
}

std::wstring ZExToleranceText::Write(const std::wstring& sizeText, double size, const ZExTolerance& tolerance) const
{
    const auto& [method, deviations, fit, secondFit] = tolerance;
    const bool isPair = !fit.empty() && !secondFit.empty();
    const std::wstring classes = fit + (isPair ? L"/" : L"") + secondFit;
    const std::wstring withFit = sizeText + (classes.empty() ? L"" : L" ") + classes;
    // The symmetric, deviation and both limits methods dereference deviations, so it must be set
    // for them; the fits methods manage without.
    switch (method) {
    case ZExDimStyle::eSymmetric:
        return sizeText + L" ±" + m_writeDeviation(std::abs(deviations->upper));
    case ZExDimStyle::eDeviation:
        return sizeText + L" " + Deviations(*deviations);
    case ZExDimStyle::eLimitsStacked:
        return Limits(size, *deviations, true);
    case ZExDimStyle::eLimitsLinear:
        return Limits(size, *deviations, false);
    case ZExDimStyle::eMaximum:
        return sizeText + L" MAX";
    case ZExDimStyle::eMinimum:
        return sizeText + L" MIN";
    case ZExDimStyle::eFitsStacked:
        return isPair && m_stack ? sizeText + L" " + m_stack(fit, secondFit) : withFit;
    case ZExDimStyle::eFitsLinear:
        return withFit;
    case ZExDimStyle::eFitsLimits:
        return withFit + (deviations ? L" (" + Limits(size, *deviations, true) + L")" : L"");
    case ZExDimStyle::eFitsTolerance:
        return withFit + (deviations ? L" (" + Deviations(*deviations) + L")" : L"");
    default:
        return sizeText;
    }
}

std::wstring ZExToleranceText::Deviations(const Pair& deviations) const
{
    // Only positive values get a sign here; a minus has to come from the writer, and zero has
    // none.
    const auto write = [this](double value) { return (value > 0 ? L"+" : L"") + m_writeDeviation(value); };
    const std::wstring upper = write(deviations.upper), lower = write(deviations.lower);
    return m_stack ? m_stack(upper, lower) : upper + L"/" + lower;
}

std::wstring ZExToleranceText::Limits(double size, const Pair& deviations, bool isStacked) const
{
    // Size 10 with +0.2 and -0.1 gives 9.9 and 10.2: in one line the lower comes first, while a
    // stack takes the upper first.
    const std::wstring upper = m_writeLimit(size + deviations.upper), lower = m_writeLimit(size + deviations.lower);
    return isStacked && m_stack ? m_stack(upper, lower) : lower + L" – " + upper;
}
