#include "Command/Input/Triad.h"

#include "Command/Input/TriadEventArgs.h"
#include "Command/Input/WAxRVECState.h"
#include "Command/Input/WAxTriadModifierImpl.h"
#include "Command/Triad/TriadListener.h"
#include "JAxShared/XmlElement.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/InputFactory.h"
#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Interaction/RvecControllerMgr.h"
#include "ZOUI/Interaction/RvecDataSource.h"

using T = WAxTriadTypes;

namespace {
const wchar_t* GetDefaultText(T::EHotZone zone)
{
    return zone & T::kScales ? L"1.0" : L"0.0";
}

// The triads of an interactor share one listener, with which the user drags them.
std::shared_ptr<QVxTriadListener> ListenFor(const WAxInteractor* interactor)
{
    if (!interactor || !interactor->Command())
        return nullptr;
    static std::map<const WAxInteractor*, std::weak_ptr<QVxTriadListener>> listeners;
    std::erase_if(listeners, [](const auto& entry) { return entry.second.expired(); });
    std::weak_ptr<QVxTriadListener>& known = listeners[interactor];
    std::shared_ptr<QVxTriadListener> listener = known.lock();
    if (!listener) {
        known = listener = std::make_shared<QVxTriadListener>();
        interactor->Command()->GetFWCommand()->AddListener(listener.get(), true);
    }
    return listener;
}

// Those whose values a drag of the hot zone changes, each with its text.
std::vector<QVxTriadModifierImpl::Component> GetDraggedValues(T::EHotZone zone)
{
    std::vector<QVxTriadModifierImpl::Component> parts = QVxTriadModifierImpl::ComponentsOf(zone);
    if (zone == T::DragSphere)
        parts.push_back({zone, 0}); // has a field of its own, too
    return parts;
}
} // namespace

// --- Life ------------------------------------------------------------------------------------------------------------

WAxTriad::WAxTriad(WAxInteractor* interactor, std::wstring name, WAxToken token, std::wstring factory,
                   uint32_t selectable, uint32_t associated, const PkGeMatrix3d& start)
    : WAxModifier(interactor, std::move(token), std::move(name)), m_factory(std::move(factory)),
      m_listener(ListenFor(interactor))
{
    auto notifier = std::make_unique<WAxTriadModifierNotifier>(*this);
    m_notifier = notifier.get();
    m_view = std::make_unique<QVxWAxTriadModifierImpl>(
        std::move(notifier), *this,
        QVxTriadPlace(SceneDoc(), interactor ? interactor->UIArtifactsNode() : TQuRef<VOxGroupNode>()), selectable,
        associated, start);
    InitializeModifier(false);
    MakeDimensions();
}

WAxTriad::~WAxTriad()
{
    m_notifier->Disconnect();
    m_dimensions.clear();
    m_view.reset();
}

void WAxTriad::MakeDimensions()
{
    const std::vector<EHotZone> zones = m_view->DimensionHotZones();
    for (uint32_t dimension = 0; dimension < zones.size(); ++dimension)
        if (const auto [entry, isNew] = m_dimensions.try_emplace(dimension); isNew)
            entry->second.text = GetDefaultText(zones[dimension]);
}

WAxInputTypeFactory* WAxTriad::TriadTypeFactory()
{
    static WAxInputTypeFactory factory(L"Triad");
    return &factory;
}

WAxTriad* WAxTriad::MakeFromTriadFactory(const std::wstring& key, WAxInteractor* interactor, const std::wstring& name)
{
    return dynamic_cast<WAxTriad*>(TriadTypeFactory()->Make(key, interactor, name));
}

