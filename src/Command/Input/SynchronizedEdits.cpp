#include "Command/Input/SynchronizedEdits.h"

#include "Command/Input/Triad.h"
#include "Command/Input/TriadEventArgs.h"
#include "Command/Input/WAxTriadModifierImpl.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

#include <algorithm>

using Event = ZOxMiniToolbarNotifier;
using Manager = ZOxRvecControllerMgr;
using MTB = ZOxMiniToolbar;

std::unique_ptr<ZOxSynchronizedRvecs> MakeSynchronizedEdits(const ZOxRvecDataSource& source, Manager& manager,
                                                            MTB& toolbar, const std::wstring& item)
{
    std::unique_ptr<ZOxSynchronizedRvecs> edits;
    if (dynamic_cast<const WAxEditEditorDataSource*>(&source))
        edits = std::make_unique<QVxSynchronizedEdits>(toolbar, item);
    else
        edits = std::make_unique<QVxWAxSynchronizedRvecs>(manager, toolbar, item);
    edits->SetDataSource(&source);
    return edits;
}

// --- Values ----------------------------------------------------------------------------------------------------------

bool QVxWAxSynchronizedRvecs::IsOf(const WAxInput* input, uint32_t dimension) const
{
    return input && input == m_source.Modifier() && dimension == m_source.Dimension();
}

void QVxWAxSynchronizedRvecs::SetDataSource(const ZOxRvecDataSource* source)
{
    const auto* given = dynamic_cast<const WAxRvecModifierDataSource*>(source);
    const WAxRvecModifierDataSource next = given ? *given : WAxRvecModifierDataSource();
    if (next.IsSameAs(m_source))
        return; // what is being typed stays
    m_source = next;
    CancelEditing();
    GetField().Describe(GetMtbEditCtrl());
    ShowValue();
}

CString QVxWAxSynchronizedRvecs::GetCommittedText() const
{
    const auto* triad = dynamic_cast<const WAxTriad*>(m_source.Modifier());
    if (triad && triad->HasDisplayText(GetField().GetHotZone()))
        return triad->GetDisplayText(GetField().GetHotZone());
    const QVxWAxTriadModifierImpl* view = GetField().GetTriadView();
    return view && view->HasDimensionText(m_source.Dimension()) ? view->GetDimensionText(m_source.Dimension())
                                                                : m_source.Text();
}

void QVxWAxSynchronizedRvecs::ShowValue()
{
    if (m_source.Modifier())
        ShowText(GetCommittedText(), m_source.IsValid());
}

bool QVxWAxSynchronizedRvecs::IsValid(const CString& text)
{
    QVxWAxTriadModifierImpl* view = GetField().GetTriadView();
    return !view || !view->TryEquation(GetField().GetHotZone(), text, false);
}

// OK and the preview wait until the value is one again.
void QVxWAxSynchronizedRvecs::OnValidated(const CString& text, bool isValid)
{
    if (!isValid)
        m_source.InvalidValue(text);
    if (!m_source.Modifier() || m_source.IsValid() == isValid)
        return;
    m_source.SetValid(isValid);
    if (WAxInteractor* interactor = GetField().GetInteractor())
        interactor->SchedulePreview();
}

void QVxWAxSynchronizedRvecs::Commit(const CString& text)
{
    if (!m_source.Modifier())
        return;
    const JAxScopedFlag updating = BeginUpdate();
    if (auto* triad = dynamic_cast<WAxTriad*>(m_source.Modifier()))
        triad->ClearDisplayText(GetField().GetHotZone());
    if (m_source.Modifier()) // it may have gone with the text
        m_source.Modifier()->SetDimensionText_Old(m_source.Dimension(), text);
}

void QVxWAxSynchronizedRvecs::OnDimensionsHidden()
{
    const WAxInteractor* interactor = GetField().GetInteractor();
    if (interactor && interactor->CommandControlsTransactionWrapper())
        RollbackPreview();
}

// --- What the user does to the item

void QVxWAxSynchronizedRvecs::ProcessMTBEvent(Event::EEventType type, const Event::EventArgs& args)
{
    if (IsUpdating() || !m_source.Modifier())
        return;
    if (type == Event::Committed)
        return CommitEditing();
    GetManager().SetUiSource(Manager::MiniToolbar);
    if (type == Event::DropDownOpening) {
        ShowCommandsInMenu();
        AddRecentValuesToMenu();
        ActivateState(true);
    } else if (type == Event::Clicked && args.parent.empty()) {
        ActivateInput();
    } else {
        QVxSynchronizedRvecs::ProcessMTBEvent(type, args);
    }
}

// --- What happens to the input

