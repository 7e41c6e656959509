/*
 * Lets the user edit the look of the selected lines and sends the result to the document.
 * OnInitDialog fills the lists and shows the values of the selection; from then on the change
 * handlers mark the dialog dirty, which enables the Apply button. OnApply and OnOK run UpdateData
 * first, since a wrong weight must stop them, and then Apply, which gathers the choices in m_data
 * through Read and puts them into one request.
 */
#include "Command/Sketch/LineProperties/LinePropertiesDlg.h"

#include "Command/Sketch/LineProperties/LinePropertiesContainerWnd.h"
#include "Command/Sketch/LineProperties/LinePropertiesSelection.h"
#include "Command/Sketch/LineProperties/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/LineTypeUtil.h"

BEGIN_MESSAGE_MAP(LinePropertiesDlg, QVxDialog)
ON_CBN_SELCHANGE(IDC_LINE_TYPE, OnChange)
ON_CBN_SELCHANGE(IDC_LINE_WEIGHT, OnChange)
ON_CBN_EDITCHANGE(IDC_LINE_WEIGHT, OnChange)
ON_CBN_SELCHANGE(IDC_LINE_COLOR, OnColorChange)
ON_EN_CHANGE(IDC_LINE_SCALE, OnScaleChange)
ON_BN_CLICKED(IDC_LINE_OWN_SCALE, OnOwnScaleClick)
ON_BN_CLICKED(IDC_LINE_APPLY, OnApply)
END_MESSAGE_MAP()

LinePropertiesDlg::LinePropertiesDlg()
    : QVxDialog(IDD_LINE_PROPERTIES), m_document(KAxDocUtil::GetActiveServerDocument()),
      m_scale(KYxUnitComplex(KYxUnitSimple::Constant), QVxRealEditCtrlBase::Number)
{
    m_scale.SetLowerRange(0, true);
    m_scale.SetAllowShowDimsCommand(false);
    m_scale.SetAllowMeasureCommand(false);
    m_scale.SetAllowListParamCommand(false);
    m_scale.SetFlyOutPresent(false);
}

void LinePropertiesDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_LINE_TYPE, m_lists.type);
    DDX_Control(exchange, IDC_LINE_COLOR, m_lists.color);
    DDX_Control(exchange, IDC_LINE_WEIGHT, m_lists.weight);
    // Typed text that matches no entry leaves GetCurSel negative. AddTypedWeight must accept it
    // while saving, before Read asks the lists.
    const bool isTyped = m_lists.weight.IsChosenByUser() && m_lists.weight.GetCurSel() < 0;
    if (exchange->m_bSaveAndValidate && isTyped && !m_lists.weight.AddTypedWeight()) {
        exchange->PrepareEditCtrl(IDC_LINE_WEIGHT);
        AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_LINE_WEIGHT_WRONG));
        // Fail throws, so the message has to come before it. UpdateData then returns FALSE and
        // nothing is applied.
        exchange->Fail();
    }
    DDX_RealEditCtrl(exchange, IDC_LINE_SCALE, m_scale, L"Properties", L"Scale");
}

// --- What it shows ---------------------------------------------------------------------------------------------------

BOOL LinePropertiesDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    GetToolTip().AddTool(&m_scale, JAxUtil::LoadJAxMessage(MSG_LINE_SCALE_TIP));
    if (m_document) {
        m_lists.Fill();
        ShowSelection();
    }
    SetDirty(false);
    // Cleared last, because filling the controls can send the same notifications as the user does.
    // Until here they neither make the dialog dirty nor count as a choice of scale.
    m_isInitializing = false;
    return TRUE;
}