void WAxTriad::InitializeModifier(bool restore)
{
    WAxInteractor* interactor = Interactor();
    m_view->SetInteractor(interactor);
    m_view->Inert(Inert());
    m_view->InternalName(ToUtf8(InternalName()));
    if (interactor && interactor->Command())
        m_view->CommandName(L"CommandId" + std::to_wstring(interactor->Command()->CommandId()));
    if (restore)
        m_view->Initialize();
    RestoreTriadValueRestriction();

    const std::vector<EHotZone> zones = m_view->DimensionHotZones();
    std::vector<std::pair<uint32_t, std::wstring>> texts; // their events may change what is stored
    for (const auto& [dimension, data] : m_dimensions)
        if (dimension < zones.size() && !data.text.empty() && data.text != GetDefaultText(zones[dimension]))
            texts.emplace_back(dimension, data.text);
    for (const auto& [dimension, text] : texts)
        m_view->SetDimensionText(dimension, text);
    for (const auto& [zone, keys] : m_recentValueKeys)
        m_view->SetMRUKeys(zone, keys.first, keys.second);
    if (ZOxSceneDoc* document = SceneDoc())
        document->UpdateAllViews();
}

ZOxSceneDoc* WAxTriad::SceneDoc() const
{
    return Interactor() ? Interactor()->SceneDoc() : nullptr;
}

void WAxTriad::OnDisabledChanged()
{
    WAxModifier::OnDisabledChanged();
    if (Disabled()) {
        m_savedPosition = Position();
        for (auto& [dimension, data] : m_dimensions)
            if (m_view->HasDimensionText(dimension))
                data.text = m_view->GetDimensionText(dimension);
        CacheTriadValueRestriction();
        m_view->Deactivate();
        if (ZOxSceneDoc* document = SceneDoc())
            document->UpdateAllViews();
        return;
    }
    WAxInteractor* interactor = Interactor();
    if (interactor && interactor->IsPropertyPanel()) {
        const WAxTriadModifierNotifier::Silence silence(*m_notifier);
        InitializeModifier(true);
        return;
    }
    const uint64_t serial = GetSerial();
    InitializeModifier(true);
    if (SerialNumber::IsAlive(serial) && interactor && m_savedPosition && !m_savedPosition->isEqualTo(Position()))
        interactor->CallInputEventSink(this, WAxModifierPositionChangedEventArgs(this, false));
}

void WAxTriad::OnInteractorTerminate()
{
    for (auto& [dimension, data] : m_dimensions)
        data.state.reset();
    m_view->SetManipulatorVisibility(false);
}

void WAxTriad::OnPreRequestExecute()
{
    WAxModifier::OnPreRequestExecute();
    m_view->Deactivate();
}

void WAxTriad::OnRequestFailed()
{
    if (!Disabled())
        m_view->Initialize();
}

// --- As an input -----------------------------------------------------------------------------------------------------

std::wstring WAxTriad::Type() const
{
    return TriadTypeFactory()->Type();
}

WAxToken WAxTriad::Value() const
{
    const PkGeMatrix3d& start = m_view->InitialMatrix();
    const bool isUnchanged =
        start.isEqualTo(m_view->GetAppliedXformOfTriad()) && start.isEqualTo(m_view->GetPendingXformOfTriad());
    return WAxToken(isUnchanged ? L"Unchanged" : L"Changed");
}

bool WAxTriad::Satisfied() const
{
    const bool isUnchanged =
        m_view->GetScaleMatrix().isEqualTo(PkGeMatrix3d::kIdentity) && Value().Text() == L"Unchanged";
    return !isUnchanged && m_view->AllValuesValid();
}

void WAxTriad::OnActivated()
{
    m_view->OnInputActivated();
    WAxModifier::OnActivated();
}

void WAxTriad::OnDeactivated()
{
    WAxModifier::OnDeactivated();
    m_view->OnInputDeactivated();
}

ZOxState* WAxTriad::GetZedadaroState()
{
    ZOxState* state = m_view->GetValueEntryState();
    if (!state && m_activeDimension == kNoDimension && Interactor())
        Interactor()->BroadcastZedadaroStateActivation(); // which chooses the field
    if (QVxWAxRVECState* entry = state ? nullptr : GetRvecState(m_activeDimension))
        state = entry->GetController();
    if (auto* controller = dynamic_cast<QVxRVECController*>(state); controller && Interactor()->KeepTriadQuasiActive())
        controller->SetFinishOnSatisfied(true);
    return state;
}

