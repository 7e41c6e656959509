// The triad as an input of a command: what the command hears of drags and typed values, and what the journal keeps.
#include "../../platform/KU/TestSelection.h"
#include "Command/Input/CursorDLNode.h"
#include "Command/Input/OriginSelectorBase.h"
#include "Command/Input/TriadEventArgs.h"
#include "Command/Input/WAxRVECState.h"
#include "Command/Input/WAxSelect.h"
#include "Command/Input/WAxTriadModifierImpl.h"
#include "PickBench.h"
#include "Windows/Question.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/Resources.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/Journal.h"
#include "ky/Part/Part.h"

namespace {
using T = WAxTriadTypes;
using Limit = WAxTriadValueRestriction;

constexpr UINT kCommandId = 40125;

class ShiftReq : public ZOxChangeRequest
{
public:
    ShiftReq() : ZOxChangeRequest(MSG_ZO_CHANGE, TQU_CHANGES_MODEL) {}
    JAxResult _Execute(ZOxSceneDoc*) override { return JAxResult(MSG_ZO_CHANGE); } // always fails
};

class ShiftInteractor : public WAxInteractor
{
public:
    explicit ShiftInteractor(WAxCommand* command) : WAxInteractor(command)
    {
        KeepTriadQuasiActive(true);
        triad->GetTriadView()->SelectableTriadSegments(kZones);
        triad->GetTriadView()->SetManipulatorVisibility(true);
    }

    void InputEventSink(WAxInput&, WAxEventArgs& args) override
    {
        std::string text = std::to_string(args.Event());
        if (const auto* step = dynamic_cast<const WAxTriadDragStepEventArgs*>(&args))
            text += ":" + ToUtf8(step->Equation1()) + (step->ProgrammaticDrag() ? "!" : "");
        if (heard.empty() || heard.back() != text)
            heard.push_back(text);
        if (auto* question = dynamic_cast<WAxPreEventArgs*>(&args); question && args.Event() == refused)
            question->Reject();
    }
    SmartPtr<ZOxChangeRequest> DoCreateRequest(PreviewType type) override
    {
        return type == Final ? MakeCounted<ShiftReq>() : nullptr;
    }

    static constexpr uint32_t kZones = T::DragX | T::DragY | T::PlaneXY;
    QVxWAxSelect* select = new QVxWAxSelect(this, L"origin", L"", {}, WAxSelectFactories::c_strDefault, L"");
    WAxTriad* triad = new WAxTriad(this, L"shift", {}, L"Shift", kZones, kZones, {});
    std::vector<std::string> heard;
    uint32_t refused = 0;
};

class ShiftCmd : public WAxCommand
{
public:
    explicit ShiftCmd(ZOxSceneDoc* document) : WAxCommand(document, kCommandId) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<ShiftInteractor>(this); }
};

constexpr UINT kInterruptingId = 40126;

class InterruptingCmd : public WAxCommand
{
public:
    explicit InterruptingCmd(ZOxSceneDoc* document) : WAxCommand(document, kInterruptingId, false) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<ShiftInteractor>(this); }
};

class TriadInputTest : public PickBench
{
protected:
    TriadInputTest()
    {
        document->UI()->AddCommand(WAxCommand::MakeFWCommand(std::make_unique<ShiftCmd>(document)));
        Start();
    }

    void Start()
    {
        document->UI()->OnCmdMsg(kCommandId, CN_COMMAND, nullptr, nullptr);
        PumpMessages();
        shift = static_cast<ShiftInteractor*>(WAxCommand::GetActive(document)->RunningInteractor());
        triad = shift->triad;
        shift->heard.clear();
    }
    std::vector<std::string> TakeHeard() { return std::exchange(shift->heard, {}); }
    bool IsShown() const { return triad->GetTriadView()->GetTriadNode() != nullptr; }

    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb()); // has the units
    ShiftInteractor* shift = nullptr;
    WAxTriad* triad = nullptr;
    const CPoint kArrow{440, 300}; // on that of X
};

