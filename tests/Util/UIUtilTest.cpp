/*
 * Checks helpers for windows: finding an ancestor by its class, keeping a dialog inside the main
 * window, showing a file in the file manager and drawing samples of line types. Window tests build
 * real parent chains or rectangles, the file test reads back the requests made to the shell, and
 * the samples are drawn into a bitmap whose middle row is turned into text.
 */
#include "Util/UIUtil.h"

#include "LoadedLibrary.h"
#include "MFC/DC.h"
#include "MFC/Dialog.h"
#include "Util/LineTypeSample.h"
#include "Windows/System/Shell.h"
#include "Workbench.h"
#include "Ze/LineTypeUtil.h"

#include <fstream>

namespace {

// A plain window that creates itself and goes away with its variable.
class Frame : public CWnd
{
public:
    explicit Frame(CWnd* parent = nullptr)
    {
        // A child window can't exist without a parent, so one without a parent becomes a popup.
        CreateEx(0, AfxRegisterWndClass(0), {}, parent ? WS_CHILD : WS_POPUP, CRect(0, 0, 9, 9), parent, 0);
    }
    ~Frame() override { DestroyWindow(); }
};
// Adds nothing but a type of its own, which the search by typeid can tell from Frame.
class Page : public Frame
{
public:
    using Frame::Frame;
};

TEST(UIUtil, FindsAncestorsByTheirClass)
{
    // From the outside in, the chain is outerDialog, outer, innerDialog, inner, window. Locals are
    // destroyed in reverse, so the children go before their parents.
    CDialog outerDialog, innerDialog;
    DialogTemplate child;
    // The inner dialog has to be a child, or the chain of parents would end there.
    child.style = WS_CHILD;
    outerDialog.CreateIndirect({});
    Page outer(&outerDialog);
    innerDialog.CreateIndirect(child, &outer);
    Page inner(&innerDialog);
    Frame window(&inner);

    // With false the nearest match is returned, with true the outermost.
    EXPECT_EQ(QVxUIUtil::GetParentWndByType(typeid(Page), &window, false), &inner);
    EXPECT_EQ(QVxUIUtil::GetParentWndByType(typeid(Page), &window, true), &outer);
    EXPECT_EQ(QVxUIUtil::GetParentWndByType(typeid(Frame), &window, false), nullptr) << "a base class doesn't count";
    EXPECT_EQ(QVxUIUtil::GetParentWndByType(typeid(Page), nullptr, false), nullptr);
    EXPECT_EQ(QVxUIUtil::GetTopOwningDialog(&window), &outerDialog);
    // The search starts above the given window, so a dialog doesn't find itself.
    EXPECT_EQ(QVxUIUtil::GetTopOwningDialog(&outerDialog), nullptr);
}

class UIUtilTest : public Workbench
{
};

TEST_F(UIUtilTest, MovesDialogsIntoTheMainWindow)
{
    // The window reaches from 100 to 740 across and from 50 to 530 down. The second case sticks
    // out by 60 and 70, and is moved left and up by as much. The last one is larger than the
    // window and is aligned with its top left corner, keeping its size.
    frame->MoveWindow(100, 50, 640, 480);
    const struct
    {
        CRect before, after;
    } cases[] = {
        {{200, 100, 300, 200}, {200, 100, 300, 200}},
        {{700, 500, 800, 600}, {640, 430, 740, 530}},
        {{0, 0, 100, 100}, {100, 50, 200, 150}},
        {{300, 300, 1000, 900}, {100, 50, 800, 650}}, // too large
    };
    for (const auto& [before, after] : cases) {
        CRect rect = before;
        QVxUIUtil::MakeDialogFullyViewable(rect);
        EXPECT_EQ(rect, after);
    }

    // Without a main window there is nothing to fit into, and the rectangle must stay as it is.
    app.m_pMainWnd = nullptr;
    CRect rect = cases[0].before;
    QVxUIUtil::MakeDialogFullyViewable(rect);
    EXPECT_EQ(rect, cases[0].before);
}

TEST(UIUtil, ShowsFilesInTheFileManager)
{
    // Joining with an empty name adds the separator at the end, so a file name can be appended
    // directly.
    const std::wstring folder = (std::filesystem::path(testing::TempDir()) / "").wstring();
    // Spaces and signs that mean something to a command line must reach the shell unchanged, as
    // one argument.
    const std::wstring file = L"a part; $(b).txt";
    std::ofstream(std::filesystem::path(folder + file));
    using Requests = std::vector<ShellRequest>;

    QVxUIUtil::OpenFileFolder(folder, file);
    EXPECT_EQ(TakeShellRequests(), (Requests{{L"select", {folder + file}}}));
    std::filesystem::remove(folder + file);
    // When the file is gone its folder is opened instead; when that is missing too, nothing is
    // asked of the shell.
    QVxUIUtil::OpenFileFolder(folder, L"missing.txt");
    EXPECT_EQ(TakeShellRequests(), (Requests{{L"explore", {folder}}}));
    QVxUIUtil::OpenFileFolder(L"/missing/", L"missing.txt");
    EXPECT_EQ(TakeShellRequests(), Requests{});
}

class LineTypeSamples : public testing::Test
{
protected:
    LineTypeSamples()
    {
        dc.CreateCompatibleDC(nullptr);
        // The bitmap has to be in the DC before anything is drawn, as GetPixel reads from it
        // later.
        picture.Attach(CreateBitmapFromImage(Image(100, 20, PixelOf(RGB(255, 255, 255)))));
        dc.SelectObject(&picture);
        dc.SelectObject(&red);
    }

