// What assistive programs and automated tests can do with glyphs.
#include "Control/Common/ControlUtil.h"
#include "Control/Hosted/UIaHeadsUpDisplayProvider.h"
#include "Control/MiniToolbar/Glyph.h"
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "Control/MiniToolbar/UIaGlyphProvider.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "PickBench.h"
#include "QojUia/Client.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"
#include "ky/Part/Part.h"

#include <cstdlib>

namespace {

// Both are read once.
const bool s_areSwitched = setenv("MRVQ_UIA_SUPPORT", "1", true) == 0 && setenv("ZedadaroEnableWAxUIA", "1", true) == 0;

// The glyphs that Add makes belong to the container and report to the one notifier. A test can
// therefore end their life by replacing or resetting the container, or put them into a toolbar by
// moving it, and then ask what a client still sees.
class GlyphAccess : public PickBench
{
protected:
    struct Notifier : QVxGlyphNotifier
    {
        bool OnClick(QVxGlyph& glyph) override
        {
            clicked += glyph.InternalName();
            // The name has to be taken before this: the reset destroys the container while one of
            // its glyphs is still telling of its click, so the reference is dead afterwards.
            if (endsWithClick)
                endsWithClick->reset();
            return true;
        }
        std::wstring clicked;
        std::unique_ptr<QVxGlyphContainer>* endsWithClick = nullptr;
    };

    // The reference stays good as long as the container lives, even when the pointer that owns the
    // container is moved elsewhere.
    QVxGlyph& Add(QVxGlyphTypes::EGlyphType type, const wchar_t* name)
    {
        return container->Add(std::make_unique<QVxGlyph>(type, 0, L"", name, notifier));
    }

