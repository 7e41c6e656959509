/*
 * Lets the user put parameters into a new or an existing group, or rename a group, and sends the
 * change to the document as a request on OK. Both dialogs look names up in the group manager of
 * the document's design unit. While a name is typed, CheckGroupName colours it and switches the OK
 * button, so the OnOK methods take the text without testing it again. Groups have two names: the
 * list shows the display name, while membership goes by the private one.
 */
#include "Command/Parameters/ParamGroupDlgs.h"

#include "Command/Parameters/Groups/Resources.h"
#include "Command/Parameters/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/Parameters/GroupRequests.h"
#include "QvSrv/Parameters/ParameterRequests.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/DesignUnit.h"
#include "ky/Parameters/ParameterAttributes.h"

namespace {

TQuRef<KYxCustomParamMgr> GroupsOf(const ZOxSceneDoc& document)
{
    return KYxDesignUnit::Of(document.GetTQuDb())->GetCustomParamMgr();
}

// False for a name that looks like a folder that is always there, or like a hidden group.
bool CheckParametersGroupReservedNames(const std::wstring& name)
{
    // A folder's name is refused only when it matches in full, but the hidden group's text already
    // as a beginning: if that were "ab", then "abc" would be refused too.
    for (const EParametersMessage folder : {MSG_PARAM_FOLDER_DOCUMENT, MSG_PARAM_FOLDER_FINISH, MSG_PARAM_FOLDER_MODEL,
                                            MSG_PARAM_FOLDER_REFERENCE, MSG_PARAM_FOLDER_USER})
        if (name == JAx::LoadJAxMessage(folder))
            return false;
    return !name.starts_with(JAx::LoadJAxMessage(MSG_PARAM_HIDDEN_GROUP));
}

// Shows whether a group can get the name that is typed, and lets the user confirm only that.
void CheckGroupName(ZOxEdit& edit, const KYxCustomParamMgr& groups)
{
    CString name;
    edit.GetWindowText(name);
    // The name must be free both as a display name and as an internal one, since a new group is
    // requested with the typed text for both of its names. When renaming, the group's own display
    // name counts as taken too.
    const bool isGood = !name.empty() && CheckParametersGroupReservedNames(name) &&
                        !groups.FindFolderWithDisplayName(name) && !groups.FindFolderWithInternalName(name);
    edit.SetTextColor(isGood ? RGB(0, 0, 0) : RGB(255, 0, 0));
    // The edit must be a direct child of the dialog, because the OK button is looked up in its
    // parent.
    edit.GetParent()->GetDlgItem(IDOK)->EnableWindow(isGood);
}

} // namespace

// --- Into a group ----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxAddToGroupParamDlg, QVxDialog)
ON_BN_CLICKED(IDC_PARAM_GROUP_IS_NEW, OnNewGroup)
ON_EN_UPDATE(IDC_PARAM_GROUP_NAME, OnNameChanged)
END_MESSAGE_MAP()

QVxAddToGroupParamDlg::QVxAddToGroupParamDlg(ZOxSceneDoc* document, const std::vector<TQuRef<KYxScalar>>& parameters,
                                             CCmdTarget* notifyTarget, CWnd* parent)
    : QVxDialog(IDD_PARAM_ADD_TO_GROUP, notifyTarget, parent), m_document(document), m_parameters(parameters),
      m_groups(GroupsOf(*document))
{
}

void QVxAddToGroupParamDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_PARAM_GROUP_LIST, m_groupList);
    DDX_Control(exchange, IDC_PARAM_GROUP_IS_NEW, m_newGroup);
    DDX_Control(exchange, IDC_PARAM_GROUP_NAME, m_newName);
}

bool QVxAddToGroupParamDlg::HoldsAll(const KYxCustomParamFolder& group) const
{
    // Membership is read from an attribute of each parameter; one without it is in no group. For
    // an empty selection all_of is true, so no group would be offered.
    return std::ranges::all_of(m_parameters, [&](const TQuRef<KYxScalar>& parameter) {
        const auto names = TQu::FindAttribute<KYxCustomFolderParamAttr>(*parameter);
        return names && names->HasFolderName(group.GetPrivateName());
    });
}

