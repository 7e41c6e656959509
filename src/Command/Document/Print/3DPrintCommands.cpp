/*
 * Holds the three 3D print commands and leads each to its window. The print command opens a small
 * dialog whose button posts the preview command, that command starts the shared preview and owns
 * the bar above it, and the service command asks in a dialog of its own before it saves a copy.
 * They share the job in QVx3DPrintContext and the bodies in QVxDataManager, so a job that moves
 * from the service dialog to the preview has to leave both as they are.
 */
#include "Command/Document/Print/3DPrintCommands.h"

#include "Command/Document/Print/3DPrintPreview.h"
#include "Command/Document/Print/Resources.h"
#include "Command/Document/Print/SendTo3DPrintServiceDialog.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Print/3DPrintContext.h"
#include "QvSrv/Print/DataManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOUI/3DPrintPreviewUtil.h"
#include "ZOUI/DocUtil.h"

IMPLEMENT_DYNAMIC(QVx3DPrintCmd, ZOxDocCmd)
BEGIN_MESSAGE_MAP(QVx3DPrintCmd, ZOxDocCmd)
ON_COMMAND(ID_3D_PRINT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_3D_PRINT, OnUpdateCommand)
END_MESSAGE_MAP()

IMPLEMENT_DYNAMIC(QVxSendTo3DPrintServiceCmd, ZOxDocCmd)
BEGIN_MESSAGE_MAP(QVxSendTo3DPrintServiceCmd, ZOxDocCmd)
ON_COMMAND(ID_3D_PRINT_SERVICE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_3D_PRINT_SERVICE, OnUpdateCommand)
END_MESSAGE_MAP()

IMPLEMENT_DYNAMIC(QVx3DPrintPreviewCmd, ZOxDocCmd)
BEGIN_MESSAGE_MAP(QVx3DPrintPreviewCmd, ZOxDocCmd)
ON_COMMAND(ID_3D_PRINT_PREVIEW, OnCommand)
ON_UPDATE_COMMAND_UI(ID_3D_PRINT_PREVIEW, OnUpdateCommand)
END_MESSAGE_MAP()

void QVx3DPrintCmdBase::OnUpdateCommand(CCmdUI* ui)
{
    ZOxDocCmd::OnUpdateCommand(ui);
    // Runs after the base class and can only disable, so whatever the base class has disabled
    // stays that way.
    if (!ZOxDocUtil::IsCommandEnabledInLWMode(GetActiveDocument()))
        ui->Enable(FALSE);
}

QVx3DPrintCmdGroup::QVx3DPrintCmdGroup(ZOxSceneDoc* document) : ZOxDocCommandGroup(document)
{
    Add(std::make_unique<QVx3DPrintCmd>(document));
    Add(std::make_unique<QVxSendTo3DPrintServiceCmd>(document));
    Add(std::make_unique<QVx3DPrintPreviewCmd>(document));
}

// --- The way to the preview ------------------------------------------------------------------------------------------

namespace {
class QVx3DPrintDialog : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVx3DPrintDialog() : QVxDialog(IDD_3D_PRINT) {}

private:
    void OnPreview()
    {
        // The preview is posted, not called, so that this modal dialog can close before the
        // preview builds its own document and frame.
        EndDialog(IDOK);
        PostCommandToActiveView(ID_3D_PRINT_PREVIEW);
    }
};

BEGIN_MESSAGE_MAP(QVx3DPrintDialog, QVxDialog)
ON_BN_CLICKED(IDC_PRINT_OPEN_PREVIEW, OnPreview)
END_MESSAGE_MAP()
} // namespace

void QVx3DPrintCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    QVx3DPrintDialog().DoModal();
}

// --- The preview -----------------------------------------------------------------------------------------------------

void QVx3DPrintPreviewCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    QVx3DPrintContext::Get()->ForgetOthers(KAxDocUtil::GetActiveServerDocument());
    // A preview that belongs to Save Copy As leaves the mesh export setting as it finds it.
    if (!ZOx3DPrintPreviewUtil::InSaveCopyAs())
        QVx3DPrintContext::Get()->SetMeshExportFor3dPrint(true);
    // The null document stands for the active one and also makes the preview a mode of its own.
    Start3DPrintPreview(nullptr, this);
}

// Works as a toggle: a second call destroys the window and creates none. If creation fails, m_hWnd
// stays null, and UpdateBar then does nothing.
void QVx3DPrintPreviewCmd::ShowBar(CFrameWnd* frame)
{
    if (m_bar.m_hWnd) {
        m_bar.DestroyWindow();
        return;
    }
    if (!m_bar.Create(frame, IDD_PREVIEW_BAR,
                      CBRS_ALIGN_TOP | CBRS_BORDER_BOTTOM | CBRS_TOOLTIPS | CBRS_FLYBY | CBRS_SIZE_DYNAMIC))
        return;
    frame->ShowControlBar(&m_bar, TRUE, FALSE);
    m_bar.GetNextDlgTabItem(nullptr)->SetFocus(); // who works with the keyboard has no other way out
}

void QVx3DPrintPreviewCmd::UpdateBar()
{
    if (m_bar.m_hWnd)
        m_bar.UpdateFacetAndSizeTexts();
}

// --- The print service -----------------------------------------------------------------------------------------------

void QVxSendTo3DPrintServiceCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    // Asked before the context is touched, so a refused document leaves the current job unchanged.
    if (!document || Check3DPrintDocument(document))
        return;
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    context.ForgetOthers(document);
    context.SetWorkFlowFlag(QVx3DPrintContext::PrintService);
    QVxDataManager& manager = *QVxDataManager::Instance();
    // UseMe is set once the dialog has committed its values, as on the way to the preview. Such a
    // job has been announced already, so it is neither announced again nor are the running
    // commands cancelled.
    if (!context.UseMe()) {
        if (!Announce3DPrintCommand(ID_3D_PRINT_SERVICE))
            return;
        RestartStaticCommands();
    }
    context.SetMeshExportFor3dPrint(true);
    // The restriction to selected bodies is set before the bodies are gathered, and both come
    // before the dialog, which measures them as it opens.
    manager.SetSelectedBodiesOnly(context.PrintSelected());
    manager.InitBodiesData(document);

    const intptr_t answer = QVxSendTo3DPrintServiceDialog().DoModal();
    if (answer == ID_3D_PRINT_PREVIEW)
        return; // which comes now; the job goes on
    if (answer == IDOK) {
        ZOx3DPrintPreviewUtil::SetIn3DPrint(true);
        SaveCopyAsFor3DPrint(kSavesForService);
    }
    // Cancelling comes here too, so every start that ends in this method is matched by an end, and
    // the job's data and settings are dropped.
    Announce3DPrintCommandEnd(ID_3D_PRINT_SERVICE);
    manager.ClearData();
    context.ResetMe();
    ZOx3DPrintPreviewUtil::SetIn3DPrint(false);
}
