// What the triad in the scene reports, as events of its input.
#include "Command/Input/TriadEventArgs.h"
#include "JAxShared/Util.h"
#include "Util/UIUtil.h"
#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Interaction/RvecControllerMgr.h"

using T = WAxTriadTypes;

// While m_silences is set, the answer is false and no handler is asked, because && stops before
// the call; OnPreRestrictedDrag and OnPreDragEnd work the same way. The program flag is a plain
// false here, as OnDragStart has yet to say who drags.
bool WAxTriadModifierNotifier::OnPreDragStart(const WAxTriadZone& zone)
{
    WAxTriadPreStartDragEventArgs args(&m_triad, zone, false);
    return !m_silences && m_triad.OnPreTriadViewChanged(args);
}

void WAxTriadModifierNotifier::OnDragStart(const WAxTriadZone& zone, bool byProgram)
{
    if (m_silences)
        return;
    // Kept for the whole drag: OnDrag and the restricted and end events read it, until one of the
    // two end methods sets it back to false.
    m_isByProgram = byProgram;
    // Only a drag by the user reactivates the triad, and does so before the handlers hear of the
    // start.
    if (WAxInteractor* interactor = m_triad.Interactor(); interactor && !byProgram)
        interactor->Reactivate(&m_triad, true);
    WAxTriadStartDragEventArgs args(&m_triad, zone, byProgram);
    m_triad.OnTriadViewChanged(args);
}

void WAxTriadModifierNotifier::OnDrag(const WAxTriadZone& zone, const QVxTriadValues& values)
{
    if (m_silences)
        return;
    // Tells handlers whether more drag events will follow. While the user holds the left button
    // this is false, and once it is up, true. A program holds no button, so its drag events count
    // as final ones.
    const bool isEndComing = m_isByProgram || !JAxSharedUtil::IsKeyPressed(VK_LBUTTON);
    WAxTriadDragEventArgs args(&m_triad, zone, m_isByProgram, values, isEndComing);
    m_triad.OnTriadViewChanged(args);
}

bool WAxTriadModifierNotifier::OnPreRestrictedDrag(const WAxTriadZone& zone, const QVxTriadValues& values)
{
    WAxTriadPreRestrictedDragEventArgs args(&m_triad, zone, m_isByProgram, values);
    return !m_silences && m_triad.OnPreTriadViewChanged(args);
}

void WAxTriadModifierNotifier::OnRestrictedDrag(const WAxTriadZone& zone, const QVxTriadValues& values)
{
    if (m_silences)
        return;
    WAxTriadRestrictedDragEventArgs args(&m_triad, zone, m_isByProgram, values);
    m_triad.OnTriadViewChanged(args);
}

bool WAxTriadModifierNotifier::OnPreDragEnd(const WAxTriadZone& zone, const QVxTriadValues& values)
{
    WAxTriadPreEndDragEventArgs args(&m_triad, zone, m_isByProgram, values);
    return !m_silences && m_triad.OnPreTriadViewChanged(args);
}

// The translation is read as a point measured from the origin, not as an offset from the triad's
// old place. If it is (5, 0, 0) and the triad stands at (5, 0, 0), the answer is false.
bool WAxTriadModifierNotifier::HasMoved(const PkGeMatrix3d& applied) const
{
    return !m_triad.Position().isEqualTo(PkGePoint3d::kOrigin + applied.translation());
}

void WAxTriadModifierNotifier::OnDragEnd(const WAxTriadZone& zone, const QVxTriadValues& values, bool isCancelled,
                                         const PkGeMatrix3d& applied)
{
    if (m_silences)
        return;
    // Reset before any handler runs, so that what a handler sets off doesn't inherit this drag's
    // flag. The events below use the local copy.
    const bool byProgram = std::exchange(m_isByProgram, false);
    WAxTriad& triad = m_triad;
    WAxTriadEndDragEventArgs args(&triad, zone, byProgram, isCancelled, values);
    if (!triad.OnTriadViewChanged(args))
        return;
    WAxInteractor* interactor = triad.Interactor();
    // The position event is left out only if the triad stands where applied puts it and the
    // interactor is showing its mini toolbar.
    if (HasMoved(applied) || !interactor || !interactor->IsDisplayingMiniToolbar()) {
        WAxModifierPositionChangedEventArgs moved(&triad, byProgram);
        if (!triad.OnTriadViewChanged(moved))
            return;
    }
    if (interactor && !byProgram) {
        interactor->UpdateMTBPosition(); // or it could cover the arrow
        interactor->Reactivate(&triad);
    }
}

