#include "Control/Picker/ASFProfDlg.h"

#include "Control/Picker/Resources.h"
#include "Control/Picker/WriteASFFile.h"
#include "JAx/Message.h"
#include "JAx/PrefReg.h"
#include "JAx/Util.h"
#include "Util/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

BEGIN_MESSAGE_MAP(QVxASFProfDlg, QVxDialog)
ON_CBN_SELENDOK(IDC_VIDEO_PROFILES, OnProfileChosen)
ON_CONTROL_RANGE(BN_CLICKED, IDC_VIDEO_56K, IDC_VIDEO_BANDWIDTH, EnableCustomFields)
ON_CONTROL_RANGE(BN_CLICKED, IDC_VIDEO_176, IDC_VIDEO_SIZE, EnableCustomFields)
ON_BN_CLICKED(IDC_VIDEO_OK, OnOK)
ON_BN_CLICKED(IDC_VIDEO_CANCEL, OnCancel)
END_MESSAGE_MAP()

std::wstring GetVideoSettingsKey()
{
    return JAxUtil::GetFullSoftwareKey() + L"\\Settings\\DriveConstraintVedioRecord";
}

QVxASFProfDlg::QVxASFProfDlg(CWnd* parent, VIDPROPS* properties)
    : QVxDialog(IDD_VIDEO, nullptr, parent), m_properties(properties), m_bandwidthOption(IDC_VIDEO_250K),
      m_sizeOption(IDC_VIDEO_640)
{
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView()) {
        m_width = view->GetGraphicsContext()->GetWidth();
        m_height = view->GetGraphicsContext()->GetHeight();
    }
}

void QVxASFProfDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_VIDEO_PROFILES, m_profiles);
    DDX_Control(exchange, IDC_VIDEO_HELP, m_help);
    DDX_Check(exchange, IDC_VIDEO_MARKER, m_marker);
    for (const auto& [id, value] :
         {std::pair(IDC_VIDEO_KILOBITS, &m_bandwidth), {IDC_VIDEO_WIDTH, &m_width}, {IDC_VIDEO_HEIGHT, &m_height}})
        if (!exchange->m_bSaveAndValidate || GetDlgItem(id)->IsWindowEnabled()) // a greyed field can't be corrected
            DDX_Text(exchange, id, *value);
}

BOOL QVxASFProfDlg::OnInitDialog()
{
    ReadSettings();
    const BOOL result = QVxDialog::OnInitDialog();
    m_help.SetIcon(IDI_SHOW_HELP);
    CheckRadioButton(IDC_VIDEO_56K, IDC_VIDEO_BANDWIDTH, m_bandwidthOption);
    CheckRadioButton(IDC_VIDEO_176, IDC_VIDEO_SIZE, m_sizeOption);
    for (int i = 0; i < QVxWriteASFFile::GetSystemProfileCount(); ++i)
        if (WMProfile profile; QVxWriteASFFile::GetSystemProfileInfo(i, profile)) {
            m_profiles.AddString(profile.name);
            m_systemProfiles.emplace_back(i, profile.description);
        }
    m_profiles.AddString(JAx::LoadJAxMessage(MSG_VIDEO_CUSTOM_PROFILE));
    m_profiles.SetCurSel(0);
    OnProfileChosen();
    return result;
}

void QVxASFProfDlg::OnProfileChosen()
{
    const auto number = static_cast<size_t>(m_profiles.GetCurSel());
    SetDlgItemText(IDC_VIDEO_DESCRIPTION,
                   number < m_systemProfiles.size() ? m_systemProfiles[number].second : CString());
    EnableCustomFields();
}

void QVxASFProfDlg::EnableCustomFields()
{
    const bool isCustom = static_cast<size_t>(m_profiles.GetCurSel()) >= m_systemProfiles.size();
    for (const auto& [first, last] : {std::pair(IDC_VIDEO_56K, IDC_VIDEO_BANDWIDTH), {IDC_VIDEO_176, IDC_VIDEO_SIZE}})
        for (UINT id = first; id <= UINT(last); ++id)
            GetDlgItem(int(id))->EnableWindow(isCustom);
    const BOOL hasBandwidth = isCustom && IsDlgButtonChecked(IDC_VIDEO_BANDWIDTH);
    const BOOL hasSize = isCustom && IsDlgButtonChecked(IDC_VIDEO_SIZE);
    GetDlgItem(IDC_VIDEO_KILOBITS)->EnableWindow(hasBandwidth);
    GetDlgItem(IDC_VIDEO_WIDTH)->EnableWindow(hasSize);
    GetDlgItem(IDC_VIDEO_HEIGHT)->EnableWindow(hasSize);
}

