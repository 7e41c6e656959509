#include "Command/GroundPlane/GroundPlaneSettingDlg.h"

#include "Command/GroundPlane/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "Util/DialogUtil.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/ColorDialog.h"
#include "ZOUI/MainFrame.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

#include <cmath>

IMPLEMENT_DYNAMIC(QVxGroundPlaneSettingDlg, QVxDialog)

BEGIN_MESSAGE_MAP(QVxGroundPlaneSettingDlg, QVxDialog)
ON_WM_HSCROLL()
ON_BN_CLICKED(IDC_GROUND_PLANE_APPLY, OnApply)
ON_BN_CLICKED(IDC_GROUND_PLANE_USE_COLOR, OnUsePlaneColorClick)
ON_BN_CLICKED(IDC_GROUND_PLANE_COLOR, OnPickColor)
ON_BN_CLICKED(IDC_GROUND_PLANE_SHOW_GRID, OnShowGridClick)
ON_EN_CHANGE(IDC_GROUND_PLANE_MINOR_SIZE, OnMinorSizeChange)
ON_EN_CHANGE(IDC_GROUND_PLANE_MAJOR_LINES, OnMajorLinesChange)
ON_BN_CLICKED(IDC_GROUND_PLANE_REDUCE_GRID, OnReduceGridClick)
ON_BN_CLICKED(IDC_GROUND_PLANE_USER_SIZE, OnSizeModeClick)
ON_BN_CLICKED(IDC_GROUND_PLANE_AUTOMATIC_SIZE, OnSizeModeClick)
ON_EN_CHANGE(IDC_GROUND_PLANE_HEIGHT_OFFSET, OnHeightOffsetChange)
ON_NOTIFY_RANGE(TTN_NEEDTEXT, 0, UINT_MAX, OnToolTipText)
END_MESSAGE_MAP()

namespace {
constexpr double kSmallestGrid = 1e-5; // the grid has to be larger
constexpr int kMostMajorLines = 512;
constexpr int kLabelGap = 5; // pixels

KYxUnitComplex GetLengthUnit()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const TQuRef<KYxUnitManager> units = document ? KYxUnitManager::Of(document->GetTQuDb()) : nullptr;
    return units ? units->System().Length() : KYxUnitComplex();
}

int ToByte(float component)
{
    return static_cast<int>(std::lround(std::clamp(component, 0.f, 1.f) * 255));
}

int ToPercent(double part)
{
    return static_cast<int>(std::lround(part * 100));
}

JOxColor ToColor(COLORREF color)
{
    const auto component = [color](int shift) { return static_cast<float>(color >> shift & 0xFF) / 255; };
    return {component(0), component(8), component(16), 1};
}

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
    : QVxDialog(IDD_GROUND_PLANE, notifyTarget, parent), m_settings(settings), m_hasApply(hasApply),
      m_minorSize(GetLengthUnit()), m_heightOffset(GetLengthUnit())
{
}

BOOL QVxGroundPlaneSettingDlg::CreateModeless()
{
    return Create(IDD_GROUND_PLANE, ZOxUtil::GetMainFrameWindow());
}

// --- Initialisation --------------------------------------------------------------------------------------------------

void QVxGroundPlaneSettingDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_GROUND_PLANE_USE_COLOR, m_useColor);
    DDX_Control(exchange, IDC_GROUND_PLANE_OPACITY, m_opacity);
    DDX_Control(exchange, IDC_GROUND_PLANE_SHOW_GRID, m_showGrid);
    DDX_RealEditCtrl(exchange, IDC_GROUND_PLANE_MINOR_SIZE, m_minorSize, L"GP Settings", L"Minors");
    DDX_Control(exchange, IDC_GROUND_PLANE_MAJOR_SPIN, m_majorSpin);
    DDX_Control(exchange, IDC_GROUND_PLANE_REDUCE_GRID, m_reduceGrid);
    DDX_Control(exchange, IDC_GROUND_PLANE_USER_SIZE, m_userSize);
    DDX_Control(exchange, IDC_GROUND_PLANE_AUTOMATIC_SIZE, m_automaticSize);
    DDX_RealEditCtrl(exchange, IDC_GROUND_PLANE_HEIGHT_OFFSET, m_heightOffset, L"GP Settings", L"Height Offset");
    DDX_Control(exchange, IDC_GROUND_PLANE_REFLECTANCE, m_reflectance);
    DDX_Control(exchange, IDC_GROUND_PLANE_BLUR_AMOUNT, m_blurAmount);
    DDX_Control(exchange, IDC_GROUND_PLANE_BLUR_FALL_OFF, m_blurFallOff);

    if (exchange->m_bSaveAndValidate && m_settings.showGrid) {
        int majorLines = 0; // the record has the nearest number that is allowed
        DDX_Text(exchange, IDC_GROUND_PLANE_MAJOR_LINES, majorLines);
        DDV_MinMaxInt(exchange, majorLines, 1, kMostMajorLines);
    }
}

BOOL QVxGroundPlaneSettingDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    if (!m_hasApply)
        HideApply();
    m_color.Attach(IDC_GROUND_PLANE_COLOR, this);
    for (CSliderCtrl* slider : {&m_opacity, &m_reflectance, &m_blurAmount, &m_blurFallOff}) {
        slider->SetRange(0, 100);
        slider->SetTicFreq(10);
        GetToolTip().AddTool(slider); // the text is the position
    }
    m_minorSize.SetLowerRange(kSmallestGrid, false);
    m_majorSpin.SetBuddy(GetDlgItem(IDC_GROUND_PLANE_MAJOR_LINES));
    m_majorSpin.SetRange(1, kMostMajorLines);
    const struct
    {
        UINT control, tip;
    } tips[] = {{IDC_GROUND_PLANE_REDUCE_GRID, MSG_GROUND_PLANE_REDUCE_GRID_TIP},
                {IDC_GROUND_PLANE_USER_SIZE_INFO, MSG_GROUND_PLANE_USER_SIZE_TIP},
                {IDC_GROUND_PLANE_REFLECTION_INFO, MSG_GROUND_PLANE_REFLECTION_TIP}};
    for (const auto& [control, tip] : tips)
        GetToolTip().AddTool(GetDlgItem(static_cast<int>(control)), JAxUtil::LoadJAxMessage(tip));
    GetToolTip().SetMaxTipWidth(200);

    ShowSettings();
    EnableControls();
    ZOxUIUtil::InitDialog(this);
    FitSizeModeLabel();
    SetModified(false);
    m_isInitialized = true;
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
    CString text;
    m_userSize.GetWindowText(text);
    CRect option = GetPlace(*this, m_userSize);
    option.right =
        option.left + ZOxUIUtil::PixelsFromText(&m_userSize, text) + kLabelGap + GetSystemMetrics(SM_CXMENUCHECK);
    m_userSize.MoveWindow(option);

    CWnd& picture = *GetDlgItem(IDC_GROUND_PLANE_USER_SIZE_INFO);
    const CRect place = GetPlace(*this, picture);
    picture.MoveWindow(
        CRect(CPoint(option.right + kLabelGap, option.CenterPoint().y - place.Height() / 2), place.Size()));
}

void QVxGroundPlaneSettingDlg::ShowSettings()
{
    const JOxColor& color = m_settings.planeColor;
    m_useColor.SetCheck(m_settings.usePlaneColor);
    m_color.SetColor(RGB(ToByte(color.red), ToByte(color.green), ToByte(color.blue)));
    m_opacity.SetPos(ToPercent(m_settings.planeOpacity));
    m_showGrid.SetCheck(m_settings.showGrid);
    m_minorSize.SetValue(m_settings.minorGridSize);
    m_majorSpin.SetPos(m_settings.majorPerLines);
    m_reduceGrid.SetCheck(m_settings.dynamicReduceGrid);
    m_userSize.SetCheck(m_settings.resizeType == GroundPlaneSetting::UserSize);
    m_automaticSize.SetCheck(m_settings.resizeType == GroundPlaneSetting::Automatic);
    m_heightOffset.SetValue(m_settings.heightOffset);
    m_reflectance.SetPos(m_settings.reflectance);
    m_blurAmount.SetPos(m_settings.blurAmount);
    m_blurFallOff.SetPos(ToPercent(m_settings.blurFallOff));
}

void QVxGroundPlaneSettingDlg::EnableControls()
{
    m_color.EnableWindow(m_settings.usePlaneColor);
    m_opacity.EnableWindow(m_settings.usePlaneColor);
    m_minorSize.EnableWindow(m_settings.showGrid);
    GetDlgItem(IDC_GROUND_PLANE_MAJOR_LINES)->EnableWindow(m_settings.showGrid);
    m_majorSpin.EnableWindow(m_settings.showGrid);
    m_reduceGrid.EnableWindow(m_settings.showGrid);
    m_heightOffset.EnableWindow(m_settings.resizeType == GroundPlaneSetting::Automatic);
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
        PostCommand(GetNotifyTarget(), ID_GROUND_PLANE_CHANGED);
}

