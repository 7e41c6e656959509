// How a hatch pattern is drawn.
#include "Control/Picker/HatchPreviewCtrl.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Screen.h"
#include "Workbench.h"

namespace {

using Family = KUxHatchPatternLine;

// Patterns are drawn by a real preview control and judged by the pixels in a picture of the
// screen. Draw makes the control, lets it paint and cuts out its square, and the tests count
// colors or follow single rows and columns. Expected places come from the scale of the preview,
// which depends on the longest dash.
class HatchPreview : public Workbench
{
protected:
    // The view would otherwise share the frame with the preview and could cover it.
    HatchPreview() { view->ShowWindow(SW_HIDE); }

    // A square that shows the pattern.
    Image Draw(const KUxHatchPattern& pattern, int size, const JOxColor& color = {})
    {
        HatchPreviewCtrl preview;
        preview.Create(L"", WS_CHILD | WS_VISIBLE, {0, 0, size, size}, frame);
        preview.SetColor(color);
        preview.SetPattern(pattern);
        // The control paints when its messages are handled, so this must come before the picture
        // is taken.
        PumpMessages();
        const Image& screen = TakeScreenPicture();
        Image drawn(size, size);
        // The control lies at the corner of the frame, so its pixels are read from the corner of
        // the screen. They are copied while it is still there.
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x)
                drawn.At(x, y) = screen.At(x, y);
        preview.DestroyWindow();
        return drawn;
    }
    Image Draw(std::vector<Family> families, int size = 100)
    {
        return Draw(KUxHatchPattern(7, L"Test", L"", std::move(families)), size);
    }

    static constexpr uint32_t kBlack = 0xFF000000;

    static size_t Count(const Image& image, uint32_t color) { return std::ranges::count(image.pixels, color); }
};

TEST_F(HatchPreview, SolidPatternIsItsColorAndOneWithoutLinesNothing)
{
    const JOxColor orange{1, 0.5f, 0, 1};
    // Half of 255 is 127.5, which is cut to 127, or 7F. The square has 20 by 20 pixels, all of
    // which must have the color.
    EXPECT_EQ(Count(Draw({0, L"Solid", L"", {}}, 20, orange), 0xFFFF7F00), 400);
    const Image empty = Draw({}, 20, orange);
    EXPECT_EQ(Count(empty, PixelOf(GetSysColor(COLOR_3DFACE))), 400);
}

TEST_F(HatchPreview, ShowsTheSameLinesInEachSize)
{
    // It looks down the middle column and returns the rows where a line crosses it.
    const auto rows = [&](const Image& image) {
        std::vector<int> found;
        for (int y = 0; y < image.height; ++y)
            if (image.At(image.width / 2, y) == kBlack)
                found.push_back(y);
        return found;
    };
    // Without dashes, three spacings take 96 of 100 pixels, so lines lie 32 apart and four of them
    // fit. Twice the size doubles the distance but shows no more lines.
    const std::vector<int> small = rows(Draw({{0, 1}}, 100)), large = rows(Draw({{0, 1}}, 200));
    ASSERT_EQ(small.size(), 4);
    ASSERT_EQ(large.size(), 4);
    for (size_t i = 1; i < small.size(); ++i) {
        EXPECT_EQ(small[i] - small[i - 1], 32);
        EXPECT_EQ(large[i] - large[i - 1], 64);
    }
    EXPECT_EQ(rows(Draw({{0, -1}})), small);
    // Half a turn leaves the lines level, and the distant origin is a whole number of spacings
    // away, so they fall on the same rows.
    EXPECT_EQ(rows(Draw({{180, 1, {}, {1e9, 1e9}}})), small) << "its origin may be anywhere";
}

TEST_F(HatchPreview, CoversAllOfTheControlInEachDirection)
{
    for (const double angle : {0., 30., 45., 90., 135., 200., -60.}) {
        const Image dashed = Draw({{angle, 0.2, {0.1, -0.1}}});
        // These are the corners of four squares of 20 pixels, one in each corner of the control.
        for (const auto& [x, y] : {std::pair(0, 0), {80, 0}, {0, 80}, {80, 80}}) {
            size_t black = 0;
            // The counter runs through the 400 pixels of a square, with the remainder as column
            // and the quotient as row.
            for (int i = 0; i < 400; ++i)
                black += dashed.At(x + i % 20, y + i / 20) == kBlack;
            EXPECT_GT(black, 5) << angle << " at " << x << " " << y;
        }
    }
    // Lines that are closer than pixels can show.
    for (const double spacing : {0., 1e-5, 1e-300})
        EXPECT_EQ(Count(Draw({{30, spacing}}), kBlack), 10000) << spacing;
}

TEST_F(HatchPreview, DrawsDashesAndGapsByTurns)
{
    const struct
    {
        std::vector<double> pattern;
        const wchar_t* line; // in halves: dashes and gaps
    } cases[] = {
        {{}, L"########"},
        {{1, -1}, L"##  ##  "},
        {{1, 2, -1}, L"######  "},        // one dash
        {{-0.5, 1, -1}, L" ##  #  "},     // the gap at the start goes to the end
        {{0.5, -0.5, -0.5}, L"#  #  # "}, // one gap
    };
    for (const auto& [pattern, line] : cases) {
        // Gaps are negative, so lengths are compared without their signs. A line without dashes
        // counts as 0.
        const double longest = pattern.empty() ? 0 : std::abs(*std::ranges::max_element(pattern, {}, [](double dash) {
            return std::abs(dash);
        }));
        // The scale is how many units the preview shows, and half is the width of half a unit in
        // pixels. For a dash and a gap of 1 these are 2 * (1 + 1) + 1 = 5 and 96 / 5 / 2 = 9.6.
        const double scale = 2 * (longest + 1) + 1, half = 96 / scale / 2;
        const Image image = Draw({{0, 1, pattern}});
        const int y = static_cast<int>(std::lround(100 / scale)); // of the line through the origin
        std::wstring drawn;
        // Each half is sampled at its middle, as long as that lies in the picture. The unbroken
        // line has halves of 16 pixels, so six fit, and the expected text is cut to the same
        // length.
        for (int i = 0; i < 8 && (i + 0.5) * half < 100; ++i)
            drawn += image.At(static_cast<int>((i + 0.5) * half), y) == kBlack ? L'#' : L' ';
        EXPECT_EQ(drawn, std::wstring(line).substr(0, drawn.size())) << y;
    }
}

} // namespace
