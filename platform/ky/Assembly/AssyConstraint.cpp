/*
 * Turns the stored references, flags and modifiers of a constraint into two pieces of geometry in
 * the assembly and a rule between them, and judges by these whether the components are where they
 * belong. GetGeometry and GetRule feed the measuring, the checks and the notes. The kept values
 * are a snapshot of the values that the components were last placed for; comparing it with
 * GetValues tells what has changed since. NoteSide has to run before a new value moves the
 * components, and NoteKept after it, as that one renews the snapshot.
 */
#include "ky/Assembly/AssyConstraint.h"

#include "ky/Assembly/CompInterface.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(KYxAssyConstraint, KYxNode)

KYxAssyConstraint::KYxAssyConstraint(EType type, const std::vector<KYxAssyConstraintModifier>& modifiers,
                                     uint32_t flags)
{
    m_type = type;
    m_modifiers = modifiers;
    m_flags = flags;
}

std::vector<KYxAssyConstraintModifier>
KYxAssyConstraint::GetModifiers(KYxAssyConstraintModifier::ESpecificType type,
                                KYxAssyConstraintModifier::ESubType subType) const
{
    std::vector<KYxAssyConstraintModifier> found = m_modifiers.Get();
    std::erase_if(found, [&](const KYxAssyConstraintModifier& each) {
        return each.GetSpecificType() != type || each.GetSubType() != subType;
    });
    return found;
}

TQuRef<KYxReal> KYxAssyConstraint::GetValue() const
{
    const auto values = GetModifiers(KYxAssyConstraintModifier::Measure, KYxAssyConstraintModifier::Nominal);
    return values.empty() ? nullptr : values.front().GetReal();
}

namespace {
// Takes the outermost component on the path, as this is the one that the assembly can move. A node
// that is no occurrence gives an empty path, and so null.
TQuRef<KYxComponentInstance> FindInstance(const KYxWorkReference& reference)
{
    const auto node = TQuRefCast<KYxOccurrenceNode>(reference.node);
    const KYxOccurrencePath path = node ? node->GetPath() : KYxOccurrencePath();
    return path.IsEmpty() ? nullptr : path[0];
}
} // namespace

TQuRef<KYxComponentInstance> KYxAssyConstraint::GetMoved() const
{
    return m_references->empty() ? nullptr : FindInstance(m_references->back());
}

TQuRef<KYxComponentInstance> KYxAssyConstraint::GetHolder() const
{
    return m_references->empty() ? nullptr : FindInstance(m_references->front());
}

// The identity stands for geometry of the assembly itself, which has no holder, so callers needn't
// tell the two cases apart.
PkGeMatrix3d KYxAssyConstraint::GetPlaceOfFirst() const
{
    const TQuRef<KYxComponentInstance> holder = GetHolder();
    return holder ? holder->GetPosition() : PkGeMatrix3d::kIdentity;
}

// Callers may use the two results only after true: on false the first one may already be filled
// in.
bool KYxAssyConstraint::GetGeometry(KYxAssyGeometry& first, KYxAssyGeometry& second) const
{
    if (m_references->size() != 2)
        return false;
    const auto find = [this](const KYxWorkReference& reference, EConstrFlag flipped, KYxAssyGeometry& geometry) {
        const std::optional<KYxAssyGeometry> found = KYxAssyGeometry::Find(reference);
        if (!found)
            return false;
        geometry = *found;
        if (IsConstrFlagOn(flipped))
            geometry.direction.negate();
        return true;
    };
    if (!find(m_references->front(), IsFirstFlipped, first) || !find(m_references->back(), IsSecondFlipped, second))
        return false;
    // The turn is stored relative to the first component, so that it goes along when that one
    // moves. A null one stays null here, which means that it isn't known yet.
    first.turn = GetPlaceOfFirst() * m_turn.Get();
    return KYxAssyRule::CanHold(GetRule().kind, first, second);
}

