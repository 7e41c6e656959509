// The window of the design views, as a user works in it, and what he can type there.
#include "Bench.h"
#include "Command/Document/DesignView/DesignViewListCtrl.h"
#include "Command/Document/DesignView/DesignViewWindowMgr.h"
#include "QvSrv/Document/AnnotationUtils.h"
#include "QvSrv/Document/DesignViewRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/DockableWindowManager.h"
#include "ky/Part/Part.h"

#include <gmock/gmock.h>

namespace {
using testing::HasSubstr;
using testing::Not;

// The tests drive the program through bench scripts and read the result from the list control
// itself, so they see what the pane shows and not just what the document holds.
class DesignViewWindow : public testing::Test
{
protected:
    // Looks the pane up anew on each call, so no pointer outlives a pane. A test must have shown
    // the window before, as the pane is dereferenced at once. A first child of another type makes
    // the cast throw std::bad_cast.
    static QVxDesignViewListCtrl& List()
    {
        const QojDockablePane* pane = ZOxDockableWindowManager::GetDockableWindowByInternalName(L"DesignViews");
        return dynamic_cast<QVxDesignViewListCtrl&>(*pane->GetWindow(GW_CHILD));
    }
    // Gives one line per design view, with a star before the active one. The last item is left
    // out, because it is the row in which a double click makes a new view. An empty result
    // therefore means either no items or just that last one, and tests that must tell these apart
    // ask GetItemCount.
    static std::wstring Rows()
    {
        std::wstring rows;
        for (int row = 0; row < List().GetItemCount() - 1; ++row)
            rows += (row == List().GetActiveViewRow() ? L"*" : L"") + List().GetItemText(row, 1) + L" " +
                    List().GetItemText(row, 2) + L" " + List().GetItemText(row, 3) + L"\n";
        return rows;
    }

    // Files that a script saves by bare name, such as p.qpk, go to this folder.
    Bench bench{testing::TempDir()};
};

TEST_F(DesignViewWindow, OffersNoneToADocumentWithoutModel)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_SHOW_DESIGN_VIEWS",
                "command ID_3D_PRINT_PREVIEW"}); // the preview of a 3D print
    // Zero means that even the row for a new view is gone.
    EXPECT_EQ(List().GetItemCount(), 0);
    // The double click comes while the preview is open and must make nothing: a new view would
    // raise the count after closing to 2.
    bench.Play({"doubleclick -190 60", "push IDC_PREVIEW_CLOSE"});
    EXPECT_EQ(List().GetItemCount(), 1);
}

TEST_F(DesignViewWindow, EditsTheActiveOneInItsRow)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "view iso", "command ID_SHOW_DESIGN_VIEWS",
                "doubleclick cell IDC_DESIGN_VIEWS 1 1"});
    EXPECT_EQ(Rows(), L"*View1 Default Other\n");
    EXPECT_TRUE(List().IsIconView()) << "the pane stands at the side";
    // Rows and columns of a cell in a script count from 1, those of GetItemText from 0. Cell 1 2
    // is thus the text at row 0, column 1, the name; cell 1 3 is the scale and 1 4 the side.
    bench.Play({"click cell IDC_DESIGN_VIEWS 1 2", "type Front", "key Enter"});
    EXPECT_EQ(Rows(), L"*Front Default Other\n") << "icons have names, too";
    bench.Play({"doubleclick -100 500", "click cell IDC_DESIGN_VIEWS 1 4", "choose IDC_TEXT_LINE_SPACING_VALUE Front",
                "click cell IDC_DESIGN_VIEWS 1 3", "type 1/20", "key Enter"});
    EXPECT_EQ(Rows(), L"*Front 1:20 Front\n");

    // Wrong texts change nothing, and Esc keeps what was there.
    for (const char* text : {"0.0009", "1:0", "large", ""})
        bench.Play(
            {"click cell IDC_DESIGN_VIEWS 1 3", "key ctrl A", "key Delete", std::string("type ") + text, "key Enter"});
    bench.Play({"click cell IDC_DESIGN_VIEWS 1 2", "type Side", "key Esc"});
    EXPECT_EQ(Rows(), L"*Front 1:20 Front\n");

    // Only the name of another one can be edited.
    bench.Play({"view top", "doubleclick cell IDC_DESIGN_VIEWS 2 2", "click cell IDC_DESIGN_VIEWS 1 3"});
    EXPECT_EQ(Rows(), L"Front 1:20 Front\n*View1 1:20 Top\n");
    bench.Play({"click cell IDC_DESIGN_VIEWS 1 3"});
    EXPECT_FALSE(List().IsEditing());
    bench.Play({"click cell IDC_DESIGN_VIEWS 1 2"});
    EXPECT_TRUE(List().IsEditing());
    // The answer is queued before the key that raises the question, because the script has no
    // chance to reply once the question is open.
    bench.Play({"type View1", "answer OK", "key Enter"}); // the name is taken
    EXPECT_EQ(Rows(), L"Front 1:20 Front\n*View1 1:20 Top\n");
}

