/*
 * Makes work planes, axes and points in one part that stand where geometry of another stands, and
 * moves them after it. Derive creates the feature and ends in Follow, which can be called again
 * later on its own. Follow doesn't compare the kinds, so CanFollow belongs before it.
 */
#include "ky/Part/DerivedPartUtil.h"

#include "ky/Part/Part.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "ky/WorkFeature/Plane.h"

#include <algorithm>

namespace {
// Points that tell where a plane, an axis or a point is.
std::vector<PkGePoint3d> GetPlace(const PkGeEntity3d& geometry)
{
    // A plane through (0,0,5) that faces up gives (0,0,5) and (0,0,6), so turning it over counts
    // as a move too.
    if (const auto* plane = dynamic_cast<const PkGePlanarEnt*>(&geometry))
        return {plane->pointOnPlane(), plane->pointOnPlane() + plane->normal()};
    if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(&geometry))
        return {curve->startPoint(), curve->endPoint()};
    // The cast isn't checked: whatever is neither planar nor a curve has to be a position.
    return {static_cast<const PkGePosition3d&>(geometry).point3d()};
}
} // namespace

TQuRef<KYxGeometry3> KYxDerivedPartUtil::Derive(const TQuRef<KYxPart>& part, const KYxGeometry3& source)
{
    TQuRef<KYxGeometry3> feature;
    if (dynamic_cast<const KYxPlane*>(&source))
        feature = part->NewFeature<KYxPlane>(L"Work Plane");
    else if (dynamic_cast<const KYxLine3*>(&source))
        feature = part->NewFeature<KYxLine3>(L"Work Axis");
    else
        feature = part->NewFeature<KYxPoint3>(L"Work Point");
    if (const std::unique_ptr<PkGeEntity3d> geometry = source.GetGeometry())
        feature->MakeOrigin(source.GetName(), *geometry);
    Follow(*feature, source);
    return feature;
}

bool KYxDerivedPartUtil::CanFollow(const KYxGeometry3& feature, const KYxGeometry3& source)
{
    const auto areBoth = [&]<class Kind>(const Kind*) {
        // The null pointers passed in only carry the type.
        return dynamic_cast<const Kind*>(&feature) && dynamic_cast<const Kind*>(&source);
    };
    return areBoth(static_cast<const KYxPlane*>(nullptr)) || areBoth(static_cast<const KYxLine3*>(nullptr)) ||
           areBoth(static_cast<const KYxPoint3*>(nullptr));
}

bool KYxDerivedPartUtil::Follow(KYxGeometry3& feature, const KYxGeometry3& source)
{
    const std::unique_ptr<PkGeEntity3d> geometry = source.GetGeometry(), before = feature.GetGeometry();
    // A feature that isn't Derived yet goes on even if it stands in the right place already; that
    // is how one fresh from Derive gets its flags.
    if (!geometry || (feature.HasState(KYxGeometry3::Derived) &&
                      std::ranges::equal(GetPlace(*geometry), GetPlace(*before),
                                         [](const auto& a, const auto& b) { return a.isEqualTo(b); })))
        return false;
    feature.MakeOrigin(feature.GetName(), *geometry);
    feature.SetFlag(KYxGeometry3::Base | KYxGeometry3::OfOrigin, false);
    feature.SetFlag(KYxGeometry3::Derived | KYxGeometry3::Placed);
    // Dependents are only marked here; updating the part is left to the caller.
    for (const TQuRef<KYxNode>& dependent : KYxFragment::GetImmediateDependents(feature))
        if (const auto follower = TQuRefCast<KYxFeature>(dependent))
            feature.GetPart()->MarkChanged(*follower);
    return true;
}
