// Values of a command's triad in the fields of a toolbar and of a dialog: typed, dragged, measured, and chosen again.
#include "Command/Input/SynchronizedEdits.h"
#include "Command/Input/Triad.h"
#include "Command/Input/WAxRVECState.h"
#include "Command/Input/WAxTriadModifierImpl.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "LoadedLibrary.h"
#include "PickBench.h"
#include "ZOSrv/Preferences/Reg.h"
#include "ZOUI/Controls/ListCtrl.h"
#include "ZOUI/Interaction/Command.h"
#include "ky/Part/Part.h"

namespace {

using MTB = ZOxMiniToolbar;
using Event = ZOxMiniToolbarNotifier;

using T = WAxTriadTypes;

// Checks that a triad's value and the fields showing it stay in step, whichever side changes. What
// is typed into a toolbar goes through Notifier to the manager's field for that item, and from
// there to the triad or editor after a pause. Changes of the inputs come back through Listener.
// CellField ties the same field to a list cell as well, OwnToolbar leaves the wiring to the
// interactor, and PanelField uses an edit control directly. Lengths without a unit are in
// centimetres, so 10 mm typed is a position of 1.
constexpr uint32_t kArrows = WAxTriadTypes::DragX | WAxTriadTypes::DragY;

class MoveInteractor : public WAxInteractor
{
public:
    explicit MoveInteractor(WAxCommand* command) : WAxInteractor(command)
    {
        triad->GetTriadView()->SelectableTriadSegments(kArrows); // shows that of Y, too
        triad->GetTriadView()->SetManipulatorVisibility(true);
    }
    // Keeps the events in the order of arrival; tests clear the list before the step they are
    // about.
    void InputEventSink(WAxInput&, WAxEventArgs& args) override { heard.push_back(args.Event()); }
    bool IsOKEnabled() const override { return true; }
    void GeneratePreviewGraphics() override { ++previews; }

    WAxTriad* triad = new WAxTriad(this, L"Offset", WAxToken(L"Offset"), L"", kArrows, kArrows, {});
    WAxEditor* name = new WAxEditor(this, L"Name");
    std::vector<uint32_t> heard;
    int previews = 0;
};

class MoveCmd : public WAxCommand
{
public:
    explicit MoveCmd(ZOxSceneDoc* document) : WAxCommand(document, 40125) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<MoveInteractor>(this); }
};

class ModifierField : public PickBench
{
protected:
    // Starts the command, then builds a toolbar of three fields beside it. The interactor can be
    // fetched only after the command's messages have been pumped, and the fields are registered
    // last, because making them needs the triad, the editor and the toolbar.
    ModifierField()
    {
        document->UI()->AddCommand(WAxCommand::MakeFWCommand(std::make_unique<MoveCmd>(document)));
        document->UI()->OnCmdMsg(40125, CN_COMMAND, nullptr, nullptr);
        PumpMessages();
        interactor = static_cast<MoveInteractor*>(WAxCommand::GetActive(document)->RunningInteractor());
        triad = interactor->triad;
        triad->RegisterView(&listener);
        interactor->name->RegisterView(&listener);

        // Toolbars are kept by name, so one left by an earlier test is removed before the items
        // are added.
        MTB::RemoveMiniToolbar(L"Fields");
        MTB::AddMiniToolbar(L"Fields");
        toolbar.ChangeMiniToolbar(L"Fields", false);
        for (const wchar_t* item : {L"X", L"Y", L"Name"})
            toolbar.AddItem(item, MTB::ValueEdit);
        toolbar.SetNotifier(std::make_unique<Notifier>(values));
        toolbar.ShowMiniToolbar({0, 0}, view, true, false);
        for (const wchar_t* item : {L"X", L"Y", L"Name"})
            values.RegisterRvec(item);
    }
    // The triad and the editor belong to the interactor and still know the listener, which is
    // destroyed right after this body.
    ~ModifierField() override
    {
        triad->UnRegisterView(&listener);
        interactor->name->UnRegisterView(&listener);
    }

