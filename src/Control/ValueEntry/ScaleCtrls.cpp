/*
 * Lets the user enter a scale in a plain edit or in a combo box, and tells the dialog of it. Both
 * compare their text with m_committedText to know whether there is an edit, show an unreadable
 * scale in red through m_isValid, and end the edit in OnEndEditHandler. The box also tells a scale
 * while it is typed, once the typing pauses, and puts new scales into a recent list that the boxes
 * share.
 */
#include "Control/ValueEntry/ScaleCtrls.h"

#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/TextCommand.h"
#include "MFC/DC.h"
#include "ZOUI/UIUtil.h"
#include "Ze/NumberParser.h"

namespace {

constexpr wchar_t kSeparator[] = L"-------";
constexpr uintptr_t kDelayTimer = 1;
constexpr COLORREF kRed = RGB(255, 0, 0);

// In milliseconds. A box copies it when it is made, so a new setting reaches later boxes only.
int s_scaleEditDelay = 1000;

std::vector<CString>& RecentScales() // the newest first
{
    static std::vector<CString> scales;
    return scales;
}

class QVxSetScaleEditDelay : public JAxTextCommand
{
public:
    QVxSetScaleEditDelay()
        : JAxTextCommand(L"SetScaleEditDelay",
                         L"Set/Reset the edit delay for drawing view scale edit control. \r\nDelay is in milliseconds; "
                         L"0 means no delay; omitting the delay reports the current setting\r\n"
                         L"Usage: SetScaleEditDelay<millisecond delay>\r\n"
                         L"E.g. SetScaleEditDelay 1000  (Sets delay to 1 second)")
    {
    }

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        // wcstol gives 0 where it finds no number, so a word turns the delay off just as 0 does.
        // Without a parameter the setting is only reported.
        if (parameters.Parameters())
            s_scaleEditDelay = static_cast<int>(std::wcstol(parameters.Parameter(0).c_str(), nullptr, 10));
        CString answer;
        answer.Format(L"Scale delay set to %d milliseconds", s_scaleEditDelay);
        return answer;
    }
} s_setScaleEditDelay;

bool IsScale(const CString& text)
{
    double scale = 0;
    return ZExScaleUtil::ScaleStringToDouble(text, scale);
}

} // namespace

// --- The edit --------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxScaleEditCtrl, CEdit)
ON_CONTROL_REFLECT(EN_CHANGE, OnChange)
ON_CONTROL_REFLECT(EN_KILLFOCUS, OnKillFocus)
ON_WM_CTLCOLOR_REFLECT()
ON_MESSAGE(QVxEnhancedCtrls::FocusLeft, HandleLostFocus)
END_MESSAGE_MAP()

bool QVxScaleEditCtrl::Attach(UINT id, CWnd* parent)
{
    return parent && (QVxEnhancedCtrls::RecreateControl(this, id, parent) || SubclassDlgItem(id, parent));
}

bool QVxScaleEditCtrl::SetScaleValue(const CString& text)
{
    const bool isScale = IsScale(text);
    // An unreadable text changes nothing but the colour: the field and the committed text stay.
    if (isScale) {
        m_committedText = text;
        if (m_hWnd)
            SetWindowText(text);
    }
    ShowValidity(isScale);
    return isScale;
}

bool QVxScaleEditCtrl::GetScaleValue(CString& text) const
{
    text = ::GetWindowText(m_hWnd);
    if (IsScale(text))
        return true;
    text.Empty();
    return false;
}

bool QVxScaleEditCtrl::IsValid(bool showError)
{
    m_isValid = IsScale(::GetWindowText(m_hWnd));
    if (!m_isValid && showError)
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_SCALE_UNREADABLE));
    return m_isValid;
}

void QVxScaleEditCtrl::ShowValidity(bool isValid)
{
    // Runs at each change of the text, so it repaints only when the answer differs; the colour
    // itself is chosen while painting.
    if (std::exchange(m_isValid, isValid) != isValid && m_hWnd)
        Invalidate();
}

BOOL QVxScaleEditCtrl::OnChange()
{
    ShowValidity(IsScale(::GetWindowText(m_hWnd)));
    return FALSE;
}

BOOL QVxScaleEditCtrl::OnKillFocus()
{
    OnFocusLost();
    return FALSE;
}

HBRUSH QVxScaleEditCtrl::CtlColor(CDC* dc, UINT)
{
    dc->SetTextColor(m_isValid ? GetSysColor(COLOR_WINDOWTEXT) : kRed);
    return GetSysColorBrush(COLOR_WINDOW);
}

BOOL QVxScaleEditCtrl::PreTranslateMessage(MSG* message)
{
    return (message->message == WM_KEYDOWN && OnEndKey(static_cast<UINT>(message->wParam))) ||
           CEdit::PreTranslateMessage(message);
}

bool QVxScaleEditCtrl::IsEdited() const
{
    return ::GetWindowText(m_hWnd) != m_committedText;
}

