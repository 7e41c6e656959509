// The simple items of display lists: points, lines and triangles.
#pragma once

#include "VOData/DisplayListItem.h"
#include "VOData/ShapePicking.h"
#include "pkge232/Curves3d.h"

// A marker whose place belongs to the model and whose size is given in pixels.
class VOxDisplayListPoint : public VOxDisplayListItem
{
    TQU_META(VOxDisplayListPoint)

public:
    explicit VOxDisplayListPoint(const PkGePoint3d& point, double pixels = 6) : m_point(point), m_pixels(pixels) {}

    const PkGePoint3d& GetPoint() const { return m_point; }
    void SetPoint(const PkGePoint3d& point);

    // Holds the bare point and not the marker around it, since pixels have no fixed length in the
    // item's coordinates.
    BBox BoundingBox(VOxDLContext* context) override { return {m_point, m_point}; }
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override;

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    PkGePoint3d m_point;
    double m_pixels;
};

// What is drawn and picked as a chain of line segments.
class VOxDisplayListCurve : public VOxDisplayListItem
{
    TQU_META(VOxDisplayListCurve)

public:
    const std::vector<PkGePoint3d>& GetPoints() const { return m_points; }

    BBox BoundingBox(VOxDLContext* context) override { return VOxBoxOf(m_points); }
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override;
    bool OnQualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit) override;

protected:
    explicit VOxDisplayListCurve(std::vector<PkGePoint3d> points) : m_points(std::move(points)) {}

    // Not public, because a derived item may keep the curve from which the points came: with new
    // points, GetArc of an arc would no longer match what is drawn.
    void SetPoints(std::vector<PkGePoint3d> points);
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    std::vector<PkGePoint3d> m_points;
};

// A chain of two points: the constructor and SetEnds both give two, so GetStart and GetEnd can
// read the ends unchecked. SetPoints stays protected here to keep it so.
class VOxDisplayListLine : public VOxDisplayListCurve
{
    TQU_META(VOxDisplayListLine)

public:
    VOxDisplayListLine(const PkGePoint3d& start, const PkGePoint3d& end) : VOxDisplayListCurve({start, end}) {}

    const PkGePoint3d& GetStart() const { return GetPoints().front(); }
    const PkGePoint3d& GetEnd() const { return GetPoints().back(); }
    void SetEnds(const PkGePoint3d& start, const PkGePoint3d& end) { SetPoints({start, end}); }
};

// Makes SetPoints public, since nothing else is stored here that could disagree with new points.
class VOxDisplayListPolyLine : public VOxDisplayListCurve
{
    TQU_META(VOxDisplayListPolyLine)

public:
    explicit VOxDisplayListPolyLine(std::vector<PkGePoint3d> points) : VOxDisplayListCurve(std::move(points)) {}

    using VOxDisplayListCurve::SetPoints;
};

// Keeps the exact arc beside the points that are drawn for it. Nothing here changes either after
// construction, so the two stay in step.
class VOxDisplayListArc : public VOxDisplayListCurve
{
    TQU_META(VOxDisplayListArc)

public:
    explicit VOxDisplayListArc(const PkGeCircArc3d& arc, bool isClosed = false); // with a line between the ends

    const PkGeCircArc3d& GetArc() const { return m_arc; }

private:
    PkGeCircArc3d m_arc;
};

// Adds just a type to the arc. Whether it goes all the way round depends on the angles of the arc
// that it is given.
class VOxDisplayListCircle : public VOxDisplayListArc
{
    TQU_META(VOxDisplayListCircle)

public:
    using VOxDisplayListArc::VOxDisplayListArc;
};

class VOxDisplayListEllipArc : public VOxDisplayListCurve
{
    TQU_META(VOxDisplayListEllipArc)

public:
    explicit VOxDisplayListEllipArc(const PkGeEllipArc3d& arc);

    const PkGeEllipArc3d& GetArc() const { return m_arc; }

private:
    PkGeEllipArc3d m_arc;
};

// Takes its sweep from the arc passed in and doesn't complete it.
class VOxDisplayListEllipse : public VOxDisplayListEllipArc
{
    TQU_META(VOxDisplayListEllipse)

public:
    using VOxDisplayListEllipArc::VOxDisplayListEllipArc;
};

// Takes points already computed along the spline and joins them with straight pieces, so the
// caller settles how smooth it looks.
class VOxDisplayListSpline3d : public VOxDisplayListCurve
{
    TQU_META(VOxDisplayListSpline3d)

public:
    explicit VOxDisplayListSpline3d(std::vector<PkGePoint3d> course) : VOxDisplayListCurve(std::move(course)) {}
};

// Triangles. Their corners are numbers of the points, three for each. Without normals they are flat.
class VOxDisplayListMesh : public VOxDisplayListItem
{
    TQU_META(VOxDisplayListMesh)

public:
    struct Geometry
    {
        std::vector<PkGePoint3d> points;
        // 0, 1, 2, 2, 1, 3 makes two triangles that share an edge. Numbers start at 0 and must be
        // below the count of points.
        std::vector<uint32_t> corners;
        std::vector<PkGeVector3d> normals;
    };

    explicit VOxDisplayListMesh(Geometry geometry)
        : m_geometry(std::move(geometry)), m_triangles(m_geometry.points, m_geometry.corners)
    {
    }
    VOxDisplayListMesh(std::vector<PkGePoint3d> points, std::vector<uint32_t> corners)
        : VOxDisplayListMesh(Geometry{std::move(points), std::move(corners), {}})
    {
    }

    const std::vector<PkGePoint3d>& GetPoints() const { return m_geometry.points; }
    const std::vector<uint32_t>& GetCorners() const { return m_geometry.corners; }
    std::vector<VOxPickableTriangles::Hit> FindHits(const VOxPickLine& line) { return m_triangles.FindHits(line); }
    std::optional<VOxPickableTriangles::Near> FindNear(const VOxPickLine& line,
                                                       double reach = std::numeric_limits<double>::infinity())
    {
        return m_triangles.FindNear(line, reach);
    }
    EShape GetShape() const override { return EShape::Surface; }

    // Covers all points, also those that no triangle uses.
    BBox BoundingBox(VOxDLContext* context) override { return VOxBoxOf(m_geometry.points); }
    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override;
    bool OnQualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit) override;

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    // Must stay declared before m_triangles, which is built from its points and corners: members
    // are initialised in the order of declaration. Being const, it can't drift from what
    // m_triangles was built from.
    const Geometry m_geometry;
    VOxPickableTriangles m_triangles;
};