    // Chooses the source behind an item: "Name" is the text of the editor, "X" is dimension 0 of
    // the triad, and anything else is dimension 1.
    std::unique_ptr<ZOxSynchronizedRvecs> Make(const std::wstring& item)
    {
        if (item == L"Name")
            return MakeSynchronizedEdits(WAxEditEditorDataSource(interactor->name), values, toolbar, item);
        return MakeSynchronizedEdits(WAxRvecModifierDataSource(triad, item == L"X" ? 0 : 1), values, toolbar, item);
    }
    // Replaces the text of an item as a user would: focus, select all, type. It doesn't wait for
    // the pause, so the triad usually still has its old value on return.
    void TypeInto(const wchar_t* item, const wchar_t* text)
    {
        toolbar.SetItemInfo(item, MTB::HasFocus, uint64_t(true));
        toolbar.SetItemInfo(item, MTB::SelectsAll, uint64_t(true));
        Input::Type(text);
        PumpMessages();
    }
    std::wstring GetText(const wchar_t* item) const
    {
        std::wstring text;
        toolbar.GetItemInfo(item, MTB::ValueText, text);
        return text;
    }
    bool IsMarked(const wchar_t* item) const { return toolbar.FindItem(item)->GetNumber(MTB::Invalid); }
    // The target that gets the messages of the field's menu, such as those about measuring. The
    // item must have been registered.
    CCmdTarget& Controller(const wchar_t* item)
    {
        return *static_cast<QVxSynchronizedRvecs*>(values.GetRvecByControlId(item))->GetRVECState()->GetMessageTarget();
    }
    // Plays the messages of a measurement in their order, with room for something to happen before
    // the result arrives. The 100 ms at the end are far less than the 600 that typed values get,
    // so a result that shows up afterwards hasn't waited for the typing pause.
    void Measure(CCmdTarget& target, const wchar_t* result, const std::function<void()>& meanwhile)
    {
        target.OnCmdMsg(RVEC_MEASURE_STARTED, CN_RELAYED_EVENT, nullptr, nullptr);
        meanwhile();
        QVxReceiveRVECData answer;
        answer.isReceived = true;
        answer.SetText(result);
        target.OnCmdMsg(RVEC_MEASURED, CN_RELAYED_EVENT, &answer, nullptr);
        target.OnCmdMsg(RVEC_MEASURE_ENDED, CN_RELAYED_EVENT, nullptr, nullptr);
        PumpMessagesFor(100);
    }

    // Hands the events on, as the toolbar of an interactor does.
    class Notifier : public Event
    {
    public:
        explicit Notifier(ZOxRvecControllerMgr& values) : m_values(values) {}
        void NotifyOfEvent(EEventType type, const std::wstring&, const std::wstring& item, EventArgs* args) override
        {
            // A click on an entry of a field's menu names the entry as the item and the field as
            // its parent. The field has to hear of it, so the parent goes first; items that have
            // no field are passed over.
            if (auto* value = m_values.GetRvecByControlId(args->parent.empty() ? item : args->parent))
                value->ProcessMTBEvent(type, *args);
        }

    private:
        ZOxRvecControllerMgr& m_values;
    };
    class Listener : public WAxInputView
    {
    public:
        explicit Listener(ZOxRvecControllerMgr& values) : m_values(values) {}
        EType GetType() const override { return InteractorView; }
        // The way back: a change of the triad or the editor reaches the fields that show it.
        void OnUpdate(WAxInput& input, WAxInputView*, WAxEventArgs& args) override
        {
            m_values.OnInputEvent(input, args);
        }

    private:
        ZOxRvecControllerMgr& m_values;
    };

    LoadedLibrary library;
    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    MoveInteractor* interactor;
    WAxTriad* triad;
    MTB toolbar;
    // Calls Make through this fixture. The interactor and the triad are set only in the
    // constructor's body, so nothing may be registered before that.
    ZOxRvecControllerMgr values{[this](const std::wstring& item) { return Make(item); }};
    Listener listener{values};
};

TEST_F(ModifierField, MovesTheTriadAfterAPause)
{
    interactor->heard.clear();
    TypeInto(L"Y", L"10 mm");
    // Messages have been pumped, but the pause isn't over yet.
    EXPECT_EQ(triad->Position(), PkGePoint3d(0, 0, 0));
    PumpMessagesFor(600);
    EXPECT_EQ(triad->Position(), PkGePoint3d(0, 1, 0));
    // A typed value is reported like a drag with the mouse. Only the presence of the three events
    // is checked, not their order. std::ranges::includes needs both ranges sorted, which the set
    // is by itself; this list has to name the events in ascending order of their numbers.
    const std::vector<uint32_t> drag{WAxEventArgs::DragStarted, WAxEventArgs::Dragged, WAxEventArgs::DragEnded};
    EXPECT_TRUE(std::ranges::includes(std::set(interactor->heard.begin(), interactor->heard.end()), drag));

    TypeInto(L"Y", L"20 mm");
    // Leaving the field applies the value at once, without pumping or waiting.
    view->SetFocus();
    EXPECT_EQ(triad->Position(), PkGePoint3d(0, 2, 0)) << "who leaves the field is done";
}

