/*
 * Works out which regions of a sketch are filled, starting from groups of joined curves and the
 * regions that each group encloses. The constructor's steps depend on each other: GroupChains
 * numbers the groups and notes which meet at a corner, FindShapes makes shapes of them and merges
 * these, and Fill turns the shapes into one flag per region. Shapes are known by their index while
 * they are merged, so one that was taken stays behind empty until the end. HasDividedHoles reads
 * the flags, and FindBorders arranges the borders that the base class finds.
 */
#include "ky/Sketch/ProfileJoinedFill.h"

#include <algorithm>
#include <random>

namespace kyx {

ProfileJoinedFill::ProfileJoinedFill(ProfileGraph& graph) : ProfileRegions(graph)
{
    GroupChains();
    Fill(FindShapes());
}

// The chains without which what they join would fall apart. Around each closed way a number is added up, so a chain
// that none passes along has none.
std::vector<bool> ProfileJoinedFill::FindBridges() const
{
    const std::vector<ProfileGraph::Chain>& chains = m_graph.GetChains();
    std::vector<std::vector<size_t>> chainsAt(m_graph.GetCorners().GetCount());
    for (size_t chain = 0; chain < chains.size(); ++chain)
        for (const size_t corner : chains[chain].corners)
            if (!chains[chain].isClosed)
                chainsAt[corner].push_back(chain);

    // The default seed gives the same numbers in each run. With 64 bits it is very unlikely that
    // the numbers of several closed ways cancel to zero by chance.
    std::mt19937_64 numbers;
    std::vector<uint64_t> sums(chains.size()), sumsAt(chainsAt.size());
    std::vector<size_t> order, cameBy(chainsAt.size(), kNone);
    std::vector<bool> isReached(chainsAt.size()), isPassed(chains.size());
    for (size_t first = 0; first < chainsAt.size(); ++first) {
        if (isReached[first])
            continue;
        isReached[first] = true;
        order.push_back(first);
        for (size_t i = order.size() - 1; i < order.size(); ++i)
            for (const size_t chain : chainsAt[order[i]]) {
                if (isPassed[chain])
                    continue;
                isPassed[chain] = true;
                const auto& corners = chains[chain].corners;
                // The comparison gives 1 if the chain starts here, so this is its other end.
                const size_t next = corners[corners[0] == order[i]];
                // A corner reached before means that this chain closes a way, so it gets a new
                // number, noted at both ends. If both ends are the same corner, the number cancels
                // there but stays with the chain, which is then no bridge.
                if (isReached[next]) {
                    sums[chain] = numbers();
                    sumsAt[order[i]] ^= sums[chain];
                    sumsAt[next] ^= sums[chain];
                    continue;
                }
                isReached[next] = true;
                cameBy[next] = chain;
                order.push_back(next);
            }
    }
    // Backwards, a corner comes after those reached from it, so its sum is complete when its chain
    // gets it. Take a triangle 0-1, 1-2, 2-0 with a tail 2-3, where 1-2 closes the way with number
    // r: corners 1 and 2 hold r, so 0-1 and 2-0 get r, but the tail gets 0 and is a bridge.
    for (size_t i = order.size(); i-- > 0;)
        if (const size_t chain = cameBy[order[i]]; chain != kNone) {
            const auto& corners = chains[chain].corners;
            sums[chain] = sumsAt[order[i]];
            sumsAt[corners[corners[0] == order[i]]] ^= sums[chain];
        }
    std::vector<bool> isBridge(chains.size());
    for (size_t chain = 0; chain < chains.size(); ++chain)
        isBridge[chain] = !chains[chain].isClosed && sums[chain] == 0;
    return isBridge;
}

// Those that are joined and close something, and those that cross each other but close nothing by their ends.
void ProfileJoinedFill::GroupChains()
{
    const std::vector<ProfileGraph::Chain>& chains = m_graph.GetChains();
    m_isLoose = FindBridges();
    m_groupsAt.resize(m_graph.GetCorners().GetCount());
    Groups groups(chains.size());
    // Closed and loose chains are remembered apart, so no group mixes them. FindShapes relies on
    // this when it looks up m_isLoose, which is kept by chain, with the number of a group.
    std::vector<size_t> closedAt(m_groupsAt.size(), kNone), looseAt = closedAt;
    const auto join = [&](std::vector<size_t>& known, size_t corner, size_t chain) {
        if (known[corner] == kNone)
            known[corner] = chain;
        else
            groups.Join(known[corner], chain);
    };
    for (size_t chain = 0; chain < chains.size(); ++chain)
        if (!m_isLoose[chain] && !chains[chain].isClosed)
            for (const size_t corner : chains[chain].corners)
                join(closedAt, corner, chain);
    // Loose chains are joined at the corners of their pieces, not just at their own ends, so that
    // crossings midway count too.
    const std::vector<ProfileGraph::Piece>& pieces = m_graph.GetPieces();
    for (size_t i = 0; i < pieces.size(); ++i)
        if (m_isLoose[pieces[i].chain] && IsBorder(i))
            for (const size_t corner : pieces[i].corners)
                join(looseAt, corner, pieces[i].chain);
    for (size_t chain = 0; chain < chains.size(); ++chain)
        m_groupOf.push_back(groups.Find(chain));
    for (size_t i = 0; i < pieces.size(); ++i)
        if (IsBorder(i) && !pieces[i].IsWhole())
            for (const size_t corner : pieces[i].corners)
                if (const size_t group = m_groupOf[pieces[i].chain]; !std::ranges::count(m_groupsAt[corner], group))
                    m_groupsAt[corner].push_back(group);
}

double ProfileJoinedFill::Measure(const Regions& regions) const
{
    double area = 0;
    for (size_t region = 0; region < regions.size(); ++region)
        area += regions[region] ? m_areas[region] : 0;
    return area;
}

ProfileJoinedFill::Regions ProfileJoinedFill::EncloseBy(const std::set<size_t>& groups) const
{
    std::vector<bool> pieces;
    for (const ProfileGraph::Piece& piece : m_graph.GetPieces())
        pieces.push_back(groups.contains(m_groupOf[piece.chain]));
    return Enclose(pieces);
}

// One shape gets another. What only the loose curves close off is added, but not a gap between shapes that was there
// without them.
void ProfileJoinedFill::Take(std::vector<Shape>& shapes, std::vector<size_t>& shapeOf, size_t taker, size_t taken) const
{
    // The taken shape is left empty in its place, so the other indices in shapeOf stay valid.
    // Taker and taken must differ, or the shape would be lost.
    const Shape other = std::exchange(shapes[taken], {});
    std::ranges::replace(shapeOf, taken, taker);
    Shape& shape = shapes[taker];
    shape.closed.insert(other.closed.begin(), other.closed.end());
    shape.loose.insert(other.loose.begin(), other.loose.end());
    Add(shape.inside, other.inside);
    if (shape.loose.empty())
        return;
    std::set<size_t> all = shape.closed;
    all.insert(shape.loose.begin(), shape.loose.end());
    // If the closed groups enclose regions 1 and 2 and all groups together 1, 2 and 3, only 3 is
    // added.
    const Regions before = EncloseBy(shape.closed);
    Regions added = EncloseBy(all);
    for (size_t i = 0; i < added.size(); ++i)
        added[i] = added[i] && !before[i];
    Add(shape.inside, added);
}

std::vector<ProfileJoinedFill::Shape> ProfileJoinedFill::FindShapes() const
{
    std::vector<Shape> shapes;
    std::vector<size_t> shapeOf(m_groupOf.size(), kNone); // by group
    // Closed groups come first, so their shapes have the lower numbers. Each group gets a shape at
    // its first border piece.
    for (const bool isLoose : {false, true})
        for (size_t i = 0; i < m_graph.GetPieces().size(); ++i) {
            const size_t group = m_groupOf[m_graph.GetPieces()[i].chain];
            if (!IsBorder(i) || m_isLoose[group] != isLoose || shapeOf[group] != kNone)
                continue;
            shapeOf[group] = shapes.size();
            Shape shape{.inside = EncloseBy({group})};
            (isLoose ? shape.loose : shape.closed).insert(group);
            shapes.push_back(std::move(shape));
        }

    // Those that overlap are one. Loose curves belong to the largest shapes through which they lead, not to the holes
    // that they pass there; what they add may overlap others.
    JoinOverlapping(shapes, shapeOf);
    for (size_t loose = 0; loose < shapes.size(); ++loose) {
        // This also passes over nothing harmful to the shapes taken before: no group leads to them
        // any more, so they meet none.
        if (!shapes[loose].closed.empty())
            continue;
        std::set<size_t> met;
        for (const std::vector<size_t>& groups : m_groupsAt)
            if (std::ranges::any_of(groups, [&](size_t group) { return shapeOf[group] == loose; }))
                for (const size_t group : groups)
                    met.insert(shapeOf[group]);
        met.erase(loose);
        std::vector<size_t> largestFirst(met.begin(), met.end());
        std::ranges::sort(largestFirst, std::greater(), [&](size_t each) { return Measure(shapes[each].inside); });
        // The shape grows with each one it takes. If it meets areas of 10 and 4 and the 4 lies
        // within the 10, it takes the 10 first and then leaves the 4 as a hole.
        for (const size_t each : largestFirst)
            if (!IsWithin(shapes[each].inside, shapes[loose].inside))
                Take(shapes, shapeOf, loose, each);
    }
    JoinOverlapping(shapes, shapeOf);
    std::erase_if(shapes, [](const Shape& shape) { return shape.inside.empty(); });
    return shapes;
}

// What lies wholly in all that larger shapes hold together is a hole there, also where a border of one of them passes
// it. So it is in the holes again.
std::vector<size_t> ProfileJoinedFill::FindDepths(const std::vector<Shape>& shapes) const
{
    std::vector<double> areas;
    std::vector<size_t> left;
    for (const Shape& shape : shapes) {
        // Such a shape would lie within anything, even within nothing, and the rounds below would
        // never end. It keeps depth 0.
        if (std::ranges::count(shape.inside, true)) // some curves enclose nothing
            left.push_back(areas.size());
        areas.push_back(Measure(shape.inside));
    }
    // Larger ones come first, so what could hold a shape is seen before it. Equal areas are
    // ordered by their regions, which puts identical shapes next to each other.
    std::ranges::sort(left, [&](size_t one, size_t other) {
        return areas[one] != areas[other] ? areas[one] > areas[other] : shapes[one].inside < shapes[other].inside;
    });
    std::vector<size_t> depths(shapes.size());
    for (size_t depth = 0; !left.empty(); ++depth) {
        Regions held(m_areas.size()), last;
        for (const size_t each : std::exchange(left, {})) {
            const Regions& inside = shapes[each].inside;
            // Comparing with the last one gives identical shapes the same depth, though the first
            // already holds the second. With squares of 10, 6 and 2 inside each other, the first
            // round keeps the 10, the next the 6 and the third the 2, for depths 0, 1 and 2.
            if (inside != last && IsWithin(inside, held)) {
                left.push_back(each);
                continue;
            }
            depths[each] = depth;
            last = inside;
            Add(held, inside);
        }
    }
    return depths;
}

void ProfileJoinedFill::JoinOverlapping(std::vector<Shape>& shapes, std::vector<size_t>& shapeOf) const
{
    std::set<std::pair<size_t, size_t>> pairs;
    for (const std::vector<size_t>& groups : m_groupsAt)
        for (const size_t one : groups)
            for (const size_t other : groups)
                if (shapeOf[one] < shapeOf[other])
                    pairs.emplace(shapeOf[one], shapeOf[other]);
    if (pairs.empty())
        return;
    const std::vector<size_t> depths = FindDepths(shapes);
    Groups overlapping(shapes.size());
    for (const auto& [one, other] : pairs) {
        const Regions &inside = shapes[one].inside, &otherInside = shapes[other].inside;
        // Two shapes join if they are identical or if each has something that the other lacks. One
        // that lies wholly in the other stays apart.
        if (depths[one] == depths[other] && Meet(inside, otherInside) &&
            IsWithin(inside, otherInside) == IsWithin(otherInside, inside))
            overlapping.Join(one, other);
    }
    // Joining only after all pairs are compared keeps the depths and regions valid for each test.
    // If 0 meets 1 and 1 meets 2, all three become one.
    for (size_t i = 0; i < shapes.size(); ++i)
        if (const size_t whole = overlapping.Find(i); whole != i)
            Take(shapes, shapeOf, whole, i);
}

void ProfileJoinedFill::Fill(const std::vector<Shape>& shapes)
{
    m_isFilled.assign(m_areas.size(), false);
    // Each shape around a region flips it, so the order does not matter: a region in one or three
    // shapes is filled, one in two is a hole.
    for (const Shape& shape : shapes)
        for (size_t region = 0; region < m_isFilled.size(); ++region)
            m_isFilled[region] = m_isFilled[region] != shape.inside[region];
}

bool ProfileJoinedFill::HasDividedHoles() const
{
    // Even ways run forwards and the next number is the same piece backwards, so what is left of
    // that lies on the right.
    for (Way way = 0; way < m_leftOf.size(); way += 2) {
        const size_t left = m_leftOf[way], right = m_leftOf[way + 1];
        if (left != kNone && left != kOutside && right != kOutside && !m_isFilled[left] && !m_isFilled[right])
            return true;
    }
    return false;
}

std::vector<ProfileBorder> ProfileJoinedFill::FindBorders() const
{
    std::vector<ProfileBorder> borders;
    for (std::vector<Way>& ways : ProfileRegions::FindBorders()) {
        // For pieces a2, a3, b, a1, where the a's follow each other on one curve, this stops at 2
        // and the loop becomes b, a1, a2, a3, with that curve in one run. If one curve makes up
        // the whole loop, the remainder is 0 and nothing moves.
        size_t corner = 1; // behind it another curve begins
        while (corner < ways.size() && GoesOn(ways[corner - 1], ways[corner]))
            ++corner;
        std::ranges::rotate(ways, ways.begin() + ptrdiff_t(corner % ways.size()));
        borders.push_back(MakeBorder(ways));
    }
    return borders;
}

} // namespace kyx
