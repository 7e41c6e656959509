// What keeps an assembly from becoming lightweight, and what other modules hear of it.
#include "Bench.h"
#include "Command/Document/Resources.h"
#include "VO/SceneView.h"
#include "Windows/Question.h"
#include "ZOSrv/LWGDocEvent.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"

namespace {

const std::string kSwitch = "command ID_TO_LIGHTWEIGHT_MODE";

class LightweightMode : public testing::Test
{
protected:
    LightweightMode()
    {
        bench.Play(
            {"part", "box 0 0 0  4 3 2", "save light-plate.qpk", "close", "assembly", "place light-plate.qpk 0 0 0 A"});
    }
    // The bench gets no folder here, so the files are removed by the same relative names they were
    // saved under. A test that hasn't saved light-frame.qmb does no harm, as remove just returns
    // false for a missing file.
    ~LightweightMode() override
    {
        for (const char* file : {"light-plate.qpk", "light-frame.qmb"})
            std::filesystem::remove(file);
    }

    ZOxSceneDoc* GetDocument() const { return bench.GetApplication().GetActiveDocument(); }
    // A switch that fails can leave no document at all, hence the test for null.
    bool IsLightweight() const { return GetDocument() && GetDocument()->IsLWResolvedState(); }

    Bench bench;
};

TEST_F(LightweightMode, IsNotForRealisticViews)
{
    bench.Play({"save light-frame.qmb"});
    const ZOxSceneDoc* document = GetDocument();
    for (const int mode : {5, 7}) {
        bench.GetApplication().GetView()->GetVisualStyle()->SetRenderingMode(mode);
        // Without a queued answer the message makes the step throw. With one, the command returns
        // quietly and the document stays as it was.
        EXPECT_ANY_THROW(bench.Play({kSwitch})) << "a message that nobody answers";
        GiveAnswer(L"OK");
        bench.Play({kSwitch});
        EXPECT_EQ(GetDocument(), document);
        EXPECT_FALSE(IsLightweight());
    }
    bench.GetApplication().GetView()->GetVisualStyle()->SetRenderingMode(0);
    bench.Play({kSwitch});
    EXPECT_TRUE(IsLightweight());
}

TEST_F(LightweightMode, IsAnnouncedAndCanBeForbidden)
{
    bench.Play({"save light-frame.qmb"});
    ZOxSceneDoc* const before = GetDocument();
    bool isForbidden = true, loses = false;
    std::vector<const ZOxSceneDoc*> after;
    // Hears of the switch twice. Before it, the observer may cancel it or remove the file;
    // afterwards it notes which document has come out. The cast throws for any other type of
    // event, so the registration has to name the type of these.
    TQuFunctionalObjectObserver observer([&](TQuEvent& event) {
        const auto& change = dynamic_cast<const ZOxLWGDocEvent&>(event);
        if (!event.IsPre()) {
            after.push_back(change.GetDocument());
            EXPECT_EQ(change.HasFailed(), loses);
            return false;
        }
        EXPECT_EQ(bench.Print(kSwitch), "disabled\n") << "while it runs";
        if (isForbidden)
            event.Cancel();
        if (loses)
            std::filesystem::remove("light-frame.qmb");
        return false;
    });
    TQuNotifier::NotifyOnEventTo(before, observer, TQuEventMask(ZOxLWGDocEvent::AssmDocEventsType));
    bench.Play({kSwitch});
    EXPECT_EQ(GetDocument(), before);
    EXPECT_FALSE(IsLightweight());
    // Whoever forbids the switch gets no second notice.
    EXPECT_TRUE(after.empty());

    isForbidden = false;
    bench.Play({kSwitch});
    EXPECT_TRUE(IsLightweight());
    EXPECT_EQ(after, std::vector<const ZOxSceneDoc*>{GetDocument()});

    bench.Play({"command ID_TO_FULL_MODE"});
    // The first registration was for the document held in before; the one that is open now needs
    // its own.
    TQuNotifier::NotifyOnEventTo(GetDocument(), observer, TQuEventMask(ZOxLWGDocEvent::AssmDocEventsType));
    // The file goes away during the first notice, when the switch has already begun. Observers
    // must still get the second notice, with a null document and marked as failed.
    loses = true;
    after.clear();
    GiveAnswer(L"OK"); // the file is gone
    GiveAnswer(L"OK");
    bench.Play({kSwitch});
    EXPECT_EQ(after, std::vector<const ZOxSceneDoc*>{nullptr});
    EXPECT_FALSE(GetDocument());
    // The user must be able to go on working in the frame, even though the document is lost.
    EXPECT_TRUE(bench.GetApplication().GetFrame()->IsWindowEnabled());
}

} // namespace
