/*
 * Draws points and curves in space and has them solved together. Curves take their points from the
 * caller and can share them, while handles, reference splines and bends make points of their own.
 * Drag and Compute use the same Solve, with Drag adding wishes for where points should go.
 */
#include "ky/Sketch3d/Sketch3d.h"

#include "ky/Component/ModelingSettings.h"
#include "ky/Description.h"
#include "ky/Sketch/SketchBaseImpl.h"
#include "ky/Sketch3d/SketchUtil3d.h"

// Generates the base template's code for this sketch here, from the definitions in
// SketchBaseImpl.h.
template class kyx::SketchBase<KYxSketch3d, KYxDimensionConstraint3>;

TQU_META_IMPL(KYxSketch3d, KYxFeature)

KYxSketch3d::KYxSketch3d() = default;

TQuRef<KYxSketch3d> KYxSketch3d::Create(const TQuRef<KYxPart>& part)
{
    return part->NewFeature<KYxSketch3d>(L"3D Sketch");
}

template <class Curve> TQuRef<Curve> KYxSketch3d::Add(const wchar_t* kind, const std::vector<TQuRef<KYxPoint3>>& points)
{
    // The order of the points gives them their roles. A line takes the first as its start and the
    // second as its end.
    const TQuRef<Curve> curve = NewGeometry<Curve>(kind);
    curve->SetPoints(points);
    return curve;
}

TQuRef<KYxPoint3> KYxSketch3d::NewPoint(const PkGePoint3d& position)
{
    const auto point = NewGeometry<KYxPoint3>(L"Point");
    point->SetPoint(position);
    return point;
}

TQuRef<KYxLine3> KYxSketch3d::NewLine(const TQuRef<KYxPoint3>& start, const TQuRef<KYxPoint3>& end)
{
    return Add<KYxLine3>(L"Line", {start, end});
}

TQuRef<KYxCircle3> KYxSketch3d::NewCircle(const TQuRef<KYxPoint3>& center, const PkGeVector3d& normal, double radius)
{
    const auto circle = Add<KYxCircle3>(L"Circle", {center});
    circle->m_normal = normal.normal();
    circle->m_radius = radius;
    return circle;
}

TQuRef<KYxCircle3> KYxSketch3d::NewArc(const TQuRef<KYxPoint3>& center, const TQuRef<KYxPoint3>& start,
                                       const TQuRef<KYxPoint3>& end)
{
    const auto arc = Add<KYxCircle3>(L"Arc", {center, start, end});
    // The start point alone sets the radius: with the center at the origin and the start at (3, 4,
    // 0) it is 5. The distance to the end isn't looked at.
    arc->m_radius = center->GetPoint().distanceTo(start->GetPoint());
    return arc;
}

TQuRef<KYxEllipse3> KYxSketch3d::NewEllipse(const TQuRef<KYxPoint3>& center, const PkGeVector3d& firstHalfAxis,
                                            const PkGeVector3d& secondHalfAxis)
{
    const auto ellipse = Add<KYxEllipse3>(L"Ellipse", {center});
    ellipse->m_first = firstHalfAxis;
    ellipse->m_second = secondHalfAxis;
    return ellipse;
}

TQuRef<KYxSpline3> KYxSketch3d::NewSpline(const std::vector<TQuRef<KYxPoint3>>& fitPoints)
{
    return Add<KYxSpline3>(L"Spline", fitPoints);
}

TQuRef<KYxHandle3> KYxSketch3d::NewHandle(const TQuRef<KYxSpline3>& spline, const TQuRef<KYxPoint3>& fitPoint,
                                          const PkGePoint3d& start)
{
    // Mirrors the start at the fit point. With the fit point at (10, 0, 0) and the start at (7, 2,
    // 0), the end is (13, -2, 0).
    const PkGePoint3d end = fitPoint->GetPoint() + (fitPoint->GetPoint() - start);
    const TQuRef<KYxPoint3> first = NewPoint(start), last = NewPoint(end);
    const auto handle = NewGeometry<KYxHandle3>(L"Handle");
    handle->Define(spline, fitPoint, first, last);
    return handle;
}

