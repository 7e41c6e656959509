#include "Control/ValueEntry/DialogBar.h"

#include "Control/ValueEntry/Resources.h"
#include "QE/AbsPath.h"
#include "Windows/Input.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Util.h"

// --- The edit --------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxDialogBarRealEditCtrl, QVxRealEditCtrl)
ON_WM_SETFOCUS()
ON_WM_KEYDOWN()
ON_WM_KEYUP()
END_MESSAGE_MAP()

namespace {
void PassToView(UINT message, UINT key, UINT repeats, UINT flags)
{
    ZOxView* view = key >= VK_F1 && key < VK_F1 + 24 ? ZOxUtil::GetActiveView() : nullptr;
    if (view)
        view->SendMessage(message, key, MAKELPARAM(repeats, flags));
}
} // namespace

// A click that gives the focus puts the caret somewhere afterwards, so the text is selected still later.
void QVxDialogBarRealEditCtrl::OnSetFocus(CWnd* old)
{
    QVxRealEditCtrl::OnSetFocus(old);
    PostMessage(EM_SETSEL, 0, -1);
    if (IsReadOnly())
        PostMessage(EM_SETSEL, WPARAM(-1), 0);
}

void QVxDialogBarRealEditCtrl::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    QVxRealEditCtrl::OnKeyDown(key, repeats, flags);
    PassToView(WM_KEYDOWN, key, repeats, flags);
}

void QVxDialogBarRealEditCtrl::OnKeyUp(UINT key, UINT repeats, UINT flags)
{
    QVxRealEditCtrl::OnKeyUp(key, repeats, flags);
    if (key == VK_RETURN)
        GetParent()->SendMessage(kEntered, GetDlgCtrlID()); // the edit may be gone afterwards
    PassToView(WM_KEYUP, key, repeats, flags);
}

// --- The bar ---------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxDialogBar, CDialogBar)

BEGIN_MESSAGE_MAP(QVxDialogBar, CDialogBar)
ON_MESSAGE(QVxDialogBarRealEditCtrl::kEntered, OnEnter)
ON_EN_SETFOCUS(IDC_VALUE_BAR_EDIT, OnEnSetFocusRvec)
ON_EN_KILLFOCUS(IDC_VALUE_BAR_EDIT, OnEnKillFocusRvec)
END_MESSAGE_MAP()

QVxDialogBar::~QVxDialogBar()
{
    ClearBrowserView();
}

bool QVxDialogBar::Create(CFrameWnd* frame, ZOxBrowserView* browser)
{
    if (!frame || !CDialogBar::Create(frame, IDD_VALUE_BAR))
        return false;
    m_frame = frame;
    Float(frame, {0, 0});
    CMiniFrameWnd* around = GetMiniFrameWnd();
    around->ModifyStyle(WS_CAPTION | WS_THICKFRAME, WS_BORDER, SWP_FRAMECHANGED);
    around->RecalcLayout();
    SetVisible(false);
    if (browser) {
        m_browser = browser;
        m_browserSerial = browser->GetSerial();
        browser->SetScrollCallback([this] { MoveToBrowserNode(); });
    }
    return true;
}

void QVxDialogBar::SetVisible(bool visible)
{
    if (m_frame && m_hWnd)
        m_frame->ShowControlBar(this, visible, FALSE);
}

QVxRealEditCtrl* QVxDialogBar::GetRealEditControl(UINT id)
{
    return id == IDC_VALUE_BAR_EDIT ? &m_edit : nullptr;
}

CMiniFrameWnd* QVxDialogBar::GetMiniFrameWnd() const
{
    return m_hWnd ? dynamic_cast<CMiniFrameWnd*>(GetParentFrame()) : nullptr;
}

// --- Beside the browser's entry --------------------------------------------------------------------------------------

ZOxBrowserView* QVxDialogBar::GetBrowserView() const
{
    return SerialNumber::IsAlive(m_browserSerial) ? m_browser : nullptr;
}

void QVxDialogBar::ClearBrowserView()
{
    if (ZOxBrowserView* browser = GetBrowserView())
        browser->SetScrollCallback({});
    m_browser = nullptr;
}

const QExAbsPath* QVxDialogBar::GetActiveBrowserNodePath() const
{
    if (!m_handler || !GetBrowserView() || !IsVisible())
        return nullptr;
    const auto* path = dynamic_cast<const QExAbsPath*>(m_handler->GetActiveNodePath());
    return path && path->IsValid() ? path : nullptr;
}

void QVxDialogBar::MoveToBrowserNode()
{
    const QExAbsPath* path = GetActiveBrowserNodePath();
    ZOxBrowserView* browser = GetBrowserView();
    CMiniFrameWnd* around = GetMiniFrameWnd();
    const std::optional<CRect> node =
        path && around ? browser->GetItemRectInTree(browser->GetHandleFromPath(*path), true) : std::nullopt;
    if (!node) {
        SetVisible(false);
        return;
    }
    const CRect tree = browser->GetTreeRect();
    CRect bar;
    around->GetWindowRect(bar);
    const bool coversNode = bar.Width() + node->right > tree.Width();
    const int top = coversNode ? node->bottom + node->Height() / 16 : node->top;
    around->SetWindowPos(nullptr, tree.right - bar.Width(), tree.top + top, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
}

// --- Input -----------------------------------------------------------------------------------------------------------

void QVxDialogBar::DoDataExchange(CDataExchange* exchange)
{
    CDialogBar::DoDataExchange(exchange);
    CString key, value;
    GetMRUNames(IDC_VALUE_BAR_EDIT, key, value);
    DDX_RealEditCtrl(exchange, IDC_VALUE_BAR_EDIT, m_edit, key, value);
}

// Keys go to the edit alone: none of them is a shortcut here, or moves the focus.
BOOL QVxDialogBar::PreTranslateMessage(MSG* message)
{
    if (message->message != WM_KEYDOWN)
        return CDialogBar::PreTranslateMessage(message);
    if (message->wParam == VK_F2) {
        if (const QExAbsPath* path = GetActiveBrowserNodePath())
            GetBrowserView()->StartEditLabelText(*path);
    } else if (message->wParam != VK_RETURN) {
        TranslateMessage(*message);
        DispatchMessage(*message);
    }
    return TRUE;
}

LRESULT QVxDialogBar::OnEnter(WPARAM control, LPARAM)
{
    if (control != IDC_VALUE_BAR_EDIT || !m_handler)
        return 0;
    const uint64_t serial = GetSerial();
    m_isInEnter = true;
    m_handler->OnEnter(*this, IDC_VALUE_BAR_EDIT);
    if (SerialNumber::IsAlive(serial) && m_handler)
        m_handler->OnAfterEnter(*this);
    if (!SerialNumber::IsAlive(serial))
        return 0;
    m_edit.SetSel(0, -1);
    m_edit.ScrollCaret();
    m_isInEnter = false;
    return 0;
}

void QVxDialogBar::OnEnSetFocusRvec()
{
    if (m_showsWithFocus)
        SetVisible(true);
}

void QVxDialogBar::OnEnKillFocusRvec()
{
    if (m_showsWithFocus)
        SetVisible(false);
}

void QVxDialogBar::OnUpdateCmdUI(CFrameWnd* frame, BOOL disableIfNoHandler)
{
    if (std::exchange(m_isFocusPending, false) && IsVisible())
        m_edit.SetFocus();
    CDialogBar::OnUpdateCmdUI(frame, disableIfNoHandler);
}
