// What can be measured, in its place in the scene: pieces of bodies, and points, curves and planes of no body. Planes
// and lines of no body have no end.
#pragma once

#include "Vy-Qoj/MeshBody.h"
#include "pkge232/BBox.h"
#include "pkge232/Curves3d.h"

#include <optional>

class VYxShape
{
public:
    VYxShape() = default;
    explicit VYxShape(const VYxENTITY& entity, const PkGeMatrix3d& place = PkGeMatrix3d::kIdentity);
    VYxShape(const VYxMeshFACE& face, const PkGeMatrix3d& place);
    VYxShape(const VYxMeshBody& mesh, const std::vector<uint32_t>& faces, const PkGeMatrix3d& place); // side by side
    VYxShape(const VYxMeshBody& mesh, const PkGeMatrix3d& place); // all of it, also of a large one
    explicit VYxShape(const PkGeEntity3d& geometry);              // a point, a curve or a plane

    void Add(const VYxShape& other); // which has ends too. Both are measured as one from now on

    bool IsEmpty() const { return !m_kernel && !m_endless; }
    bool IsEndless() const { return m_endless != nullptr; }
    BBox GetBox() const; // around it, not always close; empty for what has no end

    double GetLength() const; // of its edges, or around facets
    double GetArea() const;

    struct Distance
    {
        double value = 0;
        PkGePoint3d here, there; // between which it was measured
    };
    std::optional<Distance> GetMinDistance(const VYxShape& other) const; // 0 where they meet
    std::optional<Distance> GetMaxDistance(const VYxShape& other) const; // none to what has no end

private:
    struct Kernel;

    VYxShape Cut(const BBox& box) const; // of what has no end, the piece in which all feet of points of the box lie

    std::shared_ptr<const Kernel> m_kernel;
    std::shared_ptr<const PkGeEntity3d> m_endless;
};
