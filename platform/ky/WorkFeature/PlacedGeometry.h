// Geometry that stays where it is: what a work feature is made from when that belongs to a component of which the
// feature's own knows nothing.
#pragma once

#include "WyKernel/Node.h"
#include "pkge232/Curves3d.h"

#include <memory>

class KYxPlacedGeometry : public KYxNode
{
    TQU_META(KYxPlacedGeometry)

public:
    static bool CanHold(const PkGeEntity3d& geometry);

    KYxPlacedGeometry();
    explicit KYxPlacedGeometry(const PkGeEntity3d& geometry); // that it can hold

    std::unique_ptr<PkGeEntity3d> GetGeometry() const; // null when the file is damaged

private:
    enum class EKind : uint32_t // files hold the numbers
    {
        Point = 1,
        Segment = 2,
        Line = 3,
        Plane = 4,
        Arc = 5,
        Surface = 6,
    };

    TQuValue<EKind> m_kind{this, EKind::Point, "kind"};
    TQuValue<PkGePoint3d> m_origin{this, {}, "origin"}; // a segment's start, an arc's centre
    TQuValue<PkGeVector3d> m_x{this, {}, "x"};          // up to its end; a line's direction; an arc's half axis
    TQuValue<PkGeVector3d> m_y{this, {}, "y"};          // the second one of a plane or an arc
    TQuValue<double> m_start{this, 0, "start"}, m_end{this, 0, "end"}; // an arc's angles
    TQuValue<std::string> m_surface{this, {}, "surface"};              // see VYxSurface
};
