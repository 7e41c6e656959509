/*
 * Collects a fragment's real parameters, shows their names in a list and keeps the one picked for
 * the caller. InitializeParameterList gathers the candidates before the dialog is shown, and
 * OnInitDialog writes them to the list in the same order. A row's index therefore serves as an
 * index into m_parameters, which OnSelChange relies on, so the list must not sort its rows. The
 * window fits itself to the names and opens next to the anchor rectangle.
 */
#include "Control/ValueEntry/SelectParamDlg.h"

#include "Control/ValueEntry/Resources.h"
#include "MFC/DC.h"
#include "ky/Parameters/ParamUtil.h"

BEGIN_MESSAGE_MAP(QVxSelectParamDlg, QVxDialog)
ON_LBN_SELCHANGE(IDC_PARAMETER_LIST, OnSelChange)
ON_WM_SIZE()
ON_WM_GETMINMAXINFO()
END_MESSAGE_MAP()

QVxSelectParamDlg::QVxSelectParamDlg(const TQuRef<KYxFragment>& fragment, CWnd* parent)
    : QVxDialog(IDD_SELECT_PARAMETER, nullptr, parent), m_fragment(fragment)
{
}

// The lookup and the edited parameter have to be set before this call, since both are filters only
// here. A scalar that isn't a KYxReal drops out at the cast.
bool QVxSelectParamDlg::InitializeParameterList(bool onlyNamed, bool staysOpen)
{
    m_closesOnSelection = !staysOpen;
    m_parameters.clear();
    for (const TQuRef<KYxScalar>& each :
         onlyNamed ? KYxParamUtil::GetNamedParameters(m_fragment) : KYxParamUtil::GetAllParameters(m_fragment))
        if (const TQuRef<KYxReal> real = TQuRefCast<KYxReal>(each);
            real && real != m_edited && (!m_lookup || m_lookup->Find(real->GetName())))
            m_parameters.push_back(real);
    return !m_parameters.empty();
}

void QVxSelectParamDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_PARAMETER_LIST, m_list);
}

BOOL QVxSelectParamDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    for (const TQuRef<KYxReal>& parameter : m_parameters)
        m_list.AddString(parameter->GetName());
    m_list.onMouseReleased = [this] { OnOK(); }; // a click is a choice, the arrow keys only go through the names
    // SetCurSel sends no LBN_SELCHANGE, so m_chosen has to be set by hand.
    m_list.SetCurSel(0);
    m_chosen = m_parameters.empty() ? TQuRef<KYxReal>() : m_parameters.front(); // what Enter takes

    // Below the anchor, or above it when there is no room.
    m_smallest = MeasureContent();
    // With an anchor from 870 to 900, a height of 200 and a screen of 1080, the bottom would be at
    // 1100, so the top becomes 670.
    const bool fitsBelow = m_anchor.bottom + m_smallest.cy < GetSystemMetrics(SM_CYSCREEN);
    const int top = fitsBelow ? m_anchor.bottom : m_anchor.top - m_smallest.cy;
    MoveWindow(m_anchor.left, top, m_smallest.cx, m_smallest.cy);
    m_list.SetFocus();
    return FALSE;
}

// The size of a window that shows all names, or as many as is reasonable.
CSize QVxSelectParamDlg::MeasureContent()
{
    constexpr int kMostRows = 20;
    CRect window, list;
    GetWindowRect(&window);
    m_list.GetClientRect(&list);
    const int rows = std::min(m_list.GetCount(), kMostRows);
    const int height = rows * m_list.GetItemHeight(0) + window.Height() - list.Height();

    // A fresh DC has the system font; without the list's own, the widths would be wrong.
    CDC* dc = m_list.GetDC();
    dc->SelectObject(m_list.GetFont());
    int text = 0;
    for (const TQuRef<KYxReal>& parameter : m_parameters)
        text = std::max<int>(text, dc->GetTextExtent(parameter->GetName() + L"W").cx);
    m_list.ReleaseDC(dc);
    const int scrollBar = m_list.GetCount() > rows ? GetSystemMetrics(SM_CXVSCROLL) : 0;
    const int width = window.Width() - list.Width() + text + scrollBar;
    // The inner max keeps clamp's upper bound from falling below its lower one, which is
    // undefined: a window 600 wide on a screen of 1920 gets 600 as both, not 600 and 480.
    return {std::clamp<int>(width, window.Width(), std::max<int>(window.Width(), GetSystemMetrics(SM_CXSCREEN) / 4)),
            height};
}

void QVxSelectParamDlg::OnSelChange()
{
    const int index = m_list.GetCurSel();
    m_chosen = index == LB_ERR ? TQuRef<KYxReal>() : m_parameters.at(index);
    if (m_closesOnSelection)
        OnOK();
}

void QVxSelectParamDlg::OnSize(UINT type, int width, int height)
{
    QVxDialog::OnSize(type, width, height);
    // WM_SIZE can arrive before DDX_Control has attached the list.
    if (m_list.m_hWnd)
        m_list.MoveWindow(0, 0, width, height);
}

void QVxSelectParamDlg::OnGetMinMaxInfo(MINMAXINFO* info)
{
    QVxDialog::OnGetMinMaxInfo(info);
    info->ptMinTrackSize = {m_smallest.cx, m_smallest.cy};
}
