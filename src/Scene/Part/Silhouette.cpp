/*
 * Finds the outline of a cone, cylinder, torus or sphere under the cursor, as seen along the
 * direction of the sketch being edited. The direction is first brought into the coordinates of the
 * face; without such a sketch there is no search. The search tries each kind of surface, keeps the
 * first curve close enough to the pick, drops it if it coincides with an edge there, and otherwise
 * has a helper made from it.
 */
#include "Scene/Part/Silhouette.h"

#include "KU/Document.h"
#include "VOData/SelectionContext.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/SilhoutteEdge.h"
#include "ky/Sketch/PlanarSketch.h"

#include <numbers>

namespace {

using Type = KYxSilhoutteEdgeTypeEnum;

// In the coordinates of the face.
std::optional<PkGeVector3d> GetSilhouetteDirection(const PkGeMatrix3d& faceToScene)
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const ZOxInPlaceEditor* editor = document ? document->GetInPlaceEditor() : nullptr;
    const bool isInPlace = editor && editor->IsConnected();
    // With an editor connected in place, the sketch is looked for in the document being edited,
    // not in the active one.
    if (isInPlace)
        document = editor->GetServerDocument();
    const QVxCommandCtx* context =
        document ? document->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, false) : nullptr;
    const TQuRef<KYxPlanarSketch> sketch = context && context->IsEditing() ? context->GetSketch() : nullptr;
    if (!sketch)
        return {};
    // Outside an assembly and without in-place editing, the direction is used as the sketch gives
    // it, with no change of coordinates.
    if (!isInPlace && document->GetDocumentType() != QOxDocument::AssemblyDocument)
        return sketch->GetDirection();
    const PkGeMatrix3d sketchToScene = isInPlace ? editor->GetScenePath().NetXform() : PkGeMatrix3d::kIdentity;
    // From the sketch to the scene, then from the scene back to the face.
    return (faceToScene.inverse() * (sketchToScene * sketch->GetDirection())).normal();
}

class Search
{
public:
    Search(const VYxFACE& face, const PkGeVector3d& direction, const VOxSelectionContextBase& context,
           const PkGePoint3d& picked)
        : m_face(face), m_direction(direction), m_picked(picked), m_pickPlane(picked, context.GetPickDirection()),
          m_tolerance(context.GetTolerance(picked))
    {
    }

    SmartPtr<KYxSilhoutteEdgeHelper> Run()
    {
        const bool isFound = FindConeSilhouette() || FindTorusSilhouette() || FindSphereSilhouette();
        // The test for an edge reads m_curve, which exists only after a successful search, so
        // isFound must be asked first.
        if (!isFound || IsSilhouetteOnFaceEdge())
            return nullptr;
        SmartPtr<KYxSilhoutteEdgeHelper> helper;
        KYxSilhoutteUtil::GetSilhoutteEdgeHelper(m_face, m_direction, m_type, helper, *m_curve, m_picked);
        return helper;
    }

private:
    bool FindConeSilhouette()
    {
        PkGePoint3d base;
        PkGeVector3d axis, radius;
        double sine, cosine;
        // Seen along the axis, no line of the surface forms an outline.
        if (!vyx::get_def_cone_signed(m_face, base, axis, sine, cosine, radius) || m_direction.isParallelTo(axis))
            return false;
        // The outline runs where the direction lies in the surface: a quarter turn from it on a cylinder, on a cone
        // more or less.
        const PkGeVector3d side = m_direction.crossProduct(axis).normal(), front = axis.crossProduct(side);
        const double along = m_direction.dotProduct(axis), across = m_direction.dotProduct(front);
        // The normal of the surface is outwards * cosine - axis * sine. Setting its product with
        // the direction to 0 gives this share of front in outwards. A cylinder has sine 0 and so
        // turn 0, which leaves exactly the two sides. With sine / cosine = 0.5 and along equal to
        // across, turn is 0.5 and the share of side about 0.87.
        const double turn = sine * along / (cosine * across);
        if (std::abs(turn) >= 1)
            return false; // one looks into the cone, or at its tip
        const auto isLineAt = [&](Type::Evalue type, const PkGeVector3d& outwards) {
            // The line starts on the circle around the base and follows the slope of the surface;
            // it has no ends.
            const PkGeLine3d line(base + outwards * radius.length(), axis * cosine + outwards * sine);
            return IsUnderCursor(line) && Take(type, line);
        };
        const PkGeVector3d middle = front * turn, aside = side * std::sqrt(1 - turn * turn);
        return isLineAt(Type::FirstLine, middle + aside) || isLineAt(Type::SecondLine, middle - aside);
    }

    bool FindTorusSilhouette()
    {
        Torus torus;
        if (!vyx::get_def_torus(m_face, torus.center, torus.axis, torus.major, torus.minor))
            return false;
        torus.minor = std::abs(torus.minor);
        if (IsTooSmall(torus.minor))
            return false;
        // Only these two views give outlines made of circles: along the axis two rings, across it
        // tubes and rims. A slanted view finds nothing.
        if (m_direction.isParallelTo(torus.axis))
            return FindTorusRingSilhouette(torus);
        return m_direction.isPerpendicularTo(torus.axis) &&
               (FindTorusTubeSilhouette(torus) || FindTorusRimSilhouette(torus));
    }

