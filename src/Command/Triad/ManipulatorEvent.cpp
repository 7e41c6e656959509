/*
 * Runs a triad in the active document for a command and passes on what the user does with it.
 * Start hangs a node under the component being modelled, builds the triad on it and activates it;
 * Stop undoes this in reverse. The triad's notifier calls the event, which turns the values into
 * one raw vector, stores them and then raises its own events. Zones and transforms are kept in
 * m_look, from which the triad is set up again whenever they change, so they must be current
 * before that.
 */
#include "Command/Triad/ManipulatorEvent.h"

#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Util.h"

using T = WAxTriadTypes;
namespace Flag = QVxTriadDisplayFlag;

namespace {

constexpr uint32_t kFlags = Flag::Grips | Flag::DimOthers | Flag::RotationSector | Flag::ShortArrows;
constexpr uint32_t kOtherFlags = Flag::RotationArrow | Flag::AngleArc | Flag::Displacement | Flag::Ruler |
                                 Flag::MirrorNegativeArc | Flag::FadeWhileDragging | Flag::GripsMoveInwards;

// Which coordinates of the raw vector a hot zone's values are, in their order.
std::vector<int> GetAxes(T::EHotZone zone)
{
    // The order matters: for PlaneXZ the first value is z and the second x. Rotations and scales
    // have a single value, which is kept in x.
    switch (zone) {
    case T::OriginSphere:
        return {0, 1, 2};
    case T::DragY:
        return {1};
    case T::DragZ:
        return {2};
    case T::PlaneYZ:
        return {1, 2};
    case T::PlaneXZ:
        return {2, 0};
    case T::PlaneXY:
        return {0, 1};
    default:
        if (zone == T::DragX || QVxManipulatorEvent::IsHotZoneRotate(zone) || QVxManipulatorEvent::IsHotZoneScale(zone))
            return {0};
        return {};
    }
}

PkGeVector3d ToRaw(T::EHotZone zone, const std::array<double, 3>& values)
{
    // The values 3 and 5 of PlaneXZ become z = 3 and x = 5. ApplyDrag does the reverse.
    PkGePoint3d raw;
    const std::vector<int> axes = GetAxes(zone);
    for (size_t i = 0; i < axes.size(); ++i)
        raw[axes[i]] = values[i];
    return raw.asVector();
}

} // namespace

class QVxManipulatorEventNotifier : public QVxTriadModifierNotifier
{
public:
    explicit QVxManipulatorEventNotifier(QVxManipulatorEvent& event) : m_event(event) {}

    bool OnPreRestrictedDrag(const WAxTriadZone&, const QVxTriadValues&) override { return true; }
    void OnDragStart(const WAxTriadZone& zone, bool byProgram) override
    {
        // The serial is copied to the stack, since the notifier and its members may be gone when
        // OnSelected returns. The members may be touched again only if the copy still counts as
        // alive.
        const uint64_t serial = m_serial.Get();
        // The command hears of a new selection before the drag starts, and only if the zone is
        // another one.
        if (zone.hotZone != m_event.GetSelectedHotZone())
            m_event.OnSelected(zone.hotZone);
        if (SerialNumber::IsAlive(serial))
            m_event.OnDragStart(byProgram);
    }
    void OnDrag(const WAxTriadZone& zone, const QVxTriadValues& values) override
    {
        m_event.OnDrag(zone.hotZone, values.values);
    }
    void OnDragEnd(const WAxTriadZone& zone, const QVxTriadValues& values, bool, const PkGeMatrix3d&) override
    {
        const uint64_t serial = m_serial.Get();
        m_event.OnDragEnd(zone.hotZone, values.values);
        // Cleared after the command has heard of the end, so while it handles that, the move still
        // counts as started and RepositionManipulator refuses.
        if (SerialNumber::IsAlive(serial))
            m_event.m_isByProgram = m_event.m_hasMoveStarted = false;
    }
    void OnClick(const WAxTriadZone& zone) override { m_event.OnClick(zone.hotZone); }

private:
    QVxManipulatorEvent& m_event; // owns the triad that owns the notifier
    SerialNumber m_serial;        // the command may stop or delete the event at whatever it hears
};

