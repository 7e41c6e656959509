// The panels of modeling commands: fields that belong to triads, and tables.
#include "Command/Input/Panel/UIPanel.h"
#include "../../../platform/Pravik/Resources.h"
#include "Command/Input/Panel/Table.h"
#include "Command/Input/Panel/TableEventArgs.h"
#include "Command/Input/Triad.h"
#include "Command/Input/WAxRVECState.h"
#include "Hands.h"
#include "Pravik/RealEditWnd.h"
#include "Pravik/SelectButton.h"
#include "TestResources.h"
#include "Workbench.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/Editor.h"
#include "ZOUI/Interaction/InputFactory.h"
#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Interaction/Select.h"
#include "ZOUI/Interaction/TriadFactories.h"
#include "ky/Part/Part.h"

namespace {
using namespace std::string_literals;

class RowsPanel : public QVxUIPanel
{
public:
    explicit RowsPanel(WAxInteractor* interactor) : QVxUIPanel(interactor, L"Rows", IDD_BLOCK_PANEL)
    {
        DescribeItem(IDC_PANEL_HEIGHT, JEVxItemClass::RealEdit, L"Lift");
        DescribeItem(IDC_PANEL_ROWS, JEVxItemClass::Table, L"Rows");
    }
    ~RowsPanel() override { Close(); }

    int OnInitNewControl(JEVxWndContainer*, JEVxWnd*) override { return 1; }
};

class RowsInteractor : public WAxInteractor
{
public:
    using WAxInteractor::WAxInteractor;

    std::unique_ptr<WAxUIPanel> CreateUIPanel() override { return std::make_unique<RowsPanel>(this); }
    void InputEventSink(WAxInput&, WAxEventArgs& args) override
    {
        if (const auto* click = dynamic_cast<WAxTableClickedArgs*>(&args))
            clicks.push_back({int(args.Event()), click->Row(), click->Column()});
    }

    WAxTriad* lift = WAxTriad::MakeFromTriadFactory(WAxTriadFactories::c_strZAxisTranslate, this, L"Lift");
    WAxTriad* depth = WAxTriad::MakeFromTriadFactory(WAxTriadFactories::c_strZAxisTranslate, this, L"Depth");
    WAxTable* table =
        new WAxTable(this, L"Rows",
                     {WAxTableColumnDef(L"Note"),
                      WAxTableColumnDef(L"Face", WAxColInputState::PerRow, WAxSelect::SelectTypeFactory()->Type(),
                                        WAxSelectFactories::c_strFace),
                      WAxTableColumnDef(L"Height", WAxColInputState::PerRow, WAxTriad::TriadTypeFactory()->Type(),
                                        WAxTriadFactories::c_strZAxisTranslate),
                      WAxTableColumnDef(L"Depth", depth)});
    std::vector<std::array<int, 3>> clicks;
};

class RowsCmd : public WAxCommand
{
public:
    explicit RowsCmd(ZOxSceneDoc* document) : WAxCommand(document, 40127) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<RowsInteractor>(this); }
};

class UIPanelTest : public Workbench
{
protected:
    UIPanelTest()
    {
        Input::Reset();
        KYxPart::Create(part->GetTQuDb());
        UI().AddCommand(WAxCommand::MakeFWCommand(std::make_unique<RowsCmd>(part)));
        UI().OnCmdMsg(40127, CN_COMMAND, nullptr, nullptr);
        PumpMessages();
        interactor = static_cast<RowsInteractor*>(WAxCommand::GetActive(part)->RunningInteractor());
        panel = static_cast<RowsPanel*>(interactor->GetUIPanel());
        control = dynamic_cast<JEVxTable::JEVxTableWnd*>(panel->GetItem(IDC_PANEL_ROWS));
        table = interactor->table;
    }

    void ClickCell(int row, int column) const { Click(*control->GetControl(row, column), {5, 5}); }
    std::wstring TextOf(int row, int column) const
    {
        CString text;
        control->GetControl(row, column)->GetWindowText(text);
        return text;
    }
    WAxTriad* HeightOf(int row) const { return dynamic_cast<WAxTriad*>(table->GetInput({row, 2})); }

