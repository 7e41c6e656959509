#include "VO/NavigationDialogs.h"

#include "MFC/ComboBox.h"
#include "VO/Resources.h"
#include "ZOUI/UIUtil.h"

VOxViewCubePrefDlg::VOxViewCubePrefDlg(const VOxZorloViewCubePreferences& preferences)
    : CDialog(IDD_VIEW_CUBE), m_preferences(preferences)
{
}

BOOL VOxViewCubePrefDlg::OnInitDialog()
{
    const auto fill = [&](int id, std::initializer_list<const wchar_t*> entries) {
        for (const wchar_t* entry : entries)
            static_cast<CComboBox*>(GetDlgItem(id))->AddString(entry);
    };
    fill(IDC_VIEW_CUBE_CORNER, {L"Top right", L"Bottom right", L"Bottom left", L"Top left"});
    fill(IDC_VIEW_CUBE_SIZE, {L"Small", L"Normal", L"Large"});
    const BOOL result = CDialog::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    return result;
}

void VOxViewCubePrefDlg::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    DDX_CBIndex(exchange, IDC_VIEW_CUBE_CORNER, m_preferences.corner);
    DDX_CBIndex(exchange, IDC_VIEW_CUBE_SIZE, m_preferences.size);
}

SteeringWheelPrefDlg::SteeringWheelPrefDlg(VOxZorloSteeringWheelPreferences& preferences, CWnd* parent)
    : CDialog(IDD_STEERING_WHEEL, parent), m_preferences(preferences)
{
}

void SteeringWheelPrefDlg::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    int isShownInAllViews = m_preferences.isShownInAllViews;
    DDX_Check(exchange, IDC_STEERING_WHEEL_IN_ALL_VIEWS, isShownInAllViews);
    m_preferences.isShownInAllViews = isShownInAllViews;
}
