#include "Placement/Feature/TemplateDlg.h"

#include "JAx/Message.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/Placement/TooformUtil.h"
#include "tqu/Owned.h"

BEGIN_MESSAGE_MAP(TemplateDlg, QVxDialog)
ON_NOTIFY(LVN_ITEMCHANGED, IDC_TEMPLATE_ARGS, OnArgumentChanged)
ON_NOTIFY(NM_CLICK, IDC_TEMPLATE_ARGS, OnArgumentClicked)
ON_EN_CHANGE(IDC_TEMPLATE_VALUE, OnValueChanged)
ON_EN_SETFOCUS(IDC_TEMPLATE_VALUE, OnValueEntered)
ON_CBN_SELCHANGE(IDC_TEMPLATE_SIZE, OnSizeChosen)
ON_BN_CLICKED(IDC_TEMPLATE_REVERSE, OnReverse)
ON_BN_CLICKED(IDC_TEMPLATE_ALIGN, OnAlign)
END_MESSAGE_MAP()

TemplateDlg::TemplateDlg(QVxPlacementInterfaceCtx& placement, const TQuRef<KYxComponent>& part, TemplateDlgOwner& owner,
                         CCmdTarget* target)
    : QVxDialog(IDD_TEMPLATE, target), m_placement(placement), m_owner(owner),
      m_value(part->GetUnitManager(), part->GetUnitManager()->System().Length())
{
    m_value.SetFragment(part->GetFragment());
    if (placement.GetFeature())
        m_sizes = QVxPartDeselUtil::GetRowValueStrings(
            TQuOwned(QVxTooformUtil::TableArgToDeselTable(placement.GetFeature()->GetTableArg())));
}

void TemplateDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_TEMPLATE_ARGS, m_list);
    DDX_Control(exchange, IDC_TEMPLATE_SIZE, m_size);
    if (!m_value.m_hWnd || m_value.IsWindowEnabled())
        DDX_RealEditCtrl(exchange, IDC_TEMPLATE_VALUE, m_value, L"Placement", L"Value");
}

BOOL TemplateDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    m_list.SetExtendedStyle(m_list.GetExtendedStyle() | LVS_EX_FULLROWSELECT);
    CRect client;
    m_list.GetClientRect(&client);
    const int given = client.Width() / 4;
    m_list.InsertColumn(0, JAxUtil::LoadJAxMessage(MSG_TEMPLATE_ARGUMENT), LVCFMT_LEFT, client.Width() - given);
    m_list.InsertColumn(1, JAxUtil::LoadJAxMessage(MSG_TEMPLATE_GIVEN), LVCFMT_LEFT, given);
    for (const auto& element : m_placement.Elements())
        m_list.InsertItem(m_list.GetItemCount(), element->Prompt());
    for (const std::wstring& size : m_sizes)
        m_size.AddString(size);
    Refresh();
    ShowSelected();
    return TRUE;
}

// --- What is shown ---------------------------------------------------------------------------------------------------

namespace {
std::wstring DescribeGiven(const QVxPlacementInterfaceElementCtx& element)
{
    if (const auto* number = dynamic_cast<const QVxRealElementMachinery*>(element.GetElementMachinery()))
        return number->GetText();
    const SmartPtr<ZOxSelectionSet>& picks = element.GetSelectionSet();
    if (picks->GetCount() > 1)
        return JAxUtil::LoadJAxMessageN(MSG_TEMPLATE_POINTS, std::to_wstring(picks->GetCount()));
    if (!picks->IsEmpty())
        return picks->GetFirst()->GetTypeName();
    return element.IsSatisfied() ? L"\u2713" : L"";
}
} // namespace

static bool IsSize(const QVxPlacementInterfaceElementCtx& element)
{
    return element.GetElementMachinery()->GetKind() == KYxTemplateArg::Table;
}

void TemplateDlg::Refresh()
{
    if (!m_hWnd)
        return;
    int row = 0;
    for (const auto& element : m_placement.Elements()) {
        const int size = IsSize(*element) ? m_placement.GetSizeAsTyped() : 0;
        m_list.SetItemText(row++, 1, size ? m_sizes[size_t(size) - 1] : DescribeGiven(*element));
    }
    CWnd* ok = GetDlgItem(IDOK);
    ok->EnableWindow(m_placement.Satisfied() && (!m_value.IsWindowEnabled() || m_value.IsContentParseable()));
}

QVxPlacementInterfaceElementCtx* TemplateDlg::GetSelected() const
{
    const int row = m_list.GetNextItem(-1, LVNI_SELECTED);
    return row >= 0 && size_t(row) < m_placement.Elements().size() ? m_placement.Elements()[row].get() : nullptr;
}

