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
    using Places = std::vector<double>; // on a line; empty: that one can't tell

    struct Face
    {
        TopoDS_Face shape;
        Bnd_Box box;
        std::unique_ptr<IntCurvesFace_Intersector> surface{}; // once a line comes near
        int line = 0;                                         // the last that did
        std::optional<Places> places{};                       // where that meets it
    };
    using Solid = std::vector<Face*>;

    Solid Load(const TopoDS_Shape& shape);
    std::optional<Places> Meet(const Solid& solid, const gp_Lin& line) const;
    static std::optional<Places> Meet(Face& face, const gp_Lin& line);
    std::optional<bool> IsRightAlong(const gp_Lin& line, const Solid& result);
    bool IsRightWithin(const BBox& region, int linesAcross, const Solid& result);
    static bool HasRoundFaces(const Solid& solid, const BBox& region);

    const BBox m_targetBox;
    std::vector<BBox> m_toolBoxes;
    const vyx::BooleanOp m_operation;
    double m_shortest; // length that counts
    TopTools_IndexedMapOfShape m_known;
    std::deque<Face> m_faces; // in the order of the map: versions of a body share most of them
    Solid m_targetFaces, m_toolFaces;
    int m_line = 0;
};
