/*
 * Shows the brightness and ambience of a style, and a tab with a page for each of four lights. The
 * light pages are children of the tab control, all in the same place, and only that of the chosen
 * tab is visible. ShowStyle passes the style on to every light page, while StoreStyle writes just
 * what this page itself shows; a light page calls it and then adds its own light.
 */
#include "Control/Styles/StandardLightingPage.h"

#include "Control/Styles/Lights/Resources.h"
#include "Control/Styles/Shadows/Resources.h"
#include "Control/Styles/SingleLightPage.h"
#include "JAx/Message.h"
#include "Pravik/UIMagnifier.h"

BEGIN_MESSAGE_MAP(QVxStandardLightingPage, QVxLightingPage)
ON_NOTIFY(TCN_SELCHANGE, IDC_LIGHTS_TABS, OnTabChosen)
END_MESSAGE_MAP()

static QVxLightingValue::Field MakeField(UINT edit, UINT spin, const wchar_t* name)
{
    return {edit, spin, L"Lighting Settings", name, 0, 100};
}

QVxStandardLightingPage::QVxStandardLightingPage(QVxLightingStyleSheet& sheet)
    : QVxLightingPage(IDD_LIGHTS, sheet, {&m_brightness, &m_ambience}),
      m_brightness(IDC_LIGHTS_BRIGHTNESS_SLIDER, QVxLightingValue::kPercent,
                   MakeField(IDC_LIGHTS_BRIGHTNESS, IDC_LIGHTS_BRIGHTNESS_SPIN, L"Brightness")),
      m_ambience(IDC_LIGHTS_AMBIENCE_SLIDER, QVxLightingValue::kPercent,
                 MakeField(IDC_LIGHTS_AMBIENCE, IDC_LIGHTS_AMBIENCE_SPIN, L"Ambience")),
      m_tabs([this] { ApplyToStyle(); })
{
    for (size_t i = 0; i < kLights; ++i)
        m_lightPages[i] = std::make_unique<QVxSingleLightPage>(sheet, *this, i);
}

// Defined here because the header only declares QVxSingleLightPage, and unique_ptr needs the
// complete type to delete it.
QVxStandardLightingPage::~QVxStandardLightingPage() = default;

void QVxStandardLightingPage::DoDataExchange(CDataExchange* exchange)
{
    QVxLightingPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_LIGHTS_TABS, m_tabs);
}

void QVxStandardLightingPage::InitializeControls()
{
    constexpr int kTabHeight = 30, kEdge = 2;
    m_tabs.SetStateImages({16, 16}, IDB_LIGHT_ON, IDB_LIGHT_OFF);
    CRect rect;
    m_tabs.GetClientRect(rect);
    const int height = QOxQojUIMagnifier::Get()->Scale(kTabHeight, QOxQojUIMagnifier::Vertical);
    m_tabs.SetItemSize({rect.Width() / int(kLights) - 1, height});
    rect.DeflateRect(kEdge, kEdge + height, kEdge, kEdge);
    for (size_t i = 0; i < kLights; ++i) {
        // The texts are found by counting up from MSG_LIGHT_1, so the four message IDs must be
        // consecutive.
        m_tabs.AddLightTab(JAxUtil::LoadJAxMessage(MSG_LIGHT_1 + UINT(i)), false);
        m_lightPages[i]->Create(IDD_LIGHT, &m_tabs);
        m_lightPages[i]->MoveWindow(rect);
    }
    ShowChosenLight();
}

void QVxStandardLightingPage::ShowStyle(const ZOxLightingData& data)
{
    m_brightness.Show(QVxToPercent(data.brightness));
    m_ambience.Show(QVxToPercent(data.contrast));
    for (size_t i = 0; i < kLights; ++i) {
        // A light that the style doesn't have is shown as off, whatever its switch bit says.
        m_tabs.SetLightOn(int(i), i < data.lights.size() && data.lightSwitches >> i & 1);
        m_lightPages[i]->ShowStyle(data);
    }
}

void QVxStandardLightingPage::StoreStyle(ZOxLightingData& data) const
{
    data.brightness = QVxToPart(m_brightness.Get());
    data.contrast = QVxToPart(m_ambience.Get());
    // Adds default lights to a style that has fewer, and cuts off those beyond the fourth.
    data.lights.resize(kLights);
    data.lightSwitches = 0;
    // Bit i stands for light i: with the first and third on, the result is binary 0101, which is
    // 5.
    for (size_t i = 0; i < kLights; ++i)
        data.lightSwitches |= uint32_t(m_tabs.IsLightOn(int(i))) << i;
}

void QVxStandardLightingPage::OnTabChosen(NMHDR*, LRESULT* result)
{
    *result = 0;
    ShowChosenLight();
}

void QVxStandardLightingPage::ShowChosenLight()
{
    for (size_t i = 0; i < kLights; ++i)
        m_lightPages[i]->ShowWindow(int(i) == m_tabs.GetCurSel() ? SW_SHOW : SW_HIDE);
}
