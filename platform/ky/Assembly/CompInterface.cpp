/*
 * Keeps the interfaces of a component: their definition, their order and their grouping into
 * composites. Create and Redefine check the geometry, store the definition and end in SetValue,
 * which holds the values as parameters. Follow finds the geometry again and moves the point after
 * it. Members and top-level interfaces are followers of the same component; m_composite tells them
 * apart and m_place sorts them within their level, so whatever adds or regroups interfaces
 * renumbers the level with SetOrder. A composite has no geometry or values of its own and goes
 * when its last member does.
 */
#include "ky/Assembly/CompInterface.h"

#include "Vy-Qoj/Geometry.h"
#include "WyKernel/UnitManager.h"
#include "ky/Component/Component.h"
#include "ky/Description.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Parameters/ParameterAttributes.h"
#include "ky/Part/Body.h"
#include "ky/Part/PlaceOnFace.h"
#include "ky/Resources.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(KYxInterfaceGeometry, KYxGeometry3)
TQU_META_IMPL(KYxCompInterfaceConstraint, KYxFollower)

// --- Geometry --------------------------------------------------------------------------------------------------------

KYxInterfaceGeometry::KYxInterfaceGeometry() = default;

std::unique_ptr<PkGeEntity3d> KYxInterfaceGeometry::Find(const KYxWorkReference& reference)
{
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    if (!kyx::GetPresentGeometry(reference, geometry) || geometry.empty())
        return nullptr;
    return std::move(geometry.front());
}

// --- Definition ------------------------------------------------------------------------------------------------------

KYxCompInterfaceConstraint::KYxCompInterfaceConstraint() = default;

JAxResult KYxCompInterfaceConstraint::Create(KYxComponent& component, const Definition& definition, Ref* created)
{
    // Read before the new one exists, which is then put at the end. The caller gets the new
    // interface even when Redefine returns an error, as it has been made by then.
    std::vector<Ref> all = GetAll(component);
    const Ref interface = component.NewFollower<KYxCompInterfaceConstraint>(L"Interface");
    all.push_back(interface);
    SetOrder(all);
    if (created)
        *created = interface;
    return interface->Redefine(definition);
}

JAxResult KYxCompInterfaceConstraint::Redefine(const Definition& definition)
{
    const std::unique_ptr<PkGeEntity3d> geometry = KYxInterfaceGeometry::Find(definition.geometry);
    // A refusal here leaves the interface as it was, since nothing has been changed yet.
    if (IsComposite() || !geometry ||
        !(KYxInterfaceUtil::GetGeometryKind(*geometry) & KYxInterfaceUtil::GetGeometryKinds(definition.type)))
        return JAxResult(MSG_KY_NO_INTERFACE_GEOMETRY);
    const bool keepsType = definition.type == m_type;
    m_type = definition.type;
    // With no name given, a name such as T:3 stays while the type is still T; any other name gives
    // way to a fresh number. The type must be set by now, as NewTypeName reads it.
    if (!definition.name.empty())
        SetName(definition.name);
    else if (!keepsType || !GetName().starts_with(KYxInterfaceUtil::GetTypeName(m_type) + L":"))
        SetName(NewTypeName());
    if (!m_geometry) {
        m_geometry = GetFragment()->New<KYxInterfaceGeometry>();
        m_geometry->SetModelState(KYxGeometry3::OfObject);
    }
    m_geometry->SetReference(definition.geometry);
    m_hasGeometry = true;
    m_isSecondSolution = definition.isSecondSolution;
    m_isFlipped = definition.isFlipped;
    // A new point is itself what was picked, so the old offset would lead Follow astray. The same
    // point keeps its offset.
    if (definition.point != m_point)
        m_toPicked = PkGeVector3d();
    m_point = definition.point;
    m_matchNames = definition.matchNames;
    m_isSuppressed = definition.isSuppressed;
    return SetValue(definition.value, definition.limits);
}

