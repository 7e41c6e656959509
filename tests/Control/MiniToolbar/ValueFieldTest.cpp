// Values in mini-toolbars: typed, confirmed, chosen again, and what the command hears of it.
#include "Control/MiniToolbar/MtbEditCtrl.h"
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "LoadedLibrary.h"
#include "QvSrv/Dimension/DimFormatOverrideReq.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Message.h"
#include "Windows/Question.h"
#include "Workbench.h"
#include "ky/Part/Part.h"

namespace {

using MTB = ZOxMiniToolbar;
using Event = ZOxMiniToolbarNotifier;

constexpr wchar_t kDistance[] = L"WorkPlane_DistanceRVEC";

// Writes down in one string, in the order of arrival, what a command hears: "text" for each change
// while typing, "value" for what is handed over as a value.
class Command : public QVxNonWAxMTBNotifier
{
public:
    explicit Command(std::wstring& heard) : m_heard(heard) {}

    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item, EventArgs* args) override
    {
        // The override would otherwise keep the event from the base class, which has its own work
        // to do with it.
        QVxNonWAxMTBNotifier::NotifyOfEvent(type, toolbar, item, args);
        if (type == TextChanged)
            m_heard += L"text " + args->text + L'\n';
    }
    void OnRvecCommitValue(const std::wstring&, const std::wstring& text) override
    {
        m_heard += L"value " + text + L'\n';
    }

private:
    std::wstring& m_heard;
};

class ValueField : public Workbench
{
protected:
    // Everything about units is set before the toolbar is shown. The expected unit is a length,
    // which is why degrees are refused later. The field starts with "5 mm", has the focus and is
    // fully selected, so the first key typed replaces the old value.
    ValueField()
    {
        model = KYxPart::Create(part->GetTQuDb());
        toolbar.LoadMiniToolbar(L"OffsetWorkPlaneCmd");
        edit = toolbar.RegisterRvec(kDistance);
        edit->SetUnitManager(model->GetUnitManager());
        edit->SetFragment(model->GetFragment());
        edit->SetExpectedUnit(*KYxUnitSystem().InstanceLength());
        toolbar.SetItemInfo(kDistance, MTB::ValueText, L"5 mm");
        toolbar.SetItemInfo(kDistance, MTB::HasFocus, true);
        toolbar.SetItemInfo(kDistance, MTB::SelectsAll, true);
        toolbar.ShowMiniToolbar();
    }

    void Type(const wchar_t* text)
    {
        Input::Type(text);
        PumpMessages();
    }
    void Key(int key)
    {
        Input::KeyDown(key);
        Input::KeyUp(key);
        PumpMessages();
    }
    // Answers what the menu offers.
    std::vector<std::wstring> ChooseFromMenu(const wchar_t* entry)
    {
        // The answer has to be ready before the click, because the menu asks while the messages
        // are being pumped.
        GiveAnswer(entry);
        CRect field;
        ::GetWindowRect(toolbar.GetItemWindow(kDistance), &field);
        // The button that opens the menu is at the right end of the field, so 6 pixels inside that
        // edge hits it.
        Input::Move({field.right - 6, field.CenterPoint().y});
        Input::Press();
        Input::Release();
        PumpMessages();
        const std::vector<Question> asked = TakeQuestions();
        // Empty when no menu came up, so a test fails on the comparison and not on an access
        // beyond the end.
        return asked.empty() ? std::vector<std::wstring>() : asked[0].choices;
    }
    std::wstring Heard() { return std::exchange(heard, {}); }

    LoadedLibrary library; // with its texts
    TQuRef<KYxPart> model;
    // Declared before the toolbar, whose notifier holds a reference to it. Members are destroyed
    // in reverse order, so the string outlives its user.
    std::wstring heard;
    QVxNonWAxMiniToolbar toolbar{std::make_unique<Command>(heard)};
    QVxMtbEditCtrl* edit;
};

TEST_F(ValueField, TellsWhatIsTypedAtOnceAndItsValueAfterAPause)
{
    EXPECT_EQ(GetFocus(), toolbar.GetItemWindow(kDistance));
    Type(L"1");
    PumpMessagesFor(400);
    Type(L"0");
    // By now 800 have passed since the "1" without a value, so the second key must have started
    // the pause anew.
    PumpMessagesFor(400);
    EXPECT_EQ(Heard(), L"text 1\ntext 10\n");
    // The pause ends between 400 and 600 after the last key, and then the value is told once, as
    // 10 and never as 1.
    PumpMessagesFor(200);
    EXPECT_EQ(Heard(), L"value 10\n");

    // The user goes on where he was.
    Type(L" mm");
    EXPECT_EQ(edit->GetValueText(), L"10 mm");
}

TEST_F(ValueField, HandsTheValueOverWhenItIsConfirmed)
{
    Type(L"10 mm");
    Heard();
    // Return doesn't wait for the pause. The text was told while typing, so just the value is
    // heard here.
    Key(VK_RETURN);
    EXPECT_EQ(Heard(), L"value 10 mm\n");
    Key(VK_RETURN);
    EXPECT_EQ(Heard(), L"") << "the command has it already";

    // Selected again so that the next text replaces "10 mm" instead of being added to it.
    toolbar.SetItemInfo(kDistance, MTB::SelectsAll, true);
    Type(L"7 deg");
    PumpMessagesFor(1000);
    EXPECT_EQ(toolbar.FindItem(kDistance)->GetNumber(MTB::Invalid), 1);
    EXPECT_FALSE(edit->IsCurrentValueValid());
    Heard();
    Key(VK_RETURN);
    EXPECT_EQ(Heard(), L"") << "an angle is no distance";
    edit->SetName(L"d3");
    // The tip is the name and the text as it stands, valid or not. An empty text leaves no blank
    // after the equals sign.
    for (const auto& [text, tip] :
         {std::pair(L"7 mm", L"d3 = 7 mm"), std::pair(L"abc", L"d3 = abc"), std::pair(L"", L"d3 =")}) {
        edit->SetWindowText_Base(text);
        EXPECT_EQ(edit->GetToolTipText(), tip);
    }
}