    std::shared_ptr<Notifier> notifier = std::make_shared<Notifier>();
    std::unique_ptr<QVxGlyphContainer> container = std::make_unique<QVxGlyphContainer>();
};

TEST_F(GlyphAccess, InvokingIsAClick)
{
    ASSERT_TRUE(s_areSwitched);
    Add(QVxGlyphTypes::Action, L"Go");
    const UiaClientElement element = UiaClient::Find(L"Go");
    EXPECT_EQ(element.GetParent().GetName(), L"SceneView");
    EXPECT_EQ(element.Invoke(), UiaResult::Ok);
    EXPECT_EQ(notifier->clicked, L"Go");

    // From here on a click destroys the container, and with it the glyph, while Invoke is still
    // running. The call has to end with Ok all the same, since the click was delivered.
    notifier->endsWithClick = &container;
    EXPECT_EQ(element.Invoke(), UiaResult::Ok);
    EXPECT_FALSE(container);
    // The client holds its element longer than the glyph lives and must get an error then, not a
    // call into a destroyed glyph.
    EXPECT_EQ(element.Invoke(), UiaResult::ElementNotAvailable);
}

TEST_F(GlyphAccess, TestsKeepTheElementOfAName)
{
    UIaRegistry::SetCurrentView(*view);
    ASSERT_TRUE(UIaDM::UIaAccessible());
    Add(QVxGlyphTypes::Menu, L"What");
    Add(QVxGlyphTypes::Switch, L"On");
    // The id is made of the glyph's type and its index in the container: the menu "What" came
    // first and has 0, the switch "On" has 1.
    const UiaClientElement element = UiaClient::Find(L"Glyph:Switch-1");
    EXPECT_EQ(element.GetName(), L"On");
    EXPECT_EQ(UiaClient::Find(L"Glyph:Menu-0").Invoke(), UiaResult::NotSupported);

    container = std::make_unique<QVxGlyphContainer>();
    EXPECT_FALSE(element.IsAvailable());
    Add(QVxGlyphTypes::Action, L"On");
    // The element follows the name, not one glyph. It is unavailable while nothing is called "On",
    // and a new glyph of that name brings it back, now with the type and index of the new one:
    // Action and 0 instead of Switch and 1.
    EXPECT_EQ(element.GetAutomationId(), L"Glyph:Action-0");

    // Clients get at most 32 characters of this name of 40.
    Add(QVxGlyphTypes::Action, std::wstring(40, L'n').c_str());
    EXPECT_EQ(UiaClient::Find(L"Glyph:Action-1").GetName().size(), 32u);
}

TEST_F(GlyphAccess, AGlyphIsWhereItsToolbarShowsIt)
{
    UIaRegistry::SetCurrentView(*view);
    QVxGlyph& go = Add(QVxGlyphTypes::Action, L"Go");
    go.EnableText(true);
    const auto* element = UIaGlyphProviderFactory(go).CreateProvider();
    // The glyph is in no toolbar yet and so has no place. The same provider is asked again below,
    // which shows that the rectangle is worked out when it is asked for.
    EXPECT_TRUE(element->GetRect().IsRectEmpty());

    QVxNonWAxMiniToolbar toolbar;
    toolbar.BuildEmptyQtMiniToolbar(L"Access");
    // The toolbar takes the container over and gives back its index, from which the items are then
    // made. The glyph itself doesn't move in memory, so the provider made for it stays usable.
    toolbar.AddContainerToQtMiniToolbarByIndex(toolbar.AddGlyphContainer(std::move(container)));
    toolbar.ShowMiniToolbar();
    const CRect place = element->GetRect(), window = toolbar.GetWindowRect();
    EXPECT_FALSE(place.IsRectEmpty());
    EXPECT_TRUE(window.PtInRect(place.CenterPoint()));
    const UiaClientElement scene(element->GetParent());
    EXPECT_EQ(scene.FromPoint(place.CenterPoint()).GetName(), L"Go");
    // Five pixels beyond the lower right corner is outside the toolbar, so no glyph may be found
    // there.
    EXPECT_FALSE(scene.FromPoint(window.BottomRight() + CPoint(5, 5)).IsAvailable());
}

TEST_F(GlyphAccess, FieldsBesideTheCursorKeepTheirName)
{
    ZOxHeadsUpDisplay display;
    ZOxHeadsUpDisplayInformationField field({}, 1, true);
    field.SetInformationText(L"12 mm");
    display.InitHeadsUpDisplay(std::vector<ZOxHeadsUpDisplayField*>{&field}, nullptr, L"Offset");
    EXPECT_EQ(UIaHeadsUpDisplayProvider::Create(display)->GetAutomationId(), L"HUD:Offset");
    // Without a name for the display, its text takes the name's place in the id.
    display.InitHeadsUpDisplay(L"12 mm", nullptr);
    EXPECT_EQ(UIaHeadsUpDisplayProvider::Create(display)->GetAutomationId(), L"HUD:12 mm");
}

TEST_F(GlyphAccess, ValuesBesideTheCursorCanBeRead)
{
    const TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    auto edit = std::make_unique<QVxRealEditCtrl>(part->GetUnitManager(), *KYxUnitSystem().InstanceLength());
    edit->SetMRUNames(L"Command", L"Depth");
    edit->Create(WS_CHILD | WS_VISIBLE, {0, 0, 100, 20}, frame, 7);
    UIaHeadsUpDisplayProvider* display = UIaHeadsUpDisplayProvider::Create(*ZOxHeadsUpDisplay::GetHeadsUpDisplay());
    ASSERT_TRUE(display);
    display->AddValueEdit(*edit);

    // The second of the names given to SetMRUNames comes back in the id.
    const UiaClientElement element = UiaClient::Find(L"RVEC:Depth");
    EXPECT_EQ(element.SetValue(L"12 mm"), UiaResult::Ok);
    std::wstring value;
    EXPECT_EQ(element.GetValue(value), UiaResult::Ok);
    EXPECT_EQ(value, L"12 mm");
    const CRect button = UiaClient::Find(L"Sketch:RVECButton").GetRect();
    EXPECT_FALSE(button.IsRectEmpty());
    // The button lies in the right half of the field, so its left edge is beyond the field's
    // centre.
    EXPECT_GT(button.left, element.GetRect().CenterPoint().x);
    // The display isn't told that the edit goes. The client's element has to notice it by itself.
    edit.reset();
    EXPECT_EQ(element.SetValue(L"13 mm"), UiaResult::ElementNotAvailable);
}

TEST_F(GlyphAccess, OneColourOfABitmapIsTransparent)
{
    CClientDC screen(frame);
    CDC source, destination;
    CBitmap from, to;
    source.CreateCompatibleDC(&screen);
    destination.CreateCompatibleDC(&screen);
    from.CreateCompatibleBitmap(&screen, 4, 4);
    to.CreateCompatibleBitmap(&screen, 8, 8);
    // A new memory DC draws on a bitmap of one pixel, so both need a bitmap of their own before
    // they are filled.
    source.SelectObject(&from);
    destination.SelectObject(&to);
    source.FillSolidRect(0, 0, 4, 4, RGB(255, 0, 255));
    // This paints over the left half of what was just filled, so the order matters: columns 0 and
    // 1 are blue, 2 and 3 keep the transparent colour.
    source.FillSolidRect(0, 0, 2, 4, RGB(0, 0, 200));
    destination.FillSolidRect(0, 0, 8, 8, RGB(0, 100, 0));
    // Drawn at (2, 2), the pixel (3, 3) comes from (1, 1) of the source, which is blue. The pixel
    // (5, 3) would come from (3, 1), which has the transparent colour, so the green below it
    // stays.
    QVxControlUtil::DrawTransparentBitmap(destination, source, 2, 2, 4, 4, RGB(255, 0, 255));
    EXPECT_EQ(destination.GetPixel(3, 3), RGB(0, 0, 200));
    EXPECT_EQ(destination.GetPixel(5, 3), RGB(0, 100, 0));
}
} // namespace