JAxResult KYxCompInterfaceConstraint::SetValue(const std::wstring& value, const KYxInterfaceLimits& limits)
{
    if (IsComposite())
        return JAxResult(MSG_KY_NO_INTERFACE_GEOMETRY);
    const bool isLimitable = KYxAssyTypes::IsLimitable(KYxInterfaceUtil::ToConstraintType(m_type));
    // Remembered because SetDependencies below replaces the list; DeleteUnused then gets those
    // that may have been given up.
    const std::vector<TQuRef<KYxNode>> before = GetDependencies();
    if (const JAxResult error = SetParameter(m_nominal, value); error.IsError())
        return error;
    if (const JAxResult error =
            SetParameter(m_minimum, isLimitable && limits.usesMinimum ? limits.minimum : std::wstring());
        error.IsError())
        return error;
    if (const JAxResult error =
            SetParameter(m_maximum, isLimitable && limits.usesMaximum ? limits.maximum : std::wstring());
        error.IsError())
        return error;
    m_usesNominal = isLimitable && limits.usesNominal;

    std::vector<TQuRef<KYxNode>> dependencies;
    for (const TQuRef<KYxReal>& each : {m_nominal.Get(), m_minimum.Get(), m_maximum.Get()})
        if (each)
            dependencies.push_back(each);
    SetDependencies(dependencies);
    KYxParamUtil::DeleteUnused(before);
    return CheckLimits();
}

// One that keeps its unit stays, and with it the expressions that name it.
JAxResult KYxCompInterfaceConstraint::SetParameter(TQuValue<TQuRef<KYxReal>>& parameter, const std::wstring& text)
{
    const KYxUnitComplex unit = KYxInterfaceUtil::GetUnit(m_type, KYxComponent::Of(*this)->GetUnitManager()->System());
    // A limit may be absent, and an empty text removes it. The nominal value has no such way out
    // and goes on below.
    if (text.empty() && &parameter != &m_nominal) {
        parameter = {};
        return {};
    }
    if (parameter && parameter->GetUnit().BaseType() == unit.BaseType())
        return KYxParamUtil::ChangeEquation(*parameter.Get(), text);
    // A parameter can't change its kind of unit, say from a length to an angle, so another one is
    // made. The old one stays in place if the text is refused.
    TQuRef<KYxReal> made;
    const JAxResult error = GetFragment()->NewDimension(text, unit, made);
    if (error.IsOk())
        parameter = made;
    return error;
}

std::pair<double, double> KYxCompInterfaceConstraint::GetRange() const
{
    constexpr double kFree = std::numeric_limits<double>::infinity();
    // Limits free the value only while the nominal one is not used. A minimum of 2 alone gives 2
    // to infinity; with a nominal 5 in use it is 5 to 5, and without parameters 0 to 0.
    const bool isFree = (m_minimum || m_maximum) && !m_usesNominal;
    const auto getValue = [](const TQuRef<KYxReal>& value, double none) { return value ? value->GetValue() : none; };
    return isFree ? std::pair(getValue(m_minimum, -kFree), getValue(m_maximum, kFree))
                  : std::pair(getValue(m_nominal, 0), getValue(m_nominal, 0));
}

JAxResult KYxCompInterfaceConstraint::CheckLimits() const
{
    constexpr double kTolerance = 1e-9;
    const auto isAbove = [](const TQuRef<KYxReal>& value, const TQuRef<KYxReal>& limit) {
        return value && limit && value->GetValue() > limit->GetValue() + kTolerance;
    };
    if (isAbove(m_minimum, m_maximum))
        return JAxResult(MSG_KY_CROSSED_LIMITS, {GetName()});
    // A nominal value that is not in use may lie outside the limits.
    if (m_usesNominal && (isAbove(m_minimum, m_nominal) || isAbove(m_nominal, m_maximum)))
        return JAxResult(MSG_KY_BEYOND_LIMITS, {GetName()});
    return {};
}

std::wstring KYxCompInterfaceConstraint::NewTypeName() const
{
    // Members of composites count too, as names are compared over the whole component. With 1 and
    // 3 taken the new name ends in 2.
    const auto others = KYxComponent::Of(*this)->GetFollowers<KYxCompInterfaceConstraint>();
    for (int number = 1;; ++number) {
        const std::wstring name = KYxInterfaceUtil::GetTypeName(m_type) + L":" + std::to_wstring(number);
        if (std::ranges::none_of(others,
                                 [&](const Ref& each) { return each.get() != this && each->GetName() == name; }))
            return name;
    }
}

JAxResult KYxCompInterfaceConstraint::Rename(const std::wstring& name)
{
    return KYxFollower::Rename(name.empty() ? NewTypeName() : name);
}

