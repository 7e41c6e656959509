/*
 * Shows and edits the bill of materials settings of a document or, if the page is given one, of a
 * virtual component. The controls work on m_data, with ShowQuantity writing its quantity and unit
 * back to the fields, and OnApply hands the result to the sheet as requests. The base quantity is
 * either discrete, shown as "each", or bound to a parameter with a unit. While the Parameters
 * dialog is in use the page is disabled and waits in a shared hook, through which Validate later
 * checks that parameter again.
 */
#include "Command/DocSettings/BOMPage.h"

#include "Command/DocSettings/BillOfMaterials/Resources.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "Control/DocumentSettings/BaseQuantityPageLink.h"
#include "Control/DocumentSettings/Resources.h"
#include "Control/DocumentSettings/UnitPickers.h"
#include "JAx/Message.h"
#include "Util/Util.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxBOMPage, ZOxExtendPropPage)
ON_WM_DESTROY()
ON_WM_DRAWITEM()
ON_CBN_SELCHANGE(IDC_BOM_STRUCTURE, OnChangeDefaultBOMStructure)
ON_BN_CLICKED(IDC_BASE_QUANTITY_PARAMETERS, OnBaseQuantityParameterClick)
ON_BN_CLICKED(IDC_BOM_QUANTITY, OnBaseQuantityEditClick)
ON_BN_CLICKED(IDC_BASE_UNIT, OnBaseUnitEditClick)
ON_EN_CHANGE(IDC_VIRTUAL_NAME, OnNameChange)
END_MESSAGE_MAP()

QVxBOMPage::QVxBOMPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet, const TQuRef<KYxVirtualComponent>& component)
    : ZOxExtendPropPage(IDD_DOC_BOM_PAGE), m_document(document), m_sheet(sheet), m_component(component),
      m_data(document, GetCounted())
{
}

// Null if the page has no virtual component. The constructor already calls this to build m_data,
// so m_component must be declared before m_data in the class.
TQuRef<WoRxVirtualComponent> QVxBOMPage::GetCounted() const
{
    return m_component ? m_component->GetComponent() : nullptr;
}

void QVxBOMPage::DoDataExchange(CDataExchange* exchange)
{
    ZOxExtendPropPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_BOM_STRUCTURE, m_structure);
    DDX_Control(exchange, IDC_VIRTUAL_NAME, m_name);
    DDX_Control(exchange, IDC_BASE_QUANTITY_PARAMETERS, m_parameters);
}

BOOL QVxBOMPage::OnInitDialog()
{
    const BOOL result = ZOxExtendPropPage::OnInitDialog();
    // The position in the list is the structure's number, which OnChangeDefaultBOMStructure relies
    // on when it compares the selection with m_data.structure.
    QVxUtil::InitBOMComboBox(&m_structure, uint32_t(m_data.structure));
    ShowQuantity();
    m_parameters.SetIcon(IDI_BASE_QUANTITY_PARAMETERS);
    m_toolTip.Create(this);
    for (const auto& [id, tip] :
         {std::pair(IDC_BASE_QUANTITY_PARAMETERS, MSG_BASE_QUANTITY_PARAMETERS_TIP),
          std::pair(IDC_BOM_QUANTITY, MSG_BASE_QUANTITY_TIP), std::pair(IDC_BASE_UNIT, MSG_BASE_UNIT_TIP)})
        m_toolTip.AddTool(GetDlgItem(id), CString(JAx::LoadJAxMessage(tip)));
    ArrangeName();
    ZOxUIUtil::InitDialog(this);
    return result;
}

void QVxBOMPage::ArrangeName()
{
    // With a component the page stands alone under its name, so the tabs are hidden. Setting the
    // text raises EN_CHANGE, and OnNameChange marks the page as modified; that is taken back here.
    if (m_component) {
        m_name.SetWindowText(m_component->GetName());
        Modified(FALSE); // nobody has typed that
        if (auto* const sheet = dynamic_cast<CPropertySheet*>(GetParent()))
            sheet->GetTabControl()->ShowWindow(SW_HIDE);
        return;
    }
    const auto getRect = [this](int id) {
        CRect rect;
        GetDlgItem(id)->GetWindowRect(&rect);
        ScreenToClient(&rect);
        return rect;
    };
    // Without a component the name block is hidden and the rest closes the gap. If the label
    // starts at 10 and the line ends at 50, all else moves up by 40, so a control at 60 lands at
    // 20.
    const int up = getRect(IDC_VIRTUAL_NAME_LINE).bottom - getRect(IDC_VIRTUAL_NAME_LABEL).top;
    for (const int id : {IDC_VIRTUAL_NAME_LABEL, IDC_VIRTUAL_NAME, IDC_VIRTUAL_NAME_HINT, IDC_VIRTUAL_NAME_LINE})
        GetDlgItem(id)->ShowWindow(SW_HIDE);
    for (const int id : {int(IDC_BOM_STRUCTURE_LABEL), int(IDC_BOM_STRUCTURE), int(IDC_UNIT_QUANTITY_LABEL),
                         int(IDC_UNIT_QUANTITY), int(IDC_BASE_QUANTITY_LABEL), int(IDC_BASE_QUANTITY_PARAMETERS),
                         int(IDC_BASE_UNIT_LABEL), int(IDC_BOM_QUANTITY), int(IDC_BASE_UNIT)}) {
        CRect rect = getRect(id);
        rect.OffsetRect(0, -up);
        GetDlgItem(id)->MoveWindow(rect);
    }
}

