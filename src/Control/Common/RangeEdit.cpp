#include "Control/Common/RangeEdit.h"

#include "MFC/DC.h"
#include "QvSrv/Print/StrUtils.h"
#include "Windows/Drawing/SystemColors.h"

#include <clocale>

IMPLEMENT_DYNAMIC(CRangeEdit, CEdit)

BEGIN_MESSAGE_MAP(CRangeEdit, QVxEditCtrl)
ON_WM_CHAR()
ON_WM_CTLCOLOR_REFLECT()
END_MESSAGE_MAP()

CRangeEdit::CRangeEdit()
{
    m_background.CreateSolidBrush(GetSysColor(COLOR_WINDOW));
}

void CRangeEdit::SetRange(double lower, double upper)
{
    m_lower = lower;
    m_upper = upper;
    IsValidValue();
}

bool CRangeEdit::VerifyInRange() const
{
    CString text;
    if (m_hWnd)
        GetWindowText(text);
    text.Trim();
    text.Replace(L",", L".");
    if (!ParseString(text))
        return false;
    const double value = QVxStrUtils::FormatString2Double(text);
    return (m_lower < value && value < m_upper) || std::abs(value - m_lower) <= restol ||
           std::abs(value - m_upper) <= restol;
}

void CRangeEdit::SetValue(double value)
{
    CString text;
    text.Format(m_isReal ? L"%.6f" : L"%.0f", m_isReal ? value : std::trunc(value));
    if (*std::localeconv()->decimal_point != '.')
        text.Replace(L".", L",");
    SetWindowText(text);
    m_isInRange = true;
    RedrawWindow();
}

void CRangeEdit::OnChar(UINT character, UINT repeats, UINT flags)
{
    constexpr int kMostCharacters = 16;
    int start = 0, end = 0;
    GetSel(start, end);
    const bool replaces = start != end;
    if (GetWindowTextLength() >= kMostCharacters && character >= L' ' && !replaces)
        return;
    CEdit::OnChar(character, repeats, flags);
    IsValidValue();
    RedrawWindow();
}

HBRUSH CRangeEdit::CtlColor(CDC* dc, UINT)
{
    if (!IsWindowEnabled())
        return nullptr;
    dc->SetTextColor(m_isInRange ? GetSysColor(COLOR_WINDOWTEXT) : RGB(255, 0, 0));
    dc->SetBkColor(GetSysColor(COLOR_WINDOW));
    return m_background;
}
