/*
 * Holds the components of an assembly together: it enters instances and constraints by node id,
 * has the solver place the instances, and then updates the features that cut them. Edits go
 * through Update, which refuses a result that breaks a constraint not yet given up, while Follow
 * lets constraints be lost and remembers them in m_lost. Geometry inside a component is reached
 * through occurrence nodes, which pair a path of instances with a node at its end. Interfaces of
 * components become ordinary constraints, which are later matched to them again by type and
 * geometry. Where loose components stood is kept in the Interface object by the steps done, so
 * that undo and redo find their places again.
 */
#include "ky/Assembly/Assembly.h"

#include "Vy-Qoj/NameUtil.h"
#include "WyKernel/Births.h"
#include "ky/Assembly/AssemblyFeature.h"
#include "ky/Assembly/AssemblySolver.h"
#include "ky/Assembly/CompInterface.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Assembly/PlacesAtRest.h"
#include "ky/Browser/BrowserOrder.h"
#include "ky/Component/ConfigurationTable.h"
#include "ky/Resources.h"
#include "tqu/TxnMgr.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <cmath>

TQU_META_IMPL(KYxAssembly, KYxComponent)

class KYxAssembly::Interface : public QOxAssembly, public TQuInterface
{
public:
    using Steps = std::vector<uint32_t>;

    explicit Interface(KYxAssembly& assembly)
        : TQuInterface(*assembly.GetSegment()->GetDatabase(), JAxGuidForQOxAssembly), m_assembly(&assembly)
    {
    }

    TQuRef<KYxAssembly> GetAssembly() const override { return m_assembly; }

    // Of the components that nothing led any more, by the steps that were done: undo and redo lead back there.
    std::map<Steps, std::map<uint32_t, Followed>> loose;
    // Both are sorted lists from GetDoneSteps. KeepPlacesOfLoose compares them with the present
    // ones to tell undo, redo and own steps apart.
    Steps steps, ownSteps; // all, and those of the assembly, when it followed others the last time

private:
    TQuRef<KYxAssembly> m_assembly;
};

KYxAssembly::KYxAssembly() = default;
KYxAssembly::~KYxAssembly() = default;

TQuRef<WoRxConfigurationTable> KYxAssembly::GetPositionalVariationTable() const
{
    return TQu::FindAttribute<WoRxConfigurationTable>(*this);
}

// The base is set up first, then the interface, which takes its database from the segment of the
// assembly and so needs one that already lives there.
TQuRef<KYxAssembly> KYxAssembly::Create(TQuDatabase& database)
{
    const auto assembly = TQuNew<KYxAssembly>(database.MainSegment());
    assembly->KYxComponent::Create();
    assembly->m_interface = std::make_unique<Interface>(*assembly);
    return assembly;
}

// The interface is made anew with each load, so its memory of loose components and steps begins
// empty.
void KYxAssembly::OnLoaded()
{
    KYxComponent::OnLoaded();
    m_interface = std::make_unique<Interface>(*this);
}

namespace {
// Skips entries whose node is gone, so callers get references they can follow. The order is that
// of the node ids.
template <class Node> std::vector<TQuRef<Node>> Existing(const std::map<uint32_t, TQuRef<Node>>& nodes)
{
    std::vector<TQuRef<Node>> existing;
    for (const auto& [id, node] : nodes)
        if (node)
            existing.push_back(node);
    return existing;
}
} // namespace

// --- Components ------------------------------------------------------------------------------------------------------

std::vector<TQuRef<KYxComponentInstance>> KYxAssembly::GetInstances() const
{
    return Existing(m_instances.Get());
}

// By exact name. When two have the same, the one that comes first in the map wins; the result is
// empty when there is none.
TQuRef<KYxComponentInstance> KYxAssembly::FindInstance(const std::wstring& name) const
{
    for (const auto& [id, instance] : m_instances)
        if (instance && instance->GetName() == name)
            return instance;
    return {};
}

// A name that is given is taken as it is, without a look at the other instances; a new one is made
// up when it is empty.
TQuRef<KYxComponentInstance> KYxAssembly::NewInstance(const std::wstring& name, const std::wstring& nameOfComponent)
{
    const auto instance = GetFragment()->New<KYxComponentInstance>();
    instance->Rename(name.empty() ? NewInstanceName(nameOfComponent) : name);
    m_instances.Set(instance->GetNodeId(), instance);
    return instance;
}

std::wstring KYxAssembly::NewInstanceName(const std::wstring& nameOfComponent)
{
    std::wstring name;
    // A user may already have given an instance the name that comes next, so it asks again until
    // one is free. This ends because NewName has to give another name each time.
    do
        name = NewName(nameOfComponent + L":");
    while (FindInstance(name));
    return name;
}

