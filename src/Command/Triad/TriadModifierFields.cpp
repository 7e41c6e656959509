// The value fields beside a triad: which there are, which one belongs to what is dragged, and where they stand.
#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "Command/Triad/TriadSphereRotateGeometry.h"
#include "VO/SceneView.h"
#include "VOData/GraphicsContext.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"

#include <algorithm>

using T = WAxTriadTypes;

// Decides which value fields a triad has, which of them belongs to a hot zone, and where a field
// stands on the screen. A field is an index into m_fields, whose entries are hot zones, and
// DimensionFromHotZone leads back from a zone to its index. Choosing a field may change m_zone and
// choosing a zone may change m_activeField, with SetActiveDimension telling the notifier. For the
// position, PlaceField starts at the tip of the zone, goes along its direction on the screen and
// keeps the result inside the view, and the three position methods return its point or its pixel.
std::vector<QVxTriadModifierImpl::EHotZone> QVxTriadModifierImpl::DimensionHotZones() const
{
    // The fields come out in this order, whatever the order of the bits in the mask.
    static constexpr EHotZone kOrder[] = {T::DragX,
                                          T::DragY,
                                          T::DragZ,
                                          T::RotateX,
                                          T::RotateY,
                                          T::RotateZ,
                                          T::RotateSphere,
                                          T::ScaleX,
                                          T::ScaleY,
                                          T::ScaleZ,
                                          T::ScaleYZ,
                                          T::ScaleXZ,
                                          T::ScaleXY,
                                          T::Scale,
                                          T::DragSphere,
                                          T::eFollowEdge,
                                          T::eFollowEdgesSphere,
                                          T::eDragRadius,
                                          T::Custom};
    uint32_t mask = m_selectable & (T::kTranslations | T::kRotations | T::kScales | T::Custom);
    // Planes have no field of their own and are edited through their axes. If PlaneYZ is the one
    // selectable zone, the fields are DragY and DragZ.
    for (const EHotZone plane : {T::PlaneYZ, T::PlaneXZ, T::PlaneXY})
        if (m_selectable & plane)
            for (const Component& part : ComponentsOf(plane))
                mask |= part.zone;
    std::vector<EHotZone> fields;
    // Each zone is listed once above, so an axis that is selectable by itself and through a plane
    // still gives one field.
    std::ranges::copy_if(kOrder, std::back_inserter(fields), [&](EHotZone zone) { return (mask & zone) != 0; });
    return fields;
}

uint32_t QVxTriadModifierImpl::DimensionFromHotZone(EHotZone zone) const
{
    const bool isLikeX = zone & (T::OriginSphere | T::PlaneXZ | T::PlaneXY);
    // A combined zone is shown by the field of one axis. PlaneXZ uses X, although its first
    // component is Z.
    const EHotZone shown = isLikeX ? T::DragX : zone == T::PlaneYZ ? T::DragY : zone;
    const auto found = std::ranges::find(m_fields, shown);
    if (found != m_fields.end())
        return static_cast<uint32_t>(found - m_fields.begin());
    // The origin sphere takes the first field if there is none for X, so with DragY and DragZ
    // alone it gives 0. Other zones without a field give kNoDimension.
    return zone == T::OriginSphere && !m_fields.empty() ? 0 : kNoDimension;
}

uint32_t QVxTriadModifierImpl::CurrentHotZoneField() const
{
    return m_zone.hotZone ? DimensionFromHotZone(m_zone.hotZone) : kNoDimension;
}

void QVxTriadModifierImpl::SetActiveDimension(uint32_t field)
{
    // Choosing the active field again is not reported, which also ends the loop if the notifier
    // sets the same field in return.
    if (field == m_activeField)
        return;
    // Stored before the call, so a notifier that asks back finds the new field.
    m_activeField = field;
    if (m_notifier)
        m_notifier->OnActiveDimensionChanged(field);
}

bool QVxTriadModifierImpl::IsHotZoneField(uint32_t field) const
{
    if (!m_zone.hotZone)
        return false;
    // The origin sphere moves in every direction, so it accepts any field as long as there are
    // some.
    if (m_zone.hotZone == T::OriginSphere)
        return !m_fields.empty();
    // Compares axis by axis: for PlaneXY both the X and the Y field belong to the zone, not just
    // the one that stands for it.
    return std::ranges::any_of(ComponentsOf(m_zone.hotZone),
                               [&](const Component& part) { return DimensionFromHotZone(part.zone) == field; });
}

