// What the user may pick for a point or a direction, and how the arrow follows.
#include "Command/Input/Points/GetVectorState.h"
#include "Bench.h"
#include "JAxShared/TextCommand.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Selector/SelectorState.h"
#include "VOData/DataUtil.h"
#include "VOData/DisplayListItems.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"

namespace {

class DirectionCmd : public ZOxDocStateCmd
{
public:
    DirectionCmd(ZOxSceneDoc* document, const VOxScenePath& path)
        : ZOxDocStateCmd(document, true), state({}, path, false, false)
    {
        state.SetPartNode(TQuRefCast<VOxGroupNode>(path.Top()), KYxComponent::Of(document->GetTQuDb()));
    }

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnTerminate(int64_t reason) override { ended = reason; }

    QVxGetVectorState state;
    std::optional<int64_t> ended;

private:
    ZOxTargetStateResolver m_resolver{&state};
};

class Direction : public testing::Test
{
protected:
    void Start(const std::vector<std::string>& steps)
    {
        bench.Play(steps);
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        VOxScenePath path(document->GetSceneRoot());
        path.Push(VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(KYxComponent::Of(document->GetTQuDb())));
        auto owned = std::make_unique<DirectionCmd>(document, path);
        command = owned.get();
        document->UI()->AddCommand(std::move(owned));
        command->Execute();
    }

    // Where the arrow begins and where it points to; nothing while there is none.
    std::string GetArrow() const
    {
        const TQuRef<QVxVectorPreviewNode> arrow = command->state.GetPreviewNode();
        if (!arrow)
            return {};
        const PkGeMatrix3d& place = arrow->Matrix();
        return Text(place * PkGePoint3d::kOrigin) + " to " + Text(PkGePoint3d::kOrigin + place * PkGeVector3d::kZAxis);
    }

    static std::string Text(const PkGePoint3d& point)
    {
        std::ostringstream text;
        for (int i = 0; i < 3; ++i)
            text << (i ? " " : "") << std::round(point[i] * 10) / 10 + 0.0; // a pixel is less
        return text.str();
    }

    Bench bench;
    DirectionCmd* command = nullptr;
};

} // namespace

TEST_F(Direction, ComesFromWhatHasOne)
{
    const struct
    {
        std::vector<std::string> steps;
        const char* pick;
        const char* hoverLine;
        const char* arrow;
    } cases[] = {
        {{"box 0 0 0  4 3 2"}, "at 4 1.5 0", "4 -5 0 to 4 5 0", "4 0 0 to 0 1 0"},
        {{"box 0 0 0  4 3 2"}, "at 4 1.5 1", "2 1.5 1 to 6 1.5 1", "4 1.5 1 to 1 0 0"},
        {{"cylinder 0 0 0 1 4"}, "at 0.7071 -0.7071 2", "0 0 -2 to 0 0 2", "0 0 0 to 0 0 1"},
        {{"box 0 0 0  4 3 2", "command ID_CG_OFFSET_PLANE", "click at 2 1.5 2", "type 10 mm", "key Enter", "click 5 5"},
         "at 2 1.5 3",
         "2 1.5 1 to 2 1.5 5",
         "2 1.5 3 to 0 0 1"},
    };
    for (const auto& [steps, pick, hoverLine, arrow] : cases) {
        bench.Play({"part"});
        bench.Play(steps);
        Start({"view iso"});
        bench.Play({std::string("move ") + pick});
        const TQuRef<VOxDisplayList> hover = command->state.GetSelectorState()->GetVOxUserObj();
        ASSERT_EQ(hover->GetCount(), 1) << pick;
        const auto line = TQuRefCast<VOxDisplayListLine>(hover->GetItemAt(0));
        EXPECT_EQ(Text(line->GetStart()) + " to " + Text(line->GetEnd()), hoverLine);
        bench.Play({"move 5 5"});
        EXPECT_EQ(hover->GetCount(), 0) << "nothing is under the cursor";

        bench.Play({std::string("click ") + pick});
        EXPECT_EQ(command->ended, 0);
        EXPECT_EQ(GetArrow(), arrow);
    }
}

