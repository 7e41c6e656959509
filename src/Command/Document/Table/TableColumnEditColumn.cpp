/*
 * Shows a column's default and current heading, and keeps two groups of three alignment buttons in
 * step with two values. OnInitDialog copies the column's state into members and controls; a click
 * then goes through SetNameAlign or SetDataAlign, which store the value and redraw their group.
 * The column is only read. The heading is taken over in OnOK, but the alignments change with each
 * click, so a caller must check how the dialog ended before using them.
 */
#include "Command/Document/Table/TableColumnEditColumn.h"

#include "Command/Document/Table/Resources.h"
#include "Command/Text/Resources.h"

BEGIN_MESSAGE_MAP(ZExTableColumnEditColumn, QVxDialog)
ON_BN_CLICKED(IDC_COLUMN_NAME_LEFT, OnNameLeftJustified)
ON_BN_CLICKED(IDC_COLUMN_NAME_CENTER, OnNameCenterJustified)
ON_BN_CLICKED(IDC_COLUMN_NAME_RIGHT, OnNameRightJustified)
ON_BN_CLICKED(IDC_COLUMN_DATA_LEFT, OnDataLeftJustified)
ON_BN_CLICKED(IDC_COLUMN_DATA_CENTER, OnDataCenterJustified)
ON_BN_CLICKED(IDC_COLUMN_DATA_RIGHT, OnDataRightJustified)
END_MESSAGE_MAP()

ZExTableColumnEditColumn::ZExTableColumnEditColumn(const ZExTableColumnDef* column, CWnd* parent)
    : QVxDialog(IDD_TABLE_COLUMN, nullptr, parent), m_column(column)
{
}

void ZExTableColumnEditColumn::DoDataExchange(CDataExchange* exchange)
{
    constexpr int kNameButtons[] = {IDC_COLUMN_NAME_LEFT, IDC_COLUMN_NAME_CENTER, IDC_COLUMN_NAME_RIGHT};
    constexpr int kDataButtons[] = {IDC_COLUMN_DATA_LEFT, IDC_COLUMN_DATA_CENTER, IDC_COLUMN_DATA_RIGHT};
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_COLUMN_DEFAULT_HEADING, m_defaultHeading);
    DDX_Control(exchange, IDC_COLUMN_HEADING, m_currentHeading);
    // Both lists of ids run left, center, right, the order in which ShowAlignment numbers the
    // buttons.
    for (size_t i = 0; i < m_nameButtons.size(); ++i) {
        DDX_Control(exchange, kNameButtons[i], m_nameButtons[i]);
        DDX_Control(exchange, kDataButtons[i], m_dataButtons[i]);
    }
}

BOOL ZExTableColumnEditColumn::OnInitDialog()
{
    constexpr UINT kAlignmentPictures[] = {IDB_TEXT_LEFT, IDB_TEXT_CENTER, IDB_TEXT_RIGHT};
    // This must come first: the base exchanges the data, which attaches the controls used below.
    QVxDialog::OnInitDialog();
    for (Buttons* buttons : {&m_nameButtons, &m_dataButtons})
        for (size_t i = 0; i < buttons->size(); ++i)
            (*buttons)[i].SetBitmap(kAlignmentPictures[i], RGB(255, 0, 255));
    m_defaultHeading.SetWindowText(m_column->getDefaultHeading());
    m_currentHeading.SetWindowText(m_column->getCurrentHeading());
    m_nameAlign = m_column->getHeaderAligment();
    m_dataAlign = m_column->getDataAligment();
    // Called directly, because SetNameAlign returns early for an unchanged value: the members
    // start as Center, so a centered column would get no checked button.
    UpdateNameAlignControls();
    UpdateDataAlignControls();
    m_currentHeading.SetFocus();
    UpdateData(FALSE);
    return FALSE; // the focus stays there
}

void ZExTableColumnEditColumn::OnOK()
{
    UpdateData(TRUE);
    CString heading;
    m_currentHeading.GetWindowText(heading);
    m_heading = heading;
    QVxDialog::OnOK();
}

void ZExTableColumnEditColumn::SetNameAlign(int alignment)
{
    if (alignment == m_nameAlign)
        return;
    m_nameAlign = alignment;
    UpdateNameAlignControls();
    UpdateData(FALSE);
}

void ZExTableColumnEditColumn::SetDataAlign(int alignment)
{
    if (alignment == m_dataAlign)
        return;
    m_dataAlign = alignment;
    UpdateDataAlignControls();
    UpdateData(FALSE);
}

void ZExTableColumnEditColumn::ShowAlignment(Buttons& buttons, int alignment)
{
    for (size_t i = 0; i < buttons.size(); ++i) {
        // The index is compared with the alignment itself, so the values must count from 0 in the
        // order of the buttons. Any other value leaves all three unchecked.
        buttons[i].SetCheck(int(i) == alignment ? BST_CHECKED : BST_UNCHECKED);
        buttons[i].Invalidate();
    }
}
