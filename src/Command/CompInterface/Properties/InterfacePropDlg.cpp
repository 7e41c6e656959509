/*
 * Fills the controls shared by the property dialogs from the picked interface or result, and on OK
 * turns what differs into requests. OnInitDialog asks IsDefinitionDialog which of the two kinds to
 * load, and ShowName keeps the text it put in the name field. OnOK lets the virtual FillRequests
 * compare the controls with that text and with the current state, then hands the whole composite
 * to the document at once. A derived dialog runs the base OnInitDialog and FillRequests first and
 * adds its own fields after them.
 */
#include "Command/CompInterface/Properties/InterfacePropDlg.h"

#include "Command/CompInterface/Dialog/Resources.h"
#include "Command/CompInterface/Properties/InterfacePropCmd.h"
#include "Command/CompInterface/Properties/Resources.h"
#include "JAx/Message.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/ComboBox.h"
#include "MFC/Edit.h"
#include "QvSrv/Assembly/InterfaceResultRequests.h"
#include "QvSrv/Interface/InterfaceRequests.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

#include <algorithm>

BEGIN_MESSAGE_MAP(QVxInterfacePropDlg, QVxDialog)
ON_WM_SHOWWINDOW()
ON_BN_CLICKED(IDC_INTERFACE_MORE, OnMoreLess)
ON_BN_CLICKED(IDC_MATCH_ADD, OnAddButton)
ON_BN_CLICKED(IDC_MATCH_DELETE, OnDeleteButton)
ON_BN_CLICKED(IDC_MATCH_UP, OnUpButton)
ON_BN_CLICKED(IDC_MATCH_DOWN, OnDownButton)
ON_NOTIFY(LVN_ENDLABELEDIT, IDC_MATCH_LIST, OnEndLabelEdit)
END_MESSAGE_MAP()

QVxInterfacePropDlg::QVxInterfacePropDlg(const QVxInterfacePropDlgState& state, UINT templateId, bool isEditable)
    : QVxDialog(templateId, nullptr, ZOxUtil::GetMainFrameWindow()), m_state(state), m_isEditable(isEditable)
{
}

void QVxInterfacePropDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    m_matchList.DoDataExchange(exchange);
}

bool QVxInterfacePropDlg::CanToggleSuppression() const
{
    const auto interface = DynamicCast<QVxCompInterfaceSelection>(m_state.GetPicked());
    return interface && interface->CanToggleSuppression();
}

// Asks the picked selection anew on each call, so callers need not carry the query or the id from
// one method to the next. If the pick is not an interface selection, both arguments stay as the
// caller set them.
bool QVxInterfacePropDlg::ResolveInterfaceQuery(QOxQueryCompInterface*& query, KYxInterfaceId& id) const
{
    const auto interface = DynamicCast<QVxCompInterfaceSelection>(m_state.GetPicked());
    return interface && interface->GetInterfaceId(id, query, true);
}

// --- Controls --------------------------------------------------------------------------------------------------------

void QVxInterfacePropDlg::ShowText(int id, const std::wstring& text)
{
    SetDlgItemText(id, text);
    EnableItem(id, false);
}

std::wstring QVxInterfacePropDlg::GetItemText(int id) const
{
    CString text;
    GetDlgItemText(id, text);
    return text;
}

