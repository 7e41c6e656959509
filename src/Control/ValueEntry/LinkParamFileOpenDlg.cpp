#include "Control/ValueEntry/LinkParamFileOpenDlg.h"

#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "JAx/PrefReg.h"
#include "JAx/Util.h"

IMPLEMENT_DYNAMIC(LinkParamFileOpenDlg, ZOxFileDialog)

// --- The type of files that was chosen last --------------------------------------------------------------------------

static constexpr wchar_t kFilterIndex[] = L"FilterIndex";

// Null when the registry can't be had, or has no such key and none is to be made.
static HKEY OpenLinkPromptKey(bool create)
{
    HKEY system = nullptr, preferences = nullptr, key = nullptr;
    if (JAxUtil::GetSystemKey(HKEY_CURRENT_USER, system).IsError())
        return nullptr;
    const std::wstring name = JAxUtil::GetSystemPreferencesKeyString();
    if (JAxPref_Reg::OpenKey(system, name, preferences).IsError() && create)
        JAxPref_Reg::CreateKey(system, name, preferences);
    JAxPref_Reg::CloseKey(system);
    if (!preferences)
        return nullptr;
    constexpr wchar_t kName[] = L"LinkParamFileOpenDialog";
    if (JAxPref_Reg::OpenKey(preferences, kName, key).IsError() && create)
        JAxPref_Reg::CreateKey(preferences, kName, key);
    JAxPref_Reg::CloseKey(preferences);
    return key;
}

static int ReadFilterIndex()
{
    constexpr uint32_t kLast = 3;
    uint32_t index = 1;
    if (const HKEY key = OpenLinkPromptKey(false)) {
        JAxPref_Reg::Read(key, kFilterIndex, index);
        JAxPref_Reg::CloseKey(key);
    }
    return index >= 1 && index <= kLast ? int(index) : 1;
}

// --- The prompt ------------------------------------------------------------------------------------------------------

LinkParamFileOpenDlg::LinkParamFileOpenDlg()
    : ZOxFileDialog(true, {}, {}, OFN_HIDEREADONLY, JAx::LoadJAxMessage(MSG_LINK_PARAMETERS_FILTER),
                    IDD_LINK_PARAMETERS_FILE)
{
    SetFilterIndex(ReadFilterIndex());
}

BOOL LinkParamFileOpenDlg::OnInitDialog()
{
    m_startCell = JAx::LoadJAxMessage(MSG_FIRST_CELL);
    m_isLink = true;
    if (GetFilterIndex() != 1)
        OnTypeChange();
    return ZOxFileDialog::OnInitDialog();
}

void LinkParamFileOpenDlg::DoDataExchange(CDataExchange* exchange)
{
    ZOxFileDialog::DoDataExchange(exchange);
    DDX_Text(exchange, IDC_LINK_START_CELL, m_startCell);
    int chosen = m_isLink ? 0 : 1;
    DDX_Radio(exchange, IDC_LINK_WORKBOOK, chosen);
    m_isLink = chosen == 0;
}

BOOL LinkParamFileOpenDlg::OnFileNameOK()
{
    return !UpdateData(TRUE);
}

void LinkParamFileOpenDlg::OnFileNameChange()
{
    const auto is = [extension = GetFileExt()](const wchar_t* other) { return extension.CompareNoCase(other) == 0; };
    if (is(L"xls") || is(L"xlsx"))
        ShowOptions(true);
    else if (is(L"qpk") || is(L"qmb"))
        ShowOptions(false);
}

void LinkParamFileOpenDlg::OnTypeChange()
{
    ShowOptions(GetFilterIndex() == 1);
    if (const HKEY key = OpenLinkPromptKey(true)) {
        JAxPref_Reg::Write(key, kFilterIndex, uint32_t(GetFilterIndex()));
        JAxPref_Reg::CloseKey(key);
    }
}

void LinkParamFileOpenDlg::ShowOptions(bool show)
{
    for (const int id : {IDC_LINK_WORKBOOK, IDC_EMBED_WORKBOOK, IDC_LINK_START_CELL, IDC_LINK_START_CELL_LABEL})
        GetDlgItem(id)->ShowWindow(show ? SW_SHOW : SW_HIDE);
}
