/*
 * Checks the drawing calls by the pixels they leave behind. A test draws on one or more small
 * Paper bitmaps, which start out white, and compares Show's letters with a picture written into
 * the test, so a failure can be read as a picture too. Where glyph shapes would make such pictures
 * depend on the font, the text tests compare the area of ink or the measured rectangle with the
 * extent that the same device context reports. Image lists are drawn onto a Paper as well, while
 * the PNG test works on an Image alone.
 */
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Drawing/ImageList.h"

namespace {

constexpr COLORREF kWhite = RGB(255, 255, 255), kBlack = RGB(0, 0, 0), kRed = RGB(255, 0, 0), kBlue = RGB(0, 0, 255);

// A white bitmap to draw on.
class Paper
{
public:
    // With bitsPixel 1 this is a monochrome mask. The bitmap is created without initial bits, so
    // the white fill gives the defined start that the expected pictures count on for every pixel a
    // test doesn't touch.
    Paper(int width, int height, int bitsPixel = 32)
        : bitmap(CreateBitmap(width, height, 1, bitsPixel, nullptr)), dc(CreateCompatibleDC(nullptr))
    {
        SelectObject(dc, bitmap);
        PatBlt(dc, 0, 0, width, height, WHITENESS);
    }
    ~Paper()
    {
        // The device context goes first, because GDI doesn't delete a bitmap that is still
        // selected into one.
        DeleteDC(dc);
        DeleteObject(bitmap);
    }

    // Every pixel as a letter: white, black, red, blue or another.
    std::string Show() const
    {
        std::string rows;
        for (int y = 0; y < bitmap->image.height; ++y) {
            for (int x = 0; x < bitmap->image.width; ++x) {
                // Only exact matches get a letter, so a blended or slightly wrong colour shows up
                // as '?' and fails the comparison.
                const COLORREF color = GetPixel(dc, x, y);
                rows += color == kWhite   ? '.'
                        : color == kBlack ? '#'
                        : color == kRed   ? 'r'
                        : color == kBlue  ? 'b'
                                          : '?';
            }
            rows += '\n';
        }
        return rows;
    }

