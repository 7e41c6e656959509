// The curves and surfaces of edges, loops and faces as entities of the geometry library.
#pragma once

#include "Vy-Qoj/Geometry.h"
#include "pkge232/Curves3d.h"

// A curved surface without bounds: a cylinder goes on beyond the ends of its face.
class VYxSurface : public PkGeSurface
{
public:
    explicit VYxSurface(const VYxFACE& face);

    // For files. Null when the text is no surface.
    std::string Write() const;
    static std::unique_ptr<VYxSurface> Read(const std::string& text);

    vyx::SurfaceEquation GetEquation() const;
    // As the surface was built. That of the equation turns over when a cone opens to the other side.
    PkGeVector3d GetAxis() const;
    // Where the line, taken as endless, meets it: in the order of the line.
    std::vector<PkGePoint3d> intersectWith(const PkGeLinearEnt3d& line) const;

    EntityType type() const override { return kOtherSurface; }
    std::unique_ptr<PkGeEntity3d> copy() const override { return std::make_unique<VYxSurface>(*this); }
    VYxSurface& transformBy(const PkGeMatrix3d& matrix) override;
    PkGePoint3d closestPointTo(const PkGePoint3d& point) const override;
    PkGeVector3d normalAt(const PkGePoint3d& point) const override;

private:
    struct Kernel;
    explicit VYxSurface(std::shared_ptr<const Kernel> kernel) : m_kernel(std::move(kernel)) {}

    std::shared_ptr<const Kernel> m_kernel;
};

namespace vyx {

// Straight edges give segments, round ones arcs. Null for an empty handle, and for a loop that the kernel can't join.
std::unique_ptr<PkGeCurve3d> make_curve3d(const VYxEDGE& edge);
std::unique_ptr<PkGeCurve3d> make_curve3d(const VYxLOOP& loop);

// A plane with its origin in the middle of the face, or the whole surface on which the face lies. Its normals point to
// the outside of the body.
std::unique_ptr<PkGeSurface> make_surface(const VYxFACE& face);

// So many lines along the face, evenly spread over it, in one of the two directions that its surface has. Holes cut
// them into pieces.
std::vector<std::unique_ptr<PkGeCurve3d>> make_lines_along(const VYxFACE& face, int count, bool isFirstDirection);

// All of a face, edge, loop or vertex: a surface, a curve, the curves of the loop one by one, or a point.
std::vector<std::unique_ptr<PkGeEntity3d>> make_entities(const VYxENTITY& entity);

} // namespace vyx