    const TestResources resources;
    RowsInteractor* interactor;
    RowsPanel* panel;
    JEVxTable::JEVxTableWnd* control;
    WAxTable* table;
};

// --- A text that stands in the toolbar, too

class NamePanel : public QVxUIPanel
{
public:
    explicit NamePanel(WAxInteractor* interactor) : QVxUIPanel(interactor, L"Names", IDD_BLOCK_PANEL)
    {
        DescribeItem(IDC_PANEL_HEIGHT, JEVxItemClass::Edit, L"Name");
    }
    ~NamePanel() override { Close(); }
};

class NameInteractor : public WAxInteractor
{
public:
    explicit NameInteractor(WAxCommand* command) : WAxInteractor(command)
    {
        ZOxMiniToolbar::AddMiniToolbar(L"NameFields");
        ZOxMiniToolbar layout(L"NameFields");
        layout.AddItem(L"Name", ZOxMiniToolbar::ValueEdit);
        MiniToolbarName(L"NameFields");
        SynchronizeInputToMTBItem(L"Name", name);
    }

    std::unique_ptr<WAxUIPanel> CreateUIPanel() override { return std::make_unique<NamePanel>(this); }

    WAxEditor* name = new WAxEditor(this, L"Name");
};

class NameCmd : public WAxCommand
{
public:
    explicit NameCmd(ZOxSceneDoc* document) : WAxCommand(document, 40128) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<NameInteractor>(this); }
};

TEST_F(UIPanelTest, ATextIsTheSameInToolbarAndPanel)
{
    UI().AddCommand(WAxCommand::MakeFWCommand(std::make_unique<NameCmd>(part)));
    UI().OnCmdMsg(40128, CN_COMMAND, nullptr, nullptr);
    PumpMessages();
    auto& names = static_cast<NameInteractor&>(*WAxCommand::GetActive(part)->RunningInteractor());
    JEVxWnd& field = *names.GetUIPanel()->GetItem(IDC_PANEL_HEIGHT);
    ZOxMiniToolbar& toolbar = *ZOxMiniToolbar::GetVisibleToolbars().back();
    const auto getTexts = [&] {
        CString inPanel;
        field.GetWindowText(inPanel);
        return std::pair<std::wstring, std::wstring>(inPanel,
                                                     toolbar.FindItem(L"Name")->GetText(ZOxMiniToolbar::ValueText));
    };

    field.SetFocus();
    Input::Type(L"ab");
    PumpMessages();
    EXPECT_EQ(getTexts(), std::pair(L"ab"s, L"ab"s));
    EXPECT_EQ(names.name->Get(), L"");
    PumpMessagesFor(600);
    EXPECT_EQ(names.name->Get(), L"ab");
    Input::Type(L"c");
    PumpMessages();
    EXPECT_EQ(getTexts(), std::pair(L"abc"s, L"abc"s)) << "the user goes on where he was";

    toolbar.SetItemInfo(L"Name", ZOxMiniToolbar::HasFocus, uint64_t(true));
    toolbar.SetItemInfo(L"Name", ZOxMiniToolbar::SelectsAll, uint64_t(true));
    Input::Type(L"d");
    PumpMessages();
    EXPECT_EQ(getTexts(), std::pair(L"d"s, L"d"s));
}

TEST_F(UIPanelTest, AFieldBelongsToItsTriadWhileThePanelIsOpen)
{
    QVxWAxRVECState* state = interactor->lift->GetRvecState(0);
    ASSERT_TRUE(state);
    panel->GetItem(IDC_PANEL_HEIGHT)->SendMessage(EM_SETSEL, 0, -1);
    state->InsertText(L"4 mm"); // measured, or taken from a dimension
    PumpMessages();
    EXPECT_EQ(interactor->lift->GetDimensionText(0), L"4 mm");
    panel->Close();
    EXPECT_FALSE(interactor->lift->GetRvecState(0));
}