JAxResult KYxAssembly::Delete(const TQuRef<KYxComponentInstance>& instance)
{
    // The constraints go first, while their references can still be resolved. Only the front of a
    // path is an instance of this assembly; what follows it belongs to assemblies further in.
    // GetConstraints gives a copy, so erasing from m_constraints doesn't disturb the outer loop.
    for (const TQuRef<KYxAssyConstraint>& constraint : GetConstraints())
        for (const KYxWorkReference& reference : constraint->GetReferences())
            if (const auto node = TQuRefCast<KYxOccurrenceNode>(reference.node);
                constraint && node && node->m_path->GetInstanceIds().front() == instance->GetId())
                if (const JAxResult error = Delete(constraint); error.IsError())
                    return error;
    // Dependents and id are taken before the instance is deleted, as it can't be asked for them
    // afterwards.
    const std::vector<TQuRef<KYxNode>> dependents = KYxFragment::GetImmediateDependents(*instance);
    const uint32_t id = instance->GetId();
    TQuRefDeleteTarget(instance);
    m_instances.Erase(id);
    for (const TQuRef<KYxNode>& node : dependents)
        if (const auto seen = TQuRefCast<KYxOccurrenceNode>(node)) // what was made from it stays as it was at last
            seen->OnDependencyChanged();
        else if (const auto feature = TQuRefCast<KYxFeature>(node)) // a cut may have nothing left in its way
            MarkChanged(*feature);
    return {};
}

// Looks through assemblies at any depth, and counts an assembly as showing itself. With A holding
// B and B holding C, A shows C. An instance whose component isn't there shows nothing.
bool KYxAssembly::Shows(const KYxComponent& component) const
{
    if (&component == this)
        return true;
    for (const auto& [id, instance] : m_instances) {
        const TQuRef<KYxComponent> shown = instance ? instance->GetComponent() : nullptr;
        const auto assembly = TQuRefCast<KYxAssembly>(shown);
        if (shown.get() == &component || (assembly && assembly->Shows(component)))
            return true;
    }
    return false;
}

// As long as nobody has set an order, the nodes come back as they were given.
std::vector<TQuRef<KYxNode>> KYxAssembly::ArrangeForBrowser(std::vector<TQuRef<KYxNode>> nodes) const
{
    const auto arrangement = TQuRefCast<KYxBrowserArrangement>(m_arrangement.Get());
    return arrangement ? arrangement->Arrange(std::move(nodes)) : nodes;
}

void KYxAssembly::SetBrowserOrder(const std::vector<TQuRef<KYxNode>>& nodes)
{
    auto arrangement = TQuRefCast<KYxBrowserArrangement>(m_arrangement.Get());
    if (!arrangement) {
        arrangement = GetFragment()->New<KYxBrowserArrangement>();
        m_arrangement = arrangement;
    }
    arrangement->SetOrder(nodes);
}

// An empty path means that the node is of this assembly itself, and no occurrence is needed.
// Otherwise an occurrence that is already known is given back, so that references to the same
// thing share one node; a new one is made only when none fits.
TQuRef<KYxNode> KYxAssembly::GetOccurrenceNode(const KYxOccurrencePath& path, const TQuRef<KYxNode>& node,
                                               const _GeomId& entity)
{
    if (path.IsEmpty() || !node)
        return node;
    // The newest node of the component that had a part in the entity. With node 12 and makers 15
    // and 40, where the fragment has no node 40, it is 15.
    uint32_t newest = node->GetNodeId();
    for (const uint32_t maker : YIxNameUtil::GetMakers(entity))
        if (node->GetFragment()->GetNode(maker)) // what assemblies have cut has numbers of its own
            newest = std::max(newest, maker);
    // Path and node alone aren't enough: the births must agree too, or an occurrence made for
    // something else under the same numbers would be taken for this one.
    for (const auto& [id, known] : m_occurrenceNodes)
        if (const auto seen = TQuRefCast<KYxOccurrenceNode>(known);
            seen && seen->Shows(path, node) && seen->m_births.Get() == KYxOccurrenceNode::GetBirths(path, newest))
            return seen;
    const auto seen = GetFragment()->New<KYxOccurrenceNode>(path, node, newest);
    seen->Rename(path[0]->GetName() + L"/" + node->GetName());
    // This makes it a dependent of the first instance, which is how Delete finds it when that
    // instance goes.
    seen->SetDependencies({path[0]});
    m_occurrenceNodes.Set(seen->GetNodeId(), seen);
    return seen;
}

// --- Constraints -----------------------------------------------------------------------------------------------------

