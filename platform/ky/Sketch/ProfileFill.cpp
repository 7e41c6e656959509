#include "ky/Sketch/ProfileFill.h"

#include "ky/Sketch/Crossings.h"

#include <algorithm>
#include <numeric>
#include <random>

namespace kyx {

namespace {
constexpr size_t kNone = SIZE_MAX, kOutside = 0;
constexpr uint32_t kUnknown = UINT32_MAX;

// Also of one that a block's instance shows.
std::string GetName(const ProfileGraph::Curve& curve)
{
    std::string name = std::to_string(curve.curve.GetGeometry()->GetNodeId());
    for (const TQuRef<KYxSketchInstance2>& instance : curve.curve.GetOccGeom().GetSketchOccPath())
        name += " " + std::to_string(instance->GetNodeId());
    return name;
}

// What belongs together.
class Groups
{
public:
    explicit Groups(size_t count) : m_parents(count) { std::iota(m_parents.begin(), m_parents.end(), 0); }

    size_t Find(size_t item)
    {
        while (m_parents[item] != item)
            item = m_parents[item] = m_parents[m_parents[item]];
        return item;
    }
    void Join(size_t one, size_t other) { m_parents[Find(one)] = Find(other); }

private:
    std::vector<size_t> m_parents;
};

bool IsWithin(const std::vector<bool>& inner, const std::vector<bool>& outer)
{
    for (size_t i = 0; i < inner.size(); ++i)
        if (inner[i] && !outer[i])
            return false;
    return true;
}

bool Meet(const std::vector<bool>& one, const std::vector<bool>& other)
{
    for (size_t i = 0; i < one.size(); ++i)
        if (one[i] && other[i])
            return true;
    return false;
}

// Whether the endless line passes the box.
bool Passes(const PkGePoint3d& start, const PkGeVector3d& way, const BBox& box)
{
    const PkGeVector3d toCenter = box.Center() - start, half = (box.Max() - box.Min()) / 2;
    return std::abs(way.x * toCenter.y - way.y * toCenter.x) <= std::abs(way.x * half.y) + std::abs(way.y * half.x);
}

void Add(std::vector<bool>& regions, const std::vector<bool>& others)
{
    for (size_t i = 0; i < regions.size(); ++i)
        regions[i] = regions[i] || others[i];
}
} // namespace

ProfileFill::ProfileFill(ProfileGraph& graph, const Depths* known) : m_graph(graph)
{
    FindRegions(graph.FindLoops());
    FindDrawnOutlines(!known);
    GroupChains();
    m_depths.assign(m_groupOf.size(), kUnknown);
    for (size_t chain = 0; known && chain < m_groupOf.size(); ++chain)
        if (const auto depth = known->find(GetName(*graph.GetChains()[chain].curve)); depth != known->end())
            m_depths[m_groupOf[chain]] = std::min(
                {m_depths[m_groupOf[chain]], depth->second, uint32_t(m_groupOf.size())}); // a damaged file may say more
    Fill(FindShapes());
}

// --- Regions ---------------------------------------------------------------------------------------------------------

void ProfileFill::FindRegions(const std::vector<std::vector<Way>>& loops)
{
    m_leftOf.assign(2 * m_graph.GetPieces().size(), kNone);
    m_around.resize(1);
    Groups hanging(loops.size());
    std::vector<size_t> loopOf(m_leftOf.size(), kNone);
    for (size_t loop = 0; loop < loops.size(); ++loop)
        for (const Way way : loops[loop])
            loopOf[way] = loop;
    for (size_t loop = 0; loop < loops.size(); ++loop) {
        for (const Way way : loops[loop])
            if (loopOf[ProfileGraph::Back(way)] != kNone)
                hanging.Join(loop, loopOf[ProfileGraph::Back(way)]);
        if (!m_graph.BoundsRegion(loops[loop]))
            continue;
        for (const Way way : loops[loop])
            m_leftOf[way] = m_around.size();
        m_around.push_back(loops[loop]);
    }

    m_areas = {std::numeric_limits<double>::infinity()};
    std::vector<BBox> boxes(1);
    std::vector<size_t> pieceOf{kNone};
    for (size_t region = 1; region < m_around.size(); ++region) {
        m_areas.push_back(std::abs(m_graph.GetArea(m_around[region])));
        BBox& box = boxes.emplace_back();
        for (const Way way : m_around[region])
            box.Extend(m_graph.PieceOf(way).curve->box);
        pieceOf.push_back(hanging.Find(loopOf[m_around[region].front()]));
    }

    // What hangs together lies in the smallest region around it.
    const auto findAround = [&](const std::vector<Way>& outer) {
        size_t smallest = kOutside;
        const size_t own = hanging.Find(loopOf[outer.front()]);
        const PkGePoint3d place = m_graph.PieceOf(outer.front()).GetMiddle();
        for (size_t region = 1; region < m_areas.size(); ++region)
            if (pieceOf[region] != own && m_areas[region] < m_areas[smallest] && boxes[region].Contains(place) &&
                Contains(m_around[region], outer))
                smallest = region;
        return smallest;
    };
    std::vector<std::pair<Way, size_t>> found;
    for (const std::vector<Way>& loop : loops) {
        const bool isWhole = m_graph.PieceOf(loop.front()).IsWhole();
        if (!isWhole && m_leftOf[loop.front()] != kNone)
            continue;
        const size_t around = findAround(loop);
        for (const Way way : loop)
            found.emplace_back(isWhole ? ProfileGraph::Back(way) : way, around);
    }
    std::vector<size_t> aroundOf(loops.size(), kNone);
    for (const auto& [way, region] : found) {
        m_leftOf[way] = region;
        m_around[region].push_back(way);
        aroundOf[hanging.Find(loopOf[way] != kNone ? loopOf[way] : loopOf[ProfileGraph::Back(way)])] = region;
    }
    m_nesting.assign(m_around.size(), 0);
    for (size_t region = 1; region < m_around.size(); ++region)
        for (size_t around = region; around != kOutside && around != kNone; around = aroundOf[pieceOf[around]])
            ++m_nesting[region];
}

// Whether the region has the others inside. They may touch its border here and there, and a ray may pass a corner, so
// several are asked.
bool ProfileFill::Contains(const std::vector<Way>& region, const std::vector<Way>& others) const
{
    constexpr int kRays = 5;
    int votes = 0;
    for (int ray = 0; ray < kRays; ++ray) {
        const ProfileGraph::Piece& from = m_graph.PieceOf(others[others.size() * ray / kRays]);
        const auto [start, end] =
            from.IsWhole() ? std::pair(from.curve->from, from.curve->to) : std::pair(from.from, from.to);
        const PkGePoint3d place = from.curve->shape->evalPoint(std::lerp(start, end, 0.31 + 0.087 * ray));
        const double angle = 0.4837 + 1.1 * ray;
        const PkGeVector3d direction(std::cos(angle), std::sin(angle), 0);
        bool isInside = false;
        for (const Way way : region) {
            const ProfileGraph::Piece& piece = m_graph.PieceOf(way);
            if (!Passes(place, direction, piece.curve->box))
                continue;
            const double reach = 2 * (piece.curve->box.Diagonal() + piece.curve->box.Center().distanceTo(place));
            const PkGeLineSeg3d line(place, place + direction * reach);
            const double turn = piece.curve->to - piece.curve->from;
            const auto isOnPiece = [&](double parameter) { return parameter > piece.from && parameter <= piece.to; };
            for (const CurveCrossing& crossing : FindCrossings(*piece.curve->shape, line))
                if (piece.IsWhole() || isOnPiece(crossing.parameter) || isOnPiece(crossing.parameter + turn))
                    isInside = !isInside;
        }
        votes += isInside;
    }
    return votes > kRays / 2;
}

// --- Groups of curves ------------------------------------------------------------------------------------------------

// Curves that are closed, and those that close by their ends as they were drawn one after the other, are outlines by
// themselves, whatever else they touch.
void ProfileFill::FindDrawnOutlines(bool onlyRound)
{
    const std::vector<ProfileGraph::Chain>& chains = m_graph.GetChains();
    m_outlineOf.assign(chains.size(), kNone);
    struct Link
    {
        size_t first, last, corners[2]; // its chains
    };
    std::vector<Link> links;
    std::vector<std::vector<size_t>> linksAt(m_graph.GetCorners().GetCount());
    for (size_t first = 0, next = 0; first < chains.size(); first = next) {
        while (next < chains.size() && chains[next].curve == chains[first].curve)
            ++next;
        const Link link{first, next, {chains[first].corners[0], chains[next - 1].corners[1]}};
        const auto take = [&](const Link& each) {
            std::fill(m_outlineOf.begin() + ptrdiff_t(each.first), m_outlineOf.begin() + ptrdiff_t(each.last), first);
        };
        if (chains[first].isClosed || (!onlyRound && link.corners[0] == link.corners[1]))
            take(link);
        if (onlyRound || m_outlineOf[first] != kNone)
            continue;
        // The shortest way back.
        std::map<size_t, size_t> cameBy{{link.corners[1], kNone}};
        std::vector<size_t> reached{link.corners[1]};
        for (size_t i = 0; i < reached.size() && !cameBy.contains(link.corners[0]); ++i)
            for (const size_t each : linksAt[reached[i]]) {
                const size_t other = links[each].corners[links[each].corners[0] == reached[i]];
                if (cameBy.emplace(other, each).second)
                    reached.push_back(other);
            }
        if (!cameBy.contains(link.corners[0])) {
            for (const size_t corner : link.corners)
                linksAt[corner].push_back(links.size());
            links.push_back(link);
            continue;
        }
        take(link);
        for (size_t corner = link.corners[0]; corner != link.corners[1];) {
            const size_t by = cameBy[corner];
            take(links[by]);
            for (const size_t end : links[by].corners)
                std::erase(linksAt[end], by);
            corner = links[by].corners[links[by].corners[0] == corner];
        }
    }
}

// The chains without which what they join would fall apart. Around each closed way a number is added up, so a chain
// that none passes along has none.
std::vector<bool> ProfileFill::FindBridges() const
{
    const std::vector<ProfileGraph::Chain>& chains = m_graph.GetChains();
    std::vector<std::vector<size_t>> chainsAt(m_graph.GetCorners().GetCount());
    for (size_t chain = 0; chain < chains.size(); ++chain)
        for (const size_t corner : chains[chain].corners)
            if (m_outlineOf[chain] == kNone)
                chainsAt[corner].push_back(chain);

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
                const size_t next = corners[corners[0] == order[i]];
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
    for (size_t i = order.size(); i-- > 0;)
        if (const size_t chain = cameBy[order[i]]; chain != kNone) {
            const auto& corners = chains[chain].corners;
            sums[chain] = sumsAt[order[i]];
            sumsAt[corners[corners[0] == order[i]]] ^= sums[chain];
        }
    std::vector<bool> isBridge(chains.size());
    for (size_t chain = 0; chain < chains.size(); ++chain)
        isBridge[chain] = m_outlineOf[chain] == kNone && sums[chain] == 0;
    return isBridge;
}

// Those that are joined and close something, and those that cross each other but close nothing by their ends.
void ProfileFill::GroupChains()
{
    const std::vector<ProfileGraph::Chain>& chains = m_graph.GetChains();
    m_isLoose = FindBridges();
    m_groupsAt.resize(m_graph.GetCorners().GetCount());
    Groups groups(chains.size());
    std::vector<size_t> closedAt(m_groupsAt.size(), kNone), looseAt = closedAt;
    const auto join = [&](std::vector<size_t>& known, size_t corner, size_t chain) {
        if (known[corner] == kNone)
            known[corner] = chain;
        else
            groups.Join(known[corner], chain);
    };
    for (size_t chain = 0; chain < chains.size(); ++chain)
        if (m_outlineOf[chain] != kNone)
            groups.Join(chain, m_outlineOf[chain]);
        else if (!m_isLoose[chain])
            for (const size_t corner : chains[chain].corners)
                join(closedAt, corner, chain);
    const std::vector<ProfileGraph::Piece>& pieces = m_graph.GetPieces();
    for (size_t i = 0; i < pieces.size(); ++i)
        if (m_isLoose[pieces[i].chain] && m_leftOf[2 * i] != kNone)
            for (const size_t corner : pieces[i].corners)
                join(looseAt, corner, pieces[i].chain);
    for (size_t chain = 0; chain < chains.size(); ++chain)
        m_groupOf.push_back(groups.Find(chain));
    for (size_t i = 0; i < pieces.size(); ++i)
        if (m_leftOf[2 * i] != kNone && !pieces[i].IsWhole()) {
            std::vector<size_t> chainsThere = pieces[i].chainsOnIt;
            chainsThere.push_back(pieces[i].chain);
            for (const size_t corner : pieces[i].corners)
                for (const size_t chain : chainsThere)
                    if (const size_t group = m_groupOf[chain]; !std::ranges::count(m_groupsAt[corner], group))
                        m_groupsAt[corner].push_back(group);
        }
}

bool ProfileFill::Bounds(const ProfileGraph::Piece& piece, const std::set<size_t>& groups) const
{
    return groups.contains(m_groupOf[piece.chain]) ||
           std::ranges::any_of(piece.chainsOnIt, [&](size_t chain) { return groups.contains(m_groupOf[chain]); });
}

// --- Shapes ----------------------------------------------------------------------------------------------------------

double ProfileFill::Measure(const Regions& regions) const
{
    double area = 0;
    for (size_t region = 0; region < regions.size(); ++region)
        area += regions[region] ? m_areas[region] : 0;
    return area;
}

// The regions that nobody reaches from outside without passing a curve of the groups.
ProfileFill::Regions ProfileFill::Enclose(const std::set<size_t>& groups) const
{
    Regions isInside(m_around.size(), true);
    std::vector<size_t> reached{kOutside};
    isInside[kOutside] = false;
    while (!reached.empty()) {
        const size_t region = reached.back();
        reached.pop_back();
        for (const Way way : m_around[region]) {
            const size_t next = m_leftOf[ProfileGraph::Back(way)];
            if (!isInside[next] || Bounds(m_graph.PieceOf(way), groups))
                continue;
            isInside[next] = false;
            reached.push_back(next);
        }
    }
    return isInside;
}

// One shape gets another. What only the loose curves close off is added, but not a gap between shapes that was there
// without them.
void ProfileFill::Take(std::vector<Shape>& shapes, std::vector<size_t>& shapeOf, size_t taker, size_t taken) const
{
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
    const Regions before = Enclose(shape.closed);
    Regions added = Enclose(all);
    for (size_t i = 0; i < added.size(); ++i)
        added[i] = added[i] && !before[i];
    Add(shape.inside, added);
}

std::vector<ProfileFill::Shape> ProfileFill::FindShapes() const
{
    std::vector<Shape> shapes;
    std::vector<size_t> shapeOf(m_groupOf.size(), kNone); // by group
    for (const bool isLoose : {false, true})
        for (size_t i = 0; i < m_graph.GetPieces().size(); ++i) {
            std::vector<size_t> chainsThere = m_graph.GetPieces()[i].chainsOnIt;
            chainsThere.insert(chainsThere.begin(), m_graph.GetPieces()[i].chain);
            for (const size_t chain : chainsThere) {
                const size_t group = m_groupOf[chain];
                if (m_leftOf[2 * i] == kNone || m_isLoose[group] != isLoose || shapeOf[group] != kNone)
                    continue;
                shapeOf[group] = shapes.size();
                Shape shape{.inside = Enclose({group})};
                (isLoose ? shape.loose : shape.closed).insert(group);
                shapes.push_back(std::move(shape));
            }
        }

    // Those that overlap are one. Loose curves belong to the largest shapes through which they lead, not to the holes
    // that they pass there; what they add may overlap others.
    JoinOverlapping(shapes, shapeOf);
    const std::vector<size_t> depths = FindDepths(shapes);
    for (size_t loose = 0; loose < shapes.size(); ++loose) {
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
        for (const size_t each : largestFirst)
            if (depths[each] == depths[largestFirst.front()] && !IsWithin(shapes[each].inside, shapes[loose].inside))
                Take(shapes, shapeOf, loose, each);
    }
    JoinOverlapping(shapes, shapeOf);
    std::erase_if(shapes, [](const Shape& shape) { return shape.inside.empty(); });
    return shapes;
}

// What lies wholly in all that larger shapes hold together is a hole there, also where a border of one of them passes
// it. So it is in the holes again.
// An outline stays as deep as it was, wherever it goes.
uint32_t ProfileFill::FindKnownDepth(const Shape& shape) const
{
    uint32_t depth = kUnknown;
    for (const std::set<size_t>* groups : {&shape.closed, &shape.loose})
        for (const size_t group : *groups)
            depth = std::min(depth, m_depths[group]);
    return depth;
}

std::vector<size_t> ProfileFill::FindDepths(const std::vector<Shape>& shapes) const
{
    std::vector<double> areas;
    std::vector<size_t> left;
    for (const Shape& shape : shapes) {
        if (std::ranges::count(shape.inside, true)) // some curves enclose nothing
            left.push_back(areas.size());
        areas.push_back(Measure(shape.inside));
    }
    std::ranges::sort(left, [&](size_t one, size_t other) {
        return areas[one] != areas[other] ? areas[one] > areas[other] : shapes[one].inside < shapes[other].inside;
    });
    std::vector<size_t> depths(shapes.size()), around(shapes.size());
    for (size_t depth = 0; !left.empty(); ++depth) {
        Regions held(m_around.size()), heldByNew(m_around.size()), last;
        for (const size_t each : std::exchange(left, {})) {
            const Regions& inside = shapes[each].inside;
            const uint32_t known = FindKnownDepth(shapes[each]);
            if (known != kUnknown && inside != last && IsWithin(inside, heldByNew))
                ++around[each]; // what was drawn around it since
            if (known != kUnknown ? known + around[each] > depth : inside != last && IsWithin(inside, held)) {
                left.push_back(each);
                continue;
            }
            depths[each] = depth;
            last = inside;
            Add(held, inside);
            if (known == kUnknown)
                Add(heldByNew, inside);
        }
    }
    return depths;
}

void ProfileFill::JoinOverlapping(std::vector<Shape>& shapes, std::vector<size_t>& shapeOf) const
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
        if (depths[one] == depths[other] && Meet(inside, otherInside) &&
            IsWithin(inside, otherInside) == IsWithin(otherInside, inside))
            overlapping.Join(one, other);
    }
    for (size_t i = 0; i < shapes.size(); ++i)
        if (const size_t whole = overlapping.Find(i); whole != i)
            Take(shapes, shapeOf, whole, i);
}

