#include "WJ/PresetsRow.h"

#include "JAx/Message.h"
#include "Pravik/Resources.h"
#include "WJ/PresetsSupport.h"
#include "Windows/Controls/Edit.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(JEVxPresetsRow, CDialog)
ON_CBN_SELENDOK(IDC_PRESET_LIST, OnChoose) // not while the keys go through the open list
ON_BN_CLICKED(IDC_PRESET_SAVE, OnSave)
ON_BN_CLICKED(IDC_PRESET_RENAME, OnRename)
ON_BN_CLICKED(IDC_PRESET_DELETE, OnDelete)
ON_EN_KILLFOCUS(IDC_PRESET_NAME, OnLeaveName)
END_MESSAGE_MAP()

JEVxPresetsRow::JEVxPresetsRow(JEVxLegacyDialogPresetsSupport& presets, CDialog& parent)
    : m_presets(presets), m_parent(parent)
{
    if (!Create(IDD_PRESETS, &parent))
        return;
    CRect row, client;
    GetClientRect(&row);
    parent.GetClientRect(&client);
    m_height = row.Height();
    m_width = client.Width();
    Layout();
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE); // Tab reaches it first
}

// --- Place -----------------------------------------------------------------------------------------------------------

void JEVxPresetsRow::SetPadding(const CRect& padding)
{
    m_padding = padding;
    Layout();
}

void JEVxPresetsRow::SetWidth(int width)
{
    m_width = width;
    Layout();
}

CRect JEVxPresetsRow::PlaceOf(int id) const
{
    CRect place;
    GetDlgItem(id)->GetWindowRect(&place);
    ScreenToClient(&place);
    return place;
}

// The buttons stand at the right, and the list takes what they leave.
void JEVxPresetsRow::Layout()
{
    if (!m_hWnd)
        return;
    const int height = m_padding.top + m_height + m_padding.bottom;
    MoveWindow(0, 0, m_width, height);

    constexpr int kGap = 4;
    int right = m_width - m_padding.right;
    for (const int id : {IDC_PRESET_DELETE, IDC_PRESET_RENAME, IDC_PRESET_SAVE}) {
        const CSize size = PlaceOf(id).Size();
        GetDlgItem(id)->MoveWindow(right - size.cx, m_padding.top, size.cx, size.cy);
        right -= size.cx + kGap;
    }
    for (const int id : {IDC_PRESET_LIST, IDC_PRESET_NAME})
        GetDlgItem(id)->MoveWindow(m_padding.left, m_padding.top, right - m_padding.left, PlaceOf(id).Height());

    const int shift = height - std::exchange(m_taken, height);
    if (shift == 0)
        return;
    for (CWnd* child = m_parent.GetWindow(GW_CHILD); child; child = child->GetWindow(GW_HWNDNEXT)) {
        if (child == this)
            continue;
        CRect place;
        child->GetWindowRect(&place);
        m_parent.ScreenToClient(&place);
        child->SetWindowPos(nullptr, place.left, place.top + shift, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    CRect window;
    m_parent.GetWindowRect(&window);
    m_parent.SetWindowPos(nullptr, 0, 0, window.Width(), window.Height() + shift,
                          SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    ZOxUIUtil::InitDialog(&m_parent); // its buttons may stand below the screen now
}

// --- The list --------------------------------------------------------------------------------------------------------

void JEVxPresetsRow::ShowPresets()
{
    if (!m_hWnd)
        return;
    auto& list = static_cast<CComboBox&>(*GetDlgItem(IDC_PRESET_LIST));
    list.SendMessage(CB_RESETCONTENT);
    int chosen = -1;
    for (const JEVxPreset& preset : m_presets.GetPresets()) {
        const auto index =
            static_cast<int>(list.SendMessage(CB_ADDSTRING, 0, reinterpret_cast<LPARAM>(preset.name.c_str())));
        if (preset.id == m_presets.GetPresetId())
            chosen = index;
    }
    list.SendMessage(CB_SETCURSEL, chosen);
    const bool isOwn = chosen > 0;
    GetDlgItem(IDC_PRESET_RENAME)->EnableWindow(isOwn);
    GetDlgItem(IDC_PRESET_DELETE)->EnableWindow(isOwn);
}

void JEVxPresetsRow::OnChoose()
{
    const auto index = static_cast<size_t>(GetDlgItem(IDC_PRESET_LIST)->SendMessage(CB_GETCURSEL));
    if (index < m_presets.GetPresets().size())
        m_presets.ApplyPreset(std::wstring(m_presets.GetPresets()[index].id));
    ShowPresets(); // the one before, when it couldn't be applied
}

void JEVxPresetsRow::OnDelete()
{
    if (JAx::SafeMessageBox(JAxResult::GetStringFromId(MSG_PANEL_DELETE_PRESET, {m_presets.GetPresetName()}), {},
                            MB_YESNO | MB_ICONQUESTION, m_parent.m_hWnd) == IDYES)
        m_presets.DeletePreset();
}

// --- Names -----------------------------------------------------------------------------------------------------------

void JEVxPresetsRow::OnSave()
{
    AskName(Saving, m_presets.SuggestName());
}

void JEVxPresetsRow::OnRename()
{
    m_presets.Tell(PRESET_BEGIN_RENAMING, TRUE);
    AskName(Renaming, m_presets.GetPresetName());
}

void JEVxPresetsRow::AskName(Task task, const std::wstring& proposal)
{
    CWnd* const name = GetDlgItem(IDC_PRESET_NAME);
    name->SetWindowText(proposal);
    name->ShowWindow(SW_SHOW);
    GetDlgItem(IDC_PRESET_LIST)->ShowWindow(SW_HIDE);
    name->SetFocus();
    name->SendMessage(EM_SETSEL, 0, -1);
    m_task = task;
}

// A click on Cancel, or the end of the dialog, saves nothing. Neither does a look at another window: the name waits.
void JEVxPresetsRow::OnLeaveName()
{
    const CWnd* const focus = GetFocus();
    if (focus && m_parent.IsChild(focus))
        TakeName(focus != m_parent.GetDlgItem(IDCANCEL));
}

void JEVxPresetsRow::TakeName(bool isWanted)
{
    const Task task = std::exchange(m_task, None);
    if (task == None)
        return;
    CString name;
    GetDlgItem(IDC_PRESET_NAME)->GetWindowText(name);
    GetDlgItem(IDC_PRESET_LIST)->ShowWindow(SW_SHOW);
    GetDlgItem(IDC_PRESET_NAME)->ShowWindow(SW_HIDE);
    if (isWanted)
        task == Saving ? m_presets.SavePreset(name) : m_presets.RenamePreset(name);
    if (task == Renaming)
        m_presets.Tell(PRESET_END_RENAMING);
    ShowPresets();
}

// Enter and Escape end the name, not the dialog. The user goes on where he was: in the list, the next letter would
// choose a preset.
BOOL JEVxPresetsRow::PreTranslateMessage(MSG* message)
{
    if (const HWND focus = ::GetFocus(); !::IsChild(m_hWnd, focus)) // a press hasn't taken it yet
        m_focusBefore = focus;
    if (m_task == None || message->message != WM_KEYDOWN ||
        (message->wParam != VK_RETURN && message->wParam != VK_ESCAPE))
        return FALSE; // the dialog's keys, also in the list: Tab leaves the row, and Enter is for OK
    TakeName(message->wParam == VK_RETURN);
    const HWND next = ::IsWindowVisible(m_focusBefore) ? m_focusBefore : GetDlgItem(IDC_PRESET_SAVE)->m_hWnd;
    ::SetFocus(next);
    return TRUE;
}