TEST_F(ModifierField, RefusesWhatIsNoLength)
{
    TypeInto(L"X", L"10 mm");
    PumpMessagesFor(600);
    EXPECT_TRUE(interactor->IsOKEnabled() || !interactor->name->Satisfied());
    // An angle where a length is wanted. It is marked at once, before any pause.
    TypeInto(L"X", L"10 deg");
    EXPECT_TRUE(IsMarked(L"X"));
    EXPECT_FALSE(triad->AreValuesValid());
    PumpMessagesFor(1000);
    // The value of the last good text, 10 mm, is still there after a second.
    EXPECT_EQ(triad->Position(), PkGePoint3d(1, 0, 0));
    EXPECT_EQ(GetText(L"X"), L"10 deg") << "so that it can be corrected";

    TypeInto(L"X", L"5 mm");
    // A correction takes the mark away immediately, too.
    EXPECT_FALSE(IsMarked(L"X"));
    EXPECT_TRUE(triad->AreValuesValid());
}

TEST_F(ModifierField, ShowsWhereTheTriadIsDragged)
{
    // Leaves a refused text in Y, which the drag along X must not overwrite.
    TypeInto(L"Y", L"7 deg");
    triad->SetRvecState(std::make_unique<QVxWAxRVECState>(nullptr, *triad, 0), 0); // a step in which arrows are found
    interactor->Reactivate(triad);
    // The mouse also goes 20 pixels across the arrow, but the drag is bound to X.
    Drag({440, 300}, {470, 320});
    EXPECT_EQ(GetText(L"X"), triad->GetDimensionText(0));
    EXPECT_GT(triad->Position().x, 2);
    EXPECT_EQ(GetText(L"Y"), L"7 deg") << "the drag is about the other value";
    EXPECT_EQ(triad->ActiveDimension(), 0);
}

TEST_F(ModifierField, ShowsATextInsteadOfAValueThatIsDriven)
{
    // The field is named by its input and dimension rather than by the toolbar item.
    values.SetDisplayText({triad, 0}, L"varies");
    EXPECT_EQ(GetText(L"X"), L"varies");
    // Such a text is no length either, but it was set by the program and doesn't count as a wrong
    // entry.
    EXPECT_FALSE(IsMarked(L"X"));
    values.ClearDisplayText({triad, 0});
    EXPECT_EQ(GetText(L"X"), triad->GetDimensionText(0));

    // Types a text and tells whether exactly one finished drag was reported, so both a missing and
    // a doubled report fail.
    const auto isToldOf = [&](const wchar_t* text) {
        interactor->heard.clear();
        TypeInto(L"X", text);
        PumpMessagesFor(600);
        return std::ranges::count(interactor->heard, uint32_t(WAxEventArgs::DragEnded)) == 1;
    };
    EXPECT_TRUE(isToldOf(L"5 mm"));
    triad->SetDisplayText(T::DragX, L"varies");
    // The triad already has 5 mm from the line before. The entry must be reported all the same, as
    // it takes the place of the shown text.
    EXPECT_TRUE(isToldOf(L"5 mm")) << "it is for all now";
    EXPECT_FALSE(triad->HasDisplayText(T::DragX));
}

TEST_F(ModifierField, TakesAMeasuredValueForWhatWasSelectedBefore)
{
    TypeInto(L"X", L"2 mm + 3 mm");
    // Selects the first 4 characters, "2 mm", which the result is to replace.
    toolbar.SetItemInfo(L"X", MTB::SelectionStart, uint64_t(0));
    toolbar.SetItemInfo(L"X", MTB::SelectionEnd, uint64_t(4));
    Measure(Controller(L"X"), L"1 cm", [&] {
        EXPECT_TRUE(interactor->IsMeasuring());
        // Changes the selection in the middle of the measurement. If the later one were used, the
        // whole text would be lost and "1 cm" would remain.
        toolbar.SetItemInfo(L"X", MTB::SelectsAll, uint64_t(true));
    });
    EXPECT_FALSE(interactor->IsMeasuring());
    EXPECT_EQ(GetText(L"X"), L"1 cm + 3 mm");
    // 1 cm and 3 mm make 1.3.
    EXPECT_NEAR(triad->Position().x, 1.3, 1e-9);

    Controller(L"X").OnCmdMsg(RVEC_MEASURE_STARTED, CN_RELAYED_EVENT, nullptr, nullptr);
    // Set back after the start, so that only what the end causes is counted. No result is sent in
    // between.
    interactor->previews = 0;
    Controller(L"X").OnCmdMsg(RVEC_MEASURE_ENDED, CN_RELAYED_EVENT, nullptr, nullptr);
    PumpMessages();
    EXPECT_EQ(interactor->previews, 1) << "it is back, even if nothing was measured";
}

