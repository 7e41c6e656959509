// Select Other in a picking step: five faces lie under the cursor, one below the other.
#include "Control/SelectOther/AnotherMTB.h"
#include "MFC/ComboBox.h"
#include "PickBench.h"
#include "Scene/Selector/Resources.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"

namespace {

constexpr CPoint kStack{400, 300};

// Five slabs lie one above the other, and a filter lets only their upper sides through. Each side
// has a letter, so the order of a whole selection set can be compared as a word such as "ABCDE".
class SelectOther : public PickBench
{
protected:
    // The upper sides of the slabs: A is the highest.
    class UpperFaces : public VOxTypeFilterItem
    {
    public:
        UpperFaces() : VOxTypeFilterItem(typeid(BoxFaceSelection), 0u, true) {}
        using VOxTypeFilterItem::Qualify;
        bool Qualify(const SmartPtr<VOxSelection>& selection) override { return LetterOf(*selection) != 0; }
    };

    SelectOther()
    {
        // Slabs start at 0, 2, 4, 6 and 8 and are 1 thick, so their upper sides lie at the odd
        // heights 1 to 9 and their lower sides at even ones.
        for (int height = 0; height < 10; height += 2)
            document->GetSceneRoot()->AddChild(TQuNew<BoxNode>(
                document->GetTQuDb().TransientSegment(), PkGePoint3d(-4, -12, height), PkGePoint3d(4, 12, height + 1)));
        faces = ZOxSelectionFilter();
        faces.Add(MakeCounted<UpperFaces>());
        view->SetFocus();
    }

    // Gives the letter of an upper side and 0 for other faces. A top at 9 gives 'A' + 0, one at 3
    // gives 'A' + 3 = D, one at 1 gives E. Lower sides drop out because their height is even,
    // upright sides because they extend over 1 in z. Rounding keeps small errors in the box from
    // changing the letter.
    static char LetterOf(const VOxSelection& face)
    {
        const BBox box = face.BoundingBox();
        const int height = int(std::lround(box.Max().z));
        return box.Max().z - box.Min().z < 0.1 && height % 2 ? char('A' + (9 - height) / 2) : 0;
    }
    static std::string LettersOf(const SmartPtr<ZOxSelectionSet>& selections)
    {
        std::string letters;
        for (const auto& selection : selections->GetSelections())
            letters += LetterOf(*DynamicCast<VOxSelection>(selection));
        return letters;
    }

