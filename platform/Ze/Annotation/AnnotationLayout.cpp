/*
 * Derives an annotation's plane from its attached points and its text, converts the layout to that
 * plane for drawing, and moves parts of it. GetPlane is the base of nearly all of this. As the
 * plane can depend on the text point, MoveText and Shift take it before they change the text. They
 * also store its normal, which decides when the text ends up in line with the points.
 */
#include "Ze/Annotation/AnnotationLayout.h"

#include <algorithm>
#include <cmath>
#include <utility>

PkGePoint3d ZEx3daLayout::GetMiddle() const
{
    // Without points this stays the origin, and nothing is divided by zero.
    PkGePoint3d middle;
    for (const PkGePoint3d& point : points)
        middle += point.asVector() / double(points.size());
    return middle;
}

PkGePlane ZEx3daLayout::GetPlane() const
{
    const PkGeVector3d up = normal.isZeroLength() ? PkGeVector3d::kZAxis : normal.normal();
    if (points.empty())
        return {textPoint, up};
    if (!right.isZeroLength())
        return {points.front(), right, up.crossProduct(right)};
    if (!kind || points.size() < 2)
        return {points.front(), up};
    // The first point is the corner. If all three lie in line, they span no plane and the text
    // decides below.
    if (kind == EKind::Angle && points.size() > 2)
        if (const PkGeVector3d across = (points[1] - points[0]).crossProduct(points[2] - points[0]);
            !across.isZeroLength())
            return {points.front(), across.normal()};
    // The text lies in the plane. Where it stands in line with the points, the plane is the one that there was.
    const PkGeVector3d way = (points[1] - points[0]).normal(), along = way.isZeroLength() ? PkGeVector3d::kXAxis : way;
    // With points (0, 0, 0) and (10, 0, 0) and the text at (5, 4, 3), the part across the line is
    // (0, 4, 3), and the plane holds both. With the text at (5, 0, 0) that part is null, and the
    // stored normal gives the second axis.
    const PkGeVector3d toText = textPoint - GetMiddle();
    PkGeVector3d aside = toText - along * toText.dotProduct(along);
    if (aside.isZeroLength())
        aside = normal.crossProduct(along);
    return {points.front(), along, aside.isZeroLength() ? along.perpVector() : aside.normal()};
}

ZEx3daPlace ZEx3daLayout::GetPlace() const
{
    ZEx3daPlace place;
    place.kind = kind.value_or(EKind::Aligned);
    place.landing = landing;
    place.secondLanding = secondLanding;
    std::vector<PkGePoint3d> anchors = points;
    // The centre comes before the attached points in the anchors of a circle's dimension.
    if (kind == EKind::Diameter || kind == EKind::Radius)
        anchors.insert(anchors.begin(), center);
    place.PlaceIn(GetPlane(), std::move(anchors), textPoint);
    if (kind)
        return place;

    const PkGeMatrix3d toPlace = place.frame.inverse();
    place.edge = toPlace * edge;
    place.edge.z = 0;
    // The text is the root, the vertices form a chain below it, and all anchors hang on the last
    // vertex. With two vertices and two points, the anchors get kRoot + 3 and kRoot + 4, both with
    // parent kRoot + 2. MoveNode relies on this numbering.
    int last = ZExLeaderNodeTree::kRoot;
    place.leader.Add({.id = last, .position = place.textPoint});
    for (const PkGePoint3d& vertex : vertices) {
        PkGePoint3d point = toPlace * vertex;
        point.z = 0;
        place.leader.Add({.id = last + 1, .parent = last, .position = point});
        ++last;
    }
    int id = last;
    for (size_t i = 0; i < place.anchors.size(); ++i)
        place.leader.Add({.id = ++id, .parent = last, .position = place.anchors[i], .anchor = int(i)});
    return place;
}

void ZEx3daLayout::MoveText(const PkGePoint3d& point)
{
    const PkGePlane plane = GetPlane();
    normal = plane.normal();
    textPoint = plane.closestPointTo(point);
}

bool ZEx3daLayout::MoveNode(int id, const PkGePoint3d& point)
{
    // Ids of anchors come after those of the vertices, so they fall out of range and give false.
    const int vertex = id - ZExLeaderNodeTree::kRoot - 1;
    if (id == ZExLeaderNodeTree::kRoot)
        MoveText(point);
    else if (vertex >= 0 && vertex < int(vertices.size()))
        vertices[size_t(vertex)] = GetPlane().closestPointTo(point);
    else
        return false;
    return true;
}

void ZEx3daLayout::MoveLanding(const PkGePoint3d& end, bool isSecond)
{
    PkGePoint3d origin;
    PkGeVector3d across, up;
    // Only the way along the plane's first axis counts, to either side: from a text at (4, 2) to
    // an end at (7, 9) the landing is 3.
    GetPlane().getCoordSystem(origin, across, up);
    (isSecond ? secondLanding : landing) = std::abs((end - textPoint).dotProduct(across.normal()));
}

void ZEx3daLayout::MoveAnchor(size_t index, const PkGePoint3d& point)
{
    if (index >= points.size())
        return;
    constexpr double kClose = 0.05; // a text that was dragged back to its point hardly meets it
    const PkGePoint3d before = std::exchange(points[index], point);
    // Nearness is measured from the old point, as the new one is already in its place.
    if (kind || (vertices.empty() && before.distanceTo(textPoint) < kClose))
        textPoint += point - before;
}

void ZEx3daLayout::Shift(const PkGeVector3d& way)
{
    const PkGePlane plane = GetPlane();
    normal = plane.normal();
    // What points out of the plane is taken off: with the normal along z, (1, 2, 3) shifts by (1,
    // 2, 0).
    textPoint += way - normal * way.dotProduct(normal);
    for (PkGePoint3d& vertex : vertices)
        vertex += way - normal * way.dotProduct(normal);
}
