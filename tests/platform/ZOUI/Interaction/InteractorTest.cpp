// Commands whose inputs are open at once: which one is active, who hears of changes, and how the command ends.
#include "../../KU/TestSelection.h"
#include "../../Pravik/Resources.h"
#include "Hands.h"
#include "KU/SelectionSetMgr.h"
#include "Pravik/RealEditWnd.h"
#include "Pravik/SelectButton.h"
#include "TestResources.h"
#include "VOData/GroupNode.h"
#include "Windows/Question.h"
#include "Windows/Text/Format.h"
#include "Workbench.h"
#include "ZOSrv/Resources.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/Editor.h"
#include "ZOUI/Interaction/Journal.h"
#include "ZOUI/Interaction/Select.h"
#include "ZOUI/Interaction/UIPanel.h"
#include "tqu/ValueImpl.h"

namespace {

std::string s_log;

std::string TakeLog()
{
    return std::exchange(s_log, {});
}

void Note(const std::string& what)
{
    s_log += (s_log.empty() ? "" : " ") + what;
}

std::string NameOf(const WAxInput* input)
{
    return input ? ToUtf8(input->InternalName()) : "none";
}

// --- A model and its change ------------------------------------------------------------------------------------------

class Mark : public TQuIDed
{
    TQU_META(Mark)

public:
    TQuValue<std::wstring> text{this, L"", "text"};
};
TQU_META_IMPL(Mark, TQuIDed)

class MarkReq : public ZOxChangeRequest
{
public:
    explicit MarkReq(std::wstring text) : ZOxChangeRequest(MSG_ZO_CHANGE, TQU_CHANGES_MODEL), m_text(std::move(text)) {}

    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        TQuNew<Mark>(document->GetTQuDb().MainSegment())->text = m_text;
        return m_text.ends_with(L"!") ? JAxResult(MSG_ZO_CHANGE) : JAxResult::Ok();
    }

private:
    std::wstring m_text;
};

// --- Inputs ----------------------------------------------------------------------------------------------------------

// Picks numbers: a digit is picked, Space ends the step.
class NumberSelect : public WAxSelect
{
public:
    NumberSelect(WAxInteractor* interactor, std::wstring name)
        : WAxSelect(interactor, std::move(name), L"Pick a number", WAxToken(L"Number"),
                    WAxSelectFactories::c_strDefault, L"")
    {
    }

    ZOxState* GetZedadaroState() override { return &m_step; }

private:
    class Step : public ZOxTargetState
    {
    public:
        explicit Step(NumberSelect& select) : m_target(select), m_select(select) {}
        YUxEventTarget* OnActivate() override
        {
            m_select.Interactor()->BroadcastActivation(&m_select);
            return &m_target;
        }
        void OnTerminate(int64_t) override { m_select.Interactor()->BroadcastDeactivation(&m_select); }

    private:
        class Target : public ZOxDocEventTarget
        {
        public:
            explicit Target(NumberSelect& select) : m_select(select) {}
            YUxTargetStatus OnEvent(YUxEvent* event) override
            {
                if (event->message != WM_KEYDOWN)
                    return ZOxDocEventTarget::OnEvent(event);
                if (event->wParam == VK_SPACE)
                    return yux::kDone;
                m_select.Add(Number(int(event->wParam - '0')), m_select.GetInputView());
                return yux::kContinue;
            }

        private:
            NumberSelect& m_select;
        };
        Target m_target;
        NumberSelect& m_select;
    };
    Step m_step{*this};
};

// Two values that are typed.
class Values : public WAxModifier
{
public:
    Values(WAxInteractor* interactor, std::wstring name) : WAxModifier(interactor, {}, std::move(name)) {}

    std::wstring Type() const override { return L"Values"; }
    WAxToken Value() const override { return texts[0]; }
    bool Satisfied() const override { return !texts[0].empty(); }
    PkGePoint3d Position() const override { return {}; }
    uint32_t Dimensions() const override { return 2; }
    uint32_t ActiveDimension() const override { return active; }
    void ActivateDimension(uint32_t dimension) override { active = dimension; }
    std::wstring GetDimensionText(uint32_t dimension) const override { return texts[dimension]; }
    void SetDimensionText_Old(uint32_t dimension, const std::wstring& text) override
    {
        SetDimensionText(nullptr, dimension, text);
    }
    void SetDimensionText(WAxInputView* source, uint32_t dimension, const std::wstring& text) override;
    bool GetValueState(uint32_t dimension) const override { return texts[dimension] != L"bad"; }
    void SetValueState(uint32_t, bool) override {}
    void QuasiActivate() override { Note(NameOf(this) + "~"); }
    void QuasiDeactivate(bool) override { Note(NameOf(this) + "!~"); }

