/*
 * Turns picked references and six values into a placement, for showing where the coordinate system
 * would lie, and into a definition, for storing it. Init comes first, as it supplies the units and
 * the fragment with which texts are written and evaluated. Read goes the other way and fills the
 * state from an existing system, then remembers the resulting definition, against which HasChanged
 * compares. References and values are matched by index throughout, so the enumerations and the
 * arrays must keep the same order.
 */
#include "QvSrv/WorkFeature/UCSRequestData.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Sketch/Geometry2.h"

using Placement = KYxUCSOffsetPlacement;

// A node takes precedence over an entity, and the entity is looked at only when there is no node.
std::optional<PkGePoint3d> QVxCGUCSReference::GetPoint() const
{
    if (const auto point = TQuRefCast<KYxPoint3>(node))
        return point->GetPoint();
    if (const auto sketched = TQuRefCast<KYxPoint2>(node))
        return Placement::GetPoint(*sketched->GetGeometry());
    // Any other kind of node has no point to offer.
    if (node)
        return std::nullopt;
    if (vyx::is_VERTEX(entity))
        return vyx::get_position(VYxVERTEX(entity));
    if (!vyx::is_EDGE(entity))
        return std::nullopt;
    const VYxEDGE edge(entity);
    const vyx::CurveEquation curve = vyx::get_curve_equation(edge);
    // A quarter of a circle around (0, 0) with radius 1 gives (0, 0) and not a point on the arc; a
    // straight edge from 0 to 4 gives 2, half of its length.
    return vyx::is_ellipse(curve) ? curve.origin : vyx::edge_mid_len_position(edge);
}

bool QVxCGUCSReference::IsLost(const KYxUCS* edited) const
{
    // An entity counts as lost when it has no body or when its body doesn't find it as of the
    // edited system. A reference that was never picked isn't lost.
    return node.IsMissing() || (entity && !(body && body->FindEntity(entity.GetId(), edited)));
}

QVxCGUCSReference QVxCGUCSReference::From(const KYxWorkReference& reference, const KYxUCS& edited)
{
    auto body = TQuRefCast<KYxBody>(reference.node);
    if (!body)
        return {.node = reference.node};
    // The search gets the address of the body and can put another one there, so the body is read
    // only afterwards.
    const VYxENTITY entity = body->FindEntity(reference.entity, &edited, &body);
    return {.entity = entity, .body = body};
}

KYxWorkReference QVxCGUCSReference::ToWorkReference() const
{
    // A work point or sketched point is stored as the node alone. With neither node nor body the
    // result is an empty reference.
    if (node || !body)
        return {.node = node};
    return {.node = body, .entity = body->GetIdAt(entity, vyx::average_point(entity))};
}

void QVxCGUCSRequestData::Init(const TQuRef<KYxFragment>& fragment)
{
    m_fragment = fragment;
    const KYxUnitSystem& units = fragment->GetUnitManager()->System();
    m_length = units.Length();
    m_angle = units.Angle();
    // The units have to be set by now, since SetDb writes each zero as text in them.
    for (int i = 0; i < EValue::ValueCount; ++i)
        SetDb(EValue(i), 0);
}

double QVxCGUCSRequestData::GetDb(EValue which) const
{
    const Value& value = m_values[which];
    // A number that was set is returned without evaluating its text, so nothing is lost by writing
    // and reading it. SetText clears the number, and from then on the text is evaluated.
    if (value.number)
        return *value.number;
    double number = 0;
    if (!m_fragment ||
        !KYxUnitUtil::EqnIsDouble(value.text, number, m_fragment->GetUnitManager(), m_fragment, &GetUnit(which)))
        return 0;
    return number;
}

void QVxCGUCSRequestData::SetDb(EValue which, double value)
{
    constexpr double kNoise = 1e-12; // of a drag that was computed forth and back
    KYxUnitContext context(m_fragment ? m_fragment->GetUnitManager() : nullptr);
    // The definition stores the text and not the number, so the text must not be shortened to the
    // digits that are usually displayed.
    if (KYxUnitDisplaySettings* settings = context.DisplaySettings())
        settings->fullValue = true;
    // Only the text is smoothed: 4e-13 is written as zero, while GetDb still returns 4e-13.
    const double shown = std::abs(value) < kNoise ? 0 : value;
    m_values[which] = {KYxUnitUtil::ConvertAndDisplayDouble(context, nullptr, GetUnit(which), shown), value};
}

Placement::Points QVxCGUCSRequestData::GetPoints() const
{
    Placement::Points points;
    // A reference that is absent or has no point leaves its place empty, and the others keep their
    // index.
    for (size_t i = 0; i < points.size(); ++i)
        if (m_references[i].IsPresent())
            points[i] = m_references[i].GetPoint();
    return points;
}

PkGeMatrix3d QVxCGUCSRequestData::GetTransform() const
{
    Placement::Values values;
    for (size_t i = 0; i < values.size(); ++i)
        values[i] = GetDb(EValue(i));
    return Placement::Create(GetPoints(), values);
}

KYxUCS::Definition QVxCGUCSRequestData::GetDefinition() const
{
    KYxUCS::Definition definition;
    for (size_t i = 0; i < m_references.size(); ++i)
        if (m_references[i].IsPresent())
            definition.references[i] = m_references[i].ToWorkReference();
    // Texts are stored as they were typed, so that names of parameters in them survive.
    for (size_t i = 0; i < m_values.size(); ++i)
        definition.values[i] = m_values[i].text;
    return definition;
}

void QVxCGUCSRequestData::Read(const KYxUCS& system)
{
    ClearReferences();
    const KYxUCS::Definition definition = system.GetDefinition();
    if (system.IsHealthy()) {
        for (size_t i = 0; i < m_references.size(); ++i)
            m_references[i] = QVxCGUCSReference::From(definition.references[i], system);
        for (size_t i = 0; i < m_values.size(); ++i)
            SetText(EValue(i), definition.values[i]);
    } else {
        // Without references the values have to describe the whole transform: its translation
        // gives the three lengths and its rotation the three angles, in the order of EValue.
        const PkGeMatrix3d transform = system.GetTransform();
        const PkGeVector3d offset = transform.translation();
        double x, y, z;
        Placement::ExtractAnglesFromMatrix(transform, x, y, z);
        const Placement::Values values{offset.x, offset.y, offset.z, x, y, z};
        for (size_t i = 0; i < values.size(); ++i)
            SetDb(EValue(i), values[i]);
    }
    // Taken from this object after filling it, so that a state just read equals itself even where
    // the numbers were written anew. The empty definition differs from the texts just filled in,
    // which makes HasChanged true at once.
    m_read = system.IsLostForGood() ? KYxUCS::Definition() : GetDefinition();
}