    HBITMAP bitmap;
    HDC dc;
};

// Takes over a raw GDI object, so that pens and brushes are deleted at the end of the test even if
// it leaves early.
template <class T> std::unique_ptr<T> Own(T* object)
{
    return std::unique_ptr<T>(object);
}

// The first line covers x 1 to 3 in row 1. The second starts at (4,1), where the first one
// stopped, and covers rows 1 and 2, so (4,3) stays white.
TEST(Gdi, LinesLeaveOutTheirLastPixel)
{
    Paper paper(6, 4);
    MoveToEx(paper.dc, 1, 1);
    LineTo(paper.dc, 4, 1);
    LineTo(paper.dc, 4, 3);
    EXPECT_EQ(paper.Show(), "......\n"
                            ".####.\n"
                            "....#.\n"
                            "......\n");
}

// The outline is closed and includes all four corners, unlike the open end of a LineTo. It takes
// columns 1 to 4 of rows 1 to 3, which leaves only (2,2) and (3,2) for the brush.
TEST(Gdi, PolygonHasPenAroundBrush)
{
    Paper paper(6, 5);
    const auto pen = Own(CreatePen(PS_SOLID, 1, kRed));
    const auto brush = Own(CreateSolidBrush(kBlue));
    SelectObject(paper.dc, pen.get());
    SelectObject(paper.dc, brush.get());
    const POINT corners[] = {{1, 1}, {4, 1}, {4, 3}, {1, 3}};
    Polygon(paper.dc, corners, 4);
    EXPECT_EQ(paper.Show(), "......\n"
                            ".rrrr.\n"
                            ".rbbr.\n"
                            ".rrrr.\n"
                            "......\n");
}

TEST(Gdi, ClippingHoldsUntilRestored)
{
    Paper paper(5, 3);
    const int saved = SaveDC(paper.dc);
    // The intersection leaves x 1 to 3 of row 1, and the exclusion then takes out x 2, so only the
    // pixels 1 and 3 can be painted.
    IntersectClipRect(paper.dc, 1, 1, 4, 2);
    ExcludeClipRect(paper.dc, 2, 1, 3, 2);
    // The rectangle reaches beyond the bitmap on every side, so that nothing but the clipping
    // shapes the result.
    FillRect(paper.dc, {-5, -5, 9, 9}, static_cast<HBRUSH>(GetStockObject(BLACK_BRUSH)));
    // Show reads through the same device context, so the clipping is lifted before the pixels are
    // looked at.
    RestoreDC(paper.dc, saved);
    EXPECT_EQ(paper.Show(), ".....\n"
                            ".#.#.\n"
                            ".....\n");
}

TEST(Gdi, InvertingTwiceRestores)
{
    Paper paper(8, 8);
    FrameRect(paper.dc, {1, 1, 6, 6}, static_cast<HBRUSH>(GetStockObject(BLACK_BRUSH)));
    const std::string before = paper.Show();
    // Both calls invert what is there, so repeating them with the same rectangles cancels them, in
    // whatever order they come and although the rectangles overlap.
    DrawFocusRect(paper.dc, {0, 0, 8, 8});
    InvertRect(paper.dc, {2, 2, 7, 7});
    // Without this check the test would also pass if neither call drew anything.
    EXPECT_NE(paper.Show(), before);
    InvertRect(paper.dc, {2, 2, 7, 7});
    DrawFocusRect(paper.dc, {0, 0, 8, 8});
    EXPECT_EQ(paper.Show(), before);
}

// The four columns hold the four combinations of a black or white source on a black or white
// target, so each result is a whole truth table. Black counts as 0 and white as 1: SRCAND is white
// only where both are, in the last column, and SRCINVERT is black where both are equal, in the
// first and the last.
TEST(Gdi, CopiesWithRasterOperations)
{
    struct Case
    {
        DWORD operation;
        const char* result; // of source "#.#." on target "##.."
    };
    for (const Case& each :
         {Case{SRCCOPY, "#.#."}, Case{SRCAND, "###."}, Case{SRCPAINT, "#..."}, Case{SRCINVERT, "#..#"},
          Case{NOTSRCCOPY, ".#.#"}, Case{DSTINVERT, "..##"}, Case{BLACKNESS, "####"}}) {
        // Made anew for each case, because the copy overwrites the target.
        Paper source(4, 1), target(4, 1);
        SetPixel(source.dc, 0, 0, kBlack);
        SetPixel(source.dc, 2, 0, kBlack);
        SetPixel(target.dc, 0, 0, kBlack);
        SetPixel(target.dc, 1, 0, kBlack);
        BitBlt(target.dc, 0, 0, 4, 1, source.dc, 0, 0, each.operation);
        EXPECT_EQ(target.Show(), std::string(each.result) + "\n") << std::hex << each.operation;
    }
}

TEST(Gdi, OverlappingCopyTakesTheOldPixels)
{
    Paper paper(5, 1);
    SetPixel(paper.dc, 0, 0, kRed);
    SetPixel(paper.dc, 1, 0, kBlue);
    // The pixels 0 to 3 move one to the right within the same bitmap. A plain copy from left to
    // right would read the red it has just written and end in "rrrrr".
    BitBlt(paper.dc, 1, 0, 4, 1, paper.dc, 0, 0, SRCCOPY);
    EXPECT_EQ(paper.Show(), "rrb..\n");
}

// The classic way to a transparent picture: a mask from its background colour, then two copies.
TEST(Gdi, ColoursBecomeMasksAndBack)
{
    Paper source(3, 1), mask(3, 1, 1), target(3, 1);
    SetPixel(source.dc, 0, 0, kRed);
    SetPixel(source.dc, 1, 0, kBlue);
    SetPixel(source.dc, 2, 0, kRed);
    // When a colour bitmap is copied to a monochrome one, the background colour of the source
    // decides: pixels of exactly this colour become white, all others black.
    SetBkColor(source.dc, kRed);
    BitBlt(mask.dc, 0, 0, 3, 1, source.dc, 0, 0, SRCCOPY);
    EXPECT_EQ(mask.Show(), ".#.\n");

    // In the other direction the colours of the target count: black mask pixels take its text
    // colour and white ones its background colour, so ".#." turns into "rbr".
    SetTextColor(target.dc, kBlue);
    SetBkColor(target.dc, kRed);
    BitBlt(target.dc, 0, 0, 3, 1, mask.dc, 0, 0, SRCCOPY);
    EXPECT_EQ(target.Show(), "rbr\n");
}

TEST(Gdi, MaskChoosesBetweenTwoOperations)
{
    Paper source(2, 1), mask(2, 1, 1), target(2, 1);
    PatBlt(source.dc, 0, 0, 2, 1, BLACKNESS);
    // The mask is white at 0 and black at 1. MAKEROP4 takes the operation for white mask pixels
    // first, so pixel 0 keeps the white target and pixel 1 gets the black source.
    SetPixel(mask.dc, 1, 0, kBlack);
    constexpr DWORD keep = 0x00AA0029;
    MaskBlt(target.dc, 0, 0, 2, 1, source.dc, 0, 0, mask.bitmap, 0, 0, MAKEROP4(keep, SRCCOPY));
    EXPECT_EQ(target.Show(), ".#\n");
}

TEST(Gdi, RowsOfABitmapBlockStartAtTheBottom)
{
    Paper paper(2, 2);
    SetPixel(paper.dc, 0, 0, kRed);
    BITMAPINFOHEADER info;
    // Without a buffer the call copies no rows but describes the bitmap in info, which then needs
    // only the wanted colour depth changed.
    EXPECT_EQ(GetDIBits(paper.bitmap, 0, 0, nullptr, info), 2);
    info.biBitCount = 24;
    // Two pixels of three bytes make 6, padded to 8, and two rows make 16.
    std::vector<uint8_t> bits(16); // rows are padded to four bytes
    EXPECT_EQ(GetDIBits(paper.bitmap, 0, 2, bits.data(), info), 2);
    // The top row is stored last, from byte 8 on. Each pixel is blue, green, red, so red reads 0,
    // 0, 255, and the white pixel follows. The two padding bytes at the end aren't compared.
    EXPECT_EQ(std::vector(bits.begin() + 8, bits.begin() + 14), (std::vector<uint8_t>{0, 0, 255, 255, 255, 255}));
}

// The strip of width 4 is cut into two images of width 2. The first has red over white and the
// second blue over white.
TEST(Gdi, ImageListCutsABitmapAndLeavesTheMaskColourOut)
{
    Paper strip(4, 2), target(4, 2);
    for (int x = 0; x < 4; ++x)
        SetPixel(strip.dc, x, 0, x < 2 ? kRed : kBlue);
    HIMAGELIST list = ImageList_Create(2, 2, ILC_MASK, 0, 1);
    // Returns the index of the first image added, not how many there were.
    EXPECT_EQ(ImageList_AddMasked(list, strip.bitmap, kRed), 0);
    EXPECT_EQ(ImageList_GetImageCount(list), 2);
    PatBlt(target.dc, 0, 0, 4, 2, BLACKNESS);
    // Red is the mask colour, so the upper row of image 0 lets the black target through, while its
    // white lower row is drawn.
    ImageList_Draw(list, 0, target.dc, 0, 0, ILD_TRANSPARENT);
    ImageList_Draw(list, 1, target.dc, 2, 0, ILD_TRANSPARENT);
    EXPECT_EQ(target.Show(), "##bb\n....\n");
    // The valid indexes are 0 and 1.
    EXPECT_FALSE(ImageList_Draw(list, 2, target.dc, 0, 0, ILD_NORMAL));
    ImageList_Destroy(list);
}

// --- Text -----------------------------------------------------------------------------------------------------------

// The columns and rows that hold ink.
RECT FindInk(const Paper& paper)
{
    const Image& image = paper.bitmap->image;
    // Starts inside out, so that the first inked pixel sets all four sides. On a blank paper it
    // stays that way, with left greater than right. The right and bottom sides lie one past the
    // last inked pixel.
    RECT ink{image.width, image.height, 0, 0};
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x)
            if (image.At(x, y) != 0xFFFFFFFF)
                ink = {std::min<int>(ink.left, x), std::min<int>(ink.top, y), std::max<int>(ink.right, x + 1),
                       std::max<int>(ink.bottom, y + 1)};
    return ink;
}

