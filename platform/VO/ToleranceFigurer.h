// Tells how far apart two things may be in the model and still look the same place in a view.
#pragma once

#include "VOData/PickVolume.h"

class VOxToleranceFigurer
{
public:
    VOxToleranceFigurer() = default;

    // In a perspective the base tolerance holds for each unit of length from the eye along the view direction.
    double GetTolerance(const PkGePoint3d& point) const
    {
        return m_isPerspective ? m_baseTolerance * (point - m_eyePoint).dotProduct(m_viewDirection) : m_baseTolerance;
    }

    bool IsPerspective() const { return m_isPerspective; }
    void SetPerspective(bool perspective) { m_isPerspective = perspective; }
    const PkGeVector3d& GetViewDirection() const { return m_viewDirection; }
    void SetViewDirection(const PkGeVector3d& direction) { m_viewDirection = direction; }
    const PkGePoint3d& GetEyePoint() const { return m_eyePoint; }
    void SetEyePoint(const PkGePoint3d& eye) { m_eyePoint = eye; }
    double GetBaseTolerance() const { return m_baseTolerance; }
    void SetBaseTolerance(double tolerance) { m_baseTolerance = tolerance; }

private:
    bool m_isPerspective = false;
    PkGeVector3d m_viewDirection = -PkGeVector3d::kZAxis;
    PkGePoint3d m_eyePoint;
    double m_baseTolerance = 0;
};
