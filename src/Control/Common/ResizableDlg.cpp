#include "Control/Common/ResizableDlg.h"

#include "JAx/Util.h"
#include "JAxShared/Util.h"
#include "MFC/TabCtrl.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/ListBox.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOSrv/Preferences/Reg.h"

IMPLEMENT_DYNAMIC(QVxResizableDlg, QVxDialog)

BEGIN_MESSAGE_MAP(QVxResizableDlg, QVxDialog)
ON_COMMAND(kMoreLessButton, OnMoreLess)
ON_WM_GETMINMAXINFO()
ON_WM_SHOWWINDOW()
ON_WM_SIZE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

namespace {
constexpr wchar_t kSize[] = L"DlgSize";
constexpr wchar_t kExpanded[] = L"DlgExpanded";

// Moving a box with an edit selects its text.
class KeptEditSelection
{
public:
    explicit KeptEditSelection(CWnd& control)
        : m_box(GetClassName(control.m_hWnd) == WC_COMBOBOX && control.GetStyle() & CBS_DROPDOWN ? &control : nullptr),
          m_selection(m_box ? m_box->SendMessage(CB_GETEDITSEL) : CB_ERR)
    {
    }
    KeptEditSelection(const KeptEditSelection&) = delete;
    ~KeptEditSelection()
    {
        if (m_selection != CB_ERR)
            m_box->SendMessage(CB_SETEDITSEL, 0, m_selection);
    }

private:
    CWnd* m_box;
    LRESULT m_selection;
};
} // namespace

QVxResizableDlg::QVxResizableDlg(UINT templateId, CCmdTarget* owner, CWnd* parent, bool hasFixedCollapsedHeight)
    : QVxDialog(templateId, owner, parent), m_hasFixedCollapsedHeight(hasFixedCollapsedHeight)
{
    m_isExpanded = TRUE;
}

// --- Start and end ---------------------------------------------------------------------------------------------------

BOOL QVxResizableDlg::OnInitDialog()
{
    m_gripper.Create(WS_CHILD, this, GetMaxCtrlID() + 1);
    ShowGripper();
    const BOOL result = QVxDialog::OnInitDialog();
    m_isInitialized = true;

    // A page of a tab control passes the key on to it.
    m_tabs = dynamic_cast<CTabCtrl*>(GetParent());
    for (CWnd* child = GetWindow(GW_CHILD); child && !m_tabs; child = child->GetWindow(GW_HWNDNEXT))
        m_tabs = dynamic_cast<CTabCtrl*>(child);
    return result;
}

bool QVxResizableDlg::RegisterControlMap(const Control* map)
{
    const size_t count = ControlMapSize(map);
    if (count == 0)
        return false;
    m_map = map;
    m_places.assign(count, {});
    for (size_t i = 0; i < count; ++i)
        if (const CWnd* control = GetDlgItem(map[i].id))
            m_places[i].rect = GetControlRect(*control);
    if (!RegistryEvent(true) && GetDlgItem(kMoreLessButton))
        ExpandDialog(kDivider, FALSE);
    return true;
}

size_t QVxResizableDlg::ControlMapSize(const Control* map)
{
    size_t count = 0;
    while (map && map[count].id)
        ++count;
    return count;
}

void QVxResizableDlg::OnOK()
{
    if (!UpdateData(TRUE))
        return; // the user has been told why, once
    RegistryEvent(false);
    QVxDialog::OnOK();
}

void QVxResizableDlg::OnCancel()
{
    RegistryEvent(false);
    QVxDialog::OnCancel();
}

void QVxResizableDlg::OnDestroy()
{
    m_isInitialized = false;
    QVxDialog::OnDestroy();
}

BOOL QVxResizableDlg::PreTranslateMessage(MSG* message)
{
    if (m_tabs && message->message == WM_KEYDOWN && message->wParam == VK_TAB &&
        JAxSharedUtil::IsKeyPressed(VK_CONTROL))
        return m_tabs->PreTranslateMessage(message);
    return QVxDialog::PreTranslateMessage(message);
}

// --- The registry ----------------------------------------------------------------------------------------------------