bool KYxCompInterfaceConstraint::IsWhole() const
{
    // Describe looks the type up in a table that ends with the composite, so a higher number is
    // not let in. Nor may a composite lie within another.
    return KYxFollower::IsWhole() && m_type <= KYxInterfaceUtil::Composite && !(IsComposite() && m_composite);
}

void KYxCompInterfaceConstraint::Follow()
{
    if (IsComposite())
        return;
    KYxWorkReference reference = m_geometry ? m_geometry->GetReference() : KYxWorkReference();
    const PkGePoint3d picked = m_point + m_toPicked;
    VYxENTITY piece;
    const auto body = TQuRefCast<KYxBody>(reference.node);
    if (body) { // of an edge that was cut it is at one of the pieces
        piece = KYxPlaceOnFace::FindPiece(*body, reference.entity, picked);
        reference.entity = piece.GetId();
    }
    const std::unique_ptr<PkGeEntity3d> geometry = KYxInterfaceGeometry::Find(reference);
    m_hasGeometry = geometry != nullptr;
    SetWaiting(!geometry && m_geometry && m_geometry->GetReference().IsWaiting());
    // Without geometry none of these branches applies, so the point and its offset stay as they
    // are until it can be found again.
    if (const auto* point = dynamic_cast<const PkGePosition3d*>(geometry.get()))
        m_point = point->point3d();
    else if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(geometry.get()))
        m_point = curve->closestPointTo(picked);
    else if (const auto* surface = dynamic_cast<const PkGeSurface*>(geometry.get())) {
        m_point = surface->closestPointTo(picked);
        // The surface can reach further than its face. A point beside the face gives way to the
        // nearest one of the face, which is put on the surface again.
        if (piece && !vyx::is_point_on_face(m_point, VYxFACE(piece))) // its face may lie elsewhere now
            m_point =
                surface->closestPointTo(KYxPlaceOnFace(*body, m_geometry->GetReference().entity).GetNearest(m_point));
    }
    // Keeps the picked point recoverable, so that the point doesn't drift. Picked at (3, 4) with
    // an edge along y = 0, the point is (3, 0) and the offset (0, 4); once the edge lies at y = 2
    // they become (3, 2) and (0, 2).
    m_toPicked = picked - m_point;
}

void KYxCompInterfaceConstraint::Delete()
{
    // The composite is read now, because it is needed after this one is gone.
    const Ref self(this), composite = GetComposite();
    for (const Ref& member : GetMembers()) {
        // Cut loose first, or the last member would find its composite empty and delete it again.
        member->m_composite = {};
        member->Delete();
    }
    const std::vector<TQuRef<KYxNode>> parameters = GetDependencies();
    // DeleteUnused comes after this, when the interface no longer depends on the parameters.
    SetDependencies({});
    if (m_geometry)
        TQuRefDeleteTarget(m_geometry);
    TQuRefDeleteTarget(self);
    KYxParamUtil::DeleteUnused(parameters);
    if (composite && composite->GetMembers().empty())
        composite->Delete();
}

// --- Order -----------------------------------------------------------------------------------------------------------

std::vector<KYxCompInterfaceConstraint::Ref> KYxCompInterfaceConstraint::GetMembersOf(const KYxComponent& component,
                                                                                      const Ref& composite)
{
    std::vector<Ref> members = component.GetFollowers<KYxCompInterfaceConstraint>();
    // A null composite selects the top level: single interfaces and the composites themselves.
    std::erase_if(members, [&](const Ref& each) { return each->GetComposite() != composite; });
    std::ranges::stable_sort(members, {}, [](const Ref& each) { return each->m_place.Get(); });
    return members;
}

std::vector<KYxCompInterfaceConstraint::Ref> KYxCompInterfaceConstraint::GetAll(const KYxComponent& component)
{
    return GetMembersOf(component, {});
}

std::vector<KYxCompInterfaceConstraint::Ref> KYxCompInterfaceConstraint::GetMembers() const
{
    return IsComposite() ? GetMembersOf(*KYxComponent::Of(*this), Ref(const_cast<KYxCompInterfaceConstraint*>(this)))
                         : std::vector<Ref>();
}

std::vector<KYxCompInterfaceConstraint::Ref> KYxCompInterfaceConstraint::GetSiblings() const
{
    return GetMembersOf(*KYxComponent::Of(*this), GetComposite());
}

