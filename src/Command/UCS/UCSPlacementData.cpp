/*
 * Keeps a placement as a matrix in step with the offsets, angles and references in the request
 * data. It works in both directions: UpdatePlacement makes the matrix from the request data, and
 * CommitDrag works out offsets and angles from a matrix that a drag or a typed value has made. The
 * setters for values write to the request data alone, so the matrix follows when UpdatePlacement
 * is called after them. Drags build m_dragTransform from m_placement and leave both m_placement
 * and the request data as they are until CommitDrag.
 */
#include "Command/UCS/UCSPlacementData.h"

#include "ky/Component/Component.h"

using Placement = KYxUCSOffsetPlacement;
using Zone = CGUCSTriadNode;

namespace {
// Pairs the zones that have a number with it. The origin, the axis points and the planes have
// none, and setting a value for them does nothing. The code below also counts on X, Y and Z coming
// before the angles.
constexpr std::pair<Zone::EHotZone, Placement::EValue> kValues[] = {
    {Zone::DragX, Placement::X},        {Zone::DragY, Placement::Y},        {Zone::DragZ, Placement::Z},
    {Zone::RotateX, Placement::AngleX}, {Zone::RotateY, Placement::AngleY}, {Zone::RotateZ, Placement::AngleZ},
};

std::optional<Placement::EValue> FindValue(Zone::EHotZone zone)
{
    for (const auto& [each, value] : kValues)
        if (each == zone)
            return value;
    return {};
}

PkGeMatrix3d GetRotation(Placement::EValue value, double angle)
{
    return Placement::CreateMatrixFromAngles(value == Placement::AngleX ? angle : 0,
                                             value == Placement::AngleY ? angle : 0,
                                             value == Placement::AngleZ ? angle : 0);
}

PkGeVector3d GetWay(Placement::EValue value, double distance)
{
    return {value == Placement::X ? distance : 0, value == Placement::Y ? distance : 0,
            value == Placement::Z ? distance : 0};
}
} // namespace

CGUCSPlacementData::CGUCSPlacementData(QVxCGUCSRequestData& data, const TQuRef<KYxComponent>& component)
    : m_data(data), m_component(component), m_snapshot(data)
{
}

TQuRef<KYxFragment> CGUCSPlacementData::GetFragment() const
{
    return m_component ? m_component->GetFragment() : nullptr;
}

void CGUCSPlacementData::Reset()
{
    m_placement = m_dragTransform = PkGeMatrix3d::kIdentity;
    SetActiveHotZone(Zone::None, Zone::NoKind, {});
}

void CGUCSPlacementData::SetActiveHotZone(EHotZone zone, EKind kind, EAxisType axis)
{
    m_zone = zone;
    m_kind = kind;
    m_axis = axis;
}

// --- The placement ---------------------------------------------------------------------------------------------------

void CGUCSPlacementData::UpdatePlacement()
{
    m_placement = m_data.GetTransform();
}

bool CGUCSPlacementData::IsAxisAlignedWithReference(EHotZone arrow) const
{
    PkGePoint3d origin;
    PkGeVector3d own[3], reference[3];
    m_placement.getCoordSystem(origin, own[0], own[1], own[2]);
    Placement::CreateFrame(m_data.GetPoints()).getCoordSystem(origin, reference[0], reference[1], reference[2]);
    const std::optional<Placement::EValue> value = FindValue(arrow);
    // There are three axes to look up, so the check against Z has to come before the index. After
    // a turn of 90 degrees about z the arrows of x and y give false, and that of z still gives
    // true.
    return value && *value <= Placement::Z && own[*value].isEqualTo(reference[*value]);
}

bool CGUCSPlacementData::IsReferenceUsed(const QVxCGUCSReference& reference) const
{
    if (!reference.IsPresent())
        return false;
    if (reference.node && m_data.GetUCS() && m_data.GetUCS()->GetOrigin() == reference.node)
        return true;
    for (int i = 0; i < Placement::ReferenceCount; ++i) {
        const QVxCGUCSReference& used = m_data.GetReference(Placement::EReference(i));
        // Nodes are compared where there is one; entities count just between two references
        // without a node.
        if (reference.node ? used.node == reference.node : !used.node && used.entity == reference.entity)
            return true;
    }
    return false;
}

