// The input of a command that lets the user pick in the views.
#include "Command/Input/WAxSelect.h"
#include "JAxShared/XmlElement.h"
#include "PickBench.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "ZOUI/Interaction/Command.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Geometry3.h"

namespace {

class PickInteractor : public WAxInteractor
{
public:
    explicit PickInteractor(WAxCommand* command) : WAxInteractor(command)
    {
        for (QVxWAxSelect* select : {face, faces})
            select->SelectionFilter()->Add(MakeCounted<VOxTypeFilterItem>(typeid(BoxFaceSelection), 0u, true));
        faces->AllowMultiple(true);
    }

    void InputEventSink(WAxInput& input, WAxEventArgs& args) override
    {
        if (args.Event() == WAxEventArgs::Changed)
            ++changes;
        if (auto* candidate = dynamic_cast<WAxSelectPickEventArgs*>(&args);
            candidate && refuses && candidate->Event() == WAxEventArgs::PreHighlight)
            candidate->Reject();
    }

    QVxWAxSelect* Make(std::wstring name, std::wstring factory)
    {
        return new QVxWAxSelect(this, std::move(name), L"Pick " + name, WAxToken(L"Face"), std::move(factory), L"");
    }

    QVxWAxSelect* face = Make(L"face", factoryOfFirst);
    QVxWAxSelect* faces = Make(L"faces", WAxSelectFactories::c_strFaces);
    int changes = 0;
    bool refuses = false;
    static inline std::wstring factoryOfFirst = WAxSelectFactories::c_strFace;
};

class InputPickCmd : public WAxCommand
{
public:
    explicit InputPickCmd(ZOxSceneDoc* document) : WAxCommand(document, 40124) {}
    std::unique_ptr<WAxInteractor> CreateInteractor() override { return std::make_unique<PickInteractor>(this); }
};

class SelectInputTest : public PickBench
{
protected:
    SelectInputTest()
    {
        document->UI()->AddCommand(WAxCommand::MakeFWCommand(std::make_unique<InputPickCmd>(document)));
        Start(WAxSelectFactories::c_strFace);
    }

