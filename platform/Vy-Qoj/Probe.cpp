/*
 * Checks the result of a boolean operation by sending lines through the regions where a tool and
 * the target may overlap. Along a line the places where it meets the target, the tools and the
 * result divide it into stretches, and on each the result has to be in or out as the operation
 * demands. Faces are loaded once and shared between the solids, with their intersector and their
 * last answer. A line that can't be judged is replaced by one a little beside it.
 */
#include "Vy-Qoj/Probe.h"

#include "Vy-Qoj/BodyData.h"

#include <BRepAdaptor_Surface.hxx>
#include <BRepBndLib.hxx>
#include <TopExp_Explorer.hxx>
#include <gp_Lin.hxx>

#include <algorithm>
#include <cmath>
#include <limits>

// Load already runs in the initializer list and fills m_known and m_faces, so these have to stay
// declared before m_targetFaces. The faces of all tools go into one list and count as one solid
// along a line.
VYxProbe::VYxProbe(const VYxBODY& target, std::span<const VYxBODY> tools, vyx::BooleanOp operation)
    : m_targetBox(vyx::get_entity_box(target)), m_operation(operation), m_targetFaces(Load(target.GetData()->shape))
{
    constexpr double kCrude = 1e-2; // of the smallest body's size
    double size = m_targetBox.Diagonal();
    for (const VYxBODY& tool : tools) {
        m_toolBoxes.push_back(vyx::get_entity_box(tool));
        size = std::min(size, m_toolBoxes.back().Diagonal());
        const Solid faces = Load(tool.GetData()->shape);
        m_toolFaces.insert(m_toolFaces.end(), faces.begin(), faces.end());
    }
    // With a smallest diagonal of 5, errors of up to 0.05 in total along a line are let pass.
    m_shortest = kCrude * size;
}

VYxProbe::Solid VYxProbe::Load(const TopoDS_Shape& shape)
{
    Solid solid;
    for (TopExp_Explorer each(shape, TopAbs_FACE); each.More(); each.Next()) {
        // The map gives a known face its old number and a new one the next, counted from 1. So a
        // number beyond the size of m_faces means a new face, and both containers have to grow in
        // step.
        const size_t index = size_t(m_known.Add(each.Current()));
        if (index > m_faces.size()) {
            m_faces.push_back({.shape = TopoDS::Face(each.Current()), .box = {}});
            BRepBndLib::Add(each.Current(), m_faces.back().box, false);
        }
        // These pointers stay valid because a deque doesn't move its elements when it grows at the
        // end.
        solid.push_back(&m_faces[index - 1]);
    }
    return solid;
}

bool VYxProbe::IsRight(const TopoDS_Shape& result)
{
    const Solid faces = Load(result);
    constexpr double kMostAcross = 7;
    // Keeps the number of lines about level as tools are added: one tool gets 7 × 7 lines for each
    // axis, four get 3 × 3 each, and from 50 on the maximum keeps it at one.
    const int mostAcross = std::max(1, int(kMostAcross / std::sqrt(double(m_toolBoxes.size()))));
    return std::ranges::all_of(m_toolBoxes, [&](const BBox& tool) {
        const PkGePoint3d low{std::max(tool.Min().x, m_targetBox.Min().x), std::max(tool.Min().y, m_targetBox.Min().y),
                              std::max(tool.Min().z, m_targetBox.Min().z)},
            high{std::min(tool.Max().x, m_targetBox.Max().x), std::min(tool.Max().y, m_targetBox.Max().y),
                 std::min(tool.Max().z, m_targetBox.Max().z)};
        if (low.x > high.x || low.y > high.y || low.z > high.z)
            return true;
        const BBox region(low, high);
        // Only where both sides have a face that isn't flat near the region is the dense grid
        // used; elsewhere one line along each axis will do.
        const bool isRisky = HasRoundFaces(m_targetFaces, region) && HasRoundFaces(m_toolFaces, region);
        return IsRightWithin(region, isRisky ? mostAcross : 1, faces);
    });
}

bool VYxProbe::HasRoundFaces(const Solid& solid, const BBox& region)
{
    Bnd_Box box;
    box.Add(vyx::Point(region.Min()));
    box.Add(vyx::Point(region.Max()));
    return std::ranges::any_of(solid, [&](const Face* face) {
        // Boxes are compared, not the faces themselves, so a face that merely comes close may
        // count as well. That costs lines but misses none.
        return !face->box.IsOut(box) && BRepAdaptor_Surface(face->shape, false).GetType() != GeomAbs_Plane;
    });
}

