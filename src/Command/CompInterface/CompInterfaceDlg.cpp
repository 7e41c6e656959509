/*
 * Narrows the general geometry dialog down to a single pick for an interface of a component. The
 * dialog keeps no picks of its own: it asks its state through m_interfaceState whether there is
 * geometry and shows the answer in the pick button, OK, Apply and the value box. Focus changes go
 * back to the state as a notification, and the state calls OnGeomSelectionFinished when picking
 * has ended. The base class's OnInitDialog calls InitControls, so the title and buttons are set
 * before the tabs are cut down here.
 */
#include "Command/CompInterface/CompInterfaceDlg.h"

#include "Command/CompInterface/CompInterfaceDlgState.h"
#include "Command/CompInterface/Dialog/Resources.h"
#include "Command/CompInterface/GeomSelectionState.h"
#include "Command/CompInterface/Resources.h"
#include "Control/Common/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "MFC/TabCtrl.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Util/DialogUtil.h"
#include "ZOSrv/SceneDoc.h"

BEGIN_MESSAGE_MAP(QVxCompInterfaceDlg, QVxGeomSelectionDlg)
ON_BN_CLICKED(IDC_GEOM_SUPPRESSED, OnSuppressed)
END_MESSAGE_MAP()

QVxCompInterfaceDlg::QVxCompInterfaceDlg(QVxCompInterfaceDlgState* state, const TQuRef<KYxFragment>& fragment)
    : QVxGeomSelectionDlg(IDD_GEOM_SELECTION, nullptr, state, fragment), m_interfaceState(*state),
      m_geometryButton(IDB_SELECT_BUTTON)
{
    SetSingleSelectionMode(true);
}

void QVxCompInterfaceDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxGeomSelectionDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_GEOM_SELECT_1, m_geometryButton);
}

UINT QVxCompInterfaceDlg::GetHelpID() const
{
    return IDH_COMP_INTERFACE;
}

BOOL QVxCompInterfaceDlg::OnInitDialog()
{
    QVxGeomSelectionDlg::OnInitDialog();
    auto* const tabs = static_cast<CTabCtrl*>(GetDlgItem(IDC_GEOM_CLASS_TABS));
    // The base class has filled in four tabs by now. Deleting from the end takes 3 and then 2, so
    // tabs 0 and 1 keep the indices that the table of type buttons relies on.
    while (tabs->GetItemCount() > 2) // components are assembled by those only
        tabs->DeleteItem(tabs->GetItemCount() - 1);
    UpdateModifierControl();
    return TRUE;
}

void QVxCompInterfaceDlg::InitControls()
{
    SetWindowText(
        JAx::LoadJAxMessage(m_interfaceState.IsInEditMode() ? MSG_EDIT_INTERFACE_TITLE : MSG_ADD_INTERFACE_TITLE));
    for (const UINT id : {IDC_GEOM_SELECT_2, IDC_GEOM_SELECT_3})
        HideControl(id);
    if (m_interfaceState.GetDocument()->GetDocumentType() == QOxDocument::PartDocument)
        HideControl(IDC_GEOM_PICK_COMPONENT_FIRST);
    m_geometryButton.SetDownState(!m_interfaceState.HasGeometry());
    CheckDlgButton(IDC_GEOM_SUPPRESSED, m_interfaceState.IsSuppressed() ? BST_CHECKED : BST_UNCHECKED);
    OnSelectionsChanged(false);
}

BOOL QVxCompInterfaceDlg::PreTranslateMessage(MSG* message)
{
    // Null unless picking is the active step; then the picking state sees the message before the
    // dialog's own keyboard handling.
    QVxGeomSelectionState* const picking = m_interfaceState.GetGeomSelectionState();
    return (picking && picking->PreTranslateMessage(*message)) || QVxGeomSelectionDlg::PreTranslateMessage(message);
}

void QVxCompInterfaceDlg::OnSuppressed()
{
    m_interfaceState.SetSuppressed(IsDlgButtonChecked(IDC_GEOM_SUPPRESSED) == BST_CHECKED);
}

// --- What was picked -------------------------------------------------------------------------------------------------

void QVxCompInterfaceDlg::OnActiveControlChange(UINT oldId, UINT newId)
{
    if (newId == IDC_GEOM_SELECT_1)
        m_geometryButton.SetDownState(true);
    else if (newId == IDC_GEOM_VALUE && m_interfaceState.HasGeometry())
        m_geometryButton.SetDownState(false);
    UpdateModifierControl();
    QVxDialogFocusChangeData change(oldId, newId);
    if (IsControlChangeBroadcastEnabled())
        NotifyTarget(DIALOG_FOCUS_CHANGED, &change);
}

void QVxCompInterfaceDlg::OnGeomSelectionFinished()
{
    m_geometryButton.SetDownState(false);
    OnSelectionsChanged(false);
    if (!m_interfaceState.HasGeometry())
        return;
    // Focus goes to the value with all its text selected, so that typing replaces it.
    auto& value = static_cast<QVxRealEditCtrl&>(*GetDlgItem(IDC_GEOM_VALUE));
    value.SetFocus();
    value.SetSel(0, -1);
}

void QVxCompInterfaceDlg::OnSelectionsChanged(bool)
{
    UpdateModifierControl();
    UpdateOKApply();
}

void QVxCompInterfaceDlg::UpdateOKApply()
{
    // TakeValues in the base class refuses while Apply is disabled, so this also holds back OK
    // when it is called without its button.
    for (const UINT id : {UINT(IDOK), UINT(IDC_GEOM_APPLY)})
        GetDlgItem(int(id))->EnableWindow(m_interfaceState.HasGeometry());
}

bool QVxCompInterfaceDlg::HasTangentValue() const
{
    // A pick that is no face, or no pick at all, counts as having a value.
    const auto face = DynamicCast<QIxFaceSelection>(m_interfaceState.GetPick());
    return !face || (face->GetGeomType() != QIxFaceSelection::EllipticCone &&
                     face->GetGeomType() != QIxFaceSelection::OtherSurface);
}

void QVxCompInterfaceDlg::UpdateModifierControl()
{
    const bool hasValue = GetConstraintType() != KYxAssyTypes::Tangent || HasTangentValue();
    if (!hasValue)
        SetModifier(CString(QVxInferenceEngine::DefaultMateModifier(
            KYxComponent::Of(m_interfaceState.GetDocument()->GetTQuDb())->GetUnitManager())));
    // With limits, the box is open only while IsValueUsed says so; without limits it needs only
    // hasValue.
    GetDlgItem(IDC_GEOM_VALUE)->EnableWindow(hasValue && (IsValueUsed() || !HasLimits()));
}