void ProfileFill::Fill(const std::vector<Shape>& shapes)
{
    m_isFilled.assign(m_around.size(), false);
    const std::vector<size_t> depths = FindDepths(shapes);
    for (size_t depth = 0, left = shapes.size(); left > 0; ++depth)
        for (size_t i = 0; i < shapes.size(); ++i) {
            if (depths[i] != depth)
                continue;
            --left;
            for (size_t region = 0; region < m_isFilled.size(); ++region)
                if (shapes[i].inside[region])
                    m_isFilled[region] = depth % 2 == 0;
            for (const std::set<size_t>* groups : {&shapes[i].closed, &shapes[i].loose})
                for (const size_t group : *groups)
                    m_depths[group] = uint32_t(depth);
        }
}

ProfileFill::Depths ProfileFill::GetDepths() const
{
    Depths depths;
    for (size_t chain = 0; chain < m_groupOf.size(); ++chain)
        if (const uint32_t depth = m_depths[m_groupOf[chain]]; depth != kUnknown)
            depths.emplace(GetName(*m_graph.GetChains()[chain].curve), depth);
    return depths;
}

// --- Outlines --------------------------------------------------------------------------------------------------------

bool ProfileFill::IsNested() const
{
    for (size_t region = 1; region < m_isFilled.size(); ++region)
        if (m_isFilled[region] != (m_nesting[region] % 2 == 1))
            return false;
    for (Way way = 0; way < m_leftOf.size(); way += 2) {
        const size_t left = m_leftOf[way], right = m_leftOf[way + 1];
        if (left != kNone && left != kOutside && right != kOutside && !m_isFilled[left] && !m_isFilled[right])
            return false; // a hole that is divided
    }
    return true;
}

