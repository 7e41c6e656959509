/*
 * Asks for a format and a file and writes the scene of the document there. The command runs the
 * dialog modally; OnOK turns the buttons into options, prompts for the file and has QVxSceneWriter
 * make the text.
 */
#include "DebugCommands/Model/WriteCsbCmd.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Model/Resources.h"
#include "DebugCommands/Model/SceneWriter.h"
#include "MFC/App.h"
#include "VOData/GroupNode.h"
#include "Windows/System/Path.h"
#include "Windows/System/WholeFile.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

static const QVxDebugTool<QVxDebugWriteCsbCmd> s_sceneWriter(7);

BEGIN_MESSAGE_MAP(QVxDebugWriteCsbCmd, ZOxDocCmd)
ON_COMMAND(ID_WRITE_SCENE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_WRITE_SCENE, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxDebugWriteCsbCmd::OnActivate()
{
    // The dialog lives only within this call, and so does its reference to the document.
    ZOxDocCmd::OnActivate();
    QVxDebugWriteCsbDlg(*GetDocument(), ZOxUtil::GetMainFrameWindow()).DoModal();
}

QVxDebugWriteCsbDlg::QVxDebugWriteCsbDlg(const ZOxSceneDoc& document, CWnd* parent)
    : CDialog(IDD_WRITE_SCENE, parent), m_document(document)
{
}

BOOL QVxDebugWriteCsbDlg::OnInitDialog()
{
    CDialog::OnInitDialog();
    // These match the defaults of QVxSceneWriterOptions; random colors stay off.
    CheckDlgButton(IDC_WRITE_SCENE_COALESCED, BST_CHECKED);
    CheckDlgButton(IDC_WRITE_SCENE_VRML, BST_CHECKED);
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void QVxDebugWriteCsbDlg::OnOK()
{
    QVxSceneWriterOptions options;
    options.hasCoalescedFaces = IsDlgButtonChecked(IDC_WRITE_SCENE_COALESCED);
    options.hasRandomColors = IsDlgButtonChecked(IDC_WRITE_SCENE_COLORS);
    // Only the SMF button is asked; whatever else is chosen means VRML.
    const bool isSmf = IsDlgButtonChecked(IDC_WRITE_SCENE_SMF);
    options.format = isSmf ? QVxSceneFormat::Smf : QVxSceneFormat::Vrml;

    ZOxFileDialog prompt(false, isSmf ? L"smf" : L"wrl", isSmf ? L"scratchDump.smf" : L"vrmlOut.wrl",
                         OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                         isSmf ? L"SMF Files (*.smf)|*.smf||" : L"VRML Files (*.wrl)|*.wrl||");
    if (prompt.DoModal() == IDOK) {
        const CWaitCursor wait;
        const TQuRef<VOxGroupNode>& root = m_document.GetSceneRoot();
        // The text is complete before the file is touched. A document without a scene root gives
        // an empty file, even without the VRML header. A true result means failure.
        if (WriteWholeFile(ToPath(prompt.GetPathName()), root ? QVxSceneWriter(options).Write(*root) : std::string()))
            TellUnwritten(prompt.GetPathName());
    }
    // The dialog closes also when the file prompt was cancelled.
    CDialog::OnOK();
}
