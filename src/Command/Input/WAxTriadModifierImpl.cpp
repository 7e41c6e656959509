/*
 * Joins the triad in the scene to the WAxTriad input it stands for: changes made to the input
 * arrive in OnUpdate, while drags and activation are reported outwards through the interactor. The
 * interactor is null at first, so methods that use it test it before. Hot zone, hot zone field and
 * active dimension are the shared state. EnterField brings them into line on either kind of
 * activation, after which MatchingRvec finds the value field to show from the input and the active
 * dimension.
 */
#include "Command/Input/WAxTriadModifierImpl.h"

#include "Command/Input/SynchronizedEdits.h"
#include "Command/Input/Triad.h"
#include "Command/Input/TriadEventArgs.h"

QVxWAxTriadModifierImpl::QVxWAxTriadModifierImpl(std::unique_ptr<QVxTriadModifierNotifier> notifier, WAxTriad& triad,
                                                 QVxTriadPlace place, uint32_t selectable, uint32_t associated,
                                                 const PkGeMatrix3d& start)
    : QVxTriadModifierImpl(nullptr, std::move(notifier), std::move(place), selectable, associated, start),
      m_triad(triad)
{
    // Registered last, when base and members are already set up. The input is held by reference,
    // so it has to outlive this view.
    m_triad.RegisterView(this);
}

QVxWAxTriadModifierImpl::~QVxWAxTriadModifierImpl() = default;

QVxWAxTriadModifierImpl* GetTriadViewOfModifier(const WAxModifier* modifier)
{
    // The cast gives null for a null modifier too, so callers needn't test before they ask.
    const auto* triad = dynamic_cast<const WAxTriad*>(modifier);
    return triad ? triad->GetTriadView() : nullptr;
}

ZOxSceneDoc* QVxWAxTriadModifierImpl::SceneDoc() const
{
    return m_interactor ? m_interactor->SceneDoc() : nullptr;
}

void QVxWAxTriadModifierImpl::InitialMatrix(const PkGeMatrix3d& matrix)
{
    // Drops the hot zone but hands the current free move type back in, so that a reset doesn't
    // change how the triad moves.
    ResetTriad(matrix, WAxTriadTypes::None, GetFreeMoveType());
}

PkGeMatrix3d QVxWAxTriadModifierImpl::GetInitialToPendingXformOfTriad() const
{
    // A triad that hasn't moved gives the identity. With pure shifts along x, an initial 10 and a
    // pending 15 give a shift of 5.
    return InitialMatrix().inverse() * GetPendingXformOfTriad();
}

// Not called for what the triad has done itself.
void QVxWAxTriadModifierImpl::OnUpdate(WAxInput&, WAxInputView*, WAxEventArgs& args)
{
    // The guard lives until the method returns, so both branches below run under it.
    const WAxTriadModifierNotifier::Silence silence(m_triad.GetNotifier());
    // A value change that isn't valid falls through to the second test, and arguments of other
    // kinds change nothing.
    if (const auto* typed = dynamic_cast<const WAxTriadValueChangedArgs*>(&args); typed && typed->IsValueValid())
        SetDimensionText(typed->Dimension(), typed->Text());
    else if (const auto* entered = dynamic_cast<const WAxModifierActiveDimensionChangedEventArgs*>(&args))
        SelectHotZoneFromField(entered->ActiveDimension(), entered->IsForceUpdateHotzone());
}

// --- Becoming active -------------------------------------------------------------------------------------------------

void QVxWAxTriadModifierImpl::EnterField()
{
    // Both requests are read first and cleared right after, so that each counts for one activation
    // only.
    const bool isFirst = m_triad.ActivateIntoFirstDimension(), isLast = m_triad.ActivateIntoLastDimension();
    m_triad.ActivateIntoFirstDimension(false);
    m_triad.ActivateIntoLastDimension(false);
    // A drag keeps the hot zone it has. Otherwise a request for the last of three dimensions
    // selects index 2 and one for the first selects 0. The last wins if both are set, and the test
    // of Dimensions() keeps the unsigned subtraction from wrapping when there are none.
    if ((isFirst || isLast) && !IsDragging()) {
        SetHotZone(WAxTriadTypes::None);
        UpdateHotZoneByActiveDimension(isLast && Dimensions() ? Dimensions() - 1 : 0);
    } else if (!HasActiveDimension() || (GetHotZone() && !IsHotZoneField(ActiveDimension()))) {
        // Reached when no dimension is active or the active one doesn't belong to the hot zone.
        // The field remembered in the hot zone has precedence over the first one.
        UpdateHotZoneByActiveDimension(GetHotZoneField() == kNoDimension ? 0 : GetHotZoneField());
    }
    // The remembered field has served its purpose by now; GetValueEntryState notes a new one only
    // while this is empty.
    SetHotZoneField(kNoDimension);
    RefreshValueEdits();
    UpdateTriadGraphics();
}