void WAxTriad::QuasiActivate()
{
    WAxInteractor* interactor = Interactor();
    m_view->QuasiActivate();
    if (!interactor || !interactor->KeepTriadQuasiActive())
        return;
    const std::vector<EHotZone> zones = m_view->DimensionHotZones();
    if (m_activeDimension < zones.size())
        ClearDisplayText(zones[m_activeDimension]);
    WAxInputView* panel = PanelView();
    if (panel && panel == WAxActivationContext::GetContextInputView())
        UpdateAllViews(panel, WAxInputView::InteractorView, WAxTriadQuasiActivatedEventArgs(this));
    else
        UpdateAllViews(m_view.get(), WAxInputView::AllViews, WAxTriadQuasiActivatedEventArgs(this));
}

void WAxTriad::QuasiDeactivate(bool isSilent)
{
    const uint32_t dimension = m_activeDimension;
    m_view->QuasiDeactivate(isSilent);
    if (Interactor() && !isSilent)
        UpdateAllViews(m_view.get(), WAxInputView::AllViews, WAxTriadQuasiDeactivatedEventArgs(this, dimension));
}

bool WAxTriad::IsQuasiActive() const
{
    return Interactor() && Interactor()->QuasiActiveModifier() == this;
}

bool WAxTriad::CommandCompleting()
{
    const ZOxSynchronizedRvecs* edits = Interactor() ? m_view->MatchingRvec() : nullptr;
    return edits && edits->IsEditInProgress();
}

void WAxTriad::DeactivateModifier()
{
    m_view->Deactivate();
}

void WAxTriad::SetHudFocus(bool focus)
{
    m_view->FocusHeadsUpDisplay(focus);
}

// --- Place and drags -------------------------------------------------------------------------------------------------

PkGePoint3d WAxTriad::Position() const
{
    return PkGePoint3d::kOrigin + m_view->GetPendingXformOfTriad().translation();
}

PkGePoint3d WAxTriad::ZeroPosition() const
{
    return m_view->ZeroPosition();
}

PkGePoint3d WAxTriad::DimensionPosition(ZOxView* view, uint32_t dimension) const
{
    return m_view->DimensionPosition(Interactor() ? Interactor()->GetToolbar() : nullptr, view, dimension);
}

PkGePoint3d WAxTriad::DimensionClientPosition(ZOxView* view, uint32_t dimension) const
{
    return m_view->DimensionClientPosition(Interactor() ? Interactor()->GetToolbar() : nullptr, view, dimension);
}

bool WAxTriad::IsDragging() const
{
    return m_view->IsDragging();
}

void WAxTriad::ApplyDrag(const std::wstring& e1, const std::wstring& e2, const std::wstring& e3, EHotZone zone,
                         bool notify)
{
    const uint64_t serial = GetSerial();
    m_view->ApplyDrag(e1, e2, e3, zone, notify);
    if (SerialNumber::IsAlive(serial))
        UpdateDimensionText(zone);
}

void WAxTriad::ApplyDrag(const std::wstring& equation, EHotZone zone, bool notify)
{
    ApplyDrag(equation, {}, {}, zone, notify);
}

void WAxTriad::ApplyDrag(double d1, double d2, double d3, EHotZone zone, bool notify)
{
    const uint64_t serial = GetSerial();
    m_view->ApplyDrag(d1, d2, d3, zone, notify);
    if (SerialNumber::IsAlive(serial))
        UpdateDimensionText(zone);
}

void WAxTriad::ApplyDrag(double value, EHotZone zone, bool notify)
{
    ApplyDrag(value, 0, 0, zone, notify);
}

void WAxTriad::SilentDrag(const std::wstring& equation, EHotZone zone)
{
    m_view->SilentDrag(equation, zone);
    UpdateDimensionText(zone);
}

WAxTriad::EHotZone WAxTriad::GetHotZone() const
{
    return m_view->GetHotZone();
}

void WAxTriad::SetHotZone(EHotZone zone)
{
    m_view->SetHotZone(zone);
}