HKEY QVxResizableDlg::GetRegistryKey(const std::wstring& name)
{
    HKEY system = nullptr, preferences = nullptr, key = nullptr;
    if (name.empty() || JAxUtil::GetSystemKey(HKEY_CURRENT_USER, system).IsError())
        return nullptr;
    if (JAxPref_Reg::OpenKey(system, JAxUtil::GetSystemPreferencesKeyString(), preferences).IsError())
        JAxPref_Reg::CreateKey(system, JAxUtil::GetSystemPreferencesKeyString(), preferences);
    JAxPref_Reg::CloseKey(system);
    if (!preferences)
        return nullptr;
    if (JAxPref_Reg::OpenKey(preferences, name, key).IsError())
        JAxPref_Reg::CreateKey(preferences, name, key);
    JAxPref_Reg::CloseKey(preferences);
    return key;
}

bool QVxResizableDlg::RegistryEvent(bool read)
{
    const HKEY key = OnGetRegistry();
    if (!key)
        return false;
    const bool isDone = OnRegistryEvent(key, read);
    JAxPref_Reg::CloseKey(key);
    return isDone;
}

bool QVxResizableDlg::OnRegistryEvent(HKEY key, bool read)
{
    return key && (read ? ReadPlacement(key) : WritePlacement(key));
}

