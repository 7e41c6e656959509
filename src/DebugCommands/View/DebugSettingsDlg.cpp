#include "DebugCommands/View/DebugSettingsDlg.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/View/HighlightSettingsDlg.h"
#include "DebugCommands/View/Resources.h"
#include "JAx/Util.h"
#include "JAxShared/TempFolder.h"
#include "Jo/CrashUtil.h"
#include "Main/LibrarySetup.h"
#include "VOData/DebugPreferences.h"
#include "Windows/System/Registry.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Preferences/HighlightOptions.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

#include <cmath>
#include <fstream>

namespace {

using Debug = VOxDebugPreferences;

// The keys in which the settings are kept, while they can be opened.
class SettingsKeys
{
public:
    SettingsKeys()
    {
        if (JAxUtil::GetSystemKey(HKEY_CURRENT_USER, m_system).IsError())
            m_system = nullptr;
        else if (RegCreateKeyEx(m_system, JAxUtil::GetSystemPreferencesKeyString(), &m_preferences) != ERROR_SUCCESS)
            m_preferences = nullptr;
    }
    SettingsKeys(const SettingsKeys&) = delete;
    SettingsKeys& operator=(const SettingsKeys&) = delete;
    ~SettingsKeys()
    {
        for (const HKEY key : {m_preferences, m_system})
            if (key)
                RegCloseKey(key);
    }

    void Read() const
    {
        if (m_preferences)
            VOxPreferences::ReadPreferences(m_preferences);
        if (m_system)
            ZOxHighlightOptions::GetCurrent()->ReadDebugHighlightOpts(m_system);
    }
    void Write() const
    {
        if (m_preferences)
            VOxPreferences::WritePreferences(m_preferences);
        if (m_system)
            ZOxHighlightOptions::GetCurrent()->WriteDebugHighlightOpts(m_system);
    }

private:
    HKEY m_system = nullptr, m_preferences = nullptr;
};

// A text that doesn't begin with a number leaves the value as it is.
void ExchangeNumber(CDataExchange* exchange, int id, double& value)
{
    CString text = std::to_wstring(value);
    DDX_Text(exchange, id, text);
    if (!exchange->m_bSaveAndValidate)
        return;
    wchar_t* end = nullptr;
    const double number = std::wcstod(text.c_str(), &end);
    if (end != text.c_str() && std::isfinite(number))
        value = number;
}

void RedrawAllViews()
{
    for (const auto& document : ZOxUtil::GetApp()->GetDocuments())
        document->UpdateViews(ZOX_UPDATE_DISPLAY);
}

const QVxLibrarySetup s_readDebugSettings([] { SettingsKeys().Read(); }, [] {});

} // namespace

class QVxDebugSettingsCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugSettingsCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override
    {
        ZOxDocCmd::OnActivate();
        QVxDebugSettingsDlg().DoModal();
    }
};

BEGIN_MESSAGE_MAP(QVxDebugSettingsCmd, ZOxDocCmd)
ON_COMMAND(ID_DEBUG_SETTINGS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DEBUG_SETTINGS, OnUpdateCommand)
END_MESSAGE_MAP()

static const QVxDebugTool<QVxDebugSettingsCmd> s_settingsTool(12);

BEGIN_MESSAGE_MAP(QVxDebugSettingsDlg, CDialog)
ON_BN_CLICKED(IDC_SETTINGS_RELOAD, OnReload)
ON_BN_CLICKED(IDC_SETTINGS_APPLY, OnApply)
ON_BN_CLICKED(IDC_SETTINGS_CRASH_LOG, OnWriteCrashLog)
ON_BN_CLICKED(IDC_SETTINGS_HIGHLIGHT, OnHighlightSettings)
END_MESSAGE_MAP()

QVxDebugSettingsDlg::QVxDebugSettingsDlg() : CDialog(IDD_DEBUG_SETTINGS)
{
    ReadPreferences();
}

