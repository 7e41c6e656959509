// Axis-aligned boxes. An empty box has its minimum above its maximum and stays empty when it is transformed.
#pragma once

#include "pkge232/Geometry3d.h"

#include <algorithm>
#include <limits>

class BBox
{
public:
    BBox() = default;
    BBox(const PkGePoint3d& minimum, const PkGePoint3d& maximum) : m_min(minimum), m_max(maximum) {}

    const PkGePoint3d& Min() const { return m_min; }
    const PkGePoint3d& Max() const { return m_max; }
    bool IsEmpty() const { return m_min.x > m_max.x; }
    PkGePoint3d Center() const { return m_min + (m_max - m_min) * 0.5; }
    double Diagonal() const { return IsEmpty() ? 0 : (m_max - m_min).length(); }

    void Extend(const PkGePoint3d& point)
    {
        for (int axis = 0; axis < 3; ++axis) {
            m_min[axis] = std::min(m_min[axis], point[axis]);
            m_max[axis] = std::max(m_max[axis], point[axis]);
        }
    }
    void Extend(const BBox& box)
    {
        if (box.IsEmpty())
            return;
        Extend(box.m_min);
        Extend(box.m_max);
    }
    // Also a rounding beside it, since that of a flat face may have no height.
    bool Contains(const PkGePoint3d& point) const
    {
        const auto isWithin = [&](int axis) {
            const double nearby = PkGeContext::gTol.equalPoint();
            return m_min[axis] - nearby <= point[axis] && point[axis] <= m_max[axis] + nearby;
        };
        return isWithin(0) && isWithin(1) && isWithin(2);
    }
    BBox TransformedBy(const PkGeMatrix3d& matrix) const;
    bool operator==(const BBox&) const = default;

private:
    static constexpr double kLargest = std::numeric_limits<double>::max();

    PkGePoint3d m_min{kLargest, kLargest, kLargest};
    PkGePoint3d m_max{-kLargest, -kLargest, -kLargest};
};
