/*
 * Resolves a stored reference, made of a node, an entity on it and a midpoint flag, into the
 * geometry that a work feature is computed from, and tells which steps the reference depends on.
 * GetPickedGeometry tries the kinds of node in turn and takes what is left for a body, on which
 * the entity must be found. The other geometry lookups are narrow entries to it, one limited by a
 * feature and one without a limit. The questions about source, loss and waiting treat a body by
 * its entity and other nodes by their own step.
 */
#include "ky/WorkFeature/WorkReference.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Part.h"
#include "ky/Part/ScanFeature.h"
#include "ky/Part/Suppression.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchOccNode.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Template/TemplateArg.h"
#include "ky/WorkFeature/PickTime.h"
#include "ky/WorkFeature/PlacedGeometry.h"
#include "ky/WorkFeature/WorkFeatures.h"

#include <algorithm>
#include <iterator>

namespace {
// Without a feature all of the history comes before.
bool IsBefore(const KYxFeature& feature, const KYxFeature* end)
{
    // The comparison is strict, so a feature doesn't count as before itself: with 7 as the end, 6
    // passes and 7 doesn't.
    return !end || feature.GetChronoId() < end->GetChronoId();
}

// A kind of node that makes use of the entity has to be listed here, or GetPickedGeometry refuses
// it before its branch is reached.
bool CanHavePieces(const TQuRef<KYxNode>& node)
{
    return TQuRefCast<KYxBody>(node) || TQuRefCast<KYxScanFeature>(node) || TQuRefCast<KYxOccurrenceNode>(node) ||
           TQuRefCast<KYxTemplateArg>(node);
}

// Also when nobody knows the steps that have cut the edge since, as in a part that was derived from another one.
PkGePoint3d GetMiddle(const std::vector<VYxENTITY>& pieces)
{
    // There must be at least one piece; the caller returns early when nothing was found.
    const VYxEDGE edge(pieces.front());
    if (pieces.size() < 2 || !vyx::is_LinearEdge(edge))
        return vyx::edge_mid_len_position(edge);
    // Pieces of one straight edge lie on a line, so the centre of their common box is the middle
    // between the outer ends, gaps included: pieces from 0 to 4 and from 7 to 10 give 5.
    BBox all;
    for (const VYxENTITY& piece : pieces)
        all.Extend(vyx::get_entity_box(piece));
    return all.Center();
}
} // namespace

// Appends to the geometry and doesn't clear it. The branches that resolve a node here add nothing
// when they return false.
bool kyx::GetPickedGeometry(const KYxWorkReference& reference, const KYxPickTime& time, const KYxFeature* before,
                            std::vector<std::unique_ptr<PkGeEntity3d>>& geometry)
{
    const TQuRef<KYxNode>& node = reference.node;
    // In another file the number of the body may be that of something that has no faces.
    if (!reference.entity.IsEmpty() && !CanHavePieces(node))
        return false;
    if (const auto feature = TQuRefCast<KYxGeometry3>(node)) {
        if (!IsBefore(*feature, before))
            return false;
        // An axis is shown as large as the part, but that is no matter of what is made from it.
        if (const auto axis = TQuRefCast<KYxLine3>(node); axis && !axis->IsSketched())
            geometry.push_back(std::make_unique<PkGeLine3d>(axis->GetRootPosition(), axis->GetDirection()));
        else
            geometry.push_back(feature->GetGeometry());
        return true;
    }
    if (const auto sketched = TQuRefCast<KYxGeometry2>(node)) {
        const TQuRef<KYxPlanarSketch> sketch = sketched->GetPlanarSketch();
        if (!sketch || !IsBefore(*sketch, before))
            return false;
        geometry.push_back(sketched->GetGeometry());
        return true;
    }
    if (const auto inBlock = TQuRefCast<KYxSketchOccNode>(node)) {
        const KYxSketchOccGeom seen = inBlock->GetOccGeom();
        const TQuRef<KYxPlanarSketch> sketch = seen.GetPlanarSketch(true);
        // The sketch is tested before IsBefore dereferences it. No sketch, one that comes too late
        // and missing geometry all end as null.
        std::unique_ptr<PkGeEntity3d> found = sketch && IsBefore(*sketch, before) ? seen.GetGeometry3d() : nullptr;
        if (!found)
            return false;
        geometry.push_back(std::move(found));
        return true;
    }
    if (const auto sketch = TQuRefCast<KYxPlanarSketch>(node)) {
        if (!IsBefore(*sketch, before))
            return false;
        // A sketch picked as a whole stands for its plane. The vector owns its elements, so it
        // gets a copy.
        geometry.push_back(sketch->GetPlane().copy());
        return true;
    }
    if (const auto argument = TQuRefCast<KYxTemplateArg>(node))
        return argument->GetGeometry(before, geometry);
    // The occurrence gets the time but not the limiting feature.
    if (const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(node))
        return elsewhere->GetGeometry(reference, time, geometry);
    if (const auto scan = TQuRefCast<KYxScanFeature>(node)) {
        std::unique_ptr<PkGeEntity3d> found =
            IsBefore(*scan, before) ? scan->GetGeometry(reference.entity, reference.isMidpoint) : nullptr;
        if (!found)
            return false;
        geometry.push_back(std::move(found));
        return true;
    }
    if (const auto placed = TQuRefCast<KYxPlacedGeometry>(node)) {
        std::unique_ptr<PkGeEntity3d> found = placed->GetGeometry();
        if (!found)
            return false;
        geometry.push_back(std::move(found));
        return true;
    }
    const std::vector<VYxENTITY> found = FindPickedOnBody(reference, time, before);
    if (found.empty())
        return false;
    // A midpoint needs all the pieces, otherwise the first one stands for the edge or face. That
    // one may still add several entities.
    if (reference.isMidpoint)
        geometry.push_back(std::make_unique<PkGePosition3d>(GetMiddle(found)));
    else
        std::ranges::move(vyx::make_entities(found.front()), std::back_inserter(geometry));
    return true;
}