std::vector<KYxLoopPtr> ProfileFill::FindOutlines() const
{
    std::vector<KYxLoopPtr> outlines;
    std::vector<std::vector<Way>> bordersFrom(m_graph.GetCorners().GetCount());
    for (Way way = 0; way < m_leftOf.size(); ++way) {
        const size_t left = m_leftOf[way], right = m_leftOf[ProfileGraph::Back(way)];
        if (left == kNone || !m_isFilled[left] || m_isFilled[right])
            continue;
        if (m_graph.PieceOf(way).IsWhole())
            outlines.push_back(m_graph.MakeLoop({way}, true));
        else
            bordersFrom[m_graph.StartOf(way)].push_back(way);
    }
    // A way that comes back to a corner has gone round something.
    for (size_t first = 0; first < bordersFrom.size(); ++first)
        while (!bordersFrom[first].empty()) {
            std::vector<Way> passed;
            size_t corner = first;
            do {
                passed.push_back(bordersFrom[corner].back());
                bordersFrom[corner].pop_back();
                corner = m_graph.EndOf(passed.back());
                const auto start = std::ranges::find(passed, corner, [&](Way way) { return m_graph.StartOf(way); });
                if (start != passed.end()) {
                    outlines.push_back(MakeOutline({start, passed.end()}));
                    passed.erase(start, passed.end());
                }
            } while (!passed.empty());
        }
    return outlines;
}

