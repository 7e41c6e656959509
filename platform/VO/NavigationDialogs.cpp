/*
 * Two dialogs pass navigation preferences to their controls and back through MFC data exchange.
 * The view cube's works on a copy that the caller fetches with GetPreferences, the steering
 * wheel's writes straight into the caller's object.
 */
#include "VO/NavigationDialogs.h"

#include "JAx/Message.h"
#include "MFC/ComboBox.h"
#include "VO/Resources.h"
#include "ZOUI/UIUtil.h"

VOxViewCubePrefDlg::VOxViewCubePrefDlg(const VOxZorloViewCubePreferences& preferences)
    : CDialog(IDD_VIEW_CUBE), m_preferences(preferences)
{
}

BOOL VOxViewCubePrefDlg::OnInitDialog()
{
    const auto fill = [&](int id, std::initializer_list<uint32_t> entries) {
        for (const uint32_t entry : entries)
            static_cast<CComboBox*>(GetDlgItem(id))->AddString(JAxUtil::LoadJAxMessage(entry));
    };
    // The lists must be full before CDialog::OnInitDialog, whose data exchange selects entries by
    // index. Their order gives the stored numbers their meaning: corner 2 selects the bottom left.
    fill(IDC_VIEW_CUBE_CORNER, {MSG_VO_TOP_RIGHT, MSG_VO_BOTTOM_RIGHT, MSG_VO_BOTTOM_LEFT, MSG_VO_TOP_LEFT});
    fill(IDC_VIEW_CUBE_SIZE, {MSG_VO_SMALL, MSG_VO_NORMAL, MSG_VO_LARGE});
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
    // DDX_Check needs an int; when the dialog is only being filled, the same value comes back.
    int isShownInAllViews = m_preferences.isShownInAllViews;
    DDX_Check(exchange, IDC_STEERING_WHEEL_IN_ALL_VIEWS, isShownInAllViews);
    m_preferences.isShownInAllViews = isShownInAllViews;
}
