#include "Control/Picker/SelectLineTypeDlg.h"

#include "Control/Picker/LineStyleComboBox.h"
#include "Control/Picker/LoadLineTypeDlg.h"
#include "Control/Picker/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "MFC/DC.h"
#include "Util/LineTypeSample.h"
#include "Windows/Drawing/SystemColors.h"

BEGIN_MESSAGE_MAP(QVxSelectLineTypeDlg, QVxStylesDlg)
ON_BN_CLICKED(IDC_SELECT_LINE_TYPE_LOAD, OnLoad)
ON_NOTIFY(LVN_ITEMCHANGED, IDC_SELECT_LINE_TYPE_LIST, OnListChanged)
END_MESSAGE_MAP()

static constexpr QVxStylesDlg::Control kSelectControls[] = {
    {IDOK, 100, 100, 100, 100},
    {IDCANCEL, 100, 100, 100, 100},
    {IDC_STYLES_DLG_HELP, 0, 100, 0, 100},
    {IDC_SELECT_LINE_TYPE_LOAD, 100, 100, 100, 100},
    {IDC_SELECT_LINE_TYPE_LABEL, 0, 0, 0, 0},
    {IDC_SELECT_LINE_TYPE_LIST, 0, 0, 100, 100},
    {},
};

// --- The list --------------------------------------------------------------------------------------------------------

void CSelectLinetypeListCtrl::DrawItem(DRAWITEMSTRUCT* draw)
{
    if (draw->itemID == ~0u)
        return;
    CDC& dc = *CDC::FromHandle(draw->hDC);
    const int saved = dc.SaveDC();
    const bool isSelected = draw->itemState & ODS_SELECTED;
    dc.FillSolidRect(draw->rcItem, GetSysColor(isSelected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    dc.SetTextColor(GetSysColor(isSelected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));

    const auto id = static_cast<uint32_t>(draw->itemData);
    std::wstring name, description;
    if (id == kByLayerLineType)
        name = JAxUtil::LoadJAxMessage(MSG_LINE_TYPE_BY_LAYER);
    else if (KUxLineType type; ZExLineTypeUtil::GetLineType(id, type, m_document)) {
        name = type.Name();
        description = type.Description();
    }

    constexpr int kGap = 4;
    CRect cell = draw->rcItem;
    LONG right = cell.left; // of the last column
    const auto nextCell = [&](Column column, int gapAfter) {
        cell.left = right + kGap;
        right += GetColumnWidth(column);
        cell.right = right - gapAfter;
        return cell.left < cell.right;
    };
    constexpr UINT kFormat = DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX;
    if (nextCell(Name, 0))
        dc.DrawText(name, cell, kFormat);
    if (nextCell(Sample, kGap))
        QVxLineStyleComboBox::DrawLineType(dc, id, cell, isSelected, m_document);
    if (nextCell(Description, 0))
        dc.DrawText(description, cell, kFormat);
    if (draw->itemState & ODS_FOCUS)
        dc.DrawFocusRect(draw->rcItem);
    dc.RestoreDC(saved);
}

// That of the layer stays the first.
int CSelectLinetypeListCtrl::Compare(uintptr_t first, uintptr_t second, int column, bool isAscending) const
{
    if (first == kByLayerLineType || second == kByLayerLineType)
        return first == kByLayerLineType ? -1 : 1;
    const auto text = [&](uintptr_t id) {
        KUxLineType type;
        ZExLineTypeUtil::GetLineType(static_cast<uint32_t>(id), type, m_document);
        return column == Name ? type.Name() : type.Description();
    };
    return CompareTexts(text(first), text(second), isAscending);
}

// --- The dialog ------------------------------------------------------------------------------------------------------

QVxSelectLineTypeDlg::QVxSelectLineTypeDlg(ZOxSceneDoc* document, uint32_t current, uint32_t flags)
    : QVxStylesDlg(IDD_SELECT_LINE_TYPE), m_document(document), m_current(current), m_flags(flags), m_list(document)
{
}

void QVxSelectLineTypeDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxStylesDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_SELECT_LINE_TYPE_LOAD, m_load);
    DDX_Control(exchange, IDC_SELECT_LINE_TYPE_LIST, m_list);
}

BOOL QVxSelectLineTypeDlg::OnInitDialog()
{
    QVxStylesDlg::OnInitDialog();
    RegisterControlMap(kSelectControls);

    m_list.AddColumns(std::array{CPickListCtrl::Column{MSG_LINE_TYPE_NAME, 150},
                                 CPickListCtrl::Column{MSG_LINE_TYPE_SAMPLE, 125},
                                 CPickListCtrl::Column{MSG_LINE_TYPE_DESCRIPTION, 150}});
    FillList();
    SelectCurrent();
    return TRUE;
}

void QVxSelectLineTypeDlg::FillList()
{
    const CWaitCursor wait;
    m_list.DeleteAllItems();
    if (!(m_flags & QVxLineStyleComboBox::NoByLayer))
        m_list.AddRow({JAxUtil::LoadJAxMessage(MSG_LINE_TYPE_BY_LAYER)}, kByLayerLineType);
    const int list = m_flags & QVxLineStyleComboBox::OnlyStandard ? ZExLineTypeUtil::Standard : ZExLineTypeUtil::All;
    for (const KUxLineType& type : ZExLineTypeUtil::GetLineTypes(m_document, list))
        m_list.AddRow({type.Name(), L"", type.Description()}, type.Id());
}

void QVxSelectLineTypeDlg::SelectCurrent()
{
    m_list.SelectData(m_current);
    EnableOk(m_list);
}

void QVxSelectLineTypeDlg::TakeCurrent()
{
    if (const int row = m_list.GetFirstSelectedRow(); row >= 0)
        m_current = static_cast<uint32_t>(m_list.GetItemData(row));
}

void QVxSelectLineTypeDlg::OnListChanged(NMLISTVIEW*, LRESULT* result)
{
    EnableOk(m_list);
    *result = 0;
}

void QVxSelectLineTypeDlg::OnLoad()
{
    TakeCurrent();
    QVxLoadLineTypeDlg dialog(m_document);
    if (dialog.DoModal() != IDOK)
        return;
    FillList();
    const std::vector<QVxLoadLineTypeDlg::Record>& chosen = dialog.GetChosenRecords();
    if (KUxLineType type; chosen.size() == 1 && ZExLineTypeUtil::GetLineType(chosen.front().name, type, m_document))
        m_current = type.Id();
    SelectCurrent();
}

void QVxSelectLineTypeDlg::OnOK()
{
    TakeCurrent();
    QVxStylesDlg::OnOK();
}
