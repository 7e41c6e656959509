/*
 * Works out where in the scene a triad belongs, shows and hides it there, and keeps track of the
 * hot zone that is current. QVxTriadPlace settles the parent node, the units and the path of the
 * edited occurrence once; Initialize then hangs a node below that parent and Deactivate takes it
 * out again, and the two can alternate. The selectable mask, the current zone and the active value
 * field depend on each other, so a change of the mask or a quasi-activation adjusts the others.
 * The pending transform and the zone reach the node through UpdateTriadGraphics.
 */
#include "Command/Triad/TriadModifierImpl.h"

#include "Command/Triad/TriadAccessible.h"
#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadManipulatorNotifier.h"
#include "Command/Triad/TriadNode.h"
#include "Command/Triad/TriadSceneViewObserver.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "VO/SceneViewAccessible.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/SceneDocUI.h"

#include <algorithm>

// The parent is the given node, else the node of the document's component, else the scene root.
// Without a component the units stay empty and GetUnits falls back to a default system.
QVxTriadPlace::QVxTriadPlace(ZOxSceneDoc* edited, const TQuRef<VOxGroupNode>& givenParent) : parent(givenParent)
{
    if (!edited)
        return;
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(edited->GetTQuDb())) {
        parameters = component->GetFragment();
        units = component->GetUnitManager();
        if (!parent)
            parent = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(component);
    }
    if (!parent)
        parent = edited->GetSceneRoot();
    settings = KYxModelingSettings::Of(edited->GetTQuDb());
    const ZOxSceneDoc* shownIn = KAxDocUtil::GetEditingDocument(edited);
    if (const ZOxInPlaceEditor* editor = shownIn ? shownIn->GetInPlaceEditor() : nullptr;
        editor && editor->IsConnected())
        editedOccurrence = editor->GetScenePath();
}

QVxTriadModifierImpl::QVxTriadModifierImpl(QVxTriadModifier* front, std::unique_ptr<QVxTriadModifierNotifier> notifier,
                                           QVxTriadPlace place, uint32_t selectable, uint32_t associated,
                                           const PkGeMatrix3d& start)
    : m_front(front), m_notifier(std::move(notifier)), m_place(std::move(place)), m_selectable(selectable),
      m_associated(associated), m_original(start)
{
    // Applied and pending start out equal, and the copy for cancelling is taken after that, so it
    // holds the start transform too.
    m_now.applied = m_now.pending = start;
    m_beforeDrag = m_now;
    RebuildFields();
}

QVxTriadModifierImpl::~QVxTriadModifierImpl()
{
    // Nobody may go on dragging what is gone.
    ZOxSceneDoc* document = KAxDocUtil::GetActiveEditingDocument();
    ZOxCommand* command = document ? document->UI()->GetActiveCommand() : nullptr;
    if (m_isDragging && command && command->IsListenerActive())
        command->TerminateListener(yux::kCancel);
    // The manipulator isn't owned and may outlive the triad, so it has to hear of the end while
    // the triad's members still exist.
    if (m_manipulator)
        m_manipulator->OnTriadGone();
    Deactivate();
}

// --- Life ------------------------------------------------------------------------------------------------------------

void QVxTriadModifierImpl::Initialize()
{
    // Being shown already counts as done, so a second call adds no second node. Interactor(), used
    // below, is virtual: called from this class's constructor it would give null instead of the
    // derived triad's interactor, which is why showing is a step of its own.
    if (!m_isVisibleAllowed || m_isShown || !m_place.parent)
        return;
    m_isShown = true;
    m_node = TQuOwned(new QVxTriadNode(this)); // in no segment: undo must not bring it back
    m_place.parent->AddChild(m_node);
    // The same node can appear in several places of the scene; this keeps the triad to the
    // occurrence that is being edited.
    if (m_place.editedOccurrence.Top() == m_place.parent)
        QVxSceneNodeUtil::ShowOnlyWhereEdited(m_node, m_place.editedOccurrence);
    m_viewObserver = std::make_unique<QVxTriadSceneViewObserver>(Interactor(), m_notifier.get());
    MakeAccessible();
    RebuildFields();
    UpdateTriadGraphics();
}

