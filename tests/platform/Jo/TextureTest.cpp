// Pictures on surfaces: seen from near and afar, at an angle, and with what lies before and behind them.
#include "Jo/ImageDrawTarget.h"

namespace {
constexpr int kSize = 60;
constexpr uint32_t kRed = 0xFFFF0000, kGreen = 0xFF00FF00, kBlue = 0xFF0000FF, kWhite = 0xFFFFFFFF;

// The height follows from the number of pixels, which must be a multiple of the width; rows start
// at the top.
Image ImageOf(int width, std::vector<uint32_t> pixels)
{
    Image image(width, int(pixels.size()) / width);
    image.pixels = std::move(pixels);
    return image;
}

// Looks down on the unit square around the origin, which fills the screen.
class Screen : public JOxImageDrawTarget
{
public:
    explicit Screen(const JOxWorldCamera& camera = JOxWorldCamera(1, 1)) : JOxImageDrawTarget(kSize, kSize, camera)
    {
        SetBackground({1, 1, 1, 1}, {1, 1, 1, 1});
    }
    // Lays the image over the visible square at height z, its first pixel in the upper left
    // corner: the axes lead right along x and down against y.
    void Show(Image image, double z = 0)
    {
        const JOxPlacedTexture texture{std::make_shared<JOxTexture>(std::make_shared<const Image>(std::move(image))),
                                       {-0.5, 0.5, z},
                                       {1, 0, 0},
                                       {0, -1, 0}};
        Draw(z, &texture);
    }
    // Paints the same square in one colour, unlit so that it comes out exactly. Afterwards the
    // material is the default and lighting is on, so a material set before is lost.
    void Fill(const JOxColor& color, double z)
    {
        SetLit(false);
        SetMaterial(JOxMaterial(color));
        Draw(z, nullptr);
        SetMaterial(JOxMaterial());
        SetLit(true);
    }

private:
    void Draw(double z, const JOxPlacedTexture* texture)
    {
        const PkGePoint3d points[] = {{-0.5, -0.5, z}, {0.5, -0.5, z}, {0.5, 0.5, z}, {-0.5, 0.5, z}};
        const uint32_t corners[] = {0, 1, 2, 0, 2, 3};
        DrawTriangles({points, {}, corners, texture});
    }
};
} // namespace

TEST(Texture, EnlargedPixelsFlowIntoEachOther)
{
    Screen screen;
    screen.Show(ImageOf(2, {kRed, kGreen, kBlue, kWhite}));
    const Image image = screen.Finish();
    EXPECT_EQ(image.At(5, 5), kRed);
    EXPECT_EQ(image.At(kSize - 5, 5), kGreen);
    EXPECT_EQ(image.At(5, kSize - 5), kBlue);
    EXPECT_EQ(image.At(kSize - 5, kSize - 5), kWhite);
    // The pixel centres lie at 15 and 45, and red falls from 255 to 0 between them: 255 / 30 = 8.5
    // per column. A hard border would jump by 255.
    for (int x = 1; x < kSize; ++x)
        EXPECT_LT(std::abs(int(image.At(x, 5) >> 16 & 0xFF) - int(image.At(x - 1, 5) >> 16 & 0xFF)), 12) << x;
}

TEST(Texture, SmallPicturesShowTheAverage)
{
    // Nearly 12 pixels of the board in each direction fall on one of the screen. Picking a single
    // one would give black or white instead of the mean of 127.5.
    constexpr int kFine = 700;
    Image board(kFine, kFine);
    for (int y = 0; y < kFine; ++y)
        for (int x = 0; x < kFine; ++x)
            board.At(x, y) = (x + y) % 2 ? kWhite : 0xFF000000;
    Screen screen;
    screen.Show(board);
    const Image image = screen.Finish();
    for (const uint32_t pixel : image.pixels)
        ASSERT_NEAR(pixel & 0xFF, 128, 10);
}

// The border between the colours is where the model has it, also in perspective.
TEST(Texture, LiesInTheModelFromEverySide)
{
    const struct
    {
        JOxCamera::EProjection projection;
        PkGePoint3d eye;
    } cases[] = {{JOxCamera::Parallel, {1, -2, 1}}, {JOxCamera::Perspective, {0.8, -0.9, 0.3}}};
    for (const auto& each : cases) {
        JOxWorldCamera camera(1.2, 1.2);
        camera.SetPositionTargetUpVector(each.eye, {0, 0, 0}, {0, 0, 1});
        camera.SetProjectionType(each.projection);
        Screen screen(camera);
        screen.Show(ImageOf(64, [] {
            std::vector<uint32_t> pixels;
            // 16 of 64 columns are red, so the border is at x = -0.5 + 16 / 64 = -0.25.
            for (int i = 0; i < 64 * 64; ++i)
                pixels.push_back(i % 64 < 16 ? kRed : kGreen);
            return pixels;
        }()));
        const Image image = screen.Finish();
        for (const double y : {-0.3, 0.0, 0.3})
            for (const double side : {-0.1, 0.1}) {
                // Steps 0.1 to either side of the border and asks the target where that point
                // appears.
                const PkGePoint3d pixel = screen.ModelToDevice({-0.25 + side, y, 0});
                EXPECT_EQ(image.At(int(pixel.x), int(pixel.y)), side < 0 ? kRed : kGreen)
                    << each.projection << " " << y;
            }
    }
}

TEST(Texture, HidesOnlyWhereItIsOpaque)
{
    Screen screen;
    constexpr uint32_t kHalfBlack = 0x80000000;
    // Each of the three pixels takes up 20 columns: opaque red, clear, and half black.
    screen.Show(ImageOf(3, {kRed, 0, kHalfBlack}), 1);
    screen.Fill({0, 1, 0, 1}, 0); // behind it, though drawn later
    const Image image = screen.Finish();
    EXPECT_EQ(image.At(5, 30), kRed);
    EXPECT_NEAR(image.At(30, 30) >> 8 & 0xFF, 255, 3);
    // Half of the green remains: 255 × (1 - 0.5).
    EXPECT_NEAR(image.At(55, 30) >> 8 & 0xFF, 127, 2);
    screen.Show(ImageOf(3, {kRed, 0, kHalfBlack}), 1);
    // Now nearer than the texture, so nothing of it may show, whatever its alpha.
    screen.Fill({0, 1, 0, 1}, 2);
    EXPECT_EQ(screen.Finish().pixels, std::vector<uint32_t>(kSize * kSize, kGreen));
}

TEST(Texture, FadesWithItsMaterial)
{
    Screen screen;
    // The alpha of the material scales that of the texture, so the opaque red pixel lets half of
    // the blue behind it through.
    screen.SetMaterial(JOxMaterial({1, 1, 1, 0.5f}));
    screen.Show(ImageOf(1, {kRed}), 1);
    screen.SetMaterial(JOxMaterial());
    screen.Fill({0, 0, 1, 1}, 0);
    const uint32_t middle = screen.Finish().At(30, 30);
    EXPECT_NEAR(middle >> 16 & 0xFF, 128, 2);
    EXPECT_NEAR(middle & 0xFF, 127, 2);
}
