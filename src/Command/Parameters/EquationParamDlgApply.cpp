// The Parameters dialog: turns what an editor holds into changes of the model.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "QvSrv/Assembly/AssemblyUtil.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"

EqnElementCtx EquationParamDlg::BuildEqnCtx(const TQuRef<KYxScalar>& parameter) const
{
    return BuildEqnElementCtx(parameter, GetDependencyTextOverrides());
}

// What they show of an assembly follows its update.
static void TellAssemblyModules()
{
    // Does nothing unless the active document is an assembly; a module that can't be found is
    // passed over.
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    if (!document || document->GetDocumentType() != QOxDocument::AssemblyDocument)
        return;
    const TQuInterfaceSet& modules = TQu::StaticInterfaceSet();
    const auto* views = modules.Find<QOxAssemblyDesignViewUtil>(JAxGuidForQOxAssemblyDesignViewUtil);
    if (const TQuRef<ZOxDesignView> view = ZOxDesignView::GetActiveDesignView(*document); view && views)
        views->OnUpdated(*view);
    if (const auto* assemblies = modules.Find<QOxAssemblyUtil>(JAxGuidForQOxAssemblyUtil))
        assemblies->OnUpdated(*document);
}

JAxResult EquationParamDlg::OnParamEqnApply(bool moveFocus)
{
    JAxResult result;
    TQuRef<KYxScalar> parameter = m_editing.parameter;
    if (!ParamEqnApply(result, parameter))
        return result;
    if (!GetDlg())
        return result; // the change has closed it
    if (result.IsOk()) {
        // Asked before RemoveEditors, which sets the column back to none.
        if (m_editing.column == PARAM_NAME)
            UpdateParameterRules(); // they go by names
        RemoveEditors();
        RefreshAfterOwnChange();
        if (m_filter != AllParameters)
            m_tree.FilterNodes();
        return result;
    }

    // The editor waits for a correction.
    if (moveFocus)
        m_tree.SetFocusedCell({m_editing.row, m_editing.column});
    if (CWnd* editor = GetEditor())
        editor->SetFocus();
    return result;
}

// Keeping can fail, and then the editor stays open with the refused text. Discarding always
// succeeds and takes an unnamed new row along.
bool EquationParamDlg::EndEditor(bool isKept)
{
    if (isKept)
        return OnParamEqnApply(false).IsOk();
    RemoveEditorsAndNewRow();
    return true;
}

CWnd* EquationParamDlg::GetEditor() const
{
    // The casts give the list one element type. CreateEditor closes the old editor before it opens
    // another, so the first one found is the open one.
    for (CWnd* editor : {static_cast<CWnd*>(m_editors.text.get()), static_cast<CWnd*>(m_editors.value.get()),
                         static_cast<CWnd*>(m_editors.values.get()), static_cast<CWnd*>(m_editors.checkBox.get()),
                         static_cast<CWnd*>(m_editors.tolerance.get()), static_cast<CWnd*>(m_editors.unit.get())})
        if (editor)
            return editor;
    return nullptr;
}

// Returns whether a change was attempted, with its outcome in result. False leaves result
// untouched: there was no editor, no parameter, an empty name or no difference. In the last two
// cases the editor is closed here.
bool EquationParamDlg::ParamEqnApply(JAxResult& result, TQuRef<KYxScalar>& parameter)
{
    if (!HasActiveEditor())
        return false;
    if (m_editing.isNaming) {
        CString name;
        m_editors.text->GetWindowText(name);
        if (name.empty()) { // the user has thought better of it
            RemoveEditorsAndNewRow();
            return false;
        }
        result = AddNewParameter(m_editing.kind, name, parameter);
        return true;
    }
    if (!parameter)
        return false;
    const std::optional<ParamData> data = GetChange(*parameter);
    // A changed tolerance or format counts even when the text is the same; EditParameter then gets
    // empty data along with those requests.
    if (!data && !HasChangedRequest()) {
        RemoveEditors();
        return false;
    }
    result = EditParameter(parameter, data.value_or(ParamData()));
    return true;
}

