// What a pick reaches in the scene: a line with a tolerance, or what lies behind a rectangle of the screen.
#pragma once

#include "VOData/BoundingTree.h"
#include "Windows/Types.h"

#include <cstddef>
#include <vector>

class JOxDrawTarget;
struct JOxViewTransform;

// How long a pixel is at a point of the scene. In a view with perspective that grows with the distance.
class VOxPixelLength
{
public:
    VOxPixelLength() = default;
    explicit VOxPixelLength(double everywhere) : m_constant(everywhere) {}
    // So much for each unit of length from the eye along the view direction.
    VOxPixelLength(const PkGePoint3d& eye, const PkGeVector3d& viewDirection, double perLength);
    explicit VOxPixelLength(const JOxViewTransform& view);

    double At(const PkGePoint3d& point) const { return m_constant + m_slope.dotProduct(point.asVector()); }
    bool IsConstant() const { return m_slope == PkGeVector3d::kIdentity; }
    double Largest(const VOxSearchBox& box) const;
    // The same in the coordinates of something that the matrix places in the present ones.
    VOxPixelLength Inside(const PkGeMatrix3d& matrix) const;

private:
    PkGeVector3d m_slope;
    double m_constant = 0;
};

class VOxPickLine
{
public:
    VOxPickLine() = default;
    // The tolerance is in pixels.
    VOxPickLine(const PkGePoint3d& start, const PkGePoint3d& end, const VOxPixelLength& pixel, double tolerance);

    const PkGePoint3d& GetStart() const { return m_start; }
    const PkGePoint3d& GetEnd() const { return m_end; }
    const PkGeVector3d& GetDirection() const { return m_direction; } // of unit length
    double GetTolerance(const PkGePoint3d& point) const { return m_tolerance * m_pixel.At(point); }

    VOxPickLine Inside(const PkGeMatrix3d& matrix) const;

    VOxOverlap Test(const VOxSearchBox& box) const
    {
        return Test(box, m_margin >= 0 ? m_margin : float(m_tolerance * m_pixel.Largest(box)));
    }
    VOxOverlap TestSurface(const VOxSearchBox& box) const { return Test(box, 0); } // that must be met exactly

    // Where the line meets a triangle, as a distance from its start; negative when it doesn't.
    double Intersect(const PkGePoint3d& a, const PkGePoint3d& b, const PkGePoint3d& c) const;
    // The point of the segment next to the line, when it lies within the tolerance.
    bool FindNear(const PkGePoint3d& a, const PkGePoint3d& b, PkGePoint3d& point) const;
    bool IsNear(const PkGePoint3d& point) const { return DistanceTo(point) <= GetTolerance(point); }
    double DistanceTo(const PkGePoint3d& point) const;

private:
    VOxOverlap Test(const VOxSearchBox& box, float margin) const;

    PkGePoint3d m_start, m_end;
    PkGeVector3d m_direction;
    double m_length = 0;
    VOxPixelLength m_pixel;
    double m_tolerance = 0;
    // For tests of boxes, which take all coordinates at once. The fourth one stands for the ends of the line.
    struct alignas(16) Quick
    {
        float start[4]{}, inverse[4]{}; // of each coordinate of the direction
        float slack[4]{};               // what rounding may take away
        float length[4]{};
    } m_quick;
    float m_margin = 0; // the tolerance as a length; negative when it isn't the same everywhere
};

// The space between planes. A point is inside when it lies on the inner side of each, or there are no planes.
class VOxFrustumContext
{
public:
    struct Plane
    {
        PkGeVector3d normal; // points to the inside
        double offset;       // of the points on the plane: their dot product with the normal
    };

    VOxFrustumContext() = default;
    explicit VOxFrustumContext(std::vector<Plane> planes) : m_planes(std::move(planes)) {}
    VOxFrustumContext(const RECT& pixels, const JOxDrawTarget& target); // what the target shows in the rectangle

    const std::vector<Plane>& GetPlanes() const { return m_planes; }
    VOxFrustumContext Inside(const PkGeMatrix3d& matrix) const;

    VOxOverlap Test(const VOxSearchBox& box) const;
    VOxOverlap TestSurface(const VOxSearchBox& box) const { return Test(box); }
    bool Contains(const PkGePoint3d& point) const;
    bool Clip(PkGePoint3d& start, PkGePoint3d& end) const; // to what is inside; false when nothing is
    // Whether a part of the segment or triangle is inside; gives a point of that part.
    bool Touches(const PkGePoint3d& a, const PkGePoint3d& b, PkGePoint3d& point) const;
    bool Touches(const PkGePoint3d& a, const PkGePoint3d& b, const PkGePoint3d& c, PkGePoint3d& point) const;

private:
    std::vector<Plane> m_planes;
};

// Either of them, in the coordinates of whatever the pick has come to.
struct VOxPickVolume
{
    VOxPickLine line;          // of a pick by point
    VOxFrustumContext frustum; // of a pick by rectangle; without planes for a pick by point
    VOxPixelLength pixel;

    bool IsWindow() const { return !frustum.GetPlanes().empty(); }
    void Enter(const PkGeMatrix3d& matrix); // goes into something that the matrix places
};

inline VOxOverlap VOxPickLine::Test(const VOxSearchBox& box, float margin) const
{
    using Four = float __attribute__((vector_size(16)));
    const auto load = [](const float* values) {
        Four four;
        __builtin_memcpy(&four, values, sizeof four);
        return four;
    };
    static_assert(offsetof(VOxSearchBox, max) == 3 * sizeof(float));
    if (box.IsEmpty())
        return VOxOverlap::None;
    // The line is in the box between its last entry and its first exit.
    const Four start = load(m_quick.start), inverse = load(m_quick.inverse);
    const Four atMin = (load(box.min) - start) * inverse;
    const Four fromMinZ = load(box.min + 2);
    const Four atMax = (__builtin_shufflevector(fromMinZ, fromMinZ, 1, 2, 3, 0) - start) * inverse;
    const Four reach = (inverse > 0 ? inverse : -inverse) * margin + load(m_quick.slack);
    const Four entry = (atMin < atMax ? atMin : atMax) - reach;
    const Four minusExit = -(atMin > atMax ? atMin : atMax) - reach - load(m_quick.length);
    const Four some = __builtin_shufflevector(entry, minusExit, 0, 4, 1, 5);
    const Four others = __builtin_shufflevector(entry, minusExit, 2, 6, 3, 7);
    const Four last = some > others ? some : others;
    const float lastEntry = last[0] > last[2] ? last[0] : last[2];
    const float minusFirstExit = last[1] > last[3] ? last[1] : last[3];
    return lastEntry + minusFirstExit <= 0 ? VOxOverlap::Partial : VOxOverlap::None;
}
