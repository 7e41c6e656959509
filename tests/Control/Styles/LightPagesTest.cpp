// The lamps of a lighting style, as the user edits them.
#include "Control/Styles/LightingStyleSheet.h"
#include "Control/Styles/Lights/Resources.h"
#include "Hands.h"
#include "KU/LightingStyle.h"
#include "LoadedLibrary.h"
#include "MFC/SliderCtrl.h"
#include "Stage.h"
#include "Workbench.h"

namespace {

// Shows a lighting style in its sheet on a stage window. The tests move sliders and click tabs or
// buttons on the page in front, then read the style's data; Show goes the other way and fills the
// controls from the style.
class LightPages : public Workbench
{
protected:
    LightPages()
    {
        app.SetActiveDocument(part);
        const auto collection =
            KUxStylesManager::Of(part->GetTQuDb()).GetStylesCollection(KUxStylesManager::c_LightingCollection);
        style = TQuRefCast<ZOxLightingStyle>(collection->AddStyle(L"Evening"));
        stage.MoveWindow({0, 0, 500, 400});
        sheet.Create(&stage, WS_CHILD | WS_VISIBLE);
        sheet.MoveWindow({0, 0, 500, 400});
        Show();
    }
    void Show() // as it is after it was saved
    {
        // Saves pending edits and sets the style again, so the controls show what was stored and
        // not what was last dragged. The result is ignored, as there may be nothing to save, for
        // instance on the call from the constructor.
        QVxStylesPropertySheet::QVxStylesRequestData data{TQuRef<ZOxStyle>(style)};
        data.m_kind = data.SaveEdits;
        sheet.DoRequest(part, data);
        sheet.SetStyle(style);
        PumpMessages();
    }

    CTabCtrl& Tabs() { return *static_cast<CTabCtrl*>(sheet.GetActivePage()->GetDlgItem(IDC_LIGHTS_TABS)); }
    // The pages are child windows of the tab control, and the first visible one is taken. A window
    // counts as visible only if its parents are, so the stage has to be shown as well.
    CWnd* Light() // whose page is in front
    {
        CWnd* page = Tabs().GetWindow(GW_CHILD);
        while (page && !page->IsWindowVisible())
            page = page->GetWindow(GW_HWNDNEXT);
        return page;
    }
    CSliderCtrl& Slider(UINT id) { return *static_cast<CSliderCtrl*>(Light()->GetDlgItem(id)); }
    // SetPos moves the thumb without telling the parent, so the message that dragging would cause
    // is sent afterwards. It carries only 16 bits of the position, so -90 arrives there as 65446,
    // while the slider itself has the true value.
    void Slide(UINT id, int position)
    {
        Slider(id).SetPos(position);
        Light()->SendMessage(WM_HSCROLL, MAKEWPARAM(TB_THUMBTRACK, position), LPARAM(Slider(id).m_hWnd));
    }
    void Push(UINT id) { Click(*Light()->GetDlgItem(id), {5, 5}); }
    // The distance from the tab's left edge decides whether the bulb or the text is hit.
    void ClickTab(int index, int fromLeft)
    {
        CRect tab;
        Tabs().GetItemRect(index, tab);
        Click(Tabs(), {tab.left + fromLeft, tab.CenterPoint().y});
    }
    const JOxLight& First() const { return style->GetData().lights[0]; }

