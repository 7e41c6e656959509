// One body joined to, cut from or intersected with another by the kernel, and looked over: it answers with broken
// solids rather than with errors.
#pragma once

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Modeling.h"

#include <BRepAlgoAPI_BooleanOperation.hxx>

namespace vyx {
class Combination
{
public:
    Combination(const VYxBODY& target, const VYxBODY& tool, BooleanOp operation, double tolerance);

    VYxBODY Finish(BooleanFault& fault); // empty with a fault

private:
    // Each face of the target and the tool as it is in the result; a list, since it may have been split.
    using Follow = std::function<TopTools_ListOfShape(const TopoDS_Shape& face)>;

    bool IsSound(const TopoDS_Shape& shape, double volume) const;
    bool OverlooksCrossing(double volume) const;
    VYxBODY Simplify(bool withEdges, double volume);
    VYxBODY MakeBody(); // as the kernel left it
    VYxBODY MakeBody(const TopoDS_Shape& made, const Follow& follow) const;
    TopTools_ListOfShape FollowFace(const TopoDS_Shape& face);

    const VYxBODY &m_target, &m_tool;
    BooleanOp m_operation;
    BRepAlgoAPI_BooleanOperation m_kernel;
};
} // namespace vyx