bool QVxManipulatorEvent::IsHotZoneTranslate(EHotZone zone)
{
    // A single bit is needed, because a mask of several zones is not a zone. Zero has no bit and
    // fails too.
    return std::has_single_bit(uint32_t(zone)) && zone & (T::OriginSphere | T::kAxialDrags | T::kPlanes);
}

bool QVxManipulatorEvent::IsHotZoneRotate(EHotZone zone)
{
    return std::has_single_bit(uint32_t(zone)) && zone & T::kAxialRotations;
}

bool QVxManipulatorEvent::IsHotZoneScale(EHotZone zone)
{
    return std::has_single_bit(uint32_t(zone)) && zone & T::kScales;
}

// --- Life -----------------------------------------------------------------------------------------------------------

QVxManipulatorEvent& QVxManipulatorEvent::operator=(const QVxManipulatorEvent& other)
{
    if (this != &other) {
        // Stopping comes first: it writes the old triad's transforms into m_look, which would
        // spoil the copied ones. The triad itself is not taken over, so this event has to be
        // started again.
        Stop();
        m_look = other.m_look;
    }
    return *this;
}

QVxManipulatorEvent::EStatus QVxManipulatorEvent::Start()
{
    // A node that is there means that the event was started before; it must be stopped first.
    if (m_node || !AddNode())
        return Failed;
    BuildTriad();
    if (InitializeTriad() == Failed)
        return Failed;
    m_triad->QuasiActivate();
    return Done;
}

QVxManipulatorEvent::EStatus QVxManipulatorEvent::Stop()
{
    if (m_triad) {
        // The transforms can be read only while the triad lives. Kept in m_look, they let a later
        // Start show it at the same place.
        if (m_isActive)
            KeepTransforms();
        if (!m_parent)
            m_node.reset(); // the document is closed: the triad must not draw in its views
        m_triad->Deactivate();
        m_triad.reset();
    }
    // The node goes after the triad, which draws under it.
    RemoveNode();
    m_isActive = m_hasMoveStarted = m_isByProgram = false;
    m_selected = T::None;
    return Done;
}

// The triad moves with the component that the user models.
bool QVxManipulatorEvent::AddNode()
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    if (const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr)
        m_parent = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(component);
    if (!m_parent)
        return false;
    m_node = TQuOwned(new VOxGroupNode);
    m_parent->AddChild(m_node);
    const ZOxSceneDoc* shownIn = KAxDocUtil::GetEditingDocument(document);
    // With a component edited in place, the node is shown along the editor's path, with the node
    // itself as its last step.
    if (const ZOxInPlaceEditor* editor = shownIn ? shownIn->GetInPlaceEditor() : nullptr;
        editor && editor->IsConnected()) {
        VOxScenePath path = editor->GetScenePath();
        path.Push(m_node);
        QVxSceneNodeUtil::MakeNodeOccurenceVisible(*m_node, path);
    }
    return true;
}

void QVxManipulatorEvent::RemoveNode()
{
    // Must come before the two references are cleared, as it needs both to find the child.
    Detach();
    m_parent = {};
    m_node.reset();
}

void QVxManipulatorEvent::BuildTriad()
{
    if (m_triad || !m_node)
        return;
    // Zones that are not displayed are taken out of the selectable ones, here and in
    // InitializeTriad.
    m_triad = std::make_unique<QVxTriadModifier>(
        std::make_unique<QVxManipulatorEventNotifier>(*this), KAxDocUtil::GetActiveServerDocument(),
        m_look.displayed & m_look.selectable, m_look.displayed, m_look.pending, m_node, true);
}

QVxManipulatorEvent::EStatus QVxManipulatorEvent::InitializeTriad()
{
    // An active triad has to pass through DeactivateTriad first; ReinitializeTriad does both.
    if (m_isActive || !m_triad)
        return Failed;
    // Starts from the pending transform in m_look, so callers that want the triad to stay where it
    // is must store its current one there beforehand.
    m_triad->ResetTriad(m_look.pending, T::None, T::FreeMoveIdle);
    m_triad->SelectableTriadSegments(m_look.displayed & m_look.selectable);
    m_triad->AssociatedTriadSegments(m_look.displayed);
    m_triad->SetHotZone(T::None);
    m_triad->Impl()->ResetDimensionTexts();
    m_triad->Impl()->ResetDisplayTexts();
    m_triad->SetTriadDisplayFlags(kFlags);
    m_triad->UnsetTriadDisplayFlags(kOtherFlags);
    m_triad->Inert(false);
    m_triad->AdaptiveDragIncrement(true);
    m_triad->InternalName("ManipulatorTriad");
    m_triad->CommandName(L"ManipulatorTriadCmd");
    m_triad->Initialize();
    m_isActive = true;
    return Done;
}

