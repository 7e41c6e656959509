/*
 * Repairs a copy of a body with the kernel's shape fixer and puts the names of the old faces on
 * what the repair made of them. The result goes through the same find_faults that chose the body
 * for repair, so one that still has faults comes back as an empty body.
 */
#include "Vy-Qoj/Healing.h"

#include "Vy-Qoj/Description.h"
#include "Vy-Qoj/Operation.h"

#include <BRepBuilderAPI_Copy.hxx>
#include <BRepLib.hxx>
#include <ShapeBuild_ReShape.hxx>
#include <ShapeFix_Shape.hxx>
#include <TopoDS_Solid.hxx>

VYxBODY vyx::BodyAutoHeal(const VYxBODY& body)
{
    if (!body || find_faults(body).empty())
        return body;
    return Operate("BodyAutoHeal", [&]() -> VYxBODY {
        BRepBuilderAPI_Copy copy(body.GetData()->shape); // the kernel changes what it repairs
        const opencascade::handle<ShapeFix_Shape> repair = new ShapeFix_Shape(copy.Shape());
        repair->Perform();
        TopoDS_Shape shape = repair->Shape();
        if (shape.ShapeType() == TopAbs_SOLID) {
            TopoDS_Solid solid = TopoDS::Solid(shape);
            BRepLib::OrientClosedSolid(solid); // one that is inside out
            shape = solid;
        }

        TopTools_IndexedMapOfShape faces;
        TopExp::MapShapes(shape, TopAbs_FACE, faces);
        std::vector<std::string> names(faces.Extent());
        for (size_t i = 0; i < body.GetData()->faces.size(); ++i) {
            TopTools_IndexedMapOfShape pieces;
            // An old face is followed in two steps: to its copy, then to what the repair put in
            // its place. If it was split, each piece gets its name; if it was removed, this is
            // null.
            const TopoDS_Shape now = repair->Context()->Apply(copy.ModifiedShape(body.GetData()->faces[i]));
            if (!now.IsNull())
                TopExp::MapShapes(now, TopAbs_FACE, pieces);
            // FindIndex counts from 1 and gives 0 for a piece that isn't in the final shape.
            for (int piece = 1; piece <= pieces.Extent(); ++piece)
                if (const int index = faces.FindIndex(pieces(piece)))
                    names[index - 1] = body.GetData()->GetWholeName(i);
        }
        for (std::string& name : names)
            if (name.empty())
                name = "0.face";
        const VYxBODY healed(std::make_shared<const VYxBodyData>(shape, std::move(names), body.GetData()->owner));
        return find_faults(healed).empty() ? healed : VYxBODY();
    });
}