TEST_F(TriadInputTest, DragsAreToldStepByStep)
{
    for (const bool picksGoOn : {true, false}) {
        Start();
        if (!picksGoOn) {
            shift->KeepTriadQuasiActive(false);
            triad->SetRvecState(std::make_unique<QVxWAxRVECState>(nullptr, *triad, 0), 0);
            shift->Activate(triad);
            PumpMessages();
            shift->heard.clear();
        }
        EXPECT_EQ(triad->Value().Text(), L"Unchanged");
        EXPECT_FALSE(triad->Satisfied());
        for (const int way : {30, 10}) {
            const CPoint start = kArrow + CPoint(way == 30 ? 0 : 30, 0);
            Drag(start, kArrow + CPoint(way, 0));
            const std::vector<std::string> heard = TakeHeard();
            EXPECT_EQ(heard.front(), "103");
            const std::string last = ":" + std::to_string(way) + " mm";
            EXPECT_THAT(heard,
                        testing::IsSupersetOf<std::string>({"5", "6:18 mm", "6" + last, "104", "7" + last, "8"}));
            EXPECT_EQ(triad->GetDimensionText(0), std::to_wstring(way) + L" mm");
            EXPECT_TRUE(triad->Position().isEqualTo({way / 10.0, 0, 0}));
        }
        EXPECT_EQ(triad->Value().Text(), L"Changed");
        EXPECT_TRUE(triad->Satisfied());
        EXPECT_EQ(shift->ActiveInput(), picksGoOn ? static_cast<WAxInput*>(shift->select) : triad);
        EXPECT_EQ(triad->IsQuasiActive(), picksGoOn);
    }
}

TEST_F(TriadInputTest, TheCommandCanRefuse)
{
    shift->refused = WAxEventArgs::PreDragStart;
    Drag(kArrow, kArrow + CPoint(30, 0));
    EXPECT_THAT(TakeHeard(), testing::Not(testing::Contains("5")));
    shift->refused = WAxEventArgs::PreDragEnd;
    Drag(kArrow, kArrow + CPoint(30, 0));
    EXPECT_EQ(TakeHeard().back(), "104");
    EXPECT_TRUE(triad->Position().isEqualTo({0, 0, 0}));

    shift->refused = WAxEventArgs::PreClick;
    Click(kArrow + CPoint(-40, -40)); // on that of Y
    EXPECT_EQ(triad->ActiveDimension(), 0u);
}

TEST_F(TriadInputTest, TypedValuesAreDragsWithinLimits)
{
    triad->RestrictDragTo(T::DragX, WAx::Greater, L"0 mm", WAx::NotGreater, L"50 mm", Limit::Always);
    triad->RestrictDragTo(T::DragX, WAx::Less, L"45 mm", WAx::NoRelation, {}, Limit::Always);
    const struct
    {
        const wchar_t* text;
        std::vector<std::string> heard;
        double place;
    } cases[] = {
        {L"20 mm", {"5", "6:20 mm!", "7:20 mm!"}, 2},   {L"48 mm", {"5", "14:48 mm!", "15:48 mm!"}, 2},
        {L"0 mm", {"5", "14:0 mm!", "15:0 mm!"}, 2},    {L"10 deg", {"5", "14:10 deg!", "15:10 deg!"}, 2},
        {L"1 cm + 5 mm", {"5", "6:1 cm + 5 mm!"}, 1.5},
    };
    shift->select->Add(Number(1), nullptr);
    for (const bool hasBeenDisabled : {false, true}) {
        triad->Disabled(hasBeenDisabled);
        EXPECT_EQ(IsShown(), !hasBeenDisabled);
        triad->Disabled(false);
        EXPECT_TRUE(IsShown());
        for (const auto& [text, heard, place] : cases) {
            shift->heard.clear();
            triad->SetDimensionText_Old(0, text);
            EXPECT_THAT(TakeHeard(), testing::IsSupersetOf(heard)) << testing::PrintToString(text);
            EXPECT_EQ(triad->GetDimensionText(0), text);
            EXPECT_NEAR(triad->Position().x, place, 1e-9) << testing::PrintToString(text);
            EXPECT_EQ(triad->GetValueState(0), heard[1][0] == '6');
            EXPECT_EQ(shift->IsOKEnabled(), heard[1][0] == '6');
        }
    }
}

