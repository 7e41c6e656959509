/*
 * Draws small scenes into an image of 60 × 60 pixels and checks the colours of its pixels. Picture
 * has a white background and starts without lighting, so an opaque face appears in exactly the
 * colour of its material. Settings apply to what is drawn after them, and Push and Pop enclose
 * those that should not last. Finish returns the image and starts the next one, in which only what
 * was there at Keep remains.
 */
#include "Jo/ImageDrawTarget.h"
#include "Jo/AllLineStrategy.h"

namespace {
constexpr int kSize = 60;
constexpr uint32_t kRed = 0xFFFF0000, kGreen = 0xFF00FF00, kBlue = 0xFF0000FF;
const JOxColor kRedColor{1, 0, 0, 1}, kGreenColor{0, 1, 0, 1}, kBlueColor{0, 0, 1, 1};

// Looks down on the unit square around the origin, which fills the picture.
class Picture : public JOxImageDrawTarget
{
public:
    Picture() : JOxImageDrawTarget(kSize, kSize, JOxWorldCamera(1, 1))
    {
        SetLit(false);
        SetBackground({1, 1, 1, 1}, {1, 1, 1, 1});
    }
    // Covers the whole picture at height z, where larger z is nearer to the viewer. The corners
    // run anticlockwise as seen from above, so the outside faces the viewer.
    void Square(const JOxColor& color, double z)
    {
        SetMaterial(JOxMaterial(color));
        const PkGePoint3d points[] = {{-1, -1, z}, {1, -1, z}, {1, 1, z}, {-1, 1, z}};
        const uint32_t corners[] = {0, 1, 2, 0, 2, 3};
        DrawTriangles({points, {}, corners});
    }
    // Ends the picture, so what was drawn before is gone in the next one unless it was kept.
    uint32_t Middle() { return Finish().At(kSize / 2, kSize / 2); }
};
} // namespace

TEST(ImageDrawTarget, NearerThingsHideOthersWhateverTheOrder)
{
    Picture picture;
    picture.Square(kRedColor, 1);
    picture.Square(kGreenColor, 0);
    EXPECT_EQ(picture.Middle(), kRed);
    picture.Square(kGreenColor, 0);
    picture.Square(kRedColor, 1);
    EXPECT_EQ(picture.Middle(), kRed);
}

TEST(ImageDrawTarget, TrianglesCanBeSeenFromOutsideOnly)
{
    for (const bool isFromOutside : {true, false}) {
        Picture picture;
        // Leaves out faces seen from behind; half a turn about the x axis shows the viewer the
        // back.
        picture.SetBacks(false);
        if (!isFromOutside)
            picture.SetModelingMatrix(PkGeMatrix3d().setToRotation(M_PI, PkGeVector3d::kXAxis));
        picture.Square(kRedColor, 0);
        EXPECT_EQ(picture.Middle() == kRed, isFromOutside);
    }
}

TEST(ImageDrawTarget, PriorityDecidesAtEqualDepth)
{
    Picture picture;
    picture.Push(0, 0);
    picture.SetDepthPriority(3);
    picture.Square(kRedColor, 0);
    picture.Pop(0);
    // Drawn later at the same depth, without the priority that Pop took away.
    picture.Square(kGreenColor, 0);
    EXPECT_EQ(picture.Middle(), kRed);
}

TEST(ImageDrawTarget, LinesWinOverTheFacesThatTheyBound)
{
    // The line lies on the edge at x = 0, and column 30 is already on the face. At the middle of
    // that column a slope of 3 lifts the face by 0.5 / 60 × 3 = 0.025 above the line, which must
    // still win.
    for (const double slope : {0.0, 3.0, -3.0}) { // of the face away from the viewer
        Picture picture;
        picture.SetMaterial(JOxMaterial(kGreenColor));
        const PkGePoint3d points[] = {{0, -1, 0}, {1, -1, slope}, {1, 1, slope}, {0, 1, 0}};
        const uint32_t corners[] = {0, 1, 2, 0, 2, 3};
        picture.DrawTriangles({points, {}, corners});
        picture.SetColor(kBlueColor);
        picture.SetLineStyle({JOxLineStyle::kSolid, 2});
        const PkGePoint3d edge[] = {points[0], points[3]};
        picture.DrawPolyline(edge);
        const Image image = picture.Finish();
        for (int y = 0; y < kSize; ++y)
            EXPECT_EQ(image.At(kSize / 2, y), kBlue) << "slope " << slope << ", row " << y;
    }
}

