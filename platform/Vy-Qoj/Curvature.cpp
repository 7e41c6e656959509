/*
 * Measures how a face bends at a point and how far a direction is tilted against a pull direction.
 * Both ways to the curvatures end in BentSurface::At: get_curvatures first looks for the
 * parameters nearest to a point in space, while the mesh has them stored for its points. The mesh
 * works out all faces of the body at the first request and keeps the values beside its points, so
 * that later requests only cut out a part.
 */
#include "Vy-Qoj/Curvature.h"

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Topology.h"

#include <BRepAdaptor_Surface.hxx>

#include <algorithm>
#include <cmath>

namespace {
class BentSurface
{
public:
    // The surface is read without the limits of the face, so places a little outside can be
    // evaluated too. It is built from m_shape, which therefore has to stay declared before it.
    explicit BentSurface(const VYxFACE& face)
        : m_shape(vyx::KernelFace(face)), m_surface(m_shape, false), m_side(vyx::is_ReverseFace(face) ? 1 : -1)
    {
    }

    bool IsPlane() const { return m_surface.GetType() == GeomAbs_Plane; }

    VYxCurvatures At(double u, double v) const
    {
        VYxCurvatures curvatures;
        if (IsPlane() || Find(u, v, curvatures))
            return curvatures;
        // A pole or a tip has no sides along which it could be measured.
        const gp_Pnt2d beside = vyx::BesideOnFace(m_shape, u, v);
        // When there is no normal beside it either, the curvatures stay zero.
        Find(beside.X(), beside.Y(), curvatures);
        return curvatures;
    }

private:
    // From the two fundamental forms. False where the surface has no normal.
    bool Find(double u, double v, VYxCurvatures& curvatures) const
    {
        gp_Pnt point;
        gp_Vec alongU, alongV, bendU, bendV, twist;
        m_surface.D2(u, v, point, alongU, alongV, bendU, bendV, twist);
        const double e = alongU.SquareMagnitude(), f = alongU.Dot(alongV), g = alongV.SquareMagnitude();
        const gp_Vec across = alongU.Crossed(alongV);
        const double area = across.SquareMagnitude();
        constexpr double kNothing = 1e-14; // of what two sides at a right angle would have
        // Measured against the sides, so the size of the body doesn't matter. On a sphere e is g
        // times the squared cosine of v, so only about 1e-7 around a pole is refused.
        if (area <= kNothing * std::max(e * e, g * g))
            return false;
        // The normal points into the body here. On a cylinder of radius 2 that gives e = 4, g = 1,
        // l = 2 and n = 0, so mean and spread are both 0.25 and the result is 0.5 and 0; in a hole
        // it is 0 and -0.5.
        const gp_Vec normal = across * (m_side / std::sqrt(area));
        const double l = bendU.Dot(normal), m = twist.Dot(normal), n = bendV.Dot(normal);
        const double mean = (e * n - 2 * f * m + g * l) / (2 * area), gaussian = (l * n - m * m) / area;
        // Where both curvatures are equal, as on a sphere, rounding can bring this just below
        // zero, and the root would not be a number.
        const double spread = std::sqrt(std::max(0.0, mean * mean - gaussian));
        curvatures = {mean + spread, mean - spread};
        return true;
    }

    // Only a reference: the object must not outlive the shape.
    const TopoDS_Face& m_shape;
    BRepAdaptor_Surface m_surface;
    double m_side; // that makes what bulges positive
};
} // namespace

VYxCurvatures vyx::get_curvatures(const VYxFACE& face, const PkGePoint3d& point)
{
    if (!face)
        return {};
    double u, v;
    ClosestOnFace(KernelFace(face), Point(point), u, v);
    return Try([&] { return BentSurface(face).At(u, v); });
}

double vyx::get_draft_angle(const PkGeVector3d& normal, const PkGeVector3d& pull)
{
    // Neither vector needs length one, since both parts grow alike: (1, 0, 1) against (0, 0, 1)
    // gives 1 and 1, an eighth of a turn.
    return std::atan2(normal.dotProduct(pull), normal.crossProduct(pull).length());
}

std::span<const VYxCurvatures> VYxMesh::FaceCurvatures(const VYxFACE& face) const
{
    // The given face only leads to its body here; the values of all its faces are filled in, and
    // those of planes stay zero.
    if (m_curvatures.empty() && !m_points.empty()) {
        m_curvatures.resize(m_points.size());
        for (const VYxFACE& each : vyx::get_all_faces(vyx::find_owning_entity(face)))
            vyx::Try([&] {
                const BentSurface surface(each);
                const uint32_t start = m_facePointStart[each.GetIndex()], end = m_facePointStart[each.GetIndex() + 1];
                for (uint32_t i = start; i < end && !surface.IsPlane(); ++i)
                    m_curvatures[i] = surface.At(m_places[i][0], m_places[i][1]);
                return true;
            });
    }
    const std::span<const PkGePoint3d> points = FacePoints(face);
    // The values lie in the same order as the points, so the offset of the face's points is also
    // that of its curvatures.
    return {m_curvatures.data() + (points.data() - m_points.data()), points.size()};
}