bool VYxProbe::IsRightWithin(const BBox& region, int linesAcross, const Solid& result)
{
    for (int axis = 0; axis < 3; ++axis)
        for (int i = 0; i < linesAcross; ++i)
            for (int j = 0; j < linesAcross; ++j) {
                // What is wrong shows on lines beside, too. Some lines run along a surface, or meet an edge.
                int wrong = 0, tries = 0;
                // A right answer ends the tries, and two wrong ones condemn the result. A line
                // without an answer only uses up a try, so four of them let this spot pass.
                for (bool isOpen = true; isOpen && tries < 4; ++tries) {
                    constexpr double kAside = 0.003; // of the region
                    // None of them lies as the planes of most parts do.
                    const double across = (i + 0.463 + 0.07 * j) / (linesAcross + 0.07 * linesAcross) + kAside * tries,
                                 up = (j + 0.537) / linesAcross + kAside * tries;
                    double place[3], way[3];
                    for (int other = 0; other < 3; ++other) {
                        // 0 is the axis along which the line runs, 1 and 2 are the two across it.
                        // The line starts in the middle of the region and leans slightly, so it
                        // isn't parallel to the axis.
                        const int turn = (other - axis + 3) % 3;
                        place[other] = std::lerp(region.Min()[other], region.Max()[other],
                                                 turn == 0   ? 0.5
                                                 : turn == 1 ? across
                                                             : up);
                        way[other] = turn == 0 ? 1 : turn == 1 ? 0.0137 : 0.0271;
                    }
                    const gp_Lin line(gp_Pnt(place[0], place[1], place[2]), gp_Dir(way[0], way[1], way[2]));
                    if (const std::optional<bool> isRight = IsRightAlong(line, result)) {
                        wrong += !*isRight;
                        isOpen = !*isRight && wrong < 2;
                    }
                }
                if (wrong > 1)
                    return false;
            }
    return true;
}

std::optional<bool> VYxProbe::IsRightAlong(const gp_Lin& line, const Solid& result)
{
    // A new number makes the answers stored in the faces outdated. It is raised before the first
    // line, so a fresh face with 0 never seems to be done.
    ++m_line;
    const std::optional<Places> target = Meet(m_targetFaces, line), tools = Meet(m_toolFaces, line),
                                made = Meet(result, line);
    if (!target || !tools || !made)
        return {};
    size_t inTarget = 0, inTools = 0, inMade = 0; // places that lie behind; an odd number: inside
    double last = 0, wrong = 0;
    // Each round judges the stretch from last to next. Say a union of 0 to 4 and 3 to 6 came out
    // as 0 to 4 only: from 4 to 6 a tool is there but no result, so wrong grows by 2.
    for (;;) {
        double next = std::numeric_limits<double>::infinity();
        for (const auto& [places, behind] :
             {std::pair(&*target, inTarget), std::pair(&*tools, inTools), std::pair(&*made, inMade)})
            if (behind < places->size())
                next = std::min(next, (*places)[behind]);
        const bool isInTarget = inTarget % 2, isInTools = inTools % 2;
        const bool shouldBeIn = m_operation == vyx::BooleanOp::Unite      ? isInTarget || isInTools
                                : m_operation == vyx::BooleanOp::Subtract ? isInTarget && !isInTools
                                                                          : isInTarget && isInTools;
        if (shouldBeIn != bool(inMade % 2))
            wrong += next - last;
        // Behind the last place all three counts are even, since Meet returns no odd number. So
        // nothing infinite was added to wrong just before; the same holds for the start, where
        // last is still arbitrary.
        if (next == std::numeric_limits<double>::infinity())
            return wrong <= m_shortest;
        last = next;
        for (const auto& [places, behind] :
             {std::pair(&*target, &inTarget), std::pair(&*tools, &inTools), std::pair(&*made, &inMade)})
            while (*behind < places->size() && (*places)[*behind] <= next)
                ++*behind;
    }
}

std::optional<VYxProbe::Places> VYxProbe::Meet(const Solid& solid, const gp_Lin& line) const
{
    Places all;
    for (Face* face : solid) {
        if (face->box.IsOut(line))
            continue;
        // A face that the result has kept from the target or a tool is intersected just once for
        // each line, as all of them point to the same entry.
        if (face->line != m_line) {
            face->line = m_line;
            face->places = Meet(*face, line);
        }
        if (!face->places)
            return {};
        all.insert(all.end(), face->places->begin(), face->places->end());
    }
    // A line enters a closed solid as often as it leaves it, so with an odd number a place is
    // missing or doubled.
    if (all.size() % 2)
        return {};
    std::ranges::sort(all);
    return all;
}

std::optional<VYxProbe::Places> VYxProbe::Meet(Face& face, const gp_Lin& line)
{
    if (!face.surface)
        face.surface = std::make_unique<IntCurvesFace_Intersector>(face.shape, vyx::get_resabs());
    // It throws where a line meets a spline in some places. Another line tells as much.
    if (!vyx::Try([&] {
            face.surface->Perform(line, -Precision::Infinite(), Precision::Infinite());
            return face.surface->IsDone() == true;
        }))
        return {};
    Places places;
    for (int i = 1; i <= face.surface->NbPnt(); ++i) {
        // On an edge both neighbours might report the same place, and a line that only touches
        // doesn't change sides. Either would spoil the counting, so the whole line is given up.
        if (face.surface->State(i) != TopAbs_IN || face.surface->Transition(i) == IntCurveSurface_Tangent)
            return {};
        // The direction of the line has length 1, so these parameters are lengths and can be
        // compared with m_shortest.
        places.push_back(face.surface->WParameter(i));
    }
    return places;
}