std::vector<TQuRef<KYxAssyConstraint>> KYxAssembly::GetConstraints() const
{
    return Existing(m_constraints.Get());
}

// Checks that the geometry can be measured and that something can move before it makes a value.
// Until AddConstraint is reached, m_constraints stays as it was, whatever fails.
JAxResult KYxAssembly::NewConstraint(KYxAssyConstraint::EType type, const KYxWorkReference& first,
                                     const KYxWorkReference& second, const std::wstring& value,
                                     TQuRef<KYxAssyConstraint>* created)
{
    const auto constraint = GetFragment()->New<KYxAssyConstraint>(type);
    constraint->SetName(NewName(type == KYxAssyConstraint::Angle ? L"Angle:" : L"Mate:"));
    constraint->m_references = std::vector{first, second};
    const std::optional<double> measured = constraint->Measure();
    if (!measured || !constraint->GetMoved())
        return JAxResult(MSG_KY_NO_ASSEMBLY_CONSTRAINT);

    const KYxUnitSystem& units = GetUnitManager()->System();
    TQuRef<KYxReal> real;
    // Without a value the dimension begins at 0 and then takes what was measured, so the
    // constraint holds the components where they already stand. With a text such as 5 mm, the
    // solver has to move them there.
    JAxResult error = GetFragment()->NewDimension(
        value.empty() ? L"0" : value, type == KYxAssyConstraint::Angle ? units.Angle() : units.Length(), real);
    if (error.IsOk() && value.empty())
        error = real->SetValue(*measured);
    if (error.IsError())
        return error;
    // Set before the solver runs, so the caller has the constraint even when AddConstraint returns
    // an error.
    if (created)
        *created = constraint;
    return AddConstraint(constraint, {{KYxAssyConstraintModifier::Measure, KYxAssyConstraintModifier::Nominal, real}});
}

JAxResult KYxAssembly::AddConstraint(const TQuRef<KYxAssyConstraint>& constraint,
                                     const std::vector<KYxAssyConstraintModifier>& modifiers)
{
    // The modifiers and the entry in the map have to be there before Update, which reads its
    // constraints from m_constraints.
    constraint->SetModifiers(modifiers);
    m_constraints.Set(constraint->GetNodeId(), constraint);
    return Update();
}

namespace {
// The constraint types stand one higher than those of the interfaces: interface type 0 gives
// constraint type 1. Both enumerations must keep the same order for this to hold.
KYxAssyConstraint::EType GetResultType(const KYxCompInterfaceConstraint& interface)
{
    return static_cast<KYxAssyConstraint::EType>(interface.GetConType() + 1);
}

// The geometry of the interface in the component that has it, and the way there.
KYxWorkReference Locate(const KYxAssembly::Matched& matched, KYxOccurrencePath& path)
{
    KYxWorkReference reference = matched.interface->GetGeometry()->GetReference();
    path = KYxOccurrencePath({matched.instance});
    // The interface may lie on something that its assembly only sees through an occurrence. The
    // inner path is then appended and the node replaced by the one at its end: for part P in
    // subassembly S the path becomes S, P.
    if (const auto inner = TQuRefCast<KYxOccurrenceNode>(reference.node)) { // of an assembly in this one
        for (const TQuRef<KYxComponentInstance>& each : inner->GetPath())
            path.Push(each);
        reference.node = inner->GetNode();
    }
    return reference;
}

// Compares path, node, entity and midpoint without asking for an occurrence node, so looking for a
// match adds nothing to the assembly.
bool IsGeometryOf(const KYxAssembly::Matched& matched, const KYxWorkReference& held)
{
    KYxOccurrencePath path;
    const KYxWorkReference reference = Locate(matched, path);
    const auto seen = TQuRefCast<KYxOccurrenceNode>(held.node);
    return reference.node && seen && seen->Shows(path, reference.node) && held.entity == reference.entity &&
           held.isMidpoint == reference.isMidpoint;
}

// One matching side is enough, since each of the two components has its own interface for the same
// constraint.
bool CameOf(const KYxAssyConstraint& constraint, const KYxAssembly::Matched& matched)
{
    return constraint.IsInterfaceResult() && constraint.GetType() == GetResultType(*matched.interface) &&
           std::ranges::any_of(constraint.GetReferences(),
                               [&](const KYxWorkReference& each) { return IsGeometryOf(matched, each); });
}

// What can have made the constraint.
std::vector<KYxCompInterfaceConstraint::Ref> GetInterfacesFor(const KYxAssyConstraint& constraint,
                                                              const TQuRef<KYxComponent>& component)
{
    std::vector<KYxCompInterfaceConstraint::Ref> found;
    if (!component || !constraint.IsInterfaceResult())
        return found;
    for (const KYxCompInterfaceConstraint::Ref& each : KYxCompInterfaceConstraint::GetAll(*component)) {
        // A composite is replaced by its members: they are added here, and the composite itself is
        // dropped below, together with what has another type.
        std::ranges::copy(each->GetMembers(), std::back_inserter(found));
        found.push_back(each);
    }
    std::erase_if(found, [&](const KYxCompInterfaceConstraint::Ref& each) {
        return each->IsComposite() || GetResultType(*each) != constraint.GetType();
    });
    return found;
}
} // namespace

