#include "ky/Part/DerivedPartUtil.h"

#include "ky/Part/Part.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "ky/WorkFeature/Plane.h"

TQuRef<KYxGeometry3> KYxDerivedPartUtil::Derive(const TQuRef<KYxPart>& part, const KYxGeometry3& source)
{
    TQuRef<KYxGeometry3> feature;
    if (dynamic_cast<const KYxPlane*>(&source))
        feature = part->NewFeature<KYxPlane>(L"Work Plane");
    else if (dynamic_cast<const KYxLine3*>(&source))
        feature = part->NewFeature<KYxLine3>(L"Work Axis");
    else
        feature = part->NewFeature<KYxPoint3>(L"Work Point");
    Follow(*feature, source);
    return feature;
}

void KYxDerivedPartUtil::Follow(KYxGeometry3& feature, const KYxGeometry3& source)
{
    if (const std::unique_ptr<PkGeEntity3d> geometry = source.GetGeometry())
        feature.MakeOrigin(source.GetName(), *geometry);
    feature.SetFlag(KYxGeometry3::Base | KYxGeometry3::OfOrigin, false);
    feature.SetFlag(KYxGeometry3::Derived | KYxGeometry3::Placed);
    for (const TQuRef<KYxNode>& dependent : KYxFragment::GetImmediateDependents(feature))
        if (const auto follower = TQuRefCast<KYxFeature>(dependent))
            feature.GetPart()->MarkChanged(*follower);
}
