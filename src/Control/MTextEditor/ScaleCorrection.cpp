#include "Control/MTextEditor/ScaleCorrection.h"

#include <algorithm>
#include <cmath>
#include <limits>

void CScaleCorrection::SetTwipSize(int twips)
{
    if (twips != m_twipSize)
        ClearCache();
    m_twipSize = twips;
}

void CScaleCorrection::SetReference(double value)
{
    if (value != m_reference)
        ClearCache();
    m_reference = value;
}

int CScaleCorrection::UnitsToTwips(double value)
{
    const double exact = m_twipSize / m_reference * value;
    if (std::isnan(exact))
        return 0;
    int twips = int(std::min(std::round(exact), double(std::numeric_limits<int>::max())));
    if (twips == 0 && value > 0)
        twips = 1;
    Remember(twips, value);
    return twips;
}

double CScaleCorrection::TwipsToUnits(int twips)
{
    double value;
    if (!Lookup(twips, value)) {
        value = twips / (m_twipSize / m_reference);
        Remember(twips, value);
    }
    return value;
}

bool CScaleCorrection::Lookup(int twips, double& value) const
{
    const auto found = m_exact.find(twips);
    if (found == m_exact.end())
        return false;
    value = found->second;
    return true;
}

void CScaleCorrection::Remember(int twips, double value)
{
    constexpr int kLargest = 65535; // what is larger is no size of a text
    if (twips <= kLargest)
        m_exact.try_emplace(twips, value);
}