void QVxTriadModifierImpl::SelectHotZoneFromField(uint32_t field, bool force)
{
    SetActiveDimension(field);
    // A field of the current zone leaves the zone alone, so going from X to Y during a planar move
    // keeps the plane. With force the zone is narrowed to the field's own.
    if (force || !IsHotZoneField(field)) {
        const EHotZone before = m_zone.hotZone, zone = SelectableHotZoneOfField(field);
        if (zone != before) {
            m_zone = zone;
            UpdateTriadGraphics();
            if (before) {
                // ReconcileRotation compares this with m_zone, so both must be set before it is
                // called. Without an earlier zone there is nothing to reconcile.
                m_now.previousHotZone = before;
                ReconcileRotation();
            }
        }
    }
    SyncHotZoneField();
}

void QVxTriadModifierImpl::UpdateHotZoneByActiveDimension(uint32_t field)
{
    if (field != m_activeField) {
        // The zone changes before the field, so the notifier called by SetActiveDimension already
        // sees them matching. Unlike SelectHotZoneFromField, this does not reconcile a rotation.
        if (!IsHotZoneField(field))
            m_zone = SelectableHotZoneOfField(field);
        SetActiveDimension(field);
    }
    ChooseHotZone();
    UpdateTriadGraphics();
}

namespace {
// Fields of combined movements show the distance along an axis.
T::EHotZone ZoneOfText(T::EHotZone zone)
{
    // The drag sphere counts as X here, whereas DimensionFromHotZone looks for a field of its own.
    if (zone & (T::OriginSphere | T::DragSphere | T::PlaneXZ | T::PlaneXY))
        return T::DragX;
    return zone == T::PlaneYZ ? T::DragY : zone;
}
} // namespace

std::wstring QVxTriadModifierImpl::GetDimensionText(uint32_t field) const
{
    // An index out of range gives an empty text instead of an error.
    return field < m_fields.size() ? GetEquation(ZoneOfText(m_fields[field])) : std::wstring();
}

bool QVxTriadModifierImpl::HasDimensionText(uint32_t field) const
{
    // Both an unknown field and a zone without a stored text end as a null pointer and so as
    // false.
    const QVxTriadValueText* text = field < m_fields.size() ? m_now.texts.Find(ZoneOfText(m_fields[field])) : nullptr;
    return text && !text->equation.empty();
}

// --- Where a field stands --------------------------------------------------------------------------------------------

double QVxTriadModifierImpl::HotZoneScreenLength(EHotZone zone) const
{
    double length = 100;
    if (zone == T::OriginSphere)
        length = 60;
    else if (zone & T::kLinearDrags && m_displayFlags & QVxTriadDisplayFlag::Displacement)
        length = 85;
    else if (zone & T::kRotations)
        length = zone == T::RotateSphere ? 75 : 85;
    // The lengths above are for a scale of 1. At a scale of 1.5, a length of 85 becomes 127.5.
    return length * KAxUtil::GetPreferences()->GetDisplayPreferences()->GetScreenSpaceScale();
}

PkGePoint3d QVxTriadModifierImpl::HotZoneTip(EHotZone zone) const
{
    PkGePoint3d tip = PkGePoint3d::kOrigin + m_now.pending.translation();
    if (zone == T::RotateSphere) {
        // A local copy, since transformBy changes the vector itself. The offset is given in the
        // triad's frame and has to be turned before it is added.
        PkGeVector3d handle = ComputeSphereRotateGeometry(*this).handleOffset;
        tip += handle.transformBy(m_now.pending);
    }
    return tip;
}

