/*
 * Decides which regions of a cut sketch count as material, and keeps the decision by curve name so
 * that a later run judges alike. The constructor does this in a fixed order: border pieces are
 * listed by curve, curves are closed into shapes, shapes get a depth by nesting, the remaining
 * curves join shapes or become some, and regions are filled by even depth. Depths from an earlier
 * run come in through m_depths, steer these steps and are overwritten on the way. Shapes are
 * referred to by index in m_shapes, which grows but isn't reordered. FindBorders then turns the
 * filled regions into borders with a stable start and order.
 */
#include "ky/Sketch/ProfileFill.h"

#include "ky/Groups.h"

#include <algorithm>
#include <numeric>

namespace kyx {

namespace {
// Before the names of curves that are no outline, but add to one; and of those that are an outline: 1 with its inside
// on their left, 0 on their right.
constexpr const char *kBeside = "+", *kInside = "<";

// Also of one that a block's instance shows.
std::string GetName(const ProfileGraph::Curve& curve)
{
    // Two instances of one block show the same geometry with the same node id, so the ids along
    // the instance path are appended, as in "12 40 41". Stored depths are found by this text, so a
    // change of its form loses them.
    std::string name = std::to_string(curve.curve.GetGeometry()->GetNodeId());
    for (const TQuRef<KYxSketchInstance2>& instance : curve.curve.GetOccGeom().GetSketchOccPath())
        name += " " + std::to_string(instance->GetNodeId());
    return name;
}
} // namespace

// Judge comes before AddNets because JoinShapes compares the depths of the shapes that a net
// meets. Fill comes last, when no depth changes any more.
ProfileFill::ProfileFill(ProfileGraph& graph, const Depths& known)
    : ProfileRegions(graph), m_depths(known), m_pieces(graph.GetCurves().size())
{
    std::ranges::transform(graph.GetCurves(), std::back_inserter(m_names), GetName);
    const auto numberOf = [&](const ProfileGraph::Curve* curve) { return size_t(curve - graph.GetCurves().data()); };
    for (size_t i = 0; i < graph.GetPieces().size(); ++i) {
        if (!IsBorder(i))
            continue;
        const ProfileGraph::Piece& piece = graph.GetPieces()[i];
        m_pieces[numberOf(piece.curve)].push_back(i);
        // A curve that runs over an older one has no piece of its own there. The shared piece is
        // listed for it too, or its outline would have a gap.
        for (const ProfileGraph::Curve* other : piece.curvesOnIt)
            m_pieces[numberOf(other)].push_back(i);
    }
    AddOutlines();
    Judge();
    AddNets();
    Fill();
}

std::vector<bool> ProfileFill::GetPieces(const Curves& curves) const
{
    std::vector<bool> pieces(m_graph.GetPieces().size());
    for (const size_t curve : curves)
        for (const size_t piece : m_pieces[curve])
            pieces[piece] = true;
    return pieces;
}

// The least depth stored for these curves in this role, or nothing when none of them is known. It
// is capped by the number of curves: with 3 curves, a stored 7 gives 3, while 2 and 1 give 1. The
// cap matters because Judge makes a set of regions for each level up to this depth.
std::optional<uint32_t> ProfileFill::FindKnown(const Curves& curves, const char* role) const
{
    std::optional<uint32_t> depth;
    for (const size_t curve : curves)
        if (const auto known = m_depths.find(role + m_names[curve]); known != m_depths.end())
            depth = std::min(depth.value_or(uint32_t(m_names.size())), known->second); // a damaged file may say more
    return depth;
}

// The role goes before the name, so that one curve can hold a depth, a side and a depth beside an
// outline without one overwriting another.
void ProfileFill::Remember(const Curves& curves, uint32_t depth, const char* role)
{
    for (const size_t curve : curves)
        m_depths[role + m_names[curve]] = depth;
}

// With no region marked the sum stays exactly 0, so AddShape can compare it with 0.
double ProfileFill::Measure(const Regions& regions) const
{
    double area = 0;
    for (size_t region = 0; region < regions.size(); ++region)
        area += regions[region] ? m_areas[region] - m_islands[region] : 0;
    return area;
}

// While the outline is simple, the side on which each curve has its inside now is stored. Once it
// isn't, nothing is stored and the sides from the last simple state decide. Storing them then as
// well would teach the turned-over part as inside.
void ProfileFill::LeaveOutTurnedOver(const Curves& outline, Regions& inside)
{
    std::map<size_t, uint32_t> sides; // by curve
    bool isSimple = true;
    Regions isBeside(inside.size()), isRight = isBeside;
    for (const size_t curve : outline) {
        const auto known = m_depths.find(kInside + m_names[curve]);
        for (const size_t piece : m_pieces[curve]) {
            // Piece 5 has way 10 forward and way 11 back, so what is left of way 11 lies on the
            // right of the piece.
            const size_t left = m_leftOf[2 * piece], right = m_leftOf[2 * piece + 1];
            const auto [side, isFirst] = sides.emplace(curve, inside[left]);
            // emplace keeps the first entry, so side tells what the curve's first piece showed. A
            // later piece with its inside on the other side ends the simple case, as does one with
            // the inside on both sides or on neither, or one that another curve drew.
            isSimple = isSimple && inside[left] != inside[right] && side->second == inside[left] &&
                       m_graph.GetPieces()[piece].curve == &m_graph.GetCurves()[curve];
            isBeside[left] = isBeside[right] = true;
            if (known != m_depths.end())
                isRight[known->second ? left : right] = true;
        }
    }
    // In the other case a region is dropped if the outline runs along it and it lies on no
    // remembered side. Regions that the outline doesn't touch stay.
    if (isSimple)
        for (const auto& [curve, side] : sides)
            m_depths[kInside + m_names[curve]] = side;
    else if (Meet(inside, isRight))
        for (size_t region = 0; region < inside.size(); ++region)
            inside[region] = inside[region] && (isRight[region] || !isBeside[region]);
}

// Returns false and adds nothing when the curves enclose no area. The known depth is looked up
// here, before Fill overwrites it.
bool ProfileFill::AddShape(const Curves& curves, bool isOutline)
{
    Regions inside = Enclose(GetPieces(curves));
    if (isOutline)
        LeaveOutTurnedOver(curves, inside);
    const double area = Measure(inside);
    if (area == 0)
        return false;
    m_shapes.push_back({.curves = curves, .known = FindKnown(curves), .inside = std::move(inside), .area = area});
    return true;
}

// --- Outlines --------------------------------------------------------------------------------------------------------

namespace {
// From one corner to the other along curves that are open there. There is one way at most.
std::vector<size_t> FindWay(const std::vector<ProfileGraph::Curve>& curves,
                            const std::vector<std::vector<size_t>>& openAt, size_t from, size_t to)
{
    if (openAt[from].empty() || openAt[to].empty())
        return {};
    const auto getOtherEnd = [&](size_t curve, size_t corner) {
        // The comparison gives 1 when the curve starts at this corner, and so picks its end;
        // otherwise 0, its start.
        return curves[curve].corners[curves[curve].corners[0] == corner];
    };
    // The starting corner is entered with a number that no curve has, so the search doesn't return
    // to it. The walk back stops there before that number is used.
    std::map<size_t, size_t> cameBy{{from, SIZE_MAX}};
    std::vector<size_t> reached{from}, way;
    for (size_t i = 0; i < reached.size() && !cameBy.contains(to); ++i)
        for (const size_t curve : openAt[reached[i]])
            if (const size_t next = getOtherEnd(curve, reached[i]); cameBy.emplace(next, curve).second)
                reached.push_back(next);
    // Collected from the far end: for a square drawn as curves 0 to 3 from A over B, C and D,
    // curve 3 asks for the way from D to A and gets 0, 1, 2.
    if (cameBy.contains(to))
        for (size_t corner = to; corner != from; corner = getOtherEnd(way.back(), corner))
            way.push_back(cameBy[corner]);
    return way;
}
} // namespace

// Each curve closes one with those that were drawn before it and are still open.
void ProfileFill::AddOutlines()
{
    const std::vector<ProfileGraph::Curve>& curves = m_graph.GetCurves();
    std::vector<Curves> openAt(m_graph.GetCorners().GetCount());
    for (size_t curve = 0; curve < curves.size(); ++curve) {
        const size_t start = curves[curve].corners[0], end = curves[curve].corners[1];
        if (start == end) {
            AddShape({curve}, true);
            continue;
        }
        Curves way = FindWay(curves, openAt, start, end);
        if (way.empty()) {
            openAt[start].push_back(curve);
            openAt[end].push_back(curve);
            continue;
        }
        way.push_back(curve);
        // A closing curve isn't entered in openAt even if its shape is refused, and the curves of
        // an accepted shape are taken out. So the open curves contain no ring, which is what
        // leaves FindWay a single way.
        if (!AddShape(way, true)) // it goes back on what was drawn before
            continue;
        for (const size_t each : way)
            for (const size_t corner : curves[each].corners)
                std::erase(openAt[corner], each);
    }
}

// Larger ones first, since an outline lies in nothing smaller.
void ProfileFill::Judge()
{
    std::vector<size_t> order(m_shapes.size());
    std::iota(order.begin(), order.end(), 0);
    // Among equal areas known shapes come first, so that a new copy of a known outline follows it
    // and can take over its depth.
    std::ranges::stable_sort(order, {},
                             [&](size_t number) { return std::pair(-m_shapes[number].area, !m_shapes[number].known); });
    std::vector<Regions> held, heldByKnown; // by depth
    const Shape* last = nullptr;
    for (const size_t number : order) {
        Shape& shape = m_shapes[number];
        // The deepest level is tried first. A plate of 100, a hole of 20 in it and a boss of 5 in
        // the hole get 0, 1 and 2. For a known shape, a level that known shapes fill around it by
        // themselves doesn't count: a known outline of depth 0 that is moved onto a known plate
        // stays at 0.
        size_t depth = held.size(); // a known one gets deeper only by what is new around it
        while (depth > 0 && (!IsWithin(shape.inside, held[depth - 1]) ||
                             (shape.known && IsWithin(shape.inside, heldByKnown[depth - 1]))))
            --depth;
        shape.depth = std::max(shape.known.value_or(0), uint32_t(depth));
        // Otherwise the copy would lie in what its twin holds, come out one deeper and undo it in
        // Fill.
        if (!shape.known && last && last->inside == shape.inside)
            shape.depth = last->depth; // drawn twice
        // A known depth may skip levels, as when a hole of depth 1 outlives its plate; the levels
        // between get empty sets.
        held.resize(std::max(held.size(), size_t(shape.depth) + 1), Regions(shape.inside.size()));
        heldByKnown.resize(held.size(), Regions(shape.inside.size()));
        Add(held[shape.depth], shape.inside);
        // A shape that is now deeper than it was counts as new, and so do the regions that new
        // curves have added to it.
        for (size_t region = 0; shape.known == shape.depth && region < shape.inside.size(); ++region)
            if (shape.inside[region] && (shape.newInside.empty() || !shape.newInside[region]))
                heldByKnown[shape.depth][region] = true;
        last = &shape;
    }
}

// --- Other curves ----------------------------------------------------------------------------------------------------

// They belong together where they touch or cross.
void ProfileFill::AddNets()
{
    std::vector<bool> isOfShape(m_names.size());
    std::vector<std::vector<size_t>> shapesAt(m_graph.GetCorners().GetCount());
    const auto forCornersOf = [&](size_t curve, const auto& take) {
        for (const size_t piece : m_pieces[curve])
            if (!m_graph.GetPieces()[piece].IsWhole())
                for (const size_t corner : m_graph.GetPieces()[piece].corners)
                    take(corner);
    };
    for (size_t i = 0; i < m_shapes.size(); ++i)
        for (const size_t curve : m_shapes[i].curves) {
            isOfShape[curve] = true;
            forCornersOf(curve, [&](size_t corner) { shapesAt[corner].push_back(i); });
        }
    Groups groups(m_names.size());
    std::vector<size_t> looseAt(shapesAt.size(), kNone);
    for (size_t curve = 0; curve < m_names.size(); ++curve)
        if (!isOfShape[curve])
            forCornersOf(curve, [&](size_t corner) {
                // The first loose curve at a corner stands for it, and later ones join its group,
                // so a chain of touching curves ends in one net.
                if (looseAt[corner] == kNone)
                    looseAt[corner] = curve;
                groups.Join(curve, looseAt[corner]);
            });
    std::map<size_t, Net> nets;
    for (size_t curve = 0; curve < m_names.size(); ++curve) {
        if (isOfShape[curve] || m_pieces[curve].empty())
            continue;
        auto& [curves, met] = nets[groups.Find(curve)];
        curves.push_back(curve);
        forCornersOf(curve,
                     [&](size_t corner) { met.insert(met.end(), shapesAt[corner].begin(), shapesAt[corner].end()); });
    }
    if (nets.empty())
        return;
    std::vector<Net> added;
    for (auto& [first, net] : nets)
        if (JoinShapes(net))
            added.push_back(std::move(net));
    // This has to precede Remember: it tells old curves from new ones by their stored depth, and
    // after Remember they would look equally old.
    AddClosedOff(added);
    for (const auto& [curves, met] : added)
        Remember(curves, m_shapes[met.front()].depth, kBeside);
    // The first judgement no longer holds, since nets may have become shapes and the largest
    // shapes may have grown.
    Judge();
}

// It adds to the largest shape that it meets, and not to the holes that it passes there: these are no longer among the
// met ones then. One that meets none is a shape if it closes anything.
bool ProfileFill::JoinShapes(Net& net)
{
    auto& [curves, met] = net;
    // A net that was a shape before is tried as one again even if it touches others by now. If it
    // encloses nothing, it goes on as a net.
    if ((met.empty() || FindKnown(curves)) && AddShape(curves, false))
        return false;
    const std::optional<uint32_t> known = FindKnown(curves, kBeside);
    // If a met shape still has the depth at which the net was attached, the others are let go, so
    // that the net doesn't change over to a larger shape that it has come to touch.
    if (std::ranges::any_of(met, [&](size_t shape) { return known && m_shapes[shape].known == known; }))
        std::erase_if(met, [&](size_t shape) { return m_shapes[shape].known != known; });
    if (met.empty())
        return false;
    const size_t largest =
        *std::ranges::min_element(met, {}, [&](size_t shape) { return std::pair(-m_shapes[shape].area, shape); });
    // The largest itself passes, so met isn't empty afterwards and its front can be read by the
    // callers.
    std::erase_if(met, [&](size_t shape) { return m_shapes[shape].depth != m_shapes[largest].depth; });
    return true;
}

// What they close off between the same shapes, alone or together, belongs to the largest of these.
void ProfileFill::AddClosedOff(const std::vector<Net>& nets)
{
    // Nets that share a shape are taken together, since a region may need curves of both to be
    // closed.
    Groups joined(m_shapes.size());
    for (const Net& net : nets)
        for (const size_t shape : net.met)
            joined.Join(shape, net.met.front());
    std::map<size_t, Curves> between; // by the group of shapes
    for (const Net& net : nets) {
        Curves& curves = between[joined.Find(net.met.front())];
        curves.insert(curves.end(), net.curves.begin(), net.curves.end());
    }
    for (const auto& [group, curves] : between) {
        std::vector<size_t> shapes;
        for (size_t i = 0; i < m_shapes.size(); ++i)
            if (joined.Find(i) == group)
                shapes.push_back(i);
        std::ranges::stable_sort(shapes, std::greater(), [&](size_t shape) { return m_shapes[shape].area; });
        Curves known;
        std::ranges::copy_if(curves, std::back_inserter(known),
                             [&](size_t curve) { return FindKnown({curve}, kBeside).has_value(); });
        // Both are found before largest.inside grows, because CloseOff reads it. If the curves
        // close regions 2 and 3 but the known ones close just 2, newInside is region 3, and Judge
        // treats that as new around known shapes.
        const Regions closed = CloseOff(shapes, curves), before = CloseOff(shapes, known);
        Shape& largest = m_shapes[shapes.front()];
        Add(largest.inside, closed);
        largest.area = Measure(largest.inside);
        largest.newInside = closed;
        for (size_t region = 0; region < closed.size(); ++region)
            largest.newInside[region] = closed[region] && !before[region];
    }
}

// A shape that lies in what larger ones hold with these curves takes no part: it may be a hole there.
ProfileFill::Regions ProfileFill::CloseOff(const std::vector<size_t>& largestFirst, const Curves& curves) const
{
    Curves outlines;
    Regions held(m_areas.size()), added = held;
    for (const size_t each : largestFirst) {
        const Shape& shape = m_shapes[each];
        if (IsWithin(shape.inside, held))
            continue;
        outlines.insert(outlines.end(), shape.curves.begin(), shape.curves.end());
        Curves all = outlines;
        all.insert(all.end(), curves.begin(), curves.end());
        // The difference between the two is what the curves close off. The outlines accumulate, so
        // that curves leading from one shape to the next can close the space between them.
        const Regions before = Enclose(GetPieces(outlines)), closed = Enclose(GetPieces(all));
        for (size_t region = 0; region < closed.size(); ++region)
            added[region] = added[region] || (closed[region] && !before[region]);
        Add(held, shape.inside);
        Add(held, added);
    }
    return added;
}

// --- What is filled --------------------------------------------------------------------------------------------------

void ProfileFill::Fill()
{
    std::vector<const Shape*> order;
    for (const Shape& shape : m_shapes) {
        order.push_back(&shape);
        Remember(shape.curves, shape.depth);
    }
    // Later shapes overwrite earlier ones: a region in a plate, its hole and a boss there is set
    // to true, false and true.
    std::ranges::stable_sort(order, {}, &Shape::depth);
    m_isFilled.assign(m_areas.size(), false);
    for (const Shape* shape : order)
        for (size_t region = 0; region < m_isFilled.size(); ++region)
            if (shape->inside[region])
                m_isFilled[region] = shape->depth % 2 == 0;
}

// Shapes alone aren't enough: a known hole whose plate is gone keeps depth 1, and the answer is
// false.
bool ProfileFill::HasOutline() const
{
    return std::ranges::count(m_shapes, 0u, &Shape::depth) > 0;
}

std::vector<ProfileBorder> ProfileFill::FindBorders() const
{
    std::vector<std::vector<Way>> borders = ProfileRegions::FindBorders();
    for (std::vector<Way>& ways : borders) {
        // Reversing the order alone would break the chain, so each way is turned as well and still
        // ends where the next begins.
        if (!m_graph.PieceOf(ways.front()).IsWhole() && m_graph.GetArea(ways) < 0) {
            std::ranges::reverse(ways);
            std::ranges::transform(ways, ways.begin(), ProfileGraph::Back);
        }
        // The start mustn't depend on how the loop was traced. It is the lowest way, moved back
        // while the last way goes on into the first: {2, 4, 9} becomes {9, 2, 4} if 9 goes on into
        // 2. The count ends this where the ways go on all round.
        std::ranges::rotate(ways, std::ranges::min_element(ways));
        for (size_t i = 1; i < ways.size() && GoesOn(ways.back(), ways.front()); ++i)
            std::ranges::rotate(ways, ways.end() - 1);
    }
    // Cut numbers the pieces in the order of the curves, so the lowest way tells which came first.
    // It may no longer be in front after the steps above.
    std::ranges::sort(borders, {}, [](const std::vector<Way>& ways) { return std::ranges::min(ways); });

    std::vector<bool> isDivided(m_graph.GetCorners().GetCount()); // by corner: a curve ends there in what is filled
    // Both ways of a piece come by here, so both of its corners get marked.
    for (Way way = 0; way < m_leftOf.size(); ++way)
        if (const size_t left = m_leftOf[way], right = m_leftOf[ProfileGraph::Back(way)];
            left != kNone && m_isFilled[left] && m_isFilled[right] && !m_graph.PieceOf(way).IsWhole())
            isDivided[m_graph.StartOf(way)] = true;
    std::vector<ProfileBorder> made;
    for (const std::vector<Way>& ways : borders)
        made.push_back(MakeBorder(ways, isDivided));
    return made;
}

} // namespace kyx
