// The Parameters dialog: where its controls are, and which of them are there.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "Control/Styles/Resources.h"
#include "JAx/Message.h"
#include "JAx/PrefReg.h"
#include "JAx/Util.h"
#include "KU/Document.h"
#include "Pravik/UIMagnifier.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Parameters/ParamUtil.h"

#include <array>
#include <cwchar>

namespace {

// The values of all dialogs, as long as the object lives.
class DialogSettings
{
public:
    explicit DialogSettings(const CString& prefix) : m_prefix(prefix)
    {
        JAxPref_Reg::CreateKey(HKEY_CURRENT_USER, JAxUtil::GetPreferencesPath() + L"\\Dialog", m_key);
    }
    // A copy would close the same key a second time.
    DialogSettings(const DialogSettings&) = delete;
    ~DialogSettings() { JAxPref_Reg::CloseKey(m_key); }

    // Reading stops at the first piece that is not a number, and any single character counts as a
    // separator. "120,80" gives 120 and 80, while "120,,80" gives 120 alone, because no number
    // starts at the second comma.
    std::vector<int> Read(const wchar_t* name) const // none when there is no such value
    {
        std::wstring text;
        JAxPref_Reg::Read(m_key, m_prefix + name, text);
        std::vector<int> numbers;
        for (const wchar_t* at = text.c_str(); *at;) {
            wchar_t* end = nullptr;
            const long number = std::wcstol(at, &end, 10);
            if (end == at)
                break;
            numbers.push_back(int(number));
            at = *end ? end + 1 : end;
        }
        return numbers;
    }
    // The first number of the value counts; a value that is absent or starts with no number gives
    // the fallback.
    int Read(const wchar_t* name, int otherwise) const
    {
        const std::vector<int> numbers = Read(name);
        return numbers.empty() ? otherwise : numbers.front();
    }
    // Joins the numbers with commas as Read() expects them: 120 and 80 become "120,80". No numbers
    // give an empty text, which Read() turns back into an empty list.
    template <class Numbers> void Write(const wchar_t* name, const Numbers& numbers)
    {
        std::wstring text;
        for (const int number : numbers)
            text += (text.empty() ? L"" : L",") + std::to_wstring(number);
        JAxPref_Reg::Write(m_key, m_prefix + name, text);
    }

private:
    CString m_prefix;
    HKEY m_key = nullptr;
};

} // namespace

void EquationParamDlg::SetUpLayout()
{
    constexpr uint16_t kLowerLeft = 0x1414, kLowerRight = 0x2424;
    // The compact view has a minimum width of its own, but both views share the minimum height
    // that RealignControls() works out.
    m_layout.SetMinDlgSize(m_bCollapsedView ? m_minimumCompactWidth : m_minimumSize.cx, m_minimumSize.cy);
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
    // The texts must be measured in the font of the button, as a fresh device context has another
    // one selected. The old font goes back before dc is destroyed.
    CFont* const old = dc.SelectObject(m_addButton.GetFont());
    int widest = 0;
    CString text;
    for (UINT i = 0; i < kinds.GetMenuItemCount(); ++i) {
        kinds.GetMenuString(i, text, MF_BYPOSITION);
        widest = std::max<int>(widest, dc.GetTextExtent(text).cx);
    }
    dc.SelectObject(old);
    constexpr int kMargins = 20;
    // What the button lacks: with a widest text of 90, an arrow of 15 and a button of 80, it is 90
    // + 15 + 20 - 80 = 45. Zero or less means that it is already wide enough.
    const int gain = widest + CMFCMenuButton::kArrowWidth + kMargins - before.Width();
    kinds.GetMenuString(0, text, MF_BYPOSITION);
    // Set before the early return, so the button shows the first kind even when its size stays.
    m_addButton.SetWindowText(text);
    if (gain <= 0)
        return;
    for (const int id : {IDC_PARAM_ADD, IDC_PARAM_LINK})
        AdjustControlSizeOrPosition(id, SizeOrPosition::Size, gain);
    // These keep their widths and move right by as much as the two above have grown.
    for (const int id :
         {IDC_PARAM_UPDATE, IDC_PARAM_IMMEDIATE_UPDATE, IDC_PARAM_PURGE, IDC_PARAM_IMPORT, IDC_PARAM_EXPORT})
        AdjustControlSizeOrPosition(id, SizeOrPosition::Position, gain);
}

