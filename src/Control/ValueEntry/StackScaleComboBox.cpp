/*
 * Keeps a percentage in a combo box together with the last good one, to which a bad entry falls
 * back. The base class works in whole percents; the derived one also reads factors and turns them
 * into percents, so both share one range check and one last good value. Typing goes through
 * OnChange, which only updates m_isValid and thereby the text colour. The dialog hears of a value
 * when OnEndEditHandler commits it, and is asked for one when the edit is cancelled.
 */
#include "Control/ValueEntry/StackScaleComboBox.h"

#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "MFC/DC.h"
#include "Ze/NumberParser.h"

namespace {

int ToPercent(double factor)
{
    // The cast cuts off, so 0.29 * 100, which is slightly below 29 in a double, would become 28
    // without the 0.5.
    return static_cast<int>(factor * 100 + 0.5);
}

} // namespace

// --- The box ---------------------------------------------------------------------------------------------------------

void CStackScaleComboBox::PreSubclassWindow()
{
    ZOxComboBox::PreSubclassWindow();
    for (const wchar_t* scale : {L"100%", L"90%", L"80%", L"75%", L"70%", L"66%", L"50%"})
        AddString(scale);
}

int CStackScaleComboBox::GetScale() const
{
    // wcstol stops at the first character that doesn't fit: "75%" gives 75, but "0.5" gives 0.
    // Factors need IsCurrentValueValid.
    return static_cast<int>(std::wcstol(::GetWindowText(m_hWnd).c_str(), nullptr, 10));
}

void CStackScaleComboBox::SetScaleRange(int smallest, int largest)
{
    m_smallest = smallest;
    m_largest = largest;
}

void CStackScaleComboBox::SetScale(int scale)
{
    if (!IsGoodScale(scale))
        return;
    SetScaleWithoutUpdatingLastGoodScale(scale);
    m_lastGood = scale;
}

void CStackScaleComboBox::SetScaleWithoutUpdatingLastGoodScale(int scale)
{
    const CString text = std::to_wstring(scale) + L"%";
    // Selects the row if the list has the text, so that the selection agrees with it; another
    // scale, such as 85%, is only written to the edit.
    if (const int index = FindStringExact(-1, text); index != CB_ERR)
        SetCurSel(index);
    else
        SetWindowText(text);
}

int CStackScaleComboBox::HandleInvalidScale(int)
{
    JAx::SafeMessageBox(
        JAx::LoadJAxMessage(MSG_STACK_SCALE_OUT_OF_RANGE, std::to_wstring(m_smallest), std::to_wstring(m_largest)), {},
        MB_OK, m_hWnd);
    SetScaleWithoutUpdatingLastGoodScale(m_lastGood);
    return 0;
}

// --- The box that takes factors --------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxStackScaleComboBox, CStackScaleComboBox)
ON_CONTROL_REFLECT(CBN_EDITCHANGE, OnChange)
ON_CONTROL_REFLECT(CBN_KILLFOCUS, OnKillFocus)
ON_WM_CTLCOLOR()
ON_MESSAGE(QVxEnhancedCtrls::FocusLeft, HandleLostFocus)
END_MESSAGE_MAP()

QVxStackScaleComboBox::QVxStackScaleComboBox() : QVxCommittingCtrl(static_cast<CWnd&>(*this))
{
    SetScaleRange(0.25, 1.25);
}

void QVxStackScaleComboBox::SetScaleRange(double smallest, double largest)
{
    constexpr double kLargestFactor = 5;
    // A largest value above 5 marks both limits as percentages: 25 and 125 become 0.25 and 1.25,
    // while 0.25 and 1.25 stay as they are.
    const double unit = largest > kLargestFactor ? 100 : 1;
    m_smallestFactor = smallest / unit;
    m_largestFactor = largest / unit;
    CStackScaleComboBox::SetScaleRange(ToPercent(m_smallestFactor), ToPercent(m_largestFactor));
}