QVxManipulatorEvent::EStatus QVxManipulatorEvent::DeactivateTriad()
{
    if (!m_isActive)
        return Done;
    // During a drag nothing is changed, and the caller gets Failed. A triad that is not active
    // counts as done.
    if (m_triad->IsDragging())
        return Failed;
    m_isActive = false;
    m_triad->Deactivate();
    return Done;
}

QVxManipulatorEvent::EStatus QVxManipulatorEvent::ReinitializeTriad()
{
    return DeactivateTriad() == Failed ? Failed : InitializeTriad();
}

bool QVxManipulatorEvent::IsAttached() const
{
    // Asks the parent's list of children, so that Attach doesn't add the node twice and Detach
    // doesn't remove one that isn't there.
    return m_node && m_parent && std::ranges::count(m_parent->GetChildren(), TQuRef<VOxSceneNode>(m_node));
}

void QVxManipulatorEvent::Attach()
{
    if (m_node && m_parent && !IsAttached())
        m_parent->AddChild(m_node);
}

void QVxManipulatorEvent::Detach()
{
    if (IsAttached())
        m_parent->RemoveChild(m_node);
}

// --- Hot zones ------------------------------------------------------------------------------------------------------

void QVxManipulatorEvent::GetRawHotZones(uint32_t& selectable, uint32_t& displayed) const
{
    selectable = m_look.displayed & m_look.selectable;
    displayed = m_look.displayed;
}

QVxManipulatorEvent::EStatus QVxManipulatorEvent::SetDisplayHotZones(uint32_t displayed, uint32_t selectable)
{
    // Setting the same zones again succeeds even during a drag, since nothing has to change.
    if (displayed == m_look.displayed && selectable == m_look.selectable)
        return Done;
    if (m_isActive && m_triad->IsDragging())
        return Failed;
    m_look.displayed = displayed;
    m_look.selectable = selectable;
    // While inactive, the zones are only remembered; the next start uses them.
    if (!m_isActive)
        return Done;
    // The user may have moved the triad since m_look was filled. Without reading its transforms
    // here it would jump back when set up again.
    GetOriginalXfromOfManipulator(m_look.original);
    GetPendingXformOfManipulator(m_look.pending);
    return ReinitializeTriad();
}

bool QVxManipulatorEvent::SetSelectedHotZone(EHotZone zone)
{
    // The zone must be both displayed and selectable, as for a click by the user.
    if (!ManipulatorStarted() || !(zone & m_look.displayed & m_look.selectable))
        return false;
    OnClick(zone);
    return true;
}

// --- What the user does ---------------------------------------------------------------------------------------------

void QVxManipulatorEvent::OnClick(EHotZone zone)
{
    // The triad gets the zone before the command is told, so that a handler already finds it in
    // its new state.
    m_triad->SetHotZone(zone);
    m_triad->QuasiActivate();
    OnSelected(zone);
}

void QVxManipulatorEvent::OnSelected(EHotZone zone)
{
    m_selected = zone;
    RaiseSegmentSelectionChange();
}

void QVxManipulatorEvent::OnDragStart(bool byProgram)
{
    m_isByProgram = byProgram;
    // Both marks are set before the event is raised, so that the handler can ask for them.
    m_hasMoveStarted = true;
    RaiseDragStart();
}

void QVxManipulatorEvent::OnDrag(EHotZone zone, const std::array<double, 3>& values)
{
    const PkGeVector3d raw = ToRaw(zone, values);
    // Mouse moves that leave the values as they are raise nothing. The end of a drag is raised in
    // any case, in OnDragEnd.
    if (raw.isEqualTo(m_raw))
        return;
    m_raw = raw;
    RaiseDrag();
}

void QVxManipulatorEvent::OnDragEnd(EHotZone zone, const std::array<double, 3>& values)
{
    m_raw = ToRaw(zone, values);
    RaiseDragEnd();
}

