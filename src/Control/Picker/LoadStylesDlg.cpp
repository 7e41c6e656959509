/*
 * Runs the common part of the dialogs that load styles from a file: a box of files, a browse
 * button and a list of what the chosen file holds. Opening the dialog, browsing and choosing in
 * the box all end in LoadSelectedFile, which empties the list and lets the derived class fill it
 * through ReadFile. OK passes the selection to AddToDocument before the dialog closes.
 */
#include "Control/Picker/LoadStylesDlg.h"

#include "Control/Picker/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/Util.h"
#include "MFC/App.h"
#include "Util/DialogUtil.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/UIUtil.h"

QVxLoadStylesDlg::QVxLoadStylesDlg(const Form& form, ZOxSceneDoc* document, CPickListCtrl& list)
    : QVxStylesDlg(form.dialog), m_document(document), m_form(form), m_list(list)
{
}

void QVxLoadStylesDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxStylesDlg::DoDataExchange(exchange);
    DDX_Control(exchange, static_cast<int>(m_form.list), m_list);
    DDX_Control(exchange, static_cast<int>(m_form.files), m_files);
    DDX_Control(exchange, static_cast<int>(m_form.browse), m_browse);
}

BOOL QVxLoadStylesDlg::OnInitDialog()
{
    // This attaches the controls through DoDataExchange, so it has to precede every use of them
    // below.
    QVxStylesDlg::OnInitDialog();
    RegisterControlMap(m_form.controls);

    m_list.AddColumns(
        std::array{CPickListCtrl::Column{m_form.nameTitle, 150}, CPickListCtrl::Column{m_form.descriptionTitle, 275}});
    m_browse.SetIcon(IDI_BROWSE);
    GetToolTip().AddTool(&m_browse, CString(JAxUtil::LoadJAxMessage(MSG_BROWSE_TIP)));
    OfferFiles();
    LoadSelectedFile();
    return TRUE;
}

// --- Files -----------------------------------------------------------------------------------------------------------

void QVxLoadStylesDlg::OfferFile(const CString& path, bool isSelected)
{
    // The search ignores case, so a path that differs only in that reuses its entry.
    int index = m_files.FindStringExact(-1, path);
    if (index < 0) {
        index = m_files.AddString(path);
        ZOxUIUtil::SizeDroplistWidthToContent(&m_files, 0);
    }
    // Selecting by code sends no CBN_SELCHANGE; whoever calls this must load the file.
    if (isSelected)
        m_files.SetCurSel(index);
}

void QVxLoadStylesDlg::OnBrowse()
{
    const CString current = QVxDialogUtil::GetCurSelString(m_files);
    ZOxFileDialog dialog(true, JAxUtil::LoadJAxMessage(m_form.fileExtension),
                         JAxSharedUtil::VerifyFileExists(current) ? current : CString(),
                         OFN_FILEMUSTEXIST | OFN_HIDEREADONLY, JAxUtil::LoadJAxMessage(m_form.fileFilter));
    dialog.SetTitle(JAxUtil::LoadJAxMessage(m_form.filePrompt));
    if (dialog.DoModal() != IDOK)
        return;
    OfferFile(dialog.GetPathName(), true);
    LoadSelectedFile();
}

void QVxLoadStylesDlg::LoadSelectedFile()
{
    const CWaitCursor wait;
    if (const CString path = QVxDialogUtil::GetCurSelString(m_files); !path.empty()) {
        // ReadFile may drop the data its rows refer to, so the rows go first. Without a chosen
        // file the list stays as it is.
        m_list.DeleteAllItems();
        ReadFile(path);
    }
    EnableOk(m_list);
}

// --- What is selected ------------------------------------------------------------------------------------------------

void QVxLoadStylesDlg::OnListChanged(NMLISTVIEW*, LRESULT* result)
{
    EnableOk(m_list);
    *result = 0;
}

void QVxLoadStylesDlg::OnOK()
{
    // The selection is read from the list control, which needs its window for that.
    AddToDocument();
    QVxStylesDlg::OnOK();
}
