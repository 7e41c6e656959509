/*
 * Edits the illustration settings on an embedded page and previews them in the active view. Each
 * change on the page arrives as a registered message, upon which the dialog copies the page's
 * settings into m_settings, enables OK and Apply, and renews the preview. OK and Apply write
 * m_settings into the active document, unless a command target was given, which then has to do
 * that. When the window is destroyed the preview ends, so changes that were not kept disappear
 * from the view.
 */
#include "Command/View/Display/VisualStyleSettingsDlg.h"

#include "Command/View/Display/Resources.h"
#include "Control/MTextEditor/Resources.h"
#include "Control/Styles/Environment/Resources.h"
#include "JAx/Util.h"
#include "Main/GlobalConstants.h"
#include "Request/View/VisualStyleSettingsReq.h"
#include "Util/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/DialogWindow.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/DisplayAppearance.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Illustration/Resources.h"
#include "ZOUI/Illustration/SettingsPage.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxVisualStyleSettingsDlg, QVxDialog)
ON_BN_CLICKED(IDC_VISUAL_STYLE_APPLY, OnApply)
ON_REGISTERED_MESSAGE(IllustrationSettingsChangedMsg, OnSettingsChanged)
ON_WM_DESTROY()
END_MESSAGE_MAP()

QVxVisualStyleSettingsDlg::QVxVisualStyleSettingsDlg(const VisualStyleSettings& settings, CCmdTarget* target,
                                                     CWnd* parent, UINT helpId)
    : QVxDialog(IDD_VISUAL_STYLE, target, parent), m_helpId(helpId), m_settings(settings)
{
}

void QVxVisualStyleSettingsDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_VISUAL_STYLE_HELP, m_help);
}

BOOL QVxVisualStyleSettingsDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    ModifyStyleEx(WS_EX_CONTEXTHELP, 0);
    m_help.SetIcon(IDI_SHOW_HELP);
    ZOxUIUtil::InitDialog(this);

    // The page becomes a child of this window, so it is created after the base class has set up
    // the dialog. It is not deleted here.
    m_page = new ZOxIllustrationSettingsPage(m_settings, this);
    m_page->Create(IDD_ILLUSTRATION, this);
    m_page->SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_SHOWWINDOW); // its controls come first
    SetChanged(false);
    // The page stands first in the tab order, so this finds its first control. As the focus is set
    // here, FALSE must be returned; TRUE would let Windows set it to its own default.
    FocusDialogControl(::GetNextDlgTabItem(m_hWnd, nullptr, FALSE));
    return FALSE;
}

// Without changes there is nothing to keep, so OK and Apply are disabled and the last button
// offers to close instead of to cancel.
void QVxVisualStyleSettingsDlg::SetChanged(bool isChanged)
{
    GetDlgItem(IDOK)->EnableWindow(isChanged);
    GetDlgItem(IDC_VISUAL_STYLE_APPLY)->EnableWindow(isChanged);
    SetDlgItemText(IDCANCEL, JAxUtil::LoadJAxMessage(isChanged ? UINT(MSG_ENVIRONMENT_CANCEL) : UINT(MSG_STACK_CLOSE)));
}

// An empty optional ends the preview. The view must be redrawn in both cases for the difference to
// be seen.
void QVxVisualStyleSettingsDlg::Preview(const std::optional<VisualStyleSettings>& settings)
{
    ZOxIllustration::Preview(settings);
    if (VOxSceneView* const view = VOxSceneUtil::GetActiveView())
        view->InvalidateView(ZOX_UPDATE_SCENE, false);
}

LRESULT QVxVisualStyleSettingsDlg::OnSettingsChanged(WPARAM, LPARAM)
{
    // Taken over before all else, since the preview, Keep and a target that calls GetSettings all
    // work with m_settings.
    m_settings = m_page->GetSettings();
    SetChanged(true);
    Preview(m_settings);
    NotifyTarget(DIALOG_CHANGED);
    return 0;
}

void QVxVisualStyleSettingsDlg::Keep()
{
    // With a target the settings are its affair, and writing them here as well would change the
    // document behind its back.
    if (GetNotifyTarget())
        return;
    QVxVisualStyleSettingsReq request(m_settings);
    if (ZOxSceneDoc* const document = KAxDocUtil::GetActiveDocument())
        document->ProcessChangeRequest(request);
}

void QVxVisualStyleSettingsDlg::OnApply()
{
    // When the controls fail validation nothing is kept, and the buttons stay enabled for another
    // try.
    if (!UpdateData(TRUE))
        return;
    Keep();
    NotifyTarget(DIALOG_APPLY);
    SetChanged(false);
}

void QVxVisualStyleSettingsDlg::OnOK()
{
    Keep();
    QVxDialog::OnOK();
}

void QVxVisualStyleSettingsDlg::OnDestroy()
{
    Preview({}); // what was applied is seen again
    QVxDialog::OnDestroy();
}