// Limits give the component its freedom: it only moves when it is beyond them, and to a value that has changed.
KYxAssyRule KYxAssyConstraint::GetRule(bool restsAtNominal) const
{
    const auto type = static_cast<KYxInterfaceUtil::EConstraintType>(m_type - 1); // whose codes begin at 0
    KYxAssyRule rule = KYxAssyRule::OfInterfaces(type, IsConstrFlagOn(IsSecondSolution));
    if (m_type == Mate && !IsInterfaceResult())
        rule.facing = KYxAssyRule::Facing::Either;

    const auto find = [this](KYxAssyConstraintModifier::ESubType subType) {
        const auto found = GetModifiers(KYxAssyConstraintModifier::Measure, subType);
        return found.empty() ? nullptr : found.front().GetReal();
    };
    // A limit counts only when its flag is on and its modifier has a parameter. Otherwise the
    // bound that the rule came with stays.
    if (const auto minimum = IsConstrFlagOn(HasMinimum) ? find(KYxAssyConstraintModifier::Minimum) : nullptr)
        rule.least = minimum->GetValue();
    if (const auto maximum = IsConstrFlagOn(HasMaximum) ? find(KYxAssyConstraintModifier::Maximum) : nullptr)
        rule.most = maximum->GetValue();
    // With a limit the value is left open, unless the caller lets it rest and it has a reason to
    // go to its value: the flag for it, or a changed value.
    const bool isFree = IsConstrFlagOn(HasMinimum | HasMaximum) && !(restsAtNominal && GoesToValue());
    // Equal bounds pin the rule to one value, drawn into the limits first: with limits of 5 and 10
    // a nominal 12 gives 10. If the limits are crossed, the minimum wins.
    if (const TQuRef<KYxReal> value = GetValue(); value && !isFree)
        rule.least = rule.most = std::max(rule.least, std::min(rule.most, value->GetValue()));
    return rule;
}

bool KYxAssyConstraint::GetConstraintFlag(uint32_t number) const
{
    constexpr uint32_t kOutside = 0, kDirectedOrOpposed = 2;
    switch (m_type) {
    case Angle:
        return number == kDirectedOrOpposed && IsInterfaceResult();
    case Tangent:
        return number == kOutside && IsConstrFlagOn(IsSecondSolution);
    case Insert:
        return number == kDirectedOrOpposed && IsConstrFlagOn(IsSecondSolution);
    default:
        return false;
    }
}

// The dependencies are built anew from the modifiers and the references together, so whoever
// changes the references has to come through here as well.
void KYxAssyConstraint::SetModifiers(const std::vector<KYxAssyConstraintModifier>& modifiers)
{
    m_modifiers = modifiers;
    std::vector<TQuRef<KYxNode>> dependencies;
    for (const KYxAssyConstraintModifier& each : modifiers)
        dependencies.push_back(each.GetReal());
    for (const KYxWorkReference& reference : m_references.Get())
        dependencies.push_back(reference.node);
    SetDependencies(dependencies);
}

// Side 0 is the first piece of geometry and 1 the second. The reference for that side must exist
// already, as it is replaced and not added.
void KYxAssyConstraint::TakeInterface(size_t side, const KYxWorkReference& geometry,
                                      const KYxCompInterfaceConstraint& interface)
{
    std::vector<KYxWorkReference> references = m_references;
    references[side] = geometry;
    m_references = references;
    const auto setFlag = [this](uint32_t flag, bool isOn) { m_flags = isOn ? m_flags | flag : m_flags & ~flag; };
    setFlag(side ? IsSecondFlipped : IsFirstFlipped, interface.IsFlipped());
    if (side)
        m_point = interface.GetPoint();
    if (side && m_type == Insert) // it says how its own edge fits
        setFlag(IsSecondSolution, interface.IsSecondSolution());
    // This has to come last, since it reads the references that were just replaced.
    SetModifiers(m_modifiers); // which also says on what it depends
}

// The point is stored in the coordinates of the moved component, so the foot follows wherever that
// one is put.
bool KYxAssyConstraint::GetPin(PkGePoint3d& foot, PkGeVector3d& side) const
{
    const TQuRef<KYxComponentInstance> moved = GetMoved();
    KYxAssyGeometry first, second;
    if (!moved || !GetGeometry(first, second))
        return false;
    foot = moved->GetPosition() * m_point.Get();
    side = KYxAssyGeometry::GetSide(m_references->back(), foot) * (IsConstrFlagOn(IsSecondFlipped) ? -1 : 1);
    return true;
}

// The first entry tells whether it is suppressed, the others follow in the order of the modifiers:
// an active one with 10 and 12 gives {0, 10, 12}. HasChangedValue relies on this order.
std::vector<double> KYxAssyConstraint::GetValues() const
{
    std::vector<double> values{m_isSuppressed ? 1.0 : 0.0};
    for (const KYxAssyConstraintModifier& each : m_modifiers.Get())
        values.push_back(each.GetReal() ? each.GetReal()->GetValue() : 0);
    return values;
}

bool KYxAssyConstraint::IsBehind() const
{
    return !m_isSuppressed && !m_keptValues->empty() && !(m_keptValues == GetValues());
}

