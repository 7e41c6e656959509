/*
 * Stands for a work feature that its request has yet to make. The geometry given to the
 * constructor takes the feature's place: its kind decides the classification and the outline, and
 * the outline is what Draw shows and BoundingBox encloses. Two such selections are equal when they
 * share the request, whatever their geometry.
 */
#include "QvSrv/Selection/WorkFeature/WorkfeatReqSelection.h"

#include "VOData/GraphicsContext.h"

namespace {

// A point on the geometry, in the middle of a line.
PkGePoint3d MiddleOf(const PkGeEntity3d& geometry)
{
    if (const auto* plane = dynamic_cast<const PkGePlane*>(&geometry))
        return plane->pointOnPlane();
    // A segment from (0,0,0) to (4,0,0) gives (2,0,0).
    if (const auto* line = dynamic_cast<const PkGeLineSeg3d*>(&geometry))
        return line->midPoint();
    // The cast isn't checked: geometry other than a plane or a segment must be a position.
    return static_cast<const PkGePosition3d&>(geometry).point3d();
}

} // namespace

constinit const VOxSelectionRecord QVxWorkfeatReqSelection::kRecord{.type = 656, .word = L"work feature"};

// The base is initialized before the members, so MiddleOf still sees the geometry before it is
// moved away. It must not be null.
QVxWorkfeatReqSelection::QVxWorkfeatReqSelection(SmartPtr<QVxCGRequest> request, std::unique_ptr<PkGeEntity3d> geometry,
                                                 const VOxScenePath& path)
    : QIxPartSelectionBase(path, MiddleOf(*geometry)), m_request(std::move(request)), m_geometry(std::move(geometry))
{
}

bool QVxWorkfeatReqSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto made = DynamicCast<QVxWorkfeatReqSelection>(other);
    return made && made->m_request == m_request;
}

std::wstring QVxWorkfeatReqSelection::GetTypeName() const
{
    return m_request->GetRequestIdentityString();
}

std::wstring QVxWorkfeatReqSelection::GetNameInModel() const
{
    return L"not made yet";
}

int QVxWorkfeatReqSelection::Classify() const
{
    // Whatever is neither a plane nor a point counts as a curve.
    return m_geometry->isKindOf(PkGeEntity3d::kPlane)   ? VOxSelection::Face
           : m_geometry->isKindOf(PkGeEntity3d::kPoint) ? VOxSelection::Point
                                                        : VOxSelection::Curve;
}

std::vector<PkGePoint3d> QVxWorkfeatReqSelection::GetOutline() const
{
    if (const auto* line = dynamic_cast<const PkGeLineSeg3d*>(m_geometry.get()))
        return {line->startPoint(), line->endPoint()};
    const auto* plane = dynamic_cast<const PkGePlane*>(m_geometry.get());
    // A single point tells Draw to show a marker instead of a line.
    if (!plane)
        return {MiddleOf(*m_geometry)};
    constexpr double kMargin = 0.1;
    PkGePoint3d lowerLeft, upperRight, origin;
    PkGeVector3d u, v;
    // A plane has no edges of its own, so a rectangle is fitted to the box around the part, in the
    // plane's own u and v.
    KYxPlane::Fit(BoundingBoxForPlaneInSelectedTargetsSpace(), *plane, kMargin, lowerLeft, upperRight);
    plane->getCoordSystem(origin, u, v);
    const auto corner = [&](double x, double y) { return origin + u * x + v * y; };
    // The first corner comes again at the end to close the line: corners (0,0) and (2,1) give
    // (0,0), (2,0), (2,1), (0,1), (0,0).
    return {corner(lowerLeft.x, lowerLeft.y), corner(upperRight.x, lowerLeft.y), corner(upperRight.x, upperRight.y),
            corner(lowerLeft.x, upperRight.y), corner(lowerLeft.x, lowerLeft.y)};
}

void QVxWorkfeatReqSelection::Draw(VOxGraphicsContext* context, bool)
{
    constexpr double kPointSize = 9; // pixels
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(GetOccNetXForm());
    const std::vector<PkGePoint3d> outline = GetOutline();
    if (outline.size() > 1)
        target->DrawPolyline(outline);
    else
        target->DrawMarker(outline.front(), kPointSize);
    target->Pop(0);
}

BBox QVxWorkfeatReqSelection::BoundingBoxForPlaneInSelectedTargetsSpace() const
{
    BBox box = m_request->GetPart() ? m_request->GetPart()->GetBoundingBox() : BBox();
    // An empty box stays empty; extending it would make a box of the middle point alone.
    if (!box.IsEmpty())
        box.Extend(MiddleOf(*m_geometry));
    return box;
}

BBox QVxWorkfeatReqSelection::BoundingBox() const
{
    BBox box;
    // The outline is in the part's coordinates, so the box is transformed only once it is
    // complete.
    for (const PkGePoint3d& point : GetOutline())
        box.Extend(point);
    return box.TransformedBy(GetOccNetXForm());
}