void WAxTriadModifierNotifier::OnRestrictedDragEnd(const WAxTriadZone& zone, const QVxTriadValues& values,
                                                   bool isCancelled, const PkGeMatrix3d& applied)
{
    if (m_silences)
        return;
    const bool byProgram = std::exchange(m_isByProgram, false);
    WAxTriadRestrictedEndDragEventArgs args(&m_triad, zone, byProgram, isCancelled, values);
    // Stricter than OnDragEnd: a triad that hasn't moved raises no position event, whatever the
    // toolbar does, and the interactor is left alone.
    if (m_triad.OnTriadViewChanged(args) && HasMoved(applied)) {
        WAxModifierPositionChangedEventArgs moved(&m_triad, false);
        m_triad.OnTriadViewChanged(moved);
    }
}

// The clicked hot zone becomes the current one, and the user may type its value.
void WAxTriadModifierNotifier::OnClick(const WAxTriadZone& zone)
{
    WAxInteractor* interactor = m_triad.Interactor();
    WAxTriadPreClickEventArgs args(&m_triad, zone.hotZone);
    if (m_silences || !m_triad.OnPreTriadViewChanged(args) || !interactor)
        return;
    // Has to be read before SetHotZone below, or the clicked zone would look like the current one
    // every time.
    const bool isOther = m_triad.GetHotZone() != zone.hotZone;
    // The origin sphere and the planes lead to no single dimension here, so just the hot zone is
    // set. Other zones activate the dimension that belongs to them, once the triad itself is
    // active.
    if (zone.hotZone & (T::OriginSphere | T::kPlanes)) {
        if (isOther) {
            m_triad.SetHotZone(zone.hotZone);
            interactor->Reactivate(&m_triad);
        } else {
            interactor->Activate(&m_triad);
        }
    } else {
        // If a triad is to stay quasi-active but this one can't be it, the active input is dropped
        // first, so that the next call starts from none.
        if (interactor->KeepTriadQuasiActive() && !interactor->KeepGivenTriadQuasiActive(m_triad))
            interactor->Activate(nullptr);
        interactor->Activate(&m_triad);
        if (isOther)
            m_triad.ActivateDimension(m_triad.DimensionFromHotZone(zone.hotZone), true);
    }
    interactor->UpdateMTBPosition();
    if (!m_isByProgram)
        QVxUIUtil::SetHUDFieldFocusAndSelection(true, true);
    if (ZOxRvecControllerMgr* fields = interactor->RvecControllerMgr())
        fields->SetFocus(ZOxRvecControllerMgr::MiniToolbar, true);
}

void WAxTriadModifierNotifier::OnMouseHover()
{
    if (m_silences)
        return;
    WAxTriadHoverEventArgs args(&m_triad);
    args.MarkAsPrivate();
    m_triad.OnTriadViewChanged(args);
}

void WAxTriadModifierNotifier::OnValueChanged(const WAxTriadZone& zone, const QVxTriadValues& values, bool isChanged)
{
    if (m_silences)
        return;
    if (WAxInteractor* interactor = m_triad.Interactor()) {
        // While a triad is kept quasi-active, the active input may be a different one, so the
        // triad has to be compared with the quasi-active modifier. Otherwise a changed value would
        // take the activation away from that input.
        const WAxInput* current =
            interactor->KeepTriadQuasiActive() ? interactor->QuasiActiveModifier() : interactor->ActiveInput();
        if (current != &m_triad)
            interactor->ActivateProperly(&m_triad);
    }
    // A changed value travels as a drag event, marked as by program and with no end coming, so
    // handlers of drags get it without extra code.
    WAxTriadDragEventArgs args(&m_triad, zone, true, values, false, isChanged);
    m_triad.OnTriadViewChanged(args);
}

void WAxTriadModifierNotifier::OnActiveDimensionChanged(uint32_t field)
{
    // Just noted: no event is raised and ActivateDimension isn't called, since the change has
    // already happened.
    m_triad.m_activeDimension = field;
}

void WAxTriadModifierNotifier::OnSynchronizeValueEntry(const WAxTriadZone& zone, CCmdTarget* fields,
                                                       const std::wstring& key1, const std::wstring& key2)
{
    // Done even while events are silenced; without an interactor there is nothing to synchronize.
    if (WAxInteractor* interactor = m_triad.Interactor())
        interactor->SynchronizeRVECProperties(&m_triad, zone.action, zone.axis, fields, key1, key2);
}