TEST(Gdi, TextIsAlignedInItsRectangle)
{
    SIZE size;
    Paper paper(200, 60);
    GetTextExtentPoint32W(paper.dc, L"Offset", size);
    struct Case
    {
        UINT format;
        int left, top;
    };
    // The expected corners follow from the rectangle 20, 10, 180, 50 and the measured size: right
    // and bottom minus the extent, or the middle (100, 30) minus half of it.
    for (const Case& each : {Case{DT_LEFT, 20, 10}, Case{DT_RIGHT | DT_BOTTOM, 180 - size.cx, 50 - size.cy},
                             Case{DT_CENTER | DT_VCENTER, 100 - size.cx / 2, 30 - size.cy / 2}}) {
        // The paper serves all cases, and ink left from the one before would widen what FindInk
        // returns.
        PatBlt(paper.dc, 0, 0, 200, 60, WHITENESS);
        RECT rect{20, 10, 180, 50};
        // Bottom and centre alignment work only together with DT_SINGLELINE. For them the result
        // counts from the top of the rectangle to the bottom of the text, so it can exceed the
        // text height.
        EXPECT_GE(DrawTextW(paper.dc, L"Offset", rect, each.format | DT_SINGLELINE), size.cy);
        const RECT ink = FindInk(paper);
        // Glyphs don't fill their advance width exactly, hence the two pixels of tolerance.
        EXPECT_NEAR(ink.left, each.left, 2);
        EXPECT_NEAR(ink.right, each.left + size.cx, 2);
        EXPECT_GE(ink.top, each.top);
        EXPECT_LE(ink.bottom, each.top + size.cy);
    }
}