// May add an occurrence node to the assembly, unlike the comparisons above.
KYxWorkReference KYxAssembly::GetReference(const Matched& matched)
{
    KYxOccurrencePath path;
    KYxWorkReference reference = Locate(matched, path);
    reference.node = GetOccurrenceNode(path, reference.node, reference.entity);
    return reference;
}

std::vector<TQuRef<KYxAssyConstraint>> KYxAssembly::GetInterfaceResults(const Matched& matched) const
{
    std::vector<TQuRef<KYxAssyConstraint>> results = GetConstraints();
    std::erase_if(results, [&](const TQuRef<KYxAssyConstraint>& each) { return !CameOf(*each, matched); });
    return results;
}

// To be taken while the instance still shows the old component; HoldByInterfaces then compares it
// with the new one. A side can appear several times, once for each interface with that geometry.
std::vector<KYxAssembly::HeldInterface>
KYxAssembly::GetHeldInterfaces(const TQuRef<KYxComponentInstance>& instance) const
{
    std::vector<HeldInterface> held;
    for (const TQuRef<KYxAssyConstraint>& constraint : GetConstraints())
        for (const auto& interface : GetInterfacesFor(*constraint, instance->GetComponent()))
            for (size_t side = 0; side < constraint->GetReferences().size(); ++side)
                if (const KYxWorkReference& reference = constraint->GetReferences()[side];
                    IsGeometryOf({instance, interface}, reference))
                    held.push_back({constraint, side, interface->GetName(), interface->GetNodeId(),
                                    KYxBirths::Get(*interface->GetFragment(), interface->GetNodeId()),
                                    KYxAssyGeometry::Find(reference)});
    return held;
}

void KYxAssembly::HoldByInterfaces(const TQuRef<KYxComponentInstance>& instance, const std::vector<HeldInterface>& held)
{
    // The two lists run in parallel: an entry in one is the old place of the geometry at the same
    // index in the other.
    std::vector<KYxAssyGeometry> before, now;
    std::set<std::pair<uint32_t, size_t>> done; // where several of its interfaces have the same geometry, one holds it
    for (const auto& [constraint, side, name, id, birth, geometry] : held) {
        const auto interfaces = GetInterfacesFor(*constraint, instance->GetComponent());
        // Found again by name, because another component, or another state of the same one, has
        // other node ids.
        const auto found = std::ranges::find(interfaces, name, &KYxCompInterfaceConstraint::GetName);
        if (found == interfaces.end() || done.contains({constraint->GetNodeId(), side}))
            continue;
        // The id alone doesn't prove that it is the same interface, so its birth must agree too.
        // When it does and the geometry can still be found, the constraint already refers to the
        // right thing and is left alone.
        const bool isSame = (*found)->GetNodeId() == id && KYxBirths::Has(*(*found)->GetFragment(), id, birth);
        if (isSame && KYxAssyGeometry::Find(constraint->GetReferences()[side]))
            continue;
        constraint->TakeInterface(side, GetReference({instance, *found}), **found);
        const auto taken = KYxAssyGeometry::Find(constraint->GetReferences()[side]);
        if (taken)
            done.emplace(constraint->GetNodeId(), side);
        // Only geometry of the same kind can tell how to move: a plane that has become an axis
        // still holds the constraint but gives no pair.
        if (geometry && taken && geometry->kind == taken->kind) {
            before.push_back(*geometry);
            now.push_back(*taken);
        }
    }
    // What the order of the constraints lets stay is not moved. Anything else is brought near its
    // old place by the new geometry, so that the solver begins close to where it stood.
    if (!kyx::ComponentOrder(GetConstraints(), false).Stays(instance))
        instance->SetPosition(
            KYxAssyGeometry::FindMove({instance->GetOwnBounds(), instance->GetPosition()}, now, before) *
            instance->GetPosition());
}

