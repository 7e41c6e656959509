// The geometry of selections.
#pragma once

#include "KU/Selection.h"
#include "pkge232/Curves3d.h"

#include <memory>

class QVxCGSelectUtil
{
public:
    // The point, curve, plane or other surface that is selected, in the coordinates of its component; or null.
    static std::unique_ptr<PkGeEntity3d> GetPkGeRep(const SmartPtr<ZOxSelection>& selection);
};