bool QVxScaleEditCtrl::OnEndEditHandler(bool commit)
{
    // Asking may close the dialog and this field with it, so the window is tested after each Ask.
    const HWND self = m_hWnd;
    const CString text = ::GetWindowText(m_hWnd);
    double scale = 0;
    if (!commit) {
        Ask(QVxEnhancedCtrls::GetValue);
        if (IsWindow(self) && IsEdited()) // the dialog hasn't set another scale
            SetScaleValue(m_committedText);
    } else if (text == m_committedText) {
        return true;
    } else if (ZExScaleUtil::ScaleStringToDouble(text, scale)) {
        Ask(QVxEnhancedCtrls::ValueChanged, scale);
        return !IsWindow(self) || SetScaleValue(text);
    } else {
        IsValid(true);
    }
    if (IsWindow(self))
        SetSel(0, -1);
    return !commit;
}

// --- The box ---------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxScaleComboCtrl, ZOxComboBox)
ON_CONTROL_REFLECT(CBN_EDITCHANGE, OnEditChange)
ON_CONTROL_REFLECT(CBN_KILLFOCUS, OnKillFocus)
ON_CONTROL_REFLECT(CBN_CLOSEUP, OnCloseUp)
ON_CONTROL_REFLECT(CBN_SELCHANGE, OnSelChange)
ON_CONTROL_REFLECT(CBN_SELENDOK, OnSelEndOk)
ON_WM_TIMER()
ON_WM_CTLCOLOR()
ON_MESSAGE(QVxEnhancedCtrls::FocusLeft, HandleLostFocus)
END_MESSAGE_MAP()

QVxExactList::~QVxExactList()
{
    // The list window belongs to the combo box. If it were still attached, CWnd's destructor would
    // destroy it.
    if (m_hWnd)
        UnsubclassWindow();
}

LRESULT QVxExactList::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // LB_FINDSTRING takes an entry that merely begins with the text, so 1:1 could find 1:10; the
    // exact search needs the whole entry.
    return CWnd::WindowProc(message == LB_FINDSTRING ? LB_FINDSTRINGEXACT : message, wParam, lParam);
}

QVxScaleComboCtrl::QVxScaleComboCtrl() : QVxCommittingCtrl(static_cast<CWnd&>(*this)), m_delay(s_scaleEditDelay) {}

bool QVxScaleComboCtrl::Attach(UINT id, CWnd* parent)
{
    if (!parent || !SubclassDlgItem(id, parent))
        return false;
    COMBOBOXINFO info;
    GetComboBoxInfo(&info);
    m_list.SubclassWindow(info.hwndList);
    return true;
}

void QVxScaleComboCtrl::FillScaleList(const std::vector<std::wstring>& standardScales)
{
    // The order is recent scales, separator, standard scales. SetScaleValue counts on the recent
    // ones being on top, which a sorted box would not keep.
    ResetContent();
    for (const CString& scale : RecentScales())
        AddString(scale);
    if (!RecentScales().empty())
        AddString(kSeparator);
    for (const std::wstring& scale : standardScales)
        AddString(scale);
}

// --- The scale -------------------------------------------------------------------------------------------------------

bool QVxScaleComboCtrl::SetScaleValue(const CString& text, bool addToRecent)
{
    // True means that the scale was in the list already. False stands for an unreadable text and
    // also for a new scale that was taken, so it can't be read as failure.
    const bool isScale = IsScale(text);
    ShowValidity(isScale);
    if (!isScale)
        return false;
    m_committedText = text;
    if (const int index = FindStringExact(-1, text); index != CB_ERR) {
        SetCurSel(index);
        return true;
    }
    if (!addToRecent) {
        SetWindowText(text);
        return false;
    }
    // The separator goes in first and the scale then above it: with 1:1 and 1:2 listed, a new 1:3
    // gives 1:3, separator, 1:1, 1:2. The next new scale finds the separator and goes on top.
    if (FindStringExact(-1, kSeparator) == CB_ERR)
        InsertString(0, kSeparator);
    std::erase(RecentScales(), text); // another box may have it already
    RecentScales().insert(RecentScales().begin(), text);
    SetCurSel(InsertString(0, text));
    return false;
}

// Takes the text as committed even if it is unreadable, which then shows in red, and leaves both
// the list and the recent scales alone.
void QVxScaleComboCtrl::SetNewScaleValue(const CString& text)
{
    SetWindowText(text);
    m_committedText = text;
    ShowValidity(IsScale(text));
}

bool QVxScaleComboCtrl::IsValid(bool showError)
{
    m_isValid = IsScale(::GetWindowText(m_hWnd));
    if (!m_isValid && showError)
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_SCALE_UNREADABLE));
    return m_isValid;
}

void QVxScaleComboCtrl::ShowValidity(bool isValid)
{
    if (std::exchange(m_isValid, isValid) != isValid && m_hWnd)
        Invalidate();
}

