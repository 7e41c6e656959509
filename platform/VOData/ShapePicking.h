// How a pick meets triangles and lines, whichever item they belong to.
#pragma once

#include "VOData/PickVolume.h"

#include <array>
#include <limits>
#include <memory>
#include <optional>
#include <span>

class VOxDLSelectionContext;

// Triangles of points that somebody else keeps; their corners are numbers of the points. A pick line must meet one, for
// a surface that only passes nearby isn't under the cursor.
class VOxPickableTriangles
{
public:
    VOxPickableTriangles() = default;
    VOxPickableTriangles(std::span<const PkGePoint3d> points, std::span<const uint32_t> corners)
        : m_points(points), m_corners(corners)
    {
    }

    std::span<const PkGePoint3d> GetPoints() const { return m_points; }
    std::span<const uint32_t> GetCorners() const { return m_corners; }
    size_t GetCount() const { return m_corners.size() / 3; }
    std::array<PkGePoint3d, 3> GetTriangle(size_t index) const;

    bool Qualify(VOxDLSelectionContext& context, PkGePoint3d& hit);
    bool QualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit) const;

    struct Hit
    {
        double distance; // from the start of the line
        uint32_t triangle;
    };
    std::vector<Hit> FindHits(const VOxPickLine& line); // the nearest first

    // For who picks corners and borders too: the triangle that the line passes within its tolerance, and where.
    struct Near
    {
        PkGePoint3d point;
        uint32_t triangle;
    };
    // The one that looks nearest, of those that are no farther away than that from the start of the line.
    std::optional<Near> FindNear(const VOxPickLine& line, double reach = std::numeric_limits<double>::infinity());

private:
    template <class Visit> void ForEachNear(const VOxPickLine& line, const Visit& visit);

    std::span<const PkGePoint3d> m_points;
    std::span<const uint32_t> m_corners;
    std::unique_ptr<VOxBoundingTree> m_tree; // when there are many
};

namespace VOxPickablePolyline {
// The point that looks nearest to the cursor, when it lies within the tolerance.
bool Qualify(std::span<const PkGePoint3d> points, const VOxPickLine& line, PkGePoint3d& hit);
bool QualifyWindow(std::span<const PkGePoint3d> points, const VOxFrustumContext& frustum, PkGePoint3d& hit);
} // namespace VOxPickablePolyline

BBox VOxBoxOf(std::span<const PkGePoint3d> points);
