// Bodies joined to, cut from or intersected with another by the kernel, and looked over: it answers with broken solids
// rather than with errors.
#pragma once

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Modeling.h"

#include <BRepAlgoAPI_BooleanOperation.hxx>
#include <TopTools_IndexedMapOfShape.hxx>
#include <TopTools_ListOfShape.hxx>

namespace vyx {
// Where the kernel fails with surfaces that go round it often doesn't with parts of them. These become one again after.
struct CombinationWay
{
    double tolerance = 0;
    std::span<const double> angles{}; // where such surfaces are divided before; rising
};

class Combination
{
public:
    // Several tools lie apart from each other. They are joined or cut in one go, but without a result when faces would
    // get other names than if one came after the other: then some of them have an order.
    Combination(const VYxBODY& target, std::span<const VYxBODY> tools, BooleanOp operation, const CombinationWay& way);

    VYxBODY Finish(BooleanFault& fault); // empty with a fault
    VYxBODY FinishAlone();               // the target without tools: its faces as a combination leaves them
    const std::set<size_t>& GetOrderedTools() const { return m_ordered; }
    bool OnlyTouch() const; // at points and along lines. Known also when the kernel has made no sound body of them

private:
    // Each face of the target and the tool as it is in the result; a list, since it may have been split.
    using Follow = std::function<TopTools_ListOfShape(const TopoDS_Shape& face)>;

    struct Input
    {
        Input(const VYxBODY& body, std::span<const double> angles);

        TopoDS_Shape shape;
        std::vector<TopTools_ListOfShape> faces; // the pieces of each of the body's
    };

    double VolumeOfTools() const;
    bool KeepsSides();
    bool IsSound(const TopoDS_Shape& shape, double volume) const;
    bool IsExact(const TopoDS_Shape& shape) const;
    bool WasExact() const; // what went in
    VYxBODY Simplify(double volume);
    VYxBODY Simplify(bool withEdges, double volume);
    VYxBODY MakeBody(); // as the kernel left it
    VYxBODY MakeBody(const TopoDS_Shape& made, const Follow& follow);
    TopTools_ListOfShape FollowFace(const TopoDS_Shape& face);
    void FindToolsBeside(const TopTools_IndexedMapOfShape& shapes, const Follow& follow);

    const VYxBODY& m_target;
    const std::span<const VYxBODY> m_tools;
    const Input m_targetInput;
    std::vector<Input> m_toolInputs;
    BooleanOp m_operation;
    std::set<size_t> m_ordered; // tools on whose order the names depend
    BRepAlgoAPI_BooleanOperation m_kernel;
    TopoDS_Shape m_made;
    double m_area = 0; // of what was made
};
} // namespace vyx