TEST_F(DesignViewWindow, FollowsUndoAndTheDocumentInFront)
{
    // A double click on the last row makes a view from the current camera, while one on an
    // existing row activates it. The final step goes back from View2 to View1, and that is what
    // the first undo reverts.
    bench.Play({"part", "box 0 0 0  4 3 2", "view front", "command ID_SHOW_DESIGN_VIEWS",
                "doubleclick cell IDC_DESIGN_VIEWS 1 1", "view iso", "doubleclick cell IDC_DESIGN_VIEWS 2 1",
                "doubleclick cell IDC_DESIGN_VIEWS 1 1"});
    EXPECT_EQ(Rows(), L"*View1 Default Front\nView2 Default Other\n");
    EXPECT_THAT(bench.Print("camera"), HasSubstr("along 0 1 0"));
    bench.Play({"undo"});
    EXPECT_EQ(Rows(), L"View1 Default Front\n*View2 Default Other\n");
    // An isometric look has equal parts along the three axes, each 1/√3 or about 0.58, hence the
    // 0.6.
    EXPECT_THAT(bench.Print("camera"), HasSubstr("along -0.6")) << "as it was seen before";
    bench.Play({"key Delete"});
    EXPECT_EQ(Rows(), L"View1 Default Front\n");
    EXPECT_THAT(bench.Print("model"), HasSubstr("box")) << "the key is for the list";
    bench.Play({"undo", "drawing"});
    EXPECT_EQ(List().GetItemCount(), 0) << "drawings have none, and get no new one";
    bench.Play({"menu Close"});
    // Closing the drawing brings the part to the front again, with the view that the undo had
    // restored and its active mark.
    EXPECT_EQ(Rows(), L"View1 Default Front\n*View2 Default Other\n");
    bench.Play({"answer No", "menu Close"});
    EXPECT_EQ(Rows(), L"");
}

TEST_F(DesignViewWindow, ShowsEachAsItLooksByItself)
{
    // Each colour is painted while its own view is the active one, so One must keep the red after
    // Two has turned blue. Undo and redo come after the list is shown, so its image of Two has to
    // follow both.
    bench.Play({"part", "box 0 0 0  4 3 2", "save p.qpk", "assembly", "place p.qpk 0 0 0 A", "design view One",
                "paint component A Red", "design view Two", "paint component A Blue", "command ID_SHOW_DESIGN_VIEWS",
                "undo", "redo"});
    // Works for channels 0 and 2 only, as 2 - channel has to name the opposite one; for channel 1
    // both conditions would test the same byte and nothing would count. A pixel 0xC81E14 has red
    // 200, green 30 and blue 20, so it counts as red.
    const auto count = [](int row, int channel) { // the pixels in which that colour is far stronger than the others
        const HICON icon = List().GetImageList(LVSIL_NORMAL)->ExtractIcon(row);
        const auto pixels = std::ranges::count_if(icon->image.pixels, [&](uint32_t pixel) {
            const auto strength = [&](int each) { return int(pixel >> 8 * each & 255); };
            return strength(channel) > 100 && strength(1) < 50 && strength(2 - channel) < 50;
        });
        // ExtractIcon hands out a new icon that the caller owns.
        DestroyIcon(icon);
        return pixels;
    };
    constexpr int kBlue = 0, kRed = 2;
    EXPECT_GT(count(0, kRed), 500);
    EXPECT_EQ(count(0, kBlue), 0);
    EXPECT_GT(count(1, kBlue), 500);
    EXPECT_EQ(count(1, kRed), 0);
    // The paint step is still the last one, so making the images has left no step of its own.
    EXPECT_THAT(bench.Print("undo"), testing::EndsWith("New Design View\nAppearance\n"));
}

