/*
 * Holds what the features of a part have in common: plain answers for those that have no bodies,
 * dimensions or template copy to offer, and the handling of dependencies. A feature depends on
 * nodes, which may be geometry rather than features; GetStepOf leads from such a node to the
 * feature it belongs to, and IsLostWithout builds on that. FollowReferences derives the
 * dependencies anew from the work references, and changes are passed on to the component that
 * holds the feature.
 */
#include "ky/Part/Feature.h"

#include "Vy-Qoj/Topology.h"
#include "ky/Description.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Part/BrepId.h"
#include "ky/Part/FeatureDimInfo.h"
#include "ky/Part/Part.h"
#include "ky/Part/Suppression.h"
#include "ky/Resources.h"
#include "ky/Sketch/DCM2Solver.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchOccNode.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "ky/Template/TemplateArg.h"
#include "ky/WorkFeature/WorkReference.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(KYxFeature, KYxInstance)
TQU_META_IMPL(KYxDirectFeatureChildAttr, KYxAttribute)

KYxFeature::KYxFeature() = default;
KYxDirectFeatureChildAttr::KYxDirectFeatureChildAttr() = default;

// Null when the component that holds the feature isn't a part.
TQuRef<KYxPart> KYxFeature::GetPart() const
{
    return TQuRefCast<KYxPart>(KYxComponent::Of(*this));
}

TQuRef<KYxFeature> KYxFeature::GetPrevious() const
{
    return KYxComponent::Of(*this)->GetPrevious(*this);
}

std::vector<TQuRef<KYxBody>> KYxFeature::GetOutputBodies() const
{
    return {};
}

TQuRef<KYxBody> KYxFeature::GetOutputBody() const
{
    const std::vector<TQuRef<KYxBody>> bodies = GetOutputBodies();
    // With several bodies the last one counts.
    return bodies.empty() ? nullptr : bodies.back();
}

bool KYxFeature::IsSurfaceFeature() const
{
    const VYxBODY result = GetResult();
    // A feature without a result counts as none, and the body type is asked only of a result that
    // exists.
    return result && vyx::GetBodyType(result) == KUx::SurfaceBody;
}

// Geometry is tested before the plain cast at the end, since a line or point is no feature itself
// but belongs to a sketch or a coordinate system that is one. Null when the node leads to no
// feature.
TQuRef<KYxFeature> KYxFeature::GetStepOf(const TQuRef<KYxNode>& node)
{
    if (const auto drawn = TQuRefCast<KYxGeometry2>(node))
        return drawn->GetPlanarSketch();
    if (const auto inBlock = TQuRefCast<KYxSketchOccNode>(node))
        return inBlock->GetOccGeom().GetPlanarSketch(true);
    const auto geometry = TQuRefCast<KYxGeometry3>(node);
    if (geometry && geometry->IsSketched())
        return geometry->GetSketch3d();
    if (geometry && geometry->HasState(KYxGeometry3::OfOrigin) && !geometry->GetDependencies().empty())
        return TQuRefCast<KYxFeature>(geometry->GetDependencies().front()); // the coordinate system
    return TQuRefCast<KYxFeature>(node);
}

std::vector<KYxFeatureDimInfo> KYxFeature::GetDimensions() const
{
    return {};
}

// Looks at direct dependencies only. If C needs B and B needs A, then with just A gone this is
// true for B but false for C; C follows once B has been added to the set.
bool KYxFeature::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    return std::ranges::any_of(GetDependencies(),
                               [&](const TQuRef<KYxNode>& node) { return node && gone.contains(GetStepOf(node)); });
}

JAxResult KYxFeature::CopyTo(KYxTemplateCopy&, TQuRef<KYxFeature>&) const
{
    // Refuses, with the feature's name in the message, and leaves both arguments untouched.
    return JAxResult(MSG_KY_NOT_FOR_TEMPLATES, {GetName()});
}

// The last steps before it that have changed the bodies may be others now.
void KYxFeature::FollowReferences(std::span<const KYxWorkReference> references)
{
    // The list is changed as a copy and set once at the end, so the feature never has a half-built
    // one.
    std::vector<TQuRef<KYxNode>> dependencies = GetDependencies();
    // An argument of a template may lead to other geometry than before.
    const bool isOfTemplate = std::ranges::any_of(references, [](const auto& each) {
        return TQuRefCast<KYxTemplateArg>(each.node) || TQuRefCast<KYxPlanarSketch>(each.node);
    });
    // Takes out null entries and body features; those still in use come back through the
    // references below. With a template argument or a planar sketch among the references, the
    // other features and the sketch geometry go too, or what the argument led to before would
    // remain. Other nodes stay, even if no reference names them.
    std::erase_if(dependencies, [&](const auto& each) {
        return !each || TQuRefCast<KYxBodyFeature>(each) ||
               (isOfTemplate && (TQuRefCast<KYxFeature>(each) || TQuRefCast<KYxGeometry2>(each)));
    });
    for (const KYxWorkReference& reference : references) {
        // The argument itself is kept beside the source it leads to, so the feature depends on
        // both. The count keeps a node that several references share from being entered twice.
        if (const auto argument = TQuRefCast<KYxTemplateArg>(reference.node);
            argument && !std::ranges::count(dependencies, argument))
            dependencies.push_back(argument);
        if (const TQuRef<KYxNode> source = reference.GetSource(*this);
            source && !std::ranges::count(dependencies, source))
            dependencies.push_back(source);
    }
    SetDependencies(dependencies);
}

std::wstring KYxFeature::Describe() const
{
    return KYxDescription(L"feature", GetName());
}

void KYxFeature::OnDependencyChanged()
{
    // The feature recomputes nothing here; it only tells its component that it has changed.
    KYxComponent::Of(*this)->MarkChanged(*this);
}

bool KYxFeature::IsDirectlySuppressed() const
{
    return HasState(kyx::Suppressed);
}

bool KYxFeature::IsIndirectlySuppressed() const
{
    return HasState(kyx::SuppressedWithOthers);
}

std::vector<TQuDumpRef> KYxFeature::Dump_Children(int relation, std::wstring& label) const
{
    std::vector<TQuDumpRef> children = KYxNode::Dump_Children(relation, label);
    if (relation != Children)
        return children;
    // ChangeReferences can't be called on a const feature, hence the cast. The function passed to
    // it must go on only reading, because a dump may not alter the model.
    const TQuRef<KYxFeature> self(const_cast<KYxFeature*>(this));
    self->ChangeReferences([&](const KYxWorkReference& reference) { // which this doesn't
        // A reference that names no entity of a body has no id to show.
        if (!reference.entity.IsEmpty())
            children.emplace_back(std::make_shared<KYxBrepId>(self, reference));
    });
    if (const auto sketch = TQuRefCast<KYxPlanarSketch>(self))
        children.emplace_back(std::make_shared<KYxDCM2Solver>(sketch));
    return children;
}