void WAxTriad::Reset(const PkGeMatrix3d& matrix, uint32_t selectable, uint32_t associated, EHotZone zone)
{
    m_view->InitialMatrix(matrix);
    m_view->SelectableTriadSegments(selectable);
    m_view->AssociatedTriadSegments(associated);
    m_view->SetHotZone(zone);
    m_savedPosition.reset();
    m_view->ResetDimensionTexts();
    m_view->ResetDisplayTexts();
    MakeDimensions();
    for (auto& [dimension, data] : m_dimensions) {
        data.text.clear();
        data.displayText.clear();
        data.hasDisplayText = false;
    }
    m_view->ResetScaleMatrix();
    m_view->UpdateTriadGraphics();
}

void WAxTriad::ResetTriad(const PkGeMatrix3d& matrix, EHotZone zone, EFreeMoveType freeMove)
{
    m_view->ResetTriad(matrix, zone, freeMove);
}

// --- Value fields ----------------------------------------------------------------------------------------------------

WAxTriad::DimensionData* WAxTriad::FindDimension(uint32_t dimension)
{
    const auto found = m_dimensions.find(dimension);
    return found == m_dimensions.end() ? nullptr : &found->second;
}

WAxTriad::EHotZone WAxTriad::HotZoneOf(uint32_t dimension) const
{
    const std::vector<EHotZone> zones = m_view->DimensionHotZones();
    return dimension < zones.size() ? zones[dimension] : T::None;
}

uint32_t WAxTriad::Dimensions() const
{
    return m_view->Dimensions();
}

uint32_t WAxTriad::DimensionFromHotZone(EHotZone zone) const
{
    return m_view->DimensionFromHotZone(zone);
}

void WAxTriad::ActivateDimension(uint32_t dimension, bool force)
{
    if (dimension == m_activeDimension && !force)
        return;
    const uint32_t previous = std::exchange(m_activeDimension, dimension);
    const uint64_t serial = GetSerial();
    UpdateAllViews(WAxActivationContext::GetContextInputView(), WAxInputView::AllViews,
                   WAxModifierActiveDimensionChangedEventArgs(this, previous, dimension, force));
    if (!SerialNumber::IsAlive(serial) || !Interactor())
        return;
    if (ZOxSynchronizedRvecs* edits = m_view->MatchingRvec())
        edits->ActivateInput();
    else
        Interactor()->Reactivate(this); // or activates it
}

void WAxTriad::UpdateHotZoneByActiveDimension(uint32_t dimension)
{
    m_view->UpdateHotZoneByActiveDimension(dimension);
}

std::wstring WAxTriad::GetDimensionText(uint32_t dimension) const
{
    const auto found = m_dimensions.find(dimension);
    return found != m_dimensions.end() && !found->second.text.empty() ? found->second.text
                                                                      : GetDefaultText(HotZoneOf(dimension));
}

void WAxTriad::SetDimensionText(WAxInputView* source, uint32_t dimension, const std::wstring& text)
{
    const bool isOwn = Interactor() && source == Interactor()->GetInteractorView();
    if (isOwn)
        ClearDisplayText(HotZoneOf(dimension));
    using Limit = WAxTriadValueRestriction;
    SetValueState(dimension, IsValueValid(dimension, text, isOwn ? Limit::Dragging : Limit::Typing));
    TakeDimensionText(source, dimension, text);
}

void WAxTriad::TakeDimensionText(WAxInputView* source, uint32_t dimension, const std::wstring& text)
{
    if (DimensionData* data = FindDimension(dimension))
        data->text = text;
    const uint64_t serial = GetSerial();
    WAxTriadValueChangedArgs args(this, dimension, text, GetValueState(dimension));
    UpdateAllViews(source, WAxInputView::AllViews, args);
    // The interactor knows what it has set, but the fields of its toolbar don't.
    const bool isOwn = SerialNumber::IsAlive(serial) && Interactor() && source == Interactor()->GetInteractorView();
    if (isOwn && RvecControllerMgr())
        RvecControllerMgr()->OnInputEvent(*this, args);
}