// The widths are fractions of the measured full width, so the test holds for whatever font is
// selected. DT_CALCRECT only measures, which is why a tiny paper will do.
TEST(Gdi, LongTextIsShortenedOrBroken)
{
    Paper paper(10, 10);
    SIZE full;
    GetTextExtentPoint32W(paper.dc, L"A rather long name", full);

    std::wstring name = L"A rather long name";
    RECT rect{0, 0, full.cx * 2 / 3, 20};
    // DT_MODIFYSTRING writes the shortened text back into name, where it can be checked without
    // looking at pixels.
    DrawTextW(paper.dc, name, rect, DT_SINGLELINE | DT_END_ELLIPSIS | DT_MODIFYSTRING | DT_CALCRECT);
    EXPECT_TRUE(name.starts_with(L"A rather") && name.ends_with(L"..."));
    EXPECT_LE(rect.right, full.cx * 2 / 3);

    std::wstring path = L"C:\\a very long folder name\\part.file";
    rect = {0, 0, full.cx, 20};
    // Here the middle of the path gives way and the file name after the last backslash stays
    // whole.
    DrawTextW(paper.dc, path, rect, DT_SINGLELINE | DT_PATH_ELLIPSIS | DT_MODIFYSTRING | DT_CALCRECT);
    EXPECT_TRUE(path.ends_with(L"...\\part.file"));

    // Two thirds of the width force a single break. The height starts at 0 and is filled in by the
    // call.
    rect = {0, 0, full.cx * 2 / 3, 0};
    EXPECT_EQ(DrawTextW(paper.dc, L"A rather long name", rect, DT_WORDBREAK | DT_CALCRECT), 2 * full.cy);
    EXPECT_EQ(rect.bottom, 2 * full.cy);
}

TEST(Gdi, AccessKeysAreNotShown)
{
    Paper paper(1, 1);
    const auto width = [&](std::wstring_view text, UINT format) {
        RECT rect;
        DrawTextW(paper.dc, text, rect, format | DT_SINGLELINE | DT_CALCRECT);
        return rect.right;
    };
    // A single & marks the access key and takes no room, and a double one stands for one visible
    // &, so both texts must be equally wide.
    EXPECT_EQ(width(L"&Save && close", 0), width(L"Save & close", DT_NOPREFIX));
}

TEST(Gdi, PngKeepsPixelsAndTransparency)
{
    Image image(2, 1);
    // One opaque pixel with three different colour parts, which would expose swapped channels, and
    // one that is fully transparent.
    image.pixels = {0xFF112233, 0};
    const std::string path = testing::TempDir() + "gdi-test.png";
    ASSERT_TRUE(image.WritePng(path));
    EXPECT_EQ(Image::ReadPng(path).pixels, image.pixels);
    // A file that can't be read gives an empty image.
    EXPECT_TRUE(Image::ReadPng(testing::TempDir() + "missing.png").IsEmpty());
}

} // namespace
