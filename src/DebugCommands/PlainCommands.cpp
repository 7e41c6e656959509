// Developer tools that are there to be tried out: one opens a dialog, the others only run.
#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Resources.h"
#include "MFC/Dialog.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

class SemiIsolatedWorkflowDlg : public CDialog
{
public:
    explicit SemiIsolatedWorkflowDlg(CWnd* parent) : CDialog(IDD_SEMI_ISOLATED_WORKFLOW, parent) {}

    BOOL OnInitDialog() override
    {
        CDialog::OnInitDialog();
        ZOxUIUtil::InitDialog(this);
        // TRUE leaves the focus to Windows, which gives it to the first control that can take it.
        return TRUE;
    }
};

class QVxSemiIsolatedWorkflowTestCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxSemiIsolatedWorkflowTestCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override
    {
        ZOxDocCmd::OnActivate();
        // The dialog is a temporary that lives to the end of the statement. That is enough, as
        // DoModal returns only once it is closed.
        SemiIsolatedWorkflowDlg(ZOxUtil::GetMainFrameWindow()).DoModal();
    }
};

BEGIN_MESSAGE_MAP(QVxSemiIsolatedWorkflowTestCmd, ZOxDocCmd)
ON_COMMAND(ID_SEMI_ISOLATED_WORKFLOW, OnCommand)
ON_UPDATE_COMMAND_UI(ID_SEMI_ISOLATED_WORKFLOW, OnUpdateCommand)
END_MESSAGE_MAP()

class QVxDebugSuckerCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugSuckerCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}
};

// Both handlers are inherited and OnActivate is not overridden, so this command goes through the
// steps of ZOxDocCmd and adds none.
BEGIN_MESSAGE_MAP(QVxDebugSuckerCmd, ZOxDocCmd)
ON_COMMAND(ID_DEBUG_NOTHING, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DEBUG_NOTHING, OnUpdateCommand)
END_MESSAGE_MAP()

class QVxStartControlBreakCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxStartControlBreakCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}
};

BEGIN_MESSAGE_MAP(QVxStartControlBreakCmd, ZOxDocCmd)
ON_COMMAND(ID_START_CONTROL_BREAK, OnCommand)
ON_UPDATE_COMMAND_UI(ID_START_CONTROL_BREAK, OnUpdateCommand)
END_MESSAGE_MAP()

static const QVxDebugTool<QVxStartControlBreakCmd> s_controlBreakTool(9);
// No code here uses these objects by name. They are static, so their constructors run as the
// module is loaded; the order among source files is not fixed, so they must not rely on one
// another.
static const QVxDebugTool<QVxDebugSuckerCmd> s_emptyTool(13);
static const QVxDebugTool<QVxSemiIsolatedWorkflowTestCmd> s_workflowTool(20);
