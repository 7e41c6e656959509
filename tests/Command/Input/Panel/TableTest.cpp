// Tables as inputs of commands: rows with inputs of their own, and what the command hears of them.
#include "Command/Input/Panel/Table.h"
#include "Command/Input/Panel/TableEventArgs.h"
#include "JAxShared/XmlElement.h"
#include "Windows/Text/Format.h"
#include "Workbench.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/InputFactory.h"
#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Interaction/Select.h"

using Cell = WAxTableCellPosition;

namespace {

// A value with one field.
class Height : public WAxModifier
{
public:
    Height(WAxInteractor* interactor, std::wstring name) : WAxModifier(interactor, {}, std::move(name)) {}

    std::wstring Type() const override { return L"Height"; }
    WAxToken Value() const override { return {text}; }
    // This input never keeps anything waiting, so when a table isn't satisfied, the reason lies in
    // the table.
    bool Satisfied() const override { return true; }
    PkGePoint3d Position() const override { return {}; }
    uint32_t Dimensions() const override { return 1; }
    uint32_t ActiveDimension() const override { return 0; }
    void ActivateDimension(uint32_t) override {}
    std::wstring GetDimensionText(uint32_t) const override { return text; }
    void SetDimensionText_Old(uint32_t, const std::wstring& value) override { SetDimensionText(nullptr, 0, value); }
    // The text is stored before the views are told, so they read the new value. It isn't compared
    // with the old one: setting the same text reports again. Dragged is the 6 in the logs below.
    void SetDimensionText(WAxInputView* source, uint32_t, const std::wstring& value) override
    {
        text = value;
        UpdateAllViews(source, WAxInputView::AllViews, WAxEventArgs(WAxEventArgs::Dragged, this));
    }
    bool GetValueState(uint32_t) const override { return true; }
    void SetValueState(uint32_t, bool) override {}
    void QuasiActivate() override {}
    void QuasiDeactivate(bool) override {}

    std::wstring text;
};

// Must be declared before the factory below, which takes its address. Height and Default are the
// names by which the column in TableInteractor asks for this input.
WAxInputTypeFactory s_heights(L"Height");
const class : public WAxInputFactory
{
public:
    using WAxInputFactory::WAxInputFactory;
    WAxInput* Create(WAxInteractor* interactor, const std::wstring& name) const override
    {
        return new Height(interactor, name);
    }
} s_heightFactory{&s_heights, L"Default"};

class TableInteractor : public WAxInteractor
{
public:
    using WAxInteractor::WAxInteractor;

    // Writes an event as its number, and one from an input in a row as "44(6 in 0)": event 44 of
    // the table, carrying event 6 of the input in row 0. The check fails if an input of a row or
    // column reports here directly instead of through the table.
    void InputEventSink(WAxInput& input, WAxEventArgs& args) override
    {
        log << (log.tellp() > 0 ? " " : "") << args.Event();
        if (const auto* child = dynamic_cast<WAxTableChildEventArgs*>(&args))
            log << "(" << child->ChildEventArgs().Event() << " in " << child->Cell().row << ")";
        EXPECT_EQ(input.InputType(), WAxInput::TableInput);
    }
    std::string TakeLog()
    {
        // Clearing also sets the write position back to 0, so the next entry gets no leading
        // space.
        const std::string text = log.str();
        log.str({});
        return text;
    }

    // Declared before the inputs, so it is ready should one of them report while it is being made.
    std::ostringstream log;
    // Must be declared before the table, whose third column takes this pointer when it is built.
    WAxSwitch* onOff = new WAxSwitch(this, L"OnOff");
    // One column of each sort: text alone, an input made for each row, and one input shared by all
    // rows.
    WAxTable* table = new WAxTable(this, L"Rows",
                                   {WAxTableColumnDef(L"Note"),
                                    WAxTableColumnDef(L"Height", WAxColInputState::PerRow, L"Height", L"Default"),
                                    WAxTableColumnDef(L"On", onOff)});
};

class TableCmd : public WAxCommand
{
public:
    explicit TableCmd(ZOxSceneDoc* document) : WAxCommand(document, 40126) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<TableInteractor>(this); }
};

class TableTest : public Workbench
{
protected:
    TableTest()
    {
        UI().AddCommand(WAxCommand::MakeFWCommand(std::make_unique<TableCmd>(part)));
        UI().OnCmdMsg(40126, CN_COMMAND, nullptr, nullptr);
        PumpMessages();
        // TableCmd creates no other interactor, so the static cast holds.
        interactor = static_cast<TableInteractor*>(WAxCommand::GetActive(part)->RunningInteractor());
        table = interactor->table;
        table->OnUIInitialUpdated();
    }