BOOL QVxBOMPage::OnSetActive()
{
    ShowQuantity(); // another page may have changed the units
    EnableControls(KAxDocUtil::CanChangeSettings(*m_document));
    return ZOxExtendPropPage::OnSetActive();
}

void QVxBOMPage::EnableControls(BOOL enable)
{
    // A locked base quantity blocks its three controls but not the structure or the name. The unit
    // also needs a quantity that isn't discrete.
    const BOOL isQuantityFree = enable && !m_data.isBaseQuantityLocked;
    m_structure.EnableWindow(enable);
    m_name.EnableWindow(enable);
    m_parameters.EnableWindow(isQuantityFree);
    GetDlgItem(IDC_BOM_QUANTITY)->EnableWindow(isQuantityFree);
    GetDlgItem(IDC_BASE_UNIT)->EnableWindow(isQuantityFree && !m_data.isDiscrete);
}

BOOL QVxBOMPage::PreTranslateMessage(MSG* message)
{
    // Messages may pass through here before OnInitDialog has created the tool tip.
    if (m_toolTip.m_hWnd)
        m_toolTip.RelayEvent(message);
    return ZOxExtendPropPage::PreTranslateMessage(message);
}

void QVxBOMPage::OnNameChange()
{
    // Only marks the page; the text itself is read in OnApply.
    Modified();
}

void QVxBOMPage::OnChangeDefaultBOMStructure()
{
    const int chosen = m_structure.GetCurSel();
    // Negative means that nothing is selected. Choosing the same structure again doesn't mark the
    // page as modified.
    if (chosen < 0 || chosen == m_data.structure)
        return;
    m_data.structure = chosen;
    Modified();
}

// --- The quantity ----------------------------------------------------------------------------------------------------

void QVxBOMPage::ShowQuantity()
{
    // A discrete quantity has no number to format, so a fixed word takes its place.
    const std::wstring quantity =
        m_data.isDiscrete ? JAx::LoadJAxMessage(MSG_QUANTITY_EACH) : m_data.GetDisplayBaseQuantity();
    SetDlgItemText(IDC_BOM_QUANTITY, quantity.c_str());
    SetDlgItemText(IDC_BASE_UNIT, m_data.baseUnit.c_str());
    SetDlgItemText(IDC_UNIT_QUANTITY, m_data.GetFormattedUnitQuantity().c_str());
}

void QVxBOMPage::OnBaseQuantityEditClick()
{
    CUnitQtyPopup popup(m_document, this);
    if (popup.DoModal() != IDOK)
        return;
    const auto parameter = popup.GetParameters().find(popup.GetSelectedName());
    // An empty value, not the name, stands for the discrete choice. A name that isn't among the
    // parameters, or has none behind it, changes nothing.
    if (popup.GetSelectedValue().IsEmpty()) // also a parameter may be called "Each"
        SetBaseQuantityDiscrete();
    else if (parameter != popup.GetParameters().end() && parameter->second)
        SetBaseQuantityContinuous(parameter->second);
}

void QVxBOMPage::SetBaseQuantityDiscrete()
{
    // Also reached from Validate, so a page that is discrete already must not be marked as
    // modified.
    if (m_data.isDiscrete)
        return;
    m_data.SetIsDiscrete(true);
    GetDlgItem(IDC_BASE_UNIT)->EnableWindow(FALSE);
    ShowQuantity();
    Modified();
}

void QVxBOMPage::SetBaseQuantityContinuous(const TQuRef<KYxReal>& parameter)
{
    // The same parameter may come back with another value, for instance after the Parameters
    // dialog was used. It then only needs a refresh, but the page still counts as modified.
    if (parameter == m_data.baseQuantity)
        m_data.Refresh();
    else
        m_data.SetBaseQuantity(parameter);
    GetDlgItem(IDC_BASE_UNIT)->EnableWindow();
    ShowQuantity();
    Modified();
}

void QVxBOMPage::OnBaseUnitEditClick()
{
    CUnitSelector selector(this, IDC_BASE_UNIT);
    // Offers only units of the kind that the base quantity measures.
    selector.SetUnitType(QVxUnitUtil::GetUnitType(m_data.baseQuantity));
    // The order matters: SetBaseUnit is tried only after OK and with a different unit, and if it
    // refuses, the page stays as it is.
    if (selector.DoModal() != IDOK || selector.GetUnit() == m_data.baseUnit || !m_data.SetBaseUnit(selector.GetUnit()))
        return;
    ShowQuantity();
    Modified();
}