    // The row in the middle, a letter for each pixel: '#' is drawn in red.
    std::string Draw(uint32_t lineType, double scale, ZOxSceneDoc* document, CRect rect = {2, 0, 42, 20})
    {
        // Wipes the sample of the previous call.
        dc.FillSolidRect(CRect(0, 0, 100, 20), RGB(255, 255, 255));
        DrawLineTypeSample(&dc, lineType, rect, scale, document);
        std::string row;
        // Goes on to 50 although the usual rectangle ends at 42, so drawing past its right edge
        // would be seen.
        for (int x = 0; x < 50; ++x)
            row += dc.GetPixel(x, 10) == RGB(255, 0, 0) ? '#' : '.';
        return row;
    }

    LoadedLibrary library;
    CDC dc;
    CBitmap picture;
    CPen red{PS_SOLID, 1, RGB(255, 0, 0)};
};

TEST_F(LineTypeSamples, ShowThePattern)
{
    const std::string whole = "..########################################........";
    EXPECT_EQ(Draw(ENativeStylePattern, 1, nullptr), whole);
    // Dashes of 12 pixels with gaps of 3; the third is cut off after 10, where the rectangle ends.
    EXPECT_EQ(Draw(EDashedPattern, 20, nullptr), "..############...############...##########........");
    EXPECT_EQ(Draw(EChainPattern, 20, nullptr), "..########################...#..##########........");
    EXPECT_EQ(Draw(4711, 20, nullptr), whole) << "an unknown line type";
    // At this scale a dash is far shorter than a pixel. The point is that the call returns at all.
    EXPECT_EQ(Draw(EDottedPattern, 0.001, nullptr).find('#'), 2u) << "ends when nothing advances any more";

    ZOxSceneDoc part(QOxDocument::PartDocument, L"Part"), drawing(QOxDocument::DrawingDocument, L"Drawing");
    EXPECT_EQ(Draw(kByLayerLineType, 1, &part), whole);
    // In a drawing the sign takes the first 18 pixels, and the line gets the other 22.
    EXPECT_EQ(Draw(kByLayerLineType, 1, &drawing), "....................######################........");
    EXPECT_NE(dc.GetPixel(10, 7), RGB(255, 255, 255)) << "the sign of layers";
    // Ten pixels are too narrow for the sign, so the line takes the full width.
    EXPECT_EQ(Draw(kByLayerLineType, 1, &drawing, {2, 0, 12, 20}),
              "..##########......................................");
}

} // namespace