void QVxWAxTriadModifierImpl::OnInputActivated()
{
    EnterField();
}

void QVxWAxTriadModifierImpl::OnInputDeactivated()
{
    if (IsQuasiActive())
        return; // values can still be typed
    SetHotZone(WAxTriadTypes::None);
    SetActiveDimension(kNoDimension);
    UpdateTriadGraphics();
}

void QVxWAxTriadModifierImpl::QuasiActivate()
{
    // The interactor hears of it twice: before anything changes, and again once the field has been
    // entered.
    if (m_interactor)
        m_interactor->OnPreTriadQuasiActivate(&m_triad);
    QVxTriadModifierImpl::QuasiActivate();
    EnterField();
    if (m_interactor)
        m_interactor->OnTriadQuasiActivate(&m_triad);
}

void QVxWAxTriadModifierImpl::QuasiDeactivate(bool keepHotZone)
{
    QVxTriadModifierImpl::QuasiDeactivate(keepHotZone);
    // While the hot zone is kept, the interactor isn't told that the triad has let go.
    if (m_interactor && !keepHotZone)
        m_interactor->OnTriadQuasiDeactivate(&m_triad);
}

void QVxWAxTriadModifierImpl::SetManipulatorVisibility(bool visible)
{
    // An empty optional equals neither true nor false, so the first call gets through whichever
    // value it brings.
    if (m_visibility == visible)
        return;
    m_visibility = visible;
    QVxTriadModifierImpl::SetManipulatorVisibility(visible);
    // A disabled triad still remembers the wish and passes it to the base, but is neither
    // initialised nor deactivated.
    if (m_triad.Disabled())
        return;
    if (visible)
        Initialize();
    else
        Deactivate();
}

// --- Fields ----------------------------------------------------------------------------------------------------------

ZOxSynchronizedRvecs* QVxWAxTriadModifierImpl::MatchingRvec() const
{
    const ZOxRvecControllerMgr* values = m_triad.RvecControllerMgr();
    if (!values || !HasActiveDimension())
        return nullptr;
    ZOxSynchronizedRvecs* own = values->MatchingRvec({&m_triad, ActiveDimension()});
    // The triad's own field comes first; the surrogate modifier is asked only when there is none.
    return own ? own : values->MatchingRvec({m_triad.GetSurrogateModifier(), ActiveDimension()});
}

void QVxWAxTriadModifierImpl::RefreshValueEdits()
{
    if (!m_interactor)
        return;
    // The keys below are looked up by hot zone, so one is derived from the active dimension first
    // if none is set.
    if (!GetHotZone())
        UpdateHotZoneByActiveDimension(ActiveDimension());
    std::wstring key1, key2;
    auto* values = dynamic_cast<QVxSynchronizedRvecs*>(MatchingRvec());
    if (!values || !GetHotZone() || !GetMRUKeys(GetHotZone(), key1, key2))
        return;
    values->GetMtbEditCtrl().SetMRUNames(key1, key2);
    SynchronizeValueEntry(values->GetRVECState()->GetMessageTarget(), GetHotZone(), key1, key2);
}

ZOxState* QVxWAxTriadModifierImpl::GetValueEntryState()
{
    // An interactor without an active input is fine; only another active input rules this triad
    // out.
    if (!m_interactor || (m_interactor->ActiveInput() && m_interactor->ActiveInput() != &m_triad))
        return nullptr;
    m_interactor->BroadcastZedadaroStateActivation(); // there is an active field from now on
    // A field that was noted before stays. Otherwise the active dimension is taken if the hot zone
    // has it, and EnterField can come back to it later.
    if (GetHotZone() && GetHotZoneField() == kNoDimension) {
        if (IsHotZoneField(ActiveDimension()))
            SetHotZoneField(ActiveDimension());
        else
            SyncHotZoneField();
    }
    ZOxSynchronizedRvecs* values = MatchingRvec();
    return values ? values->GetRVECState() : nullptr;
}