// The second interface sets the rule: type, limits, nominal value and point are taken from it. The
// first adds its geometry and its flip, and has a say in the second solution of a tangent.
JAxResult KYxAssembly::NewInterfaceResult(const Matched& first, const Matched& second)
{
    using Constraint = KYxAssyConstraint;
    using Modifier = KYxAssyConstraintModifier;
    const KYxCompInterfaceConstraint& rule = *second.interface;
    const KYxInterfaceUtil::EConstraintType type = rule.GetConType();
    if (!KYxInterfaceUtil::Holds(type))
        return JAxResult(MSG_KY_MOTION_HOLDS_NOTHING, {rule.GetName(), KYxInterfaceUtil::GetTypeName(type)});
    if (const JAxResult error = rule.CheckLimits(); error.IsError())
        return error;

    // What is in a bore touches it from inside, whichever of the two says so.
    const bool isSecondSolution =
        rule.IsSecondSolution() && (type != KYxInterfaceUtil::Tangent || first.interface->IsSecondSolution());
    const std::vector references{GetReference(first), GetReference(second)};
    // A limit counts when it is there, even when its value is 0.
    uint32_t flags = Constraint::IsOfInterfaces;
    for (const auto& [isOn, flag] : {std::pair(bool(rule.GetMinimum()), Constraint::HasMinimum),
                                     std::pair(bool(rule.GetMaximum()), Constraint::HasMaximum),
                                     std::pair(rule.UsesNominal(), Constraint::RestsAtNominal),
                                     std::pair(first.interface->IsFlipped(), Constraint::IsFirstFlipped),
                                     std::pair(rule.IsFlipped(), Constraint::IsSecondFlipped),
                                     std::pair(isSecondSolution, Constraint::IsSecondSolution)})
        if (isOn)
            flags |= flag;
    const auto constraint = GetFragment()->New<Constraint>(GetResultType(rule), std::vector<Modifier>(), flags);
    constraint->SetName(NewName(KYxInterfaceUtil::GetTypeName(type) + L":"));
    constraint->m_references = references;
    constraint->m_point = rule.GetPoint();
    // References and point are set by now, so a failure here means that the two geometries don't
    // fit this type.
    if (!constraint->Measure())
        return JAxResult(MSG_KY_CANT_TOUCH, {first.interface->GetName(), rule.GetName()});

    // Parameters of the component mean nothing here: what counts is what they come to.
    std::vector<Modifier> modifiers;
    // Each value that is there gets a dimension of its own in this fragment. A nominal value of 5
    // and a maximum of 8 give two modifiers; the missing minimum gives none.
    for (const auto& [subType, value] :
         {std::pair(Modifier::Nominal, rule.GetNominal()), std::pair(Modifier::Minimum, rule.GetMinimum()),
          std::pair(Modifier::Maximum, rule.GetMaximum())}) {
        if (!value)
            continue;
        TQuRef<KYxReal> real;
        JAxResult error =
            GetFragment()->NewDimension(L"0", KYxInterfaceUtil::GetUnit(type, GetUnitManager()->System()), real);
        if (error.IsOk())
            error = real->SetValue(value->GetValue());
        if (error.IsError())
            return error;
        modifiers.emplace_back(Modifier::Measure, subType, real);
    }
    return AddConstraint(constraint, modifiers);
}

// The modifiers are copied first because they go with the constraint. Their values are looked at
// after it is deleted, when it no longer counts as a dependent, and one that something else still
// uses stays.
JAxResult KYxAssembly::Delete(const TQuRef<KYxAssyConstraint>& constraint)
{
    const std::vector<KYxAssyConstraintModifier> modifiers = constraint->m_modifiers;
    m_constraints.Erase(constraint->GetNodeId());
    TQuRefDeleteTarget(constraint);
    for (const KYxAssyConstraintModifier& each : modifiers)
        if (const TQuRef<KYxReal>& value = each.GetReal(); value && KYxFragment::GetImmediateDependents(*value).empty())
            TQuRefDeleteTarget(value);
    return {};
}

JAxResult KYxAssembly::Update()
{
    return MoveComponents(false);
}

// In whichever order they were redone.
static std::vector<uint32_t> GetDoneSteps(const TQuDatabase* database = nullptr)
{
    std::vector<uint32_t> steps;
    for (const TQuTxn* each : TQuTxnMgr::GetDoneTxns(database))
        steps.push_back(each->GetId());
    // Sorted, because std::ranges::includes needs it, and because the list is a key under which
    // the same steps must be found again.
    std::ranges::sort(steps);
    return steps;
}