// What the open editor makes of the parameter; nothing when that is how it is.
std::optional<ParamData> EquationParamDlg::GetChange(const KYxScalar& parameter)
{
    const EqnElementCtx before = BuildEqnCtx(m_editing.parameter);
    ParamData data;
    const CString text = GetEditorText();
    // A name or unit can't be emptied, as an empty text counts as no change. A comment can, so it
    // is only compared.
    switch (m_editing.column) {
    case PARAM_NAME:
        data.SetName(text);
        return text.empty() || text == before.name ? std::nullopt : std::optional(data);
    case PARAM_UNIT:
        data.SetUnit(text);
        return text.empty() || text == before.unit ? std::nullopt : std::optional(data);
    case PARAM_KEY:
        data.SetKeyParameter(m_editors.checkBox->IsChecked());
        return data.isKey == parameter.IsKeyParameter() ? std::nullopt : std::optional(data);
    case PARAM_EXPORT:
        data.SetExported(m_editors.checkBox->IsChecked());
        return data.isExported == parameter.IsExportedParameter() ? std::nullopt : std::optional(data);
    case PARAM_COMMENT:
        data.SetComment(text);
        return text == before.comment ? std::nullopt : std::optional(data);
    case PARAM_EQUATION:
        // A custom choice is no value to write; ProcessCustomValue gets its turn before Enter or a
        // choice in the list applies anything.
        if (text == before.equation || IsCustomValueChosen())
            return std::nullopt;
        if (before.real && text.empty()) // a number is never empty: it stays
            return std::nullopt;
        // Enter alone doesn't write the value as the list does.
        if (m_editors.values && m_editors.values->GetCurSel() == FindString(before.equation, m_editing.parameter))
            return std::nullopt;
        // For a Boolean, whatever differs from the loaded message for true becomes false, so the
        // list has to offer exactly that text.
        if (before.real)
            data.SetEquation(text);
        else if (parameter.GetScalarType() == KYxScalar::BooleanScalar)
            data.SetBooleanValue(text == JAx::LoadJAxMessage(MSG_PARAM_TRUE));
        else
            data.SetStringValue(text);
        return data;
    }
    return std::nullopt;
}

CString EquationParamDlg::GetEditorText() const
{
    CString text;
    // A check box or a button gives an empty text. For a unit this means no change, which is why
    // UnitChooserDlgDoModal puts a text editor in the button's place before it applies.
    if (m_editors.value)
        return m_editors.value->GetValueAsString();
    if (m_editors.values && m_editors.values->GetCurSel() >= 0)
        m_editors.values->GetLBText(m_editors.values->GetCurSel(), text);
    else if (m_editors.text)
        m_editors.text->GetWindowText(text);
    return text;
}

bool EquationParamDlg::HasChangedRequest() const
{
    // The cast gives null for a parameter that isn't a real number, and its tolerance then counts
    // as unchanged.
    const auto real = TQuRefCast<KYxReal>(m_editing.parameter);
    const bool hasTolerance =
        m_editors.toleranceRequest && real && m_editors.toleranceRequest->GetTolerance() != real->GetTolerance();
    return hasTolerance || (m_editors.formatRequest && m_editors.formatRequest->GetRequestModified());
}

JAxResult EquationParamDlg::EditParameter(const TQuRef<KYxScalar>& parameter, const ParamData& data,
                                          std::optional<KYxReal::EComputeType> computeType)
{
    const auto steps = MakeCounted<QVxEditDimensionCompositeReq>();
    const auto edit = MakeCounted<QVxEditParamEqnReq>(parameter, data);
    if (computeType)
        edit->SetComputeType(*computeType);
    steps->AddRequest(edit);
    // CreateEquationEditor makes both requests together, so when one has changed the other exists
    // too. The tolerance goes in even if only the format has changed.
    if (HasChangedRequest()) {
        steps->AddRequest(m_editors.toleranceRequest);
        if (m_editors.formatRequest->GetRequestModified())
            steps->AddRequest(m_editors.formatRequest);
    }
    // Only an equation or a tolerance is followed by an update. A new comment, for example, goes
    // through alone even when the immediate update is on.
    const bool changesModel = m_editing.column == PARAM_EQUATION || m_editing.column == PARAM_TOLERANCE;
    return changesModel ? ProcessAndUpdate(steps) : ProcessChangeRequest({steps, m_document});
}