// The index is one beyond that of the modifier because the suppression comes first in the kept
// values. A constraint that has kept nothing yet is too short for it and so has no changed value.
bool KYxAssyConstraint::HasChangedValue() const
{
    const TQuRef<KYxReal> value = GetValue();
    const auto place = std::ranges::find(m_modifiers.Get(), value, &KYxAssyConstraintModifier::GetReal);
    const size_t i = 1 + (place - m_modifiers->begin());
    return value && i < m_keptValues->size() && m_keptValues.Get()[i] != value->GetValue();
}

// One that only follows other parameters doesn't count: nobody has asked for it.
bool KYxAssyConstraint::HasNewValue() const
{
    return HasChangedValue() && !GetValue()->GetEquationObject();
}

bool KYxAssyConstraint::GoesToValue() const
{
    return IsConstrFlagOn(RestsAtNominal) || HasChangedValue();
}

// Records that the components have been placed for the present values, and for an angle also the
// axis about which it counts.
void KYxAssyConstraint::NoteKept()
{
    const std::vector<double> values = GetValues();
    // It must be asked for before the kept values are renewed: afterwards the value no longer
    // counts as changed, and a rule with limits would be open again.
    const KYxAssyRule rule = GetRule(); // with the value to which it went
    // While it waits for geometry the old values stay, so that the change still shows once the
    // geometry is there. Only a first note is taken regardless.
    if (!(m_keptValues == values) && (m_keptValues->empty() || !IsWaiting()))
        m_keptValues = values;
    KYxAssyGeometry first, second;
    if (m_type != Angle || m_isSuppressed || !GetGeometry(first, second))
        return;
    // An angle that doesn't hold about its stored axis, though it was just placed, has opened to
    // the other side. Its axis is dropped and found anew from where the components are now.
    const bool hasChangedSides = !first.turn.isZeroLength() && !IsKept();
    if (hasChangedSides)
        first.turn = {};
    if (first.turn.isZeroLength())
        m_turn = GetPlaceOfFirst().inverse() * rule.FindTurn(first, second);
}

void KYxAssyConstraint::NoteSide()
{
    KYxAssyGeometry first, second;
    // With unchanged values there is nothing to prepare. A new constraint passes, since its kept
    // values are empty and GetValues has at least one entry.
    if (m_isSuppressed || m_keptValues == GetValues() || !GetGeometry(first, second))
        return;
    // What has lain flat opens to the other side with a minus.
    if (m_type == Angle) {
        constexpr double kAside = 0.1; // so that no usual hinge lies across it
        // Two parallel directions span no plane and so give no axis, but the sign of the new angle
        // needs one. It is made up square to the first direction: with that along Z and aside
        // along X it is (0.1, 1, 0) before it is normalized.
        const PkGeVector3d aside = first.direction.perpVector();
        if (first.turn.isZeroLength() && HasChangedValue() && first.direction.isParallelTo(second.direction))
            m_turn = GetPlaceOfFirst().inverse() * (first.direction.crossProduct(aside) + aside * kAside).normal();
        return;
    }
    // A null side tells nothing, so the one noted earlier stays.
    if (const PkGeVector3d side = GetRule().FindSide(first, second); !side.isZeroLength())
        m_turn = GetPlaceOfFirst().inverse() * side;
}

std::optional<double> KYxAssyConstraint::Measure() const
{
    KYxAssyGeometry first, second;
    return GetGeometry(first, second) ? std::optional(GetRule().Measure(first, second)) : std::nullopt;
}

// Looks for the place that the rule gives the second piece from where it is, and compares. Unless
// asked to rest at the nominal value, anything between the limits counts as kept.
bool KYxAssyConstraint::IsKept(bool restsAtNominal) const
{
    KYxAssyGeometry first, second;
    return !GetGeometry(first, second) || GetRule(restsAtNominal).FindPlace(first, second).IsAt(second);
}

// Geometry that is there but no longer fits the type counts as lost too, because GetGeometry
// refuses both.
bool KYxAssyConstraint::HasLostGeometry() const
{
    KYxAssyGeometry first, second;
    return !m_isSuppressed && !GetGeometry(first, second) && !IsWaiting();
}

bool KYxAssyConstraint::IsWaiting() const
{
    return !m_isSuppressed && std::ranges::any_of(m_references.Get(), [](const KYxWorkReference& reference) {
        const auto node = TQuRefCast<KYxOccurrenceNode>(reference.node);
        return (node && node->IsWaiting()) || reference.IsWaiting();
    });
}