    // Null if the cell has no input or one of another type.
    Height* HeightAt(int row) const { return dynamic_cast<Height*>(table->GetInput({row, 1})); }
    // A row with nothing but a height reads ",9 mm,;". The last cell is recognised by its address,
    // as two cells may hold the same text.
    std::string Texts() const
    {
        std::string texts;
        for (const auto& row : *table)
            for (const WAxTableCellValue& cell : row->GetCells())
                texts += ToUtf8(cell.text) + (&cell == &row->GetCells().back() ? ";" : ",");
        return texts;
    }

    // Views hear what comes from the program.
    class Listener : public WAxInputView
    {
    public:
        EType GetType() const override { return PanelView; }
        void OnUpdate(WAxInput&, WAxInputView*, WAxEventArgs& args) override
        {
            log += (log.empty() ? "" : " ") + std::to_string(args.Event());
        }
        std::string Take() { return std::exchange(log, {}); }
        std::string log;
    } panel;
    TableInteractor* interactor;
    WAxTable* table;
};

TEST_F(TableTest, RowsBringTheirInputs)
{
    table->RegisterView(&panel);
    // An empty table counts as cleared, but the views hear nothing because nothing has gone.
    EXPECT_TRUE(table->DeleteAllRows());
    EXPECT_EQ(panel.Take(), "");
    ASSERT_TRUE(table->AddRow({L"a", L"5 mm", L"1"}));
    // Cells without a text stay empty. Row a moves from 0 to 1 and takes its input along, which is
    // why its 5 mm is found at 1 below.
    ASSERT_TRUE(table->InsertRow(0, {L"b"}));
    EXPECT_FALSE(table->InsertRow(3, {}));
    EXPECT_EQ(panel.Take(), "4 38 38") << "the command waits for a row no longer";
    EXPECT_EQ(HeightAt(1)->text, L"5 mm");
    EXPECT_EQ(HeightAt(1)->InternalName(), L"Rows" + table->GetRowName(1) + L"Height");
    EXPECT_EQ(HeightAt(0)->text, L"");
    EXPECT_TRUE(interactor->onOff->Get());
    EXPECT_EQ(table->IndexOfRow(HeightAt(1), 1), 1);

    // The name is copied first, as the input goes away with its row.
    const std::wstring gone = HeightAt(0)->InternalName();
    EXPECT_TRUE(table->DeleteRow(0));
    // One row is left, so index 1 is out of range. The single 39 below shows that the failed call
    // tells the views nothing.
    EXPECT_FALSE(table->DeleteRow(1));
    EXPECT_FALSE(interactor->Input(gone));
    EXPECT_EQ(panel.Take(), "39");
    EXPECT_EQ(Texts(), "a,5 mm,1;");
}

TEST_F(TableTest, TextsAndInputsStayInStep)
{
    table->AddRow({});
    table->AddRow({});
    table->RegisterView(&panel);
    table->SetCellValue({1, 1}, L"7 mm");
    EXPECT_EQ(HeightAt(1)->text, L"7 mm");
    // The same text is no change: the call returns false and adds no event to the 42 from before.
    EXPECT_FALSE(table->SetCellValue({1, 1}, L"7 mm"));
    EXPECT_TRUE(table->SetCellValueState({1, 1}, false));
    // Height itself still says it is satisfied; the state of the cell is enough to hold the table
    // back.
    EXPECT_FALSE(table->Satisfied());
    EXPECT_EQ(panel.Take(), "42 43") << "the input doesn't answer";

    interactor->TakeLog();
    // The other direction: a text set on the input has to arrive in the cell.
    HeightAt(0)->SetDimensionText(nullptr, 0, L"9 mm");
    EXPECT_EQ(interactor->TakeLog(), "44(6 in 0)") << "the command hears of it once, through the table";
    EXPECT_EQ(Texts(), ",9 mm,;,7 mm,;");

    interactor->onOff->Set(true);
    EXPECT_EQ(interactor->TakeLog(), "") << "it stands for the active row, and there is none";
    table->ActivateRow(1);
    // The shared switch now writes to row 1 only. Row 0 keeps its empty cell, as it was never
    // active while the switch changed.
    interactor->onOff->Set(false);
    EXPECT_EQ(interactor->TakeLog(), "44(2 in 1)");
    EXPECT_EQ(Texts(), ",9 mm,;,7 mm,0;");

    interactor->StartChangingInputs();
    interactor->RemoveDuringChange(interactor->onOff);
    interactor->EndChangingInputs();
    EXPECT_FALSE(table->GetInput({1, 2})) << "the column has forgotten it";
    // A cell without an input still takes a text.
    EXPECT_TRUE(table->SetCellValue({1, 2}, L"1"));
}

