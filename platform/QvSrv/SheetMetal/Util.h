// What is asked about parts of sheet metal.
#pragma once

#include "WyKernel/Real.h"

class ZUxUtil
{
public:
    // Whether the parameter repeats the thickness of the sheet. No part is made of sheet metal yet.
    static bool IsThicknessReferenceParameter(const TQuRef<KYxReal>& /*parameter*/) { return false; }
};