void QVxTriadModifierImpl::Deactivate()
{
    if (!m_isShown)
        return;
    m_isShown = false;
    m_viewObserver.reset();
    m_accessible.reset();
    if (m_place.parent)
        m_place.parent->RemoveChild(m_node);
    m_node.reset();
}

void QVxTriadModifierImpl::MakeAccessible()
{
    // The old observer goes first, so that two never exist side by side. Without an active
    // accessible view there is none afterwards.
    m_accessible.reset();
    if (VOxSceneViewAccessible* view = VOxSceneViewAccessible::GetActiveSceneViewAccessible())
        m_accessible = std::make_unique<QVxTriadSceneViewAccessibleObserver>(*view, *this);
}

QVxTriadAccessible* QVxTriadModifierImpl::GetAccessible() const
{
    return m_accessible && !m_isByProgram ? m_accessible->GetElement() : nullptr;
}

void QVxTriadModifierImpl::QuasiActivate()
{
    m_isQuasiActive = true;
    const uint32_t field = CurrentHotZoneField();
    // A zone without a field falls back to field 0. This comes before ChooseHotZone, which picks a
    // zone only while a field is active.
    SetActiveDimension(field == kNoDimension ? 0 : field);
    ChooseHotZone();
    UpdateTriadGraphics();
}

void QVxTriadModifierImpl::QuasiDeactivate(bool keepHotZone)
{
    m_isQuasiActive = false;
    if (keepHotZone)
        return;
    // The zone is cleared before the redraw, or the node would be drawn with it once more.
    m_zone = WAxTriadTypes::None;
    m_hotZoneField = kNoDimension;
    SetActiveDimension(kNoDimension);
    UpdateTriadGraphics();
}

void QVxTriadModifierImpl::UpdateTriadGraphics()
{
    if (m_node)
        m_node->UpdateDisplayList(m_now.pending, m_zone.hotZone);
}

void QVxTriadModifierImpl::HighlightTriadNode(EHotZone zone, bool highlight)
{
    // The zone is only drawn, not made current: m_zone stays, and the next UpdateTriadGraphics
    // shows that one again.
    m_isHighlighted = highlight;
    if (m_node)
        m_node->UpdateDisplayList(m_now.pending, zone);
}

QVxTriadNode* QVxTriadModifierImpl::GetTriadNode() const
{
    return m_node.get();
}

ZOxSceneDoc* QVxTriadModifierImpl::SceneDoc() const
{
    return KAxDocUtil::GetActiveServerDocument();
}

// --- Hot zones -------------------------------------------------------------------------------------------------------

void QVxTriadModifierImpl::SelectableTriadSegments(uint32_t mask)
{
    // There is no early return for an unchanged mask, because m_secondSelectable starts at 0 and
    // must be filled even when the same mask is set again. Only the accessible observer is spared
    // the rebuilding.
    const bool isSame = std::exchange(m_selectable, mask) == mask;
    m_secondSelectable = mask;
    RebuildFields();
    if (m_isShown && !isSame)
        MakeAccessible();
    uint32_t field = 0;
    if (m_zone.hotZone && !(m_zone.hotZone & mask))
        m_zone = WAxTriadTypes::None;
    else if (m_zone.hotZone) {
        // A zone that is still selectable is dropped all the same if no field shows its value;
        // field 0 then becomes the active one.
        field = CurrentHotZoneField();
        if (field == kNoDimension) {
            SetHotZone(WAxTriadTypes::None);
            field = 0;
        }
    }
    SetActiveDimension(field);
}

void QVxTriadModifierImpl::SetHotZone(EHotZone zone)
{
    // The zone is set first because the field is looked up from the current zone. SetHotZoneOnly
    // leaves the field alone.
    m_zone = zone;
    SyncHotZoneField();
}

