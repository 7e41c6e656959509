/*
 * Works out which features or pattern occurrences a pick on a face or edge may mean. Both searches
 * gather contributors from the marks on the faces and their neighbours, sorted from last to first,
 * then keep those whose outline box the pick hits. They differ in what they report: one names each
 * feature once, the other turns copies into occurrences of patterns.
 */
#include "Scene/Part/FeaturePick.h"

#include "QvVoObjects/Part/BodyNode.h"
#include "VOData/DLSelectionContext.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/AssemblyFeature.h"
#include "ky/Part/Pattern.h"

namespace {

// The default comparison goes through the fields in the order of their declaration, so place must
// stay first for the history to rule the sorting.
struct Contributor
{
    uint32_t place; // in the history; features of an assembly come after those of the part
    uint32_t id;
    uint32_t copy; // which of those that the feature made
    auto operator<=>(const Contributor&) const = default;
};

Contributor GetMaker(const QIxBodyNode& node, const VYxFACE& face)
{
    const uint32_t id = vyx::get_feature(face);
    const TQuRef<KYxFeature> feature = node.GetFeature(id);
    // A feature that the node cannot find gets chronological number 0 but keeps its id; the
    // searches drop it later, when GetFeature gives nothing again.
    return {(id & KYxAssemblyFeature::kMark) | (feature ? feature->GetChronoId() : 0), id, vyx::get_copy(face)};
}

// What took something off the face or was put onto it left a face of its own beside it.
std::set<Contributor, std::greater<>> GetContributors(const QIxBodyNode& node, const VYxENTITY& entity)
{
    std::set<Contributor, std::greater<>> contributors;
    for (const VYxFACE& face : vyx::get_all_faces(entity)) {
        const Contributor maker = GetMaker(node, face);
        contributors.insert(maker);
        // Only later neighbours count: if the face was made at place 3 and its neighbours at 2 and
        // 5, just the one at 5 joins.
        for (const VYxEDGE& edge : vyx::get_all_edges(face))
            for (const VYxFACE& neighbour : vyx::get_all_faces(edge))
                if (const Contributor other = GetMaker(node, neighbour); other.place > maker.place)
                    contributors.insert(other);
    }
    return contributors;
}

bool HitsBox(const VOxFrustumContext& frustum, const BBox& box)
{
    const VOxOverlap overlap = frustum.Test(VOxSearchBox(box));
    if (overlap != VOxOverlap::Partial)
        return overlap == VOxOverlap::Whole;
    // Each plane alone may leave a part of a box that they cut away together.
    const auto corner = [&](int number) {
        // The three low bits of the number choose the maximum for x, y and z: corner 5 (binary
        // 101) has the greatest x, the least y and the greatest z.
        return PkGePoint3d{(number & 1 ? box.Max() : box.Min()).x, (number & 2 ? box.Max() : box.Min()).y,
                           (number & 4 ? box.Max() : box.Min()).z};
    };
    // Two triangles for each of the six sides, by corner numbers.
    static constexpr int kTriangles[12][3] = {{0, 1, 2}, {2, 1, 3}, {0, 1, 4}, {4, 1, 5}, {1, 3, 5}, {5, 3, 7},
                                              {3, 2, 7}, {7, 2, 6}, {2, 0, 6}, {6, 0, 4}, {4, 5, 6}, {6, 5, 7}};
    return std::any_of(std::begin(kTriangles), std::end(kTriangles), [&](const auto& triangle) {
        PkGePoint3d hit;
        return frustum.Touches(corner(triangle[0]), corner(triangle[1]), corner(triangle[2]), hit);
    });
}

bool IsHit(const QIxFeatureOutline* outline, const VOxDLSelectionContext& context)
{
    if (!outline)
        return false;
    // A pick line needs only to meet the box, while a window that overlaps it partly must also
    // touch one of its sides.
    return context.IsWindow() ? HitsBox(context.GetFrustum(), outline->box)
                              : context.GetPickLine().Test(VOxSearchBox(outline->box)) != VOxOverlap::None;
}

} // namespace

std::vector<TQuRef<KYxFeature>> FindPickedFeatures(QIxBodyNode& node, const VYxENTITY& entity,
                                                   const VOxDLSelectionContext& context)
{
    std::vector<TQuRef<KYxFeature>> picked;
    uint32_t last = 0;
    for (const auto& [place, id, copy] : GetContributors(node, entity)) {
        // Equal ids have equal places and so stand together, which makes a look at the last one
        // enough: 7, 7, 4 gives 7 and 4.
        if (std::exchange(last, id) == id)
            continue;
        if (const TQuRef<KYxFeature> feature =
                IsHit(node.GetFeatureOutline(id), context) ? node.GetFeature(id) : nullptr)
            picked.push_back(feature);
    }
    return picked;
}

std::vector<QVxPickedOccurrence> FindPickedOccurrences(QIxBodyNode& node, const VYxFACE& face,
                                                       const VOxDLSelectionContext& context)
{
    std::vector<QVxPickedOccurrence> picked;
    for (const auto& [place, id, copy] : GetContributors(node, face)) {
        // The outline is that of this one copy, so ids are not merged here: two copies of a
        // feature are tested apart.
        const TQuRef<KYxFeature> feature =
            IsHit(node.GetFeatureOutline(id, copy), context) ? node.GetFeature(id) : nullptr;
        if (!feature)
            continue;
        if (const auto pattern = TQuRefCast<KYxPattern>(feature))
            picked.push_back({pattern, copy});
        // A feature may be repeated by several patterns; each of them is reported with occurrence
        // 0, after the feature's own entry if it is a pattern itself.
        for (const TQuRef<KYxNode>& dependent : feature->GetDependents())
            if (const auto pattern = TQuRefCast<KYxPattern>(dependent); pattern && pattern->Repeats(*feature))
                picked.push_back({pattern, 0});
    }
    return picked;
}
