/*
 * Cuts a silhouette curve down to the piece around a picked point that lies on a face, and keeps
 * it with its type and direction. GetSilhoutteEdgeHelper puts the picked point on the curve, then
 * has FindEnd walk both ways from there until the face ends. The result goes into a counted
 * helper, which is set only on success.
 */
#include "ky/Part/SilhoutteEdge.h"

#include "Vy-Qoj/Geometry.h"

namespace {

constexpr double kDeviation = 1e-3; // cm

bool IsOnFace(const PkGePoint3d& point, const VYxFACE& face)
{
    PkGeTol tolerance;
    tolerance.setEqualPoint(1e-9);
    return vyx::is_point_on_face(point, face, tolerance);
}

// Goes along the curve from a place on the face until it leaves it, or to the limit.
double FindEnd(const VYxFACE& face, const PkGeCurve3d& curve, double start, double limit)
{
    const auto isOnFace = [&](double parameter) { return IsOnFace(curve.evalPoint(parameter), face); };
    constexpr int kSteps = 64, kHalvings = 40;
    double inside = start;
    // When the halving begins, inside is on the face and outside is not. Going from 0 towards 64
    // with 3 on the face and 4 off it, the end is sought between 3 and 4. Gaps narrower than a
    // step can be passed over.
    for (int i = 1; i <= kSteps; ++i) {
        double outside = std::lerp(start, limit, double(i) / kSteps);
        if (isOnFace(outside)) {
            inside = outside;
            continue;
        }
        for (int halving = 0; halving < kHalvings; ++halving) {
            const double middle = (inside + outside) / 2;
            (isOnFace(middle) ? inside : outside) = middle;
        }
        return inside;
    }
    return limit;
}

} // namespace

BBox KYxSilhoutteEdgeHelper::GetBox() const
{
    BBox box;
    for (const PkGePoint3d& point : m_curve->getSamplePoints(kDeviation))
        box.Extend(point);
    return box;
}

bool KYxSilhoutteUtil::GetSilhoutteEdgeHelper(const VYxFACE& face, const PkGeVector3d& direction,
                                              KYxSilhoutteEdgeTypeEnum::Evalue type,
                                              SmartPtr<KYxSilhoutteEdgeHelper>& helper, const PkGeCurve3d& curve,
                                              const PkGePoint3d& picked)
{
    const double place = curve.paramOf(picked);
    if (!IsOnFace(curve.evalPoint(place), face))
        return false;

    std::unique_ptr<const PkGeCurve3d> piece;
    if (curve.isKindOf(PkGeEntity3d::kLine)) {
        // The diagonal of the face's box in units of the parameter, which is far enough to reach
        // the end of the face either way: diagonal 10 and derivative length 2 give 5.
        const double reach = vyx::get_entity_box(face).Diagonal() / curve.evalDerivative(place).length();
        piece = std::make_unique<PkGeLineSeg3d>(curve.evalPoint(FindEnd(face, curve, place, place - reach)),
                                                curve.evalPoint(FindEnd(face, curve, place, place + reach)));
    } else {
        const auto& arc = static_cast<const PkGeCircArc3d&>(curve);
        // A full circle may leave the face and come back over its start.
        const double turn = arc.endAng() - arc.startAng();
        const double end = FindEnd(face, arc, place, arc.isClosed() ? place + turn : arc.endAng());
        // FindEnd returns the limit itself when it never left the face, so equality here means a
        // full circle, which then starts at the picked place.
        const double start = arc.isClosed() && end == place + turn
                                 ? place
                                 : FindEnd(face, arc, place, arc.isClosed() ? place - turn : arc.startAng());
        piece = std::make_unique<PkGeCircArc3d>(arc.center(), arc.normal(), arc.refVec(), arc.radius(), start, end);
    }
    helper = MakeCounted<KYxSilhoutteEdgeHelper>(type, direction, std::move(piece));
    return true;
}
