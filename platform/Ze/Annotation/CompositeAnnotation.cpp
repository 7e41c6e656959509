/*
 * Groups annotations by links in both directions: a composite lists its members, and each member
 * names its composite. GetMembers counts only those where both agree, so a member leaves by a
 * change of its own link, though the old list still holds it. Create relies on this when it takes
 * members from other composites. The other classes here are plain records that at most search
 * their lists.
 */
#include "Ze/Annotation/CompositeAnnotation.h"

#include "Ze/Annotation/Resources.h"
#include "ky/Component/Component.h"
#include "ky/Description.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <set>

TQU_META_IMPL(ZEx3DCompositeAnnotation, KYxFollower)
TQU_META_IMPL(ZEx3daDatumCollector, KYxFollower)
TQU_META_IMPL(ZEx3daDRF, KYxFollower)
TQU_META_IMPL(ZEx3daToleranceFeature, KYxFollower)

ZEx3DCompositeAnnotation::ZEx3DCompositeAnnotation() = default;
ZEx3daDatumCollector::ZEx3daDatumCollector() = default;
ZEx3daDRF::ZEx3daDRF() = default;
ZEx3daToleranceFeature::ZEx3daToleranceFeature() = default;

JAxResult ZEx3DCompositeAnnotation::Create(KYxComponent& component, const std::wstring& name,
                                           const std::vector<TQuRef<ZEx3DAnnotation>>& members)
{
    // The set shows up repeats: A, B, A gives two different ones of three and is refused, before
    // anything is made or changed.
    const std::set<TQuRef<ZEx3DAnnotation>> different(members.begin(), members.end());
    if (different.size() < 2 || different.size() < members.size() || different.contains(nullptr))
        return JAxResult(MSG_ZE_NOTHING_TO_COMPOSE);
    const auto composite = component.NewFollower<ZEx3DCompositeAnnotation>(L"Composite");
    if (!name.empty())
        composite->SetName(name);
    std::set<TQuRef<ZEx3DCompositeAnnotation>> left;
    for (const TQuRef<ZEx3DAnnotation>& member : members) {
        // The old composite must be noted before the link is overwritten. The set keeps it once,
        // however many members leave it, so it isn't deleted twice.
        left.insert(member->GetComposite());
        member->m_composite = composite;
    }
    composite->m_members = members;
    // Only now do all links tell the new state. If A and B were taken from a composite of A, B and
    // C, just C is left there, and that composite goes. Null, from members that had none, is
    // passed over.
    std::ranges::for_each(left, DeleteIfAlone);
    return {};
}

void ZEx3DCompositeAnnotation::DeleteIfAlone(const TQuRef<ZEx3DCompositeAnnotation>& composite)
{
    if (composite && composite->GetMembers().size() < 2)
        TQuRefDeleteTarget(composite);
}

std::vector<TQuRef<ZEx3DAnnotation>> ZEx3DCompositeAnnotation::GetMembers() const
{
    std::vector<TQuRef<ZEx3DAnnotation>> members;
    for (const TQuRef<ZEx3DAnnotation>& member : m_members)
        if (member && member->GetComposite().get() == this)
            members.push_back(member);
    return members;
}

std::wstring ZEx3DCompositeAnnotation::Describe() const
{
    KYxDescription description(L"composite", GetName());
    for (const TQuRef<ZEx3DAnnotation>& member : GetMembers())
        description.AddText(L"of", member->GetName());
    return description;
}

bool ZEx3daDatumCollector::HasDatumId() const
{
    return std::ranges::any_of(m_datums, [](const TQuRef<ZEx3DAnnotation>& each) {
        return each && each->GetAnnotationType() == ZEx3daType::DatumIdentifier;
    });
}

TQuRef<ZEx3daToleranceFeature> ZEx3daToleranceFeature::Of(const TQuRef<ZEx3DAnnotation>& annotation)
{
    const TQuRef<KYxComponent> component = annotation ? KYxComponent::Of(*annotation) : nullptr;
    // Looks through the followers of the annotation's own component; the first record that lists
    // it wins.
    if (component)
        for (const TQuRef<ZEx3daToleranceFeature>& feature : component->GetFollowers<ZEx3daToleranceFeature>())
            if (feature->m_annotations.Find(annotation) != feature->m_annotations.npos)
                return feature;
    return {};
}