// --- Values and places ----------------------------------------------------------------------------------------------

bool QVxManipulatorEvent::GetDisplayDragValue(EHotZone zone, PkGeVector3d& move, double& value) const
{
    if (!m_isActive)
        return false;
    // Fills just one of the two results, depending on the kind of zone; the other keeps what the
    // caller put there.
    if (IsHotZoneTranslate(zone))
        move = m_raw;
    else if (IsHotZoneRotate(zone) || IsHotZoneScale(zone))
        value = m_raw.x;
    else
        return false;
    return true;
}

QVxManipulatorEvent::EStatus QVxManipulatorEvent::ApplyDrag(EHotZone zone, const PkGeVector3d& raw, double value)
{
    if (!ManipulatorStarted() || m_triad->IsDragging())
        return Failed;
    // For rotations and scales the value comes first and the other two stay 0.
    std::array<double, 3> values{value};
    std::wstring unit;
    if (IsHotZoneTranslate(zone)) {
        const std::vector<int> axes = GetAxes(zone);
        values = {};
        for (size_t i = 0; i < axes.size(); ++i)
            values[i] = (PkGePoint3d::kOrigin + raw)[axes[i]];
        // The triad takes texts, so lengths name their unit, a hundredth of a metre, and angles
        // name radians. Scales have none.
        unit = L" " + KYxUnitSimple(KYxUnitSimple::Metre, 0.01).GetText();
    } else if (IsHotZoneRotate(zone)) {
        unit = L" " + KYxUnitSimple(KYxUnitSimple::Radian).GetText();
    }
    std::array<std::wstring, 3> texts;
    // The texts carry six decimals: 0.1234567 becomes 0.123457.
    for (size_t i = 0; i < texts.size(); ++i)
        texts[i] = std::to_wstring(values[i]) + unit;
    m_triad->ApplyDrag(texts[0], texts[1], texts[2], zone, true);
    return Done;
}

QVxManipulatorEvent::EStatus QVxManipulatorEvent::RepositionManipulator(const PkGeMatrix3d& transform)
{
    // A move must have ended first, or the new place would clash with the drag in progress.
    if (!ManipulatorStarted() || m_hasMoveStarted)
        return Failed;
    // All three are set alike, so the triad starts at the new place with no movement left over.
    // The selection is dropped too, as InitializeTriad sets the triad's own zone to none.
    m_look.original = m_look.applied = m_look.pending = transform;
    m_selected = T::None;
    return ReinitializeTriad();
}

void QVxManipulatorEvent::KeepTransforms()
{
    // Needs a living triad; Stop calls this before it lets go of it.
    m_look.original = m_triad->GetOriginalXfromOfTriad();
    m_look.pending = m_triad->GetPendingXformOfTriad();
    m_look.applied = m_triad->GetAppliedXformOfTriad();
}

QVxManipulatorEvent::EStatus QVxManipulatorEvent::GetOriginalXfromOfManipulator(PkGeMatrix3d& transform) const
{
    // On failure the caller's transform stays untouched, so SetDisplayHotZones can pass the fields
    // of m_look directly.
    if (!ManipulatorStarted())
        return Failed;
    transform = m_triad->GetOriginalXfromOfTriad();
    return Done;
}

QVxManipulatorEvent::EStatus QVxManipulatorEvent::GetPendingXformOfManipulator(PkGeMatrix3d& transform) const
{
    if (!ManipulatorStarted())
        return Failed;
    transform = m_triad->GetPendingXformOfTriad();
    return Done;
}

void QVxManipulatorEvent::ResetDimensionTexts()
{
    if (m_triad)
        m_triad->Impl()->ResetDimensionTexts();
}

PkGePoint2d QVxManipulatorEvent::GetMTBPosition(int width, int height) const
{
    ZOxView* view = ZOxUtil::GetActiveView();
    // Two times -1 stands for no position, so callers have to check for it.
    if (!ManipulatorStarted() || !view)
        return {-1, -1};
    // Without a selected zone the position is that of the origin sphere.
    const EHotZone zone = m_selected ? m_selected : T::OriginSphere;
    const PkGePoint3d place = m_triad->Impl()->DimensionScreenPosition(view, zone, {width, height});
    return {place.x, place.y};
}