bool KYxWorkReference::GetGeometry(const KYxFeature& before, std::vector<std::unique_ptr<PkGeEntity3d>>& geometry) const
{
    // The node must be in the same fragment as the feature, and is tested for null first.
    return node && node->GetFragment() == before.GetFragment() && kyx::GetPickedGeometry(*this, {}, &before, geometry);
}

TQuRef<KYxNode> KYxWorkReference::GetSource(const KYxFeature& before) const
{
    // The first pick alone decides the source, though an argument may hold several.
    if (const auto argument = TQuRefCast<KYxTemplateArg>(node); argument && !argument->GetPicks().empty())
        return argument->GetPicks().front().GetSource(before);
    auto body = TQuRefCast<KYxBody>(node);
    if (!body)
        return node;
    // The call is made for what it may write to the body, so that the last modifier is asked of
    // the body it leaves there.
    body->FindEntity(entity, &before, &body);
    return body->GetLastModifierBefore(before);
}

bool KYxWorkReference::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    // Losing one pick is enough to lose the argument; without picks it is never lost.
    if (const auto argument = TQuRefCast<KYxTemplateArg>(node))
        return std::ranges::any_of(argument->GetPicks(), [&](const auto& pick) { return pick.IsLostWithout(gone); });
    const auto body = TQuRefCast<KYxBody>(node);
    if (!body)
        return node && gone.contains(KYxFeature::GetStepOf(node));
    // An entity can have several makers, and is lost with any of them: one made by 4 and 9 goes
    // when 9 goes.
    const std::vector<uint32_t> makers = vyx::get_features(entity);
    return body->IsLostWithout(gone) || std::ranges::any_of(gone, [&](const TQuRef<KYxFeature>& feature) {
               return feature && std::ranges::count(makers, feature->GetNodeId());
           });
}

// True when the geometry can't be found now but may come back, as its steps all still exist and at
// least one isn't computed.
bool KYxWorkReference::IsWaiting() const
{
    const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(node);
    // For an occurrence the question is put to the node behind it, so steps and geometry are
    // looked up there.
    const KYxWorkReference made{elsewhere ? elsewhere->GetNode() : node, entity, isMidpoint};
    std::vector<TQuRef<KYxFeature>> steps;
    if (!TQuRefCast<KYxBody>(made.node))
        steps.push_back(KYxFeature::GetStepOf(made.node));
    else
        for (const uint32_t maker : vyx::get_features(entity))
            steps.push_back(KYxComponent::Of(*made.node)->GetFeature(maker));
    // What a deleted step has made with others doesn't come back with them. Nor does, for an assembly, what a component
    // goes without, as one size of a family may.
    const auto isGone = [&](const TQuRef<KYxFeature>& step) {
        // Suppression counts as gone only when seen through an occurrence.
        return !step || (elsewhere && kyx::IsSuppressed(*step));
    };
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    // The order matters: the first test rules out null steps, which the second dereferences. With
    // no steps at all the second fails, so nothing is waited for.
    return std::ranges::none_of(steps, isGone) &&
           std::ranges::any_of(steps, [](const auto& each) { return !kyx::IsComputed(*each); }) &&
           !kyx::GetPresentGeometry(made, geometry);
}

bool kyx::GetPresentGeometry(const KYxWorkReference& reference, std::vector<std::unique_ptr<PkGeEntity3d>>& geometry)
{
    // Without a limiting feature the whole history counts, and the fragment isn't compared.
    return reference.node && GetPickedGeometry(reference, {}, nullptr, geometry);
}
