// Parts that follow others.
#pragma once

#include "ky/Geometry3.h"

class KYxDerivedPartUtil
{
public:
    static bool IsGeometryDerived(const KYxGeometry3& feature) { return feature.HasState(KYxGeometry3::Derived); }
};