// One undo step, with the update that follows unless the user does that himself.
JAxResult EquationParamDlg::ProcessAndUpdate(const SmartPtr<QVxEditDimensionCompositeReq>& steps)
{
    // Null also when the immediate update is off, so this one pointer decides both on the added
    // update and on telling the assembly modules.
    const auto component = m_bImmediateUpdate ? TQuRefCast<KYxComponent>(m_designUnit) : nullptr;
    if (component)
        steps->AddRequest(MakeCounted<QVxPartialUpdateRequest>(component));
    const JAxResult result = ProcessChangeRequest({steps, m_document});
    if (component && result.IsOk())
        TellAssemblyModules();
    return result;
}

JAxResult EquationParamDlg::ProcessChangeRequest(const ZOxProcessChangeRequestInfo& info)
{
    // No click reaches the rows until they show the result.
    const HWND tree = m_tree.Handle();
    m_ownRequest = info.GetRequest().get();
    // EnableWindow returns whether the tree was disabled before. If it was, it stays so, and
    // enabling it is left to whoever disabled it.
    const bool hadFocus = ::GetFocus() == tree, wasDisabled = ::EnableWindow(tree, FALSE);
    const JAxResult result = info.ProcessChangeRequest();
    // Processing can close the dialog; then neither the tree nor the focus is touched again.
    if (!GetDlg())
        return result;
    if (!wasDisabled)
        ::EnableWindow(tree, TRUE);
    // Comes after enabling, since a disabled window can't take the focus.
    if (hadFocus)
        ::SetFocus(tree);
    m_ownRequest = nullptr;
    return result;
}

void EquationParamDlg::OnParamEqnUpdate()
{
    // What is still in the editor goes in first, so that the update takes it into account. A
    // refused value stops here, before the update.
    if (OnParamEqnApply(true).IsError() || !GetDlg())
        return;
    if (const auto component = TQuRefCast<KYxComponent>(m_designUnit))
        if (ProcessChangeRequest({MakeCounted<QVxPartialUpdateRequest>(component), m_document}).IsOk()) {
            TellAssemblyModules();
            if (m_document->IsLWResolvedState() && !component->IsUpToDate())
                JAxResult(MSG_QV_WAITS_FOR_FULL_ASSEMBLY).PostResult();
        }
    // The displays are renewed even when the update has failed, unless the dialog is gone.
    if (GetDlg())
        UpdateAllDisplays(true);
}

// Also the immediate update leaves it to the user to catch up with what he changed before he chose that.
void EquationParamDlg::RefreshUpdateButtonState()
{
    const auto component = TQuRefCast<KYxComponent>(m_designUnit);
    const bool isBehind = component && !component->IsUpToDate();
    // With the immediate update off the button is enabled whenever the dialog isn't read-only;
    // with it on, only while the component is behind.
    GetDlgItem(IDC_PARAM_UPDATE)->EnableWindow(!m_isReadOnly && (!m_bImmediateUpdate || isBehind));
}

// The list is still busy with the choice.
void EquationParamDlg::OnSelEndOk()
{
    // Applying destroys the list, which mustn't happen inside its own notification. By the time
    // the worker runs the list may be closed, so it is asked for again.
    JAxAsyncProvider::StartAsyncWorker(
        [this] {
            if (m_editors.values && !ProcessCustomValue())
                OnParamEqnApply(true);
        },
        {this});
}