TEST(ImageDrawTarget, HighlightsCoverTheWholeLineOnWhichTheyLie)
{
    // Depth changes by 6 over 36 rows, so by 1/6 for each row. Two lines of different widths can
    // therefore easily differ in depth at the same pixel, and the priority of 20 has to make up
    // for it.
    const PkGePoint3d line[] = {{0, -0.3, -3}, {0, 0.3, 3}};
    for (const JOxHiding hiding : {JOxHiding::Plain, JOxHiding::OnlyHidden}) {
        Picture picture;
        picture.Push(0, 0);
        picture.SetHiding(hiding);
        picture.SetColor(kBlueColor);
        picture.DrawPolyline(line);
        picture.Pop(0);
        picture.SetDepthPriority(20);
        picture.SetColor(kRedColor);
        picture.SetLineStyle({JOxLineStyle::kSolid, 3});
        picture.DrawPolyline(line);
        const Image image = picture.Finish();
        for (int y = kSize / 4; y < kSize * 3 / 4; ++y)
            EXPECT_EQ(image.At(kSize / 2, y), kRed) << "row " << y;
    }
}

TEST(ImageDrawTarget, TransparentFacesLetTheOthersShineThrough)
{
    Picture picture;
    picture.Square({1, 0, 0, 0.5f}, 1);
    // Comes later but lies behind, and must still shine through the red.
    picture.Square(kBlueColor, 0);
    const uint32_t middle = picture.Middle();
    EXPECT_NEAR(middle >> 16 & 0xFF, 128, 2);
    EXPECT_NEAR(middle & 0xFF, 127, 2);
}

TEST(ImageDrawTarget, DeviceCameraDrawsPixelsOverTheScene)
{
    Picture picture;
    picture.Square(kRedColor, 5);
    picture.Push(0, 0);
    picture.SetDeviceCamera(1, -1);
    const JOxAllLineStrategy strategy(picture);
    picture.SetColor(kBlueColor);
    picture.SetLineStyle({JOxLineStyle::kSolid, 1});
    // Here units are pixels with y downwards. At 20.5 the line runs through the middle of row 20
    // and, one pixel wide, leaves row 22 alone.
    const PkGePoint3d line[] = {{10, 20.5, 0}, {50, 20.5, 0}};
    picture.DrawPolyline(line);
    const Image image = picture.Finish();
    EXPECT_EQ(image.At(30, 20), kBlue);
    EXPECT_EQ(image.At(30, 22), kRed);
    EXPECT_EQ(image.At(55, 20), kRed);
}

TEST(ImageDrawTarget, KeptThingsShowInEveryPicture)
{
    Picture picture;
    picture.Square(kRedColor, 0);
    picture.Keep();
    EXPECT_EQ(picture.Middle(), kRed);
    // Belongs to this picture only; the square kept before is back in the next.
    picture.Square(kBlueColor, 1);
    EXPECT_EQ(picture.Middle(), kBlue);
    picture.Square(kBlueColor, -1);
    EXPECT_EQ(picture.Middle(), kRed);
    EXPECT_EQ(picture.Middle(), kRed);
}

TEST(ImageDrawTarget, WhatIsAlwaysVisibleStillHidesWhatIsBehindIt)
{
    Picture picture;
    picture.Square(kRedColor, 5);
    picture.SetAlwaysVisible(true);
    picture.Square(kBlueColor, 1);
    // Also always visible, but lower than the blue square: among such things depth still decides.
    picture.Square(kGreenColor, 0);
    EXPECT_EQ(picture.Middle(), kBlue);
}

TEST(ImageDrawTarget, TransparentHandlesDontShowTheirInsides)
{
    const JOxColor half{0, 0, 1, 0.5}, other{0, 1, 0, 0.5};
    Picture picture;
    picture.SetAlwaysVisible(true);
    picture.Square(half, 1);
    const uint32_t alone = picture.Middle();
    // Lies under the nearest translucent square and must not add its green.
    picture.Square(other, 0);
    picture.Square(half, 1);
    EXPECT_EQ(picture.Middle(), alone);
}

TEST(ImageDrawTarget, CutsWhatLiesBehindTheEyeOrFarBesideThePicture)
{
    JOxWorldCamera camera(1, 1);
    camera.SetPositionTargetUpVector({0, 0, 1}, {0, 0, 0}, {0, 1, 0});
    for (const auto projection : {JOxCamera::Parallel, JOxCamera::Perspective}) {
        camera.SetProjectionType(projection);
        JOxImageDrawTarget picture(kSize, kSize, camera);
        picture.SetLit(false);
        // A road through the feet of the viewer, and a dashed line along its middle.
        picture.SetMaterial(JOxMaterial(kGreenColor));
        // It passes the height of the eye, z = 1, so in perspective a part lies behind the viewer.
        // That part must be cut before the division by depth, which would fail at the eye and
        // mirror what is behind it.
        const PkGePoint3d road[] = {{-1e7, -0.2, 1e4}, {1e7, -0.2, 1e4}, {1e7, 0, -1e4}, {-1e7, 0, -1e4}};
        const uint32_t corners[] = {0, 1, 2, 0, 2, 3};
        picture.DrawTriangles({road, {}, corners});
        picture.SetColor(kBlueColor);
        picture.SetLineStyle({JOxLineStyle::kDashed, 4});
        picture.DrawLine({-1e7, 0.3, 0}, {1e7, 0.3, 0});
        const Image image = picture.Finish();
        EXPECT_EQ(image.At(kSize / 2, kSize / 2 + 5), kGreen) << projection;
        int blue = 0;
        for (int x = 0; x < kSize; ++x)
            blue += image.At(x, 12) == kBlue;
        // 9 of 14 parts of the pattern are drawn, about 38 of 60 pixels. The tolerance of 10
        // leaves room for where the pattern starts, but a solid line or a missing one would fail.
        EXPECT_NEAR(blue, kSize * 9 / 14, 10) << projection;
    }
}