// Notes each position before anything is moved and again afterwards, so that the next call knows
// what this one did. On an error m_followed keeps what the last successful call left.
JAxResult KYxAssembly::Follow()
{
    std::map<uint32_t, Followed> followed;
    for (const TQuRef<KYxComponentInstance>& instance : GetInstances())
        followed[instance->GetId()].from = instance->GetPosition();
    KeepPlacesOfLoose();
    const JAxResult result = MoveComponents(true);
    if (result.IsError())
        return result;
    auto& memory = static_cast<Interface&>(*m_interface);
    // KeepPlacesOfLoose has entered the loose components here without places; now that the solver
    // is done, they get them. An entry without loose components is dropped.
    std::map<uint32_t, Followed>& loose = memory.loose[memory.steps];
    for (const TQuRef<KYxComponentInstance>& instance : GetInstances()) {
        Followed& each = followed[instance->GetId()];
        each.to = instance->GetPosition();
        if (const auto known = loose.find(instance->GetId()); known != loose.end())
            known->second = each;
    }
    if (loose.empty())
        memory.loose.erase(memory.steps);
    m_followed = std::move(followed);
    return result;
}

// Moves the components in the same way but remembers nothing, so the next Follow still goes by the
// last real step.
JAxResult KYxAssembly::FollowPreview()
{
    return MoveComponents(true);
}

// All others are led from where the last step has left them. What has lost that which led it stays where it stands, and
// so does what it holds.
void KYxAssembly::KeepPlacesOfLoose()
{
    const std::vector<TQuRef<KYxAssyConstraint>> constraints = GetConstraints();
    std::set<uint32_t> loose;
    // Repeats until a pass adds nothing, as the constraints come in no useful order. If C is held
    // by B, and B has lost A, the first pass may find B, the second C, and the third ends it. The
    // set only grows, so it does end.
    for (size_t before = SIZE_MAX; before != loose.size();) {
        before = loose.size();
        for (const TQuRef<KYxAssyConstraint>& each : constraints) {
            const TQuRef<KYxComponentInstance> moved = each->GetMoved(), holder = each->GetHolder();
            const bool isLost = each->HasLostGeometry() || each->IsWaiting();
            // A grounded component can't be the loose one; then its partner is, provided that the
            // constraint itself is lost.
            if (moved && !moved->IsGrounded() && (isLost || (holder && loose.contains(holder->GetId()))))
                loose.insert(moved->GetId());
            else if (holder && isLost)
                loose.insert(holder->GetId());
        }
    }
    auto& memory = static_cast<Interface&>(*m_interface);
    const Interface::Steps steps = GetDoneSteps(), ownSteps = GetDoneSteps(GetSegment()->GetDatabase());
    // True when a step of last time is no longer done: after 1, 2, 3 the steps 1, 2 mean undo,
    // while 1, 2, 3, 4 don't.
    const bool isBack = !std::ranges::includes(steps, std::exchange(memory.steps, steps));
    // An own step since then has them where they stood.
    const bool hasOwnStep = std::exchange(memory.ownSteps, ownSteps) != ownSteps;
    std::map<uint32_t, Followed>& places = memory.loose[steps];
    // Takes out what was remembered for exactly these steps and leaves the entry empty, to be
    // filled with what is loose now.
    const std::map<uint32_t, Followed> then = std::exchange(places, {});
    for (const TQuRef<KYxComponentInstance>& each : GetInstances()) {
        if (!loose.contains(each->GetId()))
            continue;
        const bool isKnown = isBack || hasOwnStep || then.contains(each->GetId());
        const std::map<uint32_t, Followed>& all = isKnown ? then : m_followed;
        // Moves only what stands precisely where the remembered move began. A component that
        // something else has placed since then keeps its position.
        if (const auto known = all.find(each->GetId()); known != all.end() && known->second.from == each->GetPosition())
            each->SetPosition(known->second.to);
        // Enters the id with empty places, by which Follow knows whose it has to fill in.
        places[each->GetId()];
    }
}