bool QVxResizableDlg::ReadPlacement(HKEY key)
{
    std::wstring text;
    const bool hasForm = GetDlgItem(kMoreLessButton) && ZOxReg::Read(key, kExpanded, text).IsOk();
    if (hasForm)
        ExpandDialog(kDivider, text == L"TRUE");
    if (ZOxReg::Read(key, kSize, text).IsError())
        return hasForm;

    std::vector<int> numbers;
    for (size_t start = 0; numbers.size() < 4; start += 2) {
        numbers.push_back(static_cast<int>(std::wcstol(text.c_str() + start, nullptr, 10)));
        start = text.find(L", ", start);
        if (start == std::wstring::npos)
            break;
    }
    if (numbers.size() < 4)
        return false;
    SetWindowPos(nullptr, 0, 0, numbers[2], numbers[3], SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    return true;
}

bool QVxResizableDlg::WritePlacement(HKEY key) const
{
    CRect window;
    GetWindowRect(&window);
    CString size;
    size.Format(L"%d, %d, %d, %d", window.left, window.top, window.Width(), window.Height());
    if (ZOxReg::Write(key, kSize, size).IsError())
        return false;
    return !GetDlgItem(kMoreLessButton) || ZOxReg::Write(key, kExpanded, IsExpanded() ? L"TRUE" : L"FALSE").IsOk();
}

// --- More and less ---------------------------------------------------------------------------------------------------

bool QVxResizableDlg::EnableMinSizeCheck(UINT dividerId, bool enable)
{
    CRect window;
    GetWindowRect(&window);
    return EnableMinSizeCheck(window, dividerId, enable);
}

bool QVxResizableDlg::EnableMinSizeCheck(const CRect& window, UINT dividerId, bool enable)
{
    const CWnd* divider = GetDlgItem(static_cast<int>(dividerId));
    const bool canMeasure = !divider || IsExpanded();
    m_hasMinimum = enable && canMeasure;
    if (!canMeasure)
        return false;
    m_expandedRect = m_collapsedRect = window;
    if (divider) {
        CRect place;
        divider->GetWindowRect(&place);
        m_collapsedRect.bottom = place.top;
    }
    m_moreHeight = window.bottom - m_collapsedRect.bottom;
    if (enable || !divider) {
        m_expandedMinimum = m_expandedRect.Size();
        m_collapsedMinimum = m_collapsedRect.Size();
    }
    m_areMinimaKnown = true;
    return true;
}

void QVxResizableDlg::OnGetMinMaxInfo(MINMAXINFO* info)
{
    QVxDialog::OnGetMinMaxInfo(info);
    if (!GetManualResize2() || !m_hasMinimum)
        return;
    const CSize& minimum = IsExpanded() ? m_expandedMinimum : m_collapsedMinimum;
    info->ptMinTrackSize = {minimum.cx, minimum.cy};
    info->ptMaxTrackSize.y =
        !IsExpanded() && m_hasFixedCollapsedHeight ? m_collapsedMinimum.cy : GetSystemMetrics(SM_CYMAXTRACK);
}

// The width that the user gave, and the height of what is always there, go over to the other form.
void QVxResizableDlg::OnMoreLess()
{
    if (m_areMinimaKnown) {
        CRect window;
        GetWindowRect(&window);
        if (IsExpanded()) {
            if (m_hasFixedCollapsedHeight)
                m_moreHeight = window.Height() - m_collapsedRect.Height();
            m_expandedRect = m_collapsedRect = window;
            m_collapsedRect.bottom -= m_moreHeight;
        } else {
            m_expandedRect = m_collapsedRect = window;
            m_expandedRect.bottom += m_moreHeight;
        }
    }
    m_isExpanding = true;
    QVxDialog::OnMoreLess();
    m_isExpanding = false;
    ShowGripper();
}

void QVxResizableDlg::ExpandDialog(UINT dividerId, BOOL expand)
{
    m_isExpanding = true;
    QVxDialog::ExpandDialog(dividerId, expand);
    m_isExpanding = false;
}

void QVxResizableDlg::ExpandDialogWindow(UINT dividerId, BOOL expand)
{
    m_isExpanding = true;
    QVxDialog::ExpandDialogWindow(dividerId, expand);
    m_isExpanding = false;
}

// --- The controls ----------------------------------------------------------------------------------------------------

void QVxResizableDlg::OnSize(UINT type, int width, int height)
{
    // The framework tells of a place that it has kept with marked messages.
    if (type != kZOX_DIALOG_SAVED_SIZE_MSG && type != kZOX_DIALOG_SAVED_SIZEONLY_MSG) {
        if (m_isInitialized && GetManualResize2())
            MoveControls(width, height);
        if (GetManualResize() == 1)
            m_lastSize = CSize(width, height);
    }
    QVxDialog::OnSize(type, width, height);
}

void QVxResizableDlg::MoveControls(int width, int height)
{
    const int dx = width - m_lastSize.cx, dy = height - m_lastSize.cy;
    if (m_places.empty() || (!dx && !dy))
        return;
    for (size_t i = m_places.size(); i-- > 0;) {
        const Control& rules = m_map[i];
        CWnd* control = GetDlgItem(rules.id);
        if (!control)
            continue;
        Place& place = m_places[i];
        place.rect.top += CalcMove(rules.top, dy, place.top);
        place.rect.bottom += CalcMove(rules.bottom, dy, place.bottom);
        place.rect.left += CalcMove(rules.left, dx, place.left);
        place.rect.right += CalcMove(rules.right, dx, place.right);
        const KeptEditSelection kept(*control);
        control->SetWindowPos(nullptr, place.rect.left, place.rect.top, place.rect.Width(), place.rect.Height(),
                              SWP_NOZORDER | SWP_NOACTIVATE);
    }
    ShowGripper();
}

// What is less than a pixel is carried over to the next time.
int QVxResizableDlg::CalcMove(int rule, int delta, int& remainder)
{
    if (rule == 0)
        return 0;
    const int total = delta * 100 + remainder;
    const int pixels = total / rule;
    remainder = total - pixels * rule;
    return pixels;
}

void QVxResizableDlg::ResetCtrlSize(int id)
{
    for (size_t i = 0; i < m_places.size(); ++i)
        if (const CWnd* control = m_map[i].id == id ? GetDlgItem(id) : nullptr)
            m_places[i].rect = GetControlRect(*control);
}

CRect QVxResizableDlg::GetControlRect(const CWnd& control) const
{
    CRect rect;
    control.GetWindowRect(&rect);
    ScreenToClient(&rect);
    return rect;
}

int QVxResizableDlg::GetMaxCtrlID(const CWnd* parent) const
{
    int highest = 0;
    for (const CWnd* child = (parent ? parent : this)->GetWindow(GW_CHILD); child;
         child = child->GetWindow(GW_HWNDNEXT))
        if (const int id = child->GetDlgCtrlID(); id != 0xFFFF)
            highest = std::max(highest, id);
    return highest;
}

// --- The gripper -----------------------------------------------------------------------------------------------------

void QVxResizableDlg::ShowSizeGripper(bool show)
{
    if (std::exchange(m_hasGripper, show) != show)
        ShowGripper();
}

CRect QVxResizableDlg::GetGripperRect() const
{
    CRect client;
    GetClientRect(&client);
    return {client.right - GetSystemMetrics(SM_CXHSCROLL), client.bottom - GetSystemMetrics(SM_CYHSCROLL), client.right,
            client.bottom};
}

void QVxResizableDlg::ShowGripper()
{
    if (!m_gripper.GetSafeHwnd())
        return;
    const CRect place = GetGripperRect();
    m_gripper.SetWindowPos(&wndTop, place.left, place.top, place.Width(), place.Height(),
                           SWP_NOACTIVATE | (m_hasGripper ? SWP_SHOWWINDOW : SWP_HIDEWINDOW));
}

void QVxResizableDlg::OnShowWindow(BOOL show, UINT status)
{
    QVxDialog::OnShowWindow(show, status);
    ShowGripper();
}
