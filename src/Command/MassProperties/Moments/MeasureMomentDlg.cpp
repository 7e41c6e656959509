/*
 * Lists the picked loops, offers the units and writes the result text, while the dialog state
 * changes the loop sets and computes. Loops arrive from the state through OnLoopSetAdded and
 * OnLoopsChanged; a deleted row goes the other way, through the notification of the list to
 * RemoveLoopSet. With loops present, the button, a new unit and a change of the model in an open
 * dialog lead to ShowResult, which writes the text and opens the lower half. The row of a loop
 * must have the same index as its loop set in the shared data.
 */
#include "Command/MassProperties/Moments/MeasureMomentDlg.h"

#include "Command/MassProperties/Moments/MeasureMomentDlgState.h"
#include "Command/MassProperties/Moments/Resources.h"
#include "JAx/Message.h"
#include "MFC/DC.h"
#include "Windows/Input.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

BEGIN_MESSAGE_MAP(QVxMeasureMomentDlg, QVxDialog)
ON_BN_CLICKED(IDC_MOMENTS_COMPUTE, OnCompute)
ON_CBN_SELCHANGE(IDC_SECTION_UNIT, OnUnitChanged)
ON_NOTIFY(LVN_DELETEITEM, IDC_SECTION_LOOPS, OnRowDeleted)
ON_NOTIFY(LVN_ITEMCHANGED, IDC_SECTION_LOOPS, OnRowChosen)
ON_WM_SIZE()
ON_WM_SIZING()
END_MESSAGE_MAP()

QVxMeasureMomentDlg::QVxMeasureMomentDlg(QVxMeasureMomentDlgState& state, QVxMomentData& data)
    : QVxDialog(IDD_SECTION, &state), m_state(state), m_data(data)
{
}

void QVxMeasureMomentDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_SECTION_UNIT, m_units);
    DDX_Control(exchange, IDC_SECTION_LOOPS, m_loops);
    DDX_Control(exchange, IDC_SECTION_RESULT, m_result);
}

std::span<const QVxDialogContextualCommandPair> QVxMeasureMomentDlg::GetContextualCommands() const
{
    static constexpr QVxDialogContextualCommandPair kCommands[] = {{IDOK, ZOX_CONTEXTUAL_OK, true, IDOK}};
    return kCommands;
}

BOOL QVxMeasureMomentDlg::OnInitDialog()
{
    CRect window;
    GetWindowRect(window);
    // Measured before ShowEmpty halves the window. The collapsed height is the least one: a window
    // 600 high gives 300.
    m_smallest = {window.Width(), window.Height() / 2};
    QVxDialog::OnInitDialog();

    OfferUnits();
    m_grip.Create(this);
    ShowEmpty();
    return TRUE;
}

// All but the document's own, which may be another one now.
void QVxMeasureMomentDlg::OfferUnits()
{
    const KYxUnitSimple length =
        KYxComponent::Of(m_state.GetDocument()->GetTQuDb())->GetFragment()->GetUnitManager()->System().Length();
    // The exchange stores the new unit and compares the old one. While the document keeps its
    // unit, the list and the user's choice stay as they are, so this can be called before each
    // result.
    if (std::exchange(m_data.documentUnit, length.GetText()) == length.GetText())
        return;
    m_units.ResetContent();
    // The index is cast to EDisplayUnit, so the names must stand in the order of that enum.
    constexpr uint32_t names[] = {MSG_SECTION_NO_UNIT,    MSG_SECTION_INCH,  MSG_SECTION_FOOT,  MSG_SECTION_CENTIMETRE,
                                  MSG_SECTION_MILLIMETRE, MSG_SECTION_METRE, MSG_SECTION_MICRON};
    const auto chosen = std::exchange(m_data.displayUnit, QVxMomentData::NoUnit);
    for (int i = 0; i < int(std::size(names)); ++i) {
        const auto unit = QVxMomentData::EDisplayUnit(i);
        if (unit != QVxMomentData::NoUnit && QVxMomentData::GetUnit(unit) == length)
            continue;
        const int entry = m_units.AddString(JAxUtil::LoadJAxMessage(names[i]));
        // The item data keeps the enum value, because entry numbers shift when the document's own
        // unit is left out.
        m_units.SetItemData(entry, i);
        // The entry without a unit is selected first, and the former choice overrides it if it is
        // still offered. If inches were chosen and the document now uses inches, that entry is
        // skipped and the choice falls back to no unit.
        if (unit == QVxMomentData::NoUnit || unit == chosen) {
            m_units.SetCurSel(entry);
            m_data.displayUnit = unit;
        }
    }
}

// --- The loops -------------------------------------------------------------------------------------------------------

void QVxMeasureMomentDlg::OnLoopSetAdded(QVxMomentLoopSet& set)
{
    // The number only counts up: with loops 1 and 2, deleting 2 still makes the next one 3. The
    // set must already be in the data, since its index there becomes the row.
    set.SetName(JAxUtil::LoadJAxMessage(MSG_SECTION_LOOP) + std::to_wstring(m_nextLoop++));
    m_loops.InsertRow(m_data.FindLoopSet(&set), set.GetName());
}

