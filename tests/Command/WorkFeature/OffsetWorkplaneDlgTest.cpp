// The dialog that asks for a new work plane's distance or angle.
#include "Command/WorkFeature/OffsetWorkplaneDlg.h"
#include "LoadedLibrary.h"
#include "Workbench.h"
#include "ky/Part/Part.h"

namespace {

class OffsetWorkplaneDlg : public Workbench
{
protected:
    // Receives what the dialog sends to its tool. It notes each id and returns TRUE, which tells
    // MFC that the message is handled.
    class Tool : public CCmdTarget
    {
    public:
        BOOL OnCmdMsg(UINT id, int, void*, AFX_CMDHANDLERINFO*) override
        {
            heard.push_back(id);
            return TRUE;
        }
        std::vector<UINT> heard;
    };

    OffsetWorkplaneDlg() { app.SetActiveDocument(part); }

    // Clears the notes at the end, so that what the dialog sends while it opens does not count in
    // the tests. A failed ASSERT leaves only this method, not the test that called it.
    void Show(QVxOffsetWorkplaneDlg& dialog)
    {
        ASSERT_TRUE(dialog.Create());
        dialog.ShowWindow(SW_SHOW);
        PumpMessages();
        tool.heard.clear();
    }

    // Declared before the other members, so it is loaded before the component is made and released
    // after it.
    LoadedLibrary library;
    TQuRef<KYxComponent> component = KYxPart::Create(part->GetTQuDb());
    Tool tool;
};

TEST_F(OffsetWorkplaneDlg, TellsTheToolOfEachChange)
{
    QVxOffsetWorkplaneDlg dialog(component, {}, false, tool);
    Show(dialog);
    EXPECT_EQ(dialog.GetValueEdit().GetValueAsString(), L"0");
    // Nothing is clicked first, so the field must have the focus as soon as the dialog is shown.
    // One digit gives one message.
    Input::Type(L"7");
    PumpMessages();
    EXPECT_THAT(tool.heard, testing::ElementsAre(34606));
    Input::KeyDown(VK_TAB);
    PumpMessages();
    EXPECT_THAT(tool.heard, testing::ElementsAre(34606, 34620)) << "the focus went to the button";
}

TEST_F(OffsetWorkplaneDlg, TakesAnglesOfOneTurn)
{
    QVxOffsetWorkplaneDlg dialog(component, {}, true, tool);
    Show(dialog);
    // Both ends of the range belong to it. The plain 90 must be read as degrees, because 90
    // radians would be more than 14 turns.
    const struct
    {
        const wchar_t* text;
        bool isTaken;
    } cases[] = {{L"90", true}, {L"360 deg", true}, {L"-360 deg", true}, {L"361 deg", false}, {L"-361 deg", false}};
    for (const auto& [text, isTaken] : cases) {
        dialog.GetValueEdit().SetValue(text);
        EXPECT_EQ(dialog.GetValueEdit().IsRangeValid(), isTaken) << text;
    }
}

TEST_F(OffsetWorkplaneDlg, StepsDistancesByTheWheel)
{
    // The wheel changes distances only. For an angle the value stays at 1 and the tool hears
    // nothing, even with a step set.
    for (const bool isAngle : {false, true}) {
        QVxOffsetWorkplaneDlg dialog(component, {}, isAngle, tool);
        Show(dialog);
        // Goes back to 1 and drops the message of that change, so each call starts alike and only
        // the wheel is heard.
        const auto turn = [&](int notches) {
            dialog.SetValue(1);
            PumpMessages();
            tool.heard.clear();
            dialog.SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(0, notches * WHEEL_DELTA), 0);
            PumpMessages();
            double value = 0;
            dialog.GetValueEdit().GetValueAsReal(value);
            return value;
        };
        EXPECT_DOUBLE_EQ(turn(1), 1) << "no step is set";
        dialog.SetMouseWheelScrollStep(0.25);
        // Turning forward lowers the distance by one step, from 1 to 0.75, and turning back raises
        // it to 1.25.
        EXPECT_DOUBLE_EQ(turn(1), isAngle ? 1 : 0.75);
        EXPECT_DOUBLE_EQ(turn(-1), isAngle ? 1 : 1.25);
        // These are the messages of the last turn alone, since each turn clears the list first.
        EXPECT_EQ(tool.heard, isAngle ? std::vector<UINT>{} : std::vector<UINT>{34606});
    }
}

} // namespace