TEST_F(ModifierField, OffersRecentValuesOfItsOwnKind)
{
    TypeInto(L"X", L"3 mm");
    // The text was typed without a pause, so it has to be committed before it can be remembered as
    // a recent value.
    values.CommitEditingValues();
    values.CommitMRUValues();
    std::wstring command, value;
    ASSERT_TRUE(triad->GetMRUKeys(0u, command, value));
    EXPECT_EQ(ZOxReg::GetMRUs(command, value).front(), L"3 mm");
    // Puts an angle into the same stored list; the field has to leave it out when it offers
    // lengths.
    ZOxReg::SetMRU(command, value, L"7 deg");
    EXPECT_EQ(values.GetRvecByControlId(L"X")->GetMRUValues(), std::vector<std::wstring>{L"3 mm"});
}

TEST_F(ModifierField, HandsPlainTextsToTheirEditor)
{
    TypeInto(L"Name", L"a");
    // Each key starts the pause anew. When the editor is first checked, 900 ms have passed since
    // the "a" but only 300 since the "c", and it is still empty. After 600 ms without a key it
    // gets the whole text in one go.
    for (const wchar_t* key : {L"b", L"c"}) {
        PumpMessagesFor(300);
        Input::Type(key);
    }
    PumpMessagesFor(300);
    EXPECT_EQ(interactor->name->Get(), L"");
    PumpMessagesFor(300);
    EXPECT_EQ(interactor->name->Get(), L"abc");
    // Set by the program, the text goes the other way and appears in the toolbar.
    interactor->name->Set(L"other");
    EXPECT_EQ(GetText(L"Name"), L"other");
}

// --- The cell of a dialog's list

// Values of components stand in column 1.
class ValueList : public ZOxListCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    // Both rows get the same value, so a test can tell by the other row whether a change went to
    // the wrong one. Row 1 is made active, as the field writes to the active row.
    void Fill(const CString& value)
    {
        DeleteAllItems();
        for (const wchar_t* name : {L"Lower", L"Upper"})
            SetItemText(InsertItem(GetItemCount(), name), 1, value);
        SetActiveRow(1);
    }
    // What the user sees: the text of the open editor if there is one, otherwise that of the cell
    // in the active row.
    CString GetShownValue() const
    {
        return IsEditing() ? CString(::GetWindowText(GetEditorWindow())) : GetItemText(GetActiveRow(), 1);
    }

    // Called while the user types, and onEdited when the editor closes, with whether the text is
    // kept. Both may be empty until CellField sets them; the list is filled without them.
    std::function<void()> onChanged;
    std::function<void(bool)> onEdited;

protected:
    void Initialize() override
    {
        InsertColumnsWithScalingWidth({{L"Name", 90}, {L"Value", 90}});
        Fill(L"3 mm");
    }

private:
    // Supplies the edit control for a cell. One object serves all cells, so its former window is
    // destroyed before a new one is created; the first time there is none, and nothing happens.
    BOOL OnGetEditor(NMHDR* header, LRESULT* result)
    {
        auto& ask = *reinterpret_cast<NMLISTCELLEDITOR*>(header);
        m_edit.DestroyWindow();
        // The list is the parent and so gets the control's EN_CHANGE. The id must be the one in
        // the message map, or typing goes unnoticed.
        m_edit.Create(WS_CHILD | ES_AUTOHSCROLL, GetCellRect(ask.iItem, ask.iSubItem), this, 4080);
        m_edit.SetWindowText(GetItemText(ask.iItem, ask.iSubItem));
        // Everything is selected, so that typing replaces the old value.
        m_edit.SetSel(0, -1);
        ask.window = m_edit.m_hWnd;
        *result = 1;
        return TRUE;
    }
    void OnCellChanged()
    {
        if (onChanged)
            onChanged();
    }
    void OnReleaseEditor(NMHDR* header, LRESULT*)
    {
        if (onEdited)
            onEdited(reinterpret_cast<const NMLISTCELLRELEASE*>(header)->isKept);
    }

    // Takes lengths, as the field behind the cell does.
    QVxRealEditCtrl m_edit{KYxUnitComplex(KYxUnitSimple::Metre)};
};