void TemplateDlg::Select(const QVxPlacementInterfaceElementCtx& element)
{
    if (!m_hWnd)
        return;
    const bool wasUpdating = std::exchange(m_isUpdating, true);
    const auto& all = m_placement.Elements();
    const auto row = std::ranges::find(all, &element, [](const auto& each) { return each.get(); }) - all.begin();
    m_list.SetItemState(int(row), LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
    m_isUpdating = wasUpdating;
    ShowSelected();
}

void TemplateDlg::ShowSelected()
{
    QVxPlacementInterfaceElementCtx* element = GetSelected();
    const int32_t kind = element ? element->GetElementMachinery()->GetKind() : -1;
    const auto* number =
        element ? dynamic_cast<const QVxRealElementMachinery*>(element->GetElementMachinery()) : nullptr;
    GetDlgItem(IDC_TEMPLATE_REVERSE)
        ->EnableWindow(kind == KYxTemplateArg::SketchPlane || kind == KYxTemplateArg::Plane ||
                       kind == KYxTemplateArg::MatchedEdge);
    GetDlgItem(IDC_TEMPLATE_ALIGN)->EnableWindow(kind == KYxTemplateArg::SketchPlane && element->IsSatisfied());
    const bool isSize = element && IsSize(*element);
    GetDlgItem(IDC_TEMPLATE_VALUE_TITLE)->EnableWindow(number || isSize);
    m_value.EnableWindow(number != nullptr);
    m_value.ShowWindow(isSize ? SW_HIDE : SW_SHOW);
    m_size.ShowWindow(isSize ? SW_SHOW : SW_HIDE);
    m_size.SetCurSel(m_placement.GetSizeAsTyped() - 1);
    if (m_shown == element)
        return;
    m_shown = element;
    const bool wasUpdating = std::exchange(m_isUpdating, true);
    if (number) {
        // A plain number is one of the part, whatever units the template has.
        const KYxUnitComplex unit =
            m_value.GetFragment()->GetUnitManager()->System().UnitOf(number->GetParameter()->GetUnit().BaseType());
        m_value.SetExpectedUnit(unit);
        m_value.SetEType(unit.ContainsAngularUnits() ? QVxRealEditCtrlBase::Angle : QVxRealEditCtrlBase::Length);
        m_value.SetValue(CString(number->GetText()));
    } else
        m_value.SetValue(CString());
    m_isUpdating = wasUpdating;
}

// --- What the user does ----------------------------------------------------------------------------------------------

void TemplateDlg::OnArgumentChanged(NMHDR* header, LRESULT*)
{
    const auto* change = reinterpret_cast<const NMLISTVIEW*>(header);
    if (m_isUpdating || !(change->uNewState & ~change->uOldState & LVIS_SELECTED))
        return;
    ShowSelected();
    if (QVxPlacementInterfaceElementCtx* element = GetSelected())
        m_owner.Ask(*element);
}

// Also on the row that is selected already.
void TemplateDlg::OnArgumentClicked(NMHDR*, LRESULT*)
{
    if (QVxPlacementInterfaceElementCtx* element = GetSelected(); element && !element->IsActive())
        m_owner.Ask(*element);
}

void TemplateDlg::OnValueEntered()
{
    if (QVxPlacementInterfaceElementCtx* element = GetSelected(); element && m_value.IsWindowEnabled())
        m_owner.EnterValue(*element, m_value);
}

void TemplateDlg::OnValueChanged()
{
    auto* number = m_shown ? dynamic_cast<QVxRealElementMachinery*>(m_shown->GetElementMachinery()) : nullptr;
    if (m_isUpdating || !number)
        return;
    if (double value = 0; m_value.IsContentParseable() && m_value.GetValueAsReal(value) &&
                          number->SetText(m_value.GetValueAsString(), value).IsOk())
        m_owner.OnValueChanged();
    Refresh();
}

void TemplateDlg::OnSizeChosen()
{
    if (QVxPlacementInterfaceElementCtx* element = GetSelected(); element && IsSize(*element))
        m_owner.ChooseSize(*element, m_size.GetCurSel() + 1);
    m_shown = nullptr; // the field may show another value now
    Refresh();
}

void TemplateDlg::OnReverse()
{
    if (QVxPlacementInterfaceElementCtx* element = GetSelected())
        m_owner.Reverse(*element);
}

void TemplateDlg::OnAlign()
{
    if (QVxPlacementInterfaceElementCtx* element = GetSelected())
        m_owner.Align(*element);
}
