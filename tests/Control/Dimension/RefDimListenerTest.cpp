// Pointing at a dimension while a command runs that picks something else.
#include "Control/Dimension/RefDimListener.h"
#include "Bench.h"
#include "Control/Dimension/RVECTouchHandlers.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
// Writes down the name of each parameter whose dimension is clicked. It only refers to the
// caller's list, so that list must outlive the listener that owns this handler.
class Handler : public QVxRefHandler
{
public:
    explicit Handler(std::vector<std::wstring>& clicked) : m_clicked(clicked) {}

    bool IsPreselectEnabled() override { return true; }
    bool AcceptSelection(const SmartPtr<ZOxSelection>&) override { return true; }
    unsigned GetHighlightMode(const SmartPtr<ZOxSelection>&) override { return Highlight; }
    void FireButtonClick(const SmartPtr<ZOxSelection>& selection) override
    {
        TQuRef<KYxReal> parameter;
        m_clicked.push_back(QVxRVECTouchProcessor::TouchHandlerName(selection, parameter));
    }
    void FireButtonDoubleClick(const SmartPtr<ZOxSelectionSet>&) override {}
    void OnActivate() override {}
    void OnTerminate(int64_t) override {}
    UINT GetCursorId() override { return 0; }
    std::wstring GetStatusText() override { return {}; }
    bool UseDoubleClick() override { return false; }

private:
    std::vector<std::wstring>& m_clicked;
};
} // namespace

TEST(RefDimListener, TakesDimensionsAndLeavesTheRestToTheCommand)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2", "sketch \"XY Plane\"", "line 6 0  9 0",
                "dimension distance Line3 at 7.5 -1", "view iso", "click at 2 1.5 2", "command ID_SHOW_DIMENSIONS"});
    auto* command = dynamic_cast<ZOxDocCmd*>(KAxDocUtil::GetActiveDocument()->UI()->GetActiveCommand());
    ASSERT_TRUE(command);
    std::vector<std::wstring> clicked;
    QVxRefDimListener listener(std::make_unique<Handler>(clicked), command);
    command->AddListener(&listener);
    // The first click meets the dimension of the box's height, d2, the second the one of the
    // sketched line, d3. The handler hears both in that order.
    bench.Play({"click at 4.8 0 1", "click at 7.5 -1 0"});
    EXPECT_THAT(clicked, testing::ElementsAre(L"d2", L"d3"));
    // The top face was picked before the command began. It is still selected, so a click the
    // listener takes doesn't reach the selection.
    EXPECT_THAT(bench.Print("selection"), testing::HasSubstr("face"));
    // No dimension stands at this place, so the handler hears nothing and the count stays at 2.
    bench.Play({"click at 4 1.5 1"});
    EXPECT_EQ(clicked.size(), 2);
    // The command was given the address of a local object, so it must let go of it before the test
    // returns.
    command->RemoveListener(&listener);
}
