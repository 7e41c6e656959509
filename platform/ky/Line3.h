// A work axis. It has no end, but is shown as a segment.
#pragma once

#include "ky/Geometry3.h"

class KYxLine3 : public KYxGeometry3
{
    TQU_META(KYxLine3)

public:
    KYxLine3();

    PkGePoint3d GetRootPosition() const { return m_root; }
    PkGeVector3d GetDirection() const { return m_direction; } // unit length
    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;

    // The segment: as the user left it, otherwise through the part.
    PkGeLineSeg3d GetLine3() const;
    void SetExtent(const PkGePoint3d& start, const PkGePoint3d& end); // points on the axis

protected:
    bool SetGeometry(const PkGeEntity3d& geometry) override;

private:
    TQuValue<PkGePoint3d> m_root{this, {}, "root"};
    TQuValue<PkGeVector3d> m_direction{this, {1, 0, 0}, "direction"};
    TQuValue<double> m_start{this, 0, "start"}; // from the root, along the direction
    TQuValue<double> m_end{this, 1, "end"};
};