HBRUSH QVxScaleComboCtrl::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    constexpr COLORREF kBlack = RGB(0, 0, 0);
    const HBRUSH brush = ZOxComboBox::OnCtlColor(dc, control, type);
    // The type counts from WM_CTLCOLORMSGBOX, which makes the edit 1. The list keeps its colours.
    if (type == WM_CTLCOLOREDIT - WM_CTLCOLORMSGBOX)
        dc->SetTextColor(m_isValid ? kBlack : kRed);
    return brush;
}

// --- While it is typed -----------------------------------------------------------------------------------------------

BOOL QVxScaleComboCtrl::OnEditChange()
{
    // Each change starts the wait anew. With 1000 ms, typing 1:5 and then a 0 half a second later
    // tells the dialog 1:50 alone. A delay of 0 or less tells at once, and an unreadable text
    // tells nothing.
    KillTimer(kDelayTimer);
    ShowValidity(IsScale(::GetWindowText(m_hWnd)));
    if (m_isValid && m_delay > 0)
        SetTimer(kDelayTimer, m_delay);
    else if (m_isValid)
        TellScale();
    return FALSE;
}

void QVxScaleComboCtrl::OnTimer(uintptr_t id)
{
    if (id != kDelayTimer)
        return ZOxComboBox::OnTimer(id);
    // Windows timers repeat until they are killed.
    KillTimer(kDelayTimer);
    TellScale();
}

void QVxScaleComboCtrl::TellScale()
{
    // m_committedText stays as it is, so a cancelled edit can still go back to the old scale, and
    // a finished one is told again and can join the recent scales.
    if (double scale = 0; ZExScaleUtil::ScaleStringToDouble(::GetWindowText(m_hWnd), scale))
        Ask(QVxEnhancedCtrls::ValueChanged, scale);
}

// --- When it is done -------------------------------------------------------------------------------------------------

BOOL QVxScaleComboCtrl::PreTranslateMessage(MSG* message)
{
    const bool isForList = GetDroppedState();
    return (message->message == WM_KEYDOWN && !isForList && OnEndKey(static_cast<UINT>(message->wParam))) ||
           ZOxComboBox::PreTranslateMessage(message);
}

BOOL QVxScaleComboCtrl::OnKillFocus()
{
    // Stopped so that it can't fire once the field is left. The separator has to go before
    // OnFocusLost, which would otherwise find it as an edited text.
    KillTimer(kDelayTimer);
    LeaveSeparator();
    OnFocusLost();
    return FALSE;
}

BOOL QVxScaleComboCtrl::OnCloseUp()
{
    KillTimer(kDelayTimer);
    LeaveSeparator();
    OnListClosed();
    return FALSE;
}

void QVxScaleComboCtrl::LeaveSeparator()
{
    // Not added to the recent scales, because going back to the old scale doesn't make it a new
    // one.
    if (::GetWindowText(m_hWnd) == kSeparator)
        SetScaleValue(m_committedText, false);
}

BOOL QVxScaleComboCtrl::OnSelChange()
{
    ShowValidity(IsScale(::GetWindowText(m_hWnd)));
    return FALSE;
}

BOOL QVxScaleComboCtrl::OnSelEndOk()
{
    if (::GetWindowText(m_hWnd) != kSeparator) // over which the arrow keys lead
        OnEndEditHandler(true);
    return FALSE;
}

bool QVxScaleComboCtrl::IsEdited() const
{
    return ::GetWindowText(m_hWnd) != m_committedText;
}

bool QVxScaleComboCtrl::IsValidationSkipped()
{
    constexpr int kHelpButton = 10714;
    const CWnd* focus = GetFocus();
    // A focus on the button with this id skips the validation; for other controls the base class
    // decides.
    return (focus && focus->GetDlgCtrlID() == kHelpButton) || QVxCommittingCtrl::IsValidationSkipped();
}

bool QVxScaleComboCtrl::OnEndEditHandler(bool commit)
{
    const HWND self = m_hWnd;
    const CString text = ::GetWindowText(m_hWnd);
    double scale = 0;
    if (!commit) {
        const bool isAnswered = Ask(QVxEnhancedCtrls::GetValue).handled;
        if (IsWindow(self) && IsEdited()) // the dialog hasn't set another scale
            SetScaleValue(m_committedText, false);
        // TellScale may have told the dialog a scale that is now dropped. A dialog that didn't
        // answer GetValue learns of the return here.
        if (IsWindow(self) && !isAnswered)
            Ask(QVxEnhancedCtrls::ValueChanged); // without a value: the dialog reads the text
    } else if (text == m_committedText) {
        return true;
    } else if (ZExScaleUtil::ScaleStringToDouble(text, scale)) {
        Ask(QVxEnhancedCtrls::ValueChanged, scale);
        if (IsWindow(self))
            SetScaleValue(text, true);
        // Not SetScaleValue's result, which is false for a new scale.
        return true;
    } else {
        IsValid(true);
    }
    if (IsWindow(self))
        SelectText();
    return !commit;
}