BOOL QVxDebugSettingsDlg::OnInitDialog()
{
    CDialog::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void QVxDebugSettingsDlg::ReadPreferences()
{
    m_showFacets = Debug::ShowFacets();
    m_postStat = Debug::PostStat();
    m_isStatByTime = m_postStat == Debug::StatByTime;
    m_statInterval = Debug::FPSStatTimeInterval();
    m_minFullRate = Debug::GetMinFullLODFrameRate();
    m_minShowPartsRate = Debug::GetMinShowPartsFrameRate();
    m_lodFactor = Debug::GetDynamicLODFactor();
    m_boxShortcut = Debug::GetDoBoundingBoxShortcut();
    m_icosaTolerance = Debug::GetMinIcosaWrapTolerance();
}

bool QVxDebugSettingsDlg::SetPreferences()
{
    if (!UpdateData(TRUE))
        return false;
    Debug::SetShowFacets(m_showFacets);
    Debug::SetPostStat(m_postStat);
    Debug::SetFPSStatTimeInterval(m_statInterval);
    Debug::SetDoBoundingBoxShortcut(m_boxShortcut);
    Debug::SetMinFullLODFrameRate(m_minFullRate);
    Debug::SetMinShowPartsFrameRate(m_minShowPartsRate);
    Debug::SetDynamicLODFactor(m_lodFactor);
    Debug::SetMinIcosaWrapTolerance(m_icosaTolerance);
    RedrawAllViews();
    return true;
}

void QVxDebugSettingsDlg::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    DDX_Check(exchange, IDC_SETTINGS_FACETS, m_showFacets);
    ExchangeNumber(exchange, IDC_SETTINGS_STAT_INTERVAL, m_statInterval);
    int hasStat = m_postStat != Debug::NoStat;
    DDX_Check(exchange, IDC_SETTINGS_STAT, hasStat);
    DDX_Check(exchange, IDC_SETTINGS_STAT_BY_TIME, m_isStatByTime);
    m_postStat = !hasStat ? Debug::NoStat : m_isStatByTime ? Debug::StatByTime : Debug::StatByFrames;
    ExchangeNumber(exchange, IDC_SETTINGS_FULL_RATE, m_minFullRate);
    ExchangeNumber(exchange, IDC_SETTINGS_PARTS_RATE, m_minShowPartsRate);
    ExchangeNumber(exchange, IDC_SETTINGS_LOD_FACTOR, m_lodFactor);
    ExchangeNumber(exchange, IDC_SETTINGS_ICOSAHEDRA, m_icosaTolerance);
    DDX_Check(exchange, IDC_SETTINGS_BOXES, m_boxShortcut);
}

void QVxDebugSettingsDlg::OnOK()
{
    if (SetPreferences())
        EndDialog(IDOK);
}

void QVxDebugSettingsDlg::OnReload()
{
    SettingsKeys().Read();
    ReadPreferences();
    UpdateData(FALSE);
    RedrawAllViews();
}

void QVxDebugSettingsDlg::OnApply()
{
    if (SetPreferences())
        SettingsKeys().Write();
}

void QVxDebugSettingsDlg::OnWriteCrashLog()
{
    std::ofstream file(JAxGetTempFolder() / "JO_CRASH_LOG.txt", std::ios::app);
    if (!file)
        return;
    file << "\n==== JO Crash Dump ====\n\n";
    JOxCrashUtil& recorder = *JOxCrashUtil::GetOpenGL();
    int first = 0, second = 0;
    bool isFrame = false;
    for (int i = 0; i < recorder.GetCount() && recorder.GetCrash(i, first, second, isFrame); ++i)
        if (isFrame)
            file << "==== frame =====\n";
        else
            file << first << " : " << second << "\n";
    recorder.Reset();
}

void QVxDebugSettingsDlg::OnHighlightSettings()
{
    QVxDebugSettingHighlightDlg(this).DoModal();
}
