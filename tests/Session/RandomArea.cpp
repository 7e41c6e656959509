/*
 * Keeps the pool of actions that the areas fill before the test starts, and draws from it. It also
 * finds places to click, mostly on a solid of the part.
 */
#include "RandomArea.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"

namespace {
std::vector<RandomArea::MakeUp>& Actions()
{
    // Local, so that it exists when the first area is added, whatever the order in which the
    // files' static objects are made.
    static std::vector<RandomArea::MakeUp> actions; // each as often as its weight says
    return actions;
}
} // namespace

RandomArea::RandomArea(size_t weight, MakeUp makeUp)
{
    // With weights 4 and 1 the pool holds five entries, and an even draw takes the first action
    // four times as often.
    Actions().insert(Actions().end(), weight, makeUp);
}

Steps RandomArea::MakeUpAction(Dice& dice, const KYxPart& part)
{
    return dice.From(Actions())(dice, part);
}

std::string Dice::Place(const KYxPart& part)
{
    // This chance point stays if there is no body, one time in ten otherwise, and when the body
    // lacks the drawn edges or vertices.
    PkGePoint3d point(Coordinate(), Coordinate(), Coordinate());
    if (const std::vector<VYxBODY> bodies = part.GetSolidModelerBodies(); !bodies.empty() && !OneIn(10)) {
        const VYxBODY& body = From(bodies);
        switch (Below(3)) {
        case 0:
            point = vyx::average_point(From(vyx::get_all_faces(body)));
            break;
        case 1:
            if (const std::vector<VYxEDGE> edges = vyx::get_all_edges(body); !edges.empty())
                point = vyx::average_point(From(edges));
            break;
        default:
            if (const std::vector<VYxVERTEX> vertices = vyx::get_all_vertices(body); !vertices.empty())
                point = vyx::get_entity_box(From(vertices)).Min();
        }
    }
    return Line("at", point.x, point.y, point.z);
}