void WAxTriad::SetDimensionText(EHotZone zone, const std::wstring& text)
{
    SetDimensionText(Interactor() ? Interactor()->GetInteractorView() : nullptr, DimensionFromHotZone(zone), text);
}

void WAxTriad::SetDimensionText_Old(uint32_t dimension, const std::wstring& text)
{
    const uint64_t serial = GetSerial();
    m_view->SetDimensionText(dimension, text);
    if (DimensionData* data = SerialNumber::IsAlive(serial) ? FindDimension(dimension) : nullptr)
        data->text = text;
}

void WAxTriad::SetInitDimensionText(EHotZone zone, const std::wstring& text)
{
    if (DimensionData* data = FindDimension(DimensionFromHotZone(zone)))
        data->text = text;
}

// What the view has come to, of all that the hot zone changes.
void WAxTriad::UpdateDimensionText(EHotZone zone)
{
    for (const auto& part : GetDraggedValues(zone)) {
        const uint32_t dimension = DimensionFromHotZone(part.zone);
        if (DimensionData* data = FindDimension(dimension))
            data->text = m_view->GetDimensionText(dimension);
    }
}

std::wstring WAxTriad::GetEquation(EHotZone zone) const
{
    return m_view->GetEquation(zone);
}

bool WAxTriad::GetValueState(uint32_t dimension) const
{
    const EHotZone zone = HotZoneOf(dimension);
    return !zone || m_view->GetValueState(zone);
}

void WAxTriad::SetValueState(uint32_t dimension, bool isValid)
{
    if (const EHotZone zone = HotZoneOf(dimension))
        m_view->SetValueState(zone, isValid);
}

// --- Texts that are shown instead of a value

void WAxTriad::SetDisplayText(EHotZone zone, const std::wstring& text)
{
    SetInitDisplayText(zone, text);
    const uint32_t dimension = DimensionFromHotZone(zone);
    if (!FindDimension(dimension))
        return;
    if (ZOxRvecControllerMgr* fields = RvecControllerMgr())
        fields->SetDisplayText(WAxRvecModifierDataSource(this, dimension), text);
    SetValueState(dimension, true);
    UpdateAllViews(m_view.get(), WAxInputView::PanelView, WAxTriadValueChangedArgs(this, dimension, text, true));
}

void WAxTriad::SetInitDisplayText(EHotZone zone, const std::wstring& text)
{
    if (DimensionData* data = FindDimension(DimensionFromHotZone(zone))) {
        data->displayText = text;
        data->hasDisplayText = true;
    }
}

void WAxTriad::ClearDisplayText(EHotZone zone)
{
    const uint32_t dimension = DimensionFromHotZone(zone);
    DimensionData* data = FindDimension(dimension);
    if (!data || !data->hasDisplayText)
        return;
    data->displayText.clear();
    data->hasDisplayText = false;
    m_view->ForgetEntered(zone);
    if (ZOxRvecControllerMgr* fields = RvecControllerMgr())
        fields->ClearDisplayText(WAxRvecModifierDataSource(this, dimension));
}

std::wstring WAxTriad::GetDisplayText(EHotZone zone) const
{
    const auto found = m_dimensions.find(DimensionFromHotZone(zone));
    return found == m_dimensions.end() ? std::wstring() : found->second.displayText;
}

bool WAxTriad::HasDisplayText(EHotZone zone) const
{
    const auto found = m_dimensions.find(DimensionFromHotZone(zone));
    return found != m_dimensions.end() && found->second.hasDisplayText;
}