TEST_F(DesignViewWindow, IsWorkedInByTheKeyboardAlone)
{
    bench.Play({"part", "size 960 600", "box 0 0 0  4 3 2", "view iso", "command ID_SHOW_DESIGN_VIEWS",
                "doubleclick cell IDC_DESIGN_VIEWS 1 1", "view front", "key Right", "key Enter"});
    EXPECT_EQ(Rows(), L"View1 Default Other\n*View2 Default Front\n");
    // Copy answers the menu that shift F10 opens. The copy becomes View3 but the selection stays
    // on View2, so Delete removes View2, and with it the active mark.
    bench.Play({"answer Copy", "key shift F10", "key Delete"});
    EXPECT_EQ(Rows(), L"View1 Default Other\nView3 Default Front\n");
    bench.Play({"key Down", "key Enter"}); // nothing was selected any more
    EXPECT_EQ(Rows(), L"*View1 Default Other\nView3 Default Front\n");

    bench.Play({"command ID_CG_OFFSET_PLANE", "click cell IDC_DESIGN_VIEWS 1 1", "key F2"});
    EXPECT_FALSE(List().IsEditing()) << "a command runs";
    bench.Play({"key Esc"});
    EXPECT_EQ(bench.Print("status"), "Select objects\n");

    // F2 starts with the name, and two Tabs lead over the scale to the side, the last column.
    bench.Play({"click cell IDC_DESIGN_VIEWS 1 1", "doubleclick -100 500", "key F2", "key Tab", "key Tab"});
    CRect editor, list;
    CWnd::GetFocus()->GetWindowRect(editor);
    List().GetWindowRect(list);
    // The focus must be in the editor, or the comparison of the edges below would measure the list
    // against itself.
    EXPECT_NE(CWnd::GetFocus(), &List());
    EXPECT_LE(editor.right, list.right) << "its column was out of sight";
    bench.Play({"key Down", "key Enter"});
    EXPECT_EQ(Rows(), L"*View1 Default Front\nView3 Default Front\n");
}

TEST_F(DesignViewWindow, ShowsIconsAtTheSidesAndATableAboveAndBelow)
{
    bench.Play({"part", "size 960 600", "command ID_SHOW_DESIGN_VIEWS", "doubleclick cell IDC_DESIGN_VIEWS 1 1"});
    QojDockablePane* pane = ZOxDockableWindowManager::GetDockableWindowByInternalName(L"DesignViews");
    using enum QojDockablePane::ESide;
    // The order alternates between the two forms, so every docking after the first has to switch.
    // The width of 960 from the top, for instance, must not survive at the right, where 250 is
    // expected.
    for (const auto side : {Top, Right, Bottom, Left}) {
        pane->SetDockingState(side);
        CRect place;
        pane->GetWindowRect(place);
        EXPECT_EQ(List().IsIconView(), side == Left || side == Right);
        EXPECT_EQ(place.Width(), List().IsIconView() ? 250 : 960) << "what the other form needs is forgotten";
    }
}

TEST_F(DesignViewWindow, KeepsTheRowsUnderAnOpenEditor)
{
    bench.Play({"part", "command ID_SHOW_DESIGN_VIEWS", "doubleclick cell IDC_DESIGN_VIEWS 1 1",
                "doubleclick cell IDC_DESIGN_VIEWS 2 1", "click cell IDC_DESIGN_VIEWS 2 2", "type Mine"});
    ASSERT_TRUE(List().IsEditing());
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    // Calls the document directly, because a click or key from the script could end the edit
    // before the undo happens.
    ASSERT_TRUE(document->Undo().IsOk()); // takes the edited one away
    // Lets messages posted by the undo arrive, so that a delayed refresh would show its effect on
    // the editor here.
    PumpMessages();
    EXPECT_TRUE(List().IsEditing());
    bench.Play({"key Enter"});
    // The typed name has no view to go to any more; Enter drops it, and the list catches up with
    // the undo.
    EXPECT_EQ(Rows(), L"*View1 Default Other\n");
}

