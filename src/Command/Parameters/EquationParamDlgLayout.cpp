// The Parameters dialog: where its controls are, and which of them are there.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "KU/Document.h"
#include "ZOSrv/SceneDoc.h"

void EquationParamDlg::SetUpLayout()
{
    constexpr uint16_t kLowerLeft = 0x1414, kLowerRight = 0x2424;
    m_layout.SetMinDlgSize(m_minimumSize.cx, m_minimumSize.cy);
    for (const int id : {IDC_PARAM_ADD, IDC_PARAM_UPDATE, IDC_PARAM_LINK, IDC_PARAM_PURGE, IDC_PARAM_IMPORT,
                         IDC_PARAM_EXPORT, IDC_PARAM_FILTER, IDC_PARAM_HELP, IDC_PARAM_IMMEDIATE_UPDATE})
        m_layout.SetLayoutDefinition(id, kLowerLeft);
    for (const int id :
         {int(IDOK), int(IDC_PARAM_COMPACT), int(IDC_PARAM_RESET_LABEL), int(IDC_PARAM_RESET_TO_UPPER),
          int(IDC_PARAM_RESET_TO_MEDIAN), int(IDC_PARAM_RESET_TO_NOMINAL), int(IDC_PARAM_RESET_TO_LOWER)})
        m_layout.SetLayoutDefinition(id, kLowerRight);
}

// The Add button is called like the kind that it adds: it has room for the longest one.
void EquationParamDlg::AutoSizeAddButton()
{
    CMenu& kinds = *m_addMenu.GetSubMenu(0);
    CRect before;
    m_addButton.GetWindowRect(&before);
    CClientDC dc(&m_addButton);
    CFont* const old = dc.SelectObject(m_addButton.GetFont());
    int widest = 0;
    CString text;
    for (UINT i = 0; i < kinds.GetMenuItemCount(); ++i) {
        kinds.GetMenuString(i, text, MF_BYPOSITION);
        widest = std::max<int>(widest, dc.GetTextExtent(text).cx);
    }
    dc.SelectObject(old);
    constexpr int kMargins = 20;
    const int gain = widest + CMFCMenuButton::kArrowWidth + kMargins - before.Width();
    kinds.GetMenuString(0, text, MF_BYPOSITION);
    m_addButton.SetWindowText(text);
    if (gain <= 0)
        return;
    for (const int id : {IDC_PARAM_ADD, IDC_PARAM_LINK})
        AdjustControlSizeOrPosition(id, SizeOrPosition::Size, gain);
    for (const int id :
         {IDC_PARAM_UPDATE, IDC_PARAM_IMMEDIATE_UPDATE, IDC_PARAM_PURGE, IDC_PARAM_IMPORT, IDC_PARAM_EXPORT})
        AdjustControlSizeOrPosition(id, SizeOrPosition::Position, gain);
}

void EquationParamDlg::AdjustControlSizeOrPosition(int controlId, SizeOrPosition what, int delta)
{
    CWnd& control = *GetDlgItem(controlId);
    CRect rect;
    control.GetWindowRect(&rect);
    ScreenToClient(&rect);
    rect.right += delta;
    if (what == SizeOrPosition::Position)
        rect.left += delta;
    control.MoveWindow(rect, FALSE);
}

void EquationParamDlg::SetParamTreeSize()
{
    constexpr int kGap = 8;
    CRect client, button;
    GetClientRect(&client);
    m_addButton.GetWindowRect(&button);
    ScreenToClient(&button);
    ::MoveWindow(m_tree.Handle(), 0, 0, client.Width(), std::max<int>(0, button.top - kGap));
}

void EquationParamDlg::OnSize(UINT type, int width, int height)
{
    QVxDialog::OnSize(type, width, height);
    if (!m_tree.Handle())
        return;
    m_sizeGrip.OnParentSize(type, width, height);
    RemoveEditorsAndNewRow();
    SetParamTreeSize();
}

void EquationParamDlg::UpdateWindowTitle()
{
    SetWindowText(m_document ? m_templateTitle + L": " + m_document->GetTitle() : m_templateTitle);
}

void EquationParamDlg::UpdateControlsVisibility()
{
    if (!m_document)
        return;
    const bool isDrawing = m_document->GetDocumentType() == QOxDocument::DrawingDocument;
    const auto show = [&](std::initializer_list<int> ids, bool areShown) {
        for (const int id : ids)
            GetDlgItem(id)->ShowWindow(areShown ? SW_SHOWNA : SW_HIDE);
    };
    show({IDC_PARAM_ADD, IDC_PARAM_PURGE, IDC_PARAM_IMPORT, IDC_PARAM_EXPORT}, !m_bCollapsedView);
    show({IDC_PARAM_LINK, IDC_PARAM_RESET_LABEL, IDC_PARAM_RESET_TO_UPPER, IDC_PARAM_RESET_TO_MEDIAN,
          IDC_PARAM_RESET_TO_NOMINAL, IDC_PARAM_RESET_TO_LOWER},
         !m_bCollapsedView && !isDrawing);
    show({IDC_PARAM_IMMEDIATE_UPDATE, IDC_PARAM_UPDATE}, !isDrawing);
}