void QVxWAxSynchronizedRvecs::OnInputEvent(const WAxEventArgs& args)
{
    WAxModifier* modifier = m_source.Modifier();
    if (IsUpdating() || !modifier)
        return;

    if (const auto* drag = dynamic_cast<const WAxTriadDragTypeArgs*>(&args)) {
        const auto parts = QVxTriadModifierImpl::ComponentsOf(drag->HotZone());
        const auto own = std::ranges::find(parts, GetField().GetHotZone(), &QVxTriadModifierImpl::Component::zone);
        if (own == parts.end() || args.Event() == WAxEventArgs::DragStarted)
            return;
        const auto* distances = dynamic_cast<const WAxTriadDragDistArgs*>(&args);
        const bool isRefused =
            args.Event() == WAxEventArgs::RestrictedDragged || args.Event() == WAxEventArgs::RestrictedDragEnded;
        ShowText(isRefused && distances ? CString(distances->Values().texts[own->text]) : GetCommittedText(),
                 !isRefused);
        return;
    }
    if (const auto* typed = dynamic_cast<const WAxTriadValueChangedArgs*>(&args)) {
        if (typed->Dimension() == m_source.Dimension())
            ShowText(typed->Text(), typed->IsValueValid());
        return;
    }

    const bool isEntered = args.Event() == WAxEventArgs::Activated || args.Event() == WAxEventArgs::QuasiActivated ||
                           args.Event() == WAxEventArgs::ActiveDimensionChanged;
    if (!IsEditInProgress() && m_source.IsValid())
        ShowValue();
    // A panel has a field of its own.
    if (isEntered && modifier->ActiveDimension() == m_source.Dimension() &&
        !WAxActivationContext::GetContextInputView() && !modifier->Interactor()->IsActivatingIntoZedadaroState())
        SetFocus(Manager::MiniToolbar, true);
}

// --- Recent values

void QVxWAxSynchronizedRvecs::UpdateMRUNames() const
{
    const auto* triad = dynamic_cast<const WAxTriad*>(m_source.Modifier());
    std::wstring command, value;
    if (!triad || !triad->GetMRUKeys(m_source.Dimension(), command, value)) {
        command = GetToolbar().ToolbarId();
        const std::wstring name = m_source.Modifier() ? m_source.Modifier()->InternalName() : std::wstring();
        value = name.empty() ? GetItem() : name + std::to_wstring(m_source.Dimension());
    }
    const_cast<QVxWAxSynchronizedRvecs*>(this)->GetMtbEditCtrl().SetMRUNames(command, value);
}

void QVxWAxSynchronizedRvecs::CommitValueToMRU()
{
    const auto* triad = dynamic_cast<const WAxTriad*>(m_source.Modifier());
    const bool isShownOnly = triad && triad->HasDisplayText(GetField().GetHotZone());
    if (m_source.Modifier() && !m_source.Modifier()->Locked() && !isShownOnly)
        QVxSynchronizedRvecs::CommitValueToMRU();
}

// --- Plain texts -----------------------------------------------------------------------------------------------------

void QVxSynchronizedEdits::ProcessMTBEvent(Event::EEventType type, const Event::EventArgs&)
{
    if (type == Event::TextChanged && !m_isUpdating)
        UpdateFrom(Manager::MiniToolbar, false);
    else if (type == Event::Committed)
        CommitEditing();
}

void QVxSynchronizedEdits::OnDialogEvent(bool commitsImmediately)
{
    if (!m_isUpdating && IsWindow(m_dialogField))
        UpdateFrom(Manager::Dialog, commitsImmediately);
}

void QVxSynchronizedEdits::UpdateFrom(int source, bool commit)
{
    std::wstring text;
    if (source == Manager::Dialog && IsWindow(m_dialogField))
        text = ::GetWindowText(m_dialogField);
    else
        m_toolbar.GetItemInfo(m_item, MTB::ValueText, text);
    const JAxScopedFlag updating(m_isUpdating);
    ShowText(text);
    if (!commit)
        return m_sink.ScheduleUpdate(source);
    m_sink.CancelPendingUpdate();
    if (WAxEditor* editor = m_source.Editor())
        editor->Set(text);
}

void QVxSynchronizedEdits::ShowText(const std::wstring& text)
{
    std::wstring shown;
    if (m_toolbar.GetItemInfo(m_item, MTB::ValueText, shown) && shown != text)
        m_toolbar.SetItemInfo(m_item, MTB::ValueText, std::wstring_view(text));
    if (IsWindow(m_dialogField) && ::GetWindowText(m_dialogField) != text)
        ::SetWindowText(m_dialogField, text);
}

void QVxSynchronizedEdits::SetDataSource(const ZOxRvecDataSource* source)
{
    const auto* given = dynamic_cast<const WAxEditEditorDataSource*>(source);
    if ((given ? given->Editor() : nullptr) == m_source.Editor())
        return;
    m_sink.CancelPendingUpdate();
    m_source = WAxEditEditorDataSource(given ? given->Editor() : nullptr);
    if (m_source.Editor())
        CancelEditing();
}

void QVxSynchronizedEdits::CancelEditing()
{
    m_sink.CancelPendingUpdate();
    const JAxScopedFlag updating(m_isUpdating);
    ShowText(m_source.Text());
}

void QVxSynchronizedEdits::OnInputEvent(const WAxEventArgs&)
{
    if (m_isUpdating || IsEditInProgress() || !m_source.Editor())
        return;
    CancelEditing();
    if (IsWindow(m_dialogField))
        EnableWindow(m_dialogField, m_source.Editor()->IsEnabled());
}

void QVxSynchronizedEdits::SetFocus(int source, bool selectAll)
{
    if (source == Manager::Dialog && IsWindow(m_dialogField)) {
        ::SetFocus(m_dialogField);
        return;
    }
    m_toolbar.SetItemInfo(m_item, MTB::HasFocus, uint64_t(true));
    if (selectAll)
        m_toolbar.SetItemInfo(m_item, MTB::SelectsAll, uint64_t(true));
}
