#include "Jo/AllLineStrategy.h"
#include "Jo/ImageDrawTarget.h"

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
    void Square(const JOxColor& color, double z)
    {
        SetMaterial(JOxMaterial(color));
        const PkGePoint3d points[] = {{-1, -1, z}, {1, -1, z}, {1, 1, z}, {-1, 1, z}};
        const uint32_t corners[] = {0, 1, 2, 0, 2, 3};
        DrawTriangles({points, {}, corners});
    }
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

TEST(ImageDrawTarget, PriorityDecidesAtEqualDepth)
{
    Picture picture;
    picture.Push(0, 0);
    picture.SetDepthPriority(3);
    picture.Square(kRedColor, 0);
    picture.Pop(0);
    picture.Square(kGreenColor, 0);
    EXPECT_EQ(picture.Middle(), kRed);
}

TEST(ImageDrawTarget, LinesWinOverTheFacesThatTheyBound)
{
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

TEST(ImageDrawTarget, TransparentFacesLetTheOthersShineThrough)
{
    Picture picture;
    picture.Square({1, 0, 0, 0.5f}, 1);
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
    picture.Square(kGreenColor, 0);
    EXPECT_EQ(picture.Middle(), kBlue);
}