TEST_F(UIPanelTest, TheTableShowsItsRows)
{
    table->AddRow({L"low", L"", L"5 mm"});
    table->InsertRow(0, {L"high"});
    ASSERT_EQ(control->GetRowCount(), 2);
    EXPECT_EQ(TextOf(1, 0), L"low");
    EXPECT_TRUE(dynamic_cast<JEVxSelectButton*>(control->GetControl(1, 1)));
    EXPECT_EQ(TextOf(1, 2), L"5 mm");
    EXPECT_TRUE(HeightOf(0)->GetRvecState(0));

    table->SetCellValue({0, 0}, L"higher");
    table->SetCellValue({0, 2}, L"7 mm");
    EXPECT_EQ(TextOf(0, 0), L"higher");
    EXPECT_EQ(TextOf(0, 2), L"7 mm");
    table->SetCellValueState({0, 0}, false);
    EXPECT_EQ(dynamic_cast<JEVxEdit*>(control->GetControl(0, 0))->GetState(), JEVxEdit::Error);
    table->ActivateRow(1);
    EXPECT_EQ(control->GetActiveRow(), 1);
    table->DeleteRow(0);
    ASSERT_EQ(control->GetRowCount(), 1);
    EXPECT_EQ(TextOf(0, 0), L"low");
    EXPECT_EQ(control->GetActiveRow(), 0);
}

TEST_F(UIPanelTest, TheUserWorksInTheCells)
{
    table->AddRow({});
    table->AddRow({});
    ClickCell(1, 0);
    EXPECT_EQ(table->GetActiveRowIndex(), 1);
    Type(L"a note");
    EXPECT_EQ(table->GetCellValue({1, 0}), L"a note");
    ClickCell(0, 2);
    EXPECT_EQ(table->GetEditingCellPos(), (WAxTableCellPosition{0, 2}));
    control->GetControl(0, 2)->SendMessage(EM_SETSEL, 0, -1);
    Type(L"3 mm");
    EXPECT_EQ(HeightOf(0)->GetDimensionText(0), L"3 mm");
    EXPECT_EQ(TextOf(0, 2), L"3 mm");

    Press({VK_TAB});
    EXPECT_EQ(CWnd::GetFocus(), control->GetControl(1, 2));
    interactor->clicks.clear();
    ClickCell(1, 1);
    EXPECT_EQ(interactor->ActiveInput(), table->GetInput({1, 1}));
    EXPECT_EQ(table->GetActiveRowIndex(), 1);
    const std::vector<std::array<int, 3>> expected{{WAxEventArgs::CellClicked, 1, 1},
                                                   {WAxEventArgs::CellButtonClicked, 1, 1}};
    EXPECT_EQ(interactor->clicks, expected);
    ClickCell(0, 1);
    const auto isDown = [&](int row) {
        return dynamic_cast<JEVxSelectButton*>(control->GetControl(row, 1))->GetDownState();
    };
    EXPECT_TRUE(isDown(0));
    EXPECT_FALSE(isDown(1)) << "one is picked for at a time";
}

TEST_F(UIPanelTest, RowsShareATriad)
{
    table->AddRow({L"", L"", L"", L"2 mm"});
    table->AddRow({L"", L"", L"", L"3 mm"});
    const WAxTriad& depth = *interactor->depth;
    for (const auto& [row, text, next] :
         {std::tuple(0, L"2 mm", L"4 mm"), {1, L"3 mm", L"5 mm"}, {0, L"4 mm", L"6 mm"}}) {
        ClickCell(row, 3);
        EXPECT_EQ(depth.GetDimensionText(0), text) << "it stands for the active row";
        control->GetControl(row, 3)->SendMessage(EM_SETSEL, 0, -1);
        depth.GetRvecState(0)->InsertText(next);
        PumpMessages();
        EXPECT_EQ(table->GetCellValue({row, 3}), next);
    }
    EXPECT_EQ(TextOf(1, 3), L"5 mm");
}

} // namespace
