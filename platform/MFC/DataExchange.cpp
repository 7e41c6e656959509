// The exchange of data between dialogs and the program's variables, and its checks.
#include "MFC/App.h"
#include "MFC/Dialog.h"
#include "MFC/Resources.h"
#include "Windows/Controls/Button.h"
#include "Windows/Controls/CommonControls.h"
#include "Windows/Controls/Edit.h"
#include "Windows/Controls/ListBox.h"
#include "Windows/Text/TypedNumber.h"

// --- The exchange --------------------------------------------------------------------------------------------------

HWND CDataExchange::PrepareCtrl(int id)
{
    m_hWndLastControl = GetDlgItem(m_pDlgWnd->m_hWnd, id);
    m_bEditLastControl = FALSE;
    // A control that the dialog lacks is a fault of the program, which must not be hidden.
    if (!m_hWndLastControl)
        throw std::logic_error("the dialog has no control " + std::to_string(id));
    return m_hWndLastControl;
}

HWND CDataExchange::PrepareEditCtrl(int id)
{
    PrepareCtrl(id);
    m_bEditLastControl = TRUE;
    return m_hWndLastControl;
}

void CDataExchange::Fail()
{
    if (m_bSaveAndValidate && m_hWndLastControl) {
        SetFocus(m_hWndLastControl);
        if (m_bEditLastControl)
            SendMessage(m_hWndLastControl, EM_SETSEL, 0, -1);
    }
    throw CUserException();
}

// --- Values --------------------------------------------------------------------------------------------------------

namespace {

// A whole number with nothing but blanks around it.
template <class Number> bool Parse(const CString& text, Number& value)
{
    if constexpr (std::is_floating_point_v<Number>) {
        const std::optional<double> number = ReadTypedNumber(text);
        value = static_cast<Number>(number.value_or(0));
        return number && std::isfinite(value);
    } else {
        const std::wstring trimmed = CString(WithTypedSigns(text)).Trim();
        wchar_t* end = nullptr;
        const long long number = std::wcstoll(trimmed.c_str(), &end, 10);
        if (number < std::numeric_limits<Number>::min() || number > std::numeric_limits<Number>::max())
            return false;
        value = static_cast<Number>(number);
        return !trimmed.empty() && *end == 0;
    }
}

template <class Number>
void ExchangeNumber(CDataExchange* exchange, int id, Number& value, const wchar_t* format, UINT messageId)
{
    const HWND edit = exchange->PrepareEditCtrl(id);
    if (!exchange->m_bSaveAndValidate) {
        SetWindowText(edit, FormatText(format, {value}));
        return;
    }
    Number entered{};
    if (!Parse(GetWindowText(edit), entered)) {
        AfxMessageBox(messageId, MB_OK | MB_ICONEXCLAMATION);
        exchange->Fail();
    }
    value = entered;
}

template <class Number>
void CheckRange(CDataExchange* exchange, Number value, Number minimum, Number maximum, UINT messageId)
{
    if (value >= minimum && value <= maximum)
        return;
    if (!exchange->m_bSaveAndValidate)
        return; // a value that the program put there is shown all the same
    CString message;
    message.Format(messageId, minimum, maximum);
    AfxMessageBox(message, MB_OK | MB_ICONEXCLAMATION);
    exchange->Fail();
}

} // namespace

void DDX_Control(CDataExchange* exchange, int id, CWnd& control)
{
    if (control.m_hWnd)
        return; // it was attached when the dialog was initialised
    if (!control.SubclassWindow(exchange->PrepareCtrl(id)))
        throw std::logic_error("control " + std::to_string(id) + " belongs to another object already");
}

void DDX_Text(CDataExchange* exchange, int id, CString& value)
{
    const HWND edit = exchange->PrepareEditCtrl(id);
    if (exchange->m_bSaveAndValidate)
        value = GetWindowText(edit);
    else if (GetWindowText(edit) != value)
        SetWindowText(edit, value);
}

void DDX_Text(CDataExchange* exchange, int id, int& value)
{
    ExchangeNumber(exchange, id, value, L"%d", IDS_ENTER_INTEGER);
}

void DDX_Text(CDataExchange* exchange, int id, UINT& value)
{
    ExchangeNumber(exchange, id, value, L"%u", IDS_ENTER_POSITIVE_INTEGER);
}

void DDX_Text(CDataExchange* exchange, int id, float& value)
{
    ExchangeNumber(exchange, id, value, L"%.6g", IDS_ENTER_NUMBER);
}

void DDX_Text(CDataExchange* exchange, int id, double& value)
{
    ExchangeNumber(exchange, id, value, L"%.15g", IDS_ENTER_NUMBER);
}

void DDX_Check(CDataExchange* exchange, int id, int& value)
{
    const HWND button = exchange->PrepareCtrl(id);
    if (exchange->m_bSaveAndValidate)
        value = static_cast<int>(SendMessage(button, BM_GETCHECK, 0, 0));
    else
        SendMessage(button, BM_SETCHECK, value, 0);
}

void DDX_Radio(CDataExchange* exchange, int id, int& value)
{
    HWND button = exchange->PrepareCtrl(id);
    if (exchange->m_bSaveAndValidate)
        value = -1;
    // The group ends where the next one begins.
    int index = 0;
    do {
        if (SendMessage(button, WM_GETDLGCODE, 0, 0) & DLGC_RADIOBUTTON) {
            if (!exchange->m_bSaveAndValidate)
                SendMessage(button, BM_SETCHECK, index == value, 0);
            else if (SendMessage(button, BM_GETCHECK, 0, 0))
                value = index;
            ++index;
        }
        button = GetWindow(button, GW_HWNDNEXT);
    } while (button && !(GetWindowLongPtr(button, GWL_STYLE) & WS_GROUP));
}

// --- Lists ---------------------------------------------------------------------------------------------------------

void DDX_CBIndex(CDataExchange* exchange, int id, int& index)
{
    const HWND combo = exchange->PrepareCtrl(id);
    if (exchange->m_bSaveAndValidate)
        index = static_cast<int>(SendMessage(combo, CB_GETCURSEL, 0, 0));
    else
        SendMessage(combo, CB_SETCURSEL, index, 0);
}

void DDX_LBString(CDataExchange* exchange, int id, CString& value)
{
    const HWND list = exchange->PrepareCtrl(id);
    if (!exchange->m_bSaveAndValidate) {
        SendMessage(list, LB_SELECTSTRING, -1, LPARAM(value.c_str()));
        return;
    }
    const LRESULT index = SendMessage(list, LB_GETCURSEL, 0, 0);
    value.clear();
    if (index == LB_ERR)
        return;
    value.resize(SendMessage(list, LB_GETTEXTLEN, index, 0));
    SendMessage(list, LB_GETTEXT, index, LPARAM(value.data()));
}

// --- Checks --------------------------------------------------------------------------------------------------------

void DDV_MinMaxInt(CDataExchange* exchange, int value, int minimum, int maximum)
{
    CheckRange(exchange, value, minimum, maximum, IDS_ENTER_INTEGER_BETWEEN);
}

void DDV_MinMaxFloat(CDataExchange* exchange, const float& value, float minimum, float maximum)
{
    CheckRange(exchange, value, minimum, maximum, IDS_ENTER_NUMBER_BETWEEN);
}