namespace {
// Of all that they hold, or that holds something for them.
KYxPlacesAtRest::Places GetPlaces(const std::vector<TQuRef<KYxAssyConstraint>>& constraints)
{
    KYxPlacesAtRest::Places places;
    for (const TQuRef<KYxAssyConstraint>& constraint : constraints)
        for (const TQuRef<KYxComponentInstance>& instance : {constraint->GetMoved(), constraint->GetHolder()})
            if (instance)
                places[instance->GetNodeId()] = instance->GetPosition();
    return places;
}

// It would rest at the limit, and read otherwise.
bool HasValueBeyondLimits(const KYxAssyConstraint& constraint)
{
    // The value differs from where the rule lets it rest: a value of 12 with a rest at 10 is
    // beyond, while rounding errors are not.
    constexpr double kTolerance = 1e-9;
    const TQuRef<KYxReal> value = constraint.GetValue();
    return value && constraint.GoesToValue() && std::abs(value->GetValue() - constraint.GetRule().least) > kTolerance;
}

// To places where everything once rested. False when not all is kept there.
bool PutBack(const std::vector<TQuRef<KYxComponentInstance>>& instances, const KYxPlacesAtRest::Places& rest,
             const std::vector<TQuRef<KYxAssyConstraint>>& constraints)
{
    // The positions stay set even when the check below fails; the solver then starts from them.
    for (const TQuRef<KYxComponentInstance>& instance : instances)
        if (const auto place = rest.find(instance->GetId()); place != rest.end() && !instance->IsGrounded())
            instance->SetPosition(place->second);
    return std::ranges::all_of(constraints, [](const TQuRef<KYxAssyConstraint>& each) {
        return each->IsSuppressed() ||
               each->IsKept(each->HasNewValue() || !each->IsConstrFlagOn(KYxAssyConstraint::RestsAtNominal));
    });
}

// It names the value at which something should now rest, and can't.
JAxResult MakeRefusal(const std::vector<TQuRef<KYxAssyConstraint>>& constraints)
{
    for (const TQuRef<KYxAssyConstraint>& each : constraints)
        if (each->IsConstrFlagOn(KYxAssyConstraint::HasMinimum | KYxAssyConstraint::HasMaximum) &&
            each->HasNewValue() && !each->IsSuppressed() && !each->IsKept(true))
            return JAxResult(MSG_KY_HELD_ELSEWHERE, {each->GetName()});
    return JAxResult(MSG_KY_UNSOLVED_ASSEMBLY);
}
} // namespace

// When the values can't all be kept, the solver runs once more and may lose constraints. Its
// result is dropped, so m_lost and the kept values stay as they were, and no features are updated.
void KYxAssembly::FollowValues()
{
    if (PlaceComponents(false).IsError())
        kyx::AssemblySolver::MoveComponents(GetConstraints(), true, false, {});
}

JAxResult KYxAssembly::MoveComponents(bool mayLose)
{
    const JAxResult result = PlaceComponents(mayLose);
    return result.IsError() ? result : KYxComponent::Update();
}

// Places the components without updating features. With mayLose false, it refuses when a
// constraint would be lost that wasn't lost before.
JAxResult KYxAssembly::PlaceComponents(bool mayLose)
{
    const std::vector<TQuRef<KYxAssyConstraint>> constraints = GetConstraints();
    for (const TQuRef<KYxAssyConstraint>& constraint : constraints)
        if (!mayLose && constraint->IsBehind() && HasValueBeyondLimits(*constraint))
            return JAxResult(MSG_KY_BEYOND_LIMITS, {constraint->GetName()});
    // Has to come before PutBack and the solver, while the components still stand on their old
    // sides.
    for (const TQuRef<KYxAssyConstraint>& constraint : constraints)
        constraint->NoteSide();
    KYxPlacesAtRest::Values before, now;
    for (const TQuRef<KYxAssyConstraint>& constraint : constraints) {
        before[constraint->GetNodeId()] = constraint->m_keptValues;
        now[constraint->GetNodeId()] = constraint->GetValues();
    }
    // A constraint without kept values has not been kept yet, and so counts as new.
    const bool hasNew = std::ranges::any_of(before, [](const auto& each) { return each.second.empty(); });
    const auto holdsNothing = [](const TQuRef<KYxAssyConstraint>& each) {
        return each->IsWaiting() || each->HasLostGeometry();
    };
    // Earlier places are looked up only when nothing but values has changed. A new, waiting or
    // lost constraint makes them meaningless; rest then stays empty.
    const bool followsValues = !mayLose && !hasNew && before != now && std::ranges::none_of(constraints, holdsNothing);
    KYxPlacesAtRest::Places rest;
    if (followsValues)
        rest = GetPlaces(constraints);
    // With the values as they were: also what is free, and what others hold elsewhere.
    const bool areBack = followsValues && KYxPlacesAtRest::Find(*GetSegment()->GetDatabase(), before, now, rest) &&
                         PutBack(GetInstances(), rest, constraints);
    kyx::AssemblySolver::Constraints lost;
    if (!areBack)
        lost = kyx::AssemblySolver::MoveComponents(constraints, mayLose || !m_lost->empty(), hasNew, rest);
    // With 7 already in m_lost, losing 7 passes, but losing 7 and 9 is refused. On refusal m_lost
    // and the kept values are still those from before.
    if (!mayLose &&
        !std::ranges::all_of(lost, [this](const auto& each) { return m_lost->contains(each->GetNodeId()); }))
        return MakeRefusal(constraints);
    std::set<uint32_t> ids;
    for (const TQuRef<KYxAssyConstraint>& constraint : lost)
        ids.insert(constraint->GetNodeId());
    m_lost = ids;
    // A lost constraint isn't noted, so it keeps the values from when it was last kept.
    for (const TQuRef<KYxAssyConstraint>& constraint : constraints)
        if (!ids.contains(constraint->GetNodeId()))
            constraint->NoteKept();
    // Remembers these places under the new values, so that going back to them later can restore
    // the whole arrangement.
    if (followsValues)
        KYxPlacesAtRest::NoteFound(*GetSegment()->GetDatabase(), now, GetPlaces(constraints));
    return {};
}