bool QVxStackScaleComboBox::IsCurrentValueValid(const CString& text, int& scale)
{
    if (text.IsEmpty())
        return false;
    scale = 0;
    double number = 0;
    std::wstring rest;
    m_isValid = false;
    if (!ZExNumberParser::ExtractNumberFromString(text, number, rest) || number <= 0)
        return false;
    // Factors are tried first. With limits of 0.25 and 1.25, "1" is 100% and "0.5" is 50%, while
    // "50" and "50%" are too large for a factor or have a rest and are read as percentages. "3"
    // and "1%" fit neither branch and stay invalid with a scale of 0.
    if (number <= m_largestFactor && rest.empty()) {
        m_isValid = number >= m_smallestFactor;
        scale = m_isValid ? ToPercent(number) : 0;
    } else if (number >= m_smallestFactor * 100 && (rest.empty() || rest == L"%")) {
        // The cap keeps the cast within the range of an int, however long the typed number is.
        scale = static_cast<int>(std::min(number, 1e6) + 0.5);
        m_isValid = IsGoodScale(scale);
    }
    return m_isValid;
}

void QVxStackScaleComboBox::SetScale(int scale)
{
    // Set before the base class writes the text, whose colour depends on it.
    m_isValid = IsGoodScale(scale);
    CStackScaleComboBox::SetScale(scale);
}

int QVxStackScaleComboBox::HandleInvalidScale(int)
{
    CString factors;
    factors.Format(L"%.2f - %.2f", m_smallestFactor, m_largestFactor);
    JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_STACK_SCALE_OUT_OF_EITHER_RANGE,
                                            std::to_wstring(ToPercent(m_smallestFactor)),
                                            std::to_wstring(ToPercent(m_largestFactor)), std::wstring(factors)),
                        {}, MB_OK, m_hWnd);
    SetScale(GetLastGoodScale());
    return 0;
}

bool QVxStackScaleComboBox::OnEndEditHandler(bool commit)
{
    // The handle is copied because the dialog may destroy this box while it answers; after that
    // only the copy can be tested, not a member.
    const HWND self = m_hWnd;
    int scale = 0;
    if (!commit) {
        const MsgData answer = Ask(QVxEnhancedCtrls::GetValue);
        SetScale(answer.handled ? static_cast<int>(answer.answer + 0.5) : GetLastGoodScale());
    } else if (IsCurrentValueValid(::GetWindowText(m_hWnd), scale)) {
        // The dialog is told before SetScale, so during the call GetLastGoodScale still gives the
        // former scale.
        Ask(QVxEnhancedCtrls::ValueChanged, scale);
        if (IsWindow(self))
            SetScale(scale);
        return true;
    } else {
        HandleInvalidScale(scale);
    }
    if (IsWindow(self))
        SetEditSel(0, -1);
    return !commit;
}

bool QVxStackScaleComboBox::IsValid(bool showErrors)
{
    int scale = 0;
    const bool isValid = IsCurrentValueValid(::GetWindowText(m_hWnd), scale);
    if (!isValid && showErrors)
        HandleInvalidScale(scale);
    return isValid;
}

BOOL QVxStackScaleComboBox::PreTranslateMessage(MSG* message)
{
    // While the list is open, keys such as Enter and Escape belong to it and mustn't end the edit.
    const bool isForList = GetDroppedState();
    return (message->message == WM_KEYDOWN && !isForList && OnEndKey(static_cast<UINT>(message->wParam))) ||
           CStackScaleComboBox::PreTranslateMessage(message);
}

BOOL QVxStackScaleComboBox::OnKillFocus()
{
    OnFocusLost();
    return FALSE;
}

BOOL QVxStackScaleComboBox::OnChange()
{
    const bool wasValid = m_isValid;
    int scale = 0;
    IsCurrentValueValid(::GetWindowText(m_hWnd), scale);
    // IsCurrentValueValid updates m_isValid as a side effect. Repainting only when it flips avoids
    // flicker at each key.
    if (m_isValid != wasValid)
        Invalidate();
    return FALSE;
}

HBRUSH QVxStackScaleComboBox::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    constexpr COLORREF kBlack = RGB(0, 0, 0), kRed = RGB(255, 0, 0);
    const HBRUSH brush = CStackScaleComboBox::OnCtlColor(dc, control, type);
    // The difference is 1, the type WM_CTLCOLOR passes for an edit. The colour is set after the
    // base class has run, so that it prevails.
    if (type == WM_CTLCOLOREDIT - WM_CTLCOLORMSGBOX)
        dc->SetTextColor(m_highlightsBadFormat && !m_isValid ? kRed : kBlack);
    return brush;
}
