// What the common controls learn about how to draw over a view.
#include "LoadedLibrary.h"
#include "Pravik/HUDUtil.h"
#include "Pravik/UIMagnifier.h"
#include "QvSrv/Style/FontUtil.h"
#include "Workbench.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

namespace {

// Fills a drawing style through the shared HUD utility and compares it with the preferences, the
// magnifier and the text style of the active document. The constructor makes the part active
// before a test asks for a style. The magnifier is shared too, so the destructor sets its scale
// back to 1.
class HUDStyle : public Workbench
{
protected:
    HUDStyle() { app.SetActiveDocument(part); }
    ~HUDStyle() override { QOxQojUIMagnifier::Get()->SetScale(1, 1); }

    static QOxQojHUDStyle Get()
    {
        QOxQojHUDStyle style;
        QOxQojHUDUtil::m_pInstance->FillHUDStyle(&style);
        return style;
    }

    LoadedLibrary library;
};

TEST_F(HUDStyle, FollowsPreferencesAndMagnification)
{
    constexpr std::wstring_view kLongName = L"A face whose name is longer than fits";
    KAxUtil::GetPreferences()->GetDisplayPreferences()->SetApplicationFont(kLongName);
    QOxQojUIMagnifier::Get()->SetScale(2, 1);
    const QOxQojHUDStyle style = Get();
    // LOGFONT has room for 32 characters including the closing null, so 31 of the name remain.
    EXPECT_EQ(GetFaceName(style.font), kLongName.substr(0, 31));
    EXPECT_EQ(style.font.lfHeight, 0);
    EXPECT_EQ(style.fontSize, 4.75);
    EXPECT_EQ(style.screenSpaceScale, 1);
    EXPECT_EQ(style.color, 0x262633FFu);
    EXPECT_EQ(style.secondColor, style.color);
    EXPECT_EQ(QOxQojHUDUtil::m_pInstance->GetMainFrameHwnd(), frame->m_hWnd);
}

TEST_F(HUDStyle, TakesTheFontOfTheDocumentsStyle)
{
    QVxFontUtil::GetTextStyleManager(part)->Set(43001, {.face = L"Serif", .height = 2.54});
    // The height 2.54 is one inch in centimetres, or 96 pixels at 96 dpi. A negative lfHeight asks
    // for character height instead of cell height.
    EXPECT_EQ(Get().font.lfHeight, -96);
    EXPECT_EQ(GetFaceName(Get().font), L"Serif");
}

} // namespace