    std::wstring texts[2];
    uint32_t active = kNoDimension;
};

class ValueArgs : public WAxEventArgs, public WAxIEventScripting
{
public:
    explicit ValueArgs(Values* subject, std::wstring text = {})
        : WAxEventArgs(DimensionTextChanged, subject), m_text(std::move(text))
    {
    }

    WAxIEventScripting* ScriptingSupport() override { return this; }
    std::string TypeName() const override { return "Typed"; }
    bool Record(KUxXmlElement& element, std::wstring*) override
    {
        element[L"Text"] = m_text;
        return true;
    }
    bool Initialize(const KUxXmlElement& element, std::wstring* error) override
    {
        if (!element.attribute_exists(L"Text")) {
            *error = L"No text";
            return false;
        }
        static_cast<Values*>(Subject())->SetDimensionText(nullptr, 0, element.attribute_value(L"Text"));
        return true;
    }

private:
    std::wstring m_text;
};

class ValueArgsFactory : public WAxEventArgsFactory
{
public:
    ValueArgsFactory() : WAxEventArgsFactory("Value", "Typed") {}
    std::unique_ptr<WAxEventArgs> Make(WAxInput* input) const override
    {
        auto* values = dynamic_cast<Values*>(input);
        return values ? std::make_unique<ValueArgs>(values) : nullptr;
    }
} const s_valueArgsFactory;

void Values::SetDimensionText(WAxInputView* source, uint32_t dimension, const std::wstring& text)
{
    texts[dimension] = text;
    UpdateAllViews(source, WAxInputView::AllViews, ValueArgs(this, text));
}

// --- The command -----------------------------------------------------------------------------------------------------

class MarkPanel : public WAxUIPanel
{
public:
    explicit MarkPanel(WAxInteractor* interactor) : WAxUIPanel(interactor, L"Mark", IDD_BLOCK_PANEL)
    {
        DescribeItem(IDC_PANEL_FACE, JEVxItemClass::SelectButton, L"first");
        DescribeItem(IDC_PANEL_EDGE, JEVxItemClass::SelectButton, L"second");
        DescribeItem(IDC_PANEL_HEIGHT, JEVxItemClass::RealEdit, L"values");
        DescribeItem(IDC_PANEL_NOTE, JEVxItemClass::RealEdit, L"values:1");
        DescribeItem(IDC_PANEL_WIDTH, JEVxItemClass::ComboBox, L"choice");
    }
    ~MarkPanel() override { Close(); }

    void OnUIInitialUpdated(WAxInput& input) override { Note(NameOf(&input) + "+"); }
    void OnUIDisconnect(WAxInput& input) override { Note(NameOf(&input) + "-"); }
};

class MarkInteractor : public WAxInteractor
{
public:
    explicit MarkInteractor(WAxCommand* command) : WAxInteractor(command)
    {
        UIArtifactsNode();
        AllowApply(true);
    }

    bool OnActivate() override { return canStart; }
    void OnTerminate() override { Note("end"); }
    void InputEventSink(WAxInput& input, WAxEventArgs& args) override
    {
        Note(NameOf(&input) + std::to_string(args.Event()));
        if (onEvent)
            onEvent(input, args);
    }
    SmartPtr<ZOxChangeRequest> DoCreateRequest(PreviewType type) override
    {
        return type == Final ? MakeCounted<MarkReq>(values->texts[0]) : nullptr;
    }
    void GeneratePreviewResult() override { Note("preview"); }
    std::unique_ptr<WAxUIPanel> CreateUIPanel() override
    {
        return hasPanel ? std::make_unique<MarkPanel>(this) : nullptr;
    }

    NumberSelect* first = new NumberSelect(this, L"first");
    NumberSelect* second = new NumberSelect(this, L"second");
    Values* values = new Values(this, L"values");
    WAxChoice* choice = new WAxChoice(this, L"choice");

    static inline bool canStart = true;
    static inline bool hasPanel = false;
    std::function<void(WAxInput&, WAxEventArgs&)> onEvent;
};

constexpr UINT kCommandId = 40123;

