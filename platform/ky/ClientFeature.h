// Features that applications make for themselves.
#pragma once

#include "ky/Geometry3.h"

class KYxClientFeature
{
public:
    static bool IsNonEditableElement(const KYxGeometry3& feature) { return feature.HasState(KYxGeometry3::OfClient); }
};
