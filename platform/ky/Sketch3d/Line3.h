// A work axis, which has no end but is shown as a segment, or a line of a space sketch.
#pragma once

#include "ky/Sketch3d/Curve3.h"

class KYxLine3 : public KYxCurve3
{
    TQU_META(KYxLine3)

public:
    KYxLine3();

    TQuRef<KYxPoint3> GetStartPoint() const override { return IsSketched() ? GetPoints()[0] : nullptr; }
    TQuRef<KYxPoint3> GetEndPoint() const override { return IsSketched() ? GetPoints()[1] : nullptr; }

    PkGePoint3d GetRootPosition() const;
    PkGeVector3d GetDirection() const; // unit length
    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry3> DrawCopy(const Copies& copies) const override;
    uint32_t GetFilterBit() const override { return Lines; }
    bool CanHaveComb() const override { return false; }
    void AddTo(kyx::SketchSystem& system) const override;

    // The segment. Of an axis it is as the user left it, otherwise through the part.
    PkGeLineSeg3d GetLine3() const;
    void SetExtent(const PkGePoint3d& start, const PkGePoint3d& end); // points on the axis

protected:
    size_t CountNeededPoints() const override { return IsSketched() ? 2 : 0; }
    bool SetGeometry(const PkGeEntity3d& geometry) override;

private:
    TQuValue<PkGePoint3d> m_root{this, {}, "root"};
    TQuValue<PkGeVector3d> m_direction{this, {1, 0, 0}, "direction"};
    TQuValue<double> m_start{this, 0, "start"}; // from the root, along the direction
    TQuValue<double> m_end{this, 1, "end"};
};