class MarkCmd : public WAxCommand
{
public:
    explicit MarkCmd(ZOxSceneDoc* document) : WAxCommand(document, kCommandId) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<MarkInteractor>(this); }
};

class InteractorTest : public Workbench
{
protected:
    InteractorTest()
    {
        Input::Reset();
        UI().AddCommand(WAxCommand::MakeFWCommand(std::make_unique<MarkCmd>(part)));
        MarkInteractor::canStart = true;
        MarkInteractor::hasPanel = false;
        Start();
    }

    void Start()
    {
        UI().OnCmdMsg(kCommandId, CN_COMMAND, nullptr, nullptr);
        PumpMessages();
        TakeLog();
    }
    MarkInteractor* Running() const
    {
        const WAxCommand* command = WAxCommand::GetActive(part);
        return command ? static_cast<MarkInteractor*>(command->RunningInteractor()) : nullptr;
    }
    std::string Active() const { return NameOf(Running()->ActiveInput()); }
    std::string AfterKeys(std::initializer_list<int> keys)
    {
        TakeLog();
        for (const int key : keys) {
            Input::KeyDown(key);
            Input::KeyUp(key);
            PumpMessages();
        }
        return TakeLog();
    }
    void FillIn()
    {
        AfterKeys({'1', VK_SPACE, '2', VK_SPACE});
        Running()->values->SetDimensionText(nullptr, 0, L"3 mm");
        Running()->choice->Add(L"red");
        Running()->choice->Set(0);
        PumpMessages();
        TakeLog();
    }
    std::string Marks() const
    {
        std::string marks;
        part->GetTQuDb().MainSegment().ForEach([&](TQuIDed& object) {
            if (const auto* mark = dynamic_cast<const Mark*>(&object))
                marks += ToUtf8(mark->text.Get()) + ";";
        });
        return marks;
    }
    size_t UndoSteps() const { return TQuTxnMgr::GetDoneTxns(&part->GetTQuDb()).size(); }
};

TEST_F(InteractorTest, TheFirstOpenInputIsActive)
{
    EXPECT_EQ(Active(), "first");
    EXPECT_TRUE(Running()->FullyInitialized());
    EXPECT_EQ(AfterKeys({'1'}), "first2") << "the preview has to wait for the others";
    EXPECT_EQ(Active(), "first") << "until its step ends";
    EXPECT_EQ(AfterKeys({VK_SPACE}), "first4 second3");

    Running()->second->Disabled(true);
    EXPECT_EQ(Active(), "values");
    Running()->second->Disabled(false);
    EXPECT_EQ(Active(), "values") << "the user is busy there";
    Running()->values->SetDimensionText(nullptr, 0, L"3 mm");
    EXPECT_EQ(Active(), "values") << "and may go on typing";
    Running()->Activate(Running()->choice);
    EXPECT_EQ(NameOf(Running()->PreviousActiveInput()), "values");
    Running()->choice->Add(L"red");
    Running()->choice->Set(0);
    EXPECT_EQ(Active(), "second");
    Running()->second->Optional(true);
    AfterKeys({VK_SPACE});
    EXPECT_EQ(Active(), "none");
    Running()->first->Clear(true, nullptr);
    Running()->OnTab(true);
    EXPECT_EQ(Active(), "values");
}

TEST_F(InteractorTest, PickingGoesOnWhileValuesAreTyped)
{
    Running()->KeepTriadQuasiActive(true);
    AfterKeys({'1', VK_SPACE, '2'});
    EXPECT_EQ(AfterKeys({VK_SPACE}), "second4 values~ second3");
    EXPECT_EQ(NameOf(Running()->QuasiActiveModifier()), "values");
    EXPECT_EQ(AfterKeys({'5'}), "second2");

    const auto press = [&](int key) {
        AfterKeys({key});
        return Running()->values->active;
    };
    EXPECT_EQ(press(VK_TAB), 0u);
    EXPECT_EQ(press(VK_TAB), 1u);
    EXPECT_EQ(press(VK_TAB), 0u) << "there are no other values";
}

// Views of a kind, which say what they hear.
class LoggingView : public WAxInputView
{
public:
    LoggingView(EType type, std::string name) : m_type(type), m_name(std::move(name)) {}
    EType GetType() const override { return m_type; }
    void OnInitialUpdate(WAxInput&) override { Note(m_name + "+"); }
    void OnUpdate(WAxInput&, WAxInputView*, WAxEventArgs&) override { Note(m_name); }
    void OnDisconnect(WAxInput&) override { Note(m_name + "!"); }

private:
    EType m_type;
    std::string m_name;
};

