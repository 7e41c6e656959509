// Precise Input is there for each command that takes typed points, also one that the library has never heard of.
#include "Bench.h"
#include "Command/Sketch/SketchPreciseInput.h"
#include "QvSrv/Sketch/SketchCmd.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Command/TargetStateResolver.h"

namespace {
class LaterCmd : public WUxSketchCmd
{
    DECLARE_MESSAGE_MAP()

public:
    static constexpr UINT kId = 20999;

    explicit LaterCmd(ZOxSceneDoc* document, QVxSketchPreciseInput* input)
        : WUxSketchCmd(document, true), m_input(input)
    {
    }

    QVxPreciseInputBase* GetPreciseInput() override { return m_input; }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    class Waiting : public ZOxTargetState
    {
        YUxEventTarget* OnActivate() override { return &m_target; }
        ZOxDocEventTarget m_target;
    };

    Waiting m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
    QVxSketchPreciseInput* m_input;
};

BEGIN_MESSAGE_MAP(LaterCmd, WUxSketchCmd)
ON_COMMAND(kId, OnCommand)
END_MESSAGE_MAP()

TEST(PreciseInputCmd, IsThereForWhatTakesTypedPoints)
{
    Bench bench;
    bench.Play({"part", "sketch \"XY Plane\"", "view top", "edit sketch Sketch1"});
    QVxSketchPreciseInput input;
    for (QVxSketchPreciseInput* const taken : {&input, static_cast<QVxSketchPreciseInput*>(nullptr)}) {
        LaterCmd command(KAxDocUtil::GetActiveDocument(), taken);
        command.Execute();
        EXPECT_EQ(bench.Print("command ID_PRECISE_INPUT"), taken ? "enabled\n" : "disabled\n");
        KAxDocUtil::GetActiveDocument()->UI()->TerminateDynamicContexts();
    }
}
} // namespace