TEST_F(TableTest, OneRowAndOneCellAreWorkedOn)
{
    for (int i = 0; i < 3; ++i)
        table->AddRow({});
    table->RegisterView(&panel);
    EXPECT_TRUE(table->BeginEditCell({1, 1}));
    // Only the first event is compared, as activating the row and its input may add others.
    EXPECT_EQ(panel.Take().substr(0, 2), "40");
    EXPECT_EQ(table->GetActiveRowIndex(), 1);
    EXPECT_EQ(interactor->ActiveInput(), HeightAt(1));
    // The columns are 0 to 2. The refused call leaves the edit of {1, 1} open, so EndEditCell
    // still succeeds once.
    EXPECT_FALSE(table->BeginEditCell({1, 3}));
    EXPECT_TRUE(table->EndEditCell());
    EXPECT_EQ(interactor->ActiveInput(), nullptr);
    EXPECT_FALSE(table->EndEditCell());

    // Activating an input from outside the table starts the edit of its cell, with no call to
    // BeginEditCell.
    interactor->Activate(HeightAt(2));
    EXPECT_EQ(table->GetEditingCellPos(), (Cell{2, 1})) << "the user works there now";
    panel.Take();
    EXPECT_TRUE(table->HighlightRow(0));
    // Highlighting the same row again succeeds but sends no second 107.
    EXPECT_TRUE(table->HighlightRow(0));
    EXPECT_FALSE(table->HighlightRow(3));
    EXPECT_EQ(panel.Take(), "107");
}

TEST_F(TableTest, TheUserGoesFromInputToInputInARow)
{
    // From here interactor->table is the new table, while table still means the first one. The row
    // added next therefore goes to the first, and the new one, still empty, is the active input.
    interactor->table = new WAxTable(
        interactor, L"More",
        {WAxTableColumnDef(L"Kind", WAxColInputState::PerRow, L"Choice", WAxChoiceFactories::c_strDefault),
         WAxTableColumnDef(L"Face", WAxColInputState::PerRow, L"Select", WAxSelectFactories::c_strDefault)});
    table->AddRow({});
    const WAxTable& more = *interactor->table;
    EXPECT_EQ(interactor->ActiveInput(), &more) << "it has no row yet";
    interactor->table->AddRow({});
    auto* kind = dynamic_cast<WAxChoice*>(more.GetInput({0, 0}));
    ASSERT_TRUE(kind);
    EXPECT_EQ(interactor->ActiveInput(), kind);
    kind->Add(L"new");
    kind->Add(L"joined");
    // Index 1 is "joined", and the cell keeps the index as its text. With the choice made, the
    // next input of the row becomes active.
    kind->Set(1);
    EXPECT_EQ(more.GetCellValue({0, 0}), L"1");
    EXPECT_EQ(interactor->ActiveInput(), more.GetInput({0, 1}));
}

TEST_F(TableTest, PlaysWhatWasRecorded)
{
    table->AddRow({L"a", L"1 mm"});
    table->AddRow({L"b", L"2 mm"});
    table->ActivateRow(1);
    KUxXmlElement recorded(L"Table");
    table->ExportProperties(recorded, nullptr);
    const std::string texts = Texts();

    // Leaves b with 3 mm and c, against the recorded a with 1 mm and b with 2 mm.
    table->DeleteRow(0);
    table->SetCellValue({0, 1}, L"3 mm");
    table->AddRow({L"c"});
    // Each step does one thing: rows go, rows come, then texts follow.
    const std::string steps[] = {"b,3 mm,;", "a,1 mm,;b,3 mm,;", texts};
    // Three imports are needed: c goes, a comes back, then b returns to 2 mm. Row b is matched
    // although its index differs from the recorded one, and it keeps 3 mm until the last step.
    for (const std::string& step : steps) {
        EXPECT_TRUE(table->ImportProperties(recorded, nullptr));
        EXPECT_EQ(Texts(), step);
    }
    EXPECT_EQ(HeightAt(1)->text, L"2 mm");
    EXPECT_EQ(table->GetActiveRowIndex(), 1);

    KUxXmlElement described(L"Input");
    table->DescribeUsingXml(described);
    table->DeleteAllRows();
    // Unlike the import, a single call brings back rows, texts and inputs, here into an empty
    // table.
    EXPECT_TRUE(table->UpdateFromXml(described, nullptr));
    EXPECT_EQ(Texts(), texts);
    ASSERT_TRUE(HeightAt(0));
    EXPECT_EQ(HeightAt(0)->text, L"1 mm");
}

} // namespace