TEST_F(InteractorTest, ChangesGoToTheOtherViewsAndThenToTheInteractor)
{
    LoggingView panel(WAxInputView::PanelView, "panel"), triad(WAxInputView::TriadView, "triad");
    WAxChoice& choice = *Running()->choice;
    choice.Add(L"red");
    choice.Add(L"green");
    TakeLog();
    choice.RegisterView(&panel);
    choice.RegisterView(&triad);
    EXPECT_EQ(choice.PanelView(), &panel);
    EXPECT_EQ(TakeLog(), "panel+ triad+");

    choice.Set(1);
    EXPECT_EQ(TakeLog(), "panel triad choice2");
    choice.Set(1);
    EXPECT_EQ(TakeLog(), "") << "it is chosen already";
    choice.Set(0, &panel);
    EXPECT_EQ(TakeLog(), "triad choice2");
    choice.Set_Old(1, WAxInputView::PanelView);
    EXPECT_EQ(TakeLog(), "panel");
    choice.Set_Old(0, 0);
    EXPECT_EQ(TakeLog(), "");
    EXPECT_FALSE(choice.Set(2));
    choice.Remove_Old(7, WAxInputView::AllViews);
    EXPECT_EQ(choice.Values().size(), 2u);

    choice.UnRegisterView(&triad);
    Running()->StartChangingInputs();
    Running()->RemoveDuringChange(&choice);
    Running()->EndChangingInputs();
    EXPECT_EQ(TakeLog(), "panel!");
    EXPECT_EQ(Running()->Input(L"choice"), nullptr);
}

TEST_F(InteractorTest, ThePreviewIsMadeOnceForAllChanges)
{
    FillIn();
    Running()->choice->Add(L"blue");
    Running()->choice->Set(1);
    Running()->values->SetDimensionText(nullptr, 0, L"4 mm");
    PumpMessages();
    EXPECT_EQ(TakeLog(), "choice17 choice2 values30 preview");
    Running()->values->SetDimensionText(nullptr, 1, L"bad");
    PumpMessages();
    EXPECT_EQ(TakeLog(), "values30");
}

TEST_F(InteractorTest, EnterMakesTheChange)
{
    EXPECT_EQ(AfterKeys({VK_RETURN}), "") << "inputs are missing";
    FillIn();
    Running()->values->SetDimensionText(nullptr, 1, L"bad");
    AfterKeys({VK_RETURN});
    ASSERT_TRUE(Running());
    Running()->values->SetDimensionText(nullptr, 1, L"");

    GiveAnswer(L"OK");
    Running()->values->SetDimensionText(nullptr, 0, L"no!");
    AfterKeys({VK_RETURN});
    ASSERT_TRUE(Running()) << "the user can correct it";
    EXPECT_EQ(Marks(), "");

    Running()->values->SetDimensionText(nullptr, 0, L"5 mm");
    AfterKeys({VK_RETURN});
    EXPECT_FALSE(Running());
    EXPECT_EQ(Marks(), "5 mm;");
    EXPECT_EQ(UndoSteps(), 1u);
}

TEST_F(InteractorTest, ApplyBeginsAnewAndEscLeavesNothingBehind)
{
    const size_t nodes = part->GetSceneRoot()->GetChildren().size();
    const size_t sets = part->GetSelectionSetMgr()->GetSelectionSets().size();
    FillIn();
    Running()->OnPlus();
    PumpMessages();
    ASSERT_TRUE(Running());
    EXPECT_EQ(Marks(), "3 mm;");
    EXPECT_EQ(Active(), "first");
    EXPECT_EQ(Running()->first->SelectedCount(), 0u);
    EXPECT_EQ(part->GetSceneRoot()->GetChildren().size(), nodes);
    EXPECT_EQ(part->GetSelectionSetMgr()->GetSelectionSets().size(), sets);

    EXPECT_EQ(AfterKeys({'7', VK_ESCAPE}), "first2 first4 end");
    EXPECT_FALSE(Running());
    EXPECT_EQ(UndoSteps(), 1u);
    EXPECT_EQ(part->GetSceneRoot()->GetChildren().size(), nodes - 1);
    EXPECT_EQ(part->GetSelectionSetMgr()->GetSelectionSets().size(), sets - 2);
}

