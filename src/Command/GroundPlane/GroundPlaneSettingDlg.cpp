#include "Command/GroundPlane/GroundPlaneSettingDlg.h"

#include "Command/GroundPlane/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "Util/DialogUtil.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Dialogs/ColorDialog.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

IMPLEMENT_DYNAMIC(QVxGroundPlaneSettingDlg, QVxDialog)

BEGIN_MESSAGE_MAP(QVxGroundPlaneSettingDlg, QVxDialog)
ON_BN_CLICKED(IDC_GROUND_PLANE_APPLY, OnApply)
ON_NOTIFY_RANGE(TTN_NEEDTEXT, 0, UINT_MAX, OnToolTipText)
END_MESSAGE_MAP()

namespace {
constexpr double kSmallestGrid = 1e-5; // the grid has to be larger
constexpr int kMostMajorLines = 512;
constexpr int kLabelGap = 5; // pixels
constexpr int kSliders[] = {IDC_GROUND_PLANE_OPACITY, IDC_GROUND_PLANE_REFLECTANCE, IDC_GROUND_PLANE_BLUR_AMOUNT,
                            IDC_GROUND_PLANE_BLUR_FALL_OFF};

CRect GetPlace(const CWnd& dialog, const CWnd& control)
{
    CRect place;
    control.GetWindowRect(&place);
    dialog.ScreenToClient(&place);
    return place;
}
} // namespace

QVxGroundPlaneSettingDlg::QVxGroundPlaneSettingDlg(GroundPlaneSetting& settings, CCmdTarget* notifyTarget, CWnd* parent,
                                                   bool hasApply)
    : QVxDialogWithFields(IDD_GROUND_PLANE, notifyTarget, parent), m_settings(settings), m_hasApply(hasApply)
{
    fields.Check(IDC_GROUND_PLANE_USE_COLOR, settings.usePlaneColor);
    fields.Color(IDC_GROUND_PLANE_COLOR, settings.planeColor);
    fields.Slider(IDC_GROUND_PLANE_OPACITY, settings.planeOpacity, 100);
    fields.EnableWhile([&] { return settings.usePlaneColor; }, {IDC_GROUND_PLANE_COLOR, IDC_GROUND_PLANE_OPACITY});

    fields.Check(IDC_GROUND_PLANE_SHOW_GRID, settings.showGrid);
    fields.Value(IDC_GROUND_PLANE_MINOR_SIZE, settings.minorGridSize, L"GP Settings", L"Minors")
        .SetLowerRange(kSmallestGrid, false);
    fields.Number(IDC_GROUND_PLANE_MAJOR_LINES, settings.majorPerLines, 1, kMostMajorLines,
                  IDC_GROUND_PLANE_MAJOR_SPIN);
    fields.Check(IDC_GROUND_PLANE_REDUCE_GRID, settings.dynamicReduceGrid);
    fields.EnableWhile([&] { return settings.showGrid; }, {IDC_GROUND_PLANE_MINOR_SIZE, IDC_GROUND_PLANE_MAJOR_LINES,
                                                           IDC_GROUND_PLANE_MAJOR_SPIN, IDC_GROUND_PLANE_REDUCE_GRID});

    fields.Choice(settings.resizeType, {{IDC_GROUND_PLANE_USER_SIZE, GroundPlaneSetting::UserSize},
                                        {IDC_GROUND_PLANE_AUTOMATIC_SIZE, GroundPlaneSetting::Automatic}});
    fields.Value(IDC_GROUND_PLANE_HEIGHT_OFFSET, settings.heightOffset, L"GP Settings", L"Height Offset");
    fields.EnableWhile([&] { return settings.resizeType == GroundPlaneSetting::Automatic; },
                       {IDC_GROUND_PLANE_HEIGHT_OFFSET});

    fields.Slider(IDC_GROUND_PLANE_REFLECTANCE, settings.reflectance);
    fields.Slider(IDC_GROUND_PLANE_BLUR_AMOUNT, settings.blurAmount);
    fields.Slider(IDC_GROUND_PLANE_BLUR_FALL_OFF, settings.blurFallOff, 100);
}

// --- Initialisation --------------------------------------------------------------------------------------------------

BOOL QVxGroundPlaneSettingDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    if (!m_hasApply)
        HideApply();
    for (const int id : kSliders) {
        CWnd* slider = GetDlgItem(id);
        slider->SendMessage(TBM_SETTICFREQ, 10);
        GetToolTip().AddTool(slider); // the text is the position
    }
    const struct
    {
        UINT control, tip;
    } tips[] = {{IDC_GROUND_PLANE_REDUCE_GRID, MSG_GROUND_PLANE_REDUCE_GRID_TIP},
                {IDC_GROUND_PLANE_USER_SIZE_INFO, MSG_GROUND_PLANE_USER_SIZE_TIP},
                {IDC_GROUND_PLANE_REFLECTION_INFO, MSG_GROUND_PLANE_REFLECTION_TIP}};
    for (const auto& [control, tip] : tips)
        GetToolTip().AddTool(GetDlgItem(static_cast<int>(control)), JAxUtil::LoadJAxMessage(tip));
    GetToolTip().SetMaxTipWidth(200);

    ZOxUIUtil::InitDialog(this);
    FitSizeModeLabel();
    SetModified(false);
    return TRUE;
}