// --- The Parameters dialog works beside the sheet --------------------------------------------------------------------

void QVxBOMPage::OnBaseQuantityParameterClick()
{
    EnableWindow(FALSE);
    // The hook is filled before the command goes out, so the page can be notified from then on.
    // The callback holds a bare pointer to the page, which is why OnDestroy has to clear it.
    QVxBOMPageValidationHook& link = GetBaseQuantityPageLink();
    link.page = m_hWnd;
    link.validate = [this] { Validate(); };
    KAxDocUtil::GetEditingDocument(m_document)->OnCmdMsg(ID_PARAMETERS, CN_COMMAND, nullptr, nullptr);
    EquationParamDlg* const parameters = EquationParamDlg::GetDlg();
    // With no dialog there would be no later notice and the page would stay disabled, so the hook
    // is notified at once.
    if (!parameters) {
        NotifyBaseQuantityPage(link); // there are none to be seen now
        return;
    }
    parameters->EnableWindow(); // it may have been open when the sheet took all input
    parameters->SetActiveWindow();
}

void QVxBOMPage::Validate()
{
    // Enabled before the focus is set, because a disabled window can't take it.
    EnableWindow();
    if (IsWindowVisible()) // and no other page has come before it
        m_parameters.SetFocus();
    // A discrete quantity depends on no parameter, so there is nothing to check.
    if (m_data.isDiscrete)
        return;
    // The parameter passed is the current one, so this takes the refreshing branch of
    // SetBaseQuantityContinuous and shows its new value.
    if (QVxBOMValidUnits().ValidateParameter(m_data.baseQuantity))
        SetBaseQuantityContinuous(m_data.baseQuantity);
    else
        SetBaseQuantityDiscrete(); // it is gone, or measures something else now
}

void QVxBOMPage::OnDestroy()
{
    // The hook is shared and may belong to another page by now, so it is cleared only if it still
    // names this window.
    if (QVxBOMPageValidationHook& link = GetBaseQuantityPageLink(); link.page == m_hWnd)
        link = {};
    ZOxExtendPropPage::OnDestroy();
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

// The fields from which a list drops look like its box.
void QVxBOMPage::OnDrawItem(int id, DRAWITEMSTRUCT* item)
{
    if (id != int(IDC_BOM_QUANTITY) && id != int(IDC_BASE_UNIT)) {
        ZOxExtendPropPage::OnDrawItem(id, item);
        return;
    }
    const CWnd& field = *GetDlgItem(id);
    const bool isEnabled = field.IsWindowEnabled();
    CDC& dc = *CDC::FromHandle(item->hDC);
    CRect rect = item->rcItem;
    dc.FillSolidRect(rect, GetSysColor(isEnabled ? COLOR_WINDOW : COLOR_BTNFACE));
    // BF_ADJUST shrinks the rectangle to the inside of the border, and everything after this is
    // laid out within it.
    dc.DrawEdge(&rect, BDR_SUNKENOUTER, BF_RECT | BF_ADJUST | BF_FLAT);
    CRect arrow = rect;
    // The arrow is a square at the right end: 18 high and 100 wide, it starts at 82. The maximum
    // keeps it inside a field that is narrower than it is high.
    arrow.left = std::max(rect.left, rect.right - rect.Height());
    dc.DrawFrameControl(arrow, DFC_SCROLL, isEnabled ? DFCS_SCROLLCOMBOBOX : DFCS_SCROLLCOMBOBOX | DFCS_INACTIVE);

    constexpr int kMargin = 2;
    // Cuts off the arrow, so that neither the focus frame nor the text runs into it.
    rect.right = arrow.left;
    if (item->itemState & ODS_FOCUS)
        dc.DrawFocusRect(rect);
    rect.DeflateRect(kMargin, 0);
    CString text;
    field.GetWindowText(text);
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(isEnabled ? COLOR_WINDOWTEXT : COLOR_GRAYTEXT));
    // DT_NOPREFIX shows an ampersand in the text as it is, instead of underlining the next letter.
    dc.DrawText(text, &rect, DT_SINGLELINE | DT_VCENTER | DT_EDITCONTROL | DT_NOPREFIX);
}

// --- The end ---------------------------------------------------------------------------------------------------------

BOOL QVxBOMPage::OnApply()
{
    // Added on each call, whether or not the data differ; for a document the component passed is
    // null.
    m_sheet->AddRequest(MakeCounted<QVxBOMPageReq>(m_data, GetCounted()));
    if (m_component) {
        CString name;
        m_name.GetWindowText(name);
        // The rename is a request of its own, made only if the text differs from the present name,
        // and it follows the one for the settings.
        if (name != CString(m_component->GetName()))
            m_sheet->AddRequest(MakeCounted<QVxRenameTemplateReq>(m_component, name));
    }
    return ZOxExtendPropPage::OnApply();
}
