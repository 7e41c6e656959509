/*
 * Fills a box with the directions that shadows can come from, and ties three sliders to density,
 * softness and intensity in percent. ShowStyle brings a style's data to the controls and
 * StoreStyle takes them back; a newly chosen direction is applied at once. Both translate
 * positions in the box through GetDirections, so they need the same isImageBased and a box that
 * keeps the order in which its entries were added.
 */
#include "Control/Styles/ShadowSettingPage.h"

#include "Control/Styles/Shadows/Resources.h"
#include "JAx/Message.h"

BEGIN_MESSAGE_MAP(QVxShadowSettingPage, QVxLightingPage)
ON_CBN_SELCHANGE(IDC_SHADOW_DIRECTION, ApplyToStyle)
END_MESSAGE_MAP()

namespace {

struct Direction
{
    ZOxLightingData::eShadowDirection value;
    UINT text;
};

// In the order of the list. Only styles with an environment offer the first.
constexpr Direction kDirections[] = {
    {ZOxLightingData::FromEnvironment, MSG_SHADOWS_FROM_ENVIRONMENT},
    {ZOxLightingData::FromAbove, MSG_SHADOWS_FROM_ABOVE},
    {ZOxLightingData::FromLeft, MSG_SHADOWS_FROM_LEFT},
    {ZOxLightingData::FromRight, MSG_SHADOWS_FROM_RIGHT},
    {ZOxLightingData::FromLight1, MSG_LIGHT_1},
    {ZOxLightingData::FromLight2, MSG_LIGHT_2},
    {ZOxLightingData::FromLight3, MSG_LIGHT_3},
    {ZOxLightingData::FromLight4, MSG_LIGHT_4},
};

std::span<const Direction> GetDirections(bool hasEnvironment)
{
    // Without an environment the first entry is skipped and the positions shift by one: position 0
    // is then FromAbove instead of FromEnvironment.
    return std::span(kDirections).subspan(hasEnvironment ? 0 : 1);
}

QVxLightingValue MakeValue(UINT slider, UINT edit, UINT spin, const wchar_t* name)
{
    QVxLightingValue::Scale scale = QVxLightingValue::kPercent;
    scale.ticks = 5;
    return {slider, scale, QVxLightingValue::Field{edit, spin, L"Shadows", name, 0, 100}};
}

} // namespace

// The base class gets the addresses of members that are constructed after it, so its constructor
// may keep them but not use them.
QVxShadowSettingPage::QVxShadowSettingPage(QVxLightingStyleSheet& sheet)
    : QVxLightingPage(IDD_SHADOWS, sheet, {&m_density, &m_softness, &m_intensity}),
      m_density(MakeValue(IDC_SHADOW_DENSITY_SLIDER, IDC_SHADOW_DENSITY, IDC_SHADOW_DENSITY_SPIN, L"Density")),
      m_softness(MakeValue(IDC_SHADOW_SOFTNESS_SLIDER, IDC_SHADOW_SOFTNESS, IDC_SHADOW_SOFTNESS_SPIN, L"Softness")),
      m_intensity(MakeValue(IDC_SHADOW_INTENSITY_SLIDER, IDC_SHADOW_INTENSITY, IDC_SHADOW_INTENSITY_SPIN, L"Intensity"))
{
}

void QVxShadowSettingPage::DoDataExchange(CDataExchange* exchange)
{
    QVxLightingPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_SHADOW_DIRECTION, m_direction);
}

void QVxShadowSettingPage::ShowStyle(const ZOxLightingData& data)
{
    m_direction.ResetContent();
    for (const Direction& direction : GetDirections(data.isImageBased)) {
        const int index = m_direction.AddString(JAxUtil::LoadJAxMessage(direction.text));
        // A direction that isn't offered, such as FromEnvironment in a style without one, leaves
        // the box without a choice.
        if (direction.value == data.shadowDirection)
            m_direction.SetCurSel(index);
    }
    m_density.Show(QVxTruncate(QVxToPercent(data.shadowDensity)));
    m_softness.Show(QVxTruncate(QVxToPercent(data.shadowSoftness)));
    m_intensity.Show(QVxTruncate(QVxToPercent(data.shadowIntensity)));
}

void QVxShadowSettingPage::StoreStyle(ZOxLightingData& data) const
{
    const int index = m_direction.GetCurSel();
    // With no choice the index is -1, and the style keeps the direction it has.
    if (index >= 0)
        data.shadowDirection = GetDirections(data.isImageBased)[static_cast<size_t>(index)].value;
    data.shadowDensity = QVxToPart(QVxTruncate(m_density.Get()));
    data.shadowSoftness = QVxToPart(QVxTruncate(m_softness.Get()));
    data.shadowIntensity = QVxToPart(QVxTruncate(m_intensity.Get()));
}