void WAxTriad::SetDrivenDimensionText(uint32_t dimension, const std::wstring& text, const std::wstring& displayText)
{
    const bool isInUse = Interactor() && (Interactor()->ActiveInput() == this || IsQuasiActive());
    if (isInUse && dimension == m_activeDimension)
        QuasiDeactivate(false);
    const EHotZone zone = HotZoneOf(dimension);
    if (DimensionData* data = FindDimension(dimension);
        data && IsValueValid(dimension, text, WAxTriadValueRestriction::Typing))
        data->text = text;
    if (zone) {
        // What drives the value knows no limits.
        auto limits = std::exchange(m_view->CacheTriadValueRestriction(), {});
        m_view->ApplyDrag(text, {}, {}, zone, false);
        m_view->CacheTriadValueRestriction() = std::move(limits);
    }
    SetDisplayText(zone, displayText);
}

void WAxTriad::SetDrivenDimensionText(EHotZone zone, const std::wstring& text, const std::wstring& displayText)
{
    SetDrivenDimensionText(DimensionFromHotZone(zone), text, displayText);
}

void WAxTriad::ResetDimensionTexts()
{
    m_view->ResetDimensionTexts();
}

void WAxTriad::ResetDisplayTexts()
{
    m_view->ResetDisplayTexts();
}

// --- The states of panels

void WAxTriad::DimensionData::SetPromptCallback() const
{
    if (state)
        state->SetDefaultPromptCallback(prompt.IsEmpty() ? std::function<CString()>()
                                                         : [text = prompt] { return text; });
}

void WAxTriad::SetDefaultPrompt(EHotZone zone, const std::wstring& prompt)
{
    if (DimensionData* data = FindDimension(DimensionFromHotZone(zone))) {
        data->prompt = prompt;
        data->SetPromptCallback();
    }
}

QVxWAxRVECState* WAxTriad::GetRvecState(uint32_t dimension) const
{
    const auto found = m_dimensions.find(dimension);
    return found == m_dimensions.end() ? nullptr : found->second.state.get();
}

void WAxTriad::SetRvecState(std::unique_ptr<QVxWAxRVECState> state, uint32_t dimension)
{
    if (DimensionData* data = FindDimension(dimension)) {
        data->state = std::move(state);
        data->SetPromptCallback();
    }
}

TQuRefConst<KYxReal> WAxTriad::GetParameter(uint32_t dimension) const
{
    const QVxWAxRVECState* state = GetRvecState(dimension);
    return state ? state->GetParameter() : nullptr;
}

void WAxTriad::OnDimTouch(const std::wstring& text)
{
    if (m_view->MatchingRvec())
        m_view->InsertTouchedText(text);
    else if (QVxWAxRVECState* state = GetRvecState(m_activeDimension))
        state->InsertText(text);
}

// --- Recent values

void WAxTriad::CommitMRUValues()
{
    for (auto& [dimension, data] : m_dimensions)
        if (data.state)
            data.state->CommitMRUValue();
}

bool WAxTriad::GetMRUKeys(EHotZone zone, std::wstring& key1, std::wstring& key2) const
{
    return m_view->GetMRUKeys(zone, key1, key2);
}

bool WAxTriad::GetMRUKeys(uint32_t dimension, std::wstring& key1, std::wstring& key2) const
{
    const EHotZone zone = HotZoneOf(dimension);
    return zone && GetMRUKeys(zone, key1, key2);
}

void WAxTriad::SetMRUKeys(EHotZone zone, const std::wstring& key1, const std::wstring& key2)
{
    m_recentValueKeys[zone] = {key1, key2};
    m_view->SetMRUKeys(zone, key1, key2);
}

// --- Texts, numbers and limits ---------------------------------------------------------------------------------------

double WAxTriad::LinearStringToDouble(const std::wstring& text, bool* isValid, EHotZone zone) const
{
    return m_view->LinearStringToDouble(text, isValid, zone);
}

double WAxTriad::AngularStringToDouble(const std::wstring& text, bool* isValid, EHotZone zone) const
{
    return m_view->AngularStringToDouble(text, isValid, zone);
}

double WAxTriad::UnitlessStringToDouble(const std::wstring& text, bool* isValid, EHotZone zone) const
{
    return m_view->UnitlessStringToDouble(text, isValid, zone);
}