TEST_F(InteractorTest, APanelShowsTheInputsAndChangesThem)
{
    const TestResources resources;
    MarkInteractor::hasPanel = true;
    Start();
    ASSERT_TRUE(Running()->IsPropertyPanel());
    WAxUIPanel& panel = *Running()->GetUIPanel();
    const auto textOf = [&](int id) {
        CString text;
        panel.GetDlgItemText(id, text);
        return text;
    };
    const auto isDown = [&](int id) { return panel.IsDlgButtonChecked(id) != 0; };
    EXPECT_TRUE(isDown(IDC_PANEL_FACE));
    EXPECT_FALSE(panel.GetItem(IDOK)->IsWindowEnabled());

    view->SetFocus();
    AfterKeys({'1', VK_SPACE});
    EXPECT_EQ(textOf(IDC_PANEL_FACE), L"Face \u2713");
    EXPECT_FALSE(isDown(IDC_PANEL_FACE));
    EXPECT_TRUE(isDown(IDC_PANEL_EDGE));
    Click(*panel.GetItem(IDC_PANEL_FACE), {5, 5});
    EXPECT_EQ(Active(), "first");
    EXPECT_FALSE(isDown(IDC_PANEL_EDGE));
    Running()->second->Add(Number(3), nullptr);

    Click(*panel.GetItem(IDC_PANEL_HEIGHT), {5, 5});
    Type(L"6 mm");
    EXPECT_EQ(Running()->values->texts[0], L"6 mm");
    Running()->values->SetDimensionText(nullptr, 1, L"bad");
    EXPECT_EQ(textOf(IDC_PANEL_NOTE), L"bad");
    EXPECT_EQ(static_cast<JEVxEdit*>(panel.GetItem(IDC_PANEL_NOTE))->GetState(), JEVxEdit::Error);
    Running()->values->SetDimensionText(nullptr, 1, L"");

    Running()->choice->Add(L"red");
    Running()->choice->Add(L"green");
    panel.GetItem(IDC_PANEL_WIDTH)->SetFocus();
    AfterKeys({VK_DOWN, VK_DOWN});
    EXPECT_EQ(Running()->choice->GetText(), L"green");
    EXPECT_TRUE(panel.GetItem(IDOK)->IsWindowEnabled());

    TakeLog();
    Click(*panel.GetItem(IDOK), {5, 5});
    EXPECT_FALSE(Running());
    EXPECT_THAT(TakeLog(), testing::HasSubstr("values-"));
    EXPECT_EQ(Marks(), "6 mm;");
}

TEST_F(InteractorTest, AHandlerMayEndTheCommand)
{
    Running()->onEvent = [&](WAxInput&, WAxEventArgs& args) {
        if (args.Event() == WAxEventArgs::Changed)
            Running()->OnEscape();
    };
    AfterKeys({'1'});
    EXPECT_FALSE(Running());

    MarkInteractor::canStart = false;
    Start();
    EXPECT_FALSE(Running());
    EXPECT_FALSE(UI().IsCommandContext());
}

TEST_F(InteractorTest, TheJournalPlaysWhatTheUserTyped)
{
    WAxJournal::Start();
    Running()->values->SetDimensionText(nullptr, 0, L"1 < \"2\"");
    Running()->choice->Add(L"red"); // doesn't script itself
    const std::wstring text = WAxJournal::Stop().xml();
    Running()->values->texts[0].clear();

    KUxXmlElement journal;
    ASSERT_TRUE(journal.xml(text));
    ASSERT_EQ(journal.GetChildren().size(), 1u);
    std::wstring error;
    EXPECT_TRUE(WAxJournal::Play(journal, *Running(), &error));
    EXPECT_EQ(Running()->values->texts[0], L"1 < \"2\"");

    const std::pair<const wchar_t*, const wchar_t*> cases[] = {
        {L"<Journal><Typed Input='values'/></Journal>", L"No text"},
        {L"<Journal><Typed Input='gone' Text='1'/></Journal>", L"There is no input gone"},
        {L"<Journal><Sung Input='values' Text='1'/></Journal>", L"Unknown event Sung"},
        {L"<Journal><Typed Input='first' Text='1'/></Journal>", L"Unknown event Typed"},
    };
    for (const auto& [broken, message] : cases) {
        ASSERT_TRUE(journal.xml(broken));
        error.clear();
        EXPECT_FALSE(WAxJournal::Play(journal, *Running(), &error));
        EXPECT_EQ(error, message);
    }
    EXPECT_FALSE(journal.xml(L"<Journal>"));
}

} // namespace