TEST_F(TriadInputTest, AWrongTextIsForgivenOnceItIsCorrected)
{
    for (const auto& [text, place] : {std::pair(L"2 de", 0.0), {L"2 deg", 0.0}, {L"20 mm", 2.0}}) {
        triad->SetDimensionText(nullptr, 0, text);
        EXPECT_EQ(triad->GetValueState(0), place > 0) << ToUtf8(text);
        EXPECT_NEAR(triad->Position().x, place, 1e-9) << ToUtf8(text);
    }
}

TEST_F(TriadInputTest, TheFieldThatWasUsedLastStaysActive)
{
    Drag({400, 260}, {400, 240});
    EXPECT_EQ(triad->ActiveDimension(), 1u);
    shift->Reactivate(triad);
    PumpMessages();
    EXPECT_EQ(triad->ActiveDimension(), 1u);
    EXPECT_EQ(triad->GetHotZone(), T::DragY);
    Click(kArrow + CPoint(0, -20));
    EXPECT_EQ(triad->ActiveDimension(), 0u);
    EXPECT_EQ(triad->GetHotZone(), T::DragX);
}

TEST_F(TriadInputTest, APlaneChangesBothOfItsValues)
{
    triad->ApplyDrag(L"10 mm", L"20 mm", L"", T::PlaneXY, true);
    EXPECT_EQ(triad->GetDimensionText(0), L"10 mm");
    EXPECT_EQ(triad->GetDimensionText(1), L"20 mm");
    EXPECT_TRUE(triad->Position().isEqualTo({1, 2, 0}));

    triad->Reset(PkGeMatrix3d().setToTranslation({5, 0, 0}), ShiftInteractor::kZones, 0, T::None);
    EXPECT_EQ(triad->GetDimensionText(1), L"0.0");
    EXPECT_EQ(triad->Value().Text(), L"Unchanged");
    EXPECT_TRUE(triad->ZeroPosition().isEqualTo({5, 0, 0}));
}

TEST_F(TriadInputTest, EscTakesTheDragBackAndNoMore)
{
    triad->ApplyDrag(2, T::DragX, false);
    Move(kArrow + CPoint(20, 0));
    Input::Press();
    Move(kArrow + CPoint(40, 0));
    Move(kArrow + CPoint(60, 0));
    EXPECT_NEAR(triad->Position().x, 6, 1e-9);
    Input::KeyDown(VK_ESCAPE);
    Input::KeyUp(VK_ESCAPE);
    PumpMessages();
    EXPECT_NEAR(triad->Position().x, 2, 1e-9);
    EXPECT_EQ(triad->GetDimensionText(0), L"20 mm");
    EXPECT_FALSE(triad->IsDragging());
    Input::Release();
    PumpMessages();
    EXPECT_TRUE(WAxCommand::GetActive(document));
}

TEST_F(TriadInputTest, IsThereAgainAfterAnError)
{
    Drag(kArrow, kArrow + CPoint(30, 0));
    shift->select->Add(Number(1), nullptr);
    ASSERT_TRUE(shift->IsOKEnabled());
    GiveAnswer(L"OK");
    shift->OnReturn();
    PumpMessages();
    ASSERT_TRUE(WAxCommand::GetActive(document));
    EXPECT_TRUE(IsShown());
}