    void Start(const std::wstring& factoryOfFirst)
    {
        PickInteractor::factoryOfFirst = factoryOfFirst;
        document->UI()->OnCmdMsg(40124, CN_COMMAND, nullptr, nullptr);
        PumpMessages();
    }
    PickInteractor& Running() const
    {
        return static_cast<PickInteractor&>(*WAxCommand::GetActive(document)->RunningInteractor());
    }
    std::string Picked(const WAxSelect* select) const { return Names(select->GetSelectionSet()); }
};

TEST_F(SelectInputTest, APickSatisfiesItAndTheNextOneFollows)
{
    Running().refuses = true;
    Click(kLeft);
    EXPECT_EQ(Running().ActiveInput(), Running().face);
    EXPECT_EQ(Running().changes, 0);
    Running().refuses = false;

    Click(kLeft);
    EXPECT_EQ(Picked(Running().face), "L");
    EXPECT_EQ(Running().changes, 1);
    EXPECT_EQ(Running().ActiveInput(), Running().faces);
    Click(kRight);
    Click(kLeft);
    EXPECT_EQ(Picked(Running().faces), "RL") << "every pick adds";

    Running().Activate(Running().face);
    Click(kRight);
    EXPECT_EQ(Picked(Running().face), "R") << "the user has changed his mind";
}

TEST_F(SelectInputTest, ATerminatorIsReplacedByTheNextPick)
{
    Start(WAxSelectFactories::c_strTerminatorTo);
    Click(kLeft);
    Running().Activate(Running().face);
    Click(kRight);
    EXPECT_EQ(Picked(Running().face), "R");
}

TEST_F(SelectInputTest, ShiftAndAClickOnNothingClearBodiesOnly)
{
    for (const auto& [factory, left] :
         {std::pair(WAxSelectFactories::c_strBodies, ""), std::pair(WAxSelectFactories::c_strFace, "L")}) {
        Start(factory);
        Running().face->AllowMultiple(true);
        Click(kLeft);
        EXPECT_EQ(Picked(Running().face), "L");
        Click(kNothing, VK_SHIFT);
        EXPECT_EQ(Picked(Running().face), left);
    }
}

TEST_F(SelectInputTest, HearsOfABatchOnceAtItsEnd)
{
    Click(kLeft);
    Click(kRight);
    const ZOxSelectionSet::List picks{Running().face->GetSelectionSet()->GetFirst(),
                                      Running().faces->GetSelectionSet()->GetFirst()};
    Running().faces->Clear(false, nullptr);
    Running().changes = 0;
    {
        const ZOxSelectionBatcher batcher;
        for (const SmartPtr<ZOxSelection>& pick : picks)
            Running().faces->GetSelectionSet()->Add(pick);
        EXPECT_EQ(Running().changes, 0);
    }
    EXPECT_EQ(Running().changes, 1);
    Running().faces->GetSelectionSet()->Remove(picks[0]);
    EXPECT_EQ(Running().changes, 2);
}

TEST_F(SelectInputTest, OfHoleCentersAtOnePlaceARectangleTakesOne)
{
    constexpr uint32_t kCenterPoint = 0x10000;
    const TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    TQuRef<KYxPlanarSketch> sketch;
    KYxPlanarSketch::Create(part, {.node = part->GetWorkFeatures().front()}, &sketch);
    const TQuRef<KYxPoint2> plain = sketch->NewPoint({1, 0}), center = sketch->NewPoint({1, 0}),
                            second = sketch->NewPoint({1, 0}), apart = sketch->NewPoint({2, 0});
    center->SetGeomFlag(kCenterPoint, true);
    second->SetGeomFlag(kCenterPoint, true);

    auto& state = dynamic_cast<QVxSelectorState&>(
        *Running().Make(L"centers", WAxSelectFactories::c_strHoleCenterPoints)->GetZedadaroState());
    const auto filter = [&](std::vector<TQuRef<KYxPoint2>> points) {
        const auto selections = MakeCounted<ZOxSelectionSet>();
        for (const TQuRef<KYxPoint2>& point : points)
            selections->Add(
                MakeCounted<WUxPointSelection>(sketch, KYxSketchOccGeom(point), VOxScenePath(), PkGePoint3d()));
        state.FilterAreaSelection(selections);
        points.clear();
        for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections())
            points.push_back(dynamic_cast<const WUxPointSelection&>(*selection).GetPoint());
        return points;
    };
    using Points = std::vector<TQuRef<KYxPoint2>>;
    EXPECT_EQ(filter({plain}), Points{plain});
    EXPECT_EQ(filter({plain, apart, center, second}), (Points{apart, center}));
    EXPECT_EQ(filter({center, plain}), Points{center});
}

TEST_F(SelectInputTest, DescribesItself)
{
    QVxWAxSelect& select = *Running().Make(L"other", WAxSelectFactories::c_strDefault);
    EXPECT_TRUE(select.TestOption(0x22));
    EXPECT_FALSE(select.TestOption(0x6)) << "only one of the two is on";
    select.AllowMultiple(true);
    EXPECT_TRUE(select.AllowMultiple());
    select.AllowMultiple(false);
    EXPECT_FALSE(select.AllowMultiple());

    KUxXmlElement element(L"Select");
    ASSERT_TRUE(element.xml(L"<Select Prompt='Pick it' Flags='6' Color='2'/>"));
    select.UpdateFromXml(element, nullptr);
    EXPECT_EQ(select.GetInputView()->Color(), WAxSelectView::SecondColor);
    select.GetZedadaroState();
    EXPECT_TRUE(select.TestOption(0x12)) << "one is enough now";
    KUxXmlElement described(L"Select");
    select.DescribeUsingXml(described);
    EXPECT_EQ(described.attribute_value(L"Prompt"), L"Pick it");
    EXPECT_EQ(described.attribute_value(L"Flags"), L"6");
    EXPECT_EQ(described.attribute_value(L"Color"), L"2");
}

} // namespace
