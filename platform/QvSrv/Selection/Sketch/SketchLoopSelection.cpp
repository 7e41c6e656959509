/*
 * Lets one picked curve stand for a whole loop, region or path. The base class keeps the picked
 * curve, while comparison, measuring and shapes use the stored loop or list of curves. Lengths and
 * areas come from the curves in their own coordinates; boxes and shapes are moved by the
 * occurrence's transform first.
 */
#include "QvSrv/Selection/Sketch/SketchLoopSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Shape.h"

#include <algorithm>
#include <numeric>

namespace {
constexpr float kLoopWidth = 3; // pixels
} // namespace

constinit const VOxSelectionRecord WUxCurveLoopSelection::kRecord{
    .type = 436, .name = MSG_QV_SKETCH_LOOP, .word = L"sketch loop", .rank = Curve};
constinit const VOxSelectionRecord WUxCurveAreaSelection::kRecord{
    .type = 435, .name = MSG_QV_SKETCH_REGION, .word = L"sketch region", .rank = Face};
constinit const VOxSelectionRecord J4xCurveLoopSelection::kRecord{
    .type = 411, .name = MSG_QV_SKETCH3D_PATH, .word = L"3D sketch path", .rank = Curve};

// --- In the plane ----------------------------------------------------------------------------------------------------

WUxCurveLoopSelection::WUxCurveLoopSelection(const WUxCurveSelection& pick, KYxLoopPtr loop)
    : WUxCurveSelection(pick.GetSketch(), pick.GetSketchGeomOccGeom(), pick.GetPath(), pick.ClosestPoint()),
      m_loop(std::move(loop))
{
}

// Two picks of different curves in one loop are equal. QIxPartSelectionBase is called directly to
// pass over the comparison of the picked curve's class, and HashKey() uses the same base, so that
// equal selections can share a hash.
bool WUxCurveLoopSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* selection = dynamic_cast<const WUxCurveLoopSelection*>(other.get());
    // A region is also a loop selection, so the cast succeeds for it; comparing the types keeps a
    // loop and the region inside it apart.
    return selection && selection->GetSelectionType() == GetSelectionType() && selection->m_loop->IsSame(*m_loop) &&
           QIxPartSelectionBase::IsEqual(other);
}

void WUxCurveLoopSelection::Draw(VOxGraphicsContext* context, bool)
{
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    // The traversals give points in the sketch's coordinates, and this matrix places them where
    // the occurrence is seen.
    target->SetModelingMatrix(GetOccNetXForm());
    target->SetLineStyle({JOxLineStyle::kSolid, kLoopWidth});
    for (const KYxCurve2Traversal& traversal : m_loop->GetTraversals())
        target->DrawPolyline(traversal.GetPoints());
    target->Pop(0);
}

BBox WUxCurveLoopSelection::BoundingBox() const
{
    BBox box;
    for (const KYxCurve2Traversal& traversal : m_loop->GetTraversals())
        for (const PkGePoint3d& point : traversal.GetPoints())
            box.Extend(point);
    // The box is gathered in the sketch's coordinates and moved once at the end, with the same
    // transform that Draw() uses.
    return box.TransformedBy(GetOccNetXForm());
}

void WUxCurveLoopSelection::SetTypes()
{
    WUxCurveSelection::SetTypes(MeasuredLoop, 0, GetRdGeomType());
}

double WUxCurveLoopSelection::MakeValue() const
{
    return m_loop->GetLength();
}

VYxShape WUxCurveLoopSelection::MakeShape() const
{
    VYxShape shape;
    for (const KYxCurve2Traversal& traversal : m_loop->GetTraversals())
        if (const std::unique_ptr<PkGeCurve3d> curve = traversal.MakeCurve()) {
            // The curve was made for this call and is owned here, so moving it in place leaves the
            // sketch's curve as it was.
            curve->transformBy(GetOccNetXForm());
            shape.Add(VYxShape(*curve));
        }
    return shape;
}

// Adds PlanarFace where a plain loop passes 0, because a region can also serve as a face.
void WUxCurveAreaSelection::SetTypes()
{
    WUxCurveSelection::SetTypes(MeasuredLoop, PlanarFace, GetRdGeomType());
}

double WUxCurveAreaSelection::MakeValue() const
{
    return GetLoop()->GetArea();
}

// --- Through space ---------------------------------------------------------------------------------------------------

J4xCurveLoopSelection::J4xCurveLoopSelection(const J4xCurveSelection& pick, std::vector<KYxCurve3Traversal> path)
    : J4xCurveSelection(pick.GetSketch3d(), pick.GetCurve(), pick.GetPath(), pick.ClosestPoint()),
      m_curves(std::move(path))
{
}

// One lost curve is enough to make the whole path count as gone.
bool J4xCurveLoopSelection::IsThere() const
{
    return J4xCurveSelection::IsThere() &&
           std::ranges::all_of(m_curves, [](const KYxCurve3Traversal& each) { return bool(each.curve); });
}

bool J4xCurveLoopSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* selection = dynamic_cast<const J4xCurveLoopSelection*>(other.get());
    const auto isInOther = [&](const KYxCurve3Traversal& own) {
        // This reads the other selection, so it may run only after the null test in the return
        // below, which comes first in the && chain.
        return std::ranges::count(selection->m_curves, own.curve, &KYxCurve3Traversal::curve) != 0;
    };
    // With equal sizes, finding each own curve in the other path is enough, and their order does
    // not matter: A, B equals B, A.
    return selection && selection->GetSelectionType() == GetSelectionType() &&
           selection->m_curves.size() == m_curves.size() && std::ranges::all_of(m_curves, isInOther) &&
           QIxPartSelectionBase::IsEqual(other);
}

std::vector<TQuRef<KYxNode>> J4xCurveLoopSelection::GetShownNodes() const
{
    std::vector<TQuRef<KYxNode>> nodes;
    for (const KYxCurve3Traversal& each : m_curves)
        nodes.push_back(each.curve);
    return nodes;
}

void J4xCurveLoopSelection::SetTypes()
{
    J4xCurveSelection::SetTypes(MeasuredLoop, 0, GetRdGeomType());
}

double J4xCurveLoopSelection::MakeValue() const
{
    // The start must be 0.0, as its type is that of the sum. Lengths 1.5 and 2.5 give 4; with an
    // integer 0 they would be cut to 1 and then 3. An empty path gives 0.
    return std::accumulate(m_curves.begin(), m_curves.end(), 0.0,
                           [](double length, const KYxCurve3Traversal& each) { return length + each.GetLength(); });
}

VYxShape J4xCurveLoopSelection::MakeShape() const
{
    VYxShape shape;
    for (const KYxCurve3Traversal& each : m_curves)
        if (const std::unique_ptr<PkGeCurve3d> curve = each.MakeCurve()) {
            // Space curves are moved by GetGeometryXform(), not by the occurrence transform used
            // for plane loops.
            curve->transformBy(GetGeometryXform());
            shape.Add(VYxShape(*curve));
        }
    return shape;
}