const KYxUnitContext* WAxTriad::SetUnitContext(EHotZone zone, const KYxUnitContext* context)
{
    const KYxUnitContext* before = GetUnitContext(zone);
    if (context)
        m_unitContexts[zone] = context;
    else
        m_unitContexts.erase(zone);
    return before;
}

const KYxUnitContext* WAxTriad::GetUnitContext(EHotZone zone) const
{
    const auto found = m_unitContexts.find(zone);
    return found == m_unitContexts.end() ? nullptr : found->second;
}

void WAxTriad::SetCustomUnit(const KYxUnitComplex* unit)
{
    m_view->SetCustomUnit(unit);
}

bool WAxTriad::AllValuesValid() const
{
    return m_view->AllValuesValid();
}

bool WAxTriad::IsRangeValid(uint32_t dimension, double value, WAxTriadValueRestriction::EType type) const
{
    const EHotZone zone = HotZoneOf(dimension);
    return zone && !m_view->IsRangeRestricted(zone, value, type);
}

bool WAxTriad::IsValueValid(uint32_t dimension, const std::wstring& text, WAxTriadValueRestriction::EType type) const
{
    const EHotZone zone = HotZoneOf(dimension);
    return zone && !m_view->ValidateValueText(zone, text, type, false);
}

void WAxTriad::RestrictDragTo(EHotZone zone, WAx::ERelation relation1, const std::wstring& equation1,
                              WAx::ERelation relation2, const std::wstring& equation2,
                              WAxTriadValueRestriction::EType type)
{
    m_view->RestrictDragTo(zone, relation1, equation1, relation2, equation2, type);
}

void WAxTriad::ClearTriadValueRestriction()
{
    m_cachedRestrictions.clear();
    m_view->ClearTriadValueRestriction();
}

void WAxTriad::CacheTriadValueRestriction()
{
    m_cachedRestrictions.merge(m_view->CacheTriadValueRestriction());
}

void WAxTriad::RestoreTriadValueRestriction()
{
    for (auto& [zone, restriction] : std::exchange(m_cachedRestrictions, {}))
        m_view->RestoreTriadValueRestriction(std::move(restriction));
}

// --- The journal of properties ---------------------------------------------------------------------------------------

void WAxTriad::ExportProperties(KUxXmlElement& element, const WAxEventArgs* args) const
{
    WAxModifier::ExportProperties(element, args);
    const auto write = [&](uint32_t dimension) -> KUxXmlElement& {
        KUxXmlElement& child = element.push_back(KUxXmlElement(L"Dimension"));
        child[WAxProperties::s_triadDimension] = std::to_wstring(dimension);
        const auto found = m_dimensions.find(dimension);
        if (found == m_dimensions.end())
            return child;
        const DimensionData& data = found->second;
        child[WAxProperties::s_value] = data.hasDisplayText ? data.displayText : data.text;
        if (data.hasDisplayText) {
            child[WAxProperties::s_rawDrivenValue] = data.text;
            child[WAxProperties::s_valueState] = L"1";
        }
        return child;
    };
    if (!args) {
        for (uint32_t dimension = 0; dimension < Dimensions(); ++dimension)
            write(dimension);
        return;
    }

    uint32_t dimension = m_activeDimension;
    if (const auto* changed = dynamic_cast<const WAxTriadValueChangedArgs*>(args))
        dimension = changed->Dimension();
    else if (const auto* left = dynamic_cast<const WAxTriadQuasiDeactivatedEventArgs*>(args))
        dimension = left->DeactivatedDimension();
    KUxXmlElement& child = write(dimension);
    if (!child.attribute_exists(WAxProperties::s_valueState))
        child[WAxProperties::s_valueState] = GetValueState(dimension) ? L"1" : L"0";
    switch (args->Event()) {
    case WAxEventArgs::Activated:
    case WAxEventArgs::ActiveDimensionChanged:
    case WAxEventArgs::QuasiActivated:
        child[WAxProperties::s_Activated] = L"1";
        break;
    case WAxEventArgs::Deactivated:
    case WAxEventArgs::QuasiDeactivated:
        child[WAxProperties::s_Activated] = L"0";
        break;
    default:
        break;
    }
}