bool QVxTriadModifierImpl::IsSphereRotated() const
{
    return m_selectable & WAxTriadTypes::RotateSphere && !m_original.isEqualTo(m_now.pending);
}

bool QVxTriadModifierImpl::IsPlainTranslationTriad() const
{
    constexpr uint32_t kChangingParts = WAxTriadTypes::kAxialRotations | WAxTriadTypes::eFollowEdge |
                                        WAxTriadTypes::eDragRadius | WAxTriadTypes::eFollowEdgesSphere |
                                        WAxTriadTypes::EdgeArc;
    return !IsSphereRotated() && !(m_displayFlags & QVxTriadDisplayFlag::Displacement) &&
           !(m_selectable & kChangingParts);
}

QVxTriadModifierImpl::EHotZone QVxTriadModifierImpl::FirstSelectableHotZone() const
{
    // The lowest selectable bit with an action type wins, so the order of the enum values decides,
    // not the order in which a caller combined them. The zones listed below are tried only after
    // this scan finds nothing.
    for (uint32_t bit = 1; bit < WAxTriadTypes::EdgeArc; bit <<= 1)
        if (const auto zone = EHotZone(bit); m_selectable & bit && WAxTriadTypes::GetActionType(zone))
            return zone;
    for (const EHotZone zone : {WAxTriadTypes::RotateSphere, WAxTriadTypes::DragSphere, WAxTriadTypes::eFollowEdge,
                                WAxTriadTypes::eFollowEdgesSphere, WAxTriadTypes::eDragRadius})
        if (m_selectable & zone)
            return zone;
    return WAxTriadTypes::None;
}

// The hot zone in which the user drags what the field shows.
QVxTriadModifierImpl::EHotZone QVxTriadModifierImpl::SelectableHotZoneOfField(uint32_t field) const
{
    using T = WAxTriadTypes;
    const EHotZone own = field < m_fields.size() ? m_fields[field] : T::None;
    // Takes the first selectable zone in the order given. For a DragX field with only PlaneXY and
    // OriginSphere selectable, DragX and PlaneXZ fail and PlaneXY is the answer. A field out of
    // range, kNoDimension included, ends as None.
    const auto first = [&](std::initializer_list<EHotZone> zones) {
        const auto found = std::ranges::find_if(zones, [&](EHotZone zone) { return (m_selectable & zone) != 0; });
        return found == zones.end() ? T::None : *found;
    };
    switch (own) {
    case T::DragX:
        return first({T::DragX, T::PlaneXZ, T::PlaneXY, T::OriginSphere});
    case T::DragY:
        return first({T::DragY, T::PlaneYZ, T::PlaneXY, T::OriginSphere});
    case T::DragZ:
        return first({T::DragZ, T::PlaneYZ, T::PlaneXZ, T::OriginSphere});
    default:
        return first({own});
    }
}

void QVxTriadModifierImpl::ChooseHotZone()
{
    // While the user drags, the zone must not change under the hand; a drag by program doesn't
    // stop here.
    if (m_isDragging && !m_isByProgram)
        return;
    if (!m_zone.hotZone && HasActiveDimension()) {
        // Field 0 is also the fallback when no zone has a field, so it stands for the first
        // selectable zone rather than for its own.
        m_zone = m_activeField ? SelectableHotZoneOfField(m_activeField) : FirstSelectableHotZone();
        UpdateTriadGraphics();
    }
    // Before the first finished drag previousHotZone is None and there is nothing to reconcile;
    // the same holds when the zone is still that of the last drag.
    if (m_now.previousHotZone && m_zone.hotZone != m_now.previousHotZone)
        ReconcileRotation();
}

void QVxTriadModifierImpl::NotifyHover()
{
    // Brought up to date before the notifier is told, so that a command asking for the previous
    // scale during the hover gets the current one.
    m_now.previousScale = m_now.scale;
    if (m_notifier)
        m_notifier->OnMouseHover();
}

void QVxTriadModifierImpl::NotifyClick(const WAxTriadZone& zone)
{
    if (m_notifier)
        m_notifier->OnClick(zone);
}