PkGeVector3d QVxTriadModifierImpl::HotZoneDirection(EHotZone zone) const
{
    PkGePoint3d origin, startOrigin;
    PkGeVector3d x, y, z, startX, startY, startZ;
    m_now.pending.getCoordSystem(origin, x, y, z);
    // The pose before the current movement, needed both for the way covered so far and for the
    // scale directions.
    GetAppliedXformOfTriad().getCoordSystem(startOrigin, startX, startY, startZ);
    const PkGeVector3d way = origin - startOrigin;
    const auto along = [&](const PkGeVector3d& still) {
        // Once the triad has moved, the field follows the way it really went, and until then the
        // axis. On the XY plane it starts along the diagonal, but after a move of 3 along Y alone
        // it lies along Y.
        return way.length() > PkGeContext::gTol.equalPoint() ? way.normal() : still.normal();
    };
    switch (zone) {
    case T::OriginSphere:
    case T::DragSphere:
    case T::eFollowEdge:
    case T::eFollowEdgesSphere:
        return along(x + y + z);
    case T::DragX:
    case T::eDragRadius:
        return along(x);
    case T::DragY:
        return along(y);
    case T::DragZ:
        return along(z);
    case T::PlaneYZ:
        return along(y + z);
    case T::PlaneXZ:
        return along(x + z);
    case T::PlaneXY:
        return along(x + y);
    case T::RotateX:
        // For a turn about X the field goes between the other two axes, where it keeps off the
        // axis of rotation.
        return (y + z).normal();
    case T::RotateY:
        return (z + x).normal();
    case T::RotateZ:
        return (x + y).normal();
    case T::RotateSphere:
        return ComputeSphereRotateGeometry(*this).arcDirection.transformBy(m_now.pending).normal();
    case T::ScaleX:
        // Scales use the axes of the start pose.
        return startX;
    case T::ScaleY:
        return startY;
    case T::ScaleZ:
        return startZ;
    case T::ScaleXY:
        return (startX + startY).normal();
    case T::ScaleXZ:
        return (startX + startZ).normal();
    case T::ScaleYZ:
        return (startY + startZ).normal();
    case T::Scale:
        return (startX + startY + startZ).normal();
    default:
        return {};
    }
}

PkGeMatrix3d QVxTriadModifierImpl::EditToWorld(ZOxView* view, const ZOxMiniToolbar*&) const
{
    const ZOxSceneDoc* document = view ? view->GetDocument() : nullptr;
    const ZOxInPlaceEditor* editor = document ? document->GetInPlaceEditor() : nullptr;
    // The triad's coordinates are those of the object edited in place. If any link in the chain is
    // absent or the editor is not connected, they are taken as world coordinates.
    return editor && editor->IsConnected() ? editor->GetScenePath().NetXform() : PkGeMatrix3d::kIdentity;
}

// Far enough from the triad along the hot zone's direction not to cover it, and inside the view.
QVxTriadModifierImpl::FieldPlace QVxTriadModifierImpl::PlaceField(ZOxView* view, EHotZone zone,
                                                                  const ZOxMiniToolbar* toolbar, CSize size) const
{
    // Gives null for a null view as well as for one of another type, and both end in the empty
    // place returned below.
    auto* sceneView = dynamic_cast<VOxSceneView*>(view);
    const JOxDrawTarget* target = sceneView ? sceneView->GetGraphicsContext()->GetDrawTarget() : nullptr;
    if (!target || !zone)
        return {};
    const PkGeMatrix3d toWorld = EditToWorld(view, toolbar);
    // A size from the caller has priority. The toolbar's window is measured if none is given, with
    // 100 by 50 for a window that has no extent yet.
    if (toolbar && !size.cx && !size.cy) {
        const CRect room = toolbar->GetWindowRect();
        size = {room.Width() ? room.Width() : 100, room.Height() ? room.Height() : 50};
    }

    PkGeVector3d direction = HotZoneDirection(zone);
    direction.transformBy(toWorld);
    const PkGePoint3d tip = toWorld * HotZoneTip(zone);
    PkGePoint3d pixel = target->WorldToDevice(tip);
    // A second point along the direction is projected too, because the direction on the screen
    // depends on the view.
    const PkGePoint3d beside = target->WorldToDevice(tip + direction);
    PkGeVector2d way(beside.x - pixel.x, beside.y - pixel.y);
    // If the direction points straight into the view, both points fall on one pixel and there is
    // no way to push along, so the field stays at the tip.
    if (const double length = std::hypot(way.x, way.y); length > PkGeContext::gTol.equalPoint()) {
        way = {way.x / length, way.y / length};
        const double arm = HotZoneScreenLength(zone);
        // The pixel is the upper left corner of the field, so going left or up needs extra room
        // for its size. Straight to the left with an arm of 85 and a width of 100 the push is 185,
        // to the right it is 85.
        const double push = std::max(way.x < 0 ? arm - way.x * size.cx : arm, way.y < 0 ? arm - way.y * size.cy : arm);
        pixel.x += way.x * push;
        pixel.y += way.y * push;
    }
    if (m_notifier && HasActiveDimension()) {
        // The offset is asked for the active field, whichever zone is being placed.
        const PkGePoint2d offset = m_notifier->GetValueBoxOffset(m_activeField);
        pixel.x += offset.x;
        pixel.y += offset.y;
    }

    constexpr double kMargin = 32, kRight = 150, kBelow = 100;
    CRect room;
    view->GetClientRect(&room);
    // The margin is applied last and so wins in a narrow view: at a width of 170 the right limit
    // would be 20, and the result is 32.
    pixel.x = std::max(std::min(pixel.x, room.Width() - kRight), kMargin);
    pixel.y = std::max(std::min(pixel.y, room.Height() - kBelow), kMargin);
    // The point is computed from the pixel after it was limited, so the two describe the same
    // place, the point in the coordinates of the edited object.
    return {pixel, toWorld.inverse() * target->DeviceToWorld(pixel)};
}

