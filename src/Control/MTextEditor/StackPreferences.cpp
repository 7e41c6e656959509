#include "Control/MTextEditor/StackPreferences.h"

#include "Control/MTextEditor/RegistryAccess.h"
#include "Control/MTextEditor/Resources.h"
#include "Main/GlobalConstants.h"
#include "QOBSrv/Parser.h"

BEGIN_MESSAGE_MAP(CStackPreferences, CDontShowDialog)
ON_BN_CLICKED(IDC_AUTOSTACK, OnAutoStackClicked)
END_MESSAGE_MAP()

CStackPreferences::CStackPreferences(CWnd* parent) : CDontShowDialog(IDD_AUTOSTACK, IDC_AUTOSTACK_NOT_AGAIN, parent) {}

std::wstring CStackPreferences::AskWhileTyping()
{
    m_isTypingOn = true;
    m_typedOn.clear();
    DoModal(false);
    return m_typedOn;
}

BOOL CStackPreferences::PreTranslateMessage(MSG* message)
{
    const WPARAM key = message->wParam;
    const bool isPress = message->message == WM_KEYDOWN;
    if (message->message == WM_LBUTTONDOWN ||
        (isPress && (key == VK_TAB || key == VK_RETURN || (key >= VK_LEFT && key <= VK_DOWN))))
        m_isTypingOn = false;
    const bool isBlank = (isPress || message->message == WM_KEYUP) && key == VK_SPACE; // it would press a button
    const bool isText = message->message == WM_CHAR && (key > L' ' || key == L'\b');
    if (!m_isTypingOn || (!isText && !isBlank))
        return CDontShowDialog::PreTranslateMessage(message);
    if (message->message != WM_KEYUP)
        m_typedOn += wchar_t(key);
    return TRUE;
}

void CStackPreferences::DoDataExchange(CDataExchange* exchange)
{
    CDontShowDialog::DoDataExchange(exchange);
    const std::pair<const wchar_t*, int*> settings[] = {{L"AutoStack", &m_autoStacks},
                                                        {L"ConvertStackToArch", &m_makesDiagonal},
                                                        {L"TrimLeadingStackBlank", &m_trimsBlank}};
    if (!exchange->m_bSaveAndValidate) {
        const CRegistryAccess registry(HKEY_CURRENT_USER, kTextRegistryKey);
        for (const auto& [name, value] : settings)
            *value = registry.IsOpen() && registry.GetDWORD(name) != 0;
    }
    int isHorizontal = !m_makesDiagonal;
    DDX_Check(exchange, IDC_AUTOSTACK, m_autoStacks);
    DDX_Radio(exchange, IDC_STACK_DIAGONAL, isHorizontal);
    DDX_Check(exchange, IDC_STACK_TRIM_BLANK, m_trimsBlank);
    m_makesDiagonal = !isHorizontal;
    if (exchange->m_bSaveAndValidate) {
        CRegistryWriteAccess registry(HKEY_CURRENT_USER, kTextRegistryKey);
        for (const auto& [name, value] : settings)
            registry.SetDWORD(name, *value);
    }
    OnAutoStackClicked();
}

void CStackPreferences::OnAutoStackClicked()
{
    GetDlgItem(IDC_STACK_TRIM_BLANK)->EnableWindow(IsDlgButtonChecked(IDC_AUTOSTACK));
}

bool CStackPreferences::UseAutoStack() const
{
    const QOBxAutostackingOverrides& overrides = QOBxAutostackingOverrides::Get();
    return overrides.Active() ? overrides.GetStackType() != -1 : m_autoStacks;
}

bool CStackPreferences::UseConvertStackToArch() const
{
    const QOBxAutostackingOverrides& overrides = QOBxAutostackingOverrides::Get();
    return overrides.Active() ? overrides.GetStackType() == 1 : m_makesDiagonal;
}