// With hidden rows from 100 to 140 and the next control at 150, the gap is 50: that control lands
// at 100 and the window gets 50 shorter. Controls that start above the bottom of the hidden area
// stay where they are. Each id must name a control of the template, as the pointer is used
// unchecked.
void QVxInterfacePropDlg::HideRows(std::initializer_list<int> ids)
{
    const auto getPlace = [this](const CWnd& control) {
        CRect place;
        control.GetWindowRect(&place);
        ScreenToClient(&place);
        return place;
    };
    // Starts empty, and UnionRect ignores an empty rectangle, so the first control alone sets the
    // area.
    CRect hidden;
    for (const int id : ids) {
        CWnd* control = GetDlgItem(id);
        hidden.UnionRect(hidden, getPlace(*control));
        control->ShowWindow(SW_HIDE);
    }
    std::vector<CWnd*> below;
    int next = INT_MAX;
    for (CWnd* child = GetWindow(GW_CHILD); child; child = child->GetWindow(GW_HWNDNEXT))
        if (const int top = getPlace(*child).top; top >= hidden.bottom) {
            below.push_back(child);
            next = std::min(next, top);
        }
    if (below.empty())
        return;
    const int gap = next - hidden.top;
    for (CWnd* child : below) {
        const CRect place = getPlace(*child);
        child->SetWindowPos(nullptr, place.left, place.top - gap, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    // The sizes for both states shrink along with the window, or they would still count the rows
    // that are gone.
    m_expandedRect.bottom -= gap;
    m_collapsedRect.bottom -= gap;
    CRect window;
    GetWindowRect(&window);
    window.bottom -= gap;
    MoveWindow(window);
}

void QVxInterfacePropDlg::InitPosition(const QOxQueryCompInterface& query, const KYxInterfaceId& id, bool isEnabled)
{
    auto& positions = static_cast<CComboBox&>(*GetDlgItem(IDC_INTERFACE_POSITION));
    const uint32_t count = query.GetInterfaceCount(id);
    for (uint32_t i = 1; i <= count; ++i)
        positions.AddString(std::to_wstring(i));
    // Positions count from 1 but list entries from 0: position 3 selects entry 2, and
    // GetChosenPosition adds the 1 again. The first position stands if GetOwner writes none.
    uint32_t position = 1;
    query.GetOwner(id, &position);
    positions.SetCurSel(static_cast<int>(position) - 1);
    positions.EnableWindow(isEnabled);
}

uint32_t QVxInterfacePropDlg::GetChosenPosition() const
{
    // With nothing selected the message gives CB_ERR, which is -1, so the result is 0 and matches
    // no position in the list.
    return static_cast<uint32_t>(SendDlgItemMessage(IDC_INTERFACE_POSITION, CB_GETCURSEL)) + 1;
}

// --- What it shows ---------------------------------------------------------------------------------------------------

BOOL QVxInterfacePropDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    // Has to come before InitInterface, which puts the names into this list.
    m_matchList.Init(GetToolTip());
    if (IsDefinitionDialog())
        InitInterface();
    else
        InitResult();
    ExpandDialog(IDC_INTERFACE_DIVIDER, FALSE);
    m_matchList.Show(false); // or the focus would go there
    return TRUE;
}

void QVxInterfacePropDlg::ShowName(const std::wstring& name)
{
    m_shownName = name;
    SetDlgItemText(IDC_INTERFACE_NAME, name);
    EnableItem(IDC_INTERFACE_NAME, m_isEditable);
}

void QVxInterfacePropDlg::InitInterface()
{
    QOxQueryCompInterface* query = nullptr;
    KYxInterfaceId id;
    if (!ResolveInterfaceQuery(query, id))
        return;
    ShowName(query->GetName(id));
    std::vector<std::wstring> names;
    query->GetMatchList(id, names);
    m_matchList.SetNames(names, m_isEditable);
    CheckDlgButton(IDC_INTERFACE_SUPPRESSED, query->IsSuppressed(id));
    EnableItem(IDC_INTERFACE_SUPPRESSED, CanToggleSuppression());
}

void QVxInterfacePropDlg::InitResult()
{
    const TQuRef<KYxAssyConstraint> result = QVxInterfaceResultSelectUtil::GetInterfaceResult(m_state.GetPicked());
    if (!result)
        return;
    // A mark tells that it is only called after its type.
    constexpr wchar_t kMark = L'*';
    const std::wstring& name = result->GetName();
    // The name is compared with the loaded texts, so a result whose name equals the text for a
    // mate is shown with the mark in front. ShowName stores the marked text too, so leaving the
    // field alone makes no rename request.
    const bool isOfType =
        std::ranges::any_of(std::array{MSG_CONSTRAINT_MATE, MSG_CONSTRAINT_FLUSH, MSG_CONSTRAINT_ANGLE,
                                       MSG_CONSTRAINT_TANGENT, MSG_CONSTRAINT_INSERT},
                            [&](uint32_t message) { return JAx::LoadJAxMessage(message) == name; });
    ShowName(isOfType ? kMark + name : name);
    CheckDlgButton(IDC_INTERFACE_SUPPRESSED, result->IsSuppressed());
    EnableItem(IDC_INTERFACE_SUPPRESSED, QVxInterfaceResultSelectUtil::CanSuppressInterfaceResult(m_state.GetPicked()));
}

void QVxInterfacePropDlg::OnShowWindow(BOOL show, UINT status)
{
    QVxDialog::OnShowWindow(show, status);
    CWnd* name = GetDlgItem(IDC_INTERFACE_NAME);
    // A disabled field can't take the focus, so a name that is not editable is left alone.
    if (!show || !name->IsWindowEnabled())
        return;
    name->SetFocus();
    name->SendMessage(EM_SETSEL, 0, -1);
}

void QVxInterfacePropDlg::OnMoreLess()
{
    QVxDialog::OnMoreLess();
    // Asked after the base has switched, so the list follows the new state.
    m_matchList.Show(IsExpanded());
}

// --- What the user has changed ---------------------------------------------------------------------------------------

void QVxInterfacePropDlg::OnOK()
{
    // Either failure leaves the dialog open with all entries kept.
    if (m_matchList.IsNameOpen() || !UpdateData(TRUE)) // the user knows what is wrong, and can mend it
        return;
    const SmartPtr<ZOxCompositChangeRequest> requests = QVxCompositeRequests::CreateInterfacePropCompositeRequest();
    FillRequests(*requests);
    // Without changes, or without a document, nothing is processed and the dialog just closes.
    if (ZOxSceneDoc* document = m_state.GetDocument(); document && !requests->IsEmpty())
        if (document->ProcessChangeRequest(*requests).IsError())
            return; // the same
    QVxDialog::OnOK();
    KAxDocUtil::UpdateViews();
}

void QVxInterfacePropDlg::FillRequests(ZOxCompositChangeRequest& requests)
{
    QOxQueryCompInterface* query = nullptr;
    KYxInterfaceId id;
    // Past the check below, either query and id are valid or result is set; the later choices by
    // isDefinition rely on that.
    const bool isDefinition = ResolveInterfaceQuery(query, id);
    const TQuRef<KYxAssyConstraint> result = QVxInterfaceResultSelectUtil::GetInterfaceResult(m_state.GetPicked());
    if (!isDefinition && !result)
        return;
    if (const std::wstring name = GetItemText(IDC_INTERFACE_NAME); name != m_shownName) {
        if (isDefinition)
            requests.AddRequest(MakeCounted<QVxRenameInterfaceReq>(id, name));
        else
            requests.AddRequest(MakeCounted<QVxRenameResultRequest>(result, name));
    }
    if (isDefinition && m_matchList.GetList().IsModified())
        requests.AddRequest(MakeCounted<QVxEditInterfaceMatchListReq>(id, m_matchList.GetNames()));

    const bool isSuppressed = IsDlgButtonChecked(IDC_INTERFACE_SUPPRESSED) == BST_CHECKED;
    // Compared with the present state of the model, not with a stored one as the name is.
    if (isSuppressed == (isDefinition ? query->IsSuppressed(id) : result->IsSuppressed()))
        return;
    if (!isDefinition) {
        requests.AddRequest(MakeCounted<QVxSuppressResultRequest>(result, isSuppressed));
        return;
    }
    requests.AddRequest(MakeCounted<QVxSuppressInterfaceReq>(KYxInterfaceIds{id}, isSuppressed));
    // Reached only when the suppression of an interface changes. The sets are emptied while
    // requests are still being collected, so they no longer hold the interface when OnOK has the
    // change processed.
    ZOxSelectionSetMgr& sets = *m_state.GetActiveDocument()->GetSelectionSetMgr();
    for (const SmartPtr<ZOxSelectionSet>& each :
         {sets.GetDrawSelectionSet(), sets.GetPreviewSelectionSet(), sets.GetPreSelectionSet()})
        each->RemoveAll();
}