void QVxGroundPlaneSettingDlg::OnApply()
{
    if (!UpdateData(TRUE))
        return;
    m_applied = m_settings;
    if (GetNotifyTarget())
        PostCommand(GetNotifyTarget(), ID_GROUND_PLANE_APPLY);
    SetModified(false);
}

// --- Changes ---------------------------------------------------------------------------------------------------------

void QVxGroundPlaneSettingDlg::OnUsePlaneColorClick()
{
    m_settings.usePlaneColor = m_useColor.GetCheck() == BST_CHECKED;
    EnableControls();
    SetModified(true);
}

void QVxGroundPlaneSettingDlg::OnPickColor()
{
    ZOxColorDialog dialog(m_color.GetColor(), this);
    if (dialog.DoModal() != IDOK)
        return;
    m_color.SetColor(dialog.GetColor());
    m_settings.planeColor = ToColor(dialog.GetColor());
    SetModified(true);
}

void QVxGroundPlaneSettingDlg::OnShowGridClick()
{
    m_settings.showGrid = m_showGrid.GetCheck() == BST_CHECKED;
    EnableControls();
    SetModified(true);
}

void QVxGroundPlaneSettingDlg::OnReduceGridClick()
{
    m_settings.dynamicReduceGrid = m_reduceGrid.GetCheck() == BST_CHECKED;
    SetModified(true);
}

void QVxGroundPlaneSettingDlg::OnSizeModeClick()
{
    m_settings.resizeType =
        m_userSize.GetCheck() == BST_CHECKED ? GroundPlaneSetting::UserSize : GroundPlaneSetting::Automatic;
    EnableControls();
    // What can be picked in the view depends on it.
    QVxDialogFocusChangeData change(IDC_GROUND_PLANE_USER_SIZE, 1);
    NotifyTarget(ID_GROUND_PLANE_SIZE_MODE, &change);
    SetModified(true);
}

// While the user types, the text may be no value yet. OK and Apply complain about it.
static void ReadValue(QVxRealEditCtrl& edit, double& setting)
{
    double value = 0;
    if (edit.IsContentParseable() && edit.IsRangeValid() && edit.GetValueAsReal(value))
        setting = value;
}

void QVxGroundPlaneSettingDlg::OnMinorSizeChange()
{
    if (!m_isInitialized)
        return;
    ReadValue(m_minorSize, m_settings.minorGridSize);
    SetModified(true);
}

void QVxGroundPlaneSettingDlg::OnHeightOffsetChange()
{
    if (!m_isInitialized)
        return;
    ReadValue(m_heightOffset, m_settings.heightOffset);
    SetModified(true);
}

void QVxGroundPlaneSettingDlg::OnMajorLinesChange()
{
    if (!m_isInitialized)
        return;
    BOOL isNumber = FALSE;
    const auto lines = static_cast<int>(GetDlgItemInt(IDC_GROUND_PLANE_MAJOR_LINES, &isNumber));
    if (isNumber)
        m_settings.majorPerLines = std::clamp(lines, 1, kMostMajorLines);
    SetModified(true);
}

void QVxGroundPlaneSettingDlg::OnHScroll(UINT code, UINT position, CWnd* bar)
{
    const auto* slider = static_cast<CSliderCtrl*>(bar);
    if (slider == &m_opacity)
        m_settings.planeOpacity = slider->GetPos() / 100.f;
    else if (slider == &m_reflectance)
        m_settings.reflectance = slider->GetPos();
    else if (slider == &m_blurAmount)
        m_settings.blurAmount = slider->GetPos();
    else if (slider == &m_blurFallOff)
        m_settings.blurFallOff = slider->GetPos() / 100.;
    else
        return QVxDialog::OnHScroll(code, position, bar);
    SetModified(true);
    QVxDialog::OnHScroll(code, position, bar);
}

void QVxGroundPlaneSettingDlg::OnToolTipText(UINT, NMHDR* header, LRESULT* result)
{
    auto& tip = *reinterpret_cast<NMTTDISPINFO*>(header);
    const CWnd* tool = CWnd::FromHandlePermanent(reinterpret_cast<HWND>(header->idFrom));
    if (const auto* slider = dynamic_cast<const CSliderCtrl*>(tool))
        FormatText(L"%d%%", {slider->GetPos()}).copy(tip.szText, std::size(tip.szText) - 1);
    *result = 0;
}
