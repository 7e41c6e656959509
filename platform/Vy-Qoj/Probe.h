// Looks along lines whether a solid is what it should be. Only the sources of this folder include this file.
#pragma once

#include "Vy-Qoj/Modeling.h"
#include "pkge232/BBox.h"

#include <Bnd_Box.hxx>
#include <IntCurvesFace_Intersector.hxx>
#include <TopTools_IndexedMapOfShape.hxx>
#include <TopoDS_Face.hxx>

#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <vector>

class gp_Lin;

// The kernel overlooks now and then that round solids cross, and answers with one of them, or with both. So lines go
// through where they might: along each the result has to be what the operation makes of the solids.
class VYxProbe
{
public:
    VYxProbe(const VYxBODY& target, std::span<const VYxBODY> tools, vyx::BooleanOp operation);

    bool IsRight(const TopoDS_Shape& result);

private:
    struct Face
    {
        TopoDS_Face shape;
        Bnd_Box box;
        std::unique_ptr<IntCurvesFace_Intersector> surface{}; // once a line comes near
    };
    using Solid = std::vector<Face*>;
    using Places = std::vector<double>; // on a line, where it enters or leaves a solid

    Solid Load(const TopoDS_Shape& shape);
    static std::optional<Places> Meet(const Solid& solid, const gp_Lin& line); // empty: that line can't tell
    std::optional<bool> IsRightAlong(const gp_Lin& line, const Solid& result) const;
    bool IsRightWithin(const BBox& region, int linesAcross, const Solid& result) const;

    const BBox m_targetBox;
    std::vector<BBox> m_toolBoxes;
    const vyx::BooleanOp m_operation;
    double m_shortest; // length that counts
    TopTools_IndexedMapOfShape m_known;
    std::deque<Face> m_faces; // in the order of the map: versions of a body share most of them
    Solid m_targetFaces, m_toolFaces;
};