TEST_F(Direction, RunsFromTheFirstPointToTheSecond)
{
    Start({"part", "box 0 0 0  4 3 2", "view iso"});
    bench.Play({"click at 0 0 0", "click at 0 0 0"});
    EXPECT_FALSE(command->ended) << "the same point twice is no direction: the first one is asked for again";
    bench.Play({"click at 4 0 0", "command ID_POINT_AGAIN", "command ID_POINT_AGAIN", "click at 4 3 0"});
    EXPECT_EQ(command->ended, 0) << "after a new start the second point counts too";
    EXPECT_EQ(GetArrow(), "4 0 0 to 0 1 0");

    Start({});
    bench.Play({"command ID_DIRECTION_BY_POINTS", "click at 4 1.5 1"});
    EXPECT_FALSE(command->ended) << "only points are asked for";
    bench.Play({"click at 4 0 2", "click at 0 0 2"});
    EXPECT_EQ(GetArrow(), "4 0 2 to -1 0 0");
}

TEST_F(Direction, CanBeFlippedTakenAwayAndShownAgain)
{
    Start({"part", "box 0 0 0  4 3 2", "view iso"});
    QVxGetVectorState& state = command->state;
    state.OnFlipDirection();
    EXPECT_EQ(GetArrow(), "") << "there is no direction yet";
    bench.Play({"click at 4 1.5 1"});
    state.OnFlipDirection();
    EXPECT_EQ(GetArrow(), "4 1.5 1 to -1 0 0");

    const TQuRef<VOxGroupNode> part =
        TQuRefCast<VOxGroupNode>(VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(state.GetComponent()));
    const size_t count = part->GetChildren().size();
    state.RemovePreviewNode();
    EXPECT_EQ(part->GetChildren().size(), count - 1);
    state.OnFlipDirection();
    state.ReattachPreviewNode();
    EXPECT_EQ(part->GetChildren().size(), count);
    EXPECT_EQ(GetArrow(), "4 1.5 1 to 1 0 0");
    state.Reset();
    EXPECT_EQ(part->GetChildren().size(), count - 1);
    EXPECT_FALSE(state.GetVectorReq());
}

TEST_F(Direction, IsAskedForAgainWhenTheFlipIsCancelled)
{
    for (const char* focus : {"say the dialog", "click 5 5"}) {
        bench.Play({"part", "box 0 0 0  4 3 2", "view iso", "text Ask direction", "click at 4 1.5 1", focus, "key Esc",
                    "click at 2 1.5 2", "push 4073", "push IDOK"});
        EXPECT_EQ(JAxTextCommand::Run(L"Ask answer"), L"0 0 -1") << focus;
    }
}

TEST_F(Direction, MayComeAgainFromWhatGaveTheLastOne)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "view iso", "text Ask direction", "click at 4 1.5 1", "answer OK",
                "command ID_DIRECTION_BY_OBJECT", "click at 4 1.5 1", "push IDOK"});
    EXPECT_EQ(JAxTextCommand::Run(L"Ask answer"), L"1 0 0");
}

TEST_F(Direction, ShowsNoHoverLineWithoutAHighlight)
{
    Start({"part", "box 0 0 0  4 3 2", "sphere 8 0 0 1.5", "view iso"});
    const TQuRef<VOxDisplayList> hover = command->state.GetSelectorState()->GetVOxUserObj();
    for (const char* elsewhere : {"move at 9 -0.5 0.5", "move -5 5"}) {
        bench.Play({"move at 2 1.5 2"});
        ASSERT_EQ(hover->GetCount(), 1);
        bench.Play({elsewhere});
        EXPECT_EQ(hover->GetCount(), 0) << elsewhere;
    }
}