// Size moves the right edge alone, Position moves both. For a control from 10 to 60 and a delta of
// 5, Size gives 10 to 65 and Position 15 to 65. The control must exist, since the pointer is used
// unchecked. MoveWindow() does not repaint, so RealignControls() ends with Invalidate().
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

// The tree takes the whole width from the top down to a gap above the Add button, so the button
// must be in its place first. In a very low window the height stops at 0 instead of going
// negative.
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
    // A size message can come while the dialog is being created, before the tree has a window.
    if (!m_tree.Handle())
        return;
    m_sizeGrip.OnParentSize(type, width, height);
    SetParamTreeSize();
    // Who makes room for a long equation goes on typing it.
    const RECT cell = m_tree.GetCellRect(m_editing.row, m_editing.column);
    CWnd* const typed = m_editors.value ? static_cast<CWnd*>(m_editors.value.get()) : m_editors.text.get();
    // The editor follows its cell only if the cell has a height and ends inside the tree.
    // Otherwise the editor would float over other controls, so it is removed together with the new
    // row.
    if (typed && cell.bottom > cell.top && cell.bottom <= m_tree.GetControlRect().bottom)
        typed->MoveWindow(GetEditorRect(m_editing.row, m_editing.column));
    else
        RemoveEditorsAndNewRow();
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
    // These two stay in the compact view and are hidden in drawings alone.
    show({IDC_PARAM_IMMEDIATE_UPDATE, IDC_PARAM_UPDATE}, !isDrawing);
    // Comes last because what was shown or hidden decides which control each one is placed behind.
    RealignControls();
}

// What is hidden leaves no gap.
void EquationParamDlg::RealignControls()
{
    constexpr int kGap = 7;
    // Both rectangles are in screen coordinates, but only their difference is used, so it also
    // holds in the client coordinates of AdjustControlSizeOrPosition(). With an anchor that ends
    // at 200 and a control that starts at 230, the shift is 200 + 7 - 230 = -23.
    const auto placeBehind = [&](int id, int anchorId) {
        CRect anchor, rect;
        GetDlgItem(anchorId)->GetWindowRect(&anchor);
        GetDlgItem(id)->GetWindowRect(&rect);
        AdjustControlSizeOrPosition(id, SizeOrPosition::Position, anchor.right + kGap - rect.left);
    };
    const bool isDrawing = m_document->GetDocumentType() == QOxDocument::DrawingDocument;
    // The order counts, as each anchor must already be in its final place: Purge can stand behind
    // Update, Import stands behind Purge, and Export behind Import. In a drawing Update is hidden,
    // so Purge goes by Add instead.
    placeBehind(IDC_PARAM_UPDATE, m_bCollapsedView ? IDC_PARAM_FILTER : IDC_PARAM_ADD);
    placeBehind(IDC_PARAM_IMMEDIATE_UPDATE, m_bCollapsedView ? IDC_PARAM_HELP : IDC_PARAM_LINK);
    placeBehind(IDC_PARAM_PURGE, isDrawing ? IDC_PARAM_ADD : IDC_PARAM_UPDATE);
    placeBehind(IDC_PARAM_IMPORT, IDC_PARAM_PURGE);
    placeBehind(IDC_PARAM_EXPORT, IDC_PARAM_IMPORT);

    // However narrow the window gets, those at its right end stay beside the others.
    CRect window, lastAtLeft, firstAtRight;
    GetWindowRect(&window);
    constexpr std::pair<int, int> kNeighbours[] = {{IDC_PARAM_EXPORT, IDC_PARAM_COMPACT},
                                                   {IDC_PARAM_IMMEDIATE_UPDATE, IDC_PARAM_RESET_LABEL}};
    for (const auto& [left, right] : kNeighbours) {
        GetDlgItem(left)->GetWindowRect(&lastAtLeft);
        GetDlgItem(right)->GetWindowRect(&firstAtRight);
        // The left part up to its last control, a gap, and the right part from its first control
        // on. In a window from 0 to 500, with the left one ending at 300 and the right one
        // starting at 420, this is 300 + 7 + 80 = 387.
        const int needed = lastAtLeft.right - window.left + kGap + window.right - firstAtRight.left;
        // The minimum only grows here, so a view or document that needs less does not lower it.
        m_minimumSize.cx = std::max<int>(m_minimumSize.cx, needed);
    }
    // However low it gets, some rows can be seen.
    constexpr int kListHeight = 110;
    CRect button;
    m_addButton.GetWindowRect(&button);
    ScreenToClient(&button);
    const int list = QOxQojUIMagnifier::Get()->Scale(kListHeight, QOxQojUIMagnifier::Vertical);
    // Window height less button.top leaves the frame above the client area and all from the button
    // down; the list is added to that. A height of 400, a top of 300 and a list of 110 give 210.
    m_minimumSize.cy = std::max<int>(m_minimumSize.cy, window.Height() - button.top + list);
    // Must follow the calculation, since it hands the new minimum to the layout.
    SetUpLayout();
    Invalidate();
}

