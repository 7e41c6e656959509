/*
 * Brings a dialog back to where it was closed, holds its size when manual resizing is off, and
 * switches between two window forms. OnDestroy writes the window's rectangle to the registry as
 * four numbers, and OnInitDialog reads them in the same format after the base class has done its
 * part. GetWindowSavedPosOptions decides whether the position, the size too, or nothing is used.
 */
#include "ZOUI/Dialog.h"

#include "JAx/PrefReg.h"
#include "JAx/Util.h"
#include "Windows/SystemColors.h"

IMPLEMENT_DYNAMIC(ZOxDialog, CDialog)

BEGIN_MESSAGE_MAP(ZOxDialog, CDialog)
ON_WM_GETMINMAXINFO()
ON_WM_DESTROY()
END_MESSAGE_MAP()

namespace {

// The registry key of all dialogs' places, as long as the object lives.
class DialogKey
{
public:
    DialogKey()
    {
        const std::wstring path = JAxUtil::GetFullSoftwareKey() + L"\\" + JAxUtil::GetSystemKeyString() + L"\\" +
                                  JAxUtil::GetSystemPreferencesKeyString() + L"\\Dialog";
        JAxPref_Reg::CreateKey(HKEY_CURRENT_USER, path, m_key);
    }
    DialogKey(const DialogKey&) = delete;
    ~DialogKey() { JAxPref_Reg::CloseKey(m_key); }
    operator HKEY() const { return m_key; }

private:
    HKEY m_key = nullptr;
};

} // namespace

CString ZOxDialog::GetRegEntry() const
{
    // The help ID in hexadecimal, so 255 gives "ff"; dialogs with the same ID share one saved
    // place.
    return FormatText(L"%x", {GetHelpID()});
}

BOOL ZOxDialog::OnInitDialog()
{
    const BOOL result = CDialog::OnInitDialog();
    CRect saved;
    std::wstring text;
    const WindowSavedPosOption option = GetWindowSavedPosOptions();
    if (option == SavesNothing || JAxPref_Reg::Read(DialogKey(), GetRegEntry(), text).IsError() ||
        std::swscanf(text.c_str(), L"%d, %d, %d, %d", &saved.left, &saved.top, &saved.right, &saved.bottom) != 4)
        return result;
    CRect window;
    GetWindowRect(&window);
    // The saved size is dropped and the present one kept, before the rectangle is fitted to the
    // screen.
    if (option == SavesPosition)
        saved = CRect(saved.TopLeft(), window.Size());
    // The screen may have been larger then.
    saved.OffsetRect(std::min(0, GetSystemMetrics(SM_CXSCREEN) - saved.right),
                     std::min(0, GetSystemMetrics(SM_CYSCREEN) - saved.bottom));
    // Comes second so that the upper left corner wins: on a screen 1920 wide, 0 to 2000 first
    // becomes -80 to 1920 and here 0 to 2000 again.
    saved.OffsetRect(std::max(0, -saved.left), std::max(0, -saved.top));
    MoveWindow(saved);
    return result;
}

void ZOxDialog::OnDestroy()
{
    CRect window;
    GetWindowRect(&window);
    if (GetWindowSavedPosOptions() != SavesNothing)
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
    // With equal limits the user has no other size to drag to.
    info->ptMinTrackSize = info->ptMaxTrackSize = {window.Width(), window.Height()};
}

void ZOxDialog::OnMoreLess()
{
    m_isExpanded = !m_isExpanded;
    if (const CRect& next = m_isExpanded ? m_expandedRect : m_collapsedRect; !next.IsRectEmpty())
        MoveWindow(next);
}