// Whether the next way is the same curve, which others have only crossed there.
bool ProfileFill::GoesOn(Way way, Way next) const
{
    const ProfileGraph::Piece &piece = m_graph.PieceOf(way), &other = m_graph.PieceOf(next);
    const bool isForward = way % 2 == 0;
    if (piece.curve != other.curve || isForward != (next % 2 == 0))
        return false;
    const double gap = isForward ? other.from - piece.to : piece.from - other.to;
    const bool isRound = piece.curve->shape->isClosed() && !piece.curve->shape->isKindOf(PkGeEntity3d::kOtherCurve);
    const double turn = piece.curve->to - piece.curve->from, tolerance = turn * 1e-9;
    return std::abs(gap) < tolerance || (isRound && std::abs(std::abs(gap) - turn) < tolerance);
}

KYxLoopPtr ProfileFill::MakeOutline(std::vector<Way> ways) const
{
    const auto corner = [&] {
        for (size_t i = 0; i < ways.size(); ++i)
            if (!GoesOn(ways[i], ways[(i + 1) % ways.size()]))
                return i + 1;
        return size_t(0);
    }();
    if (corner == 0) // all round one curve
        return std::make_shared<const KYxLoop>(
            std::vector{KYxCurve2Traversal(m_graph.PieceOf(ways.front()).curve->curve)}, true);
    std::ranges::rotate(ways, ways.begin() + ptrdiff_t(corner % ways.size()));
    std::vector<KYxCurve2Traversal> traversals;
    for (size_t first = 0, i = 0; i < ways.size(); ++i)
        if (i + 1 == ways.size() || !GoesOn(ways[i], ways[i + 1])) {
            traversals.push_back(m_graph.Traverse(ways[first], ways[i]));
            first = i + 1;
        }
    return std::make_shared<const KYxLoop>(std::move(traversals), true);
}

} // namespace kyx