void QVxMeasureMomentDlg::OnLoopsChanged()
{
    m_loops.SetActiveRow(-1);
    CWnd* compute = GetDlgItem(IDC_MOMENTS_COMPUTE);
    compute->EnableWindow(TRUE);
    compute->SetFocus();
}

// Called when a loop has left the selection. Deleting the row sends the notification that reaches
// OnRowDeleted, and so removes the loop set as well.
void QVxMeasureMomentDlg::DeleteLoopRow(int row)
{
    m_loops.DeleteRow(row);
    m_loops.SetActiveRow(-1);
}

void QVxMeasureMomentDlg::OnRowDeleted(NMHDR* header, LRESULT*)
{
    const int row = reinterpret_cast<const NMLISTVIEW*>(header)->iItem;
    // An empty row has no loop set of its own. When a second loop is picked into a waiting row,
    // its set is already at index 1 while InsertRow deletes row 1; without this test the new set
    // would be removed at once.
    if (!m_loops.IsDeletingLoop())
        return;
    m_state.RemoveLoopSet(row);
    if (m_data.GetLoopSetCount() == 0)
        ShowEmpty();
}

// The next pick is for the row.
void QVxMeasureMomentDlg::OnRowChosen(NMHDR*, LRESULT*)
{
    m_state.SetCurrentLoopSet(m_loops.GetActiveRow());
}

void QVxMeasureMomentDlg::ShowEmpty()
{
    GetDlgItem(IDC_MOMENTS_COMPUTE)->EnableWindow(FALSE);
    // A disabled window gets no keyboard input, so the focus must not stay on the compute button.
    GetDlgItem(IDOK)->SetFocus();
    if (m_isCollapsed)
        return;
    Collapse(true);
    m_result.SetWindowText(JAxUtil::LoadJAxMessage(MSG_SECTION_EMPTY));
    m_state.HideResult();
}

// --- The results -----------------------------------------------------------------------------------------------------

void QVxMeasureMomentDlg::OnCompute()
{
    if (m_data.GetLoopSetCount() == 0)
        return;
    m_loops.SetActiveRow(-1);
    ShowResult(m_state.Compute());
}

void QVxMeasureMomentDlg::OnModelChanged()
{
    // A collapsed dialog tells no result, so a change of the model doesn't open it.
    if (!m_isCollapsed && m_data.GetLoopSetCount() > 0)
        ShowResult(m_state.ComputeAgain());
}

void QVxMeasureMomentDlg::ShowResult(bool isKnown)
{
    // On failure the text and the markers go, but an open dialog stays open, so the next change of
    // the model tries again.
    if (!isKnown) {
        m_result.SetWindowText(CString());
        m_state.HideResult();
        return;
    }
    // The units come first, since Describe reads both the document's unit and the chosen one.
    OfferUnits();
    CString text = Describe();
    text.Replace(L"\n", L"\r\n");
    m_result.SetWindowText(text);
    Collapse(false);
    m_state.ShowResult();
}

void QVxMeasureMomentDlg::OnUnitChanged()
{
    m_data.displayUnit = QVxMomentData::EDisplayUnit(m_units.GetItemData(m_units.GetCurSel()));
    OnCompute();
}

std::wstring QVxMeasureMomentDlg::Describe() const
{
    std::wstring text = DescribeIn(true);
    if (m_data.displayUnit != QVxMomentData::NoUnit)
        text += JAxUtil::LoadJAxMessage(MSG_SECTION_REPEATED) + DescribeIn(false);
    return text;
}

