/*
 * Shows and stores the part of a lighting style that concerns its environment, and lets the user
 * make an environment of his own. ShowStyle and StoreStyle carry the values between the style's
 * data and the controls; the picture can't give back the id of what it shows, so that is kept in
 * m_environment. An environment made here belongs to the page until ForgetCustomEnvironment is
 * called.
 */
#include "Control/Styles/IBLPage.h"

#include "Control/Styles/CustomizeIBLDlg.h"
#include "Control/Styles/Environment/Resources.h"
#include "ZOSrv/IBLMgr.h"

#include <cmath>

BEGIN_MESSAGE_MAP(QVxIBLPage, QVxLightingPage)
ON_BN_CLICKED(IDC_ENVIRONMENT_SHOW_IMAGE, ApplyToStyle)
ON_BN_CLICKED(IDC_ENVIRONMENT_CUSTOMIZE, OnCustomize)
END_MESSAGE_MAP()

namespace {

double AdjustmentAt(int position)
{
    return position / 100.0;
}

int PositionOfAdjustment(double adjustment)
{
    return QVxTruncate(adjustment * 100);
}

// The scale's slider goes from a tenth to ten times, and doubling is the same distance everywhere.
constexpr int kScaleRange = 30;

double ScaleAt(int position)
{
    // Position 9 gives 10^0.3 * 100 = 199.5, which is rounded to 200, so nine steps double the
    // scale; -30, 0 and 30 give 10, 100 and 1000.
    return std::floor(std::pow(10, double(position) / kScaleRange) * 100 + 0.5); // per cent
}

int PositionOfScale(double percent)
{
    // The field takes values down to 1, below the slider's reach; those leave it at its end. This
    // also keeps zero and less away from log10.
    if (percent <= 10)
        return -kScaleRange;
    return percent >= 1000 ? kScaleRange : QVxTruncate(kScaleRange * std::log10(percent / 100));
}

constexpr QVxLightingValue::Scale kAdjustment{-300, 300, 50, AdjustmentAt, PositionOfAdjustment, L"%.2f"};
constexpr QVxLightingValue::Scale kScale{-kScaleRange, kScaleRange, 3, ScaleAt, PositionOfScale, L"%.3f%%"};
constexpr wchar_t kRecentValues[] = L"Lighting Settings";

} // namespace

// The base gets pointers to values that are constructed after it, so its constructor may keep them
// but not use them.
QVxIBLPage::QVxIBLPage(QVxLightingStyleSheet& sheet)
    : QVxLightingPage(IDD_ENVIRONMENT, sheet, {&m_adjustment, &m_rotation, &m_scale}),
      m_adjustment(IDC_ENVIRONMENT_ADJUSTMENT_SLIDER, kAdjustment),
      m_rotation(IDC_ENVIRONMENT_ROTATION_SLIDER, QVxLightingValue::kDegrees,
                 QVxLightingValue::Field{.edit = IDC_ENVIRONMENT_ROTATION,
                                         .spin = IDC_ENVIRONMENT_ROTATION_SPIN,
                                         .group = kRecentValues,
                                         .name = L"Rotation",
                                         .lowest = -180,
                                         .highest = 180}),
      m_scale(IDC_ENVIRONMENT_SCALE_SLIDER, kScale,
              QVxLightingValue::Field{.edit = IDC_ENVIRONMENT_SCALE,
                                      .spin = IDC_ENVIRONMENT_SCALE_SPIN,
                                      .group = kRecentValues,
                                      .name = L"Scale",
                                      .lowest = 1,
                                      .highest = 1000,
                                      .step = 10,
                                      .lowestStep = 10})
{
}

QVxIBLPage::~QVxIBLPage()
{
    // To keep a new environment, ForgetCustomEnvironment(false) has to be called before the page
    // goes, or it is removed here.
    ForgetCustomEnvironment(true);
}

void QVxIBLPage::ForgetCustomEnvironment(bool deletesFolder)
{
    if (deletesFolder && !m_customEnvironment.empty())
        ZOxIBLMgr::Get()->RemoveIBLs({m_customEnvironment});
    m_customEnvironment.clear();
}

void QVxIBLPage::DoDataExchange(CDataExchange* exchange)
{
    QVxLightingPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_ENVIRONMENT_PICTURE, m_picture);
    DDX_Control(exchange, IDC_ENVIRONMENT_ROTATION_PICTURE, m_rotationPicture);
    DDX_Control(exchange, IDC_ENVIRONMENT_SHOW_IMAGE, m_showsImage);
}

void QVxIBLPage::InitializeControls()
{
    m_rotationPicture.SetBitmap(IDB_ENVIRONMENT_ROTATION);
}

void QVxIBLPage::ShowStyle(const ZOxLightingData& data)
{
    ShowEnvironment(data.imageSource);
    m_showsImage.SetCheck(data.showsImage);
    m_adjustment.Show(data.imageAdjustment);
    m_rotation.Show(data.imageRotation);
    m_scale.Show(QVxToPercent(data.imageScale));
}

void QVxIBLPage::StoreStyle(ZOxLightingData& data) const
{
    data.imageSource = m_environment;
    data.showsImage = m_showsImage.GetCheck() == BST_CHECKED;
    data.imageAdjustment = static_cast<float>(m_adjustment.Get());
    data.imageRotation = static_cast<float>(m_rotation.Get());
    data.imageScale = QVxToPart(m_scale.Get());
}

void QVxIBLPage::ShowEnvironment(const std::wstring& id)
{
    m_environment = id;
    m_picture.ShowImage(VOxBridgeUtility::GetIblEnvironmentThumbnail(id));
    const ZOxIBLSource* const source = ZOxIBLMgr::Get()->GetIBLSource(id);
    // An id that gives no source disables the box. Its tick stays, and StoreStyle stores it even
    // then.
    m_showsImage.EnableWindow(source && source->UsesSkyBox());
}

void QVxIBLPage::OnCustomize()
{
    QVxCustomizeIBLDlg dialog(this);
    if (dialog.DoModal() != IDOK)
        return;
    ShowEnvironment(dialog.GetEnvironment());
    m_adjustment.Show(0);
    m_rotation.Show(0);
    m_scale.Show(100);
    ApplyToStyle();
    // Comes after ApplyToStyle, so that the style has been given the new environment before the
    // previous one is removed.
    ForgetCustomEnvironment(true);
    // An environment that the dialog found but didn't make isn't noted, so this page won't remove
    // it.
    if (dialog.HasCreatedSource())
        m_customEnvironment = dialog.GetEnvironment();
}