TEST(ImageDrawTarget, RoundSurfacesHaveAnOutline)
{
    // A tube across the picture, of which each half could be the front.
    std::vector<PkGePoint3d> points;
    std::vector<PkGeVector3d> normals;
    std::vector<uint32_t> corners;
    constexpr uint32_t kSides = 12;
    // Runs to kSides inclusive, so the points at angle 0 come twice under different indices, which
    // makes the seam. It lies at y = 0.25, which is row (0.5 - 0.25) × 60 = 15.
    for (uint32_t i = 0; i <= kSides; ++i) {
        const double angle = i * 2 * M_PI / kSides;
        for (const double x : {-1.0, 1.0}) {
            points.push_back({x, 0.25 * std::cos(angle), 0.25 * std::sin(angle)});
            normals.push_back({0, std::cos(angle), std::sin(angle)});
        }
        if (i < kSides)
            for (const uint32_t corner : {0, 1, 2, 2, 1, 3})
                corners.push_back(2 * i + corner);
    }
    Picture picture;
    picture.SetLit(true);
    picture.SetLineStyle({JOxLineStyle::kSolid, 3});
    // Finish empties the picture, so each check sees just the tube drawn right before it.
    const auto isBlueAt = [&](int row) { return picture.Finish().At(kSize / 2, row) == kBlue; };
    for (const int row : {kSize / 4, kSize * 3 / 4}) { // the first one lies on the seam
        picture.SetOutline(kBlueColor);
        picture.DrawTriangles({points, normals, corners});
        EXPECT_TRUE(isBlueAt(row)) << row;
        // Alpha 0 switches the outline off.
        picture.SetOutline({0, 0, 0, 0});
        picture.DrawTriangles({points, normals, corners});
        EXPECT_FALSE(isBlueAt(row)) << row;
    }
}

TEST(ImageDrawTarget, TextInTheModelIsAsLargeAsItsHeight)
{
    Picture picture;
    picture.SetColor(kBlueColor);
    JOxTextStyle style;
    style.height = 1;
    picture.DrawTextInModel({-0.4, -0.6, 0}, {1, 0, 0}, {0, 1, 0}, L"O", style);
    const Image image = picture.Finish();
    std::string row; // through the middle of the letter: its left side, its hole, its right side
    // Notes a pixel only where its kind changes and skips blended ones, so a stroke of any width
    // gives one letter.
    for (int x = 0; x < kSize; ++x)
        if (const char pixel = image.At(x, kSize / 2) == kBlue        ? 'O'
                               : image.At(x, kSize / 2) == 0xFFFFFFFF ? ' '
                                                                      : '.';
            pixel != '.' && (row.empty() || row.back() != pixel))
            row += pixel;
    EXPECT_EQ(row, " O O ");
}

TEST(ImageDrawTarget, TextsAreHiddenWhereTheyStandBehindAFace)
{
    const struct
    {
        const char* what;
        JOxColor color;
        double height;
        bool isAlwaysVisible, isSeen;
    } faces[] = {{"opaque", kGreenColor, 1, false, false},
                 {"translucent", {0, 1, 0, 0.5f}, 1, false, true},
                 {"opaque, of a text before everything", kGreenColor, 1, true, true},
                 {"the one on which it stands", kGreenColor, 0, false, true}};
    for (const auto& face : faces) {
        Picture picture;
        picture.SetColor(kBlueColor);
        picture.SetAlwaysVisible(face.isAlwaysVisible);
        picture.DrawText(PkGePoint3d::kOrigin, -20, -20, L"I", {.height = 40, .isBold = true});
        picture.SetAlwaysVisible(false);
        picture.Keep();
        const auto isSeen = [&] {
            const Image& image = picture.Finish();
            // Counts pure blue, so a text tinted throughout by a translucent face would not pass.
            return std::ranges::count(image.pixels, kBlue) > 0;
        };
        EXPECT_TRUE(isSeen());
        picture.Square(face.color, face.height);
        EXPECT_EQ(isSeen(), face.isSeen) << face.what;
        EXPECT_TRUE(isSeen()) << "again without the face";
    }
}
