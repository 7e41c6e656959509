/*
 * Turns the curves of a sketch into loops and chains. In a plane ProfileGraph does the search, and
 * the results are only filtered and converted. In space CurveNet joins curves at common corners,
 * and the path then grows from the given curve to both sides until it ends, branches or closes.
 */
#include "ky/Sketch/ProfileUtil.h"

#include "ky/Resources.h"
#include "ky/Sketch/ProfileGraph.h"
#include "ky/Sketch3d/SketchUtil3d.h"

namespace {
using kyx::ProfileGraph;

// Closed loops also come as seen from outside, and those bound no region and are dropped. Open
// chains are all taken.
void AddLoops(const ProfileGraph& graph, const std::vector<std::vector<ProfileGraph::Way>>& found, bool isClosed,
              std::vector<KYxLoopPtr>& loops)
{
    for (const std::vector<ProfileGraph::Way>& each : found)
        if (!isClosed || graph.BoundsRegion(each))
            loops.push_back(graph.MakeLoop(each, isClosed));
}
} // namespace

JAxResult KYxProfileUtil::GetLoopsInSketch(const TQuRef<KYxPlanarSketch>& sketch, std::vector<KYxLoopPtr>& loops)
{
    if (!sketch)
        return JAxResult(MSG_KY_SKETCH_IS_GONE);
    ProfileGraph graph(*sketch, ProfileGraph::ECuts::AtEnds);
    AddLoops(graph, graph.FindLoops(), true, loops);
    return JAxResult::Ok();
}

JAxResult KYxProfileUtil::GetOpenLoopsInSketch(const TQuRef<KYxPlanarSketch>& sketch, std::vector<KYxLoopPtr>& loops)
{
    if (!sketch)
        return JAxResult(MSG_KY_SKETCH_IS_GONE);
    const ProfileGraph graph(*sketch, ProfileGraph::ECuts::AtEnds);
    AddLoops(graph, graph.FindOpenChains(), false, loops);
    return JAxResult::Ok();
}

// --- Through space ---------------------------------------------------------------------------------------------------

namespace {
// Curves between their corners. A line ends where a bend leaves it.
struct CurveNet
{
    struct Link
    {
        TQuRef<KYxCurve3> curve;
        // Numbers from corners, start first. The path finds the far end by comparing them.
        size_t corners[2];
    };
    std::vector<Link> links;
    // By corner number; empty where no point stands.
    std::vector<TQuRef<KYxPoint3>> points; // that stand at the corners
    kyx::Corners corners;

    void Add(const TQuRef<KYxCurve3>& curve);
};

void CurveNet::Add(const TQuRef<KYxCurve3>& curve)
{
    const auto line = TQuRefCast<KYxLine3>(curve);
    // A line that a bend has shortened meets it where the visible part ends, not at its own end
    // points. Joined by those, line and bend would never share a corner.
    const PkGeLineSeg3d seen =
        line ? KYxSketchUtil3d::GetVisiblePortionOfLine(*line)
             : PkGeLineSeg3d(curve->GetStartPoint()->GetPoint(), curve->GetEndPoint()->GetPoint());
    links.push_back({curve, {corners.Find(seen.startPoint()), corners.Find(seen.endPoint())}});
    points.resize(corners.GetCount());
    // Looking up a place that is new adds a corner, whose number is then beyond points. The corner
    // at the bend gets its point from the bend itself.
    for (const TQuRef<KYxPoint3>& point : {curve->GetStartPoint(), curve->GetEndPoint()})
        if (const size_t corner = corners.Find(point->GetPoint()); corner < points.size())
            points[corner] = point;
        else
            points.resize(corners.GetCount()); // the corner that a bend has rounded
}
} // namespace

std::vector<KYxCurve3Traversal> KYxGeomUtil::Get3dPathFromCurve(const TQuRef<KYxCurve3>& curve)
{
    const TQuRef<KYxSketch3d> sketch = curve ? curve->GetSketch3d() : nullptr;
    if (!sketch)
        return {};

    CurveNet net;
    const auto& [links, points, corners] = net;
    size_t first = SIZE_MAX;
    for (const TQuRef<KYxGeometry3>& geometry : sketch->GetGeometries()) {
        const auto each = TQuRefCast<KYxCurve3>(geometry);
        // If the curve itself is a handle or construction geometry, first is never set and the
        // path stays empty.
        if (!each || each->IsHandle() || each->IsGeomFlagOn(KYxGeometry3::Construction))
            continue;
        if (!each->IsBounded()) {
            if (each == curve)
                return {{curve, {}, {}}};
            continue;
        }
        // The index that Add is about to give it.
        if (each == curve)
            first = links.size();
        net.Add(each);
    }
    if (first == SIZE_MAX)
        return {};

    std::vector<std::vector<size_t>> linksAt(corners.GetCount());
    for (size_t i = 0; i < links.size(); ++i)
        for (const size_t corner : links[i].corners)
            linksAt[corner].push_back(i);
    // From an end of the link on, as far as it goes.
    const auto follow = [&](size_t link, bool isForward) {
        std::vector<KYxCurve3Traversal> path;
        size_t end = links[link].corners[isForward];
        // One link is an end and three or more are a branch: both stop the path.
        while (linksAt[end].size() == 2) {
            // The comparison is the index: of links 3 and 7, coming by 3 gives 1 and so 7, coming
            // by 7 gives 0 and so 3.
            link = linksAt[end][linksAt[end].front() == link];
            if (link == first)
                break;
            const size_t start = end;
            end = links[link].corners[links[link].corners[0] == start];
            path.push_back({links[link].curve, points[start], points[end]});
        }
        return path;
    };
    std::vector<KYxCurve3Traversal> path{{curve, points[links[first].corners[0]], points[links[first].corners[1]]}};
    const std::vector<KYxCurve3Traversal> after = follow(first, true);
    path.insert(path.end(), after.begin(), after.end());
    // Going back as well would add the same ring a second time.
    if (!after.empty() && after.back().end == path.front().start)
        return path; // it is closed
    // These were walked away from the curve, so each goes to the front with its ends swapped. From
    // C in A, B, C come B and then A, which makes A, B, C again.
    for (const KYxCurve3Traversal& before : follow(first, false))
        path.insert(path.begin(), {before.curve, before.end, before.start});
    return path;
}
