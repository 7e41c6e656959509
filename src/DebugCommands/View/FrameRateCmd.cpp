// The command that measures how fast a view draws, and the dialog that asks how.
#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/View/FrameRateRequest.h"
#include "DebugCommands/View/Resources.h"
#include "JAxShared/TempFolder.h"
#include "MFC/Dialog.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/UIUtil.h"

class QVxDebugFrameRateDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDebugFrameRateDlg() : CDialog(IDD_FRAME_RATE) {}

    BOOL OnInitDialog() override
    {
        m_steps = 100;
        m_runs = 1;
        m_manipulation = QVxDebugFrameRateRequest::Roll;
        m_path = GetUsualPath();
        m_hasFile = false;
        CDialog::OnInitDialog();
        ZOxUIUtil::InitDialog(this);
        return TRUE;
    }

    SmartPtr<QVxDebugFrameRateRequest> MakeRequest() const
    {
        using Request = QVxDebugFrameRateRequest;
        return m_hasFile ? MakeCounted<Request>(m_runs, m_steps, m_manipulation, m_path)
                         : MakeCounted<Request>(m_runs, m_steps, m_manipulation);
    }

protected:
    void DoDataExchange(CDataExchange* exchange) override
    {
        CDialog::DoDataExchange(exchange);
        DDX_Text(exchange, IDC_FRAME_RATE_STEPS, m_steps);
        DDX_Text(exchange, IDC_FRAME_RATE_RUNS, m_runs);
        DDX_Radio(exchange, IDC_FRAME_RATE_ROLL, m_manipulation);
    }

private:
    static std::wstring GetUsualPath() { return FromPath(JAxGetTempFolder() / "FrameRate.frd"); }

    void OnBrowse()
    {
        m_path = L"frameRate.frd";
        ZOxFileDialog prompt(false, L".frd", m_path, OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                             L"Frame Rate Data (*.frd)|*.frd||");
        if (prompt.DoModal() != IDOK)
            return;
        m_path = prompt.GetPathName().IsEmpty() ? GetUsualPath() : std::wstring(prompt.GetPathName());
        m_hasFile = true;
    }

    int m_steps = -1, m_runs = -1;
    int m_manipulation = -1;
    std::wstring m_path;
    bool m_hasFile = false;
};

BEGIN_MESSAGE_MAP(QVxDebugFrameRateDlg, CDialog)
ON_BN_CLICKED(IDC_FRAME_RATE_BROWSE, OnBrowse)
END_MESSAGE_MAP()

class QVxDebugFrameRateCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugFrameRateCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override
    {
        ZOxDocCmd::OnActivate();
        QVxDebugFrameRateDlg dialog;
        if (dialog.DoModal() == IDOK)
            GetDocument()->ProcessNoTxnRequest(*dialog.MakeRequest()); // which may close the document
    }
};

BEGIN_MESSAGE_MAP(QVxDebugFrameRateCmd, ZOxDocCmd)
ON_COMMAND(ID_FRAME_RATE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_FRAME_RATE, OnUpdateCommand)
END_MESSAGE_MAP()

static const QVxDebugTool<QVxDebugFrameRateCmd> s_frameRateTool(11);
