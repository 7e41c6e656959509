#include "ky/Part/BodyFeature.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Shape.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Part.h"
#include "ky/Part/Suppression.h"
#include "ky/Resources.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/WorkFeature/WorkReference.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxBodyFeature, KYxFeature)

KYxBodyFeature::KYxBodyFeature() = default;

void KYxBodyFeature::WorkOn(const TQuRef<KYxBody>& body)
{
    m_body = body;
    body->m_modifiers.push_back(TQuRef<KYxFeature>(this));
}

void KYxBodyFeature::Move(const std::vector<TQuRef<KYxFeature>>& steps, const TQuRef<KYxBody>& body)
{
    std::map<uint32_t, TQuRef<KYxBody>> moved; // by their numbers, with the bodies that they have changed
    const auto isOfMoved = [&](const KYxWorkReference& reference) {
        return std::ranges::any_of(vyx::get_features(reference.entity), [&](uint32_t maker) {
            const auto found = moved.find(maker);
            return found != moved.end() && found->second == reference.node;
        });
    };
    const auto standsOnMoved = [&](KYxFeature& step) {
        bool stands = false;
        step.ChangeReferences([&](const KYxWorkReference& reference) { stands |= isOfMoved(reference); });
        return stands;
    };
    const auto isOutlineOnMoved = [&](const TQuRef<KYxNode>& source) {
        const auto sketch = TQuRefCast<KYxPlanarSketch>(source);
        return sketch && standsOnMoved(*sketch);
    };
    const TQuRef<KYxPart> part = body->GetPart();
    const std::vector<TQuRef<KYxFeature>> history = part->GetAllFeatures();
    for (const TQuRef<KYxFeature>& each : history) {
        const auto solid = TQuRefCast<KYxBodyFeature>(each);
        if (!solid || !solid->m_body || solid->m_body == body || solid->MakesBody())
            continue;
        const auto isRepeated = [&](const auto& other) { return solid->Uses(*part->GetFeature(other.first)); };
        if (!std::ranges::count(steps, each) && !standsOnMoved(*each) && std::ranges::none_of(moved, isRepeated) &&
            std::ranges::none_of(each->GetDependencies(), isOutlineOnMoved))
            continue;
        moved[each->GetNodeId()] = solid->m_body;
        solid->m_body = body;
    }

    part->RollBackTo({}); // the bodies get their steps
    for (const TQuRef<KYxFeature>& each : history) {
        each->ChangeReferences([&](KYxWorkReference& reference) {
            if (isOfMoved(reference))
                reference.node = body;
        });
        const TQuRef<KYxBody> changed = each->GetOutputBody();
        if (!kyx::IsComputed(*each) || (changed != body && std::ranges::none_of(moved, [&](const auto& other) {
                                            return other.second == changed;
                                        })))
            continue;
        each->FollowHistory();
        part->MarkChanged(*each);
    }
}

bool KYxBodyFeature::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    return m_body && m_body->IsLostWithout(gone);
}

void KYxBodyFeature::FollowHistory()
{
    const TQuRef<KYxFeature> last = m_body ? m_body->GetLastModifierBefore(*this) : nullptr;
    std::vector<TQuRef<KYxNode>> dependencies = GetDependencies();
    std::erase_if(dependencies, [&](const TQuRef<KYxNode>& each) {
        const auto other = TQuRefCast<KYxBodyFeature>(each);
        return other && other != last && other->m_body == m_body && !Uses(*other);
    });
    if (last && std::ranges::find(dependencies, last) == dependencies.end())
        dependencies.push_back(last);
    SetDependencies(dependencies);
}

TQuRef<KYxBody> KYxBodyFeature::FindBodyAt(const KYxPart& part, const VYxBODY& solid)
{
    std::vector<TQuRef<KYxBody>> bodies = part.GetBodies();
    std::erase_if(bodies, [](const TQuRef<KYxBody>& each) { return !each->GetGeometry(); });
    if (bodies.size() < 2 || !solid)
        return bodies.empty() ? nullptr : bodies.front();
    const VYxShape whole(solid), middle(PkGePosition3d(vyx::get_entity_box(solid).Center()));
    const auto measure = [&](const TQuRef<KYxBody>& body) {
        const VYxShape shape(body->GetGeometry());
        const auto distanceTo = [&](const VYxShape& other) {
            const auto distance = shape.GetMinDistance(other);
            return !distance ? vyx::get_largest_size() : distance->value <= vyx::get_resabs() ? 0 : distance->value;
        };
        return std::pair(distanceTo(whole), distanceTo(middle));
    };
    return *std::ranges::min_element(bodies, {}, measure);
}

bool KYxBodyFeature::HasCutNothing() const
{
    const VYxBODY before = GetTarget(), after = GetResult();
    const auto isOwn = [&](const VYxFACE& face) { return vyx::get_feature(face) == GetNodeId(); };
    if (!before || !after || std::ranges::any_of(vyx::get_all_faces(after), isOwn))
        return false;
    // What it has cut may end at faces that were there.
    const double volume = vyx::get_mass_properties(before).volume;
    return std::abs(vyx::get_mass_properties(after).volume - volume) <= volume * 1e-9;
}

VYxBODY KYxBodyFeature::GetTarget() const
{
    return m_body ? m_body->GetGeometryBefore(*this) : VYxBODY();
}

JAxResult KYxBodyFeature::Combine(VYxBODY& target, std::span<const VYxBODY> tools, vyx::BooleanOp operation) const
{
    if (!target)
        return JAxResult(MSG_KY_NO_TARGET_BODY);
    vyx::BooleanFault fault;
    target = vyx::combine(target, tools, operation, &fault);
    if (target)
        return {};
    return JAxResult(fault == vyx::BooleanFault::Interrupted   ? MSG_KY_INTERRUPTED
                     : fault == vyx::BooleanFault::NothingLeft ? MSG_KY_NOTHING_LEFT
                                                               : MSG_KY_NOT_SOLID,
                     {GetName()});
}

void KYxBodyFeature::SetResult(const VYxBODY& result)
{
    m_result = result.GetData();
    TellDependents();
}