bool WAxTriad::ImportProperties(const KUxXmlElement& element, std::wstring*)
{
    const auto dimension =
        uint32_t(std::wcstoul(element.attribute_value(WAxProperties::s_triadDimension).c_str(), nullptr, 10));
    const EHotZone zone = HotZoneOf(dimension);
    const bool wasDriven = HasDisplayText(zone);
    const std::wstring shown = GetDisplayText(zone);
    if (element.attribute_value(WAxProperties::s_Activated) == L"1") {
        const bool isInUse = Interactor() && (Interactor()->ActiveInput() == this || IsQuasiActive());
        const WAxActivationContext context(PanelView());
        ActivateDimension(dimension, !isInUse);
    }
    if (!element.attribute_exists(WAxProperties::s_value))
        return true;
    const std::wstring value = element.attribute_value(WAxProperties::s_value);
    if (wasDriven && shown == value)
        return true;
    ClearDisplayText(zone);
    if (wasDriven || value != GetDimensionText(dimension)) {
        SetValueState(dimension, element.attribute_value(WAxProperties::s_valueState) != L"0");
        TakeDimensionText(PanelView(), dimension, value);
    }
    return true;
}

// --- What the triad reports ------------------------------------------------------------------------------------------

bool WAxTriad::OnTriadViewChanged(WAxEventArgs& args)
{
    if (const auto* start = dynamic_cast<const WAxTriadStartDragEventArgs*>(&args); start && !start->ProgrammaticDrag())
        for (const auto& part : GetDraggedValues(start->HotZone()))
            ClearDisplayText(part.zone);
    if (const auto* drag = dynamic_cast<const WAxTriadDragStepEventArgs*>(&args);
        drag && args.Event() != WAxEventArgs::DraggedUnchanged) {
        const bool isValid = args.Event() == WAxEventArgs::Dragged || args.Event() == WAxEventArgs::DragEnded;
        for (const auto& [zone, text] : GetDraggedValues(drag->HotZone())) {
            const uint32_t dimension = DimensionFromHotZone(zone);
            if (DimensionData* data = FindDimension(dimension)) {
                data->text = drag->Values().texts[text];
                SetValueState(dimension, isValid);
            }
        }
    }
    const uint64_t serial = GetSerial();
    UpdateAllViews(m_view.get(), WAxInputView::AllViews, args);
    return SerialNumber::IsAlive(serial);
}

bool WAxTriad::OnPreTriadViewChanged(WAxPreEventArgs& args)
{
    UpdateAllViews(m_view.get(), WAxInputView::AllViews, args);
    return !args.Rejected();
}

// --- Entities --------------------------------------------------------------------------------------------------------

void WAxEntityTriad::SetEntities(std::vector<VYxENTITY> entities, std::unordered_map<VYxEDGE, bool> edgeDirections)
{
    m_entities = std::move(entities);
    m_edgeDirections = std::move(edgeDirections);
}

bool WAxEntityTriad::GetSameDirAsUI(const VYxENTITY& entity) const
{
    const auto found = m_edgeDirections.find(VYxEDGE(entity));
    return found == m_edgeDirections.end() || found->second;
}

double WAxEntityTriad::GetEdgeArcRadius() const
{
    return GetTriadView()->GetEdgeArc().radius;
}

void WAxEntityTriad::SetEdgeArcRadius(double radius)
{
    GetTriadView()->GetEdgeArc().radius = radius;
}

double WAxEntityTriad::GetEdgeArcStartAngle() const
{
    return GetTriadView()->GetEdgeArc().startAngle;
}

void WAxEntityTriad::SetEdgeArcStartAngle(double angle)
{
    GetTriadView()->GetEdgeArc().startAngle = angle;
}

double WAxEntityTriad::GetEdgeArcEndAngle() const
{
    return GetTriadView()->GetEdgeArc().endAngle;
}

void WAxEntityTriad::SetEdgeArcEndAngle(double angle)
{
    GetTriadView()->GetEdgeArc().endAngle = angle;
}
