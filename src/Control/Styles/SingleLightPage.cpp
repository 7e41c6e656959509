/*
 * Edits one light of a style as two angles, an intensity, a colour and what it turns with.
 * ShowStyle copies the light into m_light and converts its direction into angles; StoreStyle
 * writes that copy back and puts the values of the sliders over it. Colour and space have no
 * slider, so their handlers change m_light first and then call ApplyToStyle.
 */
#include "Control/Styles/SingleLightPage.h"

#include "Control/Styles/Lights/Resources.h"
#include "Control/Styles/StandardLightingPage.h"
#include "JAx/Message.h"
#include "ZOUI/Dialogs/ColorDialog.h"

#include <cmath>
#include <numbers>

BEGIN_MESSAGE_MAP(QVxSingleLightPage, QVxLightingPage)
ON_BN_CLICKED(IDC_LIGHT_COLOR, OnColor)
ON_BN_CLICKED(IDC_LIGHT_FIXED_TO_CAMERA, OnFixedToCamera)
ON_BN_CLICKED(IDC_LIGHT_FIXED_TO_MODEL, OnFixedToModel)
END_MESSAGE_MAP()

namespace {
constexpr double kDegree = std::numbers::pi / 180;

// Where a light is, seen from the model: degrees to the right of the viewer, and above him.
struct Angles
{
    double azimuth = 0, elevation = 0;
};

// The direction runs from the light to the model, so it is reversed first; x points right, y up
// and z to the viewer. A direction of (-1, 0, 0) gives an azimuth of 90 and an elevation of 0.
Angles AnglesOf(const PkGeVector3d& direction)
{
    const PkGeVector3d towards = -direction.normal();
    const double level = std::hypot(towards.x, towards.z);
    // Close to the vertical, atan2 would turn tiny remainders of x and z into an arbitrary
    // azimuth.
    const bool isAbove = level < 1e-6; // or below; it has no side then
    return {isAbove ? 0 : std::atan2(towards.x, towards.z) / kDegree, std::atan2(towards.y, level) / kDegree};
}

// The inverse of AnglesOf, with a result of length 1: azimuth 0 and elevation 90 give (0, -1, 0)
// but for rounding.
PkGeVector3d DirectionOf(const Angles& angles)
{
    const double level = std::cos(angles.elevation * kDegree);
    return {-level * std::sin(angles.azimuth * kDegree), -std::sin(angles.elevation * kDegree),
            -level * std::cos(angles.azimuth * kDegree)};
}

// The slider stands upright: it counts from the top.
constexpr QVxLightingValue::Scale kElevation{
    0,      180, 15, [](int position) { return 90.0 - position; }, [](double value) { return 90 - QVxTruncate(value); },
    L"%.0f"};

QVxLightingValue::Scale GetAzimuthScale()
{
    QVxLightingValue::Scale scale = QVxLightingValue::kDegrees;
    scale.ticks = 15;
    scale.tip = L"%.0f";
    return scale;
}

COLORREF ToColorRef(const JOxColor& color)
{
    return RGB(QVxTruncate(color.red * 255), QVxTruncate(color.green * 255), QVxTruncate(color.blue * 255));
}
} // namespace

QVxSingleLightPage::QVxSingleLightPage(QVxLightingStyleSheet& sheet, QVxStandardLightingPage& owner, size_t index)
    : QVxLightingPage(IDD_LIGHT, sheet, {&m_azimuth, &m_elevation, &m_intensity}), m_owner(owner), m_index(index),
      m_azimuth(IDC_LIGHT_AZIMUTH, GetAzimuthScale()), m_elevation(IDC_LIGHT_ELEVATION, kElevation),
      m_intensity(IDC_LIGHT_INTENSITY, QVxLightingValue::kPercent)
{
}

void QVxSingleLightPage::DoDataExchange(CDataExchange* exchange)
{
    QVxLightingPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_LIGHT_PICTURE, m_picture);
    DDX_Control(exchange, IDC_LIGHT_FIXED_TO_CAMERA, m_cameraButton);
    DDX_Control(exchange, IDC_LIGHT_FIXED_TO_MODEL, m_modelButton);
}

void QVxSingleLightPage::InitializeControls()
{
    constexpr int kTipWidth = 200;
    m_colorButton.Attach(IDC_LIGHT_COLOR, this);
    m_picture.SetBitmap(IDB_LIGHT_ANGLES);
    m_cameraButton.SetBitmap(IDB_LIGHT_FIXED_TO_CAMERA, QojBitmapStatic::kTransparentColorGray);
    m_modelButton.SetBitmap(IDB_LIGHT_FIXED_TO_MODEL, QojBitmapStatic::kTransparentColorGray);
    GetToolTipCtrl().SetMaxTipWidth(kTipWidth);
    GetToolTipCtrl().AddTool(&m_cameraButton, JAxUtil::LoadJAxMessage(MSG_LIGHT_FIXED_TO_CAMERA));
    GetToolTipCtrl().AddTool(&m_modelButton, JAxUtil::LoadJAxMessage(MSG_LIGHT_FIXED_TO_MODEL));
}

void QVxSingleLightPage::ShowStyle(const ZOxLightingData& data)
{
    // A style with fewer lights than there are tabs shows a default light here.
    m_light = m_index < data.lights.size() ? data.lights[m_index] : JOxLight();
    const Angles angles = AnglesOf(m_light.GetDirection());
    m_azimuth.Show(angles.azimuth);
    m_elevation.Show(angles.elevation);
    m_intensity.Show(QVxToPercent(m_light.GetIntensity()));
    m_colorButton.SetColor(ToColorRef(m_light.GetDiffuse()));
    ShowSpace();
}

void QVxSingleLightPage::StoreStyle(ZOxLightingData& data) const
{
    // The owner makes data.lights long enough for m_index; without this call the next line could
    // write past its end.
    m_owner.StoreStyle(data);
    // The reference is to the light in the data, so the sliders' values go there and m_light stays
    // as it is.
    JOxLight& light = data.lights[m_index] = m_light;
    light.SetIntensity(QVxToPart(m_intensity.Get()));
    light.SetDirection(DirectionOf({m_azimuth.Get(), m_elevation.Get()}));
}

// False is dropped, so that resetting this page doesn't hide changes that the owner still has.
void QVxSingleLightPage::SetIsDirty(bool isDirty)
{
    if (isDirty)
        m_owner.SetIsDirty(true);
}

// --- Changes ---------------------------------------------------------------------------------------------------------

void QVxSingleLightPage::OnColor()
{
    ZOxColorDialog dialog(m_colorButton.GetColor(), this);
    if (dialog.DoModal() != IDOK)
        return;
    const COLORREF color = dialog.GetColor();
    // A COLORREF holds red in its lowest byte, then green and blue: 0x00FF8000 gives red 0, green
    // 128/255 and blue 1.
    const auto channel = [color](int shift) { return float(color >> shift & 0xFF) / 255; };
    m_light.SetColor({channel(0), channel(8), channel(16), 1});
    m_colorButton.SetColor(color);
    ApplyToStyle();
}

// ShowSpace sets both buttons again: a click that releases the pressed one chooses the other
// space, so the other button has to go down.
void QVxSingleLightPage::FixTo(JOxLight::ESpace space)
{
    m_light.SetSpace(space);
    ShowSpace();
    ApplyToStyle();
}

void QVxSingleLightPage::ShowSpace()
{
    const bool staysWithModel = m_light.GetSpace() == JOxLight::StaysWithModel;
    m_cameraButton.SetCheck(!staysWithModel);
    m_modelButton.SetCheck(staysWithModel);
}