PkGePoint3d QVxTriadModifierImpl::DimensionPosition(ZOxMiniToolbar* toolbar, ZOxView* view, uint32_t field) const
{
    // A field out of range is passed on as T::None, for which PlaceField returns an empty place.
    return PlaceField(view, field < m_fields.size() ? m_fields[field] : T::None, toolbar, {}).point;
}

PkGePoint3d QVxTriadModifierImpl::DimensionClientPosition(ZOxMiniToolbar* toolbar, ZOxView* view, uint32_t field) const
{
    return PlaceField(view, field < m_fields.size() ? m_fields[field] : T::None, toolbar, {}).pixel;
}

PkGePoint3d QVxTriadModifierImpl::DimensionScreenPosition(ZOxView* view, EHotZone zone, CSize box) const
{
    // With no toolbar to measure, the size must be settled here: a missing extent gets its default
    // and a negative one loses its sign.
    return PlaceField(view, zone, nullptr, {box.cx ? std::abs(box.cx) : 100, box.cy ? std::abs(box.cy) : 50}).pixel;
}

// --- Names and tool tips ---------------------------------------------------------------------------------------------

bool QVxTriadModifierImpl::GetMRUKeys(EHotZone zone, std::wstring& key1, std::wstring& key2)
{
    // Keys that were set or made earlier have priority over new ones.
    if (const auto found = m_recentValueKeys.find(zone); found != m_recentValueKeys.end()) {
        std::tie(key1, key2) = found->second;
        return true;
    }
    const uint32_t field = DimensionFromHotZone(zone);
    // Without a field or a command name no key can be formed, and the caller's strings stay
    // untouched.
    if (field == kNoDimension || m_commandName.empty())
        return false;
    key1 = m_commandName;
    // The index of the field tells the fields of one command apart: field 2 adds "2" to the name.
    // The name is widened character by character, which fits plain ASCII.
    key2 = std::wstring(m_internalName.begin(), m_internalName.end()) + std::to_wstring(field);
    // Stored, so the zone keeps its keys even if its field gets another index later.
    SetMRUKeys(zone, key1, key2);
    return true;
}

void QVxTriadModifierImpl::SetMRUKeys(EHotZone zone, const std::wstring& key1, const std::wstring& key2)
{
    // Replaces the keys that the zone may already have.
    m_recentValueKeys[zone] = {key1, key2};
}

std::wstring QVxTriadModifierImpl::GetTooltip(EHotZone zone) const
{
    // A lookup with find adds no empty entry for a zone without a tool tip.
    const auto found = m_tooltips.find(zone);
    return found == m_tooltips.end() ? std::wstring() : found->second;
}

void QVxTriadModifierImpl::SynchronizeValueEntry(CCmdTarget* fields, EHotZone zone, const std::wstring& key1,
                                                 const std::wstring& key2)
{
    if (m_notifier)
        m_notifier->OnSynchronizeValueEntry(zone, fields, key1, key2);
}