void QVxWAxTriadModifierImpl::InsertTouchedText(const std::wstring& text)
{
    if (auto* values = dynamic_cast<QVxSynchronizedRvecs*>(MatchingRvec()))
        values->InsertText(text);
}

bool QVxWAxTriadModifierImpl::FocusHeadsUpDisplay(bool)
{
    if (!m_interactor)
        return false;
    m_interactor->SetFocusToHUD(true);
    if (ZOxRvecControllerMgr* values = m_interactor->RvecControllerMgr())
        values->SetUiSource(ZOxRvecControllerMgr::MiniToolbar);
    return false;
}

void QVxWAxTriadModifierImpl::OnValueStateChanged(EHotZone zone, bool isAccepted)
{
    ZOxMiniToolbar* toolbar = m_interactor ? m_interactor->GetToolbar() : nullptr;
    // Zones without a dimension have no item in the toolbar to mark.
    const uint32_t field = DimensionFromHotZone(zone);
    // A rejected value sets the Invalid entry to 1, an accepted one puts it back to 0.
    if (toolbar && field != kNoDimension)
        toolbar->SetItemInfo(m_interactor->LookupMTBxItemByInput(&m_triad, field), ZOxMiniToolbar::Invalid,
                             uint64_t(!isAccepted));
}

// --- Values ----------------------------------------------------------------------------------------------------------

std::vector<double> QVxWAxTriadModifierImpl::GetSnapValues() const
{
    return m_triad.GetSnapValues();
}

QVxTriadModifierImpl::EdgePath QVxWAxTriadModifierImpl::GetEdgePath() const
{
    const auto* triad = dynamic_cast<const WAxEntityTriad*>(&m_triad);
    if (!triad)
        return {};
    EdgePath path{{}, triad->GetEdgeBoolMap(), triad->GetNetXForm()};
    // Entities that don't yield a valid edge are left out of the path.
    for (const VYxENTITY& entity : triad->GetEntities())
        if (const VYxEDGE edge(entity); edge)
            path.edges.push_back(edge);
    return path;
}

void QVxWAxTriadModifierImpl::SetCurrentEdge(const VYxEDGE& edge)
{
    if (auto* triad = dynamic_cast<WAxEntityTriad*>(&m_triad))
        triad->SetCurrentEntity(edge);
}

const KYxUnitContext* QVxWAxTriadModifierImpl::UnitContextForHotZone(EHotZone zone) const
{
    return m_triad.GetUnitContext(zone);
}

// The value may stand behind another text, which goes then.
bool QVxWAxTriadModifierImpl::TellsOfSameText(EHotZone zone) const
{
    return m_triad.HasDisplayText(zone);
}

PkGeMatrix3d QVxWAxTriadModifierImpl::EditToWorld(ZOxView* view, const ZOxMiniToolbar*& toolbar) const
{
    // Without an interactor the base decides on both the matrix and the toolbar.
    if (!m_interactor)
        return QVxTriadModifierImpl::EditToWorld(view, toolbar);
    toolbar = m_interactor->GetToolbar();
    return m_interactor->ServerToEditingMatrix();
}

// --- Drags -----------------------------------------------------------------------------------------------------------

void QVxWAxTriadModifierImpl::OnDragReporting(const QVxTriadValues&)
{
    if (!m_interactor)
        return;
    m_interactor->CallInputEventSink(&m_triad, WAxModifierStartInteractiveDragEventArgs(&m_triad));
    // The toolbar follows a drag by the user, not one made by the program.
    if (!IsDraggedByProgram())
        m_interactor->UpdateMTBPosition();
}

void QVxWAxTriadModifierImpl::OnPositionChanged()
{
    if (m_interactor)
        m_interactor->CallInputEventSink(&m_triad, WAxModifierPositionChangedEventArgs(&m_triad, IsDraggedByProgram()));
}

void QVxWAxTriadModifierImpl::OnDragCancelled()
{
    const ZOxRvecControllerMgr* values = m_triad.RvecControllerMgr();
    // Without a controller the loop doesn't start. Fields of another kind, or without a match, are
    // passed over.
    for (uint32_t field = 0; values && field < Dimensions(); ++field)
        if (auto* value = dynamic_cast<QVxWAxSynchronizedRvecs*>(values->MatchingRvec({&m_triad, field})))
            value->ShowValue();
}
