// The entry of context menus for the segments of a document.
#include "Command/Document/SegmentationCmd.h"
#include "Bench.h"
#include "Command/Document/Resources.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Document/Segments.h"
#include "VO/SceneView.h"
#include "Windows/Question.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MenuContext.h"

namespace {

class Segments : public QOxSegments, public TQuInterface
{
public:
    explicit Segments(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxSegments) {}

    std::wstring GetMenuText() const override { return L"Parts of the plate"; }
};

TEST(SegmentationCmd, IsOfferedForOneDocumentUnderTheNameThatItsSegmentsHave)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2", "browse Document1"});
    ZOxSceneDoc& document = *bench.GetApplication().GetActiveDocument();
    VOxSceneView* view = bench.GetApplication().GetView();
    document.UI()->AddCommand(std::make_unique<QVxSegmentationCmd>(&document));
    const auto show = [&](std::wstring_view entry) {
        CMenu menu;
        menu.CreatePopupMenu();
        ZOxMenuContext context(view, {}, &menu);
        ZOxCtxMenuExtender extender(&context, document.GetPreSelectionSet());
        document.OnCmdMsg(ZOX_MENU_PROPERTIES, CN_RELAYED_EVENT, &extender, nullptr);
        if (context.IsCmdExist(ID_SEGMENTS)) {
            GiveAnswer(entry); // throws when the menu has another one
            context.Show(bench.GetApplication().GetFrame(), {});
        }
        return context.IsCmdExist(ID_SEGMENTS);
    };
    EXPECT_TRUE(show(L"Segments"));
    const Segments segments(document.GetTQuDb());
    EXPECT_TRUE(show(L"Parts of the plate"));
    PumpMessages();
    EXPECT_FALSE(document.UI()->IsCommandContext()) << "the command has ended";

    bench.Play({"browse Box1"});
    EXPECT_FALSE(show({}));
}

} // namespace