TEST_F(DesignViewWindow, EndsTheEditWhenItsDocumentCloses)
{
    // The edit is begun in the second part, and closing that part brings the first to the front.
    // The typed "Gone" must not end up in the row of the first part's view.
    bench.Play({"part", "command ID_SHOW_DESIGN_VIEWS", "doubleclick cell IDC_DESIGN_VIEWS 1 1", "part",
                "doubleclick cell IDC_DESIGN_VIEWS 1 1", "doubleclick cell IDC_DESIGN_VIEWS 2 1", "key F2", "type Gone",
                "answer No", "menu Close"});
    EXPECT_FALSE(List().IsEditing());
    EXPECT_EQ(Rows(), L"*View1 Default Other\n");
}

TEST_F(DesignViewWindow, ShowsTheScaleOfTheAnnotationsThemselves)
{
    // Stands in for the annotations of one database, answering 0.75 for whatever view it is asked
    // about. That A still shows plain Default therefore proves that only the active view gets the
    // scale in parentheses.
    class Annotations : public QOx3daUtils, public TQuInterface
    {
    public:
        explicit Annotations(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOx3daUtils) {}
        std::optional<double> GetScale(const TQuRef<ZOxDesignView>&) const override { return 0.75; }
    };
    bench.Play({"part", "design view A", "design view B"});
    const ZOxSceneDoc& document = *KAxDocUtil::GetActiveDocument();
    // Made before the list is shown and alive until the test ends, so the rows can find it when
    // they are filled.
    const Annotations annotations(const_cast<TQuDatabase&>(document.GetTQuDb()));
    bench.Play({"command ID_SHOW_DESIGN_VIEWS"});
    EXPECT_EQ(Rows(), L"A Default Other\n*B Default (0.75) Other\n");
}

TEST_F(DesignViewWindow, HidesBodiesOnlyWhereItsDocumentShowsThem)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "box 6 0 0  8 3 2", "design view All", "design view One"});
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const uint32_t body = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()))->GetBodies()[0]->GetNodeId();
    // Clicks at a point of the model and gives the selection as text, which is empty if nothing
    // was hit. The point 2 1 2 lies on the top of the first box, 7 1 2 on that of the second.
    const auto clicked = [&](const char* place) {
        bench.Play({std::string("click at ") + place});
        return bench.Print("selection");
    };
    const std::string picked = clicked("2 1 2");
    EXPECT_NE(picked, "");
    // One was made last and so is the active view; the empty path in the place means a body of the
    // document itself, and false hides it.
    const auto request = MakeCounted<QVxShowBodyInDesignViewRequest>(ZOxDesignView::GetActiveDesignView(*document),
                                                                     ZOxBodyPlace{{}, body}, false);
    ASSERT_TRUE(document->ProcessChangeRequest(*request).IsOk());
    EXPECT_EQ(clicked("2 1 2"), "");
    EXPECT_NE(clicked("7 1 2"), "");
    bench.Play({"command ID_SHOW_DESIGN_VIEWS", "doubleclick cell IDC_DESIGN_VIEWS 1 1"});
    EXPECT_EQ(clicked("2 1 2"), picked) << "the other design view shows it";
    bench.Play({"undo"});
    EXPECT_EQ(clicked("2 1 2"), "");

    // The assembly shows the body although the part was saved with One active: the hiding holds
    // only in the part's own window, where it returns after opening the file again.
    bench.Play({"save hiding.qpk", "assembly", "place hiding.qpk 0 0 0 A"});
    EXPECT_NE(clicked("2 1 2"), "");
    bench.Play({"answer No", "menu Close", "menu Close", "open hiding.qpk"});
    EXPECT_EQ(clicked("2 1 2"), "");
}

// --- Texts and sides -------------------------------------------------------------------------------------------------