// The list control sends its notifications to the parent. They are reflected back here, so the
// dialog can be a plain window.
BEGIN_MESSAGE_MAP(ValueList, ZOxListCtrl)
ON_NOTIFY_REFLECT(LCN_GETCELLEDITOR, OnGetEditor)
ON_NOTIFY_REFLECT(LCN_RELEASECELLEDITOR, OnReleaseEditor)
ON_EN_CHANGE(4080, OnCellChanged)
END_MESSAGE_MAP()

class CellField : public ModifierField
{
protected:
    // Connects field "X" to column 1 of the list. Typing in the cell is passed on as not yet
    // final, a kept text as final, and an editor closed without keeping cancels the edit. The
    // callbacks are in place before the field learns of the list.
    CellField()
    {
        dialog.CreateEx(0, {}, L"Values", WS_POPUP | WS_VISIBLE, {820, 40, 1090, 240}, frame, 0);
        list.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | LVS_REPORT, {10, 10, 260, 160}, &dialog, 701);
        list.onChanged = [this] { value.OnDialogEvent(false); };
        list.onEdited = [this](bool isKept) { isKept ? value.OnDialogEvent(true) : value.CancelEditing(); };
        value.SetDialogWnd(&list, 1);
    }
    // The text stored in row 1, even while an editor with another text is open over it.
    std::wstring GetCell() const { return list.GetItemText(1, 1); }
    // Leaves the editor open, with the value still waiting for the pause.
    void TypeIntoCell(const wchar_t* text)
    {
        ASSERT_TRUE(list.BeginEditCell(1, 1));
        Input::Type(text);
        PumpMessages();
    }

    CWnd dialog;
    ValueList list;
    // Can be bound here because the base class has registered "X" in its constructor, which runs
    // first.
    ZOxSynchronizedRvecs& value = *values.GetRvecByControlId(L"X");
};

TEST_F(CellField, ShowsWhatIsTypedIntoTheToolbar)
{
    EXPECT_TRUE(value.HasListControl());
    TypeInto(L"X", L"10 mm");
    // The cell follows the toolbar at each key, before the triad has the value.
    EXPECT_EQ(GetCell(), L"10 mm");
    EXPECT_EQ(list.GetItemText(0, 1), L"3 mm") << "another row";
    // Changes the row during the pause. The value still goes to the triad, but not into the row
    // that is active now.
    list.SetActiveRow(0);
    PumpMessagesFor(600);
    EXPECT_EQ(list.GetItemText(0, 1), L"3 mm") << "it wasn't typed for this one";
    EXPECT_NEAR(triad->Position().x, 1, 1e-9);
    list.SetActiveRow(1);
    {
        // As long as this object lives, changes of the triad aren't written to list cells: the
        // triad is at 20 mm and the cell still says 10 mm.
        const ZOxDontSyncListCtrl others;
        triad->ApplyDrag(2, T::DragX, true);
        EXPECT_EQ(GetCell(), L"10 mm");
    }
    triad->ApplyDrag(3, T::DragX, true);
    EXPECT_EQ(GetCell(), L"30 mm");
    value.SetDisplayText(L"varies");
    EXPECT_EQ(GetCell(), L"varies");
    value.ClearDisplayText();

    // The field must let go of a list whose window is destroyed, and go on working with the
    // toolbar alone.
    list.DestroyWindow();
    EXPECT_FALSE(value.HasListControl());
    TypeInto(L"X", L"5 mm");
    PumpMessagesFor(600);
    EXPECT_NEAR(triad->Position().x, 0.5, 1e-9);
}

