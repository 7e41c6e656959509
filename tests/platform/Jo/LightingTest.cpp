/*
 * Measures the brightness of a white square under different lights, by drawing it and reading the
 * middle pixel. BrightnessSeenFrom puts the viewer on the given side and turns the square towards
 * him, so the side tells where the viewer stands as well as which way the face looks. The tests
 * vary a single light, the switched lights of a style, and an image of the surroundings.
 */
#include "Jo/Lighting.h"

#include "Jo/ImageDrawTarget.h"

namespace {

// The brightness of a white square that faces the viewer, who looks from one of the axes.
int BrightnessSeenFrom(const PkGeVector3d& side, const JOxLighting& lighting, int shift = 0)
{
    constexpr int kSize = 20;
    JOxWorldCamera camera(1, 1);
    camera.SetPositionTargetUpVector(PkGePoint3d() + side * 10, {}, {0, 0, 1});
    JOxImageDrawTarget picture(kSize, kSize, camera);
    picture.SetLighting(lighting);
    picture.SetMaterial(JOxMaterial({1, 1, 1, 1}, 0));
    // The side must not be parallel to z, where this product vanishes. For (1, 0, 0) it gives (0,
    // 1, 0), the viewer's right.
    const PkGeVector3d right = PkGeVector3d(0, 0, 1).crossProduct(side), up(0, 0, 1);
    const PkGePoint3d points[] = {PkGePoint3d() - right - up, PkGePoint3d() + right - up, PkGePoint3d() + right + up,
                                  PkGePoint3d() - right + up};
    const uint32_t corners[] = {0, 1, 2, 0, 2, 3};
    picture.DrawTriangles({points, {}, corners});
    // Shift 0 gives blue, 8 green and 16 red.
    return picture.Finish().At(kSize / 2, kSize / 2) >> shift & 0xFF;
}

TEST(Lighting, LightsTurnWithTheCameraOrStayWithTheModel)
{
    JOxLight light({0.5f, 0.5f, 0.5f, 1});
    light.SetDirection({0, 0, -1}); // away from the viewer
    EXPECT_GT(BrightnessSeenFrom({1, 0, 0}, JOxLighting({light})), 120);
    EXPECT_GT(BrightnessSeenFrom({0, 1, 0}, JOxLighting({light})), 120);

    light.SetSpace(JOxLight::StaysWithModel);
    // Now a direction in the model: it meets the face towards +x squarely and only grazes the one
    // towards +y, which stays black.
    light.SetDirection({-1, 0, 0});
    EXPECT_GT(BrightnessSeenFrom({1, 0, 0}, JOxLighting({light})), 120);
    EXPECT_EQ(BrightnessSeenFrom({0, 1, 0}, JOxLighting({light})), 0);
    light.SetIntensity(0.5f);
    EXPECT_NEAR(BrightnessSeenFrom({1, 0, 0}, JOxLighting({light})), 64, 2);
}

TEST(Lighting, OfAStyleHasTheLightsThatAreOn)
{
    JOxLights lights = JOxLighting::GetStandardLights();
    // Each bit of the switches turns on one light, bit 0 the key and bit 1 the fill.
    const auto seen = [&](uint32_t switches, float brightness, float ambience) {
        return BrightnessSeenFrom({1, 0, 0}, JOxLighting(lights, switches, brightness, ambience));
    };
    EXPECT_EQ(seen(0, 1, 0), 0);
    const int key = seen(0b01, 1, 0), fill = seen(0b10, 1, 0);
    EXPECT_GT(key, fill);
    EXPECT_GT(fill, 0);
    // Holds as long as the sum stays below the limit of 255.
    EXPECT_NEAR(seen(0b11, 1, 0), key + fill, 2);
    EXPECT_NEAR(seen(0b01, 0.5f, 0), key / 2, 2);
    // Brightness scales the ambience as well: 0.5 × 0.5 × 255 is about 64.
    EXPECT_NEAR(seen(0, 0.5f, 0.5f), 64, 2);
}

TEST(Lighting, AnEnvironmentLightsEachSideInItsMeanColour)
{
    // Green to the right of what the front view shows, red to the left, and blue from above.
    constexpr int kWidth = 64, kHeight = 32;
    std::vector<float> pixels;
    for (int row = 0; row < kHeight; ++row)
        for (int column = 0; column < kWidth; ++column) {
            const bool isAbove = row < kHeight / 4, isRight = column >= kWidth / 2;
            pixels.insert(pixels.end(), {float(!isAbove && !isRight), float(!isAbove && isRight), float(isAbove)});
        }
    // There are no lights, so the surroundings alone brighten the square.
    JOxLighting lighting{JOxLights()};
    lighting.ambience = 1;
    lighting.surroundings = JOxSurroundings::Of(kWidth, kHeight, pixels);
    const auto channels = [&](const PkGeVector3d& side) {
        return std::array{BrightnessSeenFrom(side, lighting, 16), BrightnessSeenFrom(side, lighting, 8),
                          BrightnessSeenFrom(side, lighting, 0)};
    };
    auto [red, green, blue] = channels({1, 0, 0});
    EXPECT_GT(green, 200);
    EXPECT_EQ(red, 0);
    EXPECT_LT(blue, 60);
    EXPECT_GT(channels({-1, 0, 0})[0], 200);

    // A quarter turn, anticlockwise seen from above, brings what was at the right behind the model.
    lighting.surroundings->rotation = M_PI / 2;
    // The border of red and green, formerly in front, now lies to the right, so the face gets as
    // much of both. tuple_cat makes a tuple of the array, which std::tie can take.
    std::tie(red, green, blue) = std::tuple_cat(channels({1, 0, 0}));
    EXPECT_NEAR(red, green, 10);

    // A damaged picture may hold anything.
    std::ranges::fill(pixels, std::numeric_limits<float>::quiet_NaN());
    EXPECT_EQ(JOxSurroundings::Of(kWidth, kHeight, pixels), JOxSurroundings());
    std::ranges::fill(pixels, std::numeric_limits<float>::infinity());
    EXPECT_TRUE(std::isfinite(JOxSurroundings::Of(kWidth, kHeight, pixels).sides[0].red));

    EXPECT_EQ(JOxSurroundings::Of(kWidth, kHeight + 1, pixels), JOxSurroundings()); // there are too few
}

} // namespace