TEST_F(DesignViewWindow, ReadsScalesAsPeopleWriteThem)
{
    // The limits are 0.001 and 100000, both still accepted. The table also holds pairs whose
    // quotient alone would pass: 0.0000001:0.0000001 is 1, yet it is refused. Of the negative
    // values -1 means the default, while -3 is refused.
    const struct
    {
        const wchar_t* typed;
        double scale; // 0: refused
        // An accepted text is rewritten in its standard form, a refused one stays as typed. The
        // two decimals of a custom scale are for display: 0.001 shows as 0.00 but keeps its value.
        const wchar_t* shown;
    } cases[] = {
        {L"1:20", 0.05, L"1:20"},
        {L" 1 / 20 ", 0.05, L"1:20"},
        {L"0,05", 0.05, L"1:20"},
        {L"2.5:1", 2.5, L"Custom (2.50)"},
        {L"3:4", 0.75, L"Custom (0.75)"},
        {L"dEFAULT", -1, L"Default"},
        {L"-1:1", -1, L"Default"},
        {L"100000", 100000, L"Custom (100000.00)"},
        {L"0.001", 0.001, L"Custom (0.00)"},
        {L"100001", 0, L"100001"},
        {L"0.0009", 0, L"0.0009"},
        {L"1:0", 0, L"1:0"},
        {L"0:5", 0, L"0:5"},
        {L"0.0000001:0.0000001", 0, L"0.0000001:0.0000001"},
        {L":5", 0, L":5"},
        {L"-3", 0, L"-3"},
        {L"nan", 0, L"nan"},
        {L"", 0, L""},
    };
    for (const auto& each : cases) {
        // A copy, because the function reads the typed text from this argument and writes the
        // shown one back into it.
        std::wstring text = each.typed;
        double scale = 0;
        EXPECT_EQ(ParseAnnoScaleText(scale, text), each.scale != 0) << ToUtf8(each.typed);
        EXPECT_EQ(text, each.shown);
        if (each.scale != 0) {
            EXPECT_DOUBLE_EQ(scale, each.scale);
        }
    }
}

TEST_F(DesignViewWindow, TurnsToEverySideAndRecognisesIt)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "view iso", "design view A"});
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const TQuRef<ZOxDesignView> view = ZOxDesignView::Find(*document, L"A");
    // Reads the camera afresh on each call, so it measures the view after every turn.
    const auto distance = [&] { return view->GetCamera().position.distanceTo(view->GetCamera().target); };
    const double before = distance();
    for (const std::wstring& name : GetOrientationNames()) {
        ViewOrientation type;
        ASSERT_TRUE(OrientationTypeFromName(name, type));
        ASSERT_TRUE(QVxDesignViewWindowMgr::SetDesignViewOrientationType(document, view, type));
        EXPECT_EQ(OrientationTypeName(QVxDesignViewWindowMgr::GetDesignViewOrientationType(view)), name);
        EXPECT_NEAR(distance(), before, 1e-9) << "or it would cut the model";
    }
    // Taken after the last turn; both refusals below must leave the camera exactly like this.
    const JOxCameraRecord camera = view->GetCamera();
    EXPECT_FALSE(QVxDesignViewWindowMgr::SetDesignViewOrientationType(document, view, ZOxThumbnailUtil::ArbitraryView));
    view->SetLocked(true);
    EXPECT_FALSE(QVxDesignViewWindowMgr::SetDesignViewOrientationType(document, view, ZOxThumbnailUtil::TopView));
    EXPECT_EQ(view->GetCamera(), camera);

    ViewOrientation type;
    // The second vector is the y axis projected onto the plane across the first: the product is 1
    // - 2 + 1 = 0. The y axis itself gives -1 in the next call, so it is not perpendicular and no
    // named side matches.
    QVxDesignViewWindowMgr::GetDocFixedViewOrientationType({1, -1, -1}, {1, 2, -1}, type);
    EXPECT_EQ(type, ZOxThumbnailUtil::IsoTopLeftView);
    QVxDesignViewWindowMgr::GetDocFixedViewOrientationType({1, -1, -1}, {0, 1, 0}, type);
    EXPECT_EQ(type, ZOxThumbnailUtil::ArbitraryView);
}
} // namespace
