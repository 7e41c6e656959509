// The Parameters dialog: what leaves the document and comes into it, and how exported parameters are written.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/FormatExportBoolParamDlg.h"
#include "Command/Parameters/FormatExportParamDlg.h"
#include "WyKernel/SimpleParameters.h"
#include "ZOSrv/ProcessChangeRequestInfo.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Interaction/ManagedCommand.h"
#include "ZOUI/Util.h"

// Another module writes and reads the files, if there is one.
namespace {
// Both names serve twice: EnableExchange() looks them up to enable the buttons, and
// InvokeManagedCommand() looks them up again at the click.
constexpr std::wstring_view kExport = L"Rulekit.XmlExport", kImport = L"Rulekit.XmlImport";

// The result tells only that a command of this name was found, not that it did its work.
bool InvokeManagedCommand(std::wstring_view name)
{
    const ZOxManagedCommand* const command = ZOxManagedCommand::Find(name);
    if (command)
        ZOxUtil::InvokeCommand(command->CommandId(), nullptr, false);
    return command;
}
} // namespace

void EquationParamDlg::EnableExchange()
{
    m_exportButton.EnableWindow(!m_isReadOnly && ZOxManagedCommand::Find(kExport));
    m_importButton.EnableWindow(!m_isReadOnly && ZOxManagedCommand::Find(kImport));
}

void EquationParamDlg::OnExportParams()
{
    // Pending edits are applied first, and a failed apply stops the export, so the command never
    // starts with an edit that was refused.
    if (OnParamEqnApply(true).IsOk())
        InvokeManagedCommand(kExport);
}

void EquationParamDlg::OnImportParams()
{
    // The tests run in this order: apply, import, then GetDlg(), so the tree is touched only while
    // the dialog is still there.
    if (OnParamEqnApply(true).IsError() || !InvokeManagedCommand(kImport) || !GetDlg())
        return;
    RefreshTree(false);
    if (m_bImmediateUpdate)
        OnParamEqnUpdate();
}

void EquationParamDlg::OnFormatExportedParam()
{
    // The cast gives null when the focused row holds no real parameter, and then nothing opens.
    if (const auto real = TQuRefCast<KYxReal>(m_tree.GetParameter(m_tree.GetFocusedNode())))
        QVxFormatExportParamDlg(real).DoModal();
}

void EquationParamDlg::OnFormatExportedBoolParam()
{
    if (const auto boolean = TQuRefCast<KYxBool>(m_tree.GetParameter(m_tree.GetFocusedNode())))
        QVxFormatExportBoolParamDlg(boolean).DoModal();
}

void EquationParamDlg::OnLocalizeParam()
{
    const auto real = TQuRefCast<KYxReal>(m_tree.GetParameter(m_tree.GetFocusedNode()));
    if (!real)
        return;
    const auto request = MakeCounted<QVxEditParamEqnReq>(real);
    request->Localize();
    ProcessChangeRequest({request, m_document});
    // The displays follow whether or not the request succeeded, since its result is not looked at.
    if (GetDlg())
        UpdateAllDisplays(true);
}