TEST_F(CellField, BringsToolbarAndTriadAlong)
{
    TypeIntoCell(L"7 mm");
    EXPECT_EQ(GetText(L"X"), L"7 mm");
    // The toolbar has the text already, but the triad waits for the pause just as it does for
    // typing in the toolbar.
    EXPECT_NEAR(triad->Position().x, 0, 1e-9);
    PumpMessagesFor(600);
    EXPECT_NEAR(triad->Position().x, 0.7, 1e-9);
    EXPECT_TRUE(list.IsEditing()) << "the user may go on";

    TypeIntoCell(L"7 deg");
    EXPECT_TRUE(IsMarked(L"X"));
    PumpMessagesFor(600);
    EXPECT_NEAR(triad->Position().x, 0.7, 1e-9);
    // Gives up the refused text, closes the editor and brings the last good value, 7 mm, back to
    // both places.
    value.CancelEditing();
    EXPECT_FALSE(list.IsEditing());
    EXPECT_FALSE(IsMarked(L"X"));
    EXPECT_EQ(GetCell(), L"7 mm");
    EXPECT_EQ(GetText(L"X"), L"7 mm");
}

TEST_F(CellField, ShowsTheSameWhateverComesBetween)
{
    const auto press = [](int key) {
        Input::KeyDown(key);
        Input::KeyUp(key);
        PumpMessages();
    };
    // SortItemsEx compares items by their index, so this swaps the two rows, and the active one
    // changes its place.
    const auto sortBackwards = [](LPARAM a, LPARAM b, LPARAM) { return int(b - a); };
    // The keys are pressed only while the cell is being edited. "Esc after a pause" comes when the
    // value has already gone to the triad, while plain "Esc" comes before that.
    const std::pair<const char*, std::function<void()>> events[]{
        {"filled anew", [&] { IsMarked(L"X") ? void() : list.Fill(triad->GetDimensionText(0)); }},
        {"sorted", [&] { list.SortItemsEx(sortBackwards, 0); }},
        {"cancelled", [&] { value.CancelEditing(); }},
        {"focus elsewhere", [&] { view->SetFocus(); }},
        {"Esc", [&] { list.IsEditing() ? press(VK_ESCAPE) : void(); }},
        {"Esc after a pause", [&] { PumpMessagesFor(600), list.IsEditing() ? press(VK_ESCAPE) : void(); }},
        {"Enter", [&] { list.IsEditing() ? press(VK_RETURN) : void(); }},
    };
    // Runs a valid and a refused text, typed in either place, against each of the seven events: 28
    // combinations.
    for (const wchar_t* text : {L"7 mm", L"7 deg"})
        for (const bool isInCell : {true, false})
            for (const auto& [name, happens] : events) {
                SCOPED_TRACE(testing::Message() << name << (isInCell ? " in the cell " : " in the toolbar ") << text);
                isInCell ? TypeIntoCell(text) : TypeInto(L"X", text);
                happens();
                PumpMessagesFor(600);
                // Esc and Enter are meant for the cell and must not end the command. If they did,
                // the triad used below would be gone, so the test stops here.
                ASSERT_EQ(WAxCommand::GetActive(document)->RunningInteractor(), interactor);
                EXPECT_EQ(list.GetShownValue(), GetText(L"X"));
                // Two states are allowed: the field shows the triad's value and has no mark, or it
                // shows another text and is marked. A text that differs without a mark would
                // mislead the user.
                EXPECT_EQ(GetText(L"X") == triad->GetDimensionText(0), !IsMarked(L"X"));
                // Drops a text that was refused and moves the triad to 1 mm, so that the next
                // round starts from a valid value other than 7 mm.
                value.CancelEditing();
                triad->ApplyDrag(0.1, T::DragX, true);
            }
    TypeIntoCell(L"7 mm");
    // The editor is still open and its value still waiting when the dialog goes away.
    dialog.DestroyWindow();
    PumpMessagesFor(600);
    EXPECT_EQ(GetText(L"X"), triad->GetDimensionText(0));
}

TEST_F(CellField, LetsTheUserGoOnElsewhere)
{
    CEdit next;
    next.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, {10, 170, 260, 190}, &dialog, 702);
    TypeIntoCell(L"7 mm");
    // Leaving for another control ends the edit and applies the value without the pause. The focus
    // has to stay where the user put it.
    next.SetFocus();
    PumpMessages();
    EXPECT_FALSE(list.IsEditing());
    EXPECT_NEAR(triad->Position().x, 0.7, 1e-9);
    EXPECT_EQ(CWnd::GetFocus(), &next);
}