TEST_F(ValueField, OffersWhatWasConfirmedBefore)
{
    // The angle isn't valid and so isn't remembered. The latest value comes first: 4 mm, then 3
    // mm. The 5 mm from the start is missing, as it was never confirmed.
    for (const wchar_t* text : {L"3 mm", L"7 deg", L"4 mm"}) {
        toolbar.SetItemInfo(kDistance, MTB::SelectsAll, true);
        Type(text);
        Key(VK_RETURN);
    }
    Heard();
    EXPECT_EQ(ChooseFromMenu(L"3 mm"), (std::vector<std::wstring>{L"Measure", L"4 mm", L"3 mm"}));
    // Choosing an entry counts as confirming it: the value follows the text without a pause.
    EXPECT_EQ(Heard(), L"text 3 mm\nvalue 3 mm\n");
    bool isAllowed = false;
    EXPECT_TRUE(edit->GetAllowMeasureCommand(isAllowed) && isAllowed);
    edit->SetAllowMeasureCommand(false);
    EXPECT_TRUE(edit->GetAllowMeasureCommand(isAllowed) && !isAllowed);
    EXPECT_FALSE(QVxMtbEditCtrl().GetAllowMeasureCommand(isAllowed)) << "it has no menu";
    EXPECT_EQ(edit->GetValueText(), L"3 mm");
    EXPECT_TRUE(edit->FullySelected()) << "the next key replaces it";
}

TEST_F(ValueField, WritesInchesAsTheUserWants)
{
    // This is a copy, so the change to inches has no effect until SetSystem hands it back.
    KYxUnitSystem system = model->GetUnitManager()->System();
    system.SetLength(KYxUnitSimple::Inch);
    model->GetUnitManager()->SetSystem(system);
    DimFormatOverrideReq request;
    edit->SetDimFormatOverrideRequest(&request);
    Type(L"14.5 in");
    const std::vector<std::wstring> entries = ChooseFromMenu(L"Fractional");
    EXPECT_EQ(entries.size(), 5);
    // The 14.5 is split into 14 and the fraction 1/2, and the request learns of the format too.
    EXPECT_EQ(edit->GetValueText(), L"14 1/2 in");
    EXPECT_EQ(request.GetDimFormatOverride(), KYxUnit::Fractional);
    EXPECT_EQ(ChooseFromMenu(L"Cancel").size(), entries.size()) << "the menu doesn't grow";
    // The request is local and ends before the edit does, so the edit must let go of it here.
    edit->SetDimFormatOverrideRequest(nullptr);
}

TEST_F(ValueField, TurnsWithTheWheel)
{
    // Both numbers are in centimetres, whatever the field shows: a notch is 0.5 mm and the upper
    // limit 6 mm.
    edit->SetMouseWheelScrollStep(0.05);
    edit->SetUpperRange(0.6, true);
    CRect field;
    ::GetWindowRect(toolbar.GetItemWindow(kDistance), &field);
    Input::Move(field.CenterPoint());
    const auto turn = [&](int notches) {
        Input::Wheel(notches);
        PumpMessages();
        return edit->GetValueText();
    };
    EXPECT_EQ(turn(1), L"5.5 mm");
    // Two notches would give 6.5 mm. The turn is refused as a whole and doesn't stop at 6 mm, so
    // the next one starts from 5.5: 5.5 - 3 * 0.5 = 4.
    EXPECT_EQ(turn(2), L"5.5 mm") << "more than the upper limit";
    EXPECT_EQ(turn(-3), L"4 mm");
}

TEST_F(ValueField, ShowsWhatStandsInADialog)
{
    auto dialogEdit = std::make_unique<QVxRealEditCtrl>(model->GetUnitManager(), edit->GetExpectedUnit());
    dialogEdit->CreateEx(0, WC_EDIT, {}, WS_CHILD | WS_VISIBLE, CRect(10, 410, 210, 432), frame, 7);
    // Ties the two fields together in both directions: what is typed in one appears in the other.
    toolbar.SetDialogEdit(kDistance, dialogEdit.get());
    Type(L"3 mm");
    EXPECT_EQ(dialogEdit->GetValueText(), L"3 mm");
    Heard();

    dialogEdit->SetFocus();
    dialogEdit->SetSel(0, -1);
    // An unfinished expression is copied as it is typed, but it isn't handed over as a value,
    // however long the pause.
    Type(L"3 MM+");
    EXPECT_EQ(edit->GetValueText(), L"3 MM+");
    PumpMessagesFor(1000);
    EXPECT_EQ(Heard(), L"") << "not valid yet";
    dialogEdit->SetSel(0, -1);
    Type(L"8 mm");
    // The edit goes before the pause is over. The value still to be told must come from the
    // toolbar's field and not from the destroyed one.
    dialogEdit->DestroyWindow();
    dialogEdit.reset();
    PumpMessagesFor(1000);
    EXPECT_EQ(Heard(), L"value 8 mm\n") << "though the dialog has closed meanwhile";
}

} // namespace
