/*
 * Tells what shape a body has at a point of the history, and which entity a name means in it. A
 * body stores no result: it lists the steps that work on it, in their order, and asks the last one
 * that counts for its result, or falls back on its base. Searches by name begin with this body and
 * go on to the others of the part, since joins move faces from one body to another. A table for
 * the whole process leads from an entity's owner number back to its body.
 */
#include "ky/Part/Body.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/NameUtil.h"
#include "Vy-Qoj/Owner.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Part/FFColorUtil.h"
#include "ky/Part/Part.h"
#include "ky/Part/Suppression.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <unordered_map>

TQU_META_IMPL(KYxBody, KYxNode)

// The bodies of the process, by the number that what is made for them names as its owner.
static std::unordered_map<uint64_t, TQuRef<KYxBody>>& AllBodies()
{
    static std::unordered_map<uint64_t, TQuRef<KYxBody>> all;
    return all;
}

KYxBody::KYxBody()
{
    static size_t sizeToClean = 1000;
    const TQuRef<KYxBody> self(this);
    AllBodies()[self.GetSerial()] = self;
    // The table doesn't keep bodies alive, so entries of gone ones pile up until a sweep. The
    // limit grows with what is left, which keeps sweeps rare: if 400 of 1001 entries remain, the
    // next one comes above 1800.
    if (AllBodies().size() > sizeToClean) {
        std::erase_if(AllBodies(), [](const auto& each) { return each.second.IsGone(); });
        sizeToClean = 2 * AllBodies().size() + 1000;
    }
}

TQuRef<KYxBody> YIxFFColorUtil::GetBody(const VYxENTITY& entity)
{
    const auto found = AllBodies().find(vyx::get_owner(entity));
    return found == AllBodies().end() ? nullptr : found->second;
}

TQuRef<KYxPart> KYxBody::GetPart() const
{
    return TQuRefCast<KYxPart>(GetFragment()->GetOwner());
}

VYxBODY KYxBody::GetGeometry() const
{
    // The last body feature decides even if it has no result for this body. Falling back to an
    // earlier one would bring back a body that has been joined to another.
    for (auto each = m_modifiers.Get().rbegin(); each != m_modifiers.Get().rend(); ++each)
        if (const auto last = TQuRefCast<KYxBodyFeature>(*each)) {
            const KYxBodyResult::Ptr result = last->GetResultOf(*this);
            return result ? result->Get() : VYxBODY();
        }
    return {};
}

VYxBODY KYxBody::GetGeometryBefore(const KYxFeature& feature) const
{
    const KYxBodyResult::Ptr result = GetResultBefore(feature);
    return result ? result->Get() : VYxBODY();
}

KYxBodyResult::Ptr KYxBody::GetResultBefore(const KYxFeature& feature) const
{
    // The feature's own result is left out, as only steps with a smaller chrono id count. The base
    // serves only when no step comes before.
    if (const auto last = TQuRefCast<KYxBodyFeature>(GetLastModifierBefore(feature)))
        return last->GetResultOf(*this);
    return m_base.Get() ? std::make_shared<const KYxBodyResult>(GetBase()) : nullptr;
}

VYxENTITY KYxBody::FindEntity(const _GeomId& name, const KYxFeature* before, TQuRef<KYxBody>* holder) const
{
    const auto findIn = [&](const KYxBody& body) {
        const VYxBODY shape = before ? body.GetGeometryBefore(*before) : body.GetGeometry();
        return vyx::find_entity({&shape, 1}, name);
    };
    VYxENTITY found = findIn(*this);
    // Once the name is found here the part stays null and the loop has nothing to go through. The
    // holder is then left untouched, so a caller has to preset it.
    const TQuRef<KYxPart> part = found ? nullptr : GetPart();
    for (const TQuRef<KYxBody>& other : part ? part->GetBodies() : std::vector<TQuRef<KYxBody>>())
        if (other.get() != this && (found = findIn(*other))) {
            if (holder)
                *holder = other;
            break;
        }
    return found;
}

