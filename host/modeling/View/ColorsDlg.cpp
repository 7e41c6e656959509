// The list of colour schemes in a dialog. The command of the active document fills it and hears what is chosen.
#include "Command/View/Display/Resources.h"
#include "KU/Document.h"
#include "MFC/Dialog.h"
#include "View/IconTextBox.h"
#include "View/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"

namespace {

class ColorsDlg : public CDialog
{
public:
    ColorsDlg() : CDialog(IDD_COLORS) {}

private:
    void DoDataExchange(CDataExchange* exchange) override { DDX_Control(exchange, ID_COLOR_SCHEMES, m_box); }
    BOOL OnInitDialog() override
    {
        CDialog::OnInitDialog();
        UpdateDialogControls(this, FALSE);
        return TRUE;
    }
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        return CDialog::OnCmdMsg(id, code, extra, info) || (document && document->OnCmdMsg(id, code, extra, info));
    }

    IconTextBox m_box;
};

class ColorsCommand : public ZOxCommandSupport
{
public:
    ColorsCommand() : ZOxCommandSupport(ID_COLORS) {}

    // Drawings have no command that fills it.
    bool ShouldEnable() const override
    {
        const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        return document && document->GetDocumentType() != QOxDocument::DrawingDocument;
    }
    void OnCommand() override { ColorsDlg().DoModal(); }
} s_colorsCommand;

} // namespace
