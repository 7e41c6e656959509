// The plane on which a 3D printer puts the part.
#pragma once

#include "ky/Sketch3d/Geometry3.h"

class KYx3DPrinterPlaneAttribute
{
public:
    static bool Is3DPrintPlane(const KYxGeometry3& feature) { return feature.HasState(KYxGeometry3::OfPrinter); }
};