// Needs the whole level in its new order; numbering a part of it would repeat places that others
// have.
void KYxCompInterfaceConstraint::SetOrder(const std::vector<Ref>& siblings)
{
    for (uint32_t i = 0; i < siblings.size(); ++i)
        siblings[i]->m_place = i;
}

uint32_t KYxCompInterfaceConstraint::GetPosition() const
{
    const std::vector<Ref> siblings = GetSiblings();
    const auto found = std::ranges::find_if(siblings, [&](const Ref& each) { return each.get() == this; });
    return static_cast<uint32_t>(found - siblings.begin()) + 1;
}

JAxResult KYxCompInterfaceConstraint::MoveTo(uint32_t position)
{
    std::vector<Ref> siblings = GetSiblings();
    if (position < 1 || position > siblings.size())
        return JAxResult(MSG_KY_NO_SIBLING_INTERFACES);
    const Ref self(this);
    std::erase(siblings, self);
    // Positions count from 1, and the list is one shorter by now: of A B C D, A moved to 3 gives B
    // C A D.
    siblings.insert(siblings.begin() + (position - 1), self);
    SetOrder(siblings);
    return {};
}

JAxResult KYxCompInterfaceConstraint::Combine(KYxComponent& component, const std::wstring& name,
                                              const std::vector<Ref>& members, Ref* created)
{
    // Only top-level interfaces can be joined, which keeps composites one level deep.
    const auto canJoin = [](const Ref& each) { return each && !each->IsComposite() && !each->GetComposite(); };
    if (members.empty() || !std::ranges::all_of(members, canJoin))
        return JAxResult(MSG_KY_NO_COMPOSITE);
    std::vector<Ref> all = GetAll(component);
    const Ref composite = component.NewFollower<KYxCompInterfaceConstraint>(L"Interface");
    composite->m_type = KYxInterfaceUtil::Composite;
    const auto isMember = [&](const Ref& each) { return std::ranges::count(members, each) > 0; };
    std::vector<Ref> joined;
    // Members take the order of the component, not that of the caller's list, and duplicates drop
    // out. Of A B C D with C and B given, composite X holds B C and takes the place of B, so the
    // level becomes A X D.
    std::ranges::copy_if(all, std::back_inserter(joined), isMember);
    *std::ranges::find_if(all, isMember) = composite;
    std::erase_if(all, isMember);
    for (const Ref& member : joined)
        member->m_composite = composite;
    SetOrder(joined);
    SetOrder(all);
    if (created)
        *created = composite;
    // An empty name becomes one made from the type, which is why the type is set before.
    return composite->Rename(name);
}

JAxResult KYxCompInterfaceConstraint::LeaveComposite()
{
    const Ref self(this), composite = GetComposite();
    if (!composite)
        return JAxResult(MSG_KY_NO_INTERFACE_MEMBER, {GetName()});
    std::vector<Ref> siblings = composite->GetSiblings();
    // The one that leaves comes right after its former composite. Its link must be cleared before
    // GetMembers is asked, or the composite would still seem to have a member.
    siblings.insert(std::ranges::find(siblings, composite) + 1, self);
    m_composite = {};
    SetOrder(siblings);
    if (composite->GetMembers().empty())
        composite->Delete();
    return {};
}

// --- Texts -----------------------------------------------------------------------------------------------------------

std::wstring KYxCompInterfaceConstraint::Describe() const
{
    // The order must be that of the type numbers, which index this table.
    static constexpr const wchar_t* kKinds[]{
        L"mate",        L"flush",    L"angle", L"tangent", L"insert", L"rotation", L"rotation-translation",
        L"translation", L"composite"};
    KYxDescription description(std::wstring(kKinds[m_type]) + L" interface", GetName());
    if (!IsComposite())
        description.Add(L"at", m_point);
    const auto add = [&](const wchar_t* name, const TQuRef<KYxReal>& value) {
        if (value)
            description.AddText(name, value->GetEquation());
    };
    add(L"value", m_nominal);
    add(L"minimum", m_minimum);
    add(L"maximum", m_maximum);
    for (const std::wstring& name : m_matchNames.Get())
        description.AddText(L"matches", name);
    return description.GetText() + (m_isSuppressed ? L" suppressed" : L"") +
           (m_hasGeometry ? L"" : L" without geometry");
}