BOOL QVxAddToGroupParamDlg::OnInitDialog()
{
    // Must come first: it leads to DoDataExchange, which ties the members to the controls used
    // below.
    QVxDialog::OnInitDialog();
    const std::wstring hidden = JAx::LoadJAxMessage(MSG_PARAM_HIDDEN_GROUP);
    for (const TQuRef<KYxCustomParamFolder>& group : m_groups->GetFolders())
        if (!group->GetDisplayName().starts_with(hidden) && !HoldsAll(*group))
            m_groupList.AddString(group->GetDisplayName());
    m_groupList.SetCurSel(0);
    m_newGroup.SetCheck(m_groupList.GetCount() == 0);
    // SetCheck sends no click message, so the controls are brought into line with the box by hand.
    OnNewGroup();
    // FALSE leaves the focus where OnNewGroup may have put it; TRUE would let Windows give it to
    // the first control.
    return FALSE;
}

void QVxAddToGroupParamDlg::OnNewGroup()
{
    const bool isNew = m_newGroup.GetCheck() == BST_CHECKED;
    // Enabled before SetFocus below, since a disabled window can't take the focus.
    m_newName.EnableWindow(isNew);
    m_groupList.EnableWindow(!isNew);
    // OK follows the side in use, so a bad name left in the edit doesn't block the choice of an
    // existing group.
    if (isNew) {
        CheckGroupName(m_newName, *m_groups);
        m_newName.SetFocus();
    } else {
        GetDlgItem(IDOK)->EnableWindow(m_groupList.GetCount() > 0);
    }
}

void QVxAddToGroupParamDlg::OnNameChanged()
{
    CheckGroupName(m_newName, *m_groups);
}

void QVxAddToGroupParamDlg::OnOK()
{
    // One composite holds all the steps, so the document gets a single request.
    const auto steps = MakeCounted<ZOxGenericCompositeRequest>(MSG_PARAM_ADD_TO_GROUP, TQU_CHANGES_MODEL);
    CString name;
    if (m_newGroup.GetCheck() == BST_CHECKED) {
        m_newName.GetWindowText(name);
        // Goes in before the edits, which refer to the group by this name.
        steps->AddRequest(MakeCounted<QVxCreateCustomFolderReq>(name, name, true));
    } else {
        m_groupList.GetWindowText(name);
        // The list gives a display name, but the edits below need the private one.
        name = m_groups->FindFolderWithDisplayName(name)->GetPrivateName();
    }
    for (const TQuRef<KYxScalar>& parameter : m_parameters) {
        const auto edit = MakeCounted<QVxEditParamEqnReq>(parameter);
        edit->AddToCustomFolder(name);
        steps->AddRequest(edit);
    }
    m_document->ProcessChangeRequest(*steps);
    QVxDialog::OnOK();
}

// --- Another name ----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxRenameParamGroupDlg, QVxDialog)
ON_EN_UPDATE(IDC_PARAM_GROUP_NEW_NAME, OnNameChanged)
END_MESSAGE_MAP()

QVxRenameParamGroupDlg::QVxRenameParamGroupDlg(ZOxSceneDoc* document, const TQuRef<KYxCustomParamFolder>& group,
                                               CCmdTarget* notifyTarget, CWnd* parent)
    : QVxDialog(IDD_PARAM_RENAME_GROUP, notifyTarget, parent), m_document(document), m_group(group),
      m_groups(GroupsOf(*document))
{
}

void QVxRenameParamGroupDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_PARAM_GROUP_NEW_NAME, m_newName);
}

BOOL QVxRenameParamGroupDlg::OnInitDialog()
{
    const BOOL setsFocus = QVxDialog::OnInitDialog();
    SetDlgItemText(IDC_PARAM_GROUP_OLD_NAME, m_group->GetDisplayName());
    // Nothing is typed yet, and CheckGroupName first runs when the edit changes.
    GetDlgItem(IDOK)->EnableWindow(FALSE);
    return setsFocus;
}

void QVxRenameParamGroupDlg::OnNameChanged()
{
    CheckGroupName(m_newName, *m_groups);
}

void QVxRenameParamGroupDlg::OnOK()
{
    CString name;
    m_newName.GetWindowText(name);
    m_document->ProcessChangeRequest(*MakeCounted<QVxEditCustomFolderReq>(m_group, name));
    QVxDialog::OnOK();
}
