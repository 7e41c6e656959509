// The library's mini-toolbars: glyphs as items, and where a toolbar appears.
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "Workbench.h"

namespace {

std::unique_ptr<QVxGlyphContainer> MakeContainer(const wchar_t* name)
{
    auto container = std::make_unique<QVxGlyphContainer>();
    container->glyphs.push_back(std::make_unique<QVxGlyph>(QVxGlyph::Action, 9693, L"Apply it", name));
    return container;
}

TEST(MiniToolbarGlyphs, BecomeItems)
{
    QVxNonWAxMiniToolbar toolbar;
    toolbar.BuildEmptyQtMiniToolbar(L"Glyphs");
    auto container = MakeContainer(L"Go");
    container->glyphs[0]->Disable(true);
    auto choice = std::make_unique<QVxGlyph>(QVxGlyph::Choice, 0, L"", L"How");
    for (const wchar_t* tooltip : {L"Straight", L"Round"})
        choice->children.push_back(std::make_unique<QVxGlyph>(QVxGlyph::ChoiceItem, 0, tooltip));
    container->glyphs.push_back(std::move(choice));
    container->glyphs.push_back(std::make_unique<QVxGlyph>(QVxGlyph::SelectTag, 0, L"Only in the scene", L"Tag"));
    toolbar.AddContainerToQtMiniToolbarByIndex(toolbar.AddGlyphContainer(std::move(container)));

    EXPECT_EQ(toolbar.Describe(), L"button \"Go\" text \"Apply it\" disabled\n"
                                  L"dropdown \"How\" value \"Straight\"\n"
                                  L"  entry \"How_CHILD_0\" text \"Straight\"\n"
                                  L"  entry \"How_CHILD_1\" text \"Round\"\n");
    EXPECT_EQ(toolbar.FindItem(L"Go")->GetText(ZOxMiniToolbar::Icon), L"COMMON_APPLY");
}

TEST(MiniToolbarGlyphs, KeepTheirIndex)
{
    QVxNonWAxMiniToolbar toolbar;
    for (const wchar_t* name : {L"A", L"B", L"C"})
        toolbar.AddGlyphContainer(MakeContainer(name));
    EXPECT_TRUE(toolbar.RemoveGlyphs(1));
    EXPECT_FALSE(toolbar.GetGlyphs(1));
    EXPECT_FALSE(toolbar.RemoveGlyphs(7));
    EXPECT_EQ(toolbar.GetGlyphs(2)->glyphs[0]->InternalName(), L"C");
    EXPECT_EQ(toolbar.AddGlyphContainer(MakeContainer(L"D")), 1);
}

class MiniToolbarPlace : public Workbench
{
};

TEST_F(MiniToolbarPlace, IsTheUpperEdgeOfTheViewUnlessGiven)
{
    class Toolbar : public QVxNonWAxMiniToolbar
    {
    public:
        int initializations = 0;

    protected:
        void OnInitMiniToolbar() override { ++initializations; }
    };
    Toolbar toolbar;
    toolbar.CreateEmptyMiniToolbar(L"Place");
    toolbar.AddItem(L"Go", ZOxMiniToolbar::Button, L"Go");
    toolbar.ShowMiniToolbar();
    EXPECT_EQ(toolbar.GetWindowRect().TopLeft(), CPoint(320, 0));
    toolbar.SetPosition(CPoint(50, 60));
    toolbar.ShowMiniToolbar();
    EXPECT_EQ(toolbar.GetWindowRect().TopLeft(), CPoint(50, 60));
    toolbar.SetPosition(CPoint(5000, 60));
    toolbar.ShowMiniToolbar();
    EXPECT_EQ(toolbar.GetWindowRect().right, 640) << "it stays in the view";
    EXPECT_EQ(toolbar.initializations, 1);
    toolbar.HideMiniToolbar(true);
    EXPECT_TRUE(toolbar.GetVisible());
    EXPECT_TRUE(toolbar.GetWindowRect().IsRectEmpty());
}

} // namespace