bool CGUCSPlacementData::IsReferencePointUsed(const QVxCGUCSReference& reference) const
{
    if (reference.node && m_data.GetUCS() && m_data.GetUCS()->GetOrigin() == reference.node)
        return true;
    const std::optional<PkGePoint3d> point = reference.GetPoint();
    return point && std::ranges::any_of(m_data.GetPoints(), [&](const std::optional<PkGePoint3d>& used) {
               return used && used->isEqualTo(*point);
           });
}

// --- Values ----------------------------------------------------------------------------------------------------------

void CGUCSPlacementData::SetValue(double value, EHotZone zone)
{
    if (const std::optional<Placement::EValue> which = FindValue(zone))
        m_data.SetDb(*which, value);
}

void CGUCSPlacementData::ClearOffsetsAndAngles()
{
    for (const auto& [zone, value] : kValues)
        m_data.SetDb(value, 0);
}

void CGUCSPlacementData::SetValueExpression(const std::wstring& text, EHotZone zone)
{
    if (const std::optional<Placement::EValue> which = FindValue(zone))
        m_data.SetText(*which, text);
}

void CGUCSPlacementData::ApplyValueText(const std::wstring& text, EHotZone zone)
{
    const std::optional<Placement::EValue> which = FindValue(zone);
    if (!which)
        return;
    // The text is evaluated in a copy, so the request data get the resulting number through
    // CommitDrag and not the text.
    QVxCGUCSRequestData typed = m_data;
    typed.SetText(*which, text);
    const double value = typed.GetDb(*which);
    m_isTurned = *which >= Placement::AngleX;
    // Starts from the base and not from the last result: the text 1 and then 12 moves by 12, not
    // by 13. The base stands on the left, so the way or the turn goes by the triad's own axes.
    m_dragTransform = m_valueEntryBase * (m_isTurned ? GetRotation(*which, value)
                                                     : PkGeMatrix3d().setToTranslation(GetWay(*which, value)));
    CommitDrag();
}

// --- Drags -----------------------------------------------------------------------------------------------------------

void CGUCSPlacementData::ClearDragValues()
{
    m_isTurned = false;
}

void CGUCSPlacementData::Move(const PkGeVector3d& way)
{
    m_dragTransform = PkGeMatrix3d().setToTranslation(way) * m_placement;
}

void CGUCSPlacementData::SetDragDistance(double distance)
{
    // GetWay gives the way along the triad's own axes, and m_placement turns it into the
    // coordinates that Move needs. With the triad turned by 90 degrees about z, 5 along its x
    // becomes 0, 5, 0.
    if (const std::optional<Placement::EValue> which = FindValue(m_zone); which && *which <= Placement::Z)
        Move(m_placement * GetWay(*which, distance));
}

void CGUCSPlacementData::SetDragOffsets(double x, double y, double z)
{
    Move({x, y, z});
}

void CGUCSPlacementData::SetDragAngle(double angle)
{
    const std::optional<Placement::EValue> which = FindValue(m_zone);
    if (!which || *which < Placement::AngleX)
        return;
    m_isTurned = true;
    // Multiplied on the right, the rotation is about the triad's own axis and leaves its origin in
    // place.
    m_dragTransform = m_placement * GetRotation(*which, -angle);
}

void CGUCSPlacementData::CommitDrag()
{
    // Offsets and angles are measured from the frame of the reference points: with that frame
    // unturned at 10, 0, 0 and the triad dragged to 15, 0, 0, the x offset becomes 5.
    const PkGeMatrix3d fromFrame = Placement::CreateFrame(m_data.GetPoints()).inverse() * m_dragTransform;
    const PkGeVector3d way = fromFrame.translation();
    Placement::Values values{way.x, way.y, way.z};
    Placement::ExtractAnglesFromMatrix(fromFrame, values[Placement::AngleX], values[Placement::AngleY],
                                       values[Placement::AngleZ]);
    // What stays as it is keeps the text that the user has typed.
    const double tolerance = PkGeContext::gTol.equalPoint();
    // After a mere move the loop ends before the angles. One rotation can be written with
    // different angles, so the extracted ones could replace what was entered.
    for (int i = 0; i < (m_isTurned ? Placement::ValueCount : Placement::AngleX); ++i)
        if (const auto which = Placement::EValue(i); std::abs(m_data.GetDb(which) - values[i]) > tolerance)
            m_data.SetDb(which, values[i]);
    m_placement = m_dragTransform;
}
