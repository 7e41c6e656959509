// The toolbar of a command with inputs: where it stands, and what the command hears of it.
#include "Control/MiniToolbar/WAxMiniToolbar.h"
#include "PickBench.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Interaction/Command.h"

namespace {

using MTB = ZOxMiniToolbar;
using Event = ZOxMiniToolbarNotifier;

class WidthInteractor : public WAxInteractor
{
public:
    explicit WidthInteractor(WAxCommand* command) : WAxInteractor(command)
    {
        for (const wchar_t* value : {L"5 mm", L"10 mm", L"20 mm"})
            width->Add(value);
        // Ties the input to the toolbar's item of that name. What happens to the item then changes
        // the input.
        SynchronizeInputToMTBItem(L"Width", width);
    }

    // Initialized before the constructor's body runs, which already fills it with values.
    WAxChoice* width = new WAxChoice(this, L"width");
};

class WidthCmd : public WAxCommand
{
public:
    explicit WidthCmd(ZOxSceneDoc* document) : WAxCommand(document, 40127) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<WidthInteractor>(this); }
};

class WAxMiniToolbar : public PickBench
{
protected:
    WAxMiniToolbar()
    {
        document->UI()->AddCommand(WAxCommand::MakeFWCommand(std::make_unique<WidthCmd>(document)));
        // Starts the command by its number, the same that WidthCmd passes to its base. The
        // messages are pumped next because the interactor is asked for right afterwards.
        document->UI()->OnCmdMsg(40127, CN_COMMAND, nullptr, nullptr);
        PumpMessages();
        // The cast holds because WidthCmd creates no other kind of interactor.
        interactor = static_cast<WidthInteractor*>(WAxCommand::GetActive(document)->RunningInteractor());
        toolbar.emplace(interactor, QVxWAxMiniToolbar::kNoPosition);
        toolbar->BuildEmptyQtMiniToolbar(L"Width");
        toolbar->AddItem(L"Width", MTB::DropList);
        for (const std::wstring& value : interactor->width->Values())
            toolbar->AddChildItem(L"Width", value);
    }

    // Shows the toolbar as well, since its place is worked out then. The window's rectangle is in
    // screen coordinates, the result in those of the view.
    CPoint GetPlace()
    {
        EXPECT_TRUE(toolbar->ShowMiniToolbar());
        CPoint place = toolbar->GetWindowRect().TopLeft();
        view->ScreenToClient(&place);
        return place;
    }
    void Tell(Event::EEventType type, const wchar_t* item, const wchar_t* parent = L"")
    {
        Event::EventArgs args{.item = item, .parent = parent, .kind = type};
        toolbar->GetNotifier()->NotifyOfEvent(type, L"Width", item, &args);
        PumpMessages();
    }

    WidthInteractor* interactor;
    std::optional<QVxWAxMiniToolbar> toolbar;
};

TEST_F(WAxMiniToolbar, StandsBesideTheModelOrWhereTheUserWantsIt)
{
    // Nothing was selected or set yet, so this is the place a toolbar gets without a position.
    EXPECT_EQ(GetPlace(), CPoint(400, 32));
    toolbar->Position({10, 5, 0});
    EXPECT_EQ(GetPlace(), CPoint(500, 250));

    CPoint place(100, 51);
    view->ClientToScreen(&place);
    // Tells of a move by the user, in screen coordinates. From then on his place wins, and the
    // position in the model set next has no effect.
    toolbar->MiniToolbarMoved(place.x, place.y);
    toolbar->Position({0, 0, 0});
    EXPECT_EQ(GetPlace(), CPoint(100, 51));
}

TEST_F(WAxMiniToolbar, ChangesTheInputs)
{
    Tell(Event::Clicked, L"10 mm", L"Width");
    EXPECT_EQ(interactor->width->GetText(), L"10 mm");
    // Takes the entry out of the input's own list, not just out of the toolbar. The chosen "10 mm"
    // isn't touched by it.
    Tell(Event::EntryRemoved, L"5 mm", L"Width");
    EXPECT_EQ(interactor->width->Values(), (std::vector<std::wstring>{L"10 mm", L"20 mm"}));
    Tell(Event::EntryRemoved, L"7 mm", L"Width");
    EXPECT_EQ(interactor->width->Values().size(), 2u) << "there is no such value";
}

TEST_F(WAxMiniToolbar, EndsTheCommand)
{
    // No width has been chosen yet, so the command can't end and stays active. After "20 mm" the
    // same click ends it.
    Tell(Event::Clicked, L"common_ok");
    EXPECT_TRUE(WAxCommand::GetActive(document)) << "a value is missing";
    Tell(Event::Clicked, L"20 mm", L"Width");
    Tell(Event::Clicked, L"common_ok");
    EXPECT_FALSE(WAxCommand::GetActive(document));
    // The toolbar was made with the interactor of a command that has ended. It must be possible to
    // destroy it after that.
    toolbar.reset();
}
} // namespace