    struct Torus
    {
        PkGePoint3d center;
        PkGeVector3d axis;
        double major, minor;
    };

    bool FindTorusTubeSilhouette(const Torus& torus)
    {
        // The tube is cut on both sides of the centre, at right angles to the view. Each cut is
        // split into two half circles, and the start vector chooses the half: with radii 10 and 3
        // the outer one reaches 13 from the centre, the inner one 7.
        const PkGeVector3d side = m_direction.crossProduct(torus.axis).normal() * torus.major;
        const auto tube = [&](const PkGePoint3d& middle, const PkGeVector3d& start) {
            return PkGeCircArc3d(middle, m_direction, start, torus.minor, 0, std::numbers::pi);
        };
        return TakeIfNear(Type::FirstOuterTube, tube(torus.center + side, torus.axis)) ||
               TakeIfNear(Type::FirstInnerTube, tube(torus.center + side, -torus.axis)) ||
               TakeIfNear(Type::SecondOuterTube, tube(torus.center - side, -torus.axis)) ||
               TakeIfNear(Type::SecondInnerTube, tube(torus.center - side, torus.axis));
    }

    bool FindTorusRimSilhouette(const Torus& torus)
    {
        // The highest and lowest circles of the tube have the major radius. Seen across the axis
        // they look like straight lines between the two tube ends.
        const PkGeVector3d up = torus.axis * torus.minor;
        return TakeIfNear(Type::UpperRim, {torus.center + up, torus.axis, torus.major}) ||
               TakeIfNear(Type::LowerRim, {torus.center - up, torus.axis, torus.major});
    }

    bool FindTorusRingSilhouette(const Torus& torus)
    {
        // The inner ring must be wider than 2.5 tolerances, the same limit that IsTooSmall sets.
        // Radii of 10 and 9 with a tolerance of 0.5 leave 1, less than 1.25, so only the outer
        // ring is tried.
        const bool hasHole = torus.major > torus.minor + 2.5 * m_tolerance;
        return TakeIfNear(Type::OuterRing, {torus.center, m_direction, torus.major + torus.minor}) ||
               (hasHole && TakeIfNear(Type::InnerRing, {torus.center, m_direction, torus.major - torus.minor}));
    }

    bool FindSphereSilhouette()
    {
        PkGePoint3d center;
        double radius;
        // The outline is the great circle at right angles to the direction.
        return vyx::get_def_sphere(m_face, center, radius) && !IsTooSmall(radius) &&
               TakeIfNear(Type::Sphere, {center, m_direction, radius});
    }

    // Then the edge is there to be picked.
    bool IsSilhouetteOnFaceEdge() const
    {
        // Only the point of the curve nearest to the pick is compared with the edges, not the
        // whole curve.
        const PkGePoint3d onCurve = m_curve->closestPointTo(m_picked);
        const std::vector<VYxEDGE> edges = vyx::get_all_edges(m_face);
        return std::any_of(edges.begin(), edges.end(),
                           [&](const VYxEDGE& edge) { return vyx::is_point_on_edge(onCurve, edge); });
    }

    // Everything on it would be near its outline.
    bool IsTooSmall(double radius) const { return m_tolerance > 0.4 * radius; }

    bool IsUnderCursor(const PkGeCurve3d& curve) const
    {
        // Both are compared in the plane through the pick that faces the viewer, so depth does not
        // count here.
        return curve.orthoProject(m_pickPlane)->distanceTo(m_picked) <= m_tolerance;
    }

    // On a round face much lies under the cursor that is far behind the pick.
    bool TakeIfNear(Type::Evalue type, const PkGeCircArc3d& arc)
    {
        // Depth is limited separately: with a tolerance of 0.5 the arc must pass within 5 of the
        // pick in space.
        return IsUnderCursor(arc) && arc.distanceTo(m_picked) <= 10 * m_tolerance && Take(type, arc);
    }

    // Returns true throughout, so that it can close a chain of conditions. It stores type and
    // curve together, and Run relies on both.
    template <class Curve> bool Take(Type::Evalue type, const Curve& curve)
    {
        m_type = type;
        m_curve = std::make_unique<Curve>(curve);
        return true;
    }

    VYxFACE m_face;
    PkGeVector3d m_direction;
    PkGePoint3d m_picked;
    PkGePlane m_pickPlane;
    double m_tolerance;
    Type::Evalue m_type = Type::None;
    std::unique_ptr<const PkGeCurve3d> m_curve;
};

} // namespace

SmartPtr<KYxSilhoutteEdgeHelper> FindSilhouette(const VYxFACE& face, const VOxSelectionContextBase& context,
                                                const PkGePoint3d& picked)
{
    const auto direction = GetSilhouetteDirection(context.NetXform());
    return direction ? Search(face, *direction, context, picked).Run() : nullptr;
}