bool KYxAssembly::HasGivenUp(const KYxAssyConstraint& constraint) const
{
    return m_lost->contains(constraint.GetNodeId());
}

JAxResult KYxAssembly::CheckConstraints() const
{
    std::wstring names;
    for (const TQuRef<KYxAssyConstraint>& constraint : GetConstraints())
        if (HasGivenUp(*constraint))
            names += (names.empty() ? L"" : L", ") + constraint->GetName();
    return names.empty() ? JAxResult() : JAxResult(MSG_KY_UNKEPT_CONSTRAINTS, {names});
}

bool KYxAssembly::HasChangedConstraints() const
{
    return std::ranges::any_of(GetConstraints(),
                               [](const TQuRef<KYxAssyConstraint>& each) { return each->IsBehind(); });
}

// Goes through the features in their history, up to the given one, and keeps the last cut. If this
// assembly cuts nothing, the next one along the path is asked, with all of its features: for S, P
// it is S, with the path P. Empty when nobody cuts the body.
VYxBODY KYxAssembly::GetCutBody(const KYxOccurrencePath& path, const KYxBody& body, const KYxFeature* before) const
{
    VYxBODY last;
    for (const TQuRef<KYxFeature>& each : GetAllFeatures()) {
        if (before && each->GetChronoId() >= before->GetChronoId())
            break;
        const auto feature = TQuRefCast<KYxAssemblyFeature>(each);
        if (const VYxBODY cut = feature ? feature->GetCutBody(path, body) : VYxBODY())
            last = cut;
    }
    const auto below = last || path.GetCount() < 2 ? nullptr : TQuRefCast<KYxAssembly>(path[0]->GetComponent());
    return below ? below->GetCutBody(KYxOccurrencePath({path.begin() + 1, path.end()}), body) : last;
}

// The feature must be in the history. With F, A, B, C, where C is needed and can't do without A,
// the order becomes A, C, F, B.
void KYxAssembly::BringBefore(const TQuRef<KYxFeature>& feature, std::set<TQuRef<KYxFeature>> needed)
{
    std::vector<TQuRef<KYxFeature>> order = GetAllFeatures();
    const auto place = std::ranges::find(order, feature);
    // Going backwards finds whole chains in one pass, because a feature stands after what it
    // needs.
    for (auto each = std::prev(order.end()); each != place; --each)
        if (std::ranges::any_of(needed, [&](const auto& other) { return other->IsLostWithout({*each}); }))
            needed.insert(*each);
    const auto isNeeded = [&](const TQuRef<KYxFeature>& each) { return needed.contains(each); };
    if (std::none_of(place, order.end(), isNeeded))
        return;
    // Stable, so that the needed features keep their order among themselves, and so do the others.
    std::stable_partition(place, order.end(), isNeeded);
    SetHistory(order);
    // The iterator still marks the same position, where the first of the needed features now
    // stands. From there on each has to adapt to its new place in the history.
    for (const TQuRef<KYxFeature>& each : order)
        if (each->GetChronoId() >= (*place)->GetChronoId())
            each->FollowHistory();
}

bool KYxAssembly::IsUpToDate() const
{
    return KYxComponent::IsUpToDate() && !HasChangedConstraints();
}

// Tells each instance that shows the changed component, directly or through assemblies further in.
// A database without a component changes nothing.
void KYxAssembly::ComponentChanged(const TQuDatabase& database)
{
    const TQuRef<KYxComponent> changed = KYxComponent::Of(database);
    for (const TQuRef<KYxComponentInstance>& instance : GetInstances()) {
        const auto assembly = TQuRefCast<KYxAssembly>(instance->GetComponent());
        if (changed && (instance->GetComponent() == changed || (assembly && assembly->Shows(*changed))))
            instance->ComponentChanged();
    }
}

BBox KYxAssembly::GetBoundingBox() const
{
    BBox box;
    for (const TQuRef<KYxComponentInstance>& instance : GetInstances())
        box.Extend(instance->GetBounds());
    return box;
}