TEST_F(TriadInputTest, TheJournalKeepsWhereADragLed)
{
    WAxJournal::Start();
    Drag(kArrow, kArrow + CPoint(30, 0));
    const KUxXmlElement journal = WAxJournal::Stop();
    ASSERT_EQ(journal.GetChildren().size(), 2u);
    EXPECT_EQ(journal.GetChildren().front().GetName(), L"WAxTriadStartDragEventArgs");
    EXPECT_EQ(journal.GetChildren().back().GetName(), L"WAxTriadEndDragEventArgs");
    EXPECT_EQ(journal.GetChildren().back().attribute_value(L"Equation"), L"30 mm");

    Start();
    ASSERT_FALSE(triad->Satisfied());
    std::wstring error;
    EXPECT_TRUE(WAxJournal::Play(journal, *shift, &error)) << ToUtf8(error);
    EXPECT_TRUE(triad->Position().isEqualTo({3, 0, 0}));
    EXPECT_EQ(triad->GetDimensionText(0), L"30 mm");
    EXPECT_THAT(TakeHeard(), testing::ElementsAre("9", "5", "7:30 mm", "10", "8"));
}

TEST_F(TriadInputTest, WhatTheJournalCantSayIsNotPlayed)
{
    const struct
    {
        const wchar_t* event;
        const wchar_t* error;
        double place;
    } cases[] = {
        {L"<WAxTriadEndDragEventArgs Input='shift' Equation='9 mm'/>", L"No hotzone specified", 0},
        {L"<WAxTriadDragEventArgs Input='shift' HotZone='(Invalid Value)' Equation='9 mm'/>",
         L"Invalid hotzone specified", 0},
        {L"<WAxTriadEndDragEventArgs Input='shift' HotZone='DragX' Equation='9 deg'/>",
         L"Invalid equation for triad events", 0},
        {L"<WAxTriadRestrictedEndDragEventArgs Input='shift' HotZone='DragX' Equation='9 mm'/>", L"", 0.9},
        {L"<WAxTriadDragEventArgs Input='shift' HotZone='DragX'/>", L"", 0},
    };
    for (const auto& [event, expected, place] : cases) {
        KUxXmlElement journal(L"Journal");
        ASSERT_TRUE(journal.xml(std::wstring(L"<Journal>") + event + L"</Journal>"));
        std::wstring error;
        const bool isPlayed = WAxJournal::Play(journal, *shift, &error);
        EXPECT_EQ(isPlayed, error.empty());
        EXPECT_EQ(error, expected);
        EXPECT_NEAR(triad->Position().x, place, 1e-9) << ToUtf8(event);
    }
    const WAxTriadEndDragEventArgs scale(triad, T::ScaleX, false, true, {{1.5}, {L"1.5", L"0.0", L"0.0"}});
    EXPECT_EQ(scale.Description(), L"WAxTriadEndDragEventArgs for shift hotzone (Invalid Value) action (Invalid Value) "
                                   L"axis X Axis d1  1.500 d2  0.000 d3  0.000 cancelled");
}

TEST_F(TriadInputTest, AnotherValueCanDriveIt)
{
    triad->RestrictDragTo(T::DragX, WAx::Less, L"10 mm", WAx::NoRelation, {}, Limit::Always);
    triad->SetDrivenDimensionText(T::DragX, L"12 mm", L"d0");
    EXPECT_NEAR(triad->Position().x, 1.2, 1e-9);
    EXPECT_EQ(triad->GetDisplayText(T::DragX), L"d0");
    EXPECT_FALSE(triad->IsValueValid(0, L"12 mm", Limit::Typing)) << "the limits are back";

    KUxXmlElement properties(L"Shift");
    triad->ExportProperties(properties, nullptr);
    ASSERT_EQ(properties.GetChildren().size(), 2u);
    const KUxXmlElement driven = properties.GetChildren().front();
    EXPECT_EQ(driven.attribute_value(WAxProperties::s_value), L"d0");
    triad->ImportProperties(driven, nullptr);
    EXPECT_TRUE(triad->HasDisplayText(T::DragX)) << "that is what it shows";

    KUxXmlElement typed(L"Dimension");
    typed[WAxProperties::s_triadDimension] = L"0";
    typed[WAxProperties::s_value] = L"7 mm";
    typed[WAxProperties::s_Activated] = L"1";
    triad->ImportProperties(typed, nullptr);
    EXPECT_FALSE(triad->HasDisplayText(T::DragX));
    EXPECT_NEAR(triad->Position().x, 0.7, 1e-9);
    EXPECT_EQ(triad->ActiveDimension(), 0u);
}