void LinePropertiesDlg::ShowSelection()
{
    uint32_t different = 0;
    QVxLinePropertiesUIUtil::GetStyleDataFromSelection(KAxDocUtil::GetActiveDocument()->GetPreSelectionSet(), m_data,
                                                       different);
    m_lists.Show(m_data, different);
    // No value means no scale of their own: the box is clear and the disabled field shows 1.00. A
    // scale of 0.5 ticks the box and shows 0.50.
    CheckDlgButton(IDC_LINE_OWN_SCALE, m_data.scale.has_value());
    m_scale.Enable(m_data.scale.has_value());
    CString scale;
    scale.Format(L"%.2f", m_data.scale.value_or(1));
    m_scale.SetValue(scale);
    if (different & QVxLinePropertiesUtil::LineScale)
        m_scale.SetDisplayText(JAxUtil::LoadJAxMessage(MSG_LINE_VARIES), false);
}

void LinePropertiesDlg::SetDirty(bool isDirty)
{
    m_isDirty = isDirty;
    GetDlgItem(IDC_LINE_APPLY)->EnableWindow(isDirty);
}

// --- What the user does ----------------------------------------------------------------------------------------------

void LinePropertiesDlg::OnChange()
{
    if (!m_isInitializing)
        SetDirty(true);
}

void LinePropertiesDlg::OnColorChange()
{
    // A scratch copy, so that m_data stays as it is until Read. A colour that isn't yet a line
    // colour of the document is sent at once, without waiting for Apply.
    QVxLinePropertiesData chosen;
    if (m_document && m_lists.color.Read(chosen) && chosen.color)
        if (const uint32_t color = ZExToRGB(*chosen.color); !ZExLineTypeUtil::IsLineColor(color, m_document))
            m_document->ProcessChangeRequest(*MakeCounted<QVxNewLineColorRequest>(color));
    OnChange();
}

void LinePropertiesDlg::OnScaleChange()
{
    m_isScaleChosen = m_isScaleChosen || !m_isInitializing;
    OnChange();
}

void LinePropertiesDlg::OnOwnScaleClick()
{
    // Ticking or clearing the box counts as a choice of scale, even when the number stays the
    // same.
    m_scale.Enable(IsDlgButtonChecked(IDC_LINE_OWN_SCALE));
    OnScaleChange();
}

uint32_t LinePropertiesDlg::Read()
{
    uint32_t chosen = m_lists.Read(m_data);

    double scale = 1;
    const bool isOwn = IsDlgButtonChecked(IDC_LINE_OWN_SCALE);
    // The scale is left out if it wasn't touched, or if the box is ticked while the field still
    // shows the text for differing values or holds no number.
    if (!m_isScaleChosen || (isOwn && (m_scale.HasDisplayText() || !m_scale.GetValueAsReal(scale))))
        return chosen;
    constexpr double kSame = 1e-12;
    m_data.scale.reset();
    // A scale of 1 is stored as none: 2.5 gives 2.5, but 1 or a cleared box gives an empty value.
    // The flag is returned in these cases too, so that an existing scale can be removed.
    if (isOwn && std::abs(scale - 1) >= kSame)
        m_data.scale = scale;
    return chosen | QVxLinePropertiesUtil::LineScale;
}

void LinePropertiesDlg::Apply()
{
    if (!m_document)
        return;
    const uint32_t chosen = Read();
    const KYxGeometries geometries =
        QVxLinePropertiesSelection::GetChangeable(*KAxDocUtil::GetActiveDocument()->GetPreSelectionSet());
    if (!chosen || geometries.empty())
        return;
    const CWaitCursor wait;
    // The last argument holds the flags that were not chosen. If just the weight was chosen, it
    // has all bits of AllProperties but that of the weight.
    m_document->ProcessChangeRequest(
        *MakeCounted<QVxLinePropertiesRequest>(geometries, m_data, QVxLinePropertiesUtil::AllProperties & ~chosen));
    KAxDocUtil::GetActiveDocument()->UpdateViews();
}

void LinePropertiesDlg::OnApply()
{
    if (!UpdateData())
        return;
    Apply();
    SetDirty(false);
}

void LinePropertiesDlg::OnOK()
{
    // Also the way out after Apply, which has cleared the flag, so the same change isn't sent
    // twice.
    if (!m_isDirty) {
        OnCancel();
        return;
    }
    if (!UpdateData())
        return;
    Apply();
    QVxDialog::OnOK();
}