// OK and Cancel move to where Cancel and Apply were.
void QVxGroundPlaneSettingDlg::HideApply()
{
    CWnd& apply = *GetDlgItem(IDC_GROUND_PLANE_APPLY);
    apply.EnableWindow(FALSE);
    apply.ShowWindow(SW_HIDE);
    const int distance = GetPlace(*this, apply).right - GetPlace(*this, *GetDlgItem(IDCANCEL)).right;
    for (const int id : {IDOK, IDCANCEL}) {
        CRect place = GetPlace(*this, *GetDlgItem(id));
        place.OffsetRect(distance, 0);
        GetDlgItem(id)->MoveWindow(place);
    }
}

// The picture that explains the option stands right behind its text.
void QVxGroundPlaneSettingDlg::FitSizeModeLabel()
{
    CWnd& button = *GetDlgItem(IDC_GROUND_PLANE_USER_SIZE);
    CString text;
    button.GetWindowText(text);
    CRect option = GetPlace(*this, button);
    option.right =
        option.left + ZOxUIUtil::PixelsFromText(&button, text) + kLabelGap + GetSystemMetrics(SM_CXMENUCHECK);
    button.MoveWindow(option);

    CWnd& picture = *GetDlgItem(IDC_GROUND_PLANE_USER_SIZE_INFO);
    const CRect place = GetPlace(*this, picture);
    picture.MoveWindow(
        CRect(CPoint(option.right + kLabelGap, option.CenterPoint().y - place.Height() / 2), place.Size()));
}

// --- Buttons ---------------------------------------------------------------------------------------------------------

std::span<const QVxDialogContextualCommandPair> QVxGroundPlaneSettingDlg::GetContextualCommands() const
{
    static constexpr QVxDialogContextualCommandPair kCommands[] = {
        {IDOK, ZOX_CONTEXTUAL_OK, true, IDOK},
        {IDCANCEL, ZOX_CONTEXTUAL_CANCEL, true, IDCANCEL},
        {IDC_GROUND_PLANE_APPLY, ZOX_CONTEXTUAL_APPLY, true, IDC_GROUND_PLANE_APPLY}};
    return kCommands;
}

void QVxGroundPlaneSettingDlg::SetModified(bool isModified)
{
    GetDlgItem(IDOK)->EnableWindow(isModified);
    if (m_hasApply) {
        GetDlgItem(IDC_GROUND_PLANE_APPLY)->EnableWindow(isModified);
        SetDlgItemText(IDCANCEL,
                       JAxUtil::LoadJAxMessage(isModified ? MSG_GROUND_PLANE_CANCEL : MSG_GROUND_PLANE_CLOSE));
    }
    NotifyChanged();
}

void QVxGroundPlaneSettingDlg::NotifyChanged()
{
    if (GetNotifyTarget())
        PostCommand(GetNotifyTarget(), DIALOG_CHANGED);
}

void QVxGroundPlaneSettingDlg::OnApply()
{
    if (!UpdateData(TRUE))
        return;
    m_applied = m_settings;
    fields.SetUnchanged();
    if (GetNotifyTarget())
        PostCommand(GetNotifyTarget(), DIALOG_APPLY);
    SetModified(false);
}

// --- Changes ---------------------------------------------------------------------------------------------------------

void QVxGroundPlaneSettingDlg::OnFieldChanged(UINT id)
{
    if (id == IDC_GROUND_PLANE_USER_SIZE || id == IDC_GROUND_PLANE_AUTOMATIC_SIZE) {
        // What can be picked in the view depends on it.
        QVxDialogFocusChangeData change(IDC_GROUND_PLANE_USER_SIZE, 1);
        NotifyTarget(DIALOG_FOCUS_CHANGED, &change);
    }
    SetModified(true);
}

void QVxGroundPlaneSettingDlg::Refresh()
{
    fields.Refresh();
}

void QVxGroundPlaneSettingDlg::OnToolTipText(UINT, NMHDR* header, LRESULT* result)
{
    auto& tip = *reinterpret_cast<NMTTDISPINFO*>(header);
    const HWND tool = reinterpret_cast<HWND>(header->idFrom);
    if (std::ranges::count(kSliders, ::GetDlgCtrlID(tool)))
        FormatText(L"%d%%", {int(::SendMessage(tool, TBM_GETPOS, 0, 0))}).copy(tip.szText, std::size(tip.szText) - 1);
    *result = 0;
}