// --- The compact view ------------------------------------------------------------------------------------------------

int EquationParamDlg::GetColumnsWidth() const
{
    int width = 0;
    // Hidden columns add nothing, so the sum changes when the view is switched.
    for (int column = 0; column < m_tree.GetColumnCount(); ++column)
        width += m_tree.GetColumn(column).isVisible ? m_tree.GetColumn(column).width : 0;
    return width;
}

// As far as the screen has room for them.
void EquationParamDlg::ShowAllColumns()
{
    constexpr int kMargins = 60; // of the rows
    CRect window;
    GetWindowRect(&window);
    const int width = std::min(GetColumnsWidth() + kMargins, GetSystemMetrics(SM_CXSCREEN));
    // The window is only ever widened here, never narrowed.
    if (width <= window.Width())
        return;
    SetWindowPos(nullptr, 0, 0, width, window.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    CenterWindow();
}

void EquationParamDlg::OnExpandCollapse()
{
    if (OnParamEqnApply(true).IsError() || !GetDlg())
        return;
    // Measured before the switch, so that the difference afterwards is what the columns gained or
    // lost.
    const int before = GetColumnsWidth();
    m_bCollapsedView = !m_bCollapsedView;
    AdjustExpandCollapse();
    CRect window;
    GetWindowRect(&window);
    // The first switch goes by the columns alone: a window of 900 whose columns shrink from 800 to
    // 300 becomes 400 wide.
    int width = window.Width() + GetColumnsWidth() - before;
    // m_otherWidth is the width that the window had in the other view, or 0 before it is known.
    // Going back to the full view never narrows the window, and going to the compact one never
    // widens it. After 900 became 400 and the user drew it to 500, expanding gives 900, and
    // collapsing again gives 500.
    if (m_otherWidth && !m_bCollapsedView)
        width = std::max<int>(m_otherWidth, window.Width());
    else if (m_otherWidth && m_otherWidth < window.Width())
        width = m_otherWidth;
    // Stored only now, because the choice above still needs the width of the view being entered.
    m_otherWidth = window.Width();
    const int minimum = m_bCollapsedView ? m_minimumCompactWidth : int(m_minimumSize.cx);
    SetWindowPos(nullptr, 0, 0, std::max(width, minimum), window.Height(), SWP_NOMOVE | SWP_NOZORDER);
}

void EquationParamDlg::AdjustExpandCollapse()
{
    // An open editor sits on a cell that can move or vanish when the columns change.
    RemoveEditorsAndNewRow();
    SetDlgItemText(IDC_PARAM_COMPACT, JAx::LoadJAxMessage(m_bCollapsedView ? MSG_PARAM_MORE : MSG_PARAM_LESS));
    m_tree.PushDisableRedraw();
    m_tree.ShowColumnsOfDocument();
    m_tree.PopDisableRedraw();
    UpdateControlsVisibility();
}

// --- Filters ---------------------------------------------------------------------------------------------------------

EquationParamDlg::ParamFilterState EquationParamDlg::GetFilterState(UINT id)
{
    // The default covers ID_PARAM_FILTER_ALL and any id that is not listed, so an unexpected
    // command shows everything.
    switch (id) {
    case ID_PARAM_FILTER_KEY:
        return KeyParameters;
    case ID_PARAM_FILTER_NON_KEY:
        return NonKeyParameters;
    case ID_PARAM_FILTER_RENAMED:
        return RenamedParameters;
    case ID_PARAM_FILTER_EQUATION:
        return EquationParameters;
    default:
        return AllParameters;
    }
}

void EquationParamDlg::OnFilterButton()
{
    if (OnParamEqnApply(true).IsError() || !GetDlg())
        return;
    CMenu menu;
    menu.LoadMenu(IDR_PARAM_FILTER_MENU);
    CMenu& choices = *menu.GetSubMenu(0);
    // This loop and the one in LoadSettings() rely on the filter ids being consecutive, from ALL
    // to EQUATION.
    for (UINT id = ID_PARAM_FILTER_ALL; id <= ID_PARAM_FILTER_EQUATION; ++id)
        choices.CheckMenuItem(id, GetFilterState(id) == m_filter ? MF_CHECKED : MF_UNCHECKED);
    CRect button;
    m_filterButton.GetWindowRect(&button);
    choices.TrackPopupMenu(0, button.left, button.bottom, this);
}

void EquationParamDlg::OnFilterCommand(UINT id)
{
    m_filter = GetFilterState(id);
    // Must come before the refresh, or the row added last would still escape the filter. Choosing
    // the same filter again drops it too.
    m_lastCreated = nullptr;
    ShowFilterState();
    RefreshTree(false);
}

void EquationParamDlg::ShowFilterState()
{
    m_filterButton.SetBitmap(m_filter == AllParameters ? UINT(IDB_STYLES_FILTER) : UINT(IDB_PARAM_FILTER),
                             RGB(255, 0, 255));
    m_tree.ShowOnlyEquationParameters(m_filter == EquationParameters);
}

bool EquationParamDlg::IsNodeVisible(const KYxScalar& parameter) const
{
    // EquationParameters passes everything here, because ShowFilterState() hands that filter to
    // the tree itself.
    switch (m_filter) {
    case KeyParameters:
        return parameter.IsKeyParameter();
    case NonKeyParameters:
        return !parameter.IsKeyParameter();
    case RenamedParameters:
        return KYxParamUtil::RenamedParam(parameter);
    default:
        return true;
    }
}

// FALSE leaves the answer untouched for rows without a parameter. The exemption of the row added
// last covers the filter alone: if isFound is false, it is hidden as well.
LRESULT EquationParamDlg::OnTlistFilterNode(WPARAM, LPARAM asked)
{
    auto& question = *reinterpret_cast<VEQxFilterNode*>(asked);
    const TQuRef<KYxScalar> parameter = m_tree.GetParameter(question.node);
    if (!parameter)
        return FALSE;
    // The one that was just added stays until another filter is chosen.
    question.isVisible = question.isFound && (parameter == m_lastCreated || IsNodeVisible(*parameter));
    return TRUE;
}

// --- What is remembered until the next time --------------------------------------------------------------------------

void EquationParamDlg::LoadSettings()
{
    const DialogSettings settings(GetRegEntry());
    m_bImmediateUpdate = settings.Read(L"_ImmediateUpdate", m_bImmediateUpdate);
    m_bCollapsedView = settings.Read(L"_CollapsedView", m_bCollapsedView);
    constexpr int kOldFlag = 16; // stood beside the filter
    // Clears the old bit and keeps the rest: 18 becomes 2. A number that matches no filter in the
    // loop below leaves m_filter as it was.
    const int filter = settings.Read(L"_ParamFilterState", AllParameters) & ~kOldFlag;
    for (UINT id = ID_PARAM_FILTER_ALL; id <= ID_PARAM_FILTER_EQUATION; ++id)
        if (GetFilterState(id) == filter)
            m_filter = GetFilterState(id);
    const std::vector<int> closed = settings.Read(L"_CollapsedFolders");
    m_tree.GetCollapsedFolderKeys() = std::set(closed.begin(), closed.end());

    // The defaults come first, so columns without a stored width keep theirs.
    m_tree.SetDefaultColumnWidths();
    if (GetKeyState(VK_SHIFT) < 0 && GetKeyState(VK_CONTROL) < 0)
        return; // so a user gets lost columns back
    constexpr int kMinimum = 25;
    const std::vector<int> widths = settings.Read(L"_Col");
    // The stored list may be shorter or longer than the columns, so the smaller count limits the
    // loop. Widths below the minimum are raised: "10,140" gives 25 and 140, and no column comes
    // back too narrow to grasp.
    for (size_t column = 0; column < std::min<size_t>(widths.size(), PARAM_COLUMN_COUNT); ++column)
        m_tree.GetColumnWidths()[column] = uint32_t(std::max(kMinimum, widths[column]));
}

void EquationParamDlg::SaveSettings()
{
    DialogSettings settings(GetRegEntry());
    settings.Write(L"_ImmediateUpdate", std::array{int(m_bImmediateUpdate)});
    settings.Write(L"_CollapsedView", std::array{int(m_bCollapsedView)});
    settings.Write(L"_ParamFilterState", std::array{int(m_filter)});
    // Brings the set of keys up to date with the tree before it is written.
    NoteCollapsedFolders();
    settings.Write(L"_CollapsedFolders", m_tree.GetCollapsedFolderKeys());
    std::vector<int> widths;
    // Hidden columns are written too, because LoadSettings() takes the position in the list as the
    // column.
    for (int column = 0; column < m_tree.GetColumnCount(); ++column)
        widths.push_back(m_tree.GetColumn(column).width);
    settings.Write(L"_Col", widths);
}

// Built-in folders go by their ids, the others by their place among those that the document adds.
int EquationParamDlg::GetFolderKey(size_t index) const
{
    const std::vector<ParamTreeFolder>& folders = m_tree.GetFolders();
    if (folders[index].builtInId != -1)
        return folders[index].builtInId;
    const auto isOwn = [](const ParamTreeFolder& folder) { return folder.builtInId == -1; };
    // The search always succeeds, as the folder at index is itself one without a built-in id. If
    // the first such folder stands at 2, the one at 3 gets the key 1.
    return int(index) - int(std::ranges::find_if(folders, isOwn) - folders.begin());
}

// A drawing lists the user's parameters alone: there the folder is always open, and a part's stays as it was.
bool EquationParamDlg::RemembersFolders() const
{
    return std::ranges::count(m_tree.GetFolders(), int(ParamTreeFolder::ModelParameters), &ParamTreeFolder::builtInId) >
           0;
}

void EquationParamDlg::NoteCollapsedFolders()
{
    if (!RemembersFolders())
        return;
    // Each folder with parameters has its key erased and put back only if it is closed. Keys of
    // empty folders, and of those that this document lacks, keep their earlier state.
    for (size_t i = 0; i < m_tree.GetFolders().size(); ++i) {
        const ParamTreeFolder& folder = m_tree.GetFolders()[i];
        if (folder.parameters.empty())
            continue; // nobody can tell whether it is open
        m_tree.GetCollapsedFolderKeys().erase(GetFolderKey(i));
        if (!m_tree.IsNodeExpanded(folder.node))
            m_tree.GetCollapsedFolderKeys().insert(GetFolderKey(i));
    }
}

// The counterpart of NoteCollapsedFolders(), for a tree whose nodes exist already. A folder whose
// key is not in the set is opened, so folders are open unless noted as closed.
void EquationParamDlg::CollapseFolders()
{
    if (!RemembersFolders())
        return;
    for (size_t i = 0; i < m_tree.GetFolders().size(); ++i)
        if (const ParamTreeFolder& folder = m_tree.GetFolders()[i]; !folder.parameters.empty())
            m_tree.ExpandNode(folder.node, !m_tree.GetCollapsedFolderKeys().contains(GetFolderKey(i)));
}