// --- Origins

class Engine : public WAxOriginInferenceEngine
{
public:
    using WAxOriginInferenceEngine::GetCTRLPreSelection;
    using WAxOriginInferenceEngine::WAxOriginInferenceEngine;
};

TEST_F(TriadInputTest, CtrlBringsBackTheOriginOfTheActiveSelect)
{
    auto* step = new WAxOriginSelectorBase(shift->select, shift, nullptr);
    shift->select->SelectorState(step, false);
    const SmartPtr<ZOxSelection> remembered = Number(1);
    step->SetCTRLPreSelection(remembered);

    const Engine engine(shift);
    EXPECT_TRUE(engine.SnapHelper());
    EXPECT_EQ(engine.GetCTRLPreSelection(), remembered);
    shift->KeepTriadQuasiActive(false);
    shift->Activate(triad);
    EXPECT_FALSE(engine.GetCTRLPreSelection());
}

TEST_F(TriadInputTest, ACursorNodeStandsAtTheCursor)
{
    const TQuOwned node(new WAxCursorDLNode(triad->GetTriadView()));
    const PkGeMatrix3d cursor = PkGeMatrix3d().setToTranslation({1, 2, 3});
    node->UpdateDisplayList(cursor);
    triad->ApplyDrag(4, T::DragX, false);
    EXPECT_EQ(node->Matrix(nullptr), cursor);
    EXPECT_TRUE(node->FindPart(T::DragX));

    const TQuOwned smaller(new WAxCursorDLNode(triad->GetTriadView(), QVxTriadSegments{T::DragY}));
    EXPECT_FALSE(smaller->FindPart(T::DragX));
    EXPECT_TRUE(smaller->FindPart(T::DragY));
    EXPECT_FALSE(smaller->IsSelectable(T::DragX));
}

TEST_F(TriadInputTest, TheSameTextOnceMoreIsNoDrag)
{
    triad->SetDimensionText_Old(0, L"5 mm");
    EXPECT_THAT(TakeHeard(), testing::Contains("7:5 mm!"));
    triad->SetDimensionText_Old(0, L"5 mm");
    EXPECT_THAT(TakeHeard(), testing::Not(testing::Contains("7:5 mm!")));
}

TEST_F(TriadInputTest, KeepsEquationsOfCurves)
{
    KYxUnitContext units(part->GetUnitManager());
    triad->SetUnitContext(T::DragX, &units);
    for (const bool isCurve : {false, true}) {
        units.EditValueForCurveEquation(isCurve);
        EXPECT_TRUE(triad->GetTriadView()->TryEquation(T::DragX, L"t * 2 mm", true)) << "t has no value here";
        EXPECT_EQ(triad->GetTriadView()->GetEquation(T::DragX) == L"t * 2 mm", isCurve);
    }
    triad->SetUnitContext(T::DragX, nullptr);
}

TEST_F(TriadInputTest, AnInterruptingCommandHasItsOwn)
{
    ShiftInteractor* const before = shift;
    auto command = std::make_unique<InterruptingCmd>(document);
    document->UI()->AddCommand(WAxCommand::MakeFWCommand(std::move(command)));
    document->UI()->OnCmdMsg(kInterruptingId, CN_COMMAND, nullptr, nullptr);
    PumpMessages();
    ASSERT_EQ(document->UI()->NumStackedCommands(), 2u);
    shift = static_cast<ShiftInteractor*>(WAxCommand::GetActive(document)->RunningInteractor());
    ASSERT_NE(shift, before);
    before->triad->GetTriadView()->SetManipulatorVisibility(false);
    Drag(kArrow, kArrow + CPoint(30, 0));
    EXPECT_TRUE(shift->triad->Position().isEqualTo({3, 0, 0}));
}

} // namespace