    const LoadedLibrary library;
    TQuRef<ZOxLightingStyle> style;
    Stage stage;
    QVxLightingStyleSheet sheet;
};

TEST_F(LightPages, ShowAndStoreWhereALightComesFrom)
{
    // Sine and cosine of 45 degrees.
    const double half = std::sqrt(0.5);
    const struct
    {
        // With azimuth a and angle f from the top, the light shines along (-sin a sin f, -cos f,
        // -cos a sin f). For -180 and 135 this is (0, 0.707, 0.707): from behind and below.
        int azimuth, fromTop;
        PkGeVector3d direction;
    } cases[] = {
        {0, 90, {0, 0, -1}},        {90, 90, {-1, 0, 0}},         {-90, 90, {1, 0, 0}},
        {0, 45, {0, -half, -half}}, {-180, 135, {0, half, half}}, {0, 0, {0, -1, 0}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << each.azimuth << ' ' << each.fromTop);
        Slide(IDC_LIGHT_AZIMUTH, each.azimuth);
        Slide(IDC_LIGHT_ELEVATION, each.fromTop);
        EXPECT_NEAR((First().GetDirection() - each.direction).length(), 0, 1e-9);
    }
    // Straight from above there is no side.
    Slide(IDC_LIGHT_AZIMUTH, 30);
    // The last case left the light at the top, where each azimuth gives (0, -1, 0). The 30 can't
    // be recovered from that, so the slider returns to 0.
    Show();
    EXPECT_EQ(Slider(IDC_LIGHT_AZIMUTH).GetPos(), 0);
    EXPECT_EQ(Slider(IDC_LIGHT_ELEVATION).GetPos(), 0);

    // Angles are stored as a vector and intensity as a fraction. Turned back, they may come out
    // slightly below a whole number, so cutting off decimals could show 28 for 29.
    for (const int angle : {-30, 29, 30, 57}) {
        Slide(IDC_LIGHT_AZIMUTH, angle);
        Slide(IDC_LIGHT_ELEVATION, 90 - angle);
        Slide(IDC_LIGHT_INTENSITY, std::abs(angle));
        Show();
        EXPECT_EQ(Slider(IDC_LIGHT_AZIMUTH).GetPos(), angle);
        EXPECT_EQ(Slider(IDC_LIGHT_ELEVATION).GetPos(), 90 - angle);
        EXPECT_EQ(Slider(IDC_LIGHT_INTENSITY).GetPos(), std::abs(angle));
    }
}

TEST_F(LightPages, SwitchALightWithItsBulbAndChooseItWithItsTab)
{
    // Pixels from the left edge of a tab.
    constexpr int kBulb = 12, kText = 60;
    ASSERT_EQ(style->GetData().lightSwitches, 0b0011u);
    // The bulb of the second tab clears bit 1 and leaves the first tab selected.
    ClickTab(1, kBulb);
    EXPECT_EQ(style->GetData().lightSwitches, 0b0001u);
    EXPECT_EQ(Tabs().GetCurSel(), 0);
    EXPECT_TRUE(sheet.IsDirty());

    const CWnd* const first = Light();
    ClickTab(1, kText);
    EXPECT_EQ(style->GetData().lightSwitches, 0b0001u);
    EXPECT_EQ(Tabs().GetCurSel(), 1);
    EXPECT_NE(Light(), first);
    // Goes to the second light, since its page is in front now; 70 is stored as 0.7.
    Slide(IDC_LIGHT_INTENSITY, 70);
    EXPECT_FLOAT_EQ(style->GetData().lights[1].GetIntensity(), 0.7f);

    // Nothing has been saved since the style was added, so discarding leads back to the default
    // data, with both the switch and the intensity restored.
    sheet.DiscardChanges();
    EXPECT_EQ(style->GetData(), ZOxLightingData());
}

TEST_F(LightPages, GiveAStyleFourLights)
{
    ZOxLightingData data = style->GetData();
    // One light, but switches for four. Showing such a style must not count as an edit; the lights
    // are filled up only with the first real one.
    data.lights.resize(1);
    data.lightSwitches = 0b1111;
    style->SetData(data);
    Show();
    EXPECT_FALSE(sheet.IsDirty());
    Slide(IDC_LIGHT_INTENSITY, 50);
    EXPECT_EQ(style->GetData().lights.size(), 4u);
    EXPECT_EQ(style->GetData().lights[3], JOxLight());
    // Switches of lights that the style didn't have are cleared, so 1111 becomes 0001 and the
    // added lights stay dark.
    EXPECT_EQ(style->GetData().lightSwitches, 0b0001u);
}

TEST_F(LightPages, FixALightEitherToTheCameraOrToTheModel)
{
    const struct
    {
        UINT button;
        JOxLight::ESpace space;
    } cases[] = {
        {IDC_LIGHT_FIXED_TO_MODEL, JOxLight::StaysWithModel},
        {IDC_LIGHT_FIXED_TO_CAMERA, JOxLight::TurnsWithCamera},
        {IDC_LIGHT_FIXED_TO_CAMERA, JOxLight::StaysWithModel},
        {IDC_LIGHT_FIXED_TO_MODEL, JOxLight::TurnsWithCamera},
    };
    for (const auto& each : cases) {
        Push(each.button);
        EXPECT_EQ(First().GetSpace(), each.space);
        const bool isOnModel = each.space == JOxLight::StaysWithModel;
        EXPECT_EQ(Light()->IsDlgButtonChecked(IDC_LIGHT_FIXED_TO_MODEL), isOnModel);
        EXPECT_EQ(Light()->IsDlgButtonChecked(IDC_LIGHT_FIXED_TO_CAMERA), !isOnModel);
    }
}

TEST_F(LightPages, GiveALightAColour)
{
    GiveAnswer(L"Cancel");
    Push(IDC_LIGHT_COLOR);
    EXPECT_FALSE(sheet.IsDirty());
    GiveAnswer(L"#1DC8FF");
    Push(IDC_LIGHT_COLOR);
    // One choice sets both colours of the light.
    EXPECT_EQ(First().GetDiffuse(), First().GetSpecular());
    Show();
    GiveAnswer(L"Cancel");
    // Removes the earlier questions, so that the first one below belongs to the last push.
    TakeQuestions();
    Push(IDC_LIGHT_COLOR);
    EXPECT_EQ(TakeQuestions()[0].text, L"#1DC8FF"); // the dialog starts with the light's colour
}

} // namespace