    // Counts entries from 1 and aims at the middle of a row: with rows of 20 pixels, entry 4 is 70
    // pixels below the field, between 60 and 80. It only points; choosing is left to the caller.
    void PointAtEntry(int entry)
    {
        const auto toolbars = ZOxMiniToolbar::GetVisibleToolbars();
        // A failure here leaves only this helper, and the calling test goes on.
        ASSERT_EQ(toolbars.size(), 1);
        const auto& list = static_cast<CComboBox&>(*CWnd::FromHandle(toolbars[0]->GetItemWindow(L"Selections")));
        CRect field;
        list.GetWindowRect(&field);
        const int height = list.GetItemHeight(0);
        // Stops on the field first and lets the toolbar react, before the cursor goes on to the
        // list below.
        Input::Move(field.CenterPoint());
        PumpMessages();
        Input::Move({field.left + 20, field.bottom + entry * height - height / 2});
        PumpMessages();
    }
};

TEST_F(SelectOther, TakesWhatIsChosenAndEndsTheStep)
{
    const PickCmd& command = Run(QVxSelectorState::SelectOne);
    Move(kStack);
    const SmartPtr<ZOxSelectionSet> candidates = command.selector.GetLastSelectionSet();
    EXPECT_EQ(LettersOf(candidates), "ABCDE");
    view->SendMessage(WM_COMMAND, ID_SELECT_OTHER);
    PumpMessages();
    EXPECT_EQ(LettersOf(candidates), "BCDEA") << "the user wants another one than the first";
    // The rows stay in the order A to E although the candidates were turned to BCDEA, so row 4 is
    // D. Pointing at it turns the candidates until D leads.
    PointAtEntry(4);
    EXPECT_EQ(LettersOf(candidates), "DEABC");
    EXPECT_EQ(LettersOf(document->GetPreviewSelectionSet()), "D");
    Input::KeyDown(VK_RETURN);
    Input::KeyUp(VK_RETURN);
    PumpMessages();
    EXPECT_EQ(LettersOf(command.selector.GetSelectionSet()), "D");
    // The step has ended by itself with status 0, as SelectOne asks; an unfinished one would hold
    // no status.
    EXPECT_EQ(command.ended, 0);
    EXPECT_FALSE(IsSelectAnotherActive());
}

TEST_F(SelectOther, OpensWhenTheMouseRests)
{
    const PickCmd& command = Run(0);
    Move(kStack);
    // No input is sent during these five seconds, so the list has to open by itself.
    PumpMessagesFor(5000);
    ASSERT_TRUE(QVxAnotherMTB::IsAnyVisible());
    EXPECT_EQ(LettersOf(command.selector.GetLastSelectionSet()), "ABCDE") << "nothing else is highlighted by itself";
    PointAtEntry(2);
    Input::Press();
    Input::Release();
    PumpMessages();
    EXPECT_EQ(LettersOf(command.selector.GetSelectionSet()), "B");
    EXPECT_FALSE(command.ended) << "the step goes on";

    // A new place over the same slabs; the mouse has to move before its rest can open the list
    // again.
    Move({400, 200});
    PumpMessagesFor(5000);
    ASSERT_TRUE(QVxAnotherMTB::IsAnyVisible());
    PointAtEntry(3);
    Input::KeyDown(VK_RETURN);
    Input::KeyUp(VK_RETURN);
    PumpMessages();
    // C joins B because no flag asks for a replacement.
    EXPECT_EQ(LettersOf(command.selector.GetSelectionSet()), "BC");
    EXPECT_FALSE(command.ended) << "Enter has chosen; releasing it finishes nothing";

    Move({400, 200});
    PumpMessagesFor(5000);
    ASSERT_TRUE(QVxAnotherMTB::IsAnyVisible());
    Input::KeyDown(VK_ESCAPE);
    Input::KeyUp(VK_ESCAPE);
    PumpMessages();
    EXPECT_FALSE(IsSelectAnotherActive());
    EXPECT_FALSE(command.ended) << "Esc closes only the list";

    Move(kStack);
    PumpMessagesFor(5000);
    ASSERT_TRUE(QVxAnotherMTB::IsAnyVisible());
    // The list must not outlive the command that it picks for.
    document->UI()->TerminateDynamicContexts();
    EXPECT_FALSE(IsSelectAnotherActive());
}

// Whoever hasn't turned to the list means the command.
TEST_F(SelectOther, LeavesTheUserAloneWhileHeWorksOn)
{
    const PickCmd& command = Run(0);
    Move(kStack);
    // Pressed without another move, so the rest that follows belongs to the click and not to a
    // search for something else.
    Input::Press();
    Input::Release();
    PumpMessagesFor(5000);
    EXPECT_FALSE(IsSelectAnotherActive()) << "after a click, before the mouse has moved";
    ASSERT_EQ(LettersOf(command.selector.GetSelectionSet()), "A");

    Move({400, 200});
    // A modal dialog disables its owner window in the same way.
    frame->EnableWindow(FALSE);
    PumpMessagesFor(5000);
    EXPECT_FALSE(IsSelectAnotherActive()) << "something modal asks";
    frame->EnableWindow(TRUE);
    // A disabled window can't keep the focus, and the Enter further down has to reach the view.
    view->SetFocus();

    Move(kStack);
    PumpMessagesFor(5000);
    ASSERT_TRUE(QVxAnotherMTB::IsAnyVisible());
    // This time the cursor never went to the list, so Enter goes to the command: it ends, the list
    // closes, and A remains the only pick.
    Input::KeyDown(VK_RETURN);
    Input::KeyUp(VK_RETURN);
    PumpMessages();
    EXPECT_FALSE(IsSelectAnotherActive());
    EXPECT_EQ(LettersOf(command.selector.GetSelectionSet()), "A");
    EXPECT_TRUE(command.ended) << "Enter has finished the step";
}

} // namespace