VYxENTITY KYxBody::FindAsMade(const _GeomId& name) const
{
    const TQuRef<KYxPart> part = GetPart();
    const auto findStep = [&](uint32_t id) {
        const auto step = part ? TQuRefCast<KYxBodyFeature>(part->GetFeature(id)) : nullptr;
        return step && kyx::IsComputed(*step) ? step : nullptr;
    };
    TQuRef<KYxBodyFeature> maker;
    // A name can list several features. The latest computed one is taken as the maker, since the
    // entity can't have had this name before that step.
    for (const uint32_t id : vyx::get_features(name))
        if (const auto step = findStep(id); step && (!maker || maker->GetChronoId() < step->GetChronoId()))
            maker = step;
    if (!maker)
        return {};
    std::vector<TQuRef<KYxBodyFeature>> steps{maker}; // and after it those that have cut off what the name means
    // The number behind each '~' in the name is that of a step; "~12" adds step 12 if it is
    // computed and later than the maker.
    for (size_t at = name.text.find('~'); at != std::string::npos; at = name.text.find('~', at + 1))
        if (const auto step = findStep(uint32_t(std::strtoul(name.text.c_str() + at + 1, nullptr, 10)));
            step && maker->GetChronoId() < step->GetChronoId())
            steps.push_back(step);
    std::ranges::sort(steps, {}, [](const auto& step) { return step->GetChronoId(); });
    // What no later step has reached is as it was: so no body is computed that only this would need.
    if (const VYxENTITY present = FindEntity(name); present.GetId() == name) {
        const BBox box = vyx::get_entity_box(present);
        const auto hasReached = [&](const TQuRef<KYxFeature>& feature) {
            const auto step = TQuRefCast<KYxBodyFeature>(feature);
            // A step whose reach has no extent counts as having reached the entity, so the
            // shortcut isn't taken on its account.
            return step && step->GetChronoId() > steps.back()->GetChronoId() && kyx::IsComputed(*step) &&
                   (step->GetReach().Diagonal() == 0 || !vyx::AreApart(step->GetReach(), box));
        };
        if (std::ranges::none_of(part->GetAllFeatures(), hasReached))
            return present;
    }
    VYxENTITY found;
    // Goes from the earliest step to the latest and returns the first exact match. The search may
    // also give an entity under another id; the first such one is kept in case no step has the
    // exact name.
    for (const TQuRef<KYxBodyFeature>& step : steps)
        for (const TQuRef<KYxBody>& body : step->GetOutputBodies()) {
            const KYxBodyResult::Ptr result = body ? step->GetResultOf(*body) : nullptr;
            const VYxBODY shape = result ? result->Get() : VYxBODY();
            const VYxENTITY there = vyx::find_entity({&shape, 1}, name);
            if (there.GetId() == name)
                return there;
            found = found ? found : there;
        }
    return found;
}

_GeomId KYxBody::GetIdAt(const VYxENTITY& entity, const PkGePoint3d& point) const
{
    if (vyx::is_EDGE(entity) || vyx::is_VERTEX(entity)) // called after the faces around it
        return YIxNameUtil::GetId(entity, [&](const VYxFACE& face) { return GetIdAt(face, point); });
    const TQuRef<KYxPart> part = GetPart();
    const std::vector<_GeomId> ids = YIxNameUtil::GetIds(VYxFACE(entity));
    if (ids.size() < 2 || !part)
        return entity.GetId();
    const PkGePoint3d place = vyx::make_surface(VYxFACE(entity))->closestPointTo(point);
    // Of the last step whose face it can be: what lay there before a step isn't what that has made.
    std::pair<_GeomId, TQuRef<KYxFeature>> last{entity.GetId(), nullptr};
    // An id is ruled out if the place already lay on the face of another id before its maker ran.
    // Say steps 3 and 7 made coplanar pieces: on the older piece 7 is ruled out and 3 stays, while
    // on the newer one both pass and the later, 7, wins. If no id passes, the entity's own is
    // returned.
    for (const _GeomId& id : ids) {
        const TQuRef<KYxFeature> maker = part->GetFeature(vyx::get_features(id).front());
        if (maker && (!last.second || last.second->GetChronoId() < maker->GetChronoId()) &&
            std::ranges::none_of(ids, [&](const _GeomId& other) {
                return other != id && vyx::is_point_on_face(place, VYxFACE(FindEntity(other, maker.get())));
            }))
            last = {id, maker};
    }
    return last.first;
}

void KYxBody::SetBase(const VYxBODY& base)
{
    m_base = base.GetData();
    // Each step builds on the one before it, so another base concerns all of them.
    for (const TQuRef<KYxFeature>& each : m_modifiers)
        if (each)
            KYxComponent::Of(*each)->MarkChanged(*each);
}

TQuRef<KYxFeature> KYxBody::GetLastModifierBefore(const KYxFeature& feature) const
{
    for (auto each = m_modifiers.Get().rbegin(); each != m_modifiers.Get().rend(); ++each)
        if (*each && (*each)->GetChronoId() < feature.GetChronoId())
            return *each;
    return {};
}

bool KYxBody::HasLostMaker() const
{
    // A base, or standing for the body of a template, counts as an origin too, so such a body has
    // lost nothing even without a feature that makes it.
    return !m_base.Get() && !(GetModelState() & OfTemplate) && std::ranges::none_of(m_modifiers, [](const auto& each) {
        const auto feature = TQuRefCast<KYxBodyFeature>(each);
        return feature && feature->MakesBody();
    });
}

bool KYxBody::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    return KYxBodyFeature::IsLostWithout(*this, gone, nullptr);
}