TEST_F(CellField, TakesWhatIsMeasuredMeanwhile)
{
    TypeIntoCell(L"2 mm + 3 mm");
    // Selects "2 mm" in the cell's editor this time. FromHandlePermanent returns the object that
    // is attached to the window, the list's own edit control, which makes the cast valid; a
    // temporary CWnd would not do.
    static_cast<QVxRealEditCtrl&>(*CWnd::FromHandlePermanent(list.GetEditorWindow())).SetSel(0, 4);
    Measure(Controller(L"X"), L"1 cm", [] {});
    EXPECT_EQ(list.GetShownValue(), L"1 cm + 3 mm");
    EXPECT_EQ(GetText(L"X"), L"1 cm + 3 mm");
    EXPECT_NEAR(triad->Position().x, 1.3, 1e-9);
    EXPECT_TRUE(list.IsEditing());
}

TEST_F(CellField, TakesARecentValue)
{
    TypeIntoCell(L"4 mm");
    values.CommitEditingValues();
    values.CommitMRUValues();
    list.EndEditCell();
    // Gives the field another value, so that the choice of the recent one can be seen.
    TypeInto(L"X", L"9 mm");
    // The entries are looked at after this event, which announces that the list is about to open.
    value.ProcessMTBEvent(Event::DropDownOpening, {.item = L"X"});
    const std::vector<MTB::Item>& entries = toolbar.FindItem(L"X")->entries;
    ASSERT_FALSE(entries.empty());
    EXPECT_EQ(entries.back().GetText(), L"4 mm");
    value.ProcessMTBEvent(Event::Clicked, {.item = std::wstring(entries.back().name), .parent = L"X"});
    EXPECT_EQ(GetCell(), L"4 mm");
    // A chosen value is complete, so it needs no pause.
    EXPECT_NEAR(triad->Position().x, 0.4, 1e-9);
}

// --- Fields of the interactor's own toolbar

class OwnToolbarInteractor : public MoveInteractor
{
public:
    // Describes its toolbar and ties the item to dimension 0 of the triad, which the base class
    // has already created. The item must be in the layout before it is tied. The fixture needs no
    // Notifier or Listener of its own, as the interactor keeps the manager of its fields.
    explicit OwnToolbarInteractor(WAxCommand* command) : MoveInteractor(command)
    {
        MTB::AddMiniToolbar(L"OwnFields");
        MTB layout(L"OwnFields");
        layout.AddItem(L"Offset", MTB::ValueEdit);
        layout.AddChildItem(L"Offset", MTB::ShowDimensionsCmdId);
        MiniToolbarName(L"OwnFields");
        KeepTriadQuasiActive(true);
        SynchronizeInputToMTBItem(L"Offset", triad, 0);
    }
};

class OwnToolbarCmd : public WAxCommand
{
public:
    explicit OwnToolbarCmd(ZOxSceneDoc* document) : WAxCommand(document, 40126) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<OwnToolbarInteractor>(this); }
};

class OwnToolbar : public PickBench
{
protected:
    // Registers and starts the command as ModifierField does, but builds no toolbar, since the
    // interactor brings one.
    OwnToolbar()
    {
        document->UI()->AddCommand(WAxCommand::MakeFWCommand(std::make_unique<OwnToolbarCmd>(document)));
        document->UI()->OnCmdMsg(40126, CN_COMMAND, nullptr, nullptr);
        PumpMessages();
        interactor = static_cast<MoveInteractor*>(WAxCommand::GetActive(document)->RunningInteractor());
    }

    LoadedLibrary library;
    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    MoveInteractor* interactor;
};

TEST_F(OwnToolbar, ShowsDimensionsWhilePickingGoesOn)
{
    ASSERT_EQ(interactor->QuasiActiveModifier(), interactor->triad);
    ZOxSynchronizedRvecs& value = *interactor->RvecControllerMgr()->GetRvecByControlId(L"Offset");
    EXPECT_FALSE(value.GetRVECState()->IsActive());
    // The command is an entry below the field, so it comes with the field as its parent.
    value.ProcessMTBEvent(Event::Clicked, {.item = MTB::ShowDimensionsCmdId, .parent = L"Offset"});
    EXPECT_TRUE(value.GetRVECState()->IsActive());
    // Showing the dimensions makes the field active without ending the state in which another
    // input can go on picking.
    EXPECT_TRUE(interactor->KeepTriadQuasiActive());
}

