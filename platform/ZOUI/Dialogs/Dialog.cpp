#include "ZOUI/Dialogs/Dialog.h"

#include "JAx/PrefReg.h"
#include "JAx/Util.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

namespace {
constexpr UINT kHelpButton = 10714, kIconHelpButton = 9958; // in all templates
} // namespace

IMPLEMENT_DYNAMIC(ZOxDialog, CDialog)

BEGIN_MESSAGE_MAP(ZOxDialog, CDialog)
ON_MESSAGE(WM_INITDIALOG, HandleInitDialog)
ON_WM_GETMINMAXINFO()
ON_WM_DESTROY()
ON_WM_SYSCOMMAND()
ON_WM_HELPINFO()
ON_BN_CLICKED(kHelpButton, OnHelpButton)
ON_BN_CLICKED(kIconHelpButton, OnHelpButton)
END_MESSAGE_MAP()

namespace {

// The registry key of all dialogs' places, as long as the object lives.
class DialogKey
{
public:
    DialogKey() { JAxPref_Reg::CreateKey(HKEY_CURRENT_USER, JAxUtil::GetPreferencesPath() + L"\\Dialog", m_key); }
    DialogKey(const DialogKey&) = delete;
    ~DialogKey() { JAxPref_Reg::CloseKey(m_key); }
    operator HKEY() const { return m_key; }

private:
    HKEY m_key = nullptr;
};

// What the user picks while a dialog is open, he may pick in the browser too, which stands at the left of the view. A
// wide one would cover the model instead.
void LeaveBrowserFree(CWnd& dialog)
{
    const ZOxView* view = ZOxUtil::GetActiveView();
    if (!view || !IsWindowEnabled(GetAncestor(view->m_hWnd, GA_ROOT)))
        return;
    CRect window, room;
    dialog.GetWindowRect(&window);
    view->GetWindowRect(&room);
    if (window.left < room.left && window.Width() * 2 <= room.Width())
        dialog.MoveWindow(CRect(CPoint(room.left, window.top), window.Size()));
}

} // namespace

CString ZOxDialog::GetRegEntry() const
{
    return FormatText(L"%x", {GetHelpID()});
}

void ZOxDialog::ForgetPlace(const CString& entry)
{
    JAxPref_Reg::DeleteValue(DialogKey(), entry);
}

// The place comes after all initialisation, so that the controls follow the size like one that the user gives.
LRESULT ZOxDialog::HandleInitDialog(WPARAM wParam, LPARAM lParam)
{
    const HWND window = m_hWnd;
    if (!IsPage())
        LeaveBrowserFree(*this);
    const LRESULT result = CDialog::HandleInitDialog(wParam, lParam);
    if (IsWindow(window))
        ComeBack();
    return result;
}

void ZOxDialog::ComeBack()
{
    CRect saved;
    std::wstring text;
    const WindowSavedPosOption option = GetWindowSavedPosOptions();
    if (option == SavesNothing || IsPage() || JAxPref_Reg::Read(DialogKey(), GetRegEntry(), text).IsError() ||
        std::swscanf(text.c_str(), L"%d, %d, %d, %d", &saved.left, &saved.top, &saved.right, &saved.bottom) != 4)
        return;
    constexpr LONG kFarthest = 1 << 20; // what anybody may have written
    for (LONG* side : {&saved.left, &saved.top, &saved.right, &saved.bottom})
        *side = std::clamp(*side, -kFarthest, kFarthest);
    CRect window;
    GetWindowRect(&window);
    if (option == SavesPosition)
        saved = CRect(saved.TopLeft(), window.Size());
    MoveWindow(ZOxUIUtil::MoveIntoScreen(saved)); // which may have been larger then
}

void ZOxDialog::OnDestroy()
{
    CRect window;
    GetWindowRect(&window);
    if (GetWindowSavedPosOptions() != SavesNothing && !IsPage())
        JAxPref_Reg::Write(DialogKey(), GetRegEntry(),
                           FormatText(L"%d, %d, %d, %d", {window.left, window.top, window.right, window.bottom}));
    CDialog::OnDestroy();
}

void ZOxDialog::OnGetMinMaxInfo(MINMAXINFO* info)
{
    CDialog::OnGetMinMaxInfo(info);
    if (m_manualResize)
        return;
    CRect window;
    GetWindowRect(&window);
    info->ptMinTrackSize = info->ptMaxTrackSize = {window.Width(), window.Height()};
}

void ZOxDialog::OnSysCommand(UINT command, LPARAM place)
{
    if (command == SC_CONTEXTHELP)
        m_isContextHelp = TRUE;
    CDialog::OnSysCommand(command, place);
}

BOOL ZOxDialog::OnHelpInfo(HELPINFO* info)
{
    return IsPage() ? CDialog::OnHelpInfo(info) : ZOxUIUtil::CDialogHelpInfo(this, info, m_isContextHelp);
}

void ZOxDialog::OnMoreLess()
{
    m_isExpanded = !m_isExpanded;
    // The user may have moved the dialog since it had that form.
    if (const CRect& next = m_isExpanded ? m_expandedRect : m_collapsedRect; !next.IsRectEmpty())
        SetWindowPos(nullptr, 0, 0, next.Width(), next.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}