std::wstring QVxMeasureMomentDlg::DescribeIn(bool isDocumentUnit) const
{
    const QVxMomentData& data = m_data;
    const std::wstring length = isDocumentUnit ? data.documentUnit : QVxMomentData::GetUnit(data.displayUnit).GetText();
    const std::wstring moment = length + JAxUtil::LoadJAxMessage(MSG_SECTION_FOURTH_POWER);
    // Where the heading names the unit, the values go without it.
    const auto without = [](const std::wstring& unit, std::wstring text) {
        // With the unit mm, "12.5 mm" becomes "12.5": two characters of the unit and one space are
        // cut off. A text that ends otherwise stays whole.
        if (text.ends_with(L" " + unit))
            text.resize(text.size() - unit.size() - 1);
        return text;
    };
    const auto choose = [&](const auto& inDocumentUnit, const auto& inOther) {
        return isDocumentUnit ? inDocumentUnit : inOther;
    };
    const auto centroid = choose(data.GetProjCentroidStr(), data.GetDUProjCentroidStr());
    // A copy, as choose returns by value, so trimming and padding don't touch the data.
    auto moments = choose(data.GetMomentStr(), data.GetDUMomentStr());
    for (std::wstring& each : moments)
        each = without(moment, each);

    // The second column begins at the same place in both lines.
    CClientDC dc(const_cast<CEdit*>(&m_result));
    // The widths must be measured in the font of the control, or the padding would not fit the
    // text as it is shown.
    CFont* const before = dc.SelectObject(m_result.GetFont());
    const auto widthOf = [&](const std::wstring& text) { return dc.GetTextExtent(text).cx; };
    // Entries 0 and 2 begin the two lines. The narrower gets spaces until it is at least as wide:
    // at 40 and 50 pixels with a space of 4, three spaces give 52.
    const bool isFirstNarrow = widthOf(moments[0]) < widthOf(moments[2]);
    std::wstring &narrow = moments[isFirstNarrow ? 0 : 2], &wide = moments[isFirstNarrow ? 2 : 0];
    while (widthOf(narrow) < widthOf(wide))
        narrow += L' ';
    dc.SelectObject(before);

    std::wstring text = JAxUtil::LoadJAxMessageN(MSG_SECTION_AREA, choose(data.GetAreaStr(), data.GetDUAreaStr()),
                                                 choose(data.GetPerimeterStr(), data.GetDUPerimeterStr()), length,
                                                 without(length, centroid[0]), without(length, centroid[1]));
    text += JAxUtil::LoadJAxMessageN(MSG_SECTION_MOMENTS, length, moment, moments[0] + L"   ", moments[1],
                                     moments[2] + L"   ", moments[3]);
    text += JAxUtil::LoadJAxMessageN(MSG_SECTION_POLAR_MOMENT,
                                     choose(data.GetPolarMomentStr(), data.GetDUPolarMomentStr()));
    text += JAxUtil::LoadJAxMessageN(MSG_SECTION_PRINCIPAL_MOMENTS, moment,
                                     without(moment, choose(data.GetXMomentValueStr(), data.GetDUXMomentValueStr())),
                                     without(moment, choose(data.GetYMomentValueStr(), data.GetDUYMomentValueStr())),
                                     choose(data.GetCentroidPolarMomentStr(), data.GetDUCentroidPolarMomentStr()));
    if (isDocumentUnit)
        text += JAxUtil::LoadJAxMessageN(MSG_SECTION_ANGLE, data.GetAngleStr());
    text +=
        JAxUtil::LoadJAxMessageN(MSG_SECTION_RADII, length,
                                 without(length, choose(data.GetXRadOfGyraValueStr(), data.GetDUXRadOfGyraValueStr())),
                                 without(length, choose(data.GetYRadOfGyraValueStr(), data.GetDUYRadOfGyraValueStr())));
    return text;
}

BOOL QVxMeasureMomentDlg::PreTranslateMessage(MSG* message)
{
    if (message->message == WM_KEYDOWN && message->wParam == 'A' && GetKeyState(VK_CONTROL) < 0 &&
        GetFocus() == &m_result) {
        m_result.SetSel(0, -1);
        return TRUE;
    }
    return QVxDialog::PreTranslateMessage(message);
}

// --- Its size --------------------------------------------------------------------------------------------------------

void QVxMeasureMomentDlg::Collapse(bool collapse)
{
    // A call that changes nothing has to leave here, because each one that goes on halves or
    // doubles the height: 600 becomes 300, then 600 again.
    if (std::exchange(m_isCollapsed, collapse) == collapse)
        return;
    CRect window;
    GetWindowRect(window);
    const int height = collapse ? window.Height() / 2 : window.Height() * 2;
    SetWindowPos(nullptr, 0, 0, window.Width(), height, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// The results take what the rows above them and the buttons below them leave.
void QVxMeasureMomentDlg::OnSize(UINT type, int width, int height)
{
    QVxDialog::OnSize(type, width, height);
    // Sizes also arrive while the window is being made, before DoDataExchange has attached the
    // controls.
    if (!m_result.m_hWnd)
        return;
    m_grip.OnParentSize(type, width, height);
    constexpr int kMargin = 10, kLeast = 36;
    CRect loops, ok, help;
    m_loops.GetWindowRect(loops);
    ScreenToClient(loops);
    CWnd *okButton = GetDlgItem(IDOK), *helpButton = GetDlgItem(IDC_SECTION_HELP);
    okButton->GetWindowRect(ok);
    helpButton->GetWindowRect(help);
    // With a client height of 400, an OK button 24 high and a list that ends at 150, buttons is
    // 366, results is 160 and room is 196. Below 36 pixels the result is hidden, and a negative
    // room counts as height 0.
    const int buttons = height - kMargin - ok.Height(), results = loops.bottom + kMargin;
    const int room = buttons - kMargin - results;
    m_result.ShowWindow(room >= kLeast ? SW_SHOW : SW_HIDE);
    m_result.MoveWindow(kMargin, results, width - 2 * kMargin, std::max(room, 0));
    okButton->MoveWindow(width - 2 * kMargin - ok.Width(), buttons, ok.Width(), ok.Height());
    helpButton->MoveWindow(kMargin, buttons, help.Width(), help.Height());
}

void QVxMeasureMomentDlg::OnSizing(UINT side, RECT* rect)
{
    QVxDialog::OnSizing(side, rect);
    // The least height is the collapsed one even while results are shown; OnSize hides them when
    // the room gets too small.
    rect->right = std::max(rect->right, rect->left + m_smallest.cx);
    rect->bottom = std::max(rect->bottom, rect->top + m_smallest.cy);
}