TEST_F(OwnToolbar, TakesWhatIsTypedAfterAClickInTheView)
{
    // Puts the focus into the view. The keys typed next have to find their way to the field from
    // there.
    Click({20, 20});
    EXPECT_EQ(GetFocus(), view->m_hWnd);
    Input::Type(L"7 mm");
    PumpMessagesFor(600);
    EXPECT_NEAR(interactor->triad->Position().x, 0.7, 1e-9);
}

// --- Fields of panels

class PanelField : public ModifierField
{
protected:
    // Ties an edit control to dimension 1, along Y, with neither toolbar nor list between them.
    // Its text is set afterwards, as a starting point for the tests that insert into it.
    PanelField()
    {
        edit.Create(WS_CHILD | WS_VISIBLE, {0, 0, 200, 20}, frame, 700);
        triad->SetRvecState(std::make_unique<QVxWAxRVECState>(&edit, *triad, 1), 1);
        edit.SetWindowText(L"5 MN");
    }
    std::wstring GetShown() const
    {
        CString text;
        edit.GetWindowText_Base(text);
        return text;
    }
    // Where the edit control's messages go once it is tied to the triad.
    CCmdTarget& State() { return *triad->GetRvecState(1)->GetController()->GetMessageTarget(); }

    QVxRealEditCtrl edit{part->GetUnitManager(), *KYxUnitSystem().InstanceLength()};
};

TEST_F(PanelField, BringsTheTriadAlong)
{
    // A click into the field makes its dimension the active one, along with the hot zone and the
    // input it belongs to.
    State().OnCmdMsg(RVEC_CLICKED, CN_RELAYED_EVENT, nullptr, nullptr);
    EXPECT_EQ(triad->ActiveDimension(), 1);
    EXPECT_EQ(triad->GetHotZone(), WAxTriadTypes::DragY);
    EXPECT_EQ(interactor->ActiveInput(), triad);
}

TEST_F(PanelField, ShowsDimensionsWhilePickingGoesOn)
{
    interactor->KeepTriadQuasiActive(true);
    interactor->QuasiActivate(triad);
    // Another input is active now, and the triad is only quasi-active. Showing its dimensions must
    // not change that arrangement.
    interactor->Activate(interactor->name);
    State().OnCmdMsg(RVEC_SHOW_DIMENSIONS, CN_RELAYED_EVENT, nullptr, nullptr);
    EXPECT_TRUE(triad->GetRvecState(1)->GetController()->IsActive());
    EXPECT_TRUE(interactor->KeepTriadQuasiActive());
}

TEST_F(PanelField, TakesTextsFromTheView)
{
    edit.SetSel(0, -1);
    // Differs from the text in the edit only by the case of one letter, so a comparison that
    // ignores case would take it for no change.
    triad->GetRvecState(1)->InsertText(L"5 mN");
    PumpMessages();
    EXPECT_EQ(GetShown(), L"5 mN") << "another unit";

    edit.SetSel(0, 1);
    // Opening the menu fixes the selection for the measurement: just the "5". What is selected
    // later doesn't count, so 20 replaces the number and the unit stays.
    State().OnCmdMsg(RVEC_MENU_OPENING, CN_RELAYED_EVENT, nullptr, nullptr);
    Measure(State(), L"20", [&] { edit.SetSel(0, -1); });
    EXPECT_EQ(GetShown(), L"20 mN") << "for what was selected when the menu opened";
    // An empty result leaves the text alone.
    Measure(State(), L"", [] {});
    EXPECT_EQ(GetShown(), L"20 mN");
}

TEST_F(PanelField, AsksTheTriadWhatIsAllowed)
{
    // Along Y the value has to be less than 3 cm, so 2 cm pass and 4 cm don't.
    triad->RestrictDragTo(WAxTriadTypes::DragY, WAx::Less, L"3 cm", WAx::NoRelation, L"",
                          WAxTriadValueRestriction::Always);
    for (const auto& [text, state] :
         {std::pair(L"2 cm", QVxRealEditCtrlBase::Valid), {L"4 cm", QVxRealEditCtrlBase::Invalid}}) {
        // The handler writes its verdict into this object. It starts as valid, so the second text
        // fails only if the triad is really asked.
        QVxValueTextChange change{text, QVxRealEditCtrlBase::Valid};
        State().OnCmdMsg(RVEC_TEXT_CHANGED, CN_RELAYED_EVENT, &change, nullptr);
        EXPECT_EQ(change.state, state);
    }
}
} // namespace
