/*
 * Lets the user enter a display text and an address for a link. Until the user types a text, it
 * follows the address, whether that is typed or chosen from the recent ones. m_isFilling marks
 * what the dialog writes itself, so that the change handlers don't take it for typing.
 * OnInitDialog reads the recent addresses from the registry, and OnOK copies both fields into the
 * members before it stores the address at the head of that list.
 */
#include "Command/Text/HyperlinkDlg.h"

#include "Command/Text/Hyperlink/Resources.h"

#include <algorithm>

static constexpr std::wstring_view kRecentKey = L"RecentlyAdded";

BEGIN_MESSAGE_MAP(QVxHyperlinkDlg, QVxResizableDlg)
ON_EN_CHANGE(IDC_HYPERLINK_TEXT, OnTextChange)
ON_EN_CHANGE(IDC_HYPERLINK_ADDRESS, OnAddressChange)
ON_LBN_SELCHANGE(IDC_HYPERLINK_RECENT, OnChooseRecent)
END_MESSAGE_MAP()

QVxHyperlinkDlg::QVxHyperlinkDlg(CWnd* parent, std::wstring text, std::wstring address)
    : QVxResizableDlg(IDD_HYPERLINK, nullptr, parent), m_displayText(std::move(text)), m_address(std::move(address)),
      m_isNew(m_address.empty())
{
}

void QVxHyperlinkDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxResizableDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_HYPERLINK_TEXT, m_textEdit);
    DDX_Control(exchange, IDC_HYPERLINK_RECENT, m_recentList);
    DDX_Control(exchange, IDC_HYPERLINK_ADDRESS, m_addressEdit);
}

BOOL QVxHyperlinkDlg::OnInitDialog()
{
    // LoadRecent and SaveRecent find their registry key by this name, so it has to be set before
    // the list is loaded.
    m_registryName = L"HyperlinkDialog";
    EnableMinSizeCheck(kDivider, true);
    QVxResizableDlg::OnInitDialog();
    LoadRecent();
    m_textEdit.SetWindowText(m_displayText);
    // Set after the text, because writing the text can raise OnTextChange, which would mark even
    // an empty text as edited.
    m_isTextEdited = !m_displayText.empty();
    // Fill keeps OnAddressChange from copying the address into a text that was passed in empty.
    Fill(m_addressEdit, m_address);
    EnableOk();

    static constexpr Control map[] = {
        {IDC_HYPERLINK_TEXT_LABEL, 0, 0, 100, 0},
        {IDC_HYPERLINK_TEXT, 0, 0, 100, 0},
        {IDC_HYPERLINK_RECENT_LABEL, 0, 0, 100, 0},
        {IDC_HYPERLINK_RECENT, 0, 0, 100, 100},
        {IDC_HYPERLINK_ADDRESS_LABEL, 0, 100, 100, 100},
        {IDC_HYPERLINK_ADDRESS, 0, 100, 100, 100},
        {IDOK, 100, 100, 100, 100},
        {IDCANCEL, 100, 100, 100, 100},
        {},
    };
    RegisterControlMap(map);
    m_addressEdit.SetFocus();
    // FALSE tells the framework that the focus has been set already.
    return FALSE;
}

void QVxHyperlinkDlg::OnOK()
{
    CString text;
    m_textEdit.GetWindowText(text);
    m_displayText = text;
    m_addressEdit.GetWindowText(text);
    m_address = text;
    SaveRecent();
    QVxResizableDlg::OnOK();
}

// --- What is typed --------------------------------------------------------------------------------------------------

void QVxHyperlinkDlg::Fill(CEdit& edit, const CString& text)
{
    // The change notification arrives inside SetWindowText, so the flag needs to be up only for
    // that call.
    m_isFilling = true;
    edit.SetWindowText(text);
    m_isFilling = false;
}

void QVxHyperlinkDlg::EnableOk()
{
    // A text is always required. An empty address is accepted only for an existing link, where it
    // asks for removal.
    const bool hasAddress = m_addressEdit.GetWindowTextLength() > 0;
    GetDlgItem(IDOK)->EnableWindow(m_textEdit.GetWindowTextLength() > 0 && (hasAddress || !m_isNew));
}

void QVxHyperlinkDlg::OnTextChange()
{
    m_isTextEdited |= !m_isFilling;
    EnableOk();
}

void QVxHyperlinkDlg::OnAddressChange()
{
    // Typing "a" as the address fills "a" into the text. OnTextChange then sees m_isFilling, so
    // the text goes on following.
    if (!m_isTextEdited && !m_isFilling) {
        CString address;
        m_addressEdit.GetWindowText(address);
        Fill(m_textEdit, address);
    }
    EnableOk();
}

void QVxHyperlinkDlg::OnChooseRecent()
{
    const int chosen = m_recentList.GetCurSel();
    if (chosen < 0)
        return;
    const CString address = m_recent[chosen];
    if (!m_isTextEdited || m_textEdit.GetWindowTextLength() == 0) {
        Fill(m_textEdit, address);
        // A text that the user has emptied starts to follow the address again.
        m_isTextEdited = false;
    }
    Fill(m_addressEdit, address);
}

// --- Recent addresses -----------------------------------------------------------------------------------------------

static std::wstring GetRecentName(int index)
{
    return L"Val" + std::to_wstring(index);
}

void QVxHyperlinkDlg::LoadRecent()
{
    const HKEY key = GetRegistryKey(m_registryName);
    if (!key)
        return;
    for (int i = 0; i < kRecentCount; ++i) {
        const std::optional<RegistryValue> value = ReadRegistryValue(key, kRecentKey, GetRecentName(i));
        const auto* address = value ? std::get_if<std::wstring>(&value->data) : nullptr;
        if (!address || address->empty())
            continue;
        // OnChooseRecent uses the row of the list as an index into m_recent, so both must be
        // filled in step, also when a stored value is skipped.
        m_recent.push_back(*address);
        m_recentList.AddString(*address);
    }
    RegCloseKey(key);
}

void QVxHyperlinkDlg::SaveRecent()
{
    if (m_address.empty())
        return;
    // Erasing first moves a known address to the front instead of listing it twice. A new one on
    // top of ten makes eleven, and the oldest is dropped.
    std::erase(m_recent, m_address);
    m_recent.insert(m_recent.begin(), m_address);
    if (m_recent.size() > kRecentCount)
        m_recent.resize(kRecentCount);
    const HKEY key = GetRegistryKey(m_registryName);
    if (!key)
        return;
    for (size_t i = 0; i < m_recent.size(); ++i)
        WriteRegistryValue(key, kRecentKey, GetRecentName(int(i)), {m_recent[i]});
    RegCloseKey(key);
}