void QVxASFProfDlg::OnOK()
{
    if (!UpdateData(TRUE))
        return;
    m_bandwidthOption = GetCheckedRadioButton(IDC_VIDEO_56K, IDC_VIDEO_BANDWIDTH);
    m_sizeOption = GetCheckedRadioButton(IDC_VIDEO_176, IDC_VIDEO_SIZE);
    const auto number = static_cast<size_t>(m_profiles.GetCurSel());
    if (number < m_systemProfiles.size()) {
        m_properties->profile = m_systemProfiles[number].first;
        m_properties->marker = m_marker != 0;
    } else if (const UINT message = CheckValues()) {
        JAx::SafeMessageBox(JAx::LoadJAxMessage(message), {}, MB_OK, m_hWnd);
        return;
    }
    WriteSettings();
    QVxDialog::OnOK();
}

UINT QVxASFProfDlg::CheckValues()
{
    constexpr int kKilobit = 1024;
    const bool hasBandwidth = m_bandwidthOption == IDC_VIDEO_BANDWIDTH, hasSize = m_sizeOption == IDC_VIDEO_SIZE;
    if (hasBandwidth && (m_bandwidth < 14 || m_bandwidth > 1500))
        return MSG_VIDEO_BANDWIDTH;
    if (hasSize && (m_width < 176 || m_width > 1200))
        return MSG_VIDEO_WIDTH;
    if (hasSize && (m_height < 144 || m_height > 1600))
        return MSG_VIDEO_HEIGHT;

    VIDPROPS chosen;
    chosen.bitrate = hasBandwidth                          ? m_bandwidth * kKilobit
                     : m_bandwidthOption == IDC_VIDEO_56K  ? 56 * kKilobit
                     : m_bandwidthOption == IDC_VIDEO_100K ? 100 * kKilobit
                                                           : 250 * kKilobit;
    const CSize size = hasSize                         ? CSize(m_width / 4 * 4, m_height / 4 * 4)
                       : m_sizeOption == IDC_VIDEO_176 ? CSize(176, 144)
                       : m_sizeOption == IDC_VIDEO_320 ? CSize(320, 240)
                                                       : CSize(640, 480);
    chosen.width = size.cx;
    chosen.height = size.cy;
    chosen.marker = m_marker != 0;
    *m_properties = chosen;
    return 0;
}

// --- What was chosen last --------------------------------------------------------------------------------------------

// In this order: whether an option keeps values of its own depends on what was chosen.
template <class Exchange> void QVxASFProfDlg::ExchangeSettings(const Exchange& exchange)
{
    exchange(L"NetworkOption", m_bandwidthOption);
    exchange(L"SizeOption", m_sizeOption);
    exchange(L"Marker", m_marker);
    if (m_bandwidthOption == IDC_VIDEO_BANDWIDTH)
        exchange(L"CustomBandwidth", m_bandwidth);
    if (m_sizeOption == IDC_VIDEO_SIZE) {
        exchange(L"CustomHeight", m_height);
        exchange(L"CustomWidth", m_width);
    }
}

void QVxASFProfDlg::ReadSettings()
{
    HKEY key = nullptr;
    if (JAxPref_Reg::OpenKey(HKEY_CURRENT_USER, GetVideoSettingsKey(), key).IsError())
        return;
    ExchangeSettings([key](const wchar_t* name, int& value) {
        if (uint32_t stored = 0; JAxPref_Reg::Read(key, name, stored).IsOk())
            value = static_cast<int>(stored);
    });
    JAxPref_Reg::CloseKey(key);
    const auto correct = [](int& option, int first, int last, int standard) {
        if (option < first || option > last)
            option = standard;
    };
    correct(m_bandwidthOption, IDC_VIDEO_56K, IDC_VIDEO_BANDWIDTH, IDC_VIDEO_250K);
    correct(m_sizeOption, IDC_VIDEO_176, IDC_VIDEO_SIZE, IDC_VIDEO_640);
}

void QVxASFProfDlg::WriteSettings()
{
    HKEY key = nullptr;
    if (JAxPref_Reg::CreateKey(HKEY_CURRENT_USER, GetVideoSettingsKey(), key).IsError())
        return;
    ExchangeSettings([key](const wchar_t* name, int value) { JAxPref_Reg::Write(key, name, uint32_t(value)); });
    JAxPref_Reg::CloseKey(key);
}
