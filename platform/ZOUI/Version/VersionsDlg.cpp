/*
 * Fills two fields of the dialog with the names of the releases that the active document's
 * database is marked with; without a document they stay untouched.
 */
#include "ZOUI/Version/VersionsDlg.h"

#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Version/SetVersionRequest.h"
#include "ZOUI/Version/Resources.h"

ZOxVersionsDlg::ZOxVersionsDlg(CWnd* parent) : ZOxDialog(IDD_VERSIONS, parent) {}

BOOL ZOxVersionsDlg::OnInitDialog()
{
    ZOxDialog::OnInitDialog();
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    if (!document)
        return TRUE;
    const auto show = [&](UINT control, ZOxSetZedadaroVersionRequest::EWhichVersion which) {
        CString name;
        // The strings must stand in the order of the marks: mark 2 loads string 397.
        name.LoadString(IDS_FIRST_VERSION + UINT(ZOxVersionMarks::Get(document->GetTQuDb(), which)));
        SetDlgItemText(int(control), name);
    };
    show(IDC_VERSIONS_CREATED, ZOxSetZedadaroVersionRequest::CreatedIn);
    show(IDC_VERSIONS_SAVED, ZOxSetZedadaroVersionRequest::SavedIn);
    return TRUE;
}
