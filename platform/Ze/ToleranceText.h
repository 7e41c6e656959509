// How a size and its tolerance are written: the same in every dimension and every note of a feature.
#pragma once

#include "WyKernel/Real.h"
#include "Ze/DimStyle.h"

#include <functional>
#include <optional>
#include <string>

struct ZExTolerance
{
    int method = ZExDimStyle::ePlain;
    std::optional<KYxStandardToleranceTables::Deviations> deviations{}; // a fit may have none
    std::wstring fit{}, secondFit{};                                    // "H7", "g6"

    static ZExTolerance Of(const KYxReal& parameter);

    bool IsNothing() const { return !deviations || (!deviations->upper && !deviations->lower); }

    // So many decimals that its numbers mean the same tolerance when they are written in that unit, but no less than
    // the user wants.
    int GetDecimals(int wanted, double size, double unit) const;
    // The same for numbers whose last place is worth as much as the step of their precision. Behind the finest: none.
    // Fractions don't look rounded, so they have to be the numbers themselves.
    int GetPrecision(int wanted, int finest, double size, const std::function<double(int precision)>& getStep,
                     bool areFractions = false) const;
};

class ZExToleranceText
{
public:
    using Number = std::function<std::wstring(double)>;
    using Stack = std::function<std::wstring(const std::wstring& upper, const std::wstring& lower)>;

    // Without a stack everything stands in one line. A deviation gets its sign here.
    ZExToleranceText(Number writeLimit, Number writeDeviation, Stack stack = {})
        : m_writeLimit(std::move(writeLimit)), m_writeDeviation(std::move(writeDeviation)), m_stack(std::move(stack))
    {
    }

    std::wstring Write(const std::wstring& sizeText, double size, const ZExTolerance& tolerance) const;

private:
    using Pair = KYxStandardToleranceTables::Deviations;

    std::wstring Deviations(const Pair& deviations) const;
    std::wstring Limits(double size, const Pair& deviations, bool isStacked) const;

    Number m_writeLimit, m_writeDeviation;
    Stack m_stack;
};
