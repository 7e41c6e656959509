// Parts that follow others.
#pragma once

#include "ky/Sketch3d/Geometry3.h"

class KYxDerivedPartUtil
{
public:
    static bool IsGeometryDerived(const KYxGeometry3& feature) { return feature.HasState(KYxGeometry3::Derived); }

    // A work feature in the part that is where the other part has its own.
    static TQuRef<KYxGeometry3> Derive(const TQuRef<KYxPart>& part, const KYxGeometry3& source);
    static bool CanFollow(const KYxGeometry3& feature, const KYxGeometry3& source); // both are planes, axes or points
    static bool Follow(KYxGeometry3& feature, const KYxGeometry3& source);          // whether that stands elsewhere now
};