TQuRef<KYxRefSpline3> KYxSketch3d::NewRefSpline(const std::vector<PkGePoint3d>& course)
{
    // Only the two ends become points of the sketch. The course must not be empty, as its first
    // and last place are read unchecked.
    const TQuRef<KYxPoint3> start = NewPoint(course.front()), end = NewPoint(course.back());
    const auto spline = NewGeometry<KYxRefSpline3>(L"Spline");
    spline->Define(course, start, end);
    return spline;
}

JAxResult KYxSketch3d::NewBend(const TQuRef<KYxLine3>& line, const TQuRef<KYxLine3>& other, const Dimension& radius,
                               TQuRef<KYxBendConstraint>* created)
{
    // Draws a provisional arc in the corner and then lets a dimension give it the wanted radius.
    // The tests for a common corner and for parallel lines come first, so a refusal leaves no new
    // points behind.
    const TQuRef<KYxPoint3> corner = KYxSketchUtil3d::FindCorner(*line, *other);
    if (!corner)
        return JAxResult(MSG_KY_NO_CONSTRAINT);
    // The corner may be the start or the end of either line, so the way is taken towards whichever
    // end is not the corner.
    const auto wayFrom = [&](const KYxLine3& each) {
        const TQuRef<KYxPoint3> end = each.GetStartPoint() == corner ? each.GetEndPoint() : each.GetStartPoint();
        return end->GetPoint() - corner->GetPoint();
    };
    const PkGeVector3d way = wayFrom(*line), otherWay = wayFrom(*other);
    const double half = std::atan2(way.crossProduct(otherWay).length(), way.dotProduct(otherWay)) / 2;
    // Covers lines that run on straight as well as those that fold back. Running straight on, half
    // is 90 degrees and its cosine, by which the reach is divided below, is practically 0.
    if (way.isParallelTo(otherWay))
        return JAxResult(MSG_KY_NO_CONSTRAINT);

    // A quarter of the shorter line goes into it, until the radius says more.
    const double reach = std::min(way.length(), otherWay.length()) / 4;
    // The center lies on the bisector, where perpendiculars from both arc ends meet. For lines of
    // 40 and 100 at a right angle the reach is 10, half is 45 degrees and the center is 14.14 from
    // the corner, which gives a radius of 10.
    const PkGePoint3d place = corner->GetPoint();
    const auto end = NewPoint(place + otherWay.normal() * reach), start = NewPoint(place + way.normal() * reach),
               center = NewPoint(place + (way.normal() + otherWay.normal()).normal() * (reach / std::cos(half)));
    const auto arc = NewArc(center, start, end);
    TQuRef<KYxDimensionConstraint3> bend;
    Dimension dimension = radius;
    // A reference dimension keeps its empty text. For others the document's settings fill it in,
    // or the default options if the document has no settings.
    if (dimension.text.empty() && !dimension.isReference) {
        const TQuRef<KYxModelingSettings> settings = KYxModelingSettings::Of(*TQu::DatabaseOf(this));
        dimension.text = settings ? settings->GetSketchOptions().bendRadius : KYxSketchOptions().bendRadius;
    }
    const JAxResult result = NewDimension(KYxConstraint3::Bend, {arc, line, other}, dimension, &bend);
    if (created)
        *created = TQuRefCast<KYxBendConstraint>(bend);
    return result;
}

JAxResult KYxSketch3d::Drag(const std::vector<Move>& moves)
{
    // Runs on the system that Solve sets up and pulls each coordinate of a moved point towards its
    // place.
    const auto pull = [&](kyx::SketchSystem& system) {
        for (const Move& move : moves) {
            const auto [x, y, z] = system.Of(*move.point);
            system.Pull(x, move.place.x);
            system.Pull(y, move.place.y);
            system.Pull(z, move.place.z);
        }
    };
    kyx::SketchShape::MarkRedrawn(*this);
    if (!Solve(pull))
        return JAxResult(MSG_KY_UNSOLVED_SKETCH, {GetName()});
    // The sketch is already solved here. The update brings along what else in the part has changed
    // with it.
    return GetPart()->Update();
}

JAxResult KYxSketch3d::Compute()
{
    return Solve() ? JAxResult::Ok() : JAxResult(MSG_KY_UNSOLVED_SKETCH, {GetName()});
}

std::wstring KYxSketch3d::Describe() const
{
    return std::wstring(KYxDescription(L"sketch3d", GetName())) + DescribeContents();
}
