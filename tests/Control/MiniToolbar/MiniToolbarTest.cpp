// The library's mini-toolbars: glyphs as items, and where a toolbar appears.
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "Workbench.h"

namespace {

// Gives a container with a single glyph. The name is what the toolbar's item will be called, the
// tooltip becomes its text.
std::unique_ptr<QVxGlyphContainer> MakeContainer(const wchar_t* name)
{
    auto container = std::make_unique<QVxGlyphContainer>();
    container->Add(std::make_unique<QVxGlyph>(QVxGlyphTypes::Action, 9693, L"Apply it", name));
    return container;
}

// The choices get no names of their own, so their items are named after the parent and their
// index, as in "How_CHILD_1".
std::vector<std::unique_ptr<QVxGlyph>> MakeChoices()
{
    std::vector<std::unique_ptr<QVxGlyph>> choices;
    for (const wchar_t* tooltip : {L"Straight", L"Round"})
        choices.push_back(std::make_unique<QVxGlyph>(QVxGlyphTypes::ChoiceItem, 0, tooltip));
    return choices;
}

TEST(MiniToolbarGlyphs, BecomeItems)
{
    QVxNonWAxMiniToolbar toolbar;
    toolbar.BuildEmptyQtMiniToolbar(L"Glyphs");
    auto container = MakeContainer(L"Go");
    // Done before the items are made, and the button must take it over.
    container->glyphs[0]->Disable(true);
    auto choice = std::make_unique<QVxGlyph>(QVxGlyphTypes::Choice, 0, L"", L"How");
    choice->Children(MakeChoices());
    container->Add(std::move(choice));
    container->Add(std::make_unique<QVxGlyph>(QVxGlyphTypes::SelectTag, 0, L"Only in the scene", L"Tag"));
    // AddGlyphContainer just stores the container and gives its index. Items appear in the toolbar
    // with the outer call.
    toolbar.AddContainerToQtMiniToolbarByIndex(toolbar.AddGlyphContainer(std::move(container)));

    // The dropdown shows "Straight" though nothing was chosen: the first choice stands in. The
    // SelectTag has no line here, as it gets no item.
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
    // Removing leaves a gap instead of moving the others up, because callers keep the index they
    // were given. So C is still found at 2.
    EXPECT_TRUE(toolbar.RemoveGlyphs(1));
    EXPECT_FALSE(toolbar.GetGlyphs(1));
    // There are three places, so 7 is beyond the end and is refused without harm to the others.
    EXPECT_FALSE(toolbar.RemoveGlyphs(7));
    EXPECT_EQ(toolbar.GetGlyphs(2)->glyphs[0]->InternalName(), L"C");
    // The gap is filled before the list grows: D gets 1, not 3.
    EXPECT_EQ(toolbar.AddGlyphContainer(MakeContainer(L"D")), 1);
}

// Clicks as the toolbar's window tells them.
TEST(MiniToolbarGlyphs, SayHowMuchIsSelected)
{
    QVxGlyphContainer container;
    QVxGlyph& select = container.Add(std::make_unique<QVxGlyph>(QVxGlyphTypes::Select, 0, L""));
    QVxGlyph& tag = container.Add(std::make_unique<QVxGlyph>(QVxGlyphTypes::SelectTag, 0, L""));
    // What is expected for 0 and 1 selected objects. A Select shows the number in brackets, or a
    // question mark while there is none. A SelectTag puts the question mark in front and leaves
    // out the number 1.
    const std::pair<const wchar_t*, const wchar_t*> texts[] = {{L"Face (?)", L"? Face"}, {L"Face (1)", L"Face"}};
    for (uint32_t count = 0; count < 2; ++count) {
        select.SetSelectionInfo({.step = L"Face", .selectedCount = count, .color = {1, 0, 0, 1}});
        tag.SetSelectionInfo(select.SelectionInfo());
        EXPECT_EQ(select.Text(), texts[count].first);
        EXPECT_EQ(tag.Text(), texts[count].second);
    }
    // No colour is given here, and the red set before must survive the reset. The count isn't
    // given either and goes back to 0, so the question mark returns.
    select.ResetSelectionInfo({.step = L"Edge", .isActive = true});
    EXPECT_EQ(select.Text(), L"Edge (?)");
    EXPECT_EQ(select.SelectionInfo().color, JOxColor(1, 0, 0, 1));
    EXPECT_EQ(tag.IndexInContainer(), 1u);
    // The tag lies directly in the container and isn't the child of another glyph, so it has no
    // index in a parent.
    EXPECT_EQ(tag.IndexInParent(), QVxGlyph::kUnset);
}

TEST(MiniToolbarGlyphs, TellWhatAClickMeans)
{
    struct Notifier : QVxGlyphNotifier
    {
        bool OnClick(QVxGlyph& glyph) override { return Hear(L"click ", glyph); }
        bool OnSwitched(QVxGlyph& glyph) override { return Hear(glyph.IsOn() ? L"on " : L"off ", glyph); }
        // The glyph is the Choice, not the entry clicked. Its own tooltip is empty, so what is
        // heard here is that of the chosen entry.
        bool OnChoiceChanged(QVxGlyph& glyph) override { return Hear(glyph.Tooltip() + L" ", glyph); }
        bool Hear(const std::wstring& what, const QVxGlyph& glyph)
        {
            heard += what + glyph.InternalName() + L'\n';
            return true;
        }
        std::wstring heard;
    };
    const auto notifier = std::make_shared<Notifier>();
    QVxNonWAxMiniToolbar toolbar(std::make_unique<QVxNonWAxMTBNotifier>());
    toolbar.BuildEmptyQtMiniToolbar(L"Clicks");
    auto container = std::make_unique<QVxGlyphContainer>();
    container->Add(std::make_unique<QVxGlyph>(QVxGlyphTypes::Action, 0, L"", L"Go", notifier));
    QVxGlyph& how = container->Add(std::make_unique<QVxGlyph>(QVxGlyphTypes::Choice, 0, L"", L"How", notifier));
    how.Children(MakeChoices());
    // Setting a choice from code isn't reported: the first click below hears of nothing but "Go".
    how.Choice(0);
    QVxGlyph& light = container->Add(std::make_unique<QVxGlyph>(QVxGlyphTypes::Switch, 0, L"", L"Light", notifier));
    container->Add(std::make_unique<QVxGlyph>(QVxGlyphTypes::Action, 0, L"", L"Close", notifier)).MakeCloseButton();
    const size_t index = toolbar.AddGlyphContainer(std::move(container));
    toolbar.AddContainerToQtMiniToolbarByIndex(index);

    // Sends the event to the toolbar's notifier, which finds the glyph and tells its own notifier.
    // Taking the text out with exchange leaves nothing behind for the next click.
    const auto click = [&](const wchar_t* item, const wchar_t* parent = L"") {
        ZOxMiniToolbarNotifier::EventArgs args{.item = item, .parent = parent};
        toolbar.GetNotifier()->NotifyOfEvent(ZOxMiniToolbarNotifier::Clicked, L"Clicks", item, &args);
        return std::exchange(notifier->heard, {});
    };
    EXPECT_EQ(click(L"Go"), L"click Go\n");
    // The entry 1 of "How" is "Round", and "Straight" was chosen, so this is a change. The same
    // click again changes nothing and is silent.
    EXPECT_EQ(click(L"How_CHILD_1", L"How"), L"Round How\n");
    EXPECT_EQ(click(L"How_CHILD_1", L"How"), L"") << "it is chosen already";
    light.OnClick(); // it wasn't set: goes off first
    light.OnClick();
    EXPECT_EQ(std::exchange(notifier->heard, {}), L"off Light\non Light\n");
    // The close button doesn't tell the glyph's notifier but removes the whole container. The
    // references to its glyphs must not be used after this.
    EXPECT_EQ(click(L"Close"), L"");
    EXPECT_EQ(toolbar.GetGlyphs(index), nullptr);
    EXPECT_EQ(click(L"Go"), L"") << "the item is still there, its glyph isn't";
}

TEST(MiniToolbarGlyphs, MayOfferChoicesOfTheSameNames)
{
    struct Notifier : QVxGlyphNotifier
    {
        bool OnChoiceChanged(QVxGlyph& glyph) override
        {
            heard += glyph.InternalName() + L": " + glyph.Tooltip() + L'\n';
            return true;
        }
        std::wstring heard;
    };
    const auto notifier = std::make_shared<Notifier>();
    QVxNonWAxMiniToolbar toolbar(std::make_unique<QVxNonWAxMTBNotifier>());
    toolbar.BuildEmptyQtMiniToolbar(L"Twice");
    auto container = std::make_unique<QVxGlyphContainer>();
    // Both choices have entries called "Yes" and "No", and each starts with "Yes", so that
    // choosing "No" is a change for both.
    for (const wchar_t* name : {L"Flip", L"Mirror"}) {
        std::vector<std::unique_ptr<QVxGlyph>> choices;
        for (const wchar_t* answer : {L"Yes", L"No"})
            choices.push_back(std::make_unique<QVxGlyph>(QVxGlyphTypes::ChoiceItem, 0, answer, answer));
        QVxGlyph& choice = container->Add(std::make_unique<QVxGlyph>(QVxGlyphTypes::Choice, 0, L"", name, notifier));
        choice.Children(std::move(choices));
        choice.Choice(0);
    }
    toolbar.AddContainerToQtMiniToolbarByIndex(toolbar.AddGlyphContainer(std::move(container)));
    // Names of items must differ within a toolbar, so the second "No" has its parent's name in
    // front.
    EXPECT_EQ(toolbar.FindItem(L"Mirror::No")->GetText(), L"No");
    for (const wchar_t* name : {L"Flip", L"Mirror"}) {
        // The event carries the entry's plain name in both cases. Just the parent says which
        // choice is meant: with "Mirror" it must not be "Flip" that changes.
        ZOxMiniToolbarNotifier::EventArgs args{.item = L"No", .parent = name};
        toolbar.GetNotifier()->NotifyOfEvent(ZOxMiniToolbarNotifier::Clicked, L"Twice", L"No", &args);
    }
    EXPECT_EQ(notifier->heard, L"Flip: No\nMirror: No\n");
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
        // Counts the calls, since a toolbar shown several times may be initialized just once.
        void OnInitMiniToolbar() override { ++initializations; }
    };
    Toolbar toolbar;
    toolbar.CreateEmptyMiniToolbar(L"Place");
    toolbar.AddItem(L"Go", ZOxMiniToolbar::Button, L"Go");
    toolbar.ShowMiniToolbar();
    // Without a position the left edge stands at the middle of a view 640 wide, 640 / 2 = 320, at
    // its very top.
    EXPECT_EQ(toolbar.GetWindowRect().TopLeft(), CPoint(320, 0));
    toolbar.SetPosition(CPoint(50, 60));
    toolbar.ShowMiniToolbar();
    EXPECT_EQ(toolbar.GetWindowRect().TopLeft(), CPoint(50, 60));
    toolbar.SetPosition(CPoint(5000, 60));
    toolbar.ShowMiniToolbar();
    // With 5000 as its left edge it would be far outside, so it is pushed back until its right
    // edge meets that of the view.
    EXPECT_EQ(toolbar.GetWindowRect().right, 640) << "it stays in the view";
    EXPECT_EQ(toolbar.initializations, 1);
    toolbar.HideMiniToolbar(true);
    // Hidden in this way the toolbar still counts as visible, though it covers no place on the
    // screen.
    EXPECT_TRUE(toolbar.GetVisible());
    EXPECT_TRUE(toolbar.GetWindowRect().IsRectEmpty());
}

} // namespace
