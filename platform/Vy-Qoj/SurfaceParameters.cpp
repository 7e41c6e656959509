/*
 * Answers questions about the surface under a face in its parameters u and v: their range, points
 * with derivatives, and lines along which one of them stays fixed. The outline of the face serves
 * for the range; points are evaluated on the untrimmed surface, so they may lie in a hole or
 * beyond the border.
 */
#include "Vy-Qoj/SurfaceParameters.h"

#include "Vy-Qoj/BodyData.h"

#include <BRepAdaptor_Surface.hxx>
#include <BRepTools.hxx>
#include <Precision.hxx>

#include <cmath>

bool vyx::is_SplineFace(const VYxFACE& face)
{
    return get_surface_equation(face).kind == SurfaceEquation::Kind::Other;
}

std::optional<VYxSurfaceRange> vyx::get_uv_range(const VYxFACE& face)
{
    if (!face)
        return {};
    return Try([&]() -> std::optional<VYxSurfaceRange> {
        VYxSurfaceRange range;
        BRepTools::UVBounds(KernelFace(face), range.uLow, range.uHigh, range.vLow, range.vHigh);
        // The kernel writes an endless range as huge finite numbers, around 1e100, which
        // std::isfinite would let pass.
        for (const double end : {range.uLow, range.uHigh, range.vLow, range.vHigh})
            if (Precision::IsInfinite(end))
                return {};
        return range;
    });
}

std::optional<VYxSurfacePoint> vyx::eval_surface(const VYxFACE& face, double u, double v)
{
    if (!face)
        return {};
    return Try([&]() -> std::optional<VYxSurfacePoint> {
        gp_Pnt point;
        gp_Vec alongU, alongV;
        // The orientation of the face is not applied, so the cross product of alongU and alongV
        // may point into the body.
        BRepAdaptor_Surface(KernelFace(face), false).D1(u, v, point, alongU, alongV);
        return VYxSurfacePoint{Point(point), Vector(alongU), Vector(alongV)};
    });
}

std::vector<PkGePoint3d> vyx::uv_param_line(const VYxFACE& face, bool isOfU, double value, size_t count)
{
    const std::optional<VYxSurfaceRange> range = get_uv_range(face);
    if (!range || count < 2)
        return {};
    const double low = isOfU ? range->vLow : range->uLow, high = isOfU ? range->vHigh : range->uHigh;
    return Try([&] {
        const BRepAdaptor_Surface surface(KernelFace(face), false);
        std::vector<PkGePoint3d> points;
        for (size_t i = 0; i < count; ++i) {
            // A count of at least 2 keeps the divisor above 0. Five points over 0 to 2 lie at 0,
            // 0.5, 1, 1.5 and 2.
            const double along = std::lerp(low, high, double(i) / double(count - 1));
            points.push_back(Point(isOfU ? surface.Value(value, along) : surface.Value(along, value)));
        }
        return points;
    });
}
