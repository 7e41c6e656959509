/*
 * Turns what happens in a value field into calls on the modifier's interactor. A field knows just
 * its modifier and a dimension index; view, interactor and hot zone are looked up anew in each
 * call, and a missing one makes the call do nothing or fall back to a default. Activations run
 * inside an ActivationScope, so the interactor can tell that a field caused them. Picking is a
 * pair: ActivateToPick enters it, and ReturnToPrimaryState leaves it while the triad is kept
 * quasi-active.
 */
#include "Command/Input/ModifierField.h"

#include "Command/Input/WAxTriadModifierImpl.h"
#include "Control/Dimension/RVECController.h"
#include "Control/ValueEntry/RealEditCtrlBase.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

namespace {
// While one exists, the step that begins belongs to a field.
class ActivationScope
{
public:
    explicit ActivationScope(WAxInteractor& interactor) : m_interactor(interactor)
    {
        m_interactor.ActivatingIntoZedadaroState(true);
    }
    // A copy would clear the flag when it ended, while the first scope was still in use.
    ActivationScope(const ActivationScope&) = delete;
    ActivationScope& operator=(const ActivationScope&) = delete;
    // Sets false rather than the earlier value, so scopes are not meant to nest.
    ~ActivationScope() { m_interactor.ActivatingIntoZedadaroState(false); }

private:
    WAxInteractor& m_interactor; // outlives the message, even if its command ends
};
} // namespace

QVxWAxTriadModifierImpl* QVxModifierField::GetTriadView() const
{
    return GetTriadViewOfModifier(m_modifier);
}

WAxTriadTypes::EHotZone QVxModifierField::GetHotZone() const
{
    const QVxWAxTriadModifierImpl* view = GetTriadView();
    const auto zones = view ? view->DimensionHotZones() : std::vector<WAxTriadTypes::EHotZone>();
    // With two zones the dimensions 0 and 1 are valid, and 2 gives None.
    return m_dimension < zones.size() ? zones[m_dimension] : WAxTriadTypes::None;
}

void QVxModifierField::Describe(QVxRealEditCtrlBase& edit) const
{
    const QVxWAxTriadModifierImpl* view = GetTriadView();
    if (!view)
        return;
    edit.SetUnitManager(view->GetUnitManager());
    const ZOxSceneDoc* document = GetInteractor() ? GetInteractor()->SceneDoc() : nullptr;
    if (const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr)
        edit.SetFragment(component->GetFragment());
    const KYxUnitSystem units = view->GetUnitManager() ? view->GetUnitManager()->System() : KYxUnitSystem();
    const uint32_t zone = GetHotZone();
    // The zone is tested as a bit mask, rotations first. Whatever matches neither test, None
    // included, becomes a plain number without an expected unit.
    if (zone & WAxTriadTypes::kRotations) {
        edit.SetEType(QVxRealEditCtrlBase::Angle);
        edit.SetExpectedUnit(units.Angle());
    } else if (zone & (WAxTriadTypes::kAxialDrags | WAxTriadTypes::DragSphere | WAxTriadTypes::eDragRadius)) {
        edit.SetEType(QVxRealEditCtrlBase::Length);
        edit.SetExpectedUnit(units.Length());
    } else {
        edit.SetEType(QVxRealEditCtrlBase::Number);
    }
}

void QVxModifierField::Activate(bool keepFocus) const
{
    WAxInteractor* interactor = GetInteractor();
    if (!interactor)
        return;
    // From here on the modifier that is stood for counts: its disabled state, its view and its
    // activation, not those of m_modifier.
    WAxModifier* standsFor = m_modifier->GetModifierBeingSurrogated();
    WAxModifier* target = standsFor ? standsFor : m_modifier;
    if (target->Disabled())
        return;
    // The zone is selected before the activation, and just if the target's view has that
    // dimension.
    if (QVxWAxTriadModifierImpl* view = GetTriadViewOfModifier(target); view && m_dimension < view->Dimensions())
        view->SelectHotZoneFromField(m_dimension, false);
    const ActivationScope scope(*interactor);
    if (interactor->ActiveInput() == target)
        interactor->Reactivate(target, keepFocus);
    else
        interactor->Activate(target, keepFocus);
}

void QVxModifierField::ActivateToPick() const
{
    WAxInteractor* interactor = GetInteractor();
    // The flag is off while Activate runs and on again afterwards, even if Activate returned early
    // for a disabled target. ReturnToPrimaryState needs it on.
    const bool picksGoOn = interactor && interactor->KeepTriadQuasiActive();
    if (picksGoOn)
        interactor->KeepTriadQuasiActive(false);
    Activate(true);
    if (!picksGoOn)
        return;
    interactor->KeepTriadQuasiActive(true);
    if (auto* controller = dynamic_cast<QVxRVECController*>(m_modifier->GetZedadaroState()))
        controller->SetFinishOnSatisfied(true);
}

void QVxModifierField::ReturnToPrimaryState() const
{
    WAxInteractor* interactor = GetInteractor();
    if (!interactor || !interactor->KeepTriadQuasiActive() || !interactor->PrimaryState())
        return;
    const ActivationScope scope(*interactor);
    // Must be read before the next call, which makes another input the active one.
    const bool wasActive = interactor->ActiveInput() == m_modifier;
    interactor->Activate(interactor->PrimaryState(), true);
    if (wasActive)
        interactor->QuasiActivate(m_modifier);
}

void QVxModifierField::RemovePreview() const
{
    WAxInteractor* interactor = GetInteractor();
    if (!interactor || !interactor->NeedRemovePreviewWhenMeasureStart())
        return;
    interactor->RemovePreviewResult();
    interactor->RemovePreviewGraphics();
}

void QVxModifierField::MakePreview() const
{
    if (WAxInteractor* interactor = GetInteractor())
        interactor->SchedulePreview();
}

void QVxModifierField::OnMeasuring(bool isStarted) const
{
    WAxInteractor* interactor = GetInteractor();
    if (!interactor)
        return;
    interactor->MeasureStarted(isStarted);
    if (!isStarted)
        interactor->SchedulePreview(); // even if nothing was measured
}
